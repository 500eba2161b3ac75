using Parlour.UI.Block;

namespace Parlour;

/// <summary>Blocks on hexagons. There are no such levels, and none would be entered.</summary>
public sealed class BlockHexesWindow(BlockModel model) : BlockWindow(model)
{
    protected override float _gridWidth => throw Missing;
    protected override void CreateMap() => throw Missing;
    protected override List<UIBlockShapeFrame> CreateAllShape() => throw Missing;
    protected override (int Column, int Line) FramePosToGridPos(SKPoint point) => throw Missing;
    protected override SKPoint GridPosToFramePos(int column, int line) => throw Missing;

    static NotSupportedException Missing => new("Boards of hexagons can't be played.");
}
