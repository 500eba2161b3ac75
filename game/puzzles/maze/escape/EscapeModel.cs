namespace Parlour;

/// <summary>A bar in play.</summary>
public sealed class Escaper(EscapeCell cell)
{
    public int index => cell.idx;
    public bool escape => cell.escape;
    public MoveDirection direction => cell.direction;

    public EscapeColor color => escape ? EscapeColor.Red : direction == MoveDirection.Horizontal ? EscapeColor.Yellow : EscapeColor.Green;

    /// <summary>The cells on which it began.</summary>
    public IReadOnlyList<int> rawBlockIdxs => cell.data;

    /// <summary>The cells on which it lies, from left to right or from top to bottom.</summary>
    public int[] curBlockIdxs { get; set; } = [.. cell.data];
}

/// <summary>The board in play.</summary>
public sealed class EscapeModel(EscapeMap map)
{
    readonly List<Escaper> escapers = [.. map.cellData.Select(cell => new Escaper(cell))];

    public EscapeMap map { get; } = map;
    public EscapePositions Positions { get; } = new(map);

    /// <summary>How the bars lie now.</summary>
    public ulong Position => Positions.Of(escapers.Select(escaper => escaper.curBlockIdxs[0]));

    public Escaper Red => escapers.Find(escaper => escaper.escape)!;

    public IReadOnlyList<Escaper> GetEscapers() => escapers;
    public Escaper GetEscaper(int index) => escapers.Find(escaper => escaper.index == index)!;

    /// <summary>Nothing lies in the red bar's way.</summary>
    public bool CanEscape => Positions.CanEscape(Position);

    /// <summary>With its way free, this takes the red bar up to the exit.</summary>
    public SolveStep LastPull => new(Red.index,
        Red.curBlockIdxs.Min(cell => Math.Abs(cell - map.mapOut)) / Math.Abs(EscapeTool.Step(map.Exit, map.width)), map.Exit);

    /// <summary>The cells over which a bar can slide, its own among them.</summary>
    public List<int> GetRectIndxs(int escaperIndex)
    {
        var bar = GetEscaper(escaperIndex);
        var taken = escapers.Where(other => other != bar).SelectMany(other => other.curBlockIdxs).ToHashSet();
        var (columns, rows) = bar.direction == MoveDirection.Horizontal ? (1, 0) : (0, 1);
        var run = bar.curBlockIdxs.ToList();
        while (map.Cells.From(run[0], -columns, -rows) is >= 0 and var before && !taken.Contains(before))
            run.Insert(0, before);
        while (map.Cells.From(run[^1], columns, rows) is >= 0 and var behind && !taken.Contains(behind))
            run.Add(behind);
        return run;
    }

    /// <summary>A bar lies elsewhere than it began.</summary>
    public bool HasMoved => escapers.Exists(bar => bar.curBlockIdxs[0] != bar.rawBlockIdxs[0]);

    /// <summary>Puts all bars back where they began. False when they lay there.</summary>
    public bool Reset()
    {
        var before = Position;
        foreach (var escaper in escapers)
            escaper.curBlockIdxs = [.. escaper.rawBlockIdxs];
        return before != Position;
    }
}
