namespace Parlour.UI.Hub;

/// <summary>The ways on from a solved stage.</summary>
public partial class UIFinishPanel
{
    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        btnNext.Click.Add(MyMainAll.BtnFinishNext);
        btnVideo.Click.Add(MyMainAll.BtnFinishVideo);
        btnHome.Click.Add(LobbyUtils.BackToLobby);

        // An offer that has to wait would only be in the way. Its room stays free: the hand goes to "Next" without looking.
        btnVideo.Visible = UIBtnVideo.IsReady;
    }
}
