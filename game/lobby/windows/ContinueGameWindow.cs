using Parlour.UI.Lobby;

namespace Parlour;

/// <summary>Offers to go on with the stage that was left last. The hub's panel over it takes the touches.</summary>
public sealed class ContinueGameWindow : WindowExtend
{
    public ContinueGameWindow() => Modal = true;

    /// <summary>The window that is open now.</summary>
    public static ContinueGameWindow? _instance => WindowManager.Get(WindowId.LB_CONTINUE_GAME) as ContinueGameWindow;

    /// <summary>The stage waits as it was left. Most puzzles begin it anew.</summary>
    public static bool KeepsBoard
    {
        get
        {
            var model = LobbyModel.inst;
            return GameManager.inst.KeepsBoard(model.GetLastPlayGame(), model.GetLastPlayMode(), model.GetLastPlayStage());
        }
    }

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        var _uiPanel = (UIContinueGameFrame)ContentPane!;
        var (model, game) = (LobbyModel.inst, LobbyModel.inst.GetLastPlayGame());
        _uiPanel.imgGame.ctrlGame.SelectedIndex = (int)game;
        // A stage's number doesn't stand alone on a line.
        var stage = LobbyUtils.GetStageName(game, model.GetLastPlayMode(), model.GetLastPlayStage()).Replace(' ', '\u00A0');
        var question = KeepsBoard ? GameText._("Go on with {0}, {1}?") : GameText._("Back to {0}, {1}?");
        _uiPanel.txtStage.Text = string.Format(question, LobbyUtils.GetGameName(game), stage);
        _uiPanel.Touchable = _uiPanel.frame.btnClose.Visible = false;
    }

    public void MyUIBntOnOKClick()
    {
        Close();
        var model = LobbyModel.inst;
        LobbyUtils.JoinGame(model.GetLastPlayStage(), model.GetLastPlayMode(), model.GetLastPlayGame(), goesOn: true);
    }

    public void MyUIBntClose() => OnCloseBtnClick();

    /// <summary>That stage isn't wanted, so it isn't offered at every start.</summary>
    protected override void OnCloseBtnClick()
    {
        LobbyModel.inst.SetLastPlayComplete(true);
        base.OnCloseBtnClick();
    }
}
