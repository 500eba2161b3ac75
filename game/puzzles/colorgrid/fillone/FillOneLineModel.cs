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
    public static FillOneLineModel inst => StagePlay.One<FillOneLineModel>();

    /// <summary>The line that the level was made with.</summary>
    public IReadOnlyList<int> Solution { get; private set; } = [];
    /// <summary>The cells of the player's line.</summary>
    public IEnumerable<int> Drawn => lstColorPoint[lstTipOrder[0]].Select(cell => cell.idx);

    public override void SetLevelData(LevelData data)
    {
        base.SetLevelData(data);
        Solution = [.. lstColorPointTip[lstTipOrder[0]].Select(cell => cell.idx)];
    }

    /// <summary>Draws a line in place of all that is there.</summary>
    public void Draw(IEnumerable<int> line) => Fill(line.Select(cell => (lstTipOrder[0], cell)));
}
