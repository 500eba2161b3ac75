/*
 * Checks that coins and what they were earned or spent on reach the store together. One game is
 * played while a coroutine notes the stored state at each frame's end; then every distinct state
 * is restored into a new game, where Balance compares coins, levels, passes and purchases. A
 * reward and its cause stored in different frames would show up as a state that doesn't add up.
 */
using Parlour.UI.Lobby;

namespace Parlour.Tests;

public sealed class SuddenEndTests
{
    const int Gold = 1000;

    /// <summary>Ends the game behind every frame in which something was stored, and begins it again from there.</summary>
    [Fact]
    public void Coins_are_never_apart_from_what_earned_or_took_them()
    {
        var moments = new List<Dictionary<string, object>>();
        // The block ends this game before Balance starts others from the noted states.
        using (TestGame.InLobby(store =>
        {
            store.Set(PrefsDef.GOLD, Gold);
        }))
        {
            FakePuzzle.Add();
            // Watching begins before the first stage, so the first state is the one with nothing
            // passed or bought.
            Core.Inst.Start(Watch());
            // The first level's end pays 50 coins.
            for (var stage = 1; stage <= 7; stage++)
            {
                LobbyUtils.JoinGame(stage, GameMode.EASY, GameName.FLOW);
                GamePlayMonitor.CompleteGame();
                HeadlessHost.Run(0.1f);
            }
            WindowManager.CloseAllWindow();

            LobbyUtils.OpenGameStage(GameMode.HARD, GameName.FLOW);
            WindowManager.Open(WindowId.LB_GAME_MODE_UNLOCK, null, GameName.FLOW, GameMode.HARD, null, null);
            Confirm();
            WindowManager.Open(WindowId.GAME_UNLOCK, null, GameName.ESCAPE, null, null);
            HeadlessHost.Run(1);
            HeadlessHost.Click(((UIGameUnlockFrame)WindowManager.Get(WindowId.GAME_UNLOCK)!.ContentPane!).btnCoinUnlock);
            Confirm();
        }

        // Frames that changed nothing give the same text and are dropped; the first of each kind
        // stays in its order, so the last entry is the final state.
        var ends = moments.DistinctBy(Json.Write).Select(Balance).ToList();
        Assert.Equal((0, 0, 0), ends[0]);
        Assert.Equal((7, 100, 100), ends[^1]);

        IEnumerable<Wait> Watch()
        {
            while (true)
            {
                moments.Add(TestGame.Stored());
                yield return Wait.EndOfFrame;
            }
        }
    }

    /// <summary>Answers how many stages are passed, and what the mode and the game have cost.</summary>
    static (int, int, int) Balance(Dictionary<string, object> moment)
    {
        using var game = TestGame.InLobby(store => TestGame.Restore(store, moment));

        var passed = LobbyModel.inst.GetPassStageNum(GameName.FLOW, GameMode.EASY);
        var forMode = LobbyModel.inst.GetUnlockCount(GameName.FLOW, GameMode.HARD) > 0 ? 100 : 0;
        var forGame = LobbyModel.inst.GetUnlockState(GameName.ESCAPE) == UnlockState.UNLOCK ? 100 : 0;
        // Each passed stage must have its record in the same state.
        Assert.Equal(passed, StageModel.inst.GetAllRecord(GameName.FLOW)!.Count);
        // With 1000 coins at the start, level 2 and the mode bought, 1000 + 50 - 100 = 950 coins
        // must be left.
        Assert.Equal(Gold + (CharModel.inst.level - 1) * 50 - forMode - forGame, CharModel.inst.gold);
        return (passed, forMode, forGame);
    }

    /// <summary>
    /// The question needs time to open before its button can be found, and the answer needs time to
    /// take effect.
    /// </summary>
    static void Confirm()
    {
        HeadlessHost.Run(1);
        HeadlessHost.Click(((UI.Common.UIAskWindow)WindowManager.Get(WindowId.ASK)!.ContentPane!).btnConfirm);
        HeadlessHost.Run(1);
    }
}
