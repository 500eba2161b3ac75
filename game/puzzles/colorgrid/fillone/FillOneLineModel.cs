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

    /// <summary>The cells of the line that hints show. When another one fills the board as well, the player's takes its place.</summary>
    public IReadOnlyList<int> Solution { get; set; } = [];
    /// <summary>The cells of the player's line.</summary>
    public IEnumerable<int> Drawn => lstColorPoint[lstTipOrder[0]].Select(cell => cell.idx);
    public bool FollowsHints => Drawn.SequenceEqual(Solution.Take(Drawn.Count()));

    /// <summary>How far hints have shown a solution; neither a reset nor another way forgets it.</summary>
    public int tipGridCount { get; private set; }

    public override void SetLevelData(LevelData data)
    {
        base.SetLevelData(data);
        Solution = [.. lstColorPointTip[lstTipOrder[0]].Select(cell => cell.idx)];
        tipGridCount = 0;
    }

    /// <summary>
    /// Works out a hint: it keeps what is right already or was shown before, and goes on by a few cells.
    /// </summary>
    /// <param name="at">The position up to which the solution returns at once.</param>
    /// <param name="end">The position up to which it then grows.</param>
    /// <returns>The solution, or null when it stands complete already.</returns>
    public IReadOnlyList<int>? StartTip(out int at, out int end)
    {
        (at, end) = (0, 0);
        var solution = Solution;
        var right = Drawn.Zip(solution).TakeWhile(pair => pair.First == pair.Second).Count() - 1;
        if (right == solution.Count - 1)
            return null;
        at = Math.Max(right, tipGridCount);
        end = tipGridCount = Math.Min(at + FillOneLineDefine.ONCE_TIP_GRID_COUNT, solution.Count - 1);
        SetStartPoint();
        return solution;
    }
}
