namespace Parlour;

/// <summary>Leads into the stages of Curves.</summary>
public sealed class OneLineCurveManager : IGameEntry
{
    /// <summary>The resource path of a stage.</summary>
    public static string Path(GameMode mode, int stage) => $"bundle/OneLineCurve/{(int)mode + 1}_{stage}";

    /// <summary>The level of a stage; null when there is none or it can't be played.</summary>
    public static OneLineCurveLevelData? Load(GameMode mode, int stage) => Resources.Read(Path(mode, stage), text =>
    {
        var level = Json.Read<OneLineCurveLevelData>(text);
        return Fault(level) is { } fault ? throw new FormatException(fault) : level;
    });

    public bool CanEnter(GameName game, GameMode mode, int stage) => Load(mode, stage) != null;

    public void Enter()
    {
        var model = OneLineCurveModel.inst;
        model.Dispose();
        model.levelData = Load(GameSltInfo.mode, GameSltInfo.num)!;
        model.Init(OneLineCurveDefine.LST_GUIDE_LEVEL.Contains($"{(int)GameSltInfo.mode + 1}_{GameSltInfo.num}"));
        WindowManager.Close(WindowId.ONE_LINE_CURVE);
        WindowManager.Open(WindowId.ONE_LINE_CURVE);
        Message.Send(MsgType.ENTER_GAME);
    }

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
