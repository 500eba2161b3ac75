/*
 * Checks the beginner's gift of 100 coins: at which stage its button appears, how long it waits,
 * and that it is paid once however a session ends. Each test starts a headless game in the lobby,
 * and where it needs the button it enters a puzzle through Play and reads it from Bar. Simulated
 * seconds from HeadlessHost.Run move both the countdown and the animations, so waiting for a
 * window also uses up gift time. Tests that need an older gift write its first sight into the
 * store before they call Play.
 */
using Parlour.UI.Common;

namespace Parlour.Tests;

/// <summary>Coins that wait two days for a beginner.</summary>
public class WelcomeGiftTests
{
    /// <summary>
    /// Counted from the stored first sight. A sight at now - Lasts + 5 leaves five seconds; one
    /// that is Lasts + 1 seconds old is a second too late.
    /// </summary>
    const uint Lasts = 2 * TimeTool.DAY_SECOND;

    /// <summary>
    /// Looked up afresh on each use, so it follows the current play window. It throws before the
    /// first Play, and Single throws unless the window holds exactly one such frame.
    /// </summary>
    static UITopAreaFrame Bar => GamePlayMonitor.PlayWindow!.ContentPane!.Children.OfType<UITopAreaFrame>().Single();

    static void Play(int stage, GameName game = GameName.FLOW, GameMode mode = GameMode.EASY)
    {
        LobbyUtils.JoinGame(stage, mode, game);
        HeadlessHost.Run(0.5f);
    }

    [Fact]
    public void It_waits_from_the_first_sight_on_and_is_taken_once()
    {
        using var game = TestGame.InLobby();
        Play(3);
        // Stage 3 comes too early: there is no button and no stored time either, so the two days
        // have not begun.
        Assert.Equal((false, false), (Bar.btnNewGift.IsShown, App.Store.Has(PrefsDef.NEW_GIFT_AUTO_OPEN_TIME)));
        HeadlessHost.Run(10);
        Play(4);
        HeadlessHost.Run(2);
        // The prefix admits 47:59:50 to 47:59:59. Some 2.5 seconds have passed since stage 4 was
        // entered; had the clock begun with stage 3, it would show about 47:59:47 and fail.
        Assert.StartsWith("47:59:5", Bar.btnNewGift.timeDown.Text);

        var gold = CharModel.inst.gold;
        HeadlessHost.Click(Bar.btnNewGift);
        HeadlessHost.Run(1);
        // Closed, it waits on.
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        HeadlessHost.Click(Bar.btnNewGift);
        HeadlessHost.Run(1);
        var collect = ((UINewGiftPackageFrame)WindowManager.Get(WindowId.NEW_GIFT_PACKAGE)!.ContentPane!).btnBuy;
        // Pressed twice with no Run between, so the second press comes before any window could
        // close. If both counted, the purse would rise by 200.
        HeadlessHost.Click(collect);
        collect.FireClick();
        // Its button is still there for a moment, but promises nothing more.
        Bar.btnNewGift.FireClick();
        Assert.False(WindowManager.Opened(WindowId.NEW_GIFT_PACKAGE));
        HeadlessHost.Run(4);
        Assert.Equal((gold + 100, false), (CharModel.inst.gold, Bar.btnNewGift.IsShown));
        // Whoever opened it all the same would find it empty.
        WindowManager.Open(WindowId.NEW_GIFT_PACKAGE);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(4);
        Assert.Equal(gold + 100, CharModel.inst.gold);

        Play(5);
        WindowManager.Open(WindowId.PURCHASE);
        HeadlessHost.Run(1);
        // The shop has a gift button of its own, which must vanish along with the one in the bar.
        Assert.Equal((false, false), (Bar.btnNewGift.IsShown, App.Root.Find("ShopPanel.btnNewGiftPackage")!.IsShown));
        Assert.Empty(game.Complaints);
    }

