/*
 * Checks what the chess game keeps between two runs and what it derives from that: the saved text
 * and its guard against changes, stored boards with their moves, star and daily progress, and
 * statistics by week and month. GDManager, App and the managers are reached through static
 * members, so each test that needs them opens a TestGame, which also sets the clock and the stored
 * texts. Other tests need no game and check the boards that come with the program and small
 * helpers for times, versions and hashes.
 */
using Parlour.Chess;

namespace Parlour.Tests;

public class ChessSaveTests
{
    const string Key = GDManager.SaveDataFileName;

    /// <summary>
    /// The player's name looks like the field that holds the hash, so a search for that field which
    /// stops at the name would spoil the text or its check.
    /// </summary>
    [Fact]
    public void All_that_chess_knows_comes_back()
    {
        string text;
        using (new TestGame())
        {
            var data = GDManager.Instance.Data;
            (data.coins, data.difficulty, data.sfxVolume, data.ldb_playerName) = (41, 3, 0.5f, "\"hashOfContents\":\"\"");
            data.miniGamesStars.AddRange([3, 1]);
            DailyManager.SaveDailyGame(GDManager.Today);
            DesignTheme.GetThemeByName(DesignTheme.Type.Board, "walnut")!.Unlocked = true;
            GDManager.Instance.SaveData();
            // The text has to be fetched while the first game is still open; the second one starts
            // from nothing but this text.
            text = App.Store.Text(Key);
            Assert.StartsWith("{\"appBuildVersion\":\"-\",\"sfxVolume\":0.5,\"musicVolume\":1,\"ldb_playerName\":", text);
        }

        using var game = new TestGame(store => store.Set(Key, text));
        var read = GDManager.Instance.Data;
        Assert.Equal((41, 3, 0.5f, "\"hashOfContents\":\"\""), (read.coins, read.difficulty, read.sfxVolume, read.ldb_playerName));
        Assert.Equal([3, 1], read.miniGamesStars);
        Assert.True(DailyManager.IsDailyGameWon(GDManager.Today));
        // Only walnut was unlocked here; meadow is there from the beginning.
        Assert.Equal(["meadow", "walnut"], read.unlockedThemes_Boards);
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// The three changes are a value that no longer fits the hash, a text that is no JSON any more,
    /// and a hash that is itself wrong. All must end alike: default values, the old text kept under
    /// another key, and one notice.
    /// </summary>
    [Theory]
    [InlineData("coins\":0", "coins\":900")]
    [InlineData("{", "")]
    [InlineData("hashOfContents\":\"", "hashOfContents\":\"0")]
    public void A_text_that_somebody_has_changed_is_put_aside_and_the_player_is_told(string part, string changed)
    {
        string text;
        using (new TestGame())
            text = GDManager.Write(new()).Replace(part, changed);
        using var game = new TestGame(store => store.Set(Key, text));
        Assert.Equal((0, 2), (GDManager.Instance.Data.coins, GDManager.Instance.Data.difficulty));
        Assert.Equal(text, App.Store.Text(Key + ".damaged"));
        Assert.Contains("can't be read", Assert.Single(App.Notices));
    }

    [Fact]
    public void A_developer_may_change_the_text()
    {
        using var game = new TestGame(store => store.Set(Key, GDManagerText("coins\":0", "coins\":900")));
        // The flag has to be set before GDManager.Instance is first asked for the data, since the
        // check of the text depends on it.
        Core.IsDeveloperRun = true;
        Assert.Equal(900, GDManager.Instance.Data.coins);
    }

    static string GDManagerText(string part, string changed) => GDManager.Write(new()).Replace(part, changed);

    /// <summary>
    /// Five half-moves leave black to move, six leave white. In the second game both kings are back
    /// at home, so the lost right can be known only from the moves and not from the squares.
    /// </summary>
    [Theory]
    [InlineData("e2-e4 e7-e5 g1-f3 b8-c6 f1-c4", false, true)]
    [InlineData("e2-e4 e7-e5 e1-e2 e8-e7 e2-e1 e7-e8", true, false)]
    public void A_classic_game_goes_on_with_its_turn_its_past_and_its_rights(string moves, bool whiteToMove, bool mayCastle)
    {
        var record = CustomBoard.CreateNewClassicBoard();
        var board = record.ToBoard();
        ChessBoards.Play(board, moves.Split(' '));
        record.Keep(board);

        var read = Json.ReadRecord<CustomBoard>(Json.WriteRecord(record));
        var back = read.ToBoard();
        Assert.Equal((ChessBoards.Rows(board), whiteToMove, mayCastle),
            (ChessBoards.Rows(back), back.whiteTurnToMove, back.shortCastlingRights(true)));
        Assert.Equal(moves.Split(' ').Length, back.moves.Count);
        // The board works on the record's own array, so a move on the board changes the record's
        // placement too.
        Assert.Same(read.piecePlacements, back.squares);
    }

    /// <summary>
    /// The moves are believed only if they are legal from the start and lead to the stored squares.
    /// Here they are missing, illegal at the second or first step, legal but leading to another
    /// position, or no moves at all.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData("e2-e4 e2-e4")]
    [InlineData("e2-e5")]
    [InlineData("d2-d4")]
    [InlineData("hello")]
    public void Moves_that_lead_elsewhere_leave_the_stored_position(string? moves)
    {
        var record = CustomBoard.CreateNewClassicBoard();
        // This board shares its squares with the record, so the record now holds the position
        // after e2-e4, without Keep having stored the move.
        ChessBoards.Play(record.ToBoard(), "e2-e4");
        record.moves = moves?.Split(' ');
        var board = record.ToBoard();
        // 36 is e4. The stored position stays, but it starts without a past and with white to
        // move.
        Assert.Equal((true, 0, 1), (board.whiteTurnToMove, board.moves.Count, board.squares[36]));
    }

    [Fact]
    public void Every_board_is_what_it_promises()
    {
        // All of them are proven by "tools check"; here the first of each length.
        Assert.Equal((80, 366), (GameConfig.miniGamesArray.Length, GameConfig.dailyGamesArray.Length));
        foreach (var (boards, i, moves) in new[]
        {
            (GameConfig.miniGamesArray, 0, 1), (GameConfig.miniGamesArray, 12, 2), (GameConfig.miniGamesArray, 32, 3),
            (GameConfig.dailyGamesArray, 0, 2),
        })
            Assert.Null(ChessBoardMaker.Fault(GameConfig.ReadBoard(boards, i)!, moves));
    }

    /// <summary>
    /// In the first position black's king is already in check with white to move, and a black pawn
    /// stands on its last row. In the second, the queen mates on b4 as well as on c5. In the last,
    /// the knight mates from d3 whether or not a pawn stands on e2.
    /// </summary>
    [Theory]
    [InlineData("k..../.Q.../K..../...../....p", 1, "doesn't stand as a game could begin")]
    [InlineData("k..../..Q../K..../p..../.....", 1, "isn't mate in 1 by a single first move")]
    [InlineData("k...r/...../K..Q./...../.....", 3, "isn't mate in 3 by a single first move")]
    [InlineData("..k.N/..P../..K../....P/.r...", 1, "keeps a piece that the mate doesn't need")]
    public void A_board_that_is_none_is_found(string rows, int moves, string fault)
    {
        var board = ChessBoards.Read(rows);
        Assert.Equal(fault, ChessBoardMaker.Fault(new(5, 5) { piecePlacements = board.squares }, moves));
    }

    [Fact]
    public void Numbers_times_and_versions_are_written_and_compared()
    {
        // The expected texts follow the order of the enum's values. Tenths are cut and not
        // rounded: 5.46 seconds become 5.4.
        Assert.Equal(["1:02", "1:02:05", "1:02:05.4", "1:02:05.46", "62:05", "62:05", "62:05.4", "62:05.46"],
            Enum.GetValues<MyUtil.TimeFormat>().Select(format => MyUtil.ConvertSecondsToString(3725.46f, format)));
        Assert.Equal("01:23", MyUtil.ConvertSecondsToString(83.46f, MyUtil.TimeFormat.mm_ss));
        Assert.Equal("a9993e364706816aba3e25717850c26c9cd0d89d", MyUtil.ConvertToSHA1("abc"));
        Assert.Equal("Ann%20%26%20Bob%2F", MyUtil.MyEscapeUrl("Ann & Bob/"));
        // Parts are compared as numbers, so 10 is above 9 and 2 below 10. A missing part and one
        // that is no number both count as 0.
        Assert.Equal((1, 0, 0, -1), (Chess.Version.Compare("1.0.10", "1.0.9"), Chess.Version.Compare("1.0", "1.0.0"),
            Chess.Version.Compare("1.a", "1.0"), Chess.Version.Compare("1.2", "1.10")));
    }

    [Fact]
    public void Games_count_for_the_week_and_the_month_in_which_they_ended()
    {
        // Monday, 4 May 2026.
        using var game = new TestGame();
        foreach (var (day, outcome) in new[]
        {
            (new DateTime(2026, 5, 4), StatsManager.GameOutcome.Won), (new(2026, 5, 3), StatsManager.GameOutcome.Won),
            (new(2026, 5, 1), StatsManager.GameOutcome.Lost), (new(2026, 4, 30), StatsManager.GameOutcome.Draw),
        })
            StatsManager.GetList(outcome).Add(day.Ticks);
        StatsManager.SaveStatsDate(StatsManager.GameOutcome.Lost);
        // The week begins on Monday, so the win of Sunday the 3rd is outside it. One win and
        // today's loss make 50 percent.
        Assert.Equal((1, 1, 50), (StatsManager.GetStats(StatsManager.GameOutcome.Won, StatsManager.StatsScope.ThisWeek),
            StatsManager.GetStats(StatsManager.GameOutcome.Lost, StatsManager.StatsScope.ThisWeek),
            StatsManager.GetPercentage(StatsManager.StatsScope.ThisWeek)));
        Assert.Equal((2, 0, 50), (StatsManager.GetStats(StatsManager.GameOutcome.Won, StatsManager.StatsScope.ThisMonth),
            StatsManager.GetStats(StatsManager.GameOutcome.Draw, StatsManager.StatsScope.ThisMonth),
            StatsManager.GetPercentage(StatsManager.StatsScope.ThisMonth)));
        // Draws count as games too: 2 wins out of 5 make 40.
        Assert.Equal(40, StatsManager.GetPercentage(StatsManager.StatsScope.AllTime));
    }

    [Fact]
    public void Mini_boards_open_one_after_another_and_the_best_result_counts()
    {
        using var game = new TestGame();
        var data = GDManager.Instance.Data;
        data.lastMiniGameUnlocked = 500;
        MinigameManager.Prepare();
        // A number beyond the end is brought back to 79, the last of 80 boards counted from 0, and
        // the list of stars gets one entry for each board.
        Assert.Equal((79, 80), (data.lastMiniGameUnlocked, data.miniGamesStars.Count));
        data.lastMiniGameUnlocked = 3;
        MinigameManager.UnlockMiniGame(2);
        // Neither an earlier board nor one past the last may move the mark.
        MinigameManager.UnlockMiniGame(80);
        Assert.Equal(3, data.lastMiniGameUnlocked);
        MinigameManager.SaveStarsForMiniGame(3, 2);
        MinigameManager.SaveStarsForMiniGame(3, 1);
        Assert.Equal(2, data.miniGamesStars[3]);
    }

    [Theory]
    [InlineData(StatsManager.GameOutcome.Won, true)]
    [InlineData(StatsManager.GameOutcome.Lost, false)]
    [InlineData(StatsManager.GameOutcome.Draw, false)]
    public void Only_a_win_counts_on_small_boards(StatsManager.GameOutcome outcome, bool counts)
    {
        using var game = new TestGame();
        var data = GDManager.Instance.Data;
        // -1 says that the result belongs to no board of that kind. Winning mini board 0 opens
        // board 1.
        data.lastResult = new() { outcome = outcome, miniGameID = 0, dailyGameDate = -1 };
        GameResult.Book();
        data.lastResult = new() { outcome = outcome, miniGameID = -1, dailyGameDate = GDManager.Today.Ticks };
        GameResult.Book();
        // The list for the outcome stays empty even after a win, because small boards don't enter
        // the statistics.
        Assert.Equal((counts ? 1 : 0, counts, 0),
            (data.lastMiniGameUnlocked, DailyManager.IsDailyGameWon(GDManager.Today), StatsManager.GetList(outcome).Count));
    }

    /// <summary>
    /// Six months before 31 August would be 31 February, so the first day becomes the 28th. Both
    /// ends of the span are open for play.
    /// </summary>
    [Fact]
    public void The_last_six_months_can_be_played()
    {
        using var game = new TestGame(now: new(2026, 8, 31, 22, 0, 0, TimeSpan.Zero));
        Assert.Equal((new DateTime(2026, 2, 28), new DateTime(2026, 2, 1), new DateTime(2026, 8, 1)),
            (DailyManager.StartDate, DailyManager.MonthOf(0), DailyManager.MonthOf(6)));
        Assert.Equal([false, true, true, false],
            new[] { new DateTime(2026, 2, 27), new(2026, 2, 28), new(2026, 8, 31), new(2026, 9, 1) }.Select(DailyManager.IsOpen));
        foreach (var day in new[] { new DateTime(2026, 7, 31), new(2026, 8, 1), new(2026, 8, 1), new(2026, 8, 31) })
            DailyManager.SaveDailyGame(day);
        // 1 August was saved twice but counts once, and any day of a month may stand for that
        // month.
        Assert.Equal((1, 2), (DailyManager.CountWon(new(2026, 7, 1)), DailyManager.CountWon(new(2026, 8, 15))));
    }

    /// <summary>
    /// The board is the day of the year counted from 0, so 1 March is 59 in 2023 but 60 in 2024. 29
    /// February would be 59 by that rule but gets 365, the last board.
    /// </summary>
    [Theory]
    [InlineData(2024, 2, 29, 365)]
    [InlineData(2024, 3, 1, 60)]
    [InlineData(2023, 3, 1, 59)]
    [InlineData(2023, 1, 1, 0)]
    public void Each_day_has_its_board(int year, int month, int day, int board) =>
        Assert.Equal(board, DailyManager.BoardOf(new(year, month, day)));
}
