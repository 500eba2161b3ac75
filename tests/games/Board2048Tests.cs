using Parlour.G2048;

namespace Parlour.Tests;

public class Board2048Tests
{
    const string Easy = "2-2-0-0-0-0-0-0-0-0-0-0-0-0-0-0-500";

    /// No cell that may come has an equal neighbour.
    const string LosesToTheLeft = "2-4-2-4-4-2-4-2-2-4-2-64-0-32-8-128-900";

    static StaticData2048 Data => StaticData2048.inst;
    static MenuManager Menu => App.Scenes.Objects.OfType<MenuManager>().Single();
    static string Score => Menu.ui.board.scoreText.Text;
    static string Page => Menu.ui.screen.SelectedPage;

    /// <summary>The game as the hub opens it, with a saved board of 4 by 4. Its start screen has settled.</summary>
    static TestGame Open(string grid, int losses = 0)
    {
        var game = new TestGame(store =>
        {
            store.Set("2048.json_save", "{\"s\":0}");
            store.Set("2048.json_history", $"{{\"v\":0,\"g\":0,\"b\":{{\"0\":600}},\"l\":{{\"0\":\"{grid}\"}}}}");
            store.Set("losses", losses);
        });
        Enter();
        HeadlessHost.Press(Key.Space);
        HeadlessHost.Run(0.5f);
        return game;
    }

    static void Enter()
    {
        MyMainAll.Instance.Play(Board2048.Game);
        HeadlessHost.Run(0.1f);
    }

    static void Play()
    {
        HeadlessHost.Click(Menu.ui.StartContainer.PlayButton);
        HeadlessHost.Run(1);
    }

    [Fact]
    public void A_game_that_is_left_in_the_middle_of_a_move_goes_on_after_it()
    {
        using var game = Open(Easy);
        Play();
        HeadlessHost.Press(Key.Left);
        App.Current.Pause(true);
        App.Current.Pause(false);
        var stored = App.Store.Text("2048.json_history");
        Assert.Contains("\"4-", stored);
        Assert.Contains("-504\"", stored);
        Assert.Equal("504", Score);

        MainAll.BackMM();
        HeadlessHost.Run(0.2f);
        Assert.Equal(0, ((SilentSpeaker)App.Host.Speaker).Playing - (game.Sounds[^1].Contains("Hub") ? 1 : 0));
        Enter();
        HeadlessHost.Run(1);
        Assert.Equal(("board", "504"), (Page, Score));
        Assert.Equal(stored, App.Store.Text("2048.json_history"));
    }
}
