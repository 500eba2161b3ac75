namespace Parlour;

/// <summary>Where the cells of a board lie on the screen, as large as there is room for them.</summary>
public sealed class FoldingBlocksArea
{
    readonly int height;
    readonly SKPoint corner;

    public FoldingBlocksArea(int width, int height)
    {
        var room = FoldingBlocksDefine.GAME_RANGE;
        this.height = height;
        GridSize = Math.Min(FoldingBlocksDefine.MAX_GRID_SIZE, MathF.Round(Math.Min(room.Width / width, room.Height / height)));
        corner = new((room.Width - width * GridSize) / 2, (room.Height - height * GridSize) / 2);
        Board = SKRect.Create(corner.X, corner.Y, width * GridSize, height * GridSize);
    }

    /// <summary>The side of a cell.</summary>
    public float GridSize { get; }

    /// <summary>All cells together.</summary>
    public SKRect Board { get; }

    public SKRect AreaOf(Position2 at) =>
        SKRect.Create(corner.X + at.x * GridSize, corner.Y + (height - 1 - at.y) * GridSize, GridSize, GridSize);

    /// <summary>A place between cells, which are counted as the board does.</summary>
    public SKPoint PointOf(SKPoint cell) => new(corner.X + (cell.X + 0.5f) * GridSize, corner.Y + (height - 0.5f - cell.Y) * GridSize);

    /// <summary>The cell under a point; it may lie outside the board.</summary>
    public Position2 CellAt(SKPoint point) =>
        new((int)MathF.Floor((point.X - corner.X) / GridSize), height - 1 - (int)MathF.Floor((point.Y - corner.Y) / GridSize));

    /// <summary>The step in which a fold goes on the screen.</summary>
    public static SKPoint StepOf(FoldDirection direction) => direction switch
    {
        FoldDirection.UP => new(0, -1),
        FoldDirection.DOWN => new(0, 1),
        FoldDirection.LEFT => new(-1, 0),
        _ => new(1, 0),
    };
}
