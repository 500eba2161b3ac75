namespace Parlour;

/// <summary>
/// Makes the boards of Escape. Hard is what needs many pulls, so a stage has its number of them, and none has fewer than the one before.
/// Boards with so many are rare: each begins as bars laid at random, of which one or two are exchanged again and again as long as
/// the red one gets no easier to free. Of boards with equally many pulls those are taken on which a hasty player has the least luck.
/// </summary>
public sealed class EscapeLevelMaker : LevelMaker
{
    const int MostPositions = 20_000;
    /// So many tries for each number of pulls; at least every other one brings a board.
    const int Tries = 40;

    /// <param name="Size">The edge of the board.</param>
    /// <param name="Fewest">How many bars a board has at least, the red one among them.</param>
    /// <param name="Most">How many at the most.</param>
    /// <param name="First">The pulls that free the red bar's way in the first stage.</param>
    /// <param name="Last">The same for the last stage.</param>
    sealed record Batch(int Size, int Fewest, int Most, int First, int Last);

    sealed record Board(EscapeMap Map, double Luck)
    {
        public string Form { get; } = Form(Map);
    }

    static readonly Batch[] Modes =
        [new(5, 5, 8, 2, 7), new(6, 8, 14, 7, 11), new(6, 8, 14, 11, 15), new(6, 8, 14, 15, 20), new(6, 8, 14, 20, 26)];

    public override int[] Stages => [40, 40, 40, 40, 40];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => EscapeMap.Path((int)mode + 1, stage);

    public override string[] Make(GameMode mode)
    {
        var (batch, count) = (Modes[(int)mode], Stages[(int)mode]);
        var stages = Enumerable.Range(1, count).CountBy(stage => Pulls(mode, stage)).ToList();
        var found = stages.ToDictionary(wanted => wanted.Key, wanted =>
            LevelSearch.Try((int)mode * 100_000_000 + wanted.Key * 1_000_000, random => Try(batch, wanted.Key, random), Tries)
                .DistinctBy(board => board.Form).OrderBy(board => board.Luck).Select(board => board.Map).ToList());
        var boards = stages.SelectMany(wanted => found[wanted.Key].Take(wanted.Value).Reverse()).ToList();
        if (mode == GameMode.EASY)
            boards[0] = First();

        // The exit never lies where it lay in the stage before.
        var random = new Random((int)mode);
        for (var i = 1; i < count; i++)
        {
            var ways = boards[i].Cells.Turns.Select(turn => Turned(boards[i], turn)).Where(map => map.Exit != boards[i - 1].Exit).ToList();
            boards[i] = ways[random.Next(ways.Count)];
        }

        // Another board takes the place of one that has come before, in this mode or an easier one. Its exit is the same, so the boards
        // after it stay as they are.
        var (lines, before) = (boards.ConvertAll(Lines), Enumerable.Range(1, (int)mode).SelectMany(LinesOfMode).ToHashSet());
        for (var i = 0; i < count; i++)
            if (!before.Add(lines[i]))
            {
                var other = found[Pulls(mode, i + 1)].First(map => !lines.Contains(Lines(map)) && before.Add(Lines(map)));
                boards[i] = other.Cells.Turns.Select(turn => Turned(other, turn)).First(map => map.Exit == boards[i].Exit);
            }
        return [.. boards.Select(Json.Write)];

        IEnumerable<string> LinesOfMode(int number) =>
            Enumerable.Range(1, Stages[number - 1]).Select(stage => Lines(EscapeMap.Load(number, stage)
                ?? throw new ArgumentException($"Mode {number} has to be made first.")));
    }

    public override string? Fault(string text, GameMode mode, int stage)
    {
        var map = Json.Read<EscapeMap>(text);
        if (map.FindFault() is { } fault)
            return fault;
        var model = new EscapeModel(map);
        if (EscapeSpace.Explore(model, MostPositions) is not { } space || space.Moves.Max() >= EscapeSolver.MAX_TRY_CNT)
            return "it has positions from which no hint is found";
        if (space.Pulls[0] != Pulls(mode, stage))
            return $"{space.Pulls[0]} pulls free the red bar instead of {Pulls(mode, stage)}";

        // The hint's steps, made as a player would make them, must free the red bar.
        foreach (var step in EscapeSolver.TrySolve(map, model.Position)!)
        {
            var bar = model.GetEscaper(step.escaperIndex);
            var way = step.moveStepCnt * EscapeTool.Step(step.direction, map.width);
            var cells = bar.curBlockIdxs.Select(cell => cell + way).ToArray();
            if (cells.Except(model.GetRectIndxs(bar.index)).Any())
                return $"bar {bar.index} can't go where the hint leads it";
            bar.curBlockIdxs = cells;
        }
        return model.CanEscape ? null : "the hint doesn't free the red bar";
    }

    /// <summary>
    /// Which bars lie in which line, and in what order. That stays wherever they are pushed, so two boards with the same text are one
    /// puzzle.
    /// </summary>
    public static string Lines(EscapeMap map) => map.Cells.Turns.Select(turn => Turned(map, turn)).Select(turned =>
        $"{turned.width} {turned.mapOut} " + string.Join(' ', from bar in turned.cellData
                                                              let cell = bar.data[0]
                                                              let isHorizontal = bar.direction == MoveDirection.Horizontal
                                                              let line = isHorizontal ? turned.Cells.Row(cell) : turned.Cells.Column(cell)
                                                              orderby isHorizontal, line, cell
                                                              select $"{bar.direction}{line}:{bar.data.Length}{bar.escape}"))
        .Min(StringComparer.Ordinal)!;

