using SkiaSharp;

namespace Parlour.Engine;

/// <summary>
/// The keyboard. Tab starts a focus among the buttons and text fields of what stands in front; while a button has it, the arrow keys
/// move it and Enter or Space presses. Until then Enter presses the lead button, an arrow key starts a focus on from there, and the game
/// has all other keys for itself; where it is played, the arrow keys, too. Left and right turn pages where no button lies that way.
/// Where the arrow keys play, they never lead from button to button: the first one plays and takes the focus away.
/// Where the focus has gone, Tab brings it back to the button that was used last, or else begins with the lead button, with the one
/// to start from, or with the first one that neither leads away nor turns pages.
/// </summary>
public sealed partial class Stage
{
    /// <summary>
    /// How the focus holds its button. No frame may have shown yet where an arrow key has led it; the game may have led it to what the next
    /// Tab is meant for; it may stay for Enter alone; or it waits on a button that can't be pressed just now.
    /// </summary>
    enum Hold { Firm, Unseen, Led, Loose, Waiting }

    /// The ring of a focus that stays for Enter alone. The next Tab changes nothing else that can be seen.
    const float LooseAlpha = 0.4f;

    /// So long after the last arrow key that the game had, the next one may still be meant for it, whatever has come meanwhile. So is
    /// each that follows in a hurry, but none after the longest time.
    const double PlaysOn = 1, Hurry = 0.5, LongestHurry = 2;

    /// The buttons that were pressed, had the focus or come next, the last one at the end. Behind a dialog waits what has opened it.
    readonly List<Button> used = [];
    readonly FocusRing focusRing = new() { Name = "focusRing", Touchable = false, Visible = false, SortingOrder = int.MaxValue - 1 };
    Element? focus;
    Hold hold;

    /// The last press was one of Enter or Space, whatever arrow keys have followed.
    bool isEntering;

    /// Until then an arrow key starts no focus. Each hurried one makes that longer, up to the second time.
    double playsUntil, playsAtMost;

    /// <summary>The last button was used by keys, and not by a finger.</summary>
    public bool IsByKeys { get; private set; }

    /// <summary>The text field that takes typing, or the button that Enter presses.</summary>
    public Element? Focus
    {
        get => focus;
        set
        {
            if (focus == value)
                return;
            var before = focus;
            (focus, hold) = (value, Hold.Firm);
            Use(value as Button, byKeys: true);
            before?.Invalidate();
            value?.Invalidate();
            before?.Send("focusOut");
            App.Host.WantText(value is TextInput ? value.LocalToGlobal(value.Area) : null);
        }
    }

    /// <summary>
    /// The button has done what it was reached for. Enter presses it again and the next Tab still finds it, but the arrow keys are the
    /// game's.
    /// </summary>
    public void LoosenFocus() => hold = Hold.Loose;

    /// <summary>The button has done all that there was to do, and rests. The focus stays on it, and keys lead on from there.</summary>
    public void KeepFocus() => hold = Hold.Waiting;

    /// <summary>
    /// Whoever knows what comes next says so: Tab leads there, but for a player who has gone on to other buttons meanwhile. A focus that
    /// waits for a button goes along, and so does one that is left on something spent when a lead button comes next.
    /// </summary>
    public void LeadTo(Button next)
    {
        if (next == focus || next.IsLead && focus is Button { IsSpent: true })
        {
            Focus = next;
            hold = Hold.Led;
        }
        else if (hold == Hold.Waiting)
            Focus = next;
        else
            Use(next, IsByKeys);
    }

    internal void Type(string text) => (focus as TextInput)?.Type(text);

