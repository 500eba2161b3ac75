/*
 * Shows one calendar page per month beside a card with the board of a single day. The days form
 * one long list, 42 cells to a page, and MonthOf and DateOf turn a page or cell index into a date.
 * A pointer resting on a day makes the card call ShowBoard, which also records the day in shown,
 * so a press on the card plays what it displays. Play then starts the game or says why it can't.
 */
using Parlour.Chess;

namespace Parlour.UI.Chess;

/// <summary>The calendar of daily boards: the last six months and the current one.</summary>
public partial class UIDailyManager : IPopUpContent
{
    /// Six weeks show every month whole.
    const int Cells = 42;

    /// One that is open when a month ends keeps those that it shows.
    readonly DateTime firstMonth = DailyManager.MonthOf(0);

    /// The day on the card.
    DateTime shown;

    static GDManager GD => GDManager.Instance;

    public void Begin(PopUp popup)
    {
        purse.Refresh();
        btnClose.Click.Add(popup.ClosePopup);
        weekdays.ItemRenderer = (i, day) => ((UIWeekday)day).title.Text = ChessText.Get($"weekday_{i}");
        weekdays.ItemCount = 7;

        // Item 45 lies on page 45 / 42 = 1 at cell 3, the Thursday of that page's first week.
        scroll.ItemRenderer = (i, item) => ((UIDailyButton)item).Show(DateOf(i), MonthOf(i / Cells),
            pointed => card.Follow(pointed is { } date ? () => ShowBoard(date) : null));
        scroll.ItemCount = (DailyManager.NUMBER_OF_MONTHS_IN_THE_PAST + 1) * Cells;
        scroll.ItemClick.Add(click => Play(DateOf(scroll.ItemIndex((Element)click.Data!))));

        var pages = new PageScroller(scroll, btnPrevious, btnNext, DailyManager.NUMBER_OF_MONTHS_IN_THE_PAST + 1, page =>
        {
            var month = MonthOf(page);
            monthLabel.Text = DailyManager.MonthName(month);
            won.Text = ChessText.Get("daily_won", DailyManager.CountWon(month), DailyManager.MonthName(month));
        });
        // A negative value opens the last page. The scroller itself begins at page -1, so this
        // call also reports a page and thereby fills both labels.
        pages.GoTo(GD.lastDailyPageAccessed < 0 ? DailyManager.NUMBER_OF_MONTHS_IN_THE_PAST : GD.lastDailyPageAccessed, animated: false);

        App.Stage.LeadBackTo(scroll.Children.FirstOrDefault(day => DateOf(scroll.ItemIndex(day)).Ticks == GD.otherBoard?.dailyGameDate));

        card.Click.Add(() => Play(shown));
        card.Begin(() => ShowBoard(GDManager.Today));
        btnReset.ForDevelopers(() =>
        {
            DailyManager.Test_ResetDailyGamesProgress();
            // Assigning the unchanged count draws the days again, now without their wins.
            scroll.ItemCount = scroll.ItemCount;
        });
    }

    DateTime MonthOf(int page) => firstMonth.AddMonths(page);

    /// <summary>Weeks begin on Monday, so a month begins in the middle of its first one.</summary>
    DateTime DateOf(int item) => MonthOf(item / Cells).FirstDayOfWeek().AddDays(item % Cells);

    void ShowBoard(DateTime date)
    {
        shown = date;
        if (GameConfig.ReadBoard(GameConfig.dailyGamesArray, DailyManager.BoardOf(date)) is not { } board)
            return;
        // DayOfWeek has Sunday as 0, the text keys have Monday as 0: Sunday gives (0 + 6) % 7 = 6,
        // Monday gives 0.
        var day = $"{ChessText.Get($"weekday_{((int)date.DayOfWeek + 6) % 7}")}, {DailyManager.DayName(date)}";
        card.Show(board, date == GDManager.Today ? ChessText.Get("today") : DailyManager.DayName(date), day);
    }

    static void Play(DateTime date)
    {
        GSManager.Instance.PlaySFX(GameConfig.menuClickSfx);
        // A day that isn't open gets a tip, ahead or gone. For an open one Choose must succeed
        // before the game starts.
        if (!DailyManager.IsOpen(date))
            MyTipView.ShowTips(
                date > GDManager.Today ? ChessText.Get("day_ahead", DailyManager.DayName(date)) : ChessText.Get("day_gone"), 2);
        else if (DailyManager.Choose(date))
            ChessMenuManager.StartNewGame();
        else
            UIAlert.ShowAlert(ChessText.Get("missing_title"), ChessText.Get("missing_text"));
    }
}
