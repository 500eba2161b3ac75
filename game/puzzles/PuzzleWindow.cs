using Parlour.UI.Common;

namespace Parlour;

/// <summary>
/// The window in which a puzzle is played. It holds what is the same in all of them: the tools below the board, hints, keys, and
/// that a solved stage is final. A puzzle builds its board in <see cref="OnInit"/> after calling the base, hands over its tools
/// with <see cref="UseTools"/>, and calls <see cref="Complete"/> once.
/// </summary>
public abstract class PuzzleWindow : WindowExtend
{
    /// Nobody who begins anew every few seconds is asked whether he means it. After so many of work he is.
    const float LongWork = 60;

    UIAdGameTipsCom? hintButton;
    Button? undo, reset;
    /// Takes back what the reset button asks.
    Action? forgetReset;
    /// Seconds since the first move on a bare board: until now, and until the last press.
    float sinceBare, worked;
    /// Whoever has asked for a hint: takes whether it tells anything new, and answers whether it may be shown.
    Func<bool, bool>? buyer;
    /// The stage that it plays; null for a board that belongs to none.
    readonly (GameName, GameMode, int)? stage = GameManager.inst.IsEntering ? (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num) : null;
    Routine? tipSearch;
    /// A hint has been shown since the board was opened.
    bool hasTold;

    protected PuzzleWindow()
    {
        Modal = true;
        fitType = FitScreen.FullScreen;
        // Once the stage is solved, the way on is the window's own button, and the player may still slide.
        IsPlayed = true;
        Hints = stage is { } entered ? StageModel.inst.HintsOf(entered) : new();
    }

    /// <summary>What hints have told comes back for nothing, whatever has become of it.</summary>
    public StageHints Hints { get; }

    /// <summary>The player has left, and hasn't come back yet.</summary>
    protected bool IsAway { get; private set; }

    /// <summary>Nothing can be changed about the stage any more; its finish is on the way.</summary>
    protected bool IsSolved { get; private set; }

    /// <summary>A hint has been asked for and isn't there yet.</summary>
    protected bool IsTipOnTheWay => buyer != null;

    /// <summary>
    /// There is something to tell. Otherwise the button is pale: all has been told, or the last hint waits for the player's own move.
    /// </summary>
    protected virtual bool HasTip => true;

    /// <summary>The stage teaches, also when it is played again and whatever the player does in it. There hints cost nothing.</summary>
    protected virtual bool HasLesson => false;

    /// <summary>The next hint is free, whatever it tells: the stage teaches, or it was paid for before the program began.</summary>
    protected bool IsHintFree => HasLesson || Hints.Free > 0;

    /// <summary>The last hint still moves. A press for another one would come too soon to be meant, so it buys nothing.</summary>
    protected virtual bool IsTelling => false;

    /// <summary>A reset would take something from the player.</summary>
    protected virtual bool HasWork => false;

    /// <summary>There is something for <see cref="Undo"/> to take back.</summary>
    protected virtual bool CanUndo => HasWork;

    /// <summary>
    /// A reset also takes back what hints have done, and the next one brings that back for nothing. Elsewhere it stays on the board.
    /// </summary>
    protected virtual bool ResetTakesHints => false;

    /// <summary>
    /// The next hint only brings back what was paid for, and whoever reads a price there wouldn't ask for it. Most puzzles only know that
    /// for a bare board, and look for the hint once it is asked for.
    /// </summary>
    protected virtual bool ComesBack => !HasWork && (ResetTakesHints || !hasTold);

    /// <summary>The seconds for the stage's record, in puzzles that show a clock.</summary>
    protected virtual int PlayedSeconds => 0;

    protected override void OnInit()
    {
        base.OnInit();
        GamePlayMonitor.Enter(this);
        Message.AddListener(MsgType.FREE_USE_TIP, OnFreeUseTip, this);
        CloseOnBack();
    }

    protected override void OnShown()
    {
        base.OnShown();
        IsAway = false;
        // A hurried press that was meant for the screen before buys nothing.
        hintButton?.Rest();
        Message.Send(MsgType.GAME_START);
    }

