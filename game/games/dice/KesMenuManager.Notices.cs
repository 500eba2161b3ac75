namespace Parlour.Dice;

/// <summary>What the menu can say beside its panels. A game that reached over a network would open the first two.</summary>
public sealed partial class KesMenuManager
{
    /// <summary>Asks the player to agree with the terms. It stays until that is done.</summary>
    public void ShowGDPRConsent() => PopUps.Open(ui.consent, onBack: () => { });

    public void OpenNoNetworkScreen() => OpenPanel(ui.network);

    void BindNotices()
    {
        var texts = new TextTable("consent", StaticLanguage.OfConsent(App.Host.Language));
        var consent = ui.consent;
        (consent.welcome.Text, consent.tocontinueplaying.Text) = (texts["welcome"], texts["tocontinueplaying"]);
        (consent.btnTerms.Title, consent.btnPrivacy.Title) = (texts["termsofservice"], texts["privacypolicy"]);
        consent.btnAccept.Title = texts["accept"];
        consent.btnTerms.Click.Add(MainAll.ViewPolicy);
        consent.btnPrivacy.Click.Add(MainAll.ViewPolicy);
        consent.btnAccept.Click.Add(ClosePanel);
        ui.network.btnClose.Click.Add(ClosePanel);

        if (!Core.IsDeveloperRun)
            return;
        ui.debug.Initialize();
        ui.debug.btnClose.Click.Add(CloseDebug);
        ui.classic.Click.Add(() =>
        {
            if (ui.debug.OpenDebug())
                PopUps.Open(ui.debug, onBack: CloseDebug);
        });
    }

    /// <summary>Another language needs a new menu, which knows only what is stored.</summary>
    void CloseDebug()
    {
        PopUps.Close();
        if (ui.debug.language == Data.language)
            return;
        App.Store.Set("language", ui.debug.language);
        Data.SetLanguage(ui.debug.language);
        Data.numberOfRates = App.Store.Int("rate");
        KesSaveManager.Instance.Reload();
        App.Scenes.Load(DiceGame.Menu);
    }
}
