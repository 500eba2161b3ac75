namespace Parlour;

/// <summary>
/// Makes the figures of Weave: a simple one is bent a few times, as a player would do it, and what comes out is the goal. Most are
/// bent the same way on both sides, since those please the eye. In the first two modes a level is graded by how seldom a hasty player
/// solves it (<see cref="WeaveLineLuck"/>). In the later ones haste leads astray, and what counts is how many bends it takes whoever
/// tries on (<see cref="WeaveLinePlayer"/>). There no puzzle comes again in other clothes, either (<see cref="WeaveLinePlan"/>).
/// </summary>
public sealed class WeaveLineLevelMaker : LevelMaker
{
    /// <summary>How figures are bent.</summary>
    /// <param name="Bends">So many times.</param>
    /// <param name="IsCopy">A copy follows upside down.</param>
    /// <param name="IsEven">
    /// They are even from the start, and one of an odd number of bends is its own mirror image: otherwise hardly any try gives an even
    /// figure. For a copy it's enough that it mirrors its original.
    /// </param>
    sealed record Shape(int Bends, bool IsCopy = false, bool IsEven = false)
    {
        /// <summary>So many rows are there to bend lines in: a copy begins in the middle one.</summary>
        public int Rows => IsCopy ? GridSegment.Grid.Rows / 2 + 1 : GridSegment.Grid.Rows;

        /// <summary>All places of each figure that has room there, with the turns in which its bends may be repeated.</summary>
        public List<(int[][] Start, int[] Turns)>[] Starts => field ??= [.. (IsEven ? Late : Plain)
            .Select(figure => FindPlaces(figure).ConvertAll(start => (start, TurnsOf(Lines([.. start])))))
            .Select(places => places.FindAll(place => place.Item2.Length > 0)).Where(places => places.Count > 0)];

        /// <summary>All that one can begin with, by its <see cref="OddEnds"/>.</summary>
        public ILookup<int, int[][]> StartsByEnds => field ??= Late.SelectMany(FindPlaces)
            .DistinctBy(start => Turned(Lines([.. start]), 0)).ToLookup(OddEnds);

        /// <summary>The points at which an odd number of lines ends. However these are bent, it stays odd.</summary>
        public static int OddEnds(IEnumerable<int[]> lines) =>
            lines.SelectMany(line => line).Aggregate(0, (odd, point) => odd ^ 1 << point);

        int[] TurnsOf(List<GridSegment> start)
        {
            // A copy is even in any case, so its bends may also stay alone. What is even only when it stands on its head looks like runes.
            int[] all = IsCopy ? [0, 1] : IsEven ? [1, 2, 4, 7] : [1, 2, 3, 4, 7];
            return IsEven ? Array.FindAll(all, turn => Turned(start, turn) == Turned(start, 0)) : all;
        }

        List<int[][]> FindPlaces(int[][] figure)
        {
            var grid = GridSegment.Grid;
            var shifts = Enumerable.Range(1 - grid.Columns, grid.Columns * 2 - 1).ToList();
            return [.. from turn in grid.Turns
                       from right in shifts
                       from down in shifts
                       let placed = Array.ConvertAll(figure,
                           line => Array.ConvertAll(line, point => grid.From(grid.Turned(point, turn), right, down)))
                       where placed.All(line => line.All(point => point >= 0 && grid.Row(point) < Rows))
                       select placed];
        }
    }

    /// <summary>Stages that follow each other in a mode.</summary>
    /// <param name="Stages">How many there are.</param>
    /// <param name="Choice">Of each shape they are chosen from so many levels at the most.</param>
    /// <param name="Shapes">What these are like.</param>
    abstract record Batch(int Stages, int Choice, params Shape[] Shapes)
    {
        /// <summary>What comes of a bent figure: itself, or other levels with its goal.</summary>
        public virtual IEnumerable<WeaveLineLevelData> Vary(WeaveLineLevelData level, Shape shape) => [level];
        /// <summary>How far a level's grade is from that of each stage of the batch; null when it suits none.</summary>
        public abstract Func<int, double>? Grade(WeaveLineLevelData level);
        /// <summary>Whether a level may join what the player knows, and what its mode has until now.</summary>
        public virtual bool Suits(Look level, List<Look> known, List<Look> mode) => true;
        /// <summary>What is wrong with a level at its place, or null.</summary>
        public abstract string? Fault(WeaveLineLevelData level, int at);
    }

