using Parlour.ColorGrid;

namespace Parlour;

/// <summary>
/// Finds a solution of Color Fill that keeps what the player has drawn: everything if that can be, or else as many complete snakes as
/// can stay, and what is possible of the others.
/// </summary>
public sealed class ColorFillSearch(LevelData level, CancellationToken cancel = default)
{
    readonly ColorFillModel model = new();

    /// <param name="drawn">The cells of every snake with their colour, from the start cells on.</param>
    /// <returns>Each colour's whole snake; null when nothing that was drawn can stay.</returns>
    public Dictionary<ColorType, List<PointStruct>>? Solve((ColorType Color, int Cell)[] drawn)
    {
        model.SetLevelData(level);
        var snakes = drawn.GroupBy(cell => cell.Color, cell => cell.Cell).ToDictionary(snake => snake.Key, snake => snake.ToList());
        if (Complete(snakes) is { } whole)
            return whole;

        var kept = snakes.ToDictionary(snake => snake.Key, snake => snake.Value[..1]);
        Dictionary<ColorType, List<PointStruct>>? best = null;
        foreach (var (color, snake) in snakes.OrderBy(snake => model.GetColorInitLength(snake.Key) > snake.Value.Count)
            .ThenByDescending(snake => snake.Value.Count))
            for (var length = snake.Count; length > 1; length--)
            {
                kept[color] = snake[..length];
                if (best?[color].Take(length).Select(cell => cell.idx).SequenceEqual(kept[color]) == true)
                    break;
                if (Complete(kept) is { } found)
                {
                    best = found;
                    break;
                }
                kept[color] = snake[..1];
            }
        return best;
    }

    /// <summary>A solution that begins with these snakes.</summary>
    Dictionary<ColorType, List<PointStruct>>? Complete(Dictionary<ColorType, List<int>> snakes)
    {
        model.SetStartPoint();
        foreach (var (color, snake) in snakes)
            foreach (var cell in snake.Skip(1))
                model.Append(model.lstColorPoint[color][^1], cell);
        var rest = new ColorFillSolutions(model, mostSolutions: 1, int.MaxValue, cancel).First;
        return rest == null ? null : model.lstTipOrder.Zip(rest)
            .ToDictionary(way => way.First, way => (List<PointStruct>)[.. model.lstColorPoint[way.First], .. way.Second]);
    }
}