    /// <summary>
    /// The player leaves, for now or for good. What is under way comes to its end, which may solve the stage. Whoever comes back meets
    /// <see cref="OnShown"/>, and all else as it was.
    /// </summary>
    protected virtual void OnLeave() { }

    /// <summary>A stage that was left unsolved waits for the player.</summary>
    protected internal override bool StaysAway()
    {
        Leave();
        // A piece that he still held lies on the board now.
        NoteBegun();
        LobbyModel.inst.LeaveLastPlay();
        if (IsSolved || stage is not { } left)
            return false;
        LeftStages.inst.Keep(left, this);
        return true;
    }

    void NoteBegun()
    {
        if (stage != null)
            LobbyModel.inst.SetLastPlayBegun(HasWork || hasTold);
    }

    void Leave()
    {
        if (IsAway)
            return;
        IsAway = true;
        forgetReset?.Invoke();
        App.Input.EndTouch();
        OnLeave();
        // What is still being looked for isn't paid.
        tipSearch?.Stop();
        buyer = null;
    }

    protected override void OnDispose()
    {
        Leave();
        GamePlayMonitor.Leave(this);
        hintButton?.calleeDelayInvoke = null;
        base.OnDispose();
    }

    protected override void Update()
    {
        base.Update();
        RefreshHints();
        RefreshUndo();
        // Not only when the player leaves: the program may end at any moment.
        NoteBegun();
        if (!isTopWindow || IsSolved)
            return;
        OnKeys();
        // A click may follow a key before the next frame has come.
        RefreshUndo();
        MeasureWork();
    }

    /// <summary>Connects the buttons "btnUndo", "btnReset" and "btnHome" and the hint button "comAdTips" of a tool bar.</summary>
    protected void UseTools(Component tools)
    {
        undo = tools.GetChild("btnUndo") as Button;
        undo?.Click.Add(OnUndoClick);
        reset = tools.GetChild("btnReset") as Button;
        reset?.IsFinal = true;
        forgetReset = reset?.AskTwice(this, OnResetClick, when: () => !IsSolved && worked > LongWork, hasHaste: true);
        tools.GetChild("btnHome")?.Click.Add(LobbyUtils.BackToLobby);

        hintButton = tools.GetChild("comAdTips") as UIAdGameTipsCom;
        hintButton?.calleeDelayInvoke = WaitForTip;
    }

    /// <summary>
    /// Looks for a hint, at once or by <see cref="SearchTip"/>. Whoever finds it calls <see cref="TipFound"/> or <see cref="TellWay"/> just
    /// before showing it, or <see cref="CancelTip"/> when there is none.
    /// </summary>
    protected virtual void FindTip() => CancelTip();

    /// <summary>
    /// Looks for a hint on another thread, for <see cref="FindTip"/>. What the player does meanwhile counts: then it looks again from
    /// there.
    /// </summary>
    /// <param name="done">The moves that the player has made until now.</param>
    /// <param name="search">Finds the hint after that; null when there is none.</param>
    /// <param name="found">Tells it.</param>
    protected void SearchTip<TMove, TTip>(Func<IEnumerable<TMove>> done, Func<TMove[], CancellationToken, TTip?> search, Action<TTip> found)
        where TTip : class
    {
        var before = done().ToArray();
        tipSearch = Background.Run(this, cancel => search(before, cancel), tip =>
        {
            if (!IsTipOnTheWay)
                return;
            if (!done().SequenceEqual(before))
                FindTip();
            else if (tip == null)
                CancelTip();
            else
                found(tip);
        }, CancelTip);
    }

    /// <summary>
    /// Looks for the way on, for <see cref="FindTip"/>: at once for whoever has gone a known one until now, and else by
    /// <see cref="SearchTip"/>.
    /// </summary>
    /// <param name="ways">What is known.</param>
    /// <param name="made">Brings what still moves to its end, and answers the steps that the player has made.</param>
    /// <param name="search">Finds a way that begins with these, but for those that led astray. It reads nothing that can change.</param>
    /// <param name="found">Tells it.</param>
    protected void FindWayOn<TStep>(KnownWays<TStep> ways, Func<IEnumerable<TStep>> made,
        Func<TStep[], CancellationToken, IReadOnlyList<TStep>?> search, Action<WayOn<TStep>> found)
    {
        TStep[] before = [.. made()];
        if (ways.After(before) is { } way)
            found(way);
        else
            SearchTip(made, search, other => found(ways.Choose(other, made())));
    }

