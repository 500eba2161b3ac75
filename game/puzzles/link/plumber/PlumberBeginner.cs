namespace Parlour;

/// <summary>
/// Somebody who follows the water. Of the cells that it runs into he first turns the one that can lie in the fewest ways, and guesses
/// where there are several. He sees leaks and wrong colours at once, but never looks further than that, and takes no guess back.
/// </summary>
public sealed class PlumberBeginner
{
    const int Sides = 4;

    /// The cell beyond each side of a cell, or -1.
    readonly int[][] next;
    /// All ways in which a cell's pipes can lie; none where there are no pipes. A way names for each side all that are open together with
    /// it, as one bit each, and 0 for a closed one.
    readonly int[][][] ways;
    /// The colours of water are bits, too: mixing adds them up.
    readonly int[] valves, basins;

    /// How the cells lie that he is done with, and the water behind each side.
    readonly int[]?[] laid;
    readonly int[,] water;

    public PlumberBeginner(PipeBoard board)
    {
        var cells = new Cells(board.mapLength, board.mapLength);
        (laid, water) = (new int[cells.Count][], new int[cells.Count, Sides]);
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

    /// <summary>The share of plays that solve the board.</summary>
    public double Luck(int plays)
    {
        var random = new Random(0);
        return (double)Enumerable.Range(0, plays).Count(_ => Solves(random)) / plays;
    }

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

    bool Solves(Random random)
    {
        Array.Clear(water);
        for (var cell = 0; cell < ways.Length; cell++)
            laid[cell] = valves[cell] + basins[cell] > 0 ? ways[cell][0] : null;
        for (var cell = 0; cell < ways.Length; cell++)
            if (valves[cell] > 0)
                Pour(cell, Array.FindIndex(laid[cell]!, side => side > 0), valves[cell]);

        while (true)
        {
            var (choice, fewest) = (new List<(int Cell, int[][] Ways)>(), int.MaxValue);
            for (var cell = 0; cell < ways.Length; cell++)
            {
                if (ways[cell].Length == 0 || laid[cell] != null || !IsReached(cell))
                    continue;
                var fitting = Array.FindAll(ways[cell], way => Fits(cell, way));
                if (fitting.Length < fewest)
                    choice.Clear();
                fewest = Math.Min(fewest, fitting.Length);
                if (fitting.Length == fewest)
                    choice.Add((cell, fitting));
            }
            if (fewest == 0)
                return false;
            if (choice.Count == 0)
                return IsSolved();
            var (turned, possible) = choice[random.Next(choice.Count)];
            Lay(turned, possible[random.Next(fewest)]);
        }
    }

    void Lay(int cell, int[] way)
    {
        laid[cell] = way;
        for (var side = 0; side < Sides; side++)
            if (way[side] > 0)
                Pour(cell, side, Beyond(cell, side));
    }

    /// <summary>Water comes to a side of a cell, and runs on wherever pipes lie already.</summary>
    void Pour(int cell, int side, int color)
    {
        if (laid[cell] is not { } way || (water[cell, side] | color) == water[cell, side])
            return;
        color |= water[cell, side];
        for (var other = 0; other < Sides; other++)
            if ((way[side] >> other & 1) > 0)
                water[cell, other] = color;
        for (var other = 0; other < Sides; other++)
            if ((way[side] >> other & 1) > 0)
                Pour(next[cell][other], Opposite(other), color);
    }

    /// <summary>The water that stands before a side of a cell.</summary>
    int Beyond(int cell, int side) => next[cell][side] is >= 0 and var other ? water[other, Opposite(side)] : 0;

    bool IsReached(int cell)
    {
        for (var side = 0; side < Sides; side++)
            if (Beyond(cell, side) > 0)
                return true;
        return false;
    }

    /// <summary>Open sides meet open ones, as far as pipes lie already, and each mixture is one that a basin can still take.</summary>
    bool Fits(int cell, int[] way)
    {
        for (var side = 0; side < Sides; side++)
        {
            var other = next[cell][side];
            var isEmpty = other < 0 || ways[other].Length == 0;
            if ((isEmpty || laid[other] != null) && way[side] > 0 != (!isEmpty && laid[other]![Opposite(side)] > 0))
                return false;
            if (way[side] == 0)
                continue;

            var mixture = 0;
            for (var joined = 0; joined < Sides; joined++)
                if ((way[side] >> joined & 1) > 0)
                    mixture |= Beyond(cell, joined);
            if (basins[other] > 0 ? !Takes(basins[other]) : !Array.Exists(basins, Takes))
                return false;

            bool Takes(int basin) => (basin & mixture) == mixture;
        }
        return true;
    }

    /// <summary>No pipe is left dry, and each basin has its colour.</summary>
    bool IsSolved()
    {
        for (var cell = 0; cell < ways.Length; cell++)
        {
            if (ways[cell].Length > 0 && laid[cell] == null)
                return false;
            for (var side = 0; side < Sides; side++)
                if (laid[cell]?[side] > 0 && (water[cell, side] == 0 || basins[cell] > 0 && water[cell, side] != basins[cell]))
                    return false;
        }
        return true;
    }

    static int Opposite(int side) => (side + 2) % Sides;
}
