/*
 * Runs a purchase from OnInit alone: it fills the frame, calls OnCoinUnlock, which puts up the
 * question or the notice about missing coins, and starts the closing transition. The answer
 * arrives later in a closure that takes the coins, saves the stages, marks the mode as waiting for
 * its unlock animation and then tells the opener. GameModeWindow reads that mark, which is kept in
 * LobbyModel.
 */
using Parlour.UI.Lobby;
using static Parlour.GameUnlockWindow;

namespace Parlour;

/// <summary>
/// Sells all stages of a mode. It asks while it opens and then leaves at once: what stays on screen is the question, or the
/// shop. So its callbacks outlive it.
/// </summary>
public sealed class GameModeUnlockWindow : WindowExtend
{
    readonly LobbyModel _modelLobby = LobbyModel.inst;
    readonly GameName _gameName;
    readonly GameMode _gameMode;
    readonly Action? _unlockCallback, _unlockFailCallback;
    UIGameModeUnlockFrame _frmUnlock = null!;

    public GameModeUnlockWindow(GameName gameName, GameMode gameMode, Action? unlockCallback, Action? unlockFailCallback)
    {
        _gameName = gameName;
        _gameMode = gameMode;
        _unlockCallback = unlockCallback;
        _unlockFailCallback = unlockFailCallback;
        Modal = true;
    }

    LevelInfo Info => _modelLobby.GetLevelInfo(_gameMode, _gameName);

    string Question => string.Format(GameText.COMMON_18, Info.unlockCoin, LobbyUtils.GetModeName(_gameMode, _gameName))
        + $"\n{FreeWay}.";

    string FreeWay => LobbyUtils.GetFreeWay(_gameName, _gameMode);

    protected override void OnInit()
    {
        base.OnInit();
        _frmUnlock = (UIGameModeUnlockFrame)ContentPane!;
        _frmUnlock.txtQuestion.Text = Question;
        _frmUnlock.btnCoinUnlock.txtCoinCount.Text = Info.unlockCoin.ToString();
        // The first match wins: with no stage open yet the free way is shown, otherwise an open
        // mode list chooses ShowTry. The value doubles as the controller's page, so the enum's
        // order counts.
        var state = _modelLobby.GetUnlockCount(_gameName, _gameMode) <= 0 ? FrameState.ShowFreeUnlock
            : WindowManager.Opened(WindowId.LB_GAME_MODE) ? FrameState.ShowTry : FrameState.OnlyCoinUnlock;
        _frmUnlock.ctrlFrameState.SelectedIndex = (int)state;
        _frmUnlock.btnCoinUnlock.Click.Add(OnCoinUnlock);
        Message.AddListener(MsgType.BACK_MENU_CLICK, OnBackMenuClick, this);
        _frmUnlock.t0.Play();
        OnCoinUnlock();
        CloseHandle();
    }

    protected override void OnCloseBtnClick()
    {
        CloseHandle();
        _unlockFailCallback?.Invoke();
    }

    void CloseHandle() => _frmUnlock.t1.Play(Close);

    void OnCoinUnlock()
    {
        var info = Info;
        // Having exactly the price is enough: 300 coins for a price of 300 bring the question, 299
        // the notice. The notice path calls neither callback.
        if (CharModel.inst.gold < info.unlockCoin)
        {
            Game.ShowLackOfCoins(info.unlockCoin, FreeWay);
            return;
        }

        Game.ShowAskWindow(Question, () =>
        {
            // Within one frame, so the coins never go without the stages.
            CharModel.inst.UseGold(info.unlockCoin);
            _modelLobby.SaveUnlockCount(_gameName, info.mode, info.stageNum, true);
            MissionManager.inst.CountUnlockedModes();
            (_modelLobby.waitingToPlayUnlockGame, _modelLobby.waitingToPlayUnlockMode) = (_gameName, info.mode);
            // Comes after the mark is set, because GameModeWindow's callback can clear it in
            // PlayUnlock. A mark set afterwards would stay behind and play the animation again.
            _unlockCallback?.Invoke();
        }, null, costs: true);
    }

    void OnBackMenuClick(object? param)
    {
        if (isTopWindow)
            CloseHandle();
    }
}
