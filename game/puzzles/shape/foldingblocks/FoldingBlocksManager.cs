namespace Parlour;

/// <summary>Leads into the stages of Folding Blocks.</summary>
public sealed class FoldingBlocksManager : PuzzleEntry<FoldingBlocksGameModel>
{
    protected override FoldingBlocksGameModel? Load(GameName game, GameMode mode, int stage) =>
        FoldingBlocksLevelData.Load((int)mode + 1, stage) is { } level ? new(level) : null;

    protected override WindowId WindowOf(FoldingBlocksGameModel model) => WindowId.FOLDING_BLOCKS_GAME;

    /// <summary>The colours spread over their edges, fold by fold.</summary>
    protected override Film? FilmOf(GameName game, FoldingBlocksGameModel model)
    {
        const float width = 0.86f;
        if (FoldingBlocksAnswer.Find(model.levelData) is not { } answer)
            return null;
        SKPoint Middle(Position2 at) => new(at.x, model.levelData.height - 1 - at.y);
        var film = Film.OfCells(model.Grids.Select(grid => Middle(grid.gridPos)));
        foreach (var start in model.Grids.Where(grid => grid.isStart))
            film.Lay(Film.Line(Middle(start.gridPos), Middle(start.gridPos)), width, '@' + PuzzleColors.Token(start.color));

        foreach (var (color, direction) in answer)
        {
            model.CanFoldBlocks(color, direction, out var added);
            model.FoldBlocks(color, direction, added);
            var (away, places) = (FoldingBlocksArea.StepOf(direction), added.Select(grid => Middle(grid.gridPos)).ToHashSet());
            foreach (var first in places.Where(at => !places.Contains(at - away)))
            {
                var last = first;
                while (places.Contains(last + away))
                    last += away;
                // A single cell needs a line as well.
                film.Then(Film.Line(new(first.X - away.X * 0.05f, first.Y - away.Y * 0.05f), last), width, '@' + PuzzleColors.Token(color));
            }
        }
        return film;
    }
}
