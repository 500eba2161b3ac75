/*
 * Checks how WindowManager opens, hides and closes windows, above all when a window throws on the
 * way. Start registers test windows under ids that a plain TestGame leaves free, and each test
 * opens them by id. A Probe reports its steps through the static Told, and by its argument it can
 * be made to throw in any of them. After a failure the tests send a message and let time pass, to
 * see that neither a listener nor a timer of the lost window is left.
 */
using Parlour.UI.Preload;

namespace Parlour.Tests;

public class WindowManagerTests
{
    /// <summary>Tells of its life in the order in which it happens.</summary>
    class Probe(string fails = "") : WindowExtend
    {
        /// <summary>
        /// Static because the manager creates the probes from their type, so a test has no instance
        /// to attach to. Start sets it anew for each test.
        /// </summary>
        public static Action<string>? Told;

        protected override void OnInit()
        {
            base.OnInit();
            // Capturing a local gives each probe a delegate of its own instead of one that all
            // probes share.
            var tip = "tip";
            Message.AddListener(MsgType.USE_TIP, _ => Told?.Invoke(tip), this);
            // Listener and timer both name the window as their owner, which is how they can be
            // found and ended with it.
            TimeManager.Add(0.1f, () => Told?.Invoke("tick"), 0, this);
            // Comes last, so that a probe failing here already has a listener and a timer to clean
            // up.
            Step("init");
        }

        protected override void OnShown() => Step("shown");

        protected override void OnDispose()
        {
            // Comes before the base call, so a failure here skips the base's own clean-up.
            Step("dispose");
            base.OnDispose();
        }

        void Step(string name)
        {
            // The text may name several steps, such as "init dispose". A step that fails is not
            // told.
            if (fails.Contains(name))
                throw new InvalidOperationException(name);
            Told?.Invoke(name);
        }
    }

    sealed class ModalProbe : Probe
    {
        public ModalProbe() : base("shown") => Modal = true;
    }

    sealed class Closing : WindowExtend
    {
        /// <summary>
        /// With both set, a click beside the window closes it.
        /// </summary>
        public Closing() => (Modal, closeInModal) = (true, true);
    }

    /// <summary>
    /// What a test passes to Open after the callback goes to the window's constructor, which is how
    /// a Probe gets its fails. The caller owns the returned game and has to dispose it.
    /// </summary>
    static TestGame Start(List<string> told)
    {
        var game = new TestGame();
        Probe.Told = told.Add;
        WindowManager.Add(WindowId.GM_CONSOLE, "Preload", typeof(Probe), UIPrivacyPanel.CreateInstance);
        WindowManager.Add(WindowId.GM_INSTRUCTION, "Preload", typeof(ModalProbe), UIPrivacyPanel.CreateInstance);
        // There is no package of this name, so opening this window fails before a Probe can be
        // shown.
        WindowManager.Add(WindowId.AD_BREAK, "Nowhere", typeof(Probe), UIPrivacyPanel.CreateInstance);
        WindowManager.Add(WindowId.LB_GAME_LEVELS, "Preload", typeof(Closing), UIPrivacyPanel.CreateInstance);
        return game;
    }

