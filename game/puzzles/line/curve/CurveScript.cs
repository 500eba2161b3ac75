/*
 * Turns each written figure into a CurveWeave: the text before the first colon names it, and the
 * rest is a chain of outlines. Read cuts that chain into single outlines and "both (...)" groups,
 * and Draw parses the words of each and adds the shape to the weave. A group is drawn twice,
 * mirrored left to right the first time. Nothing is cut or checked for play here; that waits for
 * the weave's Make.
 */
using System.Globalization;

namespace Parlour;

/// <summary>Reads the figures that are written down, a line each; the file says how.</summary>
static class CurveScript
{
    const string Path = "bundle/OneLineCurve/figures";
    const string Both = "both (";

    /// <summary>
    /// Read runs as the result is enumerated, so a malformed line throws there and not at this
    /// call.
    /// </summary>
    public static IEnumerable<CurveWeave> Figures() => LevelFiles.Figures(Path).Select(Read);

    static CurveWeave Read(string line)
    {
        var (name, outlines) = (line[..line.IndexOf(':')], line[(line.IndexOf(':') + 1)..]);
        var weave = new CurveWeave(name);
        while (outlines.Length > 0)
        {
            outlines = outlines.TrimStart(' ', ';');
            var isBoth = outlines.StartsWith(Both, StringComparison.Ordinal);
            var end = outlines.IndexOf(isBoth ? ')' : ';');
            if (end < 0)
                end = outlines.Length;

            if (isBoth)
            {
                Draw(weave, outlines[Both.Length..end], -1);
                Draw(weave, outlines[Both.Length..end], 1);
                // Steps past the closing bracket, which would otherwise begin the next outline. A
                // plain outline stops before its semicolon, which the next round trims.
                end++;
            }
            else
                Draw(weave, outlines[..end], 1);
            outlines = outlines[end..];
        }
        return weave;
    }

    /// <param name="weave">What to draw on.</param>
    /// <param name="outlines">The outlines, with ";" in between.</param>
    /// <param name="side">-1 draws them on the other side.</param>
    static void Draw(CurveWeave weave, string outlines, int side)
    {
        foreach (var outline in outlines.Split(';'))
        {
            var words = outline.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            var points = words.Where(IsPoint).Select(word => Point(word, side)).ToArray();
            // Sizes and points are sorted apart, so they may be mixed: "circle 1 0,2" equals
            // "circle 0,2 1". Only the order within each kind counts.
            var sizes = words.Skip(1).Where(word => !IsPoint(word)).Select(word => Size(word, side)).ToArray();
            // An ellipse without a third size gets turn 0. A wrong number of sizes or points ends
            // in the exception.
            _ = (words[0], sizes, points) switch
            {
                ("circle", [var radius], [var middle]) => weave.Circle(middle, radius),
                ("ellipse", [var width, var height, .. var turn], [var middle]) =>
                    weave.Ellipse(middle, width, height, turn.FirstOrDefault()),
                ("line", [], [var from, var to]) => weave.Bow(from, to),
                ("bow", [var swell], [var from, var to]) => weave.Bow(from, to, swell),
                ("bend", [], [var from, var one, var two, var to]) => weave.Bend(from, one, two, to),
                ("loop", [var swell], [_, _, ..]) => weave.Loop(swell, points),
                _ => throw new FormatException($"{Path}: \"{outline}\" is no outline."),
            };
        }
    }

    static bool IsPoint(string word) => word.Contains(',') || word.Contains('@');

    /// <summary>
    /// Adds up the terms, each "x,y" or "angle@distance": "90@2+0,1" gives about (2, 1), and (-2,
    /// 1) for side -1.
    /// </summary>
    static Vector2d Point(string word, int side)
    {
        var sum = default(Vector2d);
        foreach (var part in word.Split('+'))
            sum += part.Split('@') is [var angle, var distance] ? CurveWeave.On(Number(angle), Number(distance))
                : new(Number(part[..part.IndexOf(',')]), Number(part[(part.IndexOf(',') + 1)..]));
        // The middle has no other side, and no zero with a sign.
        return new(sum.x == 0 ? 0 : side * sum.x, sum.y);
    }

    /// <summary>
    /// A mirrored bow must swell to the other side of its way, so "~0.2" becomes -0.2 for side -1.
    /// Sizes such as a radius go without the mark and keep their sign.
    /// </summary>
    static double Size(string word, int side) => word[0] == '~' ? side * Number(word[1..]) : Number(word);

    static double Number(string text) => double.Parse(text, CultureInfo.InvariantCulture);
}
