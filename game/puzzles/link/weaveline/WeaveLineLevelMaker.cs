namespace Parlour;

/// <summary>
/// Makes the figures of Weave: a simple one is bent a few times, as a player would do it, and what comes out is the goal. Most are
/// bent the same way on both sides, since those please the eye. A level is graded by how seldom a hasty player solves it
/// (<see cref="WeaveLineLuck"/>), on a logarithmic scale from 0. From about 2 on haste is of little use.
/// </summary>
public sealed class WeaveLineLevelMaker : LevelMaker
{
    /// <summary>
    /// Stages with as many bends, which follow each other in a mode. Their grades rise from one limit to the other, and haste alone solves
    /// them with a chance between two others.
    /// </summary>
    sealed record Batch(int Stages, int Bends, double From, double To, double MostLuck, double LeastLuck = 0, bool IsCopy = false)
    {
        /// <summary>So many rows are there to bend lines in: a copy begins in the middle one.</summary>
        public int Rows => IsCopy ? GridSegment.Grid.Rows / 2 + 1 : GridSegment.Grid.Rows;

        /// <summary>All places of each figure that has room there.</summary>
        public List<int[][]>[] Starts => field ??= [.. WeaveLineLevelMaker.Starts.Select(FindPlaces).Where(places => places.Count > 0)];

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

    sealed record Candidate(WeaveLineLevelData Level, string Form);

    /// <summary>What makes levels look alike: the figure at the start, its lines, and a goal without a mirror's symmetry.</summary>
    sealed record Look(string Start, int Lines, bool IsCrooked)
    {
        public int CountCommon(Look other) => (Lines == other.Lines ? 1 : 0) + (IsCrooked && other.IsCrooked ? 1 : 0);
    }

    /// Each batch is chosen from so many figures at the most, which are found in so many tries.
    const int Choice = 500, Tries = 400_000;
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
    static readonly int[][][] Starts =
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

    static readonly Batch[][] Modes =
    [
        [new(4, 1, 0, 0.2, 1), new(8, 2, 0.2, 0.433, 1), new(10, 4, 0.6, 0.946, 0.9, 0.65), new(6, 4, 1.25, 1.8, 0.5, 0.25)],
        [new(10, 4, 1.1, 1.4, 0.6), new(10, 4, 1.4, 2.4, 0.6), new(10, 4, 2.4, 4, 0.25)],
        [new(10, 4, 1.1, 1.4, 0.6), new(10, 5, 1.4, 2.4, 0.6), new(10, 5, 2.4, 4.3, 0.25)],
        [new(8, 5, 1.1, 1.5, 0.6), new(12, 6, 1.5, 2.4, 0.6), new(10, 7, 2.4, 5, 0.25)],
        [new(9, 3, 1, 1.4, 0.6, IsCopy: true), new(10, 3, 1.4, 2.3, 0.6, IsCopy: true), new(10, 4, 2.4, 4, 0.25, IsCopy: true)],
        [new(10, 5, 1.1, 1.5, 0.6, IsCopy: true), new(10, 6, 1.5, 2.3, 0.6, IsCopy: true), new(10, 7, 2.3, 5, 0.25, IsCopy: true)],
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
                Add(made[^1], batch, next, (int)next * 100_000_000 + i * 10_000_000);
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
        if (BatchOf(mode, stage) is not { } batch)
            return null;
        var luck = WeaveLineLuck.Of(level);
        return luck > batch.MostLuck ? "is solved by haste more often than its place allows"
            : luck < batch.LeastLuck ? "is solved by haste more seldom than its place allows" : null;
    }

    /// <summary>None for the stages that teach.</summary>
    static Batch? BatchOf(GameMode mode, int stage) => Modes[(int)mode].SelectMany(batch => Enumerable.Repeat(batch, batch.Stages))
        .ElementAtOrDefault(stage - 1 - LessonsOf(mode).Count());

