/*
 * Plays and checks the tangram games at three depths. Some tests drive the real window: Enter or
 * Open brings up a board, Carry drags pieces from their wells, and the views of Frame show by
 * scale and place where each piece lies. Others put a TangramModel straight into
 * TangramModelProxy, which holds the rules for laying, snapping and hints, or ask TangramSolver
 * how much work a board takes. The rest hand levels to the level makers, whose Fault names the
 * reason why a level may not stand at a stage.
 */
using System.Xml.Linq;
using Parlour.UI.Tangram;

namespace Parlour.Tests.Puzzles;

public sealed class TangramTests
{
    /// <summary>
    /// Looked up anew at each use, so it follows the window when a test closes one board and opens
    /// another. A board must be open, or the lookup fails on null.
    /// </summary>
    static UITangramFrame Frame => (UITangramFrame)GamePlayMonitor.PlayWindow!.ContentPane!;

    /// <summary>
    /// Joins as the lobby does, gives the window half a second to settle, and then loads the same
    /// level for the test to compare with. Level files count their modes from 1, hence the
    /// (int)mode + 1.
    /// </summary>
    static TangramLevelData Enter(GameName game, GameMode mode, int stage)
    {
        LobbyUtils.JoinGame(stage, mode, game);
        HeadlessHost.Run(0.5f);
        return TangramIOManager.LoadLevelData(game, (int)mode + 1, stage)!;
    }

    static SKPoint Middle(Element element) => element.LocalToGlobal(new SKPoint(element.Width / 2, element.Height / 2));

    /// <summary>Drags a piece from its well until it hangs a little beside its place.</summary>
    internal static void Carry(TangramLevelData level, int index, SKPoint off) => Carry(level, index, level.lstStandardPos[index], off);

    /// <summary>
    /// The place is in units of the level, while off is in pixels of the screen and is added last.
    /// </summary>
    internal static void Carry(TangramLevelData level, int index, Vector2d place, SKPoint off)
    {
        var (board, piece) = (Frame.frmPlay.frmCanPlaceBg, level.lstPolygon[index].Bounds);
        // Pixels for one unit: the board's width is shared out among its columns.
        var grid = board.Width / level.columnCount;
        // A piece is gripped at the middle of its well, so the drop is aimed at the middle of its
        // bounds. A piece of 4 by 4 that belongs at (3, 1) is dropped at (5, 3) units. This holds
        // for polygons whose bounds begin at (0, 0), since only their width and height are added
        // to the place.
        var to = board.LocalToGlobal(new SKPoint(((float)place.x + piece.Width / 2) * grid, ((float)place.y + piece.Height / 2) * grid));
        HeadlessHost.Drag(Middle(Frame.frmPlay.frmNotPlacedPos.Wells[index]), to + off);
    }

    [Theory]
    [InlineData(GameName.TANGRAM_SHAPES, GameMode.EASY, 1)]
    [InlineData(GameName.TANGRAM_SHAPES, GameMode.HARD, 12)]
    [InlineData(GameName.TANGRAM_CLASSIC, GameMode.NORMAL, 7)]
    public void Pieces_dropped_near_their_places_click_in_and_solve_the_stage(GameName game, GameMode mode, int stage)
    {
        using var run = TestGame.InLobby();
        var level = Enter(game, mode, stage);
        for (var index = 0; index < level.lstPolygon.Count; index++)
        {
            // Asked before every piece, so that the stage counts as passed only once the last one
            // lies.
            Assert.False(StageModel.inst.HasPassed(game, mode, stage));
            // A little off in both directions, so the piece has to be drawn to its place by the
            // game.
            Carry(level, index, new(9, -8));
        }
        Assert.True(StageModel.inst.HasPassed(game, mode, stage));
        // No drop was counted as a failed try, each piece clicked in once, and the end sounded
        // once.
        Assert.Equal((0, level.lstPolygon.Count, 1), (RouletteModel.inst.tryCount, run.Sounds.Count("Sound/Tangram/placeShape".Equals),
            run.Sounds.Count("Sound/Tangram/finish".Equals)));
        HeadlessHost.Run(0.3f);
        Assert.NotNull(Frame.frmPlay.frmFinish.imgMask.Texture);
        // Only animals have eyes and marks.
        Assert.All(Frame.frmPlay.graphShapes.Children.OfType<UITangramShapeFrame>(), view =>
            Assert.Equal(game == GameName.TANGRAM_SHAPES, view.imgIcon.Content != null));
        Assert.Empty(run.Complaints);
    }

