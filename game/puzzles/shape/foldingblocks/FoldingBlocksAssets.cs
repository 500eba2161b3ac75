using Parlour.UI.FoldingBlocks;

namespace Parlour;

/// <summary>What Folding Blocks puts between the table and its tools.</summary>
public sealed class FoldingBlocksAssets
{
    /// <summary>The table below it all, and the hand.</summary>
    public CommonAssets Common { get; } = Resources.Make<CommonAssets>(GamePath.COMMON_EFFECT_DIR + "CommonAssets")!;

    /// <summary>The board, still empty.</summary>
    public UIFoldingBlocksGameHolder gameHolder() => UIFoldingBlocksGameHolder.CreateInstance();

    public Clip? foldSound { get; } = Resources.Sound(GamePath.SOUND + "FoldingBlocks/fold");
}
