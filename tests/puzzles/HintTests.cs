/*
 * Plays puzzle stages in a headless game and checks what a hint does to the board, what it costs,
 * and what is remembered of it after a reset, another visit or a restart. Most tests start a game
 * with TestGame.InLobby, enter a stage, let its Play and perhaps its Err act, press the hint
 * button, and compare snapshots of Work. The state lies in static singletons such as
 * GamePlayMonitor, CharModel and the puzzle models, so the game has to be started before anything
 * else is touched. Time passes only through HeadlessHost, and the length of a wait often decides
 * whether a press counts. The helpers towards the end make moves, finding other solutions by
 * search where the level file's own won't do.
 */
using Parlour.ColorGrid;
using Parlour.OneLine;
using Parlour.UI.Block;
using Parlour.UI.ColorFill;
using Parlour.UI.Common;
using Parlour.UI.Escape;
using Parlour.UI.FillOneLine;
using Parlour.UI.Flow;
using Parlour.UI.MazeDash;
using Parlour.UI.Moonie;
using Parlour.UI.OneLine;
using Parlour.UI.Puzzle;
using Parlour.UI.Tangram;

namespace Parlour.Tests.Puzzles;

/// <summary>
/// Whatever the player has done that still leads to the goal stays when a hint comes, in every puzzle that sells hints, and what bars it
/// goes. Undo and reset take it back.
/// </summary>
public sealed class HintTests
{
    /// <param name="Play">Does something right, in another order or by another way than the level file's.</param>
    /// <param name="Work">What has been done, piece by piece.</param>
    /// <param name="Err">Then does something wrong.</param>
    /// <param name="Solve">Solves the stage from its beginning, where hints only show how.</param>
    sealed record Stage(GameName Game, GameMode Mode, int Number, Action Play, Func<IEnumerable<object>> Work, Action? Err = null,
        Action? Solve = null);

    /// <summary>
    /// The keys are the test names, and several InlineData rows repeat them, so a renamed key has
    /// to be changed there too. The delegates read the open window and the models only when they
    /// are called, which is why they can be built before any game exists. Each new entry also runs
    /// through all tests that take Names.
    /// </summary>
    static readonly Dictionary<string, Stage> Stages = new()
    {
        ["OneLine"] = new(GameName.ONE_LINE, GameMode.NORMAL, 13, DrawFromEnd, Lines, Solve: DrawAll),
        ["OneLine, with a jump"] = new(GameName.ONE_LINE_EXTEND, GameMode.HARD, 21, DrawFromEnd, Lines, Solve: DrawAll),
        ["Curves"] = new(GameName.ONE_LINE_CURVE, GameMode.NORMAL, 12, () => DrawCurves(left: 3), Passes),
        ["Curves, with more than a hint tells"] = new(GameName.ONE_LINE_CURVE, GameMode.NORMAL, 12, () => DrawCurves(left: 5), Passes),
        ["Color Fill"] = new(GameName.COLOR_FILL, GameMode.EASY, 30, DrawSnakes,
            () => Filled(ColorFillModel.inst).Concat(Covered<UIColorIcon>())),
        ["Color Fill, before a mistake"] = new(GameName.COLOR_FILL, GameMode.EASY, 30,
            () => Draw(ColorFillModel.inst.lstColorPointTip.Values.Last().Select(cell => cell.idx)),
            () => Filled(ColorFillModel.inst).Concat(Covered<UIColorIcon>()), GoAstray),
        ["Color Fill, a snake of another solution"] = new(GameName.COLOR_FILL, GameMode.EASY, 30, DrawSnake,
            () => Filled(ColorFillModel.inst).Concat(Covered<UIColorIcon>())),
        ["Fill One Line"] = new(GameName.FILL_ONE_LINE, GameMode.HARD, 24, () => FillLine(left: 6),
            () => Filled(FillOneLineModel.inst).Concat(Covered<UIFillOneLineShapeGrid>())),
        ["Fill One Line, with more than a hint tells"] = new(GameName.FILL_ONE_LINE, GameMode.HARD, 24, () => FillLine(left: 9),
            () => Filled(FillOneLineModel.inst).Concat(Covered<UIFillOneLineShapeGrid>())),
        ["Flow, the last colour first"] = new(GameName.FLOW, GameMode.HARD, 12,
            () => FlowPlayTests.Draw((UIFlowFrame)Content, ((FlowWindow)GamePlayMonitor.PlayWindow!).Level.lstAnswer.Count - 1),
            () => All<UIFlowGridFrame>(Content).SelectMany(cell =>
                new[] { cell.frmLine, cell.frmLineBg }.Where(part => part.Visible).Select(_ => Place(cell)))),
        ["Flow, before a mistake"] = new(GameName.FLOW, GameMode.HARD, 17,
            () => FlowPlayTests.Draw((UIFlowFrame)Content, ((FlowWindow)GamePlayMonitor.PlayWindow!).Level.lstAnswer.Count - 1),
            () => All<UIFlowGridFrame>(Content).Where(cell => cell.frmLine.Visible && cell.frmLineBg.Visible).Select(Place),
            () => FlowPlayTests.GoAstray((UIFlowFrame)Content)),
        ["Sudoku, the last cells first"] = new(GameName.SUDOKU, GameMode.EASY, 12,
            () => SudokuPlayTests.FillRight(SudokuPlayTests.Open.TakeLast(5)),
            () => SudokuPlayTests.Open.Select(cell => (cell, Digit: SudokuPlayTests.Shown(cell))).Where(cell => cell.Digit != "")
                .Select(cell => (object)cell), Solve: () => SudokuPlayTests.FillRight(SudokuPlayTests.Open)),
        ["Blocks, the last shape first"] = new(GameName.BLOCK, GameMode.EASY, 12, PlaceLastBlock,
            OnBoard<UIBlockShapeFrame>),
        ["Blocks, before a mistake"] = new(GameName.BLOCK, GameMode.EASY, 12, PlaceLastBlock, OnBoard<UIBlockShapeFrame>,
            () => BlockTests.LayWrong(beside: BlockTests.Level.lstShape.Count - 1)),
        ["Tangram, the last piece first"] = new(GameName.TANGRAM_CLASSIC, GameMode.EASY, 24, PlaceLastPiece,
            OnBoard<UITangramShapeFrame>),
        ["Tangram, before a mistake"] = new(GameName.TANGRAM_CLASSIC, GameMode.EASY, 24, PlaceLastPiece,
            OnBoard<UITangramShapeFrame>, () => LayPiece(isRight: false)),
        ["Tangram, a piece of another solution"] = new(GameName.TANGRAM_CLASSIC, GameMode.EASY, 24, () =>
        {
            // The last piece has to lie first, since LayPiece looks for a place on a board that
            // already holds it.
            PlaceLastPiece();
            LayPiece(isRight: true);
        }, OnBoard<UITangramShapeFrame>),
        ["Maze Dash, moves that the answer doesn't have"] = new(GameName.MAZE_DASH, GameMode.EASY, 30,
            () => Press(Key.Left, Key.Down, Key.Right), Seen<UIMazeDashPlayerBody>),
        ["Maze Dash, before a mistake"] = new(GameName.MAZE_DASH, GameMode.EASY, 30,
            () => Press(Key.Left, Key.Down, Key.Right), Seen<UIMazeDashPlayerBody>, () => Press(Key.Up)),
        ["Maze Dash, a detour"] = new(GameName.MAZE_DASH, GameMode.EASY, 14, () => Press(Key.Right), Seen<UIMazeDashPlayerBody>),
        ["Escape"] = new(GameName.ESCAPE, GameMode.HARD, 12,
            () => EscapePlayTests.Follow(EscapePlayTests.Answer(GameMode.HARD, 12).Take(3)), Seen<UIEscaper>,
            Solve: () => EscapePlayTests.Solve(GameMode.HARD, 12)),
        ["Moonie"] = new(GameName.MOONIE, GameMode.HARD, 16, SlideAnotherWay, Painted),
        ["Moonie, before a slide that leads nowhere"] = new(GameName.MOONIE, GameMode.HARD, 16, SlideAnotherWay, Painted,
            () => Press(Key.Left)),
        ["Weave, five of six bends in another order"] = new(GameName.WEAVE_LINE, GameMode.ELITE, 19,
            () => Bend([24, 4, 7], [0, 4, 14], [24, 7, 19], [24, 20, 11], [0, 20, 22]), Bends, Solve: BendAll),
        ["Weave, with a copy"] = new(GameName.WEAVE_LINE, GameMode.ELITE2, 15, () => Bend([1, 6, 5], [6, 8, 12]), Bends,
            Solve: BendAll),
        ["Plumber, all but one pipe"] =
            new(GameName.PLUMBER, GameMode.EASY, PlumberTests.TwoAnswers, () => TurnPipes("1222021302013113032"), Pipes),
        ["Plumber, all but one pipe of another answer"] =
            new(GameName.PLUMBER, GameMode.EASY, PlumberTests.TwoAnswers, () => TurnPipes("1221321102013113032"), Pipes),
        ["Folding Blocks, the smallest colours first"] = new(GameName.FOLDING_BLOCKS, GameMode.ELITE, 4, FoldingBlocksTests.FoldSmallColors,
            FoldingBlocksTests.Covered),
        ["Folding Blocks, before a mistake"] = new(GameName.FOLDING_BLOCKS, GameMode.ELITE, 4, FoldingBlocksTests.FoldSmallColors,
            FoldingBlocksTests.Covered, FoldingBlocksTests.FoldWrong),
    };

    public static TheoryData<string> Names => [.. Stages.Keys];

    /// <summary>
    /// Read anew at each use, because entering a stage again opens another window. It throws while
    /// no puzzle is open.
    /// </summary>
    static Component Content => GamePlayMonitor.PlayWindow!.ContentPane!;

    static Stage Enter(string name)
    {
        var stage = Stages[name];
        // Has to come before JoinGame, which opens the stage: two entries of Stages play
        // PlumberTests.TwoAnswers. It is called whatever the game is.
        PlumberTests.OfferTwoAnswers();
        LobbyUtils.JoinGame(stage.Number, stage.Mode, stage.Game);
        HeadlessHost.Run(1);
        return stage;
    }

