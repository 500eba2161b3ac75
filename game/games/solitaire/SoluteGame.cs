/*
 * Gives the hub the callbacks that start, save and silence Solitaire, and keeps no game state:
 * saving looks up the manager among the scene's objects.
 */
namespace Parlour.Solitaire;

/// <summary>Solitaire as the hub knows it.</summary>
public static class SoluteGame
{
    public const string Scene = "OneSceneOnly";

    public static readonly BoardGame Game = new("solitaire", "Solitaire", MyMainAll._PlaySolute, Start, SaveNow, Leave);

    sealed class TableScene : Scene
    {
        public override IEnumerable<SceneObject> Objects() => [new SoluteSceneManager()];
    }

    static void Start()
    {
        App.Scenes.Add(Scene, () => new TableScene());
        App.Scenes.Load(Scene);
    }

    /// <summary>
    /// With no SoluteSceneManager among the objects, nothing is saved and nothing fails.
    /// </summary>
    static void SaveNow() => App.Scenes.Objects.OfType<SoluteSceneManager>().FirstOrDefault()?.SaveNow();

    static void Leave() => AudioController.Instance.Stop();
}
