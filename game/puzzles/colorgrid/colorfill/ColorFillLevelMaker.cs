using Parlour.ColorGrid;

namespace Parlour;

/// <summary>
/// Makes the boards of Color Fill: the cells are shared out among snakes, and keys, locks, arrows and numbers are laid on that
/// solution. The less a hasty player would get away with, the later a board comes.
/// </summary>
public sealed class ColorFillLevelMaker : LevelMaker
{
    /// <summary>Boards that follow each other in a mode: their size, how many snakes they have, and what lies on them.</summary>
    sealed record Batch(int Columns, int Rows, int Least, int Most, int Keys = 0, int Locks = 0, int Arrows = 0, int Numbers = 0);

    sealed record Candidate(LevelData Level, double Grade, string Form);

    const int PerBatch = 10;
    /// Candidates for each board that is taken: the more, the wider the range from easy to hard.
    const int Choice = 24;
    /// The smallest boards run out of new forms long before.
    const int MostTries = 300_000;
    const int MostSolutions = 400, MostSteps = 60_000;

    /// The clearest colours first.
    static readonly ColorType[] Colors =
    [
        ColorType.RED, ColorType.YELLOW, ColorType.CYAN, ColorType.BLACK, ColorType.GREEN, ColorType.PINK, ColorType.PURPLE, ColorType.BLUE,
        ColorType.GREEN1, ColorType.ORANGE,
    ];

    static readonly Batch[][] Modes =
    [
        [new(4, 4, 3, 4), new(4, 5, 3, 4), new(5, 5, 3, 5), new(5, 6, 4, 6)],
        [new(5, 5, 3, 5, Keys: 1, Locks: 1), new(5, 6, 4, 6, Keys: 1, Locks: 1), new(5, 6, 4, 6, Keys: 2, Locks: 2),
            new(6, 6, 4, 7, Keys: 2, Locks: 2)],
        [new(5, 6, 4, 6, Arrows: 2), new(6, 6, 4, 7, Arrows: 3), new(6, 6, 4, 7, Keys: 1, Locks: 1, Arrows: 2),
            new(6, 7, 5, 8, Keys: 1, Locks: 2, Arrows: 3)],
        [new(6, 6, 4, 7, Numbers: 2), new(6, 7, 5, 8, Arrows: 2, Numbers: 2), new(6, 7, 5, 8, Keys: 1, Locks: 2, Numbers: 3),
            new(7, 7, 5, 8, Keys: 1, Locks: 2, Arrows: 2, Numbers: 2)],
        [new(6, 7, 5, 8, Keys: 2, Locks: 2, Arrows: 2, Numbers: 2), new(7, 7, 5, 9, Keys: 2, Locks: 2, Arrows: 2, Numbers: 2),
            new(7, 7, 5, 9, Keys: 2, Locks: 3, Arrows: 3, Numbers: 2), new(7, 8, 5, 9, Keys: 2, Locks: 3, Arrows: 3, Numbers: 3)],
    ];

    public override int[] Stages => [.. Modes.Select(mode => mode.Length * PerBatch)];
    public override string Path(GameMode mode, int stage) => ColorFillLoadTool.Path(GameName.COLOR_FILL, (int)mode + 1, stage);
    public override string Ending => ".json";

    public override string[] Make(GameMode mode)
    {
        var batches = Modes[(int)mode].Select((batch, i) => Make(batch, ((int)mode * 10 + i) * 1_000_000)).ToList();
        var (easiest, hardest) = (batches[0].MinBy(c => c.Grade)!, batches[^1].Max(c => c.Grade));
        // Whoever comes to a later mode can play: there one easy board shows what is new, and the rest begins further up. In the last ones
        // the range is so wide that it has to be further still.
        var (first, begin) = mode == GameMode.EASY ? (First(), 0) : (easiest.Level, mode < GameMode.ELITE ? 0.2 : 0.3);

        // Boards never shrink on the way, and each size takes up where the one before has left off, as far as it reaches.
        var levels = batches.SelectMany((pool, i) => LevelSearch.Spread(pool, PerBatch, c => c.Grade,
            wanted: (Aim(i, pool), Aim(i + 1, pool)))).Select(c => c.Level).ToList();
        levels[0] = first;
        return [.. levels.Select((level, i) =>
        {
            (level.level, level.stage) = ((int)mode + 1, i + 1);
            return ColorFillLoadTool.Write(level);
        })];

        // The grade where one size ends and the next begins. The next must have enough boards from there on.
        double Aim(int batch, List<Candidate> pool)
        {
            var along = begin + (1 - begin) * batch / batches.Count;
            var reach = batch == batches.Count ? hardest : batches[batch].Select(c => c.Grade).OrderDescending().ElementAt(PerBatch - 1);
            return Math.Clamp(Math.Min(easiest.Grade + (hardest - easiest.Grade) * along, reach),
                pool.Min(c => c.Grade), pool.Max(c => c.Grade));
        }
    }

