using Parlour.UI.Common;

namespace Parlour.UI.WeaveLine;

/// <summary>
/// The board of Weave. Whoever presses near a line of the active group holds it, and bends it to the point where the finger lifts.
/// </summary>
public partial class UIWeaveLinePlayFrame
{
    const float POINT_DISTANCE = 100;
    /// So near to a point the finger catches it, and so near to a line it takes hold.
    const float ADSORB_RANGE = 50, GrabRange = 34;
    /// After a reset the lines grow from the first time on, and the hint comes back after both.
    const float RESET_TIME1 = 0.25f, RESET_TIME2 = 0.5f;

    readonly List<WeaveLineFigure> figures = [];
    readonly List<UIWeaveLineLineIntersectMark> _lstShowIntersectMark = [];
    readonly Component markLayer = new();
    WeaveLineModel _modelWeaveLine = null!;
    WeaveLineController _weaveLineController = null!;
    UIWeaveLineTipArrow _uiTipArrow = null!;
    UICommonGuideFrame _frmGuide = null!;
    Sequence? _seqGuide;

    public void Init(WeaveLineModel model, WeaveLineController controller, UICommonGuideFrame hand)
    {
        (_modelWeaveLine, _weaveLineController, _frmGuide) = (model, controller, hand);
        InitView();
        TouchBegin.Add(OnLineTouchBegin);
        TouchMove.Add(OnLineTouchMove);
        TouchEnd.Add(OnLineTouchEnd);

        model.AddListener(WeaveLineEvent.ACTIVE_LINE_GROUP_CHANGE, OnFigureChange);
        model.AddListener(WeaveLineEvent.LINE_SELECT_STATE_CHANGE, _ => RefreshAllLine());
        model.AddListener(WeaveLineEvent.ADD_LINE, OnFigureChange);
        model.AddListener(WeaveLineEvent.UNDO, OnUndo);
        model.AddListener(WeaveLineEvent.RESET, OnReset);
        model.AddListener(WeaveLineEvent.TIP, OnReset);
        model.AddListener(WeaveLineEvent.COMPLETE, OnComplete);
    }

    /// <summary>Where a point of the grid lies in the frame.</summary>
    public SKPoint At(int point) => At(new SKPoint(GridSegment.Grid.Column(point), GridSegment.Grid.Row(point)));

    SKPoint At(SKPoint grid) => new(Width / 2 + (grid.X - 2) * POINT_DISTANCE, Height / 2 + (grid.Y - 2) * POINT_DISTANCE);

    protected override void OnDispose()
    {
        TimeManager.Remove(this);
        _seqGuide?.Kill();
        base.OnDispose();
    }

    void InitView()
    {
        for (var point = 0; point < GridSegment.Grid.Count; point++)
        {
            var (view, at) = (AddChild(UIWeaveLinePoint.CreateInstance()), At(point));
            view.MoveTo(at.X, at.Y);
        }

        // The figure that the player bends lies over the other.
        for (var group = _modelWeaveLine.lstShowLine.Count - 1; group >= 0; group--)
            figures.Insert(0, new(this, _modelWeaveLine, group));
        AddChild(markLayer);
        _uiTipArrow = AddChild(UIWeaveLineTipArrow.CreateInstance());
        RefreshAllLine();
        RefreshGuideOrTip();
    }

    void RefreshAllLine() => figures.ForEach(figure => figure.Refresh());

    void OnLineTouchBegin(EventContext touch)
    {
        var at = GlobalToLocal(touch.Pointer);
        if (FindLine(at) is not { } line)
        {
            // Whoever looks for another line sees once more which one the hint means.
            if (_modelWeaveLine.TipLineIndex >= 0)
                EndEffects();
            return;
        }
        touch.CaptureTouch();
        EndEffects();
        _weaveLineController.SelectLine(line);
        if (_modelWeaveLine.IsGuideLevel)
            HideGuideOrTip();
        ShowWay(false);
        Follow(at);
    }

    void OnLineTouchMove(EventContext touch)
    {
        if (_modelWeaveLine.selectLineIndex >= 0)
            Follow(GlobalToLocal(touch.Pointer));
    }

