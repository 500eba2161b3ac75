using Parlour.Solitaire;
using Parlour.UI.Solitaire;

namespace Parlour.Tests;

public class SolitaireTests
{
    /// All cards are up but the king of clubs, which lies in the first column.
    static readonly string LastMove = string.Join('*', "13", string.Join('-', Enumerable.Range(0, 52).Select(card => $"{card}_1_1")),
        "51-------" + string.Join('-', Enumerable.Range(0, 4).Select(suit =>
            string.Join('_', Enumerable.Range(0, suit == 3 ? 12 : 13).Select(rank => 4 * rank + suit)))),
        "", "0_0_0_0_0_0_0", "124", "80", "", "");

    static SoluteSceneManager Scene => App.Scenes.Objects.OfType<SoluteSceneManager>().Single();
    static UIGame View => Scene.ui;
    static Compute Deal => Scene.PlayGame.Deal;
    static string Stored => App.Store.Text(SoluteProgress.DATA_GAME);

    static TestGame Open(string deal = "")
    {
        var levels = string.Concat(Enumerable.Range(0, 50)
            .Select(i => $"{(i % 10 == 0 ? "*" : "")}+{(i < 14 ? 1 : 0)}-0-{(i < 13 ? 5 : 0)}"));
        var game = TestGame.InLobby(store =>
        {
            store.Set(SoluteProgress.DATA_GAME, deal);
            store.Set(SoluteProgress.USER_DATA, levels);
        });
        Enter();
        return game;
    }

    static void Enter()
    {
        MyMainAll.Instance.Play(SoluteGame.Game);
        HeadlessHost.Run(1.2f);
    }

    static void Click(Element element, float wait = 0.6f)
    {
        HeadlessHost.Click(element);
        HeadlessHost.Run(wait);
    }

    static UICard Card(int value) => View.play.table.Children.OfType<UICard>().Single(card => card.Value == value);

    static SKPoint Middle(Element element) => element.LocalToGlobal(new SKPoint(element.Width / 2, 20));

    /// <summary>Wins the stored level from its map.</summary>
    static void Win(bool drags)
    {
        Click(View.home.btnArcade);
        Click(View.map.box1.level3);
        if (drags)
            HeadlessHost.Drag(Middle(Card(51)), Middle(Card(51)) + new SKPoint(40, -60), Middle(Card(47)));
        else
            HeadlessHost.Click(Card(51));
        HeadlessHost.Run(1.5f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_won_level_counts_once_and_leads_to_the_next(bool drags)
    {
        using var game = Open(LastMove);
        Win(drags);
        Assert.Equal(("Level 14 won!", "2:05", ""), (View.win.Level.Text, View.win.YourScore.Text, Stored));
        Assert.Contains("+1-2-8750+1-0-0", App.Store.Text(SoluteProgress.USER_DATA));

        // Escape is as good as the button. The cards dance, and then the next deal comes.
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(12);
        Assert.Equal("Level 15", View.play.LevelText.Text);
        Assert.StartsWith("14*", Stored);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Who_wants_to_do_better_has_not_won_yet()
    {
        using var game = Open(LastMove);
        Win(false);
        Assert.Contains("+1-2-8750+1-0-0", App.Store.Text(SoluteProgress.USER_DATA));
        Click(View.win.btnRetry);
        Click(View.play.btnNewGame);
        Assert.Equal("Level 14", View.play.LevelText.Text);
        Assert.Contains("+1-0-0+0-0-0", App.Store.Text(SoluteProgress.USER_DATA));
    }

    [Fact]
    public void A_deal_that_is_left_while_it_is_dealt_goes_on()
    {
        using var game = Open();
        Click(View.home.btnClassic, 1);
        Click(View.play.table.stock, 0.1f);
        Click(View.play.table.stock, 0.1f);
        var cards = Deal.Collums.SelectMany(slot => slot).ToArray();
        MainAll.BackMM();
        HeadlessHost.Run(0.5f);

        Enter();
        Click(View.home.btnClassic);
        Assert.Equal(cards, Deal.Collums.SelectMany(slot => slot));
        Assert.Equal(("2", 2), (View.play.MoveText.Text, Deal.Draws.ListCardDrawed.Count));
        Click(View.play.btnUndo);
        Assert.Equal(("3", 1), (View.play.MoveText.Text, Deal.Draws.ListCardDrawed.Count));
        Assert.Empty(game.Complaints);
    }
}
