namespace Parlour;

/// <summary>Flow on square cells, some of them bridges.</summary>
public sealed class FlowRectWindow(FlowLevelData level) : FlowWindow(level)
{
    protected override SKSize GridSize => new(112, 112);
    protected override float _sizeScale => 5f / Math.Max(_levelData.width, _levelData.height);
    protected override SKPoint GetPosition(int column, int line) => new(column * 112 * _sizeScale, line * 112 * _sizeScale);
}
