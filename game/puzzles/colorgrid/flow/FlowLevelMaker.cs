namespace Parlour;

/// <summary>Makes the boards of Flow: each has a single solution, and none is like another.</summary>
public sealed class FlowLevelMaker(GameName game) : LevelMaker
{
    /// <summary>Boards of one size, which follow each other in a mode.</summary>
    sealed record Batch(int Stages, FlowLevelType Type, int Width, int Height);

    sealed record Candidate(FlowLevelData Level, double Grade, HashSet<(int, int)> Links);

    /// Candidates for each board that is taken: the more, the wider the range from easy to hard.
    const int Choice = 40;
    /// The share of links that two boards may have in common, turned and mirrored as they like.
    const double MostAlike = 0.8;

    static readonly Batch[][] Flow =
    [
        [new(40, FlowLevelType.Rect, 5, 5)],
        [new(40, FlowLevelType.Rect, 6, 6)],
        [new(40, FlowLevelType.Rect, 7, 7)],
        [new(40, FlowLevelType.Rect, 8, 8)],
        [new(40, FlowLevelType.Briedges, 7, 7)],
        [new(12, FlowLevelType.Hexes, 5, 5), new(14, FlowLevelType.Hexes, 6, 6), new(14, FlowLevelType.Hexes, 7, 7)],
    ];

    static readonly Batch[][] FlowExtend =
    [
        [new(40, FlowLevelType.Rect, 9, 9)],
        [new(40, FlowLevelType.Rect, 10, 10)],
        [new(40, FlowLevelType.Briedges, 9, 9)],
        [new(20, FlowLevelType.Hexes, 8, 7), new(20, FlowLevelType.Hexes, 9, 7)],
    ];

    Batch[][] Modes => game == GameName.FLOW ? Flow : FlowExtend;

    public override int[] Stages => [.. Modes.Select(mode => mode.Sum(batch => batch.Stages))];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => FlowIOManager.GetPath(game, (int)mode + 1, stage);

    public override string[] Make(GameMode mode) =>
        [.. Modes[(int)mode].SelectMany(Make).Select((level, i) =>
        {
            (level.mode, level.level) = ((int)mode + 1, i + 1);
            return Json.WriteRecord(level);
        })];

    /// <summary>Solves the level by its own hints, as a player could who presses nothing else.</summary>
    public override string? Fault(string text, GameMode mode, int stage)
    {
        var level = Json.ReadRecord<FlowLevelData>(text);
        if (level.FindFault() is { } fault)
            return fault;
        var board = new FlowBoard(level);
        while (board.TipHandle() >= 0)
            if (board.IsSolved)
                return CountSolutions(level, new(board.Grid)) == 1 ? null : "has more than one solution";
        return "can't be solved by hints";
    }

    static IEnumerable<FlowLevelData> Make(Batch batch)
    {
        var candidates = LevelSearch.Try(0, random => Try(batch, random)).Take(batch.Stages * Choice);
        return LevelSearch.Spread(candidates, batch.Stages, c => c.Grade, IsAlike).Select(c => c.Level);
    }

    /// <summary>A random board, or null when it isn't a good one.</summary>
    static Candidate? Try(Batch batch, Random random)
    {
        var (width, height) = (batch.Width, batch.Height);
        var level = new FlowLevelData { levelType = batch.Type, width = width, height = height };
        level.lstGridData.AddRange(Enumerable.Repeat(FlowGridState.Normal, width * height));
        if (batch.Type == FlowLevelType.Briedges)
            for (var left = random.Next(1, width / 2 + 1); left > 0; left--)
                level.lstBridgeIndex.Add(random.Next(1, width - 1) + random.Next(1, height - 1) * width);
        var grid = FlowGrid.For(level);
        if (level.lstBridgeIndex.Exists(a => level.lstBridgeIndex.Count(b => grid.Distance(a, b) < 2) > 1))
            return null;

        var graph = new FlowGraph(grid);
        var paths = FlowPartition.Make(graph, random);
        if (paths.Count == 0 || paths.Count > width + 2 || paths.Exists(path => path.Count < 3))
            return null;
        random.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(paths));
        level.lstAnswer.AddRange(paths.Select(path => new FlowAnswerData { lstGridIndex = [.. path.Select(graph.CellOf)] }));
        if (CountSolutions(level, graph) != 1)
            return null;

        var links = level.lstAnswer.SelectMany(a => a.lstGridIndex.Zip(a.lstGridIndex.Skip(1))).ToList();
        var bends = level.lstAnswer.Sum(a => CountBends(grid, a.lstGridIndex));
        // Few colours with long bending lines are hard to see; a bridge is one more thing to think of.
        var grade = (double)(graph.Count + bends) / paths.Count + level.lstBridgeIndex.Count;
        return new(level, grade, [.. links.Select(Sorted)]);
    }

    static int CountBends(FlowGrid grid, List<int> path) =>
        Enumerable.Range(1, path.Count - 2).Count(i => grid.GetAngle(path[i - 1], path[i]) != grid.GetAngle(path[i], path[i + 1]));

    static long CountSolutions(FlowLevelData level, FlowGraph graph)
    {
        var colorOf = new Dictionary<int, int>();
        for (var color = 0; color < level.lstAnswer.Count; color++)
            colorOf[level.lstAnswer[color].lstGridIndex[0]] = colorOf[level.lstAnswer[color].lstGridIndex[^1]] = color;
        var colors = Enumerable.Range(0, graph.Count).Select(node => colorOf.GetValueOrDefault(graph.CellOf(node), -1));
        return FlowSolutions.Count(graph, [.. colors]);
    }

    static (int, int) Sorted((int A, int B) link) => (Math.Min(link.A, link.B), Math.Max(link.A, link.B));

    /// <summary>The boards share most of their solution, as they are or turned or mirrored.</summary>
    static bool IsAlike(Candidate one, Candidate other)
    {
        var cells = new Cells(one.Level.width, one.Level.height);
        return cells.Turns.Any(turn =>
            one.Links.Count(l => other.Links.Contains(Sorted((cells.Turned(l.Item1, turn), cells.Turned(l.Item2, turn)))))
                > one.Links.Count * MostAlike);
    }
}
