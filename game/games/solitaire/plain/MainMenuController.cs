using Parlour.UI.Solitaire;

namespace Parlour.Solitaire;

/// <summary>
/// An older way into the game: a title in front of the home panel, with settings of its own. No road of the game leads here; developers
/// open it with --edit.
/// </summary>
public sealed class MainMenuController(SoluteSceneManager scene) : SceneObject
{
    const string Scene = "SoliteTitle";

    sealed class TitleScene : Scene
    {
        public override IEnumerable<SceneObject> Objects()
        {
            var scene = new SoluteSceneManager();
            return [scene, new MainMenuController(scene)];
        }
    }

    public static void Open()
    {
        App.Scenes.Add(Scene, () => new TitleScene());
        App.Scenes.Load(Scene);
    }

    protected override void Created()
    {
        var setting = new SettingController(scene);
        var ui = scene.ui.AddChild(UIMainMenu.CreateInstance());
        SoluteSceneManager.Texts.Fill(ui);

        SoluteSceneManager.OnClick(ui.btnStart, () =>
        {
            ui.Visible = false;
            scene.ShowHome();
        });
        SoluteSceneManager.OnClick(ui.btnSettings, () =>
        {
            ui.Visible = false;
            setting.ShowSetting(false);
        });
    }
}
