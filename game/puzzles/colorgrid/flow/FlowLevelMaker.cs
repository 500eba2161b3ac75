namespace Parlour;

/// <summary>
/// Makes the boards of Flow: each has a single solution, and none is like another. The more choices one leaves to a careful player, and
/// the more often a hasty one errs, the later it comes. Once players know that lines like to run along walls, that wins ever less.
/// </summary>
public sealed class FlowLevelMaker(GameName game) : LevelMaker
{
    /// <summary>Boards of one size, which follow each other in a mode.</summary>
    /// <param name="Stages">How many.</param>
    /// <param name="Thought">What the first and the last one ask for; without it, the boards are random ones.</param>
    /// <param name="Luck">
    /// How often a beginner solves the first and the last one, and none more often than the one before. Without it he wins ever less, too,
    /// but only by and large, and in the mode's second half never.
    /// </param>
    sealed record Batch(int Stages, FlowLevelType Type, int Width, int Height, (double First, double Last)? Thought = null,
        (double First, double Last)? Luck = null);

    sealed record Board(FlowLevelData Level)
    {
        public double Thought { get; } = FlowThought.Amount(Level);
        public HashSet<(int, int)> Links { get; } =
            [.. Level.lstAnswer.SelectMany(a => a.lstGridIndex.Zip(a.lstGridIndex.Skip(1))).Select(Sorted)];
    }

    /// <summary>What a board should ask for, and how often a beginner should solve it, give or take some slack.</summary>
    sealed record Wish(double Thought, double Luck, double Slack)
    {
        /// From here on a board is near enough.
        public const double Near = 0.25;

        /// <summary>How far a board is from the wish; only roughly when it is farther than <paramref name="most"/>.</summary>
        public double Distance(Board board, double most = double.MaxValue)
        {
            var distance = Math.Abs(board.Thought - Thought);
            // How much luck there is takes long to find out, so thought comes first.
            return distance > most ? distance : distance + (Luck > 0 && distance > Near ? 4 : LuckDistance(board.Level));
        }

        /// <summary>How far a beginner's luck on a board is from the wish.</summary>
        public double LuckDistance(FlowLevelData level)
        {
            var beginner = new FlowBeginner(level);
            // Who can't win at all has something to find out, and a little luck would spoil that.
            return Luck == 0 ? beginner.CanWin() ? 1 : 0 : Math.Max(0, Math.Abs(beginner.Luck() - Luck) - Slack) * 4;
        }
    }

    /// The fewest cells of a line, and those of a long one. Short ones come last, since hints draw the lines in their order.
    const int Shortest = 3, Long = 5;
    /// Random boards for each one that is taken: the more, the wider the range from easy to hard.
    const int Choice = 40;
    /// The share of links that two boards may have in common, turned and mirrored as they like.
    const double MostAlike = 0.8;

    static readonly Batch[][] Flow =
    [
        [new(40, FlowLevelType.Rect, 5, 5)],
        [new(10, FlowLevelType.Rect, 6, 6, (2, 3.9), (1, 1)), new(30, FlowLevelType.Rect, 6, 6, (4, 5.8), (0.82, 0.54))],
        // Of boards with 49 cells on which no rule of thumb helps, there are too few that differ.
        [new(20, FlowLevelType.Rect, 7, 7, (4.5, 8)), new(20, FlowLevelType.Rect, 8, 8, (8, 11.7))],
        [new(40, FlowLevelType.Rect, 8, 8, (8, 16.3))],
        [new(40, FlowLevelType.Briedges, 7, 7, (11.5, 13))],
        [new(40, FlowLevelType.Hexes, 7, 7, (12, 15.5))],
    ];

    static readonly Batch[][] FlowExtend =
    [
        [new(20, FlowLevelType.Rect, 9, 9, (7, 13), (0.56, 0.02)), new(20, FlowLevelType.Rect, 9, 9, (13.3, 20), (0, 0))],
        [new(20, FlowLevelType.Rect, 10, 10, (13, 18.5), (0.56, 0.02)), new(20, FlowLevelType.Rect, 10, 10, (18.8, 25), (0, 0))],
        [new(40, FlowLevelType.Briedges, 9, 9, (17.5, 22))],
        [new(20, FlowLevelType.Hexes, 8, 7, (19, 20)), new(20, FlowLevelType.Hexes, 9, 7, (20, 21))],
    ];

    Batch[][] Modes => game == GameName.FLOW ? Flow : FlowExtend;

    public override int[] Stages => [.. Modes.Select(mode => mode.Sum(batch => batch.Stages))];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => FlowIOManager.GetPath(game, (int)mode + 1, stage);

