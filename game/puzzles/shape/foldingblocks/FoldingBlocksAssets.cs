using Parlour.UI.FoldingBlocks;

namespace Parlour;

/// <summary>What Folding Blocks puts between the table and its tools.</summary>
public sealed class FoldingBlocksAssets
{
    /// <summary>The board, still empty.</summary>
    public UIFoldingBlocksGameHolder gameHolder() => UIFoldingBlocksGameHolder.CreateInstance();

    public Clip? foldSound { get; } = Resources.Sound(GamePath.SOUND + "FoldingBlocks/fold");
}
