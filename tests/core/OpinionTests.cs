/*
 * Drives the rating window, the yes-or-no question and the contact window by simulated clicks in a
 * lobby without a screen. Results are read from what the player would see, from the messages sent
 * and from the key isScored in the store. Time passes just when HeadlessHost.Run is called, so the
 * delays of the dialogs are checked exactly.
 */
using Parlour.UI.Common;

namespace Parlour.Tests;

/// <summary>The dialogs that ask what players think of the game.</summary>
public class OpinionTests
{
    /// <summary>
    /// The number is an index from zero, so 3 clicks the fourth star and 4 the fifth. Both answers
    /// set isScored; the thanks appear for the fifth alone.
    /// </summary>
    [Theory]
    [InlineData(3, false)]
    [InlineData(4, true)]
    public void Only_five_stars_lead_to_the_rating(int star, bool leads)
    {
        using var game = TestGame.InLobby();
        Game.ShowScoreWindow(true);
        var pane = (UIRateUsFrame)WindowManager.Get(WindowId.RATE_US)!.ContentPane!;
        Assert.False(pane.btnRate.Visible);
        // Passing over a star chooses it too.
        App.Input.PostMove(pane.lstStar.GetChildAt(1).LocalToGlobal(new SKPoint(40, 40)));
        HeadlessHost.Run(0.1f);
        Assert.Equal("11000", Lit());
        HeadlessHost.Click(pane.lstStar.GetChildAt(star));
        // Stars light up from the left to the chosen one: index 3 gives "1111", padded to "11110".
        Assert.Equal(new string('1', star + 1).PadRight(5, '0'), Lit());

        HeadlessHost.Click(pane.btnRate);
        Assert.False(WindowManager.Opened(WindowId.RATE_US));
        Assert.Equal(leads, HeadlessHost.Tree().Contains("Thank you!"));
        Assert.Equal(1, App.Store.Int("isScored"));

        string Lit() => string.Concat(pane.lstStar.Children.Cast<UIRateUsStar>().Select(s => s.ctrlSelected.SelectedIndex));
    }

    /// <summary>
    /// Closing the dialog by its frame counts as a no: false is told and isScored stays 0.
    /// </summary>
    [Theory]
    [InlineData("btnAgree", true)]
    [InlineData("btnDisagree", false)]
    [InlineData("frame.btnClose", false)]
    public void The_answer_is_told(string button, bool agrees)
    {
        using var game = TestGame.InLobby();
        var told = new List<object?>();
        Message.AddListener(MsgType.IS_SCORED, told.Add);
        WindowManager.Open(WindowId.SCORE, null, true);
        var frame = ((UIScoreWindow)WindowManager.Get(WindowId.SCORE)!.ContentPane!).scoreFrame;
        // The question is still hidden after 0.9 seconds and must be there by 1.4.
        HeadlessHost.Run(0.9f);
        Assert.False(frame.Visible);
        HeadlessHost.Run(0.5f);
        Assert.True(frame.Visible);

        HeadlessHost.Click(frame.Find(button)!);
        HeadlessHost.Run(0.3f);
        Assert.Equal([agrees], told);
        Assert.Equal(agrees ? 1 : 0, App.Store.Int("isScored"));
        Assert.False(WindowManager.Opened(WindowId.SCORE));
    }

    [Fact]
    public void A_question_that_is_closed_before_it_comes_never_does()
    {
        using var game = TestGame.InLobby();
        WindowManager.Open(WindowId.SCORE, null, true);
        WindowManager.CloseAllWindow();
        // This runs past the moment at which the question would have appeared, so a delayed step
        // that still reached for the closed window would leave a complaint.
        HeadlessHost.Run(1.5f);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_mail_to_us_tells_nothing_that_names_the_player()
    {
        using var game = TestGame.InLobby();
        WindowManager.Open(WindowId.CONTACT_US);
        HeadlessHost.Click("ContactUsWindow.ContactUsFrame.btnContactUs");
        // The text is percent-encoded within the address; without unescaping it, the search for
        // the uuid could miss one that is there in encoded form.
        var mail = Uri.UnescapeDataString(Assert.Single(((HeadlessHost)App.Host).Opened).ToString());
        Assert.StartsWith("mailto:", mail);
        Assert.Contains(GameText.COMMON_15, mail);
        Assert.DoesNotContain(CharModel.inst.uuid, mail);
        Assert.False(WindowManager.Opened(WindowId.CONTACT_US));
    }
}
