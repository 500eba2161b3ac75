/*
 * Loads a stage into a model and turns its solution into a film. Each bar becomes a rounded shape
 * on a grid of one unit a cell; the solver's steps then shift them, and the red bar slides out
 * last. Shapes go in first, since shifts name them by order.
 */
namespace Parlour;

/// <summary>Leads into the stages of Escape.</summary>
public sealed class EscapeManager : PuzzleEntry<EscapeModel>
{
    protected override EscapeModel? Load(GameName game, GameMode mode, int stage) =>
        EscapeMap.Load((int)mode + 1, stage) is { } map ? new(map) : null;

    protected override WindowId WindowOf(EscapeModel level) => WindowId.ESCAPE;

    protected override Film? FilmOf(GameName game, EscapeModel model)
    {
        // An empty list still makes a film: the way is free already, and only the exit is played.
        if (EscapeSolver.TrySolve(model.map, model.Position) is not { } steps)
            return null;
        var (map, cells) = (model.map, model.map.Cells);
        var film = Film.OfCells(Enumerable.Range(0, cells.Count).Select(cell => new SKPoint(cells.Column(cell), cells.Row(cell))));
        foreach (var bar in model.GetEscapers())
            film.Put(Shape(bar), bar.color switch
            {
                EscapeColor.Red => "@escape.lacquer",
                EscapeColor.Yellow => "@escape.companion",
                _ => "#6F9C8D",
            });
        foreach (var step in steps)
            Move(step.escaperIndex, step.direction, step.moveStepCnt);
        // Wherever it lies now, this is far enough to leave the board.
        Move(model.Red.index, map.Exit, Math.Max(map.width, map.height));
        return film;

        void Move(int index, EscapeDirection direction, int count)
        {
            var (columns, rows) = EscapeTool.Way(direction);
            // Steps carry a bar's idx, but shapes were put in the order of cellData, so the idx is
            // looked up there.
            film.Then(Array.FindIndex(map.cellData, bar => bar.idx == index), new(columns * count, rows * count));
        }

        SKPath Shape(Escaper bar)
        {
            const float gap = 0.05f, round = 0.18f;
            var (first, last) = (bar.curBlockIdxs[0], bar.curBlockIdxs[^1]);
            using var shape = new SKPathBuilder();
            // Cell centres lie on whole numbers: a bar over columns 1 and 2 spans 0.55 to 2.45.
            using var area = new SKRoundRect(new(cells.Column(first) - 0.5f + gap, cells.Row(first) - 0.5f + gap,
                cells.Column(last) + 0.5f - gap, cells.Row(last) + 0.5f - gap), round);
            shape.AddRoundRect(area);
            return shape.Detach();
        }
    }
}
