namespace Parlour;

/// <summary>Leads into the stages of Blocks.</summary>
public sealed class BlockManager : PuzzleEntry<BlockModel>
{
    protected override BlockModel? Load(GameName game, GameMode mode, int stage) =>
        BlockIOManager.LoadLevelData((int)mode + 1, stage) is { } level ? new(level, (int)mode + 1, stage) : null;

    protected override WindowId WindowOf(BlockModel model) =>
        model.levelData.levelType == BlockLevelType.Hexes ? WindowId.BLOCK_HEXES : WindowId.BLOCK_RECT;
}
