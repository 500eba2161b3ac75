using SkiaSharp;

namespace Parlour.Engine;

/// <summary>
/// The keyboard. Tab starts a focus among the buttons and text fields of what stands in front; while a button has it, the arrow keys
/// move it and Enter or Space presses. Until then Enter presses the lead button, an arrow key starts a focus on from there, and the game
/// has all other keys for itself; where it is played or turns pages, the arrow keys, too.
/// Where the arrow keys play, they never lead from button to button: the first one plays and takes the focus away.
/// Where the focus has gone, Tab brings it back to the button that was used last, or else begins with the lead button, with the one
/// to start from, or with the first one that neither leads away nor turns pages.
/// </summary>
public sealed partial class Stage
{
    /// The ring of a focus that stays for Enter alone. The next Tab changes nothing else that can be seen.
    const float LooseAlpha = 0.4f;

    /// So long after the last arrow key that the game had, the next one may still be meant for it, whatever has come meanwhile. So is
    /// each that follows in a hurry.
    const double PlaysOn = 1, Hurry = 0.5;

    /// The buttons that were pressed, had the focus or come next, the last one at the end. Behind a dialog waits what has opened it.
    readonly List<Button> used = [];
    readonly FocusRing focusRing = new() { Name = "focusRing", Touchable = false, Visible = false, SortingOrder = int.MaxValue - 1 };
    Element? focus;

    /// The last press was one of Enter or Space.
    bool isEntering;

    /// Tab has led back to a button that can't be pressed just now, or it rests after a press. The focus waits there with it.
    bool isWaiting;

    /// The focus stays for Enter alone.
    bool isLoose;

    /// The game has led the focus on since the last key. Whoever presses Tab now wants to get just there.
    bool isLed;

    /// An arrow key has led it away from the lead button, and no frame has shown that yet.
    bool isUnseen;

    /// Until then an arrow key starts no focus.
    double playsUntil;

