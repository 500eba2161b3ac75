using SkiaSharp;

namespace Parlour.Engine;

public enum Quality { Plain, Full }

/// <summary>
/// The stage between the player and the tree of elements: finds what a finger presses, who hears a key, and what of the
/// picture has to be drawn again.
/// </summary>
public sealed partial class Stage : IDisposable
{
    /// <summary>What follows the finger, such as a piece that can be carried, is moved by it from here on, and no longer clicked.</summary>
    public const float ClickSlack = 10;

    /// <summary>The second half of a double click, or of a finger's double tap, comes down no further from the first.</summary>
    public const float DoubleClickReach = 32;

    /// Every finger slips a little. Where nothing follows it, that changes nothing up to here.
    const float Slip = 20;

    /// No hand slips as far as this: it is a swipe, even where nothing follows it.
    const float LongestSlip = 60;

    /// <summary>Two presses within this time are one double click.</summary>
    public const double DoubleClick = 0.3;

    /// <summary>Many systems take even these for one.</summary>
    public const double SlowDoubleClick = 0.5;

    /// So long a result is seen until whoever presses on and on means what leads on from it.
    const double ReadingTime = 1.5;

    readonly List<Element> captors = [];
    readonly List<SKRect> damage = [];
    Palette palette = Palette.All.Values.First();
    Element? pressed, over, dragCandidate;
    /// Whoever hasn't heard of the touch yet, since it has only brought the window back.
    Element? heldBackFrom;
    Component? dragTaker;
    Button? held;
    /// What the last press was meant for, or null when that has gone, and what nobody minds pressing too early.
    Element? meantFor, harmless;
    SKPoint pressedAt, meantAt;
    /// Until then a press in the same place is meant for it, too. Behind a shield each hurried one makes that longer, up to its end.
    double meantUntil, shieldedUntil, pressTime = double.NegativeInfinity;
    /// What is to be seen first, and until when. A break that covers it makes that later.
    Element? news;
    double newsUntil;
    /// When a finger came down or Enter was pressed, whether that counted or not.
    double lastPress;
    bool isClick;

    internal Stage()
    {
        Root = new Root();
        Root.EnterStage(true);
    }

    public Root Root { get; }

    /// <summary>The colours in force. Everything on the stage follows at once.</summary>
    public Palette Palette
    {
        get => palette;
        set
        {
            if (palette == value)
                return;
            palette = value;
            RedrawAll();
            Root.PaletteChanged();
        }
    }

    /// <summary>How much work the picture may make. The lower quality leaves out the soft shadows, which take the most time.</summary>
    public Quality Quality
    {
        get;
        set
        {
            field = value;
            Forget();
        }
    } = Quality.Full;

    public Markup Markup { get; set; } = new();
    public ExternalLoader ExternalLoader { get; set; } = new();
    /// <summary>Translates the texts inside packages; null leaves them as they are.</summary>
    public Func<string, string>? Strings { get; set; }
    public bool IsRightToLeft { get; set; }

    /// <summary>
    /// What the texts speak, such as "ja" or "zh-TW".
    /// Scripts that Open Sans lacks take the letter forms of this language.
    /// </summary>
    public string Language { get; set; } = "zh-CN";

    /// <summary>The toolkit's own sounds: those of clicks.</summary>
    public SoundSource Sounds { get; } = new();
    public Clip? ClickSound { get; set; }

    /// <summary>What the player drags along.</summary>
    public Element? Dragged { get; internal set; }

    /// <summary>The pointer is on something that takes touches.</summary>
    public bool IsPointerOnElement => Root.Hit(App.Input.Pointer) != null;

    /// <summary>The last press of a finger has met something, and was meant for it.</summary>
    public bool HasMet => pressed != null;

    /// <summary>Lets go of all kept pictures; what is still seen is drawn again.</summary>
    public void Forget()
    {
        ForgetDrawn();
        Pictures.Forget();
        RedrawAll();
    }

    static void ForgetDrawn()
    {
        App.One<SurfaceCache>().Clear();
        Pictures.ForgetDrawn();
    }

    public bool IsCapturedBy(Element element) => captors.Contains(element);

    /// <summary>Another pane, or a dragged element, already follows this touch.</summary>
    internal bool IsDragTaken(Component by) => Dragged != null || dragTaker != null && dragTaker != by;

    internal void TakeDrag(Component by)
    {
        dragTaker = by;
        ForgetClick();
    }

