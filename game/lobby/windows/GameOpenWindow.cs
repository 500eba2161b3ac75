/*
 * Fills the frame with the picture and name of the game passed in; the play button then closes the
 * window, opens that game's mode list and shuts the lobby behind it.
 */
using Parlour.UI.Lobby;

namespace Parlour;

/// <summary>Announces a game that the player's level has opened.</summary>
public sealed class GameOpenWindow : WindowExtend
{
    readonly GameName _gameName;

    public GameOpenWindow(GameName gameName)
    {
        _gameName = gameName;
        Modal = true;
    }

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        var _frmGameOpen = (UIGameOpenFrame)ContentPane!;
        // The game's enum value picks the picture's page, so the two orders must match.
        _frmGameOpen.imgGame.ctrlGame.SelectedIndex = (int)_gameName;
        _frmGameOpen.txtGame.Text = string.Format(GameText.COMMON_19, LobbyUtils.GetGameName(_gameName));
        _frmGameOpen.btnPlayRightNow.Click.Add(OnPlayRightNow);
        _frmGameOpen.btnPlayNextTime.Click.Add(Close);
    }

    void OnPlayRightNow()
    {
        Close();
        LobbyUtils.OpenGameMode(_gameName, GameMode.DEF);
        WindowManager.Close(WindowId.LOBBY);
    }
}
