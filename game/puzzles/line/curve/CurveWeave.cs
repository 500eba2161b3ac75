namespace Parlour;

/// <summary>Lays outlines over each other. Wherever two cross there is a point, so most ways through the figure are tangled.</summary>
sealed class CurveWeave(string family)
{
    readonly List<CurveOutline> outlines = [];

    /// <summary>A point seen from the origin, by its clockwise angle from straight up.</summary>
    public static Vector2d On(double degrees, double radius = 1)
    {
        var (sin, cos) = Math.SinCos(degrees * Math.PI / 180);
        return new(sin * radius, cos * radius);
    }

    public CurveWeave Circle(Vector2d middle, double radius) => Ellipse(middle, radius, radius);

    /// <param name="turn">Clockwise, in degrees.</param>
    public CurveWeave Ellipse(Vector2d middle, double width, double height, double turn = 0)
    {
        outlines.Add(new ArcOutline(middle, On(turn + 90, width), On(turn, height), Math.PI / 2, 2 * Math.PI));
        return this;
    }

    /// <summary>A bow between two points that swells to the left of its way by a share of its length; 0 is straight.</summary>
    public CurveWeave Bow(Vector2d from, Vector2d to, double swell = 0)
    {
        if (swell == 0)
            return Bend(from, from, to, to);
        var (half, aside) = ((to - from) * 0.5, new Vector2d(from.y - to.y, to.x - from.x));
        // The half angle of the arc follows from its height over the chord.
        var angle = 2 * Math.Atan(2 * swell);
        var middle = from + half - aside * (0.5 / Math.Tan(angle));
        var radius = half.Length / Math.Abs(Math.Sin(angle));
        var start = Math.Atan2(from.y - middle.y, from.x - middle.x);
        outlines.Add(new ArcOutline(middle, new(radius, 0), new(0, radius), start, -2 * angle));
        return this;
    }

    public CurveWeave Bend(Vector2d from, Vector2d one, Vector2d two, Vector2d to)
    {
        outlines.Add(new BezierOutline(from, one, two, to));
        return this;
    }

    /// <summary>A closed outline of bows.</summary>
    public CurveWeave Loop(double swell, params Vector2d[] corners)
    {
        for (var i = 0; i < corners.Length; i++)
            Bow(corners[i], corners[(i + 1) % corners.Length], swell);
        return this;
    }

    /// <summary>Adds something once for each of these numbers, from 0 on.</summary>
    public CurveWeave Repeat(int count, Action<CurveWeave, int> add)
    {
        for (var i = 0; i < count; i++)
            add(this, i);
        return this;
    }

    /// <summary>The figure in the size of the board, or null when it isn't fit to play or has too many curves.</summary>
    public CurveFigure? Make(int most)
    {
        var figure = Cut();
        if (figure.Curves.Count > most)
            return null;
        figure.Fit(5, 6.6);
        if (!figure.IsJoined())
            return null;
        figure.Divide();
        return figure.Curves.Count <= most && figure.IsBroad() && figure.IsClear() ? figure : null;
    }

    /// <summary>Cuts all outlines where they meet.</summary>
    CurveFigure Cut()
    {
        var figure = new CurveFigure(family);
        foreach (var outline in outlines)
        {
            var cuts = new List<double>();
            var all = outlines.Where(other => other != outline).SelectMany(outline.Cuts).Order();
            foreach (var cut in outline.IsClosed ? all : all.Prepend(0).Append(1))
                if (!cuts.Exists(c => outline.At(c).IsNear(outline.At(cut), 0.02)))
                    cuts.Add(cut);
            if (cuts.Count == 0)
                cuts.AddRange([0, 0.25, 0.5, 0.75]);
            if (outline.IsClosed)
                cuts.Add(cuts[0] + 1);
            for (var i = 1; i < cuts.Count; i++)
            {
                var pieces = outline.Pieces(cuts[i] - cuts[i - 1]);
                var step = (cuts[i] - cuts[i - 1]) / pieces;
                for (var piece = 0; piece < pieces; piece++)
                    if (outline.Part(cuts[i - 1] + step * piece, cuts[i - 1] + step * (piece + 1)) is [var a, var b, var c, var d])
                        figure.AddBezier(a, b, c, d, !outline.IsStraight);
            }
        }

        return figure;
    }
}
