namespace Parlour;

/// <summary>
/// The very first picture: the bare table with the emblem. It needs neither packages nor picture files, which take their time, and goes
/// as soon as the splash stands in front of it.
/// </summary>
public sealed class Greeting : Component, IDrawable
{
    const float Side = 180;

    static readonly SKRect Place = SKRect.Create(230, 400, Side, Side);

    public Greeting()
    {
        (Name, Touchable) = ("greeting", false);
        Resize(Root.DesignWidth, Root.DesignHeight);
        // At night any other would flash up brightly.
        App.Stage.Palette = Palette.All[CharModel.storedTheme.ToString()];
        AddChild(new Graph { Surface = Surface.Table });
        AddChild(new Graph { Color = Color.Clear, Content = this });
    }

    /// <summary>
    /// Draws itself where nobody sees it, on another thread, while there is no window yet:
    /// the first time takes longest.
    /// </summary>
    public static void WarmUp()
    {
        const int side = 64;
        using var surface = SKSurface.Create(new SKImageInfo(side, side, SKColorType.Bgra8888, SKAlphaType.Premul));
        using var painter = new Painter(surface.Canvas, 1, new(0, 0, side, side)) { Palette = Palette.All.Values.First() };
        using var light = SKShader.CreateLinearGradient(new(0, 0), new(0, side),
            [SKColors.White, SKColors.Black], null, SKShaderTileMode.Clamp);
        painter.Fill(SKColors.White).Shader = light;
        DrawEmblem(painter);
    }

    SKRect IDrawable.Bounds => Place;

    protected override void Update()
    {
        if (App.Root.TopWindow != null)
            Dispose();
    }

    void IDrawable.Draw(Painter painter) => DrawEmblem(painter);

    /// <summary>The emblem of pictures/logo.svg, on the same field of 100 by 100.</summary>
    static void DrawEmblem(Painter painter)
    {
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Translate(Place.Left, Place.Top);
        canvas.Scale(Side / 100);
        canvas.DrawRoundRect(4, 12, 92, 86, 24, 24, painter.Fill(new SKColor(0x12, 0x3F, 0x38)));
        canvas.DrawRoundRect(4, 3, 92, 86, 24, 24, painter.Fill(new SKColor(0xFF, 0xF8, 0xE9)));
        using var letter = SKPath.ParseSvgPathData("M34 72V25H51A16 16 0 0 1 51 57");
        canvas.DrawPath(letter, painter.Line(new SKColor(0x1F, 0x62, 0x57), 14));
        canvas.DrawCircle(51, 57, 13, painter.Fill(new SKColor(0xFF, 0xF8, 0xE9)));
        canvas.DrawCircle(51, 57, 9, painter.Fill(new SKColor(0xBF, 0x38, 0x20)));
        canvas.Restore();
    }
}
