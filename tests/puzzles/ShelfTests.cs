/*
 * Tries the shared puzzle machinery (entry, window, tools, hints, the question before a reset,
 * level search, board forms) on a board that is only a press counter. Enter registers the puzzle,
 * joins a stage and hands back its window, so a test must have a game in the lobby first. The
 * tests then click, press keys and let headless time run, and read the count, the title of the
 * reset button and the game's models. The last two tests open no window and call LevelSearch and
 * Cells directly.
 */
using Parlour.UI.Puzzle;

namespace Parlour.Tests.Puzzles;

/// <summary>
/// What every new puzzle stands on, tried with the smallest one that there can be:
/// press the board as often as the level says.
/// </summary>
public sealed class ShelfTests
{
    sealed record Level(int Presses);

    sealed class Entry : PuzzleEntry<Level>
    {
        /// <summary>
        /// Stages 0 to 4 exist and need one press more than their number: stage 1 takes two, stage
        /// 4 takes five. From stage 5 on there is no level.
        /// </summary>
        protected override Level? Load(GameName game, GameMode mode, int stage) => stage < 5 ? new(stage + 1) : null;
        protected override WindowId WindowOf(Level level) => WindowId.AD_BREAK;
    }

    sealed class PressWindow(Level level) : PuzzleWindow
    {
        /// <summary>
        /// Pressed is the whole state of the board. Redone only counts calls, as this board has
        /// nothing to bring back.
        /// </summary>
        public int Pressed, Redone;
        public UIBoard Board = null!;
        public UIBottomAreaFrame Tools = null!;

        /// <summary>
        /// Fixed, so that the time in a stage's record can be compared with an exact number.
        /// </summary>
        protected override int PlayedSeconds => 12;
        protected override bool HasWork => Pressed > 0;

        protected override void OnInit()
        {
            base.OnInit();
            (Board, Tools) = (UIBoard.CreateInstance(), UIBottomAreaFrame.CreateInstance());
            // Press has an optional parameter, so it needs the lambda to serve as a handler
            // without arguments.
            ContentPane!.AddChild(Board).Click.Add(() => Press());
            ContentPane.AddChild(Tools).MoveTo(0, 1022);
            UseTools(Tools);
            GamePlayMonitor.GameStart();
        }

        /// <summary>
        /// The first function works out how many presses are missing, and the second gets that
        /// number later. It presses only if TipFound agrees, and then all at once: on an untouched
        /// stage 2 that is Press(3), which solves it.
        /// </summary>
        protected override void FindTip() => Background.Run(this, _ => level.Presses - Pressed, left =>
        {
            if (TipFound([Pressed]))
                Press(left);
        });

        /// <summary>
        /// Has no lower bound of its own. The keys test expects an undo at zero to leave the count
        /// at zero, which rests on HasWork being false there.
        /// </summary>
        protected override void Undo() => Pressed--;
        protected override void Redo() => Redone++;

        protected override void Reset()
        {
            // A search still under way counted what was missing before the reset. Its answer must
            // not be pressed onto the emptied board, nor paid for.
            CancelTip();
            GamePlayMonitor.ResetOnce();
            Pressed = 0;
        }

        void Press(int times = 1)
        {
            Pressed += times;
            // Completes only when the count lands exactly on the level's number. One press and a
            // hint of four make the five of stage 4.
            if (Pressed == level.Presses)
                Complete();
        }
    }

    /// <summary>
    /// Adds the entry on each call but the window only while its id is free, so a test can enter
    /// more than once. The window is read right after joining, with no time run in between.
    /// </summary>
    static PressWindow Enter(int stage)
    {
        GameManager.inst.Add(() => new Entry(), GameName.SUDOKU);
        if (!WindowManager.IsRegistered(WindowId.AD_BREAK))
            WindowManager.Add(WindowId.AD_BREAK, "Puzzle", typeof(PressWindow), () => new Component());
        LobbyUtils.JoinGame(stage, GameMode.EASY, GameName.SUDOKU);
        return (PressWindow)GamePlayMonitor.PlayWindow!;
    }

