namespace Parlour;

/// <summary>The splash. It loads what the lobby needs, leads there and goes as soon as the lobby stands.</summary>
public sealed class PreloadWindow : WindowExtend
{
    static readonly string[] Packages = ["Common", "Lobby"];

    const float Transition = 0.22f;

    int loadCount;

    public PreloadWindow() => fitType = FitScreen.FullScreen;

    protected override void OnInit()
    {
        base.OnInit();
        // The first picture is there at once.
        Motions = WindowMotion.None;
        Message.AddListener(MsgType.LOBBY_SHOW, OnLobbyShow, this);
        Message.AddListener(MsgType.THIRD_INITILIZED, OnThirdInitialized, this);
        // The splash is on screen before the work begins.
        App.Timers.CallLater(LoadPackages);
    }

    protected override void OnDispose()
    {
        App.Timers.Remove(LoadPackages);
        App.Timers.Remove(PreloadFinish);
        base.OnDispose();
    }

    void LoadPackages()
    {
        // Without these there is no lobby to lead to.
        if (!Array.TrueForAll(Packages, package => App.Guard(() => UITool.LoadUIPackage(package, OnLoadUiResComplete))))
            Trouble.End();
    }

    void OnLoadUiResComplete()
    {
        if (++loadCount == Packages.Length)
            LobbyUtils.GoToLobby();
    }

    void OnLobbyShow(object? _)
    {
        App.Root.BringToFront(this);
        App.Timers.Add(Transition, 1, PreloadFinish);
    }

    /// <summary>A service that the lobby would have to wait for can end the splash early.</summary>
    void OnThirdInitialized(object? _) => Core.Inst.Start(DelayClose());

    IEnumerable<Wait> DelayClose()
    {
        yield return Wait.Seconds(0.1f);
        if (!IsDisposed)
            PreloadFinish();
    }

    void PreloadFinish()
    {
        // Fades away over the lobby.
        Motions = WindowMotion.Dialog;
        Close();
        Message.Send(MsgType.PRELOAD_FINISH);
    }
}
