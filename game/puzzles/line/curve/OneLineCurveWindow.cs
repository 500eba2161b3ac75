/*
 * Runs one stage of Curves on the shared model, with a controller for start, undo and reset and a
 * play view whose pen takes the touches. Each change of the current start point runs two checks:
 * one warns of a dead end, the other moves the guiding hand. Touches, undo, reset and hints first
 * let any running motion finish through EndMotion, so they act on a settled board. Hints are
 * sought on a separate model and then handed to the shared one to draw.
 */
using Parlour.UI.Common;
using Parlour.UI.OneLineCurve;

namespace Parlour;

/// <summary>The screen of Curves.</summary>
public sealed class OneLineCurveWindow(OneLineCurveLevelData level) : PuzzleWindow
{
    /// <summary>
    /// Mode is counted from one here: mode value 0 with num 5 gives "1_5", the form looked up in
    /// the guide levels.
    /// </summary>
    readonly string stage = $"{(int)GameSltInfo.mode + 1}_{GameSltInfo.num}";
    readonly OneLineCurveModel _modelOneLineCurve = OneLineCurveModel.inst;
    readonly OneLineCurveController _controllerOneLineCurve = new(OneLineCurveModel.inst);
    UIOneLineCurveFrame _frmOneLineCurve = null!;
    OneLineCurvePlayView _viewPlay = null!;
    KnownWays<OneLineCurveCurveDrawModel> strokes = null!;
    DeadEndGuide deadEnd = null!;
    UICommonGuideFrame? _frmGuide;
    Sequence? _seqGuide;

    protected override bool HasWork => _modelOneLineCurve.CanUndo();
    /// <summary>What a hint draws stays, and so does all that lies before it.</summary>
    protected override bool CanUndo => HasWork && !IsTelling;
    protected override bool HasLesson => OneLineCurveDefine.LST_GUIDE_LEVEL.Contains(stage);
    /// <summary>
    /// True while a hint still has passes to draw: with tipStep 3 and tipDrawCount 1 it holds, and
    /// undo is barred until the count reaches 3.
    /// </summary>
    protected override bool IsTelling => _modelOneLineCurve.tipDrawCount < _modelOneLineCurve.tipStep;

    protected override void OnInit()
    {
        base.OnInit();
        // The level must be set before Init, and the solution is read only after it.
        _modelOneLineCurve.levelData = level;
        _modelOneLineCurve.Init();
        strokes = KnowWays(_modelOneLineCurve.Solution);
        _frmOneLineCurve = (UIOneLineCurveFrame)ContentPane!;
        _frmOneLineCurve.imgBg.face.LipColor = "@curves";
        _frmOneLineCurve.txtGuideTip.Text = OneLineCurveDefine.GetGuideTip(stage);
        _viewPlay = new(_modelOneLineCurve, _frmOneLineCurve.grpPlayHolder);
        _viewPlay.Completed += Complete;

        UseTools(_frmOneLineCurve.frmBottom);
        deadEnd = new(PrefsDef.SHOW_ONE_LINE_CURVE_ERROR_GUIDE, _frmOneLineCurve.frmGuide2, _frmOneLineCurve.tResetGuide,
            _frmOneLineCurve.tTipGuide);
        var board = _frmOneLineCurve.imgBg;
        board.Opaque = true;
        board.TouchBegin.Add(touch =>
        {
            // If finishing the motion solves the stage, the touch is dropped and no new stroke
            // begins.
            if (EndMotion())
                return;
            touch.CaptureTouch();
            _viewPlay.Pen.OnTouchBegin(UIPosToWorldPos(touch.Pointer));
        });
        // The keyboard takes back passes while the finger draws.
        board.TouchMove.Add(touch =>
        {
            if (!EndMotion())
                _viewPlay.Pen.OnTouchMove(UIPosToWorldPos(touch.Pointer));
        });
        board.TouchEnd.Add(_viewPlay.Pen.OnTouchEnd);

        _modelOneLineCurve.AddListener(OneLineCurveEvent.CURR_START_POINT_CHANGE, CheckFailGuide);
        _modelOneLineCurve.AddListener(OneLineCurveEvent.CURR_START_POINT_CHANGE, CheckOperationGuide);
        _controllerOneLineCurve.GameStartHandle();
        // Called once by hand so that the first guide does not depend on an event; the argument is
        // not read.
        CheckOperationGuide(null);
    }

