namespace Parlour;

/// <summary>What a figure looks like from afar, however it is turned: two that are alike are one to the player.</summary>
sealed class CurveLook
{
    /// <summary>So far apart the curves of stages must lie that follow each other.</summary>
    public const double NeighboursApart = 0.36;

    const int Turns = 24;

    /// The board in cells, and half its side.
    const int Cells = 64;
    const double Half = 4.2;

    readonly Vector2d[] points;

    /// How far each cell is from the figure.
    readonly double[] distances;

    public CurveLook(IEnumerable<OneLineCurveCurveData> curves)
    {
        var shapes = curves.Select(CurveFigure.Shape);
        points = [.. shapes.SelectMany(shape => Spread((int)(shape.Length * 5)).Select(shape.GetPosition))];
        var middle = new Vector2d(points.Min(p => p.x) + points.Max(p => p.x), points.Min(p => p.y) + points.Max(p => p.y)) * 0.5;
        points = [.. points.Select(p => p - middle)];
        distances = [.. from y in Spread(Cells) from x in Spread(Cells)
                        let cell = new Vector2d(x * 2 - 1, y * 2 - 1) * Half
                        select Math.Sqrt(points.Min(p => Vector2d.DistanceSquared(p, cell)))];
    }

    /// <param name="other">The other figure.</param>
    /// <param name="apart">Figures look alike when their curves lie no farther apart than this, on average.</param>
    public bool IsLike(CurveLook other, double apart)
    {
        for (var turn = 0; turn < Turns * 2; turn++)
        {
            // The second half is mirrored.
            var (right, up) = (CurveWeave.On(360.0 / Turns * turn), CurveWeave.On(360.0 / Turns * turn + (turn < Turns ? 90 : -90)));
            if (other.Distance(points.Select(p => right * p.x + up * p.y)) < apart
                && Distance(other.points.Select(p => new Vector2d(Vector2d.Dot(p, right), Vector2d.Dot(p, up)))) < apart)
                return true;
        }
        return false;
    }

    /// <summary>How far these points are from the figure, on average.</summary>
    double Distance(IEnumerable<Vector2d> from) => from.Average(p => distances[Cell(p.y) * Cells + Cell(p.x)]);

    static int Cell(double at) => Math.Clamp((int)((at / Half + 1) * Cells / 2), 0, Cells - 1);

    /// <summary>The middles of equal parts from 0 to 1.</summary>
    static IEnumerable<double> Spread(int parts) => Enumerable.Range(0, parts).Select(i => (i + 0.5) / parts);
}