    /// <summary>
    /// Walks through the stages of a mode until there is no further level. Each piece is moved to
    /// its place in the answer, and each eye, a circle of one particular fill among the marks, must
    /// lie within a single piece. Marks and pieces are compared without conversion, so both must
    /// use the units of the level.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void No_cut_runs_through_an_animals_eye(int mode)
    {
        const int corners = 12;
        for (var stage = 1; TangramIOManager.LoadLevelData(GameName.TANGRAM_SHAPES, mode, stage) is { } level; stage++)
        {
            var pieces = level.lstPolygon.Zip(level.lstStandardPos, (piece, place) => piece.Translate(place)).ToList();
            var marks = XElement.Load(Resources.File(TangramDefine.MarksPath(mode, stage), ".svg")!).Elements();
            Assert.All(marks.Where(mark => mark.Name.LocalName == "circle" && mark.Attribute("fill")!.Value == "#FFF8E9").Select(Round),
                eye => Assert.Contains(pieces, piece => piece.Contains(eye)));
        }

        // Replaces the circle by twelve corners on its rim, 30 degrees apart, since a Polygon has
        // straight sides. Between two corners the side comes as near to the centre as 0.97 of the
        // radius.
        static Polygon Round(XElement circle)
        {
            // The cast reads the number with a decimal point whatever the language of the machine,
            // and throws if the attribute is missing.
            double Number(string name) => (double)circle.Attribute(name)!;
            return new(Enumerable.Range(0, corners).Select(corner => Math.Tau * corner / corners).Select(angle =>
                new Vector2d(Number("cx") + Number("r") * Math.Cos(angle), Number("cy") + Number("r") * Math.Sin(angle))));
        }
    }

    [Fact]
    public void The_classic_tangram_has_seven_pieces() =>
        Assert.Equal(7, TangramIOManager.LoadLevelData(GameName.TANGRAM_CLASSIC, 1, 1)!.lstPolygon.Count);

    [Fact]
    public void A_hinted_piece_is_locked_and_survives_a_reset_and_a_wrong_drop_goes_home()
    {
        using var run = TestGame.InLobby();
        var level = Enter(GameName.TANGRAM_CLASSIC, GameMode.EASY, 1);
        // Taken in the order of the pieces, so views[0] belongs to the first piece, the one that
        // the hint below lays.
        var views = Frame.frmPlay.graphShapes.Children.OfType<UITangramShapeFrame>().ToArray();
        Message.Send(MsgType.FREE_USE_TIP);
        HeadlessHost.Run(0.3f);
        var place = Middle(views[0]);
        Assert.Equal((true, false), (views[0].imgTip.Visible, views[1].imgTip.Visible));
        // The target is far from the piece, so an unchanged middle shows that a hinted piece can't
        // be dragged away.
        HeadlessHost.Drag(place, new(320, 950));
        Assert.Equal(place, Middle(views[0]));

        Carry(level, 1, new(5, 5));
        // A tap leaves it where it lies.
        var (inside, grid) = (level.lstPolygon[1].Inmost, Frame.frmPlay.frmCanPlaceBg.Width / level.columnCount);
        HeadlessHost.Click(views[1].LocalToGlobal(new SKPoint((float)inside.x * grid, (float)inside.y * grid)));
        HeadlessHost.Run(0.3f);
        // A scale of 1 means that a piece lies on the board; in its well it is drawn smaller. The
        // other tests read the views in the same way.
        Assert.Equal(1, views[1].ScaleX);
        HeadlessHost.Click(Frame.frmBottom.btnReset);
        // The hinted piece keeps its place, the one laid by hand goes back to its well, and the
        // reset counts as a try.
        Assert.Equal((1, true, 1), (views[0].ScaleX, views[1].ScaleX < 1, RouletteModel.inst.tryCount));
        // A drop far from its place sends the piece home and counts as the second try.
        HeadlessHost.Drag(Middle(Frame.frmPlay.frmNotPlacedPos.Wells[1]), new(320, 1000));
        Assert.Equal((true, 2), (views[1].ScaleX < 1, RouletteModel.inst.tryCount));
        Assert.Empty(run.Complaints);
    }

    /// <summary>
    /// The corners run along the top, down the right side and back along the bottom, as y grows
    /// downwards.
    /// </summary>
    static Polygon Square(double x, double y, double side) => new([new(x, y), new(x + side, y), new(x + side, y + side), new(x, y + side)]);

