/*
 * Runs the 2048 game's SaveManager against a prepared App.Store and checks what it reads, moves
 * and writes. The callback given to TestGame fills the store first. Load then fills the shared
 * StaticData2048.inst, a test may change that data, and SaveGame or SaveRated writes back to the
 * store. The data is static, so its values mean something only after the Load of the same test.
 */
using Parlour.G2048;

namespace Parlour.Tests;

public class Save2048Tests
{
    /// <summary>
    /// The board passes through loading and saving as plain text, so the tests compare it whole.
    /// </summary>
    const string Board = "2-4-0-0-0-0-0-0-0-0-0-0-0-0-0-0-4";

    static StaticData2048 Data => StaticData2048.inst;

    [Fact]
    public void The_first_run_founds_the_record_and_chooses_the_theme()
    {
        using var game = new TestGame();
        // True tells that Load found no record of its own and founded one, which is why the second
        // call below returns false.
        Assert.True(SaveManager.Load());
        Assert.Equal(("{\"s\":0}", "{\"v\":0,\"g\":0,\"b\":{},\"l\":{}}", 5),
            (App.Store.Text("2048.json_save"), App.Store.Text("2048.json_history"), App.Store.Int("theme")));
        Assert.Equal("1.0.0", App.Store.Text("2048.first_version"));
        Assert.False(SaveManager.Load());
    }

    [Theory]
    [InlineData("{\"b\":1234,\"l\":\"" + Board + "\"}")]
    [InlineData("{\"v\":0,\"g\":0,\"b\":{\"0\":1234},\"l\":{\"0\":\"" + Board + "\"}}")]
    public void Records_of_older_versions_move_to_the_games_own_key(string record)
    {
        using var game = new TestGame(store => store.Set("json_history", record));
        Assert.False(SaveManager.Load());
        // In the first record the score and the board stand bare. Both become entry 0, just like
        // the entries of the second record.
        Assert.Equal((1234, Board, 0), (Data._bestScore[0], Data.savedgrid[0], Data.themeChosen));
        Assert.Equal($"{{\"v\":0,\"g\":0,\"b\":{{\"0\":1234}},\"l\":{{\"0\":\"{Board}\"}}}}",
            App.Store.Text("2048.json_history"));
        Assert.False(App.Store.Has("json_history"));
    }

    [Theory]
    [InlineData("{\"g\":{\"0\":1},\"b\":{\"0\":230}}")]
    [InlineData("no record")]
    public void The_dice_games_record_stays_untouched(string record)
    {
        // In the first case g is an object, where the records of 2048 have a number. The best
        // score then stays 0 instead of 230, so nothing was taken over.
        using var game = new TestGame(store => store.Set("json_history", record));
        Assert.True(SaveManager.Load());
        SaveManager.SaveGame(false);
        Assert.Equal((record, 0), (App.Store.Text("json_history"), Data._bestScore[0]));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Each_size_keeps_its_own_game_and_the_larger_best_score()
    {
        using var game = new TestGame(store =>
            store.Set("2048.json_history", "{\"v\":0,\"g\":3,\"b\":{\"1\":900,\"3\":70},\"l\":{\"3\":\"old\"}}"));
        SaveManager.Load();
        Assert.Equal(3, Data._gridType);
        (Data._gridType, Data.savedgrid[1], Data._bestScore[1]) = (1, Board, 800);
        // Saving merges: the 800 in memory doesn't replace the stored 900, and size 3 keeps its
        // entries.
        SaveManager.SaveGame(false);
        Assert.Equal($"{{\"v\":0,\"g\":1,\"b\":{{\"1\":900,\"3\":70}},\"l\":{{\"3\":\"old\",\"1\":\"{Board}\"}}}}",
            App.Store.Text("2048.json_history"));
    }

    [Fact]
    public void The_look_and_the_answer_about_stars_outlive_the_program()
    {
        using var game = new TestGame(store =>
        {
            store.Set("2048.json_save", "{}");
            store.Set("theme", 2);
            store.Set("rated", 0);
            store.Set("losses", 6);
        });
        SaveManager.Load();
        // The key rated counts by being there, even with the value 0. With it, the 6 stored losses
        // no longer matter.
        Assert.Equal((2, true, 0), (Data.themeChosen, Data._rated, Data._number_of_losses));
    }

    [Fact]
    public void Lost_games_count_until_the_player_has_rated()
    {
        using var game = new TestGame(store => store.Set("losses", 6));
        SaveManager.Load();
        SaveManager.SaveGame(lost: true);
        Assert.Equal(7, App.Store.Int("losses"));
        SaveManager.SaveRated();
        SaveManager.SaveGame(lost: true);
        Assert.Equal((7, true), (App.Store.Int("losses"), App.Store.Has("rated")));
    }

    [Fact]
    public void A_damaged_record_is_kept_aside()
    {
        using var game = new TestGame(store => store.Set("2048.json_history", "{\"v\":0,\"b\":7"));
        SaveManager.Load();
        // The record breaks off before its last bracket. Its text is copied unchanged to a second
        // key.
        Assert.Equal("{\"v\":0,\"b\":7", App.Store.Text("2048.json_history.damaged"));
        Assert.Single(game.Complaints);
    }
}
