using System.Runtime.CompilerServices;

namespace Parlour.Tests;

/// <summary>
/// Presses its way through a room until nothing new can be pressed, and asks on every screen whether anybody listens to the buttons there,
/// whether the arrow keys lead to each of them, whether Tab and the first arrow key begin where they should, and whether titles side by
/// side have the same letters.
/// </summary>
public sealed class DeadButtonTests
{
    /// What comes by itself, and often only after weeks.
    static readonly Dictionary<string, Action> Occasions = new()
    {
        ["solved"] = () => GamePlayMonitor.CompleteGame(),
        ["offer"] = () => AdsAll.Instance.ShowInterstitialNow(),
        ["rating"] = () => MyRate.GetInstance().ShowNow(),
        ["opinion"] = () => Game.ShowScoreWindow(true),
        ["contact"] = () => WindowManager.Open(WindowId.CONTACT_US),
        ["go on"] = () => WindowManager.Open(WindowId.LB_CONTINUE_GAME),
        ["daily gift"] = () => WindowManager.Open(WindowId.LB_SEVENT_REWARD),
        ["whole mode"] = () => WindowManager.Open(WindowId.LB_GAME_MODE_ALL_PASS),
        ["locked mode"] = () => WindowManager.Open(WindowId.LB_GAME_MODE_UNLOCK, null, GameName.FLOW, GameMode.HARD, null, null),
        ["new modes"] = () => WindowManager.Open(WindowId.LB_EXTEND_GAME_ACTIVE, null, GameName.FLOW_EXTEND, true),
        ["new game"] = () => WindowManager.Open(WindowId.GAME_OPEN, null, GameName.ESCAPE),
    };

    readonly HashSet<string> pressed = [];

    /// For each screen the one to which a press has led. A screen is known by what can be pressed there.
    readonly Dictionary<string, Dictionary<string, string>> ways = [];

    public static TheoryData<string> Places => ["hub", "puzzles", .. Rooms.BoardGames.Select(board => board.Id), .. Occasions.Keys];

