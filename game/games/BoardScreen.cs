namespace Parlour;

/// <summary>
/// The screen of a board game. It stands on the root itself, where the hub's windows are hidden meanwhile, on a table of its own,
/// and has the keys as long as nothing lies over it.
/// </summary>
/// <typeparam name="T">The component that holds all of it.</typeparam>
public abstract partial class BoardScreen<T> : SceneObject, IMatch where T : Component
{
    /// <summary>A cover never hides a page quite: between two of them the table must not flash up bare.</summary>
    protected const float DensestCover = 0.5f;

    bool isCovered;

    public T ui { get; private set; } = null!;
    protected PopUps PopUps { get; private set; } = null!;

    /// <summary>The UI package of the screen.</summary>
    protected abstract string Package { get; }

    /// <summary>One of <see cref="Tables"/>.</summary>
    protected abstract Palette Table { get; }

    /// <summary>A game that never says so is never interrupted.</summary>
    public virtual bool IsMatchOver => false;

    protected abstract T Make();

    protected override void Created()
    {
        foreach (var package in new[] { "Common", "Board", Package })
            UITool.LoadUIPackage(package, () => { });
        ui = Make();
        (ui.Palette, ui.HasQuietButtons, ui.FillsWindow) = (Table, true, true);
        App.Root.AddChild(ui);
        PopUps = new(this, ui);
        ui.GetController("screen")?.Changed.Add(App.Stage.ScreenChanged);
    }

    /// <summary>Half a screen is none: the hub then takes the player home.</summary>
    protected override void Failed() => Destroy();

    protected override void Destroyed() => ui?.Dispose();

    protected override void Frame()
    {
        // While a game has the stage, only what lies over it is a window. The key that has just closed it was meant for it.
        var wasCovered = isCovered;
        isCovered = App.Root.TopWindow != null;
        if (isCovered || wasCovered)
            return;
        if (PopUps.Top != null)
            PopUps.OnKeys();
        else if (App.Input.WentDown(Key.Escape))
            GoBack();
        else
            OnKeys();
    }

    /// <summary>What Escape does while no pop-up is open.</summary>
    protected abstract void GoBack();

    /// <summary>Lets a page come out of the table.</summary>
    protected static Tween Uncover(Element cover)
    {
        App.Tweens.Kill(cover);
        (cover.Visible, cover.Alpha) = (true, DensestCover);
        return Tween.Run(t => cover.Alpha = DensestCover * (1 - t), 0.22f).For(cover).OnComplete(() => cover.Visible = false);
    }

    /// <summary>The game's own keys. This is asked in every frame in which nothing covers the screen.</summary>
    protected virtual void OnKeys() { }

    /// <summary>Lets a button of this screen ask before it acts, as <see cref="UIExtend.AskTwice"/> says.</summary>
    protected internal void AskTwice(Button button, Action act, Action asked, Func<bool>? when = null) =>
        button.AskTwice(this, act, asked, when);
}
