/*
 * Checks the block puzzle at two levels. Some tests ask the rules, the level reader, the solver
 * and the level maker directly, with a tiny board, hand-cut shapes or stored levels. The others
 * start a headless game, open a stage through Enter or a window on the tiny board, drag and click
 * like a player, and compare where shapes lie with the cells that the level names. Frame, Shape
 * and LayWrong read the game's global state, so a game must be running with its play window open
 * before they are used, and HeadlessHost.Run must pass the time that an animation needs.
 */
using Parlour.UI.Block;

namespace Parlour.Tests.Puzzles;

public sealed class BlockTests
{
    /// A board of three by three without its middle, an L, a bar and a single cell.
    static readonly BlockLevelData Ring = new()
    {
        mapWidth = 3, mapHeight = 3, lstMapGrid = [.. "111101111".Select(c => (BlockMapGridState)(c - '0'))],
        lstShape =
        [
            new() { width = 2, height = 2, lstGrid = [1, 0, 1, 1], tipPos = 3 },
            new() { width = 3, height = 1, lstGrid = [1, 1, 1], tipPos = 0 },
            new() { width = 1, height = 1, lstGrid = [1], tipPos = 8 },
        ],
    };

    /// <summary>
    /// Looked up again at each use, so it follows whichever play window is open. Without one, or in
    /// a window of another kind, it throws.
    /// </summary>
    static UIBlockFrame Frame => (UIBlockFrame)GamePlayMonitor.PlayWindow!.ContentPane!;
    /// <summary>
    /// Sorts by Data and not by place in the layer, so it finds the right shape only after Enter
    /// has numbered the views. Tests that open a window themselves take theirs from the layer right
    /// after opening.
    /// </summary>
    static UIBlockShapeFrame Shape(int index) =>
        Frame.frmPlay.frmShapesLayer.Children.OfType<UIBlockShapeFrame>().OrderBy(view => view.Data).ElementAt(index);

    /// <summary>
    /// Joins a stage as from the lobby and returns its level, read separately from the same store,
    /// so that tests know the right cells.
    /// </summary>
    static BlockLevelData Enter(GameMode mode, int stage)
    {
        LobbyUtils.JoinGame(stage, mode, GameName.BLOCK);
        HeadlessHost.Run(0.5f);
        // Numbers the views while they still stand in the order of lstShape. Shape relies on these
        // numbers later, whatever happens to the order in the layer. A number that is already
        // there is kept.
        foreach (var (index, view) in Frame.frmPlay.frmShapesLayer.Children.Index())
            view.Data ??= index;
        // Levels are stored under the mode's value plus one, here and in Level.
        return BlockIOManager.LoadLevelData((int)mode + 1, stage)!;
    }

    static SKPoint Middle(Element element) => element.LocalToGlobal(new SKPoint(element.Width / 2, element.Height / 2));

    /// <summary>Where a finger must be that holds a shape by its middle over its cell.</summary>
    internal static SKPoint FingerFor(BlockLevelData level, int index, int position)
    {
        // Column and row come from the cell's number, and half the shape's box is added to reach
        // its middle. For the L of Ring at cell 3 that is column 0 + 1 and row 1 + 1, so the
        // finger goes one cell width right and two down from the board's corner.
        var (area, shape) = (Frame.frmPlay.gpMapArea, level.lstShape[index]);
        var grid = area.Width / level.mapWidth;
        return area.LocalToGlobal(new SKPoint((position % level.mapWidth + shape.width / 2f) * grid,
            (position / level.mapWidth + shape.height / 2f) * grid));
    }

    /// <summary>
    /// Reads the level of the stage that is selected now, for helpers that aren't handed one.
    /// </summary>
    internal static BlockLevelData Level => BlockIOManager.LoadLevelData((int)GameSltInfo.mode + 1, GameSltInfo.num)!;

    /// <summary>Lays a shape where it doesn't belong, clear of the place of another one.</summary>
    internal static (int Index, int Cell) LayWrong(int beside)
    {
        var level = Level;
        // A model of its own, in which only the shape beside lies, and lies right. Its rules then
        // refuse each cell that would cover that place, without touching the running game.
        var rules = new BlockModelProxy(new(level, 2, 1) { dicPlacedShape = { [beside] = level.lstShape[beside].tipPos } });
        // Takes the first pair of shape and cell that the rules allow but the level doesn't name.
        // First throws if the level has no such pair.
        var (index, wrong) = (from shape in Enumerable.Range(0, level.lstShape.Count)
                              from cell in Enumerable.Range(0, level.Cells.Count)
                              where shape != beside && cell != level.lstShape[shape].tipPos
                                  && rules.CanPlaceShape(level.Cells.Column(cell), level.Cells.Row(cell), shape)
                              select (shape, cell)).First();
        // The drag starts in the tray, so the chosen shape must not have been laid before.
        HeadlessHost.Drag(Middle(Frame.frmPlay.frmNotPlacedPos.Wells[index]), FingerFor(level, index, wrong));
        return (index, wrong);
    }

