/*
 * Registers 2048 with the hub and hands over the callbacks that start, save and leave it.
 */
namespace Parlour.G2048;

/// <summary>2048 as the hub knows it.</summary>
public static class Board2048
{
    public const string Scene = "Board2048";

    public static readonly BoardGame Game = new("2048", "2048", MyMainAll._Play2048, Start, SaveNow, Leave);

    sealed class BoardScene : Scene
    {
        public override IEnumerable<SceneObject> Objects() => [new MenuManager()];
    }

    static void Start()
    {
        App.Scenes.Add(Scene, () => new BoardScene());
        // GameManager2048.Created reads this flag to choose the saved board or a new game, so it
        // is set before the scene loads.
        StaticData2048.inst._loadSaved = true;
        App.Scenes.Load(Scene);
    }

    static void SaveNow() => App.Scenes.Objects.OfType<MenuManager>().FirstOrDefault()?.SaveNow();

    static void Leave() => SoundManager2048.Instance.Stop();
}
