namespace Parlour;

/// <summary>The blocks of a colour: a sheet of paper with creases where it was folded.</summary>
/// <param name="Area">The board.</param>
/// <param name="Cells">The cells that it covers.</param>
/// <param name="Start">What it covered before the first fold.</param>
/// <param name="Color">The colour's number.</param>
/// <param name="IsTip">A hint has pinned it down.</param>
public sealed record PaperSheet(FoldingBlocksArea Area, Position2[] Cells, BlocksRange Start, int Color, bool IsTip) : IDrawable
{
    readonly PieceFace face = new(PieceOutline.Around(Cells.Select(Area.AreaOf), Area.GridSize * 0.035f, Area.GridSize * 0.14f),
        '@' + PuzzleColors.Token(Color), '@' + PuzzleColors.Token(Color) + "Rim", MathF.Round(Area.GridSize * 0.06f));

    /// <summary>What is seen of it; all by default.</summary>
    public SKRect? Part { get; init; }

    public PieceFace Face => face;
    public SKRect Bounds => face.Bounds;

    public void Draw(Painter painter)
    {
        painter.Canvas.Save();
        if (Part is { } part)
            painter.Canvas.ClipRect(part);
        face.Draw(painter);
        DrawPaper(painter);
        painter.Canvas.Restore();
    }

    /// <summary>Draws what makes the face paper.</summary>
    public void DrawPaper(Painter painter)
    {
        const int kinds = 3;
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.ClipPath(face.Outline, antialias: true);
        foreach (var at in Cells)
        {
            var cell = Area.AreaOf(at);
            DrawArt(painter, $"paper-{(at.x * 7 + at.y * 11) % kinds + 1}", cell);
            if ((at.x - Start.xMin) % Start.Columns == 0 && Cells.Contains(at with { x = at.x - 1 }))
                DrawCrease(painter, new(cell.Left, cell.Top), 90);
            if ((at.y - Start.yMin) % Start.Rows == 0 && Cells.Contains(at with { y = at.y - 1 }))
                DrawCrease(painter, new(cell.Left, cell.Bottom), 0);
        }
        canvas.Restore();

        // Blocks that lie apart show that they belong together.
        var start = Cells.Where(Start.Contains).ToArray();
        if (!IsTip && start.Length > 1 && !Array.TrueForAll(start, at => Array.Exists(start, at.IsBeside)))
            foreach (var cell in start.Select(Area.AreaOf))
                PuzzleColors.DrawSymbol(painter, Color, new(cell.MidX, cell.MidY), Area.GridSize * 0.3f);

        if (IsTip)
            foreach (var at in Cells)
                DrawArt(painter, "pin", SKRect.Inflate(Area.AreaOf(at), -Area.GridSize * 0.36f, -Area.GridSize * 0.36f));
    }

    void DrawCrease(Painter painter, SKPoint from, float turn)
    {
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Translate(from.X, from.Y);
        canvas.RotateDegrees(turn);
        var width = Area.GridSize * 0.12f;
        DrawArt(painter, "crease", SKRect.Create(0, -width / 2, Area.GridSize, width));
        canvas.Restore();
    }

    /// <summary>Draws a part of the game's picture.</summary>
    public static void DrawArt(Painter painter, string name, SKRect into)
    {
        if (Pictures.Get("pictures/puzzles/folding#" + name, painter.Palette) is { } picture)
            Pictures.Draw(painter, picture, into, SKColors.White, false);
    }
}

/// <summary>The cells of the board, as long as nothing lies on them.</summary>
sealed record PaperCells(FoldingBlocksArea Area, Position2[] Cells) : IDrawable
{
    public SKRect Bounds => Area.Board;

    public void Draw(Painter painter) => Array.ForEach(Cells, at => PaperSheet.DrawArt(painter, "cell", Area.AreaOf(at)));
}
