/*
 * Checks that a store full of unusable values still lets the game start, and that one bad record
 * doesn't drag others down. Played runs a game to learn which keys it stores and with what values.
 * The tests then write these keys into a new store, damaged or intact, before the next game reads
 * it, and look at the lobby, the progress and the complaints.
 */
namespace Parlour.Tests;

/// <summary>A start must lead into the lobby whatever the store holds, and lose nothing that can still be read.</summary>
public class DamagedStoreTests
{
    /// <summary>
    /// Makes progress in each game, so that the store holds as many kinds of records as possible.
    /// The values are copied out before the game is disposed on return, and only then can the
    /// caller start its own.
    /// </summary>
    static Dictionary<string, object> Played()
    {
        using var game = new TestGame(begin: true);
        HeadlessHost.Run(3);
        foreach (var name in Games.All)
        {
            StageModel.inst.UpdateRecord(name, 1, 1, 0);
            LobbyModel.inst.SavePassStageNum(name, GameMode.EASY, 1, true);
            LobbyModel.inst.GetUnlockCount(name, GameMode.EASY);
        }

        LobbyUtils.SaveLastPlayGame(1, GameMode.EASY, GameName.ONE_LINE);
        LobbyUtils.SaveLastEnterGame(GameMode.EASY, GameName.ONE_LINE);
        CharModel.inst.AddGold(50);
        CharModel.inst.gameTheme = GameTheme.NIGHT;
        App.Store.Set(PrefsDef.NEED_SHOW_GAME_OPEN, "[4]");
        // Int gives its default for a text, so int.MinValue marks the values to be read as text.
        return App.Store.Keys.ToDictionary(key => key, key => App.Store.Int(key, int.MinValue) is var number and not int.MinValue
            ? (object)number : App.Store.Text(key));
    }

    /// <summary>
    /// Each entry is a name for the failure message and a value, which is written under every key
    /// alike. So numbers also meet texts and fractions, not just broken records.
    /// </summary>
    public static TheoryData<string, object> Damages => new()
    {
        { "half a text", "{\"keys\":[\"1_1\"],\"val" },
        { "another record", "{\"keys\":null,\"values\":5,\"dayOfYear\":\"x\",\"lv\":{}}" },
        { "a map without names", "{\"keys\":[null,\"1_1\"],\"values\":[{\"lv\":1,\"stg\":1,\"t\":0},null]}" },
        { "an empty text", "" },
        { "null", "null" },
        { "a list", "[null, 99, -1, \"x\"]" },
        { "a list of numbers", "[99, -1]" },
        { "a negative number", -7 },
        { "a huge number", int.MaxValue },
        { "a fraction", 0.5f },
    };

    [Theory]
    [MemberData(nameof(Damages))]
    public void A_start_leads_into_the_lobby_from_any_damage(string what, object damage)
    {
        var sound = Played();
        using var game = new TestGame(store =>
        {
            foreach (var key in sound.Keys)
                Set(store, key, damage);
        }, begin: true);

        HeadlessHost.Run(4);
        Assert.True(WindowManager.Opened(WindowId.LOBBY), what);
        Assert.False(WindowManager.Opened(WindowId.PRELOAD), what);
        // Complaints are allowed, but only those that say where a damaged value was kept.
        Assert.All(game.Complaints, line => Assert.Contains("is kept as", line));

        // What the run does next works too.
        CharModel.inst.AddGold(1);
        StageModel.inst.UpdateRecord(GameName.FLOW, 1, 2, 0);
        Assert.True(StageModel.inst.HasPassed(GameName.FLOW, GameMode.EASY, 2));
    }

    [Fact]
    public void A_single_damaged_record_is_kept_aside_and_costs_nothing_else()
    {
        var sound = Played();
        using var game = new TestGame(store =>
        {
            foreach (var (key, value) in sound)
                Set(store, key, value);
            // Has to follow the loop, which writes the intact record under the same key.
            store.Set("dailyData", "{oops");
        }, begin: true);

        HeadlessHost.Run(4);
        Assert.Equal("{oops", App.Store.Text("dailyData.damaged"));
        // The days start over with today as the first, since their record couldn't be read.
        Assert.Equal(1, DailyDataModel.inst.TotalLoginDay);
        Assert.Equal((50, GameTheme.NIGHT), (CharModel.inst.gold, CharModel.inst.gameTheme));
        // Played passed one stage in each game, so the sum equals the number of games.
        Assert.Equal(Games.All.Count, LobbyModel.inst.FetchPassCount());
        Assert.Single(game.Complaints);
    }

    /// <summary>
    /// Store has a separate Set for each type, so the boxed value is unpacked to choose one. A
    /// value of another type would be left out without a word, so a new kind of damage needs a case
    /// here.
    /// </summary>
    static void Set(Store store, string key, object value)
    {
        switch (value)
        {
            case string text: store.Set(key, text); break;
            case int number: store.Set(key, number); break;
            case float fraction: store.Set(key, fraction); break;
        }
    }
}