    /// <summary>A square of four by four, halved by its diagonal, on a board that is wider than high.</summary>
    static TangramLevelData Halves(params string[] guides) => new()
    {
        columnCount = 10, lineCount = 5, canPlaceContainer = Square(3, 1, 4),
        lstPolygon = [new([new(0, 0), new(4, 4), new(0, 4)]), new([new(0, 0), new(4, 0), new(4, 4)])],
        lstStandardPos = [new(3, 1), new(3, 1)], lstGuideTransition = [.. guides],
    };

    /// <summary>
    /// Opens a board made by hand without going through the lobby, so no stage file is needed.
    /// </summary>
    static void Open(TangramLevelData level)
    {
        WindowManager.Open(WindowId.TANGRAM, null, new TangramModel(GameName.TANGRAM, level));
        HeadlessHost.Run(0.5f);
    }

    [Fact]
    public void A_held_piece_shows_its_own_outline_where_it_would_land_also_after_a_change_of_theme()
    {
        using var run = TestGame.InLobby();
        Open(Halves());
        var (board, shadow) = (Frame.frmPlay.frmCanPlaceBg, Frame.frmPlay.frmShadow);
        // Ten columns by five lines make the board twice as wide as high, and it must still stand
        // in the middle of the frame.
        Assert.Equal((2, Frame.frmPlay.Width / 2), (board.Width / board.Height, board.X + board.Width / 2));
        var day = Landing();
        // The theme changes while the window is open, and the second landing has to take its
        // colour from the new one.
        CharModel.inst.gameTheme = GameTheme.NIGHT;
        Assert.NotEqual(day, Landing());

        Color Landing()
        {
            var grid = board.Width / 10;
            App.Input.PostPress(Middle(Frame.frmPlay.frmNotPlacedPos.Wells[0]));
            HeadlessHost.Run(0.1f);
            // Piece 0 is 4 by 4, so with its middle here its corner hangs at (3.2, 1), less 10
            // pixels in height. The nearest place is (3, 1), where the shadow must appear.
            App.Input.PostMove(board.LocalToGlobal(new SKPoint(5.2f * grid, 3 * grid - 10)));
            HeadlessHost.Run(0.1f);
            Assert.Equal((true, board.X + 3 * grid, board.Y + grid), (shadow.Visible, shadow.X, shadow.Y));
            var landing = (LandingFace)shadow.Content!;
            // Piece 0 is the half below the diagonal: (1, 3) lies in it and (3, 1) does not. Both
            // lie within its bounds, so a shadow drawn as a plain box would fail.
            Assert.Equal((true, false), (landing.Outline.Contains(grid, 3 * grid), landing.Outline.Contains(3 * grid, grid)));
            // The piece is let go away from its place and the board reset, so that the second call
            // finds it in its well again.
            App.Input.PostRelease(new(320, 1000));
            HeadlessHost.Run(0.3f);
            HeadlessHost.Click(Frame.frmBottom.btnReset);
            return landing.Color;
        }
    }

