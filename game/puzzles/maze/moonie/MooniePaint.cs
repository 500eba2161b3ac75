namespace Parlour;

/// <summary>What the figure has painted: one piece of night sky.</summary>
/// <param name="model">The board.</param>
/// <param name="size">The edge of a cell.</param>
/// <param name="color">The paint by whether the table is dark.</param>
sealed class MooniePaint(MoonieModel model, float size, Func<bool, SKColor> color) : IDrawable
{
    const float Lip = 0.06f;

    public SKRect Bounds => SKRect.Create(model.Cells.Columns * size, model.Cells.Rows * size);

    public void Draw(Painter painter)
    {
        var (canvas, paint) = (painter.Canvas, color(painter.Palette.IsDark));
        var painted = Enumerable.Range(0, model.Cells.Count).Where(model.IsPainted).ToArray();
        using var outline = MazeFloor.Outline(model.Cells, painted, size);
        canvas.DrawPath(outline, painter.Fill(Color.Mix(paint, SKColors.Black, 0.35f)));

        canvas.Save();
        canvas.ClipPath(outline, antialias: true);
        canvas.Translate(0, -Lip * size);
        canvas.DrawPath(outline, painter.Fill(paint));
        canvas.Restore();

        MoonieRocks.DrawCells(painter, model.Cells, painted, size, "paint");
    }
}

/// <summary>The walls inside the board. The ring round it is the board's own rim.</summary>
sealed class MoonieRocks(MoonieModel model, float size) : IDrawable
{
    public SKRect Bounds => SKRect.Create(model.Cells.Columns * size, model.Cells.Rows * size);

    public void Draw(Painter painter) =>
        DrawCells(painter, model.Cells, Enumerable.Range(0, model.Cells.Count)
            .Where(cell => model.IsWall(cell) && model.Cells.Around(cell).Length == 4),
            size, "stone");

    /// <summary>Draws one of three pictures on each cell, always the same one.</summary>
    internal static void DrawCells(Painter painter, Cells cells, IEnumerable<int> parts, float size, string picture)
    {
        const int kinds = 3;
        foreach (var cell in parts)
            if (Pictures.Get($"pictures/puzzles/moonie#{picture}-{cell * 7 % 11 % kinds + 1}", painter.Palette) is { } found)
                Pictures.Draw(painter, found, SKRect.Create(cells.Column(cell) * size, cells.Row(cell) * size, size, size), SKColors.White,
                    false);
    }
}
