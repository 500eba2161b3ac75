/*
 * Sends a player with a given history through every way into a mode and checks that each way
 * agrees on whether it can be played, without taking coins unasked. States holds the histories,
 * Doors the ways, and Ways pairs them all. The main test writes a history to the store before the
 * game starts, goes through the door, presses the first stage if a list comes up, and then looks
 * at the play window and the purse. A second test covers a history that has a count of passed
 * stages but no records.
 */
using Parlour.UI.Lobby;

namespace Parlour.Tests.Lobby;

/// <summary>Whether a mode costs anything depends on what the player has done, and never on the door that he takes.</summary>
public class ModePriceTests
{
    /// <summary>A mode, what was solved and bought of its game, and whether it is open then.</summary>
    sealed record State(GameName Game, GameMode Mode, string[] Solved, int Bought, bool IsOpen);

    /// <summary>
    /// The keys of solved stages are the mode's number and the stage. Modes count from 1 here but
    /// from 0 in GameMode, so "2_40" is the last stage of NORMAL and "3_1" the first of HARD.
    /// Solving 39 stages of NORMAL doesn't open HARD, while stage 40 alone does, and so does any
    /// stage of HARD itself.
    /// </summary>
    static readonly Dictionary<string, State> States = new()
    {
        ["nothing done"] = new(GameName.ONE_LINE, GameMode.HARD, [], 0, false),
        ["all before it but the last"] =
            new(GameName.ONE_LINE, GameMode.HARD, [.. Enumerable.Range(1, 39).Select(num => $"2_{num}")], 0, false),
        ["the last before it"] = new(GameName.ONE_LINE, GameMode.HARD, ["2_40"], 0, true),
        ["one of its own"] = new(GameName.ONE_LINE, GameMode.HARD, ["3_1"], 0, true),
        ["bought"] = new(GameName.ONE_LINE, GameMode.HARD, [], 40, true),
        ["free"] = new(GameName.ONE_LINE, GameMode.NORMAL, [], 0, true),
        ["game not open"] = new(GameName.ESCAPE, GameMode.NORMAL, ["1_1", "1_2", "2_1"], 0, false),
    };

    /// <summary>
    /// A door only has to lead as far as the list of stages or the play window; the test does the
    /// rest. Each gets the state, but some read the game and mode from the store or the selection
    /// instead.
    /// </summary>
    static readonly Dictionary<string, Action<State>> Doors = new()
    {
        ["list of modes"] = state =>
        {
            LobbyUtils.OpenGameMode(state.Game, GameMode.DEF);
            HeadlessHost.Click(LobbyWorld.Pane<UIGameModeFrame>(WindowId.LB_GAME_MODE).lstGameMode.GetChildAt((int)state.Mode));
        },
        ["list of stages"] = state => LobbyUtils.OpenGameStage(state.Mode, state.Game),
        ["achievement of any game"] = state =>
        {
            // It goes on where the player has got on: behind a mode only when that is whole.
            if (state.Solved is ["2_40"])
                LobbyModel.inst.SavePassStageNum(state.Game, GameMode.NORMAL, 40, false);
            Follow("First steps", state);
        },
        ["achievement of the mode"] = state => Follow(state.Mode == GameMode.HARD ? "OneLine: Hard" : "OneLine: Normal", state),
        ["question at the start"] = _ =>
        {
            // The question needn't come up for each state. If it doesn't, nothing is pressed, no
            // play window appears, and the result counts as not open.
            if (WindowManager.Opened(WindowId.LB_CONTINUE_GAME))
                HeadlessHost.Click("ContinuePanel.btnOK");
        },
        ["recall"] = _ => NotificationCenter.inst.OnNotificationClick(new((int)NotificationId.FreeTips, [])),
    };

    /// <summary>
    /// Every door with every state: 6 times 7, or 42 cases.
    /// </summary>
    public static MatrixTheoryData<string, string> Ways => new(Doors.Keys, States.Keys);