    [Fact]
    public void The_guide_asks_for_the_first_piece_that_waits_and_is_silent_without_a_move_to_show()
    {
        using var run = TestGame.InLobby();
        var level = Enter(GameName.TANGRAM, GameMode.EASY, 1);
        var views = Frame.frmPlay.graphShapes.Children.OfType<UITangramShapeFrame>().ToArray();
        Assert.All(level.lstGuideTransition, name => Assert.True(Frame.frmPlay.GetTransition(name)!.Duration > 1));
        // The hint lays piece 0, which leaves piece 1 as the first that waits.
        Message.Send(MsgType.FREE_USE_TIP);
        HeadlessHost.Run(0.1f);
        var (guide, board) = (Frame.frmPlay.frmGuideShape, Frame.frmPlay.frmCanPlaceBg);
        // The outline has to stand where the given piece belongs, with up to one pixel allowed for
        // rounding, and the hand must be visible along with it.
        void AssertShown(int index)
        {
            var (at, grid) = (level.lstStandardPos[index], board.Width / level.columnCount);
            var place = new SKPoint(board.X + (float)at.x * grid, board.Y + (float)at.y * grid);
            Assert.Equal((true, true), (guide.Visible, Frame.frmPlay.frmGuide.Visible));
            Assert.InRange(SKPoint.Distance(new(guide.X, guide.Y), place), 0, 1);
        }

        // Any order will do. Whoever takes another piece is shown where that belongs, and it goes home from anywhere else.
        AssertShown(1);
        var well = Middle(Frame.frmPlay.frmNotPlacedPos.Wells[3]);
        // While piece 3 is held, the guide turns to it, although piece 1 comes first among those
        // that wait.
        HeadlessHost.Hold(well, well - new SKPoint(0, 20));
        AssertShown(3);
        App.Input.PostRelease(well);
        HeadlessHost.Run(0.3f);
        // Half a board too low is far from its place, so piece 3 returns to its well and the guide
        // to piece 1.
        Carry(level, 3, new(0, board.Height / 2));
        Assert.True(views[3].ScaleX < 1);
        AssertShown(1);
        Carry(level, 3, default);
        Assert.Equal(1, views[3].ScaleX);
        AssertShown(1);
        // The hinted piece stays, so the next one is asked for again.
        HeadlessHost.Click(Frame.frmBottom.btnReset);
        AssertShown(1);
        // The hand must begin more than 100 pixels from its goal and come to rest there within the
        // time run below. The goal lies 20 pixels to the left of the middle of the piece and 25
        // above it.
        var (hand, end) = (Frame.frmPlay.frmGuide, new SKPoint(guide.X + views[1].Width / 2 - 20, guide.Y + views[1].Height / 2 - 25));
        Assert.True(SKPoint.Distance(new(hand.X, hand.Y), end) > 100);
        HeadlessHost.Run(1.5f);
        Assert.Equal(end, new SKPoint(hand.X, hand.Y));
        // Starts at 1 because the hint has laid piece 0, which stayed through the reset.
        for (var index = 1; index < level.lstPolygon.Count; index++)
            Carry(level, index, new(9, 9));
        Assert.True(StageModel.inst.HasPassed(GameName.TANGRAM, GameMode.EASY, 1));
        Assert.False(Frame.frmPlay.frmGuide.Visible);

        WindowManager.CloseAllWindow();
        // The level names a transition that the frame does not have. The guide must then stay
        // hidden rather than raise a complaint, both at the start and after a piece is laid.
        Open(Halves("tNowhere"));
        Assert.False(Frame.frmPlay.frmGuide.Visible || Frame.frmPlay.frmGuideShape.Visible);
        Carry(Halves(), 0, default);
        Assert.False(Frame.frmPlay.frmGuide.Visible);
        Assert.Empty(run.Complaints);
    }

    [Fact]
    public void A_board_is_as_hard_as_the_pieces_that_are_laid_on_average()
    {
        // The longer bar has three places, and only that in the middle leaves no room for the other one.
        var level = TwoBars();
        // Two pieces must be laid in any case. Of the three places of the longer bar one is wrong,
        // and in random order it comes before both right ones in a third of all cases, so 1/3 of a
        // piece is laid in vain on average.
        Assert.Equal(2 + 1 / 3.0, new TangramSolver(level).CountLaid(100)!.Value, 6);
        // The number is a limit on the search: 3 is too low to finish the count, and the answer is
        // null rather than a guess.
        Assert.Null(new TangramSolver(level).CountLaid(3));

        // The tower fits only where it belongs, but the lower bar is larger, comes first, and has two places.
        var tower = new TangramLevelData
        {
            canPlaceContainer = new([new(0, 0), new(1, 0), new(1, 2), new(4, 2), new(4, 4), new(0, 4)]),
            lstPolygon = [new([new(0, 0), new(1, 0), new(1, 4), new(0, 4)]), Bar(0, 3)], lstStandardPos = [new(0, 0), new(1, 2)],
        };
        // If the tower goes first, nothing goes wrong: 2. If the larger bar goes first, one of its
        // two places blocks the tower and is tried first half of the time: 2.5.
        Assert.Equal([2, 2.5], new[] { false, true }.Select(first => new TangramSolver(tower).CountLaid(100, largestFirst: first)!.Value));
    }

    [Theory]
    [InlineData(GameName.TANGRAM, GameMode.HARD)]
    [InlineData(GameName.TANGRAM_CLASSIC, GameMode.EASY)]
    [InlineData(GameName.TANGRAM_CLASSIC, GameMode.NORMAL)]
    [InlineData(GameName.TANGRAM_CLASSIC, GameMode.HARD)]
    [InlineData(GameName.TANGRAM_SHAPES, GameMode.EASY)]
    [InlineData(GameName.TANGRAM_SHAPES, GameMode.HARD)]
    public void No_board_asks_less_than_the_one_before(GameName game, GameMode mode)
    {
        var maker = Rooms.PuzzleOf(game)!.Levels;
        var easiest = Json.Write(TangramIOManager.LoadLevelData(game, (int)mode + 1, 1)!);
        // The same level is judged twice: at stage 1, its own place, it is sound, and at the last
        // stage of its mode, whose number is the count in Stages, it is too easy to follow the one
        // before.
        Assert.Equal((null, "it asks less than the stage before"),
            (maker.Fault(easiest, mode, 1), maker.Fault(easiest, mode, maker.Stages[(int)mode])));
    }

