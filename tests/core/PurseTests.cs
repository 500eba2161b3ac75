/*
 * Checks that the number in the purse follows the coins that fly to it. CharModel changes its gold
 * at once, while the label waits until coins land and then counts up, so the tests stop the clock
 * at chosen moments and read the text. Losses skip the flight. The flight is a window of its own,
 * COIN_MOVE, which is shared by gains that overlap and closes when it is done.
 */
using Parlour.UI.Common;

namespace Parlour.Tests;

public class PurseTests
{
    /// <summary>
    /// Looked up anew at each use; it needs the hub's menu in the tree and fails without it.
    /// </summary>
    static UICoinCom Hub => ((UI.Hub.UIHubMenu)App.Root.Find("HubMenu")!).frmCoin;

    [Fact]
    public void Gains_are_counted_as_they_land_and_losses_show_at_once()
    {
        using var game = TestGame.InLobby(store => store.Set("gold", 1000));
        CharModel.inst.AddGold(100);
        HeadlessHost.Run(0.55f);
        Assert.Equal("1,000", Hub.lblCoin.Text);
        HeadlessHost.Run(0.2f);
        // At 0.75 seconds the label is on its way, so any number between the old sum and the new
        // one is right.
        Assert.InRange(int.Parse(Hub.lblCoin.Text.Replace(",", "")), 1001, 1099);
        HeadlessHost.Run(0.2f);
        Assert.Equal(("1,100", "1,100"), (Hub.lblCoin.Text, Hub.lblCoin2.Text));

        CharModel.inst.UseGold(300);
        Assert.Equal("800", Hub.lblCoin.Text);
    }

    [Fact]
    public void Gains_in_quick_succession_each_have_their_flight()
    {
        using var game = TestGame.InLobby(store => store.Set("gold", 1000));
        CharModel.inst.AddGold(20);
        HeadlessHost.Run(0.4f);
        CharModel.inst.AddGold(50);
        var flight = WindowManager.Get(WindowId.COIN_MOVE);
        // The second gain ends the count of the first, which jumps to its full 1,020; the label
        // then climbs from there towards 1,070.
        Assert.Equal("1,020", Hub.lblCoin.Text);
        HeadlessHost.Run(0.7f);
        Assert.InRange(int.Parse(Hub.lblCoin.Text.Replace(",", "")), 1021, 1069);
        Assert.Same(flight, WindowManager.Get(WindowId.COIN_MOVE));

        // What is spent meanwhile is gone at once, and isn't another gain.
        CharModel.inst.UseGold(30);
        // 1,000 + 20 + 50 - 30: the count that was still running ends at once, with the loss taken
        // off.
        Assert.Equal("1,040", Hub.lblCoin.Text);
    }

    /// <summary>Each of these screens has its purse at another place, and all lie over the hub's.</summary>
    [Theory]
    [InlineData(WindowId.LOBBY)]
    [InlineData(WindowId.PURCHASE)]
    [InlineData(WindowId.LB_ACHIEVEMENT)]
    [InlineData(WindowId.ROULETTE2)]
    [InlineData(WindowId.MISSION)]
    public void Coins_fly_to_the_purse_in_sight(WindowId screen)
    {
        using var game = TestGame.InLobby();
        WindowManager.Open(screen);
        HeadlessHost.Run(0.5f);
        CharModel.inst.AddGold(10);
        HeadlessHost.Run(CoinEffectWindow.FirstLands);
        var flight = (UICoinMoveFrame)WindowManager.Get(WindowId.COIN_MOVE)!.ContentPane!;
        var landed = flight.icon1.LocalToGlobal(new SKPoint(20, 20));
        var top = App.Root.TopWindow!;
        // The purse may lie in the window or in one of its panels. Single fails if the screen has
        // none or more than one, as the target would then be unclear.
        var purse = App.Root.PanelsOf(top).Prepend(top).OfType<Component>().SelectMany(Purses).Single();
        // The middles of the flying coin and of the purse's coin are compared in the coordinates
        // of the stage, as their parents differ, and may be one unit apart.
        Assert.InRange(SKPoint.Distance(landed, purse.imgCoin.LocalToGlobal(new SKPoint(18, 18))), 0, 1);
        HeadlessHost.Run(1);
        Assert.Equal(("10", false), (purse.lblCoin.Text, WindowManager.Opened(WindowId.COIN_MOVE)));

        // Goes down the tree and stops at a purse, without looking inside it.
        static IEnumerable<UICoinCom> Purses(Component around) =>
            around is UICoinCom found ? [found] : around.Children.OfType<Component>().SelectMany(Purses);
    }
}
