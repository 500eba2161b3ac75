using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using HarfBuzzSharp;
using SkiaSharp;

namespace Parlour.Engine;

public enum Weight { SemiBold, Bold, ExtraBold }

/// <summary>One typeface with what is needed to shape its text.</summary>
public sealed class Face
{
    readonly HarfBuzzSharp.Font shaper;

    internal Face(SKTypeface typeface, Blob data)
    {
        Typeface = typeface;
        var face = new HarfBuzzSharp.Face(data, 0);
        UnitsPerEm = face.UnitsPerEm;
        shaper = new HarfBuzzSharp.Font(face);
        shaper.SetFunctionsOpenType();
    }

    public SKTypeface Typeface { get; }
    internal int UnitsPerEm { get; }

    public bool Has(int codepoint) => shaper.TryGetNominalGlyph((uint)codepoint, out _);

    internal void Shape(HarfBuzzSharp.Buffer buffer) => shaper.Shape(buffer);
}

/// <summary>Open Sans in the weights that the game uses, and the system's fonts for every other script.</summary>
public static class Fonts
{
    static readonly ConcurrentDictionary<(Weight, bool), Face> Own = [];
    static readonly ConcurrentDictionary<(int, Weight), Face?> Others = [];
    static readonly ConcurrentDictionary<string, Face?> Families = [];

    /// <summary>The language whose letter forms other scripts take, such as "ja" or "zh-CN".</summary>
    public static string Language { get; set; } = "zh-CN";

    public static Face Get(Weight weight, bool narrow = false) => Own.GetOrAdd((weight, narrow), static key =>
    {
        var path = Path.Combine(AppContext.BaseDirectory, "Fonts", $"OpenSans{(key.Item2 ? "_SemiCondensed" : "")}-{key.Item1}.ttf");
        return new(SKTypeface.FromFile(path) ?? throw new FileNotFoundException("A font is missing.", path), Blob.FromFile(path));
    });

    /// <summary>A face that has this character: the given one, or a font of the system. Without any, the given one shows a box.</summary>
    public static Face For(int codepoint, Face first, Weight weight)
    {
        if (first.Has(codepoint) || codepoint < ' ')
            return first;
        return Others.GetOrAdd((codepoint, weight), static key =>
        {
            var typeface = SKFontManager.Default.MatchCharacter(null, 700, 5, SKFontStyleSlant.Upright, [Language], key.Item1);
            return typeface == null ? null : Families.GetOrAdd(typeface.FamilyName, _ => Load(typeface));
        }) ?? first;
    }

    static Face? Load(SKTypeface typeface)
    {
        using var stream = typeface.OpenStream(out _);
        if (stream == null)
            return null;
        var data = new byte[stream.Length];
        stream.Read(data, data.Length);
        // The blob reads this memory as long as the face lives, which is as long as the program.
        var memory = GCHandle.Alloc(data, GCHandleType.Pinned);
        return new(typeface, new Blob(memory.AddrOfPinnedObject(), data.Length, MemoryMode.ReadOnly));
    }
}