    [Fact]
    public void A_late_board_shows_a_new_outline_and_needs_more_than_the_snuggest_places()
    {
        // Fault takes the text of a level, as it would stand in its file, so a loaded level is
        // written back to text first.
        string? FaultAt(TangramLevelData level, GameMode mode, int stage) => new TangramLevelMaker().Fault(Json.Write(level), mode, stage);
        TangramLevelData Load(int mode, int stage) => TangramIOManager.LoadLevelData(GameName.TANGRAM, mode, stage)!;

        Assert.Equal("its outline was shown before", FaultAt(Load(3, 39), GameMode.HARD, 40));
        Assert.Equal("its outline was shown before", FaultAt(Load(1, 40), GameMode.ELITE, 1));
        // Level 4_40 is tried at each of the stages 2 to 40, and at least one of these must find
        // it too much like its neighbour.
        Assert.Contains("its outline is too much like the one before",
            Enumerable.Range(2, 39).Select(stage => FaultAt(Load(4, 40), GameMode.ELITE, stage)));

        // Squares fill a box by themselves, if only each lies close to the others.
        var squares = from x in Enumerable.Range(0, 3) from y in Enumerable.Range(0, 2) select Square(x * 2, y * 2, 2);
        Assert.Equal("whoever always lays the snuggest piece fills it", FaultAt(TangramFigureMaker.ToLevel(squares, []), GameMode.HARD, 1));
        // One reason is given at a time. For the same level it is another one in this mode, where
        // equal pieces are named.
        Assert.Equal("two of its pieces are equal", FaultAt(TangramFigureMaker.ToLevel(squares, []), GameMode.ELITE, 1));
    }

    /// <summary>
    /// One and the same level, the animal of stage 13, is judged at several places. It passes at
    /// its own; just after it the rule about snug pieces applies, and by stage 16 it is refused for
    /// asking less than its neighbour.
    /// </summary>
    [Theory]
    [InlineData(GameMode.NORMAL, 13, null)]
    [InlineData(GameMode.NORMAL, 14, "whoever always lays the snuggest piece fills it")]
    [InlineData(GameMode.NORMAL, 16, "it asks less than the stage before")]
    [InlineData(GameMode.HARD, 1, "whoever always lays the snuggest piece fills it")]
    public void A_late_animal_needs_more_than_the_snuggest_places(GameMode mode, int stage, string? fault)
    {
        var maker = Rooms.PuzzleOf(GameName.TANGRAM_SHAPES)!.Levels;
        Assert.Equal(fault, maker.Fault(Resources.Text(maker.Path(GameMode.NORMAL, 13))!, mode, stage));
    }

    /// <summary>
    /// A bar is 2 units high and starts at the top, so on a board of that height only its x
    /// matters.
    /// </summary>
    static Polygon Bar(double x, double width) => new([new(x, 0), new(x + width, 0), new(x + width, 2), new(x, 2)]);

    /// <summary>
    /// The bars fill the board in either order, yet the answer names just one: the longer bar on
    /// the left and the shorter at 3. Tests use this to tell a place that fits from the place where
    /// a piece belongs.
    /// </summary>
    static TangramLevelData TwoBars() => new()
    {
        canPlaceContainer = Bar(0, 5), lstPolygon = [Bar(0, 2), Bar(0, 3)], lstStandardPos = [new(3, 0), new(0, 0)],
    };

