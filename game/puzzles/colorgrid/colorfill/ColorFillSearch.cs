using Parlour.ColorGrid;

namespace Parlour;

/// <summary>
/// Finds a solution of Color Fill that keeps what the player has drawn: everything if that can be, or else as many cells as can stay.
/// </summary>
public sealed class ColorFillSearch(LevelData level, CancellationToken cancel = default)
{
    /// All solutions of a board are found in half as many steps. One that somebody has drawn may have more than anybody can count.
    const int MostSteps = 120_000;
    /// More than all cells that the player has drawn.
    const int WorthOfHint = 1000;

    readonly ColorFillModel model = new();

    /// <param name="drawn">The cells of every snake with their colour, from the start cells on.</param>
    /// <param name="hinted">The colours that hints have drawn. These were paid for, and stay before all others.</param>
    /// <returns>Each colour's whole snake; null when nothing that was drawn can stay.</returns>
    public Dictionary<ColorType, List<PointStruct>>? Solve((ColorType Color, int Cell)[] drawn, params ColorType[] hinted)
    {
        model.SetLevelData(level);
        var snakes = drawn.GroupBy(cell => cell.Color, cell => cell.Cell).ToDictionary(snake => snake.Key, snake => snake.Skip(1).ToList());
        foreach (var (color, snake) in snakes)
            snake.ForEach(cell => model.Append(model.lstColorPoint[color][^1], cell));
        if (Find(mostSolutions: 1) is { } whole)
            return whole;

        model.SetStartPoint();
        return Find(int.MaxValue, ways => model.lstTipOrder.Zip(ways).Sum(way => CountKept(way.First, way.Second)
            * (hinted.Contains(way.First) ? WorthOfHint : 1)));

        int CountKept(ColorType color, List<PointStruct> way) =>
            snakes[color].Zip(way).TakeWhile(pair => pair.First == pair.Second.idx).Count();
    }

    /// <summary>The best way on from what the model holds.</summary>
    Dictionary<ColorType, List<PointStruct>>? Find(int mostSolutions, Func<List<List<PointStruct>>, int>? worth = null) =>
        new ColorFillSolutions(model, mostSolutions, MostSteps, worth, cancel).Best is { } rest
            ? model.lstTipOrder.Zip(rest).ToDictionary(way => way.First,
                way => (List<PointStruct>)[.. model.lstColorPoint[way.First], .. way.Second])
            : null;
}