    [Fact]
    public void A_stage_is_entered_with_its_level_and_its_record_keeps_the_seconds()
    {
        using var game = TestGame.InLobby();
        var messages = new List<MsgType>();
        // MODE_CLEAR is heard too, so that the comparison below fails if one solved stage of five
        // already sends it.
        foreach (var message in new[] { MsgType.STAGE_PASS, MsgType.MODE_CLEAR })
            Message.AddListener(message, _ => messages.Add(message));
        var window = Enter(1);
        HeadlessHost.Click(window.Board);
        Assert.False(StageModel.inst.HasPassed(GameName.SUDOKU, GameMode.EASY, 1));
        HeadlessHost.Click(window.Board);
        Assert.Equal(12, StageModel.inst.GetRecord(GameName.SUDOKU, 1, 1)!.t);
        Assert.Equal([MsgType.STAGE_PASS], messages);

        // Stage 5 is the first for which Load returns null.
        Assert.False(GameManager.inst.CanEnter(GameName.SUDOKU, GameMode.EASY, 5));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_solved_board_rests_but_the_lit_way_on_works()
    {
        using var game = TestGame.InLobby();
        var window = Enter(1);
        var bar = window.ContentPane!.AddChild(UI.Common.UITopAreaFrame.CreateInstance());
        var next = bar.btnNextLevel;
        // Taken before the board is solved, to show afterwards that the button has not moved.
        var place = next.LocalToGlobal(next.Area);
        HeadlessHost.Click(window.Board);
        HeadlessHost.Click(window.Board);

        HeadlessHost.Click(bar.btnMenu);
        // Gives a menu time to open, in case the click got through after all.
        HeadlessHost.Run(0.1f);
        Assert.False(WindowManager.Opened(WindowId.MENU));
        Assert.Equal((true, place), (next.Enabled, next.LocalToGlobal(next.Area)));
        HeadlessHost.Click(next);
        Assert.Equal(2, GameSltInfo.num);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_hint_that_takes_its_time_is_paid_when_it_shows_and_never_for_nothing()
    {
        using var game = TestGame.InLobby(store =>
        {
            // With these two values a hint that shows costs 50 and leaves 70, while one that is
            // let go leaves all 120.
            store.Set("gold", 120);
            store.Set("freeTipsUsedCnt", 9);
        });
        var window = Enter(2);
        HeadlessHost.Run(0.5f);

        // A reset lets go of the hint, and the button is there for the next one.
        window.Tools.comAdTips.FireClick();
        Assert.False(window.Tools.comAdTips.Enabled);
        window.Tools.btnReset.FireClick();
        // Long enough for a late answer to arrive and show up in the gold or the count.
        HeadlessHost.Run(0.2f);
        Assert.Equal((120, 0, true), (CharModel.inst.gold, window.Pressed, window.Tools.comAdTips.Enabled));

        // So does whoever leaves.
        window.Tools.comAdTips.FireClick();
        WindowManager.CloseAllWindow();
        HeadlessHost.Run(0.2f);
        Assert.Equal(120, CharModel.inst.gold);

        window = Enter(2);
        HeadlessHost.Run(0.5f);
        window.Tools.comAdTips.FireClick();
        HeadlessHost.Run(0.2f);
        Assert.Equal((70, 1), (CharModel.inst.gold, GamePlayMonitor.TipCount));
        // The hint made all three missing presses, so it passed the stage as well.
        Assert.True(StageModel.inst.HasPassed(GameName.SUDOKU, GameMode.EASY, 2));
    }

    [Fact]
    public void Keys_do_what_the_buttons_do_while_the_board_is_on_top()
    {
        using var game = TestGame.InLobby();
        var window = Enter(4);
        HeadlessHost.Click(window.Board);
        HeadlessHost.Press(Key.Z);
        Assert.Equal(1, window.Pressed);
        HeadlessHost.Press(Key.Z, KeyModifiers.Control);
        HeadlessHost.Press(Key.Y, KeyModifiers.Control);
        Assert.Equal((0, 1), (window.Pressed, window.Redone));

        // There is nothing left to take back.
        HeadlessHost.Press(Key.Z, KeyModifiers.Control);
        WindowManager.Open(WindowId.MENU);
        HeadlessHost.Press(Key.Y, KeyModifiers.Control);
        // Covers two steps: the undo with nothing to undo, and the redo pressed while the menu lay
        // on top. Neither may change its count.
        Assert.Equal((0, 1), (window.Pressed, window.Redone));
    }

    /// <summary>What a player does between two presses on the board, and whether they are more than a minute of work.</summary>
    public static TheoryData<string, bool, Action<PuzzleWindow>> Players => new()
    {
        { "thinks", true, _ => HeadlessHost.Run(61) },
        { "is quick", false, _ => HeadlessHost.Run(55) },
        { "begins anew", false, window =>
            {
                // The three waits make two minutes, but the reset after the first 40 seconds
                // starts the work over. Only the last 40 lie between presses on the new board.
                HeadlessHost.Run(40);
                HeadlessHost.Click(((PressWindow)window).Tools.btnReset);
                HeadlessHost.Run(40);
                HeadlessHost.Click(((PressWindow)window).Board);
                HeadlessHost.Run(40);
            }
        },
        { "leaves", false, _ =>
            {
                LobbyUtils.BackToStage();
                HeadlessHost.Run(61);
                // The returned window is dropped. The test goes on with the one it already had and
                // expects the reset to empty that one.
                Enter(4);
            }
        },
        { "looks at another program", false, _ =>
            {
                App.Current.Pause(true);
                HeadlessHost.Run(61);
                App.Current.Pause(false);
            }
        },
    };

    [Theory]
    [MemberData(nameof(Players))]
    public void Reset_asks_first_after_more_than_a_minute_of_work(string player, bool isAsked, Action<PuzzleWindow> pause)
    {
        using var game = TestGame.InLobby();
        var window = Enter(4);
        // Before the first press, and after the last, nothing is done that could be lost.
        HeadlessHost.Run(61);
        HeadlessHost.Click(window.Board);
        pause(window);
        // Work is measured up to this press. The 61 seconds after it must not count, or the 55 of
        // the quick player would pass a minute too.
        HeadlessHost.Click(window.Board);
        HeadlessHost.Run(61);
        HeadlessHost.Click(window.Tools.btnReset);
        // When asked, both presses are still there; otherwise the click has already emptied the
        // board. The player's name is the message if it fails.
        Assert.True((isAsked ? "Sure?" : "Reset", isAsked ? 2 : 0) == (window.Tools.btnReset.Title, window.Pressed), player);
    }

    [Fact]
    public void The_click_that_brings_the_window_back_empties_no_board()
    {
        using var game = TestGame.InLobby();
        var window = Enter(4);
        HeadlessHost.Click(window.Board);
        App.Current.Pause(true);
        App.Current.Pause(false);
        // This click comes right at the return and must do nothing. The same click half a second
        // later resets at once, since there is less than a minute of work.
        HeadlessHost.Click(window.Tools.btnReset);
        Assert.Equal(1, window.Pressed);
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(window.Tools.btnReset);
        Assert.Equal(0, window.Pressed);
    }

    /// <summary>
    /// The flag says whether the try counts as work. Each comes 61 seconds after the only press on
    /// the board, so one that counts stretches the work past a minute and makes the reset ask.
    /// </summary>
    public static TheoryData<bool, Action<PuzzleWindow>> Tries => new()
    {
        { true, _ => HeadlessHost.Press(Key.Left) },
        { true, window => HeadlessHost.Hold(window.LocalToGlobal(new SKPoint(300, 400))) },
        { true, window => HeadlessHost.Hold(((PressWindow)window).Tools.btnUndo.LocalToGlobal(new SKPoint(20, 20))) },
        { false, window => HeadlessHost.Hold(((PressWindow)window).Tools.btnReset.LocalToGlobal(new SKPoint(20, 20))) },
        { false, window => HeadlessHost.Hold(window.ContentPane!.AddChild(UI.Common.UITopAreaFrame.CreateInstance()).btnMenu
            .LocalToGlobal(new SKPoint(20, 20))) },
    };

    [Theory]
    [MemberData(nameof(Tries))]
    public void A_press_in_vain_is_work_unless_it_misses_the_board(bool isWork, Action<PuzzleWindow> press)
    {
        using var game = TestGame.InLobby();
        var window = Enter(4);
        HeadlessHost.Click(window.Board);
        HeadlessHost.Run(61);
        press(window);
        HeadlessHost.Run(1);
        window.Tools.btnReset.FireClick();
        Assert.Equal(isWork ? "Sure?" : "Reset", window.Tools.btnReset.Title);
    }

    [Fact]
    public void Two_quick_presses_are_two_resets_but_no_answer_to_a_question()
    {
        using var game = TestGame.InLobby();
        var window = Enter(4);
        PressTwice();
        Assert.Equal(2, StagePlay.Now.Resets);

        WorkForLong(window);
        PressTwice();
        // The first press brought up the question and the second came too soon to answer it, so
        // there are still two resets and two presses.
        Assert.Equal(("Sure?", 2, 2), (window.Tools.btnReset.Title, StagePlay.Now.Resets, window.Pressed));
        HeadlessHost.Run(3);
        Assert.Equal("Reset", window.Tools.btnReset.Title);
        HeadlessHost.Click(window.Tools.btnReset);
        HeadlessHost.Run(0.5f);
        PressTwice();
        // Half a second after the question, the first press of the pair answers it and the second
        // is a plain reset of an empty board: 2 + 2 = 4.
        Assert.Equal(("Reset", 4, 0), (window.Tools.btnReset.Title, StagePlay.Now.Resets, window.Pressed));

        void PressTwice()
        {
            HeadlessHost.Click(window.Tools.btnReset);
            HeadlessHost.Click(window.Tools.btnReset);
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Reset_asks_no_longer_in_a_stage_that_is_left_or_solved(bool isLeft)
    {
        using var game = TestGame.InLobby();
        var window = Enter(4);
        WorkForLong(window);
        HeadlessHost.Click(window.Tools.btnReset);
        Assert.Equal("Sure?", window.Tools.btnReset.Title);
        // Both ways start with the question open and two presses made. Solving stage 4 takes three
        // more.
        if (isLeft)
        {
            LobbyUtils.BackToStage();
            Enter(4);
        }
        else
            while (window.Pressed < 5)
                HeadlessHost.Click(window.Board);
        Assert.Equal("Reset", window.Tools.btnReset.Title);
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// Adds two presses 61 seconds apart, enough for a reset to ask. The stage must need more than
    /// that, or it would be solved here.
    /// </summary>
    static void WorkForLong(PressWindow window)
    {
        HeadlessHost.Click(window.Board);
        HeadlessHost.Run(61);
        HeadlessHost.Click(window.Board);
    }

    [Fact]
    public void A_search_finds_the_same_levels_however_many_cores_there_are_and_spreads_them()
    {
        var levels = LevelSearch.Try(7, random => random.Next(3) == 0 ? $"{random.Next(100)}" : null).Take(200).ToList();
        // The expected list is built one seed after another from 7 up, each with its own Random,
        // leaving out the tries that gave null. The draws must come in the same order as above:
        // first the one of three, then the number.
        Assert.Equal(levels, Enumerable.Range(7, 2000).Select(seed => new Random(seed)).Where(random => random.Next(3) == 0)
            .Select(random => $"{random.Next(100)}").Take(200));
        var compared = 0;
        // The comparison with zero always holds, so it only counts the calls and leaves the answer
        // to a == b. Among 200 numbers below 100 there must be equal ones, which Spread may not
        // choose twice.
        var chosen = LevelSearch.Spread(levels, 5, double.Parse, (a, b) => compared++ >= 0 && a == b, wanted: (10, 50));
        Assert.Equal(5, chosen.Distinct().Count());
        Assert.All(chosen.Select(double.Parse).Zip([10, 20, 30, 40, 50]),
            pair => Assert.InRange(pair.First, pair.Second - 3, pair.Second + 3));
        // Telling boards apart is what takes long: only the nearest are looked at.
        Assert.InRange(compared, 1, 30);
    }

    [Fact]
    public void A_board_is_the_same_puzzle_however_it_is_turned()
    {
        var (square, flat) = (new Cells(3, 3), new Cells(3, 2));
        Assert.Equal(8, Enumerable.Range(0, 9).Select(c => square.Form(cell => cell == c))
            .Count(form => form != square.Form(cell => cell == 4)));
        // A single marked cell is a corner, the middle of an edge or the centre, so nine boards
        // make three forms.
        Assert.Equal(3, Enumerable.Range(0, 9).Select(c => square.Form(cell => cell == c)).Distinct().Count());
        // Neither the labels nor their type matter, only which cells belong together. Cells 0 and
        // 1 against the rest become cells 5 and 4 against the rest when the board is turned half
        // round.
        Assert.Equal(flat.Division(cell => cell < 2 ? "red" : "blue"), flat.Division(cell => cell > 3 ? 7 : 0));
        // A point left of the board gives -1. At a cell size of 10, (15, 15) is column 1 of row 1,
        // which is 1 * 3 + 1 = 4.
        Assert.Equal((-1, 4, 5), (flat.At(new SKPoint(-1, 0), 10), flat.At(new SKPoint(15, 15), 10), flat.Turned(0, 3)));
    }
}
