/*
 * Drives the level editor through its window in a headless host: a board is drawn by clicks,
 * saved, searched for a solution, mended and loaded again; a second test turns table text into a
 * board. The first test is one long story in which each step rests on the board and the button
 * state that the steps before it left, so its parts can't change places. It writes a real level
 * file and deletes it in the end, also when an assertion fails.
 */
using Parlour.UI.Moonie;

namespace Parlour.Tests.Puzzles;

public sealed class MoonieEditorTests
{
    [Fact]
    public void A_board_is_drawn_saved_and_loaded_again()
    {
        using var game = new TestGame();
        var file = Path.Combine(LevelFiles.Folder, MoonieLevelData.Path(1, 999) + ".json");
        try
        {
            WindowManager.Open(WindowId.MOONIE_EDITOR);
            HeadlessHost.Run(0.3f);
            var pane = (UICreateMoonieLevel)WindowManager.Get(WindowId.MOONIE_EDITOR)!.ContentPane!;
            (pane.Field_X.Text, pane.Field_Y.Text) = ("7", "5");
            HeadlessHost.Click(pane.CreateMapBtn);
            Assert.Equal(35, pane.MapPar.NumChildren);
            Save("1_999");
            Assert.Contains("one start", pane.TextLog.Text);

            // The rim can't be changed; a second start takes the place of the first.
            HeadlessHost.Click(pane.SetPlayerBtn);
            // Cells are counted row by row, seven to a row. 9 becomes the start, then 8 does and 9
            // is a way again. The second press on the button lets touches set walls.
            Touch(0, 9, 8);
            HeadlessHost.Click(pane.SetPlayerBtn);
            Touch(12, 16, 17, 26);
            Assert.Equal("wall start way way way wall wall / wall way wall wall way way wall / wall way way way way wall wall", Shown());

            Save("my level");
            Assert.Contains("2_7", pane.TextLog.Text);
            Save("1_999");
            Assert.Equal("Saved level 1_999, not offered yet: see cfg/GameCfg. No solution was found: the marked cell is left",
                pane.TextLog.Text);
            // A board without a solution is written, yet Load gives null for it.
            Assert.Null(MoonieLevelData.Load(1, 999));
            // Cell 19 is lost because the figure runs past 18 on its way from 11 down to 25 and
            // can't stop beside it.
            Assert.Equal("wall start way way way wall wall / wall way wall wall way lost wall / wall way way way way wall wall", Shown());

            // The mark stays while the board around it is mended, until the next search, though that finds no start.
            HeadlessHost.Click(pane.SetPlayerBtn);
            // In this mode a touch on the start itself takes it away, so the search below has
            // none.
            Touch(0, 8);
            Assert.Equal("lost", Page(19));
            HeadlessHost.Click(pane.FindPathBtn);
            Assert.Equal("way", Page(19));
            Touch(8);
            HeadlessHost.Click(pane.SetPlayerBtn);
            Save("1_999");

            // The first touch only takes the mark away.
            Assert.Equal("lost", Page(19));
            Touch(19);
            Assert.Equal("way", Page(19));
            Touch(19);
            Save("1_999");
            Assert.StartsWith("Saved level 1_999", pane.TextLog.Text);
            Assert.Null(MoonieLevelData.Load(1, 999)!.FindFault());
            (pane.Field_X.Text, pane.Field_Y.Text) = ("1", "999");
            // For loading, the two size fields hold the two numbers of the level.
            HeadlessHost.Click(pane.LoadLevelBtn);
            Assert.Equal("wall start way way way wall wall / wall way wall wall way wall wall / wall way way way way wall wall", Shown());

            // A board whose solution is lost can still be mended.
            File.WriteAllText(file, Json.Write(new MoonieLevelData { levelData = MoonieLevelData.Load(1, 999)!.levelData }));
            HeadlessHost.Click(pane.LoadLevelBtn);
            Assert.Equal("Level 1_999", pane.TextLog.Text);

            void Touch(params int[] cells) => Array.ForEach(cells, cell => HeadlessHost.Click(pane.MapPar.GetChildAt(cell)));

            string Page(int cell) => ((UIMapl)pane.MapPar.GetChildAt(cell)).type.SelectedPage;

            string Shown() => string.Join(" / ", pane.MapPar.Children.Cast<UIMapl>().Chunk(7).Skip(1).SkipLast(1)
                .Select(row => string.Join(' ', row.Select(cell => cell.type.SelectedPage))));

            void Save(string name)
            {
                pane.LevelName.Text = name;
                HeadlessHost.Click(pane.SaveLevelBtn);
                HeadlessHost.Run(0.3f);
            }
        }
        finally
        {
            File.Delete(file);
        }
    }

    [Fact]
    public void Tables_become_boards()
    {
        var text = string.Join("\r\n", ["a", "", "", "", "", "0,0,0,0,", "0,5,1,0,", "0,3,x1,0,0,", "0,0,0,0,", "", "", "", ""]);
        // 0 and x1 become walls, 1 and 5 ways, 3 the start. The first table row gives the width 4,
        // which goes last, and the fifth value of the longer row is dropped.
        Assert.Equal([1, 1, 1, 1, 1, 2, 2, 1, 1, 9, 1, 1, 1, 1, 1, 1, 4], MoonieDraft.Import(text).levelData);
        Assert.Throws<FormatException>(() => MoonieDraft.Import("0,0"));
    }
}
