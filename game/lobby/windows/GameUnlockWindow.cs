using Parlour.UI.Lobby;

namespace Parlour;

/// <summary>Offers a whole game for coins, and tells at which level it opens by itself.</summary>
public sealed class GameUnlockWindow : WindowExtend
{
    public enum FrameState { OnlyCoinUnlock, ShowFreeUnlock, ShowTry }

    readonly LobbyModel _modelLobby = LobbyModel.inst;
    readonly GameName _gameName;
    readonly Action? _unlockSuccessCallback, _unlockFailCallback;
    UIGameUnlockFrame _frmGameUnlock = null!;

    /// <param name="gameName">The game on offer.</param>
    /// <param name="unlockSuccessCallback">Runs after the window, when the game is open or is to be tried.</param>
    /// <param name="unlockFailCallback">Runs after the window, when its close button ended it.</param>
    public GameUnlockWindow(GameName gameName, Action? unlockSuccessCallback, Action? unlockFailCallback)
    {
        (_gameName, _unlockSuccessCallback, _unlockFailCallback) = (gameName, unlockSuccessCallback, unlockFailCallback);
        Modal = true;
    }

    GameBrief Brief => _modelLobby.GetGameBrief(_gameName);

    string FreeWay => string.Format(GameText.COMMON_17, Brief.unlockLevel);

    /// The harder modes are bought one by one, and the first stages can be played already.
    string Question(int price) => string.Format(GameText.COMMON_18, price,
        string.Format(GameText._("all of Easy and Normal in {0}"), LobbyUtils.GetGameName(_gameName)));

    protected override void OnInit()
    {
        base.OnInit();
        _frmGameUnlock = (UIGameUnlockFrame)ContentPane!;
        _frmGameUnlock.imgGame.ctrlGame.SelectedIndex = (int)_gameName;
        _frmGameUnlock.txtGameName.Text = LobbyUtils.GetGameName(_gameName);
        _frmGameUnlock.txtUnlockLevel.Text = FreeWay;
        _frmGameUnlock.btnCoinUnlock.txtCoinCount.Text = Brief.unlockCoin.ToString();
        _frmGameUnlock.ctrlFrameState.SelectedIndex = (int)State();
        _frmGameUnlock.btnCoinUnlock.Click.Add(OnCoinUnlock);
        _frmGameUnlock.btnTry.Click.Add(Succeed);
        Message.AddListener(MsgType.BACK_MENU_CLICK, OnBackMenuClick, this);
    }

    protected override void OnCloseBtnClick()
    {
        Close();
        _unlockFailCallback?.Invoke();
    }

    FrameState State()
    {
        if (_modelLobby.GetUnlockState(_gameName) == UnlockState.LOCK)
            return FrameState.ShowFreeUnlock;
        var isAmongStages = WindowManager.Opened(WindowId.LB_GAME_MODE) || WindowManager.Opened(WindowId.LB_GAME_STAGE)
            || WindowManager.Opened(WindowId.FINISH);
        return isAmongStages ? FrameState.OnlyCoinUnlock : FrameState.ShowTry;
    }

    void OnCoinUnlock()
    {
        var price = Brief.unlockCoin;
        if (CharModel.inst.gold < price)
        {
            Game.ShowLackOfCoins(price, FreeWay);
            return;
        }

        Game.ShowAskWindow(Question(price), () =>
        {
            // Within one frame, so the coins never go without the game.
            CharModel.inst.UseGold(price);
            _modelLobby.SaveUnlockState(_gameName, UnlockState.UNLOCK);
            Succeed();
        }, null, costs: true);
    }

    void Succeed()
    {
        Close();
        _unlockSuccessCallback?.Invoke();
    }

    void OnBackMenuClick(object? param)
    {
        if (isTopWindow)
            Close();
    }
}