    /// <summary>True when the toolkit used the key, so that the game doesn't hear of it.</summary>
    internal bool Press(Key key, KeyModifiers modifiers, bool isRepeat = false)
    {
        EndHint();
        // Held down they would go on through whatever comes next, or buy one hint after another.
        if (isRepeat && key is Key.Enter or Key.Space)
            return true;
        if (focus is TextInput { IsOnStage: true } input && input.Press(key, modifiers))
            return true;
        var (isAgain, isEnter) = (isEntering, key is Key.Enter or Key.Space);
        if (key is not (Key.Left or Key.Right or Key.Up or Key.Down))
            (isEntering, playsUntil) = (isEnter, 0);
        if (isEnter)
        {
            var isHurried = IsHurried(isAgain);
            if (isAgain && App.Time.RealNow < Math.Min(meantUntil, shieldedUntil))
            {
                KeepShield();
                return true;
            }
            if (isHurried)
                return true;
            shieldedUntil = 0;
            IsByKeys = true;
        }
        var held = hold;
        if (held == Hold.Led)
            hold = Hold.Firm;
        var from = focus is Button reached && (held == Hold.Waiting || CanPress(reached)) ? reached : isAgain ? PressedInList : null;
        switch (key)
        {
            case Key.Tab:
                WalkTo(held is Hold.Led or Hold.Loose ? focus : Next(Stops(), modifiers.HasFlag(KeyModifiers.Shift), hasPressed: isAgain));
                hold = focus is Button led && !CanPress(led) ? Hold.Waiting : Hold.Firm;
                return true;
            case Key.Enter or Key.Space when focus is Button button:
                if (held != Hold.Unseen && CanPress(button))
                    button.FireClick();
                return true;
            case Key.Enter when Lead(Stops()) is { } lead:
                lead.FireClick();
                return true;
            case Key.Left or Key.Right or Key.Up or Key.Down when held == Hold.Loose || focus is Button && Way(focus).Exists(ArrowsPlay):
                if (!ArrowsPlay(focus!))
                    ShowFocus(null);
                return Turn(key);
            case Key.Left or Key.Right or Key.Up or Key.Down when from != null:
                GoOn(from, key);
                return true;
            case Key.PageUp or Key.PageDown or Key.Home or Key.End:
                return MoveList(key);
            case Key.Left or Key.Right or Key.Up or Key.Down:
                if (ReadOn(key) || Turn(key))
                    return true;
                // What goes by itself at the first key hears this one, too.
                StartFocus(key, isRepeat);
                return false;
            default:
                return false;
        }
    }

    /// <summary>Where pages turn, left and right belong to them, also behind the last one. A focus keeps its place.</summary>
    bool Turn(Key way)
    {
        var turning = Stops().OfType<Button>().Where(stop => stop.Key != Key.None).ToList();
        if (way is Key.Up or Key.Down || turning.Count == 0)
            return false;
        turning.Find(stop => stop.Key == way)?.FireClick();
        if (focus is Button gone && !CanPress(gone))
            ShowFocus(Buttons(Root).Where(button => !Way(button).Exists(IsScrolled))
                .MinBy(button => SKPoint.Distance(Middle(button), Middle(gone))));
        return true;
    }

    /// <summary>
    /// Whoever still plays when something comes in between isn't led away from the lead button: he will press Enter without looking.
    /// </summary>
    void StartFocus(Key way, bool isHeld)
    {
        var (first, now) = (focus == null ? FirstStop() : null, App.Time.RealNow);
        if (first == null)
            (playsUntil, playsAtMost) = (now + PlaysOn, now + LongestHurry);
        else if (isHeld || now < playsUntil)
            playsUntil = Math.Clamp(now + Hurry, playsUntil, playsAtMost);
        else
        {
            if (first is Button { IsLead: true } lead)
                GoOn(lead, way);
            else
                ShowFocus(first);
            hold = focus is Button { IsLead: true } ? Hold.Firm : Hold.Unseen;
        }
    }

    /// <summary>
    /// Where the arrow keys begin: for a player who comes by keys at the button that he used last, else at the lead button, which everybody
    /// sees and from which the first one leads on. Null where a game is played, or where Enter could only lead away.
    /// </summary>
    Element? FirstStop()
    {
        var stops = Stops();
        if (stops.Exists(IsPlayed))
            return null;
        if (!IsByKeys && Lead(stops) is { } lead)
            return lead;
        // A text field would keep the next ones for itself, and only Tab waits for what rests.
        stops.RemoveAll(stop => stop is not (Button { IsWayOut: false } or Button { IsLead: true }) || !IsOpen(stop));
        return Next(stops, isBack: false, hasPressed: false);
    }

