using Parlour.ColorGrid;

namespace Parlour.UI.ColorFill;

/// <summary>A cell: the piece of its snake, what lies on it, and the counter on a snake's end.</summary>
public partial class UIColorGridRender
{
    /// <summary>Shows a cell in play.</summary>
    public void Show(ColorFillModel model, PointStruct cell)
    {
        var isFilled = cell.colorType != ColorType.NONE;
        var isNumber = model.IsLimitNumGrid(cell.idx);
        ArrowType? arrow = model.lstArrow.TryGetValue(cell.idx, out var found) ? found : null;
        // The way out of an arrow matters more than the counter; of all else the counter takes the place.
        var isHead = isFilled && cell.nextPoint == null && (isNumber || arrow == null);
        var state = isFilled ? 2 : 1;
        var icon = isHead ? "" : model.IsKeyGrid(cell.idx) ? $"icon_key{state}"
            : !model.IsLockGrid(cell.idx) ? "" : model.IsOpenLock() ? $"jies-zt{state}" : $"icon_lock{state}";
        var count = isHead ? model.GetColorRemainLength(cell.colorType).ToString() : isNumber ? model.GetGridLimitNum(cell.idx).ToString()
            : "";
        Draw(cell, isHead ? null : arrow, icon, count, isHead);
    }

    /// <summary>Shows a cell of a level that is being made.</summary>
    public void ShowDraft(LevelData level, PointStruct cell)
    {
        var isHole = level.lstUnusePoint?.Contains(cell.idx) == true;
        (icon_hole.Visible, icon_bg.Visible) = (isHole, !isHole);
        var state = cell.colorType == ColorType.NONE ? 1 : 2;
        var icon = level.lstKeys?.Contains(cell.idx) == true ? $"icon_key{state}" : level.lstLocks?.Contains(cell.idx) == true
            ? $"icon_lock{state}" : "";
        Draw(cell, level.lstArrowList?.Find(arrow => arrow.idx == cell.idx)?.dir, icon, level.lstLimitNumList?.Contains(cell.idx) == true
            ? "#" : "", false);
    }

    void Draw(PointStruct cell, ArrowType? arrow, string icon, string count, bool isHead)
    {
        var isFilled = cell.colorType != ColorType.NONE;
        Color rim = isFilled ? $"@{ColorFillTool.GetColorToken(cell.colorType)}Rim" : "@faintInk";
        colorLoader.Show(cell);

        icon_head.Visible = icon_rim.Visible = isHead;
        icon_done.Visible = isHead && count == "0";
        lblCount.Visible = count.Length > 0 && !icon_done.Visible;
        lblCount.Text = count;
        lblCount.Color = isHead ? "#1B3833" : isFilled ? "@picture.peg" : rim;
        icon_rim.Color = icon_done.Color = rim;

        icon_state.Visible = arrow != null || icon.Length > 0;
        if (icon_state.Visible)
            icon_state.Url = "pictures/cells#" + (arrow is { } way ? ColorFillTool.GetArrowUrlName(way) : icon);
        icon_state.Rotation = arrow is { } straight ? ColorFillTool.GetArrowRotation(straight) : 0;
        icon_state.SetScale(isFilled ? 0.6f : 1);
        icon_state.Color = isFilled ? "@picture.peg" : arrow != null ? "@ink" : Color.White;

        // What a snake has covered lies on a seal in its colour.
        icon_ring.Visible = !isHead && (count.Length > 0 || isFilled && icon_state.Visible);
        icon_ring.Color = isFilled ? rim : Color.Clear;
        icon_ring.LineColor = rim;
    }
}
