/*
 * Checks the question that offers the way back into the puzzle stage last left: its wording, where
 * its answers lead and whether it comes by itself when the lobby opens. What was left is kept in
 * the LAST_PLAY preferences; the tests either seed these before the start or let a first run write
 * them and hand them to a second. The first test opens the window itself, the others look whether
 * it has come.
 */
namespace Parlour.Tests.Lobby;

public class ContinueGameWindowTests
{
    [Fact]
    public void Yes_leads_back_into_the_stage_that_was_left()
    {
        using var world = LobbyWorld.Start(
            (PrefsDef.LAST_PLAY_GAME, (int)GameName.BLOCK), (PrefsDef.LAST_PLAY_MODE, (int)GameMode.NORMAL), (PrefsDef.LAST_PLAY_STAGE, 7));
        FakePuzzle.Add();
        WindowManager.Open(WindowId.LB_CONTINUE_GAME);
        Assert.Equal("Back to Blocks, Normal\u00A07?",
            LobbyWorld.Pane<UI.Lobby.UIContinueGameFrame>(WindowId.LB_CONTINUE_GAME).txtStage.Text);
        Assert.Equal("Play", ((Button)App.Root.Find("ContinuePanel.btnOK")!).Title);
        WindowManager.Close(WindowId.LB_CONTINUE_GAME);
        Answer("btnOK");
        Assert.True(WindowManager.Opened(FakePuzzle.Window));
        Assert.False(WindowManager.Opened(WindowId.LB_CONTINUE_GAME));
        Assert.Equal((GameName.BLOCK, GameMode.NORMAL, 7), (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num));

        // Looking into the lists of other games changes nothing.
        LobbyUtils.JoinGame(3, GameMode.HARD, GameName.FLOW);
        Assert.Equal((GameName.FLOW, GameMode.HARD), (LobbyModel.inst.GetLastGame(), LobbyModel.inst.GetLastMode(GameName.FLOW)));
        WindowManager.CloseAllWindow();
        LobbyUtils.OpenGameStage(GameMode.EASY, GameName.ESCAPE);
        Answer("btnNO");
        // After "No" the list of ESCAPE is on top again, and the stage to go back to is still
        // FLOW, Hard 3, for the "Yes" that follows.
        Assert.True(WindowManager.Get(WindowId.LB_GAME_STAGE)!.isTopWindow);
        Answer("btnOK");
        Assert.Equal((GameName.FLOW, GameMode.HARD, 3), (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num));

        static void Answer(string button)
        {
            WindowManager.Open(WindowId.LB_CONTINUE_GAME);
            HeadlessHost.Run(0.5f);
            HeadlessHost.Click("ContinuePanel." + button);
        }
    }

    /// <summary>Until a stage is left again. Meanwhile it stays at hand on the hub.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_wants_something_else_is_not_asked_again(bool byKey)
    {
        // A 0 in LAST_PLAY_COMPLETE lets the question come, and turning it down stores 1. A start
        // that finds 1 doesn't ask and leaves the 1 in place.
        Assert.Equal((true, 1), Begin(left: 0));
        Assert.Equal((false, 1), Begin(left: 1));

        // Answers whether the question came, and what is stored after its answer.
        (bool, int) Begin(int left)
        {
            // Disposed after the return value was read, so the store is still there then, and the
            // next Begin starts a run of its own.
            using var game = TestGame.InLobby(store =>
            {
                store.Set(PrefsDef.LAST_PLAY_GAME, (int)GameName.FLOW);
                store.Set(PrefsDef.LAST_PLAY_MODE, (int)GameMode.EASY);
                store.Set(PrefsDef.LAST_PLAY_COMPLETE, left);
            });
            var isAsked = WindowManager.Opened(WindowId.LB_CONTINUE_GAME);
            if (isAsked && byKey)
                HeadlessHost.Press(Key.Escape);
            else if (isAsked)
            {
                Assert.Equal("Not now", ((Button)App.Root.Find("ContinuePanel.btnNO")!).Title);
                HeadlessHost.Click("ContinuePanel.btnNO");
            }
            Assert.False(WindowManager.Opened(WindowId.LB_CONTINUE_GAME));
            Assert.True(((UI.Hub.UIPuzzleTile)App.Root.Find("HubMenu.FLOW")!).lead.Visible);
            return (isAsked, App.Store.Int(PrefsDef.LAST_PLAY_COMPLETE));
        }
    }

    /// <summary>Each game is entered by its tile, the last one until the program ends.</summary>
    [Theory]
    [InlineData("FLOW", true)]
    [InlineData("FLOW chess", false)]
    [InlineData("FLOW chess SUDOKU", true)]
    [InlineData("FLOW 2048 solitaire", false)]
    public void Who_has_begun_a_board_game_since_is_not_asked(string games, bool isAsked)
    {
        // Lives outside the first run, which has to end before the second one starts from what it
        // had stored.
        Dictionary<string, object> stored;
        using (TestGame.InLobby())
        {
            foreach (var game in games.Split(' '))
            {
                // The way back to the hub depends on where the last game was played: BackMM leaves
                // a board game, BackToLobby the puzzles.
                if (MyMainAll._indexGame != MyMainAll._Playbrain)
                    MainAll.BackMM();
                else
                    LobbyUtils.BackToLobby();
                HeadlessHost.Run(1);
                HeadlessHost.Click("HubMenu." + game);
                HeadlessHost.Run(1);
            }
            // Taken while the last game is still open, so that one decides: after "FLOW chess" the
            // question stays away, after "FLOW chess SUDOKU" a puzzle was last and it comes.
            stored = TestGame.Stored();
        }
        using var next = TestGame.InLobby(store => TestGame.Restore(store, stored));
        Assert.Equal(isAsked, WindowManager.Opened(WindowId.LB_CONTINUE_GAME));
    }

    /// <summary>A damaged record may name any stage. It opens none.</summary>
    [Theory]
    [InlineData(6, true)]
    [InlineData(7, false)]
    public void Only_a_stage_that_is_open_is_offered(int stage, bool isOffered)
    {
        using var game = TestGame.InLobby(store =>
        {
            // With 5 stages of FLOW Easy passed, stage 6 is open and 7 is not.
            store.Set(string.Format(PrefsDef.PASS_STAGE, GameName.FLOW, GameMode.EASY), 5);
            store.Set(PrefsDef.IS_PASS_STAGE_INIT, 1);
            store.Set(PrefsDef.LAST_PLAY_GAME, (int)GameName.FLOW);
            store.Set(PrefsDef.LAST_PLAY_MODE, (int)GameMode.EASY);
            store.Set(PrefsDef.LAST_PLAY_STAGE, stage);
            // With 0 the question is due, so the stage number alone decides between the two cases.
            store.Set(PrefsDef.LAST_PLAY_COMPLETE, 0);
        });
        Assert.Equal(isOffered, WindowManager.Opened(WindowId.LB_CONTINUE_GAME));
    }
}
