namespace Parlour;

/// <summary>
/// The tables on which board and card games lie. A game's screen takes one as its palette: its shape of the look "table" then
/// shows the material, and everything on it has colours that can be read there.
/// </summary>
public static class Tables
{
    public const string Leather = "leather", Enamel = "enamel", Baize = "baize", Slate = "slate", Cherry = "cherry",
        DarkSlate = "darkslate";

    static readonly SKColor Night = new(0x05, 0x0A, 0x0E);

    static readonly Lazy<IReadOnlyDictionary<string, Palette>> Known = new(() =>
        Palette.Parse(Resources.Text("Ui/tables") ?? throw new FileNotFoundException("There is no file of tables.")));

    /// <summary>A table in the theme in force. At night the lamp is turned down; everything else stays as it is.</summary>
    public static Palette Get(string table)
    {
        var theme = App.Stage.Palette;
        var material = table == DarkSlate ? TableMaterial.Slate : Enum.Parse<TableMaterial>(table, true);
        var colors = Known.Value[table].Colors.ToDictionary(c => c.Key,
            c => theme.IsDark && !c.Key.EndsWith("Ink") && !c.Key.EndsWith("Faint") ? Color.Mix(c.Value, Night, 0.45f) : c.Value);
        // Cells lie in tiles here, not in a board as those of puzzles do, and at night the two would look the same.
        if (theme.IsDark)
            colors["cell"] = theme["slot"];
        return theme.On(table, material, colors);
    }
}
