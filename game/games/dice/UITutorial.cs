namespace Parlour.UI.Dice;

/// <summary>What lies over the board for a newcomer: a veil, a sentence, a button, and arrows to what is to be pressed.</summary>
public partial class UITutorial
{
    /// <summary>How far above its target an arrow rests, and how far it leaps from there.</summary>
    const float Distance = 128, Leap = 128, LeapTime = 1.2f;

    /// <summary>The second half of a double click isn't meant for the next sentence.</summary>
    const double DoubleClick = 0.3;

    readonly List<(Element Target, UIArrow? Arrow, Routine Motion)> pointers = [];
    SceneObject owner = null!;
    double pressedAt;
    bool isPressed;

    public void Initialize(SceneObject screen)
    {
        owner = screen;
        btnNext.Click.Add(() =>
        {
            isPressed |= App.Time.Now - pressedAt > DoubleClick;
            pressedAt = App.Time.Now;
        });
    }

    /// <summary>Puts the veil over a part of the board, and over what lies beside it in the window.</summary>
    public void Cover(float left, float top, float bottom)
    {
        veil.Visible = true;
        veil.MoveTo(left > 0 ? left : -4000, top > 0 ? top : -4000);
        veil.Resize(4640 - veil.X, bottom - veil.Y);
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
        foreach (var button in new Button[] { btnYes, btnNo })
        {
            button.Visible = true;
            button.Click.Add(() => answer(button == btnYes));
            Tween.Run(t => button.Show(new(Scale: t)), 0.5f).By(Eases.SoftBackOut).After(0.4f).For(button);
        }
    }

    /// <summary>Gives the player time to read. Who presses the button has read enough.</summary>
    public IEnumerable<Wait> Pause(float seconds)
    {
        for (var t = 0f; t < seconds && !isPressed; t += App.Time.Delta)
            yield return Wait.NextFrame;
    }

    /// <summary>Waits for the button.</summary>
    public IEnumerable<Wait> Next()
    {
        btnNext.Alpha = 1;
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
        var middle = GlobalToLocal(target.LocalToGlobal(new SKPoint(target.Width / 2, target.Height / 2)));
        for (var t = 0f; ; t += App.Time.Delta)
        {
            target.Show(new(Scale: 1 + 0.12f * MathF.Abs(MathF.Sin(t % 1 * 3 * MathF.PI)) * (1 - t % 1)));
            if (arrow != null)
            {
                var height = Distance + Leap * MathF.Pow(MathF.Sin(t / LeapTime * MathF.PI), 2);
                arrow.MoveTo(middle.X - arrow.Width / 2, middle.Y - height - arrow.Height / 2);
                (arrow.Visible, arrow.Alpha) = (true, Math.Min(1, t / 0.1f));
            }
            yield return Wait.NextFrame;
        }
    }
}