    [Theory]
    [MemberData(nameof(Names))]
    public void A_hint_keeps_what_leads_to_the_goal_and_goes_on_from_there(string name)
    {
        using var game = TestGame.InLobby();
        var stage = Enter(name);
        stage.Play();
        HeadlessHost.Run(0.5f);
        // Copied into a list, because Work is lazy and would otherwise show the later board. It is
        // taken before Err, so that nothing the mistake lays is expected to stay.
        var before = stage.Work().ToList();
        // On an empty board the comparisons below would hold whatever the hint did.
        Assert.NotEmpty(before);
        stage.Err?.Invoke();

        HeadlessHost.Click(All<UIAdGameTipsCom>(Content).Single());
        // Twenty looks in two seconds: the right work may not disappear even for a moment while
        // the hint moves things. Except only asks for what is missing, so the hint may add as much
        // as it likes.
        for (var moment = 0; moment < 20; moment++)
        {
            HeadlessHost.Run(0.1f);
            Assert.Empty(before.Except(stage.Work()));
        }
        // The first number counts hints in this stage, the second the free ones used up. One press
        // raises both by one.
        Assert.Equal((1, 1), (GamePlayMonitor.TipCount, CharModel.inst.FreeTipCnt));

        // It has left no mistake, so the others take nothing back.
        for (var hints = 0; stage.Solve == null && !HasPassed(stage); hints++)
        {
            // Makes a stage that hints can't finish fail instead of running on for ever.
            Assert.InRange(hints, 0, 60);
            // Taken anew each round, so what earlier hints have laid must stay as well.
            before = [.. stage.Work()];
            Message.Send(MsgType.FREE_USE_TIP);
            // The pieces of a solved board hop, too.
            HeadlessHost.Run(3);
            Assert.Empty(before.Except(stage.Work()));
        }
        Assert.Empty(game.Complaints);
    }

    static bool HasPassed(Stage stage) => StageModel.inst.HasPassed(stage.Game, stage.Mode, stage.Number);

    [Theory]
    [InlineData("Blocks, the last shape first")]
    [InlineData("Tangram, the last piece first")]
    public void A_hint_by_the_keyboard_leaves_the_laid_piece_that_the_finger_holds(string name)
    {
        using var game = TestGame.InLobby();
        var stage = Enter(name);
        stage.Play();
        HeadlessHost.Run(0.5f);
        var before = stage.Work().ToList();
        // The pointer is still where Play let go of the piece, so this takes up the piece that was
        // just laid.
        HeadlessHost.Hold(App.Input.Pointer);
        // FireClick sets the button off without the pointer, which is busy holding the piece.
        All<UIAdGameTipsCom>(Content).Single().FireClick();
        HeadlessHost.Run(0.5f);
        // One more piece than before and none of the old ones missing: the held piece still counts
        // as lying in its place.
        Assert.Equal((before.Count + 1, 0), (stage.Work().Count(), before.Except(stage.Work()).Count()));

        // It would lie there again before the next one comes, which then isn't free.
        App.Input.PostRelease(App.Input.Pointer);
        HeadlessHost.Run(0.5f);
        HeadlessHost.Hold(App.Input.Pointer);
        Assert.False(All<UIAdGameTipsCom>(Content).Single().CostsNothing);
    }

    [Theory]
    [InlineData("Blocks, the last shape first")]
    [InlineData("Tangram, the last piece first")]
    public void A_hint_lays_the_piece_that_the_finger_holds_and_its_release_changes_nothing(string name)
    {
        using var game = TestGame.InLobby();
        var stage = Enter(name);
        // Nothing has been played here, so this is the count of a fresh board.
        var before = stage.Work().Count();
        var well = All<UINotPlacedPosFrame>(Content).Single().Wells[0];
        var from = well.LocalToGlobal(new SKPoint(well.Width / 2, well.Height / 2));
        // Over the tray it would go home.
        var to = from + new SKPoint(0, 20);
        // Picks up the first piece at the middle of its well, moves it twenty units down and keeps
        // the finger on it.
        HeadlessHost.Hold(from, to);
        All<UIAdGameTipsCom>(Content).Single().FireClick();
        HeadlessHost.Run(0.5f);
        var laid = stage.Work().ToList();
        Assert.Equal(before + 1, laid.Count);
        App.Input.PostRelease(to);
        HeadlessHost.Run(0.5f);
        // Compares places and order, not only the count, so a release that moved a piece would be
        // noticed.
        Assert.Equal(laid, stage.Work());
    }

    [Fact]
    public void A_hint_right_after_a_press_that_cuts_a_snake_back_finds_it_cut()
    {
        using var game = TestGame.InLobby();
        Enter("Color Fill");
        var colors = ColorFillModel.inst;
        var snake = colors.lstColorPoint[colors.lstTipOrder[^1]];
        Cut(colors.lstColorPointTip[colors.lstTipOrder[^1]]);
        Assert.Single(snake);

        Enter("Fill One Line");
        var line = FillOneLineModel.inst;
        // Twenty cells are drawn, then cut back to the first. The hint must add its usual number
        // to that one cell; had it found the long line, more than that would be drawn.
        Cut(line.lstColorPointTip[line.lstTipOrder[0]].Take(20));
        Assert.Equal(1 + FillOneLineDefine.ONCE_TIP_GRID_COUNT, line.Drawn.Count());

        static void Cut(IEnumerable<PointStruct> way)
        {
            int[] cells = [.. way.Select(cell => cell.idx)];
            // The first stroke lays the way, and the second, of a single cell, is only a press on
            // its start. No time is run between that press and the click on the hint, which is the
            // case in question.
            Draw(cells);
            Draw(cells.Take(1));
            HeadlessHost.Click(All<UIAdGameTipsCom>(Content).Single());
            HeadlessHost.Run(1);
        }
    }

    [Theory]
    [MemberData(nameof(Names))]
    public void Undo_and_reset_lead_back_to_the_beginning_and_the_stage_can_be_solved_from_there(string name)
    {
        using var game = TestGame.InLobby();
        var stage = Enter(name);
        // A tuple is evaluated from left to right, so the beginning is noted before Play changes
        // the board.
        var (beginning, played) = (stage.Work().ToList(), Play());

        // Puzzles without an undo button skip this part and are only checked for reset.
        if (Tool("undo") is { } undo)
        {
            for (var before = played; before.Count > beginning.Count; before = [.. stage.Work()])
            {
                HeadlessHost.Click(undo);
                HeadlessHost.Run(0.6f);
                // Each press takes back exactly one thing and brings up nothing new. With three
                // things more than at the beginning, the loop needs three presses.
                Assert.Equal((before.Count - 1, 0), (stage.Work().Count(), stage.Work().Except(before).Count()));
            }
            // Playing the same again must give the same board, so undo has left nothing behind
            // that bars a move.
            Assert.Equal(played, Play());
        }

        Reset();
        Assert.Equal(played, Play());
        if (stage.Solve is { } solve)
        {
            // Solve plays from the beginning, so what Play has laid has to go first.
            Reset();
            solve();
        }
        // A stage with a Solve has passed already, and the loop does nothing. For the others hints
        // do all the work, and sixty without success make the next check fail.
        for (var hints = 0; !HasPassed(stage) && hints < 60; hints++)
        {
            Message.Send(MsgType.FREE_USE_TIP);
            HeadlessHost.Run(0.5f);
        }
        Assert.True(HasPassed(stage));
        // Compares with true so that null passes too, where the puzzle has no undo. Where there is
        // one, it must be disabled once the stage is solved.
        Assert.NotEqual(true, Tool("undo")?.Enabled);
        // A solved stage starts from its first board when it is entered again, and nothing that
        // hints have told of it is kept.
        Enter(name);
        Assert.Equal(beginning, stage.Work());
        Assert.Empty(Facts);
        Assert.Empty(game.Complaints);

        void Reset()
        {
            ResetBoard();
            Assert.Equal(beginning, stage.Work());
        }

        List<object> Play()
        {
            stage.Play();
            stage.Err?.Invoke();
            HeadlessHost.Run(0.5f);
            return [.. stage.Work()];
        }
    }

    /// <summary>Players draw, ask for hints, begin anew, leave, come back, and don't wait until a motion has ended.</summary>
    [Theory]
    [InlineData("OneLine", false)]
    [InlineData("OneLine, with a jump", false)]
    [InlineData("Curves", true)]
    [InlineData("Weave, with a copy", false)]
    [InlineData("Folding Blocks, the smallest colours first", true)]
    public void Undo_is_pale_exactly_as_long_as_there_is_nothing_to_take_back(string name, bool hintsStay)
    {
        const int players = 12, acts = 10;
        var seen = new List<bool>();
        for (var player = 0; player < players; player++)
        {
            // Plenty of gold, so that a hint never fails for want of money during the ten acts.
            using var game = TestGame.InLobby(store => store.Set(PrefsDef.GOLD, 1_000_000));
            var (random, stage) = (new Random(player), Enter(name));
            // Draw is listed twice, so it comes up in two of six cases and there is more often
            // something to undo.
            Action[] ways = [Draw, Draw, ResetBoard, Return, HintAndFollow, AskForHint];
            Assert.False(Tool("undo")!.Enabled);
            stage.Play();
            for (var act = 0; act < acts && !IsSolved; act++)
            {
                // Waits for one step and up to 0.3 seconds more, so the look at the button falls
                // now into a motion, now behind it.
                HeadlessHost.Run(Time.Step + random.Next(4) * 0.1f);
                // With the button awake, one undo must make the work smaller: by Ctrl+Z if the
                // finger is still down, otherwise by a click. With the button pale, a reset takes
                // the place of undo and must change nothing.
                var (isAwake, before) = (Tool("undo")!.Enabled, stage.Work().ToList());
                seen.Add(isAwake);
                if (!isAwake)
                {
                    // Nor would a reset, once the hint has drawn.
                    HeadlessHost.Run(3);
                    before = [.. stage.Work()];
                    // A pale button means an empty board, except where hintsStay says that hints
                    // lay something which undo doesn't take back.
                    Assert.True(hintsStay || before.Count == 0);
                    App.Input.PostRelease(App.Input.Pointer);
                    ResetBoard();
                }
                else if (App.Input.IsPressed)
                    HeadlessHost.Press(Key.Z, KeyModifiers.Control);
                else
                    HeadlessHost.Click(Tool("undo")!);
                HeadlessHost.Run(1);
                // After the undo or the reset nothing new may lie there, and the work must have
                // shrunk exactly if the button was awake. A solved stage is left out, as its board
                // no longer answers.
                if (!IsSolved)
                    Assert.Equal((0, isAwake), (stage.Work().Except(before).Count(), stage.Work().Count() < before.Count));
                App.Input.PostRelease(App.Input.Pointer);
                // Acts at the end of the round, so that the next one looks at the button soon
                // afterwards.
                ways[random.Next(ways.Length)]();
            }
            Assert.Empty(game.Complaints);

            // The finger may stay down.
            void Draw()
            {
                HeadlessHost.Hold(Anywhere(), Anywhere(), Anywhere());
                if (random.Next(2) == 0)
                    App.Input.PostRelease(App.Input.Pointer);
            }

            SKPoint Anywhere() => Content.LocalToGlobal(new SKPoint(random.Next(60, 580), random.Next(200, 960)));

            void AskForHint() => HeadlessHost.Click(All<UIAdGameTipsCom>(Content).Single());

            void Return()
            {
                LobbyUtils.BackToLobby();
                Enter(name);
            }
        }
        // Both states must have been seen at least twelve times, once per player on average.
        // Otherwise a button that never changes might slip through.
        Assert.InRange(seen.Count(isAwake => isAwake), players, seen.Count - players);
    }

