namespace Parlour.UI.Lobby;

/// <summary>Heads the lobby's lists: the way back and a title.</summary>
public partial class UILobbyTitleCom
{
    /// <summary>Where the back button leads; the window around sets it.</summary>
    public Action? calleeBack;

    public void InitTitle(string name) => lblTitle.Text = name;

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        // The layout's own transition brings the title in.
        lblTitle.SetScale(0);
        btnBack.Click.Add(() => calleeBack?.Invoke());
    }
}
