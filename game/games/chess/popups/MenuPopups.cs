/*
 * Holds the dialogs in which a board is picked, namely the stored classic game, the mini boards
 * and the calendar of daily ones, and the card that previews a board. The two lists work alike:
 * the ItemRenderer gives each cell its number or date and ShowBoard as a callback, so pointing at
 * a cell fills the card. A click goes through Play to MinigameManager or DailyManager, whose
 * Choose decides whether a game starts. Cells copy the progress when they are drawn, so they must
 * be drawn again after it changes.
 */
using Parlour.Chess;
using Parlour.UI.Board;

namespace Parlour.UI.Chess;

/// <summary>Asks whether the stored classic game goes on.</summary>
public partial class UIClassicGamePopup : IPopUpContent
{
    /// <summary>Where a classic game stands; null is one that hasn't begun.</summary>
    public static string StateOf(CustomBoard? board)
    {
        var moves = board?.moves?.Length ?? 0;
        // A length of 4 gives "state_playing" and move 4 / 2 + 1 = 3; a length of 5 gives
        // "state_engine", still in move 3. A board without moves counts as 0 and so stands at move
        // 1.
        return board == null ? ChessText.Get("state_new") : ChessText.Get(moves % 2 == 0 ? "state_playing" : "state_engine", moves / 2 + 1);
    }

    public void Begin(PopUp popup)
    {
        state.Text = StateOf(GDManager.Instance.Data.classicBoard);
        btnClose.Click.Add(popup.ClosePopup);
        btnContinue.Click.Add(() => Choose(popup));
        btnNew.Click.Add(() =>
        {
            // This replaces the stored game at once, before the pop-up has closed.
            GDManager.Instance.Data.classicBoard = CustomBoard.CreateNewClassicBoard();
            Log.Info($"New classic board created: {GDManager.Instance.Data.classicBoard}");
            Choose(popup);
        });
    }

    static void Choose(PopUp popup)
    {
        GSManager.Instance.PlaySFX(GameConfig.menuClickSfx);
        // Continue and New both report Yes; they differ only in what Data.classicBoard holds by
        // then.
        popup.PressedButtonWithID = PopUp.PressedButtonID.Yes;
        popup.ClosePopup();
    }
}

/// <summary>The list of mini boards.</summary>
public partial class UIMinigameManager : IPopUpContent
{
    static GDManager GD => GDManager.Instance;

    public void Begin(PopUp popup)
    {
        MinigameManager.Prepare();
        var (stars, all) = (GD.Data.miniGamesStars, GameConfig.miniGamesArray.Length);
        won.Text = ChessText.Get("mini_won", stars.Count(count => count > 0), all);
        purse.Refresh();
        btnClose.Click.Add(popup.ClosePopup);

        scroll.ItemRenderer = (id, item) => ((UIMinigameButton)item).Show(id, ShowBoard);
        scroll.ItemCount = all;
        scroll.ItemClick.Add(click => Play(scroll.ItemIndex((Element)click.Data!)));
        // Rounds up, so that a last page that is only partly filled counts too: with 20 to a page,
        // 41 boards give 60 / 20 = 3.
        var count = (all + MinigameManager.BUTTONS_PER_PAGE - 1) / MinigameManager.BUTTONS_PER_PAGE;
        var pages = new PageScroller(scroll, btnPrevious, btnNext, count, page =>
        {
            for (var i = 0; i < pagination.NumChildren; i++)
                ((UIDot)pagination.GetChildAt(i)).state.SelectedPage = i == page ? "on" : "off";
        });
        pagination.ItemCount = pages.Count;
        // Centres the dots, each 16 wide: three of them with gaps of 4 take 56, and half of the
        // remaining width goes to the left.
        pagination.X = (Width - pages.Count * 16 - (pages.Count - 1) * pagination.ColumnGap) / 2;
        // A negative number means that no mini board was played yet; the list then opens where the
        // newest unlocked one is.
        var shown = GD.lastMiniGamePlayed < 0 ? GD.Data.lastMiniGameUnlocked : GD.lastMiniGamePlayed;
        pages.GoTo(shown / MinigameManager.BUTTONS_PER_PAGE, animated: false);
        ShowBoard(GD.Data.lastMiniGameUnlocked);
        btnReset.ForDevelopers(() =>
        {
            MinigameManager.Test_ResetMiniGamesProgress();
            // Setting the count again, though it is the same, has the cells drawn with the
            // progress that was reset.
            scroll.ItemCount = all;
        });
    }

    void ShowBoard(int id)
    {
        // When the board can't be read, the card keeps what it showed before.
        if (GameConfig.ReadBoard(GameConfig.miniGamesArray, id) is { } board)
            card.Show(board, ChessText.Get("board", id + 1));
    }

    static void Play(int id)
    {
        GSManager.Instance.PlaySFX(GameConfig.menuClickSfx);
        if (MinigameManager.Choose(id))
            ChessMenuManager.StartNewGame();
        else
            UIAlert.ShowAlert(ChessText.Get("missing_title"), ChessText.Get("missing_text"));
    }
}

