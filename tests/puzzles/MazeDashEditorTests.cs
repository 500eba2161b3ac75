/*
 * Tests the level editor in two ways. Some tests work on a MazeDashDraft alone: Take puts a tool
 * in hand, Touch applies it to a cell, and Generate returns null when all went well or else a
 * message. The others click through the window, which OpenWindow brings up once a TestGame exists,
 * and read the result from the pane or from the saved level file. Cells are numbered row by row
 * from 0. Tests that save a level delete its file in a finally block, as it lands in the folder of
 * level files.
 */
using Parlour.UI.MazeDash;

namespace Parlour.Tests.Puzzles;

public sealed class MazeDashEditorTests
{
    static readonly MazeDashConfigData Config = MazeDashConfigData.BuiltIn();

    static MazeDashDraft New(int rows, int columns) => new(Config, MazeDashDraft.NewLevel(1, 99, rows, columns, 1));

    /// <summary>Takes an item of this kind, as often as said, and places it.</summary>
    static void Place(MazeDashDraft draft, string kind, int cell, int times = 1)
    {
        // Take wants the place of the kind in the config's list of items, not its item id, so the
        // name is looked up in the order of dicItemData.
        var index = Config.dicItemData.Values.Select(type => type.itemName).ToList().IndexOf(kind);
        // Taking the arrow again turns it by a quarter: once gives RIGHT, twice DOWN, four times
        // UP. The single touch afterwards sets it down with the last direction.
        for (; times > 0; times--)
            draft.Take(MazeDashEditorState.ADD_ITEM, index);
        draft.Touch(cell);
    }

    static UIMazeDashEditorFrame OpenWindow()
    {
        LobbyModel.inst.Init4Dev();
        WindowManager.Open(WindowId.MAZE_DASH_EDITOR);
        HeadlessHost.Run(0.5f);
        return (UIMazeDashEditorFrame)WindowManager.Get(WindowId.MAZE_DASH_EDITOR)!.ContentPane!;
    }

    [Fact]
    public void An_arrow_turns_each_time_it_is_taken_again()
    {
        var draft = New(3, 3);
        Place(draft, "DIRECTION", 4, times: 4);
        Assert.Equal(MazeDashDirection.UP, draft.Direction);
        // UP is 3 and DOWN is 1: the first list holds the direction against the arrow, the second
        // the arrow's own.
        Assert.Equal([[1], [3], []], draft.Level.dicItemData[4].lstItemEffectParam);
        Place(draft, "NORMAL_WALL", 4);
        // The wall takes the arrow's place on the cell. Its first list has four entries where the
        // arrow's had one.
        Assert.Equal((1u, 4), (draft.Level.dicItemData[4].itemId, draft.Level.dicItemData[4].lstItemEffectParam[0].Count));
        draft.Take(MazeDashEditorState.DELETE_ITEM);
        draft.Touch(4);
        Assert.Empty(draft.Level.dicItemData);
    }

    [Fact]
    public void Two_touches_relate_cells_and_part_them()
    {
        var draft = New(3, 4);
        // The same pair is related twice, and the second round must not double the entries to [9,
        // 9] and [4, 4].
        foreach (var tool in new[] { MazeDashEditorState.ADD_ITEM_RELATION, MazeDashEditorState.ADD_ITEM_RELATION })
        {
            draft.Take(tool);
            Assert.Equal("Chosen: 4", draft.Touch(4));
            Assert.Equal("Related: 4 and 9", draft.Touch(9));
            Assert.Equal([9], draft.Level.dicPosRelation[4]);
            Assert.Equal([4], draft.Level.dicPosRelation[9]);
        }
        draft.Take(MazeDashEditorState.DELETE_ITEM_RELATION);
        draft.Touch(9);
        draft.Touch(4);
        Assert.All(draft.Level.dicPosRelation.Values, Assert.Empty);
        draft.Touch(1);
        draft.Touch(2);
        // Cells 1 and 2 were not related before. Parting them must not add entries for them, so
        // there are two and not four.
        Assert.Equal(2, draft.Level.dicPosRelation.Count);
    }

    [Fact]
    public void A_cell_that_is_closed_is_related_to_nothing_any_more()
    {
        var draft = New(2, 3);
        Place(draft, "LOCK", 1);
        Place(draft, "KEY", 5);
        draft.Level.RelateAllLockAndKey(Config);
        draft.Take(MazeDashEditorState.DELETE_ITEM);
        draft.Touch(5);
        draft.Take(MazeDashEditorState.SET_MAP, (int)MazeDashMapState.CANT_PASS);
        draft.Touch(5);
        Assert.Null(draft.Level.FindFault(Config));
    }

