using System.Globalization;
using SkiaSharp;

namespace Parlour.Engine;

/// <summary>A property that can glide from one value to another, as a row of numbers.</summary>
sealed record Property(Func<Element, float[]> Get, Action<Element, float[]> Set)
{
    static readonly Dictionary<string, Property> Known = new()
    {
        ["move"] = new(e => [e.X, e.Y], (e, v) => e.MoveTo(v[0], v[1])),
        ["x"] = new(e => [e.X], (e, v) => e.X = v[0]),
        ["y"] = new(e => [e.Y], (e, v) => e.Y = v[0]),
        ["size"] = new(e => [e.Width, e.Height], (e, v) => e.Resize(v[0], v[1])),
        ["scale"] = new(e => [e.ScaleX, e.ScaleY], (e, v) => (e.ScaleX, e.ScaleY) = (v[0], v[^1])),
        // Only the picture has that size: touches meet the element as it is.
        ["grow"] = new(e => [e.Motion?.Scale ?? 1], (e, v) => e.Show(v[0] == 1 ? null : new(Scale: v[0]))),
        ["pivot"] = new(e => [e.PivotX, e.PivotY], (e, v) => (e.PivotX, e.PivotY) = (v[0], v[^1])),
        ["alpha"] = new(e => [e.Alpha], (e, v) => e.Alpha = v[0]),
        ["rotation"] = new(e => [e.Rotation], (e, v) => e.Rotation = v[0]),
        ["color"] = new(e => Numbers((e as IColored)?.Color.In(Palette(e)) ?? SKColors.White), (e, v) =>
        {
            if (e is IColored colored)
                colored.Color = new SKColor((byte)v[0], (byte)v[1], (byte)v[2], (byte)v[3]);
        }),
    };

    public static Property? Find(string name) => Known.GetValueOrDefault(name == "at" ? "move" : name == "fill" ? "color" : name);

    /// <summary>Reads a value as this property's numbers; colours follow the element's palette.</summary>
    public static float[] Read(Element element, string text) =>
        text[0] is '@' or '#' ? Numbers(Color.Parse(text).In(Palette(element))) : Read(text);

    public static float[] Read(string text) =>
        [.. text.Split(',').Select(word => float.Parse(word, NumberStyles.Float, CultureInfo.InvariantCulture))];

    public static float[] Mix(float[] from, float[] to, float t)
    {
        var mixed = new float[from.Length];
        for (var i = 0; i < from.Length; i++)
            mixed[i] = from[i] + (to[Math.Min(i, to.Length - 1)] - from[i]) * t;
        return mixed;
    }

    static float[] Numbers(SKColor color) => [color.Red, color.Green, color.Blue, color.Alpha];
    static Palette Palette(Element element) => element.Parent?.PaletteInForce ?? App.Stage.Palette;
}

/// <summary>An element with one main colour.</summary>
public interface IColored
{
    Color Color { get; set; }
}