    /// <summary>
    /// Their grades rise from one limit to the other, on a logarithmic scale from 0, and haste alone solves them with a chance between two
    /// others.
    /// </summary>
    sealed record Hasty(int Stages, Shape Shape, double From, double To, double MostLuck, double LeastLuck = 0)
        : Batch(Stages, 500, Shape)
    {
        public override Func<int, double>? Grade(WeaveLineLevelData level)
        {
            if (Fault(level, 0) != null)
                return null;
            var grade = -Math.Log(WeaveLineLuck.Of(level, Slips));
            return at => Math.Abs(grade - LevelSearch.Between((From, To), at, Stages));
        }

        public override string? Fault(WeaveLineLevelData level, int at)
        {
            var luck = WeaveLineLuck.Of(level);
            return luck > MostLuck ? "is solved by haste more often than its place allows"
                : luck < LeastLuck ? "is solved by haste more seldom than its place allows" : null;
        }
    }

    /// <summary>
    /// How many bends they cost a player who tries on rises by the same share from each to the next, and the last is the hardest. Nobody
    /// has seen such a puzzle before.
    /// </summary>
    sealed record Tough(int Stages, double First, double Last, params Shape[] Shapes)
        : Batch(Stages, 400, Shapes)
    {
        /// So many play each level. In the mean they are within so many doublings of its aim: what costs one of them five bends and the
        /// next a thousand is luck.
        const int Plays = 12;
        const double MostOff = 1.6;
        /// What half of them need is nearer, so that no level costs less than half of what the one before did.
        const double MostHalfOff = 0.5;
        /// Haste solves no level more often than not.
        const double MostLuck = 0.5;
        /// A solution has so many bends at the most.
        const int MostBends = 7;
        /// So many stages of a mode begin with the same bend at the most.
        const int MostOpenings = 6;

        /// <summary>
        /// The goal can be reached from other figures, too. From most of them the way isn't even, though the goal is, so it is hardly ever
        /// found by chance; and whoever repeats on one side what he did on the other is led astray.
        /// </summary>
        public override IEnumerable<WeaveLineLevelData> Vary(WeaveLineLevelData level, Shape shape)
        {
            if (shape.IsCopy)
            {
                // There is enough of them.
                yield return level;
                yield break;
            }
            var goal = Lines(level.lstGoalLine);
            foreach (var start in shape.StartsByEnds[Shape.OddEnds(level.lstInitLine)])
            {
                if (!start.All(line => line.All(point => goal.Exists(on => on.Has(point)))))
                    continue;
                var other = new WeaveLineLevelData { lstInitLine = [.. start], lstGoalLine = level.lstGoalLine };
                other.lstTips = new WeaveLineSolver(other.Play()).FindShortWay(level.lstTips, MostBends) ?? [];
                if (other.lstTips.Count >= shape.Bends && IsReadable(goal, other.lstTips))
                    yield return other;
            }
        }

        public override Func<int, double>? Grade(WeaveLineLevelData level)
        {
            if (WeaveLineLuck.Of(level) > MostLuck)
                return null;
            var plays = new List<int>();
            foreach (var bends in Play(level))
            {
                plays.Add(bends);
                // For half of them it's too easy for the first place already, or too hard for the last.
                if (plays.Count(cost => Doublings(cost, Math.Clamp(cost, First, Last)) > MostHalfOff) > Plays / 2)
                    return null;
            }
            int[] places = [.. Enumerable.Range(0, Stages).Where(at => Fits(plays, at) && MayStand(level, at))];
            return places.Length == 0 ? null : at => places.Contains(at) ? Off(plays, at) : double.PositiveInfinity;
        }

        public override bool Suits(Look level, List<Look> known, List<Look> mode) =>
            !known.Exists(other => other.Plan.IsLike(level.Plan)) && !mode.Exists(level.HasGoalLike)
            && mode.Count(other => other.Opening == level.Opening) < MostOpenings;

        public override string? Fault(WeaveLineLevelData level, int at) =>
            WeaveLineLuck.Of(level) > MostLuck ? "is solved by haste more often than not"
            : !MayStand(level, at) ? "is a ring, which shows its own way: nothing to end with"
            : !Fits([.. Play(level)], at) ? $"doesn't cost all players about {Aim(at):0} bends" : null;

        IEnumerable<int> Play(WeaveLineLevelData level) => new WeaveLinePlayer(level).Play(Plays, (int)Last * 4);

        bool Fits(List<int> plays, int at)
        {
            var half = plays.Order().ElementAt(Plays / 2);
            return Off(plays, at) <= MostOff && Doublings(half, Aim(at)) <= MostHalfOff && (at == Stages - 1 ? half >= Last : half <= Last);
        }

        /// In a ring everybody sees which bends lie between the ends of a line, so no mode ends with one.
        bool MayStand(WeaveLineLevelData level, int at) =>
            at < Stages - 1 || level.lstGoalLine.SelectMany(line => line).CountBy(point => point).Any(point => point.Value != 2);

        double Off(List<int> plays, int at) => plays.Average(bends => Doublings(bends, Aim(at)));
        double Aim(int at) => First * Math.Pow(Last / First, LevelSearch.Between((0, 1), at, Stages));
        static double Doublings(double from, double to) => Math.Abs(Math.Log2(from / to));
    }

