/*
 * Drives a WindowHost and an App through SDL's dummy and disk drivers, so that windows, sound and
 * input can be tested with no screen or loudspeaker. A test sets SDL hints, makes the host and
 * then the app, queues made-up SDL events and lets the host run until something calls Quit.
 * RunUntil and RunFor go through the host's own loop, while GoUntil and Go step the app directly
 * and let real time pass between the steps. Hints, the event queue and the static App members are
 * shared state, so hints come before the host and events before the run that shall find them. The
 * choice of a window's place is also tested by itself, without a host.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Parlour.Tests.Engine;

public class HostTests
{
    /// So many seconds a busy machine may take for what a quiet one does at once.
    const int Patience = 20;

    /// <summary>
    /// The two using declarations are undone in reverse, so the app is disposed first and the host
    /// after it. The test fails if either of them throws because the other has already ended the
    /// window.
    /// </summary>
    [Fact]
    public void A_window_ends_once_though_both_its_run_and_its_maker_end_it()
    {
        using var host = Silent();
        using var app = new App(host, new Store());
        Assert.IsNotType<SilentSpeaker>(host.Speaker);
    }

    /// <summary>
    /// The country decides the script of Chinese only where no script is named: zh_HK gives
    /// zh-Hant, but zh-Hans_HK gives zh. A name that stands for no language, such as C, falls back
    /// to en.
    /// </summary>
    [Theory]
    [InlineData("de_DE.UTF-8", "de")]
    [InlineData("sr_RS.UTF-8@latin", "sr")]
    [InlineData("zh_TW.UTF-8", "zh-Hant")]
    [InlineData("zh_HK.UTF-8", "zh-Hant")]
    [InlineData("zh_CN.UTF-8", "zh")]
    // So a Mac names them.
    [InlineData("zh-Hant_CN", "zh-Hant")]
    [InlineData("zh-Hans_HK", "zh")]
    [InlineData("C.UTF-8", "en")]
    [InlineData("", "en")]
    public unsafe void The_player_speaks_the_systems_language(string chosen, string language)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Elsewhere the environment doesn't tell the language.");
        // SDL keeps an environment of its own, taken over when the program starts, so a change
        // through .NET's Environment would not reach it. LANGUAGE has to go as well, since it can
        // name languages too. Both must be done before the host is made.
        SDL_SetEnvironmentVariable(SDL_GetEnvironment(), "LANG", chosen, true);
        SDL_UnsetEnvironmentVariable(SDL_GetEnvironment(), "LANGUAGE");
        using var host = Silent();
        Assert.Equal(language, host.Language);
    }

    /// <summary>
    /// The driver "nothing" doesn't exist, so the host begins with a SilentSpeaker. The clip loops
    /// because it must still be playing whenever the real speaker takes over, and IsPlaying is
    /// asked of the very voice that the silent one gave out.
    /// </summary>
    [Fact]
    public void Headphones_that_are_plugged_in_later_play_on()
    {
        using var host = Silent("nothing");
        using var app = new App(host, new Store());
        var music = host.Speaker.Play(new("hum", Score.Parse("voice sine\nnotes A4\nloop")), loop: true);
        Assert.IsType<SilentSpeaker>(host.Speaker);

        // The hint has to name a driver that works before the event is handled, or the new attempt
        // would end in silence like the first.
        SDL_SetHint("SDL_AUDIO_DRIVER", "dummy");
        PlugIn();
        RunUntil(() => host.Speaker is not SilentSpeaker, host, app);
        Assert.IsNotType<SilentSpeaker>(host.Speaker);
        Assert.True(music.IsPlaying);
    }

    /// <summary>
    /// The counterpart of the test before: the same device comes, but the minimizing is queued
    /// ahead of it, so the host already counts as hidden when it hears of the device. The 1.2
    /// seconds leave time for one look at the events, which must not open the device.
    /// </summary>
    [Fact]
    public void Headphones_that_are_plugged_in_while_nobody_sees_the_window_stay_silent()
    {
        using var host = Silent("nothing");
        using var app = new App(host, new Store());
        Assert.IsType<SilentSpeaker>(host.Speaker);

        SDL_SetHint("SDL_AUDIO_DRIVER", "dummy");
        Post(new() { type = (uint)SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED });
        PlugIn();
        // A hidden window looks about itself only once a second.
        RunFor(1.2, host, app);
        Assert.IsType<SilentSpeaker>(host.Speaker);
    }

    [Fact]
    public void Music_outlives_its_device()
    {
        using var host = Silent();
        using var app = new App(host, new Store());
        var lost = host.Speaker;
        var music = lost.Play(new("hum", Score.Parse("voice sine\nnotes A4\nloop")), loop: true);

        // Else the devices that were there at the start would seem to come when this one goes.
        SDL_PumpEvents();
        SDL_FlushEvent((uint)SDL_EventType.SDL_EVENT_AUDIO_DEVICE_ADDED);
        // Nobody knows the number of the one that is open.
        for (var device = 1; device < 5000; device++)
            Post(new() { adevice = new() { type = SDL_EventType.SDL_EVENT_AUDIO_DEVICE_REMOVED, which = (SDL_AudioDeviceID)device } });
        // Both conditions are needed: a SilentSpeaker that steps in for a moment also differs from
        // the lost one, and would end the run before the new device is open.
        RunUntil(() => host.Speaker != lost && host.Speaker is not SilentSpeaker, host, app);
        Assert.NotSame(lost, host.Speaker);
        // The voice must be the same object on the new speaker, so that whoever holds it can still
        // stop it or change its volume, and it must be there only once.
        Assert.Same(music, Assert.Single(host.Speaker.Voices));
        Assert.IsNotType<SilentSpeaker>(host.Speaker);
    }

    /// <summary>
    /// The disk driver exists, but it can't create its file in a folder that isn't there, so it is
    /// the opening of the device that fails. Assert.Single with a condition fails on no match as
    /// well as on two: the failure has to be told, and a second attempt within the 0.6 seconds
    /// would show.
    /// </summary>
    [Fact]
    public void A_device_that_does_not_open_is_tried_once()
    {
        SDL_SetHint("SDL_VIDEO_DRIVER", "dummy");
        SDL_SetHint("SDL_AUDIO_DRIVER", "disk");
        SDL_SetHint("SDL_AUDIO_DISK_OUTPUT_FILE", Path.Combine(Path.GetTempPath(), "no such folder", "sound"));
        using var host = new WindowHost("test");
        using var app = new App(host, new Store());
        var complaints = new List<string>();
        Log.Written += entry => complaints.Add(entry.Message);
        Assert.IsType<SilentSpeaker>(host.Speaker);
        RunFor(0.6, host, app);
        Assert.Single(complaints, complaint => complaint.Contains("sound device"));
    }

    [Fact]
    public void Music_waits_for_the_first_pictures_of_a_game_but_effects_do_not()
    {
        using var host = Silent();
        using var app = new App(host, new Store());
        Assert.InRange(SecondsToBegin(new("music", Score.Parse("voice sine\nnotes A4 -*60"))), 0.39, 60);
        // A busy machine may keep one of them waiting, but not all.
        Assert.Contains(Enumerable.Range(0, 9), _ =>
        {
            var effect = new Clip("effect", Score.Parse("voice sine\nnotes A4"));
            // Done before the clock starts, so the time it takes isn't counted as waiting.
            effect.Prepare();
            return SecondsToBegin(effect) < 0.3;
        });

        // Gives the seconds from Play until the voice has begun. It looks only once a step, and a
        // step sleeps for 50 milliseconds, so the result may be too long by about that much. The
        // limits of 0.39 and 0.3 have to be read with this in mind.
        double SecondsToBegin(Clip clip)
        {
            var clock = Stopwatch.StartNew();
            var voice = host.Speaker.Play(clip);
            GoUntil(() => voice.HasBegun, app);
            return clock.Elapsed.TotalSeconds;
        }
    }

    /// <summary>
    /// Has the disk driver write what would be heard into a file, and then looks in the samples for
    /// jumps. Pausing, resuming, muting, turning up, stopping and closing the window must all fade,
    /// because a wave that is cut off at its peak would leap by 0.2 from one sample to the next.
    /// </summary>
    [Fact]
    public void A_sound_that_is_interrupted_or_ended_does_not_click()
    {
        var file = Path.GetTempFileName();
        SDL_SetHint("SDL_VIDEO_DRIVER", "dummy");
        SDL_SetHint("SDL_AUDIO_DRIVER", "disk");
        SDL_SetHint("SDL_AUDIO_DISK_OUTPUT_FILE", file);
        using (var host = new WindowHost("test"))
        using (var app = new App(host, new Store()))
        {
            var voice = host.Speaker.Play(new("hum", Score.Parse("voice sine volume 0.4 attack 50 sustain 1\nnotes A4*20")), volume: 0.5f);
            GoUntil(() => voice.HasBegun, app);
            Action[] changes =
            [
                () => voice.IsPaused = true, () => voice.IsPaused = false, () => voice.Volume = 0, () => voice.Volume = 0.5f, voice.Stop,
            ];
            // The step before a change lets the last state sound for a while, and the one after it
            // gives the fade time to be written before the next change comes.
            foreach (var change in changes)
            {
                Go(app);
                change();
                Go(app);
            }
            // A busy machine may be late with the last of it.
            GoUntil(() => !host.Speaker.Voices.Any(), app);
            // The next one is still heard when the window is closed.
            host.Speaker.Play(voice.Clip, volume: 0.5f);
            Go(app);
            Go(app);
            RunFor(0, host, app);
        }

        // Read only after the block above has disposed the app and the host, so that the end of
        // the sound is in the file too. The bytes are floats, left and right in turn.
        var heard = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, float>(File.ReadAllBytes(file)).ToArray();
        File.Delete(file);
        // The same in both ears.
        var samples = heard.Where((_, i) => i % 2 == 0).ToArray();
        // Volume 0.4 in the score times 0.5 in Play makes a peak of 0.2. This also keeps a silent
        // file from passing the search for jumps.
        Assert.InRange(samples.Max(), 0.19f, 0.21f);
        // A wave of this pitch and strength takes no greater steps.
        Assert.InRange(samples.Zip(samples.Skip(1), (a, b) => Math.Abs(a - b)).Max(), 0, 0.013f);
        Assert.Equal(0, samples[^1]);
    }

    /// <summary>
    /// Window 0 stands for a place outside the window. The first press there must leave no Begin,
    /// and its release no End. The second press hits window 1 and is let go outside, which must
    /// still end it. All four events wait in the queue together, yet an update has to see Begin and
    /// End separately, so they can't fall into one step.
    /// </summary>
    [Fact]
    public void A_press_counts_only_on_the_window_and_its_release_everywhere()
    {
        using var host = Silent();
        using var app = new App(host, new Store());
        var phases = new List<TouchPhase>();
        App.Timers.AddUpdate(() => phases.Add(App.Input.Phase));
        App.Timers.Add(0.2f, 1, host.Quit);
        Press(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, window: 0);
        Press(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, window: 0);
        Press(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, window: 1);
        Press(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, window: 0);
        host.Run(app);
        Assert.Equal([TouchPhase.Begin, TouchPhase.End], phases.Where(phase => phase is TouchPhase.Begin or TouchPhase.End));

        static void Press(SDL_EventType type, uint window) =>
            Post(new() { button = new() { type = type, button = 1, windowID = (SDL_WindowID)window } });
    }

    /// <summary>The pointer may have woken it just before.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_press_on_a_still_screen_is_answered_at_once_and_from_the_first_picture_on(bool isMouse)
    {
        SDL_Event move = new() { motion = new() { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, windowID = (SDL_WindowID)1, x = 5 } };
        SDL_Event press = new()
        {
            button = new() { type = SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, button = 1, windowID = (SDL_WindowID)1 }
        };
        // A busy machine may be late with some answers, but not with most. One alone may be in time by chance.
        Assert.Equal(6, Enumerable.Range(0, 15).Where(_ => IsAnswered()).Take(6).Count());

        // One trial with a host of its own. The light notes the frame of each painting. Once the
        // press has arrived, the list is emptied and the light moves with each update, so new
        // pictures must follow. The answer is in time if the first of them belongs to the very
        // frame that saw Begin. With isMouse a movement comes first, and the press is posted only
        // when the pointer has left its default place, so the screen has just been woken by
        // something else.
        bool IsAnswered()
        {
            using var host = Silent();
            using var app = new App(host, new Store());
            var (pressed, pictures) = (0L, new List<long>());
            var light = new Light(() => pictures.Add(App.Time.Frame)) { Width = 50, Height = 50 };
            App.Root.AddChild(light);
            App.Timers.AddUpdate(() =>
            {
                // By then the screen is still.
                if (App.Time.Frame == 25)
                {
                    // The next steps have to be made up, as after its sleep. They show nothing, and so does an answer that is late.
                    Thread.Sleep(50);
                    Post(isMouse ? move : press);
                }
                else if (App.Input.Phase == TouchPhase.Begin)
                {
                    pressed = App.Time.Frame;
                    pictures.Clear();
                }
                else if (pressed == 0 && App.Input.Pointer != default)
                    Post(press);
                light.X += pressed > 0 ? 1 : 0;
            });
            host.Show();
            RunUntil(() => pressed > 0 && pictures.Count > 1, host, app);
            return pictures[0] == pressed;
        }
    }

    /// <summary>
    /// Reports each painting, which tells a test in which frames a picture was really made.
    /// </summary>
    sealed class Light(Action onPaint) : Graph
    {
        protected override void Paint(Painter painter)
        {
            base.Paint(painter);
            onPaint();
        }
    }

    /// <summary>
    /// SDL by itself keeps the screen saver off, so the case without events is a test too: the host
    /// has to allow it. Quit is queued last, so the others are handled before the run ends, and SDL
    /// is asked while the host still lives.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false, SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED)]
    [InlineData(true, SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED, SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST)]
    [InlineData(true, SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED, SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED)]
    public void The_display_may_sleep_unless_the_window_has_the_focus(bool may, params SDL_EventType[] events)
    {
        using var host = Silent();
        using var app = new App(host, new Store());
        foreach (var type in events.Append(SDL_EventType.SDL_EVENT_QUIT))
            Post(new() { type = (uint)type });
        host.Run(app);
        Assert.Equal(may, (bool)SDL_ScreenSaverEnabled());
    }

    [Theory]
    [InlineData("100 300 300 600", false, "100 300 300 600")]
    [InlineData("100 300 300 600", true, "100 168 300 600")]
    [InlineData("0 0 300 600", true, "0 32 300 600")]
    [InlineData("100 300 99999 99999", false, "315 50 393 699")]
    public void A_window_stays_where_it_was_left_and_comes_into_sight_on_other_displays(string left, bool areOthers, string comesBack)
    {
        // The store outlives both hosts and carries the place from one to the next. The cases on
        // the same displays write no "window.displays" themselves and rest on what the first run
        // leaves there, so that run can't be dropped.
        var store = new Store();
        Run();
        store.Set("window.place", left);
        if (areOthers)
            store.Set("window.displays", "others");
        Run();
        // The expected places fit a display of 1024 by 768: moved to other displays, the window
        // ends at its lower edge, as 168 + 600 = 768. One that is too large gets a new size in the
        // middle, with (1024 − 393) / 2 = 315 to its left.
        Assert.Equal(comesBack, store.Text("window.place"));

        void Run()
        {
            using var host = Silent();
            using var app = new App(host, store);
            host.Show();
            Post(new() { type = (uint)SDL_EventType.SDL_EVENT_QUIT });
            host.Run(app);
        }
    }

    /// <summary>On a display whose upper 30 points belong to the desktop. Places are "x y width height".</summary>
    [Theory]
    [InlineData("0 0 0 0", true, 0, 1, "688 87 544 967")]
    [InlineData("0 0 0 0", true, 0, 1.5f, "692 103 536 951")]
    // Half outside, but as the player left it, and with enough in sight to be pulled back.
    [InlineData("-400 500 500 900", true, 30, 1, "-400 500 500 900")]
    [InlineData("-430 500 500 900", true, 30, 1, "0 180 500 900")]
    [InlineData("1850 100 500 900", true, 30, 1, "1420 100 500 900")]
    [InlineData("100 1010 500 400", true, 30, 1, "100 680 500 400")]
    // A title bar above the display can't be taken hold of.
    [InlineData("100 60 500 900", true, 30, 1, "100 60 500 900")]
    [InlineData("100 50 500 900", true, 30, 1, "100 62 500 900")]
    [InlineData("100 50 500 900", true, 60, 1, "100 90 500 900")]
    // On other displays it comes into sight whole.
    [InlineData("-400 500 500 900", false, 30, 1, "0 180 500 900")]
    [InlineData("100 100 2000 900", true, 30, 1, "688 87 544 967")]
    [InlineData("100 100 500 1040", true, 30, 1, "100 100 500 1040")]
    [InlineData("100 100 500 1040", false, 30, 1, "688 87 544 967")]
    public void A_window_opens_where_the_player_finds_it(string left, bool areSameDisplays, int titleBar, float scale, string opens)
    {
        var last = left.Split(' ').Select(int.Parse).ToArray();
        // The last place is made from a width and a height, but the display from its four edges:
        // 1080 is its lower edge, as 180 + 900 and 680 + 400 show.
        var place = WindowPlace.Find(SKRectI.Create(last[0], last[1], last[2], last[3]), areSameDisplays, new(0, 30, 1920, 1080), titleBar,
            scale);
        // At −400 a window 500 wide still shows 100 points and stays, while at −430 only 70 are
        // left and it moves to 0. Above the window at least 32 points are kept free, or the whole
        // title bar if that is higher: 30 + 32 = 62 and 30 + 60 = 90. A window without a usable
        // place is centred, as in (1920 − 544) / 2 = 688.
        Assert.Equal(opens, $"{place.Left} {place.Top} {place.Width} {place.Height}");
    }

    /// <summary>
    /// SDL calls Look through a plain function pointer, so it can't capture locals. These two
    /// fields carry the folder in and the answer out.
    /// </summary>
    static string folder = "";
    static bool isKept;

    [Fact]
    public unsafe void A_closed_window_goes_only_after_its_place_is_kept_even_in_the_copy()
    {
        folder = Directory.CreateTempSubdirectory("parlour").FullName;
        using (var host = Silent())
        using (var app = new App(host, new Store(folder)))
        {
            host.Show();
            // A watch is called as an event is being added, not when the host takes it from the
            // queue. So Look sees the folder just as it is when the window disappears.
            SDL_AddEventWatch(&Look, 0);
            Post(new() { type = (uint)SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST });
            Post(new() { type = (uint)SDL_EventType.SDL_EVENT_QUIT });
            host.Run(app);
        }
        Directory.Delete(folder, true);
        Assert.True(isKept);

        [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
        static SDLBool Look(nint data, SDL_Event* e)
        {
            // Nothing else has changed that would be worth a copy.
            if (e->Type == SDL_EventType.SDL_EVENT_WINDOW_HIDDEN)
                isKept = Directory.GetFiles(folder, "copy-*").Length > 0;
            // SDL ignores what a watch returns.
            return true;
        }
    }

    [Fact]
    public void A_closed_terminal_ends_the_game_as_its_window_does()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "A window has no terminal there.");
        var (wasHeard, wasLate) = (false, false);
        // Else it would end the tests, too.
        using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, signal => signal.Cancel = wasHeard = true);
        using var host = Silent();
        using var app = new App(host, new Store());
        // A way out if the signal doesn't end the run: the test then fails on wasLate instead of
        // hanging.
        App.Timers.Add(Patience, 1, () =>
        {
            wasLate = true;
            host.Quit();
        });
        host.Run(app, () => Process.Start("sh", ["-c", $"kill -HUP {Environment.ProcessId}"]));
        // The game may be the first to hear it.
        Assert.SkipUnless(SpinWait.SpinUntil(() => wasHeard, 1000), "The tests were started so that no terminal ends them.");
        Assert.False(wasLate);
    }

    sealed class Question : SceneObject
    {
        public int Asked;

        /// <summary>
        /// Counts the question and answers yes in one go, since the count is above 0 as soon as it
        /// is raised.
        /// </summary>
        protected override bool AsksBeforeClosing() => ++Asked > 0;
    }

    /// <summary>
    /// A close request asks once and is held back, so the run goes on until the twentieth step ends
    /// it. That Quit must not ask again, so Asked stays at 1. The system's wish asks nobody and
    /// ends the run before step 20.
    /// </summary>
    [Theory]
    [InlineData(SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED, 1)]
    [InlineData(SDL_EventType.SDL_EVENT_QUIT, 0)]
    public void Only_the_player_is_asked_before_the_window_closes_not_the_system(SDL_EventType wish, int asked)
    {
        using var host = Silent();
        using var app = new App(host, new Store());
        var question = App.Scenes.Add(new Question());
        var steps = 0;
        App.Timers.AddUpdate(() =>
        {
            if (++steps == 20)
                host.Quit();
        });
        Post(new() { type = (uint)wish });
        host.Run(app);
        Assert.Equal((asked, asked > 0), (question.Asked, steps == 20));
    }

    /// <summary>Elsewhere Alt+Enter fills the screen. With the other keys Alt changes nothing.</summary>
    [Theory]
    [InlineData(SDL_Keycode.SDLK_RETURN, SDL_Keymod.SDL_KMOD_NONE, 1)]
    [InlineData(SDL_Keycode.SDLK_RETURN, SDL_Keymod.SDL_KMOD_LALT, 0)]
    [InlineData(SDL_Keycode.SDLK_KP_ENTER, SDL_Keymod.SDL_KMOD_RALT, 0)]
    [InlineData(SDL_Keycode.SDLK_SPACE, SDL_Keymod.SDL_KMOD_LALT, 1)]
    public void Enter_presses_no_button_together_with_Alt(SDL_Keycode key, SDL_Keymod held, int clicks)
    {
        using var host = Silent();
        using var app = new App(host, new Store());
        var (button, heard) = (App.Root.AddChild(new Button()), 0);
        button.Resize(200, 60);
        button.Click.Add(() => heard++);
        // The key goes to what has the focus, so this has to come before the run handles the
        // event.
        App.Stage.Focus = button;
        Post(new() { key = new() { type = SDL_EventType.SDL_EVENT_KEY_DOWN, key = key, mod = held } });
        // Runs for a fixed time, because that no click came can be shown only by waiting for it.
        RunFor(0.2, host, app);
        Assert.Equal(clicks, heard);
    }

    [Theory]
    [InlineData(SDL_Keymod.SDL_KMOD_NONE, Key.Left)]
    [InlineData(SDL_Keymod.SDL_KMOD_NUM, Key.Digit4)]
    public void Without_Num_Lock_the_number_pad_has_arrows(SDL_Keymod held, Key expected)
    {
        Assert.SkipWhen(OperatingSystem.IsMacOS(), "A Mac has no Num Lock.");
        using var host = Silent();
        using var app = new App(host, new Store());
        // SDL itself is asked which key code the pad's 4 has with these modifiers, so the event
        // carries what a real press would.
        var (heard, key) = (Key.None, SDL_GetKeyFromScancode(SDL_Scancode.SDL_SCANCODE_KP_4, held, true));
        Post(new() { key = new() { type = SDL_EventType.SDL_EVENT_KEY_DOWN, key = key, mod = held } });
        // The key is kept by the condition itself, as it may be gone from the input again by the
        // time the run has ended.
        RunUntil(() => (heard = App.Input.Keys.FirstOrDefault()) != Key.None, host, app);
        Assert.Equal(expected, heard);
    }

    /// <summary>A window that nobody sees, with a sound driver that plays to nobody or doesn't exist.</summary>
    static WindowHost Silent(string sound = "dummy")
    {
        // SDL chooses its drivers when it is initialized, so the hints must be set before the host
        // is made. They belong to the whole process, so both are set anew here and don't depend on
        // what an earlier test has left.
        SDL_SetHint("SDL_VIDEO_DRIVER", "dummy");
        SDL_SetHint("SDL_AUDIO_DRIVER", sound);
        return new("test");
    }

    /// <summary>
    /// SDL copies the event into its queue, so the address of a parameter is enough.
    /// </summary>
    static unsafe void Post(SDL_Event happens) => SDL_PushEvent(&happens);

    /// <summary>
    /// Only announces a device. What is then opened depends on the driver hint.
    /// </summary>
    static void PlugIn() =>
        Post(new() { adevice = new() { type = SDL_EventType.SDL_EVENT_AUDIO_DEVICE_ADDED, which = (SDL_AudioDeviceID)1 } });

    /// <summary>Runs until something has happened that is due soon, or the test's patience is at an end.</summary>
    static void RunUntil(Func<bool> hasHappened, WindowHost host, App app)
    {
        // It doesn't fail when the time is up but simply ends the run, so the caller has to check
        // afterwards what it waited for.
        App.Timers.AddUpdate(() =>
        {
            if (hasHappened())
                host.Quit();
        });
        RunFor(Patience, host, app);
    }

    /// <summary>Ends the run also while the window is hidden, when the game's own timers rest.</summary>
    static void RunFor(double seconds, WindowHost host, App app)
    {
        // Fires once, on a thread of the pool, so Quit comes from another thread than the one that
        // runs the host. Disposing it after the run keeps a late call away from the next run.
        using var end = new Timer(_ => host.Quit(), null, TimeSpan.FromSeconds(seconds), Timeout.InfiniteTimeSpan);
        host.Run(app);
    }

    /// <summary>
    /// Asks before the first step, so nothing is stepped if it has already happened. Unlike
    /// RunUntil it fails by itself when the patience is at an end.
    /// </summary>
    static void GoUntil(Func<bool> hasHappened, App app)
    {
        for (var clock = Stopwatch.StartNew(); !hasHappened(); Go(app))
            Assert.InRange(clock.Elapsed.TotalSeconds, 0, Patience);
    }

    /// <summary>
    /// One frame without the host's loop. The sleep gives the sound device real time in which to
    /// play.
    /// </summary>
    static void Go(App app)
    {
        app.Step();
        Thread.Sleep(50);
    }
}
