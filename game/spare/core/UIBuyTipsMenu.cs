namespace Parlour.UI.Common;

/// <summary>Offers hints by the pack. Choosing a pack only tells whoever opened the menu to hide it.</summary>
public partial class UIBuyTipsMenu
{
    public Signal onHide => On("onHide");

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        btnBuy10Hints.Title = CommonDefine.BUY_10_HINTS_COST.ToString();
        btnBuy30Hints.Title = CommonDefine.BUY_30_HINTS_COST.ToString();
        foreach (var look in new[] { btnViewAd.ctrlGameType, btnBuy10Hints.ctrlGameType, btnBuy30Hints.ctrlGameType })
            look.SelectedIndex = (int)GameSltInfo.name;
        AddedToStage.Add(() => tShow.Play());
        btnBuy10Hints.Click.Add(Hide);
        btnBuy30Hints.Click.Add(Hide);
    }

    void Hide() => Send("onHide");
}
