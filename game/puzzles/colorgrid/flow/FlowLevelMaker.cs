namespace Parlour;

/// <summary>
/// Makes the boards of Flow: each has a single solution, and none is like another. At first one comes the later, the more choices it leaves
/// to a careful player, and the more often a hasty one errs. Then players know that lines like to run along walls, and take back when they
/// are stuck: that rule wins ever less, and it takes ever more tries.
/// </summary>
public sealed class FlowLevelMaker(GameName game) : LevelMaker
{
    /// <summary>Boards of one size, which follow each other in a mode.</summary>
    /// <param name="Stages">How many.</param>
    /// <param name="Course">What each should be like; without it, the boards are random ones.</param>
    sealed record Batch(int Stages, FlowLevelType Type, int Width, int Height, Course? Course = null);

    /// <summary>What boards should be like, from the first to the last.</summary>
    delegate Wish Course(int at, int count);

    static Course Thought((double First, double Last) thought, (double First, double Last) luck) => (at, count) =>
        new ThoughtWish(LevelSearch.Between(thought, at, count), LevelSearch.Between(luck, at, count));

    /// <param name="first">How many tries the first board should cost.</param>
    /// <param name="last">The same for the last.</param>
    /// <param name="luck">How often a beginner should solve them.</param>
    /// <param name="opening">With how many boards the mode opens, and how many are made for each of these places.</param>
    static Course Tries(double first, double last, (double First, double Last) luck = default, (int Boards, int Picks) opening = default) =>
        (at, count) =>
            new TriesWish(LevelSearch.Between((Math.Log2(first), Math.Log2(last)), at, count), LevelSearch.Between(luck, at, count),
                at < opening.Boards ? opening.Picks : 1);

    sealed record Board(FlowLevelData Level)
    {
        HashSet<(int, int)>? links;
        public HashSet<(int, int)> Links => links ??=
            [.. Level.lstAnswer.SelectMany(a => a.lstGridIndex.Zip(a.lstGridIndex.Skip(1))).Select(Sorted)];
    }

    /// <summary>What a board should be like.</summary>
    /// <param name="Luck">How often a beginner should solve it, give or take a little.</param>
    /// <param name="Picks">How many boards are made for the place. The one least like the two before it is taken.</param>
    abstract record Wish(double Luck, int Picks = 1)
    {
        /// <summary>From here on a board is near enough.</summary>
        public abstract double Near { get; }

        /// <summary>How far a board is from the wish; only roughly when it is farther than <paramref name="most"/>.</summary>
        public abstract double Distance(FlowLevelData level, double most);

        /// <summary>What keeps a board from standing in this place, or null.</summary>
        public virtual string? Fault(FlowLevelData level) => LuckDistance(level) > Near
            ? $"a beginner solves it in {new FlowBeginner(level).Luck():P0} of all plays instead of {Luck:P0}" : null;

        /// <summary>How far a beginner's luck on a board is from the wish.</summary>
        protected double LuckDistance(FlowLevelData level)
        {
            const double slack = 0.04;
            return Math.Max(0, Math.Abs(new FlowBeginner(level).Luck() - Luck) - slack) * 4;
        }
    }

    /// <summary>For players who hardly know the game.</summary>
    /// <param name="Thought">What the board should ask for.</param>
    /// <param name="Luck">How often a beginner should solve it.</param>
    sealed record ThoughtWish(double Thought, double Luck) : Wish(Luck)
    {
        public override double Near => 0.25;

        public override double Distance(FlowLevelData level, double most)
        {
            var distance = Math.Abs(FlowThought.Amount(level) - Thought);
            // How much luck there is takes long to find out, so thought comes first.
            return distance > most ? distance : distance + (distance > Near ? 4 : LuckDistance(level));
        }
    }

    /// <summary>For players who know the game, and take back when they are stuck.</summary>
    /// <param name="Doublings">How many tries the board should cost, as a number of doublings.</param>
    /// <param name="Luck">How often a beginner should solve it.</param>
    /// <param name="Picks">More than one where a mode opens: there boards differ most, and spare newcomers.</param>
    sealed record TriesWish(double Doublings, double Luck, int Picks) : Wish(Luck, Picks)
    {
        /// A board that asks for fewer questions gives itself away.
        const int Enough = 2;
        /// How many doublings a board may be off where it stands. Since boards that luck can solve are sorted by that, it is more than
        /// where it was made for.
        const double Slack = 0.5;

