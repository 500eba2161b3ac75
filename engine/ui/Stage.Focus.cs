using SkiaSharp;

namespace Parlour.Engine;

/// <summary>
/// The keyboard. Tab starts a focus among the buttons of what stands in front; while it shows, the arrow keys move it and
/// Enter or Space presses. Until then the game has these keys for itself.
/// </summary>
public sealed partial class Stage
{
    readonly Graph focusRing;
    Element? focus;

    /// <summary>The text field that takes typing, or the button that Enter presses.</summary>
    public Element? Focus
    {
        get => focus;
        set
        {
            if (focus == value)
                return;
            var before = focus;
            focus = value;
            before?.Invalidate();
            value?.Invalidate();
            before?.Send("focusOut");
            App.Host.WantText(value is TextInput ? value.LocalToGlobal(value.Area) : null);
            value?.Send("focusIn");
        }
    }

    internal void Type(string text) => (focus as TextInput)?.Type(text);

    /// <summary>True when the toolkit used the key, so that the game doesn't hear of it.</summary>
    internal bool Press(Key key, KeyModifiers modifiers)
    {
        if (focus is TextInput { IsOnStage: true } input && input.Press(key, modifiers))
            return true;
        var button = focus is Button reached && CanPress(reached) ? reached : null;
        switch (key)
        {
            case Key.Tab:
                ShowFocus(Next(button, modifiers.HasFlag(KeyModifiers.Shift) ? -1 : 1));
                return true;
            case Key.Enter or Key.Space when button != null:
                button.FireClick();
                return true;
            case Key.Left or Key.Right or Key.Up or Key.Down when button != null:
                ShowFocus(Beside(button, key));
                return true;
            default:
                return false;
        }
    }

    void ShowFocus(Button? button)
    {
        if (button != null || focus is Button)
            Focus = button;
    }

    void FollowFocus()
    {
        if (focus is { IsOnStage: false })
            Focus = null;
        var button = focus as Button;
        if (button != null && !CanPress(button))
            ShowFocus(button = null);

        focusRing.Visible = button != null;
        if (button == null)
            return;
        if (focusRing.Parent == null)
            Root.AddChild(focusRing);
        var area = button.LocalToGlobal(button.Area);
        focusRing.MoveTo(area.Left - 6, area.Top - 6);
        focusRing.Resize(area.Width + 12, area.Height + 12);
        focusRing.Radius = (button.Children.OfType<Graph>().FirstOrDefault()?.Radius ?? 16) + 6;
    }

    Button? Next(Button? from, int step)
    {
        var buttons = Buttons();
        if (buttons.Count == 0)
            return null;
        var at = from == null ? -1 : buttons.IndexOf(from);
        return buttons[at < 0 ? step > 0 ? 0 : buttons.Count - 1 : (at + step + buttons.Count) % buttons.Count];
    }

    /// <summary>The nearest button in a direction; the same when there is none.</summary>
    Button Beside(Button from, Key way)
    {
        var start = Middle(from);
        var best = (Button: from, Distance: float.MaxValue);
        foreach (var button in Buttons())
        {
            var (dx, dy) = (Middle(button).X - start.X, Middle(button).Y - start.Y);
            var (along, aside) = way switch { Key.Left => (-dx, dy), Key.Right => (dx, dy), Key.Up => (-dy, dx), _ => (dy, dx) };
            var distance = along + Math.Abs(aside) * 2;
            if (along > 4 && distance < best.Distance)
                best = (button, distance);
        }
        return best.Button;
    }

    static SKPoint Middle(Button b) => b.LocalToGlobal(new SKPoint(b.Width / 2, b.Height / 2));

    /// <summary>A finger could press it now: it is there, and nothing lies over it.</summary>
    bool CanPress(Button button) => button.IsOnStage && Way(Root.Hit(Middle(button))).Contains(button);

    /// <summary>The buttons that could be pressed now, in the frontmost thing that has any.</summary>
    List<Button> Buttons()
    {
        var found = new List<Button>();
        for (var i = Root.NumChildren - 1; i >= 0 && found.Count == 0; i--)
            foreach (var part in Root.Together(Root.GetChildAt(i)))
                Add(part);
        return found;

        void Add(Element element)
        {
            if (!element.IsShown || !element.Touchable || !element.Enabled)
                return;
            if (element is Button button && CanPress(button))
                found.Add(button);
            else if (element is Component component)
                foreach (var child in component.Children)
                    Add(child);
        }
    }
}
