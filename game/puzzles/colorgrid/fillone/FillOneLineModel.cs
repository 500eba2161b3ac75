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

    /// The lines that hints lead along, the level's own first, and so many cells of each they have shown.
    readonly Dictionary<IReadOnlyList<int>, int> shown = [];

    /// <summary>
    /// The line that the next hint goes on with: the one that the player follows longest, and among equals the one that was shown furthest.
    /// </summary>
    public IReadOnlyList<int> Solution => shown.MaxBy(line => (CountRight(line.Key), line.Value)).Key;

    /// <summary>The cells of the player's line.</summary>
    public IEnumerable<int> Drawn => lstColorPoint[lstTipOrder[0]].Select(cell => cell.idx);

    public override void SetLevelData(LevelData data)
    {
        base.SetLevelData(data);
        shown.Clear();
        shown[[.. lstColorPointTip[lstTipOrder[0]].Select(cell => cell.idx)]] = 0;
    }

    /// <summary>So many cells of the player's line follow another one.</summary>
    public int CountRight(IEnumerable<int> line) => Drawn.Zip(line).TakeWhile(pair => pair.First == pair.Second).Count();

    /// <summary>Draws the beginning of a line in place of all that is there, for a hint that then goes on.</summary>
    /// <param name="line">The whole line.</param>
    /// <param name="count">So many of its cells are drawn.</param>
    /// <param name="end">So far the hint shows it.</param>
    public void Show(IReadOnlyList<int> line, int count, int end)
    {
        shown[line] = end;
        Fill(line.Take(count).Select(cell => (lstTipOrder[0], cell)));
    }
}
