namespace Parlour;

/// <summary>A part of a sheet that turns over an edge, towards the player and down on the other side.</summary>
/// <param name="sheet">The sheet, where it lies when the flap is down.</param>
/// <param name="edge">A point on the edge.</param>
/// <param name="away">The side of the edge on which the flap lies when it is down.</param>
sealed class PaperFlap(PaperSheet sheet, SKPoint edge, SKPoint away) : IDrawable
{
    /// How far above the board the eye is: what comes near it looks larger.
    const float EyeHeight = 1600;

    /// <summary>The angle in degrees: 0 lies down, 180 on the other side of the edge.</summary>
    public float Angle { get; set; }

    public SKRect Bounds
    {
        get
        {
            var reach = Math.Max(sheet.Bounds.Width, sheet.Bounds.Height);
            return SKRect.Inflate(sheet.Bounds, reach, reach);
        }
    }

    public void Draw(Painter painter)
    {
        var (canvas, height) = (painter.Canvas, MathF.Abs(MathF.Sin(Angle * MathF.PI / 180)));
        if (App.Stage.Quality == Quality.Full)
            DrawShadow(painter, height);

        var lip = sheet.Face.Lip;
        for (var down = lip; down >= 0; down -= 2)
        {
            canvas.Save();
            canvas.Translate(0, down);
            canvas.Concat(Turned(EyeHeight));
            Clip(canvas);
            canvas.DrawPath(sheet.Face.Outline, painter.Fill(sheet.Face.Rim));
            canvas.Restore();
        }

        canvas.Save();
        canvas.Concat(Turned(EyeHeight));
        Clip(canvas);
        (sheet.Face with { Lip = 0 }).Draw(painter);
        sheet.DrawPaper(painter);
        Shade(painter, height);
        canvas.Restore();
    }

    void DrawShadow(Painter painter, float height)
    {
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Translate(0, 3);
        canvas.Concat(Turned(float.PositiveInfinity, fall: 0.35f));
        Clip(canvas);
        var paint = painter.Fill(painter.Palette["shadow"].WithAlpha(110));
        using var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 2 + height * 8);
        paint.MaskFilter = soft;
        canvas.DrawPath(sheet.Face.Outline, paint);
        canvas.Restore();
    }

    /// <summary>The steeper the flap stands, the darker it is towards the edge.</summary>
    void Shade(Painter painter, float height)
    {
        var (bounds, paint) = (sheet.Part ?? sheet.Face.Outline.Bounds, painter.Fill(SKColors.Black));
        var far = new SKPoint(edge.X + away.X * bounds.Width, edge.Y + away.Y * bounds.Height);
        SKColor Dark(float share) => SKColors.Black.WithAlpha((byte)(255 * share * height));
        using var shade = SKShader.CreateLinearGradient(edge, far, [Dark(0.46f), Dark(0.3f), Dark(0.04f)], [0, 0.16f, 1],
            SKShaderTileMode.Clamp);
        paint.Shader = shade;
        painter.Canvas.DrawPath(sheet.Face.Outline, paint);
    }

    void Clip(SKCanvas canvas)
    {
        if (sheet.Part is { } part)
            canvas.ClipRect(part);
    }

    /// <param name="eye">The height of the eye.</param>
    /// <param name="fall">How far a shadow falls down the screen, by the height of what casts it.</param>
    SKMatrix Turned(float eye, float fall = 0)
    {
        var angle = Angle * MathF.PI / 180;
        var (cos, sin) = (MathF.Cos(angle), MathF.Sin(angle));
        var turn = SKMatrix.Identity;
        (turn.ScaleX, turn.ScaleY) = away.X != 0 ? (cos, 1f) : (1f, cos);
        (turn.SkewY, turn.ScaleY) = (fall * sin * away.X, turn.ScaleY + fall * sin * away.Y);
        (turn.Persp0, turn.Persp1) = (-sin * away.X / eye, -sin * away.Y / eye);
        return SKMatrix.CreateTranslation(edge.X, edge.Y).PreConcat(turn).PreConcat(SKMatrix.CreateTranslation(-edge.X, -edge.Y));
    }
}
