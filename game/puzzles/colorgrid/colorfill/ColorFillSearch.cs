using Parlour.ColorGrid;

namespace Parlour;

/// <summary>
/// Finds a solution of Color Fill that keeps what the player has drawn: everything if that can be, or else as many cells as can stay. What
/// hints have told was paid for, so of all these it takes the one that holds most of it.
/// </summary>
public sealed class ColorFillSearch(LevelData level, CancellationToken cancel = default)
{
    /// All solutions of a board are found in half as many steps. One that somebody has drawn may have more than anybody can count.
    const int MostSteps = 120_000;
    /// More than all cells that the player has drawn.
    const int WorthOfHint = 1000;

    readonly ColorFillModel model = new();

    /// <param name="drawn">The cells of every snake with their colour, from the start cells on.</param>
    /// <param name="told">What hints have told, as <see cref="ColorFillModel.Ways"/> has it.</param>
    /// <returns>Each colour's whole snake; null when nothing that was drawn or told can stay.</returns>
    public Dictionary<ColorType, List<PointStruct>>? Solve((ColorType Color, int Cell)[] drawn, HashSet<WayStep<int>>? told = null)
    {
        told ??= [];
        model.SetLevelData(level);
        model.Fill(drawn);
        if (Find(told.Count == 0 ? 1 : int.MaxValue, (_, snake) => 1 + CountTold(snake)) is { } whole)
            return whole;

        model.SetStartPoint();
        var snakes = drawn.ToLookup(cell => cell.Color, cell => cell.Cell);
        return Find(int.MaxValue, (color, snake) => CountTold(snake) * WorthOfHint
            + snakes[color].Zip(snake).Skip(1).TakeWhile(pair => pair.First == pair.Second.idx).Count());

        int CountTold(List<PointStruct> snake) => ColorFillModel.Ways(snake).Count(told.Contains);
    }

    /// <summary>The best way on from what the model holds.</summary>
    /// <param name="mostSolutions">After so many it chooses.</param>
    /// <param name="worth">What a whole snake is worth.</param>
    Dictionary<ColorType, List<PointStruct>>? Find(int mostSolutions, Func<ColorType, List<PointStruct>, int> worth)
    {
        return new ColorFillSolutions(model, mostSolutions, MostSteps,
            rest => Whole(rest).Sum(snake => worth(snake.Key, snake.Value)), cancel).Best is { } best ? Whole(best) : null;

        Dictionary<ColorType, List<PointStruct>> Whole(List<List<PointStruct>> rest) => model.lstTipOrder.Zip(rest)
            .ToDictionary(way => way.First, way => (List<PointStruct>)[.. model.lstColorPoint[way.First], .. way.Second]);
    }
}
