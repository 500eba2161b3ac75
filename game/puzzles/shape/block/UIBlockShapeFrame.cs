namespace Parlour.UI.Block;

/// <summary>A shape: held, on the board, or waiting.</summary>
public partial class UIBlockShapeFrame
{
    readonly List<UIBlockGridFrame> grids = [];
    PieceFace face = null!;

    /// <summary>Builds the shape from its cells.</summary>
    public void Init(BlockShapeData shape, int color, float grid)
    {
        Resize(shape.width * grid, shape.height * grid);
        var (fill, cells) = ('@' + PuzzleColors.Token(color), AreasOf(shape, grid).ToList());
        face = new(PieceOutline.Around(cells, 1.5f, 9), fill, fill + "Rim", 0);
        foreach (var cell in cells)
        {
            var frame = AddChild(UIBlockGridFrame.CreateInstance());
            frame.SetScale(grid / frame.Width);
            frame.MoveTo(cell.Left, cell.Top);
            grids.Add(frame);
        }
        Place();
    }

    static IEnumerable<SKRect> AreasOf(BlockShapeData shape, float grid) =>
        shape.Grids.Select(at => SKRect.Create(at.Column * grid, at.Line * grid, grid, grid));

    /// <summary>A landing place of the shape's form and colour.</summary>
    public LandingFace Landing => new(face.Outline, face.Color, face.Rim);

    public void Hold() => Show(BlockDefine.PLACE_SHAPE_SCALE, 8, true);
    public void Place() => Show(BlockDefine.PLACE_SHAPE_SCALE, 5, false);
    public void Wait(float scale) => Show(scale, 3 / scale, false);

    /// <summary>Marks the shape as placed by a hint, or takes the marks away.</summary>
    public void ShowTip(bool isTip) => grids.ForEach(grid => grid.imgTip.Visible = isTip);

    /// <summary>Where the box is empty, others can be touched.</summary>
    public override Element? Hit(SKPoint point) => face.Outline.Contains(point.X, point.Y) ? base.Hit(point) : null;

    void Show(float scale, float lip, bool isHeld)
    {
        SetScale(scale);
        body.Content = face with { Lip = lip, IsHeld = isHeld };
    }
}
