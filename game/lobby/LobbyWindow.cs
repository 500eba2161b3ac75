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
        Message.AddListener(MsgType.LB_PLAY_GAME_FADE_OUT, OnFadeOut);
    }

    protected override void OnShown()
    {
        base.OnShown();
        Message.Send(MsgType.LOBBY_SHOW);
        MyMainAll.Instance.ShowMyMenu(true);
    }

    protected override void OnDispose()
    {
        Message.RemoveOwner(this);
        base.OnDispose();
        MyMainAll.Instance.ShowMyMenu(false);
    }

    /// <summary>The player has chosen a game. It comes in the next frame, until which nothing else may be chosen.</summary>
    void OnFadeOut(object? param)
    {
        foreach (var panel in App.Root.PanelsOf(this))
            panel.Touchable = false;
    }
}