        public override double Near => 0.1;

        public override double Distance(FlowLevelData level, double most)
        {
            const double far = 3, rather = 0.5;
            const int rough = 4;
            // Who can't win at all has something to find out, and a little luck would spoil that.
            var distance = (Luck == 0 && new FlowBeginner(level).CanWin() ? far : 0) + Enough - (FlowThinker.Questions(level) ?? 0);
            // What takes longer to find out comes later: a rough count of the tries, the amount of luck, and the whole count.
            if (distance <= most)
                distance += Miss(level, Math.Min(most - distance, far), rough);
            if (distance <= most && Luck > 0)
                distance += distance > rather ? far : LuckDistance(level);
            return distance > Math.Min(most, Near) ? distance : Math.Max(distance, Miss(level, Near));
        }

        public override string? Fault(FlowLevelData level) =>
            Miss(level, 1) > Slack ? $"it costs {Math.Pow(2, FlowTries.Doublings(level)):0} tries instead of {Math.Pow(2, Doublings):0}"
            : FlowThinker.Questions(level) switch
            {
                null => "one would have to search",
                < Enough => "it gives way to a single question",
                _ => FaultForNewcomers(level) ?? base.Fault(level),
            };

        /// <summary>
        /// Somebody who hasn't found out yet that no line touches itself needs more tries. On most boards that makes 1.3 to 2.1 times as
        /// many doublings.
        /// </summary>
        string? FaultForNewcomers(FlowLevelData level)
        {
            const double gift = 1.75, kind = 2, fair = 2.3;
            var doublings = FlowTries.Doublings(level);
            // Among hexagons newcomers are lost anyway. Where they aren't, everybody else gets the board for nothing.
            if (level.levelType == FlowLevelType.Hexes && Luck == 0)
                return CostsMore(gift) ? null : "it is a gift, even to those who let lines touch themselves";
            return CostsMore(Picks > 1 ? kind : fair) ? "who lets lines touch themselves is lost" : null;

            bool CostsMore(double times) => FlowTries.DoublingsWhenNew(level, doublings * times) > doublings * times;
        }

        /// <summary>How far the tries are from the wish; only roughly when they are more than that above it.</summary>
        double Miss(FlowLevelData level, double most, int orders = FlowTries.Orders) =>
            Math.Abs(FlowTries.Doublings(level, Doublings + most, orders) - Doublings);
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
        [new(10, FlowLevelType.Rect, 6, 6, Thought((2, 3.9), (1, 1))), new(30, FlowLevelType.Rect, 6, 6, Thought((4, 5.8), (0.82, 0.54)))],
        [new(20, FlowLevelType.Rect, 7, 7, Tries(5, 11, (0.6, 0.03))), new(20, FlowLevelType.Rect, 8, 8, Tries(11, 30))],
        [new(40, FlowLevelType.Rect, 8, 8, Tries(14, 75))],
        [
            new(3, FlowLevelType.Briedges, 7, 7, Tries(5, 10, (0.7, 0.4))), new(7, FlowLevelType.Briedges, 8, 8, Tries(13, 28)),
            new(30, FlowLevelType.Briedges, 8, 8, Tries(30, 85)),
        ],
        [
            new(3, FlowLevelType.Hexes, 7, 7, Tries(8, 16, (0.7, 0.4))), new(7, FlowLevelType.Hexes, 8, 7, Tries(22, 55)),
            new(30, FlowLevelType.Hexes, 8, 7, Tries(60, 150)),
        ],
    ];

    static readonly Batch[][] FlowExtend =
    [
        [new(20, FlowLevelType.Rect, 9, 9, Tries(5, 12, (0.56, 0.02))), new(20, FlowLevelType.Rect, 9, 9, Tries(12, 35))],
        [new(40, FlowLevelType.Rect, 10, 10, Tries(20, 130, opening: (5, 3)))],
        [new(40, FlowLevelType.Briedges, 9, 9, Tries(50, 130))],
        [
            // Among hexagons most boards are upright stripes, so it takes a dozen to find another kind. 97.55 keeps the boards behind them,
            // which players know.
            new(5, FlowLevelType.Hexes, 8, 7, Tries(30, 75, opening: (5, 12))), new(15, FlowLevelType.Hexes, 8, 7, Tries(97.55, 170)),
            new(20, FlowLevelType.Hexes, 9, 7, Tries(170, 360)),
        ],
    ];