    internal void Capture(Element element)
    {
        if (App.Input.IsPressed && !captors.Contains(element))
            captors.Add(element);
    }

    /// <summary>
    /// Something else lies under the finger now, though in the same component: the second half of a double click isn't meant for it.
    /// </summary>
    public void ScreenChanged() => meantFor = null;

    /// <summary>
    /// The press has brought up a question, or something to choose from. However slow a double click is, its second half answers nothing:
    /// for half a second after the press no other one counts in the same place. One elsewhere does at once.
    /// </summary>
    /// <param name="harmless">What takes nothing when it is pressed, as an arrow that leads back: there it counts sooner.</param>
    public void QuestionAsked(Element? harmless = null)
    {
        (meantFor, this.harmless) = (null, harmless);
        meantUntil = Math.Max(meantUntil, pressTime + SlowDoubleClick);
    }

    /// <summary>
    /// The result of a game has come. Whoever presses on and on, in the same place or by Enter, still means what was there before, until he
    /// has seen it for a while. Nobody else is refused by that.
    /// </summary>
    /// <param name="result">What shows it. Once that goes, all presses count.</param>
    public void LetRead(Element result) => (news, newsUntil) = (result, App.Time.RealNow + ReadingTime);

    /// <summary>
    /// The same where something has gone that the player had to press away: what lay below isn't new, so only a double click or a double
    /// Enter is kept from it, however slow it is.
    /// </summary>
    public void LetSee() => (news, newsUntil) = (Root, App.Time.RealNow + SlowDoubleClick);

    /// <summary>
    /// What lay under the pointer has gone, and the hand may not have noticed. For so long, a press in the same place is still meant for
    /// it, and so is each that follows in a hurry; one elsewhere counts at once. So it is with Enter pressed again and again.
    /// </summary>
    public void ScreenChanged(double seconds) => Shield(seconds, double.PositiveInfinity, App.Input.Pointer);

    /// <summary>
    /// The same for Enter alone, where the pointer has pressed nothing: a click counts at once. Whoever still presses Enter after twice the
    /// time means what there is now.
    /// </summary>
    public void ShieldFromEnter(double seconds) => Shield(seconds, 2 * seconds, new(float.PositiveInfinity, 0));

    void Shield(double seconds, double longest, SKPoint at)
    {
        (meantFor, harmless, meantAt) = (null, null, at);
        (meantUntil, shieldedUntil) = (App.Time.RealNow + seconds, App.Time.RealNow + longest);
    }

    internal void Press(SKPoint at, bool isReturn)
    {
        EndHint();
        ShowFocus(null);
        var isHurried = IsHurried(!isEntering && SKPoint.Distance(at, pressedAt) < DoubleClickReach);
        (isEntering, playsUntil) = (false, 0);
        isClick = true;
        pressedAt = at;
        pressed = Root.Hit(at);

        if (pressed == null || IsMeantForLast(pressed, at) || isHurried)
        {
            pressed = null;
            return;
        }

        Focus = pressed as TextInput;
        held = Above<Button>(pressed);
        held?.Hold(true);
        Use(held);
        dragCandidate = Above<Element>(pressed, e => e.IsDraggable);
        if (Above<Window>(pressed) is { BringToFrontOnClick: true } window)
            Root.BringToFront(window);
        heldBackFrom = isReturn ? Above<Element>(pressed, e => e.IsFinal || e.PlaceAt != null) : null;
        if (heldBackFrom == null)
            pressed.Bubble("touchBegin", at);
        else
            ForgetClick();
    }

    /// <summary>The touch that is going on won't count as a click.</summary>
    internal void ForgetClick()
    {
        isClick = false;
        LetGo();
    }

    internal void Move(SKPoint at)
    {
        resting = 0;
        if (!App.Input.IsPressed)
        {
            HoverOver(Root.Hit(at));
            return;
        }

        var isLed = dragCandidate != null || captors.Exists(c => c.Hears("touchMove") && c is not Component { ScrollPane: not null });
        var way = SKPoint.Distance(at, pressedAt);
        if (way >= (isLed ? ClickSlack : Slip))
            isClick = false;
        if (way >= LongestSlip)
            ForgetClick();
        if (!isClick && dragCandidate is { IsDisposed: false } wanted && Dragged == null && dragTaker == null)
        {
            dragCandidate = null;
            // Held where it was pressed, it doesn't lag behind the finger.
            wanted.StartDrag(pressedAt);
        }

        Dragged?.DragTo(at);
        if (heldBackFrom is { PlaceAt: var placeAt })
        {
            // A hand that slips over the edge of a place hasn't left it.
            if (way < Slip || (placeAt == null ? way < LongestSlip : placeAt(at) is not { } place || place == placeAt(pressedAt)))
                return;
            heldBackFrom = null;
            pressed?.Bubble("touchBegin", pressedAt);
        }
        Tell("touchMove", at);
    }