    [Fact]
    public void The_tools_stay_in_hand_when_another_level_is_opened()
    {
        var draft = New(2, 3);
        Place(draft, "DIRECTION", 1, times: 2);
        draft.Take(MazeDashEditorState.SET_MAP, (int)MazeDashMapState.CANT_PASS);
        // The third argument is the draft used before. The new one takes over its tool and arrow
        // direction but works on its own level, so the touch below closes cell 4 without a Take.
        var next = new MazeDashDraft(Config, New(3, 3).Level, draft);
        next.Touch(4);
        Assert.Equal((MazeDashMapState.CANT_PASS, draft.Direction), (next.Level.lstMapData[4], next.Direction));
    }

    [Fact]
    public void The_answer_reckons_with_keys_that_nobody_related()
    {
        // Without its key the lock would open for the first thing that vanishes: a wrong answer would be stored.
        var draft = New(2, 3);
        Place(draft, "LOCK", 1);
        Place(draft, "KEY", 5);
        Assert.Null(draft.Generate());
        Assert.Equal([5], draft.Level.dicPosRelation[1]);
        // From 0 the snake goes down to 3, right over 4 to the key on 5, up to 2 and left into the
        // lock on 1, which is open by then.
        Assert.Equal([MazeDashDirection.DOWN, MazeDashDirection.RIGHT, MazeDashDirection.UP, MazeDashDirection.LEFT],
            draft.Level.staAnswer);

        draft.Take(MazeDashEditorState.SET_PLAYER, 0);
        draft.Touch(4);
        draft.Take(MazeDashEditorState.SET_MAP, (int)MazeDashMapState.CANT_PASS);
        draft.Touch(2);
        // The snake now starts on 4 and cell 2 is closed. Going left ends on 0 before the shut
        // lock, and going right ends on the key with no way out.
        Assert.Equal("nobody can fill it", draft.Generate());
        draft.Touch(4);
        Assert.Equal("a snake has no cell to start on", draft.Generate());
        // Whoever saves it so can go on with it later.
        Assert.Null(draft.Level.FindFault(Config, isDraft: true));
        draft.Level.dicItemData[1].itemId = 99;
        draft.Take(MazeDashEditorState.SET_PLAYER, 0);
        draft.Touch(0);
        Assert.Contains("none that the game knows", draft.Generate());
        draft.Take(MazeDashEditorState.SET_MAP, (int)MazeDashMapState.CANT_PASS);
        draft.Touch(1);
        // Closing a cell leaves its item there. This fault is told ahead of the unknown id 99,
        // which is still in the level.
        Assert.Equal("an item lies on cell 1, which isn't open", draft.Generate());
    }

    /// <summary>Here the second snake, if it moved first, would take a cell that the arrow leads the first one into.</summary>
    [Fact]
    public void An_answer_counts_for_the_snakes_in_their_own_order()
    {
        var draft = new MazeDashDraft(Config, MazeDashDraft.NewLevel(1, 99, 2, 3, 2));
        Place(draft, "DIRECTION", 1, times: 2);
        draft.Take(MazeDashEditorState.SET_PLAYER, 1);
        draft.Touch(3);
        Assert.Null(draft.Generate());
        Assert.Null(draft.Finish());
        // The first snake goes from 0 to 1, where the arrow turns it down to 4, and so it bars the
        // second one on 3. Then it goes right to 5 and up to 2.
        Assert.Equal([MazeDashDirection.RIGHT, MazeDashDirection.RIGHT, MazeDashDirection.UP], draft.Level.staAnswer);
    }