    void OnLineTouchEnd()
    {
        var (line, point) = (_modelWeaveLine.selectLineIndex, _modelWeaveLine.waitFixedPointIndex);
        if (line < 0)
            return;
        LetGo();
        if (point >= 0 && _modelWeaveLine.CanAddLine(_modelWeaveLine.activeLineGroup, line, point, out _))
        {
            figures.ForEach(figure => figure.StopBending());
            _weaveLineController.AddLine(_modelWeaveLine.activeLineGroup, line, point);
            return;
        }
        WeaveLineController.AddLineFail();
        figures.ForEach(figure => figure.SnapBack(line));
        RefreshGuideOrTip();
    }

    /// <summary>
    /// The place of the line that a finger takes hold of: the nearest. While a hint waits it is the hint's, also along the arrow, since no
    /// other may be bent. Null when none is near, or when the nearest belongs to the copy, which only follows.
    /// </summary>
    int? FindLine(SKPoint at)
    {
        if (_modelWeaveLine is { TipLineIndex: >= 0 and var shown, NextTip: { } tip })
        {
            var (from, to) = WayOf(tip);
            return Math.Min(Distance(at, At(tip[0]), At(tip[1])), Distance(at, from, to)) <= GrabRange ? shown : null;
        }

        var (groups, active) = (_modelWeaveLine.lstShowLine, _modelWeaveLine.activeLineGroup);
        var near = (from grp in Enumerable.Range(0, groups.Count)
                    from index in Enumerable.Range(0, groups[grp].Count)
                    let line = _modelWeaveLine.GetLine(groups[grp][index])
                    let distance = (int)Distance(at, At(line.point1), At(line.point2))
                    where distance <= GrabRange
                    orderby distance, grp != active
                    select (Group: grp, Index: index)).Take(1).ToArray();
        return near is [var nearest] && nearest.Group == active ? nearest.Index : null;
    }

    static float Distance(SKPoint at, SKPoint from, SKPoint to)
    {
        var way = to - from;
        var share = Math.Clamp(((at.X - from.X) * way.X + (at.Y - from.Y) * way.Y) / Math.Max(1, way.LengthSquared), 0, 1);
        return SKPoint.Distance(at, new(from.X + way.X * share, from.Y + way.Y * share));
    }

    /// <summary>The held line follows the finger, and clings to a point that is near.</summary>
    void Follow(SKPoint at)
    {
        var point = Enumerable.Range(0, GridSegment.Grid.Count).FirstOrDefault(p => SKPoint.Distance(at, At(p)) <= ADSORB_RANGE, -1);
        _weaveLineController.SetWaitFixedPoint(point);
        figures.ForEach(figure => figure.Bend(_modelWeaveLine.selectLineIndex, point >= 0 ? At(point) : at, point >= 0));
        RefreshLineIntersectMark();
    }

    void LetGo()
    {
        _weaveLineController.SetWaitFixedPoint(-1);
        _weaveLineController.CancelSelectLine();
        RefreshLineIntersectMark();
    }

    /// <summary>Marks every crossing that forbids the bend.</summary>
    void RefreshLineIntersectMark()
    {
        List<SKPoint> crossings = [];
        if (_modelWeaveLine is { selectLineIndex: >= 0 and var line, waitFixedPointIndex: >= 0 and var point })
            _modelWeaveLine.CanAddLine(_modelWeaveLine.activeLineGroup, line, point, out crossings);
        while (_lstShowIntersectMark.Count < crossings.Count)
        {
            _lstShowIntersectMark.Add(markLayer.AddChild(UIWeaveLineLineIntersectMark.CreateInstance()));
            _lstShowIntersectMark[^1].Visible = false;
        }

        foreach (var (i, mark) in _lstShowIntersectMark.Index())
        {
            if (i < crossings.Count && !mark.Visible)
                mark.tShow.Play();
            mark.Visible = i < crossings.Count;
            if (mark.Visible)
                mark.MoveTo(At(crossings[i]).X, At(crossings[i]).Y);
        }
    }

