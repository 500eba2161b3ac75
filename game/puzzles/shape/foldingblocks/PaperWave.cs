namespace Parlour;

/// <summary>A finished board: a wave runs under the paper from the upper left corner, and light over it.</summary>
/// <param name="area">The board.</param>
/// <param name="place">The paper's place.</param>
/// <param name="capture">Makes a picture of all sheets there, in a scale.</param>
sealed class PaperWave(FoldingBlocksArea area, SKRect place, Func<float, SKImage> capture) : IDrawable, IDisposable
{
    const float SecondsACell = 0.05f, Rise = 0.1f, Height = 20, Light = 0.4f;
    /// The paper bends this often on the way over a cell.
    const int Bends = 2;

    readonly (int Columns, int Rows) parts =
        ((int)(place.Width / area.GridSize * Bends) + 1, (int)(place.Height / area.GridSize * Bends) + 1);
    SKImage? paper;

    /// <summary>Seconds until the last corner lies still.</summary>
    public float Length => (area.Board.Width + area.Board.Height) / area.GridSize * SecondsACell + Rise * 2;

    /// <summary>Seconds since the wave began.</summary>
    public float Time { get; set; }

    public SKRect Bounds => new(place.Left, place.Top - Height, place.Right, place.Bottom);

    public void Draw(Painter painter)
    {
        paper ??= capture(painter.Scale);
        var (points, texture) = (new List<SKPoint>(), new List<SKPoint>());
        for (var row = 0; row < parts.Rows; row++)
        {
            // Most of the paper lies still, and drawing that costs next to nothing.
            var (first, last) = (parts.Columns, parts.Columns);
            for (var column = 0; column < parts.Columns; column++)
            {
                SKPoint[] corners = [At(column, row), At(column + 1, row), At(column, row + 1), At(column + 1, row + 1)];
                if (!Array.Exists(corners, at => LiftAt(at) > 0))
                    continue;
                (first, last) = (Math.Min(first, column), column + 1);
                foreach (var corner in new[] { 0, 1, 2, 1, 2, 3 })
                {
                    points.Add(new(corners[corner].X, corners[corner].Y - LiftAt(corners[corner]) * Height));
                    texture.Add(InPaper(corners[corner]));
                }
            }
            DrawStill(painter, At(0, row), At(first, row + 1));
            DrawStill(painter, At(last, row), At(parts.Columns, row + 1));
        }

        if (points.Count == 0)
            return;
        using var picture = paper.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear));
        using var light = LightOnCrest();
        using var lit = SKShader.CreateCompose(picture, light, SKBlendMode.SrcATop);
        using var bent = SKVertices.CreateCopy(SKVertexMode.Triangles, [.. points], [.. texture], null);
        var paint = painter.Fill(SKColors.White);
        paint.Shader = lit;
        painter.Canvas.DrawVertices(bent, SKBlendMode.Dst, paint);
    }

    void DrawStill(Painter painter, SKPoint from, SKPoint to)
    {
        var (start, end) = (InPaper(from), InPaper(to));
        if (end.X <= start.X)
            return;
        var paint = painter.Fill(SKColors.White);
        // Soft edges would leave seams between the parts.
        paint.IsAntialias = false;
        painter.Canvas.DrawImage(paper, new SKRect(start.X, start.Y, end.X, end.Y), new SKRect(from.X, from.Y, to.X, to.Y),
            new SKSamplingOptions(SKFilterMode.Nearest), paint);
    }

    /// <summary>A band of light from the lower left to the upper right, as wide as the wave.</summary>
    SKShader LightOnCrest()
    {
        var (front, width) = (Time / SecondsACell * area.GridSize / 2, Rise / SecondsACell * area.GridSize);
        SKPoint Along(float far) => InPaper(new(area.Board.Left + far, area.Board.Top + far));
        return SKShader.CreateLinearGradient(Along(front - width), Along(front),
            [SKColors.Transparent, SKColors.White.WithAlpha((byte)(255 * Light)), SKColors.Transparent], null, SKShaderTileMode.Clamp);
    }

    /// <summary>A corner between the parts, on whole pixels of the paper.</summary>
    SKPoint At(int column, int row) =>
        new(place.Left + MathF.Round(place.Width * column / parts.Columns), place.Top + MathF.Round(place.Height * row / parts.Rows));

    SKPoint InPaper(SKPoint at) => new((at.X - place.Left) * paper!.Width / place.Width, (at.Y - place.Top) * paper.Height / place.Height);

    /// <summary>How high a point is lifted now, from 0 to 1. Every cell rises and falls as long, one after another.</summary>
    float LiftAt(SKPoint at)
    {
        var time = Time - (at.X - area.Board.Left + at.Y - area.Board.Top) / area.GridSize * SecondsACell;
        return time <= 0 || time >= Rise * 2 ? 0 : time < Rise ? Eases.QuadOut(time / Rise) : 1 - Eases.QuadOut(time / Rise - 1);
    }

    public void Dispose() => paper?.Dispose();
}