    /// <summary>
    /// Here bar is the x at which piece 1, one unit wide, is laid, and square the x at which the
    /// hint then puts piece 0, two units wide, on a board of three. With piece 1 at 0, the units
    /// from 1 to 3 are free and piece 0 goes there. With piece 1 at 1, a single unit is free on
    /// each side, so it must go home, and piece 0 goes to 0.
    /// </summary>
    [Theory]
    // The bar lies where the square belongs, which has another place.
    [InlineData(0, 1, false)]
    // It leaves no room for the square, wherever that is laid.
    [InlineData(1, 0, true)]
    public void A_hint_sends_home_only_what_leaves_no_way_to_the_end(int bar, int square, bool goesHome)
    {
        using var run = TestGame.InLobby();
        var level = new TangramLevelData
        {
            canPlaceContainer = Bar(0, 3), lstPolygon = [Bar(0, 2), Bar(0, 1)], lstStandardPos = [new(0, 0), new(2, 0)],
        };
        Open(level);
        var (views, board) = (Frame.frmPlay.graphShapes.Children.OfType<UITangramShapeFrame>().ToArray(), Frame.frmPlay.frmCanPlaceBg);
        Carry(level, 1, new(bar, 0), default);
        Assert.Equal(1, views[1].ScaleX);
        Message.Send(MsgType.FREE_USE_TIP);
        HeadlessHost.Run(0.1f);
        // The level sets no column count, and this counts on a board of ten columns.
        Assert.Equal((board.X + square * board.Width / 10, goesHome), (views[0].X, views[1].ScaleX < 1));
        Assert.Equal(goesHome, views[0].imgTip.Visible);
        // Piece 1 is back in its well in this case, so it takes a second hint to finish the board.
        if (goesHome)
            Message.Send(MsgType.FREE_USE_TIP);
        HeadlessHost.Run(0.1f);
        // Nothing is left to be pinned down.
        Assert.All(views, view => Assert.Equal((1, false), (view.ScaleX, view.imgTip.Visible)));
    }

    /// <summary>Leads into one board, whichever stage is chosen.</summary>
    sealed class Entry(TangramLevelData level) : PuzzleEntry<TangramModel>
    {
        protected override TangramModel Load(GameName game, GameMode mode, int stage) => new(game, level);
        protected override WindowId WindowOf(TangramModel model) => WindowId.TANGRAM;
    }

    [Fact]
    public void What_hints_have_told_is_where_a_piece_belongs_in_the_players_own_solution()
    {
        using var run = TestGame.InLobby();
        var level = new TangramLevelData
        {
            canPlaceContainer = Bar(0, 5), lstPolygon = [Bar(0, 2), Bar(0, 1), Bar(0, 2)],
            lstStandardPos = [new(0, 0), new(2, 0), new(3, 0)],
        };
        // This must come before Enter, so that joining leads to the board made here. The level
        // that Enter returns is the one from the files and is ignored for that reason.
        GameManager.inst.Add(() => new Entry(level), GameName.TANGRAM);
        Enter(GameName.TANGRAM, GameMode.NORMAL, 12);
        // In the answer the narrow piece lies at 2. At 0 it leaves room for the two others as
        // well, so the board can still be solved, only in another way than the level's own.
        Carry(level, 1, default, default);
        Hint();
        var told = Laid();
        Assert.Equal(2, told.Length);

        Frame.frmBottom.btnReset.FireClick();
        Hint();
        // The narrow piece went home with the reset. It has to come back to 0, where the player
        // had laid it, and not to 2, where the level's answer has it.
        Assert.Equal(told, Laid());
        Assert.Equal(1, CharModel.inst.FreeTipCnt);
    }

    /// <summary>Nobody can tell them apart.</summary>
    [Fact]
    public void What_hints_have_told_of_a_piece_holds_for_its_equals()
    {
        using var run = TestGame.InLobby();
        var level = new TangramLevelData
        {
            canPlaceContainer = Bar(0, 7), lstPolygon = [Bar(0, 2), Bar(0, 1), Bar(0, 2), Bar(0, 2)],
            lstStandardPos = [new(0, 0), new(2, 0), new(3, 0), new(5, 0)],
        };
        GameManager.inst.Add(() => new Entry(level), GameName.TANGRAM);
        Enter(GameName.TANGRAM, GameMode.NORMAL, 12);
        // Pieces 0, 2 and 3 are equal. The player lays 3 at 0 and 2 at 3, which is not how the
        // level's answer has them.
        Carry(level, 3, default, default);
        Carry(level, 2, new(3, 0), default);
        Hint();
        var told = Laid();
        Assert.Equal(3, told.Length);

        // They change places.
        Frame.frmBottom.btnReset.FireClick();
        // Piece 2 now lies where piece 3 lay before the reset. The next hint must bring back the
        // same picture, whichever of the equal pieces fills a place.
        Carry(level, 2, default, default);
        Hint();
        Assert.Equal(told, Laid());
        Assert.Equal(1, CharModel.inst.FreeTipCnt);
    }