    /// <summary>A hint has told this, whatever the player has made of it since.</summary>
    protected bool IsTold<TFact>(TFact fact) where TFact : notnull => Hints.Told.Contains(fact);

    /// <summary>All such things that hints have told, for a search on another thread.</summary>
    protected HashSet<TFact> Told<TFact>() => [.. Hints.Told.OfType<TFact>()];

    /// <summary>
    /// The hint that was asked for is about to be shown. It is paid for now, unless it only tells once more what others have told.
    /// </summary>
    /// <param name="facts">All that it tells. A hint that tells nothing is none.</param>
    /// <param name="made">
    /// What is right of the player's own, in the same words. Beside something new it counts as told as well: nobody buys his own work.
    /// </param>
    /// <returns>Whether it may be shown. Otherwise nobody waits for it any more, or it can't be paid for.</returns>
    protected bool TipFound<TFact>(IEnumerable<TFact> facts, IEnumerable<TFact>? made = null) where TFact : notnull
    {
        var (pay, all) = (buyer, facts.Select(fact => (object)fact).ToList());
        var isNew = !all.TrueForAll(Hints.Told.Contains);
        CancelTip();
        if (pay == null || IsSolved || all.Count == 0 || !pay(isNew))
            return false;
        if (isNew && !HasLesson)
            Hints.Count(all.Find(fact => !IsTold(fact))!);
        Hints.Told.UnionWith(all);
        if (isNew)
            Hints.Told.UnionWith((made ?? []).Select(fact => (object)fact));
        hasTold = true;
        return true;
    }

    /// <summary>
    /// Tells where pieces belong, as <see cref="TipFound"/> does: of all that were told and aren't there, or else of one more.
    /// </summary>
    /// <param name="pieces">All pieces, in the order in which hints lay them.</param>
    /// <param name="isRight">The piece is there.</param>
    /// <returns>
    /// The pieces to lay, none when nothing may be shown; and whether they come back. Then only what lies in their places may give way:
    /// which others are wrong hasn't been paid for.
    /// </returns>
    protected (List<TPiece> Pieces, bool ComeBack) TellPieces<TPiece>(IEnumerable<TPiece> pieces, Predicate<TPiece> isRight)
        where TPiece : notnull
    {
        var (right, away) = (new List<TPiece>(), new List<TPiece>());
        foreach (var piece in pieces)
            (isRight(piece) ? right : away).Add(piece);
        var comeBack = away.Exists(IsTold);
        var laid = comeBack ? away.FindAll(IsTold) : away[..Math.Min(1, away.Count)];
        return (TipFound(laid, right) ? laid : [], comeBack);
    }

    /// <summary>For <see cref="ComesBack"/>: one of the pieces that were told isn't there, or not any more.</summary>
    protected bool IsAnyAway<TPiece>(Predicate<TPiece> isRight) => Hints.Told.OfType<TPiece>().Any(piece => !isRight(piece));

    /// <summary>
    /// Tells how a way to the goal goes on, as <see cref="TipFound"/> does: all that was told of it, or else something new.
    /// </summary>
    /// <param name="way">All steps of the way.</param>
    /// <param name="done">So many of them have been made.</param>
    /// <param name="count">So many new ones a hint tells. If a single one were left, it comes along: nobody needs a hint for that.</param>
    /// <returns>The first step that needs to be shown, and the one behind the last; null when nothing may be shown.</returns>
    protected (int From, int To)? TellWay<TStep>(IReadOnlyList<TStep> way, int done, int count)
    {
        var (steps, before) = (WayStep.Along(way, Hints.Told).ToList(), CountTold(way));
        var to = before > done ? before : way.Count - done > count + 1 ? done + count : way.Count;
        return TipFound(steps[done..to], steps[..done]) ? (to - done > count + 1 ? to - count : done, to) : null;
    }

    /// <summary>A hint has told this way as well: the player's own steps had come to the same as those of the way to the goal.</summary>
    protected void TellAlso<TStep>(IEnumerable<TStep> way) => Hints.Told.UnionWith(WayStep.Along(way, Hints.Told));

