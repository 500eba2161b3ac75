namespace Parlour;

public enum WeaveLineLevelMode { NORAML, COPY, DOUBLE }

public enum WeaveLineEvent { ACTIVE_LINE_GROUP_CHANGE, LINE_SELECT_STATE_CHANGE, ADD_LINE, UNDO, RESET, TIP, COMPLETE }

public static class WeaveLineDefine
{
    public const int COLUMN_COUNT = 5, LINE_COUNT = 5;
    public const int COLOR_COUNT = 5;
    /// <summary>Moves that one hint reveals.</summary>
    public const int ONCE_TIP_STEP = 3;
    /// <summary>The line group that mirrors group 0.</summary>
    public const int COPY_GROUP_INDEX = 1;

    /// <summary>The pages of the guide's veil.</summary>
    public const int GUIDE_MASK_COUNT = 5;

    /// <summary>Stages in which every move is shown, and no wrong one is taken.</summary>
    public static readonly string[] LST_GUIDE_LEVEL = ["1_1", "1_2", "5_1"];

    public static readonly IReadOnlyDictionary<WeaveLineLevelMode, int> DIC_LINE_GROUP_COUNT = new Dictionary<WeaveLineLevelMode, int>
    {
        [WeaveLineLevelMode.NORAML] = 1, [WeaveLineLevelMode.COPY] = 2, [WeaveLineLevelMode.DOUBLE] = 2,
    };

    /// <summary>Whether a stage is one of the guided ones.</summary>
    public static bool IsGuided(GameMode mode, int stage) => LST_GUIDE_LEVEL.Contains($"{(int)mode + 1}_{stage}");
}
