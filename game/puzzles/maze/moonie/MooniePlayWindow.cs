using Parlour.UI.Common;
using Parlour.UI.Moonie;

namespace Parlour;

/// <summary>The screen of Moonie: a figure slides to the next wall and paints its way.</summary>
public sealed class MooniePlayWindow(MoonieStage stage) : PuzzleWindow
{
    const float SecondsACell = 0.02f, Rim = 30;
    /// What a hint shows at a time, with a rest after each slide.
    const int SlidesATip = 5;
    const float TipRest = 0.5f;
    /// Whoever has painted nothing for so long looks for a way that may not be there.
    const int SlidesInVain = 4;
    /// After so many resets, or hints that painted nothing new, the prize wheel counts the stage as a hard one.
    const int _showTurntableNum = 3;

    static readonly Dictionary<Key, Direction> Ways = new()
    {
        [Key.Right] = Direction.Right, [Key.Up] = Direction.Up, [Key.Left] = Direction.Left, [Key.Down] = Direction.Down,
    };

    readonly MoonieModel model = new(stage.Level);
    readonly MoonieWays? ways = MoonieWays.For(stage.Level);
    KnownWays<Direction> answers = null!;
    /// All slides since the stage began.
    readonly List<Direction> made = [];
    readonly Random random = new();
    DeadEndGuide deadEnd = null!;
    UIMooniePlayFrame _frmMooniePlay = null!;
    UIimaPlayer _player = null!;
    MoonieTrail _wraLine = null!;
    Swipe _swipeGesture = null!;
    float _floSize;
    int _intPlyerType;

    /// The cells that the figure still has to enter, and how far it is on its way to the first of them.
    readonly Queue<int> _lisMovePath = [];
    float along;
    Direction direction;
    /// Where the finger was, seen from where it came down, when it last meant a slide.
    SKPoint _vecFinglePos;

    Routine? tipRoutine;
    /// The slides that stay when the board is wiped; null when it isn't about to be.
    Direction[]? kept;
    int _resetNum, _stepNoNum;

    UICommonGuideFrame? _guideFinger;
    int _intGuideSetpNum;

    UIMooniePlayArea Board => _frmMooniePlay.frmPlayArea;

    protected override bool HasWork => made.Count > 0;
    protected override bool ResetTakesHints => true;
    protected override bool HasLesson { get; } = MoonieGuide.IsGuided(GameSltInfo.mode, GameSltInfo.num);
    protected override bool IsTelling => tipRoutine?.IsRunning == true;

    protected override void OnInit()
    {
        base.OnInit();
        answers = KnowWays(stage.Level.FindAnswer()!, ways == null ? null : ways.FindPlace);
        _frmMooniePlay = (UIMooniePlayFrame)ContentPane!;
        CreateMap();
        _intPlyerType = random.Next(MoonieManager.Figures);
        InitPlyer();

        _frmMooniePlay.ctrlTip.SelectedPage = ways?.CanGetLost == true ? "trap" : "all";
        deadEnd = new(PrefsDef.SHOW_MOONIE_ERROR_GUIDE, _frmMooniePlay.frmGuide2, _frmMooniePlay.tResetGuide, _frmMooniePlay.tTipFGuide,
            isNeeded: true);

        UseTools(_frmMooniePlay.frmBottomArea);
        _swipeGesture = new(Board);
        _swipeGesture.Begin.Add(() => _vecFinglePos = default);
        _swipeGesture.Move.Add(OnSwipeGestureMove);
        _frmMooniePlay.tReset.SetHook("small", ResetSmallCallBack);
        _frmMooniePlay.tStartGame.Play();
        CheckFingleGuide();
        GamePlayMonitor.GameStart();
    }

    /// <summary>Whoever leaves while the solving slide still runs has solved the stage.</summary>
    protected override void OnLeave() => EndMotion();

    protected override void Update()
    {
        base.Update();
        if (_frmMooniePlay is not { IsDisposed: false })
            return;
        if (_lisMovePath.Count > 0)
            Move(App.Time.Delta / SecondsACell);
        StepTrail(App.Time.Delta);
    }

