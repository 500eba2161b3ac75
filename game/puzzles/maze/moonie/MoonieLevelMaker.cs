namespace Parlour;

/// <summary>
/// Makes the boards of Moonie: slides through solid rock and then changes cell after cell, until a board asks of the player what its stage
/// should. That is measured by the slides of the shortest solution, and by how far a <see cref="MoonieWanderer"/> goes astray.
/// </summary>
public sealed class MoonieLevelMaker : LevelMaker
{
    const double LeastOpen = 0.5;
    /// The first stage on which the figure can get lost, and how often one comes on which it can't.
    const int FirstTrap = 12, Rest = 5;
    /// So many stages that follow each other don't look alike.
    const int Apart = 5;
    /// How far a board may be from what its stage should ask.
    const double Enough = 0.1;

    /// <param name="Cells">The size inside the ring of walls.</param>
    /// <param name="Slides">What the shortest solutions of the first and the last stage need.</param>
    /// <param name="Astray">How far a wanderer goes astray there.</param>
    sealed record Batch(Cells Cells, (int First, int Last) Slides, (double First, double Last) Astray);

    /// <summary>What a stage should be.</summary>
    /// <param name="IsEven">Its left half mirrors the right one.</param>
    sealed record Wish(int Slides, double Astray, bool CanGetLost, bool IsEven);

    /// <param name="Distance">How far the board is from the wish. Each slide too many or too few counts one.</param>
    sealed record Board(MoonieLevelData Level, bool[] IsOpen, double Distance);

    static readonly Batch[] Modes =
    [
        new(new(5, 5), (5, 7), (1, 2.5)),
        new(new(6, 6), (7, 9), (1.8, 4)),
        new(new(7, 7), (10, 12), (2.2, 4.8)),
        new(new(7, 8), (13, 15), (3, 6.5)),
        new(new(8, 9), (16, 20), (4, 9)),
    ];

    public override int[] Stages => [40, 40, 40, 40, 40];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => MoonieLevelData.Path((int)mode + 1, stage);

    public override string[] Make(GameMode mode)
    {
        const int seeds = 1_000_000;
        var size = Modes[(int)mode].Cells;
        // Whoever has just learnt on a board doesn't want to meet it again, turned round.
        var levels = mode == GameMode.EASY ? Lessons() : [];
        var ways = levels.Select(Ways).ToHashSet();
        for (var stage = levels.Count + 1; stage <= Stages[(int)mode]; stage++)
        {
            var wish = Ask(mode, stage);
            levels.Add(LevelSearch.Try(((int)mode * 100 + stage) * seeds, random => Knead(size, wish, random), portion: 16)
                .First(level => !levels.TakeLast(Apart).Any(other => IsAlike(level, other)) && ways.Add(Ways(level))));
        }
        return [.. levels.Select(Json.Write)];
    }

    /// <summary>Each stage asks a little more than the one before. Where the figure can't get lost, one goes half as far astray.</summary>
    Wish Ask(GameMode mode, int stage)
    {
        var (batch, share) = (Modes[(int)mode], (stage - 1) / (Stages[(int)mode] - 1.0));
        var slides = batch.Slides.First + (batch.Slides.Last - batch.Slides.First) * share;
        var astray = batch.Astray.First + (batch.Astray.Last - batch.Astray.First) * share;
        var hasTrap = HasTrap(mode, stage);
        // Of small boards that mirror themselves there are too few, and of those on which nothing can go wrong.
        return new((int)Math.Round(slides), hasTrap ? astray : (1 + astray) / 2, hasTrap,
            IsEven: hasTrap && mode >= GameMode.HARD && stage % 2 == 0);
    }

    /// <summary>The last stage is no rest: it is what the mode leads up to.</summary>
    bool HasTrap(GameMode mode, int stage) =>
        (mode != GameMode.EASY || stage >= FirstTrap) && (stage % Rest != 0 || stage == Stages[(int)mode]);

    static List<MoonieLevelData> Lessons() =>
        [First("=====", "=...=", "=...=", "=...=", "o===="), First(".....", ".===.", ".=.=.", ".o==.", ".....")];