    public override string[] Make(GameMode mode)
    {
        var boards = Modes[(int)mode] is [{ Thought: null } batch] ? Choose(batch) : Knead(mode);
        var levels = boards.ConvertAll(board => board.Level);
        levels.ForEach(LongFirst);
        if (mode == GameMode.EASY)
            levels[0] = First();
        return [.. levels.Select((level, i) =>
        {
            (level.mode, level.level) = ((int)mode + 1, i + 1);
            return Json.WriteRecord(level);
        })];
    }

    /// <summary>Takes random boards, for who has never played. The first ones ask for nothing.</summary>
    static List<Board> Choose(Batch batch)
    {
        var boards = LevelSearch.Try(0, random => Try(batch, random)).Take(batch.Stages * Choice).ToList();
        return LevelSearch.Spread(boards, batch.Stages, board => board.Thought, IsAlike, (0, boards.Max(board => board.Thought)));
    }

    /// <summary>What a mode's boards should be like, in their order.</summary>
    IEnumerable<(Batch Batch, Wish Wish)> Places(GameMode mode)
    {
        const double luckiest = 0.6;
        var (place, count) = (0, Stages[(int)mode]);
        foreach (var batch in Modes[(int)mode])
            for (var i = 0; i < batch.Stages; i++, place++)
            {
                var thought = LevelSearch.Between(batch.Thought!.Value, i, batch.Stages);
                yield return (batch, batch.Luck is { } luck ? new(thought, LevelSearch.Between(luck, i, batch.Stages), 0.04)
                    : new(thought, Math.Max(0, luckiest * (1 - place * 2.0 / count)), 0.1));
            }
    }

    /// <summary>
    /// Makes each board for its place: it asks for a little more thought than the one before, and a beginner wins ever less.
    /// </summary>
    List<Board> Knead(GameMode mode)
    {
        const int seeds = 10_000;
        var tries = Places(mode).Select((place, i) => Tries(place.Batch, place.Wish, ((int)mode * 100 + i) * seeds).GetEnumerator())
            .ToList();
        var boards = new List<Board>();
        for (var open = tries; open.Count > 0;)
        {
            Parallel.ForEach(open, place => place.MoveNext());
            (open, boards) = ([], []);
            foreach (var place in tries)
                if (boards.Exists(other => IsAlike(place.Current, other)))
                    open.Add(place);
                else
                    boards.Add(place.Current);
        }
        // Each was made for its place, so this only evens out by how much they miss it.
        return Modes[(int)mode][0].Luck == null ? boards : [.. boards.OrderByDescending(board => new FlowBeginner(board.Level).Luck())];

        static IEnumerable<Board> Tries(Batch batch, Wish wish, int seed) =>
            Enumerable.Range(seed, seeds).Select(seed => Knead(batch, wish, new Random(seed))).OfType<Board>();
    }

    /// <summary>Solves the level by its own hints, as a player could who presses nothing else.</summary>
    public override string? Fault(string text, GameMode mode, int stage)
    {
        var level = Json.ReadRecord<FlowLevelData>(text);
        if (level.FindFault() is { } fault)
            return fault;
        var board = new FlowBoard(level);
        while (!board.IsSolved)
            if (board.TipHandle() < 0)
                return "can't be solved by hints";
        if (CountSolutions(level, new(board.Grid)) != 1)
            return "has more than one solution";
        // Where a hand draws, nobody needs luck.
        if (Modes[(int)mode][0].Thought == null || mode == GameMode.EASY && stage == 1)
            return null;
        var wish = Places(mode).ElementAt(stage - 1).Wish;
        return wish.LuckDistance(level) > Wish.Near
            ? $"a beginner solves it in {new FlowBeginner(level).Luck():P0} of all plays instead of {wish.Luck:P0}" : null;
    }

    /// <summary>The first board, on which a hand draws.</summary>
    FlowLevelData First()
    {
        var (size, ways) = game == GameName.FLOW
            ? (5, "4 9 14|1 2 7|18 19 24|10 11 16|15 20 21|23 22 17 12 13 8 3|0 5 6")
            : (9, "64 65 66 67 68 59 50|34 43 52 51 60 69 78 79 80 71|70 61 62 53 44 35|58 57 56 55 54 63 72 73 74 75 76 77|"
                + "11 12 3 4 5 6 7 8 17 26 25 24 23 22|37 38 39 30 21 20 19 10 9|36 45 46 47 48 49 40 41|13 14 15 16|31 32 33 42|"
                + "18 27 28 29|0 1 2");
        var level = Empty(FlowLevelType.Rect, size, size);
        level.lstAnswer.AddRange(ways.Split('|')
            .Select(way => new FlowAnswerData { lstGridIndex = [.. way.Split(' ').Select(int.Parse)] }));
        return level;
    }

