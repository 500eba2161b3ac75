/*
 * Drives the windows in which a player picks a mode and a stage, by mouse and by keys, and checks
 * what can be played, what is for sale and where the focus returns to. Most tests call Start,
 * which stores the progress and picks the game, and then Page, which opens the stage window and
 * returns its first page. The order matters, because Page names no game and relies on the one in
 * GameSltInfo. States turns the cells of a page into a string that can be compared at a glance.
 */
using Parlour.UI.Lobby;

namespace Parlour.Tests.Lobby;

public class GameStageWindowTests
{
    /// <summary>
    /// COLOR_FILL can be played at once, though its HARD mode is for sale. ESCAPE is for sale as a
    /// whole until the player reaches level 5.
    /// </summary>
    const GameName Open = GameName.COLOR_FILL, Locked = GameName.ESCAPE;

    /// <summary>Letters stand for passed, next and locked cells, and for a locked tenth one.</summary>
    [Theory]
    [InlineData(Open, GameMode.EASY, 0, "n........b.........b.........b.........b", false)]
    [InlineData(Open, GameMode.EASY, 12, "ppppppppppppn......b.........b.........b", false)]
    [InlineData(Open, GameMode.EASY, 40, "pppppppppppppppppppppppppppppppppppppppp", false)]
    // What has to be bought can be seen, but not played.
    [InlineData(Open, GameMode.HARD, 0, ".........b.........b.........b.........b", true)]
    // Who was led on into the mode can play it all: each stage opens the next.
    [InlineData(Open, GameMode.HARD, 3, "pppn.....b.........b.........b.........b", false)]
    [InlineData(Locked, GameMode.EASY, 2, "ppn..", true)]
    [InlineData(Locked, GameMode.EASY, 5, "ppppp", true)]
    [InlineData(Locked, GameMode.NORMAL, 2, ".........b.........b.........b.........b", true)]
    public void Cells_show_what_can_be_played(GameName game, GameMode mode, int passed, string cells, bool isSelling)
    {
        using var world = Start(game, mode, passed);
        var page = Page(mode);

        // With 12 passed, the string has twelve p, an n for stage 13, and a b at 20, 30 and 40.
        // Stage 10 is a tenth cell too, but shows p because it is passed.
        Assert.Equal(cells, States(page));
        // IsSpent has to agree with the state: on for both kinds of locked cell, off for passed
        // and next ones.
        Assert.All(Cells(page), cell => Assert.Equal(cell.ctrlState.SelectedPage is "LOCK" or "ADD_BRAIN", cell.IsSpent));
        Assert.All(Cells(page), cell => Assert.True(cell.Visible));
        Assert.Equal(isSelling, page.ctrlShowUnlock.SelectedIndex == 1);
        // A locked game names the player level in whatever mode is shown. An open one names the
        // stage that frees the mode, or nothing if there is nothing to buy. The no-break space
        // keeps "Normal" and "40" on one line.
        Assert.Equal(game == Locked ? "All of Easy and Normal is free at player level 5"
            : isSelling ? "It's free once Normal\u00A040 is solved" : "", page.lblFree.Text);
        // The label's lower edge must lie between the top of the screen and the top of the lobby's
        // state bar, or the bar would cover the text. Both are compared in global coordinates, as
        // they have different parents.
        if (isSelling)
            Assert.InRange(page.lblFree.LocalToGlobal(new SKPoint(0, page.lblFree.Height)).Y, 0,
                LobbyWorld.Pane<UIGameStageFrame>(WindowId.LB_GAME_STAGE).frmLobbyState.LocalToGlobal(default(SKPoint)).Y);
        Assert.Empty(world.Complaints);
    }

    [Theory]
    [InlineData(Open, GameMode.EASY, 3, 5, "It opens after stage 4")]
    [InlineData(Open, GameMode.EASY, 3, 10, "It opens after stage 9")]
    [InlineData(Locked, GameMode.EASY, 2, 4, "It opens after stage 3")]
    public void A_locked_stage_says_which_one_opens_it(GameName game, GameMode mode, int passed, int stage, string line)
    {
        using var world = Start(game, mode, passed);
        // Stages count from 1 and cells from 0. With 3 passed, stage 4 is the next to play, yet a
        // click on stage 10 names stage 9: the line gives the direct predecessor of the clicked
        // stage.
        HeadlessHost.Click(Cells(Page(mode))[stage - 1]);
        HeadlessHost.Run(0.3f);
        Assert.Equal(line, TestGame.Notice);
        Assert.True(WindowManager.Get(WindowId.LB_GAME_STAGE)!.isTopWindow);
        Assert.Empty(world.Complaints);
    }

    [Theory]
    [InlineData(Open, GameMode.HARD, WindowId.ASK)]
    [InlineData(Locked, GameMode.NORMAL, WindowId.GAME_UNLOCK)]
    public void A_stage_that_is_for_sale_leads_to_the_offer(GameName game, GameMode mode, WindowId offer)
    {
        using var world = Start(game, mode, 0);
        // The first cell would be playable in a mode that is open, so it shows best that the sale
        // comes first. In an open game it leads to a question, in a locked one to the window that
        // sells the game.
        HeadlessHost.Click(Cells(Page(mode))[0]);
        HeadlessHost.Run(0.3f);
        Assert.True(WindowManager.Get(offer)!.isTopWindow);
    }

