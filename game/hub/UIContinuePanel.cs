namespace Parlour.UI.Hub;

/// <summary>The choice whether to go on with the stage that was left last.</summary>
public partial class UIContinuePanel
{
    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        btnOK.Title = ContinueGameWindow.KeepsBoard ? GameText._("Continue") : GameText._("Play");
        btnOK.Click.Add(MyMainAll.bntOK_ContinueGame);
        btnNO.Click.Add(MyMainAll.bntNO_ContinueGame);
    }
}
