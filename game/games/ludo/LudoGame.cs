namespace Parlour.Ludo;

/// <summary>Ludo as the hub knows it. A game is played at one sitting: nothing of it is stored.</summary>
public static class LudoGame
{
    public const string Scene = "LudoMENU";

    public static readonly BoardGame Game = new("ludo", "Ludo", MyMainAll._PlayLudo, Start, () => { }, Leave);

    sealed class MenuScene : Scene
    {
        public override IEnumerable<SceneObject> Objects() => [new OfflineMainMenuCanvas()];
    }

    static void Start()
    {
        App.Scenes.Add(Scene, () => new MenuScene());
        App.Scenes.Load(Scene);
    }

    /// <summary>The game ends before its sounds do, or it could start another one.</summary>
    static void Leave()
    {
        App.Scenes.Objects.OfType<OfflineMainMenuCanvas>().FirstOrDefault()?.EndGame();
        LudoSoundManager.Instance.Stop();
    }
}
