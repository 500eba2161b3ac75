using Parlour.UI.Escape;

namespace Parlour;

/// <summary>The screen of Escape. Hints come from a search that runs beside it, and then lead the player step by step.</summary>
public sealed class EscapeWindow(EscapeModel model) : PuzzleWindow
{
    const int Edge = EscapeDef.BLOCK_EDGE;
    /// Bars follow the finger, so the game asks for more frames while they are there.
    const int FrameRate = 60;
    const float ResetTime = 0.2f;

    readonly Dictionary<int, UIEscaper> _dicEscaper = [];
    readonly Queue<SolveStep> _lstSolveStep = [];
    /// They only teach, so the player needn't follow them.
    bool isLesson;
    UIEscapeFrame _uiPanel = null!;
    UIEscaper? _curEscapeGuider;
    int[] target = [];
    Sequence? _guideSequence;
    Routine? search;
    int _lastDragEscaperIndex = EscapeCell.NONE, _curEscaperDragCnt;

    protected override bool HasLesson { get; } = (GameSltInfo.mode, GameSltInfo.num) == (GameMode.EASY, 1);
    UIEscapePlayFrame Board => _uiPanel.frmPlay;

    protected override bool HasWork => model.HasMoved;
    protected override bool HasTip => _lstSolveStep.Count == 0 && search?.IsRunning != true && !model.CanEscape;

    /// <summary>The first hint has told everything. Whoever follows it still reads what he has left.</summary>
    protected override bool ComesBack => _lstSolveStep.Count == 0;

    /// <summary>The next step, or with the way free the red bar's pull: whoever has had a hint sees that, however he came there.</summary>
    SolveStep? Shown => _lstSolveStep.TryPeek(out var step) ? step
        : model.CanEscape && (isLesson || IsTold(model.map.mapOut) || Hints.Free > 0) ? model.LastPull : null;

    protected override void OnInit()
    {
        base.OnInit();
        _uiPanel = (UIEscapeFrame)ContentPane!;
        InitView();
        UseTools(_uiPanel.frmButtons);
        GamePlayMonitor.GameStart();
        ShowLesson();
    }

    protected override void OnShown()
    {
        base.OnShown();
        App.FrameRate = FrameRate;
    }

    /// <summary>A hint bars all other bars. Whoever comes back is free of it, and has it again for nothing.</summary>
    protected override void OnLeave()
    {
        App.FrameRate = GlobalData.FRAME_RATE;
        if (IsTipOnTheWay)
        {
            search?.Stop();
            EndTip();
        }
        if (!isLesson && _lstSolveStep.Count > 0)
        {
            _lstSolveStep.Clear();
            CheckNextSolveStep();
        }
    }

    protected override void FindTip()
    {
        // The keyboard reaches the button while the finger holds a bar: the hint goes on from where that is.
        if (_dicEscaper.Values.FirstOrDefault(view => view.IsDragged) is { } held)
        {
            held.StopDrag();
            OnEscaperDragEnd(held);
        }

        if (!HasTip)
        {
            EndTip();
            return;
        }
        _uiPanel.frmSolving.Visible = !HasLesson;
        DoSolver(steps =>
        {
            // Each hint leads all the way to the exit, so the first tells everything.
            if (TipFound([model.map.mapOut]))
                ShowSteps(steps, forLesson: false);
        });
    }

    protected override void Reset()
    {
        search?.Stop();
        _lstSolveStep.Clear();
        EndTip();
        _uiPanel.tReset.Play();
        if (model.Reset())
            GamePlayMonitor.ResetOnce();
        foreach (var view in _dicEscaper.Values)
        {
            var before = view.ShownArea;
            view.StopDrag();
            view.ReFitPosFromIndex();
            view.GlideFrom(before, ResetTime);
        }
        CheckNextSolveStep();
        ShowLesson();
        AddRouletteTryCount();
    }

    void ShowLesson()
    {
        if (HasLesson)
            DoSolver(steps => ShowSteps(steps, forLesson: true));
    }

