namespace Parlour;

/// <summary>Leads into the stages of Curves.</summary>
public sealed class OneLineCurveManager
{
    /// <summary>What makes a level unplayable, or null.</summary>
    public static string? Fault(OneLineCurveLevelData level)
    {
        if (level.lstCurve.Count == 0 || level.lstTip.Count == 0)
            return "it has no curves or no solution";
        if (level.lstCurve.Exists(c => c.point1 == c.point2))
            return "a curve ends where it begins";
        Vector2d? end = null;
        foreach (var tip in level.lstTip)
        {
            if (tip.curveIndex < 0 || tip.curveIndex >= level.lstCurve.Count)
                return "the solution names a curve that isn't there";
            var curve = level.lstCurve[tip.curveIndex];
            var (from, to) = tip.isReverse ? (curve.point2, curve.point1) : (curve.point1, curve.point2);
            if (end != null && end != from)
                return "the solution jumps";
            end = to;
        }
        return null;
    }
}
