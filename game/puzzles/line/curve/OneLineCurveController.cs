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
}
