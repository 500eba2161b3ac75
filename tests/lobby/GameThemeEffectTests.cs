/*
 * Checks what the Christmas theme adds to the screen: flakes that fall in the lobby, and pictures
 * of lamps and snow on menus and frames. The tests set CharModel.inst.gameTheme while views are
 * already open and expect them to follow. Where looks matter, they compare rendered pictures or
 * the areas that a Screen redraws.
 */
using Parlour.UI.Common;
using Parlour.UI.Hub;
using Parlour.UI.Lobby;
using Parlour.UI.Mission;
using Parlour.UI.Sudoku;

namespace Parlour.Tests.Lobby;

public class GameThemeEffectTests
{
    [Fact]
    public void Snow_belongs_to_its_theme_and_to_the_lobby()
    {
        using var world = LobbyWorld.Start();
        App.Scenes.Add(new GameThemeEffectManager());
        LobbyUtils.OpenLobby();
        HeadlessHost.Run(0.1f);
        Assert.Null(Snow());

        CharModel.inst.gameTheme = GameTheme.CHRISTMAS;
        var snow = Snow()!;
        // Hiding turns the effect invisible but keeps it in the lobby. Showing must bring back the
        // same object, not add a second one.
        Message.Send(MsgType.HIDE_GAME_THEME_EFFECT);
        Assert.False(snow.Visible);
        Message.Send(MsgType.SHOW_GAME_THEME_EFFECT);
        Assert.True(snow.Visible);
        Assert.Same(snow, Snow());

        WindowManager.Close(WindowId.LOBBY);
        // A lobby opened anew gets its snow from the theme still set, with no message to ask for
        // it.
        LobbyUtils.OpenLobby();
        Assert.NotNull(Snow());
        CharModel.inst.gameTheme = GameTheme.NIGHT;
        Assert.Null(Snow());
        Assert.Empty(world.Complaints);
    }

    [Theory]
    [InlineData(640, 1136)]
    [InlineData(1920, 1080)]
    public void Flakes_fall_all_over_the_window_and_redraw_only_small_places(int width, int height)
    {
        using var world = LobbyWorld.Start();
        var snow = UISnowEffect.CreateInstance();
        new Window { ContentPane = snow }.Show();
        using var screen = new Screen();
        screen.Resize(new(width, height));
        screen.Draw();
        HeadlessHost.Run(1);
        // This draw and the one before the wait take up the first full picture, so the loop below
        // measures just what changes from frame to frame.
        screen.Draw();
        var window = App.Stage.Screen;
        var flakes = snow.Children.Where(flake => flake.IsShown).ToList();
        // Sorts the flakes into fourths of the window's width. In a window from 0 to 640, a flake
        // at 350 gives 350 / 640 * 4 = 2.19 and falls into quarter 2.
        for (var quarter = 0; quarter < 4; quarter++)
            Assert.Contains(flakes, flake => (int)((flake.X - window.Left) / window.Width * 4) == quarter);
        for (var frame = 0; frame < 60; frame++)
        {
            App.Current.Step();
            // At least 1 proves that something moves in each frame. The upper limit is a hundredth
            // of the screen, 7270 pixels for 640 x 1136.
            Assert.InRange(screen.Draw().Sum(rect => rect.Width * rect.Height), 1, width * height / 100);
        }
    }

    [Fact]
    public void Lights_and_snow_touch_nothing_that_stands_beside_them()
    {
        using var game = TestGame.InLobby();
        CharModel.inst.gameTheme = GameTheme.CHRISTMAS;
        HeadlessHost.Run(1);
        var hub = (UIHubMenu)App.Root.GetChild("HubMenu")!;
        AssertClear(hub, "pictures/lamps", hub.frmCoin.btnAddCoin);

        HeadlessHost.Click("btnMission");
        HeadlessHost.Run(1);
        var missions = (UIMissionFrame)WindowManager.Get(WindowId.MISSION)!.ContentPane!;
        AssertClear(missions.frmLobbyState, "pictures/snow#bar", missions.btnAchievement);

        HeadlessHost.Click("btnPurchase");
        HeadlessHost.Run(1);
        var shop = (UIShopPanel)App.Root.GetChild("ShopPanel")!;
        Assert.Equal("shown", shop.ctrlNewGift.SelectedPage);
        AssertClear(shop.tabs, "pictures/snow#bar", shop.GetChildAt(shop.GetChildIndex(shop.frmGameTheme) - 1));

        // Takes the picture around a neighbour with the decoration and again without it; any
        // difference means that the two overlap. The decoration stays hidden afterwards, and
        // Single demands exactly one with that address.
        static void AssertClear(Component around, string address, Element beside)
        {
            const int lip = 7;
            var place = SKRectI.Round(beside.LocalToGlobal(beside.Area));
            // Extends the compared area 7 below the element, so that its lower rim is covered as
            // well.
            place.Bottom += lip;
            using var with = HeadlessHost.Picture().Subset(place);
            around.Children.OfType<Picture>().Single(picture => picture.Address == address).Visible = false;
            using var without = HeadlessHost.Picture().Subset(place);
            Assert.Equal(0, Engine.Toolkit.Difference(with, without));
        }
    }

    [Fact]
    public void At_Christmas_snow_lies_on_every_frame_that_opens_in_a_puzzle()
    {
        using var game = TestGame.InLobby();
        UITool.LoadUIPackage("Sudoku", () => { });
        Component[] frames = [UIWindowBase.CreateInstance(), UIMenuBgFrame.CreateInstance(), UIFinishContentFrame.CreateInstance(),
            UISudokuTipWindow.CreateInstance(), UISudokuStopWindow.CreateInstance()];
        Array.ForEach(frames, frame => App.Root.AddChild(frame));
        // The frames exist before the theme is set and see both themes in turn, so snow has to
        // appear and vanish on a frame that is already there.
        foreach (var theme in new[] { GameTheme.CHRISTMAS, GameTheme.NIGHT })
        {
            CharModel.inst.gameTheme = theme;
            Assert.All(frames, frame => Assert.Equal(theme == GameTheme.CHRISTMAS,
                frame.Children.OfType<Picture>().Single(picture => picture.Address == "pictures/snow#bar").IsShown));
        }
    }

    /// <summary>
    /// SingleOrDefault throws if there are two, so each call also checks that the snow isn't
    /// doubled. The lobby has to be open.
    /// </summary>
    static UISnowEffect? Snow() => WindowManager.Get(WindowId.LOBBY)!.ContentPane!.Children.OfType<UISnowEffect>().SingleOrDefault();
}
