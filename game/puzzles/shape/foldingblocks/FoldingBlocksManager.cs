/*
 * Turns a stage's level into a model, names the window that plays it, and films its solution by
 * folding the given model itself, which therefore stands solved afterwards.
 */
namespace Parlour;

/// <summary>Leads into the stages of Folding Blocks.</summary>
public sealed class FoldingBlocksManager : PuzzleEntry<FoldingBlocksGameModel>
{
    /// <summary>
    /// Paths count modes from 1, so the value is raised by one.
    /// </summary>
    protected override FoldingBlocksGameModel? Load(GameName game, GameMode mode, int stage) =>
        FoldingBlocksLevelData.Load((int)mode + 1, stage) is { } level ? new(level) : null;

    protected override WindowId WindowOf(FoldingBlocksGameModel model) => WindowId.FOLDING_BLOCKS_GAME;

    /// <summary>The colours spread over their edges, fold by fold.</summary>
    protected override Film? FilmOf(GameName game, FoldingBlocksGameModel model)
    {
        if (FoldingBlocksAnswer.Find(model.levelData) is not { } answer)
            return null;
        var height = model.levelData.height;
        var film = Film.OfCells(model.Grids.Select(grid => new SKPoint(grid.gridPos.x, height - 1 - grid.gridPos.y)));
        for (var color = 0; color < model.lstBlocksRange.Length; color++)
            film.Lay(Sheet(color), 0, '@' + PuzzleColors.Token(color));
        foreach (var (color, direction) in answer)
        {
            // Taken before the fold, which widens the range; the film spreads from this area to
            // the new one.
            var before = Area(model.lstBlocksRange[color]);
            model.CanFoldBlocks(color, direction, out var added);
            model.FoldBlocks(color, direction, added);
            film.Spread(Sheet(color), before, Area(model.lstBlocksRange[color]), '@' + PuzzleColors.Token(color));
        }
        return film;

        // Rows count from the bottom but the film's from the top: with height 4, a cell in row 0
        // has its centre at 3 and reaches from 2.5 to 3.5.
        SKRect Area(BlocksRange range) => new(range.xMin - 0.5f, height - range.yMax - 1.5f, range.xMax + 0.5f, height - range.yMin - 0.5f);
        SKPath Sheet(int color) =>
            PieceOutline.Around(model.GridsOf(color).Select(grid => Area(BlocksRange.Around([grid.gridPos]))), 0.04f, 0.14f);
    }
}