    static bool LiesAt(BlockLevelData level, int index, int position) => LiesAt(level, Shape(index), position);

    static bool LiesAt(BlockLevelData level, Element shape, int position)
    {
        // Shapes and the shadow are compared by X and Y in the coordinates of the board area, so
        // this tells where a shape belongs now, not where a running animation draws it. The tenth
        // of a unit allows for rounding.
        var area = Frame.frmPlay.gpMapArea;
        var grid = area.Width / level.mapWidth;
        var place = new SKPoint(area.X + position % level.mapWidth * grid, area.Y + position / level.mapWidth * grid);
        return SKPoint.Distance(new(shape.X, shape.Y), place) < 0.1f;
    }

    /// <summary>A board that is cut into shapes, each named by a letter from A on.</summary>
    static BlockLevelData Cut(params string[] rows)
    {
        // All rows must be as long as the first, as the cells are numbered row by row over the
        // joined text. Shapes come in the order of their letters: A is shape 0, B is shape 1.
        var (width, owners) = (rows[0].Length, string.Concat(rows));
        return new()
        {
            mapWidth = width, mapHeight = rows.Length, lstMapGrid = [.. owners.Select(_ => BlockMapGridState.CAN_PLACE)],
            // The box of each is as large as the board.
            lstShape = [.. owners.Distinct().Order().Select(name => new BlockShapeData
            {
                width = width, height = rows.Length, lstGrid = [.. owners.Select(owner => owner == name ? 1 : 0)],
            })],
        };
    }

    [Fact]
    public void A_shape_needs_open_cells_without_other_shapes_and_finds_the_nearest()
    {
        // Ring's cells are 0 to 8 with 4 closed. At their own places the L covers 3, 6 and 7, the
        // bar 0 to 2 and the single cell 8.
        var model = new BlockModel(Ring, 2, 1);
        var rules = new BlockModelProxy(model);
        // Columns and lines run from -1 to 3, one beyond the board on each side, so places that
        // stick out are asked for too.
        var places = from line in Enumerable.Range(-1, 5)
                     from column in Enumerable.Range(-1, 5)
                     where rules.CanPlaceShape(column, line, 0)
                     select (column, line);
        // The L needs its corner cell, the one below and the one right of that. At (0, 0) and (1,
        // 0) it would cover the closed middle, at (1, 1) it would start there, which leaves (0,
        // 1).
        Assert.Equal([(0, 1)], places);
        // The search has a limit: from (2, 3) the free place is two columns and two lines away and
        // is found, from (3, 1) it is three columns away and isn't.
        Assert.Equal((0, 1), rules.GetNearestCanPlacePos(2, 3, 0));
        Assert.Null(rules.GetNearestCanPlacePos(3, 1, 0));
        // Four places are equally near to the closed middle: it is the one further left.
        Assert.Equal((0, 1), rules.GetNearestCanPlacePos(1, 1, 2));

        // With the L at cell 3, its own cells don't bar it from staying there, but cell 6 is taken
        // for the single cell. The top row is still free for the bar, and with one of three shapes
        // laid the game isn't finished.
        model.dicPlacedShape[0] = 3;
        Assert.True(rules.CanPlaceShape(0, 1, 0));
        Assert.False(rules.CanPlaceShape(0, 2, 2));
        Assert.True(rules.CanPlaceShape(0, 0, 1));
        Assert.False(rules.IsGameFinish);
    }

