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

    protected override bool HasLesson => _colorFillModel.levelData.lstGuide is { Count: > 0 };
    protected override bool IsTelling => Play.ListGrid.Children.Cast<UIColorGridRender>().Any(cell => cell.tGrow.Playing);

    UIColorFillPlayFrame Play => ((UIColorFillFrame)ContentPane!).frmPlay;

    protected override void OnInit()
    {
        base.OnInit();
        var level = _colorFillModel.levelData;
        Play.task.SelectedPage = (level.level, level.stage) switch
        {
            // Whoever buys a late mode first meets there what earlier ones have told.
            (3 or 4, 21) => "locks",
            (4, 11) => "arrows",
            (5, 1) => "all",
            _ => level.lstLimitNumList is { Count: > 0 } ? "numbers" : level.lstArrowList is { Count: > 0 } ? "arrows"
                : level.lstLocks is { Count: > 0 } ? "locks" : "counters",
        };
        Message.AddListener(MsgType.MENU_CLOSE, OnMenuClose, this);
    }

    protected override void FindTip()
    {
        EndMotions();
        var (level, own, told) = (_colorFillModel.levelData, _colorFillModel.lstColorPointTip, Told<WayStep<int>>());
        // Once hints have left the level's own solution, another may hold more of what they have told.
        if (_colorFillModel.FollowsSolution && told.IsSubsetOf(own.Values.SelectMany(ColorFillModel.Ways)))
            ShowTip(own);
        else
            SearchTip(() =>
            {
                EndMotions();
                return _colorFillModel.Filled;
            }, (drawn, cancel) => new ColorFillSearch(level, cancel).Solve(drawn, told) ?? own, ShowTip);
    }

    /// <summary>Shows what hints have told before and is gone, or else one colour more.</summary>
    void ShowTip(Dictionary<ColorType, List<PointStruct>> solution)
    {
        // It is paid for before anything changes.
        var hinted = new ColorFillModel();
        hinted.SetLevelData(_colorFillModel.levelData);
        hinted.Fill(_colorFillModel.Filled);
        hinted.Solution = solution;
        var drawn = hinted.SetTipGrid(Told<WayStep<int>>());
        // What bars the solution has gone, and the rest is right.
        if (!TipFound(drawn, hinted.lstColorPoint.Values.SelectMany(ColorFillModel.Ways)))
            return;

        StopChanges();
        var before = _colorFillModel.lstGridPoint.ConvertAll(cell => cell.colorType);
        var shown = _colorFillModel.lstTipOrder.SelectMany(color => _colorFillModel.lstColorPoint[color].AsEnumerable().Reverse().Index())
            .OrderBy(cell => cell.Index).Select(cell => cell.Item).ToList();
        _colorFillModel.Solution = solution;
        _colorFillModel.Fill(hinted.Filled);
        var grown = _colorFillModel.lstColorPoint.Values.SelectMany(snake => snake).Where(cell => cell.colorType != before[cell.idx])
            .ToList();

        LetGo(shown.Where(cell => cell.colorType == ColorType.NONE));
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
