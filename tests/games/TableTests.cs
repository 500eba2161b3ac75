namespace Parlour.Tests;

public class TableTests
{
    /// <summary>The grain repeats several times across a wide window, and ends each time as it begins.</summary>
    [Fact]
    public void The_grain_of_a_table_shows_no_seam()
    {
        using var game = new TestGame();
        var pane = new Component { Palette = Tables.Get(Tables.Leather) };
        pane.AddChild(new Graph { Surface = Surface.Table });
        App.Root.AddChild(pane);
        using var screen = new Screen();
        screen.Resize(new(1800, 568));
        screen.Draw();
        using var picture = SKBitmap.FromImage(screen.Copy());

        // How much each column differs from the next, away from what is sewn round the edge.
        const int edge = 40;
        var steps = Enumerable.Range(edge, picture.Width - 2 * edge).Select(x => Enumerable.Range(edge, picture.Height - 2 * edge)
            .Average(y => Math.Abs(picture.GetPixel(x, y).Red - picture.GetPixel(x + 1, y).Red))).ToList();
        var usual = steps.Average();
        Assert.True(usual > 0.3);
        Assert.InRange(steps.Max(), usual, usual * 1.5);
    }

    /// <summary>Each page is seen from its first frame on: a table without anything on it would be a flash.</summary>
    /// <param name="buttons">What is pressed one after another, from the hub on.</param>
    [Theory]
    [InlineData("ludo", "btnComputer", "btnNext", "btnBack")]
    [InlineData("FOLDING_BLOCKS", "btnHome")]
    [InlineData("domino")]
    [InlineData("dice", "game0")]
    [InlineData("2048", "PlayButton", "btnMenu")]
    [InlineData("chess", "daily")]
    public void Between_two_pages_the_table_never_lies_bare(params string[] buttons)
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set("2048.json_save", "{\"s\":0}");
            store.Set("dice.json_save", "{}");
        });
        foreach (var name in buttons)
        {
            var button = Find(App.Root, name)!;
            var middle = button.LocalToGlobal(new SKPoint(button.Width / 2, button.Height / 2));
            App.Input.PostPress(middle);
            App.Input.PostRelease(middle);
            for (var frame = 0; frame < 10; frame++)
            {
                HeadlessHost.Run(Time.Step);
                using var picture = SKBitmap.FromImage(HeadlessHost.Picture());
                Assert.True(CountEdges(picture) > 3500, $"nothing is seen in frame {frame} after {name}");
            }
            HeadlessHost.Run(1);
        }

        static Button? Find(Component at, string name) => at.Children.OfType<Component>().Where(part => part.IsShown)
            .Select(part => part is Button button && part.Name == name ? button : Find(part, name)).FirstOrDefault(found => found != null);
    }

    /// <summary>Each row is a way through a game's screens: a button, and what its press shows or puts away.</summary>
    [Theory]
    [InlineData("2048", "btnTuto TutoBody", "btnClose TutoBody", "btnSettings SettingsContainer", "btnPrivacy PrivacyBody",
        "btnClose PrivacyBody", "btnHowToPlay TutoBody", "btnClose TutoBody", "btnContinue SettingsContainer", "PlayButton board",
        "btnMenu board", "PlayButton board", "btnHome HubMenu")]
    [InlineData("2048", "btnHome HubMenu")]
    [InlineData("dice", "btnStat stat", "btnClose stat", "btnSettings settings", "btnClose settings", "btnRules rules", "btnLeft page1",
        "btnRight page1", "btnClose rules", "game0 btnRoll", "btnOptions options", "btnClose options", "btnOptions options", "btnStat stat",
        "btnClose stat", "btnOptions options", "btnRules rules", "btnClose rules", "btnOptions options", "btnNew options",
        "btnHome btnRoll", "btnBack HubMenu")]
    [InlineData("solitaire", "btnSettings settings", "grounds chooser", "btnBack chooser", "btnBack settings", "btnPlay play",
        "btnBack map", "btnBack map", "btnBack HubMenu")]
    public void Every_button_leads_where_it_says(string table, params string[] way)
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set("2048.json_save", "{\"s\":0}");
            store.Set("dice.json_save", "{}");
        });
        HeadlessHost.Click("HubMenu." + table);
        HeadlessHost.Run(1);
        foreach (var step in way.Select(step => step.Split(' ')))
        {
            var wasSeen = IsSeen(step[1]);
            HeadlessHost.Click(step[0]);
            HeadlessHost.Run(1);
            Assert.True(IsSeen(step[1]) != wasSeen, $"{step[0]} does nothing to {step[1]}");
        }
        Assert.Empty(game.Complaints);

        static bool IsSeen(string name) => HeadlessHost.Tree().Split(' ', '\n').Contains(name);
    }

    /// <summary>How many places in the middle of the screen differ clearly from what lies beside them.</summary>
    static int CountEdges(SKBitmap picture) => Enumerable.Range(150, 800).Sum(y =>
        Enumerable.Range(20, 600).Count(x => Math.Abs(picture.GetPixel(x, y).Green - picture.GetPixel(x + 2, y).Green) > 8));
}