    [Fact]
    public void In_the_first_stage_each_shape_has_one_place_and_a_hand_shows_it_in_any_order()
    {
        using var game = TestGame.InLobby();
        var level = Enter(GameMode.EASY, 1);
        var hand = Frame.frmPlay.Children.OfType<UI.Common.UICommonGuideFrame>().Single();
        // Drags a shape from its well in the tray, so each can be carried only once here.
        void Carry(int index, int position) => HeadlessHost.Drag(Middle(Frame.frmPlay.frmNotPlacedPos.Wells[index]),
            FingerFor(level, index, position));

        // Starts with the last shape, to show that the guide doesn't depend on the order. It stays
        // at the first shape that is still missing.
        Carry(2, level.lstShape[2].tipPos);
        Assert.Equal((true, true), (LiesAt(level, 2, level.lstShape[2].tipPos), hand.Visible));

        // The hand goes from the first shape to its place, which is shown.
        var (place, start) = (Frame.frmPlay.frmShapeShadow, new SKPoint(hand.X, hand.Y));
        Assert.Equal((true, true), (place.Visible, LiesAt(level, place, level.lstShape[0].tipPos)));
        HeadlessHost.Run(1.5f);
        // The hand should have moved by the same way as the shape would. The length is checked as
        // well, since a hand at rest would pass if the way were close to nothing.
        var way = new SKPoint(place.X - Shape(0).X, place.Y - Shape(0).Y);
        Assert.Equal((true, true), (way.Length > 100, SKPoint.Distance(start + way, new(hand.X, hand.Y)) < 1));

        // Whoever takes another one is shown where that belongs. It can lie nowhere else.
        var (rules, well) = (new BlockModelProxy(new(level, 1, 1)), Middle(Frame.frmPlay.frmNotPlacedPos.Wells[1]));
        Assert.Equal([level.lstShape[1].tipPos], Enumerable.Range(0, level.Cells.Count)
            .Where(cell => rules.CanPlaceShape(level.Cells.Column(cell), level.Cells.Row(cell), 1)));
        // Twenty units are enough to take the shape up but leave it far from its place. The shadow
        // must change to shape 1 while it is held and return to shape 0 once it is let go.
        HeadlessHost.Hold(well, well + new SKPoint(0, 20));
        Assert.Equal((true, true, true), (place.Visible, LiesAt(level, place, level.lstShape[1].tipPos), hand.Visible));
        App.Input.PostRelease(well);
        HeadlessHost.Run(0.3f);
        Assert.Equal((true, true, true), (place.Visible, LiesAt(level, place, level.lstShape[0].tipPos), hand.Visible));

        Carry(1, level.lstShape[1].tipPos);
        Assert.Equal((true, true), (LiesAt(level, 1, level.lstShape[1].tipPos), hand.Visible));
        Carry(0, level.lstShape[0].tipPos);
        Assert.True(StageModel.inst.HasPassed(GameName.BLOCK, GameMode.EASY, 1));
        Assert.False(hand.Visible);
    }

    /// <summary>
    /// Each case changes one thing in the text of Ring. With tipPos 4, for example, the L covers
    /// the closed middle, and with mapWidth 4 the nine cells no longer fill 4 times 3.
    /// </summary>
    [Theory]
    [InlineData("\"levelType\":0", "\"levelType\":1")]
    [InlineData("\"mapWidth\":3", "\"mapWidth\":4")]
    [InlineData("\"tipPos\":3", "\"tipPos\":4")]
    [InlineData("\"tipPos\":8", "\"tipPos\":-1")]
    [InlineData("\"lstGrid\":[1,1,1]", "\"lstGrid\":[1,1]")]
    [InlineData("\"lstGrid\":[1]", "\"lstGrid\":[0]")]
    [InlineData("\"lstShape\":[", "\"lstShape\":null,\"other\":[")]
    public void A_level_that_cannot_be_played_is_refused(string sound, string broken)
    {
        var text = Json.Write(Ring);
        Assert.Equal(3, BlockIOManager.Read(text).lstShape.Count);
        // Replace leaves the text as it is when it finds nothing, so this makes sure that the case
        // really breaks something. Reading the unbroken text first shows that the refusal comes
        // from the change.
        Assert.Contains(sound, text);
        Assert.Throws<FormatException>(() => BlockIOManager.Read(text.Replace(sound, broken)));
    }

    [Fact]
    public void A_level_is_written_to_where_the_game_reads_it()
    {
        using var game = new TestGame();
        try
        {
            // Mode 998 keeps the written file apart from the modes that the tests play.
            BlockIOManager.SaveLevelData(998, 1, Ring);
            Assert.Equal(Json.Write(Ring), Json.Write(BlockIOManager.LoadLevelData(998, 1)));
        }
        finally
        {
            // Runs after a failure as well, since the file lies in the folder the game loads its
            // levels from and would stay there.
            File.Delete(Path.Combine(LevelFiles.Folder, BlockIOManager.GetPath(998, 1) + ".json"));
        }
    }

    [Fact]
    public void The_solver_tells_one_solution_from_several()
    {
        var cells = new Cells(4, 2);
        // Both shapes are two by two squares, and swapping them counts as a second solution.
        Assert.Equal(2, new BlockSolver(cells, [[0, 1, 4, 5], [2, 3, 6, 7]], 100).Solutions);
        // The L fits just beside the other shape, so one solution is left. The pattern gives 0 if
        // the solver isn't through, so the equality checks both at once.
        Assert.Equal(1, new BlockSolver(cells, [[0, 1, 4], [2, 3, 5, 6, 7]], 100) is { IsThrough: true } one ? one.Solutions : 0);
    }