    /// <summary>The last one that is still there. What has closed is there no more, though its picture may still be on its way.</summary>
    Button? LastUsed => used.FindLast(button =>
        button is { IsOnStage: true, IsShown: true, IsSpent: false } && Way(button.Parent).TrueForAll(IsOpen));

    static bool ArrowsPlay(Element part) => part is Component { ArrowsPlay: true };

    static bool IsPlayed(Element stop) => stop.Parent is { IsPlayed: true } || Way(stop).Exists(ArrowsPlay);

    static bool IsOpen(Element part) => part is { IsShown: true, Touchable: true, Enabled: true };

    /// <summary>
    /// Who has left by a way out and is back again doesn't want out at once. To a place on a board the arrow keys lead: Tab leads
    /// out of it.
    /// </summary>
    void Use(Button? button, bool byKeys = false)
    {
        IsByKeys = button == null ? IsByKeys : byKeys;
        if (button is null or { IsWayOut: true } or { ArrowsPlay: true })
            return;
        used.RemoveAll(other => other == button || other.IsDisposed);
        used.Add(button);
    }

    /// <summary>Nobody wants to be led back to what lay on the way.</summary>
    void WalkTo(Element? next)
    {
        if (focus is Button passed && passed != next)
            used.Remove(passed);
        ShowFocus(next);
    }

    void ShowFocus(Element? next)
    {
        read = null;
        foreach (var list in Way(next?.Parent).FindAll(IsScrolled).Cast<Component>())
            Show(next!, list, list.ScrollPane!.Position);
        if (next != null || focus is Button)
            Focus = next;
    }

    void FollowFocus()
    {
        // A page that has turned takes its text fields along: the next Enter isn't meant for a name on it.
        if (focus is { IsOnStage: false } || focus is TextInput && !Way(focus).TrueForAll(part => part.IsShown))
            Focus = null;
        var button = focus as Button;
        if (button != null && !CanPress(button) && (hold is not (Hold.Loose or Hold.Waiting) || !Stops().Contains(button)))
            ShowFocus(button = null);
        else if (hold == Hold.Unseen || hold == Hold.Waiting && CanPress(button!))
            hold = Hold.Firm;

        focusRing.Visible = button != null;
        if (button == null)
            return;
        if (focusRing.Parent == null)
            Root.AddChild(focusRing);
        var cutting = Way(button).Find(part => IsScrolled(part) && !ShowsWhole(part, button));
        focusRing.Surround(button.LocalToGlobal(button.Shape), button.Children.OfType<Graph>().FirstOrDefault()?.Radius ?? 16,
            cutting == null ? Screen : Root.Place(cutting));
        focusRing.Alpha = hold == Hold.Loose ? LooseAlpha : 1;
    }

    /// <summary>What Tab leads to. Behind a text field the next one comes first: names are typed one after another.</summary>
    Element? Next(List<Element> stops, bool isBack, bool hasPressed)
    {
        var isDone = focus is null or Button { IsSpent: true } || hasPressed && focus is Button { IsWayOut: false };
        if (isDone && LastUsed is { } last && last != focus && stops.Contains(last))
            return last;
        stops.RemoveAll(stop => stop is Button { IsSpent: true } && stop != focus);
        if (focus == null && !isBack
            && (Lead(stops) ?? stops.Find(stop => stop is Button { IsStart: true }) ?? stops.Find(IsWanted)) is { } start)
            return start;
        // Whoever goes on and on with Tab and Enter isn't led out when the same button comes next.
        if (hasPressed && !isBack && focus is Button && !stops.Exists(stop => stop != focus && IsWanted(stop)))
            return focus;
        if (isBack)
            stops.Reverse();
        var ahead = stops.Skip(focus == null ? 0 : stops.IndexOf(focus) + 1).ToList();
        return (focus is TextInput ? ahead.Find(stop => stop is TextInput) : null) ?? ahead.FirstOrDefault() ?? stops.FirstOrDefault();
    }

    /// <summary>What turns pages has its own key.</summary>
    static bool IsWanted(Element stop) => stop is not Button button || !button.IsWayOut && button.Key == Key.None;

