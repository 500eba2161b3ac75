namespace Parlour;

/// <summary>
/// Makes the boards of Blocks: shapes grow from cell to cell until they cover everything, and only boards with a single solution
/// count.
/// </summary>
public sealed class BlockLevelMaker : LevelMaker
{
    const int SmallestShape = 3, LargestShape = 6, LongestSide = 4, Corners = 4;
    /// What takes more steps than this in Elite is beyond a human.
    const int MostSteps = 400;
    /// The steps from a corner in Hard's first stage and in its last. Elite never asks for fewer.
    static readonly (int First, int Last) HardFromCorners = (130, 650);

    /// <param name="Columns">The board's width.</param>
    /// <param name="Rows">Its height.</param>
    /// <param name="Stages">How many stages have this size.</param>
    /// <param name="Fewest">How many shapes there are at least.</param>
    /// <param name="Most">How many at the most.</param>
    /// <param name="First">The steps in the first of these stages, see <see cref="CountSteps"/>.</param>
    /// <param name="Last">The same for the last.</param>
    sealed record Batch(int Columns, int Rows, int Stages, int Fewest, int Most, int First, int Last);

    sealed record Board(Cells Cells, int[][] Shapes, double Steps, double FromCorners = 0)
    {
        public string Form { get; } = Cells.Division(cell => Array.FindIndex(Shapes, shape => shape.Contains(cell)));
        public string Outline => Cells.Form(cell => Array.Exists(Shapes, shape => shape.Contains(cell)));
    }

    static readonly Batch[][] Modes =
    [
        [new(4, 4, 7, 3, 4, 5, 8), new(5, 5, 42, 5, 6, 9, 36)],
        [new(6, 6, 50, 7, 8, 30, 130)],
        [new(7, 7, 50, 9, 11, 30, 100)],
        [new(8, 8, 25, 12, 14, 100, 200), new(8, 9, 25, 13, 16, 200, MostSteps)],
    ];

    public override int[] Stages => [50, 50, 50, 50];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => BlockIOManager.GetPath((int)mode + 1, stage);

    public override string[] Make(GameMode mode)
    {
        var boards = Modes[(int)mode].SelectMany((batch, index) => Make(mode, batch, (int)mode * 200_000_000 + index * 100_000_000));
        return [.. (mode == GameMode.EASY ? boards.Prepend(First()) : boards).Select(Write)];
    }

    /// <summary>The player's first board, in which a hand shows the way of each shape.</summary>
    static Board First()
    {
        var (cells, shapes) = (new Cells(4, 4), new int[][] { [6, 7, 11, 13, 14, 15], [5, 8, 9, 10], [0, 1, 2, 4] });
        return new(cells, shapes, CountSteps(GameMode.EASY, cells, shapes)!.Value);
    }

    public override string? Fault(string text, GameMode mode, int stage)
    {
        var level = BlockIOManager.Read(text);
        if (level.lstMapGrid.Count(grid => grid == BlockMapGridState.CANT_PLACE) is var holes && holes > MostHoles(mode))
            return $"it has {holes} holes";
        var model = new BlockModel(level, (int)mode + 1, stage);
        var rules = new BlockModelProxy(model);
        for (var index = 0; index < level.lstShape.Count; index++)
        {
            var (column, line) = rules.GetColumnAndLine(level.lstShape[index].tipPos);
            if (!rules.CanPlaceShape(column, line, index))
                return $"shape {index} can't lie where the hint puts it";
            model.dicPlacedShape[index] = level.lstShape[index].tipPos;
        }

        var shapes = Solution(level);
        if (shapes.Sum(shape => shape.Length) != level.lstMapGrid.Count(grid => grid == BlockMapGridState.CAN_PLACE))
            return "the shapes don't cover the board";
        if (!HasClearColors(level.Cells, shapes))
            return "two shapes of one colour touch";
        if (!rules.IsGameFinish || CountSteps(mode, level.Cells, shapes) is not { } steps)
            return "it has another solution";
        if (mode == GameMode.ELITE && steps > MostSteps)
            return $"it takes {steps} steps, and nobody thinks that far";
        if (stage == 1 || BlockIOManager.LoadLevelData((int)mode + 1, stage - 1) is not { } before)
            return null;
        if (steps < CountSteps(mode, before.Cells, Solution(before)))
            return "it asks less than the stage before";
        return mode == GameMode.HARD && CountFromCorners(level.Cells, shapes) < CountFromCorners(before.Cells, Solution(before))
            ? "it asks less from a corner than the stage before" : null;
    }

    static int[][] Solution(BlockLevelData level) =>
        [.. level.lstShape.Select(shape => shape.CellsAt(level.Cells, shape.tipPos).ToArray())];

