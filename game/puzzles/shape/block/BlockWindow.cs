using Parlour.UI.Block;
using Parlour.UI.Common;

namespace Parlour;

/// <summary>
/// The screen of Blocks: shapes wait below the board, are carried onto it and settle on the nearest place that has room for them. How
/// cells lie on the screen is left to the subclasses.
/// </summary>
public abstract class BlockWindow(BlockModel model) : PieceWindow
{
    protected readonly BlockModel _modelBlock = model;
    protected UIBlockPlayFrame _frmPlay = null!;
    readonly BlockModelProxy _proxyBlockModel = new(model);
    List<UIBlockShapeFrame> _lstShapeFrame = [];
    UICommonGuideFrame? _frmGuide;
    Sequence? _seqGuide;
    (int Column, int Line)? _targetPos;
    int? lifted;
    int _currGuideIndex = -1;

    protected override bool HasLesson => _proxyBlockModel.IsGuideLevel;
    protected override bool IsTipAway => IsAnyAway<int>(_proxyBlockModel.IsInPlace);

    /// <summary>The side of this board's cells.</summary>
    protected abstract float _gridWidth { get; }

    /// <summary>Shows the board's open cells, and sizes the map area.</summary>
    protected abstract void CreateMap();

    /// <summary>Makes a view of every shape, in the level's order.</summary>
    protected abstract List<UIBlockShapeFrame> CreateAllShape();

    /// <summary>The cell whose corner is nearest to a point of the play area.</summary>
    protected abstract (int Column, int Line) FramePosToGridPos(SKPoint point);

    /// <summary>The upper left corner of a cell in the play area.</summary>
    protected abstract SKPoint GridPosToFramePos(int column, int line);

    protected override void OnInit()
    {
        base.OnInit();
        var frame = (UIBlockFrame)ContentPane!;
        _frmPlay = frame.frmPlay;
        _frmPlay.frmNotPlacedPos.Show(BlockDefine.WaitingArea(_modelBlock.levelData, _gridWidth));
        // It pulses and follows the hand, but looks the same for long.
        _frmPlay.frmShapeShadow.IsKept = true;
        CreateMap();
        _lstShapeFrame = CreateAllShape();
        for (var index = 0; index < _lstShapeFrame.Count; index++)
        {
            SetShapeUnplace(index);
            LetCarry(index, _frmPlay.frmNotPlacedPos);
        }

        UseTools(frame.frmBottom);
        GamePlayMonitor.GameStart();
        CheckGuide();
    }

    /// <summary>Places the first shape that waits. First of all what has been told lies there again.</summary>
    protected override void FindTip()
    {
        DropHeld();
        var (away, comeBack) = TellPieces(Enumerable.Range(0, _lstShapeFrame.Count).OrderBy(IsPlaced), _proxyBlockModel.IsInPlace);
        if (away.Count == 0)
            return;
        var wrong = _proxyBlockModel.FindWrong();
        if (comeBack)
            wrong = Array.FindAll(wrong, index => away.Exists(tip => _proxyBlockModel.IsShapeOverlap(
                index, _modelBlock.dicPlacedShape[index], tip, _modelBlock.levelData.lstShape[tip].tipPos)));
        _modelBlock.lstTipPlacedShape.AddRange(away.Except(_modelBlock.lstTipPlacedShape).ToList());
        TakeBack(wrong, BringBackTips);
        CheckGuide();
    }

    protected override void Reset()
    {
        base.Reset();
        BringBackTips();
        CheckGuide();
    }

    /// <summary>What hints have laid was paid for: it lies there again, wherever the player has carried it since.</summary>
    void BringBackTips()
    {
        var away = _proxyBlockModel.TipsAway;
        // One may lie where another belongs.
        away.ForEach(index => _modelBlock.dicPlacedShape.Remove(index));
        foreach (var index in away)
        {
            _targetPos = PlaceInSolution(index);
            Glide(index, PlaceShape);
        }
    }

    protected override IEnumerable<int> LoosePieces => _modelBlock.dicPlacedShape.Keys.Where(index => !_proxyBlockModel.IsTip(index));

    protected override Element ViewOf(int index) => _lstShapeFrame[index];

    protected override bool IsPlaced(int index) => _modelBlock.dicPlacedShape.ContainsKey(index);

    protected override bool CanSelect(int index) => _modelBlock.selectShapeIndex < 0;

    protected override void SelectShape(int index)
    {
        lifted = _modelBlock.dicPlacedShape.Remove(index, out var position) ? position : null;
        _modelBlock.selectShapeIndex = index;
        var view = _lstShapeFrame[index];
        view.Hold();
        view.ShowTip(false);
        view.Parent!.MoveToFront(view);
    }