    [Fact]
    public void A_level_is_saved_half_done_and_opened_again()
    {
        using var game = new TestGame();
        var pane = OpenWindow();
        var file = Path.Combine(LevelFiles.Folder, MazeDashIOTool.GetPath(1, 999) + ".json");
        (pane.txtLevel.Text, pane.txtPlayerCount.Text) = ("999", "2");
        HeadlessHost.Click(pane.btnConfirm);
        try
        {
            HeadlessHost.Click(pane.btnSaveLevel);
            Assert.Equal("Saved level 1_999, not offered yet: see cfg/GameCfg. It can't be played: two snakes start on the same cell",
                pane.txtEditorState.Text);
            // Sizes are only for new levels.
            (pane.txtRowCount.Text, pane.txtColCount.Text, pane.txtPlayerCount.Text) = ("", "99", "1");
            pane.txtCurrLevel.Text = "";
            HeadlessHost.Click(pane.btnConfirm);
            // The file brings its own two snakes and 25 cells, whatever the fields for a new level
            // say. The emptied title must be filled in again.
            Assert.Equal(("1_999", 2, 25),
                (pane.txtCurrLevel.Text, pane.lstPlayer.NumChildren, MazeDashIOTool.LoadLevelData(1, 999)!.lstMapData.Count));
            // There is no level 997, so now the sizes are looked at and refused, and the level
            // that was open stays open.
            pane.txtLevel.Text = "997";
            HeadlessHost.Click(pane.btnConfirm);
            Assert.Equal(("1_999", "Boards have up to 12 rows and columns, and up to 4 snakes"),
                (pane.txtCurrLevel.Text, pane.txtEditorState.Text));
        }
        finally
        {
            File.Delete(file);
        }
    }

    [Fact]
    public void A_level_that_has_changed_is_saved_without_its_old_answer()
    {
        // Hints would follow it into a dead end.
        using var game = new TestGame();
        var pane = OpenWindow();
        var file = Path.Combine(LevelFiles.Folder, MazeDashIOTool.GetPath(1, 998) + ".json");
        (pane.txtLevel.Text, pane.txtRowCount.Text, pane.txtColCount.Text) = ("998", "2", "2");
        HeadlessHost.Click(pane.btnConfirm);
        HeadlessHost.Click(pane.btnGenerateAnswer);
        try
        {
            Assert.Equal(3, AnswerAfterSaving());
            HeadlessHost.Click(pane.lstMap.GetChildAt(1));
            var board = pane.frmContent.Children.OfType<UIMazeDashPlayFrame>().Single();
            // On a board of two by two, three quarters of the width and height is the middle of
            // cell 3.
            HeadlessHost.Click(board.LocalToGlobal(new SKPoint(board.Width * 0.75f, board.Height * 0.75f)));
            Assert.Equal(0, AnswerAfterSaving());
        }
        finally
        {
            File.Delete(file);
        }

        int AnswerAfterSaving()
        {
            HeadlessHost.Click(pane.btnSaveLevel);
            return MazeDashIOTool.LoadLevelData(1, 998)!.staAnswer.Count;
        }
    }

    [Fact]
    public void The_window_opens_a_level_and_shows_every_change()
    {
        using var game = new TestGame();
        var pane = OpenWindow();
        (pane.txtMode.Text, pane.txtLevel.Text) = ("4", "7");
        HeadlessHost.Click(pane.btnConfirm);
        Assert.Equal("4_7", pane.txtCurrLevel.Text);
        var items = Board().Children.OfType<UIMazeDashItemRender>().Count();
        Assert.Equal(MazeDashIOTool.LoadLevelData(4, 7)!.dicItemData.Count, items);

        HeadlessHost.Click(pane.btnDeleteItem);
        // The hand slips into the next cell.
        var item = Board().Children.OfType<UIMazeDashItemRender>().First();
        // The press begins 4 units inside the right edge and the drag ends beyond it. The cell
        // where it began must be the one that counts.
        var at = item.LocalToGlobal(new SKPoint(item.Width - 4, item.Height / 2));
        HeadlessHost.Drag(at, at + new SKPoint(12, 0));
        Assert.Equal(items - 1, Board().Children.OfType<UIMazeDashItemRender>().Count());
        HeadlessHost.Click(pane.btnGenerateAnswer);
        Assert.Contains("nswer", pane.txtEditorState.Text);

        // Also where holes are dark.
        App.Stage.Palette = Palette.All["NIGHT"];
        // One mark is hidden between two pictures. If it didn't stand out from the ground, they
        // would be alike and the difference 0.
        using var marked = HeadlessHost.Picture();
        Board().Children.OfType<UIMazeDashEditorMapRender>().First().Visible = false;
        using var bare = HeadlessHost.Picture();
        Assert.NotEqual(0, Engine.Toolkit.Difference(marked, bare));
        Assert.Empty(game.Complaints);

        UIMazeDashPlayFrame Board() => pane.frmContent.Children.OfType<UIMazeDashPlayFrame>().Single();
    }
}
