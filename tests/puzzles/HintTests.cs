using Parlour.UI.Common;
using Parlour.UI.MazeDash;

namespace Parlour.Tests.Puzzles;

/// <summary>Whatever the player has done that still leads to the goal stays when a hint comes, in every puzzle that sells hints.</summary>
public sealed class HintTests
{
    /// <param name="Play">Does something right, in another order or by another way than the level file's.</param>
    /// <param name="Work">What has been done, piece by piece.</param>
    /// <param name="Err">Then does something wrong.</param>
    sealed record Stage(GameName Game, GameMode Mode, int Number, Action Play, Func<IEnumerable<object>> Work, Action? Err = null);

    static readonly Dictionary<string, Stage> Stages = new()
    {
        ["Weave, five of six bends in another order"] = new(GameName.WEAVE_LINE, GameMode.ELITE, 12,
            () => Bend([19, 15, 11], [15, 11, 20], [19, 11, 23], [5, 9, 13], [9, 13, 4]), Bends),
        ["Weave, with a copy"] = new(GameName.WEAVE_LINE, GameMode.ELITE2, 12, () => Bend([8, 6, 2], [8, 2, 13]), Bends),
        ["Maze Dash, five moves that the answer doesn't have"] = new(GameName.MAZE_DASH, GameMode.NORMAL, 1,
            () => Press(Key.Up, Key.Up, Key.Left, Key.Down, Key.Down), Seen<UIMazeDashPlayerBody>),
        ["Maze Dash, before a mistake"] = new(GameName.MAZE_DASH, GameMode.NORMAL, 1,
            () => Press(Key.Up, Key.Up, Key.Left, Key.Down, Key.Down, Key.Right), Seen<UIMazeDashPlayerBody>, () => Press(Key.Up)),
    };

    public static TheoryData<string> Names => [.. Stages.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void A_hint_keeps_what_leads_to_the_goal_and_goes_on_from_there(string name)
    {
        using var game = TestGame.InLobby();
        var stage = Stages[name];
        LobbyUtils.JoinGame(stage.Number, stage.Mode, stage.Game);
        HeadlessHost.Run(1);
        stage.Play();
        HeadlessHost.Run(0.5f);
        var before = stage.Work().ToList();
        Assert.NotEmpty(before);
        stage.Err?.Invoke();

        var content = GamePlayMonitor.PlayWindow!.ContentPane!;
        HeadlessHost.Click(All<UIAdGameTipsCom>(content).Single());
        HeadlessHost.Run(2);
        Assert.Equal((1, 1), (GamePlayMonitor.TipCount, CharModel.inst.FreeTipCnt));
        Assert.Empty(before.Except(stage.Work()));
        Assert.Empty(game.Complaints);
    }

    static IEnumerable<T> All<T>(Component below) where T : Element => below.Children.OfType<T>()
        .Concat(below.Children.OfType<Component>().SelectMany(All<T>));

    /// <summary>Where there is something of a kind on the screen.</summary>
    static IEnumerable<object> Seen<T>() where T : Element => All<T>(GamePlayMonitor.PlayWindow!.ContentPane!)
        .Where(element => element.IsShown).Select(element => (object)(element.X, element.Y));

    static void Press(params Key[] keys)
    {
        foreach (var key in keys)
            HeadlessHost.Press(key);
    }

    static void Bend(params int[][] moves) => Assert.All(moves, move => Assert.True(WeaveLineModel.inst.TryBend(move)));

    static IEnumerable<object> Bends() => WeaveLineModel.inst.Moves.Select(move => (object)string.Join(' ', move));
}