    [Fact]
    public void Who_goes_on_at_the_tightest_cell_knows_earlier_that_there_is_no_other_solution()
    {
        int[][] shapes = [[0, 1, 2, 4], [3, 6, 7], [5, 8]];
        // The same shapes are solved without and with seesTightest, in this order, so the 7 steps
        // below belong to the plain search and the 4 to the one that looks for the tightest cell.
        var solvers = Array.ConvertAll([false, true], seesTightest => new BlockSolver(new Cells(3, 3), shapes, 100, seesTightest));
        Assert.All(solvers, solver => Assert.Equal((true, 1), (solver.IsThrough, solver.Solutions)));
        Assert.Equal([7, 4], solvers.Select(solver => solver.Steps));
    }

    [Theory]
    [InlineData(GameMode.HARD)]
    [InlineData(GameMode.ELITE)]
    public void A_stage_that_asks_less_than_the_one_before_is_found(GameMode mode)
    {
        // The same text is judged twice. As stage 1 it has no fault, so the complaint at place 50
        // comes from the place and not from the board.
        var (maker, easiest) = (new BlockLevelMaker(), Json.Write(BlockIOManager.LoadLevelData((int)mode + 1, 1)!));
        Assert.Equal((null, "it asks less than the stage before"), (maker.Fault(easiest, mode, 1), maker.Fault(easiest, mode, 50)));
    }

    /// <summary>
    /// Place is the stage of Hard for which the board is offered. In its own mode and stage it must
    /// have no fault, which shows that Hard has demands of its own.
    /// </summary>
    [Theory]
    [InlineData(GameMode.NORMAL, 28, 31, "it asks less from a corner than the stage before")]
    [InlineData(GameMode.ELITE, 1, 50, "it has 8 holes")]
    public void A_board_of_another_mode_that_takes_steps_enough_is_no_stage_of_Hard(GameMode mode, int stage, int place, string fault)
    {
        var maker = new BlockLevelMaker();
        var text = Resources.Text(maker.Path(mode, stage))!;
        Assert.Equal((null, fault), (maker.Fault(text, mode, stage), maker.Fault(text, GameMode.HARD, place)));
    }

    [Fact]
    public void Hard_rises_without_a_jump_to_where_Elite_begins()
    {
        // The first stage of Elite is put after the fifty of Hard, so the step from one mode to
        // the next is held to the same bounds.
        int[] steps = [.. Enumerable.Range(1, 50).Select(stage => Steps(GameMode.HARD, stage)), Steps(GameMode.ELITE, 1)];
        // Each stage may take as many steps as the one before or up to a tenth more: after 30
        // steps, from 30 to 33.
        Assert.All(steps.Zip(steps.Skip(1)), pair => Assert.InRange(pair.Second, pair.First, pair.First * 1.1));
        Assert.InRange(steps[0], 25, 35);

        static int Steps(GameMode mode, int stage)
        {
            var level = BlockIOManager.LoadLevelData((int)mode + 1, stage)!;
            // The solver gets the cells each shape covers at its own place, not its box.
            return new BlockSolver(level.Cells, [.. level.lstShape.Select(shape => shape.CellsAt(level.Cells, shape.tipPos).ToArray())],
                int.MaxValue, seesTightest: true).Steps;
        }
    }

    [Fact]
    public void A_stage_that_nobody_can_think_through_is_found()
    {
        // Eight rows of eight cells, cut into thirteen shapes named A to M.
        var board = Cut("AAAAHHHH", "AJJJJCCH", "IIIJFLCC", "GGFFFLLL", "MGGFKKLE", "MMGGKKEE", "DMDKKBEE", "DDDDBBBE");
        Assert.Equal("it takes 864 steps, and nobody thinks that far",
            new BlockLevelMaker().Fault(Json.Write(board), GameMode.ELITE, 50));
    }

