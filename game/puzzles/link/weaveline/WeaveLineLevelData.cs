namespace Parlour;

/// <summary>A stage: the figure at the start, the figure to reach, and the way there. Points are numbered row by row.</summary>
public sealed class WeaveLineLevelData
{
    public WeaveLineLevelMode levelMode;
    /// <summary>The lines of both figures, each a pair of points.</summary>
    public List<int[]> lstGoalLine = [], lstInitLine = [];
    /// <summary>The solution. Each move names a line by its two ends, and the point to which it is bent.</summary>
    public List<int[]> lstTips = [];
    /// <summary>The veil before each move of the solution; none on most stages.</summary>
    public List<int> lstGuideMask = [];

    /// <summary>What makes a level unplayable, or null.</summary>
    public string? FindFault()
    {
        if (!Enum.IsDefined(levelMode))
            return "its kind is unknown";
        if (lstGoalLine is not { Count: > 0 } || lstInitLine is not { Count: > 0 })
            return "a figure has no lines";
        if (lstGoalLine.Concat(lstInitLine).Any(line => line is not [var p1, var p2] || !Has(p1) || !Has(p2) || p1 == p2))
            return "a line doesn't join two points of the grid";
        if (lstTips == null || lstTips.Exists(tip => tip is not [_, _, _] || !Array.TrueForAll(tip, Has)))
            return "a hint doesn't name a line and a point";
        if (lstGuideMask == null || lstGuideMask.Exists(page => page is < 0 or >= WeaveLineDefine.GUIDE_MASK_COUNT))
            return "it wants a veil that there isn't";
        // After a hint no other move is taken, so the player could neither follow it nor go on without it.
        return lstTips.TrueForAll(Play().TryBend) ? null : "a hint names a move that can't be made";

        static bool Has(int point) => point >= 0 && point < GridSegment.Grid.Count;
    }

    /// <summary>The stage at its start, where every move is free.</summary>
    public WeaveLineModel Play()
    {
        var model = new WeaveLineModel { levelData = this };
        model.Init(isGuide: false);
        return model;
    }
}
