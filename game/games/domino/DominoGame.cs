/*
 * Connects Domino to the hub: Game hands over the callbacks, Start registers both scenes by name
 * before it loads the menu, and each scene creates its manager as its single object.
 */
namespace Parlour.Domino;

/// <summary>Domino as the hub knows it.</summary>
public static class DominoGame
{
    public const string Menu = "menu", Board = "board";

    public static readonly BoardGame Game = new("domino", "Domino", MyMainAll._PlayDomino, Start, SaveNow, Leave);

    sealed class MenuScene : Scene
    {
        public override IEnumerable<SceneObject> Objects() => [new DominoMenuManager()];
    }

    sealed class BoardScene : Scene
    {
        public override IEnumerable<SceneObject> Objects() => [new DominoGameManager()];
    }

    static void Start()
    {
        App.Scenes.Add(Menu, () => new MenuScene());
        App.Scenes.Add(Board, () => new BoardScene());
        App.Scenes.Load(Menu);
    }

    /// <summary>
    /// Does nothing while the menu shows, as no DominoGameManager is among the objects then.
    /// </summary>
    static void SaveNow() => App.Scenes.Objects.OfType<DominoGameManager>().FirstOrDefault()?.SaveGame();

    static void Leave() => DominoSoundManager.Instance.Stop();
}
