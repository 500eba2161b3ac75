/*
 * Checks the window that sells a locked game, and the question asked before coins are spent. Most
 * tests open it for ESCAPE, click in it and then look at the gold, the windows left open and the
 * callbacks. A purchase takes two steps: the coin button opens the question, and
 * LobbyWorld.Confirm answers it.
 */
using Parlour.UI.Lobby;

namespace Parlour.Tests.Lobby;

public class GameUnlockWindowTests
{
    [Fact]
    public void Buying_takes_the_price_opens_the_game_and_tells_the_caller_last()
    {
        using var world = LobbyWorld.Start((PrefsDef.GOLD, 100));
        var wasClosed = false;
        // Looks at the window at the moment of the call, so it yields true only if the window has
        // closed before the caller is told.
        Open(() => wasClosed = !WindowManager.Opened(WindowId.GAME_UNLOCK));
        HeadlessHost.Click(LobbyWorld.Pane<UIGameUnlockFrame>(WindowId.GAME_UNLOCK).btnCoinUnlock);
        // The click alone costs nothing; the 100 coins go after the answer.
        Assert.Equal(100, CharModel.inst.gold);
        Assert.Equal("Unlock all of Easy and Normal in Escape for 100 coins?",
            LobbyWorld.Pane<UI.Common.UIAskWindow>(WindowId.ASK).txtContent.Text);
        LobbyWorld.Confirm();

        Assert.True(wasClosed);
        Assert.Equal(0, CharModel.inst.gold);
        Assert.Equal(UnlockState.UNLOCK, LobbyModel.inst.GetUnlockState(GameName.ESCAPE));
    }

    [Fact]
    public void A_game_that_opens_brings_the_two_modes_that_are_named()
    {
        using var world = LobbyWorld.Start();
        var later = LobbyModel.inst.cfgGame.arrGameBrief.Where(game => game.unlockLevel > 1).ToList();
        Assert.NotEmpty(later);
        // The texts promise "Easy and Normal", so in each game that opens at a later level exactly
        // these two modes, in this order, may have no price of their own.
        Assert.All(later, game => Assert.Equal([GameMode.EASY, GameMode.NORMAL],
            game.arrInfos.Where(info => info.unlockCoin == 0).Select(info => info.mode)));
    }

    [Fact]
    public void Too_few_coins_lead_to_where_there_are_more_and_cost_nothing()
    {
        // The price is 100, so 99 coins leave 1 missing, as the notice says.
        using var world = LobbyWorld.Start((PrefsDef.GOLD, 99));
        // Changed before the window opens, so that its text is made with 28.
        LobbyModel.inst.GetGameBrief(GameName.ESCAPE).unlockLevel = 28;
        Open(null);
        var pane = LobbyWorld.Pane<UIGameUnlockFrame>(WindowId.GAME_UNLOCK);
        HeadlessHost.Click(pane.btnCoinUnlock);
        // Who can't pay is told once more how to have it without.
        Assert.Equal("All of Easy and Normal is free at player level 28", pane.txtUnlockLevel.Text);
        Assert.Equal(($"Not enough coins: 1 more needed\n{pane.txtUnlockLevel.Text}", false), (TestGame.Notice, TestGame.NoticeLine.IsCut));
        Assert.False(WindowManager.Opened(WindowId.ASK));
        Assert.True(WindowManager.Opened(WindowId.GAME_UNLOCK));
        Assert.True(WindowManager.Get(WindowId.PURCHASE)!.isTopWindow);
        Assert.Equal(99, CharModel.inst.gold);
    }

    [Fact]
    public void A_second_question_is_refused()
    {
        using var world = LobbyWorld.Start();
        var answers = new List<int>();
        Game.ShowAskWindow("One?", () => answers.Add(1), null);
        // The second question is dropped, not queued: once the first is answered no other appears,
        // and its callback never runs.
        Game.ShowAskWindow("Two?", () => answers.Add(2), null);
        LobbyWorld.Confirm();
        HeadlessHost.Run(0.5f);
        Assert.Equal([1], answers);
        Assert.False(WindowManager.Opened(WindowId.ASK));
    }

    [Fact]
    public void The_close_button_tells_the_caller_and_the_back_key_does_not()
    {
        using var world = LobbyWorld.Start();
        var closed = 0;
        foreach (var byKey in new[] { false, true })
        {
            // The last argument is called on closing and the one before it on buying.
            WindowManager.Open(WindowId.GAME_UNLOCK, null, GameName.ESCAPE, null, (Action)(() => closed++));
            var pane = LobbyWorld.Pane<UIGameUnlockFrame>(WindowId.GAME_UNLOCK);
            if (byKey)
                Message.Send(MsgType.BACK_MENU_CLICK);
            else
                HeadlessHost.Click(pane.frame.GetChild("btnClose")!);
            Assert.False(WindowManager.Opened(WindowId.GAME_UNLOCK));
        }

        // Both rounds share the counter. The button adds 1 in the first and the back key nothing
        // in the second, though the window closes in both.
        Assert.Equal(1, closed);
    }

    static void Open(Action? onBought) => WindowManager.Open(WindowId.GAME_UNLOCK, null, GameName.ESCAPE, onBought, null);
}
