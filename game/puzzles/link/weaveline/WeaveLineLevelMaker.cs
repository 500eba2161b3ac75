namespace Parlour;

/// <summary>
/// Makes the figures of Weave: a simple one is bent a few times, as a player would do it, and what comes out is the goal. Most are
/// bent the same way on both sides, since those please the eye. In the first two modes a level is graded by how seldom a hasty player
/// solves it (<see cref="WeaveLineLuck"/>). In the later ones haste leads astray, and what counts is how many bends it takes whoever
/// tries on (<see cref="WeaveLinePlayer"/>).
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
        public List<(int[][] Start, int[] Turns)>[] Starts => field ??= [.. (IsEven ? [.. Plain, .. Even] : Plain)
            .Select(figure => FindPlaces(figure).ConvertAll(start => (start, TurnsOf(Lines([.. start])))))
            .Select(places => places.FindAll(place => place.Item2.Length > 0)).Where(places => places.Count > 0)];

        int[] TurnsOf(List<GridSegment> start)
        {
            // A copy is even in any case, so its bends may also stay alone.
            int[] all = IsCopy ? [0, 1] : [1, 2, 3, 4, 7];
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
    /// <param name="Choice">They are chosen from so many figures at the most.</param>
    /// <param name="Shapes">What these are like.</param>
    abstract record Batch(int Stages, int Choice, params Shape[] Shapes)
    {
        /// <summary>How far a level's grade is from that of each stage of the batch; null when it suits none.</summary>
        public abstract Func<int, double>? Grade(WeaveLineLevelData level);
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

    /// <summary>How many bends they cost a player who tries on rises by the same share from each to the next.</summary>
    sealed record Tough(int Stages, double First, double Last, params Shape[] Shapes)
        : Batch(Stages, Stages * 20, Shapes)
    {
        /// So many play each level. In the mean they are within so many doublings of its aim: what costs one of them five bends and the
        /// next a thousand is luck.
        const int Plays = 12;
        const double MostOff = 1.25;

        public override Func<int, double>? Grade(WeaveLineLevelData level)
        {
            var plays = new List<int>();
            var off = 0.0;
            foreach (var bends in Play(level))
            {
                plays.Add(bends);
                off += Doublings(bends, Math.Clamp(bends, First, Last));
                if (off > MostOff * Plays)
                    return null;
            }
            return at => Off(plays, at) is var far && far <= MostOff ? far : double.PositiveInfinity;
        }

        public override string? Fault(WeaveLineLevelData level, int at) =>
            Off(Play(level), at) > MostOff ? $"doesn't cost all players about {Aim(at):0} bends" : null;

        IEnumerable<int> Play(WeaveLineLevelData level) => new WeaveLinePlayer(level).Play(Plays, (int)Last * 4);
        double Off(IEnumerable<int> plays, int at) => plays.Average(bends => Doublings(bends, Aim(at)));
        double Aim(int at) => First * Math.Pow(Last / First, LevelSearch.Between((0, 1), at, Stages));
        static double Doublings(double from, double to) => Math.Abs(Math.Log2(from / to));
    }

    sealed record Candidate(WeaveLineLevelData Level, string Form);

    /// <summary>What makes levels look alike: the figure at the start, its lines, and a goal without a mirror's symmetry.</summary>
    sealed record Look(string Start, int Lines, bool IsCrooked)
    {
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

    /// What is bent: figures that one knows at a glance. They may be turned and shifted.
    static readonly int[][][] Plain =
    [
        // Lines.
        [[10, 14]], [[6, 8]], [[0, 24]],
        [[0, 4], [20, 24]], [[5, 9], [15, 19]], [[0, 10], [4, 14]], [[0, 12], [2, 14]],
        [[0, 10], [2, 12], [4, 14]], [[0, 4], [10, 14], [20, 24]],
        // Letters: T, V, L, U, H, Y, X, W, E.
        [[0, 4], [2, 22]], [[0, 4], [2, 12]], [[0, 12], [4, 12]], [[0, 22], [4, 22]], [[0, 20], [20, 24]], [[0, 10], [10, 14]],
        [[0, 20], [20, 24], [24, 4]], [[0, 10], [10, 14], [14, 4]],
        [[0, 20], [4, 24], [10, 14]], [[0, 10], [4, 14], [5, 9]], [[0, 4], [10, 14], [2, 12]],
        [[0, 12], [4, 12], [12, 22]], [[0, 12], [4, 12], [20, 12], [24, 12]], [[0, 7], [4, 7], [10, 7], [14, 7]],
        [[0, 11], [11, 2], [2, 13], [13, 4]], [[0, 4], [0, 10], [2, 12], [4, 14]],
        // A cross, an arrow, two arrowheads.
        [[2, 12], [12, 22], [10, 12], [12, 14]], [[2, 22], [2, 10], [2, 14]], [[0, 12], [4, 12], [10, 22], [14, 22]],
        // Triangles.
        [[20, 24], [24, 2], [2, 20]], [[15, 19], [19, 2], [2, 15]], [[10, 14], [14, 2], [2, 10]],
        [[0, 20], [20, 24], [24, 0]], [[0, 10], [10, 14], [14, 0]],
        // Squares, rectangles and a trapezium, a kite and a house.
        [[0, 4], [4, 24], [24, 20], [20, 0]], [[6, 8], [8, 18], [18, 16], [16, 6]], [[2, 14], [14, 22], [22, 10], [10, 2]],
        [[0, 4], [4, 14], [14, 10], [10, 0]], [[1, 3], [3, 14], [14, 10], [10, 1]],
        [[2, 9], [9, 12], [12, 5], [5, 2]], [[2, 10], [10, 20], [20, 24], [24, 14], [14, 2]],
    ];

    /// More of them, for the later modes.
    static readonly int[][][] Even =
    [
        // Letters: Z, N, S, K, A.
        [[0, 4], [4, 20], [20, 24]], [[20, 0], [0, 24], [24, 4]], [[4, 0], [0, 10], [10, 14], [14, 24], [24, 20]],
        [[0, 20], [4, 10], [10, 24]], [[20, 2], [2, 24], [11, 13]],
        // A flash, two arrowheads one behind the other, a bucket and a tent.
        [[3, 11], [11, 13], [13, 21]], [[0, 12], [12, 20], [2, 14], [14, 22]], [[0, 21], [21, 23], [23, 4]], [[20, 2], [2, 24], [2, 22]],
        // A leaning rectangle, a hexagon, an hourglass, and a square that is cut in two.
        [[1, 4], [4, 23], [23, 20], [20, 1]], [[1, 3], [3, 14], [14, 23], [23, 21], [21, 10], [10, 1]],
        [[0, 4], [4, 12], [12, 0], [12, 20], [20, 24], [24, 12]], [[0, 4], [4, 24], [24, 20], [20, 0], [0, 24]],
    ];

    static readonly Batch[][] Modes =
    [
        [
            new Hasty(4, new(1), 0, 0.2, 1), new Hasty(8, new(2), 0.2, 0.433, 1),
            new Hasty(10, new(4), 0.6, 0.946, 0.9, 0.65), new Hasty(6, new(4), 1.25, 1.8, 0.5, 0.25),
        ],
        [new Hasty(10, new(4), 1.1, 1.4, 0.6), new Hasty(10, new(4), 1.4, 2.4, 0.6), new Hasty(10, new(4), 2.4, 4, 0.25)],
        [new Tough(30, 14, 90, new(4, IsEven: true), new(5, IsEven: true))],
        [new Tough(30, 45, 450, new(5, IsEven: true), new(6, IsEven: true))],
        [
            new Hasty(3, new(3, IsCopy: true), 1, 1.1, 0.6), new Tough(6, 20, 45, new Shape(4, IsCopy: true, IsEven: true)),
            new Tough(20, 60, 330, new Shape(5, IsCopy: true, IsEven: true)),
        ],
        [new Tough(30, 130, 900, new(5, IsCopy: true, IsEven: true), new(6, IsCopy: true, IsEven: true))],
    ];

    /// <summary>The stages that teach, with the veils' pages.</summary>
    static readonly Dictionary<(GameMode, int), Func<WeaveLineLevelData>> Lessons = new()
    {
        [(GameMode.EASY, 1)] = () => Bend([[15, 19]], false, [[15, 19, 2]], [0])!,
        [(GameMode.EASY, 2)] = () => Bend([[0, 4], [4, 24], [24, 20], [20, 0]], false, [[0, 4, 7], [24, 20, 17]], [1, 2])!,
        [(GameMode.ELITE2, 1)] = () => Bend([[0, 10], [4, 14]], true, [[0, 10, 6], [4, 14, 8]], [3, 4])!,
    };

    /// No goal comes twice in the game, so a mode is made after those before it.
    readonly List<List<WeaveLineLevelData>> made = [];

    public override int[] Stages => [.. Modes.Select((batches, mode) => batches.Sum(b => b.Stages) + LessonsOf((GameMode)mode).Count())];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => WeaveLineManager.Path(mode, stage);

    public override string[] Make(GameMode mode)
    {
        while (made.Count <= (int)mode)
        {
            var next = (GameMode)made.Count;
            made.Add([.. LessonsOf(next).Select(lesson => lesson())]);
            foreach (var (i, batch) in Modes[(int)next].Index())
                Add(made[^1], batch, (int)next * 100_000_000 + i * 10_000_000);
        }
        return [.. made[(int)mode].Select(Json.WriteRecord)];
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

    static IEnumerable<Func<WeaveLineLevelData>> LessonsOf(GameMode mode) =>
        Lessons.Where(lesson => lesson.Key.Item1 == mode).OrderBy(lesson => lesson.Key.Item2).Select(lesson => lesson.Value);

    void Add(List<WeaveLineLevelData> levels, Batch batch, int seed)
    {
        var forms = Lessons.Values.Select(lesson => lesson()).Concat(made.SelectMany(others => others))
            .Select(level => Form(level.lstGoalLine)).ToHashSet();
        var candidates = batch.Shapes.SelectMany(shape => LevelSearch.Try(seed, random => Try(shape, random), Tries))
            .Where(c => forms.Add(c.Form)).AsParallel().AsOrdered().Select(c => (c.Level, Off: batch.Grade(c.Level)))
            .Where(c => c.Off != null).Take(batch.Choice).Select(c => (c.Level, Look: See(c.Level), Off: c.Off!)).ToList();
        for (var i = 0; i < batch.Stages; i++)
        {
            var all = levels.ConvertAll(See);
            var before = all.TakeLast(Apart).ToList();
            var next = candidates.Where(c => !before.Exists(look => look.Start == c.Look.Start)).OrderBy(c => c.Off(i)
                + Alike * (before.Sum(c.Look.CountCommon) + all.Count(look => look.Start == c.Look.Start)))
                .First(c => WeaveLineSolver.IsQuick(c.Level));
            candidates.Remove(next);
            levels.Add(next.Level);
        }
    }

    static Look See(WeaveLineLevelData level)
    {
        var goal = Lines(level.lstGoalLine);
        var isMirrored = new[] { 1, 2, 4, 7 }.Any(turn => Turned(goal, turn) == Turned(goal, 0));
        return new(Form(level.lstInitLine), level.lstInitLine.Count, !isMirrored);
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
    static bool IsReadable(List<GridSegment> goal, int[][] moves)
    {
        var corners = Corners(goal);
        return Array.TrueForAll(moves, move => corners.Contains(move[2]))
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
