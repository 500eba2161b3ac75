using Parlour.UI.Common;
using Parlour.UI.FillOneLine;

namespace Parlour;

/// <summary>The screen of Fill One Line: the line follows the finger from cell to cell.</summary>
public sealed class FillOneLineWindow : PuzzleWindow
{
    /// Further from every next cell than this a finger means none of them.
    const float Reach = 280;

    readonly FillOneLineModel _fillOneLineModel = FillOneLineModel.inst;
    readonly Random random = new();
    UIFillOneLineFrame _frmFillOneLine = null!;
    UICommonGuideFrame? _frmGuide;
    Sequence? _seqGuide;
    /// The end of the line that is being drawn.
    PointStruct? _selectGridPoint;
    bool isTouching, _isUndidInCurrTouch;

    UIFillOneLinePlayFrame Play => _frmFillOneLine.frmPlay;
    LevelData Level => _fillOneLineModel.levelData;

    protected override void OnInit()
    {
        base.OnInit();
        _frmFillOneLine = (UIFillOneLineFrame)ContentPane!;
        _fillOneLineModel.SetStartPoint();
        InitColorList();
        UseTools(_frmFillOneLine.bottomAreaFrame);
        Play.TouchBegin.Add(OnTouchBegin);
        Play.TouchMove.Add(_ => Follow());
        Play.TouchEnd.Add(OnTouchEnd);
        GamePlayMonitor.GameStart();
        CheckGuide();
        BlockInput(0.8f);
    }

    protected override void OnDispose()
    {
        _seqGuide?.Kill();
        base.OnDispose();
    }

    protected override void Update()
    {
        base.Update();
        // A finger at rest still has to be caught up with, one cell at a time.
        if (isTouching && _frmFillOneLine is { IsDisposed: false })
            Follow();
    }

    /// <summary>False while the hinted line stands complete: then there is nothing to show.</summary>
    protected override bool ShowTip()
    {
        if (_fillOneLineModel.StartTip(out var at, out var end) is not { } solution)
            return false;
        App.Tweens.Kill(this);
        Play.Touchable = false;
        var cell = _fillOneLineModel.lstColorPoint[_fillOneLineModel.lstTipOrder[0]][0];
        for (var i = 1; i <= at; i++)
            cell = _fillOneLineModel.Append(cell, solution[i].idx);
        DrawAllGridColor();
        var next = at + 1;
        void Reveal()
        {
            if (next <= end)
            {
                cell = _fillOneLineModel.Append(cell, solution[next++].idx);
                DrawAllGridColor();
                SoundTool.inst.PlaySoundEffect("Sound/FillOneLine/move");
                return;
            }
            TimeManager.Remove(Reveal, true);
            _selectGridPoint = null;
            Play.Touchable = true;
            CheckGuide();
            CheckComplete();
        }
        TimeManager.Add(0.01f, Reveal, 0, this);
        return true;
    }

    protected override void Reset()
    {
        TimeManager.Remove(this);
        App.Tweens.Kill(this);
        _fillOneLineModel.SetStartPoint();
        _selectGridPoint = null;
        GamePlayMonitor.ResetOnce();
        DrawAllGridColor();
        foreach (var cell in Play.ListGrid.Children.Cast<UIFillOneLineGrid>())
            cell.chongzhi.Play(() => cell.tFadeIn.Play(1, random.NextSingle() * 0.5f));
        BlockInput(1);
        CheckGuide();
        AddRouletteTryCount();
    }

    void InitColorList()
    {
        var (width, height) = (Level.maxCol * FillOneLineDefine.ColorFillSize, Level.maxRow * FillOneLineDefine.ColorFillSize);
        var list = Play.ListGrid;
        list.Resize(width, height);
        list.ColumnCount = Level.maxCol;
        list.ItemRenderer = RenderColorGrid;
        list.ItemCount = Level.maxCol * Level.maxRow;
        var scale = Math.Min(1, Math.Min(560 / width, 700 / height));
        list.SetScale(scale);
        list.MoveTo((Play.Width - width) / 2, 443 - height / 2);
        // The board lies round its cells, whatever their number.
        Play.board.Resize(width * scale + 68, height * scale + 68);
        Play.board.MoveTo((Play.Width - Play.board.Width) / 2, 443 - Play.board.Height / 2);
        DrawAllGridColor();
    }

