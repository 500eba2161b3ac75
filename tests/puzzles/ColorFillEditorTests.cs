/*
 * Tests the colour-fill level editor at two depths. The first tests paint on a bare ColorFillDraft
 * and read back its level, its cells and the message of Build, which is null when nothing is
 * wrong. The last one runs the whole app without a screen, types into the editor's fields, drags
 * over its grid and saves. It then reads the file through the game's own loader, so editor and
 * game must agree on folder, name and format.
 */
using Parlour.ColorGrid;
using Parlour.UI.ColorFill;

namespace Parlour.Tests.Puzzles;

public class ColorFillEditorTests
{
    /// <summary>
    /// Makes a strip one cell wide and paints it red in the order given. That order is what
    /// matters, as the draft takes each snake's course from it.
    /// </summary>
    static ColorFillDraft Painted(int cells, params int[] way)
    {
        var draft = new ColorFillDraft(1, 1, cells, 1);
        foreach (var idx in way)
            draft.Paint(idx, ColorType.RED);
        return draft;
    }

    [Fact]
    public void Cells_join_a_snake_in_the_order_of_painting_and_erasing_one_takes_all_after_it()
    {
        var draft = Painted(5, 0, 1, 2, 3, 4);
        Assert.Null(draft.Build());
        Assert.Equal([0, 1, 2, 3, 4], draft.Level.lstGridData.Select(cell => cell.pt));
        // Erasing the second cell clears 2, 3 and 4 too, since they were painted after it. Only
        // cell 0 keeps its red.
        draft.Paint(1, ColorType.NONE);
        Assert.Equal([ColorType.RED, ColorType.NONE, ColorType.NONE, ColorType.NONE, ColorType.NONE],
            draft.Cells.Select(cell => cell.colorType));
        Assert.Equal("a cell has no colour", draft.Build());
        // All three cells are red here, yet 0 and 2 don't touch, so the order alone breaks the
        // snake.
        Assert.Contains("RED snake is broken", Painted(3, 0, 2, 1).Build());
        Assert.Contains("RED snake is broken", Painted(4, 0, 2).Build());
    }

    [Fact]
    public void A_cell_carries_one_thing_and_the_same_brush_takes_it_away()
    {
        var draft = Painted(3, 0, 1, 2);
        // Names everything that cell 1 carries, so a single word in the result also proves that
        // the thing before it has gone.
        string On()
        {
            var level = draft.Level;
            return ((level.lstKeys!.Contains(1) ? "key " : "") + (level.lstLocks!.Contains(1) ? "lock " : "")
                + (level.lstLimitNumList!.Contains(1) ? "number " : "") + level.lstArrowList!.Find(a => a.idx == 1)?.dir).Trim();
        }

        // The steps build on each other: the key replaces the lock, the second key leaves nothing,
        // and UP_LEFT replaces UP. Changing their order changes what is expected.
        foreach (var (brush, expected) in new[]
        {
            (BrushState.SET_LOCK, "lock"), (BrushState.SET_KEY, "key"), (BrushState.SET_KEY, ""), (BrushState.SET_ARROW_UP, "UP"),
            (BrushState.SET_UP_LEFT, "UP_LEFT"),
            (BrushState.SET_UP_LEFT, ""), (BrushState.SET_LIMIT_NUM, "number"), (BrushState.SET_ARROW_RIGHT, "RIGHT"),
        })
        {
            Assert.False(draft.Touch(1, brush, ColorType.NONE));
            Assert.Equal(expected, On());
        }

        // On a hole these brushes only take the hole away.
        draft.Touch(1, BrushState.SET_UN_USE, ColorType.NONE);
        Assert.Equal([1], draft.Level.lstUnusePoint!);
        Assert.True(draft.Touch(1, BrushState.SET_KEY, ColorType.NONE));
        // The key brush took the hole away but laid no key, and the arrow from the last step of
        // the loop is still there.
        Assert.Empty(draft.Level.lstUnusePoint!);
        Assert.Equal("RIGHT", On());
    }