    sealed record Candidate(WeaveLineLevelData Level, string Form);
    sealed record Graded(WeaveLineLevelData Level, Look Look, Func<int, double> Off);

    /// <summary>
    /// What makes levels look alike: the figure at the start, its lines, a goal without a mirror's symmetry, how all hangs together, the
    /// first bend, however high its line lies, and the goal's lines in all turns.
    /// </summary>
    sealed record Look(string Start, int Lines, bool IsCrooked, WeaveLinePlan Plan, (int, int, int) Opening, string[][] Goals)
    {
        /// <summary>The goals have more than half of their lines in common, however one of them is turned.</summary>
        public bool HasGoalLike(Look other) => Array.Exists(Goals, goal =>
            goal.Intersect(other.Goals[0]).Count() * 2 > Math.Min(goal.Length, other.Goals[0].Length));

        public int CountCommon(Look other) => (Lines == other.Lines ? 1 : 0) + (IsCrooked && other.IsCrooked ? 1 : 0);
    }

    /// So many tries there are at the most to find figures of one shape.
    const int Tries = 400_000;
    /// The player by whom levels are graded bends blindly so often. Else all that haste solves for sure would be one grade.
    const double Slips = 0.25;
    /// No figure to begin with comes again within so many stages.
    const int Apart = 3;
    /// How far off a grade may rather be than that a level has something in common with those just before, or begins like one of its mode.
    const double Alike = 0.3;
    /// So many of the figures without any symmetry are taken; far more of them are found.
    const double Crooked = 0.05;
    /// A goal that encloses more areas is hard to read, and hints for it take long.
    const int MostMeshes = 4;
    /// So far a corner must lie from a line that it doesn't touch, in steps of the grid.
    const double LeastGap = 0.4;

    /// What is bent: figures that one knows at a glance. They may be turned and shifted. The later modes have more of them.
    static readonly int[][][] Plain = ReadFigures("figures"), Late = [.. Plain, .. ReadFigures("laterFigures")];

