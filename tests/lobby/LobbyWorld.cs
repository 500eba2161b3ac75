namespace Parlour.Tests.Lobby;

/// <summary>The lobby's data and packages, as its scene would have made them ready, but no window yet.</summary>
static class LobbyWorld
{
    public static TestGame Start(params (string Key, int Value)[] stored)
    {
        var game = new TestGame(store =>
        {
            store.Set(PrefsDef.GOLD, 1000);
            foreach (var (key, value) in stored)
                store.Set(key, value);
        });

        UITool.LoadUIPackage("Common", () => { });
        UITool.LoadUIPackage("Lobby", () => { });
        App.Scenes.Add(SceneDef.LOBBY, () => new Empty());
        App.Scenes.Load(SceneDef.LOBBY);
        LobbyModel.inst.Init4Dev();
        CharModel.inst.level = 1;
        HeadlessHost.Run(0.1f);
        return game;
    }

    /// <summary>The pane of an open window, with its opening over.</summary>
    public static T Pane<T>(WindowId id) where T : Component
    {
        HeadlessHost.Run(0.8f);
        return (T)(WindowManager.Get(id)?.ContentPane ?? throw new InvalidOperationException($"{id} isn't open."));
    }

    public static void Confirm() => HeadlessHost.Click(Pane<UI.Common.UIAskWindow>(WindowId.ASK).btnConfirm);

    sealed class Empty : Scene
    {
        public override IEnumerable<SceneObject> Objects() => [];
    }
}