    protected override void OnKeys()
    {
        base.OnKeys();
        foreach (var key in App.Input.Keys)
            if (Ways.TryGetValue(key, out var way))
                Swiped(way);
    }

    protected override void Reset()
    {
        tipRoutine?.Stop();
        CancelTip();
        EndMotion();
        if (IsSolved)
            return;
        LeaveDeadEnd();
        _stepNoNum = 0;
        CountTry(ref _resetNum);
        PlayAgainAnim([]);
        CheckFingleGuide();
    }

    /// <summary>A hint slides on from where the figure is.</summary>
    protected override void FindTip() => FindWayOn(answers, () =>
    {
        EndMotion();
        return made;
    }, FindWay, ShowTip);

    /// <summary>
    /// Goes on after the slides that were made, as far as they are right. Only on a board that somebody has drawn, and that is too large to
    /// see through, it may begin anew.
    /// </summary>
    List<Direction>? FindWay(Direction[] slides, CancellationToken cancel) =>
        ways == null ? stage.Level.FindAnswer() : new MoonieSolver(ways).Solve(slides, cancel) ?? stage.Level.FindAnswer();

    void ShowTip(WayOn<Direction> way)
    {
        // Another way may have had the same slides.
        if (Places(way, way.Done, way.Done + SlidesATip).LastOrDefault() is { } last && IsTold(last))
            TellAlso(way.Steps.Take(way.Done + SlidesATip));
        if (TellWay(way.Steps, way.Done, SlidesATip) is not var (from, to))
            return;
        TellAlso(made.Take(way.Kept).Concat(way.Steps.Take(to).Skip(way.Done)));
        Hints.Told.UnionWith(Places(way, from, to));
        ReleaseFingerGuide();
        LeaveDeadEnd();
        var before = way.Steps.Take(from).Skip(way.Done);
        if (way.Kept < made.Count)
            PlayAgainAnim(made.Take(way.Kept).Concat(before));
        else if (way.Done < from)
            SlideAtOnce(before);
        tipRoutine = App.Routines.Start(PlayTip([.. way.Steps.Take(to).Skip(from)]), this);
    }

    /// <summary>Where some slides of a way lead the figure, one after the other: that is what the player sees of them.</summary>
    IEnumerable<WayStep<int>> Places(WayOn<Direction> way, int from, int to) => WayStep.Along(ways?.Places(
        made.Take(way.Kept).Concat(way.Steps.Take(from).Skip(way.Done)), way.Steps.Take(to).Skip(from)) ?? []);

    void CreateMap()
    {
        var (cells, inside) = (model.Cells, new Cells(model.Cells.Columns - 2, model.Cells.Rows - 2));
        _floSize = Math.Min(77, Math.Min(504f / inside.Columns, 586f / inside.Rows));
        Board.board.Resize(inside.Columns * _floSize + Rim * 2, inside.Rows * _floSize + Rim * 2);
        Board.board.Center();

        // The ring of walls is only there to end slides: what is seen of it is the board's rim.
        foreach (var layer in new[] { Board.floor, Board.rocks, Board.paint, Board.frmFinish.gpMask })
            layer.Resize(cells.Columns * _floSize, cells.Rows * _floSize);
        Board.floor.Content = new MazeFloor(cells, model.CanWalk, _floSize, hasLines: false);
        Board.floor.IsKept = true;
        Board.floor.Center();
        Board.rocks.Content = new MoonieRocks(model, _floSize);
        Board.rocks.IsKept = true;
        Board.rocks.MoveTo(Board.floor.X, Board.floor.Y);
        Board.paint.Content = new MooniePaint(model, _floSize, isDark =>
            stage.Colors[_intPlyerType + (isDark ? MoonieManager.Figures : 0)]);
        Board.paint.MoveTo(Board.floor.X, Board.floor.Y);

        // The light of the finish sweeps over the paint alone.
        Board.frmFinish.Resize(Board.floor.Width, Board.floor.Height);
        Board.frmFinish.MoveTo(Board.floor.X, Board.floor.Y);
        (Board.frmFinish.gpMask.Color, Board.frmFinish.gpMask.Content) = (Color.Clear, Board.paint.Content);
    }

