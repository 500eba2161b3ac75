/*
 * Plays one stage of Plumber: the shared PlumberModel is filled with the stage's level and answer,
 * and the play frame draws what it holds. Clicks and hints turn pipes through PlumberTool, after
 * which the water runs again. When a run leaves the model solved, ACCESS_ALL_ANSWER comes back
 * here and completes the puzzle.
 */
using Parlour.UI.Plumber;

namespace Parlour;

/// <summary>The screen of Plumber.</summary>
public sealed class PlumberWindow(PlumberStage stage) : PuzzleWindow
{
    /// <summary>
    /// Held from construction on, so OnDispose clears the listeners of the model that OnInit
    /// filled, whatever inst yields by then.
    /// </summary>
    readonly PlumberModel _plumberModel = PlumberModel.inst;
    UIPlumberWindow _plumberWindow = null!;

    protected override bool HasWork => _plumberModel.board.normalPipe.Exists(pipe => pipe.TurnTo(pipe.defaultRotation) != 0);
    protected override bool ResetTakesHints => true;
    /// <summary>
    /// _plumberWindow is null until OnInit has set it, so this can be asked only after that.
    /// </summary>
    protected override bool HasLesson => _plumberWindow.playFrame.HasLesson;

    protected override void OnInit()
    {
        base.OnInit();
        PlumberTool.inst.Init();
        // Level and answer must be in the model before InitInfo: the cells read their pipes from
        // it, and the lesson's hand compares them with the answer.
        _plumberModel.InitMap(stage.Level, PlumberSolver.Inst);
        _plumberModel.InitAnswer(stage.Answer);
        _plumberWindow = (UIPlumberWindow)ContentPane!;
        _plumberWindow.playFrame.InitInfo();

        UseTools(_plumberWindow.bottomAreaFrame);
        Message.AddListener(MsgType.ROTATE_ONE_CIRCLE, OnRotateOneCircle, this);
        _plumberModel.AddListener(PlumberEvent.ACCESS_ALL_ANSWER, OnAccessAllAnswer);
        RefreshColorTip();
        GamePlayMonitor.GameStart();
    }

    protected override void OnDispose()
    {
        _plumberModel.ClearAllEventListener();
        base.OnDispose();
    }

    protected override void FindTip()
    {
        var told = Told<PlumberAnswerNodeData>();
        SearchTip(() => _plumberModel.board.normalPipe.Select(pipe => pipe.rotation),
            (rotations, cancel) => PlumberSearch.FindNearest(stage.Level, rotations, told, cancel) ?? stage.Answer.pathList, answer =>
            {
                var tip = PlumberTool.inst.FindTip(answer, told.Contains);
                if (!TipFound(tip, PlumberTool.inst.FindRight(answer, tip)))
                    return;
                // From here on IsUnsolved measures the cells against the answer that was found,
                // which need not be the stage's own.
                _plumberModel.answerPathList = answer;
                // What an earlier one has turned would look as if this one had.
                Darken();
                // Items are made in the order of cell numbers, so the positions that Turn returns
                // index this list directly.
                var cells = _plumberWindow.playFrame.Cells;
                PlumberTool.inst.Turn(tip).ForEach(cell => cells[cell].LightUp());
            });
    }

    protected override void Reset()
    {
        PlumberTool.inst.ResetPipeRotation();
        Darken();
        GamePlayMonitor.ResetOnce();
        AddRouletteTryCount();
    }

    void Darken() => _plumberWindow.playFrame.Cells.ForEach(cell => cell.Darken());

    /// <summary>A pipe that is back where it began was a try in vain.</summary>
    void OnRotateOneCircle(object? param) => AddRouletteTryCount();

    /// <summary>Where a basin wants mixed water, the rules for that stand above the board.</summary>
    void RefreshColorTip() => _plumberWindow.groupColorTip.Visible = _plumberModel.board.pipes.Values
        .Any(cell => cell[0].pipeType == PipeType.END && PlumberSolver.IsBlendColor(cell[0].pipeColor));

    void OnAccessAllAnswer(object? param)
    {
        // Each run over a solved board sends the event again, so one that comes after the puzzle
        // is solved is passed over.
        if (IsSolved)
            return;
        TimeManager.Add(0.75f, () =>
        {
            Darken();
            _plumberWindow.playFrame.Cells.ForEach(cell => cell.RotateAllPipe());
        }, 1, this);
        Complete();
    }
}
