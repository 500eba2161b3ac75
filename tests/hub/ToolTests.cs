/*
 * Checks the tools around the puzzles one by one: the calculator, fitting to screens, sounds, the
 * remote order of games, mails, ad events, web requests and toasts. Pure calculations are called
 * directly, while tools that need the host run inside a TestGame, whose Sounds and Complaints
 * record what happened. Where something takes time, HeadlessHost.Run moves it on between the
 * checks.
 */
namespace Parlour.Tests.Hub;

public class ToolTests
{
    /// <summary>
    /// The rows fix habits that differ from common arithmetic. Powers go from the left, (2^3)^2 =
    /// 64, and % binds tighter than *, so 10*7%4 is 10*3 = 30. Dividing by zero gives back the 7, a
    /// missing operand is passed over, and blanks and commas inside numbers are dropped. Brackets
    /// may lack their partner, but text without a readable value gives null.
    /// </summary>
    [Theory]
    [InlineData("3+4*2", 11.0)]
    [InlineData("(1+2)*3", 9.0)]
    [InlineData("-5", -5.0)]
    [InlineData("2*(-3)", -6.0)]
    [InlineData("1 2", 12.0)]
    [InlineData("(5)(6)", null)]
    [InlineData("5+", 5.0)]
    [InlineData("+", 0.0)]
    [InlineData("7/0", 7.0)]
    [InlineData("letters", null)]
    [InlineData("  ", null)]
    [InlineData("2^3^2", 64.0)]
    [InlineData("10*7%4", 30.0)]
    [InlineData("5*0", 0.0)]
    [InlineData("(-2)^2", 4.0)]
    [InlineData("0^2", 0.0)]
    [InlineData("1+(0-8)^0.5", null)]
    [InlineData("8-3-2", 3.0)]
    [InlineData("1,000.5*2", 2001.0)]
    [InlineData("1.2.3", null)]
    [InlineData("(1+2", 3.0)]
    [InlineData("1+2)", 3.0)]
    public void Expressions_have_their_value(string text, double? value)
    {
        Assert.Equal(value, Evaluator.Eval(text));
        Assert.EndsWith(" ", Evaluator.BuildingRPN(text));
    }

    [Fact]
    public void Views_fit_screens_of_other_shapes()
    {
        var background = new SKSize(1152, 2048);
        Assert.Equal(5, ScreenFit.CameraAutoAdapt(new(1000, 1000), 5, 8));
        Assert.Equal(10, ScreenFit.CameraAutoAdapt(new(500, 1000), 5, 10));
        // 2048 pixels at 400 to the unit are 5.12 high, and half of that is 2.56. The narrower
        // 9:19.5 screen needs 3.12, larger by 0.5625 * 19.5 / 9.
        Assert.Equal(2.56f, ScreenFit.AdjustCamToBackground(0.5625f, background, 400), 4);
        Assert.Equal(2.56f * 0.5625f * 19.5f / 9, ScreenFit.AdjustCamToBackground(9 / 19.5f, background, 400), 4);
        // The view keeps a shape of 1:2 in the middle. At 2400 high, 240 are too many, so 120 /
        // 2400 = 0.05 stays free above; at 1920 high the width is 960, leaving 60 / 1080 at the
        // left.
        Assert.Equal(new SKRect(0, 0, 1, 1), ScreenFit.HeroCam(new(1080, 2160)));
        Assert.Equal(0.05f, ScreenFit.HeroCam(new(1080, 2400)).Top, 4);
        Assert.Equal(0.0555f, ScreenFit.HeroCam(new(1080, 1920)).Left, 3);
        // The 60 left over make three equal gaps of 20. In the next line only 10 are left, too few
        // for three gaps of at least 15, and the one gap between the items gets them all.
        Assert.Equal(20, LayoutFit.AutoLayoutSpacing(100, [20, 20], 5));
        Assert.Equal(10, LayoutFit.AutoLayoutSpacing(50, [20, 20], 15));
    }