    /// <summary>They fly to the hub's purse. In a puzzle there is none.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Its_coins_are_heard_once_wherever_it_is_taken(bool isInPuzzle)
    {
        using var game = TestGame.InLobby();
        if (isInPuzzle)
            Play(4);
        WindowManager.Open(WindowId.NEW_GIFT_PACKAGE);
        HeadlessHost.Run(1);
        HeadlessHost.Click(((UINewGiftPackageFrame)WindowManager.Get(WindowId.NEW_GIFT_PACKAGE)!.ContentPane!).btnBuy);
        HeadlessHost.Run(4);
        // Single fails on silence as well as on a second sound, so neither place may skip it or
        // play it twice.
        Assert.Single(game.Sounds, sound => sound.EndsWith("coin_move"));
    }

    /// <summary>Seconds since the first sight; a clock that was put back makes them negative.</summary>
    [Theory]
    [InlineData((int)NewGiftWinShowState.SHOW, (int)Lasts - 60, true)]
    [InlineData((int)NewGiftWinShowState.SHOW, (int)Lasts + 1, false)]
    [InlineData((int)NewGiftWinShowState.SHOW, -1_000_000, true)]
    [InlineData((int)NewGiftWinShowState.ALREADYSHOW, 60, false)]
    [InlineData((int)NewGiftWinShowState.ALREADYSHOW, -1_000_000, false)]
    // This one has played before there was a gift.
    [InlineData((int)NewGiftWinShowState.NOSHOW, 60, false)]
    public void What_is_taken_or_gone_does_not_come_back(int state, int seconds, bool waits)
    {
        using var game = TestGame.InLobby();
        NewGiftPackageTimeDownTool.SetShowState((NewGiftWinShowState)state);
        // The first sight is kept as text, in UTC seconds. With -1,000,000 it lies that far ahead
        // of now.
        App.Store.Set(PrefsDef.NEW_GIFT_AUTO_OPEN_TIME, (TimeTool.UtcSecond() - seconds).ToString());
        Play(4);
        // State and button must agree: a gift stored as SHOW but already too old has to leave that
        // state once the puzzle is entered.
        Assert.Equal((waits, waits), (Bar.btnNewGift.IsShown, NewGiftPackageTimeDownTool.GetShowState == NewGiftWinShowState.SHOW));
        // Plain subtraction would leave 172,800 + 1,000,000 seconds for a sight in the future, and
        // an unsigned number would wrap for one that is past its end. Both fall outside this
        // range.
        Assert.InRange(NewGiftPackageTimeDownTool.ivtGiftExp, 0u, Lasts);
    }

    [Fact]
    public void Whoever_has_opened_it_in_time_gets_it()
    {
        using var game = TestGame.InLobby();
        App.Store.Set(PrefsDef.NEW_GIFT_AUTO_OPEN_TIME, (TimeTool.UtcSecond() - Lasts + 5).ToString());
        Play(4);
        var gold = CharModel.inst.gold;
        HeadlessHost.Click(Bar.btnNewGift);
        HeadlessHost.Run(10);
        Assert.Equal((false, "0:0:0"), (Bar.btnNewGift.IsShown,
            ((UINewGiftPackageFrame)WindowManager.Get(WindowId.NEW_GIFT_PACKAGE)!.ContentPane!).timeDown.Text));
        // Closing after the end pays, whereas in the first test, with time left, the same key only
        // put the gift off.
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(4);
        Assert.Equal(gold + 100, CharModel.inst.gold);
    }

