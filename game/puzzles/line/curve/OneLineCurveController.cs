namespace Parlour;

/// <summary>What the player's buttons do to a stage of Curves.</summary>
public sealed class OneLineCurveController(OneLineCurveModel model)
{
    public void GameStartHandle()
    {
        GamePlayMonitor.GameStart();
        model.RandomMainColor();
    }

    public void GameUndoHandle()
    {
        GamePlayMonitor.UndoOnce();
        model.Undo(true);
    }

    public void GameResetHandle()
    {
        GamePlayMonitor.ResetOnce();
        model.RandomMainColor();
        model.Reset(true);
    }

    /// <summary>How often dead ends have been left by a reset or a hint; it stops at five.</summary>
    public static int ErrorGuideCount => App.Store.Int(PrefsDef.SHOW_ONE_LINE_CURVE_ERROR_GUIDE);

    public static void AddErrorGuideCount()
    {
        if (ErrorGuideCount < OneLineCurveDefine.TIP_GUIDE_COUNT)
            App.Store.Set(PrefsDef.SHOW_ONE_LINE_CURVE_ERROR_GUIDE, ErrorGuideCount + 1);
    }
}