    /// <summary>
    /// Where a figure can go, the same however the board is turned and however long its ways are: a row or column like the one before
    /// makes no other puzzle.
    /// </summary>
    public static string Ways(MoonieLevelData level)
    {
        var rows = level.levelData.SkipLast(1).Select(type => type != (int)LatticeType.NO_WALK).Chunk(level.Cells.Columns).ToList();
        rows = Short(Turned(Short(rows)));
        if (rows.Count > rows[0].Length)
            rows = Turned(rows);
        var cells = new Cells(rows[0].Length, rows.Count);
        return cells.Form(cell => rows[cells.Row(cell)][cells.Column(cell)]);

        static List<bool[]> Short(List<bool[]> lines) => [.. lines.Where((line, i) => i == 0 || !line.SequenceEqual(lines[i - 1]))];
        static List<bool[]> Turned(List<bool[]> lines) => [.. lines[0].Select((_, i) => lines.Select(line => line[i]).ToArray())];
    }

    public override string? Fault(string text, GameMode mode, int stage)
    {
        var level = Json.Read<MoonieLevelData>(text);
        if (level.FindFault() is { } fault)
            return fault;
        var (wish, ways, answer) = (Ask(mode, stage), MoonieWays.For(level), level.FindAnswer()!);
        if (ways?.CanGetLost != wish.CanGetLost)
            return wish.CanGetLost ? "nothing can be left for good" : "the figure can get lost";
        if (MoonieGuide.IsGuided(mode, stage))
            return answer.SequenceEqual(MoonieGuide.Way) ? null : "the guide leads another way";
        return !HasChoice(level, answer) ? "there is nothing to choose on the way"
            : Distance(ways, answer.Count, wish) < Enough ? null : "asks for more or less than its place in the mode";
    }

    /// <summary>
    /// Changes one cell after the other, as long as that brings a board no farther from the wish. Null when it stays too far.
    /// </summary>
    static MoonieLevelData? Knead(Cells inside, Wish wish, Random random)
    {
        const int carvings = 3000, changes = 400;
        const double near = 0.05;
        var (board, start) = (default(Board), 0);
        for (var carving = 0; carving < carvings && board == null; carving++)
        {
            (var isOpen, start) = Carve(inside, wish.Slides, random);
            board = Measure(inside, wish.IsEven ? [.. isOpen.Select((open, cell) => open || isOpen[Mirror(cell)])] : isOpen, start, wish);
        }
        for (var change = 0; change < changes && board?.Distance > near; change++)
        {
            var (isOpen, cell) = ((bool[])board.IsOpen.Clone(), random.Next(inside.Count));
            isOpen[cell] = !isOpen[cell];
            if (wish.IsEven)
                isOpen[Mirror(cell)] = isOpen[cell];
            if (isOpen[start])
                board = Measure(inside, isOpen, start, wish, board.Distance) ?? board;
        }
        return board?.Distance < Enough ? board.Level : null;

        int Mirror(int cell) => inside.Turned(cell, 1);
    }

    /// <summary>Null when a board is no good, or farther from the wish than another one.</summary>
    static Board? Measure(Cells inside, bool[] isOpen, int start, Wish wish, double most = double.MaxValue)
    {
        if (!IsRoomy(inside, isOpen))
            return null;
        var level = Level(inside, cell => isOpen[cell], start);
        if (MoonieWays.For(level) is not { } ways || new MoonieSolver(ways).Solve([]) is not { } answer || !HasChoice(level, answer))
            return null;
        var distance = Distance(ways, answer.Count, wish, most);
        level.SetAnswer(answer);
        return distance > most ? null : new(level, isOpen, distance);
    }

    /// <summary>How far a board is from the wish, measured no further than it takes to see that it is too far.</summary>
    static double Distance(MoonieWays ways, int slides, Wish wish, double most = double.MaxValue)
    {
        // The dear part comes last, and never outweighs a slide.
        double distance = Math.Abs(slides - wish.Slides) + (ways.CanGetLost == wish.CanGetLost ? 0 : 2);
        return distance > most ? distance : distance + Math.Min(0.9, Math.Abs(MoonieWanderer.Astray(ways, slides) / wish.Astray - 1));
    }