    static FlowLevelData Empty(FlowLevelType type, int width, int height)
    {
        var level = new FlowLevelData { levelType = type, width = width, height = height };
        level.lstGridData.AddRange(Enumerable.Repeat(FlowGridState.Normal, width * height));
        return level;
    }

    /// <summary>A random board, or null when it isn't a good one.</summary>
    static Board? Try(Batch batch, Random random)
    {
        var level = Empty(batch.Type, batch.Width, batch.Height);
        var graph = new FlowGraph(FlowGrid.For(level));
        var board = Draw(level, graph, FlowPartition.Make(graph, random), random);
        return board != null && CountSolutions(board.Level, graph) == 1 ? board : null;
    }

    /// <summary>
    /// Draws a few neighbouring lines anew, time and again, as long as that brings the board no farther from the wish. Null when it stays
    /// too far.
    /// </summary>
    static Board? Knead(Batch batch, Wish wish, Random random)
    {
        const int patience = 1000;
        const double bad = 1000;
        var level = Empty(batch.Type, batch.Width, batch.Height);
        if (batch.Type == FlowLevelType.Briedges && !TryBridge(level, random))
            return null;
        var graph = new FlowGraph(FlowGrid.For(level));
        var (paths, board, distance) = (FlowPartition.Make(graph, random), default(Board), double.MaxValue);
        for (var vain = 0; vain < patience && distance > Wish.Near; vain++)
        {
            // A short walk over the board: the lines that it comes across are drawn anew.
            var walk = new List<int> { random.Next(graph.Count) };
            for (var more = random.Next(1, 6); more > 0; more--)
                walk.Add(graph.Links[walk[^1]][random.Next(graph.Links[walk[^1]].Length)]);
            var next = FlowPartition.Make(graph, random, paths.Where(path => !path.Exists(walk.Contains)).Select(path => path.ToList()));

            var drawn = Draw(level, graph, next, random, isSorted: true);
            var now = drawn == null ? bad + next.Count(path => path.Count < Shortest) + next.Count : wish.Distance(drawn, distance);
            if (next.Count == 0 || now > distance || drawn != null && CountSolutions(drawn.Level, graph) != 1)
                continue;
            if (now < distance)
                vain = 0;
            (paths, board, distance) = (next, drawn, now);
        }
        return distance <= Wish.Near ? board : null;
    }

    /// <summary>Lays a few bridges, unless two come too close to each other.</summary>
    static bool TryBridge(FlowLevelData level, Random random)
    {
        for (var left = random.Next(1, level.width / 2 + 1); left > 0; left--)
            level.lstBridgeIndex.Add(random.Next(1, level.width - 1) + random.Next(1, level.height - 1) * level.width);
        var grid = FlowGrid.For(level);
        return !level.lstBridgeIndex.Exists(a => level.lstBridgeIndex.Count(b => grid.Distance(a, b) < 2) > 1);
    }

    /// <summary>The board with these lines, or null when there are too many or too short ones.</summary>
    static Board? Draw(FlowLevelData board, FlowGraph graph, List<List<int>> paths, Random random, bool isSorted = false)
    {
        if (paths.Count == 0 || paths.Count > board.width + 2 || paths.Exists(path => path.Count < Shortest))
            return null;
        random.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(paths));
        var level = Empty(board.levelType, board.width, board.height);
        level.lstBridgeIndex = board.lstBridgeIndex;
        level.lstAnswer.AddRange(paths.Select(path => new FlowAnswerData { lstGridIndex = [.. path.Select(graph.CellOf)] }));
        // The careful player looks at the lines in their order.
        if (isSorted)
            LongFirst(level);
        return new(level);
    }

    static void LongFirst(FlowLevelData level) =>
        level.lstAnswer = [.. level.lstAnswer.OrderByDescending(answer => Math.Min(answer.lstGridIndex.Count, Long))];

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
    static bool IsAlike(Board one, Board other)
    {
        var cells = new Cells(one.Level.width, one.Level.height);
        return cells.Turns.Any(turn =>
            one.Links.Count(l => other.Links.Contains(Sorted((cells.Turned(l.Item1, turn), cells.Turned(l.Item2, turn)))))
                > one.Links.Count * MostAlike);
    }
}