    /// <summary>However quickly he presses.</summary>
    [Theory]
    [InlineData("OneLine")]
    [InlineData("Curves")]
    [InlineData("Weave, with a copy")]
    [InlineData("Folding Blocks, the smallest colours first")]
    public void Who_has_taken_back_everything_by_keys_goes_on_from_the_pale_button(string name)
    {
        using var game = TestGame.InLobby();
        var stage = Enter(name);
        stage.Play();
        HeadlessHost.Run(1);
        var undo = Tool("undo")!;
        while (App.Stage.Focus != undo)
            HeadlessHost.Press(Key.Tab);
        // Two presses of Enter come close together in each round, so one of them may arrive when
        // nothing is left to take back. That one must do no harm.
        while (undo.Enabled)
        {
            App.Input.PostKey(Key.Enter);
            HeadlessHost.Press(Key.Enter);
        }
        // The button keeps the focus although it is disabled now; only therefore can the arrow
        // lead on to its neighbour.
        Assert.Equal(undo, App.Stage.Focus);
        HeadlessHost.Press(Key.Right);
        Assert.Equal(Tool("reset"), App.Stage.Focus);
        Assert.Empty(game.Complaints);
    }

    /// <summary>The program's end may be a sudden one.</summary>
    [Theory]
    [MemberData(nameof(Names))]
    public void A_game_goes_on_in_a_stage_that_was_left_with_a_move_or_a_hint_on_its_board(string name)
    {
        Dictionary<string, object> stored;
        var stage = Stages[name];
        using (TestGame.InLobby())
        {
            // Just looking at a stage mustn't make it the one to go on with; a move does, and a
            // move that was reset doesn't.
            Assert.False(LeadsOn(() => { }));
            Assert.True(LeadsOn(stage.Play));
            Assert.False(LeadsOn(ResetBoard));
            Enter(name);
            Hint();
            // The store is copied while the stage is still open, so whatever is needed after a
            // sudden end must have been written by then.
            stored = TestGame.Stored();
        }
        using var next = TestGame.InLobby(store => TestGame.Restore(store, stored));
        Assert.Equal(stage.Mode, LobbyModel.inst.GetGotOnMode(stage.Game));

        bool LeadsOn(Action act)
        {
            // Notes another mode first, so that the last line can tell whether the visit has
            // changed it. For a stage in EASY it notes NORMAL, and only a visit that counts turns
            // this back into EASY.
            LobbyModel.inst.SaveGotOn(stage.Game, stage.Mode == GameMode.EASY ? GameMode.NORMAL : GameMode.EASY);
            Enter(name);
            act();
            HeadlessHost.Run(0.1f);
            LobbyUtils.BackToLobby();
            return LobbyModel.inst.GetGotOnMode(stage.Game) == stage.Mode;
        }
    }

    [Theory]
    [InlineData("OneLine")]
    [InlineData("Curves")]
    [InlineData("Color Fill")]
    [InlineData("Fill One Line")]
    [InlineData("Flow, the last colour first")]
    [InlineData("Blocks, before a mistake")]
    [InlineData("Tangram, before a mistake")]
    [InlineData("Maze Dash, before a mistake")]
    [InlineData("Escape")]
    [InlineData("Moonie")]
    [InlineData("Weave, with a copy")]
    [InlineData("Plumber, all but one pipe")]
    [InlineData("Folding Blocks, the smallest colours first")]
    public void Reset_takes_long_work_only_after_a_question(string name)
    {
        using var game = TestGame.InLobby();
        var stage = Enter(name);
        var beginning = stage.Work().ToList();
        // Time flies: however quick the hand is, all that takes minutes.
        App.Time.Scale = 1000;
        stage.Play();
        HeadlessHost.Run(0.1f);
        // Also a key that means nothing is a try.
        HeadlessHost.Press(Key.N);
        // Back to normal speed before the board is compared, so that the waits below last as long
        // as elsewhere.
        App.Time.Scale = 1;
        HeadlessHost.Run(0.5f);
        var work = stage.Work().ToList();
        HeadlessHost.Click(Tool("reset")!);
        HeadlessHost.Run(1);
        // The first click has only opened the question, so all the work still lies there.
        // ResetBoard then also presses the button that confirms.
        Assert.Equal(work, stage.Work());
        ResetBoard();
        Assert.Equal(beginning, stage.Work());
    }

    /// <summary>Nobody buys his own work.</summary>
    [Theory]
    [InlineData("Color Fill, before a mistake")]
    [InlineData("Color Fill, a snake of another solution")]
    [InlineData("Flow, the last colour first")]
    [InlineData("Blocks, before a mistake")]
    [InlineData("Tangram, before a mistake")]
    [InlineData("Tangram, a piece of another solution")]
    [InlineData("Folding Blocks, before a mistake")]
    [InlineData("Maze Dash, before a mistake")]
    [InlineData("Maze Dash, a detour")]
    [InlineData("Moonie, before a slide that leads nowhere")]
    [InlineData("Fill One Line, with more than a hint tells")]
    public void After_another_beginning_one_press_brings_back_the_hint_and_what_the_player_had_made_before(string name)
    {
        using var game = TestGame.InLobby();
        var stage = Enter(name);
        stage.Play();
        HeadlessHost.Run(0.5f);
        stage.Err?.Invoke();
        HintAndFollow();
        var work = stage.Work().ToList();
        // Each way of beginning is followed by a hint that must be free and bring back everything.
        // The count of used free hints stays at one through both rounds, so the second return
        // costs nothing either.
        foreach (var begin in (Action[])[ResetBoard, BeginAnew])
        {
            begin();
            HeadlessHost.Run(0.1f);
            Assert.True(All<UIAdGameTipsCom>(Content).Single().CostsNothing);
            HintAndFollow();
            Assert.Equal((0, 1), (work.Except(stage.Work()).Count(), CharModel.inst.FreeTipCnt));
        }
    }

