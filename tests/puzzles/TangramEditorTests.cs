/*
 * Takes the tangram level editor through its life with one level, by way of its own buttons and
 * text boxes. The local functions Open and After click a button and answer with the state line
 * that the editor then shows, so each step is judged by what its user reads. The steps build on
 * each other: a new level is saved, replaced on disk by a real one, read, saved again, and at last
 * damaged.
 */
using Parlour.UI.Tangram;

namespace Parlour.Tests.Puzzles;

public sealed class TangramEditorTests
{
    [Fact]
    public void A_level_is_begun_saved_and_opened_again()
    {
        using var game = new TestGame();
        // The file of level 1_999 is written, replaced and deleted below, so the number must not
        // belong to a real level.
        var file = Path.Combine(LevelFiles.Folder, TangramIOManager.GetPath(GameName.TANGRAM, 1, 999) + ".json");
        Array.Find(Rooms.Editors, editor => editor.Name == "tangram")!.Open();
        HeadlessHost.Run(0.3f);
        var pane = (UITangramEditorFrame)WindowManager.Get(WindowId.TANGRAM_EDITOR)!.ContentPane!;
        Assert.Equal("Not saved: no level is open", After(pane.btnSaveLevel));
        // A level that is not a whole number is refused before anything is opened, so saving still
        // has nothing to save.
        Assert.Contains("whole number", Open("1", "../9"));
        Assert.Equal("Not saved: no level is open", After(pane.btnSaveLevel));

        try
        {
            (pane.txtRowCount.Text, pane.txtColCount.Text) = ("8", "12");
            // No file exists yet, so the board begins with the size in the boxes.
            Open("1", "999");
            Assert.StartsWith("Saved level 1_999", After(pane.btnSaveLevel));
            var begun = File.ReadAllText(file);
            Assert.StartsWith("""{"lineCount":8,"columnCount":12,"canPlaceContainer":{"vertices":[]},"basePoint":[],"lstPolygon":[],""",
                begun);

            // A real level brings its own size, and is written as it was read.
            var real = Resources.Text(TangramIOManager.GetPath(GameName.TANGRAM, 2, 5))!;
            File.WriteAllText(file, real);
            // The refused attempt leaves the row box empty, so the "10" below can only come from
            // the level.
            pane.txtRowCount.Text = "";
            Assert.Contains("whole number", Open("1", "998"));
            Assert.Equal("Level 1_999 has 6 pieces", Open("1", "999"));
            // With the file gone, the save must write it anew from what the editor holds.
            File.Delete(file);
            Assert.Equal("10", pane.txtRowCount.Text);
            After(pane.btnSaveLevel);
            Assert.Equal(real, File.ReadAllText(file));

            File.WriteAllText(file, begun);
            Assert.Equal("Level 1_999 is an empty board", Open("1", "999"));
            Assert.Equal(("8", "12"), (pane.txtRowCount.Text, pane.txtColCount.Text));
            File.WriteAllText(file, "{");
            Assert.Equal("That level's file is damaged", Open("1", "999"));
        }
        finally
        {
            File.Delete(file);
        }

        string Open(string mode, string level)
        {
            (pane.txtMode.Text, pane.txtLevel.Text) = (mode, level);
            return After(pane.btnConfirm);
        }

        string After(Element button)
        {
            HeadlessHost.Click(button);
            return pane.txtEditorState.Text;
        }
    }
}
