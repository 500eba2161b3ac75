namespace Parlour;

/// <summary>The lobby's home. It is empty: what the player sees and presses is the hub's menu above it.</summary>
public sealed class LobbyWindow : WindowExtend
{
    public LobbyWindow()
    {
        Modal = true;
        fitType = FitScreen.FullScreen;
    }

    protected override void OnInit()
    {
        base.OnInit();
        ContentPane!.Touchable = false;
        // The tiles above it arrive one by one.
        Motions = WindowMotion.None;
    }

    protected override void OnShown()
    {
        base.OnShown();
        // Whoever comes back finds them in their places.
        Motions = WindowMotion.Screen;
        Message.Send(MsgType.LOBBY_SHOW);
    }
}