    internal void Release(SKPoint at)
    {
        var (dragged, button) = (Dragged, held);
        Dragged = dragCandidate = heldBackFrom = dragTaker = null;
        LetGo();
        if (dragged is { IsDisposed: false })
            dragged.Send("dragEnd");

        Tell("touchEnd", at);
        captors.Clear();
        // A hand that has only slipped means the place where it came down. A button forgives more, if the slip ends on it.
        var end = Way(Root.Hit(isClick ? pressedAt : at));
        if ((isClick || button != null && end.Contains(button)) && Way(pressed).Find(end.Contains) is { } clicked)
        {
            Above<Button>(clicked)?.Clicked();
            if (!clicked.IsDisposed)
                clicked.Bubble("click", pressedAt);
        }
        HoverOver(Root.Hit(at));
    }

    internal void Wheel(SKPoint at, float steps)
    {
        resting = 0;
        for (var element = Root.Hit(at); element != null; element = element.Parent)
            if (element is Component { ScrollPane: { } pane } && pane.Wheel(steps))
                return;
    }

    internal void Step()
    {
        // All transitions come first: an update hook sees where everything stands in this frame.
        Root.StepTransitions();
        Root.UpdateBranch();
        Root.WelcomeBack();
        FollowFocus();
        ShowHint();
        newsUntil += App.Time.IsHeld ? App.Time.RealDelta : 0;
    }

    /// <summary>
    /// The second half of a double click belongs to what the first half pressed. If that has brought another screen, whatever
    /// happens to lie there now must not take it: it could start a game or pay for something.
    /// </summary>
    bool IsMeantForLast(Element hit, SKPoint at)
    {
        var (now, below) = (App.Time.RealNow, Way(hit) is [.., var part, _] ? part : hit);
        var until = harmless != null && hit.IsWithin(harmless) ? pressTime + DoubleClick : meantUntil;
        if (below != meantFor && now < until && SKPoint.Distance(at, meantAt) < DoubleClickReach)
        {
            KeepShield();
            return true;
        }
        (meantFor, harmless, meantAt) = (below, null, at);
        (pressTime, meantUntil, shieldedUntil) = (now, now + DoubleClick, 0);
        return false;
    }

    /// <summary>The press follows another one so soon that the player can't have read what has come.</summary>
    /// <param name="isSame">Both are in the same place, or both are Enter.</param>
    bool IsHurried(bool isSame)
    {
        var pause = App.Time.RealNow - lastPress;
        lastPress = App.Time.RealNow;
        return isSame && pause < SlowDoubleClick && App.Time.RealNow < newsUntil && !App.Time.IsHeld
            && news!.IsOnStage && Way(news).TrueForAll(IsOpen);
    }

    void KeepShield() => meantUntil = Math.Max(meantUntil, Math.Min(App.Time.RealNow + DoubleClick, shieldedUntil));

    void Tell(string name, SKPoint at)
    {
        if (captors.Count == 0)
        {
            Root.Hit(at)?.Bubble(name, at);
            return;
        }
        foreach (var captor in captors.ToArray())
            if (!captor.IsDisposed && captor.Hears(name))
                captor.On(name).Send(new() { Sender = captor, Initiator = pressed ?? captor, Pointer = at });
    }

    void LetGo()
    {
        held?.Hold(false);
        held = null;
    }

    void HoverOver(Element? now)
    {
        if (now == over)
            return;
        var (before, after) = (Way(over), Way(now));
        over = now;

        foreach (var left in before.Except(after).ToArray())
        {
            (left as Button)?.Hover(false);
            left.Send("rollOut");
        }

        foreach (var entered in after.Except(before).ToArray())
        {
            (entered as Button)?.Hover(true);
            entered.Send("rollOver");
        }
    }

    static List<Element> Way(Element? element)
    {
        var way = new List<Element>();
        for (; element != null; element = element.Parent)
            way.Add(element);
        return way;
    }

    static T? Above<T>(Element element, Func<T, bool>? test = null) where T : Element =>
        Way(element).OfType<T>().FirstOrDefault(at => test?.Invoke(at) != false);

    public void Dispose() => Root.Dispose();
}
