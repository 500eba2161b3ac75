/*
 * Checks what a notification, or the lack of one, leads to: the first window of a run, the list a
 * recall shows over another one, and the daily count of free hints. Most of the past is written to
 * the store before the game starts, and a press on a notification is handed straight to the
 * NotificationCenter.
 */
namespace Parlour.Tests;

public sealed class NotificationTests
{
    static NotificationCenter Center => NotificationCenter.inst;

    /// <summary>What the lobby shows first: an invitation that was followed, a stage that was left, a game that is new.</summary>
    [Theory]
    [InlineData(true, -1, WindowId.GAME_OPEN)]
    [InlineData(false, -1, WindowId.LB_CONTINUE_GAME)]
    [InlineData(false, 0, FakePuzzle.Window)]
    [InlineData(true, 1, FakePuzzle.Window)]
    public void A_run_begins_with_what_matters_most(bool isLastComplete, int clicked, WindowId first)
    {
        using var game = new TestGame(store =>
        {
            store.Set(PrefsDef.COUT_TO_PLAY, 1);
            // Written in its stored form: stage 1 of mode 2 is solved, which is NORMAL, as records
            // count modes from 1. The last mode below is 1 for the same NORMAL, counted from 0.
            store.Set("FLOW", """{"keys":["2_1"],"values":[{"lv":2,"stg":1,"t":0}]}""");
            store.Set("LAST_PLAY_GAME", 9);
            store.Set("LAST_PLAY_MODE", 1);
            store.Set("LAST_PLAY_STAGE", 2);
            store.Set("lastPlayComplete", isLastComplete ? 1 : 0);
            store.Set("NeedShowGameOpen", "[16]");
        }, begin: true);
        FakePuzzle.Add();
        // A negative number means that no notification was pressed. Otherwise the press comes
        // before time runs on, and so before the first window is chosen.
        if (clicked >= 0)
            Center.OnNotificationClick(new(clicked, []));
        HeadlessHost.Run(3);
        Assert.True(WindowManager.Opened(first));
        // The waiting game leaves the list only when it was really shown. When something else came
        // first, it stays for another time.
        Assert.Equal(first == WindowId.GAME_OPEN ? "[]" : "[16]", App.Store.Text("NeedShowGameOpen"));
        if (clicked == 0)
            Assert.Equal((GameName.FLOW, GameMode.NORMAL, 2), (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num));

        // Only once a run.
        WindowManager.Close(first);
        // The end of loading is announced again, and the window just closed must not return.
        Message.Send(MsgType.PRELOAD_FINISH);
        Assert.False(WindowManager.Opened(first));
    }

    /// <summary>The open list kept the stages of its game, and pressing them led nowhere.</summary>
    [Fact]
    public void A_recall_over_an_open_list_shows_the_stages_that_it_means()
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set(PrefsDef.LAST_PLAY_GAME, (int)GameName.FLOW);
            store.Set(PrefsDef.LAST_PLAY_MODE, (int)GameMode.HARD);
        });
        // The list is already open for another game and mode, so the recall has to refill it:
        // title, game and mode all have to change.
        LobbyUtils.OpenGameStage(GameMode.EASY, GameName.ONE_LINE);
        Center.OnNotificationClick(new((int)NotificationId.FreeTips, []));
        var stages = Lobby.LobbyWorld.Pane<UI.Lobby.UIGameStageFrame>(WindowId.LB_GAME_STAGE);
        Assert.Equal("Hard", stages.comTitle.lblTitle.Text);
        Assert.Equal((GameName.FLOW, GameMode.HARD), (GameSltInfo.name, GameSltInfo.mode));
    }

    [Theory]
    // The clock of these tests begins on 4 May at 10:00.
    [InlineData("2026-05-04 00:10", 3)]
    [InlineData("2026-05-03 23:50", 0)]
    public void Free_hints_are_counted_by_day(string last, int count)
    {
        using var game = new TestGame(store =>
        {
            store.Set("NotiDailyFreeTipsCnt", 3);
            // Seconds as text. The offset of zero keeps the result free of the time zone of the
            // machine.
            store.Set("LastGetFreeTipsUtc", new DateTimeOffset(DateTime.Parse(last), TimeSpan.Zero).ToUnixTimeSeconds().ToString());
        });
        Center.Init();
        Center.CheckNotification();
        // At 10:00 the two times lie 9:50 and 10:10 hours back, just 20 minutes apart. Only
        // midnight between them decides, so 3 hints stay counted in one case and none in the
        // other.
        Assert.Equal(count, Center.NotiDailyFreeTipsCnt);
        Assert.Equal(TimeTool.UtcSecond().ToString(), App.Store.Text("LastNotiNewGameUtc"));
    }
}
