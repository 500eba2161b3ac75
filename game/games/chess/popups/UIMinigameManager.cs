/*
 * Lists the mini boards as pages of buttons, with a card that shows one of them. Begin fills the
 * list, builds the page scroller over it and opens the page of the board played last. Pointing at
 * a button changes the card through ShowBoard, and a press on a button or on the card goes to
 * Play, which starts a board only if it is unlocked.
 */
using Parlour.Chess;
using Parlour.UI.Board;

namespace Parlour.UI.Chess;

/// <summary>The list of mini boards.</summary>
public partial class UIMinigameManager : IPopUpContent
{
    /// The board on the card.
    int shown;

    static GDManager GD => GDManager.Instance;

    public void Begin(PopUp popup)
    {
        MinigameManager.Prepare();
        var (stars, all) = (GD.Data.miniGamesStars, GameConfig.miniGamesArray.Length);
        won.Text = ChessText.Get("mini_won", stars.Count(count => count > 0), all);
        purse.Refresh();
        btnClose.Click.Add(popup.ClosePopup);

        scroll.ItemRenderer = (id, item) => ((UIMinigameButton)item).Show(id,
            pointed => card.Follow(pointed is { } board ? () => ShowBoard(board) : null));
        scroll.ItemCount = all;
        scroll.ItemClick.Add(click => Play(scroll.ItemIndex((Element)click.Data!)));

        // Rounds up, so that a last page that is partly filled counts too: at 20 to a page, 41
        // boards give (41 + 19) / 20 = 3.
        var count = (all + MinigameManager.BUTTONS_PER_PAGE - 1) / MinigameManager.BUTTONS_PER_PAGE;
        var pages = new PageScroller(scroll, btnPrevious, btnNext, count, page =>
        {
            for (var i = 0; i < pagination.NumChildren; i++)
                ((UIDot)pagination.GetChildAt(i)).state.SelectedPage = i == page ? "on" : "off";
        });
        // The dots have to exist before GoTo below, since the page callback marks only the
        // children it finds.
        pagination.ItemCount = pages.Count;
        // Centres the row, taking each dot as 16 wide: 3 dots with gaps of 8 need 64, so at a
        // width of 400 they start at 168.
        pagination.X = (Width - pages.Count * 16 - (pages.Count - 1) * pagination.ColumnGap) / 2;
        // Below 0 there is no last played board, and the furthest unlocked one decides which page
        // opens.
        var last = GD.lastMiniGamePlayed < 0 ? GD.Data.lastMiniGameUnlocked : GD.lastMiniGamePlayed;
        pages.GoTo(last / MinigameManager.BUTTONS_PER_PAGE, animated: false);

        App.Stage.LeadBackTo(scroll.Children.FirstOrDefault(board => scroll.ItemIndex(board) == GD.lastMiniGamePlayed));

        card.Click.Add(() => Play(shown));
        card.Begin(() => ShowBoard(GD.Data.lastMiniGameUnlocked));
        btnReset.ForDevelopers(() =>
        {
            MinigameManager.Test_ResetMiniGamesProgress();
            scroll.ItemCount = all;
        });
    }

    void ShowBoard(int id)
    {
        shown = id;
        if (GameConfig.ReadBoard(GameConfig.miniGamesArray, id) is { } board)
            card.Show(board, ChessText.Get("board", id + 1));
    }

    static void Play(int id)
    {
        GSManager.Instance.PlaySFX(GameConfig.menuClickSfx);
        // Numbers count from 0 but are shown from 1, so the id of a locked board is also the shown
        // number of the board before it.
        if (id > GD.Data.lastMiniGameUnlocked)
            MyTipView.ShowTips(ChessText.Get("board_locked", id), 2);
        else if (MinigameManager.Choose(id))
            ChessMenuManager.StartNewGame();
        else
            UIAlert.ShowAlert(ChessText.Get("missing_title"), ChessText.Get("missing_text"));
    }
}
