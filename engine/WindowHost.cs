using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Parlour.Engine;

/// <summary>No window can be opened here. The message says what helps.</summary>
public sealed class NoDisplayException(string reason) : Exception(
    $"Parlour needs a display, and none was found ({reason})."
    + " On a machine without one, put xvfb-run before the same command: it brings a virtual one.");

/// <summary>The system's window, its input and its sound.</summary>
public sealed unsafe class WindowHost : Host
{
    const int MostStepsMadeUp = 5;

    /// So long after the last change the screen counts as still, and a new sound device as ready.
    const double Settled = 0.3;

    readonly SDL_Window* window;
    readonly WindowPlace place;
    readonly Screen screen;
    readonly Stopwatch clock = Stopwatch.StartNew();
    Speaker? speaker;
    double lastChange, newDeviceSince;
    SDL_AudioDeviceID newDevice;
    bool isHidden, hasQuit, isDisposed, mustShowAll = true;

    /// <exception cref="NoDisplayException">There is no display.</exception>
    public WindowHost(string title)
    {
        // Without the first SDL shows the picture through OpenGL, which is slow where that is software. With the second
        // some window managers double every click.
        SDL_SetHint("SDL_FRAMEBUFFER_ACCELERATION"u8, "0"u8);
        SDL_SetHint("SDL_VIDEO_X11_XINPUT2"u8, "0"u8);
        // The press that brings the window to the front counts, too.
        SDL_SetHint("SDL_MOUSE_FOCUS_CLICKTHROUGH"u8, "1"u8);
        // The display may sleep until the window has the focus.
        SDL_SetHint("SDL_VIDEO_ALLOW_SCREENSAVER"u8, "1"u8);
        // Else closing the window would also arrive as the system's own wish to end the program, which nobody may answer with a question.
        SDL_SetHint("SDL_QUIT_ON_LAST_WINDOW_CLOSE"u8, "0"u8);
        // Without Num Lock the number pad has arrows. A Mac has no such key. The other two hold by themselves where nothing is said.
        if (!OperatingSystem.IsMacOS())
            SDL_SetHint("SDL_KEYCODE_OPTIONS"u8, "hide_numpad,french_numbers,latin_letters"u8);
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
            throw new NoDisplayException(SDL_GetError() ?? "");
        window = SDL_CreateWindow(title, 640, 1136,
            SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
        if (window == null)
            throw new NoDisplayException(SDL_GetError() ?? "");
        Language = FindLanguage() ?? Language;
        GoneWindows.Forgive(window);
        place = new(window);
        screen = new Screen();
        SDL_AddEventWatch(&DrawWhileDragged, 0);
    }

    public override DateTimeOffset Now => DateTimeOffset.Now;

    /// <summary>Opened at its first use, so that the first picture doesn't wait for it.</summary>
    public override Speaker Speaker => speaker ??= (Speaker?)DeviceSpeaker.Open() ?? new SilentSpeaker();

    public override string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set => SDL_SetClipboardText(value);
    }

    public override bool OpenLink(Uri address) =>
        address.Scheme is "https" or "mailto" && SDL_OpenURL(address.AbsoluteUri);

    public override void WantText(SKRect? field)
    {
        if (field is not { } at)
        {
            SDL_StopTextInput(window);
            return;
        }
        var (scale, offset) = InWindow;
        var area = new SDL_Rect
        {
            x = (int)(at.Left * scale + offset.X), y = (int)(at.Top * scale + offset.Y), w = (int)(at.Width * scale),
            h = (int)(at.Height * scale)
        };
        SDL_SetTextInputArea(window, &area, 0);
        SDL_StartTextInput(window);
    }

