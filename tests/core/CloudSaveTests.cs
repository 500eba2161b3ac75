/*
 * Checks the exchange between local progress and a save kept elsewhere, in both directions. Local
 * changes gather in a batch of paths and values, which GetDicForSave shows and which is empty
 * again after a moment; UseLocalCoverRemote puts the whole local state into it. The other way,
 * UseRemoteCoverLocal takes a parsed save and either replaces the local progress or leaves it
 * alone. A stage record is JSON written as a text, under a key of level and stage.
 */
namespace Parlour.Tests;

public class CloudSaveTests
{
    /// <summary>
    /// Sets up the progress that a save then replaces or must leave alone: 7 gold, stage 9 of
    /// ONE_LINE and stage 4 of FLOW. Records count levels from 1 where GameMode counts from 0, so
    /// the 1 in UpdateRecord stands for EASY.
    /// </summary>
    static TestGame InLobby()
    {
        var game = new TestGame(store => store.Set("gold", 7), begin: true);
        HeadlessHost.Run(0.5f);
        LobbyModel.inst.SavePassStageNum(GameName.ONE_LINE, GameMode.EASY, 9, true);
        LobbyModel.inst.SavePassStageNum(GameName.FLOW, GameMode.EASY, 4, true);
        StageModel.inst.UpdateRecord(GameName.FLOW, 1, 4, 0);
        return game;
    }

    [Fact]
    public void Changes_gather_for_a_moment_and_are_dropped()
    {
        using var game = new TestGame();
        var save = RemoteSaveManager.inst;
        CharModel.inst.AddGold(5);
        CharModel.inst.AddGold(6);
        save.SaveOneStageRecord(GameName.COLOR_FILL, new(1, 3, 0));
        save.SaveOneStageRecord(GameName.FLOW, new(2, 1, 5));
        // Saved and deleted within one batch, this record leaves no entry at all, just as the two
        // sums of gold leave one total of 11.
        save.DeleteOneStageRecord(GameName.FLOW, 2, 1);
        save.SaveGameModeUnlockCount(GameName.ONE_LINE, GameMode.EASY, 12);
        Assert.Equal(new Dictionary<string, object>
        {
            ["/gold"] = 11,
            ["/colorFill/1_3"] = """{"lv":1,"stg":3,"t":0}""",
            ["/unlockedInfo/ONE_LINE_EASY"] = """{"gameName":1,"gameMode":0,"unlockCount":12}""",
        }, save.GetDicForSave());
        HeadlessHost.Run(0.2f);
        Assert.Empty(save.GetDicForSave());
    }

    [Fact]
    public void A_save_replaces_everything_that_is_here()
    {
        using var game = InLobby();
        LobbyModel.inst.SaveGotOn(GameName.FLOW_EXTEND, GameMode.EASY);
        LobbyUtils.SaveLastPlayGame(1, GameMode.HARD, GameName.ONE_LINE);
        LobbyModel.inst.SetLastPlayBegun(true);
        LobbyModel.inst.LeaveLastPlay();
        RemoteSaveManager.inst.UseRemoteCoverLocal(Json.Tree("""
            {
                "gold": 120, "onlineRewardTime": 4000000000, "loginRwd": 1,
                "oneLine": {
                  "1_1": "{\"lv\":1,\"stg\":1,\"t\":0}",
                  "1_2": "{\"lv\":1,\"stg\":2,\"t\":0}",
                  "2_1": "{\"lv\":2,\"stg\":1,\"t\":0}"
                }
            }
            """));
        // The time is beyond the range of an int, so it has to pass through reading and storing as
        // a wider number.
        Assert.Equal((120, 4_000_000_000), (CharModel.inst.gold, CharModel.inst.onlineRewardTime));
        // The keys 1_1 and 1_2 make two stages in EASY, and 2_1 makes one in NORMAL; the 9 from
        // before is gone.
        Assert.Equal((2, 1), (LobbyModel.inst.GetPassStageNum(GameName.ONE_LINE, GameMode.EASY),
            LobbyModel.inst.GetPassStageNum(GameName.ONE_LINE, GameMode.NORMAL)));
        // FLOW isn't in the save, so its progress goes instead of staying beside the new.
        Assert.Equal(0, LobbyModel.inst.FetchPassCount(GameName.FLOW));
        Assert.False(StageModel.inst.HasPassed(GameName.FLOW, GameMode.EASY, 4));
        Assert.False(App.Store.Has("FLOW"));
        // As at the next start.
        LobbyModel.inst.LeaveLastPlay();
        // HARD and FLOW_EXTEND were set before the save came, and leaving the last play once more
        // must not bring them back.
        Assert.Equal((GameMode.NORMAL, GameName.FLOW),
            (LobbyModel.inst.GetGotOnMode(GameName.ONE_LINE), LobbyModel.inst.GetGotOnSet(GameName.FLOW)));
        // The save doesn't say which modes are open, so those that were played are.
        Assert.Equal(true, RemoteSaveManager.inst.GetDicForSave()["freeUnlockForOldPlayer"]);
        Assert.Equal(40, App.Store.Int("unlockONE_LINE_NORMAL"));
    }