    /// <summary>It was opened five seconds before its time ran out, and the next start comes an hour later.</summary>
    [Theory]
    [InlineData("killed", 10, 100)]
    [InlineData("quit", 10, 100)]
    [InlineData("home", 10, 100)]
    [InlineData("home", 1, 0)]
    // A hidden or sleeping program counts no seconds.
    [InlineData("killed", 1, 100)]
    [InlineData("closed", 1, 0)]
    [InlineData("closed", 10, 100)]
    [InlineData("closed and killed while the coins fly", 10, 100)]
    [InlineData("never opened", 10, 0)]
    public void It_is_not_lost_with_its_time_while_it_stands_open(string end, float seconds, int coins)
    {
        // Caught from the set-up callback, so that the store can still be read once the game is
        // disposed.
        Store last = null!;
        Dictionary<string, object> stored;
        DateTimeOffset now;
        using (var game = TestGame.InLobby(store => last = store))
        {
            App.Store.Set(PrefsDef.NEW_GIFT_AUTO_OPEN_TIME, (TimeTool.UtcSecond() - Lasts + 5).ToString());
            Play(4);
            if (end != "never opened")
                HeadlessHost.Click(Bar.btnNewGift);
            // About 4.5 seconds are left here, so 1 stays within the time and 10 goes past it.
            // Closed or left for home within it, the gift is unpaid and lapses during the hour;
            // killed while open, it is paid at the next start.
            HeadlessHost.Run(seconds);
            if (end.StartsWith("closed", StringComparison.Ordinal))
                HeadlessHost.Press(Key.Escape);
            // Only this case lets the coins land. The one killed while they fly has its store read
            // straight after the key.
            if (end == "closed")
                HeadlessHost.Run(4);
            if (end == "home")
            {
                LobbyUtils.BackToLobby();
                // Nobody has to wait for the next start.
                Assert.Equal(coins, CharModel.inst.gold);
            }
            if (end == "quit")
                App.Current.Quit();
            now = App.Host.Now;
            stored = TestGame.Stored();
            Assert.Empty(game.Complaints);
        }

        // A program that isn't killed still tidies up.
        if (end == "quit")
            stored = TestGame.Stored(last);
        // The first start may pay what is outstanding. The second runs on the store the first one
        // left and must find the same purse, so nothing is paid twice.
        for (var start = 1; start <= 2; start++)
        {
            using var next = TestGame.InLobby(store => TestGame.Restore(store, stored), now.AddHours(start));
            Assert.Equal(coins, CharModel.inst.gold);
            Play(4);
            Assert.False(Bar.btnNewGift.IsShown);
            stored = TestGame.Stored();
        }
    }

    [Fact]
    public void A_save_from_elsewhere_brings_no_second_one()
    {
        using var game = TestGame.InLobby();
        // An empty save says nothing of the gift, yet it must not turn the player into a beginner
        // again.
        RemoteSaveManager.inst.UseRemoteCoverLocal(Json.Tree("{}"));
        Play(4);
        Assert.False(Bar.btnNewGift.IsShown);
    }

    [Fact]
    public void A_lesson_in_a_late_mode_is_left_alone()
    {
        using var game = TestGame.InLobby();
        // In this mode the button is there from stage 2, while the default mode of Play still
        // hides it at stage 3.
        Play(1, GameName.WEAVE_LINE, GameMode.ELITE2);
        Assert.False(Bar.btnNewGift.IsShown);
        Play(2, GameName.WEAVE_LINE, GameMode.ELITE2);
        Assert.True(Bar.btnNewGift.IsShown);
    }

    [Fact]
    public void No_title_is_cut_beside_it_or_comes_too_near()
    {
        using var game = TestGame.InLobby();
        var wrong = new List<string>();
        foreach (var name in Games.All)
            foreach (var info in LobbyModel.inst.GetGameBrief(name).arrInfos)
            {
                (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num) = (name, info.mode, info.stageNum);
                var bar = App.Root.AddChild(UITopAreaFrame.CreateInstance());
                // Without the button there would be nothing to keep clear of, and the 12 units of
                // distance measured below would prove nothing.
                Assert.True(bar.btnNewGift.IsShown);
                foreach (var title in new[] { bar.txtGame, bar.txtLevel })
                    if (title.IsCut || title.X + title.TextWidth > bar.btnNewGift.X - 12)
                        wrong.Add(title.Text);
                bar.Dispose();
            }
        Assert.Empty(wrong);
    }
}