    [Fact]
    public void A_window_opens_once_and_ends_once()
    {
        var told = new List<string>();
        using var game = Start(told);
        WindowManager.Open(WindowId.GM_CONSOLE, () => told.Add("complete"), "");
        // The window is open already: no second one is made, and this callback is dropped.
        WindowManager.Open(WindowId.GM_CONSOLE, () => told.Add("never"), "");

        Assert.Equal(["init", "shown", "complete"], told);
        WindowManager.Get(WindowId.GM_CONSOLE)!.Close();
        // Closing by id what is already closed does nothing, so dispose is told once. No frame has
        // run, which is why no tick is in the list.
        WindowManager.Close(WindowId.GM_CONSOLE);
        Assert.Equal(["init", "shown", "complete", "dispose"], told);
        Assert.False(WindowManager.HasWindowOpened());
        WindowManager.Open(WindowId.GM_CONSOLE, null, "");
        Assert.True(WindowManager.Opened(WindowId.GM_CONSOLE));
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// In the last row the clean-up after the failure fails as well.
    /// </summary>
    [Theory]
    [InlineData("init")]
    [InlineData("shown")]
    [InlineData("init dispose")]
    public void A_window_that_fails_while_opening_leaves_nothing_and_can_be_tried_again(string fails)
    {
        var told = new List<string>();
        using var game = Start(told);
        WindowManager.Open(WindowId.GM_CONSOLE, () => told.Add("complete"), fails);
        Assert.Null(WindowManager.Get(WindowId.GM_CONSOLE));
        Assert.DoesNotContain(App.Root.Children, child => child is Probe);
        Assert.NotEmpty(game.Complaints);
        told.Clear();
        Message.Send(MsgType.USE_TIP);
        // Three intervals of the probe's timer, enough for a timer left behind to be heard.
        HeadlessHost.Run(0.3f);
        Assert.Empty(told);

        WindowManager.Open(WindowId.GM_CONSOLE, () => told.Add("complete"), "");
        Assert.Contains("complete", told);
    }

    [Fact]
    public void A_window_that_fails_while_closing_is_gone_all_the_same()
    {
        var told = new List<string>();
        using var game = Start(told);
        WindowManager.Open(WindowId.GM_CONSOLE, null, "dispose");
        // The exception must not reach the caller, and the window has to leave the manager
        // although its base clean-up was skipped.
        WindowManager.Get(WindowId.GM_CONSOLE)!.Close();
        told.Clear();
        Message.Send(MsgType.USE_TIP);
        HeadlessHost.Run(0.3f);
        Assert.Empty(told);
        WindowManager.Open(WindowId.GM_CONSOLE, null, "");
        Assert.Equal(["init", "shown"], told);
    }

    [Fact]
    public void A_modal_window_that_failed_leaves_no_dark_but_a_word()
    {
        using var game = Start([]);
        WindowManager.Open(WindowId.GM_INSTRUCTION);
        // The window fails in OnShown, when it is already modal, so the dark layer has to be taken
        // back.
        Assert.False(App.Root.ModalLayer.Visible);
        WindowManager.Open(WindowId.AD_BREAK, null, "");
        WindowManager.Open(WindowId.AD_BREAK, null, "");
        Assert.Equal(2, game.Complaints.Count(line => line.Contains("AD_BREAK")));
        // Each failed try is logged, but the player gets a single notice for all of them.
        Assert.Contains("install Parlour again", Assert.Single(App.Notices));
    }

    [Fact]
    public void A_window_that_hid_another_brings_it_back()
    {
        using var game = Start([]);
        WindowManager.Open(WindowId.GM_CONSOLE, null, "");
        WindowManager.OpenAndHideOther(WindowId.LB_GAME_LEVELS, WindowId.GM_CONSOLE);
        // Hidden is not closed: Get still returns the window, and so it can come back.
        Assert.False(WindowManager.Get(WindowId.GM_CONSOLE)!.IsShowing);
        // A click beside it closes this one.
        HeadlessHost.Click(new SKPoint(5, 5));
        Assert.False(WindowManager.Opened(WindowId.LB_GAME_LEVELS));
        Assert.True(WindowManager.Get(WindowId.GM_CONSOLE)!.IsShowing);
        WindowManager.CloseAllWindow();
        Assert.False(WindowManager.HasWindowOpened());
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_window_comes_back_when_the_one_that_takes_its_place_fails()
    {
        using var game = Start([]);
        WindowManager.Open(WindowId.GM_CONSOLE, null, "");
        WindowManager.OpenAndHideOther(WindowId.AD_BREAK, WindowId.GM_CONSOLE, null, "");
        Assert.False(WindowManager.Opened(WindowId.AD_BREAK));
        // The failure comes after the request to hide, so the manager has to undo the hiding
        // itself.
        Assert.True(WindowManager.Get(WindowId.GM_CONSOLE)!.IsShowing);
    }

    [Fact]
    public void What_nobody_registered_is_logged_and_a_second_registration_changes_nothing()
    {
        using var game = new TestGame();
        WindowManager.Open(WindowId.GM_CONSOLE);
        Assert.Equal(["There is no window GM_CONSOLE."], game.Complaints);
        WinTool.RegisteWindows();
        // Registering the game's windows again adds no complaint to the one above.
        Assert.Single(game.Complaints);
    }
}
