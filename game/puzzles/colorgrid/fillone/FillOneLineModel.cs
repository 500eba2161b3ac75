using Parlour.ColorGrid;

namespace Parlour;

public static class FillOneLineDefine
{
    /// <summary>The edge of a cell.</summary>
    public const float ColorFillSize = 106;
    /// <summary>Cells that a hint shows beyond what is there already.</summary>
    public const int ONCE_TIP_GRID_COUNT = 5;
    /// <summary>Stages in which a hand traces the line.</summary>
    public static readonly string[] GUIDE_LEVEL_LIST = ["13_1_1"];
}

/// <summary>A board of Fill One Line in play, with its hints.</summary>
public sealed class FillOneLineModel : ColorGridModel
{
    public static FillOneLineModel inst => App.One<FillOneLineModel>();

    /// <summary>How far hints have shown the solution; a reset doesn't forget it.</summary>
    public int tipGridCount { get; private set; }

    public override void SetLevelData(LevelData data)
    {
        base.SetLevelData(data);
        tipGridCount = 0;
    }

    /// <summary>
    /// Works out a hint: it keeps what is right already or was shown before, and goes on by a few cells.
    /// </summary>
    /// <param name="at">The position up to which the solution returns at once.</param>
    /// <param name="end">The position up to which it then grows.</param>
    /// <returns>The hinted colour's solution, or null when it stands complete already.</returns>
    public List<PointStruct>? StartTip(out int at, out int end)
    {
        (at, end) = (0, 0);
        var color = lstTipOrder[0];
        var (solution, drawn) = (lstColorPointTip[color], lstColorPoint[color]);
        var right = 0;

        while (right + 1 < solution.Count && right + 1 < drawn.Count && drawn[right + 1].idx == solution[right + 1].idx)
            right++;
        if (right == solution.Count - 1)
            return null;
        at = Math.Max(right, tipGridCount);
        end = tipGridCount = Math.Min(at + FillOneLineDefine.ONCE_TIP_GRID_COUNT, solution.Count - 1);
        SetStartPoint();
        return solution;
    }
}
