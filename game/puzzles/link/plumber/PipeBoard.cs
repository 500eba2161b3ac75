namespace Parlour;

/// <summary>The pipes of a square board by their cells, which are numbered row by row.</summary>
public sealed class PipeBoard
{
    public int mapLength;
    /// <summary>The one or two pipes of every cell that isn't empty.</summary>
    public Dictionary<int, List<PipeModel>> pipes = [];
    /// <summary>The valve of each cell that has one.</summary>
    public Dictionary<int, PipeModel> starts = [];
    /// <summary>All pipes that carry water; two of one cell follow each other.</summary>
    public List<PipeModel> normalPipe = [];

    public void Add(PipeModel pipe)
    {
        if (!pipes.TryGetValue(pipe.indexInMap, out var cell))
            pipes[pipe.indexInMap] = cell = [];
        cell.Add(pipe);
        if (pipe.pipeType == PipeType.START)
            starts.TryAdd(pipe.indexInMap, pipe);
        else if (pipe.pipeType != PipeType.END)
            normalPipe.Add(pipe);
    }

    /// <summary>Empties a cell.</summary>
    public void Remove(int index)
    {
        pipes.Remove(index);
        starts.Remove(index);
        normalPipe.RemoveAll(pipe => pipe.indexInMap == index);
    }

    public void Clear()
    {
        pipes.Clear();
        starts.Clear();
        normalPipe.Clear();
    }

    /// <summary>The same pipes, with lists of its own.</summary>
    public PipeBoard Copy() => new() { mapLength = mapLength, pipes = new(pipes), starts = new(starts), normalPipe = [.. normalPipe] };

    /// <summary>The pipes as a level holds them, which starts with them as they lie now.</summary>
    public List<PipeData> ToData() =>
    [
        .. pipes.Values.SelectMany(cell => cell).Select(pipe => new PipeData
        {
            index = pipe.indexInMap, pipetype = pipe.pipeType, pipecolor = pipe.pipeColor, defaultRotation = pipe.rotation,
        }),
    ];

    /// <summary>The smallest turn after which a cell looks and connects as before.</summary>
    public static int GetCoincideRotation(List<PipeModel> cell) => (cell[0].pipeType, cell.Count) switch
    {
        (PipeType.STRAIGHT, 1) or (PipeType.KNEED, 2) => 180,
        (PipeType.STRAIGHT, 2) => 90,
        _ => 360,
    };
}
