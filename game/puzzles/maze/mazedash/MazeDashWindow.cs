using Parlour.UI.MazeDash;

namespace Parlour;

/// <summary>The screen of Maze Dash: it turns swipes into moves, shows them cell by cell, and plays hints.</summary>
public sealed class MazeDashWindow(MazeDashModel model) : PuzzleWindow
{
    const float SecondsBetweenTipMoves = 0.1f;
    /// So long one sees what a hint has left, before it goes on from there.
    const float SecondsAfterTakingBack = 0.4f;

    static readonly (Key Key, Direction Swipe, MazeDashDirection Direction)[] Ways =
    [
        (Key.Right, Direction.Right, MazeDashDirection.RIGHT), (Key.Down, Direction.Down, MazeDashDirection.DOWN),
        (Key.Left, Direction.Left, MazeDashDirection.LEFT), (Key.Up, Direction.Up, MazeDashDirection.UP),
    ];

    /// Cells that a snake has moved but not yet shown; -1 for one that stands.
    readonly float[] _lstMoveDistance = [.. model.levelData.lstPlayerData.Select(_ => -1f)];
    UIMazeDashFrame _frmMazeDash = null!;
    DeadEndGuide failGuide = null!;
    MazeDashDirection _currOperation;
    /// The board before the move that is under way, if that changes anything.
    MazeDashState? before;
    /// Items that will be left when all snakes have arrived.
    List<int> itemsAfterMove = [];
    KnownWays<MazeDashDirection> answers = null!;
    /// What a hint has still to move. The first may be on its way.
    readonly Queue<MazeDashDirection> tipMoves = [];
    Transition? _currGuideTransition;

    UIMazeDashPlayFrame Board => _frmMazeDash.frmContent.frmPlay;
    bool AllMoveComplete => Array.TrueForAll(_lstMoveDistance, distance => distance < 0);

    protected override bool HasWork => model.HasMoved;
    protected override bool ResetTakesHints => true;
    protected override bool HasLesson => _currGuideTransition != null;
    protected override bool IsTelling => tipMoves.Count > 0;

    protected override void OnInit()
    {
        base.OnInit();
        answers = KnowWays([.. model.levelData.staAnswer]);
        _frmMazeDash = (UIMazeDashFrame)ContentPane!;
        var (content, effect) = (_frmMazeDash.frmContent, _frmMazeDash.finishEffect1);
        Board.Init(model);
        content.FitBoard();
        effect.Resize(content.board.Width, content.board.Height);
        effect.MoveTo(content.X + content.board.X, content.Y + content.board.Y);

        failGuide = new(PrefsDef.SHOW_MAZE_DASH_FAIL_GUIDE, _frmMazeDash.frmGuide2, _frmMazeDash.tResetGuide, _frmMazeDash.tTipGuide);
        UseTools(_frmMazeDash.frmBottom);
        new Swipe(content) { TurnLength = Swipe.Shortest }.Turned += direction =>
            Swiped(Array.Find(Ways, way => way.Swipe == direction).Direction);
        _frmMazeDash.ruping.Play();
        RefreshLeft();
        RefreshGuide();
        GamePlayMonitor.GameStart();
    }

    /// <summary>Whoever leaves while the solving slide still runs has solved the stage.</summary>
    protected override void OnLeave() => EndMove();

    protected override void Update()
    {
        base.Update();
        if (_frmMazeDash is { IsDisposed: false } && !AllMoveComplete)
            OnGameUpdate(App.Time.Delta);
    }

    protected override void OnKeys()
    {
        base.OnKeys();
        foreach (var key in App.Input.Keys)
            foreach (var way in Ways.Where(way => way.Key == key))
                Swiped(way.Direction);
    }

    /// <summary>A hint plays the next moves that fill the board: from here, or from the last point at which that was possible.</summary>
    protected override void FindTip()
    {
        var (config, level) = (model.configData, model.levelData);
        FindWayOn(answers, () =>
        {
            EndMove();
            return model.Moves;
        }, (moves, cancel) => MazeDashModelTool.FindWayOn(config, level, moves, cancel), PlayTip);
    }

    void PlayTip(WayOn<MazeDashDirection> way)
    {
        if (TellWay(way.Steps, way.Done, model.configData.tipStep) is not { To: var to })
            return;
        failGuide.Learn();
        var isAstray = way.Kept < model.Moves.Count;
        model.TakeBack(way.Kept);
        // They are quick enough to be seen all, also those that were told before.
        foreach (var move in way.Steps.Take(to).Skip(way.Done))
            tipMoves.Enqueue(move);
        RefreshView();
        if (isAstray)
            TimeManager.Add(SecondsAfterTakingBack, TryAutoInput, 1, this);
        else
            TryAutoInput();
        SoundTool.inst.PlaySoundEffect(MazeDashDefine.MAZE_DASH_SOUND + "use_tip");
    }

    protected override void Reset()
    {
        EndMove();
        if (IsSolved)
            return;
        tipMoves.Clear();
        model.Init();
        RefreshView();
        CancelTip();
        _frmMazeDash.chongzhi.Play();
        failGuide.Learn(DeadEndGuide.RESET_GUIDE_COUNT);
        SoundTool.inst.PlaySoundEffect(MazeDashDefine.MAZE_DASH_SOUND + "reset");

        GamePlayMonitor.ResetOnce();
        if (failGuide.Count >= DeadEndGuide.RESET_GUIDE_COUNT)
            AddRouletteTryCount();
    }

