namespace Parlour;

/// <summary>A finished board: a wave runs under the paper from the upper left corner, and light over it.</summary>
/// <param name="area">The board.</param>
/// <param name="paper">A picture of all sheets.</param>
/// <param name="place">Where that picture lies.</param>
sealed class PaperWave(FoldingBlocksArea area, SKImage paper, SKRect place) : IDrawable, IDisposable
{
    const float SecondsACell = 0.05f, Rise = 0.1f, Height = 20, Light = 0.3f;
    /// Points of the paper that are moved, on each side of a cell.
    const int Detail = 2;

    /// <summary>Seconds until the last corner lies still.</summary>
    public float Length => (area.Board.Width + area.Board.Height) / area.GridSize * SecondsACell + Rise * 2;

    /// <summary>Seconds since the wave began.</summary>
    public float Time { get; set; }

    public SKRect Bounds => new(place.Left, place.Top - Height, place.Right, place.Bottom);

    public void Draw(Painter painter)
    {
        var (columns, rows) = ((int)(place.Width / area.GridSize * Detail) + 1, (int)(place.Height / area.GridSize * Detail) + 1);
        var (points, texture, light) = (new List<SKPoint>(), new List<SKPoint>(), new List<SKColor>());
        for (var row = 0; row <= rows; row++)
            for (var column = 0; column <= columns; column++)
            {
                var (x, y) = (place.Width * column / columns, place.Height * row / rows);
                var lift = LiftAt(place.Left + x, place.Top + y);
                points.Add(new(place.Left + x, place.Top + y - lift * Height));
                texture.Add(new(x * paper.Width / place.Width, y * paper.Height / place.Height));
                var shine = (byte)(255 * Light * lift);
                light.Add(new(shine, shine, shine));
            }

        var corners = from row in Enumerable.Range(0, rows) from column in Enumerable.Range(0, columns)
                      let at = row * (columns + 1) + column
                      from corner in new[] { at, at + 1, at + columns + 1, at + 1, at + columns + 1, at + columns + 2 } select (ushort)corner;
        var indices = corners.ToArray();
        using var picture = paper.ToShader(SKShaderTileMode.Decal, SKShaderTileMode.Decal, new SKSamplingOptions(SKFilterMode.Linear));
        using var sheet = SKVertices.CreateCopy(SKVertexMode.Triangles, [.. points], [.. texture], null, indices);
        using var lit = SKVertices.CreateCopy(SKVertexMode.Triangles, [.. points], [.. texture], [.. light], indices);
        var paint = painter.Fill(SKColors.White);
        paint.Shader = picture;
        painter.Canvas.DrawVertices(sheet, SKBlendMode.Dst, paint);
        paint.BlendMode = SKBlendMode.Plus;
        painter.Canvas.DrawVertices(lit, SKBlendMode.Modulate, paint);
    }

    /// <summary>How high a point is lifted now, from 0 to 1. Every cell rises and falls as long, one after another.</summary>
    float LiftAt(float x, float y)
    {
        var time = Time - (x - area.Board.Left + y - area.Board.Top) / area.GridSize * SecondsACell;
        return time <= 0 || time >= Rise * 2 ? 0 : time < Rise ? Eases.QuadOut(time / Rise) : 1 - Eases.QuadOut(time / Rise - 1);
    }

    public void Dispose() => paper.Dispose();
}
