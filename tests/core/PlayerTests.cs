/*
 * Checks the player's own data: name, coins, experience and theme. Changes go through
 * CharModel.inst, and the tests compare its values with the events it sends and with what reaches
 * the store. Values put into the store before a TestGame is built stand for those of an earlier
 * session.
 */
namespace Parlour.Tests;

public class PlayerTests
{
    /// <summary>
    /// A name is cut to 16 characters, as "Ada Lovelace, Co" shows. The cut comes before the unseen
    /// characters are dropped: in the last row they fill all 16 places, so "Ada" is lost and the
    /// name is empty.
    /// </summary>
    [Theory]
    [InlineData(" Ada\t", "Ada")]
    [InlineData("Ada Lovelace, Countess", "Ada Lovelace, Co")]
    // A joiner within an emoji, and one that parts two letters of a Persian word.
    [InlineData("\U0001F469\u200D\U0001F4BB", "\U0001F469\u200D\U0001F4BB")]
    [InlineData("\u0645\u06CC\u200C\u062E\u0648", "\u0645\u06CC\u200C\u062E\u0648")]
    [InlineData("\u00A0\u200B\u200D\u2028\uFEFF", "")]
    [InlineData("\u3164\u115F\u2800\uFE0F", "")]
    [InlineData("\u200B\u200B\u200B\u200B\u200B\u200B\u200B\u200B\u200B\u200B\u200B\u200B\u200B\u200B\u200B\u200BAda", "")]
    public void A_name_is_what_others_can_see(string typed, string name) => Assert.Equal(name, PlayerName.Read(typed));

    [Fact]
    public void Coins_stay_within_sense()
    {
        using var game = new TestGame(store => store.Set("gold", 100));
        var told = new List<object?>();
        CharModel.inst.AddListener(CharEvent.GOLDEN_UPDATE, told.Add);

        // From 100 coins this gain leads to 1,000,099. The next one, a full million, is ignored
        // without a complaint, and -5 is ignored with one. Neither sends an event, so told holds
        // two entries at the end.
        CharModel.inst.AddGold(999_999);
        CharModel.inst.AddGold(1_000_000);
        CharModel.inst.AddGold(-5);
        Assert.Equal(1_000_099, CharModel.inst.gold);
        // Spending more than there is empties the purse and doesn't go below zero.
        CharModel.inst.UseGold(2_000_000);

        Assert.Equal([1_000_099, 0], told);
        Assert.Equal(0, App.Store.Int("gold"));
        Assert.Equal(["-5 coins can't be added."], game.Complaints);

        // So full a purse takes no more, but it can still be spent from.
        CharModel.inst.InitGoldFromRemote(100_000_001);
        CharModel.inst.AddGold(5);
        CharModel.inst.UseGold(1);
        Assert.Equal(100_000_000, CharModel.inst.gold);
    }

    [Fact]
    public void A_gain_of_experience_raises_the_level_once_and_leaves_the_rest()
    {
        using var game = new TestGame();
        var player = CharModel.inst;
        player.level = 1;

        // One call raises the level by one at most, even if the experience would do for more.
        // Level 1 takes 60 of the 145 and leaves 85; the call with 0 then takes 80 for level 2 and
        // leaves 5; 95 more make up the 100 of level 3.
        player.AddExp(60 + 80 + 5);
        Assert.Equal((2, 85), (player.level, player.exp));
        player.AddExp(0);
        Assert.Equal((3, 5), (player.level, player.exp));
        player.AddExp(95);
        Assert.Equal((4, 0), (player.level, player.exp));

        // At the highest level nothing is taken off any more, so experience piles up.
        player.level = player.maxLevel;
        player.AddExp(100_000);
        Assert.Equal((210, 100_000), (player.level, player.exp));
    }

    [Fact]
    public void Every_level_has_its_row()
    {
        using var game = new TestGame();
        for (var level = 1; level <= CharModel.inst.maxLevel; level++)
            Assert.Equal(level, CharModel.inst.dicLevelData[level.ToString()].level);
    }

    [Fact]
    public void The_theme_colours_the_stage_and_comes_back_at_the_next_start()
    {
        using (var game = new TestGame(store => store.Set("GameTheme", 2)))
        {
            Assert.Equal("NIGHT", App.Stage.Palette.Name);
            var changes = 0;
            CharModel.inst.AddListener(CharEvent.GAME_THEME_CHANGE, _ => changes++);
            // Choosing the theme already in force sends no event, hence one change from two
            // assignments.
            CharModel.inst.gameTheme = GameTheme.NIGHT;
            CharModel.inst.gameTheme = GameTheme.CHRISTMAS;
            Assert.Equal(1, changes);
            Assert.Equal("CHRISTMAS", App.Stage.Palette.Name);
            Assert.Equal(1, App.Store.Int("GameTheme"));
        }

        // A number that no theme has, as a damaged store may hold it.
        using (var game = new TestGame(store => store.Set("GameTheme", 77)))
            Assert.Equal(GameTheme.NORMAL, CharModel.inst.gameTheme);
    }

    [Fact]
    public void Hints_of_old_times_are_paid_out()
    {
        // Each old hint is worth 50 coins. The key is removed with the payment, so another start
        // can't pay again, and the new sum is put among the values for the remote save.
        using var game = new TestGame(store => store.Set("tipsCnt", 2));
        Assert.Equal(100, CharModel.inst.gold);
        Assert.False(App.Store.Has("tipsCnt"));
        Assert.Equal(100, RemoteSaveManager.inst.GetDicForSave()["/gold"]);
    }
}