    [Fact]
    public void A_particle_effect_ends_with_its_last_particle()
    {
        // With 0 in the last place the 5 does not count: 1 + 2 = 3. With 10 there it does, 1 + 5 =
        // 6, and the longest effect decides. One that loops has no end, hence null.
        Assert.Equal(3, Effects.ParticleSystemLength([new(1, 5, 2, 0)]));
        Assert.Equal(6, Effects.ParticleSystemLength([new(1, 5, 2, 10), new(0, 1, 1, 1)]));
        Assert.Null(Effects.ParticleSystemLength([new(0, 1, 1, 1, Loops: true)]));
    }

    [Fact]
    public void One_single_effect_sounds_at_a_time_and_three_of_an_overlapping_one()
    {
        using var game = new TestGame();
        var sound = App.Scenes.Add(new Sound([], ["Sound/Hub/click", "Sound/Hub/coins"], ["Sound/Hub/note"]));
        sound.PlaySoundFX(Sound.Reward);
        sound.PlaySoundFX(Sound.Click);

        HeadlessHost.Run(Time.Step);
        Assert.Equal(1, ((SilentSpeaker)App.Host.Speaker).Playing);
        for (var i = 0; i < 4; i++)
            sound.PlaySoundFXLoop(0);
        // The fourth call makes no sound, because three of the same are already playing.
        Assert.Equal(3, game.Sounds.Count(name => name == "Sound/Hub/note"));
        SoundTool.inst.SwitchMute();
        game.Sounds.Clear();
        sound.PlaySoundFX(Sound.Click);
        Assert.Empty(game.Sounds);
    }

    [Fact]
    public void A_new_player_takes_over_and_the_old_one_ends_with_its_last_sound()
    {
        using var game = new TestGame();
        var old = Sound.Instance;
        old.PlaySoundFX(Sound.Reward);
        // The 18 names fall into three ranges, 0 to 5, 6 to 12 and 13 to 17, so the sound heard
        // tells from which range each call below took its clip.
        App.Scenes.Add(new Sound([],
            [.. Enumerable.Range(0, 18).Select(i => i < 6 ? "Sound/Hub/click" : i < 13 ? "Sound/Hub/coins" : "Sound/Hub/note")], []));

        HeadlessHost.Run(0.1f);
        // The old player is still sounding its reward and may not be cut off by the new one.
        Assert.False(old.IsDestroyed);
        HeadlessHost.Run(5);
        Assert.True(old.IsDestroyed);
        game.Sounds.Clear();
        Sound.PlaySoundRight();
        Sound.PlaySoundWrong();
        Sound.PlaySoundTiep();
        Assert.Equal(["Sound/Hub/click", "Sound/Hub/coins", "Sound/Hub/note"], game.Sounds);
    }

    [Fact]
    public void A_remote_order_of_games_counts_only_if_it_can_be_read()
    {
        using var game = new TestGame();
        LobbyModel.inst.Init4Dev();
        var own = LobbyModel.inst.arrGameShowOrder;
        foreach (var (order, shown) in new (string, List<GameName>)[]
            { ("3,1,2", [GameName.PLUMBER, GameName.ONE_LINE, GameName.COLOR_FILL]), ("3,one", own), ("", own) })
        {
            // The readable order comes first on purpose: the bad ones after it must bring back the
            // game's own order, neither keeping the last remote one nor using the part that can be
            // read.
            RmtCfg.inst.Remote["Lb_Game_Order"] = order;
            LobbyModel.inst.UpdateGameShowOrder();
            Assert.Equal(shown, LobbyModel.inst.arrGameShowOrder);
        }
    }

    [Fact]
    public void A_mail_names_the_players_language_in_English()
    {
        using var game = new TestGame();
        (string, string)[] names = [("de", "German"), ("zh-Hant", "Chinese (Traditional)"), ("fil", "Filipino"), ("ast", "ast")];
        foreach (var (language, name) in names)
        {
            App.Host.Language = language;
            // A language without a known name, such as ast, appears as its code. The spelling of
            // the key is part of the mail's text.
            Assert.Contains($"\nLauguage={name}\n", EmailTool.EmailBody(""));
        }
    }

