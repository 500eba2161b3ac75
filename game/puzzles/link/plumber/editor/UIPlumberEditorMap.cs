namespace Parlour.UI.Plumber;

/// <summary>The cells of the level that is being made.</summary>
public partial class UIPlumberEditorMap
{
    const float CellSize = 120;

    public int CellCount => lstMap.ItemCount;

    /// <summary>Shows a square map anew.</summary>
    public void Show(int length)
    {
        ctrlMapScale.SelectedPage = length is 8 or 9 ? length.ToString() : "def";
        lstMap.ItemRenderer = (index, item) => ((UIPipeNodeEditor)item).SetIndex(index);
        lstMap.Resize(length * CellSize, length * CellSize);
        lstMap.ColumnCount = length;
        lstMap.ItemCount = 0;
        lstMap.ItemCount = length * length;
    }
}
