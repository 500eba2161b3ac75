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

    /// <summary>
    /// Offers a change to who has come through HARD: the extension of this game if it was never played, or else the first
    /// game before it in the lobby that wasn't. The offer takes the place of the finish.
    /// </summary>
    /// <returns>Whether there was anything to offer.</returns>
    public static bool TryOpenExtendGameActive(long finishedStage)
    {
        var (model, game) = (LobbyModel.inst, GameSltInfo.name);
        if (GameSltInfo.mode != GameMode.HARD || finishedStage < model.GetLevelInfo(GameMode.HARD, game).stageNum)
            return false;
        var extension = model.GetGameBrief(game).extendGame;
        var others = model.arrGameShowOrder.TakeWhile(other => other != game)
            .Where(other => model.GetUnlockState(other) != UnlockState.LOCK);
        var offer = others.Prepend(extension).Where(IsNew).Take(1).ToArray();
        if (offer.Length == 0)
            return false;
        WindowManager.Close(WindowId.FINISH);
        WindowManager.Open(WindowId.LB_EXTEND_GAME_ACTIVE, null, offer[0], offer[0] == extension);
        return true;

        bool IsNew(GameName other) => other != game && GameManager.inst.IsPresent(other) && StageModel.inst.GetAllRecord(other)?.Count == 0;
    }

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        var _uiPanel = (UIExtendGameActiveFrame)ContentPane!;
        _uiPanel.imgGame.ctrlGame.SelectedIndex = (int)_extendGameName;
        _uiPanel.ctrlIsExtend.SelectedIndex = _isExtend ? 1 : 0;
        _uiPanel.txtGameName.Text = string.Format(GameText.COMMON_12, _isExtend ? GameText.COMMON_13
            : LobbyUtils.GetGameName(_extendGameName));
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
        else
            LobbyUtils.JoinGame(1, mode + 1, GameName.DEF);
    }
}