    [Fact]
    public void An_ad_library_can_be_heard_from_any_thread()
    {
        var heard = new List<string>();
        // The listener is added on another thread, and Join makes sure that it is there before the
        // event is raised.
        var library = new Thread(() => WMAdEventTracker.Instance.Add(AdEvent.BannerDidLoad, heard.Add));
        library.Start();
        library.Join();
        WMAdEventTracker.Instance.Raise(AdEvent.BannerDidLoad, "top");
        // This heard.Add is a new delegate, but delegates with the same target and method are
        // equal, so it removes the first one.
        WMAdEventTracker.Instance.Remove(AdEvent.BannerDidLoad, heard.Add);
        WMAdEventTracker.Instance.Raise(AdEvent.BannerDidLoad, "bottom");
        Assert.Equal(["top"], heard);
    }

    [Fact]
    public void A_mail_keeps_its_blanks_and_signs()
    {
        using var game = new TestGame();
        EmailTool.SendEmailCross("a@b.c", "1 + 1", "x&y");
        // Blanks must become %20, as a plus sign would be shown as such in a mail, and the & must
        // not begin a new field. OriginalString gives the address as it was written.
        Assert.Equal("mailto:a@b.c?subject=1%20%2B%201&body=x%26y", ((HeadlessHost)App.Host).Opened.Single().OriginalString);
        Assert.DoesNotContain("id=", EmailTool.EmailBody("Hello"), StringComparison.OrdinalIgnoreCase);
    }

    [Fact]
    public void A_request_to_no_address_at_all_is_answered_too()
    {
        using var game = new TestGame();
        var answers = new List<string>();
        WebTool.inst.Get("nowhere", _ => answers.Add("text"), _ => answers.Add("error"));
        // The answer may need real time, so the host is stepped again and again for up to five
        // seconds. If none comes, the list stays empty and the check below fails.
        SpinWait.SpinUntil(() =>
        {
            HeadlessHost.Run(Time.Step);
            return answers.Count > 0;
        }, 5000);
        Assert.Equal(["error"], answers);
        Assert.Single(game.Complaints);
    }

    [Fact]
    public void A_toast_shows_over_everything_and_goes()
    {
        using var game = new TestGame();
        MyTipView.ShowTips("one", 1);
        MyTipView.ShowTips("two", 1);
        // Toasts must run on even when the game's time stands still.
        App.Time.Scale = 0;
        var toast = (UI.Preload.UIToast)App.Root.GetChild("Toast")!;
        Assert.Equal((true, "two"), (toast.Visible, toast.lblText.Text));

        // What comes while it fades takes it back from there.
        HeadlessHost.Run(1.08f);
        var left = toast.Alpha;
        MyTipView.ShowTips("three", 1);
        HeadlessHost.Run(Time.Step);
        // The third toast rises again from the faded value; a jump to full would exceed 0.9.
        Assert.InRange(toast.Alpha, left, 0.9f);
        HeadlessHost.Run(0.5f);
        Assert.Equal((true, 1, "three"), (toast.Visible, toast.Alpha, toast.lblText.Text));
        HeadlessHost.Run(1);
        Assert.False(toast.Visible);
    }

    [Fact]
    public void A_toast_that_follows_another_has_its_own_time()
    {
        using var game = new TestGame();
        MyTipView.ShowTips("one", 1);
        HeadlessHost.Run(0.7f);
        MyTipView.ShowTips("two", 2);
        // Now 2.4 seconds have passed since the first toast. Its end after one second must not
        // take away the second, which has 2 seconds of its own.
        HeadlessHost.Run(1.7f);
        var toast = (UI.Preload.UIToast)App.Root.GetChild("Toast")!;
        Assert.Equal((true, 1, "two"), (toast.Visible, toast.Alpha, toast.lblText.Text));
        HeadlessHost.Run(1);
        Assert.False(toast.Visible);
    }
}