    /// <summary>Brings to their end what still moves from the last touch or button.</summary>
    void EndEffects()
    {
        if (_modelWeaveLine.selectLineIndex >= 0)
            LetGo();
        figures.ForEach(figure => figure.StopBending());
        figures.ForEach(figure => figure.EndRegrowing());
        TimeManager.Remove(this);
        RefreshGuideOrTip();
    }

    /// <summary>Shows the next move of the solution: with the hand where a stage teaches, otherwise with an arrow.</summary>
    void RefreshGuideOrTip()
    {
        HideGuideOrTip();
        if (_modelWeaveLine.NextTip is not { } tip)
            return;

        var (from, to) = WayOf(tip);
        if (_modelWeaveLine.IsGuideLevel)
            RefreshGuideEffect(from, to);
        else
            RefreshTipEffect(from, to);
    }

    /// <summary>From the middle of the line that a move bends to the point where it goes.</summary>
    (SKPoint From, SKPoint To) WayOf(int[] tip)
    {
        var (end1, end2) = (At(tip[0]), At(tip[1]));
        return (new((end1.X + end2.X) / 2, (end1.Y + end2.Y) / 2), At(tip[2]));
    }

    void HideGuideOrTip()
    {
        _seqGuide?.Kill();
        _uiTipArrow.tTip.Stop(false);
        _frmGuide.Visible = _uiTipArrow.Visible = false;
    }

    void RefreshGuideEffect(SKPoint from, SKPoint to)
    {
        const float speed = 500;
        var tip = new SKPoint(-25, -20);
        _frmGuide.Visible = true;
        _seqGuide = _frmGuide.Trace([from + tip, to + tip], SKPoint.Distance(from, to) / speed, rest: 1, press: 1);
    }

    void RefreshTipEffect(SKPoint from, SKPoint to)
    {
        _uiTipArrow.Visible = true;
        _uiTipArrow.MoveTo(from.X, from.Y);
        _uiTipArrow.Height = SKPoint.Distance(from, to);
        ShowWay(_uiTipArrow.Height > 0);
        _uiTipArrow.Rotation = float.RadiansToDegrees(MathF.Atan2(to.Y - from.Y, to.X - from.X)) + 90;
        _uiTipArrow.tTip.Play(-1);
    }

    /// <summary>The ring alone is enough for whoever holds the line, and where that runs over the point already.</summary>
    void ShowWay(bool isShown) => _uiTipArrow.steps.Visible = _uiTipArrow.imgHead.Visible = isShown;

    void OnFigureChange(object? param)
    {
        RefreshAllLine();
        RefreshGuideOrTip();
    }

    void OnUndo(object? param)
    {
        EndEffects();
        RefreshAllLine();
    }

    /// <summary>The lines go and grow again in their new colour. Whoever can't wait presses at once.</summary>
    void OnReset(object? param)
    {
        EndEffects();
        RefreshAllLine();
        figures.ForEach(figure => figure.Regrow(RESET_TIME1));
        HideGuideOrTip();
        TimeManager.Add(RESET_TIME1 + RESET_TIME2, RefreshGuideOrTip, 1, this);
    }

    /// <summary>Light runs through the figure, and only there.</summary>
    void OnComplete(object? param)
    {
        figures.ForEach(figure => figure.ShowGoal());
        frmFinish.gpMask.Color = Color.Clear;
        frmFinish.gpMask.Content = new Silhouette(this);
        frmFinish.Visible = true;
        MoveToFront(frmFinish);
        frmFinish.tliuguang2.Play();
    }

    sealed class Silhouette(UIWeaveLinePlayFrame frame) : IDrawable
    {
        public SKRect Bounds => frame.Area;

        public void Draw(Painter painter)
        {
            var model = frame._modelWeaveLine;
            foreach (var line in model.lstShowLine.SelectMany(group => group).Select(model.GetLine))
            {
                painter.Canvas.DrawLine(frame.At(line.point1), frame.At(line.point2), painter.Line(SKColors.White, 21));
                painter.Canvas.DrawCircle(frame.At(line.point1), 22, painter.Fill(SKColors.White));
                painter.Canvas.DrawCircle(frame.At(line.point2), 22, painter.Fill(SKColors.White));
            }
        }
    }
}
