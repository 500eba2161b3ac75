/*
 * Drives the question and notice dialogs as a player would, with clicks, drags and keys sent
 * through HeadlessHost or App.Input. A test starts a TestGame, opens a dialog and hands it
 * callbacks that write into a local list, string or counter. After the input it compares what was
 * written and asks WindowManager which windows still stand. Game time moves on as HeadlessHost
 * runs, so the waits between the steps are part of what is tested.
 */
using Parlour.Tests.Puzzles;
using Parlour.UI.Common;

namespace Parlour.Tests;

public class DialogTests
{
    [Theory]
    [InlineData("btnConfirm", "yes")]
    [InlineData("btnCancel", "no")]
    [InlineData("frame.btnClose", "no")]
    public void A_question_gives_its_answer_and_closes_after_it(string button, string answer)
    {
        using var game = new TestGame();
        var told = new List<string>();
        // The answer is noted together with the state of the window at that moment. The expected
        // ", open" thus pins the order: the callback runs first, and the question is closed after
        // it.
        void Tell(string what) => told.Add(what + (WindowManager.Opened(WindowId.ASK) ? ", open" : ", closed"));
        Game.ShowAskWindow("Again?", () => Tell("yes"), () => Tell("no"));
        // Only one question is asked at a time.
        Game.ShowAskWindow("Really?", () => Tell("second"), () => Tell("second"));

        HeadlessHost.Click("AskWindow.AskWindow." + button);

        Assert.Equal([answer + ", open"], told);
        Assert.False(WindowManager.Opened(WindowId.ASK));
    }

    [Fact]
    public void A_notice_and_won_coins_need_no_more_than_what_they_say()
    {
        using var game = new TestGame();
        WindowManager.Open(WindowId.CONFIRM, null, "Done.", null);
        WindowManager.Open(WindowId.COIN_ACHIEVE, null, 10, ObtainType.OT_ROULETTE);
        Assert.True(WindowManager.Opened(WindowId.CONFIRM) && WindowManager.Opened(WindowId.COIN_ACHIEVE));
    }

    [Theory]
    [InlineData(true, 0, "")]
    [InlineData(true, 40, "")]
    [InlineData(false, 0, "yes")]
    public void Only_a_click_that_is_meant_pays(bool costs, float slip, string expected)
    {
        using var game = new TestGame();
        var told = "";
        Game.ShowAskWindow("Buy?", () => told = "yes", null, costs);
        // The question has stood for a second before the pause, so its being new can't be what
        // holds the click back. After the return, the first press on Yes counts where nothing is
        // to be paid, and is swallowed where costs is true, whether it stays put or slips by 40.
        HeadlessHost.Run(1);
        App.Current.Pause(true);
        App.Current.Pause(false);
        var at = WindowManager.Get(WindowId.ASK)!.ContentPane!.GetChild("btnConfirm")!.LocalToGlobal(new SKPoint(30, 40));
        HeadlessHost.Drag(at, at + new SKPoint(slip, 0));
        Assert.Equal(expected, told);
    }

    /// <summary>Held down, the key would answer the next question too, unread.</summary>
    [Fact]
    public void Enter_presses_the_lead_button_once_as_long_as_no_other_has_the_focus()
    {
        using var game = new TestGame();
        var told = new List<string>();
        foreach (var question in new[] { "first", "second" })
        {
            Game.ShowAskWindow(question, () => told.Add($"{question}: yes"), () => told.Add($"{question}: no"));
            // The second Enter arrives as the repeat of a held key and must leave its question
            // open and unanswered; the Tab steps below go on with that question.
            App.Input.PostKey(Key.Enter, repeat: question == "second");
            HeadlessHost.Run(0.1f);
        }
        Assert.Equal(["first: yes"], told);
        // Tab begins at the lead button.
        HeadlessHost.Press(Key.Tab);
        HeadlessHost.Press(Key.Tab);
        HeadlessHost.Press(Key.Enter);
        Assert.Equal(["first: yes", "second: no"], told);
    }

