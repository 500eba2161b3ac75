using Parlour.ColorGrid;

namespace Parlour;

/// <summary>
/// Makes the boards of Fill One Line: a walk that never crosses itself, round holes that lie in a pattern. No pattern comes twice.
/// They are put in order by how often a <see cref="FillOneLineBeginner"/> fills them, and from HARD on by how much a
/// <see cref="FillOneLineThinker"/> draws in vain. The last one of a mode has hardly any answers.
/// </summary>
public sealed class FillOneLineLevelMaker : LevelMaker
{
    /// A mode ends on a board that can be filled in so many ways at the most.
    const int MostAnswers = 8;

    sealed record Board(Cells Cells, List<int> Way)
    {
        /// <summary>Holes and start, not the walk: that is the player's to find.</summary>
        public string Form => Cells.Form(cell => Way[0] == cell ? 2 : Way.Contains(cell) ? 1 : 0);
        /// <summary>The holes alone: players take boards with the same ones for the same board, wherever the line begins.</summary>
        public string Pattern { get; } = Cells.Form(cell => Way.Contains(cell) ? 1 : 0);
        public double Grade { get; init; }
        public bool HasFewAnswers => FillOneLineLevelMaker.HasFewAnswers(Cells, Way);
    }

    static readonly Board Lesson = new(new(4, 4), [0, 1, 2, 3, 7, 6, 5, 4, 8, 9, 10, 11, 15, 14, 13, 12]);

    public override int[] Stages => [40, 40, 40, 40, 40];
    public override string Path(GameMode mode, int stage) => ColorFillLoadTool.Path(GameName.FILL_ONE_LINE, (int)mode + 1, stage);
    public override string Ending => ".json";

    public override string[] Make(GameMode mode) =>
        [.. Choose(mode).Select((b, i) => ColorFillLoadTool.Write(Level(b, (int)mode + 1, i + 1)))];

    /// <summary>The sizes that a mode goes through, as columns and rows.</summary>
    static (int Columns, int Rows)[] Sizes(GameMode mode) => mode switch
    {
        GameMode.EASY => [(4, 4), (4, 5)],
        GameMode.NORMAL => [(5, 5), (5, 6)],
        GameMode.HARD => [(5, 7), (5, 8)],
        GameMode.ELITE => [(6, 7), (6, 7)],
        _ => [(6, 8), (7, 8)],
    };

    /// <summary>What a board's <see cref="Grade(GameMode, Cells, IReadOnlyList{int})"/> should be.</summary>
    /// <param name="mode">The board's mode.</param>
    /// <param name="along">0 for the mode's first board, 1 for its last.</param>
    static double Aim(GameMode mode, double along)
    {
        var (first, last) = mode switch
        {
            GameMode.EASY => (-1, -0.5),
            GameMode.NORMAL => (-0.67, -0.3),
            GameMode.HARD => (Math.Log(17), Math.Log(81)),
            GameMode.ELITE => (Math.Log(50), Math.Log(285)),
            _ => (Math.Log(218), Math.Log(1112)),
        };
        return first + (last - first) * along;
    }

    /// <summary>
    /// How much a board asks for: at first more, the less often a beginner fills it, and later, the more even a thinker draws in vain. Null
    /// when that hangs on luck or habit.
    /// </summary>
    static double? Grade(GameMode mode, Cells cells, IReadOnlyList<int> way)
    {
        if (mode < GameMode.HARD)
            return -new FillOneLineBeginner(new(cells, way)).Luck(way[0]);
        var thinker = new FillOneLineThinker(cells, way);
        return thinker.HangsOnLuck || thinker.FallsToHabit ? null : Math.Log(thinker.Vain);
    }

    /// <summary>The same for a level, in the mode that it belongs to.</summary>
    public static double? Grade(LevelData level)
    {
        var model = new FillOneLineModel();
        model.SetLevelData(level);
        return Grade((GameMode)(level.level - 1), new(level.maxCol, level.maxRow), model.Solution);
    }

    static bool HasFewAnswers(Cells cells, IReadOnlyList<int> way)
    {
        var board = new FillOneLineCells(cells, way);
        return board.CountLines(way[0], board.All & ~(1UL << way[0]), MostAnswers + 1) <= MostAnswers;
    }

    List<Board> Choose(GameMode mode)
    {
        var half = Stages[(int)mode] / 2;
        // Hardly any board asks much of a thinker whichever way he prefers.
        var tries = mode < GameMode.HARD ? 50_000 : 150_000;
        var (boards, made) = (new List<Board>(), new List<Board>());
        var known = new HashSet<string> { Lesson.Pattern };
        foreach (var (part, size) in Sizes(mode).Index())
        {
            var cells = new Cells(size.Columns, size.Rows);
            // Small boards of a kind run out: then the larger ones go on from where those have come to.
            var least = boards.LastOrDefault()?.Grade ?? double.MinValue;
            var first = Math.Max(Aim(mode, part * 0.5), least);
            var last = Aim(mode, (part + 1) * 0.5);
            made = [.. from b in LevelSearch.Try(((int)mode * 2 + part) * tries, random => Walk(cells, random), tries)
                           .Where(b => !known.Contains(b.Pattern)).DistinctBy(b => b.Form).AsParallel().AsOrdered()
                       let grade = Grade(mode, cells, b.Way)
                       where grade >= least
                       select b with { Grade = grade.Value }];
            boards.AddRange(LevelSearch.Spread(made, half, b => b.Grade, (a, b) => a.Pattern == b.Pattern, (first, last)));
            known.UnionWith(boards.Select(b => b.Pattern));
        }

        if (!boards[^1].HasFewAnswers)
            boards[^1] = made.Where(b => b.Grade >= boards[^2].Grade && !known.Contains(b.Pattern))
                .OrderBy(b => Math.Abs(b.Grade - boards[^1].Grade)).First(b => b.HasFewAnswers);
        if (mode == GameMode.EASY)
            boards[0] = Lesson;
        for (var i = 1; i < boards.Count; i++)
            boards[i] = TurnAway(boards[i], boards[i - 1]);
        return boards;
    }