    protected override void OnDispose()
    {
        // The model is a shared instance that outlives this window, so listeners left on it would
        // still call into a disposed screen.
        _modelOneLineCurve.ClearAllEventListener();
        _seqGuide?.Kill();
        base.OnDispose();
    }

    protected override void Undo()
    {
        // What was taken back before may still draw itself back.
        EndMotion();
        _controllerOneLineCurve.GameUndoHandle();
        AddRouletteTryCount();
        deadEnd.Hide();
    }

    protected override void Reset()
    {
        if (EndMotion())
            return;
        _controllerOneLineCurve.GameResetHandle();
        AddRouletteTryCount();
        deadEnd.Learn();
    }

    protected override void FindTip()
    {
        var known = _modelOneLineCurve.Solution;
        // The drawn passes are fetched inside the callback, after motion has ended, so the search
        // goes on from the settled list.
        FindWayOn(strokes, () =>
        {
            // What is taken back draws itself back first.
            EndMotion();
            return _modelOneLineCurve.lstDrawModel;
        }, (drawn, cancel) => new OneLineCurveSearch(level).Solve(drawn, known, cancel), ShowTip);
    }

    void ShowTip(WayOn<OneLineCurveCurveDrawModel> way)
    {
        // The pattern fails when TellWay gives null, and then neither the warning nor the board
        // changes.
        if (TellWay(way.Steps, way.Done, OneLineCurveDefine.ONCE_TIP_STEP) is not var (_, to))
            return;
        deadEnd.Learn();
        _modelOneLineCurve.Tip(way.Steps, to);
    }

    /// <summary>Before a press counts, what draws itself comes to its end. True when that has solved the stage.</summary>
    bool EndMotion()
    {
        _viewPlay.Finish();
        return IsSolved;
    }

    Vector2d UIPosToWorldPos(SKPoint uiPos) => Vector2d.FromStage(_frmOneLineCurve.grpPlayHolder.GlobalToLocal(uiPos));

    void CheckFailGuide(object? param)
    {
        var point = _modelOneLineCurve.currStartPoint;
        // A negative point skips the check. Otherwise the warning needs an unfinished figure and
        // no drawable curve at the point.
        if (point >= 0 && !_modelOneLineCurve.CheckComplete() && _modelOneLineCurve.GetLinkedCanDrawCurveList(point).Count == 0)
            deadEnd.Show();
    }

    /// <summary>
    /// In the first stage a hand draws the next pass, again and again. Whoever has found another way needs no hand.
    /// </summary>
    void CheckOperationGuide(object? param)
    {
        if (!HasLesson)
            return;
        // The old sequence is stopped first, even when no next pass exists; otherwise it would go
        // on moving the same hand.
        _seqGuide?.Kill();
        _seqGuide = null;
        var next = _modelOneLineCurve.NextOfSolution;
        _frmGuide?.Visible = next != null;
        if (next is not { } tip)
            return;

        // The hand is created at the first need and reused afterwards.
        var hand = _frmGuide ??= _frmOneLineCurve.AddChild(UICommonGuideFrame.CreateInstance());
        const int steps = 20;
        // The hand is a child of the frame, while curve positions are relative to the play holder,
        // so the holder's place is added.
        var corner = new SKPoint(_frmOneLineCurve.grpPlayHolder.X - 10, _frmOneLineCurve.grpPlayHolder.Y - 8);
        // Samples 21 points from t = 0 to 1. A reversed pass runs backwards: at i = 5, t is 0.25
        // and the curve is read at 0.75.
        _seqGuide = hand.Trace([.. Enumerable.Range(0, steps + 1).Select(i => (double)i / steps)
            .Select(t => _modelOneLineCurve.GetPosition(tip.curveIndex, tip.isReverse ? 1 - t : t).ToStage() + corner)], 0.5f / steps);
    }
}