    /// <summary>The text field that takes typing, or the button that Enter presses.</summary>
    public Element? Focus
    {
        get => focus;
        set
        {
            if (focus == value)
                return;
            var before = focus;
            (focus, isLoose, isLed) = (value, false, false);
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
    public void LoosenFocus() => isLoose = focus is Button;

    /// <summary>
    /// Whoever knows what comes next says so: Tab leads there, but for a player who has gone on to other buttons meanwhile. A focus that
    /// waits for a button goes along, and so does one that is left on something spent when a lead button comes next.
    /// </summary>
    public void LeadTo(Button next)
    {
        if (next == focus || next.IsLead && focus is Button { IsSpent: true })
        {
            Focus = next;
            isLed = true;
        }
        else if (isWaiting)
            Focus = next;
        else
            Use(next);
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
        var isAgain = isEntering;
        isEntering = key is Key.Enter or Key.Space;
        if (isEntering)
        {
            if (isAgain && isShielded && App.Time.RealNow < groundUntil)
            {
                KeepShield();
                return true;
            }
            isShielded = false;
        }
        var staysOn = isLoose || isLed;
        isLed = false;
        if (key is not (Key.Left or Key.Right or Key.Up or Key.Down))
            playsUntil = 0;
        var button = focus is Button reached && CanPress(reached) ? reached : null;
        switch (key)
        {
            case Key.Tab:
                WalkTo(staysOn ? focus : Next(Stops(), isBack: modifiers.HasFlag(KeyModifiers.Shift), hasPressed: isAgain));
                isLoose = false;
                isWaiting = focus is Button led && !CanPress(led);
                return true;
            case Key.Enter or Key.Space when isUnseen:
                return true;
            case Key.Enter or Key.Space when button != null:
                button.FireClick();
                return true;
            case Key.Enter or Key.Space when isWaiting:
                return true;
            case Key.Enter when Lead(Stops()) is { } lead:
                lead.FireClick();
                return true;
            case Key.Left or Key.Right or Key.Up or Key.Down when isLoose || focus is Button && Way(focus).Exists(ArrowsPlay):
                if (!ArrowsPlay(focus!))
                    ShowFocus(null);
                return Turn();
            case Key.Left or Key.Right or Key.Up or Key.Down when (button ?? (isAgain ? PressedInList : null)) is { } from:
                GoOn(from, key);
                return true;
            case Key.PageUp or Key.PageDown or Key.Home or Key.End:
                return MoveList(key);
            case Key.Left or Key.Right or Key.Up or Key.Down:
                if (ReadOn(key) || Turn())
                    return true;
                // What goes by itself at the first key hears this one, too.
                StartFocus(key, isRepeat);
                return false;
            default:
                return false;
        }

        bool Turn()
        {
            var turning = Stops().OfType<Button>().FirstOrDefault(stop => stop.Key == key && CanPress(stop));
            turning?.FireClick();
            return turning != null;
        }
    }

    /// <summary>
    /// Whoever still plays when something comes in between isn't led away from the lead button: he will press Enter without looking.
    /// </summary>
    void StartFocus(Key way, bool isHeld)
    {
        var (first, now) = (focus == null ? FirstStop(way) : null, App.Time.RealNow);
        if (first == null)
            playsUntil = now + PlaysOn;
        else if (isHeld || now < playsUntil)
            playsUntil = Math.Max(playsUntil, now + Hurry);
        else
        {
            if (first != CameFrom && Lead(Stops()) is { } lead)
                GoOn(lead, way);
            else
                ShowFocus(first);
            isUnseen = focus is not Button { IsLead: true };
        }
    }

    /// <summary>
    /// Where an arrow key leads without a focus: for a player who comes back by keys, to the button that led away; else on from the lead
    /// button, which everybody sees, or first to where one stands. Null where something else wants the key, or where Enter could only lead
    /// away.
    /// </summary>
    Element? FirstStop(Key way)
    {
        var stops = Stops();
        if (stops.Exists(WantsArrows))
            return null;
        if (CameFrom is { } last && stops.Contains(last))
            return last;
        if (Lead(stops) is { } lead)
            return Beside(lead, way);
        // A text field would keep the next ones for itself, and only Tab waits for what rests.
        stops.RemoveAll(stop => stop is not Button { IsWayOut: false } || !CanPress(stop));
        return Next(stops, isBack: false, hasPressed: false);
    }

    /// <summary>The button that has led away by keys.</summary>
    Button? CameFrom => LastUsed is { IsReached: true, IsLead: false } last && CanPress(last) ? last : null;

    /// <summary>The last one that is still there. What has closed is there no more, though its picture may still be on its way.</summary>
    Button? LastUsed => used.FindLast(button =>
        button is { IsOnStage: true, IsShown: true, IsSpent: false } && Way(button.Parent).TrueForAll(IsOpen));

    static bool ArrowsPlay(Element part) => part is Component { ArrowsPlay: true };

    static bool WantsArrows(Element stop) =>
        stop is Button { Key: not Key.None } || stop.Parent is { IsPlayed: true } || Way(stop).Exists(ArrowsPlay);

    static bool IsOpen(Element part) => part is { IsShown: true, Touchable: true, Enabled: true };

    /// <summary>
    /// Who has left by a way out and is back again doesn't want out at once. To a place on a board the arrow keys lead: Tab leads
    /// out of it.
    /// </summary>
    void Use(Button? button, bool byKeys = false)
    {
        if (button is null or { IsWayOut: true } or { ArrowsPlay: true })
            return;
        button.IsReached = byKeys;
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
        isUnseen = false;
        // A page that has turned takes its text fields along: the next Enter isn't meant for a name on it.
        if (focus is { IsOnStage: false } || focus is TextInput && !Way(focus).TrueForAll(part => part.IsShown))
            Focus = null;
        var button = focus as Button;
        isWaiting = (isWaiting || isLoose) && button != null && !CanPress(button) && Stops().Contains(button);
        if (button != null && !isWaiting && !CanPress(button))
            ShowFocus(button = null);

        focusRing.Visible = button != null;
        if (button == null)
            return;
        if (focusRing.Parent == null)
            Root.AddChild(focusRing);
        var area = button.Area;
        // Also where the lip is no part of the button.
        if (button.Face is { } face)
            area.Bottom = Math.Max(area.Bottom, face.Y + face.Height + face.Lip);
        focusRing.Surround(button.LocalToGlobal(area), button.Children.OfType<Graph>().FirstOrDefault()?.Radius ?? 16);
        focusRing.Alpha = isLoose ? LooseAlpha : 1;
    }

    /// <summary>What Tab leads to. Behind a text field the next one comes first: names are typed one after another.</summary>
    Element? Next(List<Element> stops, bool isBack, bool hasPressed)
    {
        var isDone = focus is null or Button { IsSpent: true } || hasPressed && focus is Button;
        if (isDone && LastUsed is { } last && last != focus && stops.Contains(last))
            return last;
        stops.RemoveAll(stop => stop is Button { IsSpent: true } && stop != focus);
        if (focus == null && !isBack && Start(stops) is { } start)
            return start;
        // Whoever goes on and on with Tab and Enter isn't led out when the same button comes next.
        if (hasPressed && !isBack && focus is Button && !stops.Exists(stop => stop != focus && IsWanted(stop)))
            return focus;
        if (isBack)
            stops.Reverse();
        var ahead = stops.Skip(focus == null ? 0 : stops.IndexOf(focus) + 1).ToList();
        return (focus is TextInput ? ahead.Find(stop => stop is TextInput) : null) ?? ahead.FirstOrDefault() ?? stops.FirstOrDefault();
    }

    Element? Start(List<Element> stops) =>
        Lead(stops) ?? stops.Find(stop => stop is Button { IsStart: true }) ?? stops.Find(IsWanted);

    /// <summary>What turns pages has its own key.</summary>
    static bool IsWanted(Element stop) => stop is not Button button || !button.IsWayOut && button.Key == Key.None;

    Button? Lead(List<Element> stops) => stops.OfType<Button>().FirstOrDefault(stop => stop.IsLead && CanPress(stop));

    /// <summary>
    /// The nearest button in a direction; the same when there is none. What lies further aside than ahead, from edge to edge, isn't in
    /// that direction. But up and down lead from row to row: they pass over none that is nearer, and end only at the last one.
    /// </summary>
    Button Beside(Button from, Key way) => Beside(Root.Place(from), way, Root) ?? from;

    Button? Beside(SKRect from, Key way, Component within)
    {
        var buttons = Buttons(within);
        var next = buttons.Where(IsThere).MinBy(Distance);
        if (way is Key.Left or Key.Right)
            return next;
        var between = buttons.Where(button =>
            To(button).Ahead >= 0 && (next == null || Look(Root.Place(button), Root.Place(next), way).Ahead >= 0));
        return (next == null ? between : between.Append(next)).MinBy(Gap);

        bool IsThere(Button button)
        {
            var (along, _, ahead, off) = To(button);
            return along > 4 && ahead >= off;
        }

        float Distance(Button button)
        {
            var (along, aside, _, off) = To(button);
            // A wide one that lies across the way isn't passed over for the sake of its middle.
            return along + aside * (off < 0 ? 1.5f : 2);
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
        var (way, hit) = (Way(resting), Way(Root.Hit(Middle(resting))));
        if (way.Exists(part => part is Component { Clips: true } && !Root.Place(part).Contains(Middle(resting))))
            return false;
        var fork = way.FindIndex(hit.Contains);
        return fork < 1 || way[fork] == hit[0] || Index(way) > Index(hit);

        int Index(List<Element> branch) => ((Component)way[fork]).GetChildIndex(branch[branch.IndexOf(way[fork]) - 1]);
    }

    /// <summary>
    /// The buttons and text fields that could be pressed now, in the frontmost thing that has any. The one that was used last keeps its
    /// place among them while it rests.
    /// </summary>
    List<Element> Stops()
    {
        var (found, last) = (new List<Element>(), LastUsed);
        for (var i = Root.NumChildren - 1; i >= 0 && found.Count == 0; i--)
            foreach (var part in Root.Together(Root.GetChildAt(i)))
                Add(part);
        return found;

        void Add(Element element)
        {
            if (!element.IsShown)
                return;
            var rests = !IsOpen(element);
            if (element is Button or TextInput && (rests ? element == last && LiesOpen(element) : CanPress(element)))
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