    /// <summary>
    /// Some boards in a row have nearly the same holes. Turned or mirrored they look different: the fewest holes stay in their places,
    /// and the line begins far from where the one before began.
    /// </summary>
    static Board TurnAway(Board board, Board before)
    {
        var cells = board.Cells;
        return cells.Turns.Select(turn => board with { Way = [.. board.Way.Select(cell => cells.Turned(cell, turn))] })
            .MaxBy(turned => (turned.Way.Union(before.Way).Count(), cells.Distance(turned.Way[0], before.Way[0])))!;
    }

    public override string? Fault(string text, GameMode mode, int stage)
    {
        var model = new FillOneLineModel();
        model.SetLevelData(ColorFillLoadTool.Read(text, (int)mode + 1, stage));
        if (model.lstTipOrder is not [ColorType.BLACK])
            return "it needs exactly one line, and that is black";
        if (Grade(model.levelData) is not { } grade)
            return "it hangs on luck or habit";
        // The shares of a turned board are added up in another order.
        const double rounding = 1e-9;
        if (stage > 1 && ColorFillLoadTool.LoadLevelData((int)mode + 1, stage - 1, GameName.FILL_ONE_LINE) is { } before
            && grade < Grade(before) - rounding)
            return "it asks less than the stage before";
        if (stage == Stages[(int)mode] && !HasFewAnswers(new(model.levelData.maxCol, model.levelData.maxRow), model.Solution))
            return $"it ends the mode and can be filled in more than {MostAnswers} ways";
        return null;
    }

    static LevelData Level(Board board, int classId, int stage)
    {
        var cells = Enumerable.Range(0, board.Cells.Count).Select(i => new Grid
        {
            idx = i, colorType = board.Way.Contains(i) ? ColorType.BLACK : ColorType.NONE, pt = Math.Max(0, board.Way.IndexOf(i)),
        }).ToList();
        return new()
        {
            level = classId, stage = stage, maxCol = board.Cells.Columns, maxRow = board.Cells.Rows, lstGridData = cells,
            lstUnusePoint = [.. cells.Where(c => c.colorType == ColorType.NONE).Select(c => c.idx)],
        };
    }

    /// <summary>
    /// Lays holes in pairs that mirror each other, since a board without any is filled by going to and fro. Then it walks over
    /// the rest, and prefers the cells which have the fewest ways out.
    /// </summary>
    static Board? Walk(Cells cells, Random random)
    {
        for (var tries = 0; tries < 20000; tries++)
        {
            var free = LayHoles(cells, random);
            var open = free.Count(f => f);
            var way = new List<int> { random.Next(cells.Count) };
            if (!free[way[0]])
                continue;

            free[way[0]] = false;
            while (Array.FindAll(cells.Around(way[^1]), n => free[n]) is { Length: > 0 } next)
            {
                var fewest = next.Min(WaysOut);
                // Now and then it strays: some boards can't be filled by that rule alone.
                var choice = random.Next(10) == 0 ? next : Array.FindAll(next, n => WaysOut(n) == fewest);
                way.Add(choice[random.Next(choice.Length)]);
                free[way[^1]] = false;
            }
            if (way.Count == open)
                return new(cells, Knead(cells, way, random));

            int WaysOut(int cell) => cells.Around(cell).Count(next => free[next]);
        }
        return null;
    }

    /// <summary>
    /// Whoever goes the way a board was made by finds it easily. So the line's end bites into its middle again and again, and the piece
    /// that hangs behind becomes the new end. Now and then the other end has its turn.
    /// </summary>
    static List<int> Knead(Cells cells, List<int> way, Random random)
    {
        for (var bites = cells.Count * 4; bites > 0; bites--)
        {
            if (random.Next(8) == 0)
                way.Reverse();
            var near = Array.FindAll(cells.Around(way[^1]), way.Contains);
            var behind = way.IndexOf(near[random.Next(near.Length)]) + 1;
            way.Reverse(behind, way.Count - behind);
        }
        return way;
    }

    static bool[] LayHoles(Cells cells, Random random)
    {
        // The smallest boards have too few patterns: there any places will do, and none too. On a square the mirror may stand aslant.
        var isSmall = cells.Count <= 20;
        var mirror = random.Next(isSmall ? 0 : 1, cells.Columns == cells.Rows ? 5 : 4);
        // With fewer, 4 × 4 and 5 × 5 haven't enough patterns for all their stages.
        var most = isSmall ? 4 : Math.Max(6, cells.Count / 8 + 1);
        var pairs = random.Next(mirror == 0 ? 0 : 1, most / (mirror == 0 ? 1 : 2) + 1);
        var free = Enumerable.Repeat(true, cells.Count).ToArray();
        for (; pairs > 0; pairs--)
        {
            var hole = random.Next(cells.Count);
            free[hole] = free[cells.Turned(hole, mirror)] = false;
        }
        return free;
    }
}
