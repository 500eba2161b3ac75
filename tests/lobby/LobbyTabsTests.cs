/*
 * Drives the tab bar of the lobby, the hub and the lists, and checks where each tab leads, what
 * stays still on the way and which marks it shows. The first test opens the mode list over bare
 * lobby data from LobbyWorld and fires the buttons directly; the others start a whole lobby with
 * TestGame.InLobby and press through HeadlessHost, by name, by component or by point. Windows and
 * App are reached statically, so each test holds its game in a using variable until its last
 * check. HeadlessHost.Run moves time on, and several checks depend on being made before it.
 */
using Parlour.UI.Lobby;

namespace Parlour.Tests.Lobby;

public class LobbyTabsTests
{
    [Fact]
    public void Tabs_change_between_the_screens_over_the_lobby()
    {
        using var world = LobbyWorld.Start();
        // Plain windows stand in for the two screens, since only the opening and closing is of
        // interest here. The registry is static, so a screen that is already known is left as it
        // is.
        foreach (var screen in new[] { WindowId.BRAIN, WindowId.MISSION })
            if (!WindowManager.IsRegistered(screen))
                WindowManager.Add(screen, "Lobby", typeof(WindowExtend), () => new Component());
        LobbyUtils.OpenGameMode(GameName.FLOW, GameMode.DEF);
        var tabs = LobbyWorld.Pane<UIGameModeFrame>(WindowId.LB_GAME_MODE).frmLobbyState;
        Assert.Equal("on", tabs.btnMain.ctrlSelect.SelectedPage);

        tabs.btnBrain.FireClick();
        Assert.True(WindowManager.Opened(WindowId.BRAIN));
        tabs.btnMission.FireClick();
        Assert.True(WindowManager.Opened(WindowId.MISSION));
        // A tab replaces the screen that another tab opened and doesn't pile a second one on top.
        Assert.False(WindowManager.Opened(WindowId.BRAIN));

        // The bar of the screen itself: its own tab does nothing, the main tab leads back to what lies below.
        tabs.ctrlLobbyState.SelectedPage = "mission";
        tabs.btnMission.FireClick();
        Assert.True(WindowManager.Opened(WindowId.MISSION));
        tabs.btnMain.FireClick();
        Assert.False(WindowManager.Opened(WindowId.MISSION));
        Assert.True(WindowManager.Opened(WindowId.LB_GAME_MODE));
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void Tabs_and_purse_stand_still_while_the_rest_of_a_screen_arrives()
    {
        // Day 124 of the year, 4 May, is stored as the last reward's day; the clock of the tests
        // begins on that date.
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.LAST_REWARD_TIME, new DateTime(2026, 5, 4).DayOfYear));
        // Left, top, right and bottom: the purse is 240 by 76 units, the tab 70 by 96, and the
        // middle takes the full width of 640 between the two.
        var (purse, shopTab, middle) = (new SKRectI(400, 16, 640, 92), new SKRectI(410, 1040, 480, 1136), new SKRectI(0, 200, 640, 900));
        using var before = HeadlessHost.Picture();
        foreach (var tab in new[] { "btnMission", "btnBrain", "btnSetting", "btnMain" })
        {
            HeadlessHost.Click(tab);
            // Taken straight after the press, before any more time is run, so it catches the new
            // screen at its very beginning.
            using var first = HeadlessHost.Picture();
            HeadlessHost.Run(1);
            using var last = HeadlessHost.Picture();
            // The one picture from before the loop serves for all four screens, so purse and tab
            // must look the same on each of them as they did in the lobby.
            Assert.Equal((0, 0), (Difference(before, first, purse), Difference(before, first, shopTab)));
            // The middle has to change within the second that follows. Otherwise the screen would
            // have been complete in the first picture, and the check above would say nothing about
            // its arrival.
            Assert.NotEqual(0, Difference(first, last, middle));
        }

