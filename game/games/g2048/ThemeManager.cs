namespace Parlour.G2048;

/// <summary>The colours of the numbered cells. The player chooses one of six themes.</summary>
public static class ThemeManager
{
    /// <summary>The theme that was made for this game's table. New players get it.</summary>
    public const int Own = 5;

    /// Numbers without a colour of their own look like this one.
    const int Last = 1 << 30;

    static readonly Lazy<Palette[]> Known = new(() => [.. Palette.Parse(Resources.Text("cfg/2048Themes")!).Values]);

    public static int Count => Known.Value.Length;

    /// <summary>The colours of a stored theme. A number that stands for none gives the game's own.</summary>
    public static Palette Get(int theme) => Known.Value[theme >= 0 && theme < Count ? theme : Own];

    public static SKColor ColorOf(int number, Palette theme) => theme[(theme.Has(number.ToString()) ? number : Last).ToString()];

    public static SKColor TextOf(int number, Palette theme)
    {
        var from = 1 << (int)Math.Log2(number);
        while (!theme.Has($"ink{from}"))
            from /= 2;
        return theme[$"ink{from}"];
    }
}
