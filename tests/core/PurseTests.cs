using Parlour.UI.Common;

namespace Parlour.Tests;

public class PurseTests
{
    static string Hub => ((UI.Hub.UIHubMenu)App.Root.Find("HubMenu")!)._GOLD.Text;

    [Fact]
    public void Gains_count_up_after_their_flight_and_losses_show_at_once()
    {
        using var game = TestGame.InLobby(store => store.Set("gold", 1000));
        var purse = App.Root.AddChild(UICoinCom.CreateInstance());
        CharModel.inst.AddGold(100);
        HeadlessHost.Run(0.9f);
        // A second gain starts the wait anew.
        CharModel.inst.AddGold(100);
        HeadlessHost.Run(0.9f);
        Assert.Equal(("1,000", "1,000"), (purse.lblCoin.Text, Hub));
        HeadlessHost.Run(0.3f);
        Assert.InRange(int.Parse(purse.lblCoin.Text.Replace(",", "")), 1001, 1199);
        Assert.Equal(purse.lblCoin.Text, Hub);
        HeadlessHost.Run(0.5f);
        Assert.Equal(("1,200", "1,200"), (purse.lblCoin.Text, purse.lblCoin2.Text));

        CharModel.inst.UseGold(300);
        Assert.Equal(("900", "900"), (purse.lblCoin.Text, Hub));
    }

    [Fact]
    public void The_hub_has_the_right_number_when_a_purse_goes_while_it_counts()
    {
        using var game = TestGame.InLobby();
        var purse = App.Root.AddChild(UICoinCom.CreateInstance());
        CharModel.inst.AddGold(50);
        purse.Dispose();
        Assert.Equal("50", Hub);
        CharModel.inst.AddGold(50);
        Assert.Equal("100", Hub);
    }
}