        static int Difference(SKImage a, SKImage b, SKRectI place)
        {
            using var one = a.Subset(place);
            using var two = b.Subset(place);
            return Engine.Toolkit.Difference(one, two);
        }
    }

    /// <summary>There a mouse comes to rest that is thrown down in a maximised window.</summary>
    [Fact]
    public void The_lowest_pixels_belong_to_the_tabs_above_them()
    {
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.LAST_REWARD_TIME, new DateTime(2026, 5, 4).DayOfYear));
        var hub = (UI.Hub.UIHubMenu)App.Root.Find("HubMenu")!;
        // Six tiles in two rows of three, told apart by their Y.
        Assert.Equal([3, 3], hub.Children.OfType<UI.Hub.UIBoardTile>().GroupBy(tile => tile.Y).Select(row => row.Count()));
        var tabs = hub.tabs;
        foreach (var (tab, screen) in new (Button, WindowId)[]
            { (tabs.btnBrain, WindowId.BRAIN), (tabs.btnSetting, WindowId.SETTING), (tabs.btnMain, WindowId.LOBBY) })
        {
            // Only X comes from the tab, at half its width. Y is half a unit above the lower edge
            // of the design, so the press counts only if the tab's area reaches down to there. The
            // positions are those of the hub's own bar, even while another screen lies on top.
            HeadlessHost.Click(new SKPoint(tab.LocalToGlobal(new SKPoint(tab.Width / 2, 0)).X, Root.DesignHeight - 0.5f));
            Assert.Equal(screen, ((WindowExtend)App.Root.TopWindow!).windowId);
            HeadlessHost.Run(0.4f);
        }
    }

    [Theory]
    [InlineData(WindowId.LB_GAME_MODE)]
    [InlineData(WindowId.LB_GAME_STAGE)]
    public void The_lit_main_tab_leads_home_from_the_lists_and_stays_there(WindowId list)
    {
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.LAST_REWARD_TIME, new DateTime(2026, 5, 4).DayOfYear));
        LobbyUtils.OpenGameMode(GameName.FLOW, GameMode.DEF);
        // Without the lobby below, the way home has to open it anew and can't just uncover it.
        WindowManager.Close(WindowId.LOBBY);
        if (list == WindowId.LB_GAME_STAGE)
            HeadlessHost.Click(LobbyWorld.Pane<UIGameModeFrame>(WindowId.LB_GAME_MODE).lstGameMode.GetChildAt(0));
        HeadlessHost.Run(0.4f);

        // From a screen over the list it leads to the list first.
        HeadlessHost.Click("btnMission");
        HeadlessHost.Run(0.4f);
        HeadlessHost.Click("btnMain");
        // The first press only takes away the mission screen; the list that was below is on top
        // again.
        Assert.Equal(list, ((WindowExtend)App.Root.TopWindow!).windowId);
        HeadlessHost.Run(0.4f);
        // The first round leads from the list to the lobby. The second presses the main tab of the
        // lobby itself, which must neither add a window nor set the hub moving again.
        for (var i = 0; i < 2; i++)
        {
            HeadlessHost.Click("btnMain");
            Assert.Equal([WindowId.LOBBY], App.Root.Windows.Select(window => ((WindowExtend)window).windowId));
            // Its tiles arrive one by one, and not once more all together.
            Assert.Null(App.Root.GetChild("HubMenu")!.Motion);
            HeadlessHost.Run(0.4f);
        }
        Assert.Empty(game.Complaints);
    }

    /// <summary>A stage that can't be opened leaves the player on its list, with the lobby below it.</summary>
    [Fact]
    public void The_lit_main_tab_leads_home_from_a_list_over_the_lobby()
    {
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.LAST_REWARD_TIME, new DateTime(2026, 5, 4).DayOfYear));
        // Stage 999 can't be opened. After Escape the stage list has to be the top window, and
        // here the lobby was never closed, unlike in the test above.
        LobbyUtils.JoinGame(999, GameMode.EASY, GameName.FLOW);
        HeadlessHost.Run(0.5f);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        Assert.True(WindowManager.Get(WindowId.LB_GAME_STAGE)!.isTopWindow);
        HeadlessHost.Click("btnMain");
        // Exactly one window: the list is gone, and the lobby below was used again instead of a
        // second one being opened.
        Assert.Equal([WindowId.LOBBY], App.Root.Windows.Select(window => ((WindowExtend)window).windowId));
    }

    [Fact]
    public void Whoever_has_been_to_the_brain_screen_sees_its_dot_nowhere_any_more()
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set("IsPassStageInit", 1);
            store.Set("PassFLOW_EASY", 25);
            store.Set(PrefsDef.LAST_REWARD_TIME, new DateTime(2026, 5, 4).DayOfYear);
        });
        // This is the bar of the hub, kept in a variable because the brain screen is later entered
        // from the bar of the settings. The dot must vanish on a bar that wasn't the one pressed.
        var hub = ((UI.Hub.UIHubMenu)App.Root.Find("HubMenu")!).tabs;
        Assert.True(hub.btnBrain.imgTip.Visible);
        HeadlessHost.Click(hub.btnSetting);
        HeadlessHost.Run(1);
        HeadlessHost.Click("btnBrain");
        HeadlessHost.Run(1);
        Assert.True(WindowManager.Opened(WindowId.BRAIN));
        HeadlessHost.Click("btnMain");
        Assert.False(hub.btnBrain.imgTip.Visible);
    }
}
