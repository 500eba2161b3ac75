/*
 * Keeps one slot's picture, title and visibility in step with MyAds, refreshing on its Changed
 * event and whenever the slot joins the stage.
 */
namespace Parlour.UI.Hub;

/// <summary>A place on a panel where a game is advertised. Its data is the slot's number.</summary>
public partial class UIAdSlot
{
    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        Click.Add(Follow);
        MyAds.GetInstance().Changed += Refresh;
    }

    protected override void OnAddedToStage()
    {
        base.OnAddedToStage();
        Refresh();
    }

    protected override void OnDispose()
    {
        // Otherwise the event would keep the disposed slot alive and go on refreshing it.
        MyAds.GetInstance().Changed -= Refresh;
        base.OnDispose();
    }

    /// <summary>
    /// Parsed anew at each use; text that isn't a whole number throws.
    /// </summary>
    int Slot => Data is string slot ? int.Parse(slot) : MyAds._SHOW_MIDLE_MAIN;

    void Follow()
    {
        if (Slot == MyAds._SHOW_Banner)
            MyAds.GetInstance().ClickMyadsBanner();
        else
            MyAds.GetInstance().ClickMyads();
    }

    void Refresh()
    {
        var ads = MyAds.GetInstance();
        var ad = ads.InSlot(Slot);
        Visible = ads.IsShown(Slot);
        Icon = ad?._LinkImage ?? "";
        Title = ad?._Name ?? "";
    }
}
