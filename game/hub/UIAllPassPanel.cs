namespace Parlour.UI.Hub;

/// <summary>The way on from a mode that is passed as a whole.</summary>
public partial class UIAllPassPanel
{
    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        btnClose.Click.Add(MyMainAll.CloseAllPassBtn);
    }
}
