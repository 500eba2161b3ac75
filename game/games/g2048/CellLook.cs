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

/// <summary>A board's places, and the cells of a picture that nobody moves.</summary>
/// <param name="size">The side of the square that it fills.</param>
/// <param name="numbers">By place, row by row from the lowest; 0 leaves one empty.</param>
public sealed class BoardPicture(GridManager2048 type, float size, int[]? numbers = null) : IDrawable
{
    /// <summary>From a board's own lengths to the stage, where it is 600 wide.</summary>
    public const float Scale = 1.144f;

    public SKRect Bounds => new(0, 0, size, size);

    /// <summary>Where a cell lies on the board.</summary>
    public static SKRect Place(GridManager2048 type, int x, int y, float size = 600)
    {
        var scale = size / 600 * Scale;
        var (middle, side) = (size / 2, type.cellSize * scale);
        return SKRect.Create(middle + (x * type.distanceBetweenCells - type.firstCellPosition) * scale - side / 2,
            middle - (y * type.distanceBetweenCells - type.firstCellPosition) * scale - side / 2, side, side);
    }

    public void Draw(Painter painter)
    {
        var (board, theme) = (painter.Palette["2048"], ThemeManager.Get(StaticData2048.inst.themeChosen));
        for (var i = 0; i < type.length * type.length; i++)
        {
            var place = Place(type, i % type.length, i / type.length, size);
            if (numbers?[i] is > 0 and var number)
                CellLook.Draw(painter, place, number, type, theme);
            else
                CellLook.DrawSlot(painter, place, board);
        }
    }
}
