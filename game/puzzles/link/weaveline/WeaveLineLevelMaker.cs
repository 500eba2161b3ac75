namespace Parlour;

/// <summary>
/// Makes the figures of Weave: a simple one is bent a few times, as a player would do it, and what comes out is the goal. Most are
/// bent the same way on both sides, since those please the eye.
/// </summary>
public sealed class WeaveLineLevelMaker : LevelMaker
{
    /// <summary>Stages with as many bends, which follow each other in a mode.</summary>
    sealed record Batch(int Stages, int Bends, bool IsCopy = false);

    sealed record Candidate(WeaveLineLevelData Level, string Form, double Grade);

    /// Candidates for each level that is taken, and the rounds of blind play that tell how hard one is.
    const int Choice = 12, Plays = 400;
    /// So many of the figures without any symmetry are taken; far more of them are found.
    const double Crooked = 0.02;
    /// So far a corner must lie from a line that it doesn't touch, in steps of the grid.
    const double LeastGap = 0.4;
    /// So many stages in a row may begin with the same figure.
    const int MostAlike = 3;

    static readonly Batch[][] Modes =
    [
        [new(4, 1), new(10, 2), new(14, 3)],
        [new(10, 3), new(20, 4)],
        [new(10, 4), new(20, 5)],
        [new(8, 5), new(12, 6), new(10, 7)],
        [new(9, 2, true), new(10, 3, true), new(10, 4, true)],
        [new(10, 5, true), new(10, 6, true), new(10, 7, true)],
    ];

    /// Lines, pairs of lines, triangles and squares; they are turned before they are bent.
    static readonly int[][][] Starts =
    [
        [[0, 4]], [[5, 9]], [[10, 14]], [[6, 8]], [[0, 24]],
        [[0, 4], [20, 24]], [[5, 9], [15, 19]], [[0, 4], [2, 22]], [[0, 10], [4, 14]], [[0, 12], [4, 12]],
        [[20, 24], [24, 2], [2, 20]], [[10, 14], [14, 2], [2, 10]], [[15, 19], [19, 2], [2, 15]],
        [[0, 4], [4, 24], [24, 20], [20, 0]], [[6, 8], [8, 18], [18, 16], [16, 6]], [[2, 14], [14, 22], [22, 10], [10, 2]],
        [[0, 4], [4, 14], [14, 10], [10, 0]],
    ];

    /// <summary>The stages that teach, with the veils' pages.</summary>
    static readonly Dictionary<(GameMode, int), Func<WeaveLineLevelData>> Lessons = new()
    {
        [(GameMode.EASY, 1)] = () => Bend([[15, 19]], false, [[15, 19, 2]], [0])!,
        [(GameMode.EASY, 2)] = () => Bend([[0, 4], [4, 24], [24, 20], [20, 0]], false, [[0, 4, 7], [24, 20, 17]], [1, 2])!,
        [(GameMode.ELITE2, 1)] = () => Bend([[0, 10], [4, 14]], true, [[0, 10, 6], [4, 14, 8]], [3, 4])!,
    };

    public override int[] Stages => [.. Modes.Select((batches, mode) => batches.Sum(b => b.Stages) + LessonsOf((GameMode)mode).Count())];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => WeaveLineManager.Path(mode, stage);

    public override string[] Make(GameMode mode)
    {
        var levels = LessonsOf(mode).Select(lesson => lesson()).ToList();
        foreach (var (i, batch) in Modes[(int)mode].Index())
            Add(levels, batch, mode, (int)mode * 100_000_000 + i * 10_000_000);
        return [.. levels.Select(Json.WriteRecord)];
    }

    /// <summary>Bends the figure as the hints say, by the rules that hold without them.</summary>
    public override string? Fault(string text, GameMode mode, int stage)
    {
        var level = Json.ReadRecord<WeaveLineLevelData>(text);
        if (level.FindFault() is { } fault)
            return fault;
        if (WeaveLineDefine.IsGuided(mode, stage) != (level.lstGuideMask.Count == level.lstTips.Count))
            return "only guided stages have a veil for each move";

        var model = Play(level);
        foreach (var tip in level.lstTips)
            if (model.CheckComplete() || !model.TryBend(tip))
                return "is solved too early, or a hint names a move that isn't allowed";
        return model.CheckComplete() ? null : "isn't solved by its hints";
    }

