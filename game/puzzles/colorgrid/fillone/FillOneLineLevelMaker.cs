namespace Parlour;

/// <summary>
/// Makes the boards of Fill One Line: a walk that never crosses itself, round holes that lie in a pattern. They are put in order
/// by how often a random walk succeeds.
/// </summary>
public sealed class FillOneLineLevelMaker : LevelMaker
{
    const double MostHoles = 0.15;

    sealed record Board(int Columns, int Rows, List<int> Way, double Luck)
    {
        /// <summary>The same for boards that are each other's mirror images or turned: holes and start, not the walk.</summary>
        public string Signature => Turns(Columns, Rows).Select(turn =>
        {
            int Place(int cell) => Turned(cell, Columns, Rows, turn);
            return $"{Columns} by {Rows}, {Place(Way[0])}: {string.Join(' ', Enumerable.Range(0, Columns * Rows).Except(Way).Select(Place).Order())}";
        }).Min(StringComparer.Ordinal)!;
    }

    public override GameName Game => GameName.FILL_ONE_LINE;
    public override int[] Stages => [40, 40, 40, 40, 40];
    public override string Path(GameMode mode, int stage) => ColorFillLoadTool.Path(Game, (int)mode + 1, stage);

    public override string[] Make(GameMode mode)
    {
        // The sizes that a mode goes through, as columns and rows, and how many random walks measure them.
        var (sizes, plays) = mode switch
        {
            GameMode.EASY => (new[] { (4, 4), (4, 5) }, 4000),
            GameMode.NORMAL => ([(5, 5), (5, 6)], 20000),
            GameMode.HARD => ([(5, 6), (6, 6)], 60000),
            GameMode.ELITE => ([(6, 7), (6, 7)], 120000),
            _ => ([(6, 8), (7, 8)], 250000),
        };
        var half = Stages[(int)mode] / 2;
        var boards = new List<Board>();
        for (var part = 0; part < 2; part++)
        {
            var (columns, rows) = sizes[part];
            var made = new Board?[half * (columns * rows <= 16 ? 60 : 8)];
            Parallel.For(0, made.Length, i => made[i] = Walk(columns, rows, new Random((int)mode * 100_000 + part * 10_000 + i), plays));
            // The smallest boards are there to make one smile: luck must often do.
            var sorted = made.OfType<Board>().Where(b => b.Luck >= (columns * rows <= 16 ? 0.15 : 0)).ExceptBy(boards.Select(b => b.Signature), b => b.Signature).OrderByDescending(b => b.Luck).ToList();
            if (sorted.Count < half)
                throw new ArgumentException($"There are only {sorted.Count} boards of {columns} by {rows}.");
            // Evenly spread, so that the curve covers all that the size offers.
            boards.AddRange(Enumerable.Range(0, half).Select(i => sorted[i * (sorted.Count - 1) / (half - 1)]));
        }
        if (mode == GameMode.EASY)
            boards[0] = new(4, 4, [0, 1, 2, 3, 7, 6, 5, 4, 8, 9, 10, 11, 15, 14, 13, 12], 1);
        return [.. boards.Select((b, i) => ColorFillLoadTool.Write(Level(b, (int)mode + 1, i + 1)))];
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
                if (!model.CanFill(at, solution[i].idx))
                    return $"the solution's cell {i} can't be filled";
                at = model.Append(at, solution[i].idx);
            }
        }
        return null;
    }

    static LevelData Level(Board board, int classId, int stage)
    {
        var cells = Enumerable.Range(0, board.Columns * board.Rows)
            .Select(i => new Grid { idx = i, colorType = board.Way.Contains(i) ? ColorType.BLACK : ColorType.NONE, pt = Math.Max(0, board.Way.IndexOf(i)) }).ToList();
        return new()
        {
            level = classId, stage = stage, maxCol = board.Columns, maxRow = board.Rows, lstGridData = cells,
            lstUnusePoint = [.. cells.Where(c => c.colorType == ColorType.NONE).Select(c => c.idx)],
        };
    }

    /// <summary>
    /// Lays holes in pairs that mirror each other, since a board without any is filled by going to and fro. Then it walks over
    /// the rest, and prefers the cells which have the fewest ways out.
    /// </summary>
    static Board? Walk(int columns, int rows, Random random, int plays)
    {
        var cells = columns * rows;
        for (var tries = 0; tries < 20000; tries++)
        {
            // The smallest boards have too few patterns: there any places will do, and none too.
            var mirror = random.Next(cells <= 20 ? 0 : 1, 4);
            var pairs = random.Next(mirror == 0 ? 0 : 1, (int)(cells * MostHoles) / (mirror == 0 ? 1 : 2) + 1);
            var free = Enumerable.Repeat(true, cells).ToArray();
            for (; pairs > 0; pairs--)
            {
                var (x, y) = (random.Next(columns), random.Next(rows));
                free[x + y * columns] = free[((mirror & 1) == 0 ? x : columns - 1 - x) + ((mirror & 2) == 0 ? y : rows - 1 - y) * columns] = false;
            }
            var open = free.Count(f => f);
            var way = new List<int> { random.Next(cells) };
            if (!free[way[0]])
                continue;
            free[way[0]] = false;
            while (Around(way[^1], columns, rows).Where(n => free[n]).ToList() is { Count: > 0 } next)
            {
                var fewest = next.Min(n => Around(n, columns, rows).Count(m => free[m]));
                // Now and then it strays, or all boards would be spirals.
                var choice = random.Next(10) == 0 ? next : next.FindAll(n => Around(n, columns, rows).Count(m => free[m]) == fewest);
                way.Add(choice[random.Next(choice.Count)]);
                free[way[^1]] = false;
            }
            if (way.Count == open)
                return new(columns, rows, way, Luck(way, columns, rows, random, plays));
        }
        return null;
    }

    /// <summary>The share of random walks from the start that fill everything.</summary>
    static double Luck(List<int> way, int columns, int rows, Random random, int plays)
    {
        var open = new bool[columns * rows];
        var around = Enumerable.Range(0, columns * rows).Select(i => Around(i, columns, rows).Where(way.Contains).ToArray()).ToArray();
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

    static IEnumerable<int> Around(int cell, int columns, int rows)
    {
        if (cell % columns > 0) yield return cell - 1;
        if (cell % columns < columns - 1) yield return cell + 1;
        if (cell >= columns) yield return cell - columns;
        if (cell < columns * (rows - 1)) yield return cell + columns;
    }
}
