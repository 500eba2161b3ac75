namespace Parlour;

/// <summary>
/// Somebody who follows the water. Of the cells that it runs into he first turns the one that can lie in the fewest ways, and guesses
/// where there are several. He sees leaks and wrong colours at once, but never looks further than that, and takes no guess back.
/// </summary>
public sealed class PlumberBeginner : PlumberPlayer
{
    /// How the cells lie that he is done with, and the water behind each side.
    readonly int[]?[] laid;
    readonly int[,] water;

    public PlumberBeginner(PipeBoard board) : base(board) => (laid, water) = (new int[ways.Length][], new int[ways.Length, Sides]);

    /// <summary>The share of plays that solve the board.</summary>
    public double Luck(int plays)
    {
        var random = new Random(0);
        return (double)Enumerable.Range(0, plays).Count(_ => Solves(random)) / plays;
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
            var isEdge = IsEdge(cell, side);
            if ((isEdge || laid[other] != null) && way[side] > 0 != (!isEdge && laid[other]![Opposite(side)] > 0))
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
}