    [Theory]
    [InlineData("mode")]
    [InlineData("game")]
    [InlineData("begin anew")]
    [InlineData("hint")]
    public void Enter_pressed_by_habit_costs_neither_coins_nor_work(string question)
    {
        using var game = TestGame.InLobby(store =>
        {
            // With 9 hints used no free one is left, so the hint case has to ask for coins. The
            // 500 coins are there to be lost, should Enter pay.
            store.Set(PrefsDef.GOLD, 500);
            store.Set("freeTipsUsedCnt", 9);
        });
        LobbyUtils.JoinGame(7, GameMode.NORMAL, GameName.SUDOKU);
        HeadlessHost.Run(0.5f);
        var (board, cell) = ((UI.Sudoku.UISudokuWindow)GamePlayMonitor.PlayWindow!.ContentPane!, SudokuPlayTests.Open[0]);
        HeadlessHost.Click(board.frmPlay.lstNode.GetChildAt(cell));
        HeadlessHost.Press(Key.Digit9);
        Assert.Equal("9", SudokuPlayTests.Shown(cell));

        switch (question)
        {
            case "mode": WindowManager.Open(WindowId.LB_GAME_MODE_UNLOCK, null, GameName.FLOW, GameMode.HARD, null, null); break;
            case "game":
                WindowManager.Open(WindowId.GAME_UNLOCK, null, GameName.ESCAPE, null, null);
                HeadlessHost.Run(0.5f);
                // Here the question comes second: Enter in the unlock window leads on to it.
                HeadlessHost.Press(Key.Enter);
                break;
            case "begin anew": HeadlessHost.Click(board.btnReplay); break;
            case "hint": HeadlessHost.Click(board.comAdTips); break;
        }
        HeadlessHost.Run(1);
        Assert.True(WindowManager.Opened(WindowId.ASK));
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(3);
        // Enter has closed the question, yet coins and cell are as before, so it took the answer
        // that costs nothing.
        Assert.Equal((false, 500, "9"), (WindowManager.Opened(WindowId.ASK), CharModel.inst.gold, SudokuPlayTests.Shown(cell)));
    }

    /// <summary>An arrow key leads to "Yes", but whoever presses on in a hurry hasn't read it. Tab comes with a thought.</summary>
    [Theory]
    [InlineData(true, "")]
    [InlineData(true, "", Key.Enter)]
    [InlineData(true, "", Key.Left, Key.Enter)]
    [InlineData(true, "", Key.Left, Key.Right, Key.Left, Key.Enter)]
    [InlineData(true, "yes", Key.Tab, Key.Enter)]
    [InlineData(false, "no", Key.Enter)]
    public void Who_comes_by_keys_sees_that_Enter_pays_nothing(bool byKeys, string answer, params Key[] hurried)
    {
        using var game = new TestGame();
        var told = "";
        var opener = App.Root.AddChild(new Button { IsLead = true });
        opener.Resize(200, 60);
        opener.Click.Add(() => Game.ShowAskWindow("Pay?", () => told += "yes", () => told += "no", costs: true));
        if (byKeys)
            HeadlessHost.Press(Key.Enter);
        else
            HeadlessHost.Click(opener);
        // Opened by a key, the question puts the focus on No; opened by the mouse, it leaves the
        // focus nowhere.
        Assert.Equal(byKeys ? "btnCancel" : null, App.Stage.Focus?.Name);
        // The keys follow with no Run between them. An Enter at once, or after arrows, then gives
        // no answer at all, not even "no"; after Tab it gives "yes". In the mouse row the first
        // Enter already answers "no".
        foreach (var key in hurried)
            HeadlessHost.Press(key);
        Assert.Equal(answer, told);
    }

