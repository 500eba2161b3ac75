/*
 * Lays out a text in its field and draws it, giving way on the side that AutoSize names. Whatever
 * changes the fit goes through Lay, which drops the kept layout; the next read of Layout makes a
 * new one in Fit. Colors, outline and vertical place count only in Paint, so changing them keeps
 * the layout. Size changes come in through Resized, and layout attributes through Set, which hands
 * them to the same properties.
 */
namespace Parlour.Engine;

/// <summary>How a text field and its text get along when one is larger.</summary>
public enum AutoSize
{
    /// <summary>The text runs over.</summary>
    None,
    /// <summary>The field takes the text's size.</summary>
    Both,
    /// <summary>The field grows downwards.</summary>
    Height,
    /// <summary>The text gives way: narrower letters, then smaller ones, then a second line, then an ellipsis.</summary>
    Shrink,
}

/// <summary>A text in one style, or with markup in several.</summary>
public class TextField : Element, IColored
{
    string text = "";
    TextStyle style = TextStyle.Named["body"];
    Color color = "@ink", outline = Color.Clear;
    Align align;
    float valign = 0.5f, gap, outlineWidth;
    bool wraps, markup;
    AutoSize autoSize = AutoSize.Shrink;
    /// <summary>
    /// Null means out of date. Read it through Layout, which fits the text again when needed.
    /// </summary>
    TextLayout? layout;

    /// The size that a layout gives beside the style: it holds whichever style a page brings.
    float ownSize;

    public virtual string Text { get => text; set => Change(ref text, value ?? "", Lay); }
    public TextStyle Style { get => style; set => Change(ref style, value, Lay); }
    /// <summary>
    /// The line height follows at 1.25 times the size, so 20 gives lines of 25.
    /// </summary>
    public float FontSize { get => style.Size; set => Style = style with { Size = value, Line = value * 1.25f }; }
    public Color Color { get => color; set => Change(ref color, value, Invalidate); }
    public Align Align { get => align; set => Change(ref align, value, Lay); }
    /// <summary>Where the text stands in a taller field: 0 at the top, 1 at the bottom.</summary>
    public float VerticalAlign { get => valign; set => Change(ref valign, value, Invalidate); }
    public float LineGap { get => gap; set => Change(ref gap, value, Lay); }
    public bool Wraps { get => wraps; set => Change(ref wraps, value, Lay); }
    public bool Markup { get => markup; set => Change(ref markup, value, Lay); }
    public AutoSize AutoSize { get => autoSize; set => Change(ref autoSize, value, Lay); }
    public Color Outline { get => outline; set => Change(ref outline, value, Invalidate); }
    public float OutlineWidth { get => outlineWidth; set => Change(ref outlineWidth, value, Invalidate); }

    public float TextWidth => Layout.Width;
    public float TextHeight => Layout.Height;

    /// <summary>Some of the text is hidden behind an ellipsis.</summary>
    public bool IsCut => Layout.IsCut;

    /// <summary>
    /// What is laid out and drawn, which a subclass may make different from Text: TextInput puts
    /// its prompt or dots here.
    /// </summary>
    protected virtual string Shown => text;

    TextLayout Layout => layout ??= Fit();

    protected override float Overhang => style.Size / 2 + outlineWidth;

    /// <summary>
    /// The layout must go first, since the sizes below are read from the new one.
    /// </summary>
    protected void Lay()
    {
        layout = null;
        Invalidate();
        if (autoSize == AutoSize.Both)
            Resize(Layout.Width, Layout.Height);
        else if (autoSize == AutoSize.Height)
            Height = Layout.Height;
    }

    protected override void Resized(float dw, float dh)
    {
        // A new height alone matters only to Shrink, where it decides on a second line or how many
        // wrapped lines fit.
        if (dw != 0 || autoSize == AutoSize.Shrink)
            layout = null;
        base.Resized(dw, dh);
        // Only a new width can change the height needed; without this test, setting Height would
        // lead back here.
        if (dw != 0 && autoSize == AutoSize.Height)
            Height = Layout.Height;
    }

