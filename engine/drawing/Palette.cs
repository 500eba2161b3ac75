using SkiaSharp;

namespace Parlour.Engine;

/// <summary>The colours of one theme by token.</summary>
public sealed class Palette(string name, IReadOnlyDictionary<string, SKColor> colors)
{
    static readonly Lazy<IReadOnlyDictionary<string, Palette>> Known = new(() =>
        Parse(Resources.Text("Ui/palettes") ?? throw new FileNotFoundException($"There is no palette file in {Resources.Folder}.")));

    /// <summary>All palettes by name, in the file's order.</summary>
    public static IReadOnlyDictionary<string, Palette> All => Known.Value;

    public string Name { get; } = name;

    /// <summary>Tells palettes apart that have a theme's name in common.</summary>
    public string Key { get; private init; } = name;

    /// <summary>What the table is made of.</summary>
    public TableMaterial Material { get; private init; }

    public IReadOnlyDictionary<string, SKColor> Colors => colors;

    /// <summary>Dark palettes turn some lights and shadows round.</summary>
    public bool IsDark { get; } = colors.TryGetValue("board", out var board) && board.Red + board.Green + board.Blue < 384;

    public bool Has(string token) => colors.ContainsKey(token);

    /// <summary>A token that nobody defined stands out, so that it is found by looking.</summary>
    public SKColor this[string token] => colors.TryGetValue(token, out var color) ? color : SKColors.Magenta;

    /// <summary>The same theme on another table, which brings its material and some colours.</summary>
    public Palette On(string table, TableMaterial material, IReadOnlyDictionary<string, SKColor> own)
    {
        var all = new Dictionary<string, SKColor>(colors);
        foreach (var (token, color) in own)
            all[token] = color;
        return new(Name, all) { Key = $"{Name} {table}", Material = material };
    }

    /// <summary>
    /// Reads a table: the first line names the palettes, each other line a token with one colour for every palette, or
    /// with a single one that all share. "//" begins a remark.
    /// </summary>
    public static IReadOnlyDictionary<string, Palette> Parse(string text)
    {
        var rows = text.Split('\n').Select(line => line.Split("//")[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
            .Where(row => row.Length > 1).ToList();
        var names = rows[0][1..];
        return names.Select((name, i) => new Palette(name, rows.Skip(1).ToDictionary(row => row[0],
            row => SKColor.Parse(row.Length > i + 1 ? row[i + 1] : row[1])))).ToDictionary(p => p.Name);
    }
}