    /// <summary>
    /// Waits before the click, so that whatever the last action set in motion can end, and longer
    /// after it, so that the hinted piece has come to rest when its view is read.
    /// </summary>
    static void Hint()
    {
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(Frame.frmBottom.comAdTips);
        HeadlessHost.Run(1);
    }

    /// <summary>
    /// Only place and width are noted, and the list is sorted. Equal pieces that have changed
    /// places therefore give the same list, and the order of the views does not matter.
    /// </summary>
    static (float, float)[] Laid() =>
        [.. Frame.frmPlay.graphShapes.Children.Where(view => view.ScaleX == 1).Select(view => (view.X, view.Width)).Order()];

    /// <summary>Lays a few pieces at random, and then takes hints to the end. Answers what goes wrong, or null.</summary>
    static string? HintFrom(GameName game, int mode, int stage, bool canBeCompleted)
    {
        var level = TangramIOManager.LoadLevelData(game, mode, stage)!;
        // The seed comes from mode and stage, such as 312 for stage 12 of mode 3, so a failure
        // comes back on the next run.
        var (random, model) = (new Random(mode * 100 + stage), new TangramModel(game, level));
        var (rules, solver) = (new TangramModelProxy(model), new TangramSolver(level));
        int[] order = [.. Enumerable.Range(0, level.lstPolygon.Count)];
        random.Shuffle(order);
        foreach (var index in order.Take(order.Length / 2))
        {
            const int tries = 5;
            // The rules judge the piece that is selected, so the index has to be set before any
            // place is asked for.
            model.selectIndex = index;
            for (var i = 0; i < tries && !model.dicPlacedPolygon.ContainsKey(index); i++)
            {
                var near = new Vector2d(random.Next(level.columnCount), random.Next(level.lineCount));
                // Tries the three nearest places that the rules offer around a random point. After
                // five such points without success the piece stays in its well.
                foreach (var lying in rules.GetAroundPos(near).Take(3).Select(level.lstPolygon[index].Translate).Where(rules.CanPlaceShape))
                {
                    model.dicPlacedPolygon[index] = lying;
                    // With canBeCompleted a piece stays only if the solver finds a way to the end.
                    // Null, be it for no way or for a search that reached its limit, takes the
                    // piece back.
                    if (!canBeCompleted || solver.Complete(model.dicPlacedPolygon, 10_000, prefersAnswer: true) != null)
                        break;
                    model.dicPlacedPolygon.Remove(index);
                }
            }
        }

        for (var hints = 0; !rules.IsGameFinish; hints++)
        {
            var (index, tip) = (model.FirstWaiting, rules.FindTip(model.dicPlacedPolygon, model.lstTipPlacedShape, model.solution));
            // Right work must stay. A board that can be completed gives no reason to take anything
            // back. On any other board the first hint may clear the way, but from the second on
            // nothing may be wrong any more, since only hinted pieces have been added.
            if (tip.Wrong.Length > 0 && (canBeCompleted || hints > 0))
                return $"{game} {mode}_{stage}: hint {hints} takes back right work";
            // Wrong pieces leave before the new one is checked, as they may lie where it has to
            // go.
            Array.ForEach(tip.Wrong, wrong => model.dicPlacedPolygon.Remove(wrong));
            // The solution is kept for the next FindTip, so that the hints go on with one way to
            // the end.
            model.solution = tip.Solution;
            model.selectIndex = index;
            var polygon = level.lstPolygon[index].Translate(tip.Solution[index]);
            if (!rules.CanPlaceShape(polygon))
                return $"{game} {mode}_{stage}: hint {hints} breaks the rules";
            model.dicPlacedPolygon[index] = polygon;
            // Noted as laid by a hint, which FindTip is told at the next round.
            model.lstTipPlacedShape.Add(index);
        }
        return null;
    }

    [Theory]
    [InlineData(GameName.TANGRAM, true)]
    [InlineData(GameName.TANGRAM, false)]
    [InlineData(GameName.TANGRAM_SHAPES, true)]
    [InlineData(GameName.TANGRAM_SHAPES, false)]
    [InlineData(GameName.TANGRAM_CLASSIC, true)]
    [InlineData(GameName.TANGRAM_CLASSIC, false)]
    public void Hints_lead_from_any_half_solved_board_to_the_end(GameName game, bool canBeCompleted)
    {
        // Stages holds the number of stages for each mode, so the index becomes the mode, counted
        // from 1, and the item the last stage.
        var stages = from mode in Rooms.PuzzleOf(game)!.Levels.Stages.Index()
                     from stage in Enumerable.Range(1, mode.Item)
                     select (Mode: mode.Index + 1, stage);
        // A board without trouble answers null, and OfType drops those. What remains are the
        // messages, so a failure lists each board that went wrong.
        Assert.Empty(stages.Select(at => HintFrom(game, at.Mode, at.stage, canBeCompleted)).OfType<string>());
    }

