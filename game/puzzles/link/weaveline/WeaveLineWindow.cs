/*
 * Ties the shared model of Weave to its frame for one stage. Undo, reset and tips go through the
 * controller, and the model's events come back to the handlers here, which renew the dead-end
 * guide and the veils of the guided steps. OnInit hands the stage to the model before the frames
 * are set up from it, and OnDispose takes the listeners off again.
 */
using Parlour.UI.WeaveLine;

namespace Parlour;

/// <summary>The screen of Weave.</summary>
public sealed class WeaveLineWindow(WeaveLineLevelData level) : PuzzleWindow
{
    readonly WeaveLineModel _modelWeaveLine = WeaveLineModel.inst;
    readonly WeaveLineController _controllerWeaveLine = new(WeaveLineModel.inst);
    UIWeaveLineFrame _frmWeaveLine = null!;
    DeadEndGuide deadEnd = null!;
    KnownWays<WeaveLineMove> ways = null!;

    IEnumerable<WeaveLineMove> Made => _modelWeaveLine.Moves.Select(WeaveLineMove.Of);

    protected override bool HasWork => _modelWeaveLine.HasLooseMoves;
    protected override bool HasLesson => _modelWeaveLine.IsGuideLevel;
    protected override bool HasTip => _modelWeaveLine.CanAddTipStep();

    protected override void OnInit()
    {
        base.OnInit();
        ways = KnowWays(level.lstTips.ConvertAll(WeaveLineMove.Of));
        _modelWeaveLine.levelData = level;
        _modelWeaveLine.Init(WeaveLineDefine.IsGuided(GameSltInfo.mode, GameSltInfo.num));
        _frmWeaveLine = (UIWeaveLineFrame)ContentPane!;
        _frmWeaveLine.task.SelectedPage = level.levelMode == WeaveLineLevelMode.COPY ? "mirror" : "bend";
        _frmWeaveLine.frmGoal.Init(_modelWeaveLine);
        _frmWeaveLine.frmPlay.Init(_modelWeaveLine, _controllerWeaveLine, _frmWeaveLine.frmHand.hand);

        UseTools(_frmWeaveLine.frmBottom);
        deadEnd = new(PrefsDef.SHOW_WEAVE_LINE_ERROR_GUIDE, _frmWeaveLine.frmGuide2, _frmWeaveLine.tResetGuide, _frmWeaveLine.tTipGuide);
        _modelWeaveLine.AddListener(WeaveLineEvent.ADD_LINE, OnAddLine);
        _modelWeaveLine.AddListener(WeaveLineEvent.UNDO, OnUndo);
        _modelWeaveLine.AddListener(WeaveLineEvent.RESET, _ => RefreshGuideMask());
        _modelWeaveLine.AddListener(WeaveLineEvent.COMPLETE, _ => Complete());
        // The listeners only answer later changes, so the veil of the first step has to be put up
        // here.
        RefreshGuideMask();
        GamePlayMonitor.GameStart();
    }

    protected override void OnDispose()
    {
        // The model is a shared instance, so listeners left on it would go on calling into a
        // closed window.
        _modelWeaveLine.ClearAllEventListener();
        base.OnDispose();
    }

    protected override void Undo() => _controllerWeaveLine.GameUndoHandle();

    protected override void Reset()
    {
        _controllerWeaveLine.GameResetHandle();
        deadEnd.Learn();
    }

    protected override void FindTip()
    {
        var known = _modelWeaveLine.Solution;
        // Solve plays on a model of its own, so the search leaves the board alone. It returns the
        // whole way from the start: with three moves made, of which one follows the known
        // solution, it tries to keep three, then two, and else returns the known solution.
        FindWayOn(ways, () => Made, (made, cancel) =>
            WeaveLineSolver.Solve(level, Array.ConvertAll(made, move => move.ToArray()), known, cancel).ConvertAll(WeaveLineMove.Of),
            ShowTip);
    }

    void ShowTip(WayOn<WeaveLineMove> way)
    {
        if (TellWay(way.Steps, way.Done, WeaveLineDefine.ONCE_TIP_STEP) is not { To: var step })
            return;
        deadEnd.Learn();
        _controllerWeaveLine.GameTipHandle([.. way.Steps.Select(move => move.ToArray())], step);
    }

    void OnAddLine(object? param)
    {
        SoundTool.inst.PlaySoundEffect("Sound/OneLine/1line_connect1");
        if (_modelWeaveLine.IsErrorPoint(((WeaveLineOperationModel)param!).addPoint))
            deadEnd.Show();
        RefreshGuideMask();
    }

    /// <summary>Whoever has taken back the wrong corner needs no way out any more.</summary>
    void OnUndo(object? param)
    {
        // One undo may leave another wrong corner behind, so all remaining moves are checked.
        if (!_modelWeaveLine.lstOperationModel.Exists(move => _modelWeaveLine.IsErrorPoint(move.addPoint)))
            deadEnd.Hide();
        RefreshGuideMask();
    }

    void RefreshGuideMask()
    {
        var veils = _frmWeaveLine.frmGuideMask;
        veils.Hide();
        // With three masks, steps 0 to 2 get veils, while -1 and 3 leave them hidden. Only the
        // masks are counted, so lstTips must have a move for each.
        if (_modelWeaveLine.GuideStep is var step && (step < 0 || step >= level.lstGuideMask.Count))
            return;
        var tip = level.lstTips[step];
        var play = _frmWeaveLine.frmPlay;
        // Points are placed within the play frame, but the veils need them in the window's frame.
        SKPoint At(int point) => _frmWeaveLine.GlobalToLocal(play.LocalToGlobal(play.At(point)));
        veils.Show(level.lstGuideMask[step], (At(tip[0]), At(tip[1])), At(tip[2]),
            SKRect.Create(_frmWeaveLine.frmGoal.X, _frmWeaveLine.frmGoal.Y, _frmWeaveLine.frmGoal.Width, _frmWeaveLine.frmGoal.Height));
    }
}