    static IEnumerable<Board> Make(GameMode mode, Batch batch, int seed)
    {
        // To rise in two ways at once takes more boards to choose from.
        var choice = mode == GameMode.HARD ? 100 : 20;
        var found = LevelSearch.Try(seed, random => Try(mode, batch, random)).DistinctBy(board => board.Form).Take(batch.Stages * choice);
        return mode == GameMode.HARD ? Climb(found, batch) : LevelSearch.Spread(found, batch.Stages, board => Math.Log(board.Steps),
            wanted: (Math.Log(batch.First), Math.Log(batch.Last)));
    }

    /// <summary>
    /// Chooses boards that ask for ever more, both at the tightest cell and from a corner, each with another outline than its neighbours.
    /// It goes down from the last one, so that none is harder than where Elite begins.
    /// </summary>
    static List<Board> Climb(IEnumerable<Board> found, Batch batch)
    {
        var left = found.AsParallel().AsOrdered()
            .Select(board => board with { FromCorners = CountFromCorners(board.Cells, board.Shapes)!.Value }).ToList();
        var chosen = new List<Board>();
        for (var stage = batch.Stages - 1; stage >= 0; stage--)
        {
            var above = chosen.FirstOrDefault();
            var next = left
                .OrderBy(board => Math.Max(Miss(board.Steps, (batch.First, batch.Last)), Miss(board.FromCorners, HardFromCorners)))
                .FirstOrDefault(board => board.Outline != above?.Outline)
                ?? throw new ArgumentException($"Only {chosen.Count} boards rise in both ways.");
            chosen.Insert(0, next);
            left.RemoveAll(board => board == next || board.Steps > next.Steps || board.FromCorners > next.FromCorners);

            double Miss(double steps, (int First, int Last) wanted) => Math.Abs(Math.Log(steps)
                - LevelSearch.Between((Math.Log(wanted.First), Math.Log(wanted.Last)), stage, batch.Stages));
        }
        return chosen;
    }

    static Board? Try(GameMode mode, Batch batch, Random random)
    {
        var cells = new Cells(batch.Columns, batch.Rows);
        var free = Close(cells, random);
        if (cells.Count - free.Count > MostHoles(mode))
            return null;
        var shapes = new List<int[]>();
        while (free.Count > 0)
        {
            if (shapes.Count == batch.Most || Grow(cells, free, random) is not { } shape)
                return null;
            free.ExceptWith(shape);
            shapes.Add(shape);
        }

        // Two shapes that look the same could change places: two solutions where a player sees one.
        if (shapes.Count < batch.Fewest || shapes.DistinctBy(shape => Look(cells, shape)).Count() < shapes.Count)
            return null;
        var most = mode switch { GameMode.HARD => batch.Last + 1, GameMode.ELITE => MostSteps + 1, _ => batch.Last * 4 };
        return CountSteps(mode, cells, shapes, most) is { } steps && steps >= batch.First / 2 && steps <= batch.Last * 2
            && (!SeesTightest(mode) || IsHardAnyway(mode, cells, shapes, (int)steps))
            && Arrange(cells, shapes, random) is { } arranged ? new(cells, arranged, steps) : null;
    }

    /// <summary>The more holes, the fewer steps: without a limit most boards of the later modes would be riddled.</summary>
    static int MostHoles(GameMode mode) => mode == GameMode.ELITE ? 8 : 6;

    /// <summary>In the later modes boards are counted as the best player would go about them.</summary>
    static bool SeesTightest(GameMode mode) => mode >= GameMode.HARD;

    /// <summary>How many shapes are laid until every way was tried: how hard a board is.</summary>
    /// <returns>Null when there are several solutions, or more steps than the most.</returns>
    static double? CountSteps(GameMode mode, Cells cells, IReadOnlyList<int[]> shapes, int most = int.MaxValue) =>
        !SeesTightest(mode) ? CountFromCorners(cells, shapes, most)
            : new BlockSolver(cells, shapes, most, seesTightest: true) is { IsThrough: true } solver ? solver.Steps : null;

    /// <summary>
    /// The steps of who fills the board from a corner, on average over all four: one of them alone tells little. It is the geometric mean,
    /// so that a single easy corner counts: a player finds it.
    /// </summary>
    static double? CountFromCorners(Cells cells, IReadOnlyList<int[]> shapes, int most = int.MaxValue)
    {
        var product = 1.0;
        foreach (var turned in Turns(cells, shapes))
        {
            var solver = new BlockSolver(cells, turned, most);
            if (!solver.IsThrough)
                return null;
            product *= solver.Steps;
        }
        return Math.Pow(product, 1.0 / Corners);
    }

    /// <summary>
    /// However one goes about it, a board is as hard as its steps say. Who fills it from a corner meets nothing easier in Elite than the
    /// end of Hard, and in Hard it hardly matters which corner he takes. Nor does it matter how a board is turned: which of two equally
    /// tight cells comes first is luck.
    /// </summary>
    static bool IsHardAnyway(GameMode mode, Cells cells, IReadOnlyList<int[]> shapes, int steps) =>
        (mode == GameMode.HARD ? IsEven(cells, shapes) : CountFromCorners(cells, shapes) >= HardFromCorners.Last)
        && Turns(cells, shapes).All(turned =>
            Math.Abs(new BlockSolver(cells, turned, steps * 2, seesTightest: true).Steps - steps) <= steps / 10);

