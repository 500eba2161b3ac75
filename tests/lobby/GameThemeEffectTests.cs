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

    [Fact]
    public void Falling_flakes_redraw_only_small_places()
    {
        using var world = LobbyWorld.Start();
        new Window { ContentPane = UISnowEffect.CreateInstance() }.Show();
        HeadlessHost.Run(1);
        using var screen = new Screen();
        screen.Resize(new(640, 1136));
        screen.Draw();
        for (var frame = 0; frame < 60; frame++)
        {
            App.Current.Step();
            Assert.InRange(screen.Draw().Sum(rect => rect.Width * rect.Height), 1, 5000);
        }
    }

    static UISnowEffect? Snow() => WindowManager.Get(WindowId.LOBBY)!.ContentPane!.Children.OfType<UISnowEffect>().SingleOrDefault();
}
