namespace Parlour;

public static class BlockDefine
{
    /// <summary>Up to this many shapes wait in one row, larger than more of them could.</summary>
    public const int ONE_LINE_MAX_SHAPE_COUNT = 5;

    /// <summary>The scale of a shape: held or placed, and waiting among few or many.</summary>
    public const float PLACE_SHAPE_SCALE = 1, UNPLACE_SHAPE_SCALE_ONE_LINE = 0.4f, UNPLACE_SHAPE_SCALE_TWO_LINE = 0.2f;

    /// <summary>The side of a cell for which shapes and waiting area are drawn.</summary>
    public const float GRID_WIDTH = 60;

    /// <summary>The scale of waiting shapes on a board with so many.</summary>
    public static float UnplacedScale(int shapes) =>
        shapes <= ONE_LINE_MAX_SHAPE_COUNT ? UNPLACE_SHAPE_SCALE_ONE_LINE : UNPLACE_SHAPE_SCALE_TWO_LINE;

    /// <summary>The waiting area of a board with so many shapes.</summary>
    public static (string Page, float WellHeight) WaitingArea(int shapes) => ($"{shapes}", shapes <= ONE_LINE_MAX_SHAPE_COUNT ? 112 : 80);

    /// <summary>Mode and stage in which a hand shows every move.</summary>
    public const string GUIDE_LEVEL = "1_1";

    public const string SOUND_PLACE_SHAPE = "Block/placeShape";
}
