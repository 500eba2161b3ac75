namespace Parlour.Tests;

/// <summary>Somebody who presses anything that can be pressed, at any moment, gets neither into an error nor into a dead end.</summary>
public sealed class RandomPlayTests
{
    readonly List<string> way = [];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Every_way_leads_on_and_home(int seed)
    {
        var random = new Random(seed);
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.GOLD, seed * 300));
        for (var step = 1; step <= 300; step++)
        {
            if (GamePlayMonitor.PlayWindow is { isTopWindow: true } && random.Next(4) == 0)
                Do("solve", () => GamePlayMonitor.CompleteGame());
            else if (random.Next(10) == 0)
                Do("Escape", () => HeadlessHost.Press(Key.Escape));
            else if (Buttons(App.Root).ToArray() is { Length: > 0 } buttons && random.GetItems(buttons, 1)[0] is var button)
                Do(button.ToString(), () => HeadlessHost.Click(button));
            HeadlessHost.Run(random.Next(4) * 0.2f);
            if (step % 30 == 0)
            {
                // The longest that anything takes: a whole turn of the wheel, and a look at the coins.
                HeadlessHost.Run(8);
                Assert.True(Buttons(App.Root).Any(), $"Nothing can be pressed after {Last()}");
            }
            Assert.True(game.Complaints.Count == 0, $"{string.Join('\n', game.Complaints)}\nafter {Last()}");
        }

        // A board game asks before it ends, and a second Escape only takes the question back.
        if (MyMainAll._indexGame != MyMainAll._Playbrain)
            Do("home", MyMainAll.Instance.BackToMenuFromMyGame);
        for (var i = 0; i < 12 && App.Root.TopWindow is not LobbyWindow; i++)
        {
            Do("Escape", () => HeadlessHost.Press(Key.Escape));
            HeadlessHost.Run(1);
        }

        Assert.True(App.Root.TopWindow is LobbyWindow, $"Escape doesn't lead home after {Last()}");
    }

    void Do(string what, Action action)
    {
        way.Add(what);
        action();
    }

    string Last() => string.Join(", ", way.TakeLast(20));

    internal static IEnumerable<Element> Buttons(Component below) => below.Children.Where(child => child.IsShown).SelectMany(child =>
        (child is Button && IsReached(child) ? [child] : Array.Empty<Element>()).Concat(child is Component inner ? Buttons(inner) : []));

    static bool IsReached(Element button)
    {
        var hit = App.Root.Hit(button.LocalToGlobal(new SKPoint(button.Width / 2, button.Height / 2)));
        while (hit != null && hit != button)
            hit = hit.Parent;
        return hit != null;
    }
}
