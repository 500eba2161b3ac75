namespace Parlour.Dice;

/// <summary>Dice as the hub knows it. A game is played at one sitting; results and settings are stored when they change.</summary>
public static class DiceGame
{
    public const string Menu = "MenuKES", Board = "BoardKES";

    public static readonly BoardGame Game = new("dice", "Dice", MyMainAll._PlayKestro, Start, () => { }, Leave);

    sealed class MenuScene : Scene
    {
        public override IEnumerable<SceneObject> Objects() => [new KesMenuManager()];
    }

    sealed class BoardScene : Scene
    {
        public override IEnumerable<SceneObject> Objects() => [new KesGameManager()];
    }

    static void Start()
    {
        App.Scenes.Add(Menu, () => new MenuScene());
        App.Scenes.Add(Board, () => new BoardScene());
        App.Scenes.Load(Menu);
    }

    static void Leave() => KesSoundManager.Instance.Stop();
}