    static IEnumerable<Func<WeaveLineLevelData>> LessonsOf(GameMode mode) =>
        Lessons.Where(lesson => lesson.Key.Item1 == mode).OrderBy(lesson => lesson.Key.Item2).Select(lesson => lesson.Value);

    void Add(List<WeaveLineLevelData> levels, Batch batch, GameMode mode, int seed)
    {
        var forms = Lessons.Values.Select(lesson => lesson()).Concat(made.SelectMany(others => others))
            .Select(level => Form(level.lstGoalLine)).ToHashSet();
        var candidates = LevelSearch.Try(seed, random => Try(batch, random), Tries).Where(c => forms.Add(c.Form))
            .AsParallel().AsOrdered().Where(c => WeaveLineLuck.Of(c.Level) is var luck && luck <= batch.MostLuck && luck >= batch.LeastLuck)
            .Take(Choice).Select(c => (c.Level, Look: See(c.Level), Grade: -Math.Log(WeaveLineLuck.Of(c.Level, Slips)))).ToList();
        for (var i = 0; i < batch.Stages; i++)
        {
            var aim = LevelSearch.Between((batch.From, batch.To), i, batch.Stages);
            var all = levels.ConvertAll(See);
            var before = all.TakeLast(Apart).ToList();
            var next = candidates.Where(c => !before.Exists(look => look.Start == c.Look.Start)).MinBy(c => Math.Abs(c.Grade - aim)
                + Alike * (before.Sum(c.Look.CountCommon) + all.Count(look => look.Start == c.Look.Start)));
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

    static Candidate? Try(Batch batch, Random random)
    {
        var places = batch.Starts[random.Next(batch.Starts.Length)];
        var start = places[random.Next(places.Count)];
        if (FindMoves(start, batch, random) is not { } moves || Bend(start, batch.IsCopy, moves) is not { } level)
            return null;
        var goal = Lines(level.lstGoalLine);
        return IsReadable(goal, moves) && (IsEven(goal, batch) || random.NextDouble() < Crooked)
            && new WeaveLineSolver(level.Play()).Meshes <= MostMeshes ? new(level, Form(level.lstGoalLine)) : null;
    }

    /// <summary>Random moves, each followed by its mirror image.</summary>
    static int[][]? FindMoves(int[][] start, Batch batch, Random random)
    {
        const int mostRefusals = 40;
        var grid = GridSegment.Grid;
        // A copy is even in any case, so its moves may also stay alone.
        var mirror = batch.IsCopy ? random.Next(2) : random.GetItems([1, 2, 3, 4, 7], 1)[0];
        var model = new WeaveLineLevelData { lstInitLine = [.. start], lstGoalLine = [.. start] }.Play();
        List<int[]> moves = [];

        for (var refused = 0; refused < mostRefusals && moves.Count < batch.Bends;)
        {
            var lines = model.lstShowLine[0].ConvertAll(model.GetLine);
            var line = lines[random.Next(lines.Count)];
            var to = random.Next(grid.Columns * batch.Rows);
            if (Corners(lines).Contains(to) || line.Has(to) || !model.TryBend([line.point1, line.point2, to]))
            {
                refused++;
                continue;
            }
            moves.Add([line.point1, line.point2, to]);

            int[] image = [.. moves[^1].Select(point => grid.Turned(point, mirror))];
            if (image[2] == to && line.IsSame(new(image[0], image[1])))
                continue;
            if (moves.Count == batch.Bends || grid.Row(image[2]) >= batch.Rows
                || Corners(model.lstShowLine[0].ConvertAll(model.GetLine)).Contains(image[2]) || !model.TryBend(image))
                return null;
            moves.Add(image);
        }

        return moves.Count == batch.Bends ? [.. moves] : null;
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
    static bool IsEven(List<GridSegment> goal, Batch batch) =>
        Turned(goal, 1) == Turned(goal, 0)
        || !batch.IsCopy && GridSegment.Grid.Turns.Skip(2).Any(turn => Turned(goal, turn) == Turned(goal, 0));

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