    static readonly Batch[][] Modes =
    [
        [
            new Hasty(4, new(1), 0, 0.2, 1), new Hasty(8, new(2), 0.2, 0.433, 1),
            new Hasty(10, new(4), 0.6, 0.946, 0.9, 0.65), new Hasty(6, new(4), 1.25, 1.8, 0.5, 0.25),
        ],
        [new Hasty(10, new(4), 1.1, 1.4, 0.6), new Hasty(10, new(4), 1.4, 2.4, 0.6), new Hasty(10, new(4), 2.4, 4, 0.25)],
        [new Tough(30, 20, 130, new(5, IsEven: true), new(6, IsEven: true))],
        [new Tough(30, 50, 500, new(4, IsEven: true), new(5, IsEven: true), new(6, IsEven: true))],
        [
            new Tough(6, 20, 45, new Shape(4, IsCopy: true, IsEven: true)),
            new Tough(20, 60, 330, new Shape(5, IsCopy: true, IsEven: true), new Shape(6, IsCopy: true, IsEven: true)),
        ],
        [new Tough(29, 160, 900, new(5, IsCopy: true, IsEven: true), new(6, IsCopy: true, IsEven: true))],
    ];

    /// <summary>The stages that teach, with the veils' pages, and easy ones that show what copies are like.</summary>
    static readonly Dictionary<(GameMode, int), Func<WeaveLineLevelData>> Lessons = new()
    {
        [(GameMode.EASY, 1)] = () => Bend([[15, 19]], false, [[15, 19, 2]], [0])!,
        [(GameMode.EASY, 2)] = () => Bend([[0, 4], [4, 24], [24, 20], [20, 0]], false, [[0, 4, 7], [24, 20, 17]], [1, 2])!,
        [(GameMode.ELITE2, 1)] = () => Bend([[0, 10], [4, 14]], true, [[0, 10, 6], [4, 14, 8]], [3, 4])!,
        [(GameMode.ELITE2, 2)] = () => Bend([[13, 11], [11, 1], [1, 3], [3, 13]], true, [[11, 1, 10], [1, 10, 8], [3, 8, 4]])!,
        [(GameMode.ELITE2, 3)] = () => Bend([[0, 4], [10, 14], [2, 12]], true, [[10, 14, 7], [10, 7, 13], [2, 7, 8]])!,
        [(GameMode.ELITE2, 4)] = () => Bend([[7, 5]], true, [[7, 5, 2], [5, 2, 14], [7, 2, 0]])!,
    };

    /// <summary>What a mode ends with when no search has found anything better.</summary>
    static readonly Dictionary<GameMode, Func<WeaveLineLevelData>> Finales = new()
    {
        [GameMode.EXPERT] = () => Bend([[0, 10], [2, 12], [4, 14]], true, [[0, 10, 7], [0, 7, 5], [2, 7, 3], [10, 7, 13], [2, 3, 6]])!,
    };

    /// No goal comes twice in the game, so a mode is made after those before it.
    readonly List<List<WeaveLineLevelData>> made = [];

    public override int[] Stages => [.. Modes.Select((batches, mode) =>
        LessonsOf((GameMode)mode).Count() + batches.Sum(b => b.Stages) + (Finales.ContainsKey((GameMode)mode) ? 1 : 0))];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => WeaveLineManager.Path(mode, stage);

    public override string[] Make(GameMode mode)
    {
        while (made.Count <= (int)mode)
        {
            var next = (GameMode)made.Count;
            made.Add([.. LessonsOf(next).Select(lesson => lesson())]);
            List<WeaveLineLevelData> finale = Finales.TryGetValue(next, out var last) ? [last()] : [];
            foreach (var (i, batch) in Modes[(int)next].Index())
                Add(made[^1], batch, finale, (int)next * 100_000_000 + i * 10_000_000);
            made[^1].AddRange(finale);
        }
        // The later modes are chosen by what these levels were made with, so a better solution is only written.
        return [.. made[(int)mode].Select(level => Json.WriteRecord(new WeaveLineLevelData
        {
            levelMode = level.levelMode, lstGoalLine = level.lstGoalLine, lstInitLine = level.lstInitLine,
            lstTips = WeaveLineSolver.SolveWithoutSplits(level), lstGuideMask = level.lstGuideMask,
        }))];
    }

