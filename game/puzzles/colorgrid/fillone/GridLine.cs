namespace Parlour;

/// <summary>How the pieces of a line through cells are turned. At rest a start goes on to the left, an end comes from the right,
/// and a corner joins bottom and left.</summary>
public static class GridLine
{
    /// <summary>The angle of a cell's piece, or null when any will do.</summary>
    public static float? Rotation(PointStruct cell)
    {
        var (before, after) = (cell.lastPoint, cell.nextPoint);
        bool Below() => before?.row > cell.row || after?.row > cell.row;
        bool Right() => before?.col > cell.col || after?.col > cell.col;
        return cell.shapeType switch
        {
            ShapeType.START => after!.row > cell.row ? -90 : after.row < cell.row ? 90 : after.col > cell.col ? 180 : 0,
            ShapeType.END => before!.row < cell.row ? -90 : before.row > cell.row ? 90 : before.col < cell.col ? 180 : 0,
            ShapeType.LINE => after!.row == cell.row ? 0 : 90,
            ShapeType.CORNER => (Below(), Right()) switch { (true, true) => -90, (false, false) => 90, (false, true) => 180, _ => 0 },
            _ => null,
        };
    }
}