    Batch[][] Modes => game == GameName.FLOW ? Flow : FlowExtend;

    public override int[] Stages => [.. Modes.Select(mode => mode.Sum(batch => batch.Stages))];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => FlowIOManager.GetPath(game, (int)mode + 1, stage);

    public override string[] Make(GameMode mode)
    {
        var boards = Modes[(int)mode] is [{ Course: null } batch] ? Choose(batch) : Knead(mode);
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
        return LevelSearch.Spread(boards, batch.Stages, board => FlowThought.Amount(board.Level), IsAlike,
            (0, boards.Max(board => FlowThought.Amount(board.Level))));
    }

    /// <summary>What a mode's boards should be like, in their order.</summary>
    IEnumerable<(Batch Batch, Wish Wish)> Places(GameMode mode) =>
        from batch in Modes[(int)mode] from at in Enumerable.Range(0, batch.Stages) select (batch, batch.Course!(at, batch.Stages));

    /// <summary>
    /// Makes each board for its place: it asks for a little more than the one before, and a beginner wins ever less.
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
            {
                var next = place.Current.Where(board => !boards.Exists(other => IsAlike(board, other)))
                    .MinBy(board => boards.TakeLast(2).Sum(other => Shared(board, other)));
                if (next == null)
                    open.Add(place);
                else
                    boards.Add(next);
            }
        }
        // Each was made for its place, so this only evens out by how much they miss it.
        return [.. boards.OrderByDescending(board => new FlowBeginner(board.Level).Luck())];

        static IEnumerable<Board[]> Tries(Batch batch, Wish wish, int seed) =>
            Enumerable.Range(seed, seeds).Select(seed => Knead(batch, wish, new Random(seed))).OfType<Board>().Chunk(wish.Picks);
    }

    /// <summary>Solves the level by its own hints, as a player could who presses nothing else.</summary>
    public override string? Fault(string text, GameMode mode, int stage)
    {
        var level = Json.ReadRecord<FlowLevelData>(text);
        if (level.FindFault() is { } fault)
            return fault;
        var board = new FlowBoard(level);
        for (var color = 0; color < level.lstAnswer.Count; color++)
            board.TipHandle(color);
        if (!board.IsSolved)
            return "can't be solved by hints";
        if (CountSolutions(level, new(board.Grid)) != 1)
            return "has more than one solution";
        // Where a hand draws, nobody needs luck.
        if (Modes[(int)mode][0].Course == null || mode == GameMode.EASY && stage == 1)
            return null;
        return Places(mode).ElementAt(stage - 1).Wish.Fault(level);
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
        for (var vain = 0; vain < patience && distance > wish.Near; vain++)
        {
            // A short walk over the board: the lines that it comes across are drawn anew.
            var walk = new List<int> { random.Next(graph.Count) };
            for (var more = random.Next(1, 6); more > 0; more--)
                walk.Add(graph.Links[walk[^1]][random.Next(graph.Links[walk[^1]].Length)]);
            var next = FlowPartition.Make(graph, random, paths.Where(path => !path.Exists(walk.Contains)).Select(path => path.ToList()));

            var drawn = Draw(level, graph, next, random, isSorted: true);
            var now = drawn == null ? bad + next.Count(path => path.Count < Shortest) + next.Count : wish.Distance(drawn.Level, distance);
            if (next.Count == 0 || now > distance || drawn != null && CountSolutions(drawn.Level, graph) != 1)
                continue;
            if (now < distance)
                vain = 0;
            (paths, board, distance) = (next, drawn, now);
        }
        return board != null && distance <= wish.Near && wish.Fault(board.Level) == null ? board : null;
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

    /// <summary>The boards share most of their solution.</summary>
    static bool IsAlike(Board one, Board other) => Shared(one, other) > one.Links.Count * MostAlike;

    /// <summary>How many links two boards have in common, as they are or turned or mirrored.</summary>
    static int Shared(Board one, Board other)
    {
        var cells = new Cells(one.Level.width, one.Level.height);
        return cells.Turns.Max(turn =>
            one.Links.Count(l => other.Links.Contains(Sorted((cells.Turned(l.Item1, turn), cells.Turned(l.Item2, turn))))));
    }
}
