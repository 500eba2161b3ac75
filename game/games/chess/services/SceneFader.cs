namespace Parlour.Chess;

/// <summary>Changes the scene behind a dark veil. One change at a time: what is asked for while it closes was a second tap.</summary>
public sealed class SceneFader
{
    static readonly SKColor sceneTransitionColor = SKColors.Black;

    Component? _fader;

    public static SceneFader Instance => App.One<SceneFader>();

    public void ChangeSceneWithFade(string scene)
    {
        if (scene.Length > 0)
            FadeToScene(scene, sceneTransitionColor, MyDef.sceneTransitionDuration / 2, MyDef.sceneTransitionDuration / 2);
    }

    public static void ChangeSceneWithoutTransition(string scene)
    {
        if (scene.Length == 0)
            return;
        GDManager.Instance.SaveData();
        MyUtil.PauseGame(false);
        App.Scenes.Load(scene);
    }

    public void RestartCurrentScene(bool withFade)
    {
        if (withFade)
            ChangeSceneWithFade(App.Scenes.Active);
        else
            ChangeSceneWithoutTransition(App.Scenes.Active);
    }

    /// <summary>Takes the veil away at once.</summary>
    public void End()
    {
        _fader?.Dispose();
        _fader = null;
    }

    void FadeToScene(string sceneName, SKColor color, float durationIn, float durationOut)
    {
        if (_fader is { Touchable: true })
            return;
        // Whoever leaves a scene that still becomes clear sees it darken from there.
        var darkness = _fader?.Alpha ?? 0;
        End();
        var fader = _fader = new() { Name = "Scene Fader", Opaque = true, SortingOrder = 1000, Alpha = darkness };
        fader.Resize(Root.DesignWidth, Root.DesignHeight);
        var veil = fader.AddChild(new Graph { Color = color });
        veil.MoveTo(-4000, -4000);
        veil.Resize(8640, 9136);
        App.Root.AddChild(fader);

        Tween.Run(t => fader.Alpha = float.Lerp(darkness, 1, t), durationIn).By(Eases.Linear).Unscaled().For(fader).OnComplete(() =>
        {
            ChangeSceneWithoutTransition(sceneName);
            // The new scene can be played while it becomes clear.
            fader.Touchable = false;
            Tween.Run(t => fader.Alpha = 1 - t, durationOut).By(Eases.Linear).Unscaled().For(fader).OnComplete(End);
        });
    }
}
