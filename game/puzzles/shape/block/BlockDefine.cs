namespace Parlour;

public static class BlockDefine
{
    /// <summary>Up to this many shapes wait in one row, larger than more of them could.</summary>
    public const int ONE_LINE_MAX_SHAPE_COUNT = 5;

    /// <summary>The scale of a shape: held or placed, and waiting among few or many.</summary>
    public const float PLACE_SHAPE_SCALE = 1, UNPLACE_SHAPE_SCALE_ONE_LINE = 0.4f, UNPLACE_SHAPE_SCALE_TWO_LINE = 0.2f;

    /// <summary>Seconds in which a shape is picked up or goes home.</summary>
    public const float SHAPE_TWEEN_TIME = 0.1f;

    /// <summary>Mode and stage in which a hand shows every move.</summary>
    public const string GUIDE_LEVEL = "1_1";

    public const string SOUND_PLACE_SHAPE = "Block/placeShape", SOUND_FINISH = "Tangram/finish";
}
