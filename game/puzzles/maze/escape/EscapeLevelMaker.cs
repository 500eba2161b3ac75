namespace Parlour;

/// <summary>
/// Makes the boards of Escape: bars laid at random, of which it looks through every position that can be reached. A stage begins as
/// many moves from freedom as it is to be hard.
/// </summary>
public sealed class EscapeLevelMaker : LevelMaker
{
    const int MostPositions = 20_000;

    /// <param name="Size">The edge of the board.</param>
    /// <param name="Fewest">How many bars a board has at least, the red one among them.</param>
    /// <param name="Most">How many at the most.</param>
    /// <param name="First">The moves of one cell that free the red bar in the first stage.</param>
    /// <param name="Last">The same for the last stage.</param>
    sealed record Batch(int Size, int Fewest, int Most, int First, int Last);

    sealed record Board(EscapeMap Map, int Moves)
    {
        public string Form { get; } = Form(Map);
    }

    static readonly Batch[] Modes =
        [new(5, 5, 8, 3, 8), new(6, 8, 14, 8, 13), new(6, 8, 14, 13, 18), new(6, 8, 14, 18, 24), new(6, 8, 14, 25, 35)];

    public override int[] Stages => [40, 40, 40, 40, 40];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => EscapeMap.Path((int)mode + 1, stage);

    public override string[] Make(GameMode mode)
    {
        const int choice = 12;
        var (batch, count) = (Modes[(int)mode], Stages[(int)mode]);
        var found = LevelSearch.Try((int)mode * 100_000_000, random => Try(batch, random)).DistinctBy(board => board.Form);
        var boards = LevelSearch.Spread(found.Take(choice * count), count, board => board.Moves, wanted: (batch.First, batch.Last));
        if (mode == GameMode.EASY)
            boards[0] = found.First(IsFirst);
        return [.. boards.Select(board => Json.Write(board.Map))];
    }

    public override string? Fault(string text, GameMode mode, int stage)
    {
        var map = Json.Read<EscapeMap>(text);
        if (map.FindFault() is { } fault)
            return fault;
        var model = new EscapeModel(map);
        if (model.CanEscape || model.Red.curBlockIdxs.Contains(map.mapOut))
            return "the red bar is free already";
        if (Distances(model) is not { } distances || distances.Values.Max() >= EscapeSolver.MAX_TRY_CNT)
            return "it has positions from which no hint is found";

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

    /// <summary>The stage with the guide: it ends by pulling the first bar three cells to the right.</summary>
    static bool IsFirst(Board board)
    {
        var (map, red) = (board.Map, board.Map.cellData[0]);
        return board.Moves == 3 && red.direction == MoveDirection.Horizontal && map.Cells.Column(red.data[0]) == 0
            && map.Cells.Column(map.mapOut) == map.width - 1
            && map.cellData.Count(bar => bar.data.Any(cell => map.Cells.Row(cell) == map.Cells.Row(red.data[0]))) == 2;
    }

    static Board? Try(Batch batch, Random random)
    {
        if (Lay(batch, random) is not { } map)
            return null;
        var model = new EscapeModel(map);
        if (Distances(model) is not { Count: > 0 } distances)
            return null;
        var farthest = distances.Values.Max();
        if (farthest < batch.First || farthest >= EscapeSolver.MAX_TRY_CNT)
            return null;

        var moves = random.Next(batch.First, Math.Min(farthest, batch.Last) + 1);
        var starts = distances.Where(position => position.Value == moves && !model.Positions.CellsOf(position.Key, 0).Contains(map.mapOut))
            .Select(position => position.Key).Order().ToArray();
        if (starts.Length == 0)
            return null;
        var start = starts[random.Next(starts.Length)];
        foreach (var bar in map.cellData)
            bar.data = model.Positions.CellsOf(start, bar.idx);
        return new(map, moves);
    }

    /// <summary>Lays bars of two and three cells. The first is red and has the exit at one of its line's ends.</summary>
    static EscapeMap? Lay(Batch batch, Random random)
    {
        var cells = new Cells(batch.Size, batch.Size);
        var isFree = Enumerable.Repeat(true, cells.Count).ToArray();
        var bars = new List<EscapeCell>();
        var count = random.Next(batch.Fewest, batch.Most + 1);

        for (var tries = 0; bars.Count < count; tries++)
        {
            if (tries == 200)
                return null;
            var (isHorizontal, length) = (random.Next(2) == 0, bars.Count == 0 ? 2 : random.Next(2, 4));
            var start = random.Next(cells.Count);
            var data = Enumerable.Range(0, length).Select(i => isHorizontal ? cells.From(start, i, 0) : cells.From(start, 0, i)).ToArray();
            if (!Array.TrueForAll(data, cell => cell >= 0 && isFree[cell])
                || bars is [var first, ..] && IsInLine(first, isHorizontal, data[0]))
                continue;
            Array.ForEach(data, cell => isFree[cell] = false);
            bars.Add(new()
            {
                idx = bars.Count, direction = isHorizontal ? MoveDirection.Horizontal : MoveDirection.Vertical, data = data,
                escape = bars.Count == 0,
            });
        }

        var (red, end) = (bars[0], random.Next(2) * (batch.Size - 1));
        return new()
        {
            width = batch.Size, height = batch.Size, cellData = [.. bars],
            mapOut = red.direction == MoveDirection.Horizontal ? cells.At(end, cells.Row(red.data[0]))
                : cells.At(cells.Column(red.data[0]), end),
        };

        // A bar that slides along the same line never gets out of the red one's way.
        bool IsInLine(EscapeCell bar, bool isHorizontal, int cell) => isHorizontal
            ? bar.direction == MoveDirection.Horizontal && cells.Row(cell) == cells.Row(bar.data[0])
            : bar.direction == MoveDirection.Vertical && cells.Column(cell) == cells.Column(bar.data[0]);
    }

    /// <summary>Every position that can be reached, with its moves of one cell to a free way; null when there are too many.</summary>
    static Dictionary<ulong, int>? Distances(EscapeModel model)
    {
        var reached = new List<ulong> { model.Position };
        var seen = new HashSet<ulong>(reached);
        for (var i = 0; i < reached.Count; i++)
        {
            if (reached.Count > MostPositions)
                return null;
            reached.AddRange(model.Positions.Moves(reached[i]).Select(move => move.Position).Where(seen.Add));
        }

        // Every move can be taken back, so the ways to a position are those from it.
        var distances = reached.Where(model.Positions.CanEscape).ToDictionary(position => position, _ => 0);
        for (var waiting = new Queue<ulong>(distances.Keys); waiting.TryDequeue(out var position);)
            foreach (var (next, _, _) in model.Positions.Moves(position))
                if (distances.TryAdd(next, distances[position] + 1))
                    waiting.Enqueue(next);
        return distances;
    }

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
