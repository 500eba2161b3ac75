namespace Parlour.Tests;

/// <summary>Walks by keys through the game's lists, as far as a player could scroll.</summary>
public sealed class ListKeyTests
{
    static readonly Key[] Arrows = [Key.Left, Key.Right, Key.Up, Key.Down];

    static readonly Dictionary<string, Func<Component>> Places = new()
    {
        ["stages"] = () =>
        {
            LobbyModel.inst.SavePassStageNum(GameName.SUDOKU, GameMode.EASY, 45, true);
            for (var stage = 1; stage <= 45; stage++)
                StageModel.inst.UpdateRecord(GameName.SUDOKU, (int)GameMode.EASY + 1, stage, 60);
            LobbyUtils.OpenGameStage(GameMode.EASY, GameName.SUDOKU);
            return List("lstStage");
        },
        ["missions"] = () =>
        {
            foreach (var mission in MissionModel.inst.dicMissionInfo.Values)
                mission.checkCount = 99;
            WindowManager.Open(WindowId.MISSION);
            return List("lstMission");
        },
        ["achievements"] = () =>
        {
            WindowManager.Open(WindowId.LB_ACHIEVEMENT);
            return List("lstAchievement");
        },
        ["mini boards"] = () => Board("mini"),
        ["days"] = () => Board("daily"),
        ["more games"] = () =>
        {
            var games = string.Join(',', Enumerable.Range(1, 20).Select(i => $$"""{"gameName":"{{i}}"}"""));
            Ludo.LudoRemoteSettings.Instance.MoreGamesList = $$"""{"gameList":[{{games}}]}""";
            MyMainAll.Instance.PlayLudo();
            HeadlessHost.Run(3);
            HeadlessHost.Click("moreGamesButton");
            return List("itemParent");
        },
        ["log"] = () =>
        {
            App.Scenes.Add(new Debugger());
            for (var i = 0; i < 60; i++)
                Log.Info($"line {i}");
            HeadlessHost.Click(App.Root.Children.OfType<UI.Debug.UIDebugBtn>().Single());
            return List("lstLog");
        },
    };

    static Component Board(string button)
    {
        MyMainAll.Instance.PlayChess();
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(button);
        return List("scroll");
    }

    static Component List(string name)
    {
        HeadlessHost.Run(1);
        return Below(App.Root).Last(part => part.Name == name && part.ScrollPane != null);
    }

    static IEnumerable<Component> Below(Component part) => part.Children.OfType<Component>().SelectMany(Below).Prepend(part);

    /// <summary>Each in a window of the usual size and in a small one, where whole pixels are coarse.</summary>
    public static MatrixTheoryData<string, int> Walks => new(Places.Keys, [1136, 480]);

    /// <summary>From wherever a player has scrolled to, to each button in the list and around it, and back.</summary>
    [Theory]
    [MemberData(nameof(Walks))]
    public void Arrow_keys_lead_everywhere_from_either_end_of_a_list(string place, int height)
    {
        using var game = TestGame.InLobby();
        using var screen = new Screen();
        screen.Resize(new(640, height));
        screen.Draw();
        var list = Places[place]();
        var buttons = Scan(list);
        var rows = buttons.Keys.Where(spot => spot.Page >= 0).ToList();
        var ends = new[] { (Key.Home, Key.Down), (Key.End, Key.Up) }.Select(keys =>
        {
            HeadlessHost.Press(keys.Item1);
            HeadlessHost.Press(keys.Item2);
            return Reached(list);
        }).ToList();
        Assert.Equal([rows[0], rows[^1]], ends);

        var ways = buttons.ToDictionary(button => button.Key, button => Ways(list, button.Key, button.Value, rows));
        foreach (var end in ends)
        {
            var found = new List<Spot?> { end };
            for (var i = 0; i < found.Count; i++)
                found.AddRange(ways[found[i]!].Except(found).ToArray());
            Assert.Empty(buttons.Keys.Except(found));
        }
        Assert.Empty(game.Complaints);
    }

    /// <summary>May 2026 begins on a Friday, and April ends on a Thursday.</summary>
    [Theory]
    [InlineData("25", "30")]
    [InlineData("1", "5")]
    public void Left_and_right_lead_from_a_short_week_to_the_same_one_of_the_month_beside(string inMay, string inApril)
    {
        using var game = TestGame.InLobby();
        App.Stage.Focus = Places["days"]().Children.First(day => Text(day) == inMay && App.Stage.CanPress(day));
        foreach (var (key, day) in new[] { (Key.Left, inApril), (Key.Right, inMay) })
        {
            HeadlessHost.Press(key);
            Assert.Equal(day, Text(App.Stage.Focus));
        }

        static string Text(Element? day) => ((UI.Chess.UIDailyButton)day!).title.Text;
    }