    static IEnumerable<Func<WeaveLineLevelData>> LessonsOf(GameMode mode) =>
        Lessons.Where(lesson => lesson.Key.Item1 == mode).OrderBy(lesson => lesson.Key.Item2).Select(lesson => lesson.Value);

    static void Add(List<WeaveLineLevelData> levels, Batch batch, GameMode mode, int seed)
    {
        var forms = Lessons.Values.Select(lesson => Form(Lines(lesson()))).ToHashSet();
        // Two modes that follow each other have as many bends at their border, so they share the figures out.
        var candidates = LevelSearch.Try(seed, random => Try(batch, random), 100_000)
            .Where(c => (batch.IsCopy || Half(c.Form) == (int)mode % 2) && forms.Add(c.Form)).Take(batch.Stages * Choice).ToList();
        var chosen = LevelSearch.Spread(candidates, batch.Stages, c => c.Grade);

        for (var i = 0; i < chosen.Count; i++)
        {
            var (grade, start) = (chosen[i].Grade, Start(chosen[i].Level));
            if (levels.Count >= MostAlike && levels.TakeLast(MostAlike).All(level => Start(level) == start))
                chosen[i] = candidates.Except(chosen).Where(c => Start(c.Level) != start).MinBy(c => Math.Abs(c.Grade - grade))!;
            levels.Add(chosen[i].Level);
        }
    }

    /// <summary>The same text for levels that begin with the same figure, however it lies.</summary>
    static string Start(WeaveLineLevelData level) => Form(level.lstInitLine.ConvertAll(line => new GridSegment(line[0], line[1])));

    /// <summary>0 for one half of all forms and 1 for the other.</summary>
    static int Half(string form) => form.Aggregate(0, (sum, sign) => (sum * 31 + sign) % 1009) % 2;

    static WeaveLineModel Play(WeaveLineLevelData level)
    {
        var model = new WeaveLineModel { levelData = level };
        model.Init(false);
        return model;
    }

    /// <summary>The level whose goal these moves reach; null when one of them isn't allowed.</summary>
    static WeaveLineLevelData? Bend(int[][] start, bool isCopy, int[][] moves, int[]? veils = null)
    {
        var level = new WeaveLineLevelData
        {
            levelMode = isCopy ? WeaveLineLevelMode.COPY : WeaveLineLevelMode.NORAML, lstInitLine = [.. start], lstTips = [.. moves],
            lstGuideMask = [.. veils ?? []],
        };
        var model = Play(level);
        if (!moves.All(model.TryBend))
            return null;
        level.lstGoalLine = [.. Figure(model).Select(line => new[] { line.point1, line.point2 })];
        return level;
    }

    static List<GridSegment> Lines(WeaveLineLevelData level) => level.lstGoalLine.ConvertAll(line => new GridSegment(line[0], line[1]));

    /// <summary>The lines of all groups, each as long as it can be.</summary>
    static List<GridSegment> Figure(WeaveLineModel model)
    {
        var lines = model.lstShowLine.SelectMany(group => group).Select(model.GetLine).ToList();
        GridSegment.Merge(lines);
        return lines;
    }

    static Candidate? Try(Batch batch, Random random)
    {
        var grid = GridSegment.Grid;
        var turn = random.Next(8);
        int[][] start = [.. Starts[random.Next(Starts.Length)].Select(line => line.Select(point => grid.Turned(point, turn)).ToArray())];
        // The copy begins in the middle row.
        var lowest = batch.IsCopy ? grid.Rows / 2 : grid.Rows;
        if (start.Any(line => line.Any(point => grid.Row(point) > lowest)))
            return null;

        if (FindMoves(start, batch, lowest, random) is not { } moves || Bend(start, batch.IsCopy, moves) is not { } level)
            return null;
        var goal = Lines(level);
        if (!IsReadable(goal, moves) || !IsEven(goal, batch) && random.NextDouble() > Crooked)
            return null;
        var solved = Enumerable.Range(0, Plays).Count(_ => IsSolvedBlindly(level, goal, random));
        return solved == 0 ? null : new(level, Form(goal), -Math.Log((double)solved / Plays));
    }

