using Parlour.UI.Lobby;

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
        Message.Send(MsgType.HIDE_GAME_THEME_EFFECT);
        Assert.False(snow.Visible);
        Message.Send(MsgType.SHOW_GAME_THEME_EFFECT);
        Assert.True(snow.Visible);
        Assert.Same(snow, Snow());

        WindowManager.Close(WindowId.LOBBY);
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
        screen.Draw();
        var window = App.Stage.Screen;
        var flakes = snow.Children.Where(flake => flake.IsShown).ToList();
        for (var quarter = 0; quarter < 4; quarter++)
            Assert.Contains(flakes, flake => (int)((flake.X - window.Left) / window.Width * 4) == quarter);
        for (var frame = 0; frame < 60; frame++)
        {
            App.Current.Step();
            Assert.InRange(screen.Draw().Sum(rect => rect.Width * rect.Height), 1, width * height / 100);
        }
    }

    static UISnowEffect? Snow() => WindowManager.Get(WindowId.LOBBY)!.ContentPane!.Children.OfType<UISnowEffect>().SingleOrDefault();
}
