/*
 * Turns a text, plain or with a few HTML-like tags, into shaped words with fixed places. The
 * constructor does all of it: Words follows the tags, Split cuts where a line may end, Shape makes
 * glyphs of each piece, Break fills the lines, and then every word gets its place. Draw walks over
 * those places and can be called again and again. Colours and pictures are looked up only there,
 * so another palette needs no new layout, while another text, width or style does.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Parlour.Engine;

public enum Align { Left, Center, Right }

/// <summary>How a text is set: weight, size and the height of its lines.</summary>
public readonly record struct TextStyle(Weight Weight, float Size, float Line, bool Narrow = false)
{
    /// <summary>The styles by name. No text is smaller than the last.</summary>
    public static readonly IReadOnlyDictionary<string, TextStyle> Named = new Dictionary<string, TextStyle>
    {
        ["result"] = new(Weight.ExtraBold, 44, 54),
        ["title"] = new(Weight.ExtraBold, 32, 38),
        ["row"] = new(Weight.ExtraBold, 26, 32),
        ["button"] = new(Weight.Bold, 23, 28),
        ["body"] = new(Weight.SemiBold, 20, 28),
        ["label"] = new(Weight.Bold, 17, 21),
        ["small"] = new(Weight.Bold, 15, 20),
    };

    /// <summary>
    /// The size of "small" above. The number stands in both places, so change them together.
    /// </summary>
    public const float Smallest = 15;
}

/// <summary>What a text asks of its layout.</summary>
public sealed record TextOrder(string Text, TextStyle Style)
{
    /// <summary>
    /// Without it, tags and entities such as "&amp;lt;" are shown as they stand.
    /// </summary>
    public bool Markup { get; init; }
    /// <summary>Lines break here; infinity for none.</summary>
    public float Width { get; init; } = float.PositiveInfinity;
    public Align Align { get; init; }
    /// <summary>
    /// Lies between lines only; the height leaves it out after the last.
    /// </summary>
    public float Gap { get; init; }
    /// <summary>
    /// Any limit also shortens a single word that is wider than its line. Without a limit such a
    /// word sticks out.
    /// </summary>
    public int MaxLines { get; init; } = int.MaxValue;
    /// <summary>
    /// Turns round the order of the words in a line. The letters within a word get their direction
    /// from the shaper.
    /// </summary>
    public bool RightToLeft { get; init; }
}

/// <summary>A text that is shaped, broken into lines and ready to draw.</summary>
public sealed partial class TextLayout
{
    /// <summary>How a stretch of marked-up text differs from the rest.</summary>
    sealed record Look(TextStyle Style, Color? Color, bool Slanted, bool Underlined, string? Link);

    /// <summary>
    /// The blob is null for blanks, breaks and pictures. A break is known by its text "\n"; other
    /// texts are kept so that Cut can put a line together again.
    /// </summary>
    sealed record Word(SKTextBlob? Blob, float Width, Look Look, bool IsSpace, string Text, string? Picture = null);

    /// <summary>
    /// Measured from the layout's upper left corner; Draw adds its own.
    /// </summary>
    readonly record struct Placed(Word Word, float X, float Baseline);

    const char ZeroWidthSpace = '\u200B';

    /// <summary>
    /// Looked at only where one of two neighbours is Chinese or Japanese: an opening bracket may
    /// not end a line, nor a full stop or small kana begin one.
    /// </summary>
    const string NeverAtEnd = "(（[［{｛〔〈《「『【“‘",
        NeverAtStart = ")）]］}｝〕〉》」』】”’、。，．,.・：；:;？！?!…‥%％ー々ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ";

    /// <summary>
    /// Shaping writes into the buffer, so each thread has its own. An initializer would run for one
    /// thread only, hence it is made at first use.
    /// </summary>
    [ThreadStatic] static HarfBuzzSharp.Buffer? buffer;

    readonly List<Placed> placed = [];

    /// <summary>
    /// The widest line without the blanks at its end, not the width that was ordered.
    /// </summary>
    public float Width { get; private set; }
    public float Height { get; private set; }
    /// <summary>Some of the text didn't fit into the lines it may have.</summary>
    public bool IsCut { get; private set; }

    public TextLayout(TextOrder order)
    {
        var lines = Break(order);
        var lineHeight = order.Style.Line;
        Width = lines.Count == 0 ? 0 : lines.Max(LineWidth);
        // With no width ordered, shorter lines are centred or moved right against the widest one.
        var room = float.IsFinite(order.Width) ? order.Width : Width;
        var top = 0f;

        foreach (var line in lines)
        {
            // One large word makes its whole line taller. A line without words keeps the order's
            // height, so two breaks in a row leave an empty line.
            var tallest = line.Count == 0 ? lineHeight : Math.Max(lineHeight, line.Max(w => w.Look.Style.Line));
            var size = line.Count == 0 ? order.Style.Size : line.Max(w => w.Look.Style.Size);
            var left = order.Align switch { Align.Center => (room - LineWidth(line)) / 2, Align.Right => room - LineWidth(line), _ => 0 };
            // Open Sans' capitals reach 0.714 of its size: this centres them, rather than the box of all its accents.
            var baseline = top + tallest / 2 + size * 0.357f;
            // The first word is placed last and so ends up at the right.
            foreach (var word in order.RightToLeft ? Enumerable.Reverse(line) : line)
            {
                placed.Add(new(word, left, baseline));
                left += word.Width;
            }
            top += tallest + order.Gap;
        }

        Height = Math.Max(0, top - order.Gap);
    }

    /// <summary>The width of a text on one line.</summary>
    public static float Measure(string text, TextStyle style) => Words(new(text, style)).Sum(w => w.Width);

    public void Draw(Painter painter, float x, float y, Color color, Color? outline = null, float outlineWidth = 0)
    {
        foreach (var (word, left, baseline) in placed)
        {
            if (word.Picture != null)
            {
                // The picture is a little narrower than the 1.15 that Words reserves: at size 20
                // it takes 22 of 23 units. It reaches slightly below the baseline.
                var size = word.Look.Style.Size * 1.1f;
                if (Pictures.Get(word.Picture, painter.Palette) is { } picture)
                    Pictures.Draw(painter, picture, SKRect.Create(x + left, y + baseline - size * 0.85f, size, size), color, false);
                continue;
            }
            // A blank has done its work already: its width is in the place of the next word.
            if (word.Blob == null)
                continue;
            // A stroke lies half inside the letter, where the fill then covers it. Twice the width
            // leaves the wanted one outside, and the fill must come second.
            if (outline is { } line && outlineWidth > 0)
                painter.Canvas.DrawText(word.Blob, x + left, y + baseline, painter.Line(line, outlineWidth * 2));
            // A colour from a font tag goes before that of a link, and both before the caller's.
            var ink = word.Look.Color ?? (word.Look.Link != null ? "@accent" : color);
            painter.Canvas.DrawText(word.Blob, x + left, y + baseline, painter.Fill(ink));
            if (word.Look.Underlined || word.Look.Link != null)
                painter.Canvas.DrawRect(x + left, y + baseline + 3, word.Width, 2, painter.Fill(ink));
        }
    }

    static float LineWidth(List<Word> line)
    {
        // If there are only blanks the index is -1, and the sum is 0.
        var end = line.FindLastIndex(w => !w.IsSpace);
        return line.Take(end + 1).Sum(w => w.Width);
    }

    List<List<Word>> Break(TextOrder order)
    {
        var lines = new List<List<Word>> { new() };
        var width = 0f;
        foreach (var word in Words(order))
        {
            var isBreak = word.Text == "\n";
            // The half unit forgives rounding: at a width of 100 with 70 used, a word of 30.4
            // stays and one of 31 goes on. A word at the start of a line stays there however wide
            // it is, or it would leave an empty line behind.
            if (isBreak || !word.IsSpace && width > 0 && width + word.Width > order.Width + 0.5f)
            {
                // Comes up only when something wants a further line, so a text that just fills its
                // lines isn't cut.
                if (lines.Count == order.MaxLines)
                {
                    IsCut = true;
                    Cut(lines[^1], order);
                    break;
                }
                lines.Add([]);
                width = 0;
            }
            // Blanks at which a line was broken would indent the next one. On the first line they
            // are kept.
            if (isBreak || word.IsSpace && width == 0 && lines.Count > 1)
                continue;
            lines[^1].Add(word);
            width += word.Width;
        }

        // A word that is wider than its line has no place to break, however many lines there are.
        if (order.MaxLines < int.MaxValue)
            foreach (var line in lines.Where(line => LineWidth(line) > order.Width + 0.5f))
            {
                // Cut changes the words of this line, not the list of lines that is being walked
                // through.
                IsCut = true;
                Cut(line, order);
            }

        return lines;
    }

    /// <summary>Ends a line with an ellipsis, letter by letter until it fits.</summary>
    static void Cut(List<Word> line, TextOrder order)
    {
        if (line.Count == 0)
            return;
        // The whole line becomes one word in the look of its last one; other looks and pictures in
        // it are lost.
        var look = line[^1].Look;
        var text = string.Concat(line.Select(w => w.Text)).TrimEnd();
        Word shaped;
        // The text is shaped anew each time, since widths depend on neighbours. "one two" becomes
        // "one tw…", "one t…", then "one…" without a blank. The first letter stays even where it
        // doesn't fit.
        do
            shaped = Shape(text.TrimEnd() + "…", look);
        while (shaped.Width > order.Width && (text = text[..^1]).Length > 0);
        line.Clear();
        line.Add(shaped);
    }

    static IEnumerable<Word> Words(TextOrder order)
    {
        // The look in force is on top. A closing tag takes off the top one whatever its name, but
        // never the order's own at the bottom.
        var looks = new Stack<Look>([new(order.Style, null, false, false, null)]);
        if (!order.Markup)
            return Split(order.Text, looks.Peek());
        var words = new List<Word>();
        var at = 0;

        foreach (Match tag in Tag().Matches(order.Text))
        {
            // Entities are resolved only after the tags were found, so "&lt;b&gt;" shows as "<b>"
            // and makes nothing bold.
            words.AddRange(Split(Plain(order.Text[at..tag.Index]), looks.Peek()));
            at = tag.Index + tag.Length;
            var (closes, name, rest, look) = (tag.Groups[1].Length > 0, tag.Groups[2].Value.ToLowerInvariant(), tag.Groups[3].Value,
                looks.Peek());
            // A value without quotes runs on to the next quote or the tag's end, blanks included.
            string? Value(string key) =>
                Regex.Match(rest, key + "\\s*=\\s*[\"']?([^\"'>]+)") is { Success: true } found ? found.Groups[1].Value.Trim() : null;

            if (name == "br")
                words.Add(new(null, 0, look, true, "\n"));
            else if (name == "img" && !closes && Value("src") is { } source)
                words.Add(new(null, look.Style.Size * 1.15f, look, false, "", source));
            else if (closes && looks.Count > 1)
                looks.Pop();
            else if (!closes)
                looks.Push(name switch
                {
                    "b" => look with { Style = look.Style with { Weight = Weight.ExtraBold } },
                    "i" => look with { Slanted = true },
                    "u" => look with { Underlined = true },
                    "a" => look with { Link = Value("href") ?? "" },
                    "font" => look with
                    {
                        Color = Value("color") is { } color ? Color.Parse(color) : look.Color,
                        Style = float.TryParse(Value("size"), NumberStyles.Float, CultureInfo.InvariantCulture, out var size)
                            ? look.Style with { Size = size, Line = size * 1.3f } : look.Style,
                    },
                    _ => look,
                });
        }

        words.AddRange(Split(Plain(order.Text[at..]), looks.Peek()));
        return words;
    }

    /// <summary>
    /// The ampersand comes last: "&amp;amp;lt;" has to become "&amp;lt;", not "&lt;".
    /// </summary>
    static string Plain(string text) => text.Replace("&lt;", "<").Replace("&gt;", ">").Replace("&amp;", "&");

    /// <summary>
    /// Cuts where a line may end: at blanks and at blanks of no width, which Thai texts carry between their words, between the
    /// characters of Chinese and Japanese, and after each folder of a path.
    /// </summary>
    static IEnumerable<Word> Split(string text, Look look)
    {
        var start = 0;
        // Goes one step past the end, which counts as a gap and so hands out the last piece.
        for (var i = 0; i <= text.Length; i++)
        {
            var isGap = i == text.Length || text[i] is ' ' or '\n' or ZeroWidthSpace;
            // "a b/c" gives "a", a blank, "b/" and "c"; "1/2" stays whole, for a slash needs a
            // letter after it. Testing the start first keeps the index from falling below zero.
            if (!isGap && (i == start || !MayBreak(text[i - 1], text[i])))
                continue;
            if (i > start)
                yield return Shape(text[start..i], look);
            start = i;
            if (!isGap || i == text.Length)
                continue;
            start++;
            // A blank is shaped for its width alone. One of no width has an empty text, so it
            // leaves nothing behind when a line is cut.
            yield return text[i] switch
            {
                ' ' => Shape(" ", look) with { IsSpace = true, Blob = null },
                '\n' => new(null, 0, look, true, "\n"),
                _ => new(null, 0, look, true, ""),
            };
        }
    }

    /// <summary>Signs stay with the character that they follow or lead.</summary>
    static bool MayBreak(char before, char after) =>
        before is '/' or '\\' && char.IsLetter(after)
        || (IsIdeographic(before) || IsIdeographic(after)) && !NeverAtEnd.Contains(before) && !NeverAtStart.Contains(after);

    /// <summary>Of Chinese or Japanese. Korean syllables make words with blanks between them.</summary>
    static bool IsIdeographic(char c) => c is >= '\u2E80' and <= '\u9FFF' or >= '\uF900' and <= '\uFAFF' or >= '\uFF00' and <= '\uFFEF';

    /// <summary>
    /// Characters in a row that share a face are shaped together, because their glyphs may join or
    /// move closer; a new run begins where the face changes.
    /// </summary>
    static Word Shape(string text, Look look)
    {
        var style = look.Style;
        var main = Fonts.Get(style.Weight, style.Narrow);
        using var builder = new SKTextBlobBuilder();
        var width = 0f;
        var start = 0;
        Face? face = null;
        foreach (var rune in text.EnumerateRunes())
        {
            var next = Fonts.For(rune.Value, main);
            if (face != null && next != face)
            {
                // The first find is the right one: the character has another face than all since
                // the start, so it can't stand among them.
                var end = text.AsSpan(start).IndexOf(rune.ToString()) + start;
                Add(text.AsSpan(start, end - start), face);
                start = end;
            }
            face = next;
        }

        if (face != null)
            Add(text.AsSpan(start), face);
        return new(builder.Build(), width, look, false, text);

        void Add(ReadOnlySpan<char> part, Face from)
        {
            var shaper = buffer ??= new();
            shaper.ClearContents();
            shaper.AddUtf16(part);
            shaper.GuessSegmentProperties();
            from.Shape(shaper);
            var infos = shaper.GetGlyphInfoSpan();
            var positions = shaper.GetGlyphPositionSpan();
            using var font = new SKFont(from.Typeface, style.Size)
            {
                // Hinted more, small letters get narrower than their places.
                Subpixel = true, Hinting = SKFontHinting.Slight, Edging = SKFontEdging.Antialias, SkewX = look.Slanted ? -0.2f : 0,
            };
            var run = builder.AllocatePositionedRun(font, infos.Length);
            var glyphs = new ushort[infos.Length];
            var points = new SKPoint[infos.Length];
            // From the font's units to the stage's: at size 20 and 1000 units an em, an advance of
            // 600 is 12.
            var unit = style.Size / from.UnitsPerEm;
            for (var i = 0; i < infos.Length; i++)
            {
                // After shaping, this holds the glyph's number in the face, no longer a character.
                glyphs[i] = (ushort)infos[i].Codepoint;
                // HarfBuzz counts upwards and Skia downwards, hence the minus. The width runs on
                // through all runs of the word, so each begins where the last ended.
                points[i] = new(width + positions[i].XOffset * unit, -positions[i].YOffset * unit);
                width += positions[i].XAdvance * unit;
            }
            glyphs.CopyTo(run.Glyphs);
            points.CopyTo(run.Positions);
        }
    }

    /// <summary>
    /// The word boundary keeps "&lt;body&gt;" from passing for "&lt;b&gt;". Tags with other names
    /// aren't matched and stay in the text.
    /// </summary>
    [GeneratedRegex("<(/?)(br|b|i|u|a|font|img)\\b([^>]*)>", RegexOptions.IgnoreCase)]
    private static partial Regex Tag();
}