    /// <summary>Makes the figure, with its own look, paint and trail.</summary>
    void InitPlyer()
    {
        _wraLine?.Dispose();
        _player ??= UIimaPlayer.CreateInstance();
        _player.imageType.SelectedIndex = _intPlyerType;
        _player.SetScale(_floSize / _player.Width);
        _wraLine = Resources.Make<MoonieTrail>($"Prefabs/Moonie/Moonie_T{_intPlyerType + 1}")!;
        _wraLine.Thickness = _floSize * 0.8f;
        Board.AddChild(_wraLine);
        Board.AddChild(_player);
        if (_guideFinger != null)
            Board.MoveToFront(_guideFinger);
        PlacePlayer();
        Refresh();
    }

    /// <summary>
    /// A finger that goes on after a slide means another one. While the figure slides, more of the same way means nothing; another
    /// way ends the slide.
    /// </summary>
    void OnSwipeGestureMove()
    {
        var way = _swipeGesture.Offset - _vecFinglePos;
        if (Math.Max(Math.Abs(way.X), Math.Abs(way.Y)) <= Swipe.Shortest)
            return;
        var next = Math.Abs(way.X) > Math.Abs(way.Y) ? way.X < 0 ? Direction.Left : Direction.Right
            : way.Y < 0 ? Direction.Up : Direction.Down;
        _vecFinglePos = _swipeGesture.Offset;
        if (_lisMovePath.Count == 0 || next != direction)
            Swiped(next);
    }

    void Swiped(Direction next)
    {
        if (IsTelling || IsSolved)
            return;
        EndMotion();
        if (IsSolved || !Slide(next) || _guideFinger == null)
            return;
        // Whoever has found another way needs no hand.
        if (MoonieGuide.Way[_intGuideSetpNum] == next)
            UpdateFingerGuide(_intGuideSetpNum + 1);
        else
            ReleaseFingerGuide();
    }

    /// <summary>Sends the figure off. False when it stands against a wall.</summary>
    bool Slide(Direction next)
    {
        direction = next;
        model.FindPath(next).ForEach(_lisMovePath.Enqueue);
        along = 0;
        if (_lisMovePath.Count == 0)
            return false;
        made.Add(next);
        return true;
    }

    /// <summary>Moves the figure on by a share of a cell. What is left over counts in the next frame.</summary>
    void Move(float cells)
    {
        for (along += cells; along >= 1 && _lisMovePath.TryDequeue(out var cell); along--)
            model.Enter(cell);
        PlacePlayer();
        Refresh();
        if (_lisMovePath.Count == 0)
            EndSlide();
    }

    void EndSlide()
    {
        var bump = direction switch
        {
            Direction.Up => _player.up,
            Direction.Down => _player.bwlow,
            Direction.Left => _player.left,
            _ => _player.right,
        };
        bump.Play();
        SoundTool.inst.PlaySoundEffect("Sound/Moonie/move");
        if (!_frmMooniePlay.frmGuide2.Visible && IsLost())
            deadEnd.Show();
        if (!model.IsSolved || IsSolved)
            return;
        ReleaseFingerGuide();
        Board.frmFinish.Visible = true;
        Board.frmFinish.tliuguang.Play(() => Board.frmFinish.Visible = false);
        Complete();
    }

    /// <summary>
    /// Something can't be painted any more. To find that out is half of the riddle, so after the easy stages only who slides about in vain
    /// hears of it.
    /// </summary>
    bool IsLost()
    {
        return ways != null && (GameSltInfo.mode == GameMode.EASY || After(made).Painted == After(made.SkipLast(SlidesInVain)).Painted)
            && !ways.HasWay(After(made));

        MoonieState After(IEnumerable<Direction> slides) => slides.Aggregate(ways.Start, ways.After);
    }

