/*
 * Leaves the stages to holderStages, which is told how many modes there are and reports the chosen
 * one to OnSltChange. That writes GameSltInfo.mode, the shared state that the title and the way
 * back use. Closing reopens the mode list at the mode last reported.
 */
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
        // Reads the selection at construction, so GameSltInfo.name has to be set before the window
        // is made.
        curBrief = _model.GetGameBrief(GameSltInfo.name);
        Modal = true;
        fitType = FitScreen.FullScreen;
    }

    protected override void OnInit()
    {
        base.OnInit();
        _frmGameStage = (UIGameStageFrame)ContentPane!;
        _frmGameStage.comTitle.calleeBack = OnCloseBtnClick;
        CloseOnBack();
        _frmGameStage.holderStages.InitLevels(curBrief.arrInfos.Count, OnSltChange);
    }

    void OnSltChange(int mode)
    {
        GameSltInfo.mode = (GameMode)mode;
        _frmGameStage.comTitle.InitTitle(LobbyUtils.GetModeName(GameSltInfo.mode, GameSltInfo.name), GameSltInfo.name);
    }

    protected override void OnCloseBtnClick()
    {
        WindowManager.Close(windowId);
        LobbyUtils.OpenGameMode(GameSltInfo.name, GameSltInfo.mode);
        Message.Send(MsgType.LB_PLAY_GAME_FADE_IN);
    }
}
