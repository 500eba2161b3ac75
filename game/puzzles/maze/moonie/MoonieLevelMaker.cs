namespace Parlour;

/// <summary>
/// Makes the boards of Moonie by sliding through solid rock. Those on which a figure could get lost are thrown away; the others are
/// put in order by the slides of their shortest solution.
/// </summary>
public sealed class MoonieLevelMaker : LevelMaker
{
    /// Boards with more places and paintings than this to go through aren't worth the time.
    const int MostStates = 400_000;
    const double LeastOpen = 0.5;

    /// <param name="Cells">The size inside the ring of walls.</param>
    /// <param name="First">The slides that solve the first stage.</param>
    /// <param name="Last">The same for the last stage.</param>
    sealed record Batch(Cells Cells, int First, int Last);

    sealed record Board(MoonieLevelData Level, int Slides)
    {
        public string Form { get; } = Level.Cells.Form(cell => Level.levelData[cell]);
    }

    /// <summary>A slide from one resting place to another, with the cells that it paints.</summary>
    readonly record struct Slide(int To, ulong Paints, Direction Direction);

    static readonly Batch[] Modes =
        [new(new(5, 5), 4, 7), new(new(6, 6), 7, 9), new(new(7, 7), 10, 12), new(new(7, 8), 13, 15), new(new(8, 9), 16, 20)];

    public override int[] Stages => [40, 40, 40, 40, 40];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => MoonieLevelData.Path((int)mode + 1, stage);

    public override string[] Make(GameMode mode)
    {
        const int choice = 8;
        var (batch, count) = (Modes[(int)mode], Stages[(int)mode]);
        var found = LevelSearch.Try((int)mode * 100_000_000, random => Try(batch, random)).DistinctBy(board => board.Form)
            .Take(count * choice);
        var levels = LevelSearch.Spread(found, count, board => board.Slides, wanted: (batch.First, batch.Last))
            .ConvertAll(board => board.Level);
        if (mode == GameMode.EASY)
            (levels[0], levels[1]) = (First("=====", "=...=", "=...=", "=...=", "o===="),
                First(".....", ".===.", ".=.=.", ".o==.", "....."));
        return [.. levels.Select(Json.Write)];
    }

    public override string? Fault(string text, GameMode mode, int stage)
    {
        var level = Json.Read<MoonieLevelData>(text);
        if (level.FindFault() is { } fault)
            return fault;
        if (Slides(level) == null)
            return "the figure can get lost";
        return MoonieGuide.IsGuided(mode, stage) && !level.FindAnswer()!.SequenceEqual(MoonieGuide.Way) ? "the guide leads another way"
            : null;
    }

    static Board? Try(Batch batch, Random random)
    {
        if (Carve(batch.Cells, batch.Last, random) is not { } level || Slides(level) is not { } slides
            || Solve(level, slides) is not { } answer || answer.Count < batch.First || answer.Count > batch.Last)
            return null;
        Store(level, answer);
        return new(level, answer.Count);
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

    /// <summary>
    /// The slides from every place where the figure can rest; null when there is one from which it can't paint everything.
    /// </summary>
    static Dictionary<int, List<Slide>>? Slides(MoonieLevelData level)
    {
        var model = new MoonieModel(level);
        var open = Enumerable.Range(0, model.Cells.Count).Where(model.CanWalk).ToList();
        if (open.Count > 64)
            return null;

        var slides = new Dictionary<int, List<Slide>>();
        var waiting = new Queue<int>([model.Player]);
        while (waiting.TryDequeue(out var place))
        {
            if (!slides.TryAdd(place, []))
                continue;
            foreach (var direction in Enum.GetValues<Direction>())
            {
                model.Enter(place);
                if (model.FindPath(direction) is not { Count: > 0 } path)
                    continue;
                slides[place].Add(new(path[^1], path.Aggregate(0ul, (cells, cell) => cells | 1ul << open.IndexOf(cell)), direction));
                waiting.Enqueue(path[^1]);
            }
        }

        var all = ulong.MaxValue >> (64 - open.Count);
        return slides.Keys.All(place => Reach(place) == all) ? slides : null;

        ulong Reach(int from)
        {
            var (seen, cells) = (new HashSet<int> { from }, 0ul);
            for (var next = new Queue<int>([from]); next.TryDequeue(out var place);)
                foreach (var slide in slides[place])
                {
                    cells |= slide.Paints;
                    if (seen.Add(slide.To))
                        next.Enqueue(slide.To);
                }
            return cells;
        }
    }

    /// <summary>The shortest solution, one slide deeper at a time; null when that takes too long.</summary>
    static List<Direction>? Solve(MoonieLevelData level, Dictionary<int, List<Slide>> slides)
    {
        var start = level.levelData.IndexOf((int)LatticeType.PLAYER_POS);
        var all = slides.Values.SelectMany(from => from).Aggregate(0ul, (cells, slide) => cells | slide.Paints);
        var open = Enumerable.Range(0, level.Cells.Count).Where(new MoonieModel(level).CanWalk).ToList();

        var first = (Place: start, Painted: 1ul << open.IndexOf(start));
        var from = new Dictionary<(int Place, ulong Painted), ((int, ulong) Before, Direction Direction)> { [first] = default };
        for (var waiting = new Queue<(int Place, ulong Painted)>([first]); waiting.TryDequeue(out var now) && from.Count < MostStates;)
            foreach (var slide in slides[now.Place])
            {
                var next = (slide.To, now.Painted | slide.Paints);
                if (!from.TryAdd(next, (now, slide.Direction)))
                    continue;
                if (next.Item2 != all)
                {
                    waiting.Enqueue(next);
                    continue;
                }

                var answer = new List<Direction>();
                for (var place = next; place != first; place = from[place].Before)
                    answer.Add(from[place].Direction);
                answer.Reverse();
                return answer;
            }
        return null;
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
