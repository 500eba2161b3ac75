using Parlour.UI.Common;

namespace Parlour;

/// <summary>
/// The window in which a puzzle is played. It holds what is the same in all of them: the tools below the board, hints, keys, and
/// that a solved stage is final. A puzzle builds its board in <see cref="OnInit"/> after calling the base, hands over its tools
/// with <see cref="UseTools"/>, and calls <see cref="Complete"/> once.
/// </summary>
public abstract class PuzzleWindow : WindowExtend
{
    UIAdGameTipsCom? hints;
    Button? undo;
    Action? tip;

    protected PuzzleWindow()
    {
        Modal = true;
        fitType = FitScreen.FullScreen;
    }

    /// <summary>Nothing can be changed about the stage any more; its finish is on the way.</summary>
    protected bool IsSolved { get; private set; }

    /// <summary>A hint has been asked for and isn't there yet.</summary>
    protected bool IsTipOnTheWay => tip != null;

    /// <summary>There is more to tell about the stage. Otherwise the hint button rests: it would only lead to the shop.</summary>
    protected virtual bool HasTip => true;

    /// <summary>The seconds for the stage's record, in puzzles that show a clock.</summary>
    protected virtual int PlayedSeconds => 0;

    protected override void OnInit()
    {
        base.OnInit();
        GamePlayMonitor.Enter(this);
        Message.AddListener(MsgType.FREE_USE_TIP, OnFreeUseTip);
        CloseOnBack();
    }

    protected override void OnShown()
    {
        base.OnShown();
        Message.Send(MsgType.GAME_START);
    }

    protected override void OnDispose()
    {
        GamePlayMonitor.Leave(this);
        tip = null;
        if (hints != null)
            (hints.calleeInvokeTip, hints.calleeDelayInvoke) = (null, null);
        base.OnDispose();
    }

    protected override void Update()
    {
        base.Update();
        if (!HasTip)
            hints?.Enabled = false;
        if (isTopWindow && !IsSolved)
            OnKeys();
    }

    /// <summary>Connects the buttons "btnUndo", "btnReset" and "btnHome" and the hint button "comAdTips" of a tool bar.</summary>
    /// <param name="tools">The bar.</param>
    /// <param name="hintsTakeTime">The puzzle gives its hints by <see cref="FindTip"/>, not by <see cref="ShowTip"/>.</param>
    protected void UseTools(Component tools, bool hintsTakeTime = false)
    {
        undo = tools.GetChild("btnUndo") as Button;
        undo?.Click.Add(OnUndoClick);
        tools.GetChild("btnReset")?.Click.Add(OnResetClick);
        tools.GetChild("btnHome")?.Click.Add(LobbyUtils.BackToLobby);

        hints = tools.GetChild("comAdTips") as UIAdGameTipsCom;
        if (hints != null && hintsTakeTime)
            hints.calleeDelayInvoke = WaitForTip;
        else if (hints != null)
            hints.calleeInvokeTip = OnTipHandle;
        // A hurried press that was meant for the screen before buys nothing.
        hints?.Rest();
    }

    /// <summary>Shows a hint. False when there is nothing to show: then it costs nothing.</summary>
    protected virtual bool ShowTip() => false;

    /// <summary>
    /// Looks for a hint that takes its time. Whoever finds it calls <see cref="TipFound"/> just before showing it, or
    /// <see cref="CancelTip"/> when there is none.
    /// </summary>
    protected virtual void FindTip() { }

    /// <summary>
    /// Looks for a hint on another thread, for <see cref="FindTip"/>. What the player does meanwhile counts: then it looks again from
    /// there.
    /// </summary>
    /// <param name="done">The moves that the player has made until now.</param>
    /// <param name="search">Finds the hint after that; null when there is none.</param>
    /// <param name="show">Shows it.</param>
    /// <param name="helps">Whether it changes the board at all. One that doesn't isn't paid for.</param>
    protected void SearchTip<TMove, TTip>(Func<IEnumerable<TMove>> done, Func<TMove[], CancellationToken, TTip?> search, Action<TTip> show,
        Predicate<TTip>? helps = null) where TTip : class
    {
        var before = done().ToArray();
        Background.Run(this, cancel => search(before, cancel), tip =>
        {
            if (!IsTipOnTheWay)
                return;
            if (!done().SequenceEqual(before))
                FindTip();
            else if (tip == null || helps?.Invoke(tip) == false)
                CancelTip();
            else if (TipFound())
                show(tip);
        }, CancelTip);
    }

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

    /// <summary>The hint that was asked for is about to be shown: now it is paid for. False when nobody waits for it any more.</summary>
    protected bool TipFound()
    {
        if (tip is not { } pay || IsSolved)
            return false;
        CancelTip();
        pay();
        // Whoever has answered a question about it first hasn't pressed the button just now.
        if (isTopWindow)
            hints?.Rest();
        return true;
    }

    /// <summary>No hint comes, and none is paid for: there is none, or the board has changed meanwhile.</summary>
    protected void CancelTip()
    {
        tip = null;
        hints?.Enabled = HasTip;
    }

    /// <summary>The last move solved the stage: reports it, and the screen takes no more touches but one for the next stage.</summary>
    protected void Complete()
    {
        if (IsSolved)
            return;
        IsSolved = true;
        if (ContentPane != null)
            ContentPane.Touchable = false;
        ContentPane?.Children.OfType<UITopAreaFrame>().FirstOrDefault()?.LiftNextBtn(this);
        GamePlayMonitor.CompleteGame(PlayedSeconds);
    }

    /// <summary>A reset or a move taken back counts as another try for the prize wheel.</summary>
    protected static void AddRouletteTryCount() => RouletteModel.inst.tryCount++;

    bool OnTipHandle()
    {
        if (IsSolved || !ShowTip())
            return false;
        hints?.Rest();
        return true;
    }

    void WaitForTip(Action pay)
    {
        if (IsSolved || IsTipOnTheWay)
            return;
        tip = pay;
        hints?.Enabled = false;
        FindTip();
    }

    /// <summary>A hint that was won: it costs nothing, whatever comes of it. Where all has been told it waits for another stage.</summary>
    void OnFreeUseTip(object? param)
    {
        if (!HasTip)
            CharModel.inst.AddFreeTipCnt();
        else if (hints?.calleeDelayInvoke != null)
            WaitForTip(() => { });
        else if (!OnTipHandle())
            CharModel.inst.AddFreeTipCnt();
    }

    void OnUndoClick()
    {
        if (!IsSolved)
            Undo();
    }

    void OnResetClick()
    {
        if (!IsSolved)
            Reset();
    }

    /// <summary>A stage that is left leads back to its list.</summary>
    protected override void OnCloseBtnClick() => LobbyUtils.BackToStage();
}