    /// <summary>Bends the figure as the hints say, by the rules that hold without them. The last stages must want a thought.</summary>
    public override string? Fault(string text, GameMode mode, int stage)
    {
        var level = Json.ReadRecord<WeaveLineLevelData>(text);
        if (level.FindFault() is { } fault)
            return fault;
        if (WeaveLineDefine.IsGuided(mode, stage) != (level.lstGuideMask.Count == level.lstTips.Count))
            return "only guided stages have a veil for each move";

        var model = level.Play();
        foreach (var tip in level.lstTips)
            if (model.CheckComplete() || !model.TryBend(tip))
                return "is solved too early, or a hint names a move that isn't allowed";
        if (!model.CheckComplete())
            return "isn't solved by its hints";
        if (WeaveLineSolver.SolveWithoutSplits(level) != level.lstTips)
            return "has a hint that bends a line to where it runs already, and needn't";
        if (ShowsHookedCross(level))
            return "shows a hooked cross";
        if (!WeaveLineSolver.IsQuick(level))
            return "keeps a player waiting for a hint";
        // What comes before the first batch are the stages that teach.
        var at = stage - 1 - LessonsOf(mode).Count();
        foreach (var batch in Modes[(int)mode])
        {
            if (at < batch.Stages)
                return at < 0 ? null : batch.Fault(level, at);
            at -= batch.Stages;
        }
        return null;
    }

    static int[][][] ReadFigures(string file) => [.. LevelFiles.Figures($"{WeaveLineManager.Folder}/{file}")
        .Select(figure => Array.ConvertAll(figure.Split(": ")[1].Split(' '), line => Array.ConvertAll(line.Split('-'), int.Parse)))];

    static IEnumerable<Func<WeaveLineLevelData>> LessonsOf(GameMode mode) =>
        Lessons.Where(lesson => lesson.Key.Item1 == mode).OrderBy(lesson => lesson.Key.Item2).Select(lesson => lesson.Value);

    void Add(List<WeaveLineLevelData> levels, Batch batch, List<WeaveLineLevelData> finale, int seed)
    {
        var mode = levels.Concat(finale).Select(See).ToList();
        var candidates = Find(batch, mode, seed);
        var chosen = new Graded?[batch.Stages];
        Look?[] row = [.. levels.Select(See), .. new Look?[batch.Stages], .. finale.Select(See)];
        while (Array.Exists(chosen, level => level == null))
        {
            // The place for which there is the least comes first, or others would take that away.
            var (at, near, fit) = Enumerable.Range(0, batch.Stages).Where(at => chosen[at] == null).Select(Fitting)
                .MinBy(place => place.Fit.Count);
            var next = fit.OrderBy(c => c.Off(at)
                + Alike * (near.Sum(c.Look.CountCommon) + mode.Count(look => look.Start == c.Look.Start)))
                .First(c => WeaveLineSolver.IsQuick(c.Level));
            (chosen[at], row[levels.Count + at]) = (next, next.Look);
            mode.Add(next.Look);
            candidates.RemoveAll(c => c.Level.lstGoalLine == next.Level.lstGoalLine || !batch.Suits(c.Look, mode, mode));
        }
        levels.AddRange(chosen.Select(level => level!.Level));

        (int At, List<Look> Near, List<Graded> Fit) Fitting(int at)
        {
            var near = row.Where((_, i) => Math.Abs(i - levels.Count - at) <= Apart).OfType<Look>().ToList();
            return (at, near, candidates.FindAll(c => double.IsFinite(c.Off(at)) && !near.Exists(look => look.Start == c.Look.Start)));
        }
    }

