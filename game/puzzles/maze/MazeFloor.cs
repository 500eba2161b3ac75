namespace Parlour;

/// <summary>The floor of a maze: cells that run into each other, let into the board, with all corners round.</summary>
/// <param name="cells">The board.</param>
/// <param name="isOpen">Whether a cell belongs to the floor.</param>
/// <param name="size">The edge of a cell.</param>
/// <param name="hasLines">Thin lines part the cells.</param>
sealed class MazeFloor(Cells cells, Func<int, bool> isOpen, float size, bool hasLines) : IDrawable
{
    const float Round = 0.22f, Dot = 0.055f;

    readonly int[] open = [.. Enumerable.Range(0, cells.Count).Where(isOpen)];

    public SKRect Bounds => SKRect.Create(cells.Columns * size, cells.Rows * size);

    /// <summary>The outline of cells that lie side by side.</summary>
    public static SKPath Outline(Cells cells, IEnumerable<int> parts, float size)
    {
        using var region = new SKRegion();
        foreach (var cell in parts)
            region.Op(SKRectI.Create(cells.Column(cell), cells.Row(cell), 1, 1), SKRegionOperation.Union);
        using var sharp = region.GetBoundaryPath();
        sharp.Transform(SKMatrix.CreateScale(size, size));

        using var corner = SKPathEffect.CreateCorner(size * Round);
        using var paint = new SKPaint { PathEffect = corner };
        return paint.GetFillPath(sharp) ?? new SKPath(sharp);
    }

    public void Draw(Painter painter)
    {
        var canvas = painter.Canvas;
        using var outline = Outline(cells, open, size);
        canvas.DrawPath(outline, painter.Fill("@cell"));
        canvas.Save();
        canvas.ClipPath(outline, antialias: true);

        if (hasLines)
            foreach (var cell in open)
                canvas.DrawRect(SKRect.Create(cells.Column(cell) * size, cells.Row(cell) * size, size, size),
                    painter.Line("@board", size * 0.035f));
        foreach (var cell in open)
            canvas.DrawCircle(cells.Middle(cell, size), size * Dot, painter.Fill("@edge 55%"));
        DrawShadow(painter, outline);
        canvas.Restore();
    }

    /// <summary>The shadow that the board's edge throws on the lower floor.</summary>
    void DrawShadow(Painter painter, SKPath outline)
    {
        using var outside = new SKPathBuilder { FillType = SKPathFillType.EvenOdd };
        outside.AddRect(SKRect.Inflate(Bounds, size, size));
        outside.AddPath(outline, 0, 4);
        using var shape = outside.Detach();
        using var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 4);
        var paint = painter.Fill("@shadow 45%");
        paint.MaskFilter = soft;
        painter.Canvas.DrawPath(shape, paint);
    }
}
