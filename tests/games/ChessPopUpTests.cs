using Parlour.Chess;
using Parlour.UI.Chess;

namespace Parlour.Tests;

public class ChessPopUpTests
{
    static TestGame InMenu()
    {
        var game = TestGame.InLobby();
        MyMainAll.Instance.PlayChess();
        HeadlessHost.Run(0.5f);
        return game;
    }

    static IEnumerable<PopUp> Open => App.Scenes.Objects.OfType<PopUp>().Where(popup => !popup.IsDestroyed);

    [Fact]
    public void The_back_key_closes_only_the_topmost_and_each_ends_once()
    {
        using var game = InMenu();
        var closed = new List<PopUp>();
        var popups = new[] { UIStatsPopup.CreateInstance(), (Component)UISoundPopup.CreateInstance() }.Select(PopUp.ShowPopup).ToList();
        popups.ForEach(popup => popup.OnPopupClosedCallback += closed.Add);
        HeadlessHost.Run(0.5f);
        HeadlessHost.Press(Key.Escape);
        popups[1].ClosePopup();
        HeadlessHost.Run(0.5f);
        Assert.Equal([popups[1]], closed);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        Assert.Equal((2, 0, ChessScenes.Menu), (closed.Count, Open.Count(), App.Scenes.Active));
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        Assert.Equal(SceneDef.LOBBY, App.Scenes.Active);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_press_beside_the_panel_closes_it()
    {
        using var game = InMenu();
        PopUp.ShowPopup(UIStatsPopup.CreateInstance());
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(new SKPoint(320, 500));
        Assert.False(Open.Single().IsClosing);
        HeadlessHost.Click(new SKPoint(320, 40));
        HeadlessHost.Run(0.5f);
        Assert.Empty(Open);
        Assert.Contains("Sound/Chess/panel_out", game.Sounds);
    }

    [Fact]
    public void Over_one_that_stands_alone_no_other_ever_shows()
    {
        using var game = InMenu();
        var alone = PopUp.ShowPopup(UIStatsPopup.CreateInstance());
        alone.allowOtherPopupsOnTop = false;
        HeadlessHost.Run(0.5f);
        var answered = false;
        UIAlert.ShowAlert("Hello", "there", completion: _ => answered = true);
        HeadlessHost.Run(0.5f);
        Assert.Equal([alone], Open);
        Assert.False(answered);
    }

    [Fact]
    public void An_alert_hears_its_answer_or_closes_by_itself()
    {
        using var game = InMenu();
        var answers = new List<PopUp.PressedButtonID>();
        var alert = UIAlert.ShowAlertWithYesNoButtons("Sure?", "Really", completion: answers.Add);
        HeadlessHost.Run(0.5f);
        Assert.False(alert.btnClose.IsShown);
        HeadlessHost.Click(alert.ButtonYes);
        HeadlessHost.Run(0.5f);
        UIAlert.ShowAlert("News", "Gone soon", autoCloseAfter: 2, completion: answers.Add);
        HeadlessHost.Run(1.9f);
        Assert.Single(Open);
        HeadlessHost.Run(0.5f);
        Assert.Equal([PopUp.PressedButtonID.Yes, PopUp.PressedButtonID.Undefined], answers);
    }

    [Fact]
    public void A_waiting_circle_keeps_touches_away_until_it_goes()
    {
        using var game = InMenu();
        UIWaitingCircle.Hide();
        UIWaitingCircle.Show();
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(new SKPoint(549, 1060));
        Assert.Empty(Open);
        UIWaitingCircle.Hide();
        HeadlessHost.Click(new SKPoint(549, 1060));
        Assert.Single(Open);
        HeadlessHost.Run(0.5f);
        Assert.DoesNotContain(GDManager.Instance.RootCanvas!.Children, child => child is UIWaitingCircle);
    }

    [Fact]
    public void Volumes_are_the_games_own_and_turning_up_is_heard()
    {
        using var game = TestGame.InLobby(store => store.Set("mute", 1));
        MyMainAll.Instance.PlayChess();
        HeadlessHost.Run(0.5f);
        Assert.DoesNotContain(game.Sounds, sound => sound.StartsWith("Sound/Chess"));
        PopUp.ShowPopup(UISoundPopup.CreateInstance());
        HeadlessHost.Run(0.5f);
        var rows = (UISoundPopup)Open.Single().Content;
        Assert.Equal(("SOUND VOLUME: OFF", "MUSIC VOLUME: OFF"), (rows.sound.label.Text, rows.music.label.Text));

        var track = rows.music.slider;
        HeadlessHost.Click(track.LocalToGlobal(new SKPoint(track.Width / 2, 30)));
        Assert.Equal(("MUSIC VOLUME: 50%", false), (rows.music.label.Text, SoundTool.inst.IsMute()));
        Assert.Contains("Sound/Chess/music_menu", game.Sounds);
        Assert.Equal(0.5f, GDManager.Instance.Data.musicVolume, 0.01f);
        HeadlessHost.Click(rows.music.toggle);
        Assert.Equal("MUSIC VOLUME: OFF", rows.music.label.Text);
    }

    [Fact]
    public void Music_changes_with_the_scene_and_ends_with_the_game()
    {
        using var game = InMenu();
        Assert.Equal(["Sound/Chess/music_menu"], game.Sounds.Where(sound => sound.Contains("music")));
        ChessMenuManager.StartNewGame();
        HeadlessHost.Run(1);
        HeadlessHost.Run(220);
        // Two tracks take turns, and none comes twice.
        var tracks = game.Sounds.Where(sound => sound.Contains("music")).Skip(1).ToList();
        Assert.InRange(tracks.Count, 3, 4);
        Assert.All(tracks.Zip(tracks.Skip(1)), pair => Assert.NotEqual(pair.First, pair.Second));
        MyMainAll.Instance.BackToMenuFromMyGame();
        var count = game.Sounds.Count(sound => sound.Contains("Chess/music"));
        HeadlessHost.Run(120);
        Assert.Equal(count, game.Sounds.Count(sound => sound.Contains("Chess/music")));
    }

    [Fact]
    public void Resets_and_news_are_for_developers()
    {
        using var game = InMenu();
        Assert.False(App.Scenes.Objects.OfType<ChessMenuManager>().Single().ui.btnNews.IsShown);
        Core.IsDeveloperRun = true;
        SceneFader.ChangeSceneWithoutTransition(ChessScenes.Menu);
        HeadlessHost.Run(0.5f);
        Assert.IsType<UIWhatsNew>(Open.Single().Content);
        Assert.Equal(MyDef.appBuildVersion, GDManager.Instance.Data.appBuildVersion);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        SceneFader.ChangeSceneWithoutTransition(ChessScenes.Menu);
        HeadlessHost.Run(0.5f);
        Assert.Empty(Open);
    }
}
