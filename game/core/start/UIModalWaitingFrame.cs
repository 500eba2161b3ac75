namespace Parlour.UI.Preload;

/// <summary>The curtain that hides a change of scene. It opens by itself as soon as there is something to see.</summary>
public partial class UIModalWaitingFrame
{
    protected override void OnAddedToStage()
    {
        base.OnAddedToStage();
        Message.AddListener(MsgType.GAME_START, OnGameStart);
        App.Scenes.Changed += OnSceneChanged;
    }

    protected override void OnRemovedFromStage()
    {
        Message.RemoveListener(MsgType.GAME_START, OnGameStart);
        App.Scenes.Changed -= OnSceneChanged;
        base.OnRemovedFromStage();
    }

    static void OnGameStart(object? _) => App.Root.CloseModalWait();

    static void OnSceneChanged(string scene)
    {
        if (scene is SceneDef.PRELOAD or SceneDef.LOBBY)
            App.Root.CloseModalWait();
    }
}