    protected override SKPoint? RefreshTargetPos(int index, bool hasMoved)
    {
        var view = _lstShapeFrame[index];
        if (!hasMoved)
            _targetPos = lifted is { } position ? _proxyBlockModel.GetColumnAndLine(position) : null;
        else if (view.Y < _frmPlay.frmNotPlacedPos.Y)
        {
            var (column, line) = FramePosToGridPos(new(view.X, view.Y));
            _targetPos = _proxyBlockModel.GetNearestCanPlacePos(column, line, index);
        }
        else
            _targetPos = null;
        // The place that the hand means stays in sight while its shape is on the way there.
        ShowShapeShadow(index, _targetPos ?? (index == _currGuideIndex ? PlaceInSolution(index) : null));
        return _targetPos is { } target ? GridPosToFramePos(target.Column, target.Line) : null;
    }

    void ShowShapeShadow(int index, (int Column, int Line)? target)
    {
        var shadow = _frmPlay.frmShapeShadow;
        shadow.Visible = target != null;
        if (target is not { } at)
            return;
        shadow.Content = _lstShapeFrame[index].Landing;
        var corner = GridPosToFramePos(at.Column, at.Line);
        shadow.MoveTo(corner.X, corner.Y);
    }

    protected override void ReleaseShape()
    {
        _modelBlock.selectShapeIndex = -1;
        _frmPlay.frmShapeShadow.Visible = false;
    }

    protected override void PlaceShape(int index)
    {
        var (column, line) = _targetPos!.Value;
        _modelBlock.dicPlacedShape[index] = _proxyBlockModel.GetMapIndex(column, line);
        var (view, at) = (_lstShapeFrame[index], GridPosToFramePos(column, line));
        view.Place();
        view.ShowTip(_proxyBlockModel.IsTip(index));
        view.MoveTo(at.X, at.Y);
        SoundTool.inst.PlaySoundEffect(GamePath.SOUND + BlockDefine.SOUND_PLACE_SHAPE);
        if (_proxyBlockModel.IsGameFinish)
            Finish(_frmPlay.frmFinish, _frmPlay.frmShapesLayer, _frmPlay.gpMapArea);
    }

    protected override void SetShapeUnplace(int index)
    {
        _modelBlock.dicPlacedShape.Remove(index);
        var (view, tray) = (_lstShapeFrame[index], _frmPlay.frmNotPlacedPos);
        var middle = tray.MiddleOf(index);
        view.Wait(tray.PieceScale);
        view.ShowTip(false);
        view.MoveTo(middle.X - view.Width / 2, middle.Y - view.Height / 2);
    }

    (int Column, int Line) PlaceInSolution(int index) =>
        _proxyBlockModel.GetColumnAndLine(_modelBlock.levelData.lstShape[index].tipPos);

    int GetUnplaceShapeIndex() =>
        Enumerable.Range(0, _lstShapeFrame.Count).FirstOrDefault(index => !_modelBlock.dicPlacedShape.ContainsKey(index), -1);

    /// <summary>In the guided stage a hand carries the held or the next shape to its place, which pulses, again and again.</summary>
    protected override void CheckGuide()
    {
        if (!HasLesson)
            return;
        _seqGuide?.Kill();
        _currGuideIndex = _modelBlock.selectShapeIndex >= 0 ? _modelBlock.selectShapeIndex : GetUnplaceShapeIndex();
        _frmGuide?.Visible = _currGuideIndex >= 0;
        _frmPlay.frmShapeShadow.Visible = _currGuideIndex >= 0;
        if (_currGuideIndex < 0)
        {
            _frmPlay.tFlashing.Stop();
            return;
        }

        const float speed = 1000;
        var (view, target) = (_lstShapeFrame[_currGuideIndex], PlaceInSolution(_currGuideIndex));
        var middle = new SKPoint(view.Width / 2 - 20, view.Height / 2 - 25);
        var (from, to) = (new SKPoint(view.X, view.Y), GridPosToFramePos(target.Column, target.Line));
        _frmGuide ??= _frmPlay.AddChild(UICommonGuideFrame.CreateInstance());
        _seqGuide = _frmGuide.Trace([from + middle, to + middle], SKPoint.Distance(from, to) / speed);

        ShowShapeShadow(_currGuideIndex, target);
        if (!_frmPlay.tFlashing.Playing)
            _frmPlay.tFlashing.Play(-1);
    }
}
