namespace Parlour;

public static class OneLineCurveDefine
{
    public const string SOUND_ADD_CURVE = "Sound/OneLine/1line_connect{0}";
    public const int COLOR_COUNT = 5;
    /// <summary>Passes that a hint draws.</summary>
    public const int ONCE_TIP_STEP = 3;
    /// <summary>Seconds that a pass takes when it draws itself.</summary>
    public const float AUTO_DRAW_ONC_CURVE_TIME = 0.5f;
    /// <summary>Passes that follow each other within these seconds climb the scale.</summary>
    public const double CONTINUOUS_ADD_TIME = 5;
    public const int CONTINUOUS_ADD_SOUND_COUNT = 15;

    /// <summary>Stages in which a hand shows every move.</summary>
    public static readonly string[] LST_GUIDE_LEVEL = ["1_1"];

    /// <summary>What a stage explains above its board.</summary>
    public static string GetGuideTip(string level) => level switch
    {
        "1_1" => GameText.OL_GUIDE_1_1,
        // Whoever buys a later mode first meets them there.
        "2_36" or "3_2" or "4_2" => GameText._("A dashed line must be drawn twice"),
        "3_1" or "4_1" => GameText.OL_GUIDE_1_10,
        _ => "",
    };
}