    [Fact]
    public void A_stage_that_was_passed_out_of_turn_can_be_played_again()
    {
        using var world = Start(Open, GameMode.EASY, 1);
        // Stage 9 gets a record while 3 to 8 have none. It must count as passed by its own record,
        // without regard to the gap before it.
        StageModel.inst.UpdateRecord(Open, 1, 9, 30);
        var cell = Cells(Page(GameMode.EASY))[8];
        Assert.Equal(("PASS", false), (cell.ctrlState.SelectedPage, cell.IsSpent));

        FakePuzzle.Add();
        HeadlessHost.Click(cell);
        HeadlessHost.Run(0.2f);
        Assert.True(WindowManager.Opened(FakePuzzle.Window));
        Assert.Equal((Open, GameMode.EASY, 9), (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num));
    }

    [Fact]
    public void A_game_that_lacks_the_mode_of_the_one_before_shows_its_first()
    {
        using var world = Start(GameName.TANGRAM_CLASSIC, GameMode.EASY, 2);
        // Page asks for GameMode.DEF, which takes the mode from GameSltInfo. This game has no
        // EXPERT, so the page falls back on EASY and must also write that into GameSltInfo, where
        // later steps read it.
        GameSltInfo.mode = GameMode.EXPERT;
        Assert.Equal(30, Cells(Page(GameMode.DEF)).Count);
        Assert.Equal(GameMode.EASY, GameSltInfo.mode);
        Assert.Empty(world.Complaints);
    }

