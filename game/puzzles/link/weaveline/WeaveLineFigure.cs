using Parlour.UI.WeaveLine;

namespace Parlour;

/// <summary>What a point of the grid is at the moment.</summary>
enum WeaveLinePointState { NONE, SELECT_LINE_END_POINT, FIXED_POINT, WAIT_FIXED_POINT, MOVING_POINT, GOAL }

/// <summary>
/// One line group on the board: its lines, their corners, and the two halves of a line that is being bent. The mirrored copy gets
/// the same places as its original and turns them round itself.
/// </summary>
sealed class WeaveLineFigure
{
    /// So much of a line's way is covered by the points at its ends.
    const float LINE_HEIGHT_ADJUST = 30;
    /// Stage units in a second, for a bend that wasn't allowed.
    const float SnapBackSpeed = 3000;

    readonly WeaveLineModel model;
    readonly int group;
    readonly UIWeaveLinePlayFrame frame;
    readonly Component lineLayer = new(), pointLayer = new();
    readonly List<UIWeaveLineLine> _lstShowUILine = [];
    readonly Dictionary<int, UIWeaveLinePoint> _lstShowUIPoint = [];
    readonly UIWeaveLineLine _movingLine1, _movingLine2;
    readonly UIWeaveLinePoint _movingPoint;
    readonly Random random = new();
    Tween? snapBack;

    public WeaveLineFigure(UIWeaveLinePlayFrame frame, WeaveLineModel model, int group)
    {
        (this.frame, this.model, this.group) = (frame, model, group);
        frame.AddChild(lineLayer);
        (_movingLine1, _movingLine2) = (AddMovingLine(), AddMovingLine());
        frame.AddChild(pointLayer);
        _movingPoint = frame.AddChild(UIWeaveLinePoint.CreateInstance());
        ShowMoving(false);

        UIWeaveLineLine AddMovingLine()
        {
            var line = frame.AddChild(UIWeaveLineLine.CreateInstance());
            line.ctrlState.SelectedPage = "held";
            return line;
        }
    }

    bool IsActive => group == model.activeLineGroup;
    int ColorPage => model.lstColor[group] * 2 + (IsActive ? 0 : 1);

    /// <summary>
    /// Shows the group's lines as they are now: the held one as a trace below its two halves, and the one that a hint wants bent as if it
    /// were held already.
    /// </summary>
    public void Refresh()
    {
        var lines = model.lstShowLine[group].ConvertAll(model.GetLine);
        while (_lstShowUILine.Count < lines.Count)
            _lstShowUILine.Add(lineLayer.AddChild(UIWeaveLineLine.CreateInstance()));
        foreach (var point in _lstShowUIPoint.Values)
            point.Visible = false;
        var tip = IsActive ? model.TipLineIndex : -1;

        for (var i = 0; i < _lstShowUILine.Count; i++)
        {
            _lstShowUILine[i].Visible = i < lines.Count;
            if (i >= lines.Count)
                continue;
            var isHeld = i == model.selectLineIndex;
            _lstShowUILine[i].ctrlState.SelectedPage = isHeld ? "gone" : i == tip ? "held" : "rest";
            _lstShowUILine[i].SortingOrder = i == tip ? 1 : 0;
            _lstShowUILine[i].ctrlColor.SelectedIndex = ColorPage;
            _lstShowUILine[i].Stretch(frame.At(lines[i].point1), frame.At(lines[i].point2), LINE_HEIGHT_ADJUST);
            ShowPoint(lines[i].point1, isHeld || i == tip);
            ShowPoint(lines[i].point2, isHeld || i == tip);
        }
    }

    /// <summary>Bends the line at a place of its list to where the finger is, or to the point that it has caught.</summary>
    public void Bend(int lineIndex, SKPoint to, bool isCaught)
    {
        snapBack?.Kill();
        ShowMoving(true);
        Stretch(lineIndex, Own(to));
        _movingPoint.ctrlState.SelectedIndex = (int)(isCaught ? WeaveLinePointState.WAIT_FIXED_POINT : WeaveLinePointState.MOVING_POINT);
    }

    /// <summary>The bend stays, or is given up: its halves go.</summary>
    public void StopBending()
    {
        snapBack?.Kill();
        ShowMoving(false);
    }

    /// <summary>The line springs back to where it was.</summary>
    public void SnapBack(int lineIndex)
    {
        var line = _lstShowUILine[lineIndex];
        var (from, to) = (new SKPoint(_movingPoint.X, _movingPoint.Y), new SKPoint(line.X, line.Y));
        snapBack = Tween.Run(t => Stretch(lineIndex, from + new SKPoint((to.X - from.X) * t, (to.Y - from.Y) * t)),
            SKPoint.Distance(from, to) / SnapBackSpeed).By(Eases.QuadIn).OnComplete(() => ShowMoving(false)).For(_movingPoint);
    }

    /// <summary>The points swell, and after a while every line grows anew from one of its ends.</summary>
    public void Regrow(float delay)
    {
        foreach (var point in _lstShowUIPoint.Values)
            point.tReset.Play();
        foreach (var line in _lstShowUILine)
        {
            line.imgLine.PivotY = random.Next(2);
            line.imgLine.ScaleY = 0;
            line.tReset.Play(1, delay);
        }
    }

    /// <summary>A quick hand doesn't wait until the lines have grown.</summary>
    public void EndRegrowing()
    {
        foreach (var line in _lstShowUILine)
            line.tReset.Stop();
    }

    public void ShowGoal()
    {
        foreach (var point in _lstShowUIPoint.Values)
            point.ctrlState.SelectedIndex = (int)WeaveLinePointState.GOAL;
    }

    /// <summary>The copy lies upside down.</summary>
    SKPoint Own(SKPoint at) => group == WeaveLineDefine.COPY_GROUP_INDEX ? new(at.X, frame.Height - at.Y) : at;

    void ShowPoint(int index, bool isHeld)
    {
        if (!_lstShowUIPoint.TryGetValue(index, out var point))
        {
            point = _lstShowUIPoint[index] = pointLayer.AddChild(UIWeaveLinePoint.CreateInstance());
            point.MoveTo(frame.At(index).X, frame.At(index).Y);
        }

        // Of the lines that meet here the held one decides.
        var wasHeld = point is { Visible: true, ctrlState.SelectedIndex: (int)WeaveLinePointState.SELECT_LINE_END_POINT };
        point.Visible = true;
        point.ctrlColor.SelectedIndex = ColorPage;
        point.ctrlState.SelectedIndex =
            (int)(isHeld || wasHeld ? WeaveLinePointState.SELECT_LINE_END_POINT : WeaveLinePointState.FIXED_POINT);
    }

    void ShowMoving(bool isShown)
    {
        _movingPoint.Visible = _movingLine1.Visible = _movingLine2.Visible = isShown;
        _movingPoint.Alpha = _movingLine1.Alpha = _movingLine2.Alpha = IsActive ? 1 : 0.55f;
    }

    void Stretch(int lineIndex, SKPoint to)
    {
        var line = model.GetLine(model.lstShowLine[group][lineIndex]);
        _movingPoint.MoveTo(to.X, to.Y);
        _movingLine1.Stretch(frame.At(line.point1), to, LINE_HEIGHT_ADJUST);
        _movingLine2.Stretch(frame.At(line.point2), to, LINE_HEIGHT_ADJUST);
    }
}