    public override SKSizeI Resolution
    {
        get
        {
            var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(window));
            return mode == null ? base.Resolution : new((int)(mode->w * mode->pixel_density), (int)(mode->h * mode->pixel_density));
        }
    }

    public override float Dpi => base.Dpi * SDL_GetWindowDisplayScale(window);

    public override bool IsFullScreen
    {
        get => (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;
        set => SDL_SetWindowFullscreen(window, value);
    }

    public override void Alert(string message)
    {
        // The program may be ended while the box is open.
        App.Store.Flush();
        // Nobody may be there to read it. The system hears of that only with the next events, and the box holds them up.
        SDL_EnableScreenSaver();
        SDL_PumpEvents();
        Tell(message);
    }

    /// <summary>The same before there is a window. Whoever started the program from a terminal reads it there too.</summary>
    public static void Tell(string message)
    {
        Log.Say(message);

        // The box takes the whole thread, so nobody else would hear that the program shall end.
        using var term = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End);
        static void End(PosixSignalContext signal) => Environment.Exit(0);

        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, "Parlour", message, null);
    }

    public override void Quit() => hasQuit = true;
    public override void GiveBackMemory() => FreeMemory.GiveBack();

    public override void SetIcon(SKBitmap picture)
    {
        // The picture's own order of colours differs between systems.
        var info = new SKImageInfo(picture.Width, picture.Height, SKColorType.Bgra8888, SKAlphaType.Unpremul);
        var surface = SDL_CreateSurface(info.Width, info.Height, SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888);
        using (var pixels = picture.PeekPixels())
            pixels.ReadPixels(info, (nint)surface->pixels, surface->pitch);
        SDL_SetWindowIcon(window, surface);
        SDL_DestroySurface(surface);
    }

    /// <summary>Shows the window with the stage as it is now.</summary>
    public void Show()
    {
        place.Restore();
        SDL_ShowWindow(window);
        Present();
    }

    /// <summary>Runs the game until it ends.</summary>
    /// <param name="app">The game.</param>
    /// <param name="onFirstPicture">Runs once the player sees something.</param>
    public void Run(App app, Action? onFirstPicture = null)
    {
        // Logging out, Ctrl+C and a closed terminal end the game without a question, but only after it has saved.
        using var term = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End);
        void End(PosixSignalContext signal) => signal.Cancel = hasQuit = true;

        var behind = 0.0;
        var last = clock.Elapsed.TotalSeconds;
        while (!hasQuit)
        {
            var now = clock.Elapsed.TotalSeconds;
            // After a stall at most a few steps are made up, or one long frame would lead to the next.
            behind = Math.Min(behind + now - last, Time.Step * MostStepsMadeUp);
            last = now;
            // They come before the press that has woken a still screen: after it they would swallow the first pictures of its motion.
            for (; behind >= 2 * Time.Step && !isHidden && !hasQuit; behind -= Time.Step)
                app.Step();

            TakeEvents(app);
            if (isHidden)
            {
                // Nobody can see anything and the game is paused: sleep until something happens.
                SDL_WaitEventTimeout(null, 1000);
                last = clock.Elapsed.TotalSeconds;
                continue;
            }
            TakeUpNewDevice();
            place.Note();
            if (behind >= Time.Step && !hasQuit)
            {
                behind -= Time.Step;
                app.Step(Present);
            }
            if (onFirstPicture != null && !mustShowAll)
            {
                onFirstPicture();
                onFirstPicture = null;
            }
            Sleep(Time.Step - behind - (clock.Elapsed.TotalSeconds - now));
        }
        place.Keep();
        (speaker as DeviceSpeaker)?.Rest();
        // The window goes last: where its display has gone, as at logging out, the system's library ends the program with it.
        app.Quit();
        SDL_HideWindow(window);
    }

    public override void Dispose()
    {
        // The run ends its host, and so does whoever made it.
        if (isDisposed)
            return;
        isDisposed = true;
        speaker?.Dispose();
        screen.Dispose();
        SDL_DestroyWindow(window);
        SDL_Quit();
    }

    void Present()
    {
        // The surface belongs to the window and may be another one after every resize. While it is made, a window that starts
        // maximised takes its new size; SDL misses that and would stay with the old one.
        var surface = SDL_GetWindowSurface(window);
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        if (width <= 0 || height <= 0)
            return;
        if (surface != null && (surface->w != width || surface->h != height))
        {
            SDL_DestroyWindowSurface(window);
            surface = SDL_GetWindowSurface(window);
            mustShowAll = true;
        }
        if (surface == null || surface->w != width || surface->h != height)
            return;

        screen.Resize(new(width, height));
        var damage = screen.Draw();
        if (mustShowAll)
            damage = [new(0, 0, width, height)];
        if (damage.Count == 0)
            return;
        lastChange = clock.Elapsed.TotalSeconds;
        var rects = stackalloc SDL_Rect[damage.Count];

        for (var i = 0; i < damage.Count; i++)
        {
            var rect = damage[i];
            rects[i] = new() { x = rect.Left, y = rect.Top, w = rect.Width, h = rect.Height };
            for (var row = rect.Top; row < rect.Bottom; row++)
            {
                var offset = rect.Left * 4;
                NativeMemory.Copy((byte*)screen.Pixels + row * screen.RowBytes + offset,
                    (byte*)surface->pixels + row * surface->pitch + offset, (nuint)(rect.Width * 4));
            }
        }

        SDL_UpdateWindowSurfaceRects(window, rects, damage.Count);
        mustShowAll = false;
    }

    /// <summary>
    /// Windows holds the loop as long as the player drags the window or its border. SDL then asks for a picture at every step by an
    /// event that is marked with a 1.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool DrawWhileDragged(nint data, SDL_Event* e)
    {
        if (e->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && e->window.data1 == 1 && App.IsRunning && App.Host is WindowHost host)
        {
            host.mustShowAll = true;
            App.Guard(host.Present);
        }
        return true;
    }

    /// <summary>
    /// Waits for the next step. Only what moves needs it to the tenth of a millisecond. A still screen sleeps for a few steps at once,
    /// which it then makes up together, unless something happens before.
    /// </summary>
    void Sleep(double seconds)
    {
        var isMoving = clock.Elapsed.TotalSeconds - lastChange < Settled;
        var end = clock.Elapsed.TotalSeconds + seconds;
        var whole = isMoving ? (int)(seconds * 1000) - 1 : (int)((seconds + Time.Step * (MostStepsMadeUp - 2)) * 1000);
        if (whole > 0)
            SDL_WaitEventTimeout(null, whole);
        if (isMoving && end - clock.Elapsed.TotalSeconds is > 0 and var rest)
            SDL_DelayPrecise((ulong)(rest * 1e9));
    }

    /// <summary>The display stays awake only for a player who looks at the game.</summary>
    static void Pause(App app, bool paused)
    {
        app.Pause(paused);
        if (paused)
            SDL_EnableScreenSaver();
        else
            SDL_DisableScreenSaver();
    }

    void TakeEvents(App app)
    {
        SDL_Event e;
        while (SDL_PollEvent(&e))
        {
            // What happens is answered with the next step, not when a still screen would wake. A mouse that passes by has time.
            if (e.Type != SDL_EventType.SDL_EVENT_MOUSE_MOTION)
                lastChange = clock.Elapsed.TotalSeconds;
            switch (e.Type)
            {
                case SDL_EventType.SDL_EVENT_QUIT:
                    hasQuit = true;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                    app.Close();
                    if (!hasQuit)
                        ComeForward();
                    break;

                case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED or SDL_EventType.SDL_EVENT_WINDOW_HIDDEN:
                    isHidden = true;
                    Pause(app, true);
                    (speaker as DeviceSpeaker)?.Rest();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_RESTORED or SDL_EventType.SDL_EVENT_WINDOW_SHOWN:
                    isHidden = false;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
                    mustShowAll = true;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                    Pause(app, true);
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                    isHidden = false;
                    Pause(app, false);
                    break;

                case SDL_EventType.SDL_EVENT_AUDIO_DEVICE_ADDED when speaker is SilentSpeaker && !e.adevice.recording:
                    (newDevice, newDeviceSince) = (e.adevice.which, clock.Elapsed.TotalSeconds);
                    break;
                case SDL_EventType.SDL_EVENT_AUDIO_DEVICE_REMOVED when speaker is DeviceSpeaker device && device.IsLost(e.adevice.which):
                    device.HandOver(speaker = new SilentSpeaker());
                    (newDevice, newDeviceSince) = (SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, clock.Elapsed.TotalSeconds);
                    break;

                // On a Mac a press on the title bar arrives as well, without a window.
                case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when e.button.Button == SDLButton.SDL_BUTTON_LEFT && e.button.windowID != 0:
                    App.Input.PostPress(ToStage(e.button.x, e.button.y));
                    break;
                case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when e.button.Button == SDLButton.SDL_BUTTON_LEFT:
                    App.Input.PostRelease(ToStage(e.button.x, e.button.y));
                    break;
                case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                    App.Input.PostMove(ToStage(e.motion.x, e.motion.y));
                    break;

                case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                    App.Input.PostWheel(ToStage(e.wheel.mouse_x, e.wheel.mouse_y), e.wheel.y);
                    break;

                case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                    App.Input.PostText(Marshal.PtrToStringUTF8((nint)e.text.text) ?? "");
                    break;
                // Elsewhere Alt+Enter fills the screen. Nobody means a button with it.
                case SDL_EventType.SDL_EVENT_KEY_DOWN when (e.key.mod & SDL_Keymod.SDL_KMOD_ALT) == 0 || ToKey(e.key.key) != Key.Enter:
                    App.Input.PostKey(ToKey(e.key.key), ToModifiers(e.key.mod), e.key.repeat);
                    break;
            }
        }
    }

    /// <summary>The task bar closes windows that are minimised or lie behind others. Nobody would see there what the game asks.</summary>
    void ComeForward()
    {
        // A maximised one would shrink.
        if ((SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_MINIMIZED) != 0)
            SDL_RestoreWindow(window);
        SDL_RaiseWindow(window);
        // Also where a window can't come back by itself the game goes on, or it would never take the player's next press for an answer.
        isHidden = false;
    }

    /// <summary>
    /// Lets headphones play on that were plugged in only now. Many systems make them the default device only after they have told of
    /// them. What comes while the window is hidden waits until it is back.
    /// </summary>
    void TakeUpNewDevice()
    {
        if (newDevice == 0 || clock.Elapsed.TotalSeconds - newDeviceSince < Settled)
            return;
        if (speaker is SilentSpeaker silent && DeviceSpeaker.Open(newDevice) is { } device)
            silent.HandOver(speaker = device);
        newDevice = 0;
    }

    /// <summary>How the stage lies in the window's own units, which are larger than pixels on a dense display.</summary>
    (float Scale, SKPoint Offset) InWindow
    {
        get
        {
            var density = SDL_GetWindowPixelDensity(window);
            int width, height;
            SDL_GetWindowSizeInPixels(window, &width, &height);
            var (scale, offset) = Stage.Fit(new(width, height));
            return (scale / density, new(offset.X / density, offset.Y / density));
        }
    }

    SKPoint ToStage(float x, float y)
    {
        var (scale, offset) = InWindow;
        return new((x - offset.X) / scale, (y - offset.Y) / scale);
    }

    /// <summary>The first language that the player has chosen in the system; null where there is none.</summary>
    static string? FindLanguage()
    {
        using var chosen = SDL_GetPreferredLocales();
        if (chosen is not { Count: > 0 })
            return null;
        // Some systems name the script, as in "zh-Hant", others only the country.
        var parts = $"{PtrToStringUTF8(chosen[0].language)}-{PtrToStringUTF8(chosen[0].country)}".Split('-');
        var isTraditional = parts.Any(part => part is "Hant" or "TW" or "HK" or "MO") && !parts.Contains("Hans");
        return parts[0] == "zh" && isTraditional ? "zh-Hant" : parts[0];
    }

    static KeyModifiers ToModifiers(SDL_Keymod mod) =>
        ((mod & SDL_Keymod.SDL_KMOD_SHIFT) != 0 ? KeyModifiers.Shift : KeyModifiers.None)
        | ((mod & (SDL_Keymod.SDL_KMOD_CTRL | SDL_Keymod.SDL_KMOD_GUI)) != 0 ? KeyModifiers.Control : KeyModifiers.None);

    static Key ToKey(SDL_Keycode key) => key switch
    {
        SDL_Keycode.SDLK_ESCAPE or SDL_Keycode.SDLK_AC_BACK => Key.Escape,
        SDL_Keycode.SDLK_TAB => Key.Tab,
        SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER => Key.Enter,
        SDL_Keycode.SDLK_SPACE => Key.Space,
        SDL_Keycode.SDLK_LEFT => Key.Left,
        SDL_Keycode.SDLK_RIGHT => Key.Right,
        SDL_Keycode.SDLK_UP => Key.Up,
        SDL_Keycode.SDLK_DOWN => Key.Down,
        SDL_Keycode.SDLK_BACKSPACE => Key.Backspace,
        SDL_Keycode.SDLK_DELETE => Key.Delete,
        SDL_Keycode.SDLK_HOME => Key.Home,
        SDL_Keycode.SDLK_END => Key.End,
        SDL_Keycode.SDLK_PAGEUP => Key.PageUp,
        SDL_Keycode.SDLK_PAGEDOWN => Key.PageDown,
        >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z => Key.A + (int)(key - SDL_Keycode.SDLK_A),
        >= SDL_Keycode.SDLK_0 and <= SDL_Keycode.SDLK_9 => Key.Digit0 + (int)(key - SDL_Keycode.SDLK_0),
        // Only a Mac still tells the number pad's digits apart.
        SDL_Keycode.SDLK_KP_0 => Key.Digit0,
        >= SDL_Keycode.SDLK_KP_1 and <= SDL_Keycode.SDLK_KP_9 => Key.Digit1 + (int)(key - SDL_Keycode.SDLK_KP_1),
        _ => Key.Other,
    };
}
