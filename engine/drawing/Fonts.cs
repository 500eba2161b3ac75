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

    /// <param name="index">Its place in a file that holds several.</param>
    internal Face(SKTypeface typeface, Blob data, int index = 0)
    {
        Typeface = typeface;
        var face = new HarfBuzzSharp.Face(data, index);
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
    /// The table "glyf".
    const uint Outlines = 0x676C7966;

    static readonly ConcurrentDictionary<(Weight, bool), Face> Own = [];
    static readonly ConcurrentDictionary<(int Codepoint, string Language), Face?> Others = [];
    static readonly ConcurrentDictionary<(string Family, int Index), Face?> Families = [];

    public static Face Get(Weight weight, bool narrow = false) => Own.GetOrAdd((weight, narrow), static key =>
    {
        var path = Path.Combine(AppContext.BaseDirectory, "Fonts", $"OpenSans{(key.Item2 ? "_SemiCondensed" : "")}-{key.Item1}.ttf");
        var typeface = Open(path) ?? throw new FileNotFoundException("A font is missing or damaged.", path);
        // The shaper would open the file itself, but on Windows not in a folder with foreign letters.
        return new(typeface, Read(typeface.OpenStream()));
    });

    /// <summary>Null when the file is missing or damaged. One that is cut short could be opened, but would write nothing at all.</summary>
    public static SKTypeface? Open(string path) =>
        SKTypeface.FromFile(path) is { } typeface && typeface.GetTableSize(Outlines) > 0 ? typeface : null;

    /// <summary>
    /// A face that has this character: the given one, or a font of the system that suits the stage's language. Without any, the given
    /// one shows a box.
    /// </summary>
    public static Face For(int codepoint, Face first) =>
        first.Has(codepoint) || codepoint < ' ' ? first : Find(codepoint, App.Stage.Language) ?? first;

    /// <summary>There are fonts for every character of a text.</summary>
    public static bool CanShow(string text, string language) =>
        text.EnumerateRunes().All(rune => Get(Weight.Bold).Has(rune.Value) || Find(rune.Value, language) != null);

    static Face? Find(int codepoint, string language) => Others.GetOrAdd((codepoint, language), static key =>
        SKFontManager.Default.MatchCharacter(null, 700, 5, SKFontStyleSlant.Upright, [key.Language], key.Codepoint) is { } typeface
            ? Load(typeface) : null);

    static Face? Load(SKTypeface typeface)
    {
        var stream = typeface.OpenStream(out var index);
        if (stream == null)
            return null;
        return Families.GetOrAdd((typeface.FamilyName, index), _ => new(typeface, Read(stream), index));
    }

    /// <summary>Fonts for Chinese have twenty megabytes, which are read where they lie if the system lets us.</summary>
    static Blob Read(SKStreamAsset stream)
    {
        if (stream.GetMemoryBase() is var memory && memory != 0)
            return new(memory, stream.Length, MemoryMode.ReadOnly, stream.Dispose);
        using (stream)
        {
            var data = new byte[stream.Length];
            stream.Read(data, data.Length);
            var pinned = GCHandle.Alloc(data, GCHandleType.Pinned);
            return new(pinned.AddrOfPinnedObject(), data.Length, MemoryMode.ReadOnly, pinned.Free);
        }
    }
}