    /// <summary>After some slide two ways lead on, beside the one back. Without that a board is followed, not solved.</summary>
    static bool HasChoice(MoonieLevelData level, List<Direction> answer)
    {
        var model = new MoonieModel(level);
        return answer.SkipLast(1).Any(direction =>
        {
            model.FindPath(direction).ForEach(model.Enter);
            return Enum.GetValues<Direction>().Count(next => model.FindPath(next).Count > 0) > 2;
        });
    }

    /// <summary>
    /// Slides on in turns. A stop in the rock leaves a wall there for good, so that the slide ends in the finished board too.
    /// </summary>
    static (bool[] IsOpen, int Start) Carve(Cells inside, int slides, Random random)
    {
        var isOpen = new bool[inside.Count];
        var isWall = new bool[inside.Count];
        var start = random.Next(inside.Count);
        var (at, direction) = (start, (Direction)random.Next(4));
        isOpen[start] = true;

        for (var slide = 0; slide < slides; slide++)
        {
            var isUpright = direction is Direction.Up or Direction.Down;
            direction = isUpright ? random.Next(2) == 0 ? Direction.Left : Direction.Right
                : random.Next(2) == 0 ? Direction.Up : Direction.Down;
            var (columns, rows) = MoonieModel.Step(direction);

            for (var next = inside.From(at, columns, rows); next >= 0 && !isWall[next]; next = inside.From(at, columns, rows))
            {
                if (!isOpen[next] && at != start && random.Next(4) == 0)
                {
                    isWall[next] = true;
                    break;
                }
                isOpen[next] = true;
                at = next;
            }
        }
        return (isOpen, start);
    }

    /// <summary>
    /// The ways reach every side of the board and leave little solid rock: else it would be a smaller one that lies askew.
    /// </summary>
    static bool IsRoomy(Cells cells, bool[] isOpen)
    {
        var open = Enumerable.Range(0, cells.Count).Where(cell => isOpen[cell]).ToList();
        return open.Count >= cells.Count * LeastOpen && open.Min(cells.Column) == 0 && open.Min(cells.Row) == 0
            && open.Max(cells.Column) == cells.Columns - 1 && open.Max(cells.Row) == cells.Rows - 1;
    }

    /// <summary>Most cells are the same, however one of the boards is turned.</summary>
    static bool IsAlike(MoonieLevelData one, MoonieLevelData other)
    {
        const double most = 0.8;
        var cells = one.Cells;
        return cells == other.Cells && cells.Turns.Any(turn => Inside(cells).Average(cell =>
            IsOpen(one, cell) == IsOpen(other, cells.Turned(cell, turn)) ? 1 : 0) > most);

        static IEnumerable<int> Inside(Cells cells) => Enumerable.Range(0, cells.Count).Where(cell => cells.Around(cell).Length == 4);
        static bool IsOpen(MoonieLevelData level, int cell) => level.levelData[cell] != (int)LatticeType.NO_WALK;
    }

    /// <summary>A ring for the guide. "o" is the figure, "=" its way.</summary>
    static MoonieLevelData First(params string[] rows)
    {
        var cells = string.Concat(rows);
        var level = Level(new(rows[0].Length, rows.Length), cell => cells[cell] != '.', cells.IndexOf('o'));
        level.SetAnswer(MoonieGuide.Way);
        return level;
    }

    /// <summary>Adds the ring of walls.</summary>
    static MoonieLevelData Level(Cells inside, Func<int, bool> isOpen, int start)
    {
        var cells = new Cells(inside.Columns + 2, inside.Rows + 2);
        return new()
        {
            levelData = [.. Enumerable.Range(0, cells.Count).Select(cell => inside.At(cells.Column(cell) - 1, cells.Row(cell) - 1))
                .Select(cell => (int)(cell < 0 || !isOpen(cell) ? LatticeType.NO_WALK : cell == start ? LatticeType.PLAYER_POS
                    : LatticeType.CAN_WALK)),
                cells.Columns],
        };
    }
}
