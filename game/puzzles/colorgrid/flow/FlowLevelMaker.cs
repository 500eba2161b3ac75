namespace Parlour;

/// <summary>
/// Makes the boards of Flow: each has a single solution, and none is like another. The more choices one leaves to a careful player, and
/// the more often a hasty one errs, the later it comes.
/// </summary>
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

    public override string[] Make(GameMode mode)
    {
        var (batches, count) = (Modes[(int)mode], Stages[(int)mode]);
        var pools = batches.Select(batch => LevelSearch.Try(0, random => Try(batch, random)).Take(batch.Stages * Choice).ToList()).ToList();
        var isFirst = game == GameName.FLOW && mode == GameMode.EASY;
        // Only who has never played begins with boards that ask for nothing. Each size takes up where the one before has left off.
        var hardest = pools[^1].Max(c => c.Grade);
        var easiest = isFirst ? 0 : hardest * 0.2;
        var levels = batches.SelectMany((batch, i) =>
        {
            var before = batches.Take(i).Sum(b => b.Stages);
            return LevelSearch.Spread(pools[i], batch.Stages, c => c.Grade, IsAlike, (Aim(before), Aim(before + batch.Stages - 1)));
        }).Select(c => c.Level).ToList();
        if (isFirst)
            levels[0] = First();
        return [.. levels.Select((level, i) =>
        {
            (level.mode, level.level) = ((int)mode + 1, i + 1);
            return Json.WriteRecord(level);
        })];

        double Aim(int stage) => easiest + (hardest - easiest) * stage / (count - 1);
    }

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

    /// <summary>The player's first board, on which a hand draws.</summary>
    static FlowLevelData First()
    {
        var level = Empty(FlowLevelType.Rect, 5, 5);
        level.lstAnswer.AddRange(new List<int>[]
        {
            [4, 9, 14], [1, 2, 7], [18, 19, 24], [10, 11, 16], [15, 20, 21], [23, 22, 17, 12, 13, 8, 3], [0, 5, 6],
        }.Select(way => new FlowAnswerData { lstGridIndex = way }));
        return level;
    }

    static FlowLevelData Empty(FlowLevelType type, int width, int height)
    {
        var level = new FlowLevelData { levelType = type, width = width, height = height };
        level.lstGridData.AddRange(Enumerable.Repeat(FlowGridState.Normal, width * height));
        return level;
    }

    /// <summary>A random board, or null when it isn't a good one.</summary>
    static Candidate? Try(Batch batch, Random random)
    {
        var (width, height) = (batch.Width, batch.Height);
        var level = Empty(batch.Type, width, height);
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
        var (choices, mistakes) = (FlowThought.Choices(level), FlowThought.Mistakes(level));
        // Choices are worth nothing where haste gets through.
        return new(level, choices * Math.Min(1, mistakes) + mistakes, [.. links.Select(Sorted)]);
    }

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