    /// <summary>Brings the figure where it is going and the board to its new beginning.</summary>
    void EndMotion()
    {
        if (_lisMovePath.Count > 0)
        {
            Move(_lisMovePath.Count);
            // Else the trail would cut the corner, straight through the walls.
            StepTrail(0);
        }
        ResetSmallCallBack();
    }

    /// <summary>Resets that have nothing to do with the sign teach nothing about it.</summary>
    void LeaveDeadEnd()
    {
        if (_frmMooniePlay.frmGuide2.Visible)
            deadEnd.Learn();
    }

    void PlayAgainAnim(IEnumerable<Direction> slides)
    {
        kept = [.. slides];
        // What a finger that is still down has done until now was meant for the board as it was.
        _vecFinglePos = _swipeGesture.Offset;
        _frmMooniePlay.tReset.Play();
        GamePlayMonitor.ResetOnce();
    }

    /// <summary>Wipes the board and sends another figure.</summary>
    void ResetSmallCallBack()
    {
        if (kept is not { } slides)
            return;
        kept = null;
        model.Reset();
        made.Clear();
        _intPlyerType = (_intPlyerType + random.Next(1, MoonieManager.Figures)) % MoonieManager.Figures;
        SlideAtOnce(slides);
    }

    IEnumerable<Wait> PlayTip(Direction[] slides)
    {
        while (kept != null)
            yield return Wait.NextFrame;
        var left = model.Left;
        foreach (var next in slides)
        {
            yield return Wait.Seconds(TipRest);
            Slide(next);
            while (_lisMovePath.Count > 0)
                yield return Wait.NextFrame;
        }
        if (model.Left == left)
            CountTry(ref _stepNoNum);
    }

    /// <summary>Makes slides that needn't be shown. The trail begins anew: the old one would lead straight through the walls.</summary>
    void SlideAtOnce(IEnumerable<Direction> slides)
    {
        foreach (var next in slides)
        {
            model.FindPath(next).ForEach(model.Enter);
            made.Add(next);
        }
        InitPlyer();
    }

    static void CountTry(ref int tries)
    {
        if (++tries == _showTurntableNum)
            (tries, RouletteModel.inst.tryCount) = (0, _showTurntableNum);
    }

    void PlacePlayer()
    {
        var at = model.Cells.Middle(model.Player, _floSize);
        if (_lisMovePath.TryPeek(out var next))
        {
            var to = model.Cells.Middle(next, _floSize);
            at = new(at.X + (to.X - at.X) * along, at.Y + (to.Y - at.Y) * along);
        }
        _player.MoveTo(Board.floor.X + at.X - _floSize / 2, Board.floor.Y + at.Y - _floSize / 2);
    }

    void StepTrail(float seconds) => _wraLine.Step(new(_player.X + _floSize / 2, _player.Y + _floSize / 2), seconds);

    void Refresh()
    {
        Board.paint.Invalidate();
        _frmMooniePlay.txtLeft.Text = GameText.Left(model.Left);
    }

    void CheckFingleGuide()
    {
        if (!HasLesson)
            return;
        _guideFinger ??= Board.AddChild(UICommonGuideFrame.CreateInstance());
        UpdateFingerGuide(0);
    }

    /// <summary>Shows the next slide with the hand; after the last one there is nothing more to show.</summary>
    void UpdateFingerGuide(int step)
    {
        _intGuideSetpNum = step;
        if (step == MoonieGuide.Way.Length)
        {
            ReleaseFingerGuide();
            return;
        }
        const int points = 6;
        var (columns, rows) = MoonieModel.Step(MoonieGuide.Way[step]);
        var (middle, reach) = (new SKPoint(Board.Width / 2, Board.Height / 2), 130);
        App.Tweens.Kill(_guideFinger!);
        _guideFinger!.Trace([.. Enumerable.Range(0, points + 1).Select(i => (i * 2f / points - 1) * reach)
            .Select(far => new SKPoint(middle.X + columns * far, middle.Y + rows * far))]);
    }

    void ReleaseFingerGuide()
    {
        _guideFinger?.Dispose();
        _guideFinger = null;
    }
}
