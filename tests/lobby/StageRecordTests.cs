/*
 * Checks the record that StageModel keeps of a solved stage, from its best time to its text in the
 * store and its removal. The second test starts from stored text that is incomplete or unreadable
 * and checks which records are left, and whether the pass counts had to replace them.
 */
namespace Parlour.Tests;

public sealed class StageRecordTests
{
    [Fact]
    public void The_best_time_of_a_stage_stays()
    {
        using var game = new TestGame();
        var model = StageModel.inst;
        // Lower is better: 250 replaces 300, the later 400 is ignored, and an equal time changes
        // nothing.
        foreach (var (time, best) in new[] { (300, 300), (250, 250), (400, 250), (250, 250) })
        {
            model.UpdateRecord(GameName.SUDOKU, 1, 3, time);
            Assert.Equal(best, model.GetRecord(GameName.SUDOKU, 1, 3)!.t);
        }
        Assert.True(model.HasPassed(GameName.SUDOKU, GameMode.EASY, 3));
        Assert.False(model.HasPassed(GameName.SUDOKU, GameMode.NORMAL, 3));
        // A record's key joins level number and stage, so stage 3 of EASY, level 1, is 1_3.
        Assert.Equal("""{"keys":["1_3"],"values":[{"lv":1,"stg":3,"t":250}]}""", App.Store.Text("sudoku"));
        Assert.Null(model.GetRecord(GameName.DEF, 1, 3));

        model.DeleteRecord(GameName.SUDOKU, 1, 3, true);
        Assert.Equal("""{"keys":[],"values":[]}""", App.Store.Text("sudoku"));
        // A deleted record must leave the remote save too, not just the local text.
        Assert.DoesNotContain("/sudoku/1_3", RemoteSaveManager.inst.GetDicForSave().Keys);
    }

    [Theory]
    // The key without a value has no partner; records of no stage are dropped.
    [InlineData("""{"keys":["1_1","1_2"],"values":[{"lv":1,"stg":1,"t":9}]}""", "1_1", false)]
    [InlineData("""{"keys":["1_1","0_2","1_0"],"values":[{"lv":1,"stg":1,"t":0},{"lv":0,"stg":2,"t":0},{"lv":1,"stg":0,"t":0}]}""", "1_1",
        false)]
    [InlineData("""{"keys":["1_1","1_2"],"values":[null,{"lv":1,"stg":2,"t":0}]}""", "1_2", false)]
    // What can't be read comes back from the pass counts.
    [InlineData("""{"keys":["1_1","1_2"],"val""", "1_1 1_2 1_3 3_1", true)]
    [InlineData("[]", "1_1 1_2 1_3 3_1", true)]
    public void Stored_records_survive_what_happened_to_their_text(string text, string keys, bool isDamaged)
    {
        using var game = new TestGame(store =>
        {
            store.Set("FLOW", text);
            // These counts matter just for unreadable text: 3 in EASY and 1 in HARD yield 1_1 to
            // 1_3 and 3_1. Where the text can be read they add nothing, so the first row keeps 1_1
            // alone.
            store.Set("PassFLOW_EASY", 3);
            store.Set("PassFLOW_HARD", 1);
        });
        Assert.Equal(keys, string.Join(' ', StageModel.inst.GetAllRecord(GameName.FLOW)!.Keys.Order()));
        // Unreadable text is set aside under a key of its own before new records take its place,
        // and a complaint is logged with it.
        Assert.Equal(isDamaged ? text : "", App.Store.Text("FLOW.damaged"));
        Assert.Equal(isDamaged, game.Complaints.Count > 0);
    }
}
