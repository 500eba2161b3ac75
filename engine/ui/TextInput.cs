using System.Globalization;

namespace Parlour.Engine;

/// <summary>A text that the player can edit.</summary>
public sealed class TextInput : TextField
{
    const float PromptAlpha = 0.65f;

    int caret;

    public int MaxLength { get; set; } = int.MaxValue;
    public string Prompt { get; set; } = "";
    /// <summary>The prompt is what counts until the player types something else, such as the name so far.</summary>
    public bool IsPromptInForce { get; set; }
    /// <summary>Which characters the player may type or paste. Others never appear.</summary>
    public Func<char, bool> Accepts { get; set; } = _ => true;
    /// <summary>Shows dots, and gives nothing to the clipboard.</summary>
    public bool IsSecret { get; set; }
    public Signal FocusOut => On("focusOut");
    /// <summary>The player changed the text.</summary>
    public Signal Edited => On("edited");
    /// <summary>Enter was pressed.</summary>
    public Signal Submit => On("submit");

    /// <summary>The player types here. While the field is disabled it keeps the focus, but takes no letter.</summary>
    public bool HasFocus => Enabled && App.Stage.Focus == this;

    public override string Text
    {
        get => base.Text;
        set
        {
            base.Text = Cut(value, MaxLength);
            caret = Math.Min(caret, base.Text.Length);
        }
    }

    protected override string Shown => Text.Length == 0 ? Prompt : IsSecret ? new('•', Text.Length) : Text;
    protected override bool CatchesTouches => true;

    /// What the player sees as one letter may be several characters, which stay together.
    int Before => caret == 0 ? 0 : StringInfo.ParseCombiningCharacters(Text[..caret])[^1];
    int After => caret + StringInfo.GetNextTextElementLength(Text, caret);

    /// <summary>The beginning of a text, without half a character at its end.</summary>
    public static string Cut(string text, int length)
    {
        if (text.Length <= length)
            return text;
        return length <= 0 ? "" : text[..(char.IsHighSurrogate(text[length - 1]) ? length - 1 : length)];
    }

    internal void Type(string typed)
    {
        if (!Enabled)
            return;
        typed = Cut(string.Concat(typed.Where(Accepts)), MaxLength - Text.Length);
        if (typed.Length == 0)
            return;
        var at = caret;
        base.Text = Text.Insert(at, typed);
        caret = at + typed.Length;
        Send("edited");
    }

    /// <summary>Takes an editing key; everything else goes on to the game.</summary>
    internal bool Press(Key key, KeyModifiers modifiers)
    {
        // The letters are still meant for the field, not for the game behind it.
        if (!Enabled)
            return key is not (Key.Escape or Key.Tab);
        var before = Text;
        switch (key)
        {
            case Key.Left: caret = Before; break;
            case Key.Right: caret = After; break;
            case Key.Home: caret = 0; break;
            case Key.End: caret = Text.Length; break;
            case Key.Backspace when caret > 0:
                var start = Before;
                base.Text = Text.Remove(start, caret - start);
                caret = start;
                break;
            case Key.Delete when caret < Text.Length: base.Text = Text.Remove(caret, After - caret); break;
            case Key.V when modifiers.HasFlag(KeyModifiers.Control): Type(App.Host.Clipboard.ReplaceLineEndings(" ")); return true;
            case Key.C when modifiers.HasFlag(KeyModifiers.Control) && !IsSecret: App.Host.Clipboard = Text; break;
            case Key.Enter: Send("submit"); break;
            case Key.Escape or Key.Tab: return false;
        }

        Invalidate();
        if (Text != before)
            Send("edited");
        return true;
    }

    protected override void Paint(Painter painter)
    {
        // The prompt must not look like something that has been typed.
        var alpha = painter.Alpha;
        painter.Alpha *= Text.Length == 0 && (HasFocus || !IsPromptInForce) ? PromptAlpha : 1;
        base.Paint(painter);
        painter.Alpha = alpha;
        if (!HasFocus)
            return;

        var free = Math.Max(0, Width - TextLayout.Measure(Shown, Style))
            * (Align switch { Align.Center => 0.5f, Align.Right => 1, _ => 0 });
        var x = Math.Min(Width, free + TextLayout.Measure(Shown[..caret], Style)) + 1;
        painter.Canvas.DrawRect(x, (Height - Style.Line) / 2, 2, Style.Line, painter.Fill("@accent"));
    }

    public override bool Set(string attribute, string value)
    {
        switch (attribute)
        {
            case "maxLength": MaxLength = int.Parse(value, CultureInfo.InvariantCulture); return true;
            case "prompt": Prompt = value; return true;
            case "secret": IsSecret = bool.Parse(value); return true;
            default: return base.Set(attribute, value);
        }
    }
}
