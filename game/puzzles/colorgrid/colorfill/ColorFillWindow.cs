using Parlour.ColorGrid;
using Parlour.UI.ColorFill;

namespace Parlour;

/// <summary>The screen of Color Fill.</summary>
public sealed class ColorFillWindow(LevelData level)
    : ColorGridWindow(ColorFillModel.inst, level, "Sound/colorfill", ColorFillDefine.ColorFillSize, 0.8f)
{
    /// So long nobody touches anything before the game points at what is left to do.
    const float Idle = 3;

    readonly ColorFillModel _colorFillModel = ColorFillModel.inst;
    /// The colour that the hand draws.
    ColorType? guideColor;
    Transition? guide;
    double _lastBlinkTime = App.Time.RealNow;

    UIColorFillPlayFrame Play => ((UIColorFillFrame)ContentPane!).frmPlay;

    protected override void OnInit()
    {
        base.OnInit();
        var level = _colorFillModel.levelData;
        Play.task.SelectedPage = level.lstLimitNumList is { Count: > 0 } ? "numbers" : level.lstArrowList is { Count: > 0 } ? "arrows"
            : level.lstLocks is { Count: > 0 } ? "locks" : "counters";
        Message.AddListener(MsgType.MENU_CLOSE, OnMenuClose);
    }

    protected override void FindTip()
    {
        if (ShowTipAgain())
        {
            CancelTip();
            return;
        }
        var (level, own, hinted) = (_colorFillModel.levelData, _colorFillModel.lstColorPointTip, _colorFillModel.Hinted.ToArray());
        if (!_colorFillModel.FollowsSolution)
            SearchTip(() => _colorFillModel.lstColorPoint.SelectMany(snake => snake.Value.Select(cell => (snake.Key, cell.idx))),
                (drawn, cancel) => new ColorFillSearch(level, cancel).Solve(drawn, hinted) ?? own, ShowTip, null);
        else if (TipFound())
            ShowTip(own);
    }

    /// <summary>Where nothing is missing but what hints have drawn before, that comes back for nothing.</summary>
    bool ShowTipAgain()
    {
        EndMotions();
        if (IsSolved || !_colorFillModel.FollowsSolution || _colorFillModel.HasNews)
            return false;
        ShowTip(_colorFillModel.lstColorPointTip);
        return true;
    }

    /// <summary>Shows one colour more than the hint before.</summary>
    void ShowTip(Dictionary<ColorType, List<PointStruct>> solution)
    {
        StopChanges();
        _colorFillModel.Solution = solution;
        var before = _colorFillModel.lstGridPoint.ConvertAll(cell => cell.colorType);
        var drawn = _colorFillModel.lstTipOrder.SelectMany(color => _colorFillModel.lstColorPoint[color].AsEnumerable().Reverse().Index())
            .OrderBy(cell => cell.Index).Select(cell => cell.Item).ToList();
        List<PointStruct> grown = [];

        // A colour that the player had drawn already is no help, nor one that was paid for before, so the next one comes too.
        var isNew = false;
        for (var most = _colorFillModel.lstTipOrder.Count; !(isNew && grown.Count > 0) && most > 0; most--)
        {
            isNew |= _colorFillModel.SetTipGrid();
            grown = [.. _colorFillModel.lstColorPoint.Values.SelectMany(snake => snake).Where(cell => cell.colorType != before[cell.idx])];
        }

        LetGo(drawn.Where(cell => cell.colorType == ColorType.NONE));
        DrawAllGridColor();
        // What is new grows along its snake.
        foreach (var (place, point) in grown.Index())
        {
            var cell = (UIColorGridRender)Cell(point);
            cell.piece.Alpha = 0;
            cell.tGrow.Play(1, place * Math.Min(0.03f, 0.5f / grown.Count));
        }

        CheckComplete();
        CheckGuide();
    }

    protected override void RenderColorGrid(int index, Component cell) => cell.Visible = !_colorFillModel.IsHole(index);

    protected override void DrawAllGridColor()
    {
        foreach (var point in _colorFillModel.lstGridPoint)
            if (!_colorFillModel.IsHole(point.idx) && !IsLeaving(point))
                ((UIColorGridRender)Cell(point)).Show(_colorFillModel, point);
    }

    protected override void Touched() => _lastBlinkTime = App.Time.RealNow;

    protected override void CheckComplete()
    {
        base.CheckComplete();
        if (IsSolved)
            _colorFillModel.lstTipOrder.ForEach(StartBlink);
    }

    /// <summary>A hand shows the first colour of the guide that isn't done. Whoever has found another way needs no hand.</summary>
    protected override void CheckGuide()
    {
        var step = _colorFillModel.FollowsSolution
            ? _colorFillModel.levelData.lstGuide?.Find(s => !_colorFillModel.IsColorComplete(s.guideColor)) : null;
        if (step?.guideColor == guideColor)
            return;
        guideColor = step?.guideColor;
        guide?.Stop();
        Play.hand.Visible = false;
        guide = step == null ? null : Play.GetTransition(step.guideTranslation);
        guide?.Play(-1);
    }

    /// <summary>Back from a rest, the player sees the end of the next snake to finish light up.</summary>
    void OnMenuClose(object? param)
    {
        if (IsSolved || App.Time.RealNow - _lastBlinkTime < Idle)
            return;
        StartBlink(_colorFillModel.lstTipOrder.Find(color => !_colorFillModel.IsColorComplete(color)));
        Touched();
    }

    void StartBlink(ColorType color) => ((UIColorGridRender)Cell(_colorFillModel.lstColorPoint[color][^1])).tBlink.Play();
}
