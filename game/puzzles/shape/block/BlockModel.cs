namespace Parlour;

/// <summary>A stage of Blocks in play.</summary>
/// <param name="levelData">The board and its shapes.</param>
/// <param name="mode">The stage's mode, from 1.</param>
/// <param name="level">The stage's number, from 1.</param>
public sealed class BlockModel(BlockLevelData levelData, int mode, int level)
{
    public int mode { get; } = mode;
    public int level { get; } = level;
    public BlockLevelData levelData { get; } = levelData;

    /// <summary>The shape that the finger holds, or -1.</summary>
    public int selectShapeIndex { get; set; } = -1;

    /// <summary>The shapes on the board, each with the cell under the upper left corner of its box.</summary>
    public Dictionary<int, int> dicPlacedShape { get; } = [];

    /// <summary>The shapes that hints have placed, wherever the player has carried them since. A reset brings them back.</summary>
    public List<int> lstTipPlacedShape { get; } = [];
}