    protected override void Paint(Painter painter)
    {
        // An empty text may still show something, such as a prompt.
        if (text.Length == 0 && Shown.Length == 0)
            return;
        var ink = IsGreyed ? "@faintInk" : color;
        // The spare height is shared out by valign: 40 around a text of 20 at 0.5 starts it at 10.
        // A taller text makes this negative and runs over at the top too.
        Layout.Draw(painter, 0, (Height - Layout.Height) * valign, ink, outline, outlineWidth);
    }

    public override bool Set(string attribute, string value)
    {
        switch (attribute)
        {
            case "text": Text = value.Replace("\\n", "\n"); return true;
            case "style":
                Style = TextStyle.Named.TryGetValue(value, out var named) ? named
                    : throw new FormatException($"there is no text style \"{value}\"");
                // A size set earlier outlives the new style: fontSize 30, then style, still gives
                // 30 with lines of 37.5. A weight doesn't, so it must come after the style.
                if (ownSize > 0)
                    FontSize = ownSize;
                return true;
            case "fontSize": FontSize = ownSize = Number(value); return true;
            case "weight": Style = style with { Weight = Enum.Parse<Weight>(value, true) }; return true;
            case "fill": Color = value; return true;
            case "align": Align = Enum.Parse<Align>(value, true); return true;
            case "valign": VerticalAlign = value switch { "top" => 0, "bottom" => 1, _ => 0.5f }; return true;
            case "gap": LineGap = Number(value); return true;
            case "wrap": Wraps = bool.Parse(value); return true;
            case "markup": Markup = bool.Parse(value); return true;
            case "auto": AutoSize = Enum.Parse<AutoSize>(value, true); return true;
            case "outline": Outline = value; return true;
            case "outlineWidth": OutlineWidth = Number(value); return true;
            default: return base.Set(attribute, value);
        }
    }

    TextLayout Fit()
    {
        var order = new TextOrder(markup ? App.Stage.Markup.Parse(Shown) : Shown, style)
        {
            Markup = markup, Align = align, Gap = gap, RightToLeft = App.Stage.IsRightToLeft,
            Width = autoSize == AutoSize.Both && !wraps ? float.PositiveInfinity : Width,
            MaxLines = wraps || autoSize != AutoSize.Shrink ? int.MaxValue : 1,
        };

        if (!wraps && autoSize is AutoSize.None or AutoSize.Height)
            order = order with { MaxLines = int.MaxValue, Width = Width > 0 && wraps ? Width : Math.Max(Width, 0) };
        // Nothing to shrink, or no width to shrink into. Unwrapped text on the left needs no
        // limit, but other alignments need the width to stand in.
        if (autoSize != AutoSize.Shrink || Width <= 0)
            return new(order with { Width = wraps || align != Align.Left ? order.Width : float.PositiveInfinity });
        var last = order;
        foreach (var step in Narrower(order))
        {
            last = step;
            var tried = new TextLayout(step);
            // The first step that fits wins, with a little tolerance for rounding. Height counts
            // only for wrapped text in a field that has one.
            if (!tried.IsCut && tried.Width <= Width + 0.5f && (!wraps || Height <= 0 || tried.Height <= Height + 1))
                return tried;
        }

        // Nothing fitted, so the last step is cut. N lines have N - 1 gaps, hence the gap added to
        // the height: 50 with lines of 21.25 and no gap holds 2.
        return new(wraps ? last with { MaxLines = Math.Max(1, (int)((Height + gap) / (last.Style.Line + gap))) } : last);
    }

    /// <summary>
    /// Mildest change first; Fit stops asking once one fits.
    /// </summary>
    IEnumerable<TextOrder> Narrower(TextOrder order)
    {
        yield return order;
        var narrow = style with { Narrow = true };
        yield return order with { Style = narrow };
        // A style of 20 with lines of 25 becomes 17 with 21.25, and a second line then needs a
        // height of 38.25. The size stops at Smallest.
        var small = narrow with { Size = Math.Max(TextStyle.Smallest, style.Size * 0.85f), Line = style.Line * 0.85f };
        yield return order with { Style = small };
        if (!wraps && Height >= small.Line * 1.8f)
            yield return order with { Style = small, MaxLines = 2 };
    }
}
