namespace Parlour;

/// <summary>Flow on hexagons, which stand in columns: every second one half a cell lower.</summary>
public sealed class FlowHexesWindow(FlowLevelData level) : FlowWindow(level)
{
    /// By the number of columns, from 5.
    static readonly float[] arrSizeScale = [1, 0.75f, 0.75f, 0.6f, 0.6f];

    protected override SKSize GridSize => new(136, 120);
    protected override float _sizeScale => arrSizeScale[_levelData.width - 5];

    float _gridLineGap => _sizeScale * 120;
    float _gridColumnGap => _gridLineGap * 1.7320509f / 2;

    protected override SKPoint GetPosition(int column, int line) =>
        new(column * _gridColumnGap, (line + (column % 2 == 0 ? 0.5f : 0)) * _gridLineGap);
}
