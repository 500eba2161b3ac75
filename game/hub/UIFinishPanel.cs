namespace Parlour.UI.Hub;

/// <summary>The ways on from a solved stage.</summary>
public partial class UIFinishPanel
{
    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        btnNext.Click.Add(MyMainAll.BtnFinishNext);
        if (FinishWindow._instance is { EndsTrial: true })
            btnNext.Title = GameText._("More");
        btnVideo.Click.Add(MyMainAll.BtnFinishVideo);
        btnHome.Click.Add(LobbyUtils.BackToLobby);

        // An offer that has to wait would only be in the way, so the card is shorter without it. The others stay in their places: the
        // hand goes to "Next" without looking.
        btnVideo.Visible = UIBtnVideo.IsReady;
        FinishWindow._instance?.HasOffer = btnVideo.Visible;
    }
}
