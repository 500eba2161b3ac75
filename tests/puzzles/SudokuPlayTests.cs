/*
 * Plays Sudoku stages from the outside in a headless host: the tests enter a stage through the
 * lobby, send clicks and keys, let simulated time pass, and then compare windows, cell texts,
 * sounds, coins and stored records. The helpers at the top find the running play window and the
 * puzzle through global state (GamePlayMonitor, GameSltInfo, WindowManager), so a TestGame must be
 * running before they are used, and a stage must have been entered. Tests about a restart either
 * drop what is remembered in memory, or take the stored data out of one TestGame and restore it
 * into another. The last tests leave the lobby play aside: they build small boards by hand, run
 * the solver on them and check the sentences and drawings that explain a step.
 */
using Parlour.SudokuLib;
using Parlour.UI.Sudoku;

namespace Parlour.Tests.Puzzles;

/// <summary>
/// Cells are numbered 0 to 80 row by row, so cell 40 is row 5, column 5, and the cell below is 9
/// further on. Where a test needs a wrong digit it mostly takes answer % 9 + 1, which stays within
/// 1 to 9 and differs from the answer: 4 gives 5, and 9 gives 1.
/// </summary>
public sealed class SudokuPlayTests
{
    /// <summary>
    /// Name under which the host finds the question window; Answer joins it with a button name to a
    /// path such as "AskWindow.btnConfirm".
    /// </summary>
    const string Asked = "AskWindow";

    /// <summary>
    /// Looked up anew at each use, so that it follows the player into another stage. It throws when
    /// no play window is open.
    /// </summary>
    static UISudokuWindow Frame => (UISudokuWindow)GamePlayMonitor.PlayWindow!.ContentPane!;
    /// <summary>
    /// Parses the puzzle of the selected stage again at each use, so it holds the bare puzzle and
    /// its answer and nothing that the player has entered. Paths and records count the modes from 1
    /// while the enum begins at 0: EASY is asked for as 1 and NORMAL as 2.
    /// </summary>
    static SudokuLevel Level => SudokuLevel.Read(Resources.Text(SudokuLevel.Path((int)GameSltInfo.mode + 1, GameSltInfo.num))!)!;

    /// <summary>The cells that the puzzle leaves empty.</summary>
    internal static List<int> Open => [.. Level.NewBoard().Nodes.Where(node => node.num == 0).Select(node => node.index)];

    /// <summary>
    /// The list holds one child per cell in board order, so the child position is the cell index.
    /// </summary>
    static UISudokuNode Cell(int index) => (UISudokuNode)Frame.frmPlay.lstNode.GetChildAt(index);
    /// <summary>
    /// The pad begins with 1 at child 0, hence the step back by one. Valid for 1 to 9.
    /// </summary>
    static UIInputNum Pad(int num) => (UIInputNum)Frame.lstInputNum.GetChildAt(num - 1);
    /// <summary>
    /// A hidden text counts as an empty cell, whatever string it still holds.
    /// </summary>
    internal static string Shown(int index) => Cell(index).txtNum.Visible ? Cell(index).txtNum.Text : "";

    /// <summary>
    /// Looks for the nine marks by their child names. A mark that doesn't exist yet and one that is
    /// hidden both fail the pattern, so neither appears. The digits come out ascending: 7 entered
    /// before 2 still reads "27".
    /// </summary>
    static string Marks(int index) =>
        string.Concat(Enumerable.Range(1, Sudoku.PLACE).Where(num => Cell(index).GetChild($"lblCdd{num}") is { Visible: true }));

    /// <summary>
    /// Goes the way of the lobby, which also sets the selected stage that Level and IsLit depend
    /// on. The half second lets the window open, and the question about a stored game where there
    /// is one; that question is left to the caller.
    /// </summary>
    static void Enter(GameMode mode, int stage)
    {
        LobbyUtils.JoinGame(stage, mode, GameName.SUDOKU);
        HeadlessHost.Run(0.5f);
    }

    /// <summary>When he comes back the program has been started anew.</summary>
    static void LeaveForGood()
    {
        // The stage is left first and forgotten afterwards, so that what leaving it keeps in
        // memory goes too. The next Enter then has just the stored record to go by.
        LobbyUtils.BackToStage();
        LeftStages.inst.Forget();
    }

    /// <summary>The cell lies where the guide leads.</summary>
    static bool IsLit(int index)
    {
        // Asks a guide of its own instead of the one in the window, and moves it to the part that
        // the window shows at this moment. The result for a cell therefore changes as soon as the
        // lesson goes on to its next part.
        var guide = new SudokuGuideProxy(GameSltInfo.num);
        guide.GoTo(Frame.frmPlay.ctrlTip.SelectedIndex);
        return guide.IsLit(Level.NewBoard().GetNode(index));
    }

    /// <summary>
    /// Chooses the cell and then presses the digit. With notes turned on the same two clicks would
    /// write a mark, so callers turn notes off before.
    /// </summary>
    static void Fill(int index, int num)
    {
        HeadlessHost.Click(Cell(index));
        HeadlessHost.Click(Pad(num));
    }

    /// <summary>
    /// Takes the cells one by one while the board changes. A query that depends on Shown or IsLit
    /// has to be made into a list first, or it would be asked again about a board that has already
    /// moved on.
    /// </summary>
    internal static void FillRight(IEnumerable<int> cells)
    {
        foreach (var index in cells)
            Fill(index, Level.lstAnswer[index]);
    }

    /// <summary>The first three digits are there already.</summary>
    static void LeaveUnfinishedGame()
    {
        Enter(GameMode.NORMAL, 4);
        // The three digits are what later tests look for when they check that the old game is
        // still there.
        FillRight(Open.Take(3));
        // Long enough for the game to be stored: An_unfinished_game_goes_on_where_it_was_left
        // finds no record after 10 seconds and one after 18.
        HeadlessHost.Run(16);
        LeaveForGood();
    }

    /// <summary>
    /// Ends on the bare board of a new game, with the three digits of the old one still in the
    /// stored record.
    /// </summary>
    static void DeclineUnfinishedGame()
    {
        LeaveUnfinishedGame();
        Enter(GameMode.NORMAL, 4);
        Answer(Asked, "btnCancel");
    }

    /// <summary>Plays a board until no digit can be found without notes.</summary>
    static Sudoku EnterWhereNotesBegin()
    {
        Enter(GameMode.ELITE, 1);
        // This board is played in memory alone, next to the one on the screen, to learn how far
        // hints lead without notes.
        var board = Level.NewBoard();
        // Each step carries the board that results from it, which becomes the start of the next
        // round. The loop ends at the first answer that is no such step.
        while (SudokuHint.For(board, Level) is SudokuHint.Step step)
            board = step.Solution.solvedSudoku;
        // Just the gaps that the steps have filled are entered on the screen, so both boards hold
        // the same digits. The returned one lets callers foretell the marks with FreeNums.
        FillRight(Open.Where(index => board.GetNode(index).num > 0));
        return board;
    }

    static void AskForHint()
    {
        // The last one lets the button rest.
        HeadlessHost.Run(0.2f);
        HeadlessHost.Click(Frame.comAdTips);
        // Time for whatever follows the press to open: the question, the explanation or the
        // purchase window. The caller has to deal with it.
        HeadlessHost.Run(0.5f);
    }

    /// <summary>
    /// The button may be a path of its own, such as "frame.btnClose". The wait lets the question
    /// close and its answer take effect.
    /// </summary>
    static void Answer(string dialog, string button)
    {
        HeadlessHost.Click($"{dialog}.{button}");
        HeadlessHost.Run(0.3f);
    }

    /// <summary>A player who has used up the free hints.</summary>
    static TestGame WithCoins(int gold) => TestGame.InLobby(store =>
    {
        store.Set("gold", gold);
        // With this count hints cost coins outside the lessons, 50 each: who starts with 60 has 10
        // left after one. The sum that a test hands over thus settles how many hints can be
        // bought, and 50 means one and no more.
        store.Set("freeTipsUsedCnt", 9);
    });

