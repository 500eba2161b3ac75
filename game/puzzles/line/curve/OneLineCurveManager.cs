/*
 * Reads a stage's level from JSON, accepts it only if its stored solution is a connected stroke
 * over existing curves, and turns an accepted level into a film of that stroke. Fault runs inside
 * the read, so FilmOf can index lstCurve by a pass's curveIndex without checking it again.
 */
namespace Parlour;

/// <summary>Leads into the stages of Curves.</summary>
public sealed class OneLineCurveManager : PuzzleEntry<OneLineCurveLevelData>
{
    /// <summary>The resource path of a stage.</summary>
    public static string Path(GameMode mode, int stage) => $"bundle/OneLineCurve/{(int)mode + 1}_{stage}";

    /// <summary>The level of a stage; null when there is none or it can't be played.</summary>
    public static OneLineCurveLevelData? Load(GameMode mode, int stage) => Resources.Read(Path(mode, stage), text =>
    {
        var level = Json.Read<OneLineCurveLevelData>(text);
        return Fault(level) is { } fault ? throw new FormatException(fault) : level;
    });

    protected override OneLineCurveLevelData? Load(GameName game, GameMode mode, int stage) => Load(mode, stage);

    protected override WindowId WindowOf(OneLineCurveLevelData level) => WindowId.ONE_LINE_CURVE;

    protected override Film FilmOf(GameName game, OneLineCurveLevelData level)
    {
        var film = new Film();
        foreach (var curve in level.lstCurve)
            film.Lay(Way(curve, false), 9, "@edge");
        // Curves that meet share an end, so Distinct keeps a junction from being marked once per
        // curve.
        foreach (var end in level.lstCurve.SelectMany(curve => new[] { curve.point1, curve.point2 }).Distinct())
            film.Mark(end.ToStage(), 42, "@curves.lacquer").Mark(end.ToStage(), 24, "@board");
        foreach (var pass in level.lstTip)
            film.Then(Way(level.lstCurve[pass.curveIndex], pass.isReverse), 22, "@curves.lacquer");
        return film;

        // A reverse pass runs from 1 to 0, so its path begins at point2 and the film draws it in
        // the solution's direction.
        static SKPath Way(OneLineCurveCurveData curve, bool isReverse) =>
            OneLineCurvePlayView.Line(CurveFigure.Shape(curve), isReverse ? 1 : 0, isReverse ? 0 : 1);
    }

    /// <summary>What makes a level unplayable, or null.</summary>
    public static string? Fault(OneLineCurveLevelData level)
    {
        if (level.lstCurve.Count == 0 || level.lstTip.Count == 0)
            return "it has no curves or no solution";
        // With equal ends, the model would take each start there as forward and never offer the
        // reverse pass.
        if (level.lstCurve.Exists(c => c.point1 == c.point2))
            return "a curve ends where it begins";
        // Stays null until the first pass, which may therefore begin at any point.
        Vector2d? end = null;

        foreach (var tip in level.lstTip)
        {
            if (tip.curveIndex < 0 || tip.curveIndex >= level.lstCurve.Count)
                return "the solution names a curve that isn't there";
            var curve = level.lstCurve[tip.curveIndex];
            if (curve.isOneWay && tip.isReverse)
                return "the solution goes against an arrow";
            var (from, to) = tip.isReverse ? (curve.point2, curve.point1) : (curve.point1, curve.point2);
            // After a pass from A to B, a curve with ends B and C must run forward; reversed, it
            // would start at C and be refused.
            if (end != null && end != from)
                return "the solution jumps";
            end = to;
        }

        return null;
    }
}