    /// <summary>
    /// A swipe ends the move that is under way and then counts. Only a hint isn't disturbed, but needn't wait any longer.
    /// </summary>
    void Swiped(MazeDashDirection direction)
    {
        if (IsTelling)
        {
            TryAutoInput();
            return;
        }
        EndMove();
        if (!IsSolved)
            InputHandle(direction);
    }

    void InputHandle(MazeDashDirection direction)
    {
        _currOperation = direction;
        var players = model.State.lstPlayerModel;
        itemsAfterMove = [.. model.State.lstItem];
        before = model.State.Clone();
        if (!model.AchievePlayerMoveInfo(direction, players, itemsAfterMove))
            before = null;

        // Turns, teleporters and all that vanishes happen on screen when a head gets there, not before.
        players.ForEach(player => player.direction = direction);
        Array.Fill(_lstMoveDistance, 1);
        var isMoving = players.Exists(player => player.lstPlayerBodyTemp.Count > 0);
        SoundTool.inst.PlaySoundEffect(MazeDashDefine.MAZE_DASH_SOUND + (isMoving ? "move" : "move_fail"));
    }

    void OnGameUpdate(float seconds)
    {
        for (var i = 0; i < _lstMoveDistance.Length; i++)
            if (_lstMoveDistance[i] >= 0)
            {
                _lstMoveDistance[i] += model.State.lstPlayerModel[i].speed * seconds;
                while (_lstMoveDistance[i] >= 1)
                    Step(i);
            }
    }

    /// <summary>Brings all snakes where they are going.</summary>
    void EndMove()
    {
        for (var i = 0; i < _lstMoveDistance.Length; i++)
            while (_lstMoveDistance[i] >= 0)
            {
                _lstMoveDistance[i] = 1;
                Step(i);
            }
    }

    /// <summary>A head stands on a cell: the items there and ahead do what they do, and the snake goes on or has arrived.</summary>
    void Step(int index)
    {
        var (state, player) = (model.State, model.State.lstPlayerModel[index]);
        var head = player.lstPlayerBody[^1];
        var use = model.UseItemHandle(player, state.lstItem, head, MazeDashItemTriggerCondition.THROUGH);
        if (use.TransferPos >= 0)
        {
            _lstMoveDistance[index]++;
            state.lstPassedTransfer.Add((head, use.TransferPos));
        }

        var ahead = model.levelData.GetNextPos(player.direction, use.TransferPos >= 0 ? use.TransferPos : head);
        if (ahead >= 0)
            model.UseItemHandle(player, state.lstItem, ahead, MazeDashItemTriggerCondition.COLLISION);
        Board.RefreshItemState(true);

        if (state.Commit(player))
        {
            _lstMoveDistance[index]--;
            Board.ShowHead(index);
            return;
        }
        _lstMoveDistance[index] = -1;
        if (AllMoveComplete)
            OnMoveComplete(index);
    }

    void OnMoveComplete(int lastPlayer)
    {
        model.State.lstItem = itemsAfterMove;
        Board.RefreshItemState(true);
        RefreshLeft();
        Board.Shake(lastPlayer);
        var shakes = new[] { _frmMazeDash.shake_right, _frmMazeDash.shake_down, _frmMazeDash.shake_left, _frmMazeDash.shake_up };
        shakes[(int)model.State.lstPlayerModel[0].direction].Play();

        if (model.IsGameEnd())
        {
            failGuide.Hide();
            _frmMazeDash.tFinish.Play();
            SoundTool.inst.PlaySoundEffect(MazeDashDefine.MAZE_DASH_SOUND + "finish");
            Complete();
        }
        else if (model.IsStuck())
            failGuide.Show();

        tipMoves.TryDequeue(out _);
        // A bump into a wall leads nowhere else.
        if (before != null)
        {
            model.Remember(_currOperation, before);
            RefreshGuide();
        }
        TimeManager.Add(SecondsBetweenTipMoves, TryAutoInput, 1, this);
    }

    void TryAutoInput()
    {
        if (tipMoves.TryPeek(out var next) && AllMoveComplete && !IsSolved)
            InputHandle(next);
    }

    void RefreshView()
    {
        TimeManager.Remove(this);
        failGuide.Hide();
        Board.Refresh();
        RefreshLeft();
        RefreshGuide();
    }

    void RefreshLeft() => _frmMazeDash.txtLeft.Text = GameText.Left(model.State.needFillCount);

    /// <summary>Says what to do and, in the first stages, lets a hand show every move.</summary>
    void RefreshGuide()
    {
        _currGuideTransition?.Stop(false);
        var steps = model.configData.dicGuide.GetValueOrDefault($"{model.levelData.mode}_{model.levelData.level}") ?? [];
        var step = steps.ElementAtOrDefault(Math.Min(model.guideStep, steps.Count - 1));
        _frmMazeDash.ctrlGuide.SelectedIndex = step.guideTextId;

        _frmMazeDash.imgHand.Visible = model.guideStep < steps.Count && step.guideTransitionId >= 0;
        if (!_frmMazeDash.imgHand.Visible)
            return;
        _currGuideTransition = _frmMazeDash.GetTransition($"tGuide{step.guideTransitionId}");
        _currGuideTransition?.Play(-1);
    }
}
