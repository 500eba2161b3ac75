using SkiaSharp;

namespace Parlour.Engine;

/// <summary>
/// A colour as layouts name it: a palette token ("@surface"), or a value ("#RRGGBB"), either with a strength
/// ("@ink 40%"). A token follows the palette in force when it is drawn.
/// </summary>
public readonly record struct Color
{
    readonly string? token;
    readonly SKColor value;
    readonly float strength;

    Color(string? token, SKColor value, float strength) => (this.token, this.value, this.strength) = (token, value, strength);

    public string? Token => token;

    public static Color White { get; } = SKColors.White;
    public static Color Clear { get; } = SKColors.Transparent;

    public static Color Parse(string text)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var strength = parts.Length > 1 ? float.Parse(parts[1].TrimEnd('%'), System.Globalization.CultureInfo.InvariantCulture) / 100 : 1;
        if (parts[0].StartsWith('@'))
            return new(parts[0][1..], default, strength);
        return SKColor.TryParse(parts[0], out var value) ? new(null, value, strength)
            : throw new FormatException($"\"{text}\" is no colour");
    }

    public Color Fade(float share) => new(token, value, strength * share);

    public SKColor In(Palette palette)
    {
        var color = token != null ? palette[token] : value;
        return strength == 1 ? color : color.WithAlpha((byte)Math.Clamp(MathF.Round(color.Alpha * strength), 0, 255));
    }

    public static implicit operator Color(SKColor value) => new(null, value, 1);
    public static implicit operator Color(string text) => Parse(text);

    /// <summary>Mixes two colours: 0 gives the first, 1 the second.</summary>
    public static SKColor Mix(SKColor a, SKColor b, float t)
    {
        byte Part(byte from, byte to) => (byte)Math.Clamp(MathF.Round(from + (to - from) * t), 0, 255);
        return new(Part(a.Red, b.Red), Part(a.Green, b.Green), Part(a.Blue, b.Blue), Part(a.Alpha, b.Alpha));
    }
}