    /// <summary>What there is to choose from for a batch.</summary>
    List<Graded> Find(Batch batch, List<Look> mode, int seed)
    {
        var others = Lessons.Values.Concat(Finales.Values).Select(level => level()).Concat(made.SelectMany(levels => levels)).ToList();
        var forms = others.Select(level => Form(level.lstGoalLine)).ToHashSet();
        var known = others.ConvertAll(See);
        return [.. batch.Shapes.SelectMany(shape => LevelSearch.Try(seed, random => Try(shape, random), Tries)
            .Where(c => forms.Add(c.Form)).AsParallel().AsOrdered().SelectMany(c => batch.Vary(c.Level, shape))
            .Where(level => !ShowsHookedCross(level)).Select(level => (Level: level, Look: See(level)))
            .Where(c => batch.Suits(c.Look, known, mode)).Select(c => new Graded(c.Level, c.Look, batch.Grade(c.Level)!))
            .Where(c => c.Off != null).Take(batch.Choice))];
    }

    static bool ShowsHookedCross(WeaveLineLevelData level) =>
        HookedCross.IsIn(Figure(level.Play())) || HookedCross.IsIn(Lines(level.lstGoalLine));

    static Look See(WeaveLineLevelData level)
    {
        var goal = Lines(level.lstGoalLine);
        var isMirrored = new[] { 1, 2, 4, 7 }.Any(turn => Turned(goal, turn) == Turned(goal, 0));
        var grid = GridSegment.Grid;
        var opening = new[] { 0, 1 }.Min(turn =>
        {
            int[] bend = [.. level.lstTips[0].Select(point => grid.Turned(point, turn))];
            return (bend[2], Math.Min(grid.Column(bend[0]), grid.Column(bend[1])), Math.Max(grid.Column(bend[0]), grid.Column(bend[1])));
        });
        return new(Form(level.lstInitLine), level.lstInitLine.Count, !isMirrored, WeaveLinePlan.Of(level), opening,
            [.. grid.Turns.Select(turn => Turned(goal, turn).Split(' '))]);
    }

    /// <summary>The level whose goal these moves reach; null when one of them isn't allowed.</summary>
    static WeaveLineLevelData? Bend(int[][] start, bool isCopy, int[][] moves, int[]? veils = null)
    {
        var level = new WeaveLineLevelData
        {
            levelMode = isCopy ? WeaveLineLevelMode.COPY : WeaveLineLevelMode.NORAML, lstInitLine = [.. start], lstTips = [.. moves],
            lstGuideMask = [.. veils ?? []],
        };
        var model = level.Play();
        if (!moves.All(model.TryBend))
            return null;
        level.lstGoalLine = [.. Figure(model).Select(line => new[] { line.point1, line.point2 })];
        return level;
    }

    static List<GridSegment> Lines(List<int[]> lines) => lines.ConvertAll(line => new GridSegment(line[0], line[1]));

    /// <summary>The lines of all groups, each as long as it can be.</summary>
    static List<GridSegment> Figure(WeaveLineModel model)
    {
        var lines = model.lstShowLine.SelectMany(group => group).Select(model.GetLine).ToList();
        GridSegment.Merge(lines);
        return lines;
    }

    static Candidate? Try(Shape shape, Random random)
    {
        var places = shape.Starts[random.Next(shape.Starts.Length)];
        var (start, turns) = places[random.Next(places.Count)];
        var mirror = turns[random.Next(turns.Length)];
        if (FindMoves(start, shape, mirror, random) is not { } moves || Bend(start, shape.IsCopy, moves) is not { } level)
            return null;
        var goal = Lines(level.lstGoalLine);
        return IsReadable(goal, moves) && (IsEven(goal, shape) || random.NextDouble() < Crooked)
            && new WeaveLineSolver(level.Play()).Meshes <= MostMeshes ? new(level, Form(level.lstGoalLine)) : null;
    }

