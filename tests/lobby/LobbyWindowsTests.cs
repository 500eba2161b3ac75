/*
 * Opens and closes the lobby's windows under disorder and checks that nothing outlives them, and
 * that going back takes away an offer but not the list it covers. Both tests start from
 * LobbyWorld, which loads data and packages but opens no window, so whatever is open was opened by
 * the test itself.
 */
namespace Parlour.Tests.Lobby;

public class LobbyWindowsTests
{
    /// <summary>
    /// Each window comes with the values that it is opened with, in the order in which
    /// WindowManager.Open passes them on.
    /// </summary>
    static readonly (WindowId Id, object?[] Values)[] All =
    [
        (WindowId.LB_GAME_MODE, [GameMode.DEF]), (WindowId.LB_GAME_STAGE, []), (WindowId.GAME_UNLOCK, [GameName.ESCAPE, null, null]),
        (WindowId.LB_GAME_MODE_UNLOCK, [GameName.FLOW, GameMode.HARD, null, null]), (WindowId.LB_GAME_MODE_ALL_PASS, []),
        (WindowId.GAME_OPEN, [GameName.MOONIE]), (WindowId.LB_CONTINUE_GAME, []),
        (WindowId.LB_EXTEND_GAME_ACTIVE, [GameName.FLOW_EXTEND, true]),
        (WindowId.LB_LOADING_SCENE, []),
        (WindowId.LB_CHOOSE_SAVE, [Json.Tree("{}"), Enumerable.Range(0, 23).ToDictionary(i => (GameName)i, i => i), 50]),
    ];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Windows_that_come_and_go_in_any_order_leave_nothing_behind(int seed)
    {
        using var world = LobbyWorld.Start((PrefsDef.LAST_PLAY_GAME, (int)GameName.FLOW), (PrefsDef.LAST_PLAY_MODE, (int)GameMode.EASY));
        GameSltInfo.name = GameName.FLOW;
        var random = new Random(seed);
        // Each step turns one window over: open becomes closed, closed becomes open. The pause is
        // below 0.4 seconds, so a window can be hit while still in motion, and the fixed seed
        // makes a failing order repeatable.
        for (var step = 0; step < 40; step++)
        {
            var (id, values) = All[random.Next(All.Length)];
            if (WindowManager.Opened(id))
                WindowManager.Close(id);
            else
                WindowManager.Open(id, null, values);
            HeadlessHost.Run(random.NextSingle() * 0.4f);
        }
        WindowManager.CloseAllWindow();
        // Closing motions get two seconds to end before windows and tweens are counted.
        HeadlessHost.Run(2);

        Assert.Empty(App.Root.Windows);
        Assert.Equal(0, App.Tweens.Count);
        // A listener that a closed window left behind would be called now. Every message is sent
        // once, and then the theme changes; trouble would show among the complaints.
        foreach (var message in Enum.GetValues<MsgType>())
            Message.Send(message);
        CharModel.inst.gameTheme = GameTheme.NIGHT;
        Assert.Empty(world.Complaints);
    }

    [Theory]
    [InlineData(WindowId.LB_CONTINUE_GAME)]
    [InlineData(WindowId.LB_GAME_MODE_ALL_PASS)]
    [InlineData(WindowId.GAME_OPEN, GameName.MOONIE)]
    public void Escape_leaves_an_offer_but_not_the_screen_below(WindowId offer, params object[] values)
    {
        using var world = LobbyWorld.Start();
        LobbyUtils.OpenGameMode(GameName.FLOW, GameMode.DEF);
        WindowManager.Open(offer, null, values);
        HeadlessHost.Run(0.5f);
        // The message for going back is sent directly, without a key. One of them may close one
        // window only, the top one.
        Message.Send(MsgType.BACK_MENU_CLICK);
        Assert.False(WindowManager.Opened(offer));
        Assert.True(WindowManager.Opened(WindowId.LB_GAME_MODE));
    }
}
