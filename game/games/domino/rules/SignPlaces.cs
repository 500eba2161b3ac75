namespace Parlour.Domino;

/// <summary>
/// Finds places for round signs at the ends of the line, on its grid: beyond a free end, or beside it where something lies there already.
/// So they hide no pips.
/// </summary>
/// <param name="laid">The tiles on the table, by the middles of their halves.</param>
/// <param name="table">The part of the grid where signs may stand.</param>
/// <param name="radius">That of a sign, with a gap round it.</param>
public sealed class SignPlaces(IEnumerable<(Vec Bottom, Vec Top)> laid, SKRect table, float radius)
{
    readonly List<SKRect> tiles = [.. laid.Select(AreaOf)];
    readonly List<SKPoint> signs = [];

    /// <summary>The middle of one more sign.</summary>
    /// <param name="tile">The tile at the end.</param>
    /// <param name="beyond">Where the line would go on.</param>
    public SKPoint Next((Vec Bottom, Vec Top) tile, Vec beyond)
    {
        var (toBottom, toTop) = ((beyond - tile.Bottom).Square, (beyond - tile.Top).Square);
        var end = toBottom == toTop ? (tile.Bottom + tile.Top) / 2 : toBottom < toTop ? tile.Bottom : tile.Top;
        var way = (beyond - end).Axis;
        var aside = new Vec(Math.Abs(way.y), Math.Abs(way.x));

        var area = AreaOf(tile);
        var sign = new[] { way, aside, -aside }.Select(side => Touching(area, end, side)).MinBy(Hidden);
        signs.Add(sign);
        return sign;
    }

    static SKRect AreaOf((Vec Bottom, Vec Top) tile) => new(
        Math.Min(tile.Bottom.x, tile.Top.x) - 1,
        Math.Min(tile.Bottom.y, tile.Top.y) - 1,
        Math.Max(tile.Bottom.x, tile.Top.x) + 1,
        Math.Max(tile.Bottom.y, tile.Top.y) + 1);

    SKPoint Touching(SKRect area, Vec end, Vec side) => new(
        side.x > 0 ? area.Right + radius : side.x < 0 ? area.Left - radius : end.x,
        side.y > 0 ? area.Bottom + radius : side.y < 0 ? area.Top - radius : end.y);

    /// <summary>How far a sign would reach over tiles, other signs and the table's edges.</summary>
    float Hidden(SKPoint sign)
    {
        var overTiles = tiles.Sum(tile => Depth(SKPoint.Distance(sign, Nearest(tile, sign)), radius));
        var overSigns = signs.Sum(other => Depth(SKPoint.Distance(sign, other), 2 * radius));
        return overTiles + overSigns + SKPoint.Distance(sign, Nearest(SKRect.Inflate(table, -radius, -radius), sign));
    }

    /// <summary>What only touches doesn't hide anything.</summary>
    static float Depth(float distance, float needed) => distance > needed - 0.01f ? 0 : needed - distance;

    static SKPoint Nearest(SKRect area, SKPoint point) =>
        new(Math.Clamp(point.X, area.Left, area.Right), Math.Clamp(point.Y, area.Top, area.Bottom));
}