    [Fact]
    public void A_board_is_solved_with_the_mouse_and_its_time_is_kept()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 3);
        // The twenty seconds are there for the record, whose time must lie between 20 and 30
        // further down.
        HeadlessHost.Run(20);
        FillRight(Open.SkipLast(2));
        // The last two digits go in crossed over, so the board is full and yet wrong, and filling
        // it must not pass the stage. That needs two different answers in these gaps; equal ones
        // would solve it here.
        Fill(Open[^2], Level.lstAnswer[Open[^1]]);
        Fill(Open[^1], Level.lstAnswer[Open[^2]]);
        Assert.DoesNotContain("", Open.Select(Shown));
        Assert.False(StageModel.inst.HasPassed(GameName.SUDOKU, GameMode.EASY, 3));
        FillRight(Open.TakeLast(2));

        Assert.True(StageModel.inst.HasPassed(GameName.SUDOKU, GameMode.EASY, 3));
        Assert.True(Cell(0).tCompleteAll.Playing);
        Assert.InRange(StageModel.inst.GetRecord(GameName.SUDOKU, 1, 3)!.t, 20, 30);
        Assert.Contains("Sound/Sudoku/input_num", game.Sounds);
        Assert.Contains("Sound/Sudoku/area_complete", game.Sounds);
        // The window with the result opens a little after the last digit, not together with it.
        HeadlessHost.Run(1.5f);
        Assert.True(WindowManager.Opened(WindowId.FINISH));
        LeaveForGood();
        // A solved game leaves no record behind, or the next visit would offer to go on with it.
        Assert.Null(SudokuModel.GetSudokuPlayRecord(1, 3));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_board_is_solved_with_the_keys()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 4);
        // Keys do what their buttons would do, which is nothing before a cell is chosen.
        HeadlessHost.Press(Key.Digit1);
        // N without a chosen cell must not turn notes on, or the digits below would become marks.
        HeadlessHost.Press(Key.N);
        Assert.False(Frame.btnNote.Selected);

        var cells = new Cells(Sudoku.PLACE, Sudoku.PLACE);
        // The first arrow key moves nothing. It chooses the middle of the board, row 5 and column
        // 5, which is 4 * 9 + 4 = 40.
        HeadlessHost.Press(Key.Right);
        Assert.Equal(40, Frame.frmPlay.lstNode.SelectedIndex);
        foreach (var index in Open)
        {
            // Walks to the right row first and then along it. From 40 to 3 it presses Up four
            // times, over 31, 22 and 13 to 4, and then Left once. Each press brings the selection
            // one cell nearer, so the loop comes to an end.
            while (Frame.frmPlay.lstNode.SelectedIndex is var at && at != index)
                HeadlessHost.Press(cells.Row(at) < cells.Row(index) ? Key.Down : cells.Row(at) > cells.Row(index) ? Key.Up
                    : cells.Column(at) < cells.Column(index) ? Key.Right : Key.Left);
            // PostKey just queues the key. Run with a single time step then handles it, which lets
            // the last digit and the Delete behind it fall into the same frame.
            App.Input.PostKey(Key.Digit0 + Level.lstAnswer[index]);
            if (index == Open[^1])
                // A key that comes along with the last digit finds the board solved.
                App.Input.PostKey(Key.Delete);
            HeadlessHost.Run(Time.Step);
        }
        Assert.True(StageModel.inst.HasPassed(GameName.SUDOKU, GameMode.EASY, 4));
        // The Delete came after the digit that solved the board, so it must not have emptied the
        // cell.
        Assert.Equal($"{Level.lstAnswer[Open[^1]]}", Shown(Open[^1]));

        // In a lesson they begin at the gap that the guide lights, and at the next one after it, also for who came to the last by Tab.
        Enter(GameMode.EASY, 1);
        // Gaps of the first lesson in the order in which the guide leads to them. The first and
        // the last are reached with an arrow key, the middle one with Tab.
        foreach (var index in (int[])[10, 6, 36])
        {
            while (index == 6 && App.Stage.Focus != Cell(index))
                HeadlessHost.Press(Key.Tab);
            if (index != 6)
                HeadlessHost.Press(Key.Right);
            HeadlessHost.Press(Key.Digit0 + Level.lstAnswer[index]);
            Assert.Equal($"{Level.lstAnswer[index]}", Shown(index));
        }
    }

    /// <summary>The chosen cell is in the middle of the board when Tab leads on.</summary>
    [Theory]
    [InlineData("the hint", Key.Down, 49)]
    [InlineData("the reset", Key.Up, 31)]
    [InlineData("a cell", Key.Right, 3)]
    [InlineData("a cell", Key.Up, 2)]
    public void Arrow_keys_play_on_while_something_has_the_focus(string what, Key arrow, int next)
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 12);
        HeadlessHost.Click(Cell(40));
        // With the focus on the hint or the reset, the arrow starts from the chosen cell 40: Down
        // gives 49 and Up gives 31. With the focus on cell 2 it starts there instead: Right gives
        // 3, and Up stays on 2 because there is no row above.
        var stop = what switch { "the hint" => Frame.comAdTips, "the reset" => Frame.btnReplay, _ => (Button)Cell(2) };
        while (App.Stage.Focus != stop)
            HeadlessHost.Press(Key.Tab);
        HeadlessHost.Press(arrow);
        // Besides moving the selection, the arrow must take the focus away, so that a later Enter
        // doesn't press the old button.
        Assert.Equal((next, null), (Frame.frmPlay.lstNode.SelectedIndex, App.Stage.Focus));

        // From there Tab leads out of the board, which the arrow keys don't.
        HeadlessHost.Press(Key.Tab);
        Assert.False(App.Stage.Focus is null or UISudokuNode);
        HeadlessHost.Press(Key.Right);
        // The focus now lies outside the board, yet the arrow continues from the chosen cell and
        // moves it one to the right.
        Assert.Equal(next + 1, Frame.frmPlay.lstNode.SelectedIndex);
    }

    [Fact]
    public void A_digit_goes_into_the_cell_that_has_the_focus()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 12);
        // Two gaps side by side, so that one press of Right or Left leads from one to the other.
        var first = Open.First(index => Open.Contains(index + 1));
        var second = first + 1;
        // Tab just moves the focus here; no cell is clicked. The digit key that follows has to
        // take the focused cell as its target.
        while (App.Stage.Focus != Cell(first))
            HeadlessHost.Press(Key.Tab);
        HeadlessHost.Press(Key.Digit0 + Level.lstAnswer[first]);
        HeadlessHost.Press(Key.Right);
        HeadlessHost.Press(Key.Digit0 + Level.lstAnswer[second]);
        Assert.Equal((Level.lstAnswer[first].ToString(), Level.lstAnswer[second].ToString()), (Shown(first), Shown(second)));
        HeadlessHost.Press(Key.Left);
        HeadlessHost.Press(Key.Delete);
        Assert.Equal(("", Level.lstAnswer[second].ToString()), (Shown(first), Shown(second)));
    }

    [Fact]
    public void The_pad_offers_only_what_the_cell_can_take()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.NORMAL, 1);
        // The four values are pad digit 1, notes, clear and undo, as Buttons returns them. Before
        // a cell is chosen, and on a given digit, nothing is offered.
        Assert.Equal((false, false, false, false), Buttons());
        HeadlessHost.Click(Cell(Level.NewBoard().Nodes.First(node => node.isRaw).index));
        Assert.Equal((false, false, false, false), Buttons());

        var cell = Open[0];
        HeadlessHost.Click(Cell(cell));
        // An empty gap takes a digit or notes, but has nothing to clear, and there is no step to
        // undo.
        Assert.Equal((true, true, false, false), Buttons());
        HeadlessHost.Click(Frame.btnNote);
        HeadlessHost.Click(Pad(7));
        HeadlessHost.Click(Pad(2));
        // The marks read in ascending order although 7 was pressed first. The pad shows at the
        // same time which digits the chosen cell has as marks.
        Assert.Equal(("27", "yes", "no"), (Marks(cell), Pad(7).ctrlMarked.SelectedPage, Pad(1).ctrlMarked.SelectedPage));
        HeadlessHost.Click(Pad(7));
        Assert.Equal("2", Marks(cell));
        Assert.Equal((true, true, true, true), Buttons());

        // A digit takes the marks away. With it the cell takes no more notes.
        HeadlessHost.Press(Key.N);
        HeadlessHost.Click(Pad(Level.lstAnswer[cell]));
        Assert.Equal(("", $"{Level.lstAnswer[cell]}"), (Marks(cell), Shown(cell)));
        Assert.Equal((true, false, true, true), Buttons());

        // Whoever comes to it with notes on can turn them off, and correct it.
        HeadlessHost.Click(Cell(Open[1]));
        HeadlessHost.Click(Frame.btnNote);
        HeadlessHost.Click(Cell(cell));
        // Notes are on and the cell holds a digit: pad digits are disabled, while the note button
        // stays enabled as the way out.
        Assert.Equal((false, true, true, true), Buttons());
        HeadlessHost.Click(Frame.btnNote);
        Assert.Equal((true, false, true, true), Buttons());

        // All nine are on the board. While one of them stands in a wrong place, it can still be entered.
        var digit = Level.lstAnswer[cell];
        // The other gaps where the answer has this digit. All of them but the last are filled
        // next.
        var others = Open.FindAll(index => Level.lstAnswer[index] == digit && index != cell);
        FillRight(others.SkipLast(1));
        Fill(Open.First(index => Shown(index).Length == 0 && index != others[^1]), digit);
        // Counted over the board the digit now stands nine times, once in a wrong gap. The last
        // right place is still empty, and the pad must judge by right places and not by the count.
        HeadlessHost.Click(Cell(others[^1]));
        Assert.True(Pad(digit).Enabled);
        // Takes the misplaced digit away, so that the ninth can go where it belongs.
        HeadlessHost.Press(Key.Z, KeyModifiers.Control);
        FillRight(others.TakeLast(1));
        HeadlessHost.Click(Cell(Open.First(index => Shown(index).Length == 0)));
        // The digit that is complete is disabled, the next one is not. The remainder turns 9 into
        // 1, so there is a next one for it too.
        Assert.Equal((false, true), (Pad(digit).Enabled, Pad(digit % 9 + 1).Enabled));

        (bool, bool, bool, bool) Buttons() => (Pad(1).Enabled, Frame.btnNote.Enabled, Frame.btnClear.Enabled, Frame.btnUndo.Enabled);
    }

    [Fact]
    public void The_chosen_cell_lights_its_lines_and_its_digit()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.NORMAL, 1);
        var board = Level.NewBoard();
        // A given cell is chosen because its digit is known from the puzzle, so the look of each
        // cell can be worked out from the bare board.
        var chosen = board.Nodes.First(node => node.isRaw);
        HeadlessHost.Click(Cell(chosen.index));
        foreach (var node in board.Nodes)
            Assert.Equal(node.num == chosen.num ? "num" : node.Sees(chosen) ? "layout" : "none", Cell(node.index).ctrlRelate.SelectedPage);
    }

    /// <summary>
    /// Heard empties the list before the touch and returns the file names of what followed, joined
    /// in order. A sound too many therefore fails the comparison just as a silent touch does.
    /// </summary>
    [Fact]
    public void Each_touch_of_the_board_has_its_sound()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.NORMAL, 1);
        var (cell, right) = (Open[0], Level.lstAnswer[Open[0]]);
        Assert.Equal("click_node", Heard(() => HeadlessHost.Press(Key.Down)));
        Assert.Equal("click_node", Heard(() => HeadlessHost.Click(Cell(cell))));
        HeadlessHost.Press(Key.N);
        Assert.Equal("input_candidate", Heard(() => HeadlessHost.Click(Pad(7))));
        Assert.Equal("clear_tip", Heard(() => HeadlessHost.Click(Frame.btnClear)));
        HeadlessHost.Press(Key.N);
        // With notes off, the digit is heard as two sounds: that of the pad mark first, then that
        // of the number.
        Assert.Equal("input_candidate input_num", Heard(() => HeadlessHost.Click(Pad(right))));

        string Heard(Action touch)
        {
            game.Sounds.Clear();
            touch();
            return string.Join(' ', game.Sounds.Select(Path.GetFileName));
        }
    }

    [Fact]
    public void Hints_count_until_the_board_begins_anew()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 6);
        // No wait of 16 seconds follows here. A board that a hint has helped must be stored at
        // once, so that leaving early doesn't wipe out the count of hints.
        AskForHint();
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.3f);

        // Help is kept from the first second on.
        LeaveForGood();
        Enter(GameMode.EASY, 6);
        Answer(Asked, "btnConfirm");
        Assert.Equal((1, 1), (GamePlayMonitor.TipCount, SudokuModel.GetSudokuPlayRecord(1, 6)!.nodes.Length));
        // Beginning anew asks first. Confirmed, it sets the count of hints to zero and takes the
        // stored record away.
        HeadlessHost.Click(Frame.btnReplay);
        HeadlessHost.Run(0.3f);
        Answer(Asked, "btnConfirm");
        Assert.Equal((0, null), (GamePlayMonitor.TipCount, SudokuModel.GetSudokuPlayRecord(1, 6)));
    }

    [Fact]
    public void Every_entry_can_be_taken_back()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.NORMAL, 2);
        var (cell, right) = (Open[0], Level.lstAnswer[Open[0]]);
        // The first digit that a given one rules out for this gap, so it is shown as an error at
        // once and not just found wrong at the end.
        var clash = Enumerable.Range(1, 9).First(num => !Level.NewBoard().CanFill(cell, num));
        Fill(cell, right);
        // The cell is still chosen, so the pad alone writes over the right digit and makes a
        // second step.
        HeadlessHost.Click(Pad(clash));
        Assert.Equal(($"{clash}", "error"), (Shown(cell), Cell(cell).ctrlNum.SelectedPage));
        Assert.Contains("Sound/Sudoku/input_error", game.Sounds);

        HeadlessHost.Press(Key.Z, KeyModifiers.Control);
        Assert.Equal(($"{right}", "right"), (Shown(cell), Cell(cell).ctrlNum.SelectedPage));
        // The second step back reaches the bare board: the cell is empty and the button has
        // nothing left to undo.
        HeadlessHost.Click(Frame.btnUndo);
        Assert.Equal(("", false), (Shown(cell), Frame.btnUndo.Enabled));
        // The button wakes with the key, not a frame later.
        App.Input.PostKey(Key.Y, KeyModifiers.Control);
        HeadlessHost.Run(Time.Step);
        Assert.Equal(($"{right}", true), (Shown(cell), Frame.btnUndo.Enabled));

        // Marks for all cells are one step, and none when they stand there already.
        for (var times = 0; times < 2; times++)
        {
            ((SudokuWindow)GamePlayMonitor.PlayWindow!).OnMarkClick();
            // Gives the question about the marks time to open before it is answered.
            HeadlessHost.Run(0.8f);
            Answer(Asked, "btnConfirm");
            Assert.NotEqual("", Marks(Open[1]));
        }
        // One step back has to clear the marks although they were asked for twice, because the
        // second round changed nothing and so left no step.
        HeadlessHost.Click(Frame.btnUndo);
        Assert.Equal("", Marks(Open[1]));

        // What comes after a step back leaves nothing to redo.
        HeadlessHost.Press(Key.Delete);
        HeadlessHost.Press(Key.Y, KeyModifiers.Control);
        Assert.Equal("", Shown(cell));

        Fill(cell, right);
        // Puts the clock past twenty seconds, so that the title, which begins with "00:2" at the
        // end, proves that beginning anew keeps the time.
        HeadlessHost.Run(20);
        HeadlessHost.Click(Frame.btnReplay);
        HeadlessHost.Run(0.3f);
        Assert.EndsWith("Your time stays.", ((UI.Common.UIAskWindow)WindowManager.Get(WindowId.ASK)!.ContentPane!).txtContent.Text);
        Answer(Asked, "btnConfirm");
        Assert.Equal(("", false, true), (Shown(cell), Frame.btnUndo.Enabled, Frame.lblTimer.Title.StartsWith("00:2")));
    }

    [Fact]
    public void The_clock_stands_while_nobody_can_play()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.NORMAL, 3);
        HeadlessHost.Run(3);
        var time = Frame.lblTimer.Title;

        // A click on the clock pauses the game and covers the cells; Escape lifts it.
        HeadlessHost.Click(Frame.lblTimer);
        HeadlessHost.Run(3);
        Assert.True(Cell(0).imgStop.Visible);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.3f);
        Assert.Equal((false, false, false),
            (Cell(0).imgStop.Visible, Frame.frmPlay.frmGuide.Visible, WindowManager.Opened(WindowId.SUDOKU_STOP)));
        HeadlessHost.Run(1);
        Assert.NotEqual(time, Frame.lblTimer.Title);
        time = Frame.lblTimer.Title;

        // Who leaves out of a pause comes back to play.
        HeadlessHost.Click(Frame.lblTimer);
        // Leaves with the pause still on. On return the cover has to be gone and the clock
        // running, or the board would come back hidden.
        LobbyUtils.BackToStage();
        Enter(GameMode.NORMAL, 3);
        Assert.False(Cell(0).imgStop.Visible);
        HeadlessHost.Run(1);
        Assert.NotEqual(time, Frame.lblTimer.Title);
        time = Frame.lblTimer.Title;

        // What lies over the board hides it, or keeps its cells from being pressed.
        foreach (var window in (WindowId[])[WindowId.MISSION, WindowId.LB_ACHIEVEMENT, WindowId.PURCHASE, WindowId.SETTING])
        {
            // Each of these windows is open for three seconds in which the clock must not move.
            // The window is part of the compared pair just so that a failure names it.
            WindowManager.Open(window);
            HeadlessHost.Run(3);
            WindowManager.Close(window);
            Assert.Equal((window, time), (window, Frame.lblTimer.Title));
        }
        // Whoever reads why a digit is right thinks about the board.
        AskForHint();
        HeadlessHost.Run(1);
        Assert.True(WindowManager.Opened(WindowId.SUDOKU_TIP));
        Assert.NotEqual(time, Frame.lblTimer.Title);
        HeadlessHost.Press(Key.Escape);
        time = Frame.lblTimer.Title;

        // Two ways to stop the clock one after the other: the program put in the background, and
        // an opened menu. Neither may let a second pass.
        App.Current.Pause(true);
        HeadlessHost.Run(3);
        App.Current.Pause(false);
        Message.Send(MsgType.MENU_OPEN);
        HeadlessHost.Run(3);
        Assert.Equal(time, Frame.lblTimer.Title);
        foreach (var end in (MsgType[])[MsgType.MENU_CLOSE, MsgType.SUDOKU_GUIDE_CLOSE])
        {
            // In the first round the menu is reported open for a second time before it closes. One
            // closing message must be enough, so openings are not to be counted. The end of the
            // guide releases the clock in the same way.
            Message.Send(MsgType.MENU_OPEN);
            Message.Send(end);
            HeadlessHost.Run(2);
            Assert.NotEqual(time, Frame.lblTimer.Title);
            time = Frame.lblTimer.Title;
        }
    }

    /// <summary>
    /// The chosen gap is empty, so a press that got through to the pad would enter 1, one on the
    /// hint button would open an explanation, and one on the back button would close the game. The
    /// final comparison rules out these three.
    /// </summary>
    [Fact]
    public void A_press_anywhere_ends_the_pause_and_does_nothing_else()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.NORMAL, 3);
        HeadlessHost.Click(Cell(Open[0]));
        foreach (var press in (Action[])[() => HeadlessHost.Click(Pad(1)), () => HeadlessHost.Click(Frame.comAdTips),
                     () => HeadlessHost.Click(Frame.frmTopArea.btnBack), () => HeadlessHost.Click("SudokuStopWindow.btnContinue"),
                     // Beside the screen, where a wide window has room.
                     () => HeadlessHost.Click(new SKPoint(-100, 500)),
                     () => HeadlessHost.Press(Key.Enter), () => HeadlessHost.Press(Key.Escape)])
        {
            HeadlessHost.Click(Frame.lblTimer);
            // The other half of a slow double click doesn't end it.
            HeadlessHost.Run(0.35f);
            // Same place as the click that began the pause, 0.35 seconds later: a slow second
            // half, which must leave the pause as it is.
            HeadlessHost.Click(App.Input.Pointer);
            HeadlessHost.Run(0.5f);
            Assert.True(WindowManager.Opened(WindowId.SUDOKU_STOP));
            press();
            HeadlessHost.Run(0.5f);
            Assert.Equal((false, true, false, ""), (WindowManager.Opened(WindowId.SUDOKU_STOP), WindowManager.Opened(WindowId.SUDOKU),
                WindowManager.Opened(WindowId.SUDOKU_TIP), Shown(Open[0])));
        }
    }

    [Fact]
    public void An_unfinished_game_goes_on_where_it_was_left()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.NORMAL, 4);
        var (first, second) = (Open[0], Open[1]);
        FillRight([first]);
        HeadlessHost.Run(10);
        // Ten seconds after the first digit nothing is stored yet; eight more are enough.
        Assert.Null(SudokuModel.GetSudokuPlayRecord(2, 4));
        HeadlessHost.Run(8);
        // Nothing has been pressed since: the program may end at any second.
        Assert.Equal([first], SudokuModel.GetSudokuPlayRecord(2, 4)!.nodes.Select(node => node.index));
        HeadlessHost.Click(Cell(second));
        HeadlessHost.Click(Frame.btnNote);
        HeadlessHost.Click(Pad(4));
        HeadlessHost.Click(Pad(1));
        var time = Frame.lblTimer.Title;

        LeaveForGood();
        Enter(GameMode.NORMAL, 4);
        // However long the question stands, the empty board behind it isn't played.
        HeadlessHost.Run(20);
        // The clock of the new board stands at zero behind the question, and the record still has
        // both cells, one with a digit and one with notes.
        Assert.Equal(("00:00", 2), (Frame.lblTimer.Title, SudokuModel.GetSudokuPlayRecord(2, 4)!.nodes.Length));
        Answer(Asked, "btnConfirm");
        // Going on restores the digit, the notes and the time. The steps that led there are not
        // restored, so there is nothing to undo. The marks read "14" on the board, while the
        // record keeps them as they were entered, "4,1".
        Assert.Equal(($"{Level.lstAnswer[first]}", "14", time, false),
            (Shown(first), Marks(second), Frame.lblTimer.Title, Frame.btnUndo.Enabled));
        Assert.Equal("4,1", SudokuModel.GetSudokuPlayRecord(2, 4)!.nodes[1].strCandidate);

        HeadlessHost.Run(2);
        Assert.NotEqual(time, Frame.lblTimer.Title);

        // A step back counts, however soon the player leaves after it.
        FillRight([Open[2]]);
        // The digit is entered and undone and the stage is left at once. Two nodes in the record
        // show that the step back was stored too; three would mean that it came too late.
        HeadlessHost.Click(Frame.btnUndo);
        LeaveForGood();
        Assert.Equal(2, SudokuModel.GetSudokuPlayRecord(2, 4)!.nodes.Length);
        // Escape is no answer: it leads back, and the game waits on.
        Enter(GameMode.NORMAL, 4);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.3f);
        Assert.Equal((false, true), (WindowManager.Opened(WindowId.ASK), WindowManager.Opened(WindowId.LB_GAME_STAGE)));
        Assert.Equal(2, SudokuModel.GetSudokuPlayRecord(2, 4)!.nodes.Length);
        Enter(GameMode.NORMAL, 4);
        // "No" leads to an empty board and a clock at zero.
        Answer(Asked, "btnCancel");
        Assert.Equal(("", "00:00"), (Shown(first), Frame.lblTimer.Title));
    }

    /// <summary>What a player does after "No", and how many cells of his new game take the place of the old one.</summary>
    public static TheoryData<string, int, Action> Beginnings => new()
    {
        { "looks", 0, () =>
            {
                // A long look at the bare board, a reset and another look make nothing worth
                // storing, so the old game stays.
                HeadlessHost.Run(100);
                HeadlessHost.Click(Frame.btnReplay);
                HeadlessHost.Run(20);
            }
        },
        { "slips", 0, () =>
            {
                for (var slip = 0; slip < 2; slip++)
                {
                    // Entering a digit and undoing it leaves the board bare. Two rounds of 50
                    // seconds pass a minute of play, but without an entry on the board the old
                    // game stays.
                    FillRight([Open[5]]);
                    HeadlessHost.Run(50);
                    HeadlessHost.Press(Key.Z, KeyModifiers.Control);
                }
            }
        },
        { "has hardly begun", 0, () =>
            {
                // Four digits within 50 seconds: neither five entries nor a minute of play, so the
                // old game stays. One digit more, as in the next case, and the new game takes its
                // place.
                FillRight(Open.Skip(5).Take(4));
                HeadlessHost.Run(50);
            }
        },
        { "fills five cells", 5, () => FillRight(Open.Skip(5).Take(5)) },
        { "is quick", 7, () => FillRight(Open.Skip(5).Take(7)) },
        { "fills two in a minute", 2, () =>
            {
                FillRight([Open[5]]);
                // 59 seconds and 2 more pass the minute, and then two digits are enough to take
                // the place of the old game.
                HeadlessHost.Run(59);
                FillRight([Open[6]]);
                HeadlessHost.Run(2);
            }
        },
        { "writes notes", 1, () =>
            {
                // A single mark counts as an entry as well, once the minute is over. It makes one
                // node in the record.
                HeadlessHost.Click(Cell(Open[5]));
                HeadlessHost.Click(Frame.btnNote);
                HeadlessHost.Click(Pad(4));
                HeadlessHost.Run(61);
            }
        },
    };

    [Theory]
    [MemberData(nameof(Beginnings))]
    public void A_game_that_was_declined_waits_until_the_new_one_is_worth_more(string player, int cells, Action play)
    {
        // The new entries begin at the sixth gap, while the old game holds the first three. The
        // stored cell indices thus tell which of the two games has survived. The name of the case
        // is the message of the last assertion.
        using var game = TestGame.InLobby();
        DeclineUnfinishedGame();
        play();
        Assert.False(WindowManager.Opened(WindowId.ASK));
        LeaveForGood();
        Assert.True((cells == 0 ? Open.Take(3) : Open.Skip(5).Take(cells))
            .SequenceEqual(SudokuModel.GetSudokuPlayRecord(2, 4)!.nodes.Select(node => node.index)), player);
    }

    [Fact]
    public void Who_has_only_looked_at_a_board_is_asked_nothing()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.NORMAL, 4);
        HeadlessHost.Run(30);
        LeaveForGood();
        Enter(GameMode.NORMAL, 4);
        // The thirty seconds were stored although nothing was entered, and they go on without a
        // question. A bare board can likewise be reset without one.
        Assert.StartsWith("00:3", Frame.lblTimer.Title);
        HeadlessHost.Click(Frame.btnReplay);
        Assert.Equal((false, 1), (WindowManager.Opened(WindowId.ASK), StagePlay.Now.Resets));
    }

    /// <summary>The other half of a double click on the cross begins no stage.</summary>
    [Theory]
    [InlineData(0.1f)]
    [InlineData(0.45f)]
    public void The_cross_is_no_answer_either(float between)
    {
        using var game = TestGame.InLobby();
        // Opens stages up to a high number, so that the list behind the question has one under the
        // place of the cross. The third click further down relies on it.
        LobbyModel.inst.SavePassStageNum(GameName.SUDOKU, GameMode.NORMAL, 20, true);
        LeaveUnfinishedGame();
        Enter(GameMode.NORMAL, 4);
        HeadlessHost.Run(1);
        var cross = ((UI.Common.UIAskWindow)WindowManager.Get(WindowId.ASK)!.ContentPane!).frame.btnClose;
        // Taken while the question is still open; afterwards the same point is clicked on whatever
        // lies below it.
        var at = cross.LocalToGlobal(new SKPoint(cross.Width / 2, cross.Height / 2));
        HeadlessHost.Click(at);
        HeadlessHost.Run(between);
        HeadlessHost.Click(at);
        HeadlessHost.Run(0.6f);
        // The first click has led back to the stages, and the second one must not have started a
        // stage there, whether it comes after 0.1 or 0.45 seconds.
        Assert.Equal((null, true), (GamePlayMonitor.PlayWindow, WindowManager.Opened(WindowId.LB_GAME_STAGE)));
        // After a further pause the same point does start a stage, which proves that the click
        // before was held back and didn't simply hit nothing. The old game is still stored with
        // its three digits.
        HeadlessHost.Click(at);
        HeadlessHost.Run(0.6f);
        Assert.NotNull(GamePlayMonitor.PlayWindow);
        Assert.Equal(3, SudokuModel.GetSudokuPlayRecord(2, 4)!.nodes.Length);
    }

    [Fact]
    public void Escape_closes_only_the_ad_over_the_question()
    {
        using var game = TestGame.InLobby();
        LeaveUnfinishedGame();
        Enter(GameMode.NORMAL, 4);
        // Lays an ad over the open question. Escape on the question alone would lead back to the
        // stages, so the play window that is still there shows that the key went no further than
        // the ad.
        AdsAll.Instance.ShowInterstitialNow();
        HeadlessHost.Run(2);
        Assert.NotSame(WindowManager.Get(WindowId.ASK), App.Root.TopWindow);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        Assert.NotNull(GamePlayMonitor.PlayWindow);
        Assert.Same(WindowManager.Get(WindowId.ASK), App.Root.TopWindow);
    }

    [Fact]
    public void A_game_that_was_declined_is_offered_at_each_return_to_a_bare_board()
    {
        using var game = TestGame.InLobby();
        DeclineUnfinishedGame();
        // One digit makes the new board more than bare, so returning to it asks nothing and shows
        // just that digit.
        FillRight([Open[5]]);
        Return();
        Assert.False(WindowManager.Opened(WindowId.ASK));
        Assert.Equal([Open[5]], Digits());
        // Also for who goes on from the hub.
        HeadlessHost.Press(Key.Escape);
        LobbyUtils.BackToLobby();
        WindowManager.Open(WindowId.LB_CONTINUE_GAME);
        HeadlessHost.Run(0.5f);
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(0.5f);
        Assert.Equal([Open[5]], Digits());

        // Undoing that digit makes the board bare again. From then on the old game is offered at
        // each return, also after another "No", until it is accepted.
        HeadlessHost.Press(Key.Z, KeyModifiers.Control);
        Return();
        Answer(Asked, "btnCancel");
        Return();
        Answer(Asked, "btnConfirm");
        Assert.Equal(Open.Take(3), Digits());
        // The old game is now the one being played, so there is nothing else to offer.
        Return();
        Assert.False(WindowManager.Opened(WindowId.ASK));

        LeaveForGood();
        Enter(GameMode.NORMAL, 4);
        Answer(Asked, "btnCancel");
        // Five entries make the new game take the place of the old one, so the return finds no
        // declined game any more.
        FillRight(Open.Skip(5).Take(5));
        Return();
        Assert.False(WindowManager.Opened(WindowId.ASK));
        Assert.Equal(Open.Skip(5).Take(5), Digits());

        static void Return()
        {
            // Escape leaves the stage but, unlike LeaveForGood, forgets nothing, so the board in
            // memory is found again.
            HeadlessHost.Press(Key.Escape);
            Enter(GameMode.NORMAL, 4);
        }

        static List<int> Digits() => Open.FindAll(index => Shown(index) != "");
    }

    [Fact]
    public void Who_goes_on_from_the_hub_is_not_asked_again()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.NORMAL, 4);
        FillRight([Open[0]]);
        HeadlessHost.Run(16);
        LobbyUtils.BackToLobby();
        // Without what was left in memory, the way through the hub has to work from the stored
        // record.
        LeftStages.inst.Forget();
        WindowManager.Open(WindowId.LB_CONTINUE_GAME);
        var question = (UI.Lobby.UIContinueGameFrame)WindowManager.Get(WindowId.LB_CONTINUE_GAME)!.ContentPane!;
        Assert.StartsWith("Go on with Sudoku", question.txtStage.Text);
        Assert.Equal("Continue", ((Button)App.Root.Find("ContinuePanel.btnOK")!).Title);
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(0.5f);
        // The hub has already asked, so the stage shows the stored digit at once and no second
        // question.
        Assert.Equal((false, $"{Level.lstAnswer[Open[0]]}"), (WindowManager.Opened(WindowId.ASK), Shown(Open[0])));

        // From the stages it is asked as ever.
        LeaveForGood();
        Enter(GameMode.NORMAL, 4);
        Assert.True(WindowManager.Opened(WindowId.ASK));
    }

    [Theory]
    [InlineData(-5000)]
    [InlineData(int.MaxValue)]
    public void A_damaged_saved_game_harms_nothing(int seconds)
    {
        // Read by its path, because no stage is selected yet and Level couldn't tell which one is
        // meant.
        var nodes = SudokuLevel.Read(Resources.Text(SudokuLevel.Path(2, 5))!)!.NewBoard().Nodes;
        var (given, open, noted) = (nodes.First(node => node.isRaw), nodes.First(node => !node.isRaw), nodes.Last(node => !node.isRaw));
        using var game = TestGame.InLobby(store =>
        {
            // The record has a changed given digit, a cell beyond the board, a digit above 9, an
            // empty node, one sound digit, and notes of which just "4" can be used. The time is
            // either negative or as large as an int can be.
            store.Set(SudokuModel.GetPlayRecordKey(2, 5), Json.WriteRecord(new SudokuPlayRecord
            {
                iUseTime = seconds,
                nodes =
                [
                    new() { index = given.index, num = given.num % 9 + 1 }, new() { index = 99, num = 1 },
                    new() { index = 3, num = 12 }, null!, new() { index = open.index, num = 7 },
                    new() { index = noted.index, strCandidate = "4,12,-1,x" },
                ],
            }));
            // Cut off after the first character, so this record can't be read at all. Unlike the
            // other one it has to be reported, and no game is offered.
            store.Set(SudokuModel.GetPlayRecordKey(2, 6), "{");
        });
        Enter(GameMode.NORMAL, 5);
        Answer(Asked, "btnConfirm");
        // The puzzle wins over the record in its given cells, while a digit in a gap is taken
        // over, right or not.
        Assert.Equal(($"{given.num}", "7"), (Shown(given.index), Shown(open.index)));
        Assert.Equal("4", SudokuModel.GetSudokuPlayRecord(2, 5)!.nodes.Single(node => node.index == noted.index).strCandidate);
        HeadlessHost.Run(2);
        FillRight(Open);
        // Whatever the stored time was, the solved stage gets one of at least a second and at most
        // a hundred hours.
        Assert.InRange(StageModel.inst.GetRecord(GameName.SUDOKU, 2, 5)!.t, 1, 100 * TimeTool.HOUR_SECOND);
        Assert.Empty(game.Complaints);

        Enter(GameMode.NORMAL, 6);
        Assert.False(WindowManager.Opened(WindowId.ASK));
        Assert.NotEmpty(game.Complaints);
    }

    [Theory]
    [InlineData("wait")]
    [InlineData("double click")]
    [InlineData("press")]
    [InlineData("arrow")]
    [InlineData("note")]
    [InlineData("undo")]
    public void A_hint_first_strikes_out_what_is_wrong(string then)
    {
        // 60 coins pay for one hint and leave 10, so the sum shows both that nothing was taken
        // before the answer and that it was taken once.
        using var game = WithCoins(60);
        Enter(GameMode.NORMAL, 7);
        var (cell, marked) = (Open[0], Open[1]);
        // Two mistakes of different kinds: a wrong digit in the first gap and, below, a mark in
        // the second that a given digit rules out.
        Fill(cell, Level.lstAnswer[cell] % 9 + 1);
        HeadlessHost.Click(Cell(marked));
        HeadlessHost.Click(Frame.btnNote);
        var clash = Enumerable.Range(1, 9).First(num => !Level.NewBoard().CanFill(marked, num));
        HeadlessHost.Click(Pad(clash));

        AskForHint();
        Assert.Equal(60, CharModel.inst.gold);
        HeadlessHost.Click($"{Asked}.btnConfirm");
        HeadlessHost.Run(0.1f);
        // A tenth of a second after the answer the coins are gone, but the wrong digit can still
        // be seen under its marker.
        Assert.Equal((10, true), (CharModel.inst.gold, Cell(cell).txtNum.Visible));

        // Neither presses nor keys wait for the markers, and all count.
        switch (then)
        {
            case "press": HeadlessHost.Click(Cell(Open[5])); break;
            case "arrow": HeadlessHost.Press(Key.Down); break;
            case "note": HeadlessHost.Press(Key.N); break;
            case "wait": HeadlessHost.Run(2.1f); break;
            case "double click":
                HeadlessHost.Run(0.25f);
                // However slow it is, its other half doesn't mean the board.
                HeadlessHost.Click(App.Input.Pointer);
                Assert.True(Cell(cell).txtNum.Visible);
                HeadlessHost.Run(2.1f);
                break;
        }
        // "undo" has no branch above: it steps back while the markers are still there, and has to
        // get the mistakes back all the same.
        if (then != "undo")
        {
            // Both mistakes are gone in each case. What was pressed meanwhile shows as well: the
            // clicked cell is chosen, Down has moved the selection by 9, and N has turned notes
            // off.
            Assert.Equal(("", "", then switch { "press" => Open[5], "arrow" => marked + Sudoku.PLACE, _ => marked }, then != "note"),
                (Shown(cell), Marks(marked), Frame.frmPlay.lstNode.SelectedIndex, Frame.btnNote.Selected));
            Assert.DoesNotContain(Frame.frmPlay.Children, child => child is UIAniNumTips);
        }

        // Everything that one hint strikes out is one step, so a single undo brings back the digit
        // and the mark together.
        HeadlessHost.Press(Key.Z, KeyModifiers.Control);
        Assert.Equal(($"{Level.lstAnswer[cell] % 9 + 1}", $"{clash}"), (Shown(cell), Marks(marked)));
        Assert.Contains("Sound/Sudoku/clear_tip", game.Sounds);
        Assert.DoesNotContain(Frame.frmPlay.Children, child => child is UIAniNumTips);
    }

    [Fact]
    public void What_comes_while_wrong_digits_are_struck_out_is_a_step_of_its_own()
    {
        using var game = WithCoins(120);
        Enter(GameMode.EASY, 5);
        var (cell, wrong) = (Open[0], Level.lstAnswer[Open[0]] % 9 + 1);
        Fill(cell, wrong);
        AskForHint();
        Answer(Asked, "btnConfirm");
        // A finger would end it first.
        App.Stage.Focus = Pad(Level.lstAnswer[cell]);
        HeadlessHost.Press(Key.Enter);
        Assert.DoesNotContain(Frame.frmPlay.Children, child => child is UIAniNumTips);
        HeadlessHost.Run(2.4f);

        // Counts the filled gaps backwards through the steps: the right digit stands (1), it is
        // undone (0), the strike is undone and the wrong digit returns (1), and that digit is
        // undone (0). If the strike and the new digit were one step, the list would be shorter.
        var filled = new List<int> { Filled() };
        while (Frame.btnUndo.Enabled)
        {
            HeadlessHost.Click(Frame.btnUndo);
            filled.Add(Filled());
        }
        Assert.Equal([1, 0, 1, 0], filled);

        int Filled() => Open.Count(index => Shown(index) != "");
    }

    /// <summary>The cells touch each other.</summary>
    [Fact]
    public void A_press_that_slips_over_the_edge_of_a_cell_chooses_it()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.NORMAL, 7);
        foreach (var (cell, x, y) in new[] { (40, 1, 0), (30, -1, 0), (41, 0, 1), (31, 0, -1), (42, 1, 1) })
        {
            var area = Cell(cell).LocalToGlobal(Cell(cell).Area);
            // One unit inside the edge that x and y point to; the drag then goes two units
            // outwards and ends one unit inside the neighbour. For cell 40 with x = 1 that is cell
            // 41. The cell where the press began has to be chosen.
            var at = new SKPoint(area.MidX + x * (area.Width / 2 - 1), area.MidY + y * (area.Height / 2 - 1));
            HeadlessHost.Drag(at, at + new SKPoint(2 * x, 2 * y));
            HeadlessHost.Run(0.5f);
            Assert.Equal(cell, Frame.frmPlay.lstNode.SelectedIndex);
        }
    }

    [Fact]
    public void The_next_hint_can_be_had_while_wrong_digits_are_struck_out_but_not_by_a_hurried_press()
    {
        using var game = WithCoins(120);
        Enter(GameMode.EASY, 5);
        Fill(Open[0], Level.lstAnswer[Open[0]] % 9 + 1);
        AskForHint();
        HeadlessHost.Click($"{Asked}.btnConfirm");
        // Follows the answer without any time between, so it counts as a slip: one hint is paid,
        // 120 - 50 = 70, and the markers stay.
        HeadlessHost.Click(Frame.comAdTips);
        Assert.Equal((70, true), (CharModel.inst.gold, IsMarked()));
        HeadlessHost.Run(0.5f);
        // Half a second later the same press is meant. It ends the markers, costs another 50 and
        // opens the next explanation.
        HeadlessHost.Click(Frame.comAdTips);
        Assert.Equal((20, false, true), (CharModel.inst.gold, IsMarked(), WindowManager.Opened(WindowId.SUDOKU_TIP)));

        static bool IsMarked() => Frame.frmPlay.Children.OfType<UIAniNumTips>().Any();
    }

    /// <summary>Yet which other digits are wrong hasn't been paid for.</summary>
    [Theory]
    [InlineData("undo")]
    [InlineData("write over")]
    [InlineData("begin anew")]
    public void A_digit_that_a_hint_has_told_comes_back_for_nothing(string then)
    {
        using var game = WithCoins(50);
        Enter(GameMode.EASY, 5);
        AskForHint();
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        // Single also checks that the hint has filled exactly one gap.
        var cell = Open.Single(index => Shown(index) != "");
        switch (then)
        {
            case "undo": HeadlessHost.Click(Frame.btnUndo); break;
            // Also the wrong digit in the told cell is replaced for nothing, because the hint has
            // already said what belongs there.
            case "write over": Fill(cell, Level.lstAnswer[cell] % 9 + 1); break;
            default:
                HeadlessHost.Click(Frame.btnReplay);
                HeadlessHost.Run(0.3f);
                Answer(Asked, "btnConfirm");
                break;
        }
        // A mistake in another cell, about which no hint has said anything. It must survive the
        // free hint, and no marker may point to it.
        var guess = Open.First(index => index != cell);
        Fill(guess, Level.lstAnswer[guess] % 9 + 1);

        AskForHint();
        Assert.Equal(($"{Level.lstAnswer[cell]}", $"{Level.lstAnswer[guess] % 9 + 1}"), (Shown(cell), Shown(guess)));
        Assert.False(WindowManager.Opened(WindowId.PURCHASE));
        HeadlessHost.Run(2);
        Assert.DoesNotContain(Frame.frmPlay.Children, child => child is UIAniNumTips);
        // The purse is empty and nothing told is lost any more, so this one would have to be paid.
        AskForHint();
        Assert.True(WindowManager.Opened(WindowId.PURCHASE));
        // The free hint counts as help too, which makes two. Beginning anew has set the count back
        // before it, which leaves one.
        Assert.Equal(then == "begin anew" ? 1 : 2, GamePlayMonitor.TipCount);
    }

    /// <summary>
    /// Older versions only knew how many hints there were: the stored board holds what they gave, but for who has begun anew since.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Hints_that_were_paid_for_are_free_after_a_start_where_the_board_lacks_them(bool hasBegunAnew)
    {
        Dictionary<string, object> stored;
        // First run: one hint is bought with all the coins, the board may begin anew, and the
        // record is then stripped of what hints have told.
        using (WithCoins(50))
        {
            Enter(GameMode.EASY, 5);
            AskForHint();
            HeadlessHost.Press(Key.Escape);
            if (hasBegunAnew)
                HintTests.ResetBoard();
            FillRight([Open[0]]);
            HeadlessHost.Run(16);
            stored = Tell(null, TestGame.Stored());
        }

        using (TestGame.InLobby(store => TestGame.Restore(store, stored)))
        {
            // The hint was paid for. If its digit is still on the stored board there is nothing to
            // give back, and the next hint has a price; after a fresh start the board lacks it,
            // and the next one is free.
            GoOn(hasBegunAnew ? "free" : "paid");
            HintTests.ResetBoard();
            Assert.Equal("free", Price());
            // The free hint is used up on a mistake: the digit goes, no coins are taken, and the
            // button asks for payment again.
            Fill(Open[0], Level.lstAnswer[Open[0]] % 9 + 1);
            AskForHint();
            Answer(Asked, "btnConfirm");
            HeadlessHost.Run(2);
            Assert.Equal(("", "paid", 0), (Shown(Open[0]), Price(), CharModel.inst.gold));
            stored = Tell(null, TestGame.Stored());
        }

        // Third run, to see that a free hint which has been used is not given once more after a
        // start.
        using var last = TestGame.InLobby(store => TestGame.Restore(store, stored));
        GoOn("paid");

        static string Price() => Frame.comAdTips.ctrlState.SelectedPage;

        // Enters the stage, accepts the stored game where one is offered, and compares the price
        // that the button shows.
        static void GoOn(string price)
        {
            Enter(GameMode.EASY, 5);
            // An empty board goes on by itself.
            if (WindowManager.Opened(WindowId.ASK))
                Answer(Asked, "btnConfirm");
            Assert.Equal(price, Price());
        }
    }

    /// <summary>
    /// Each case names what happens to the cell of the second hint, which is still chosen, and the
    /// number says how many of the two hints the board lacks afterwards.
    /// </summary>
    public static TheoryData<string, int, Action> Losses => new()
    {
        { "keeps it", 0, () => { } },
        { "undoes it", 1, () => HeadlessHost.Press(Key.Z, KeyModifiers.Control) },
        { "wipes it away", 1, () => HeadlessHost.Press(Key.Delete) },
        { "writes over it", 1, () => HeadlessHost.Press(Key.Digit1) },
    };

    /// <summary>So it is where the record doesn't say what hints have told, or can't be read there.</summary>
    [Theory]
    [MemberData(nameof(Losses))]
    public void A_hint_that_the_player_has_taken_off_the_board_is_free_after_a_start(string player, int free, Action lose)
    {
        // A wrong 0 in each cell would be found there again and again.
        var damaged = "x,-3,99999999999,2995,," + string.Join(',', Enumerable.Range(100, Sudoku.COUNT).Select(cell => $"{cell}0"));
        // Told hints are unknown, empty or unreadable. In these three cases the number of hints
        // against what stands on the board has to settle how many are free.
        foreach (var told in (string?[])[null, "", damaged])
        {
            // The game is played afresh in each round, because Tell changes the dictionary that it
            // is given.
            var stored = Tell(told, LoseOneOfTwoHints(lose));
            using var next = TestGame.InLobby(store => TestGame.Restore(store, stored));
            Enter(GameMode.EASY, 5);
            Answer(Asked, "btnConfirm");
            Assert.True(free == Hints.Free, player);
            AskForHint();
            // Reads as (free == 0) == opened: the coins are spent, so the purchase window comes up
            // exactly when no hint is free.
            Assert.True(free == 0 == WindowManager.Opened(WindowId.PURCHASE), player);
        }
    }

    /// <summary>It is as if the program had never ended. Only who begins anew gets as many others.</summary>
    [Theory]
    [MemberData(nameof(Losses))]
    public void What_hints_have_told_is_known_after_a_start(string player, int lost, Action lose)
    {
        var stored = LoseOneOfTwoHints(lose);
        // The three starts in this test all restore the same stored state, so none depends on what
        // was done in the one before.
        using (TestGame.InLobby(store => TestGame.Restore(store, stored)))
        {
            Enter(GameMode.EASY, 5);
            Answer(Asked, "btnConfirm");
            AskForHint();
            Assert.True(lost == 0 == WindowManager.Opened(WindowId.PURCHASE), player);
        }

        using (TestGame.InLobby(store => TestGame.Restore(store, stored)))
        {
            Enter(GameMode.EASY, 5);
            Answer(Asked, "btnCancel");
            // Declining the stored game leaves an empty board, which lacks both paid hints, so two
            // are free.
            Assert.Equal(2, Hints.Free);
        }

        using var next = TestGame.InLobby(store => TestGame.Restore(store, stored));
        Enter(GameMode.EASY, 5);
        Answer(Asked, "btnConfirm");
        foreach (var index in Open.Where(index => Shown(index) != ""))
        {
            // Empties the filled cells, including a wrong digit that the case may have left, so
            // that nothing of either hint is on the board.
            HeadlessHost.Click(Cell(index));
            HeadlessHost.Press(Key.Delete);
        }
        // One press brings both told digits back together. The second press finds nothing more to
        // give back and leads to the purchase window.
        AskForHint();
        Assert.True(Open.Count(index => Shown(index) == $"{Level.lstAnswer[index]}") == 2, player);
        AskForHint();
        Assert.True(WindowManager.Opened(WindowId.PURCHASE));
    }

    [Fact]
    public void Marks_that_a_hint_has_written_are_free_after_a_start()
    {
        Dictionary<string, object> stored;
        using (WithCoins(50))
        {
            // Here the next hint offers marks, which Answer accepts. Undoing them before the end
            // puts the lost marks into the stored game.
            EnterWhereNotesBegin();
            AskForHint();
            Answer(Asked, "btnConfirm");
            HeadlessHost.Click(Frame.btnUndo);
            stored = TestGame.Stored();
        }

        using var next = TestGame.InLobby(store => TestGame.Restore(store, stored));
        Enter(GameMode.ELITE, 1);
        Answer(Asked, "btnConfirm");
        Assert.DoesNotContain(Open, index => Marks(index) != "");
        // No coins are left, so marks can appear just because they were paid for before the start.
        AskForHint();
        Answer(Asked, "btnConfirm");
        Assert.Contains(Open, index => Marks(index) != "");
    }

    /// <summary>
    /// The hints of the running stage. The cast needs an open play window.
    /// </summary>
    static StageHints Hints => ((PuzzleWindow)GamePlayMonitor.PlayWindow!).Hints;

    /// <summary>
    /// Needs coins for two hints. Escape closes each explanation and leaves its digit on the board,
    /// and the wait lets the button be pressed again. The second cell stays chosen.
    /// </summary>
    static void EnterAndTakeTwoHints()
    {
        Enter(GameMode.EASY, 5);
        for (var hint = 0; hint < 2; hint++)
        {
            AskForHint();
            HeadlessHost.Press(Key.Escape);
            HeadlessHost.Run(0.5f);
        }
    }

    /// <summary>What is stored when the program ends then.</summary>
    static Dictionary<string, object> LoseOneOfTwoHints(Action lose)
    {
        // Exactly the price of two hints, so that a later hint on this state is either free or
        // can't be had.
        using var game = WithCoins(100);
        EnterAndTakeTwoHints();
        lose();
        HeadlessHost.Run(2);
        return TestGame.Stored();
    }

    /// <summary>Lets a stored game say something else of what hints have told, or nothing, as older versions do.</summary>
    static Dictionary<string, object> Tell(string? told, Dictionary<string, object> stored)
    {
        // The key belongs to EASY stage 5, so just games of that stage can be changed here;
        // another one would have no entry under it.
        var key = SudokuModel.GetPlayRecordKey(1, 5);
        var record = Json.ReadRecord<SudokuPlayRecord>((string)stored[key]);
        (record.strTold, record.strGiven) = (told, told == null ? null : $"{record.strGiven},{told}");
        // Writes into the dictionary that was handed over and returns the same one. A caller that
        // needs the untouched state has to get a new one.
        stored[key] = Json.WriteRecord(record);
        return stored;
    }

    [Fact]
    public void A_digit_that_comes_back_is_heard_and_seen_like_any_other()
    {
        using var game = WithCoins(50);
        Enter(GameMode.EASY, 5);
        AskForHint();
        HeadlessHost.Press(Key.Escape);
        var told = Open.Single(index => Shown(index) != "");
        HeadlessHost.Click(Frame.btnUndo);
        // Fills the other gaps in the row of the told cell, so that the digit which comes back
        // completes that row.
        FillRight(Open.Where(index => index != told && index / Sudoku.PLACE == told / Sudoku.PLACE));
        game.Sounds.Clear();
        // Clicked directly and without the waits of AskForHint, so that the sounds and the
        // animation are checked in the moment in which the digit returns.
        HeadlessHost.Click(Frame.comAdTips);
        Assert.Equal(["input_num", "area_complete"], game.Sounds.Where(sound => sound.Contains("Sudoku")).Select(Path.GetFileName));
        Assert.True(Cell(told).tCompletArea.Playing);
    }

    /// <summary>It only clashes with a mistake that goes at the same moment.</summary>
    [Fact]
    public void Digits_that_come_back_together_take_no_right_note_away()
    {
        using var game = WithCoins(100);
        EnterAndTakeTwoHints();
        var told = Open.FindAll(index => Shown(index) != "");
        // A gap that shares a row, column or box with the second told cell, and so can't have the
        // same answer.
        var noted = Level.NewBoard().GetRelationNodes(told[1]).First(node => !node.isRaw && !told.Contains(node.index)).index;
        HeadlessHost.Click(Cell(told[0]));
        HeadlessHost.Press(Key.Delete);
        // The right digit of the noted cell is wrong in the told one, as the two see each other.
        // While it stands there, the right note written next clashes with it.
        Fill(told[1], Level.lstAnswer[noted]);
        HeadlessHost.Click(Cell(noted));
        HeadlessHost.Click(Frame.btnNote);
        HeadlessHost.Click(Pad(Level.lstAnswer[noted]));
        // The free hint puts both told digits back and removes the mistake in one go. Were the
        // note judged before the mistake is gone, it would be struck out although it is right.
        AskForHint();
        Assert.Equal(told, Open.FindAll(index => Shown(index) != ""));
        Assert.Equal($"{Level.lstAnswer[noted]}", Marks(noted));
    }

    [Fact]
    public void What_is_answered_after_the_stage_was_left_sells_no_hint()
    {
        using var game = WithCoins(50);
        Enter(GameMode.EASY, 5);
        Fill(Open[0], Level.lstAnswer[Open[0]] % 9 + 1);
        AskForHint();
        // Closes the stage under the open question. The answer then has no board to work on, so it
        // must neither take coins nor raise an error.
        WindowManager.Close(WindowId.SUDOKU);
        Answer(Asked, "btnConfirm");
        Assert.Equal(50, CharModel.inst.gold);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void The_last_digit_that_comes_back_solves_the_board()
    {
        using var game = WithCoins(50);
        Enter(GameMode.EASY, 5);
        AskForHint();
        HeadlessHost.Press(Key.Escape);
        var told = Open.Single(index => Shown(index) != "");
        // The told cell gets a wrong digit and the rest the right ones, so the board is full but
        // not passed.
        Fill(told, Level.lstAnswer[told] % 9 + 1);
        FillRight(Open.Where(index => index != told));
        Assert.False(StageModel.inst.HasPassed(GameName.SUDOKU, GameMode.EASY, 5));
        // The told digit returns for nothing and without a question, and has to count as the move
        // that solves the board.
        AskForHint();
        Assert.True(StageModel.inst.HasPassed(GameName.SUDOKU, GameMode.EASY, 5));
    }

    [Fact]
    public void What_hints_have_struck_out_is_struck_out_again_for_nothing_and_no_other_guess_is_judged()
    {
        using var game = WithCoins(50);
        Enter(GameMode.NORMAL, 7);
        var (cell, wrong) = (Open[0], Level.lstAnswer[Open[0]] % 9 + 1);
        Fill(cell, wrong);
        AskForHint();
        Answer(Asked, "btnConfirm");
        HeadlessHost.Run(0.2f);
        Fill(cell, wrong);
        // The same digit in the same cell was struck out for money before. It goes again without a
        // question and without coins, but the count of hints rises to 2.
        AskForHint();
        Assert.Equal(("", 0, 2), (Shown(cell), CharModel.inst.gold, GamePlayMonitor.TipCount));

        // Whoever can't pay doesn't hear either whether there is something to strike out.
        Fill(cell, wrong % 9 + 1 == Level.lstAnswer[cell] ? wrong % 9 + 2 : wrong % 9 + 1);
        AskForHint();
        // With an empty purse a new mistake leads straight to the purchase. A question here would
        // already tell that something is wrong.
        Assert.Equal((true, false), (WindowManager.Opened(WindowId.PURCHASE), WindowManager.Opened(WindowId.ASK)));
    }

    [Fact]
    public void A_note_that_was_written_before_a_hint_is_no_slip_after_it()
    {
        using var game = WithCoins(60);
        Enter(GameMode.NORMAL, 7);
        Fill(Open[0], Level.lstAnswer[Open[0]] % 9 + 1);
        HeadlessHost.Click(Cell(Open[1]));
        HeadlessHost.Click(Frame.btnNote);
        var note = Pad(Level.lstAnswer[Open[1]]);
        HeadlessHost.Click(note);
        AskForHint();
        Answer(Asked, "btnConfirm");
        // The note is right, so the hint leaves it. Pressing its digit again while the wrong digit
        // is struck out takes the note away, just as it would at any other moment.
        App.Stage.Focus = note;
        HeadlessHost.Press(Key.Enter);
        Assert.Equal((10, "", ""), (CharModel.inst.gold, Shown(Open[0]), Marks(Open[1])));
    }

    [Fact]
    public void Who_leaves_during_a_hint_keeps_what_was_paid_for()
    {
        using var game = WithCoins(60);
        Enter(GameMode.NORMAL, 7);
        Fill(Open[0], Level.lstAnswer[Open[0]] % 9 + 1);
        FillRight([Open[1]]);
        AskForHint();
        Answer(Asked, "btnConfirm");
        // Leaves while the wrong digit is still under its marker. The record must hold the right
        // digit alone, as if the strike had been finished.
        LeaveForGood();
        // Lets time pass in the lobby, so that anything still due from the markers would show in
        // the record.
        HeadlessHost.Run(3);
        Assert.Equal([Open[1]], SudokuModel.GetSudokuPlayRecord(2, 7)!.nodes.Select(node => node.index));
    }

    [Fact]
    public void A_hint_shows_the_step_that_it_takes_and_its_last_one_solves_the_board()
    {
        using var game = WithCoins(120);
        Enter(GameMode.EASY, 5);
        // Two gaps are left, one for each of the two hints that 120 coins can pay for.
        FillRight(Open.SkipLast(2));
        game.Sounds.Clear();
        AskForHint();
        Assert.Contains(Frame.frmPlay.lstNode.SelectedIndex, Open.TakeLast(2));
        Assert.Equal((70, true), (CharModel.inst.gold, WindowManager.Opened(WindowId.SUDOKU_TIP)));
        // The digit may complete an area, but the sound waits until the explanation is closed.
        Assert.DoesNotContain("Sound/Sudoku/area_complete", game.Sounds);
        HeadlessHost.Click("SudokuTipWindow.btnExecute");
        HeadlessHost.Click("SudokuTipWindow.btnPreStep");
        // A double click turns to the result and leaves it there.
        var button = ((UISudokuTipWindow)WindowManager.Get(WindowId.SUDOKU_TIP)!.ContentPane!).btnExecute;
        var middle = button.LocalToGlobal(new SKPoint(button.Width / 2, button.Height / 2));
        // Of these two clicks the first turns to the result. The second, which would close the
        // window there, is dropped as the other half of a double click.
        HeadlessHost.Click(middle);
        HeadlessHost.Click(middle);
        Assert.True(WindowManager.Opened(WindowId.SUDOKU_TIP));
        HeadlessHost.Click(button);
        HeadlessHost.Run(0.3f);
        Assert.Equal((false, 1), (WindowManager.Opened(WindowId.SUDOKU_TIP), Open.Count(index => Shown(index) == "")));
        Assert.Contains("Sound/Sudoku/area_complete", game.Sounds);

        AskForHint();
        // The last gap is filled while its explanation is open, yet the stage isn't passed until
        // Escape closes it. So the player can read the step before the result appears.
        Assert.Equal((20, 0), (CharModel.inst.gold, Open.Count(index => Shown(index) == "")));
        Assert.False(StageModel.inst.HasPassed(GameName.SUDOKU, GameMode.EASY, 5));
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.1f);
        Assert.True(StageModel.inst.HasPassed(GameName.SUDOKU, GameMode.EASY, 5));
    }

    /// <summary>Buys hints until one only strikes out notes. Its explanation is open.</summary>
    /// <returns>The cells that it has changed, with the notes that were there before and are there now.</returns>
    internal static List<(int Cell, string Before, string Now)> AskUntilNotesGo()
    {
        // The first hint from here writes the marks. Without them no later hint could strike any
        // out.
        EnterWhereNotesBegin();
        AskForHint();
        Answer(Asked, "btnConfirm");
        while (true)
        {
            // Digits and marks are kept before each hint, in the order of Open, to compare them
            // afterwards. The loop goes on as long as hints fill in digits, so callers bring
            // plenty of coins.
            var (digits, before) = (Open.ConvertAll(Shown), Open.ConvertAll(Marks));
            AskForHint();
            if (digits.SequenceEqual(Open.ConvertAll(Shown)))
                return [.. Open.Zip(before, Open.ConvertAll(Marks)).Where(cell => cell.Second != cell.Third)];
            HeadlessHost.Press(Key.Escape);
        }
    }

    /// <summary>
    /// Visible marks of the cell that carry the look "struck", as characters in ascending order, so
    /// they can be compared with the difference of two Marks strings.
    /// </summary>
    static IEnumerable<char> Struck(int cell) => HintTests.All<UICandidate>(Cell(cell))
        .Where(mark => mark is { Visible: true, ctrlTip.SelectedPage: "struck" }).Select(mark => mark.Title[0]).Order();

    /// <summary>
    /// The looks of the frames that lie on the play board itself, not of those in the explanation
    /// window. One entry for each frame, so the list also gives their number.
    /// </summary>
    static IEnumerable<string> Frames => Frame.frmPlay.Children.OfType<UIAniNumTips>().Select(frame => frame.ctrlColor.SelectedPage);

    /// <summary>Each press ends that and counts, also those of the keyboard.</summary>
    public static TheoryData<string, Action> AfterExplanation => new()
    {
        { "waits", () => HeadlessHost.Run(2) },
        { "chooses a cell", () => HeadlessHost.Click(Cell(Open[0])) },
        { "chooses a cell by Enter", () => PressEnterOn(Cell(Open[0])) },
        { "pauses by Enter", () => PressEnterOn(Frame.lblTimer) },
        { "undoes it", () => HeadlessHost.Press(Key.Z, KeyModifiers.Control) },
        { "leaves and comes back", () =>
            {
                HeadlessHost.Press(Key.Escape);
                // Returns without forgetting, so the board comes from memory. The struck marks
                // must be gone there and not still be waiting.
                Enter(GameMode.ELITE, 1);
            }
        },
        { "begins anew", HintTests.ResetBoard },
        { "asks again at once", () => HeadlessHost.Click(Frame.comAdTips) },
    };

    /// <summary>
    /// Presses a button without the pointer, because a click elsewhere takes another path than the
    /// keyboard.
    /// </summary>
    static void PressEnterOn(Button button)
    {
        App.Stage.Focus = button;
        HeadlessHost.Press(Key.Enter);
    }

    [Theory]
    [MemberData(nameof(AfterExplanation))]
    public void Notes_that_go_with_a_hint_are_seen_struck_out_until_the_player_goes_on(string player, Action goOn)
    {
        using var game = WithCoins(9000);
        var changed = AskUntilNotesGo();
        // Kept to tell a new hint from mere closing: the count may rise just for the player who
        // asks again.
        var hints = GamePlayMonitor.TipCount;
        HeadlessHost.Press(Key.Escape);
        Assert.Equal(changed.Select(cell => cell.Before), changed.Select(cell => Marks(cell.Cell)));
        // What was there before without what remains has to be struck out: "358" before and "38"
        // after means that 5 is crossed.
        Assert.All(changed, cell => Assert.Equal(cell.Before.Except(cell.Now), Struck(cell.Cell)));
        Assert.Equal(changed.Select(_ => "plain"), Frames);

        goOn();
        Assert.Empty(Frames);
        Assert.Empty(Open.SelectMany(Struck));
        // An undo gives the old marks back and a reset clears them. In the other cases the marks
        // that the hint has left remain.
        Assert.Equal(changed.Select(cell => player switch { "undoes it" => cell.Before, "begins anew" => "", _ => cell.Now }),
            changed.Select(cell => Marks(cell.Cell)));
        Assert.Equal(player.StartsWith("asks"), GamePlayMonitor.TipCount > hints);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Notes_that_go_again_for_nothing_are_seen_struck_out_as_well()
    {
        using var game = WithCoins(9000);
        var changed = AskUntilNotesGo();
        var gold = CharModel.inst.gold;
        HeadlessHost.Press(Key.Escape);
        // Ends the display of the struck notes and takes the hint back in one press, after which
        // the notes stand as before and the next hint is free.
        HeadlessHost.Press(Key.Z, KeyModifiers.Control);
        Assert.Equal("free", Frame.comAdTips.ctrlState.SelectedPage);
        HeadlessHost.Click(Frame.comAdTips);
        Assert.All(changed, cell => Assert.Equal(cell.Before.Except(cell.Now), Struck(cell.Cell)));
        Assert.Equal(changed.Select(_ => "plain"), Frames);
        HeadlessHost.Run(2);
        // No coins were taken for the second time, and after two seconds the notes are gone and
        // their frames too.
        Assert.Equal((gold, changed[0].Now), (CharModel.inst.gold, Marks(changed[0].Cell)));
        Assert.Empty(Frames);
    }

    /// <summary>For what somebody pays, what he does then, and whether the next hint only tells the same once more.</summary>
    public static TheoryData<string, Action, Action, bool> Prices => new()
    {
        { "a digit", AskForDigit, () => { }, false },
        { "a digit that is cleared", AskForDigit, () => HeadlessHost.Press(Key.Delete), true },
        { "a digit that is taken back", AskForDigit, () => HeadlessHost.Press(Key.Z, KeyModifiers.Control), true },
        { "a digit before a reset", AskForDigit, HintTests.ResetBoard, true },
        { "a clash", () => WriteClash(0), () => { }, false },
        { "a clash that is written again", () => WriteClash(0), () => WriteClash(0), true },
        { "a clash before another one", () => WriteClash(0), () => WriteClash(1), false },
        { "a mistake that is made again", () =>
            {
                // Enters the stage and then makes the mistake. The second action repeats the
                // mistake alone, since entering again would open another board.
                AskForDigit();
                Err();
            }, Err, true
        },
        { "notes", () => EnterWhereNotesBegin(), () => { }, false },
        { "notes that are taken back", () => EnterWhereNotesBegin(), () => HeadlessHost.Press(Key.Z, KeyModifiers.Control), true },
    };

    /// <summary>
    /// Just enters a stage whose next hint tells a digit. The hint itself is asked for by the test.
    /// </summary>
    static void AskForDigit() => Enter(GameMode.EASY, 6);

    /// <summary>
    /// Enters a wrong digit in the first gap of the stage that is open.
    /// </summary>
    static void Err() => Fill(Open[0], Level.lstAnswer[Open[0]] % 9 + 1);

    static void WriteClash(int gap)
    {
        // Enters the stage the first time and stays in it afterwards, so the same call can serve
        // as the beginning and as what the player does next.
        if (GamePlayMonitor.PlayWindow == null)
            Enter(GameMode.NORMAL, 7);
        HeadlessHost.Click(Cell(Open[gap]));
        HeadlessHost.Press(Key.N);
        // The first digit that a given one rules out for this gap. Notes are turned on before and
        // off after it, so that callers find the mode as it was.
        HeadlessHost.Click(Pad(Enumerable.Range(1, 9).First(num => !Level.NewBoard().CanFill(Open[gap], num))));
        HeadlessHost.Press(Key.N);
    }

    [Theory]
    [MemberData(nameof(Prices))]
    public void The_hint_button_says_what_the_next_hint_costs(string what, Action begin, Action goOn, bool comesBack)
    {
        // Ask returns what the button said before the press and how many coins were gone after it.
        // Comparing both shows that the announced price is the one taken. The name of the case is
        // in the triple to be seen in a failure.
        using var game = WithCoins(9000);
        begin();
        Assert.Equal((what, "paid", GlobalData.GAME_TIPS_COST), Ask());
        goOn();
        Assert.Equal((what, comesBack ? "free" : "paid", comesBack ? 0 : GlobalData.GAME_TIPS_COST), Ask());

        (string, string, int) Ask()
        {
            HeadlessHost.Run(0.5f);
            var (said, gold) = (Frame.comAdTips.ctrlState.SelectedPage, CharModel.inst.gold);
            AskForHint();
            // Some hints ask first and some open an explanation. Both are dealt with here, so that
            // each case ends on the open board.
            if (WindowManager.Opened(WindowId.ASK))
                Answer(Asked, "btnConfirm");
            if (WindowManager.Opened(WindowId.SUDOKU_TIP))
                HeadlessHost.Press(Key.Escape);
            return (what, said, gold - CharModel.inst.gold);
        }
    }

    /// <summary>Whoever has paid for one hint could find out everything else by trying.</summary>
    [Fact]
    public void The_price_of_a_hint_does_not_tell_what_is_right()
    {
        using var game = WithCoins(9000);
        WriteClash(0);
        BuyHelp();
        // The right digit and a wrong one are entered in turn. Distinct has to leave one price,
        // since a difference would tell which of the two is right.
        var answer = Level.lstAnswer[Open[1]];
        Assert.Single(new[] { answer, answer % 9 + 1 }.Select(num =>
        {
            Fill(Open[1], num);
            WriteClash(0);
            return Price();
        }).Distinct());

        EnterWhereNotesBegin();
        BuyHelp();
        var empty = Open.FindAll(index => Shown(index) == "");
        HeadlessHost.Click(Cell(empty[0]));
        HeadlessHost.Press(Key.Delete);
        // A cell that has lost its marks makes the hint free, as they were paid for.
        Assert.Equal("free", Price());
        HeadlessHost.Click(Cell(empty[1]));
        HeadlessHost.Press(Key.N);
        Assert.Single(Marks(empty[1]).Select(mark =>
        {
            // Takes one mark away, reads the price and puts the mark back, for each mark of the
            // cell. The price has to be the same throughout, or it would show which marks can go.
            HeadlessHost.Click(Pad(mark - '0'));
            var price = Price();
            HeadlessHost.Click(Pad(mark - '0'));
            return price;
        }).Distinct());

        static void BuyHelp()
        {
            AskForHint();
            Answer(Asked, "btnConfirm");
            // Long enough for the markers to end, so that they don't take the next press.
            HeadlessHost.Run(3);
        }

        static string Price()
        {
            HeadlessHost.Run(0.1f);
            return Frame.comAdTips.ctrlState.SelectedPage;
        }
    }

    [Fact]
    public void The_other_half_of_a_slow_double_click_on_the_explanation_does_nothing()
    {
        using var game = WithCoins(50);
        Enter(GameMode.EASY, 6);
        AskForHint();
        var told = Open.Single(index => Shown(index) != "");
        var pane = (UISudokuTipWindow)WindowManager.Get(WindowId.SUDOKU_TIP)!.ContentPane!;
        // On, back and on again. Each double click may turn the page once: if its second half
        // counted, it would close the window on the result page.
        foreach (var (button, page) in new[] { (pane.btnExecute, "after"), (pane.btnPreStep, "before"), (pane.btnExecute, "after") })
        {
            ClickTwice(button);
            Assert.Equal((true, page), (WindowManager.Opened(WindowId.SUDOKU_TIP), pane.ctrlStep.SelectedPage));
        }
        // On the result page the first half closes the window. The second half falls on the pad
        // below and must leave the told digit as it is.
        ClickTwice(pane.btnExecute);
        Assert.Equal((false, $"{Level.lstAnswer[told]}"), (WindowManager.Opened(WindowId.SUDOKU_TIP), Shown(told)));
        // Below it lies the pad.
        Assert.NotEqual(9, Level.lstAnswer[told]);
        HeadlessHost.Run(0.6f);
        HeadlessHost.Click(Pad(9));
        Assert.Equal("9", Shown(told));

        static void ClickTwice(Button button)
        {
            // One after the other, and none in a hurry.
            HeadlessHost.Run(1);
            // The place is worked out before the first click, because the button may be gone when
            // the second one comes.
            var at = button.LocalToGlobal(new SKPoint(button.Width / 2, button.Height / 2));
            HeadlessHost.Click(at);
            HeadlessHost.Run(0.35f);
            HeadlessHost.Click(at);
        }
    }

    [Fact]
    public void Hurried_presses_lead_through_the_explanation_and_enter_nothing()
    {
        using var game = WithCoins(50);
        Enter(GameMode.EASY, 6);
        AskForHint();
        var digits = Open.ConvertAll(Shown);
        var button = ((UISudokuTipWindow)WindowManager.Get(WindowId.SUDOKU_TIP)!.ContentPane!).btnExecute;
        var at = button.LocalToGlobal(new SKPoint(button.Width / 2, button.Height / 2));
        // More presses than the explanation has pages. The rest fall on what lies below, 0.15
        // seconds apart, and none of them may enter a digit.
        for (var press = 0; press < 12; press++)
        {
            HeadlessHost.Click(at);
            HeadlessHost.Run(0.15f);
        }
        Assert.False(WindowManager.Opened(WindowId.SUDOKU_TIP));
        Assert.Equal(digits, Open.ConvertAll(Shown));
    }

    /// <summary>The finger still lies on the button.</summary>
    [Theory]
    [InlineData(Key.Escape)]
    [InlineData(Key.Enter)]
    public void Who_closes_the_explanation_by_a_key_and_asks_again_at_once_means_it(Key key)
    {
        using var game = WithCoins(100);
        Enter(GameMode.EASY, 6);
        AskForHint();
        // Pressed until the window is closed, since Enter may have to turn to the result first.
        while (WindowManager.Opened(WindowId.SUDOKU_TIP))
            HeadlessHost.Press(key);
        HeadlessHost.Click(Frame.comAdTips);
        // Both hints are paid, 100 - 2 * 50 = 0. After a key the next click isn't taken for the
        // second half of a double click.
        Assert.Equal((0, true), (CharModel.inst.gold, WindowManager.Opened(WindowId.SUDOKU_TIP)));
    }

    [Fact]
    public void The_explanation_of_a_hint_goes_with_its_stage()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 5);
        AskForHint();
        Assert.True(WindowManager.Opened(WindowId.SUDOKU_TIP));
        // Goes from stage 5 to 6 with the explanation still open. It has to close, as it speaks
        // about the board that was left.
        LobbyUtils.JoinNextStage(null);
        Assert.Equal((false, 6), (WindowManager.Opened(WindowId.SUDOKU_TIP), GameSltInfo.num));
    }

    /// <summary>A board has room for 729, and whoever has left a few stages would keep thousands.</summary>
    [Fact]
    public void No_pencil_mark_is_made_before_it_is_needed()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.NORMAL, 4);
        // Searches all descendants of the play window, and the first mark appears with the first
        // note. The name must be the one that Marks looks for.
        Assert.Empty(HintTests.All<UICandidate>(Frame));
        HeadlessHost.Click(Cell(Open[0]));
        HeadlessHost.Click(Frame.btnNote);
        HeadlessHost.Click(Pad(4));
        Assert.Equal("lblCdd4", HintTests.All<UICandidate>(Frame).Single().Name);
    }

    [Fact]
    public void Marks_and_answers_are_offered_first_and_cost_nothing_when_declined()
    {
        using var game = WithCoins(200);
        var board = EnterWhereNotesBegin();
        var cell = Open.First(index => Shown(index) == "");

        AskForHint();
        // Declining takes no coins and writes nothing, and the button can be pressed again at
        // once.
        Answer(Asked, "btnCancel");
        Assert.Equal((200, "", true), (CharModel.inst.gold, Marks(cell), Frame.comAdTips.Enabled));
        AskForHint();
        Answer(Asked, "btnConfirm");
        // The marks are compared with the digits that the board in memory leaves free for this
        // cell, so no wrong and no lacking mark gets by.
        Assert.Equal((150, string.Concat(board.FreeNums(cell))), (CharModel.inst.gold, Marks(cell)));
        AskForHint();
        Assert.Equal((100, true), (CharModel.inst.gold, WindowManager.Opened(WindowId.SUDOKU_TIP)));
    }

    [Fact]
    public void Who_closes_the_question_about_mistakes_pays_nothing_and_keeps_them()
    {
        using var game = WithCoins(50);
        Enter(GameMode.NORMAL, 7);
        var wrong = Level.lstAnswer[Open[0]] % 9 + 1;
        Fill(Open[0], wrong);
        foreach (var no in new[] { "frame.btnClose", "btnCancel" })
        {
            AskForHint();
            Answer(Asked, no);
            // Nothing has changed there, so the next press is meant, also in the same place.
            var before = Frame.frmPlay.lstNode.SelectedIndex;
            // Clicks once more where the button of the closed question was. That place lies over
            // the board, so another cell becomes the chosen one.
            HeadlessHost.Click(App.Input.Pointer);
            Assert.NotEqual(before, Frame.frmPlay.lstNode.SelectedIndex);
        }
        HeadlessHost.Run(3);
        Assert.Equal((50, $"{wrong}", true), (CharModel.inst.gold, Shown(Open[0]), Frame.comAdTips.Enabled));
    }

    /// <summary>The question alone tells something.</summary>
    [Fact]
    public void With_an_empty_purse_only_what_was_paid_for_is_offered()
    {
        using var game = WithCoins(50);
        EnterWhereNotesBegin();
        var cell = Open.First(index => Shown(index) == "");
        AskForHint();
        Answer(Asked, "btnConfirm");
        var marks = Marks(cell);
        // The marks were bought with all the coins and are now taken off the board. They may be
        // offered again, while the mistake further down may not even be hinted at.
        HeadlessHost.Click(Frame.btnUndo);
        Assert.Equal((0, ""), (CharModel.inst.gold, Marks(cell)));
        AskForHint();
        Answer(Asked, "btnConfirm");
        Assert.Equal(marks, Marks(cell));

        Fill(cell, Level.lstAnswer[cell] % 9 + 1);
        AskForHint();
        Assert.Equal((false, true, true),
            (WindowManager.Opened(WindowId.ASK), WindowManager.Opened(WindowId.PURCHASE), Frame.comAdTips.Enabled));
    }

    /// <summary>With a hint that is paid for all digits count as told that it leaves on the board.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_players_own_digits_come_back_with_the_hint_that_followed_them(bool hasMistake)
    {
        using var game = WithCoins(50);
        Enter(GameMode.EASY, 5);
        // Six right digits that the player has found alone, followed by one paid hint.
        FillRight(Open.Take(6));
        if (hasMistake)
            Fill(Open[6], Level.lstAnswer[Open[6]] % 9 + 1);
        AskForHint();
        if (hasMistake)
            Answer(Asked, "btnConfirm");
        else
            HeadlessHost.Press(Key.Escape);
        // Waits until the markers are gone, so that the digits kept next no longer include the
        // struck mistake.
        HeadlessHost.Run(2.5f);
        var digits = Open.ConvertAll(Shown);
        HeadlessHost.Click(Frame.btnReplay);
        HeadlessHost.Run(0.3f);
        Answer(Asked, "btnConfirm");
        Assert.All(Open, cell => Assert.Equal("", Shown(cell)));
        AskForHint();
        // One free hint after the reset brings back the whole list: the six own digits and,
        // without a mistake, the one that the hint has told.
        Assert.Equal(digits, Open.ConvertAll(Shown));
    }

    [Fact]
    public void A_note_that_was_struck_out_stays_so_and_a_slip_rules_nothing_out()
    {
        using var game = WithCoins(200);
        var board = EnterWhereNotesBegin();
        // More than two digits are free here, so besides the answer at least two wrong ones are
        // left to play with.
        var cell = Open.First(index => board.GetNode(index).num == 0 && board.FreeNums(index).Count() > 2);
        var wrong = board.FreeNums(cell).Where(num => num != Level.lstAnswer[cell]).ToList();

        // The second one is taken back at once. The first one comes and goes, with another note between, after it was written elsewhere.
        HeadlessHost.Click(Cell(Open.Last(index => board.GetNode(index).num == 0 && board.FreeNums(index).Contains(wrong[0]))));
        HeadlessHost.Click(Frame.btnNote);
        HeadlessHost.Click(Pad(wrong[0]));
        HeadlessHost.Click(Cell(cell));
        // Traced: the first wrong digit is written, then the answer, then the first is removed;
        // the second is written and removed in a row. Just the answer remains, but one removal was
        // a decision and the other a slip.
        foreach (var num in (int[])[wrong[0], Level.lstAnswer[cell], wrong[0], wrong[1], wrong[1]])
            HeadlessHost.Click(Pad(num));
        Assert.Equal($"{Level.lstAnswer[cell]}", Marks(cell));
        // A digit that comes and goes changes nothing about it, nor does a step back or another visit.
        HeadlessHost.Click(Frame.btnNote);
        HeadlessHost.Click(Pad(wrong[1]));
        HeadlessHost.Press(Key.Delete);
        HeadlessHost.Click(Pad(wrong[1]));
        HeadlessHost.Click(Frame.btnUndo);
        // Lets the game be stored, so that the decision also has to survive the start that
        // follows.
        HeadlessHost.Run(16);
        LeaveForGood();
        Enter(GameMode.ELITE, 1);
        Answer(Asked, "btnConfirm");

        AskForHint();
        Answer(Asked, "btnConfirm");
        // The hint writes the free digits without the one that was struck out after thought. The
        // other wrong digit is among them, as its removal was a mere slip.
        Assert.Equal(string.Concat(board.FreeNums(cell).Where(num => num != wrong[0])), Marks(cell));
        HeadlessHost.Click(Frame.btnReplay);
        HeadlessHost.Run(0.3f);
        Answer(Asked, "btnConfirm");
        ((SudokuWindow)GamePlayMonitor.PlayWindow!).OnMarkClick();
        HeadlessHost.Run(0.8f);
        Answer(Asked, "btnConfirm");
        // Beginning anew forgets that decision too, so the marks for the new board contain the
        // digit again.
        Assert.Contains($"{wrong[0]}", Marks(cell));
    }

    [Fact]
    public void Where_no_step_leads_on_a_digit_of_the_answer_is_offered()
    {
        using var game = WithCoins(150);
        // Entering a real stage selects it and supplies a full answer. The window is then opened
        // again with 81 empty cells and that answer, a board on which no step of logic leads to a
        // digit.
        Enter(GameMode.NORMAL, 8);
        var answer = Level.lstAnswer;
        WindowManager.Close(WindowId.SUDOKU);
        WindowManager.Open(WindowId.SUDOKU, null, new SudokuLevel(new('.', Sudoku.COUNT), answer));
        HeadlessHost.Run(0.5f);
        AskForHint();
        Answer(Asked, "btnConfirm");
        AskForHint();
        Answer(Asked, "btnCancel");
        // One hint was paid for the marks. The offer of a digit was declined and cost nothing.
        Assert.Equal(100, CharModel.inst.gold);

        AskForHint();
        Answer(Asked, "btnConfirm");
        // The hint chooses the cell that it fills, which is how the test learns where the digit
        // went. It has a single frame there that goes by itself.
        var given = Frame.frmPlay.lstNode.SelectedIndex;
        Assert.Equal((50, $"{answer[given]}"), (CharModel.inst.gold, Shown(given)));
        Assert.Single(Frame.frmPlay.Children, child => child is UIAniNumTips);
        HeadlessHost.Run(2);
        Assert.DoesNotContain(Frame.frmPlay.Children, child => child is UIAniNumTips);
    }

    [Fact]
    public void A_board_that_was_left_while_its_last_step_was_explained_is_solved()
    {
        var level = SudokuLevel.Read(Resources.Text(SudokuLevel.Path(2, 5))!)!;
        // Stores a record with each of the 81 cells filled as in the answer. No entry will follow
        // that could solve the board, so going on with it has to do so.
        using var game = TestGame.InLobby(store => store.Set(SudokuModel.GetPlayRecordKey(2, 5), Json.WriteRecord(new SudokuPlayRecord
        {
            nodes = [.. level.lstAnswer.Select((num, index) => new SudokuPlayRecordNode { index = index, num = num })],
        })));
        Enter(GameMode.NORMAL, 5);
        Answer(Asked, "btnConfirm");
        Assert.True(StageModel.inst.HasPassed(GameName.SUDOKU, GameMode.NORMAL, 5));
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(1, true)]
    [InlineData(2, false)]
    [InlineData(2, true)]
    public void A_newcomer_is_led_through_the_first_stages(int stage, bool leaves)
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, stage);
        Assert.False(Frame.comAdTips.Enabled);
        var steps = new List<int>();
        // One digit per round, until no gap is left. Either the first or the last lit gap is
        // filled, so that the parts of the lesson can't depend on one order.
        for (var left = Open.Count; left > 0; left--)
        {
            // No pause between the parts: a quick hand isn't held up by the moving light.
            steps.Add(Frame.frmPlay.ctrlTip.SelectedIndex);
            // From the end the first box comes last in its light.
            var gaps = Open.FindAll(index => IsLit(index) && Shown(index) == "");
            FillRight([leaves ? gaps[^1] : gaps[0]]);
            if (!leaves || left == 1)
                continue;

            // From then on the game is stored.
            HeadlessHost.Run(steps.Count == 1 ? 16 : 0);
            LeaveForGood();
            Enter(GameMode.EASY, stage);
            Answer(Asked, "btnConfirm");
        }
        // Distinct keeps the order of first appearance, so this checks both which parts were shown
        // and that they came one after the other.
        Assert.Equal(stage == 1 ? [1, 2, 3, 4] : [5, 6], steps.Distinct());
        Assert.False(Frame.frmPlay.frmGuide.Visible);
        Assert.True(StageModel.inst.HasPassed(GameName.SUDOKU, GameMode.EASY, stage));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_right_digit_beside_the_light_counts_and_ends_the_lesson()
    {
        using var game = WithCoins(0);
        Enter(GameMode.EASY, 1);
        var cell = Open.First(index => !IsLit(index));
        // A wrong digit outside the light doesn't end the lesson; the right one that writes over
        // it does.
        Fill(cell, Level.lstAnswer[cell] % 9 + 1);
        Assert.True(Frame.frmPlay.frmGuide.Visible);
        HeadlessHost.Click(Pad(Level.lstAnswer[cell]));
        // Part 0 means that no part is shown. With the lesson over, hint and undo are offered as
        // on any other board.
        Assert.Equal(($"{Level.lstAnswer[cell]}", false, 0, true, true), (Shown(cell), Frame.frmPlay.frmGuide.Visible,
            Frame.frmPlay.ctrlTip.SelectedIndex, Frame.comAdTips.Enabled, Frame.btnUndo.Enabled));

        // It stays ended when the game goes on another time.
        HeadlessHost.Run(16);
        LeaveForGood();
        Enter(GameMode.EASY, 1);
        Answer(Asked, "btnConfirm");
        Assert.Equal(($"{Level.lstAnswer[cell]}", false, true), (Shown(cell), Frame.frmPlay.frmGuide.Visible, Frame.comAdTips.Enabled));

        // Hints cost nothing there, with the light and without.
        AskForHint();
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        // There were no coins from the start, so the second digit proves that the hint was free.
        Assert.Equal((1, 2), (GamePlayMonitor.TipCount, Open.Count(index => Shown(index) != "")));
        FillRight(Open.Where(index => Shown(index) == "").Reverse().ToList());
        Assert.True(StageModel.inst.HasPassed(GameName.SUDOKU, GameMode.EASY, 1));
    }

    [Fact]
    public void The_second_lesson_keeps_lit_what_it_has_lit()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 2);
        // Made into a list before anything is entered. Asked later, IsLit would answer for the
        // part to which the light has moved on.
        var first = Open.Where(IsLit).ToList();
        FillRight(first.Where(index => SudokuTool.GetNodeBlock(index) is 2 or 3));
        // The remaining cells of the first part stay lit along with the new ones, so in the last
        // part there is no gap outside the light.
        Assert.Equal((6, true), (Frame.frmPlay.ctrlTip.SelectedIndex, Open.TrueForAll(IsLit)));
    }

    [Fact]
    public void The_guide_hides_during_a_pause_and_begins_anew_with_the_board()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 1);
        // The list is complete before the first entry, for the last of these digits moves the
        // light on. No cell is chosen in the new part.
        FillRight([.. Open.Where(IsLit)]);
        Assert.Equal((2, true, -1),
            (Frame.frmPlay.ctrlTip.SelectedIndex, Frame.frmPlay.frmGuide.Visible, Frame.frmPlay.lstNode.SelectedIndex));
        // A step back would empty a part from which the light has gone.
        HeadlessHost.Press(Key.Z, KeyModifiers.Control);
        Assert.Equal((false, ""), (Frame.btnUndo.Enabled, string.Concat(Open.Where(IsLit).Select(Shown))));
        // Cell 10 was filled in the part before, so the key has undone nothing.
        Assert.NotEqual("", Shown(10));
        HeadlessHost.Click(Frame.lblTimer);
        HeadlessHost.Run(0.3f);
        Assert.Equal((false, false), (Frame.frmPlay.gTipLabel.Visible, Frame.frmPlay.frmGuide.Visible));
        HeadlessHost.Click("SudokuStopWindow.btnContinue");
        HeadlessHost.Run(0.3f);
        Assert.Equal((true, true), (Frame.frmPlay.gTipLabel.Visible, Frame.frmPlay.frmGuide.Visible));

        HeadlessHost.Click(Frame.btnReplay);
        HeadlessHost.Run(0.3f);
        Answer(Asked, "btnConfirm");
        Assert.Equal((1, true, false), (Frame.frmPlay.ctrlTip.SelectedIndex, IsLit(0), IsLit(8)));
        // A hint that was won elsewhere isn't for lessons.
        Message.Send(MsgType.FREE_USE_TIP);
        HeadlessHost.Run(0.3f);
        // The message would give a hint on other boards. During the lesson nothing opens and the
        // button stays disabled.
        Assert.Equal((false, false), (WindowManager.Opened(WindowId.SUDOKU_TIP), Frame.comAdTips.Enabled));
    }

    [Fact]
    public void A_hint_that_was_a_gift_is_help_all_the_same()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.NORMAL, 3);
        Message.Send(MsgType.FREE_USE_TIP);
        HeadlessHost.Run(0.3f);
        // The gift raises the count of hints for this board, but uses up none of the player's free
        // ones. The hint asked for after it raises both.
        Assert.Equal((1, 0), (GamePlayMonitor.TipCount, CharModel.inst.FreeTipCnt));
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        AskForHint();
        Assert.Equal((2, 1), (GamePlayMonitor.TipCount, CharModel.inst.FreeTipCnt));
    }

    [Fact]
    public void A_step_that_needs_no_marks_is_told_in_words()
    {
        // The sentences need no lobby and no stage, so the game is started without either.
        using var game = new TestGame();
        var sudoku = new Sudoku(new('.', Sudoku.COUNT));
        // These 7s stand in R2C5, R3C7, R4C2 and R7C3. They rule out rows 2 and 3 and columns 2
        // and 3 of the top left box, which leaves R1C1.
        sudoku.FillNum(13, 7);
        sudoku.FillNum(24, 7);
        sudoku.FillNum(28, 7);
        sudoku.FillNum(56, 7);
        var solver = new Solver();
        solver.TryIntuitionSolve(sudoku);
        Assert.Equal(("The 7 of the top left box fits only in R1C1. Every other empty cell there already has the 7 in its row, "
            + "column or box.", "So R1C1 must be 7."), Told(solver));

        sudoku.Reset();
        // Cells 0 to 7 get the digits 1 to 8, so row 1 lacks the 9 in its last cell.
        for (var cell = 0; cell < 8; cell++)
            sudoku.FillNum(cell, cell + 1);
        solver.TryIntuitionSolve(sudoku);
        Assert.Equal(("In row 1, only R1C9 is still empty, and only 9 is missing.", "So R1C9 must be 9."), Told(solver));

        sudoku.Reset();
        foreach (var (cell, marks) in ((int, string)[])[(0, "38"), (1, "83"), (20, "35"), (7, "285"), (15, "5"), (16, "52")])
            foreach (var mark in marks)
                sudoku.FillCandidate(cell, mark - '0');
        var pair = new SubsetsSolution();
        // R1C1 and R1C2 hold 3 and 8, entered in different order, which must not matter. In row 1
        // the 8 of R1C8 goes and in the box the 3 of R3C3. The notes in row 2 lie outside both
        // areas and aren't named.
        Assert.True(pair.Solve(sudoku));
        Assert.Equal("Naked Pair", pair.solutionName);
        Assert.Equal("R1C1 and R1C2 have only the notes 3 and 8: two digits for two cells.", SudokuTipText.For(pair, false));
        Assert.Equal("So R1C1 and R1C2 need 3 and 8 for themselves. 3 and 8 are struck out in the rest of row 1 and the top left box: "
            + "R1C8 and R3C3.", SudokuTipText.For(pair, true));

        static (string, string) Told(Solver solver) =>
            (SudokuTipText.For(solver.lstSolution[0], false), SudokuTipText.For(solver.lstSolution[0], true));
    }

    [Fact]
    public void A_naked_single_visits_the_digits_around_it()
    {
        using var game = TestGame.InLobby();
        var sudoku = new Sudoku(new('.', Sudoku.COUNT));
        // Eight cells that R5C5 sees: three in row 5, three in column 5 and two in its box. They
        // get 1 to 8 in this order, which leaves 9 for the middle.
        int[] around = [36, 37, 38, 4, 13, 22, 30, 50];
        foreach (var (i, cell) in around.Index())
            sudoku.FillNum(cell, i + 1);
        var solver = new Solver();
        solver.TryIntuitionSolve(sudoku);
        Assert.Equal("The row, column and box of R5C5 hold all digits but 9.", SudokuTipText.For(solver.lstSolution[0], false));
        WindowManager.Open(WindowId.SUDOKU_TIP, null, solver.lstSolution[0]);
        HeadlessHost.Run(0.5f);

        var panel = (UISudokuTipWindow)WindowManager.Get(WindowId.SUDOKU_TIP)!.ContentPane!;
        Assert.Equal([40], Marked("blue"));
        // The blue marker stays on the target while the red one visits a reason every two seconds.
        // The first cell is appended to check that the round begins again after the last.
        foreach (var cell in around.Append(around[0]))
        {
            Assert.Equal([cell], Marked("red"));
            HeadlessHost.Run(2);
        }
        // The reasons go on beside the result, and begin anew with the step.
        HeadlessHost.Click(panel.btnExecute);
        HeadlessHost.Run(2);
        // After the loop the marker stands on the second reason, and two seconds later on the
        // third: turning to the result hasn't sent it back to the start.
        Assert.Equal([around[2]], Marked("red"));
        HeadlessHost.Click(panel.btnPreStep);
        Assert.Equal([around[0]], Marked("red"));
        HeadlessHost.Run(2.1f);
        Assert.Equal([around[1]], Marked("red"));
        Assert.Equal([40], Marked("blue"));
        Assert.Empty(game.Complaints);

        // Finds the cells under the markers of one look by comparing the middles on the screen.
        // Less than one unit apart counts as the same place.
        IEnumerable<int> Marked(string look) =>
            from marker in panel.Children.OfType<UIAniNumTips>()
            where marker.ctrlColor.SelectedPage == look
            from cell in Enumerable.Range(0, Sudoku.COUNT)
            where SKPoint.Distance(Middle(marker), Middle(panel.lstNode.GetChildAt(cell))) < 1
            select cell;

        static SKPoint Middle(Element element) => element.LocalToGlobal(new SKPoint(element.Width / 2, element.Height / 2));
    }

    [Fact]
    public void A_pattern_is_marked_by_what_its_cells_and_candidates_do()
    {
        using var game = TestGame.InLobby();
        var sudoku = new Sudoku(new('.', Sudoku.COUNT));
        // A pair in R1C1 and R1C2, in box 1 and row 1.
        foreach (var (cell, marks) in ((int, string)[])[(0, "38"), (1, "38"), (20, "35"), (7, "285")])
            foreach (var mark in marks)
                sudoku.FillCandidate(cell, mark - '0');
        Solver.TrySolve(sudoku, SolutionType.SUBSETS, out var pair, false);
        // Each place gives the look of the cell and then that of the mark; 0 as the mark asks for
        // the cell alone. The pair has both its areas checked in box 1, while R1C8 just lies in
        // row 1, and the last cell has no part in the step.
        Assert.Equal("check elicit, check exclude, layout exclude, none", Look(pair!, false, (0, 3), (20, 3), (7, 8), (80, 0)));
        // What goes can still be read beside the result.
        Assert.Equal("check elicit, check struck, layout struck, none", Look(pair!, true, (0, 3), (20, 3), (7, 8), (80, 0)));

        // A wing: its link lies in row 1, and the digit that one of its ends takes is the key.
        sudoku.Reset();
        foreach (var (cell, marks) in ((int, string)[])[(1, "4"), (6, "4"), (64, "49"), (33, "49"), (69, "9")])
            foreach (var mark in marks)
                sudoku.FillCandidate(cell, mark - '0');
        // In row 1 the 4 fits in R1C2 or R1C7. So R8C2 or R4C7, one in each of those columns,
        // can't be 4 and must be 9. R8C7 sees both of them, and its 9 goes.
        Solver.TrySolve(sudoku, SolutionType.W_WING, out var wing, false);
        Assert.Equal("layout elicit, none elicit, none key, none exclude", Look(wing!, false, (1, 4), (64, 4), (64, 9), (69, 9)));

        // A cell that is filled by its note has a frame without teeth, which would lie over it.
        sudoku.Reset();
        sudoku.FillCandidate(40, 8);
        Solver.TrySolve(sudoku, SolutionType.NAKED_SINGLE, out var single, false);
        WindowManager.Open(WindowId.SUDOKU_TIP, null, single);
        var frames = WindowManager.Get(WindowId.SUDOKU_TIP)!.ContentPane!.Children.OfType<UIAniNumTips>();
        Assert.Equal("plain", Assert.Single(frames).ctrlColor.SelectedPage);

        static string Look(ISolution step, bool executed, params (int Cell, int Mark)[] places)
        {
            WindowManager.Open(WindowId.SUDOKU_TIP, null, step);
            HeadlessHost.Run(0.5f);
            if (executed)
                HeadlessHost.Click("SudokuTipWindow.btnExecute");
            var list = ((UISudokuTipWindow)WindowManager.Get(WindowId.SUDOKU_TIP)!.ContentPane!).lstNode;
            var looks = from place in places
                        let node = (UISudokuNode)list.GetChildAt(place.Cell)
                        select node.ctrlRelate.SelectedPage + (place.Mark > 0 ? " " + node.Mark(place.Mark).ctrlTip.SelectedPage : "");
            // The query runs here and reads the live cells, so it has to come before the window is
            // closed.
            var text = string.Join(", ", looks);
            WindowManager.Close(WindowId.SUDOKU_TIP);
            return text;
        }
    }

    [Fact]
    public void A_hidden_single_shows_what_rules_the_others_out()
    {
        using var game = TestGame.InLobby();
        var sudoku = new Sudoku(new('.', Sudoku.COUNT));
        // The same four 7s as in the test of the sentences: they leave R1C1 as the one place in
        // its box.
        foreach (var cell in (int[])[13, 24, 28, 56])
            sudoku.FillNum(cell, 7);
        // It lies beside a 7, and the lines from there pass under it.
        sudoku.FillNum(12, 3);
        var solver = new Solver();
        solver.TryIntuitionSolve(sudoku);
        WindowManager.Open(WindowId.SUDOKU_TIP, null, solver.lstSolution[0]);
        HeadlessHost.Run(0.5f);
        var panel = (UISudokuTipWindow)WindowManager.Get(WindowId.SUDOKU_TIP)!.ContentPane!;
        // Maps each cell that is ruled out to the cells that rule it out. One line is drawn for
        // each such pair.
        var reasons = solver.lstSolution[0].chain.dicExcludeIndex;

        // The sentences name cells by these, so they are as large as other labels.
        var names = panel.Children.OfType<TextField>().Where(text => text.Text is ['R' or 'C', >= '1' and <= '9']).ToList();
        Assert.Equal((Sudoku.PLACE * 2, TextStyle.Named["label"].Size), (names.Count, names.Min(name => name.FontSize)));

        // From R2C5 to R2C1: the line lies level, and ends in the middle of the cell.
        var lines = panel.Children.OfType<UISudokuLine>().ToList();
        Assert.Equal(reasons.Values.Sum(cells => cells.Count), lines.Count);
        // The lines follow the order of this dictionary, so the cells before R2C1 are skipped by
        // adding up how many lines they have.
        var line = lines[reasons.Keys.TakeWhile(cell => cell != 9).Sum(cell => reasons[cell].Count)];
        // The line is turned as a whole, so its end is the middle of its lower edge before
        // turning. Converted to the screen, it must fall within one unit of the middle of R2C1.
        var end = line.LocalToGlobal(new SKPoint(line.Width / 2, line.Height));
        var middle = ((Element)panel.lstNode.GetChildAt(9)).LocalToGlobal(new SKPoint(32, 32));
        Assert.InRange(SKPoint.Distance(end, middle), 0, 1);
        Assert.Equal("exclude", ((UISudokuNode)panel.lstNode.GetChildAt(9)).ctrlTips.SelectedPage);
        Assert.Equal("elicit", ((UISudokuNode)panel.lstNode.GetChildAt(13)).ctrlTips.SelectedPage);

        var digits = sudoku.Nodes.Where(node => node.num > 0)
            .Select(node => (Element)panel.lstNode.GetChildAt(node.index)).Select(cell => cell.LocalToGlobal(cell.Area));
        // Compares the outlines on the screen of each line and each filled cell, so that no line
        // covers a digit, also not the 3 that lies on the way.
        Assert.All(lines, each => Assert.DoesNotContain(digits, digit => digit.IntersectsWith(each.LocalToGlobal(each.Area))));

        HeadlessHost.Click(panel.btnExecute);
        HeadlessHost.Click(panel.btnPreStep);
        HeadlessHost.Click(panel.btnExecute);
        // Turning the pages to and fro must not draw the lines a second time.
        Assert.Equal(lines.Count, panel.Children.OfType<UISudokuLine>().Count());
        Assert.Equal("7", ((UISudokuNode)panel.lstNode.GetChildAt(0)).txtNum.Text);
    }
}
