/*
 * Lays out square cells for BlockWindow, which calls CreateMap before CreateAllShape. The two
 * conversions then serve carrying and placing. Both measure from the map area's corner in steps of
 * _gridWidth, so they must change together.
 */
using Parlour.UI.Block;

namespace Parlour;

/// <summary>Blocks on square cells.</summary>
public sealed class BlockRectWindow(BlockModel model) : BlockWindow(model)
{
    /// <summary>Small boards are easier to see with larger cells.</summary>
    protected override float _gridWidth =>
        Math.Clamp(480f / Math.Max(_modelBlock.levelData.mapWidth, _modelBlock.levelData.mapHeight), BlockDefine.GRID_WIDTH, 84);

    protected override void CreateMap()
    {
        var (map, area) = (_modelBlock.levelData.Cells, _frmPlay.gpMapArea);
        area.Resize(_gridWidth * map.Columns, _gridWidth * map.Rows);
        LayOut(area, _frmPlay.face, _frmPlay.inlay, _frmPlay.frmNotPlacedPos);

        for (var cell = 0; cell < map.Count; cell++)
        {
            if (_modelBlock.levelData.lstMapGrid[cell] != BlockMapGridState.CAN_PLACE)
                continue;
            var (column, line) = (map.Column(cell), map.Row(cell));
            var (at, grid) = (GridPosToFramePos(column, line), UIBlockMapGridFrame.CreateInstance());
            grid.ctrlGridType.SelectedIndex = (column + line) % 2;
            grid.SetScale(_gridWidth / BlockDefine.GRID_WIDTH);
            // Goes in directly above the area, so whatever already lay over the area stays over
            // the cells.
            _frmPlay.AddChildAt(grid, _frmPlay.GetChildIndex(area) + 1).MoveTo(at.X, at.Y);
        }
    }

    /// <summary>
    /// The order must hold, since BlockWindow uses a view's position in this list as its shape's
    /// index.
    /// </summary>
    protected override List<UIBlockShapeFrame> CreateAllShape() =>
        [.. _modelBlock.levelData.lstShape.Select((shape, index) =>
        {
            var view = _frmPlay.frmShapesLayer.AddChild(UIBlockShapeFrame.CreateInstance());
            view.Init(shape, index % PuzzleColors.Count, _gridWidth);
            return view;
        })];

    /// <summary>
    /// Nothing is clamped, so the cell may lie off the board. At width 60, an offset of 100 rounds
    /// from 1.67 to 2.
    /// </summary>
    protected override (int Column, int Line) FramePosToGridPos(SKPoint point) =>
        ((int)MathF.Round((point.X - _frmPlay.gpMapArea.X) / _gridWidth), (int)MathF.Round((point.Y - _frmPlay.gpMapArea.Y) / _gridWidth));

    protected override SKPoint GridPosToFramePos(int column, int line) =>
        new(_frmPlay.gpMapArea.X + _gridWidth * column, _frmPlay.gpMapArea.Y + _gridWidth * line);
}
