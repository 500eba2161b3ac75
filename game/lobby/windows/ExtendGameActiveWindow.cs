using Parlour.UI.Lobby;

namespace Parlour;

/// <summary>Tells that another game is open now, and offers to play it or to go on with this one.</summary>
public sealed class ExtendGameActiveWindow : WindowExtend
{
    readonly GameName _extendGameName;
    readonly bool _isExtend;

    /// <param name="extendGameName">The game on offer.</param>
    /// <param name="isExtend">It is the extension of the one that is being played.</param>
    public ExtendGameActiveWindow(GameName extendGameName, bool isExtend)
    {
        (_extendGameName, _isExtend) = (extendGameName, isExtend);
        Modal = true;
    }

    protected override void OnInit()
    {
        base.OnInit();
        var _uiPanel = (UIExtendGameActiveFrame)ContentPane!;
        _uiPanel.imgGame.ctrlGame.SelectedIndex = (int)_extendGameName;
        _uiPanel.ctrlIsExtend.SelectedIndex = _isExtend ? 1 : 0;
        _uiPanel.txtGameName.Text = string.Format(GameText.COMMON_12, _isExtend ? GameText.COMMON_13 : LobbyUtils.GetGameName(_extendGameName));
        _uiPanel.btnPlayRightNow.Click.Add(OnPlayRightNow);
        _uiPanel.btnPlayNextTime.Click.Add(GoOn);
    }

    protected override void OnCloseBtnClick() => GoOn();

    void OnPlayRightNow()
    {
        WindowManager.CloseAllWindow();
        LobbyUtils.GetFirstNotPassLevel(_extendGameName, out var mode, out var stage);
        LobbyUtils.JoinGame(stage, mode, _extendGameName);
    }

    static void GoOn()
    {
        var (model, game, mode) = (LobbyModel.inst, GameSltInfo.name, GameSltInfo.mode);
        WindowManager.CloseAllWindow();
        if (model.GetPassStageNum(game, mode) < model.GetLevelInfo(mode, game).stageNum)
            LobbyUtils.JoinNextStage(null);
        else if (!model.HasNextMode(mode, game))
            LobbyUtils.OpenGameMode(game, mode);
        else if (model.GetUnlockCount(game, mode + 1) > 0)
            LobbyUtils.JoinGame(1, mode + 1, GameName.DEF);
        else
        {
            // The offer leaves by itself, so there has to be something below it.
            LobbyUtils.OpenGameMode(game, mode);
            WindowManager.Open(WindowId.LB_GAME_MODE_UNLOCK, null, game, mode + 1, () =>
            {
                WindowManager.CloseAllWindow();
                LobbyUtils.JoinNextStage(null);
            }, null);
        }
    }
}
