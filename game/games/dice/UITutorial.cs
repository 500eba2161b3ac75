namespace Parlour.UI.Dice;

/// <summary>What lies over the board for a newcomer: a veil, a sentence, a button, and arrows to what is to be pressed.</summary>
public partial class UITutorial
{
    /// <summary>Where an arrow has its tip, and how far it leaps up from its target.</summary>
    const float Tip = 80, Leap = 32, LeapTime = 1.2f;

    readonly List<(Element Target, UIArrow? Arrow, Routine Motion)> pointers = [];
    SceneObject owner = null!;
    double pressedAt;
    bool isPressed;

    public void Initialize(SceneObject screen)
    {
        owner = screen;
        btnNext.Click.Add(() =>
        {
            // The second half of a double click isn't meant for the next sentence. But whoever presses on means it.
            if (App.Time.Now - pressedAt <= Stage.DoubleClick)
                return;
            (isPressed, pressedAt) = (true, App.Time.Now);
        });
    }

    /// <summary>Puts the veil over the board, and over what lies beside it in the window.</summary>
    /// <param name="bottom">How far down it reaches.</param>
    /// <param name="except">Stays as bright as it is.</param>
    public void Cover(float bottom, Element? except = null)
    {
        veil.Visible = true;
        veil.dark.light.MoveTo(veil.dark.light.X, bottom);
        var bright = except == null ? SKRect.Empty : SKRect.Inflate(AreaOf(except), 8, 8);
        veil.hole.MoveTo(bright.Left, bright.Top);
        veil.hole.Resize(bright.Width, bright.Height);
    }

    /// <summary>Says something. The first sentence grows in; each other one takes the place of the last.</summary>
    public void Say(string sentence)
    {
        var text = speech.sentence;
        App.Tweens.Kill(speech);
        speech.Alpha = 1;
        if (!speech.Visible)
        {
            (speech.Visible, text.Text) = (true, sentence);
            Tween.Run(t => speech.ScaleY = t, 0.2f).By(Eases.SoftBackOut).For(speech);
            return;
        }

        speech.SetScale(1);
        Tween.Run(t => text.Alpha = 1 - t, 0.2f).For(speech).OnComplete(() =>
        {
            text.Text = sentence;
            Tween.Run(t => text.Alpha = t, 0.2f).For(speech);
        });
    }

    public void Hush()
    {
        App.Tweens.Kill(speech);
        Tween.Run(t => speech.ScaleY = 1 - t, 0.2f).For(speech).OnComplete(() => speech.Visible = false);
    }

    /// <summary>Makes room for longer thoughts.</summary>
    public void Widen() =>
        Tween.To(() => speech.Height, height => speech.Height = height, 250, 0.7f).For(speech.sentence);

    /// <summary>Asks for yes or no.</summary>
    public void Ask(string question, Action<bool> answer)
    {
        speech.sentence.Height = 118;
        Say(question);
        App.Stage.LeadTo(btnYes);
        foreach (var button in new Button[] { btnYes, btnNo })
        {
            button.Click.Add(() => answer(button == btnYes));
            Tween.Run(t =>
            {
                button.Visible = true;
                button.Show(new(Scale: t));
            }, 0.5f).By(Eases.SoftBackOut).After(0.4f).For(button);
        }
    }

    /// <summary>Gives the player time to read. Whoever presses the button has read enough.</summary>
    public IEnumerable<Wait> Pause(float seconds)
    {
        for (var t = 0f; t < seconds && !isPressed; t += App.Time.Delta)
            yield return Wait.NextFrame;
    }

    /// <summary>Waits for the button.</summary>
    public IEnumerable<Wait> Next()
    {
        btnNext.Alpha = 1;
        App.Stage.LeadTo(btnNext);
        while (!isPressed)
            yield return Wait.NextFrame;
        (isPressed, btnNext.Alpha) = (false, 0.5f);
        PointAt(0, false);
    }

    /// <summary>Lets things pulse that are to be pressed. What was pointed at before is left alone from now on.</summary>
    /// <param name="after">Seconds until then: a player who knows what to do needs no arrows.</param>
    /// <param name="withArrows">Arrows leap above them, too.</param>
    public void PointAt(float after, bool withArrows, params Element[] targets)
    {
        foreach (var pointer in pointers.ToList())
            Leave(pointer.Target);
        foreach (var (target, arrow) in targets.Zip([arrow0, arrow1]))
            pointers.Add((target, withArrows ? arrow : null, owner.Start(Point(after, target, withArrows ? arrow : null))));
    }

    /// <summary>Stops pointing at something.</summary>
    public void Leave(Element target)
    {
        foreach (var pointer in pointers.Where(pointer => pointer.Target == target))
        {
            pointer.Motion.Stop();
            target.Show(null);
            if (pointer.Arrow != null)
                pointer.Arrow.Visible = false;
        }
        pointers.RemoveAll(pointer => pointer.Target == target);
    }

    IEnumerable<Wait> Point(float after, Element target, UIArrow? arrow)
    {
        yield return Wait.Seconds(after);
        var area = AreaOf((target as UIDie)?.face ?? target);
        for (var t = 0f; ; t += App.Time.Delta)
        {
            target.Show(new(Scale: 1 + 0.12f * MathF.Abs(MathF.Sin(t % 1 * 3 * MathF.PI)) * (1 - t % 1)));
            if (arrow != null)
            {
                var height = Leap * MathF.Pow(MathF.Sin(t / LeapTime * MathF.PI), 2);
                arrow.MoveTo(area.MidX - arrow.Width / 2, area.Top - Tip - height);
                (arrow.Visible, arrow.Alpha) = (true, Math.Min(1, t / 0.1f));
            }
            yield return Wait.NextFrame;
        }
    }

    SKRect AreaOf(Element target)
    {
        var corner = GlobalToLocal(target.LocalToGlobal(SKPoint.Empty));
        return SKRect.Create(corner.X, corner.Y, target.Width, target.Height);
    }
}
