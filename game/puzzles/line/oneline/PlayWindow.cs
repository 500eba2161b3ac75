using Parlour.UI.Common;
using Parlour.UI.OneLine;

namespace Parlour.OneLine;

/// <summary>The screen of OneLine and its extension.</summary>
public sealed class PlayWindow(PathData figure) : PuzzleWindow
{
    /// <summary>Links that follow each other within these seconds climb the scale.</summary>
    const double CONTINUOUS_LINK_TIME = 5;
    const int CONTINUOUS_LINK_SOUND_COUNT = 15;
    const string SOUND_LINK = "Sound/OneLine/1line_connect{0}";

    UIPlayFrame _frmPlay = null!;
    OneLineModel model = null!;
    KnownWays<int> strokes = null!;
    OneLineBoard board = null!;
    DeadEndGuide deadEnd = null!;
    bool _isTouch;
    int _continuousLinkCount;
    /// What is kept of the path draws itself again, all at once.
    bool isRedrawing;
    double _lastLinkTime;
    uint _timeIdSwapTip;
    /// Which of their numbers all points show.
    int tipTurn;
    /// The highest step that has lit up.
    int _maxTipStep;
    UICommonGuideFrame? _guideFinger;
    Sequence? _tweenFinger;
    Routine? telling;

    protected override bool HasLesson { get; } =
        (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num) == (GameName.ONE_LINE, GameMode.EASY, 1);
    protected override bool HasWork => model.PointCount > model.Kept;
    protected override bool CanUndo => model.Steps.Count > 0;

    /// <summary>While the hand is there it shows the same.</summary>
    protected override bool HasTip => model.tipCount < model.Solution.Count && _guideFinger is not { Visible: true };
    protected override bool IsTelling => telling is { IsRunning: true };

    protected override void OnInit()
    {
        base.OnInit();
        var (game, level, stage) = (GameSltInfo.name, (int)GameSltInfo.mode + 1, GameSltInfo.num);
        var look = game == GameName.ONE_LINE_EXTEND ? "onelinex" : "oneline";
        _frmPlay = (UIPlayFrame)ContentPane!;
        _frmPlay.imgBg.face.LipColor = $"@{look}";
        _frmPlay.txtGuideTip.Text = OLGuideManager.GetGuideTip(game, level, stage) ?? "";
        model = new(figure);
        strokes = KnowWays(model.Solution);
        model.Reached += OnReached;
        board = new(_frmPlay.frmPlayArea, model, look);
        deadEnd = new(PrefsDef.SHOW_ONE_LINE_FAIL_GUIDE, _frmPlay.frmGuide2, _frmPlay.tResetGuide, _frmPlay.tTipFGuide);

        UseTools(_frmPlay.frmBottomArea);
        var table = _frmPlay.imgBg;
        table.Opaque = true;
        table.TouchBegin.Add(OnTouchBegin);
        table.TouchMove.Add(touch => Follow(touch.Pointer));
        table.TouchEnd.Add(OnTouchEnd);
        GamePlayMonitor.GameStart();
        UpdateFingerGuide();
    }

    protected override void Undo()
    {
        deadEnd.Hide();
        model.Undo();
        Refresh();
        GamePlayMonitor.UndoOnce();
        CountTry();
    }

    protected override void Reset()
    {
        Redraw(model.Reset);
        ShowCleared();
        deadEnd.Learn(DeadEndGuide.RESET_GUIDE_COUNT);
        GamePlayMonitor.ResetOnce();
        CountTry();
    }

    protected override void FindTip()
    {
        var known = model.Solution;
        FindWayOn(strokes, () => model.Seen, (drawn, cancel) => new OneLineSearch(figure).Solve(drawn, known, cancel), ShowTip);
    }

    void ShowTip(WayOn<int> way)
    {
        if (TellWay(way.Steps, way.Done, OneLineModel.TIP_ADD_NUM) is not var (_, to))
            return;
        Redraw(() => model.AddTip(way.Steps, to));
        _maxTipStep = Math.Max(_maxTipStep, model.PointCount);
        tipTurn = -1;
        deadEnd.Learn();
        ShowCleared();
        if (_timeIdSwapTip == 0)
            _timeIdSwapTip = TimeManager.Add(1, OnTipSwap, true, this);
        telling = App.Routines.Start(ShowTipIndex(), this);
    }

    /// <summary>What is kept is silent, or all its notes would sound as one. The next one goes on from them.</summary>
    void Redraw(Action clear)
    {
        (_continuousLinkCount, isRedrawing) = (0, true);
        clear();
        isRedrawing = false;
    }