    /// <summary>There is nothing to press but a cross.</summary>
    [Fact]
    public void Arrow_keys_move_a_ranking()
    {
        using var game = TestGame.InLobby();
        GameSltInfo.name = GameName.FLOW;
        WindowManager.Open(WindowId.BRAIN_RANK);
        HeadlessHost.Run(3);
        var pane = List("frmRenders").ScrollPane!;
        foreach (var (key, end) in new[] { (Key.Up, 0), (Key.Down, pane.MaxY) })
        {
            for (var i = 0; i < 20; i++)
                HeadlessHost.Press(key);
            Assert.Equal((null, end), (App.Stage.Focus, pane.Rest.Y));
        }
    }

    /// <summary>
    /// Nothing in the list can be pressed, but down leads through it before it leads out. Above it there are only ways out. Left and right
    /// lead on.
    /// </summary>
    [Fact]
    public void Arrow_keys_go_through_the_missions_that_are_still_open()
    {
        using var game = TestGame.InLobby();
        WindowManager.Open(WindowId.MISSION);
        var pane = List("lstMission").ScrollPane!;
        // A key that leads elsewhere doesn't move it, whether it comes first, from below, or after others.
        foreach (var (keys, reached) in new (Key[], string)[]
            { ([Key.Up], "btnAchievement"), ([Key.Right, Key.Down], "btnMission"), ([Key.Down, Key.Up, Key.Right], "btnMission") })
        {
            App.Stage.Focus = null;
            Array.ForEach(keys, key => HeadlessHost.Press(key));
            Assert.Equal((reached, 0), (App.Stage.Focus?.Name, pane.Rest.Y));
        }
        foreach (var (key, end, next) in new[] { (Key.Up, 0, null), (Key.Down, pane.MaxY, "btnAchievement") })
        {
            pane.PosY = pane.MaxY - end;
            App.Stage.Focus = null;
            var presses = 0;
            for (; pane.Rest.Y != end && presses < 99; presses++)
            {
                HeadlessHost.Press(key);
                Assert.Null(App.Stage.Focus);
            }
            Assert.InRange(presses, 5, 50);
            HeadlessHost.Press(key);
            Assert.Equal(next, App.Stage.Focus?.Name);
        }
    }

    /// <summary>Where each button lies that a finger could press, and where the list lies then.</summary>
    static SortedDictionary<Spot, SKPoint> Scan(Component list)
    {
        var (pane, all) = (list.ScrollPane!, new SortedDictionary<Spot, SKPoint>());
        for (var x = 0f; x < pane.MaxX + list.Width; x += list.Width)
            for (var y = 0f; y < pane.MaxY + list.Height; y += list.Height / 2)
            {
                pane.ScrollTo(x, y, animated: false);
                foreach (var button in RandomPlayTests.Buttons(App.Root))
                    all[Place(list, button)] = new(pane.PosX, pane.PosY);
            }
        return all;
    }

    /// <summary>
    /// Where the arrow keys lead from a button. Where they lead out of the list, that stays as it is; behind its last button they move it.
    /// Where no button lies on the left or right, they turn pages.
    /// </summary>
    static Spot[] Ways(Component list, Spot from, SKPoint seen, List<Spot> rows) => [.. Arrows.Select(key =>
    {
        var pane = list.ScrollPane!;
        pane.ScrollTo(seen.X, seen.Y, animated: false);
        App.Stage.Focus = RandomPlayTests.Buttons(App.Root).Single(button => Place(list, button) == from);
        HeadlessHost.Press(key);
        var reached = Reached(list);
        Assert.True(reached is { Page: >= 0 } || seen == pane.Rest == (reached != null)
            || pane.SnapsToPages && key is Key.Left or Key.Right && reached != null, $"{key} leads from {from} to {reached}");
        // Also where the next page has fewer rows.
        var isTurned = key == Key.Right && from.Page >= 0 && reached?.Page > from.Page;
        Assert.False(isTurned && rows.Exists(other => (other.Page, other.Y) == (reached!.Page, reached.Y) && other.X < reached.X),
            $"{key} leads into the middle of a row, to {reached}");
        return reached;
    }).OfType<Spot>()];

    /// <summary>What the keys are on is seen whole.</summary>
    static Spot? Reached(Component list)
    {
        if (App.Stage.Focus is not Button button)
            return null;
        var seen = list.GlobalToLocal(button.LocalToGlobal(button.Area));
        Assert.True(!button.IsWithin(list) || SKRect.Inflate(list.Area, 0.5f, 0.5f).Contains(seen), $"The list cuts {button}");
        return Place(list, button);
    }

    static Spot Place(Component list, Element button)
    {
        var at = default(SKPoint);
        for (var part = button; part != null && part != list; part = part.Parent)
            at += new SKSize(part.X, part.Y);
        return new(button.IsWithin(list) ? (int)(at.X / list.Width) : -1, at.Y, at.X);
    }

    /// <summary>A place in the content, in the order in which one reads. What lies beside the list is on no page.</summary>
    sealed record Spot(int Page, float Y, float X) : IComparable<Spot>
    {
        public int CompareTo(Spot? other) => (Page, Y, X).CompareTo((other!.Page, other.Y, other.X));
    }
}
