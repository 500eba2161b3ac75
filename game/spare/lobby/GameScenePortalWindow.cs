namespace Parlour;

/// <summary>Covers the screen while a scene loads.</summary>
public sealed class GameScenePortalWindow : WindowExtend
{
    public GameScenePortalWindow() => fitType = FitScreen.FullScreen;

    public void CloseSelf() => WindowManager.Close(windowId);
}