    void InitView()
    {
        var map = model.map;
        Board.imgBG.Address = $"pictures/puzzles/escape#rim-{map.width}";
        Board.imgBG.Resize(map.width * Edge + 52, map.height * Edge + 62);
        Board.Resize(map.width * Edge, map.height * Edge);
        Board.MoveTo((_uiPanel.Width - Board.Width) / 2, 548 - Board.Height / 2);
        ShowDoor();

        foreach (var bar in model.GetEscapers())
        {
            var view = _dicEscaper[bar.index] = Board.room.AddChild(UIEscaper.CreateInstance());
            view.Init(model, bar);
            view.DragStart.Add(HideGuider);
            view.DragMove.Add(() => OnEscaperDragMove(view));
            view.DragEnd.Add(() => OnEscaperDragEnd(view));
            // The window may have moved or grown since the last touch.
            view.TouchBegin.Add(view.UpdateDragBounds);
        }
    }

    /// <summary>Breaks the rim where the red bar gets out.</summary>
    void ShowDoor()
    {
        var (x, y, width, height) = model.map.Exit switch
        {
            EscapeDirection.Left => (-26, -18, 48, 136),
            EscapeDirection.Right => (78, -18, 48, 136),
            EscapeDirection.Up => (-18, -26, 136, 48),
            _ => (-18, 78, 136, 57),
        };
        var corner = CornerOf(model.map.mapOut);
        Board.imgDoor.Address = $"pictures/puzzles/escape#exit-{(int)model.map.Exit}";
        Board.imgDoor.Resize(width, height);
        Board.imgDoor.MoveTo(corner.X + x, corner.Y + y);
    }

    /// <summary>With its way free, the red bar leaves as soon as it is pulled towards the exit.</summary>
    void OnEscaperDragMove(UIEscaper view)
    {
        if (IsSolved || !view.escaper.escape || !model.CanEscape)
            return;
        var (start, (columns, rows)) = (CornerOf(view.escaper.curBlockIdxs[0]), EscapeTool.Way(model.map.Exit));
        // A bar that a wall or a neighbour holds back lies on its place but for a rounding error.
        if ((view.X - start.X) * columns + (view.Y - start.Y) * rows > 0.5f)
            DoComplete(view);
    }

    void OnEscaperDragEnd(UIEscaper view)
    {
        SoundTool.inst.PlaySoundEffect("Sound/Escape/move_end");
        var before = model.Position;
        view.ReFitIndexFromPos();

        // Whoever takes the same bar again and again has a hard time.
        if (view.escaper.index == _lastDragEscaperIndex && ++_curEscaperDragCnt >= 2)
            AddRouletteTryCount();
        else if (view.escaper.index != _lastDragEscaperIndex)
            (_lastDragEscaperIndex, _curEscaperDragCnt) = (view.escaper.index, 1);
        if (isLesson && model.Position != before)
            CheckOwnWay(view.escaper);
        CheckCurSolveStep();
    }

    void DoComplete(UIEscaper view)
    {
        view.StopDrag();
        view.IsKept = true;
        _lstSolveStep.Clear();
        ClearEscapeGuider();
        Complete();
        SoundTool.inst.PlaySoundEffect("Sound/Escape/escape");

        var (exit, (columns, rows)) = (CornerOf(model.map.mapOut), EscapeTool.Way(model.map.Exit));
        var end = new SKPoint(exit.X + columns * view.Width, exit.Y + rows * view.Height);
        var seconds = SKPoint.Distance(new(view.X, view.Y), end) / Edge * EscapeDef.FINISH_MOVE_PER_DURATION;
        Tween.To(() => new SKPoint(view.X, view.Y), at => view.MoveTo(at.X, at.Y), end, seconds).For(view);
        Tween.To(() => view.Alpha, alpha => view.Alpha = alpha, 0, 0.3f).After(seconds).For(view);
    }

    /// <summary>Searches from the position as it is. No bar can be moved until there is an answer.</summary>
    void DoSolver(Action<List<SolveStep>> found)
    {
        Board.Touchable = false;
        var (map, position, begun) = (model.map, model.Position, App.Time.RealNow);
        search = Background.Run(this, cancel => EscapeSolver.TrySolve(map, position, cancel), steps =>
        {
            Log.Info($"Looked for a way out for {App.Time.RealNow - begun:0.00} s");
            if (steps != null)
                found(steps);
            else
                Game.ShowConfirmWindow(GameText.ESCAPE_1, null);
            EndTip();
        }, EndTip);
    }

    /// <summary>Gives the board back. What wasn't found isn't paid for.</summary>
    void EndTip()
    {
        CancelTip();
        _uiPanel.frmSolving.Visible = false;
        Board.Touchable = !IsSolved;
    }

