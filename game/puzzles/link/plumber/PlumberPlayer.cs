namespace Parlour;

/// <summary>Somebody who tries a board, so that it is known how hard it is: what lies where, and in which ways it can lie.</summary>
public abstract class PlumberPlayer
{
    protected const int Sides = 4;

    /// <summary>The cell beyond each side of a cell, or -1.</summary>
    protected readonly int[][] next;
    /// <summary>
    /// All ways in which a cell's pipes can lie; none where there are no pipes. A way names for each side all that are open together with
    /// it, as one bit each, and 0 for a closed one.
    /// </summary>
    protected readonly int[][][] ways;
    /// <summary>The colours of water are bits, too: mixing adds them up.</summary>
    protected readonly int[] valves, basins;

    protected PlumberPlayer(PipeBoard board)
    {
        var cells = new Cells(board.mapLength, board.mapLength);
        next = [.. Enumerable.Range(0, cells.Count).Select(cell => new[]
        {
            cells.From(cell, 0, -1), cells.From(cell, 1, 0), cells.From(cell, 0, 1), cells.From(cell, -1, 0),
        })];
        var pipes = Enumerable.Range(0, cells.Count).Select(cell => board.pipes.GetValueOrDefault(cell) ?? []).ToArray();
        ways = Array.ConvertAll(pipes, Ways);
        (valves, basins) = (Colors(PipeType.START), Colors(PipeType.END));

        int[] Colors(PipeType type) =>
            Array.ConvertAll(pipes, cell => cell is [var pipe] && pipe.pipeType == type ? (int)pipe.pipeColor : 0);
    }

    protected static int Opposite(int side) => (side + 2) % Sides;

    /// <summary>Nothing lies beyond this side of a cell.</summary>
    protected bool IsEdge(int cell, int side) => next[cell][side] is var other && (other < 0 || ways[other].Length == 0);

    static int[][] Ways(List<PipeModel> pipes)
    {
        if (pipes.Count == 0)
            return [];
        var open = pipes.ConvertAll(pipe => Enumerable.Range(0, Sides).Where(side => pipe.IsExitOpen((PlumberDirection)side)).ToArray());
        var turns = pipes[0].IsValveOrBasin ? 1 : PipeBoard.GetCoincideRotation(pipes) / PlumberDefine.ROTETION_PER_CLICK;
        return [.. Enumerable.Range(0, turns).Select(turn =>
        {
            var way = new int[Sides];
            foreach (var pipe in open)
                foreach (var side in pipe)
                    way[(side + turn) % Sides] = pipe.Sum(other => 1 << (other + turn) % Sides);
            return way;
        })];
    }
}