    [Theory]
    [MemberData(nameof(Places))]
    public void Somebody_listens_to_every_button(string place)
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set(PrefsDef.GOLD, 500);
            // Whoever has never played dice is led by the hand.
            store.Set("dice.json_save", "{}");
        });

        switch (place)
        {
            case "hub":
                for (var stage = 0; stage < 25; stage++)
                    Message.Send(MsgType.STAGE_PASS);
                foreach (var mission in MissionModel.inst.dicMissionInfo.Values)
                    mission.checkCount = 99;
                Explore(() => { }, () => MyMainAll._indexGame == MyMainAll._Playbrain && GamePlayMonitor.PlayWindow == null);
                break;
            case "puzzles":
                foreach (var puzzle in Rooms.Puzzles)
                    Explore(() => LobbyUtils.JoinGame(3, GameMode.EASY, puzzle.Game), () => GamePlayMonitor.PlayWindow != null);
                break;
            case var _ when Occasions.TryGetValue(place, out var open):
                Window? opened = null;
                Explore(() =>
                {
                    LobbyUtils.JoinGame(3, GameMode.EASY, GameName.FLOW);
                    open();
                    HeadlessHost.Run(1.5f);
                    opened = App.Root.TopWindow;
                }, () => opened!.IsShowing);
                break;
            default:
                var board = Array.Find(Rooms.BoardGames, board => board.Id == place)!;
                Explore(() => MyMainAll.Instance.Play(board), () => MyMainAll._indexGame == board.Index);
                break;
        }
        Assert.NotEmpty(pressed);
        Assert.Empty(game.Complaints);
    }

    /// <summary>Presses what is new, or what leads there. Whatever leads out of the room is followed no further.</summary>
    void Explore(Action enter, Func<bool> isThere)
    {
        Enter();
        // A known way may lead elsewhere today, but nobody follows it for ever.
        const int most = 1000;
        var hasJustCome = true;
        for (var presses = 0; presses < most; presses++)
        {
            var buttons = See();
            var screen = Screen(buttons);
            var next = Next(screen);
            if (next == null && hasJustCome)
                return;
            if (next != null)
            {
                pressed.Add(Press(screen, next));
                HeadlessHost.Click(buttons[next]);
                HeadlessHost.Run(0.5f);
            }

            hasJustCome = next == null || !isThere();
            if (hasJustCome)
                Enter();
            else
                ways[screen][next!] = Screen(See());
        }

        void Enter()
        {
            if (MyMainAll._indexGame == MyMainAll._Playbrain)
                LobbyUtils.BackToLobby();
            else
                MyMainAll.Instance.BackToMenuFromMyGame();
            HeadlessHost.Run(0.2f);
            enter();
            HeadlessHost.Run(0.6f);
        }
    }

    /// <summary>The first press on the shortest way to one that was never made; null when there is none.</summary>
    string? Next(string screen)
    {
        var (seen, ahead) = (new HashSet<string> { screen }, new Queue<(string Screen, string? First)>([(screen, null)]));
        while (ahead.TryDequeue(out var at))
        {
            if (Array.Find(at.Screen.Split(' '), button => !pressed.Contains(Press(at.Screen, button))) is { Length: > 0 } found)
                return at.First ?? found;
            foreach (var (button, to) in ways.GetValueOrDefault(at.Screen) ?? [])
                if (seen.Add(to))
                    ahead.Enqueue((to, at.First ?? button));
        }
        return null;
    }

    /// <summary>What can be pressed now. Items of a list that look alike are one.</summary>
    SortedDictionary<string, Element> See()
    {
        var seen = new SortedDictionary<string, Element>(StringComparer.Ordinal);
        foreach (var button in RandomPlayTests.Buttons(App.Root))
        {
            Assert.True(WayUp(button).Any(IsHeard), $"Nobody listens to {Name(button)}");
            seen.TryAdd(Name(button), button);
        }
        if (ways.TryAdd(Screen(seen), []))
        {
            AssertArrowsLeadEverywhere();
            AssertFirstArrowStartsWell(Screen(seen));
            Assert.Empty(Letters.NarrowBesideWide(App.Root));
            Assert.False(IsWayOut(Next(App.Stage, Stops(App.Stage), isBack: false, hasPressed: false)) && Stops(App.Stage).Exists(IsWanted),
                $"The first Tab leads away from {Screen(seen)}");
        }
        return seen;
    }

    /// <summary>What rests after its press is found by Tab alone.</summary>
    static void AssertArrowsLeadEverywhere()
    {
        Button[] buttons = [.. Stops(App.Stage).OfType<Button>().Where(App.Stage.CanPress)];
        var reached = buttons.Take(1).ToList();
        for (var i = 0; i < reached.Count; i++)
            reached.AddRange(new[] { Key.Left, Key.Right, Key.Up, Key.Down }.Select(key => Beside(App.Stage, reached[i], key))
                .Distinct().Except(reached).ToArray());
        Assert.Empty(buttons.Except(reached));
    }

    /// <summary>On from the lead button, if there is one; but nowhere while a game is played. Left and right may turn pages.</summary>
    static void AssertFirstArrowStartsWell(string screen)
    {
        Button[] buttons = [.. Stops(App.Stage).OfType<Button>().Where(button => button.Enabled)];
        var isWanted = Array.Exists(buttons, IsPlayed);
        var lead = Array.Find(buttons, button => button.IsLead);
        var first = FirstStop(App.Stage);
        Assert.True(first is Button == (!isWanted && Array.Exists(buttons, button => button.IsLead || !button.IsWayOut)),
            $"The first arrow key leads to {first} from {screen}");
        Assert.True(isWanted || lead == null || first == lead, $"It doesn't begin at {lead} on {screen}");
    }

    /// <summary>
    /// The button lies beside a board on which a game is under way. A pop-up over that is a part of its screen, too. Domino's
    /// leave the arrow in the corner within reach, but nobody plays below them.
    /// </summary>
    static bool IsPlayed(Button button) => WayUp(button).Any(part => part is PuzzleWindow or Component { ArrowsPlay: true })
        || button.Parent is UI.Domino.UIBoard domino && App.Stage.CanPress(domino.menuBtn)
        || button.Parent is UI.Chess.UIGame { state.SelectedPage: "playing" }
            or UI.Solitaire.UIPlay or UI.Ludo.UIGamePlayPanel;

    /// <summary>Some questions have no other "no" than their cross. There it comes first.</summary>
    static bool IsWayOut(Element? stop) => stop is Button { IsLead: false } and (UI.Common.UIBtnBack or UI.Common.UIBtnClose
        or UI.Common.UIAddCoinBtn or UI.Common.UINewGiftPackageGameingBtn or UI.Board.UIBtnBack or UI.Board.UIBtnClose);

    static bool IsWanted(Element stop) => !IsWayOut(stop) && stop is not Button { Key: not Key.None };

    /// <summary>The button's place and its pages, but for those that follow the finger or the theme.</summary>
    static string Name(Element button)
    {
        var place = WayUp(button).Reverse().Select(part => part.Parent is ListView || part.Name == "" ? part.GetType().Name : part.Name);
        var pages = from controller in ((Button)button).Controllers
                    where controller.Name != "button" && !Palette.All.ContainsKey(controller.SelectedPage)
                    select controller.SelectedPage;
        return string.Join(':', pages.Prepend(string.Join('.', place)));
    }

    static string Screen(SortedDictionary<string, Element> buttons) => string.Join(' ', buttons.Keys);

    /// <summary>The same button does something else on another screen, but not because a page has changed there.</summary>
    static string Press(string screen, string button) =>
        $"{button} {string.Join(' ', screen.Split(' ').Select(other => other.Split(':')[0]).Distinct())}";

    static IEnumerable<Element> WayUp(Element button)
    {
        for (var part = button; part != App.Root; part = part.Parent!)
            yield return part;
    }

    /// <summary>A list listens to all its items, and Ludo gives all its buttons a sound: that alone helps nobody.</summary>
    static bool IsHeard(Element part) => part is Button { TiedTo: not null }
        || part.Parent is ListView list && list.Hears("itemClick")
        || part.Hears("click") && Array.Exists(Listeners(part.Click), each => each.Target is not (ListView or Ludo.LudoSoundManager));

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "listeners")]
    static extern ref Delegate[] Listeners(Signal signal);

    /// <summary>The buttons and text fields that keys can reach now.</summary>
    [UnsafeAccessor(UnsafeAccessorKind.Method, Name = "Stops")]
    static extern List<Element> Stops(Stage stage);

    /// <summary>Where Tab leads from here.</summary>
    [UnsafeAccessor(UnsafeAccessorKind.Method, Name = "Next")]
    static extern Element? Next(Stage stage, List<Element> stops, bool isBack, bool hasPressed);

    /// <summary>Where the arrow keys begin as long as nothing has the focus.</summary>
    [UnsafeAccessor(UnsafeAccessorKind.Method, Name = "FirstStop")]
    static extern Element? FirstStop(Stage stage);

    /// <summary>The button to which an arrow key leads from another one. Pressing them all would take minutes.</summary>
    [UnsafeAccessor(UnsafeAccessorKind.Method, Name = "Beside")]
    static extern Button Beside(Stage stage, Button from, Key way);
}
