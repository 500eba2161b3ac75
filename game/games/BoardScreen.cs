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

    const float QuestionTime = 3;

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

    /// <summary>
    /// Lets a button end something that the player would miss, which must not happen by a slip:
    /// the first press only asks. Enter, pressed by habit, asks too, but doesn't answer: for that the player has to reach for the button.
    /// </summary>
    /// <param name="button">Its title becomes the question for a while. Another title takes the question back.</param>
    /// <param name="act">What the second press does.</param>
    /// <param name="asked">Hears of the first press, for its sound.</param>
    /// <param name="question">What stands on the button.</param>
    /// <param name="when">Whether there is something to lose; without it the first press acts.</param>
    protected internal void AskTwice(Button button, Action act, Action asked, string question = "Sure?", Func<bool>? when = null)
    {
        var (title, isLead) = (button.Title, button.IsLead);
        var pressedAt = double.NegativeInfinity;
        Routine? asking = null;

        button.Click.Add(() =>
        {
            // A double click is one press: its second half hasn't read the question.
            if (App.Time.RealNow - pressedAt < Stage.DoubleClick)
                return;
            pressedAt = App.Time.RealNow;

            var hasAsked = asking is { IsRunning: true } && button.Title == question;
            asking?.Stop();
            if (!hasAsked && when?.Invoke() != false)
            {
                asked();
                asking = Start(Ask());
                return;
            }

            PutBack();
            act();
        });

        IEnumerable<Wait> Ask()
        {
            (title, isLead) = (button.Title, button.IsLead);
            (button.Title, button.IsLead) = (question, false);
            App.Stage.LeadTo(button);
            yield return Wait.Seconds(QuestionTime);
            PutBack();
        }

        void PutBack()
        {
            if (button.Title == question)
                (button.Title, button.IsLead) = (title, isLead);
        }
    }
}