    [Theory]
    [MemberData(nameof(Ways))]
    public void Every_door_asks_the_same_price(string door, string done)
    {
        var state = States[done];
        using var game = TestGame.InLobby(store =>
        {
            // "2_40" becomes mode 2 and stage 40: the first character less '0', and the number
            // after the underscore. This needs a mode number of one digit.
            var solved = state.Solved.ToDictionary(key => key, key => new StageRecord(key[0] - '0', int.Parse(key[2..]), 0));
            store.Set(PrefsDef.Records(state.Game), Json.WriteRecord(solved));
            store.Set($"unlock{state.Game}_{state.Mode}", state.Bought);
            store.Set(PrefsDef.LAST_PLAY_GAME, (int)state.Game);
            store.Set(PrefsDef.LAST_PLAY_MODE, (int)state.Mode);
            // The question at the start is about a stage that was left unfinished, so only that
            // door gets a 0.
            store.Set(PrefsDef.LAST_PLAY_COMPLETE, door == "question at the start" ? 0 : 1);
            store.Set(PrefsDef.GOLD, 500);
        });
        FakePuzzle.Add();
        Doors[door](state);
        HeadlessHost.Run(1);
        // Some doors end at the list of stages, others go straight into play. The list is pressed
        // only when it is the top window; below an offer to buy, it must stay untouched.
        if (WindowManager.Get(WindowId.LB_GAME_STAGE) is { isTopWindow: true, ContentPane: UIGameStageFrame stages })
            HeadlessHost.Click(((UIStageListRender)stages.holderStages.lstStage.GetChildAt(0)).lstStage.GetChildAt(0));
        HeadlessHost.Run(1);

        // A play window alone isn't enough. The selection must name the game and mode of the state
        // too, or a door that led elsewhere would pass.
        var isPlayed = GamePlayMonitor.PlayWindow != null && (GameSltInfo.name, GameSltInfo.mode) == (state.Game, state.Mode);
        // The 500 coins must be whole in either case: an open mode costs nothing, and a closed one
        // takes nothing before the player agrees.
        Assert.Equal((state.IsOpen, 500), (isPlayed, CharModel.inst.gold));
        Assert.Empty(game.Complaints);
    }

    /// <summary>An early version lost records, but not their count. "Next" goes by that, and so does the price.</summary>
    [Fact]
    public void Whoever_next_leads_into_a_mode_can_come_back_for_nothing()
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set(PrefsDef.IS_PASS_STAGE_INIT, 1);
            // Only the count of 40 is stored, no record of any stage, so whatever opens HARD has
            // to go by the count.
            store.Set(string.Format(PrefsDef.PASS_STAGE, GameName.ONE_LINE, GameMode.NORMAL), 40);
        });
        LobbyUtils.JoinGame(40, GameMode.NORMAL, GameName.ONE_LINE);
        HeadlessHost.Run(1);
        var bar = GamePlayMonitor.PlayWindow!.ContentPane!.Children.OfType<UI.Common.UITopAreaFrame>().Single();
        HeadlessHost.Click(bar.btnNextLevel);
        HeadlessHost.Run(1);
        Assert.Equal((GameMode.HARD, 1), (GameSltInfo.mode, GameSltInfo.num));
        // "Next" has just led into HARD, so the check behind the lists must call that mode open as
        // well.
        Assert.True(LobbyUtils.HasStages(GameName.ONE_LINE, LobbyModel.inst.GetLevelInfo(GameMode.HARD, GameName.ONE_LINE)));
    }

    /// <summary>
    /// Selects the game and mode, opens the achievements and presses the button of the row with the
    /// given name. An initial O, as in "OneLine: Hard", picks the One Line group, anything else the
    /// full list. Single throws unless exactly one row has that name, so a renamed achievement
    /// fails here.
    /// </summary>
    static void Follow(string achievement, State state)
    {
        (GameSltInfo.name, GameSltInfo.mode) = (state.Game, state.Mode);
        AchievementManager.Inst.SortByAchievementType(achievement[0] == 'O' ? AchievementSort.Oneline : AchievementSort.All);
        WindowManager.Open(WindowId.LB_ACHIEVEMENT);
        var rows = LobbyWorld.Pane<UIAchievementFrame>(WindowId.LB_ACHIEVEMENT).lstAchievement.Children.Cast<UIAchievementRender>();
        HeadlessHost.Click(rows.Single(row => row.txtAchName.Text == achievement).btnReceive);
    }
}
