using Parlour.UI.Board;

namespace Parlour;

/// <summary>
/// The pop-ups of a board game's screen: one at a time, or a second over the first, with a shade below that takes all other touches.
/// Each is there for the finger as soon as it is asked for, and out of its way as soon as it closes; only the picture takes its time.
/// </summary>
public sealed class PopUps(SceneObject owner, Component screen)
{
    readonly Dictionary<Component, Routine> motions = [];
    UIShade? shade;
    Component? leaving;
    Action back = () => { };

    /// Waits below the top one.
    (Component Body, Action Back)? below;

    /// <summary>How long one takes to open or close.</summary>
    public float Seconds { get; set; } = 0.4f;

    /// <summary>How one grows.</summary>
    public Ease Opening { get; set; } = Eases.SoftBackOut;

    /// <summary>They rise from below the screen, and sink there again, instead of growing and shrinking.</summary>
    public bool Slide { get; set; }

    /// <summary>The arrow in the corner of the screen. If it is set here, it can be pressed through the shade.</summary>
    public Element? WayBack { get; set; }

    /// <summary>What stands open, if anything does.</summary>
    public Component? Top { get; private set; }

    /// <param name="body">A child of the screen. It grows round its middle.</param>
    /// <param name="dim">How dark the rest becomes.</param>
    /// <param name="onBack">What Escape does; it closes the pop-up by default.</param>
    /// <param name="over">What is open waits below and comes back afterwards.</param>
    /// <param name="endsGame">
    /// It takes no press on its way: a quick player's last one was still meant for the game. Nor does it take any of many, until it was read.
    /// </param>
    public void Open(Component body, float dim = 0.6f, Action? onBack = null, bool over = false, bool endsGame = false)
    {
        var lastShade = shade;
        if (over && Top != null)
            (below, leaving, shade) = ((Top, back), null, null);
        else
        {
            // Nothing comes back from below what has taken its place.
            if (below is { } waiting)
                Leave(waiting.Body);
            below = null;
            if (Top != null && Top != body)
                Leave(Top);
        }
        (Top, back) = (body, onBack ?? Close);
        App.Stage.QuestionAsked(WayBack);
        if (endsGame)
            App.Stage.LetRead(body);
        if (shade == null)
        {
            shade = screen.AddChild(UIShade.CreateInstance());
            (shade.Visible, shade.WayBack) = (false, WayBack);
        }
        screen.MoveToFront(shade);
        // The shade is already there for the one that goes: it keeps its light.
        if (leaving != null)
            screen.MoveToFront(leaving);
        screen.MoveToFront(body);

        (body.Visible, body.Touchable, shade.Touchable) = (true, !endsGame, true);
        Move(body, Arrive());
        Move(shade, StaticMove.ChangeUIAlphaOpacity(shade, true, dim, Seconds));
        if (lastShade != null && lastShade != shade)
            Move(lastShade, GiveWay(lastShade, shade));

        IEnumerable<Wait> Arrive()
        {
            yield return Wait.Through(Slide ? StaticMove.SlideUIObject(body, true, Seconds)
                : StaticMove.GrowUIObject(body, true, Opening, Seconds));
            body.Touchable = true;
        }
    }

    public void Close()
    {
        if (Top is not { } body)
            return;
        Leave(body);
        App.Stage.ScreenChanged();
        if (below is { } waiting)
        {
            App.Stage.LetSee();
            (Top, back) = waiting;
            below = null;
            screen.MoveToFront(shade!);
            screen.MoveToFront(Top);
            screen.MoveToFront(body);
            return;
        }

        Top = null;
        shade!.Touchable = false;
        Move(shade, StaticMove.ChangeUIAlphaOpacity(shade, false, 0, Seconds));
    }

    /// <summary>Does what Escape means for the pop-up that is open.</summary>
    public void GoBack() => back();

    /// <summary>Is asked in every frame while one is open.</summary>
    public void OnKeys()
    {
        if (Top is not { Touchable: false } && App.Input.WentDown(Key.Escape))
            GoBack();
    }

    /// <summary>While the new shade falls on a pop-up, the table below it stays as dark as it was.</summary>
    IEnumerable<Wait> GiveWay(Component last, Component next)
    {
        var darkness = last.Alpha;
        for (var t = 0f; t < Seconds && Top != null; t += App.Time.Delta)
        {
            last.Alpha = Math.Max(0, 1 - (1 - darkness) / (1 - next.Alpha));
            yield return Wait.EndOfFrame;
        }
        last.Dispose();
    }

    void Leave(Component body)
    {
        leaving = body;
        body.Touchable = false;
        Move(body, Slide ? StaticMove.SlideUIObject(body, false, Seconds)
            : StaticMove.GrowUIObject(body, false, Eases.CubicOut, Seconds));
    }

    /// <summary>A part that turns round on its way goes on from where it is.</summary>
    void Move(Component part, IEnumerable<Wait> motion)
    {
        if (motions.Remove(part, out var last))
            last.Stop();
        motions[part] = owner.Start(motion);
    }
}
