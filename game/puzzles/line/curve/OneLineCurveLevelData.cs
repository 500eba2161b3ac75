namespace Parlour;

/// <summary>A stage: its curves, and the stroke that solves it. Lengths are units of 100 on the stage; y points up.</summary>
public sealed class OneLineCurveLevelData
{
    public List<OneLineCurveCurveData> lstCurve = [];
    /// <summary>The solution, one entry a pass; each begins where the last one ends.</summary>
    public List<OneLineCurveTipData> lstTip = [];

    /// <summary>Its points in the order in which the curves name them.</summary>
    public LineFigure ToFigure()
    {
        var points = lstCurve.SelectMany(c => new[] { c.point1, c.point2 }).Distinct().ToList();
        return new(points.Count, lstCurve.ConvertAll(c =>
            new LineFigure.Line(points.IndexOf(c.point1), points.IndexOf(c.point2), c.isDoubleLink ? 2 : 1, c.isOneWay)));
    }
}

public sealed record OneLineCurveCurveData
{
    public bool isBezier;
    public Vector2d point1, point2, controlPoint1, controlPoint2;
    /// <summary>May be drawn from <see cref="point1"/> to <see cref="point2"/> only.</summary>
    public bool isOneWay;
    /// <summary>Must be drawn twice.</summary>
    public bool isDoubleLink;
}

public sealed class OneLineCurveTipData
{
    public int curveIndex;
    public bool isReverse;
}
