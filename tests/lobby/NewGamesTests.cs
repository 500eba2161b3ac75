/*
 * Follows a game from being locked to being announced, tried, bought and marked on the hub. Games
 * that became open wait as a list of numbers in the store; returning to the lobby shows the first
 * of them and leaves the others for later. The tests set up the past through the store, before the
 * game starts, and play with FakePuzzle where a stage has to be joined. The last one checks the
 * tag on a hub tile, both its text and where a press on it leads.
 */
using Parlour.UI.Lobby;

namespace Parlour.Tests.Lobby;

/// <summary>Games that open, and how the player hears of them.</summary>
public class NewGamesTests
{
    /// <summary>
    /// Raw text of the store, a JSON array of game numbers in the order in which they will be
    /// shown.
    /// </summary>
    static string Waiting => App.Store.Text(PrefsDef.NEED_SHOW_GAME_OPEN);

    [Theory]
    [InlineData(false, UnlockState.UNLOCK)]
    [InlineData(true, UnlockState.LOCK)]
    public void Only_who_played_before_games_could_be_locked_keeps_them_all(bool isNew, UnlockState state)
    {
        // Stands for a player whose first start is long past and for whom nothing has been settled
        // yet.
        var firstAwake = "1700000000";
        var settled = 0;
        if (isNew)
        {
            // This first run ends before the lobby stands.
            using var killed = new TestGame(begin: true);
            // Goes on step by step and stops as soon as the first start is noted. A longer run
            // could reach the lobby, which the check on IS_PASS_STAGE_INIT below rules out.
            while (!App.Store.Has(PrefsDef.FIRST_AWAKE_TIME))
                HeadlessHost.Run(Time.Step);
            // Both values are read while the first run still lives. They are all that the second
            // run gets to know of it.
            firstAwake = App.Store.Text(PrefsDef.FIRST_AWAKE_TIME);
            settled = App.Store.Int(PrefsDef.OLD_PLAYER_GAME_FREE_UNLOCK);
            Assert.False(App.Store.Has(PrefsDef.IS_PASS_STAGE_INIT));
        }

        using var game = TestGame.InLobby(store =>
        {
            store.Set(PrefsDef.FIRST_AWAKE_TIME, firstAwake);
            store.Set(PrefsDef.OLD_PLAYER_GAME_FREE_UNLOCK, settled);
        });
        Assert.Equal(state, LobbyModel.inst.GetUnlockState(GameName.MOONIE));
    }

    [Fact]
    public void A_level_reached_in_play_opens_games_and_each_return_tells_of_one()
    {
        using var game = TestGame.InLobby();
        FakePuzzle.Add();
        LobbyUtils.JoinGame(1, GameMode.EASY, GameName.FLOW);
        // The first two amounts fill a level each, 60 points for level 2 and 80 for level 3, so
        // several games open during a single stage.
        CharModel.inst.AddExp(60);
        CharModel.inst.AddExp(80);
        CharModel.inst.AddExp(100);
        Assert.Equal(UnlockState.UNLOCK, LobbyModel.inst.GetUnlockState(GameName.FILL_ONE_LINE));
        // Read before the return to the lobby, which takes the first entry off. With fewer than
        // two entries the rest of the test would prove nothing.
        var all = Json.Read<int[]>(Waiting);
        Assert.True(all.Length > 1);

        LobbyUtils.BackToLobby();
        // The next one can't be shown over the first, so it goes on waiting.
        Assert.False(LobbyUtils.CheckShowGameOpen());
        Assert.Equal(all[1..], Json.Read<int[]>(Waiting));
        HeadlessHost.Run(1);
        HeadlessHost.Click(((UIGameOpenFrame)WindowManager.Get(WindowId.GAME_OPEN)!.ContentPane!).btnPlayRightNow);
        Assert.False(WindowManager.Opened(WindowId.GAME_OPEN) || WindowManager.Opened(WindowId.LOBBY));
        Assert.True(WindowManager.Opened(WindowId.LB_GAME_MODE));
        // The button leads to the game that was announced, the first one in the list, not to the
        // one that was just played.
        Assert.Equal(all[0], (int)GameSltInfo.name);
    }