    /// <summary>Random moves, each followed by its mirror image.</summary>
    static int[][]? FindMoves(int[][] start, Batch batch, int lowest, Random random)
    {
        const int mostRefusals = 40;
        var grid = GridSegment.Grid;
        var mirror = batch.IsCopy ? 1 : random.GetItems([1, 2, 3, 4, 7], 1)[0];
        var model = Play(new() { lstInitLine = [.. start], lstGoalLine = [.. start] });
        List<int[]> moves = [];

        for (var refused = 0; refused < mostRefusals && moves.Count < batch.Bends;)
        {
            var lines = model.lstShowLine[0].ConvertAll(model.GetLine);
            var line = lines[random.Next(lines.Count)];
            var to = random.Next(grid.Columns * Math.Min(lowest + 1, grid.Rows));
            if (Corners(lines).Contains(to) || line.Has(to) || !model.TryBend([line.point1, line.point2, to]))
            {
                refused++;
                continue;
            }
            moves.Add([line.point1, line.point2, to]);

            int[] image = [.. moves[^1].Select(point => grid.Turned(point, mirror))];
            if (image[2] == to && line.IsSame(new(image[0], image[1])))
                continue;
            if (moves.Count == batch.Bends || grid.Row(image[2]) > lowest
                || Corners(model.lstShowLine[0].ConvertAll(model.GetLine)).Contains(image[2]) || !model.TryBend(image))
                return null;
            moves.Add(image);
        }

        return moves.Count == batch.Bends ? [.. moves] : null;
    }

    /// <summary>Every bend shows as a corner, and no corner lies so near a line that it seems to touch it.</summary>
    static bool IsReadable(List<GridSegment> goal, int[][] moves)
    {
        var corners = Corners(goal);
        return Array.TrueForAll(moves, move => corners.Contains(move[2]))
            && corners.TrueForAll(corner => goal.TrueForAll(line => line.Has(corner) || line.DistanceTo(corner) >= LeastGap));
    }

    static List<int> Corners(IEnumerable<GridSegment> lines) =>
        [.. lines.SelectMany(line => new[] { line.point1, line.point2 }).Distinct()];

    /// <summary>Bends any line onto any corner that is still missing, as someone would who doesn't think.</summary>
    static bool IsSolvedBlindly(WeaveLineLevelData level, List<GridSegment> goal, Random random)
    {
        const int mostRefusals = 20;
        var model = Play(level);
        for (var refused = 0; refused < mostRefusals;)
        {
            var missing = Corners(goal).Except(Corners(model.lstShowLine.SelectMany(group => group).Select(model.GetLine))).ToList();
            if (missing.Count == 0)
                return model.CheckComplete();
            var line = model.GetLine(model.lstShowLine[0][random.Next(model.lstShowLine[0].Count)]);
            if (!model.TryBend([line.point1, line.point2, missing[random.Next(missing.Count)]]))
                refused++;
        }
        return false;
    }

    /// <summary>The figure looks the same when it is turned or mirrored. A copy does so from top to bottom in any case.</summary>
    static bool IsEven(List<GridSegment> goal, Batch batch) =>
        Turned(goal, 1) == Turned(goal, 0)
        || !batch.IsCopy && GridSegment.Grid.Turns.Skip(2).Any(turn => Turned(goal, turn) == Turned(goal, 0));

    /// <summary>The same text for figures that only lie differently.</summary>
    static string Form(List<GridSegment> goal) => GridSegment.Grid.Turns.Select(turn => Turned(goal, turn)).Min(StringComparer.Ordinal)!;

    static string Turned(List<GridSegment> goal, int turn) => string.Join(' ', goal
        .Select(line => (A: GridSegment.Grid.Turned(line.point1, turn), B: GridSegment.Grid.Turned(line.point2, turn)))
        .Select(line => $"{Math.Min(line.A, line.B):00}-{Math.Max(line.A, line.B):00}").Order(StringComparer.Ordinal));
}