    void RenderColorGrid(int index, Component item)
    {
        var cell = (UIFillOneLineGrid)item;
        cell.frmBg.ctrlCanFill.SelectedIndex = _fillOneLineModel.IsHole(index) ? 0 : 1;
        var color = (Level.level - 1) % cell.frmShape.frmOntology.ctrlColor.PageCount;
        cell.frmBg.ctrlColor.SelectedIndex = cell.frmShape.frmOntology.ctrlColor.SelectedIndex = cell.frmShape.frmShadow.ctrlColor.SelectedIndex = color;
        cell.Alpha = 0;
        cell.tFadeIn.Play(1, random.NextSingle() * 0.5f);
    }

    void DrawAllGridColor()
    {
        foreach (var point in _fillOneLineModel.lstGridPoint)
        {
            var cell = (UIFillOneLineGrid)Play.ListGrid.GetChildAt(point.idx);
            var isFilled = point.colorType != ColorType.NONE && !_fillOneLineModel.IsHole(point.idx);
            cell.frmShape.Visible = isFilled;
            cell.frmBg.ctrlFilled.SelectedIndex = isFilled ? 1 : 0;
            if (!isFilled)
                continue;
            point.shapeType = FillOneLineModel.GetShapeType(point, _fillOneLineModel.lstColorPoint[point.colorType]);
            foreach (var layer in new Component[] { cell.frmShape.frmOntology, cell.frmShape.frmShadow })
            {
                layer.GetController("ctrlShapeType")!.SelectedIndex = (int)point.shapeType;
                if (GridLine.Rotation(point) is { } angle)
                    layer.Rotation = angle;
            }
        }
        var left = _fillOneLineModel.lstTipOrder.Sum(_fillOneLineModel.GetColorRemainLength);
        Play.txtLeft.Text = left > 0 ? $"{left} left" : "";
    }

    void OnTouchBegin(EventContext touch)
    {
        (isTouching, _isUndidInCurrTouch) = (true, false);
        touch.CaptureTouch();
        var at = Play.ListGrid.GlobalToLocal(touch.Pointer);
        var (col, row) = ((int)MathF.Floor(at.X / FillOneLineDefine.ColorFillSize), (int)MathF.Floor(at.Y / FillOneLineDefine.ColorFillSize));
        if (col < 0 || row < 0 || col >= Level.maxCol || row >= Level.maxRow)
            return;
        var point = _fillOneLineModel.lstGridPoint[row * Level.maxCol + col];
        if (point.colorType == ColorType.NONE || _fillOneLineModel.IsHole(point.idx))
            return;
        CutBack(point);
        foreach (var cell in _fillOneLineModel.lstColorPoint[point.colorType])
            ((UIFillOneLineGrid)Play.ListGrid.GetChildAt(cell.idx)).zhengdong.Play();
    }

    void OnTouchEnd()
    {
        isTouching = false;
        _selectGridPoint = null;
    }

    /// <summary>Moves the line's end towards every place that the finger has passed, then towards where it is now.</summary>
    void Follow()
    {
        foreach (var place in App.Input.Trail)
            OnGridTouchOver(place);
        while (OnGridTouchOver(App.Input.Pointer))
        {
        }
    }

    /// <summary>One step towards the finger. False when there is none to take.</summary>
    bool OnGridTouchOver(SKPoint pointer)
    {
        if (!Play.Touchable || IsSolved || _selectGridPoint is not { } end)
            return false;
        var at = Play.ListGrid.GlobalToLocal(pointer);
        if (Nearest(end, at) is not { } target)
            return false;
        if (target.colorType != ColorType.NONE)
        {
            if (target != end.lastPoint)
                return false;
            CutBack(target);
            if (!_isUndidInCurrTouch)
                AddRouletteTryCount();
            _isUndidInCurrTouch = true;
            return false;
        }
        if (!_fillOneLineModel.CanFill(end, target.idx) || _fillOneLineModel.Extend(end, target, at.X - Middle(end.col), at.Y - Middle(end.row)) is not { } added)
            return false;
        _selectGridPoint = added;
        DrawAllGridColor();
        SoundTool.inst.PlaySoundEffect("Sound/FillOneLine/move");
        CheckGuide();
        CheckComplete();
        return true;
    }