    void ShowSteps(IEnumerable<SolveStep> steps, bool forLesson)
    {
        isLesson = forLesson;
        foreach (var step in steps)
            _lstSolveStep.Enqueue(step);
        CheckNextSolveStep();
    }

    /// <summary>
    /// A shadow shows where the next step leads. After a hint only its bar can be moved. A lesson leaves all free, and so does the last
    /// pull.
    /// </summary>
    void CheckNextSolveStep()
    {
        ClearEscapeGuider();
        var isGuided = _lstSolveStep.TryPeek(out var next);
        foreach (var (index, view) in _dicEscaper)
            view.IsDraggable = !isGuided || isLesson || index == next.escaperIndex;
        _uiPanel.frmButtons.btnReset.Enabled = !isGuided;

        if (Shown is { } step)
        {
            var bar = model.GetEscaper(step.escaperIndex);
            target = [.. bar.curBlockIdxs.Select(cell => cell + step.moveStepCnt * EscapeTool.Step(step.direction, model.map.width))];
            _curEscapeGuider = UIEscaper.CreateInstance();
            Board.room.AddChildAt(_curEscapeGuider, 0);
            _curEscapeGuider.InitShadow(model, bar, target[0]);
            RefreshGuider(step);
        }
    }

    /// <summary>A bar has settled: the step is done, or the arrow begins where the bar lies now.</summary>
    void CheckCurSolveStep()
    {
        if (model.CanEscape)
            _lstSolveStep.Clear();
        else if (_lstSolveStep.TryPeek(out var step))
        {
            if (model.GetEscaper(step.escaperIndex).curBlockIdxs[0] != target[0])
            {
                RefreshGuider(step);
                return;
            }
            _lstSolveStep.Dequeue();
        }
        CheckNextSolveStep();
    }

    /// <summary>Whoever goes another way than the one shown needs no hand, unless it is free by that.</summary>
    void CheckOwnWay(Escaper moved)
    {
        if (model.CanEscape || _lstSolveStep.TryPeek(out var step) && moved.index == step.escaperIndex)
            return;
        isLesson = false;
        _lstSolveStep.Clear();
    }

    /// <summary>Lets an arrow, or in the first stage a hand, run from the bar to its place, again and again.</summary>
    void RefreshGuider(SolveStep step)
    {
        HideGuider();
        var arrow = Board.comArrow;
        var bar = model.GetEscaper(step.escaperIndex).curBlockIdxs;
        var isForward = target[0] > bar[0];
        var isPast = isForward != step.direction is EscapeDirection.Right or EscapeDirection.Down;

        // From the bar's far end, so that there is way enough to see. The hand goes to the end, the arrow stops within the place.
        var nearer = HasLesson || bar.Length == 1 ? 0 : 1;
        var (from, to) = isForward ? (CornerOf(bar[0]), CornerOf(target[^(1 + nearer)])) : (CornerOf(bar[^1]), CornerOf(target[nearer]));
        arrow.ctrlType.SelectedIndex = HasLesson ? 1 : 0;
        arrow.ctrlDirection.SelectedIndex = (int)(isPast ? EscapeTool.GetMutexDirection(step.direction) : step.direction);
        (arrow.Visible, arrow.Alpha) = (true, 0);

        var seconds = SKPoint.Distance(from, to) / Edge * EscapeDef.GUIDE_MOVE_PER_DURATION;
        _guideSequence = Tween.Sequence().Pause(0.2f).Call(() => arrow.MoveTo(from.X, from.Y))
            .Append(Tween.To(() => new SKPoint(arrow.X, arrow.Y), at => arrow.MoveTo(at.X, at.Y), to, seconds).By(Eases.Linear))
            .Join(Tween.Run(alpha => arrow.Alpha = alpha, 0.15f).By(Eases.Linear))
            // The program rests with it: mostly in sight, so that whoever looks up soon sees it.
            .Pause(1.2f).Append(Tween.To(() => arrow.Alpha, alpha => arrow.Alpha = alpha, 0, 0.5f).By(Eases.Linear)).Pause(0.8f)
            .Loop(-1).For(arrow);
    }

    SKPoint CornerOf(int cell) => new(model.map.Cells.Column(cell) * Edge, model.map.Cells.Row(cell) * Edge);

    void HideGuider()
    {
        _guideSequence?.Kill();
        Board.comArrow.Visible = false;
    }

    void ClearEscapeGuider()
    {
        HideGuider();
        _curEscapeGuider?.Dispose();
        _curEscapeGuider = null;
    }
}
