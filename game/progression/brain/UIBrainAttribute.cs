/*
 * Fills the list of abilities from BrainModel and refreshes it whenever a value changes.
 */
namespace Parlour.UI.Brain;

/// <summary>A row for each ability: its value, and among how many players that stands.</summary>
public partial class UIBrainAttribute
{
    public void Init()
    {
        // Set before the first refresh, which only sets the item count and leaves the content to
        // this renderer.
        lstBrainAttribute.ItemRenderer = OnBrainAttributeListRender;
        BrainModel.inst.AddListener(BrainEvent.BRAIN_VALUE_UPDATE, RefreshBrainAttributeList);
        RefreshBrainAttributeList(null);
    }

    protected override void OnDispose()
    {
        BrainModel.inst.RemoveListener(BrainEvent.BRAIN_VALUE_UPDATE, RefreshBrainAttributeList);
        base.OnDispose();
    }

    void RefreshBrainAttributeList(object? _) => lstBrainAttribute.ItemCount = BrainModel.inst.arrBrainType.Length;

    static void OnBrainAttributeListRender(int index, Component item)
    {
        var (row, model) = ((UIBrainAttributeRender)item, BrainModel.inst);
        var type = model.arrBrainType[index];
        var value = model.GetBrainValue(type);
        row.ctrlType.SelectedIndex = index;
        row.txtBrainType.Text = model.GetBrainTypeDesc(type);
        row.txtBrainValue.Text = value.ToString();
        row.txtBrainTop.Text = $"{model.GetBrainTop(value)}%";
        // The bars share the chart's limit: 6 of 10 fills 60 % of the bar. A small value still
        // gets a fill as wide as it is high, and only 0 leaves the bar empty.
        row.barFill.Width = Math.Max(value == 0 ? 0 : row.barFill.Height, row.bar.Width * value / model.currBrainValueUpperLimit);
    }
}
