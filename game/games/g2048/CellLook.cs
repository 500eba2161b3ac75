namespace Parlour.G2048;

/// <summary>
/// Draws numbered cells: the moving ones of a game and those of all pictures. Digits are shaped once, since the same few
/// numbers stand everywhere.
/// </summary>
public sealed class CellLook
{
    /// Shares of a cell's side.
    const float Radius = 0.15f, Lip = 0.052f;

    /// The boards' letter sizes are for narrower digits than ours.
    const float DigitSize = 0.9f;

    readonly Dictionary<(int, float), TextLayout> digits = [];

    static CellLook inst => App.One<CellLook>();

    /// <summary>A place where no cell lies.</summary>
    public static void DrawSlot(Painter painter, SKRect area, SKColor board)
    {
        area.Bottom -= area.Height * Lip;
        painter.Canvas.DrawRoundRect(area, area.Width * Radius, area.Width * Radius, painter.Fill(Color.Mix(board, SKColors.Black, 0.25f)));
    }

    public static void Draw(Painter painter, SKRect area, int number, GridManager2048 type, Palette theme)
    {
        var (canvas, fill, radius) = (painter.Canvas, ThemeManager.ColorOf(number, theme), area.Width * Radius);
        canvas.DrawRoundRect(area, radius, radius, painter.Fill(Lower(fill)));
        var face = area with { Bottom = area.Bottom - area.Height * Lip };
        var paint = painter.Fill(SKColors.White);
        using var light = SKShader.CreateLinearGradient(new(0, face.Top), new(0, face.Bottom),
            [painter.Faded(Color.Mix(fill, SKColors.White, 0.16f)), painter.Faded(fill)], [0, 0.55f], SKShaderTileMode.Clamp);
        paint.Shader = light;
        canvas.DrawRoundRect(face, radius, radius, paint);
        var text = inst.Digits(number, type.FontSize(number) * area.Width / type.cellSize * DigitSize);
        text.Draw(painter, face.MidX - text.Width / 2, face.MidY - text.Height / 2, ThemeManager.TextOf(number, theme));
    }

    /// <summary>The lip's colour: the face in shadow. Pale colours keep more of their light and turn greyer.</summary>
    static SKColor Lower(SKColor face)
    {
        face.ToHsl(out var hue, out var saturation, out var light);
        return SKColor.FromHsl(hue, Math.Min(100, saturation * (1.8f - light * 0.014f)), light * (0.56f + light * light * 2e-5f));
    }

    TextLayout Digits(int number, float size)
    {
        if (!digits.TryGetValue((number, size), out var text))
            digits[(number, size)] = text = new(new(number.ToString(), new(Weight.ExtraBold, size, size)));
        return text;
    }
}