    /// <summary>A hand that presses on there, and slips a little, must not meet "Yes". Who comes by keys has no pointer there.</summary>
    [Theory]
    [InlineData(-10, true)]
    [InlineData(25, true)]
    [InlineData(40, false)]
    [InlineData(-10, false, false)]
    [InlineData(-10, false, true, true)]
    public void A_question_that_costs_something_opens_with_its_yes_clear_of_the_pointer(float above, bool isHigher, bool costs = true,
        bool byKeys = false)
    {
        using var game = new TestGame();
        var opener = App.Root.AddChild(new Button { IsLead = true });
        // The opener covers the whole design area, so the same button can be pressed in the corner
        // and right where Yes will appear.
        opener.Resize(Root.DesignWidth, Root.DesignHeight);
        opener.Click.Add(() => Game.ShowAskWindow("Pay?", null, null, costs));
        HeadlessHost.Click(new SKPoint(1, 1));
        var middle = Yes();
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);

        // y grows downwards: with above = 25 the point lies 25 over the upper edge of Yes, with
        // -10 it lies 10 inside the button.
        var at = new SKPoint(middle.MidX, middle.Top - above);
        App.Input.PostMove(at);
        if (byKeys)
            HeadlessHost.Press(Key.Enter);
        else
            HeadlessHost.Click(at);
        // A raised Yes stands two of its own heights higher: were it 80 tall, the difference would
        // be 160. At 25 over the edge it still gives way, at 40 it stays, as it does when nothing
        // is to be paid or a key opened it.
        Assert.Equal(isHigher ? 2 * middle.Height : 0, middle.Top - Yes().Top);

        static SKRect Yes()
        {
            var yes = ((UIAskWindow)WindowManager.Get(WindowId.ASK)!.ContentPane!).btnConfirm;
            return yes.LocalToGlobal(yes.Area);
        }
    }

    [Theory]
    [InlineData("btnConfirm")]
    [InlineData("frame.btnClose")]
    public void A_notice_calls_back_whichever_way_it_is_closed(string button)
    {
        using var game = new TestGame();
        var calls = 0;
        Game.ShowConfirmWindow("Two[br]lines", () =>
        {
            calls++;
            // What goes wrong behind it must not leave the notice standing for ever.
            throw new InvalidOperationException();
        });
        Assert.Equal("Two[br]lines", ((UIConfirmWindow)WindowManager.Get(WindowId.CONFIRM)!.ContentPane!).txtContent.Text);

        HeadlessHost.Click("ConfirmWindow.ConfirmWindow." + button);

        Assert.Equal(1, calls);
        Assert.False(WindowManager.Opened(WindowId.CONFIRM));
    }

    [Fact]
    public void Enter_presses_the_lead_button_of_one_dialog_at_a_time()
    {
        using var game = new TestGame();
        var told = new List<string>();
        Game.ShowAskWindow("Again?", () => Game.ShowConfirmWindow("Done.", () => told.Add("done")), () => told.Add("no"));
        HeadlessHost.Press(Key.Enter);
        // The notice is opened from within the question's callback. Had the one Enter reached
        // both, the notice would be closed by now and "done" told too early.
        Assert.Equal((false, true), (WindowManager.Opened(WindowId.ASK), WindowManager.Opened(WindowId.CONFIRM)));
        HeadlessHost.Press(Key.Enter);
        Assert.Equal(["done"], told);
        Assert.False(WindowManager.HasWindowOpened());
    }

    [Fact]
    public void Dialogs_without_actions_just_close()
    {
        using var game = new TestGame();
        Game.ShowAskWindow("Again?", null, null);
        HeadlessHost.Click("AskWindow.AskWindow.btnConfirm");
        Game.ShowConfirmWindow("Done.", null);
        HeadlessHost.Click("ConfirmWindow.ConfirmWindow.btnConfirm");
        Assert.False(WindowManager.HasWindowOpened());
        // Missing callbacks must not raise a complaint either, which the closed windows alone
        // wouldn't show.
        Assert.Empty(game.Complaints);
    }
}