    /// <summary>Without the fold that was too much, it is right.</summary>
    [Fact]
    public void A_color_that_was_folded_once_too_far_is_the_players_own_work()
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(4, GameMode.NORMAL, GameName.FOLDING_BLOCKS);
        FoldingBlocksTests.FoldTooFar();
        Hint();
        var work = FoldingBlocksTests.Covered().ToList();
        HeadlessHost.Click(Tool("reset")!);
        // Makes sure that the reset has really removed something, or the return of the work would
        // prove nothing.
        Assert.NotEmpty(work.Except(FoldingBlocksTests.Covered()));
        Hint();
        Assert.Equal((0, 1), (work.Except(FoldingBlocksTests.Covered()).Count(), CharModel.inst.FreeTipCnt));
    }

    /// <summary>The same for hints that only show what to do, or do it for good.</summary>
    [Theory]
    [InlineData("OneLine")]
    [InlineData("OneLine, with a jump")]
    [InlineData("Curves, with more than a hint tells")]
    [InlineData("Weave, five of six bends in another order")]
    [InlineData("Weave, with a copy")]
    [InlineData("Sudoku, the last cells first")]
    public void After_another_beginning_the_player_is_led_along_his_own_way_again(string name)
    {
        using var game = TestGame.InLobby();
        var stage = Enter(name);
        stage.Play();
        Hint();
        // Copied before the stage is begun anew, so that it can be compared with what the second
        // hint tells.
        var told = Facts.ToHashSet();
        Assert.NotEmpty(told);
        BeginAnew();
        Hint();
        // The second hint tells the same as the first, no more and no less, although Play wasn't
        // repeated, and it uses up no further free one.
        Assert.Equal((1, true), (CharModel.inst.FreeTipCnt, told.SetEquals(Facts)));
    }

    /// <summary>While a hint draws, no press for the next one counts. So nobody waits the longer, the more he has paid for.</summary>
    [Theory]
    [InlineData(GameName.ONE_LINE)]
    [InlineData(GameName.ONE_LINE_CURVE)]
    public void However_much_comes_back_the_next_hint_can_be_had_soon(GameName name)
    {
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.GOLD, 1000));
        EnterLast(name);
        for (var hints = 0; hints < 6; hints++)
            HintAndFollow();
        BeginAnew();
        // Noted after six hints have been bought or taken for free. The hint that brings them back
        // must leave it untouched, and the one after that must cost the usual price, which only
        // happens if the first has finished drawing by then.
        var gold = CharModel.inst.gold;
        Hint();
        HeadlessHost.Run(1);
        Assert.Equal(gold, CharModel.inst.gold);
        Hint();
        Assert.Equal(gold - GlobalData.GAME_TIPS_COST, CharModel.inst.gold);
    }

    /// <summary>That another one is wrong would be told for nothing.</summary>
    [Theory]
    [InlineData("Flow, before a mistake")]
    [InlineData("Tangram, before a mistake")]
    [InlineData("Folding Blocks, before a mistake")]
    public void What_comes_back_leaves_a_mistake_that_lies_elsewhere(string name)
    {
        using var game = TestGame.InLobby();
        var stage = Enter(name);
        stage.Play();
        Hint();
        HeadlessHost.Click(Tool("reset")!);
        HeadlessHost.Run(1);
        var before = stage.Work().ToList();
        stage.Err!();
        HeadlessHost.Run(0.5f);
        // Only what Err has added, since the board before it was noted after the reset.
        var mistake = stage.Work().Except(before).ToList();
        Assert.NotEmpty(mistake);
        Hint();
        // The free return leaves the mistake alone. The next hint is a new one, raises the count
        // to two, and has to remove at least part of the mistake.
        Assert.Equal((0, 1), (mistake.Except(stage.Work()).Count(), CharModel.inst.FreeTipCnt));
        Hint();
        Assert.Equal((true, 2), (mistake.Except(stage.Work()).Any(), CharModel.inst.FreeTipCnt));
    }

    /// <summary>Otherwise it would tell for nothing which of the pieces that lie there by now are right.</summary>
    [Fact]
    public void What_comes_back_for_nothing_brings_no_later_work_along_the_next_time()
    {
        using var game = TestGame.InLobby();
        var stage = Enter("Tangram, the last piece first");
        var level = TangramIOManager.LoadLevelData(stage.Game, (int)stage.Mode + 1, stage.Number)!;
        stage.Play();
        // Lays the last piece but one beside the last piece from Play, so the hint afterwards
        // finds two right pieces.
        TangramTests.Carry(level, level.lstPolygon.Count - 2, default);
        Hint();
        var told = stage.Work().ToHashSet();
        HeadlessHost.Click(Tool("reset")!);
        TangramTests.Carry(level, level.lstPolygon.Count - 3, default);
        Hint();
        // What was told has come back beside the piece that was laid in the meantime, which makes
        // one more.
        Assert.Equal(told.Count + 1, stage.Work().Count());
        HeadlessHost.Click(Tool("reset")!);
        HeadlessHost.Run(0.5f);
        // After this reset just the told pieces lie there, without the later one, and nothing has
        // been charged. As all that was told is on the board, the next hint is a new one and
        // counts.
        Assert.Equal((true, 1), (told.SetEquals(stage.Work()), CharModel.inst.FreeTipCnt));
        Hint();
        Assert.Equal(2, CharModel.inst.FreeTipCnt);
    }

    /// <summary>What he was told there isn't of use to him any more, and only a search knows whether another solution has room for it.</summary>
    [Fact]
    public void Whoever_is_on_the_way_to_another_solution_pays_for_it()
    {
        using var game = TestGame.InLobby();
        var stage = Enter("Tangram, a piece of another solution");
        var level = TangramIOManager.LoadLevelData(stage.Game, (int)stage.Mode + 1, stage.Number)!;
        TangramTests.Carry(level, 1, default);
        Hint();
        HeadlessHost.Click(Tool("reset")!);
        HeadlessHost.Run(0.5f);
        var button = All<UIAdGameTipsCom>(Content).Single();
        Assert.True(button.CostsNothing);
        // This piece is laid where only another solution has it. The hint that was free a moment
        // ago would bring back pieces of the first solution, so the button asks for its price
        // again.
        TangramTests.Carry(level, 3, new(2.3, 4.4), default);
        HeadlessHost.Run(0.5f);
        Assert.False(button.CostsNothing);
        Hint();
        Assert.Equal(2, CharModel.inst.FreeTipCnt);
    }

    [Theory]
    [MemberData(nameof(Puzzles))]
    public void Who_leaves_after_each_hint_is_told_the_same_for_the_same_as_who_stays(GameName name)
    {
        // The first one of Escape tells all.
        var most = name == GameName.ESCAPE ? 1 : 2;
        // What a player who stays is told is the measure for all who leave.
        var staying = Told(() => { });
        // Three ways out of a stage: the Escape key, straight to the lobby, and a jump to the last
        // stage.
        Action[] ways = [() => HeadlessHost.Press(Key.Escape), LobbyUtils.BackToLobby, () => LobbyUtils.JoinLastStage(null)];
        foreach (var leave in ways)
        {
            var leaving = Told(() =>
            {
                leave();
                HeadlessHost.Run(1);
                EnterLast(name);
                // There he is free of it.
                if (name == GameName.ESCAPE)
                    HintAndFollow();
            });
            Assert.True(staying.SetEquals(leaving));
        }

        HashSet<object> Told(Action afterHint)
        {
            using var game = TestGame.InLobby();
            EnterLast(name);
            for (var hints = 1; hints <= most; hints++)
            {
                HintAndFollow();
                Assert.Equal(hints, CharModel.inst.FreeTipCnt);
                afterHint();
                // Checked again after leaving and returning, so that coming back, and the free
                // hint that Escape needs then, use up nothing.
                Assert.Equal(hints, CharModel.inst.FreeTipCnt);
            }
            Assert.Empty(game.Complaints);
            // Joins what lies on the board with what hints remember, since some hints lay pieces
            // and others only show moves.
            return [.. WorkOf(name), .. Facts];
        }
    }

    [Theory]
    [MemberData(nameof(Puzzles))]
    public void What_hints_have_told_holds_for_their_stage_alone(GameName name)
    {
        using var game = TestGame.InLobby();
        EnterLast(name);
        HintAndFollow();
        // The stage before it shares the game and the mode, but none of the hints, so this one
        // counts as a second.
        EnterLast(name, before: 1);
        HintAndFollow();
        Assert.Equal(2, CharModel.inst.FreeTipCnt);

        // Back in the first stage, its hint is still known after the visit to the other and the
        // count stays at two.
        EnterLast(name);
        BeginAnew();
        HintAndFollow();
        Assert.Equal(2, CharModel.inst.FreeTipCnt);
    }

    /// <summary>Some players slide about for long. Else each of their hints would keep, and compare, all of it anew.</summary>
    [Fact]
    public void Ways_that_begin_alike_share_their_steps_and_the_same_step_after_others_is_another()
    {
        int[] way = [1, 2, 1];
        var told = WayStep.Along(way).ToHashSet<object>();
        // Three different steps although 1 occurs twice, because a step is told apart by all that
        // goes before it.
        Assert.Equal(way.Length, told.Count);
        // The longer way 1, 2, 1, 2 has its first three steps in common with the known one, and
        // only the fourth is new.
        Assert.Equal([true, true, true, false], WayStep.Along([.. way, 2], told).Select(step => told.Contains(step)));
        // Given the known steps, Along hands out the very same objects instead of equal ones, so a
        // long way is stored once.
        Assert.Equal([true, true, true], WayStep.Along(way, told).Select(step => told.Any(known => ReferenceEquals(known, step))));
        // Here 2 is the first step, while the known 2 follows a 1; so neither it nor the step
        // after it is known.
        Assert.Equal([false, false], WayStep.Along([2, 1], told).Select(step => told.Contains(step)));
    }

    /// <summary>Otherwise he would be led along the level's own, and pay for all of it anew.</summary>
    [Fact]
    public void Of_two_ways_on_which_as_much_is_left_to_tell_a_player_gets_the_one_that_he_has_paid_for()
    {
        // The answer has two steps with none paid for, the other way three with one paid for. Two
        // are left to tell on either, and the tie goes to the way that was paid for.
        int[] answer = [1, 2], paid = [3, 4, 5];
        Assert.Equal(paid, new KnownWays<int>(answer, [paid], way => way == paid ? 1 : 0).After([])!.Steps);
    }

    /// <summary>Somebody draws, drags and presses anything, leaves when he likes, and buys hints all the time.</summary>
    [Theory]
    [MemberData(nameof(Puzzles))]
    public void Nobody_pays_for_what_he_was_told_before(GameName name)
    {
        const int visits = 20, acts = 3;
        // The seed comes from the game, so every puzzle has its own run that can be repeated. The
        // dictionary keeps, for each stage number, all facts that hints have told so far.
        var (random, ever) = (new Random((int)name), new Dictionary<int, HashSet<object>>());
        using var game = TestGame.InLobby(store =>
        {
            store.Set(PrefsDef.GOLD, 1_000_000);
            // With the free hints used up, each hint that counts shows in the gold.
            store.Set(PrefsDef.FREE_TIPS_USED_CNT, GlobalData.FREE_TIP_CNT);
        });
        for (var visit = 0; visit < visits; visit++)
        {
            EnterLast(name, before: random.Next(2));
            for (var act = 0; act < acts && !IsSolved; act++)
            {
                if (random.Next(2) == 0)
                    Play(random);
                // Both are noted before the hint, to compare them with what it costs and tells.
                var (known, gold) = (ever.GetValueOrDefault(GameSltInfo.num) ?? [], CharModel.inst.gold);
                HintAndFollow();
                // Fails only if gold was spent and each fact was known before. A hint that solves
                // the stage is let through.
                Assert.True(IsSolved || CharModel.inst.gold == gold || !Facts.IsSubsetOf(known), $"Nothing new in visit {visit}");
                // A solved stage keeps none of its facts, so its account is emptied as well;
                // otherwise a later visit would be blamed for paying again.
                ever[GameSltInfo.num] = IsSolved ? [] : [.. known, .. Facts];
            }
        }
        Assert.Empty(game.Complaints);
    }

    /// <summary>All notes of a line at once would be many times louder than one.</summary>
    [Theory]
    [MemberData(nameof(Names))]
    public void However_much_comes_back_in_one_moment_it_is_no_louder(string name)
    {
        // Such as a click, a snake that slides, and the hint that moves it.
        const int most = 3;
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.GOLD, 1000));
        Enter(name).Play();
        AskAndHurry();
        BeginAnew();
        AskAndHurry();
        HintAndFollow();
        // Goes through the local Press, which counts sounds, unlike the clicks inside BeginAnew.
        Press(Middle(Tool("reset")!));
        AskAndHurry();
        BeginAnew();
        AskAndHurry();

        // A press on the board ends what the hint still does.
        void AskAndHurry()
        {
            Press(Middle(All<UIAdGameTipsCom>(Content).Single()));
            // Presses a spot near the lower edge of the board, which makes the hint lay at once
            // all that it was still drawing.
            Press(Content.LocalToGlobal(new SKPoint(60, 950)));
        }

        static SKPoint Middle(Element element) => element.LocalToGlobal(new SKPoint(element.Width / 2, element.Height / 2));

        void Press(SKPoint at)
        {
            App.Input.PostPress(at);
            App.Input.PostRelease(at);
            for (var frame = 0; frame < 36; frame++)
            {
                // Counts frame by frame, so many notes spread over the motion are allowed, but not
                // many in the same moment.
                var before = game.Sounds.Count;
                HeadlessHost.Run(Time.Step);
                Assert.InRange(game.Sounds.Count - before, 0, most);
            }
        }
    }

    /// <summary>
    /// The pause before the click matters: a press that follows too soon on another, or on
    /// entering, buys nothing. The second afterwards gives the hint time to act.
    /// </summary>
    static void Hint()
    {
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(All<UIAdGameTipsCom>(Content).Single());
        HeadlessHost.Run(1);
    }

    /// <summary>What hints have told about the stage in play.</summary>
    static HashSet<object> Facts => ((PuzzleWindow)GamePlayMonitor.PlayWindow!).Hints.Told;

    /// <summary>
    /// The board of a solved stage takes no more touches, which shows sooner than the stage's entry
    /// in the records has to.
    /// </summary>
    internal static bool IsSolved => !Content.Touchable;

    /// <summary>
    /// Games without an entry of their own borrow the Work of a related one that uses the same
    /// board. A puzzle that is in neither place makes First throw, so a new one needs an entry in
    /// Stages.
    /// </summary>
    internal static IEnumerable<object> WorkOf(GameName name) => Stages.Values.First(stage => stage.Game == name switch
    {
        GameName.FLOW_EXTEND => GameName.FLOW,
        GameName.TANGRAM or GameName.TANGRAM_SHAPES => GameName.TANGRAM_CLASSIC,
        _ => name,
    }).Work();

    /// <summary>Enters the last stage, which takes many hints.</summary>
    internal static void EnterLast(GameName name, int before = 0)
    {
        // Takes the last mode in the list and counts back from its last stage, so before: 1 is the
        // last but one.
        var info = LobbyModel.inst.GetGameBrief(name).arrInfos[^1];
        LobbyUtils.JoinGame(info.stageNum - before, info.mode, name);
        HeadlessHost.Run(1);
        Decline();
    }

    /// <summary>
    /// Begins the stage anew with all that hints have told of it. Whoever goes another way, and then comes back to the first, has as much
    /// of it still to see again.
    /// </summary>
    internal static void BeginAnew()
    {
        LobbyUtils.BackToStage();
        // Forgets the board that was left, or entering would bring back the old moves. GameSltInfo
        // still names the stage, so the same one is joined again.
        LeftStages.inst.Forget();
        LobbyUtils.JoinGame(GameSltInfo.num, GameSltInfo.mode, GameSltInfo.name);
        HeadlessHost.Run(1);
        Decline();
    }

    static void Decline()
    {
        // Entering may open a question, which would cover the board; it is answered with no. The
        // wait comes either way.
        if (WindowManager.Opened(WindowId.ASK))
            HeadlessHost.Click(WindowManager.Get(WindowId.ASK)!.ContentPane!.Find("btnCancel")!);
        HeadlessHost.Run(0.5f);
    }

    /// <summary>Asks for a hint, reads all that it says, and does what it only shows.</summary>
    internal static void HintAndFollow()
    {
        Hint();
        // Some hints explain themselves in a window on top. Escape goes through it page by page
        // until the puzzle is the top window again, or the stage is solved.
        while (!IsSolved && !GamePlayMonitor.PlayWindow!.isTopWindow)
        {
            HeadlessHost.Press(Key.Escape);
            HeadlessHost.Run(0.2f);
        }
        // Hints of this puzzle only show a bend. It is made here, and so is the next one, until
        // nothing is shown any more.
        while (GameSltInfo.name == GameName.WEAVE_LINE && WeaveLineModel.inst.NextTip is { } next)
            Bend(next);
        if (!IsSolved)
            HeadlessHost.Run(3);
    }

    /// <summary>Drags from somewhere on the board to somewhere else, or presses a key.</summary>
    internal static void Play(Random random)
    {
        // A key in one of three cases, a drag in the others. The points stay within the part of
        // the window where boards lie.
        if (random.Next(3) == 0)
            HeadlessHost.Press(random.GetItems([Key.Up, Key.Down, Key.Left, Key.Right, Key.Digit1, Key.Digit5, Key.Digit9], 1)[0]);
        else
            HeadlessHost.Drag(Anywhere(), Anywhere());
        HeadlessHost.Run(0.5f);

        SKPoint Anywhere() => Content.LocalToGlobal(new SKPoint(random.Next(60, 580), random.Next(200, 960)));
    }

    internal static void ResetBoard()
    {
        HeadlessHost.Click(Tool("reset")!);
        HeadlessHost.Run(1);
        // The question comes only after long work, so it is confirmed only if it is there.
        if (WindowManager.Opened(WindowId.ASK))
            HeadlessHost.Click(WindowManager.Get(WindowId.ASK)!.ContentPane!.Find("btnConfirm")!);
    }

    /// <summary>The button that shows what a tool does; null where the puzzle has none.</summary>
    static UIToolBtn? Tool(string page) =>
        All<UIToolBtn>(Content).SingleOrDefault(button => button.IsShown && button.tool.SelectedPage == page);

    /// <summary>
    /// Comes from the game's own list, so a new puzzle takes part in all these tests without being
    /// named here.
    /// </summary>
    public static TheoryData<GameName> Puzzles => [.. Rooms.Puzzles.Select(puzzle => puzzle.Game)];

    /// <summary>In a stage behind all lessons, or the last one of a puzzle that hasn't so many.</summary>
    static UIAdGameTipsCom EnterForHint(GameName name)
    {
        var modes = LobbyModel.inst.GetGameBrief(name).arrInfos;
        // Takes HARD if the puzzle has it and its last mode otherwise. With two modes, for
        // example, the index is limited to 1.
        var info = modes[Math.Min((int)GameMode.HARD, modes.Count - 1)];
        LobbyUtils.JoinGame(Math.Min(12, info.stageNum), info.mode, name);
        HeadlessHost.Run(1);
        return All<UIAdGameTipsCom>(Content).Single();
    }

    [Theory]
    [MemberData(nameof(Puzzles))]
    public void A_row_of_hurried_presses_buys_one_hint_and_the_next_can_be_had_once_it_is_told(GameName name)
    {
        using var game = TestGame.InLobby();
        var button = EnterForHint(name);
        // Also one that is as slow as a double click may be.
        foreach (var pause in (float[])[0.25f, 0.25f, 0.43f, 0.43f])
        {
            // The four presses fall at 0, 0.25, 0.5 and 0.93 seconds, and only the first may buy.
            HeadlessHost.Click(button);
            HeadlessHost.Run(pause);
        }
        Assert.Equal((1, 1), (GamePlayMonitor.TipCount, CharModel.inst.FreeTipCnt));

        // Long enough for the hint to be told to its end, after which a single press must work
        // again.
        HeadlessHost.Run(4);
        HeadlessHost.Click(button);
        HeadlessHost.Run(0.5f);
        // These explain themselves, or wait for the player's own move.
        var isOne = name is GameName.SUDOKU or GameName.ESCAPE or GameName.WEAVE_LINE;
        Assert.Equal(isOne ? (1, 1) : (2, 2), (GamePlayMonitor.TipCount, CharModel.inst.FreeTipCnt));
    }

    [Theory]
    [MemberData(nameof(Puzzles))]
    public void A_press_that_only_brings_the_window_back_buys_no_hint(GameName name)
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set(PrefsDef.GOLD, 1000);
            store.Set(PrefsDef.FREE_TIPS_USED_CNT, GlobalData.FREE_TIP_CNT);
        });
        EnterLast(name);
        // The first one of Escape tells all.
        for (var gold = 1000; gold > (name == GameName.ESCAPE ? 950 : 900); gold -= GlobalData.GAME_TIPS_COST)
        {
            // Stands for a window that loses the focus and gets it back. The click that follows
            // would only have been meant to do that.
            App.Current.Pause(true);
            App.Current.Pause(false);
            HeadlessHost.Click(All<UIAdGameTipsCom>(Content).Single());
            // Also not by the other half of a slow double click.
            HeadlessHost.Run(0.42f);
            HeadlessHost.Click(All<UIAdGameTipsCom>(Content).Single());
            HeadlessHost.Run(1);
            // Neither click has cost anything or opened another window. The one in HintAndFollow,
            // over a second later, pays the price.
            Assert.Equal((gold, true), (CharModel.inst.gold, GamePlayMonitor.PlayWindow!.isTopWindow));
            HintAndFollow();
            Assert.Equal(gold - GlobalData.GAME_TIPS_COST, CharModel.inst.gold);
        }
    }

    [Theory]
    [InlineData(GameName.MOONIE)]
    [InlineData(GameName.MAZE_DASH)]
    public void Hints_that_are_won_while_one_plays_are_there_for_later(GameName name)
    {
        using var game = TestGame.InLobby();
        EnterForHint(name);
        for (var hint = 0; hint < 3; hint++)
            Message.Send(MsgType.FREE_USE_TIP);
        // The second number counts used free hints, so a won one lowers it: three won make -3, and
        // the one that is played raises it to -2.
        Assert.Equal((1, -2), (GamePlayMonitor.TipCount, CharModel.inst.FreeTipCnt));
    }

    [Theory]
    [MemberData(nameof(Puzzles))]
    public void In_a_stage_Tab_begins_with_the_hint(GameName name)
    {
        using var game = TestGame.InLobby();
        var button = EnterForHint(name);
        HeadlessHost.Press(Key.Tab);
        // The focus alone buys nothing.
        Assert.Equal((button, 0), (App.Stage.Focus, GamePlayMonitor.TipCount));
    }

    [Theory]
    [InlineData(GameName.ONE_LINE)]
    [InlineData(GameName.SUDOKU)]
    public void In_a_lesson_without_hints_Tab_begins_with_something_that_can_be_pressed(GameName name)
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(1, GameMode.EASY, name);
        HeadlessHost.Run(1);
        HeadlessHost.Press(Key.Tab);
        // A disabled button can't take the focus, so the first Tab has to pass it by.
        Assert.False(All<UIAdGameTipsCom>(Content).Single().Enabled);
        Assert.True(App.Stage.Focus is UIToolBtn or UI.Sudoku.UISudokuNode, $"{App.Stage.Focus}");
    }

    [Theory]
    [MemberData(nameof(Puzzles))]
    public void After_a_hint_the_next_tab_leads_to_its_button(GameName name)
    {
        using var game = TestGame.InLobby();
        var button = EnterForHint(name);
        while (App.Stage.Focus != button)
            HeadlessHost.Press(Key.Tab);
        HeadlessHost.Press(Key.Enter);
        // One that explains itself has buttons of its own.
        if (WindowManager.Opened(WindowId.SUDOKU_TIP))
            Press(Key.Tab, Key.Escape);
        // Tab must find its way back to the button even if a window had the focus in between. The
        // Enter that follows comes too soon to buy a second hint.
        HeadlessHost.Press(Key.Tab);
        HeadlessHost.Press(Key.Enter);
        Assert.Equal((button, 1), (App.Stage.Focus, GamePlayMonitor.TipCount));
        Assert.False(GamePlayMonitor.PlayWindow!.IsDisposed);
    }

    /// <summary>Also where the button rests for a moment, since the hint has to be looked for.</summary>
    [Theory]
    [InlineData(GameName.BLOCK)]
    [InlineData(GameName.TANGRAM)]
    [InlineData(GameName.PLUMBER)]
    public void Enter_alone_buys_one_hint_after_the_other(GameName name)
    {
        using var game = TestGame.InLobby();
        var button = EnterForHint(name);
        while (App.Stage.Focus != button)
            HeadlessHost.Press(Key.Tab);
        for (var hints = 1; hints <= 3; hints++)
        {
            HeadlessHost.Press(Key.Enter);
            HeadlessHost.Run(1);
            Assert.Equal(hints, GamePlayMonitor.TipCount);
        }
    }

    [Theory]
    [InlineData(GameName.MOONIE)]
    [InlineData(GameName.MAZE_DASH)]
    public void After_a_hint_by_the_keyboard_the_arrow_keys_play_on(GameName name)
    {
        using var game = TestGame.InLobby();
        var button = EnterForHint(name);
        while (App.Stage.Focus != button)
            HeadlessHost.Press(Key.Tab);
        // The second Enter falls into the first hint, and the focus is on the button when the
        // arrows come.
        Press(Key.Enter, Key.Tab, Key.Enter);
        HeadlessHost.Run(4);
        var before = ((TextField)Content.GetChild("txtLeft")!).Text;
        // All four directions are tried, since a wall may bar some of them. A changed text shows
        // that at least one was a move.
        Press(Key.Up, Key.Left, Key.Down, Key.Right);
        HeadlessHost.Run(1);
        Assert.NotEqual(before, ((TextField)Content.GetChild("txtLeft")!).Text);
        Press(Key.Tab);
        Assert.Equal(button, App.Stage.Focus);
    }

    [Theory]
    [InlineData(GameName.MOONIE, true)]
    [InlineData(GameName.MOONIE, false)]
    [InlineData(GameName.MAZE_DASH, true)]
    [InlineData(GameName.MAZE_DASH, false)]
    public void With_the_focus_on_a_button_the_arrow_keys_play_on(GameName name, bool isPressed)
    {
        using var game = TestGame.InLobby();
        EnterForHint(name);
        while (App.Stage.Focus != Tool("reset"))
            HeadlessHost.Press(Key.Tab);
        // Covers both a button that only has the focus and one that was just pressed by it.
        if (isPressed)
            HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(1);
        var before = ((TextField)Content.GetChild("txtLeft")!).Text;
        Press(Key.Up, Key.Left, Key.Down, Key.Right);
        HeadlessHost.Run(1);
        Assert.NotEqual(before, ((TextField)Content.GetChild("txtLeft")!).Text);
    }

    /// <summary>Where the hub has its settings, a puzzle has its hints.</summary>
    [Theory]
    [MemberData(nameof(Names))]
    public void A_hurried_second_press_on_the_hub_buys_no_hint(string name)
    {
        using var game = TestGame.InLobby();
        var stage = Stages[name];
        PlumberTests.OfferTwoAnswers();
        LobbyUtils.JoinGame(stage.Number, stage.Mode, stage.Game);
        // Enters without the Enter helper, whose wait of a second would let the press count. After
        // 0.2 seconds it is taken for the second half of a double click and ignored.
        HeadlessHost.Run(0.2f);
        var button = All<UIAdGameTipsCom>(Content).Single();
        HeadlessHost.Click(button);
        HeadlessHost.Run(0.5f);
        Assert.Equal((0, 0), (GamePlayMonitor.TipCount, CharModel.inst.FreeTipCnt));

        HeadlessHost.Click(button);
        HeadlessHost.Run(1);
        Assert.Equal((1, 1), (GamePlayMonitor.TipCount, CharModel.inst.FreeTipCnt));
    }

    /// <summary>Whoever presses each half second sees one after the other.</summary>
    [Theory]
    [InlineData(GameName.ONE_LINE)]
    [InlineData(GameName.ONE_LINE_EXTEND)]
    [InlineData(GameName.ONE_LINE_CURVE)]
    public void While_a_hint_is_told_the_button_stays_lit_and_sells_no_other(GameName name)
    {
        using var game = TestGame.InLobby();
        var button = EnterForHint(name);
        HeadlessHost.Click(button);
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(button);
        // The button looks ready, yet the second press has neither told nor cost anything.
        Assert.Equal((true, 1, 1), (button.Enabled, GamePlayMonitor.TipCount, CharModel.inst.FreeTipCnt));
    }

    /// <summary>It was meant for something else, such as the wheel that has won it.</summary>
    [Fact]
    public void A_press_right_after_a_hint_was_won_buys_none()
    {
        using var game = TestGame.InLobby();
        var button = EnterForHint(GameName.FLOW);
        Message.Send(MsgType.FREE_USE_TIP);
        HeadlessHost.Run(0.3f);
        HeadlessHost.Click(button);
        // Winning lowers the count of used free hints to -1 and the hint that it sets off raises
        // it to 0. The click 0.3 seconds later would have made both numbers one higher.
        Assert.Equal((1, 0), (GamePlayMonitor.TipCount, CharModel.inst.FreeTipCnt));
    }

    [Fact]
    public void A_hint_that_is_won_while_the_last_one_waits_for_its_move_waits_too()
    {
        using var game = TestGame.InLobby();
        HeadlessHost.Click(EnterForHint(GameName.WEAVE_LINE));
        HeadlessHost.Run(1);
        Message.Send(MsgType.FREE_USE_TIP);
        HeadlessHost.Run(1);
        // The bought hint made the count 1 and the won one lowered it to 0. Only one hint was
        // told, so the won one is still to be had.
        Assert.Equal((1, 0), (GamePlayMonitor.TipCount, CharModel.inst.FreeTipCnt));
    }

    [Fact]
    public void Where_a_hand_shows_the_same_the_button_of_OneLine_rests_until_the_player_has_left_its_way()
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(1, GameMode.EASY, GameName.ONE_LINE);
        HeadlessHost.Run(1);
        var button = All<UIAdGameTipsCom>(Content).Single();
        HeadlessHost.Click(button);
        Message.Send(MsgType.FREE_USE_TIP);
        // While the hand shows the way, neither the click nor the won hint does anything, and the
        // won one stays on the account as -1.
        Assert.Equal((false, 0, -1), (button.Enabled, GamePlayMonitor.TipCount, CharModel.inst.FreeTipCnt));

        // In a lesson that costs nothing, so the one that was won is still there.
        DrawStroke(way => way.Reverse().Take(2));
        HeadlessHost.Run(0.1f);
        Assert.True(button.Enabled);
        HeadlessHost.Click(button);
        HeadlessHost.Run(1);
        // The hint was told, but the account still stands at -1, since this stage charges nothing.
        Assert.Equal((1, -1), (GamePlayMonitor.TipCount, CharModel.inst.FreeTipCnt));
    }

    /// <summary>At any moment, wherever the hand is, whatever the player has done, and when he plays it again.</summary>
    [Theory]
    [InlineData(GameName.COLOR_FILL)]
    [InlineData(GameName.FILL_ONE_LINE)]
    [InlineData(GameName.FLOW)]
    [InlineData(GameName.FLOW_EXTEND)]
    [InlineData(GameName.BLOCK)]
    [InlineData(GameName.TANGRAM)]
    [InlineData(GameName.TANGRAM_SHAPES)]
    [InlineData(GameName.FOLDING_BLOCKS)]
    [InlineData(GameName.FOLDING_BLOCKS, 3)]
    [InlineData(GameName.PLUMBER)]
    [InlineData(GameName.MAZE_DASH)]
    [InlineData(GameName.MAZE_DASH, 2)]
    [InlineData(GameName.MOONIE)]
    [InlineData(GameName.MOONIE, 2)]
    [InlineData(GameName.ONE_LINE_CURVE)]
    [InlineData(GameName.ONE_LINE, 1, true)]
    [InlineData(GameName.ESCAPE, 1, true)]
    [InlineData(GameName.SUDOKU, 1, true)]
    [InlineData(GameName.SUDOKU, 2, true)]
    [InlineData(GameName.WEAVE_LINE, 2, true)]
    public void In_a_stage_that_teaches_hints_cost_nothing(GameName name, int stage = 1, bool restsAtFirst = false)
    {
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.FREE_TIPS_USED_CNT, GlobalData.FREE_TIP_CNT));
        // Without gold and free hints, any charge would lead to the shop, which AssertFree would
        // notice.
        CharModel.inst.UseGold(CharModel.inst.gold);
        LobbyUtils.JoinGame(stage, GameMode.EASY, name);
        // Looks at the button each tenth of a second for seven seconds, so that all phases of the
        // hand are covered.
        for (var moment = 0; moment < 70; moment++)
        {
            HeadlessHost.Run(0.1f);
            AssertFree();
        }
        HeadlessHost.Click(All<UIAdGameTipsCom>(Content).Single());
        HeadlessHost.Run(0.5f);
        // Where restsAtFirst is set, the hand already shows what a hint would, and the first click
        // has to go unanswered.
        Assert.Equal(restsAtFirst ? 0 : 1, GamePlayMonitor.TipCount);

        var random = new Random(1);
        // Plays on from the board as it is, after a reset, after leaving and returning, and after
        // an entirely new beginning.
        foreach (var begin in (Action[])[() => { }, ResetBoard, () => EnterAgain(), BeginAnew])
        {
            begin();
            for (var act = 0; act < 4; act++)
            {
                // On a solved board neither moves nor hints do anything, so a fresh one is needed.
                if (IsSolved)
                    BeginAnew();
                Play(random);
                AssertFree();
                HintAndFollow();
                AssertFree();
            }
        }
        // So there is none to be free after the next start.
        Assert.DoesNotContain(App.Store.Keys, key => key.StartsWith(PrefsDef.TOLD_HINTS));

        void AssertFree() => Assert.Equal(("free", GlobalData.FREE_TIP_CNT, false),
            (All<UIAdGameTipsCom>(Content).Single().ctrlState.SelectedPage, CharModel.inst.FreeTipCnt,
                WindowManager.Opened(WindowId.PURCHASE)));

        void EnterAgain()
        {
            LobbyUtils.BackToStage();
            LobbyUtils.JoinGame(stage, GameMode.EASY, name);
            HeadlessHost.Run(1);
        }
    }

    /// <summary>The hand goes away while a finger draws, and after a reset.</summary>
    [Fact]
    public void The_price_of_a_hint_doesnt_flicker_in_a_lesson_without_hints()
    {
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.FREE_TIPS_USED_CNT, GlobalData.FREE_TIP_CNT));
        LobbyUtils.JoinGame(2, GameMode.EASY, GameName.WEAVE_LINE);
        HeadlessHost.Run(1);
        var (button, pages) = (All<UIAdGameTipsCom>(Content).Single(), new HashSet<string>());
        HeadlessHost.Click(Tool("reset")!);
        for (var moment = 0; moment < 10; moment++)
        {
            // Collects each price that the button shows within the second. A single entry means
            // that it never changed.
            pages.Add(button.ctrlState.SelectedPage);
            HeadlessHost.Run(0.1f);
        }
        Assert.Equal((1, false), (pages.Count, button.Enabled));
    }

    [Fact]
    public void The_hand_that_points_to_a_reward_makes_no_hint_free()
    {
        using var game = TestGame.InLobby();
        var button = EnterForHint(GameName.FLOW);
        // Puts a hand into the bar at the top, outside the board. The hint has to count as usual,
        // so only a hand on the board may make it free.
        Content.Children.OfType<UITopAreaFrame>().Single().AddChild(UICommonGuideFrame.CreateInstance());
        HeadlessHost.Click(button);
        Assert.Equal((1, 1), (GamePlayMonitor.TipCount, CharModel.inst.FreeTipCnt));
    }

    [Theory]
    [InlineData(GameName.WEAVE_LINE)]
    [InlineData(GameName.ONE_LINE)]
    [InlineData(GameName.ONE_LINE_CURVE)]
    [InlineData(GameName.MAZE_DASH)]
    [InlineData(GameName.FOLDING_BLOCKS)]
    [InlineData(GameName.MOONIE)]
    public void The_sign_at_a_dead_end_stays_until_the_hint_is_paid(GameName name)
    {
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.FREE_TIPS_USED_CNT, GlobalData.FREE_TIP_CNT));
        LobbyUtils.JoinGame(12, GameMode.EASY, name);
        HeadlessHost.Run(1);
        var sign = Content.GetChild("frmGuide2")!;
        // Shown by hand, which spares playing each puzzle into a dead end.
        sign.Visible = true;

        // With an empty purse the click opens the shop and tells nothing, so the sign has to stay.
        CharModel.inst.UseGold(CharModel.inst.gold);
        HeadlessHost.Click(All<UIAdGameTipsCom>(Content).Single());
        Assert.True(WindowManager.Opened(WindowId.PURCHASE));
        WindowManager.Close(WindowId.PURCHASE);
        HeadlessHost.Run(0.5f);
        Assert.True(sign.Visible);

        // Exactly the price of one hint, so the account is empty again after the click.
        CharModel.inst.AddGold(GlobalData.GAME_TIPS_COST);
        var button = All<UIAdGameTipsCom>(Content).Single();
        HeadlessHost.Click(button);
        // What is left can be seen as long as it jumps, also where the first move waits a moment.
        for (; button.tSpent.Playing; HeadlessHost.Run(Time.Step))
            Assert.Equal("paid", button.ctrlState.SelectedPage);
        HeadlessHost.Run(0.5f);
        // Now that the hint was paid for and told, the sign is gone.
        Assert.Equal((false, 1), (sign.Visible, GamePlayMonitor.TipCount));
    }

    [Theory]
    [InlineData(GameName.ONE_LINE, GameMode.NORMAL, 8, 4)]
    [InlineData(GameName.ONE_LINE_EXTEND, GameMode.NORMAL, 8, 7)]
    [InlineData(GameName.WEAVE_LINE, GameMode.NORMAL, 8, 1)]
    [InlineData(GameName.WEAVE_LINE, GameMode.EASY, 1, 0)]
    public void Where_all_has_been_told_nobody_is_led_to_the_shop(GameName name, GameMode mode, int stage, int told)
    {
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.FREE_TIPS_USED_CNT, GlobalData.FREE_TIP_CNT));
        LobbyUtils.JoinGame(stage, mode, name);
        HeadlessHost.Run(1);
        // Enough for fifty hints, so the loop below ends because nothing is left to tell, not
        // because the gold is spent.
        CharModel.inst.AddGold(GlobalData.GAME_TIPS_COST * 50);
        // Starts at -1 to get at least one click, and ends after the first click that tells
        // nothing new.
        for (var tips = -1; tips < GamePlayMonitor.TipCount;)
        {
            tips = GamePlayMonitor.TipCount;
            HeadlessHost.Click(All<UIAdGameTipsCom>(Content).Single());
            HeadlessHost.Run(3);
        }
        Assert.Equal((told, false), (GamePlayMonitor.TipCount, All<UIAdGameTipsCom>(Content).Single().Enabled));

        CharModel.inst.UseGold(CharModel.inst.gold);
        HeadlessHost.Click(All<UIAdGameTipsCom>(Content).Single());
        Assert.False(WindowManager.Opened(WindowId.PURCHASE));
        // One that is won now waits for another stage.
        Message.Send(MsgType.FREE_USE_TIP);
        // The won hint has only lowered the count. Had it been played for nothing, the count would
        // be back at its old value.
        Assert.Equal(GlobalData.FREE_TIP_CNT - 1, CharModel.inst.FreeTipCnt);
    }

    /// <summary>Boards that only a designer meets: here nothing is left to turn, and there the hinted line is whole already.</summary>
    [Fact]
    public void A_hint_that_would_change_nothing_is_not_paid_for()
    {
        using var game = TestGame.InLobby();
        static PipeData Pipe(int cell, PipeType type, int rotation) => new()
        {
            index = cell, pipetype = type, pipecolor = type == PipeType.STRAIGHT ? PipeColor.WHITE : PipeColor.RED,
            defaultRotation = rotation
        };
        // The path runs through cells 0 and 1, whose pipes already have the rotations that the
        // answer asks for. The straight pipe in cell 8 isn't on it, so a hint has nothing to turn.
        AssertNoHint(WindowId.PLUMBER_MAIN, new PlumberStage(
            new() { mapLength = 3, pipeList = [Pipe(0, PipeType.START, 270), Pipe(1, PipeType.END, 90), Pipe(8, PipeType.STRAIGHT, 0)] },
            new() { pathList = [new([new(0, 270), new(1, 90)])] }));

        var cells = new[] { ColorType.BLUE, ColorType.RED, ColorType.RED };
        AssertNoHint(WindowId.FILL_ONE_LINE, new LevelData
        {
            level = 1, stage = 9, maxCol = 3, maxRow = 1,
            lstGridData = [.. cells.Select((color, i) => new Grid { idx = i, colorType = color, pt = i / 2 })],
        });

        static void AssertNoHint(WindowId window, object level)
        {
            // Opens the window directly with a level made here, since no stage in the game has
            // such a board.
            WindowManager.Open(window, null, level);
            HeadlessHost.Run(1);
            HeadlessHost.Click(All<UIAdGameTipsCom>(Content).Single());
            HeadlessHost.Run(1);
            Assert.Equal((0, 0), (GamePlayMonitor.TipCount, CharModel.inst.FreeTipCnt));
            // The button stays enabled, because the player might still change something and need a
            // hint then.
            Assert.True(All<UIAdGameTipsCom>(Content).Single().Enabled);
            WindowManager.Close(window);
        }
    }

    [Fact]
    public void What_is_done_while_a_hint_is_on_its_way_stays_too()
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(19, GameMode.ELITE, GameName.WEAVE_LINE);
        HeadlessHost.Run(1);
        Bend([24, 4, 7]);

        var button = All<UIAdGameTipsCom>(Content).Single();
        // Sets off the hint and makes the other four bends before any time has passed, so the hint
        // finds another board than the one it was asked for.
        button.FireClick();
        Assert.False(button.Enabled);
        Bend([0, 4, 14], [24, 7, 19], [24, 20, 11], [0, 20, 22]);
        var before = Bends().ToList();
        HeadlessHost.Run(1);
        // The bends made in the meantime are all still there, in the same order.
        Assert.Equal(before, Bends());
        Assert.Equal(1, GamePlayMonitor.TipCount);
    }

    [Theory]
    [InlineData(GameName.ONE_LINE, GameMode.NORMAL, 13)]
    [InlineData(GameName.ONE_LINE_CURVE, GameMode.NORMAL, 12)]
    [InlineData(GameName.WEAVE_LINE, GameMode.ELITE, 12)]
    [InlineData(GameName.ESCAPE, GameMode.HARD, 12)]
    [InlineData(GameName.MAZE_DASH, GameMode.ELITE2, 20)]
    public void Who_thinks_about_a_hint_leaves_the_machine_at_rest(GameName name, GameMode mode, int stage)
    {
        const int frames = 1200;
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(stage, mode, name);
        HeadlessHost.Run(1);
        HeadlessHost.Click(All<UIAdGameTipsCom>(Content).Single());
        // Waits until the hint has been told, so that only its lasting display is measured.
        HeadlessHost.Run(8);

        using var screen = new Screen();
        screen.Resize(new(320, 568));
        // At most half of the frames may be drawn anew. At least one has to be, as the screen is
        // fresh and still empty.
        Assert.InRange(TestGame.Draw(screen, frames).Frames, 1, frames / 2);
    }

    /// <summary>Some missions ask for a stage without hints.</summary>
    [Fact]
    public void A_hint_counts_only_for_its_own_stage()
    {
        using var game = TestGame.InLobby();
        foreach (var puzzle in Rooms.Puzzles)
        {
            LobbyUtils.JoinGame(1, GameMode.EASY, puzzle.Game);
            GamePlayMonitor.UseTipOnce();
            LobbyUtils.JoinNextStage(null);
            // The next stage of the same puzzle is open, and its count starts from nothing.
            Assert.Equal((puzzle.Game, 2, 0), (GameSltInfo.name, GameSltInfo.num, GamePlayMonitor.TipCount));
        }
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// Walks the whole tree below the component, which isn't included itself. The result is lazy,
    /// so whoever wants a snapshot has to copy it.
    /// </summary>
    internal static IEnumerable<T> All<T>(Component below) where T : Element => below.Children.OfType<T>()
        .Concat(below.Children.OfType<Component>().SelectMany(All<T>));

    /// <summary>
    /// A boxed tuple compares by value, so places from two snapshots match even if the elements
    /// were made anew in between. They are relative to the parent.
    /// </summary>
    static object Place(Element element) => (element.X, element.Y);

    /// <summary>Where there is something of a kind on the screen.</summary>
    static IEnumerable<object> Seen<T>() where T : Element => All<T>(Content).Where(element => element.IsShown).Select(Place);

    /// <summary>The cells in which there is something of a kind.</summary>
    static IEnumerable<object> Covered<T>() where T : Element =>
        All<T>(Content).Where(piece => piece.IsShown).Select(piece => Place(piece.Parent!));

    /// <summary>The places of the shapes that have left their wells, where they are smaller.</summary>
    static IEnumerable<object> OnBoard<T>() where T : Element => All<T>(Content).Where(shape => shape.ScaleX == 1).Select(Place);

    static void Press(params Key[] keys)
    {
        foreach (var key in keys)
            HeadlessHost.Press(key);
    }

    /// <summary>
    /// Each bend must be accepted, so a mistake in the test's own moves shows here and not in a
    /// later comparison.
    /// </summary>
    static void Bend(params int[][] moves) => Assert.All(moves, move => Assert.True(WeaveLineModel.inst.TryBend(move)));

    /// <summary>
    /// Joined into text, since arrays are equal only to themselves: the bend [24, 4, 7] becomes "24
    /// 4 7".
    /// </summary>
    static IEnumerable<object> Bends() => WeaveLineModel.inst.Moves.Select(move => (object)string.Join(' ', move));

    static void BendAll()
    {
        var model = WeaveLineModel.inst;
        // The position of the line is looked up anew for each move, because every bend changes the
        // list of lines.
        foreach (var move in model.levelData.lstTips)
            new WeaveLineController(model).AddLine(0, model.lstShowLine[0].IndexOf(model.GetLineId(move[0], move[1])), move[2]);
    }

    static void PlaceLastBlock()
    {
        var level = BlockIOManager.LoadLevelData((int)GameSltInfo.mode + 1, GameSltInfo.num)!;
        var last = level.lstShape.Count - 1;
        // Wells and shapes have the same order, so one index serves both.
        var well = ((UIBlockFrame)Content).frmPlay.frmNotPlacedPos.Wells[last];
        HeadlessHost.Drag(well.LocalToGlobal(new SKPoint(well.Width / 2, well.Height / 2)),
            BlockTests.FingerFor(level, last, level.lstShape[last].tipPos));
    }

    static void PlaceLastPiece()
    {
        var level = TangramIOManager.LoadLevelData(GameSltInfo.name, (int)GameSltInfo.mode + 1, GameSltInfo.num)!;
        TangramTests.Carry(level, level.lstPolygon.Count - 1, default);
    }

    /// <summary>Beside the last piece, lays another one elsewhere than the level's own solution has it.</summary>
    /// <param name="isRight">The outline can still be filled.</param>
    static void LayPiece(bool isRight)
    {
        var level = TangramIOManager.LoadLevelData(GameSltInfo.name, (int)GameSltInfo.mode + 1, GameSltInfo.num)!;
        var (last, solver) = (level.lstPolygon.Count - 1, new TangramSolver(level));
        // A model of its own, on which places can be tried without touching the game's board. It
        // holds the last piece where PlaceLastPiece has put it.
        var model = new TangramModel(GameSltInfo.name, level)
        {
            dicPlacedPolygon = { [last] = level.lstPolygon[last].Translate(level.lstStandardPos[last]) },
        };
        // Moves each other piece so that its first corner falls on a point of the board, and
        // leaves out places close to the level's own. The piece must fit there, and the solver
        // must find a way to fill the rest exactly if isRight asks for it. The solver comes last,
        // as it is the costliest condition; First throws if no place is found.
        var (index, place) = (from piece in Enumerable.Range(0, last)
                              from point in level.basePoint
                              let at = point - level.lstPolygon[piece].vertices[0]
                              let lying = level.lstPolygon[piece].Translate(at)
                              where !at.IsNear(level.lstStandardPos[piece], TangramModel.NearEnough)
                                  && new TangramModelProxy(model).CanPlaceShape(lying) && isRight == solver.Complete(
                                  new Dictionary<int, Polygon>(model.dicPlacedPolygon) { [piece] = lying }, int.MaxValue) is not null
                              select (piece, at)).First();
        TangramTests.Carry(level, index, place, default);
    }

    /// <summary>Draws a figure from the end of its solution, but for the last three steps.</summary>
    static void DrawFromEnd() => DrawStroke(way => way.Skip(3).Reverse());

    static void DrawAll() => DrawStroke(way => way);

    static void DrawStroke(Func<IEnumerable<int>, IEnumerable<int>> choose)
    {
        var figure = OneLineManager.Load(GameSltInfo.name, (int)GameSltInfo.mode + 1, GameSltInfo.num)!;
        var area = ((UIPlayFrame)Content).frmPlayArea;
        // Figure points are turned into the coordinates of the play area and then of the window,
        // where the drag takes place.
        HeadlessHost.Drag([.. choose(figure.lstResultPath!).Select(point => area.LocalToGlobal(figure.dicPointPos[point].ToStage()))]);
    }

    /// <summary>The lines of a stroke. A double one shows itself how often it was drawn.</summary>
    static IEnumerable<object> Lines() => Seen<UIPassLine>().Concat(All<UIDoubleLinkLine>(Content)
        .SelectMany(line => Enumerable.Range(1, line.ctrlLink.SelectedIndex).Select(pass => (object)(Place(line), pass))));

    static IEnumerable<object> Passes() => OneLineCurveModel.inst.lstDrawModel.Cast<object>();

    static void DrawCurves(int left)
    {
        var model = OneLineCurveModel.inst;
        // Leaves the first curves undrawn and goes through the rest backwards. Since the stroke
        // runs from the end, each curve gets the opposite of its direction in the level file.
        foreach (var tip in model.levelData.lstTip.Skip(left).Reverse())
        {
            model.AddDrawCurve(tip.curveIndex, !tip.isReverse, isTipDraw: false, now: 0);
            // The next curve has to start where this one ended, and the model is told so here, as
            // no finger is drawing.
            model.currStartPoint = model.EndOf(tip.curveIndex, !tip.isReverse);
        }
    }

    /// <summary>The cells that may follow the start of a snake, but for the one that the known solution takes.</summary>
    static IEnumerable<int> OtherWays(ColorGridModel model, ColorType color) =>
        new Cells(model.levelData.maxCol, model.levelData.maxRow).Around(model.lstColorPoint[color][0].idx)
            .Where(cell => cell != model.lstColorPointTip[color][1].idx && model.CanFill(model.lstColorPoint[color][0], cell));

    static void Draw(IEnumerable<int> cells)
    {
        // The children of the grid are in the order of the cell numbers, so a cell number is also
        // a child's index.
        var board = (Component)Content.Find("frmPlay.ListGrid")!;
        HeadlessHost.Drag([.. cells.Select(board.GetChildAt)
            .Select(cell => cell.LocalToGlobal(new SKPoint(cell.Width / 2, cell.Height / 2)))]);
    }

    /// <summary>Draws all snakes as another solution has them, but for one that lies elsewhere there.</summary>
    static void DrawSnakes()
    {
        var (other, elsewhere) = OtherSolution();
        // One snake that differs is left out, so there is still something for hints to draw.
        foreach (var color in ColorFillModel.inst.lstTipOrder.Where(color => color != elsewhere[0]))
            Draw(other[color].Select(cell => cell.idx));
    }

    /// <summary>Draws only a snake that lies elsewhere there.</summary>
    static void DrawSnake()
    {
        var (other, elsewhere) = OtherSolution();
        Draw(other[elsewhere[^1]].Select(cell => cell.idx));
    }

    static (Dictionary<ColorType, List<PointStruct>> Snakes, List<ColorType> Elsewhere) OtherSolution()
    {
        var model = ColorFillModel.inst;
        // Tries, for each snake, each second cell that the known solution doesn't use, together
        // with the starts of all others. The search may answer with a solution that ignores the
        // wish, so only one that really takes the cell is accepted.
        var other = (from color in model.lstTipOrder
                     from cell in OtherWays(model, color)
                     let found = new ColorFillSearch(model.levelData).Solve([.. model.lstTipOrder
                         .Select(each => (each, model.lstColorPoint[each][0].idx)), (color, cell)])
                     where found?[color][1].idx == cell
                     select found).First();
        // Colours whose snake covers at least one cell that it doesn't have in the known solution.
        // The same cells in another order don't count.
        return (other, model.lstTipOrder.FindAll(color =>
            other[color].Select(cell => cell.idx).Except(model.lstColorPointTip[color].Select(cell => cell.idx)).Any()));
    }

    /// <summary>Draws a snake into a cell from which no solution goes on.</summary>
    static void GoAstray()
    {
        var model = ColorFillModel.inst;
        // Takes a snake that still has only its start. If the search, given the board and the new
        // cell, answers with another second cell, then no solution goes through this one, and it
        // is a mistake.
        Draw((from color in model.lstTipOrder.Where(color => model.lstColorPoint[color].Count == 1)
              from cell in OtherWays(model, color)
              where new ColorFillSearch(model.levelData).Solve([.. model.Filled, (color, cell)])![color][1].idx != cell
              select new[] { model.lstColorPoint[color][0].idx, cell }).First());
    }

    /// <summary>Fills the board in another way, but for the last cells.</summary>
    static void FillLine(int left)
    {
        var model = FillOneLineModel.inst;
        // The search hands back the known solution itself where a second cell leads nowhere, so
        // comparing the references is enough to pass over it.
        var other = OtherWays(model, ColorType.BLACK)
            .Select(cell => new FillOneLineSearch(model.levelData, model.Solution).Solve([model.Solution[0], cell], model.Solution))
            .First(way => way != model.Solution);
        Draw(other.SkipLast(left));
    }

    static IEnumerable<object> Filled(ColorGridModel model) => model.Filled.Cast<object>();

    static void SlideAnotherWay() => Press(Key.Down, Key.Right, Key.Down, Key.Up, Key.Left, Key.Right, Key.Down);

    /// <summary>As many things as there are painted cells.</summary>
    static IEnumerable<object> Painted()
    {
        // The text begins with the number of cells still to paint. From 40 left to 37, the range
        // grows by 37, 38 and 39 and loses nothing, so painting shows as added work. A text
        // without a number counts as 0 left, and a number over 100 would make Range throw.
        const int most = 100;
        var left = int.TryParse(((UIMooniePlayFrame)Content).txtLeft.Text.Split(' ')[0], out var number) ? number : 0;
        return Enumerable.Range(left, most - left).Cast<object>();
    }

    /// <summary>A pipe that has a cell to itself. No pipe lies right when a stage begins, and this one never will.</summary>
    static PipeModel Loose => PlumberModel.inst.board.pipes.Values.First(cell => cell is [{ IsValveOrBasin: false }])[0];

    /// <summary>
    /// Lays all pipes but one for an answer. The stage has two: the level file's, and one that is nearer to how the pipes lie at first.
    /// </summary>
    static void TurnPipes(string quarterTurns)
    {
        // Each digit is a number of quarter turns, so '3' becomes 270 degrees. The digits follow
        // the order of normalPipe, and the loose pipe uses up its digit without being turned. No
        // event is sent for these turns.
        foreach (var (pipe, turns) in PlumberModel.inst.board.normalPipe.Zip(quarterTurns))
            if (pipe != Loose)
                pipe.RotateTo((turns - '0') * 90, sendEvent: false);
    }

    /// <summary>
    /// The rotation is reduced to what can be seen: where a pipe looks the same after 180 degrees,
    /// 270 counts as 90. The loose pipe is left out, as it has no right position to keep.
    /// </summary>
    static IEnumerable<object> Pipes() => PlumberModel.inst.board.pipes.Values
        .Where(cell => !cell[0].IsValveOrBasin && cell[0] != Loose)
        .Select(cell => (object)(cell[0].indexInMap, cell[0].rotation % PipeBoard.GetCoincideRotation(cell)));
}