    [Fact]
    public void The_offer_at_a_trials_end_does_not_cover_the_news()
    {
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.NEED_SHOW_GAME_OPEN, "[]"));
        FakePuzzle.Add();
        LobbyUtils.JoinGame(5, GameMode.EASY, GameName.MOONIE);
        GamePlayMonitor.CompleteGame();
        HeadlessHost.Run(1.2f);
        // The news is put in only after the stage has ended and the finish is up, so it's waiting
        // at the moment when the offer is due.
        App.Store.Set(PrefsDef.NEED_SHOW_GAME_OPEN, "[13]");
        // Stage 5 is the last of the trial, so going on leads to the offer to buy the game and not
        // to a sixth stage.
        FinishWindow._instance!.FinishNext();
        Assert.True(WindowManager.Get(WindowId.GAME_UNLOCK)!.isTopWindow);
        Assert.False(WindowManager.Opened(WindowId.GAME_OPEN));

        // The news wasn't lost behind the offer: the return to the lobby shows it.
        LobbyUtils.BackToLobby();
        Assert.True(WindowManager.Opened(WindowId.GAME_OPEN));
    }

    [Fact]
    public void Who_buys_the_game_at_its_trials_end_finds_the_next_stage_on_the_hub()
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set(PrefsDef.IS_PASS_STAGE_INIT, 1);
            // Four stages are passed, so that completing the fifth ends the trial.
            store.Set("PassMOONIE_EASY", 4);
            store.Set(PrefsDef.GOLD, 100);
        });
        LobbyUtils.JoinGame(5, GameMode.EASY, GameName.MOONIE);
        GamePlayMonitor.CompleteGame();
        HeadlessHost.Run(1.2f);
        FinishWindow._instance!.FinishNext();
        // Paying with coins is asked about once more, hence the confirmation that follows.
        HeadlessHost.Click(LobbyWorld.Pane<UIGameUnlockFrame>(WindowId.GAME_UNLOCK).btnCoinUnlock);
        LobbyWorld.Confirm();
        HeadlessHost.Run(1);
        HeadlessHost.Press(Key.Escape);

        var lead = ((UI.Hub.UIPuzzleTile)App.Root.Find("HubMenu.MOONIE")!).lead;
        Assert.Equal((true, "6"), (lead.Visible, lead.stage.Text));
    }

    /// <summary>
    /// Where the hub's tag leads, and whether there is one. Which game was played last, what is passed of its first mode, and which modes
    /// are done. Who has looked at another game since finds the tag where it was.
    /// </summary>
    [Theory]
    [InlineData(GameName.FLOW, GameName.FLOW, 3, "4")]
    // The tile of Flow opens its first set, whose first stage is still to come.
    [InlineData(GameName.FLOW_EXTEND, GameName.FLOW, 0, "1")]
    [InlineData(GameName.MOONIE, GameName.MOONIE, 4, "5")]
    [InlineData(GameName.MOONIE, GameName.MOONIE, 5, null)]
    [InlineData(GameName.FLOW, GameName.FLOW, 40, "1")]
    // The end of one mode opens the next.
    [InlineData(GameName.FLOW, GameName.FLOW, 40, "1", GameMode.NORMAL)]
    public void The_tag_on_the_hub_names_the_stage_behind_its_tile(GameName last, GameName tile, int passed, string? stage,
        params GameMode[] done)
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set(PrefsDef.IS_PASS_STAGE_INIT, 1);
            store.Set(PrefsDef.LAST_REWARD_TIME, new DateTime(2026, 5, 4).DayOfYear);
            // What is passed is stored as a count for the first mode, while each mode in done gets
            // a full count of 40.
            store.Set($"Pass{tile}_EASY", passed);
            foreach (var mode in done)
                store.Set($"Pass{tile}_{mode}", 40);
        });
        // Records number the modes from 1, the enum from 0, so NORMAL is written as 2. The count
        // alone is already in the store; this adds a record of the last stage.
        foreach (var mode in done)
            StageModel.inst.UpdateRecord(tile, (int)mode + 1, 40, 0);
        FakePuzzle.Add();
        // Joining makes this the game played last. The lists of Block are only looked at
        // afterwards, so they must not move the tag.
        LobbyUtils.JoinGame(1, GameMode.EASY, last);
        WindowManager.CloseAllWindow();
        LobbyUtils.OpenGameMode(GameName.BLOCK, GameMode.DEF);
        LobbyUtils.OpenGameStage(GameMode.NORMAL, GameName.BLOCK);
        LobbyUtils.BackToLobby();

        var lead = ((UI.Hub.UIPuzzleTile)App.Root.Find($"HubMenu.{tile}")!).lead;
        // A hidden tag counts as null, whatever text it may still hold.
        Assert.Equal(stage, lead.Visible ? lead.stage.Text : null);
        if (stage == null)
            return;
        HeadlessHost.Run(1);
        // Between two tiles are 10 units.
        Assert.InRange(lead.X + lead.GetChildAt(0).X + lead.GetChildAt(0).Width - lead.Parent!.Width, 0, 5);
        // The press must select just what the tag names. Below 40 passed that is EASY; at 40 it is
        // NORMAL, and with NORMAL done as well it is one further, HARD.
        HeadlessHost.Click(lead);
        Assert.Equal((tile, passed < 40 ? GameMode.EASY : GameMode.NORMAL + done.Length, int.Parse(stage)),
            (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num));
    }
}