    Button? Lead(List<Element> stops) => stops.OfType<Button>().FirstOrDefault(stop => stop.IsLead && CanPress(stop));

    /// <summary>
    /// The nearest button in a direction, or the same. What lies further aside than ahead, from edge to edge, isn't in that direction. But
    /// up and down lead from row to row: they pass over none that is nearer, nor over a card's own button, and end only at the last one.
    /// </summary>
    Button Beside(Button from, Key way) => Beside(Root.Place(from), way, Root) ?? from;

    Button? Beside(SKRect from, Key way, Component within)
    {
        var buttons = Buttons(within);
        var next = buttons.Where(IsThere).MinBy(Distance);
        if (way is Key.Left or Key.Right)
            return next;
        return buttons.Where(button => button == next || To(button).Ahead >= 0 && next?.IsWithin(button) != true).MinBy(Gap);

        bool IsThere(Button button)
        {
            var (along, _, ahead, off) = To(button);
            return along > 4 && ahead >= off;
        }

        float Distance(Button button)
        {
            var (along, aside, _, _) = To(button);
            return along + aside * 2;
        }

        float Gap(Button button)
        {
            var (_, aside, ahead, _) = To(button);
            return ahead + aside * 0.3f;
        }

        (float Along, float Aside, float Ahead, float Off) To(Button button) => Look(from, Root.Place(button), way);
    }

    /// <summary>How far ahead and how far aside a place lies from another: from middle to middle, and from edge to edge.</summary>
    static (float Along, float Aside, float Ahead, float Off) Look(SKRect a, SKRect b, Key way)
    {
        var (dx, dy) = (b.MidX - a.MidX, b.MidY - a.MidY);
        var (width, height) = ((a.Width + b.Width) / 2, (a.Height + b.Height) / 2);
        var (along, aside) = way switch { Key.Left => (-dx, dy), Key.Right => (dx, dy), Key.Up => (-dy, dx), _ => (dy, dx) };
        var (length, breadth) = way is Key.Up or Key.Down ? (height, width) : (width, height);
        return (along, Math.Abs(aside), along - length, Math.Abs(aside) - breadth);
    }

    static SKPoint Middle(Element e) => e.LocalToGlobal(new SKPoint(e.Width / 2, e.Height / 2));

    /// <summary>A finger could press it now: it is there, and nothing lies over it.</summary>
    public bool CanPress(Element element) => element.IsOnStage && Way(Root.Hit(Middle(element))).Contains(element);

    /// <summary>
    /// Nothing lies over something that takes no touches itself: what takes them there lies behind it. And no list has moved it out of
    /// sight.
    /// </summary>
    bool LiesOpen(Element resting)
    {
        var (way, hit) = (Way(resting), Way(Root.Hit(Middle(resting)) ?? Root));
        if (way.Exists(part => part is Component { Clips: true } && !Root.Place(part).Contains(Middle(resting))))
            return false;
        var fork = way.FindIndex(hit.Contains);
        return way[fork] == hit[0] || Index(way) > Index(hit);

        int Index(List<Element> branch) => ((Component)way[fork]).GetChildIndex(branch[branch.IndexOf(way[fork]) - 1]);
    }

    /// <summary>
    /// The buttons and text fields that could be pressed now, in the frontmost thing that has any. The one that was used last keeps its
    /// place among them while it rests.
    /// </summary>
    List<Element> Stops()
    {
        var (found, last) = (new List<Element>(), LastUsed);
        // Keys find back to it also where its list shows something else.
        var beyond = IsByKeys && Way(last).Find(IsScrolled) is { } list && CanPress(list) ? last : null;
        for (var i = Root.NumChildren - 1; i >= 0 && found.Count == 0; i--)
            foreach (var part in Root.Together(Root.GetChildAt(i)))
                Add(part);
        return found;

        void Add(Element element)
        {
            if (!element.IsShown)
                return;
            var rests = !IsOpen(element);
            if (element is Button or TextInput && (rests ? element == last && LiesOpen(element) : CanPress(element) || element == beyond))
                found.Add(element);
            if (rests)
                return;
            // A button may carry a smaller one.
            if (element is Component component)
                foreach (var child in component.Children)
                    Add(child);
        }
    }
}
