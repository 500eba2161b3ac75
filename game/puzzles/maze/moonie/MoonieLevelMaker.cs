namespace Parlour;

/// <summary>
/// Makes the boards of Moonie by sliding through solid rock. Those on which a figure could get lost, or never has a choice, are thrown
/// away; the others are put in order by the slides of their shortest solution.
/// </summary>
public sealed class MoonieLevelMaker : LevelMaker
{
    const double LeastOpen = 0.5;

    /// <param name="Cells">The size inside the ring of walls.</param>
    /// <param name="First">The slides that solve the first stage.</param>
    /// <param name="Last">The same for the last stage.</param>
    sealed record Batch(Cells Cells, int First, int Last);

    sealed record Board(MoonieLevelData Level, int Slides)
    {
        public string Ways { get; } = Ways(Level);
    }

    static readonly Batch[] Modes =
        [new(new(5, 5), 4, 7), new(new(6, 6), 7, 9), new(new(7, 7), 10, 12), new(new(7, 8), 13, 15), new(new(8, 9), 16, 20)];

    public override int[] Stages => [40, 40, 40, 40, 40];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => MoonieLevelData.Path((int)mode + 1, stage);

    public override string[] Make(GameMode mode)
    {
        const int choice = 8;
        var (batch, count) = (Modes[(int)mode], Stages[(int)mode]);
        // Whoever has just learnt on a board doesn't want to meet it again, turned round.
        var lessons = mode == GameMode.EASY ? Lessons() : [];
        var ways = lessons.Select(Ways).ToHashSet();
        var found = LevelSearch.Try((int)mode * 100_000_000, random => Try(batch, random)).Where(board => ways.Add(board.Ways))
            .Take(count * choice);
        var levels = LevelSearch.Spread(found, count - lessons.Length, board => board.Slides, wanted: (batch.First, batch.Last))
            .ConvertAll(board => board.Level);
        return [.. lessons.Concat(levels).Select(Json.Write)];
    }

    static MoonieLevelData[] Lessons() =>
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
        if (MoonieSolver.For(level)?.CanGetLost != false)
            return "the figure can get lost";
        var answer = level.FindAnswer()!;
        return MoonieGuide.IsGuided(mode, stage) ? answer.SequenceEqual(MoonieGuide.Way) ? null : "the guide leads another way"
            : HasChoice(level, answer) ? null : "there is nothing to choose on the way";
    }

    static Board? Try(Batch batch, Random random)
    {
        if (Carve(batch.Cells, batch.Last, random) is not { } level || MoonieSolver.For(level) is not { CanGetLost: false } solver
            || solver.Solve([]) is not { } answer || answer.Count < batch.First || answer.Count > batch.Last || !HasChoice(level, answer))
            return null;
        Store(level, answer);
        return new(level, answer.Count);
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
    static MoonieLevelData? Carve(Cells inside, int slides, Random random)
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
        return IsRoomy(inside, isOpen) ? Level(inside, cell => isOpen[cell], start) : null;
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

    static void Store(MoonieLevelData level, IEnumerable<Direction> answer)
    {
        var model = new MoonieModel(level);
        level.pathInfo.Add(At(model.Player));
        foreach (var direction in answer)
            foreach (var cell in model.FindPath(direction))
            {
                model.Enter(cell);
                level.pathInfo.Add(At(cell));
            }

        HintPathInfo At(int cell) => new(model.Cells.Column(cell), model.Cells.Row(cell));
    }

    /// <summary>A ring for the guide. "o" is the figure, "=" its way.</summary>
    static MoonieLevelData First(params string[] rows)
    {
        var cells = string.Concat(rows);
        var level = Level(new(rows[0].Length, rows.Length), cell => cells[cell] != '.', cells.IndexOf('o'));
        Store(level, MoonieGuide.Way);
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
