using Parlour.UI.Lobby;

namespace Parlour;

/// <summary>Shows the stages of the chosen mode.</summary>
public sealed class GameStageWindow : WindowExtend
{
    readonly LobbyModel _model = LobbyModel.inst;
    readonly GameBrief curBrief;
    UIGameStageFrame _frmGameStage = null!;

    public GameStageWindow()
    {
        curBrief = _model.GetGameBrief(GameSltInfo.name);
        Modal = true;
        fitType = FitScreen.FullScreen;
    }

    protected override void OnInit()
    {
        base.OnInit();
        _frmGameStage = (UIGameStageFrame)ContentPane!;
        _frmGameStage.comTitle.calleeBack = CloseSelf;
        Message.AddListener(MsgType.BACK_MENU_CLICK, OnBackMenuClick);
        _frmGameStage.holderStages.InitLevels(curBrief.arrInfos.Count, OnSltChange);
    }

    protected override void OnDispose()
    {
        Message.RemoveOwner(this);
        base.OnDispose();
    }

    void OnSltChange(int mode)
    {
        GameSltInfo.mode = (GameMode)mode;
        _frmGameStage.comTitle.InitTitle(LobbyUtils.GetModeName(GameSltInfo.mode, GameSltInfo.name), GameSltInfo.name);
    }

    void CloseSelf()
    {
        WindowManager.Close(windowId);
        LobbyUtils.OpenGameMode(GameSltInfo.name, GameSltInfo.mode);
        Message.Send(MsgType.LB_PLAY_GAME_FADE_IN);
    }

    void OnBackMenuClick(object? param)
    {
        if (isTopWindow)
            CloseSelf();
    }
}
