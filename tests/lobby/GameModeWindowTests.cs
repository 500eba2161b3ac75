/*
 * Checks the list of a game's modes: what a row shows, where a press on it leads, and how a locked
 * mode or a whole game is bought with coins. The usual path is OpenGameMode, a press on the row,
 * then the question in the ASK window and its answer; the result is read from the gold, the unlock
 * count and the window on top. Coins are taken at once, but the move on to the stages needs time,
 * so a test has to run the clock before it looks for them.
 */
using Parlour.UI.Lobby;
using static Parlour.UI.Lobby.UIGameModeRender;

namespace Parlour.Tests.Lobby;

public class GameModeWindowTests
{
    [Theory]
    [InlineData(GameName.COLOR_FILL, GameMode.NORMAL, 0, LockState.Unlock, "0%", WindowId.LB_GAME_STAGE)]
    [InlineData(GameName.COLOR_FILL, GameMode.EASY, 40, LockState.Unlock, "", WindowId.LB_GAME_STAGE)]
    [InlineData(GameName.COLOR_FILL, GameMode.HARD, 0, LockState.Lock, "0%", WindowId.ASK)]
    // Who was led on into the mode can play it all.
    [InlineData(GameName.COLOR_FILL, GameMode.HARD, 3, LockState.Unlock, "7%", WindowId.LB_GAME_STAGE)]
    // Solved to its end by going on and on, there is nothing left to buy.
    [InlineData(GameName.COLOR_FILL, GameMode.HARD, 40, LockState.Unlock, "", WindowId.LB_GAME_STAGE)]
    // With the modes before it done, a mode that is begun but not bought is the one to go on with.
    [InlineData(GameName.COLOR_FILL, GameMode.HARD, 3, LockState.Unlock, "7%", WindowId.LB_GAME_STAGE, GameMode.EASY, GameMode.NORMAL)]
    [InlineData(GameName.ESCAPE, GameMode.EASY, 2, LockState.Unlock, "5%", WindowId.LB_GAME_STAGE)]
    [InlineData(GameName.ESCAPE, GameMode.NORMAL, 0, LockState.Lock, "0%", WindowId.GAME_UNLOCK)]
    public void A_row_shows_its_mode_and_leads_where_the_player_can_go(GameName game, GameMode mode, int passed, LockState look,
        string share, WindowId leadsTo, params GameMode[] done)
    {
        // Keys are built from names: COLOR_FILL and HARD with 3 store PassCOLOR_FILL_HARD = 3, and
        // the modes in done get 40, the full count.
        using var world = LobbyWorld.Start([($"Pass{game}_{mode}", passed), .. done.Select(other => ($"Pass{game}_{other}", 40))]);
        LobbyUtils.OpenGameMode(game, mode);
        var row = Row(mode);

        Assert.Equal(look.ToString(), row.ctrlLockState.SelectedPage);
        if (done.Length > 0)
            Assert.Equal("yes", row.ctrlNext.SelectedPage);
        // The share is cut, not rounded: 3 of 40 is 7.5% and shows as 7%. A finished mode shows
        // none.
        Assert.Equal(share, row.txtProgress.Text);
        Assert.Equal($"{passed}/40", row.txtProgressDown.Text);
        Assert.Equal(look == LockState.Lock ? 0 : 1, row.ctrlProgress.SelectedIndex);
        HeadlessHost.Click(row);
        // A locked mode of COLOR_FILL leads to the question about its price. In ESCAPE, which has
        // to be bought first, it leads to the window for the whole game.
        Assert.True(WindowManager.Opened(leadsTo));
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void A_bought_mode_opens_before_the_players_eyes_and_leads_on()
    {
        using var world = LobbyWorld.Start((PrefsDef.GOLD, 100));
        MissionManager.inst.Init();
        LobbyUtils.OpenGameMode(GameName.COLOR_FILL, GameMode.DEF);
        var row = Row(GameMode.HARD);
        HeadlessHost.Click(row);
        Assert.Equal("Unlock Hard for 100 coins?\nIt's free once Normal\u00A040 is solved.",
            LobbyWorld.Pane<UI.Common.UIAskWindow>(WindowId.ASK).txtContent.Text);
        LobbyWorld.Confirm();
        Assert.Equal(1, MissionModel.inst.dicMissionInfo["modes"].checkCount);

        Assert.Equal("Unlock", row.ctrlLockState.SelectedPage);
        Assert.Equal(0, CharModel.inst.gold);
        // Gold and lock have changed already; the move from the modes to the stages takes up to a
        // second more.
        HeadlessHost.Run(1);
        Assert.True(WindowManager.Opened(WindowId.LB_GAME_STAGE));
        Assert.False(WindowManager.Opened(WindowId.LB_GAME_MODE));
        Assert.Equal(40, LobbyModel.inst.GetUnlockCount(GameName.COLOR_FILL, GameMode.HARD));
    }

    /// <summary>The game brings its first two modes. Whoever pressed another one isn't led to the next price.</summary>
    [Theory]
    [InlineData(GameMode.NORMAL, WindowId.LB_GAME_STAGE)]
    [InlineData(GameMode.HARD, WindowId.LB_GAME_MODE)]
    public void Who_buys_a_game_sees_what_it_brings(GameMode pressed, WindowId leadsTo)
    {
        using var world = LobbyWorld.Start();
        LobbyUtils.OpenGameMode(GameName.ESCAPE, GameMode.DEF);
        HeadlessHost.Click(Row(pressed));
        HeadlessHost.Click(LobbyWorld.Pane<UIGameUnlockFrame>(WindowId.GAME_UNLOCK).btnCoinUnlock);
        LobbyWorld.Confirm();
        HeadlessHost.Run(1);
        Assert.Equal((leadsTo, 900), (((WindowExtend)App.Root.TopWindow!).windowId, CharModel.inst.gold));
        // The list stays open here: Normal came with the game, and the pressed Hard is no longer
        // marked as part of a locked game.
        if (leadsTo == WindowId.LB_GAME_MODE)
            Assert.Equal(("Unlock", "no"), (Row(GameMode.NORMAL).ctrlLockState.SelectedPage, Row(pressed).ctrlGameLocked.SelectedPage));
    }

    [Fact]
    public void Arrow_keys_begin_in_what_a_row_has_opened_and_not_at_the_row_behind_it()
    {
        using var game = TestGame.InLobby();
        LobbyUtils.OpenGameMode(GameName.ESCAPE, GameMode.DEF);
        // Gives the focus an old place behind the new window, from which the arrow key could
        // otherwise go on.
        App.Stage.Focus = Row(GameMode.HARD);
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(1);
        HeadlessHost.Press(Key.Right);
        Assert.Equal(LobbyWorld.Pane<UIGameUnlockFrame>(WindowId.GAME_UNLOCK).btnCoinUnlock, App.Stage.Focus);
    }

    /// <summary>
    /// Presses in a row answer it in no rhythm, though "Yes" would come to lie under them. Nor does one on the next price, unless it comes
    /// down so late that the question was read.
    /// </summary>
    [Theory]
    [InlineData(0, 0.1f, 20)]
    [InlineData(14, 0.2f, 8)]
    [InlineData(25, 0.45f, 3)]
    [InlineData(0, 0.45f, 3)]
    [InlineData(0, 0.9f, 3)]
    [InlineData(135, 0.1f)]
    [InlineData(135, 0.25f)]
    [InlineData(135, 0.35f, 1, 400)]
    // Whoever was too quick for "Yes" may press it again at once.
    [InlineData(135, 0.15f, 2, 400)]
    public void A_question_is_answered_by_no_press_that_was_meant_for_something_else(float apart, float later, int presses = 1,
        int left = 500)
    {
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.GOLD, 500));
        LobbyUtils.OpenGameMode(GameName.FLOW, GameMode.DEF);
        HeadlessHost.Run(1);
        var row = Row(GameMode.ELITE);
        // Measured before the question opens: the later presses fall on this point of the screen,
        // where "Yes" then lies.
        var at = row.LocalToGlobal(new SKPoint(row.Width / 2, row.Height / 2));
        // The first press lands the given distance higher on the screen. At 0 it hits the same
        // spot as the later ones, and even pauses of 0.9 s don't make those an answer; from 135
        // away, 0.35 s is enough.
        HeadlessHost.Click(at - new SKPoint(0, apart));
        Assert.True(WindowManager.Opened(WindowId.ASK));
        for (var i = 0; i < presses; i++)
        {
            // Pauses add up over the rounds: with 0.15 s the first press is too early, but the
            // second comes down after more than 0.15 + 0.08 + 0.15 = 0.38 s and buys.
            HeadlessHost.Run(later);
            HeadlessHost.Hold(at);
            HeadlessHost.Run(0.08f);
            App.Input.PostRelease(at);
            HeadlessHost.Run(Time.Step);
        }
        Assert.Equal(left, CharModel.inst.gold);
        // Whoever has read the question is answered.
        if (left == 500)
            LobbyWorld.Confirm();
        Assert.NotEqual(500, CharModel.inst.gold);
    }

    /// <summary>
    /// One press too many falls on "Elite", which then lies there, and the others on the question about its price. Enter never answers
    /// that with a yes.
    /// </summary>
    [Theory]
    [InlineData("Yes", 400, 200)]
    [InlineData("Enter", 500, 500)]
    public void Whoever_presses_again_and_again_buys_nothing_unread(string pressed, int left, int onceRead)
    {
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.GOLD, 500));
        LobbyUtils.OpenGameMode(GameName.MOONIE, GameMode.DEF);
        HeadlessHost.Click(Row(GameMode.HARD));
        if (pressed == "Yes")
            HeadlessHost.Click(LobbyWorld.Pane<UIGameUnlockFrame>(WindowId.GAME_UNLOCK).btnCoinUnlock);
        HeadlessHost.Run(1);
        // In the "Enter" case no question is open yet, so yes and at stay null and Press falls
        // back on the key.
        var yes = (WindowManager.Get(WindowId.ASK)?.ContentPane as UI.Common.UIAskWindow)?.btnConfirm;
        var at = yes?.LocalToGlobal(new SKPoint(yes.Width / 2, yes.Height / 2));
        // In the "Yes" case the game is bought for 100 on the way. The other presses must leave
        // the 400 alone, though the question about Elite is open at the end.
        for (var i = 0; i < 20; i++)
        {
            Press();
            HeadlessHost.Run(0.1f);
        }
        Assert.Equal((true, left), (WindowManager.Opened(WindowId.ASK), CharModel.inst.gold));
        // Half a second without a press makes the question count as read: "Yes" then pays 200
        // more. Enter still pays nothing.
        HeadlessHost.Run(0.5f);
        if (pressed == "Yes")
            LobbyWorld.Confirm();
        else
            Press();
        Assert.Equal(onceRead, CharModel.inst.gold);

        void Press()
        {
            if (at is { } place)
                HeadlessHost.Click(place);
            else
                HeadlessHost.Press(Key.Enter);
        }
    }

    [Fact]
    public void A_mode_that_is_too_dear_leads_to_where_coins_come_from()
    {
        // One coin short of the price of 100, hence the 1 in the notice.
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.GOLD, 99));
        LobbyUtils.OpenGameMode(GameName.FLOW, GameMode.DEF);
        HeadlessHost.Click(Row(GameMode.HARD));
        Assert.True(WindowManager.Get(WindowId.PURCHASE)!.isTopWindow);
        Assert.Equal("Not enough coins: 1 more needed\nIt's free once Normal\u00A040 is solved", TestGame.Notice);
    }

    [Theory]
    [InlineData("btnBack", WindowId.LOBBY)]
    [InlineData("btnMain", WindowId.LOBBY)]
    [InlineData("btnSetting", WindowId.SETTING)]
    [InlineData("btnExtend", WindowId.LB_GAME_MODE)]
    public void A_press_while_a_bought_mode_opens_counts(string button, WindowId leadsTo)
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set(PrefsDef.GOLD, 100);
            store.Set(PrefsDef.LAST_REWARD_TIME, new DateTime(2026, 5, 4).DayOfYear);
        });
        LobbyUtils.OpenGameMode(GameName.FLOW, GameMode.DEF);
        // Closed so that finding it on top later proves that the button opened it again.
        WindowManager.Close(WindowId.LOBBY);
        HeadlessHost.Click(Row(GameMode.HARD));
        LobbyWorld.Confirm();
        // Pressed right after the answer, before the list goes on to the stages by itself. The
        // press decides where it leads, yet the purchase stands.
        HeadlessHost.Click(button);
        HeadlessHost.Run(1);
        Assert.Equal(leadsTo, ((WindowExtend)App.Root.TopWindow!).windowId);
        Assert.Equal((0, 40), (CharModel.inst.gold, LobbyModel.inst.GetUnlockCount(GameName.FLOW, GameMode.HARD)));
        Assert.Empty(game.Complaints);
    }

    [Theory]
    [InlineData(0.5f, false)]
    [InlineData(1.1f, true)]
    public void What_was_bought_elsewhere_opens_a_second_after_the_list(float seconds, bool isOpen)
    {
        // The mode is already bought in the store; the two waiting fields make the list show it
        // locked first and open it later.
        using var world = LobbyWorld.Start(("unlockCOLOR_FILL_HARD", 40));
        (LobbyModel.inst.waitingToPlayUnlockGame, LobbyModel.inst.waitingToPlayUnlockMode) = (GameName.COLOR_FILL, GameMode.HARD);
        LobbyUtils.OpenGameMode(GameName.COLOR_FILL, GameMode.DEF);
        var list = (UIGameModeFrame)WindowManager.Get(WindowId.LB_GAME_MODE)!.ContentPane!;
        var row = (UIGameModeRender)list.lstGameMode.GetChildAt((int)GameMode.HARD);
        Assert.Equal("Lock", row.ctrlLockState.SelectedPage);

        HeadlessHost.Run(seconds);
        Assert.Equal(isOpen ? "Unlock" : "Lock", row.ctrlLockState.SelectedPage);
        // Closed after 0.5 s, the list must not open the mode later: the game is still waiting 2 s
        // on. After 1.1 s it has opened, and the field is back at DEF.
        WindowManager.Close(WindowId.LB_GAME_MODE);
        HeadlessHost.Run(2);
        Assert.Equal(isOpen ? GameName.DEF : GameName.COLOR_FILL, LobbyModel.inst.waitingToPlayUnlockGame);
    }

    [Theory]
    [InlineData(GameName.TANGRAM, "Modern", "Classic")]
    [InlineData(GameName.TANGRAM_CLASSIC, "Modern", "Classic")]
    [InlineData(GameName.FLOW, "Original", "Extended")]
    [InlineData(GameName.FLOW_EXTEND, "Original", "Extended")]
    public void The_heading_names_the_game_and_each_tab_what_its_levels_are(GameName game, params string[] tabs)
    {
        using var world = LobbyWorld.Start();
        LobbyUtils.OpenGameMode(game, GameMode.DEF);
        var modes = LobbyWorld.Pane<UIGameModeFrame>(WindowId.LB_GAME_MODE);
        // FirstSet gives both sets one heading: FLOW_EXTEND shows the name of FLOW, and the tabs
        // are the same from either side.
        Assert.Equal([LobbyUtils.GetGameName(LobbyUtils.FirstSet(game)), .. tabs],
            new[] { modes.frmTitle.lblTitle.Text, modes.btnBasic.title2.Text, modes.btnExtend.title2.Text });
    }

    /// <summary>
    /// The number of a mode is its place in the list, so the order of GameMode must match that of
    /// the rows. The list has to be open.
    /// </summary>
    static UIGameModeRender Row(GameMode mode) =>
        (UIGameModeRender)LobbyWorld.Pane<UIGameModeFrame>(WindowId.LB_GAME_MODE).lstGameMode.GetChildAt((int)mode);
}