    public override string? Fault(string text, GameMode mode, int stage)
    {
        var model = new ColorFillModel();
        model.SetLevelData(ColorFillLoadTool.Read(text, (int)mode + 1, stage));
        foreach (var color in model.lstTipOrder)
        {
            var way = model.lstColorPointTip[color];
            if (way.Count < 3)
                return $"the {color} snake is too short";
            if (model.IsLockGrid(way[0].idx))
                return $"the {color} snake starts on a lock";
            if (way.FindLastIndex(cell => model.IsKeyGrid(cell.idx)) > way.FindIndex(cell => model.IsLockGrid(cell.idx))
                && way.Exists(cell => model.IsLockGrid(cell.idx)))
                return $"the {color} snake needs a key that lies behind a lock";
        }

        // The first board stands by itself. Where a larger size begins it may fall back a little.
        var most = stage % PerBatch == 1 ? 1.5 : 1;
        if (stage > 2 && ColorFillLoadTool.LoadLevelData((int)mode + 1, stage - 1, GameName.COLOR_FILL) is { } before
            && Solve(model.levelData).Chance > Solve(before).Chance * most)
            return "it asks less than the stage before";

        for (var hints = 0; !model.IsCompleteLevel(); hints++)
        {
            if (hints > model.lstTipOrder.Count * 2)
                return "the hints don't solve it";
            model.SetTipGrid();
        }

        return null;
    }

    /// <summary>The player's first board: a hand draws one colour after the other.</summary>
    static LevelData First()
    {
        var level = Level(4, 4, [[0, 1, 2, 3, 7], [6, 5, 4, 8, 12, 13], [9, 10, 11, 15, 14]]);
        level.lstGuide = [.. Colors.Take(3)
            .Select((color, i) => new ColorFillGuideStruct { guideColor = color, guideTranslation = $"tzhiying{i + 1}" })];
        return level;
    }

    static List<Candidate> Make(Batch batch, int seed) =>
        [.. LevelSearch.Try(seed, random => Try(batch, random), MostTries).DistinctBy(c => c.Form).Take(PerBatch * Choice)];

    /// <summary>A random board, or null when it isn't a good one.</summary>
    static Candidate? Try(Batch batch, Random random)
    {
        var (columns, rows) = (batch.Columns, batch.Rows);
        var snakes = FlowPartition.Make(new(new FlowRectGrid(new() { width = columns, height = rows })), random);
        if (snakes.Count < batch.Least || snakes.Count > batch.Most || snakes.Exists(snake => snake.Count < 3))
            return null;
        random.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(snakes));

        snakes.ForEach(snake =>
        {
            if (random.Next(2) == 0)
                snake.Reverse();
        });

        var level = Level(columns, rows, snakes);
        if (!Lay(batch, level, snakes, random))
            return null;
        var search = Solve(level);
        return search.IsWhole ? new(level, -Math.Log(search.Chance), Form(snakes, columns, rows)) : null;
    }

    static ColorFillSolutions Solve(LevelData level)
    {
        var model = new ColorFillModel();
        model.SetLevelData(level);
        return new(model, MostSolutions, MostSteps);
    }

    static LevelData Level(int columns, int rows, List<List<int>> snakes)
    {
        var level = new LevelData
        {
            maxCol = columns, maxRow = rows,
            lstGridData = [.. Enumerable.Range(0, columns * rows).Select(i => new Grid { idx = i })]
        };
        foreach (var (color, snake) in snakes.Index())
            foreach (var (place, cell) in snake.Index())
                (level.lstGridData[cell].colorType, level.lstGridData[cell].pt) = (Colors[color], place);
        return level;
    }

    /// <summary>Lays the special cells on the solution, at most one thing on each cell. False when they find no place.</summary>
    static bool Lay(Batch batch, LevelData level, List<List<int>> snakes, Random random)
    {
        // A snake's start is filled from the beginning, and its last cell would give the solution away.
        var free = snakes.SelectMany(snake => Enumerable.Range(1, snake.Count - 2).Select(at => (snake, at))).ToArray();
        random.Shuffle(free);
        var left = new Queue<(List<int> Snake, int At)>(free);
        if (left.Count < batch.Keys + batch.Locks + batch.Arrows + batch.Numbers)
            return false;
        List<int>? Take(int count) =>
            count == 0 ? null : [.. Enumerable.Range(0, count).Select(_ => left.Dequeue()).Select(place => place.Snake[place.At])];
        level.lstKeys = Take(batch.Keys);
        level.lstLocks = Take(batch.Locks);
        level.lstLimitNumList = Take(batch.Numbers);

        if (batch.Arrows > 0)
            level.lstArrowList = [.. Enumerable.Range(0, batch.Arrows).Select(_ => left.Dequeue()).Select(place => new Arrow
            {
                idx = place.Snake[place.At],
                dir = Direction(place.Snake[place.At - 1], place.Snake[place.At], place.Snake[place.At + 1]),
            })];

        // A lock is no riddle for the snake that holds the key.
        return level.lstKeys == null || level.lstLocks == null
            || !snakes.Exists(snake => snake.Exists(level.lstKeys.Contains) && snake.Exists(level.lstLocks.Contains));
    }

    /// <summary>The arrow of a snake that comes from one cell and goes on to another; bends have arrows of their own.</summary>
    static ArrowType Direction(int from, int cell, int to)
    {
        var (entry, exit) = (Side(cell, from), Side(cell, to));
        return Enum.TryParse<ArrowType>($"{entry}_{exit}", out var bent) ? bent : Enum.Parse<ArrowType>(exit);

        static string Side(int cell, int next) => next == cell + 1 ? "RIGHT" : next == cell - 1 ? "LEFT" : next > cell ? "DOWN" : "UP";
    }

    /// <summary>How the snakes share the board.</summary>
    static string Form(List<List<int>> snakes, int columns, int rows) =>
        new Cells(columns, rows).Division(cell => snakes.FindIndex(snake => snake.Contains(cell)));
}
