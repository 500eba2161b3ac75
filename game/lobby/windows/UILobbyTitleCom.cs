namespace Parlour.UI.Lobby;

/// <summary>Heads the lobby's lists: the way back and a title.</summary>
public partial class UILobbyTitleCom
{
    /// <summary>Where the back button leads; the window around sets it.</summary>
    public Action? calleeBack;

    /// <param name="name">The title.</param>
    /// <param name="game">The game that it belongs to; DEF when the title is the game's own.</param>
    public void InitTitle(string name, GameName game)
    {
        lblTitle.Text = name;
        ctrlGame.SelectedIndex = game == GameName.DEF ? 0 : 1;
        lblGame.Text = game == GameName.DEF ? "" : LobbyUtils.GetGameName(game);
    }

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        // The layout's own transition brings the title in.
        lblTitle.SetScale(0);
        btnBack.Click.Add(() => calleeBack?.Invoke());
    }
}
