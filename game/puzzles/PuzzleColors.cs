namespace Parlour;

/// <summary>
/// The colours of puzzle pieces, in the order in which boards use them. Wherever colours must be matched each shows its symbol
/// too, for players who can't tell the colours apart.
/// </summary>
public static class PuzzleColors
{
    /// Icons, each in the size in which it looks as heavy as the others. The ring is drawn, since the icon's is too thin.
    static readonly (string Icon, float Size)[] Symbols =
    [
        ("Flash", 1.4f), ("Triangle", 1.1f), ("Square", 0.94f), ("Rhombus", 1.05f), ("PlusThick", 1.2f), ("Heart", 1.1f),
        ("Star", 1.15f), ("Water", 1.12f), ("Pause", 1.25f), ("", 1), ("Hexagon", 1), ("CloseThick", 1.15f),
    ];

    public static int Count => Symbols.Length;

    /// <summary>The palette's token of a colour, from 0; "Rim" behind it gives the edge.</summary>
    public static string Token(int color) => $"c{color + 1}";

    /// <summary>Draws a colour's symbol round a point, in an ink that stands out from the colour.</summary>
    public static void DrawSymbol(Painter painter, int color, SKPoint middle, float size)
    {
        var fill = painter.Palette[Token(color)];
        var isLight = fill.Red * 0.299 + fill.Green * 0.587 + fill.Blue * 0.114 > 130;
        var ink = isLight ? new SKColor(0x2A, 0x20, 0x18) : new SKColor(0xFF, 0xF8, 0xE9);
        var (icon, share) = Symbols[color];
        size *= share;
        var area = SKRect.Create(middle.X - size / 2, middle.Y - size / 2, size, size);
        if (icon.Length == 0)
            painter.Canvas.DrawCircle(middle, size * 0.3f, painter.Line(ink, size * 0.17f));
        else
            Pictures.Draw(painter, Pictures.Get("icon:" + icon, painter.Palette)!, area, ink, false);
    }
}