    /// <summary>No corner asks for more than twice as much as another.</summary>
    static bool IsEven(Cells cells, IReadOnlyList<int[]> shapes)
    {
        var steps = Turns(cells, shapes).Select(turned => new BlockSolver(cells, turned, int.MaxValue).Steps).ToArray();
        return steps.Max() <= 2 * steps.Min();
    }

    /// <summary>The board as it is seen from each of its corners.</summary>
    static IEnumerable<int[][]> Turns(Cells cells, IReadOnlyList<int[]> shapes) => Enumerable.Range(0, Corners)
        .Select(turn => shapes.Select(shape => Array.ConvertAll(shape, cell => cells.Turned(cell, turn))).ToArray());

    /// <summary>Closes none or a few cells, so that the board stays the same when it is mirrored or turned by half.</summary>
    static HashSet<int> Close(Cells cells, Random random)
    {
        var free = Enumerable.Range(0, cells.Count).ToHashSet();
        var turn = random.Next(1, 4);
        for (var closed = random.Next(cells.Count / 12 + 1); closed > 0; closed--)
        {
            var cell = random.Next(cells.Count);
            free.Remove(cell);
            free.Remove(cells.Turned(cell, turn));
        }
        return free;
    }

    /// <summary>Grows a shape from the most cornered cell. Null when there is no room for one.</summary>
    static int[]? Grow(Cells cells, HashSet<int> free, Random random)
    {
        int Room(int cell) => cells.Around(cell).Count(free.Contains);
        var shape = new List<int> { free.Order().OrderBy(Room).ThenBy(_ => random.Next()).First() };
        for (var size = random.Next(SmallestShape, LargestShape + 1); shape.Count < size;)
        {
            var next = shape.SelectMany(cells.Around).Where(cell => free.Contains(cell) && !shape.Contains(cell)).Distinct()
                .Where(cell => Length(shape.Append(cell).Select(cells.Column)) <= LongestSide
                    && Length(shape.Append(cell).Select(cells.Row)) <= LongestSide)
                .Order().ToArray();
            if (next.Length == 0)
                break;
            shape.Add(random.Next(2) == 0 ? next.MinBy(Room) : next[random.Next(next.Length)]);
        }
        return shape.Count >= SmallestShape ? [.. shape.Order()] : null;
    }

    static int Length(IEnumerable<int> lines)
    {
        var all = lines.ToList();
        return all.Max() - all.Min() + 1;
    }

    static string Look(Cells cells, int[] shape) =>
        string.Join(' ', shape.Select(cell => (cells.Column(cell) - cells.Column(shape[0]), cells.Row(cell) - cells.Row(shape[0]))));

    /// <summary>Mixes the shapes, so that their order tells nothing, until those that share a colour lie apart.</summary>
    static int[][]? Arrange(Cells cells, List<int[]> shapes, Random random)
    {
        const int tries = 50;
        for (var i = 0; i < tries; i++)
        {
            int[][] mixed = [.. shapes];
            random.Shuffle(mixed);
            if (HasClearColors(cells, mixed))
                return mixed;
        }
        return null;
    }

    static bool HasClearColors(Cells cells, int[][] shapes) =>
        !Enumerable.Range(PuzzleColors.Count, Math.Max(0, shapes.Length - PuzzleColors.Count))
            .Any(i => shapes[i].Any(cell => cells.Around(cell).Intersect(shapes[i - PuzzleColors.Count]).Any()));

    static string Write(Board board)
    {
        var (cells, shapes) = (board.Cells, board.Shapes);
        var open = shapes.SelectMany(shape => shape).ToHashSet();
        return Json.Write(new BlockLevelData
        {
            mapWidth = cells.Columns, mapHeight = cells.Rows,
            lstMapGrid = [.. Enumerable.Range(0, cells.Count)
                .Select(cell => open.Contains(cell) ? BlockMapGridState.CAN_PLACE : BlockMapGridState.CANT_PLACE)],
            lstShape = [.. shapes.Select(shape => Box(cells, shape))],
        });
    }

    static BlockShapeData Box(Cells cells, int[] shape)
    {
        var (left, top) = (shape.Min(cells.Column), shape.Min(cells.Row));
        var (width, height) = (Length(shape.Select(cells.Column)), Length(shape.Select(cells.Row)));
        return new()
        {
            width = width, height = height, tipPos = cells.At(left, top),
            lstGrid = [.. Enumerable.Range(0, width * height)
                .Select(k => shape.Contains(cells.At(left + k % width, top + k / width)) ? 1 : 0)],
        };
    }
}