    /// <summary>Random moves, each followed by its mirror image.</summary>
    static int[][]? FindMoves(int[][] start, Shape shape, int mirror, Random random)
    {
        const int mostRefusals = 40;
        var grid = GridSegment.Grid;
        var model = new WeaveLineLevelData { lstInitLine = [.. start], lstGoalLine = [.. start] }.Play();
        int[] Image(int[] points) => Array.ConvertAll(points, point => grid.Turned(point, mirror));
        bool IsOwnImage(GridSegment line) => Image([line.point1, line.point2]) is var image && line.IsSame(new(image[0], image[1]));
        int[] axis = [.. Enumerable.Range(0, grid.Columns * shape.Rows).Where(point => grid.Turned(point, mirror) == point)];
        var middle = shape.IsEven && shape.Bends % 2 == 1 ? 2 * random.Next(shape.Bends / 2 + 1) : -1;
        List<int[]> moves = [];

        for (var refused = 0; refused < mostRefusals && moves.Count < shape.Bends;)
        {
            var lines = model.lstShowLine[0].ConvertAll(model.GetLine);
            var isMiddle = moves.Count == middle;
            var choice = isMiddle ? lines.FindAll(IsOwnImage) : lines;
            if (choice.Count == 0)
                return null;
            var line = choice[random.Next(choice.Count)];
            var to = isMiddle ? axis[random.Next(axis.Length)] : random.Next(grid.Columns * shape.Rows);
            if (Corners(lines).Contains(to) || line.Has(to) || !model.TryBend([line.point1, line.point2, to]))
            {
                refused++;
                continue;
            }
            moves.Add([line.point1, line.point2, to]);

            var image = Image(moves[^1]);
            if (image[2] == to && IsOwnImage(line))
                continue;
            if (moves.Count == shape.Bends || grid.Row(image[2]) >= shape.Rows
                || Corners(model.lstShowLine[0].ConvertAll(model.GetLine)).Contains(image[2]) || !model.TryBend(image))
                return null;
            moves.Add(image);
        }

        return moves.Count == shape.Bends ? [.. moves] : null;
    }

    /// <summary>
    /// Every bend shows as a corner, no corner lies so near a line that it seems to touch it, and a copy crosses its original only in
    /// points of the grid.
    /// </summary>
    static bool IsReadable(List<GridSegment> goal, IEnumerable<int[]> moves)
    {
        var corners = Corners(goal);
        return moves.All(move => corners.Contains(move[2]))
            && corners.TrueForAll(corner => goal.TrueForAll(line => line.Has(corner) || line.DistanceTo(corner) >= LeastGap))
            && goal.TrueForAll(line => goal.TrueForAll(other => !line.Crosses(other, out var at) || line == other || IsPoint(at)));
    }

    static bool IsPoint(SKPoint at) => float.IsInteger(at.X) && float.IsInteger(at.Y);

    static List<int> Corners(IEnumerable<GridSegment> lines) =>
        [.. lines.SelectMany(line => new[] { line.point1, line.point2 }).Distinct()];

    /// <summary>The figure looks the same when it is turned or mirrored. A copy does so from top to bottom in any case.</summary>
    static bool IsEven(List<GridSegment> goal, Shape shape) =>
        shape.IsEven && shape.IsCopy || Turned(goal, 1) == Turned(goal, 0)
        || !shape.IsCopy && GridSegment.Grid.Turns.Skip(2).Any(turn => Turned(goal, turn) == Turned(goal, 0));

    /// <summary>The same text for figures that are only turned, mirrored or shifted.</summary>
    public static string Form(List<int[]> figure)
    {
        var (grid, lines) = (GridSegment.Grid, Lines(figure));
        return grid.Turns.Select(turn =>
        {
            var points = Corners(lines).ConvertAll(point => grid.Turned(point, turn));
            return Turned(lines, turn, grid.At(points.Min(grid.Column), points.Min(grid.Row)));
        }).Min(StringComparer.Ordinal)!;
    }

    /// <summary>The same text for the same lines, with their points counted from one of the grid.</summary>
    static string Turned(List<GridSegment> lines, int turn, int from = 0) => string.Join(' ', lines
        .Select(line => (A: GridSegment.Grid.Turned(line.point1, turn) - from, B: GridSegment.Grid.Turned(line.point2, turn) - from))
        .Select(line => $"{Math.Min(line.A, line.B):00}-{Math.Max(line.A, line.B):00}").Order(StringComparer.Ordinal));
}
