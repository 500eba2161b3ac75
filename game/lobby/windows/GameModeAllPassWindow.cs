using Parlour.UI.Lobby;

namespace Parlour;

/// <summary>Celebrates a mode whose stages are all passed. The hub's panel over it takes the touches.</summary>
public sealed class GameModeAllPassWindow : WindowExtend
{
    /// Whoever hurries on from the card below still gets to see it.
    const float Rest = 0.5f;

    public GameModeAllPassWindow() => Modal = true;

    /// <summary>The window that is open now.</summary>
    public static GameModeAllPassWindow? _instance => WindowManager.Get(WindowId.LB_GAME_MODE_ALL_PASS) as GameModeAllPassWindow;

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        var _frmAllPass = (UIGameModeAllPassFrame)ContentPane!;
        var (game, mode) = (GameSltInfo.name, GameSltInfo.mode);
        _frmAllPass.txtMode.Text = $"{LobbyUtils.GetGameName(game)} · {LobbyUtils.GetModeName(mode, game)}";
        _frmAllPass.txtStages.Text =
            string.Format(GameText._("All {0} stages are solved."), LobbyModel.inst.GetLevelInfo(mode, game).stageNum);
        _frmAllPass.t0.Play();
        _frmAllPass.frmTossed.Toss();
        _frmAllPass.Touchable = _frmAllPass.frame.btnClose.Visible = false;
        RestPanels(Rest);
        App.Stage.LetRead(this);
    }

    public override void Close()
    {
        base.Close();
        App.Stage.LetSee();
    }
}