    [Fact]
    public void A_painted_level_is_written_to_where_the_game_reads_it()
    {
        using var app = new App(new HeadlessHost(), new Store());
        Start.Edit(Array.Find(Rooms.Editors, editor => editor.Name == "colorfill")!);
        HeadlessHost.Run(0.5f);
        var pane = (UIColorFillEditor)WindowManager.Get(WindowId.COLORFILL_EDIT)!.ContentPane!;
        (pane.lblClass.Text, pane.lblLevel.Text, pane.lblColCount.Text, pane.lblRowCount.Text) = ("1", "998", "x", "1");
        HeadlessHost.Click(pane.BtnLoad);
        pane.lblColCount.Text = "17";
        HeadlessHost.Click(pane.BtnLoad);
        Assert.Contains("over 16 columns", pane.lblSaveTip.Text);
        Assert.Equal(0, pane.ListGrid.NumChildren);
        pane.lblColCount.Text = "2";
        // Goes from level 998 to 999 and from 2 columns to 3, which the file name and the three
        // cells below rely on.
        HeadlessHost.Click(pane.BtnNextLevel);
        HeadlessHost.Click(pane.BtnNextCol);
        HeadlessHost.Click(pane.BtnLoad);
        Assert.Equal("", pane.lblSaveTip.Text);
        // A press is enough for a colour, but not for a tool.
        Assert.Equal((false, true), (IsTakenByPress(pane.btnLock), IsTakenByPress(pane.BtnColorRed)));
        // Cells are 140 wide in a single row, so the middle of cell 1 is at (210, 70) within the
        // grid.
        SKPoint At(int cell) => pane.ListGrid.LocalToGlobal(new SKPoint((cell + 0.5f) * 140, 70));
        // Covers only two of the three cells, so the save that follows must be refused and leave
        // no file behind.
        HeadlessHost.Drag(At(0), At(1));
        HeadlessHost.Click(pane.BtnSave);
        var file = Path.Combine(LevelFiles.Folder, ColorFillLoadTool.Path(GameName.COLOR_FILL, 1, 999) + ".json");
        Assert.Contains("a cell has no colour", pane.lblSaveTip.Text);
        Assert.False(File.Exists(file));
        HeadlessHost.Click(At(2));

        try
        {
            HeadlessHost.Click(pane.BtnSave);
            Assert.StartsWith("Saved level 1_999, not offered yet: see cfg/GameCfg  ", pane.lblSaveTip.Text);
            // Once the brief counts 999 stages the level is on offer, and the same save no longer
            // adds the remark about the configuration.
            LobbyUtils.FetchLevelBrief(GameName.COLOR_FILL, GameMode.EASY)!.stageNum = 999;
            HeadlessHost.Click(pane.BtnSave);
            Assert.StartsWith("Saved level 1_999  ", pane.lblSaveTip.Text);
            Assert.Equal(System.Text.Encoding.UTF8.Preamble, File.ReadAllBytes(file).AsSpan(0, 3));
            Assert.Equal([0, 1, 2], ColorFillLoadTool.LoadLevelData(1, 999, GameName.COLOR_FILL)!.lstGridData.Select(cell => cell.pt));
        }
        finally
        {
            // The level lies in the folder that the game reads, so it has to go even when an
            // assertion fails.
            File.Delete(file);
        }

        // Selected is read while the pointer is still down, which tells a button that reacts to
        // the press from one that waits for the release. The release and the short run afterwards
        // leave the pointer free for the next check.
        static bool IsTakenByPress(Button button)
        {
            var middle = button.LocalToGlobal(new SKPoint(button.Width / 2, button.Height / 2));
            HeadlessHost.Hold(middle);
            var isTaken = button.Selected;
            App.Input.PostRelease(middle);
            HeadlessHost.Run(0.1f);
            return isTaken;
        }
    }
}