public partial class UIMinigameButton
{
    int ID = -1;
    Action<int> pointed = _ => { };

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        // Added once for each button and reads the fields only when it fires. Show can therefore
        // give a button another number without piling up listeners.
        RollOver.Add(() => pointed(ID));
    }

    /// <param name="id">The board's number, from 0.</param>
    /// <param name="onPoint">Hears when the pointer comes here.</param>
    public void Show(int id, Action<int> onPoint)
    {
        (ID, pointed) = (id, onPoint);
        var unlocked = GDManager.Instance.Data.lastMiniGameUnlocked;
        var won = GDManager.Instance.Data.miniGamesStars[id];
        title.Text = $"{id + 1}";
        // With 4 as the last unlocked: 5 is locked, 4 is "next" until it has a star, and 0 to 3
        // are open.
        state.SelectedPage = id > unlocked ? "locked" : id == unlocked && won == 0 ? "next" : "open";
        Touchable = id <= unlocked;
        stars.Show(won);
    }
}

/// <summary>The calendar of daily boards: the last six months and the current one.</summary>
public partial class UIDailyManager : IPopUpContent
{
    /// Six weeks show every month whole.
    const int Cells = 42;

    static GDManager GD => GDManager.Instance;

    public void Begin(PopUp popup)
    {
        purse.Refresh();
        btnClose.Click.Add(popup.ClosePopup);
        weekdays.ItemRenderer = (i, day) => ((UIWeekday)day).title.Text = ChessText.Get($"weekday_{i}");
        weekdays.ItemCount = 7;

        // Each page takes 42 items: item 85 is on page 85 / 42 = 2 and, as 85 % 42 = 1, the
        // Tuesday of its first week.
        scroll.ItemRenderer = (i, item) => ((UIDailyButton)item).Show(DateOf(i), DailyManager.MonthOf(i / Cells), ShowBoard);
        scroll.ItemCount = (DailyManager.NUMBER_OF_MONTHS_IN_THE_PAST + 1) * Cells;
        scroll.ItemClick.Add(click => Play(scroll.ItemIndex((Element)click.Data!)));
        var pages = new PageScroller(scroll, btnPrevious, btnNext, DailyManager.NUMBER_OF_MONTHS_IN_THE_PAST + 1, page =>
        {
            var month = DailyManager.MonthOf(page);
            monthLabel.Text = DailyManager.MonthName(month);
            won.Text = ChessText.Get("daily_won", DailyManager.CountWon(month), DailyManager.MonthName(month));
        });
        // The current month is the last page, so its index equals the number of past months.
        pages.GoTo(GD.lastDailyPageAccessed < 0 ? DailyManager.NUMBER_OF_MONTHS_IN_THE_PAST : GD.lastDailyPageAccessed, animated: false);
        ShowBoard(GDManager.Today);
        btnReset.ForDevelopers(() =>
        {
            DailyManager.Test_ResetDailyGamesProgress();
            scroll.ItemCount = scroll.ItemCount;
        });
    }

    /// <summary>Weeks begin on Monday, so a month begins in the middle of its first one.</summary>
    static DateTime DateOf(int item) => DailyManager.MonthOf(item / Cells).FirstDayOfWeek().AddDays(item % Cells);

    void ShowBoard(DateTime date)
    {
        if (GameConfig.ReadBoard(GameConfig.dailyGamesArray, DailyManager.BoardOf(date)) is not { } board)
            return;
        // DayOfWeek begins with Sunday as 0, the weekday texts with Monday: Sunday becomes (0 + 6)
        // % 7 = 6 and Monday 0.
        var day = $"{ChessText.Get($"weekday_{((int)date.DayOfWeek + 6) % 7}")}, {DailyManager.MonthName(date)} {date.Day}";
        card.Show(board, date == GDManager.Today ? ChessText.Get("today") : $"{DailyManager.MonthName(date)} {date.Day}", day);
    }

    static void Play(int item)
    {
        GSManager.Instance.PlaySFX(GameConfig.menuClickSfx);
        if (DailyManager.Choose(DateOf(item), item / Cells))
            ChessMenuManager.StartNewGame();
        else
            UIAlert.ShowAlert(ChessText.Get("missing_title"), ChessText.Get("missing_text"));
    }
}

public partial class UIDailyButton
{
    DateTime Date;
    Action<DateTime> pointed = _ => { };

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        RollOver.Add(() => pointed(Date));
    }

    /// <param name="date">The day.</param>
    /// <param name="month">Days of other months leave their place empty.</param>
    /// <param name="onPoint">Hears when the pointer comes here.</param>
    public void Show(DateTime date, DateTime month, Action<DateTime> onPoint)
    {
        (Date, pointed, Visible, Touchable) = (date, onPoint, date.Month == month.Month, DailyManager.IsOpen(date));
        title.Text = $"{date.Day}";
        // The order decides: a day that isn't open is "closed" whatever else holds, and today's
        // board reads "won" once it is. Touchable has to be set before this.
        state.SelectedPage = !Touchable ? "closed" : DailyManager.IsDailyGameWon(date) ? "won" : date == GDManager.Today ? "today" : "open";
    }
}

public partial class UIBoardCard
{
    public void Show(CustomBoard record, string name, string date = "")
    {
        board.ShowBoard(record, 10);
        (title.Text, day.Text) = (name, date);
        mate.Text = ChessText.Get("mate_in", record.movesForMoveStar);
        // The same number feeds the mate line and this aim, so the two agree; a single move has a
        // text of its own.
        movesAim.Text = record.movesForMoveStar == 1 ? ChessText.Get("aim_moves_one") : ChessText.Get("aim_moves", record.movesForMoveStar);
        timeAim.Text = ChessText.Get("aim_time", MyUtil.ConvertSecondsToString(record.secondsForTimeStar, MyUtil.TimeFormat.m_ss));
        reward.Text = ChessText.Get("reward", ChessGameManager.COINS_FOR_WIN);
    }
}
