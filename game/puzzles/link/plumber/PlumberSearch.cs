namespace Parlour;

/// <summary>
/// Finds the answer that is nearest to how the pipes of a stage lie. Some stages have several, and whoever is on the way to one of
/// them isn't led to another. Nor is who has turned back what hints had shown of one.
/// </summary>
public sealed class PlumberSearch
{
    /// A pipe that carries water to a basin already counts so much more than others, and so does one that hints have told of. The water is
    /// worth more than all that was told.
    const int Running = 100_000, Told = 100;
    /// Boards that somebody has drawn may have more ways to lie tight than can be tried.
    const int MostBoards = 5000;

    readonly PlumberModel model = new();
    readonly PlumberSolver solver = new();
    readonly PlumberTool tool;
    readonly CancellationToken cancel;
    readonly Cells cells;
    readonly HashSet<int> running;
    /// How hints want the pipes of a cell to lie.
    readonly ILookup<int, int> told;
    /// The ways that water has found to basins since it last began to run.
    readonly List<PlumberAnswerPath> found = [];
    List<PlumberAnswerPath>? nearest;
    int nearestTurned = int.MaxValue, boards;

    /// <param name="level">The stage.</param>
    /// <param name="rotations">How its pipes lie, in their order.</param>
    /// <param name="told">What hints have told.</param>
    /// <param name="cancel">Nobody waits for the answer any more.</param>
    PlumberSearch(PlumberLevelData level, int[] rotations, IEnumerable<PlumberAnswerNodeData> told, CancellationToken cancel)
    {
        (this.told, this.cancel) = (told.ToLookup(node => node.position, node => node.rotation), cancel);
        model.InitMap(level, solver);
        cells = new(model.mapLength, model.mapLength);
        tool = new(model, solver);
        solver.AnswerFound += nodes => found.Add(new([.. nodes]));
        foreach (var (pipe, rotation) in model.board.normalPipe.Zip(rotations))
            pipe.RotateTo(rotation, false);
        tool.Refresh();
        running = [.. found.SelectMany(path => path.nodes).Select(node => node.position)];
    }

    /// <summary>The ways of the water in the nearest answer; null when none is found.</summary>
    public static List<PlumberAnswerPath>? FindNearest(PlumberLevelData level, int[] rotations, IEnumerable<PlumberAnswerNodeData> told,
        CancellationToken cancel = default)
    {
        var search = new PlumberSearch(level, rotations, told, cancel);
        search.Lay(0, 0);
        return search.nearest;
    }

    /// <summary>Tries all positions of a cell's pipes that fit those before it, and goes on with the next cell.</summary>
    /// <param name="cell">The cell.</param>
    /// <param name="turned">How many cells before it lie otherwise than the player has them, or than hints have told.</param>
    void Lay(int cell, int turned)
    {
        cancel.ThrowIfCancellationRequested();
        if (turned >= nearestTurned || boards > MostBoards)
            return;
        if (cell == cells.Count)
        {
            boards++;
            found.Clear();
            tool.Refresh();
            if (model.IsSolved)
                (nearest, nearestTurned) = ([.. found], turned);
            return;
        }

        var pipes = model.GetPipeModel(cell) ?? [];
        var ways = pipes is [{ IsValveOrBasin: false }, ..] ? PipeBoard.GetCoincideRotation(pipes) / PlumberDefine.ROTETION_PER_CLICK : 1;
        for (var way = 0; way < ways; way++)
        {
            if (Fits(cell))
                Lay(cell + 1, turned + (way == 0 ? 0 : running.Contains(cell) ? Running : 1)
                    + (!told.Contains(cell) || told[cell].Contains(pipes[0].rotation % PipeBoard.GetCoincideRotation(pipes)) ? 0 : Told));
            if (ways > 1)
                pipes.ForEach(pipe => pipe.RotatePipe(PlumberDefine.ROTETION_PER_CLICK, false));
        }
    }

    /// <summary>Nothing leaks: in an answer every open side meets another one.</summary>
    bool Fits(int cell)
    {
        foreach (var (side, next) in new[]
        {
            (PlumberDirection.UP, cells.From(cell, 0, -1)), (PlumberDirection.RIGHT, cells.From(cell, 1, 0)),
            (PlumberDirection.DOWN, cells.From(cell, 0, 1)), (PlumberDirection.LEFT, cells.From(cell, -1, 0)),
        })
        {
            // What comes later can still be turned, if there is anything.
            if (next > cell ? IsOpen(cell, side) && !model.board.pipes.ContainsKey(next)
                : IsOpen(cell, side) != IsOpen(next, (PlumberDirection)(((int)side + 2) % 4)))
                return false;
        }
        return true;
    }

    bool IsOpen(int cell, PlumberDirection side) => model.GetPipeModel(cell)?.Exists(pipe => pipe.IsExitOpen(side)) == true;
}