    [Theory]
    [InlineData("""{ "gold": 120, "oneLine": { "1_1": "{\"lv\":1,\"stg\":" } }""")]
    [InlineData("""{ "gold": 120, "oneLine": { "1_1": "{\"lv\":0,\"stg\":1,\"t\":0}" } }""")]
    [InlineData("""{ "gold": 120, "oneLine": { "1_1": "{\"lv\":99,\"stg\":1,\"t\":0}" } }""")]
    [InlineData("""{ "gold": 120, "unlockedInfo": { "x": "{\"gameName\":99,\"gameMode\":0,\"unlockCount\":1}" } }""")]
    [InlineData("""{ "gold": 120, "FLOW": { "1_1": 5 } }""")]
    [InlineData("""{ "gold": "many" }""")]
    [InlineData("""{ "gold": 120, "unlockedInfo": [] }""")]
    [InlineData("""[ 1 ]""")]
    public void A_damaged_save_changes_nothing(string save)
    {
        using var game = InLobby();
        // ToArray takes the names now; without it they would be read only at the comparison, after
        // the save.
        var before = App.Store.Keys.Order().ToArray();
        RemoteSaveManager.inst.UseRemoteCoverLocal(Json.Tree(save));
        // Six of the eight saves hold a readable gold of 120 beside the damage. That it stays 7
        // shows that nothing is applied before the rest has proved readable.
        Assert.Equal(7, CharModel.inst.gold);
        Assert.Equal(9, LobbyModel.inst.GetPassStageNum(GameName.ONE_LINE, GameMode.EASY));
        Assert.True(StageModel.inst.HasPassed(GameName.FLOW, GameMode.EASY, 4));
        Assert.Equal(before, App.Store.Keys.Order());
        Assert.Single(game.Complaints);
    }

    [Fact]
    public void What_is_here_goes_into_the_batch_whole()
    {
        using var game = InLobby();
        RemoteSaveManager.inst.UseLocalCoverRemote();
        var batch = RemoteSaveManager.inst.GetDicForSave();
        Assert.Equal(7, batch["/gold"]);
        Assert.Contains("/FLOW/1_4", batch.Keys);
        Assert.Contains("/unlockedInfo/SUDOKU_ELITE", batch.Keys);
        // The gold is the same in this call and the next; the entry for a game, even an empty one,
        // turns the answer to true.
        Assert.False(RemoteSaveManager.inst.HandleRemoteJsonData("""{ "gold": 7 }"""));
        Assert.True(RemoteSaveManager.inst.HandleRemoteJsonData("""{ "gold": 7, "FLOW": {} }"""));
        Assert.All(["", "[]", """{ "gold": "many" }"""], damaged => Assert.False(RemoteSaveManager.inst.HandleRemoteJsonData(damaged)));
    }
}
