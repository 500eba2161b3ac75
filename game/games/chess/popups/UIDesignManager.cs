/*
 * Lets the player pick a theme for board and pieces, or buy one with the coins in GameData.
 * OnButtonPressed splits the cases: an unlocked or free theme goes straight to Choose, too few
 * coins bring an alert, and otherwise a question leads through Buy to Choose. Choose unlocks,
 * selects, saves and redraws, so both ways end alike.
 */
using Parlour.Chess;

namespace Parlour.UI.Chess;

/// <summary>The themes of board and pieces. A press chooses one, or offers it for crowns.</summary>
public partial class UIDesignManager : IPopUpContent
{
    public void Begin(PopUp popup)
    {
        btnClose.Click.Add(popup.ClosePopup);
        Fill(boardsContainer, DesignTheme.Type.Board);
        Fill(piecesContainer, DesignTheme.Type.Pieces);
        RefreshAllButtons();
        btnReset.ForDevelopers(() =>
        {
            Test_ResetDesignProgress();
            RefreshAllButtons();
        });
    }

    /// <summary>Takes back all that was bought, for those who try the game out.</summary>
    public static void Test_ResetDesignProgress()
    {
        // A fresh GameData supplies the themes a new player begins with, so they needn't be listed
        // here.
        var (data, first) = (GDManager.Instance.Data, new GameData());
        data.coins = 0;
        (data.selectedTheme_Boards, data.selectedTheme_Pieces) = (first.selectedTheme_Boards, first.selectedTheme_Pieces);
        (data.unlockedThemes_Boards, data.unlockedThemes_Pieces) = (first.unlockedThemes_Boards, first.unlockedThemes_Pieces);
    }

    void Fill(ListView container, DesignTheme.Type type)
    {
        // The renderer only hands over the theme; the button is drawn by SetLook, so
        // RefreshAllButtons has to follow.
        container.ItemRenderer = (i, item) => ((IDesignButton)item).Theme = DesignTheme.All(type)[i];
        container.ItemCount = DesignTheme.All(type).Length;
        container.ItemClick.Add(click => OnButtonPressed(((IDesignButton)click.Data!).Theme));
    }

    void OnButtonPressed(DesignTheme theme)
    {
        var data = GDManager.Instance.Data;
        if (theme.Unlocked || theme.price == 0)
        {
            GSManager.Instance.PlaySFX(GameConfig.menuClickSfx);
            Choose(theme);
        }
        else if (data.coins < theme.price)
            UIAlert.ShowAlert(ChessText.Get("poor_title"), ChessText.Get("poor_text"));
        else
            UIAlert.ShowAlertWithYesNoButtons(
                ChessText.Get(theme.ThemeType == DesignTheme.Type.Board ? "buy_board" : "buy_pieces", ChessText.Get($"theme_{theme}")),
                ChessText.Get("buy_price", theme.price, MyUtil.ConvertIntToStringWithCommas(data.coins)), noLeads: true)
                .ButtonYes.Click.Add(() => Buy(theme));
    }

    void Buy(DesignTheme theme)
    {
        var data = GDManager.Instance.Data;
        // Asked again at the moment of paying, because the question stood open meanwhile: an
        // unlocked theme isn't charged twice, and the coins can't fall short.
        if (theme.Unlocked || data.coins < theme.price)
            return;
        // Taken off before Choose, whose save then holds payment and theme together: 500 coins
        // less a price of 200 are stored as 300.
        data.coins -= theme.price;
        GSManager.Instance.PlaySFX("coins");
        Choose(theme);
    }

    void Choose(DesignTheme theme)
    {
        theme.Unlocked = true;
        DesignTheme.SetSelectedTheme(theme);
        GDManager.Instance.SaveData();
        RefreshAllButtons();
    }

    void RefreshAllButtons()
    {
        // Set first, because the shift that follows measures the width of this text.
        crowns.Text = MyUtil.ConvertIntToStringWithCommas(GDManager.Instance.Data.coins);
        // A large number would touch the cross.
        purse.X = Math.Min(0, purse.X + btnClose.X - crowns.X - crowns.TextWidth);
        foreach (var button in boardsContainer.Children.Concat(piecesContainer.Children).Cast<IDesignButton>())
            button.SetLook();
    }
}
