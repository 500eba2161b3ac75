/*
 * Checks what a player short of coins or hints is offered: packs of hints at fixed prices, and
 * videos whose worth changes with the number already watched that day.
 */
using Parlour.UI.Common;

namespace Parlour.Tests;

/// <summary>The small offers of coins and hints.</summary>
public class OfferTests
{
    [Fact]
    public void The_packs_of_hints_say_their_price_and_hide_the_menu()
    {
        using var game = TestGame.InLobby();
        var (menu, hidden) = (App.Root.AddChild(UIBuyTipsMenu.CreateInstance()), 0);
        menu.onHide.Add(() => hidden++);
        Assert.Equal(("250", "700"), (menu.btnBuy10Hints.Title, menu.btnBuy30Hints.Title));
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(menu.btnBuy10Hints);
        HeadlessHost.Click(menu.btnBuy30Hints);
        HeadlessHost.Click(menu.btnViewAd);
        // Three buttons were clicked, but onHide has to fire exactly twice.
        Assert.Equal(2, hidden);
    }

    [Fact]
    public void Videos_are_worth_less_and_less_in_a_day()
    {
        using var game = TestGame.InLobby();
        (int Least, int Most)[] worth = [(40, 50), (60, 60), (40, 50), (40, 50), (30, 40), (30, 40), (30, 40), (20, 30)];
        foreach (var (least, most) in worth)
        {
            Assert.InRange(UIAdPlayCom.AchieveCoinCnt, least, most);
            // A close with false must neither count nor move the worth on: eight rounds of two
            // closes each leave a count of 8, one for each true.
            UIAdPlayCom.OnVideoClose(false);
            UIAdPlayCom.OnVideoClose(true);
        }
        Assert.Equal(worth.Length, DailyDataModel.inst.WatchVideoCntInGame);
    }

    /// <summary>
    /// The offer ends at exactly 300 coins, where the button takes no touch and turns to its page
    /// "off".
    /// </summary>
    [Theory]
    [InlineData(299, true)]
    [InlineData(300, false)]
    public void A_video_is_offered_to_the_poor(int gold, bool isOffered)
    {
        using var game = TestGame.InLobby(store => store.Set("gold", gold));
        var button = App.Root.AddChild(UIAdPlayCom.CreateInstance());
        button.UpdatePolicyAView();
        Assert.Equal((isOffered, isOffered ? "ready" : "off"), (button.Touchable, button.ctrlState.SelectedPage));
    }
}