    static float Middle(int index) => (index + 0.5f) * FillOneLineDefine.ColorFillSize;

    /// <summary>The cell next to the end, or the end itself, that the finger is nearest to.</summary>
    PointStruct? Nearest(PointStruct end, SKPoint at)
    {
        var (nearest, best) = ((PointStruct?)null, Reach * Reach);
        foreach (var cell in _fillOneLineModel.lstGridPoint)
        {
            if (Math.Abs(cell.row - end.row) > 1 || Math.Abs(cell.col - end.col) > 1 || _fillOneLineModel.IsHole(cell.idx))
                continue;
            var distance = SKPoint.DistanceSquared(at, new(Middle(cell.col), Middle(cell.row)));
            if (distance <= best)
                (nearest, best) = (cell, distance);
        }
        return nearest;
    }

    /// <summary>Takes the line back to a cell, from its end inwards.</summary>
    void CutBack(PointStruct point)
    {
        var snake = _fillOneLineModel.lstColorPoint[point.colorType];
        var (last, keep) = (snake.Count - 1, snake.IndexOf(point));
        _selectGridPoint = snake[^1];
        var reached = last;
        void To(int position)
        {
            if (position >= reached)
                return;
            for (var i = Math.Min(reached, snake.Count - 1); i > position; i--)
                ((UIFillOneLineGrid)Play.ListGrid.GetChildAt(snake[i].idx)).tFadeIn.Play();
            reached = position;
            _selectGridPoint = snake[position];
            if (_fillOneLineModel.CutTo(snake[position]))
                SoundTool.inst.PlaySoundEffect("Sound/FillOneLine/clear");
            DrawAllGridColor();
        }
        if (keep == last)
            return;
        Play.Touchable = false;
        Tween.To(() => last, To, keep, (last - keep) * 0.03f).By(Eases.Linear).For(this).OnComplete(() =>
        {
            Play.Touchable = !IsSolved;
            if (!isTouching)
                _selectGridPoint = null;
        });
    }

    void CheckComplete()
    {
        if (IsSolved || !_fillOneLineModel.IsCompleteLevel())
            return;
        var list = Play.ListGrid;
        var scale = list.ScaleX;
        Tween.To(() => list.ScaleX, list.SetScale, scale * 1.05f, 0.3f).For(list)
            .OnComplete(() => Tween.To(() => list.ScaleX, list.SetScale, scale, 0.3f).For(list));
        _seqGuide?.Kill();
        Complete();
    }

    void BlockInput(float seconds)
    {
        Play.Touchable = false;
        TimeManager.Add(seconds, () => Play.Touchable = !IsSolved, 1, this);
    }

    /// <summary>In the first stage a hand traces the whole line, and begins again after every move.</summary>
    void CheckGuide()
    {
        if (!FillOneLineDefine.GUIDE_LEVEL_LIST.Contains($"{(int)GameSltInfo.name}_{Level.level}_{Level.stage}"))
            return;
        _seqGuide?.Kill();
        var hand = _frmGuide ??= Play.AddChild(UICommonGuideFrame.CreateInstance());
        var way = _fillOneLineModel.lstColorPointTip[ColorType.BLACK].ConvertAll(cell =>
        {
            var at = Play.GlobalToLocal(Play.ListGrid.LocalToGlobal(new SKPoint(Middle(cell.col), Middle(cell.row))));
            return new SKPoint(at.X - 10, at.Y - 6);
        });
        hand.MoveTo(way[0].X, way[0].Y);
        _seqGuide = Tween.Sequence().Call(() =>
        {
            hand.MoveTo(way[0].X, way[0].Y);
            hand.tClick.Play();
        }).Pause(0.5f);
        for (var i = 1; i < way.Count; i++)
        {
            var (from, to) = (way[i - 1], way[i]);
            _seqGuide.Append(Tween.Run(t => hand.MoveTo(from.X + (to.X - from.X) * t, from.Y + (to.Y - from.Y) * t), 0.15f).By(Eases.Linear));
        }
        _seqGuide.Pause(0.5f).Call(() => hand.tClick1.Play()).Pause(0.5f).Loop(-1).For(hand);
    }
}
