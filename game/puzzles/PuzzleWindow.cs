using Parlour.UI.Common;

namespace Parlour;

/// <summary>
/// The window in which a puzzle is played. It holds what is the same in all of them: the tools below the board, hints, the
/// back key, and that a solved stage is final. A puzzle builds its board in <see cref="OnInit"/> after calling the base,
/// hands over its tools with <see cref="UseTools"/>, and calls <see cref="Complete"/> once.
/// </summary>
public abstract class PuzzleWindow : WindowExtend
{
    UIAdGameTipsCom? hints;

    protected PuzzleWindow()
    {
        Modal = true;
        fitType = FitScreen.FullScreen;
    }

    /// <summary>Nothing can be changed about the stage any more; its finish is on the way.</summary>
    protected bool IsSolved { get; private set; }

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
        if (hints != null)
            hints.calleeInvokeTip = null;
        base.OnDispose();
    }

    /// <summary>Connects the buttons "btnUndo", "btnReset" and "btnHome" and the hint button "comAdTips" of a tool bar.</summary>
    protected void UseTools(Component tools)
    {
        tools.GetChild("btnUndo")?.Click.Add(OnUndoClick);
        tools.GetChild("btnReset")?.Click.Add(OnResetClick);
        tools.GetChild("btnHome")?.Click.Add(LobbyUtils.BackToLobby);
        hints = tools.GetChild("comAdTips") as UIAdGameTipsCom;
        if (hints != null)
            hints.calleeInvokeTip = OnTipHandle;
    }

    /// <summary>Shows a hint. False when there is nothing to show: then it costs nothing.</summary>
    protected abstract bool ShowTip();
    protected virtual void Undo() { }
    protected virtual void Reset() { }

    /// <summary>The last move solved the stage: reports it, and the screen takes no more touches.</summary>
    protected void Complete()
    {
        if (IsSolved)
            return;
        IsSolved = true;
        if (ContentPane != null)
            ContentPane.Touchable = false;
        GamePlayMonitor.CompleteGame();
    }

    /// <summary>A reset or a move taken back counts as another try for the prize wheel.</summary>
    protected static void AddRouletteTryCount() => RouletteModel.inst.tryCount++;

    bool OnTipHandle() => !IsSolved && ShowTip();

    /// <summary>A hint that was won: it costs nothing, whatever comes of it.</summary>
    void OnFreeUseTip(object? param) => OnTipHandle();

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
