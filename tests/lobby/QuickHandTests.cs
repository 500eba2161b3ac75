/*
 * Checks input that comes faster than the screens can follow: presses queued within one frame,
 * presses on parts that are still growing, and points covered by an open window. The first tests
 * let Press post its events and run the game, then look at which windows are open. The others ask
 * App.Root.Hit directly which element a point would reach.
 */
using Parlour.UI.Lobby;

namespace Parlour.Tests.Lobby;

/// <summary>Two presses, the second before the first has led anywhere.</summary>
public class QuickHandTests
{
    /// <summary>
    /// The link to FLOW comes first and must win: the press on the 2048 tile may not start that
    /// game, and the announcement requested in the store may not open either.
    /// </summary>
    [Fact]
    public void Only_one_of_two_games_comes()
    {
        using var game = TestGame.InLobby(store => store.Set("FLOW", """{"keys":["1_1"],"values":[{"lv":1,"stg":1,"t":0}]}"""));
        App.Store.Set(PrefsDef.NEED_SHOW_GAME_OPEN, "[13]");
        GameLink.Open("game:FLOW");
        Press(App.Root.Find("HubMenu.2048")!);
        Assert.Equal(MyMainAll._Playbrain, MyMainAll._indexGame);
        Assert.True(WindowManager.Opened(WindowId.LB_GAME_MODE));
        Assert.False(WindowManager.Opened(WindowId.GAME_OPEN));
    }

    [Fact]
    public void A_stage_does_not_start_below_an_offer()
    {
        using var world = LobbyWorld.Start();
        FakePuzzle.Add();
        LobbyUtils.OpenGameStage(GameMode.EASY, GameName.ESCAPE);
        var page = (UIStageListRender)LobbyWorld.Pane<UIGameStageFrame>(WindowId.LB_GAME_STAGE).holderStages.lstStage.GetChildAt(0);
        // The stage is pressed first and the unlock button second, both before the next frame. The
        // offer opens and the stage has to give way.
        Press(page.lstStage.GetChildAt(0), page.btnUnlock);
        Assert.True(WindowManager.Opened(WindowId.GAME_UNLOCK));
        Assert.Null(GamePlayMonitor.PlayWindow);
    }

    /// <summary>The last ones in a list wait longest until they have grown.</summary>
    [Fact]
    public void What_is_still_growing_can_be_pressed_up_to_its_edge()
    {
        using var world = LobbyWorld.Start(("PassCOLOR_FILL_EASY", 30));
        LobbyUtils.OpenGameMode(GameName.COLOR_FILL, GameMode.DEF);
        // Two steps are too short for the list to finish growing, which is the state under test; a
        // longer run would make the check pointless.
        HeadlessHost.Run(2 * Time.Step);
        var modes = (UIGameModeFrame)WindowManager.Get(WindowId.LB_GAME_MODE)!.ContentPane!;
        AssertMetAtEdge(modes.lstGameMode.GetChildAt(3));

        LobbyUtils.OpenGameStage(GameMode.EASY, GameName.DEF);
        HeadlessHost.Run(2 * Time.Step);
        var stages = (UIGameStageFrame)WindowManager.Get(WindowId.LB_GAME_STAGE)!.ContentPane!;
        AssertMetAtEdge(((UIStageListRender)stages.holderStages.lstStage.GetChildAt(0)).lstStage.GetChildAt(29));

        // The point lies 2 units inside the left edge at half height. It is converted through the
        // parent because X and Y are the part's place there, so the part's own momentary scale
        // doesn't move the point.
        static void AssertMetAtEdge(Element part) =>
            Assert.Same(part, App.Root.Hit(part.Parent!.LocalToGlobal(new SKPoint(part.X + 2, part.Y + part.Height / 2))));
    }

    /// <summary>
    /// Samples the screen every 40 units and climbs from the element hit through its parents;
    /// meeting the menu anywhere on that way means that the window lets a press through.
    /// </summary>
    [Theory]
    [InlineData(WindowId.PRELOAD)]
    [InlineData(WindowId.SETTING)]
    [InlineData(WindowId.PURCHASE)]
    [InlineData(WindowId.RATE_US, false)]
    public void Nobody_presses_through_a_screen(WindowId id, params object[] values)
    {
        using var game = TestGame.InLobby();
        var menu = App.Root.Find("HubMenu")!;
        WindowManager.Open(id, null, values);
        for (var y = 10; y < Root.DesignHeight; y += 40)
            for (var x = 10; x < Root.DesignWidth; x += 40)
                for (var hit = App.Root.Hit(new(x, y)); hit != null; hit = hit.Parent)
                    Assert.NotSame(menu, hit);
    }

    /// <summary>
    /// Posts every press and release before it runs the game once, so later buttons are pressed
    /// where they stood before the first had any effect.
    /// </summary>
    static void Press(params Element[] buttons)
    {
        foreach (var button in buttons)
        {
            var at = button.LocalToGlobal(new SKPoint(button.Width / 2, button.Height / 2));
            App.Input.PostPress(at);
            App.Input.PostRelease(at);
        }
        HeadlessHost.Run(1);
    }
}
