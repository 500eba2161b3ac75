/*
 * Plays the headless game from its hub by presses and keys, and checks where each way leads: into
 * a puzzle, to its modes, on from a solved stage, or to the shop and back. A test starts a
 * TestGame, presses something by its path in the tree, and lets time pass with HeadlessHost.Run so
 * that windows can come and go. The outcome is read from state that the whole game shares, such as
 * GameSltInfo, WindowManager and App.Root, so the started game must live until the last check.
 */
namespace Parlour.Tests.Hub;

public class PuzzleTests
{
    [Fact]
    public void A_new_player_is_in_a_puzzle_after_two_presses()
    {
        // Nothing is stored beforehand, so the privacy panel comes up first. It lies in an overlay
        // and is found by the type of its content; Single fails the test if there is none or more
        // than one.
        using var game = new TestGame(begin: true);
        HeadlessHost.Run(3);
        HeadlessHost.Click(App.Root.Windows.OfType<Overlay<UI.Preload.UIPrivacyPanel>>().Single().ContentPane!.GetChild("btnClose")!);
        HeadlessHost.Run(0.3f);
        HeadlessHost.Click("HubMenu.FLOW");
        HeadlessHost.Run(0.3f);
        Assert.True(WindowManager.Opened(WindowId.FLOW_RECT));
        // With no stage passed, the tile skips the choice of modes and goes straight to the first
        // easy stage.
        Assert.Equal((GameName.FLOW, GameMode.EASY, 1), (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num));
        Assert.Null(App.Root.GetChild("HubMenu"));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Each_way_in_leads_to_its_puzzle()
    {
        // One game serves the whole list without a restart, so each call has to replace the choice
        // that the one before it left in GameSltInfo.
        using var game = TestGame.InLobby();
        var hub = MyMainAll.Instance;
        Assert.All<(Action Play, GameName Game)>(
        [
            (hub.PLAY_ONE_LINE, GameName.ONE_LINE), (hub.PLAY_ONE_LINE_CURVE, GameName.ONE_LINE_CURVE),
            (hub.PLAY_COLOR_FILL, GameName.COLOR_FILL), (hub.PLAY_FILL_ONE_LINE, GameName.FILL_ONE_LINE),
            (hub.PLAY_FLOW, GameName.FLOW), (hub.PLAY_SUDOKUK, GameName.SUDOKU), (hub.PLAY_BLOCK, GameName.BLOCK),
            (hub.PLAY_TANGRAM, GameName.TANGRAM), (hub.PLAY_FOLDING_BLOCKS, GameName.FOLDING_BLOCKS),
            (hub.PLAY_MAZE_DASH, GameName.MAZE_DASH), (hub.PLAY_ESCAPE, GameName.ESCAPE), (hub.PLAY_MOONIE, GameName.MOONIE),
            (hub.PLAY_WEAVE_LINE, GameName.WEAVE_LINE), (hub.PLAY_PLUMBER, GameName.PLUMBER),
            (hub.PLAY_ANIMALTANG, GameName.TANGRAM_SHAPES),
        ], way =>
        {
            way.Play();
            Assert.Equal(way.Game, GameSltInfo.name);
        });
    }

    [Fact]
    public void A_puzzle_whose_first_stage_is_passed_opens_its_modes()
    {
        using var game = TestGame.InLobby();
        // One passed stage is all that differs from a new player, and it turns the same press from
        // a direct start into the choice of modes.
        StageModel.inst.UpdateRecord(GameName.FLOW, 1, 1, 0);
        HeadlessHost.Click("HubMenu.FLOW");
        HeadlessHost.Run(0.3f);
        Assert.True(WindowManager.Opened(WindowId.LB_GAME_MODE));
        Assert.False(WindowManager.Opened(WindowId.LOBBY));
        Assert.Null(App.Root.GetChild("HubMenu"));
    }

    /// <summary>Where a break is due only the plain way on may have it. At home waits the day's gift.</summary>
    [Theory]
    [InlineData("btnNext", 2, 0)]
    [InlineData("btnVideo", 2, 100)]
    [InlineData("btnHome", 1, 0)]
    public void From_a_solved_stage_there_are_three_ways_on(string button, int stage, int coins)
    {
        using var game = TestGame.InLobby();
        HeadlessHost.Click("HubMenu.FLOW");
        HeadlessHost.Run(1);
        // Ends the stage without solving it; the two seconds after it give the finish panel time
        // to appear before its buttons are pressed.
        GamePlayMonitor.CompleteGame();

        HeadlessHost.Run(2);
        (AdsAll.Instance.firstDelayBetweenInterstitial, AdsAll.Instance.interstitialFrequency) = (0, 1);
        HeadlessHost.Click("FinishPanel." + button);
        // The break settings above make an interstitial due at once, yet only btnNext may bring
        // it. The video and the way home must stay free of it.
        Assert.Equal(button == "btnNext", App.Root.Windows.Any(window => window.ContentPane is UI.Hub.UIHouseInterstitial));
        Assert.Equal(button == "btnHome", WindowManager.Opened(WindowId.LB_SEVENT_REWARD));
        // Nothing here presses the break away, so this time has to be long enough for the next
        // stage to be in place without help.
        HeadlessHost.Run(16);
        Assert.Equal((stage, coins), (GameSltInfo.num, CharModel.inst.gold));
        // No purse is in sight, but coins are heard.
        Assert.Equal(coins > 0, game.Sounds.Contains("Sound/Hub/coins"));
        // The stage number also tells the ways apart: only the way home leaves it at 1, while both
        // others go on to 2 and so must show the puzzle again.
        Assert.Equal(stage == 1, App.Root.GetChild("HubMenu") != null);
        Assert.Equal(stage == 2, WindowManager.Opened(WindowId.FLOW_RECT));
        Assert.Null(App.Root.GetChild("FinishPanel"));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Whoever_has_nothing_to_go_on_with_begins_with_the_first_game()
    {
        using var game = TestGame.InLobby();
        HeadlessHost.Press(Key.Tab);
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(1);
        // The play window shows that a stage is really running. The name alone would also fit a
        // choice that stopped at a list.
        Assert.Equal((LobbyModel.inst.arrGameShowOrder[0], true), (GameSltInfo.name, GamePlayMonitor.PlayWindow != null));
    }

    /// <summary>The tag of the game that was played last plays the stage that it names; the tile leads to the modes.</summary>
    [Theory]
    [InlineData("lead")]
    [InlineData("Enter")]
    [InlineData("tile")]
    public void The_tag_plays_its_stage_with_its_list_behind_it(string pressed)
    {
        using var game = TestGame.InLobby(store =>
        {
            // The record has to be in the store before the game starts, because the tile is
            // checked as it first appears. Two passed easy stages make the tag name the third.
            store.Set(PrefsDef.IS_PASS_STAGE_INIT, 1);
            store.Set("PassFLOW_EASY", 2);
            store.Set(PrefsDef.LAST_PLAY_GAME, (int)GameName.FLOW);
            store.Set(PrefsDef.LAST_REWARD_TIME, 124);
        });
        var tile = (UI.Hub.UIPuzzleTile)App.Root.Find("HubMenu.FLOW")!;
        Assert.Equal((true, "3"), (tile.lead.Visible, tile.lead.stage.Text));
        // Gives the tile a passed stage, so that it leads to the modes. The tag must still play
        // stage 3, not be drawn back by this record of stage 1.
        StageModel.inst.UpdateRecord(GameName.FLOW, 1, 1, 0);
        // Enter is pressed without moving to a tile first, and has to do the same as the tag.
        if (pressed == "Enter")
            HeadlessHost.Press(Key.Enter);
        else
            HeadlessHost.Click(pressed == "lead" ? tile.lead : tile);
        HeadlessHost.Run(1);
        Assert.Equal(pressed != "tile", GamePlayMonitor.PlayWindow != null);
        Assert.Equal(pressed == "tile", WindowManager.Opened(WindowId.LB_GAME_MODE));
        if (pressed == "tile")
            return;
        Assert.Equal((GameName.FLOW, 3), (GameSltInfo.name, GameSltInfo.num));
        // The stage list was not opened on the way in, yet leaving the puzzle must lead to it.
        HeadlessHost.Press(Key.Escape);
        Assert.True(WindowManager.Opened(WindowId.LB_GAME_STAGE));
    }

    [Fact]
    public void The_shop_changes_the_theme_and_leads_back()
    {
        using var game = Hub.Start();
        HeadlessHost.Click("HubMenu.frmCoin.btnAddCoin");
        // Checked before any time passes, since the ground must not darken even for the first
        // moment.
        Assert.False(App.Root.ModalGround.Visible, "The shop comes out of the dark.");
        HeadlessHost.Run(0.3f);

        // Themes are picked by the number of their enum value, so the list must keep the order of
        // GameTheme.
        var themes = ((UI.Hub.UIShopPanel)App.Root.GetChild("ShopPanel")!).frmGameTheme.lstTheme;
        HeadlessHost.Click(themes.GetChildAt((int)GameTheme.NIGHT));
        // No time passes after the press: the player's choice and the colours on the stage must
        // change together.
        Assert.Equal((GameTheme.NIGHT, "NIGHT"), (CharModel.inst.gameTheme, App.Stage.Palette.Name));
        Assert.Equal("used", ((UI.Common.UIGameThemePurchaseRender)themes.GetChildAt((int)GameTheme.NIGHT)).btnUse.ctrlUse.SelectedPage);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.3f);
        Assert.Null(App.Root.GetChild("ShopPanel"));
        Assert.NotNull(App.Root.GetChild("HubMenu"));
        Assert.Empty(game.Complaints);
    }
}