    /// <summary>
    /// The ways to the goal that hints lead along, for <see cref="TellWay"/>: the stage's own, and what was found for the player until now.
    /// </summary>
    protected KnownWays<TStep> KnowWays<TStep>(IReadOnlyList<TStep> answer,
        Func<IReadOnlyList<TStep>, IReadOnlyList<TStep>, int>? findPlace = null) => new(answer, Hints.Ways, CountTold, findPlace);

    /// <summary>So many steps of a way have been told.</summary>
    int CountTold<TStep>(IReadOnlyList<TStep> way) => WayStep.Along(way, Hints.Told).TakeWhile(IsTold).Count();

    protected virtual void Undo() { }
    protected virtual void Redo() { }
    protected virtual void Reset() { }

    /// <summary>The puzzle's own keys. This is asked in every frame in which the board is on top and not solved.</summary>
    protected virtual void OnKeys()
    {
        if (App.Input.WentDownWithControl(Key.Z) && undo is { IsShown: true, Enabled: true })
            undo.FireClick();
        if (App.Input.WentDownWithControl(Key.Y))
            Redo();
    }

    /// <summary>No hint comes, and none is paid for: there is none, or the board has changed meanwhile.</summary>
    protected void CancelTip()
    {
        buyer = null;
        RefreshHints();
    }

    /// <summary>The last move solved the stage: reports it, and the screen takes no more touches but one for the next stage.</summary>
    protected void Complete()
    {
        if (IsSolved)
            return;
        IsSolved = true;
        forgetReset?.Invoke();
        if (ContentPane != null)
            ContentPane.Touchable = false;
        ContentPane?.Children.OfType<UITopAreaFrame>().FirstOrDefault()?.LiftNextBtn(this);
        GamePlayMonitor.CompleteGame(PlayedSeconds);
    }

    /// <summary>A reset or a move taken back counts as another try for the prize wheel.</summary>
    protected static void AddRouletteTryCount() => RouletteModel.inst.tryCount++;

    void RefreshHints()
    {
        hintButton?.Enabled = HasTip && !IsTipOnTheWay;
        // While a hint begins the board may still be bare, but whoever has just paid for it is to read what is left.
        hintButton?.CostsNothing = IsHintFree || Hints.Told.Count > 0 && !IsTelling && ComesBack;
    }

    void RefreshUndo() => undo?.Enabled = CanUndo && !IsSolved;

    void WaitForTip(Func<bool, bool> pay)
    {
        // Before anything was told nothing can come back, so whoever can't pay needn't wait for the search.
        if (IsSolved || IsTipOnTheWay || IsTelling || !HasTip || Hints.Told.Count == 0 && !IsHintFree && !hintButton!.CanPay())
            return;
        buyer = pay;
        RefreshHints();
        FindTip();
    }

    void OnFreeUseTip(object? param) => hintButton?.GiveGift();

    void OnUndoClick()
    {
        // Fast fingers press twice before the button rests.
        if (IsSolved || !CanUndo)
            return;
        Undo();
        if (!CanUndo && App.Stage.Focus == undo)
            App.Stage.KeepFocus();
    }

    void OnResetClick()
    {
        if (IsSolved)
            return;
        Reset();
        sinceBare = worked = 0;
    }

    void MeasureWork()
    {
        if (reset == null)
            return;
        sinceBare = !HasWork ? 0 : sinceBare + (App.Current.IsPaused ? 0 : App.Time.Delta);
        if (App.Input.Keys.Count > 0 || App.Input.Phase != TouchPhase.None && IsAtWork(App.Root.Hit(App.Input.Pointer)))
            worked = sinceBare;

        // Also who presses in vain, or takes a move back. But the header has nothing to do with the board.
        bool IsAtWork(Element? pressed) => pressed?.IsWithin(this) == true && !pressed.IsWithin(reset)
            && !ContentPane!.Children.OfType<UITopAreaFrame>().Any(pressed.IsWithin);
    }

    /// <summary>A stage that is left leads back to its list.</summary>
    protected override void OnCloseBtnClick() => LobbyUtils.BackToStage();
}