    void ShowCleared()
    {
        board.ShowReset();
        Refresh();
    }

    void OnTouchBegin(EventContext touch)
    {
        touch.CaptureTouch();
        _isTouch = true;
        if (model.Touch(board.ToLevel(touch.Pointer)))
        {
            _continuousLinkCount = 0;
            PlayLinkSound();
        }
        Refresh();
        Follow(touch.Pointer);
    }

    void Follow(SKPoint pointer)
    {
        if (!_isTouch || IsSolved)
            return;
        while (!IsSolved && model.Follow(board.ToLevel(pointer)))
            OnMoved(pointer);
        if (!IsSolved)
            board.ShowFinger(pointer);
    }

    void OnTouchEnd()
    {
        _isTouch = false;
        if (IsSolved)
            return;
        board.HideFinger();
        model.DropStart();
        Refresh();
    }

    void OnReached(int point)
    {
        board.ShowHit(point);
        PlayLinkSound();
    }

    void OnMoved(SKPoint finger)
    {
        Refresh(finger);
        if (model.CheckIsComplete())
        {
            board.ShowSolved();
            Complete();
        }
        else if (!model.CheckHasLink(model.End))
            deadEnd.Show();
    }

    void Refresh(SKPoint? finger = null)
    {
        board.Refresh(finger);
        RefreshSteps();
        UpdateFingerGuide();
    }

    /// <summary>Numbers the steps that have lit up. A quick hand needn't wait for the next one.</summary>
    void RefreshSteps()
    {
        var next = model.NextStep;
        var seen = Math.Min(Math.Max(_maxTipStep, next), model.tipCount);
        var steps = model.Solution.Take(seen).Index().ToLookup(step => step.Item, step => step.Index + 1);
        foreach (var point in figure.dicPointPos.Keys)
            board[point].UpdateTipState([.. steps[point]], next, _isTouch);
    }

    void PlayLinkSound()
    {
        _continuousLinkCount = App.Time.Now - _lastLinkTime > CONTINUOUS_LINK_TIME ? 1 : _continuousLinkCount + 1;
        _lastLinkTime = App.Time.Now;
        if (!isRedrawing)
            SoundTool.inst.PlaySoundEffect(string.Format(SOUND_LINK, Math.Min(_continuousLinkCount, CONTINUOUS_LINK_SOUND_COUNT)));
    }

    /// <summary>
    /// Lights the revealed steps one after another, and faster where many come back. Those that the player has drawn are there at once.
    /// </summary>
    IEnumerable<Wait> ShowTipIndex()
    {
        const float secondsAStep = 0.5f, most = 2;
        var pace = Math.Min(secondsAStep, most / (model.tipCount - _maxTipStep));
        while (_maxTipStep < model.tipCount)
        {
            _maxTipStep++;
            RefreshSteps();
            board[model.Solution[_maxTipStep - 1]].ActiveTip(_maxTipStep);
            yield return Wait.Seconds(pace);
        }
    }

    /// <summary>
    /// The numbers change together, so that the next steps are there at the same time. While a hint is told its newest ones stay.
    /// </summary>
    void OnTipSwap()
    {
        if (IsTelling)
            return;
        tipTurn = (tipTurn + 1) % board.Points.Max(point => Math.Max(1, point.Turns));
        foreach (var point in board.Points)
            point.SwapTip(tipTurn);
    }

    /// <summary>In the first stage a hand draws the next step, again and again. Whoever has found another way needs no hand.</summary>
    void UpdateFingerGuide()
    {
        if (!HasLesson)
            return;
        _tweenFinger?.Kill();
        var next = Math.Max(model.PointCount, 1);

        _guideFinger?.Visible = model.FollowsSolution && next < model.Solution.Count;
        if (_guideFinger is { Visible: false })
            return;

        var hand = _guideFinger ??= _frmPlay.frmPlayArea.AddChild(UICommonGuideFrame.CreateInstance());
        var (from, to) = (board.Place(model.Solution[next - 1]), board.Place(model.Solution[next]));
        var tip = new SKPoint(-20, -25);
        _tweenFinger = hand.Trace([from + tip, to + tip], 2, rest: 0);
    }

    /// <summary>Once the dead ends are understood, tries count for the prize wheel.</summary>
    void CountTry()
    {
        if (deadEnd.Count >= DeadEndGuide.RESET_GUIDE_COUNT)
            AddRouletteTryCount();
    }
}
