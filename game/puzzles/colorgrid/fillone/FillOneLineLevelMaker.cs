using Parlour.ColorGrid;

namespace Parlour;

/// <summary>
/// Makes the boards of Fill One Line: a walk that never crosses itself, round holes that lie in a pattern. No pattern comes twice.
/// They are put in order by how often a random walk succeeds.
/// </summary>
public sealed class FillOneLineLevelMaker : LevelMaker
{
    sealed record Board(Cells Cells, List<int> Way)
    {
        /// <summary>Holes and start, not the walk: that is the player's to find.</summary>
        public string Form => Cells.Form(cell => Way[0] == cell ? 2 : Way.Contains(cell) ? 1 : 0);
        /// <summary>The holes alone: players take boards with the same ones for the same board, wherever the line begins.</summary>
        public string Pattern { get; } = Cells.Form(cell => Way.Contains(cell) ? 1 : 0);
        public double Luck { get; init; }
        public double Grade => -Math.Log(Luck);
    }

    static readonly Board Lesson = new(new(4, 4), [0, 1, 2, 3, 7, 6, 5, 4, 8, 9, 10, 11, 15, 14, 13, 12]);

    public override int[] Stages => [40, 40, 40, 40, 40];
    public override string Path(GameMode mode, int stage) => ColorFillLoadTool.Path(GameName.FILL_ONE_LINE, (int)mode + 1, stage);

    public override string[] Make(GameMode mode) =>
        [.. Choose(mode).Select((b, i) => ColorFillLoadTool.Write(Level(b, (int)mode + 1, i + 1)))];

    List<Board> Choose(GameMode mode)
    {
        // The sizes that a mode goes through, as columns and rows, how many random walks measure them, and how many of a million
        // fill its first and its last board. A mode begins a little easier than the one before has ended.
        ((int Columns, int Rows)[] Sizes, int Plays, double First, double Last) ramp = mode switch
        {
            GameMode.EASY => ([(4, 4), (4, 5)], 4000, 600_000, 15_000),
            GameMode.NORMAL => ([(5, 5), (5, 6)], 20000, 20_000, 1500),
            GameMode.HARD => ([(5, 6), (6, 6)], 200_000, 2000, 200),
            GameMode.ELITE => ([(6, 7), (6, 7)], 300_000, 300, 40),
            _ => ([(6, 8), (7, 8)], 600_000, 60, 8),
        };
        var half = Stages[(int)mode] / 2;
        var boards = new List<Board>();
        // Hard begins on the size on which Normal ends.
        var known = (mode == GameMode.HARD ? Choose(GameMode.NORMAL) : [Lesson]).Select(b => b.Pattern).ToHashSet();
        foreach (var (part, size) in ramp.Sizes.Index())
        {
            var cells = new Cells(size.Columns, size.Rows);
            var made = LevelSearch.Try((int)mode * 100_000 + part * 50_000, random => Walk(cells, random), 20_000)
                .Where(b => !known.Contains(b.Pattern)).DistinctBy(b => b.Form).Take(500).ToList();
            // Measuring takes far longer than making, so it is left for those that are new.
            var measured = made.AsParallel().AsOrdered().Select((b, i) => b with { Luck = Luck(b, new(i), ramp.Plays) })
                .Where(b => b.Luck > 0);
            boards.AddRange(LevelSearch.Spread(measured, half, b => b.Grade, (a, b) => a.Pattern == b.Pattern,
                (Grade(part * 0.5), Grade((part + 1) * 0.5))));
            known.UnionWith(boards.Select(b => b.Pattern));
        }

        double Grade(double along) => -Math.Log(ramp.First / 1e6) - Math.Log(ramp.Last / ramp.First) * along;
        if (mode == GameMode.EASY)
            boards[0] = Lesson;
        return boards;
    }

    public override string? Fault(string text, GameMode mode, int stage)
    {
        var model = new FillOneLineModel();
        model.SetLevelData(ColorFillLoadTool.Read(text, (int)mode + 1, stage));
        if (model.lstTipOrder is not [ColorType.BLACK])
            return "it needs exactly one line, and that is black";
        // Hints alone must lead to the end.
        for (var hint = 0; !model.IsCompleteLevel(); hint++)
        {
            if (hint > model.lstGridPoint.Count || model.StartTip(out _, out var end) is not { } solution)
                return "the hints don't solve it";
            var at = model.lstColorPoint[ColorType.BLACK][0];
            for (var i = 1; i <= end; i++)
            {
                if (!model.CanFill(at, solution[i]))
                    return $"the solution's cell {i} can't be filled";
                at = model.Append(at, solution[i]);
            }
        }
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
                // Now and then it strays, or all boards would be spirals.
                var choice = random.Next(10) == 0 ? next : Array.FindAll(next, n => WaysOut(n) == fewest);
                way.Add(choice[random.Next(choice.Length)]);
                free[way[^1]] = false;
            }
            if (way.Count == open)
                return new(cells, way);

            int WaysOut(int cell) => cells.Around(cell).Count(next => free[next]);
        }
        return null;
    }

    static bool[] LayHoles(Cells cells, Random random)
    {
        // The smallest boards have too few patterns: there any places will do, and none too.
        var mirror = random.Next(cells.Count <= 20 ? 0 : 1, 4);
        // One more than an eighth of the cells: with fewer, 4 × 4 and 5 × 5 haven't enough patterns for all their stages.
        var most = cells.Count / 8 + 1;
        var pairs = random.Next(mirror == 0 ? 0 : 1, most / (mirror == 0 ? 1 : 2) + 1);
        var free = Enumerable.Repeat(true, cells.Count).ToArray();
        for (; pairs > 0; pairs--)
        {
            var hole = random.Next(cells.Count);
            free[hole] = free[cells.Turned(hole, mirror)] = false;
        }
        return free;
    }

    /// <summary>The share of random walks from the start that fill everything.</summary>
    static double Luck(Board board, Random random, int plays)
    {
        var (cells, way) = (board.Cells, board.Way);
        var open = new bool[cells.Count];
        var around = Enumerable.Range(0, cells.Count).Select(i => Array.FindAll(cells.Around(i), way.Contains)).ToArray();
        var (next, filled) = (new int[4], 0);

        for (var play = 0; play < plays; play++)
        {
            Array.Fill(open, true);
            var at = way[0];
            for (var left = way.Count - 1; ; left--)
            {
                open[at] = false;
                if (left == 0)
                {
                    filled++;
                    break;
                }

                var count = 0;
                foreach (var cell in around[at])
                    if (open[cell])
                        next[count++] = cell;
                if (count == 0)
                    break;
                at = next[random.Next(count)];
            }
        }

        return (double)filled / plays;
    }
}