    [Fact]
    public void Shapes_dropped_near_their_places_land_in_them_and_solve_the_stage()
    {
        using var game = TestGame.InLobby();
        var level = Enter(GameMode.HARD, 30);
        for (var index = 0; index < level.lstShape.Count; index++)
        {
            // Asked before each drop, so the stage must not count as passed until the last shape
            // lies.
            Assert.False(StageModel.inst.HasPassed(GameName.BLOCK, GameMode.HARD, 30));
            var to = FingerFor(level, index, level.lstShape[index].tipPos);
            // Lets go about 27 units off the exact point, so the shape must be drawn into its
            // place.
            HeadlessHost.Drag(Middle(Frame.frmPlay.frmNotPlacedPos.Wells[index]), to + new SKPoint(20, -18));
            Assert.True(LiesAt(level, index, level.lstShape[index].tipPos), $"shape {index}");
        }
        Assert.True(StageModel.inst.HasPassed(GameName.BLOCK, GameMode.HARD, 30));
        // One sound for each shape laid and a single one for the end.
        Assert.Equal((level.lstShape.Count, 1),
            (game.Sounds.Count("Sound/Block/placeShape".Equals), game.Sounds.Count("Sound/Tangram/finish".Equals)));
        HeadlessHost.Run(0.3f);
        Assert.NotNull(Frame.frmPlay.frmFinish.imgMask.Texture);
        Assert.Equal(0, RouletteModel.inst.tryCount);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_shape_can_be_taken_back_dropped_beside_the_board_and_is_sent_home_by_a_hint_in_its_way()
    {
        using var game = TestGame.InLobby();
        var level = Enter(GameMode.NORMAL, 10);
        var (first, home) = (level.lstShape[0], new SKPoint(Shape(1).X, Shape(1).Y));
        var rules = new BlockModelProxy(new(level, 2, 10));
        // Looks for a cell where shape 1 may lie on an empty board but covers part of shape 0's
        // place, so that the hint for shape 0 must move it.
        var wrong = Enumerable.Range(0, level.lstMapGrid.Count).First(cell => rules.IsShapeOverlap(0, first.tipPos, 1, cell)
            && rules.CanPlaceShape(cell % level.mapWidth, cell / level.mapWidth, 1));
        HeadlessHost.Drag(Middle(Shape(1)), FingerFor(level, 1, wrong));
        Assert.True(LiesAt(level, 1, wrong));

        // A tap changes nothing, neither here nor in the tray.
        var cell = Shape(1).Children.OfType<UIBlockGridFrame>().First();
        HeadlessHost.Click(cell);
        HeadlessHost.Click(Frame.frmPlay.frmNotPlacedPos.Wells[2]);
        Assert.True(LiesAt(level, 1, wrong));
        Assert.Equal((0, Frame.frmPlay.frmNotPlacedPos.PieceScale), (RouletteModel.inst.tryCount, Shape(2).ScaleX));

        Message.Send(MsgType.FREE_USE_TIP);
        // X and Y change as soon as the hint is given, so no time has to pass before this check.
        // Only what is drawn needs time.
        Assert.True(LiesAt(level, 0, first.tipPos));
        Assert.Equal(home, new SKPoint(Shape(1).X, Shape(1).Y));

        // The bottom bar is no part of the board, so the shape goes home again.
        HeadlessHost.Drag(Middle(Shape(1)), Middle(Frame.frmBottom));
        Assert.Equal((home, 1), (new SKPoint(Shape(1).X, Shape(1).Y), RouletteModel.inst.tryCount));

        // A reset leaves what hints have placed.
        HeadlessHost.Drag(Middle(Shape(1)), FingerFor(level, 1, level.lstShape[1].tipPos));
        // Shape 0 was laid by the hint and stays, shape 1 was laid by hand and goes, though it lay
        // right. The reset raises tryCount from 1 to 2.
        HeadlessHost.Click(Frame.frmBottom.btnReset);
        Assert.Equal((home, 2), (new SKPoint(Shape(1).X, Shape(1).Y), RouletteModel.inst.tryCount));
        Assert.True(LiesAt(level, 0, first.tipPos));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_reset_lets_shapes_glide_home_and_a_press_takes_one_on_its_way()
    {
        using var game = TestGame.InLobby();
        var level = Enter(GameMode.NORMAL, 10);
        var (home, place) = (Shape(0).ShownArea, FingerFor(level, 0, level.lstShape[0].tipPos));
        HeadlessHost.Drag(Middle(Frame.frmPlay.frmNotPlacedPos.Wells[0]), place);
        HeadlessHost.Run(0.3f);
        var laid = Shape(0).ShownArea;
        // No time is run between this click and the next check, so the shape must still be drawn
        // where it lay. After 0.3 seconds it is drawn at home.
        Frame.frmBottom.btnReset.FireClick();
        Assert.Equal((laid.MidX, laid.MidY, laid.Width), (Shape(0).ShownArea.MidX, Shape(0).ShownArea.MidY, Shape(0).ShownArea.Width));
        HeadlessHost.Run(0.3f);
        Assert.Equal(home, Shape(0).ShownArea);

        HeadlessHost.Drag(Middle(Frame.frmPlay.frmNotPlacedPos.Wells[0]), place);
        HeadlessHost.Run(0.3f);
        Frame.frmBottom.btnReset.FireClick();
        HeadlessHost.Run(0.05f);
        // Part of the way after 0.05 seconds. The shape must have left its place by more than ten
        // units and its middle must still be above the tray, or the press below would not test a
        // moving shape.
        var onItsWay = Shape(0).ShownArea;
        Assert.InRange(onItsWay.MidY, laid.MidY + 10, Frame.frmPlay.frmNotPlacedPos.LocalToGlobal(SKPoint.Empty).Y);
        HeadlessHost.Drag(new(onItsWay.MidX, onItsWay.MidY), place);
        Assert.True(LiesAt(level, 0, level.lstShape[0].tipPos));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_shape_that_hangs_over_the_tray_goes_home_however_near_a_place_is()
    {
        using var game = TestGame.InLobby();
        WindowManager.Open(WindowId.BLOCK_RECT, null, new BlockModel(Ring, 2, 1));
        HeadlessHost.Run(0.5f);
        var (bar, tray) = (Frame.frmPlay.frmShapesLayer.Children.OfType<UIBlockShapeFrame>().ElementAt(1), Frame.frmPlay.frmNotPlacedPos);
        // The held bar has its middle under the finger, so top is where its upper edge comes to
        // lie, measured from the tray's. At 4 it is inside the tray and the bar keeps its small
        // scale, at -4 it reaches out above and is laid at scale 1. The small scale is read once,
        // before the first drag, and the case that goes home comes first so that the second can
        // start from the well too.
        foreach (var (top, scale) in new[] { (4, bar.ScaleX), (-4, 1) })
        {
            HeadlessHost.Drag(Middle(tray.Wells[1]), tray.LocalToGlobal(new SKPoint(300, top + bar.Height / 2)));
            Assert.Equal(scale, bar.ScaleX);
        }
    }

    [Fact]
    public void A_laid_shape_stays_under_the_finger_and_shows_where_it_would_land()
    {
        using var game = TestGame.InLobby();
        WindowManager.Open(WindowId.BLOCK_RECT, null, new BlockModel(Ring, 2, 1));
        HeadlessHost.Run(0.5f);
        var (cell, place) = (Frame.frmPlay.frmShapesLayer.Children.OfType<UIBlockShapeFrame>().ElementAt(2), Frame.frmPlay.frmShapeShadow);
        HeadlessHost.Drag(Middle(Frame.frmPlay.frmNotPlacedPos.Wells[2]), FingerFor(Ring, 2, 0));
        Assert.True(LiesAt(Ring, cell, 0));

        // Taken by a corner and drawn as far as a cell is wide, it lies one cell further.
        var corner = cell.LocalToGlobal(new SKPoint(cell.Width - 12, cell.Height - 12));
        // Held by a corner, the shape must keep its distance to the finger. If it jumped to have
        // its middle there, it would not lie exactly one cell further while it is still held.
        HeadlessHost.Hold(corner, corner + new SKPoint(cell.Width, 0));
        Assert.Equal((true, true, true), (LiesAt(Ring, cell, 1), place.Visible, LiesAt(Ring, place, 1)));
        Assert.Equal(cell.Landing, place.Content);
        App.Input.PostRelease(corner + new SKPoint(cell.Width, 0));
        HeadlessHost.Run(0.3f);
        Assert.Equal((true, false), (LiesAt(Ring, cell, 1), place.Visible));
    }

    [Fact]
    public void A_hint_takes_the_shape_out_of_the_hand()
    {
        using var game = TestGame.InLobby();
        var level = Enter(GameMode.EASY, 2);
        App.Input.PostPress(Middle(Frame.frmPlay.frmNotPlacedPos.Wells[0]));
        HeadlessHost.Run(0.1f);
        App.Input.PostMove(new(320, 500));
        HeadlessHost.Run(0.1f);
        Message.Send(MsgType.FREE_USE_TIP);
        // The finger is still down when the hint comes. The rest of its way must not carry the
        // hinted shape off again or leave the shadow showing.
        App.Input.PostMove(new(320, 900));
        App.Input.PostRelease(new(320, 900));
        HeadlessHost.Run(0.3f);
        Assert.True(LiesAt(level, 0, level.lstShape[0].tipPos));
        Assert.False(Frame.frmPlay.frmShapeShadow.Visible);
    }

    [Fact]
    public void A_hinted_shape_can_be_taken_up_again_and_an_empty_well_holds_nothing()
    {
        using var game = TestGame.InLobby();
        var level = Enter(GameMode.EASY, 2);
        // The whole board at the scale of the tray is as wide as four cells of GRID_WIDTH at
        // UNPLACE_SHAPE_SCALE.
        Assert.Equal(BlockDefine.UNPLACE_SHAPE_SCALE * BlockDefine.GRID_WIDTH * 4,
            Shape(0).ScaleX * Frame.frmPlay.gpMapArea.Width, 3);
        var home = new SKPoint(Shape(0).X, Shape(0).Y);
        Message.Send(MsgType.FREE_USE_TIP);
        // Shape 0 lies on the board now, so its well is empty and a drag from there must move
        // nothing.
        HeadlessHost.Drag(Middle(Frame.frmPlay.frmNotPlacedPos.Wells[0]), new(320, 1000));
        Assert.True(LiesAt(level, 0, level.lstShape[0].tipPos));
        Assert.All(Shape(0).Children.OfType<UIBlockGridFrame>(), grid => Assert.True(grid.imgTip.Visible));
        // Takes the shape by one of its cells, as the middle of its box need not belong to it.
        HeadlessHost.Drag(Middle(Shape(0).Children.OfType<UIBlockGridFrame>().First()), new(320, 1000));
        Assert.Equal((home, 1), (new SKPoint(Shape(0).X, Shape(0).Y), RouletteModel.inst.tryCount));
    }

    [Fact]
    public void A_hint_brings_back_what_hints_have_laid_and_the_next_lays_one_more()
    {
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.GOLD, 1000));
        var level = Enter(GameMode.NORMAL, 10);
        // Each round gives two hints. With three shapes, the first lays shape 0, which is taken
        // away and brought back by the second. The next round adds shape 1 and repeats this, and
        // the hint after the loop lays the last one.
        for (var hints = 1; hints < level.lstShape.Count; hints++)
        {
            AssertHintLeaves(hints);
            HeadlessHost.Drag(Middle(Shape(0).Children.OfType<UIBlockGridFrame>().First()), new(320, 1000));
            AssertHintLeaves(hints);
        }
        HeadlessHost.Click(Frame.frmBottom.comAdTips);
        Assert.True(StageModel.inst.HasPassed(GameName.BLOCK, GameMode.NORMAL, 10));
        Assert.Empty(game.Complaints);

        void AssertHintLeaves(int laid)
        {
            HeadlessHost.Click(Frame.frmBottom.comAdTips);
            HeadlessHost.Run(0.5f);
            Assert.Equal(Enumerable.Range(0, laid),
                Enumerable.Range(0, level.lstShape.Count).Where(shape => LiesAt(level, shape, level.lstShape[shape].tipPos)));
        }
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1000, 0)]
    // One that was won waits for another time.
    [InlineData(1000, -1)]
    public void A_hint_that_only_brings_back_what_hints_have_laid_costs_nothing(int coins, int used)
    {
        // Starts with the free hints used up, so a click on the hint button would have to be paid
        // for.
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.FREE_TIPS_USED_CNT, GlobalData.FREE_TIP_CNT));
        var level = Enter(GameMode.NORMAL, 10);
        Message.Send(MsgType.FREE_USE_TIP);
        HeadlessHost.Run(0.3f);
        HeadlessHost.Drag(Middle(Shape(0).Children.OfType<UIBlockGridFrame>().First()), new(320, 1000));
        // All but shape 0 are laid right by hand, so the next hint has nothing to do but bring
        // back shape 0, and that solves the stage.
        for (var index = 1; index < level.lstShape.Count; index++)
            HeadlessHost.Drag(Middle(Frame.frmPlay.frmNotPlacedPos.Wells[index]), FingerFor(level, index, level.lstShape[index].tipPos));

        // Empties the purse first, so that the player has exactly the coins of the case.
        CharModel.inst.UseGold(CharModel.inst.gold);
        CharModel.inst.AddGold(coins);
        if (used < 0)
            Message.Send(MsgType.FREE_USE_TIP);
        else
            HeadlessHost.Click(Frame.frmBottom.comAdTips);
        Assert.True(StageModel.inst.HasPassed(GameName.BLOCK, GameMode.NORMAL, 10));
        // Both hints are counted, but the second isn't charged. For one that was won, the number
        // of used free hints drops by one, which leaves it for later.
        Assert.Equal((2, GlobalData.FREE_TIP_CNT + used), (GamePlayMonitor.TipCount, CharModel.inst.FreeTipCnt));
        Assert.True(CharModel.inst.gold >= coins);
    }

    [Fact]
    public void A_double_click_that_only_brings_back_what_hints_have_laid_opens_no_shop()
    {
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.FREE_TIPS_USED_CNT, GlobalData.FREE_TIP_CNT));
        var level = Enter(GameMode.NORMAL, 10);
        Message.Send(MsgType.FREE_USE_TIP);
        HeadlessHost.Run(0.6f);
        HeadlessHost.Drag(Middle(Shape(0).Children.OfType<UIBlockGridFrame>().First()), new(320, 1000));
        // Which others lie wrong is worth a hint, so those stay.
        var (other, wrong) = LayWrong(beside: 0);
        CharModel.inst.UseGold(CharModel.inst.gold);

        HeadlessHost.Click(Frame.frmBottom.comAdTips);
        HeadlessHost.Run(0.2f);
        // The second click comes 0.2 seconds after the first and must do nothing: no shop opens
        // and the wrong shape stays. A click half a second later is taken as a new wish, and
        // without coins or free hints it opens the shop.
        HeadlessHost.Click(Frame.frmBottom.comAdTips);
        Assert.Equal((true, true, false), (LiesAt(level, 0, level.lstShape[0].tipPos), LiesAt(level, other, wrong),
            WindowManager.Opened(WindowId.PURCHASE)));
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(Frame.frmBottom.comAdTips);
        Assert.True(WindowManager.Opened(WindowId.PURCHASE));
    }

    [Fact]
    public void A_hint_sends_home_what_bars_the_goal_and_a_press_takes_it_while_it_trembles()
    {
        using var game = TestGame.InLobby();
        var level = Enter(GameMode.EASY, 50);
        // The first lies right. The others don't, and only one of them is in the hinted shape's way.
        foreach (var (index, cell) in new[] { (1, 2), (3, 10), (4, 13) })
        {
            HeadlessHost.Drag(Middle(Frame.frmPlay.frmNotPlacedPos.Wells[index]), FingerFor(level, index, cell));
            HeadlessHost.Run(0.2f);
            Assert.True(LiesAt(level, index, cell));
        }
        var laid = Shape(3).ShownArea;
        HeadlessHost.Click(Frame.frmBottom.comAdTips);
        HeadlessHost.Run(0.2f);
        Assert.Equal([true, true, false, false, false, false],
            Enumerable.Range(0, 6).Select(index => LiesAt(level, index, level.lstShape[index].tipPos)));
        // The 1 stands for the scale of a laid shape, the 3 for a smaller or other one. Shapes 3
        // and 4 both lose the laid scale, so the hint sends home the wrong one that isn't in the
        // way too.
        Assert.Equal([1, 1, 3, 3, 3, 3], Enumerable.Range(0, 6).Select(index => Shape(index).ScaleX == 1 ? 1 : 3));
        // After 0.2 seconds shape 3 is still drawn within 12 units of where it lay, though it
        // already belongs to the tray. That is when the press below must catch it.
        Assert.InRange(SKPoint.Distance(new(laid.MidX, laid.MidY), new(Shape(3).ShownArea.MidX, Shape(3).ShownArea.MidY)), 0, 12);

        // Here it lies over the hinted one.
        HeadlessHost.Drag(new SKPoint(laid.MidX + laid.Width / 4, laid.MidY), FingerFor(level, 3, level.lstShape[3].tipPos));
        Assert.Equal((true, true), (LiesAt(level, 0, level.lstShape[0].tipPos), LiesAt(level, 3, level.lstShape[3].tipPos)));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_hinted_shape_shows_its_dots_only_where_the_hint_has_laid_it()
    {
        using var game = TestGame.InLobby();
        // Has the single cell as its first shape, so that the first hint lays it at cell 8. The
        // bar stays in the tray, which keeps cell 0 free to carry the cell to.
        var level = new BlockLevelData
        {
            mapWidth = 3, mapHeight = 3, lstMapGrid = Ring.lstMapGrid, lstShape = [Ring.lstShape[2], Ring.lstShape[1]],
        };
        WindowManager.Open(WindowId.BLOCK_RECT, null, new BlockModel(level, 2, 1));
        HeadlessHost.Run(0.5f);
        var cell = Frame.frmPlay.frmShapesLayer.Children.OfType<UIBlockShapeFrame>().First();
        var dots = cell.Children.OfType<UIBlockGridFrame>().Single().imgTip;
        void Carry(int position)
        {
            HeadlessHost.Drag(Middle(cell), FingerFor(level, 0, position));
            HeadlessHost.Run(0.3f);
            Assert.True(LiesAt(level, cell, position));
        }

        HeadlessHost.Click(Frame.frmBottom.comAdTips);
        HeadlessHost.Run(0.3f);
        Assert.Equal((true, true), (LiesAt(level, cell, 8), dots.Visible));
        Carry(0);
        Assert.False(dots.Visible);
        // The dots return even when the player lays the shape there by hand, as they depend on the
        // hinted cell and not on who laid it.
        Carry(8);
        Assert.True(dots.Visible);
        HeadlessHost.Click(Frame.frmBottom.btnReset);
        Assert.Equal((true, true), (LiesAt(level, cell, 8), dots.Visible));
        // It was paid for, so a reset brings it back.
        Carry(0);
        HeadlessHost.Click(Frame.frmBottom.btnReset);
        Assert.Equal((true, true), (LiesAt(level, cell, 8), dots.Visible));
    }
}
