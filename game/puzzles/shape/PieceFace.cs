namespace Parlour;

/// <summary>A piece of any outline that lies on the table like a tile.</summary>
/// <param name="Outline">Its face.</param>
/// <param name="Color">The colour of the face.</param>
/// <param name="Rim">The colour of its lip.</param>
/// <param name="Lip">How far the lip shows below the face.</param>
/// <param name="IsHeld">It floats over everything and casts its shadow far below.</param>
public sealed record PieceFace(SKPath Outline, Color Color, Color Rim, float Lip, bool IsHeld = false) : IDrawable
{
    public SKRect Bounds
    {
        get
        {
            var (bounds, reach) = (Outline.Bounds, IsHeld ? 20 : 4);
            return new(bounds.Left - reach, bounds.Top - 2, bounds.Right + reach, bounds.Bottom + Lip + (IsHeld ? 46 : 6));
        }
    }

    public void Draw(Painter painter)
    {
        var canvas = painter.Canvas;
        if (IsHeld)
            DrawShadow(painter, 26, 18, 0.5f);
        else
            DrawShadow(painter, Lip + 2, 3, 0.3f);

        using var lip = LipPath();
        canvas.DrawPath(lip, painter.Fill(Rim));
        var fill = Color.In(painter.Palette);
        var paint = painter.Fill(SKColors.White);
        using var light = SKShader.CreateLinearGradient(new(0, Outline.Bounds.Top), new(0, Outline.Bounds.Bottom),
            [painter.Faded(Color.Mix(fill, SKColors.White, 0.09f)), painter.Faded(fill)], null, SKShaderTileMode.Clamp);
        paint.Shader = light;
        canvas.DrawPath(Outline, paint);

        // A line of light along the edges that face up.
        canvas.Save();
        canvas.ClipPath(Outline, antialias: true);
        canvas.Translate(0, 1);
        canvas.DrawPath(Outline, painter.Line(SKColors.White.WithAlpha(70), 2));
        canvas.Restore();
    }

    /// <summary>The face again, moved down step by step: an outline may go in and out.</summary>
    SKPath LipPath()
    {
        const float step = 0.5f;
        using var lip = new SKPathBuilder();
        for (var down = Lip; down > 0; down -= step)
            lip.AddPath(Outline, 0, down);
        return lip.Detach();
    }

    void DrawShadow(Painter painter, float down, float blur, float strength)
    {
        if (App.Stage.Quality == Quality.Plain)
            return;
        var paint = painter.Fill(painter.Palette["shadow"].WithAlpha((byte)(255 * strength)));
        using var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur / 2);
        paint.MaskFilter = soft;
        DrawAt(painter, down, paint);
    }

    void DrawAt(Painter painter, float down, SKPaint paint)
    {
        painter.Canvas.Translate(0, down);
        painter.Canvas.DrawPath(Outline, paint);
        painter.Canvas.Translate(0, -down);
    }
}

/// <summary>Where a held piece would land: its colour, pale, with a dotted rim.</summary>
public sealed record LandingFace(SKPath Outline, Color Color, Color Rim) : IDrawable
{
    public SKRect Bounds => SKRect.Inflate(Outline.Bounds, 3, 3);

    public void Draw(Painter painter)
    {
        painter.Canvas.DrawPath(Outline, painter.Fill(Color.Fade(0.45f)));
        // On a dark board the rim of a piece can't be seen.
        var pen = painter.Line(painter.Palette.IsDark ? Color : Rim, 3.6f);
        using var dots = SKPathEffect.CreateDash([0.1f, 8], 0);
        pen.PathEffect = dots;
        painter.Canvas.DrawPath(Outline, pen);
    }
}
