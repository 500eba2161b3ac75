using Parlour.Chess;

namespace Parlour.UI.Chess;

/// <summary>Asks whether the stored classic game goes on.</summary>
public partial class UIClassicGamePopup : IPopUpContent
{
    /// <summary>Where a classic game stands; null is one that hasn't begun.</summary>
    public static string StateOf(CustomBoard? board)
    {
        var moves = board?.moves?.Length ?? 0;
        return board == null ? ChessText.Get("state_new") : ChessText.Get(moves % 2 == 0 ? "state_playing" : "state_engine", moves / 2 + 1);
    }

    public void Begin(PopUp popup)
    {
        state.Text = StateOf(GDManager.Instance.Data.classicBoard);
        btnClose.Click.Add(popup.ClosePopup);
        btnContinue.Click.Add(() => Choose(popup));
    }

    /// <summary>Another game takes the stored one's place.</summary>
    public static void BeginAnew(PopUp popup)
    {
        GDManager.Instance.Data.classicBoard = CustomBoard.CreateNewClassicBoard();
        Log.Info($"New classic board created: {GDManager.Instance.Data.classicBoard}");
        Choose(popup);
    }

    static void Choose(PopUp popup)
    {
        GSManager.Instance.PlaySFX(GameConfig.menuClickSfx);
        popup.PressedButtonWithID = PopUp.PressedButtonID.Yes;
        popup.ClosePopup();
    }
}