    /// <summary>The next stage stays in view until a key leads back. So it is with the modes and the games.</summary>
    [Theory]
    [InlineData(true, Key.Down, Key.Escape)]
    [InlineData(true, Key.Down, Key.Tab, Key.Tab, Key.Enter)]
    [InlineData(true, Key.Tab, Key.Escape)]
    [InlineData(false, Key.Tab, Key.Escape)]
    public void Whoever_comes_back_by_keys_goes_on_from_where_he_was(bool byKeys, Key key, params Key[] wayBack)
    {
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.LAST_REWARD_TIME, 124));
        LobbyModel.inst.SavePassStageNum(GameName.SUDOKU, GameMode.EASY, 45, true);
        // Levels in records count from 1 while GameMode.EASY is 0, hence the + 1. With 45 passed,
        // stage 46 is the next one.
        for (var stage = 1; stage <= 45; stage++)
            StageModel.inst.UpdateRecord(GameName.SUDOKU, (int)GameMode.EASY + 1, stage, 60);
        GameSltInfo.name = GameName.SUDOKU;
        var list = Page(GameMode.EASY).lstStage;
        HeadlessHost.Run(0.5f);
        // By mouse it makes no difference that he has been just beside the next one.
        var (before, played) = (list.ScrollPane!.PosY, byKeys ? 8 : 45);
        // By keys he enters stage 8 from the top of the list. On his return the list has to lie
        // where it first lay, with the next stage in view, and not at the top where he left it.
        list.ScrollPane.PosY = byKeys ? 0 : before;
        Enter(list.GetChildAt(played - 1));
        Assert.Equal(played, GameSltInfo.num);
        foreach (var back in wayBack)
            HeadlessHost.Press(back);
        HeadlessHost.Run(0.5f);
        // The position is compared before Reached presses a key, since moving the focus can scroll
        // the list.
        Assert.Equal(before, Shown.lstStage.ScrollPane!.PosY);
        // After keys the focus resumes at stage 8, which he had entered. After the mouse the first
        // key leads to 46, the next stage.
        Assert.Equal(byKeys ? "8" : "46", Reached<UIStageRender>().lblStage.Text);
        if (!byKeys)
            return;

        // Behind a whole mode the next one waits.
        LobbyModel.inst.SavePassStageNum(GameName.SUDOKU, GameMode.EASY, 999, true);
        LobbyModel.inst.SavePassStageNum(GameName.SUDOKU, GameMode.NORMAL, 20, true);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        // NORMAL is begun by now, but the focus goes to Easy, the mode whose stages he has just
        // left.
        Assert.Equal("Easy", Reached<UIGameModeRender>().txtMode.Text);
        // Another mode has its own stages.
        Enter(LobbyWorld.Pane<UIGameModeFrame>(WindowId.LB_GAME_MODE).lstGameMode.GetChildAt(1));
        Assert.NotEqual("8", Reached<UIStageRender>().lblStage.Text);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        // The two presses of Escape lead from the stages through the modes to the lobby, where the
        // focus has to find the game he came from.
        Assert.Equal("SUDOKU", Reached<Button>().Name);

        // Enters a button in the way the case asks for, then runs a second so that the window it
        // opens is ready for the next step.
        void Enter(Element button)
        {
            if (byKeys)
            {
                App.Stage.Focus = button;
                HeadlessHost.Press(Key.Enter);
            }
            else
                HeadlessHost.Click(button);
            HeadlessHost.Run(1);
        }

        // Presses the case's key once and returns what then has the focus. The inexact match
        // admits subclasses, which Reached<Button> depends on.
        T Reached<T>() where T : Button
        {
            HeadlessHost.Press(key);
            return Assert.IsType<T>(App.Stage.Focus, exactMatch: false);
        }
    }

    [Theory]
    [InlineData(7)]
    [InlineData(33)]
    [InlineData(59)]
    public void The_next_stage_is_in_view(int passed)
    {
        using var world = Start(GameName.SUDOKU, GameMode.EASY, passed);
        var page = Page(GameMode.EASY);
        // The index needs no + 1: with 7 passed, cell 7 is stage 8, the next one. Its place less
        // the scroll position must leave room for its full height inside the list.
        var cell = Cells(page)[passed];
        Assert.InRange(cell.Y - page.lstStage.ScrollPane!.PosY, 0, page.lstStage.Height - cell.Height);
    }

    [Fact]
    public void Buying_the_mode_brings_all_its_cells()
    {
        using var world = Start(Open, GameMode.HARD, 0);
        var page = Page(GameMode.HARD);
        HeadlessHost.Click(page.btnUnlock);
        LobbyWorld.Confirm();
        HeadlessHost.Run(1);

        Assert.Equal(40, Cells(page).Count);
        Assert.Equal(0, page.ctrlShowUnlock.SelectedIndex);
        Assert.Equal(900, CharModel.inst.gold);

        // The list of modes still has the opening to show.
        Message.Send(MsgType.BACK_MENU_CLICK);
        var row = (UIGameModeRender)LobbyWorld.Pane<UIGameModeFrame>(WindowId.LB_GAME_MODE).lstGameMode.GetChildAt((int)GameMode.HARD);
        Assert.Equal("Lock", row.ctrlLockState.SelectedPage);
        HeadlessHost.Run(0.5f);
        Assert.Equal("Unlock", row.ctrlLockState.SelectedPage);
    }

    /// <summary>Whether the player goes on at once or home first.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_has_come_through_a_mode_has_nothing_to_buy_in_the_next(bool goesOn)
    {
        using var game = TestGame.InLobby();
        FakePuzzle.Add();
        // Stage 40 is the last of NORMAL, so completing it finishes the mode and must free HARD,
        // which is otherwise for sale.
        LobbyUtils.JoinGame(40, GameMode.NORMAL, Open);
        GamePlayMonitor.CompleteGame();
        HeadlessHost.Run(1.2f);
        if (goesOn)
        {
            FinishWindow._instance!.FinishNext();
            Assert.Equal((GameMode.HARD, 1, true), (GameSltInfo.mode, GameSltInfo.num, GamePlayMonitor.PlayWindow != null));
            LobbyUtils.BackToStage();
        }
        else
        {
            // The way home takes two presses, with a second between them for the windows to
            // change, and ends at the list of modes.
            HeadlessHost.Press(Key.Escape);
            HeadlessHost.Run(1);
            HeadlessHost.Press(Key.Escape);
            var modes = LobbyWorld.Pane<UIGameModeFrame>(WindowId.LB_GAME_MODE).lstGameMode;
            HeadlessHost.Click(modes.GetChildAt((int)GameMode.HARD));
        }
        // GameMode.DEF keeps the mode that either way has left in GameSltInfo, so HARD must be
        // there already.
        var page = Page(GameMode.DEF);
        Assert.Equal((GameMode.HARD, "n........b.........b.........b.........b", "no"),
            (GameSltInfo.mode, States(page), page.ctrlShowUnlock.SelectedPage));
    }

    static TestGame Start(GameName game, GameMode mode, int passed)
    {
        // The count goes into the store before the world starts, under a key such as
        // PassCOLOR_FILL_EASY. The matching records follow through StageModel, which needs a
        // running world. The caller disposes of the result.
        var world = LobbyWorld.Start(($"Pass{game}_{mode}", passed));
        for (var stage = 1; stage <= passed; stage++)
            StageModel.inst.UpdateRecord(game, (int)mode + 1, stage, 30);
        GameSltInfo.name = game;
        return world;
    }

    static UIStageListRender Page(GameMode mode)
    {
        LobbyUtils.OpenGameStage(mode, GameName.DEF);
        return Shown;
    }

    /// <summary>
    /// Looks the page up anew at each use, because the window may have been closed and opened again
    /// since.
    /// </summary>
    static UIStageListRender Shown =>
        (UIStageListRender)LobbyWorld.Pane<UIGameStageFrame>(WindowId.LB_GAME_STAGE).holderStages.lstStage.GetChildAt(0);

    /// <summary>
    /// The state's index picks the letter: 0 a dot, 1 n, 2 p, 3 b. Reordering the pages of
    /// ctrlState would change the strings.
    /// </summary>
    static string States(UIStageListRender page) => string.Concat(Cells(page).Select(cell => ".npb"[cell.ctrlState.SelectedIndex]));

    static List<UIStageRender> Cells(UIStageListRender page) => [.. page.lstStage.Children.Cast<UIStageRender>()];
}