    /// <summary>The pulls that a stage asks for. They rise evenly.</summary>
    int Pulls(GameMode mode, int stage)
    {
        var (first, last) = (Modes[(int)mode].First, Modes[(int)mode].Last);
        return first + (last - first + 1) * (stage - 1) / Stages[(int)mode];
    }

    /// <summary>The player's first board, which a hand explains.</summary>
    static EscapeMap First() => new()
    {
        width = 5, height = 5, mapOut = 4,
        cellData =
        [
            Bar(0, MoveDirection.Horizontal, 0, 1), Bar(1, MoveDirection.Horizontal, 11, 12), Bar(2, MoveDirection.Horizontal, 17, 18),
            Bar(3, MoveDirection.Horizontal, 22, 23, 24), Bar(4, MoveDirection.Vertical, 5, 10), Bar(5, MoveDirection.Vertical, 2, 7),
        ],
    };

    /// <summary>Makes a board that asks for so many pulls, or null when it comes to nothing.</summary>
    static Board? Try(Batch batch, int wanted, Random random)
    {
        const int mostSteps = 1000;
        var (map, pulls) = (LayRed(batch.Size, random), 0);
        for (var step = 0; step < mostSteps; step++)
        {
            if (Exchange(map, batch, random) is not { } next)
                continue;
            var model = new EscapeModel(next);
            if (EscapeSpace.Explore(model, MostPositions) is not { } space || space.Pulls.Max() < pulls
                || space.Moves.Max() >= EscapeSolver.MAX_TRY_CNT)
                continue;

            (map, pulls) = (next, Math.Min(space.Pulls.Max(), wanted));
            var start = Array.IndexOf(space.Pulls, pulls);
            foreach (var bar in map.cellData)
                bar.data = model.Positions.CellsOf(space.Reached[start], bar.idx);
            if (pulls == wanted)
                return new(map, space.Luck(start, random));
        }
        return null;
    }

    /// <summary>A board with nothing but the red bar, and the exit at one of its line's ends.</summary>
    static EscapeMap LayRed(int size, Random random)
    {
        var (cells, line, end) = (new Cells(size, size), random.Next(size), random.Next(2) * (size - 1));
        return new()
        {
            width = size, height = size, mapOut = cells.At(end, line),
            cellData = [Bar(0, MoveDirection.Horizontal, cells.At(1, line), cells.At(2, line))],
        };
    }

    /// <summary>The board with one or two bars less, and about as many others in their place. Null when they find no room.</summary>
    static EscapeMap? Exchange(EscapeMap map, Batch batch, Random random)
    {
        const int mostTries = 100;
        var (cells, red, bars) = (map.Cells, map.cellData[0], map.cellData.ToList());
        var count = Math.Clamp(bars.Count + random.Next(-1, 2), batch.Fewest, batch.Most);
        for (var i = random.Next(1, 3); i > 0 && bars.Count > 1; i--)
            bars.RemoveAt(random.Next(1, bars.Count));

        var taken = bars.SelectMany(bar => bar.data).ToHashSet();
        for (var tries = 0; bars.Count < count; tries++)
        {
            if (tries == mostTries)
                return null;
            var (isHorizontal, length, start) = (random.Next(2) == 0, random.Next(2, 4), random.Next(cells.Count));
            var data = Enumerable.Range(0, length).Select(i => isHorizontal ? cells.From(start, i, 0) : cells.From(start, 0, i)).ToArray();
            // A bar that slides along the red one's line never gets out of its way.
            if (data.Contains(-1) || taken.Overlaps(data) || isHorizontal && cells.Row(start) == cells.Row(red.data[0]))
                continue;
            taken.UnionWith(data);
            bars.Add(Bar(0, isHorizontal ? MoveDirection.Horizontal : MoveDirection.Vertical, data));
        }
        return new()
        {
            width = map.width, height = map.height, mapOut = map.mapOut,
            cellData = [.. bars.Select((bar, i) => Bar(i, bar.direction, bar.data))],
        };
    }

    static EscapeCell Bar(int number, MoveDirection direction, params int[] cells) =>
        new() { idx = number, direction = direction, data = cells, escape = number == 0 };

    /// <summary>The same puzzle, turned or mirrored.</summary>
    static EscapeMap Turned(EscapeMap map, int turn) => new()
    {
        width = map.width, height = map.height, mapOut = map.Cells.Turned(map.mapOut, turn),
        cellData = [.. map.cellData.Select(bar =>
        {
            int[] cells = [.. bar.data.Select(cell => map.Cells.Turned(cell, turn)).Order()];
            return Bar(bar.idx, cells[1] == cells[0] + 1 ? MoveDirection.Horizontal : MoveDirection.Vertical, cells);
        })],
    };

    /// <summary>Which way bars lie, and which is red. The exit follows from that but for its side.</summary>
    static string Form(EscapeMap map)
    {
        var looks = new int[map.Cells.Count];
        foreach (var bar in map.cellData)
            foreach (var (i, cell) in bar.data.Index())
                looks[cell] = bar.escape ? 1 : bar.data.Length == 2 ? 2 : 3;
        looks[map.mapOut] += 4;
        return map.Cells.Form(cell => looks[cell]);
    }
}