    [Fact]
    public void A_piece_seeks_the_points_of_the_level_and_then_whole_units_towards_the_middle()
    {
        var level = Halves();
        (level.lineCount, level.lstPolygon[0], level.basePoint) = (10, Square(0, 0, 2), [new(9, 9), new(3.3, 3.3), new(4.4, 3.6)]);
        // Near (2.5, 3.5), the corner (2, 0) of the piece meets the point (4.4, 3.6) when the
        // piece lies at (2.4, 3.6), and its corner (0, 0) meets (3.3, 3.3). The point (9, 9) is
        // too far off to offer a place. Whole units follow, beginning with the four around the
        // spot. Rounding to two decimals hides the tiny errors of the subtraction.
        var rules = new TangramModelProxy(new(GameName.TANGRAM, level) { selectIndex = 0 });
        Assert.Equal("2.4,3.6 3.3,3.3 2,4 3,3 2,3 3,4 1,3 3,5 1,4 2,5 1,5",
            string.Join(' ', rules.GetAroundPos(new(2.5, 3.5)).Select(at => FormattableString.Invariant($"{at.x:0.##},{at.y:0.##}"))));
    }

    /// <summary>
    /// The outline reaches from 3 to 7 across and from 1 to 5 down, and the piece is 3 by 3. At (3,
    /// 1) and at (4, 2) it touches two sides, which is allowed; at 2.8 it sticks out by 0.2. At
    /// (3.04, 1.04) it lies free, so a place need not be a whole unit.
    /// </summary>
    [Theory]
    [InlineData(3, 1, true)]
    [InlineData(3.04, 1.04, true)]
    [InlineData(2.8, 1, false)]
    [InlineData(4, 2, true)]
    public void A_piece_lies_within_the_outline(double x, double y, bool fits)
    {
        // A corner in the middle of a side changes nothing.
        var piece = new Polygon([new(0, 0), new(1.5, 0), new(3, 0), new(3, 3), new(0, 3)]);
        var rules = new TangramModelProxy(new(GameName.TANGRAM, Halves()) { selectIndex = 0 });
        Assert.Equal(fits, rules.CanPlaceShape(piece.Translate(new(x, y))));
    }

    [Theory]
    [InlineData(3, true)]
    [InlineData(0, false)]
    public void In_a_guided_stage_a_piece_lies_only_where_it_belongs(double x, bool isOwn)
    {
        var level = TwoBars();
        var rules = new TangramModelProxy(new(GameName.TANGRAM, level) { selectIndex = 0 });
        // At first both places are allowed, since the bar fits at either end. Naming guide
        // transitions in the level is what narrows this to the answer's own place, and the rules
        // heed it from the next call on.
        Assert.True(rules.CanPlaceShape(Bar(x, 2)));
        level.lstGuideTransition = ["tGuide0", "tGuide1"];
        Assert.Equal(isOwn, rules.CanPlaceShape(Bar(x, 2)));
    }

    [Fact]
    public void Pieces_may_touch_but_not_overlap()
    {
        // In turn: a neighbour that shares a whole side, one that reaches in by 0.2, the same
        // square again, and one that lies wholly inside. In the last two no sides cross, so a test
        // for crossing sides alone would miss them.
        var others = new[] { Square(2, 0, 2), Square(1.8, 0, 2), Square(0, 0, 2), Square(0.5, 0.5, 1) };
        Assert.Equal([false, true, true, true], others.Select(other => TangramModelProxy.IsShapeOverlap(Square(0, 0, 2), other)));
        // The answer must not depend on which piece is named first.
        Assert.Equal([false, true, true, true], others.Select(other => TangramModelProxy.IsShapeOverlap(other, Square(0, 0, 2))));

        // Piece 0 covers 3 to 5 across. Piece 1 would cut into it at 4 and only touch it at 5, and
        // both places are within the outline, so the lying piece alone decides.
        var model = new TangramModel(GameName.TANGRAM, Halves()) { selectIndex = 1, dicPlacedPolygon = { [0] = Square(3, 1, 2) } };
        Assert.Equal([false, true], new[] { 4, 5 }.Select(x => new TangramModelProxy(model).CanPlaceShape(Square(x, 1, 2))));
    }
}
