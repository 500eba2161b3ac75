namespace Parlour;

/// <summary>What the player's hands and buttons do to a stage of Weave.</summary>
public sealed class WeaveLineController(WeaveLineModel model)
{
    public void SelectLine(int lineIndex) => model.selectLineIndex = lineIndex;

    public void CancelSelectLine() => model.selectLineIndex = -1;

    public void SetWaitFixedPoint(int pointIndex) => model.waitFixedPointIndex = pointIndex;

    public void AddLine(int lineGroup, int lineIndex, int addPoint)
    {
        model.AddLine(lineGroup, lineIndex, addPoint);
        if (model.CheckComplete())
            model.IsComplete = true;
    }

    /// <summary>A drag that led nowhere is another try for the prize wheel.</summary>
    public static void AddLineFail() => RouletteModel.inst.tryCount++;

    public void GameUndoHandle()
    {
        GamePlayMonitor.UndoOnce();
        model.UndoOnce(true);
    }

    public void GameResetHandle()
    {
        GamePlayMonitor.ResetOnce();
        model.RandomColorList();
        model.Reset(true);
        RouletteModel.inst.tryCount++;
    }

    public void GameTipHandle(List<int[]> solution, int step)
    {
        model.RandomColorList();
        model.TipOnce(solution, step);
    }
}
