using System.Diagnostics;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Parlour.Engine;

/// <summary>Where the window stands, kept from one run to the next.</summary>
public sealed unsafe class WindowPlace
{
    const int LeastWidth = 240, LeastHeight = 426;
    const string PlaceKey = "window.place", DisplaysKey = "window.displays";

    /// So many seconds must the window stand still for its place to count.
    const double Settled = 0.3;

    readonly SDL_Window* window;
    SDL_Rect place, seen;
    long seenSince;
    bool isMaximised;

    internal WindowPlace(SDL_Window* window)
    {
        this.window = window;
        SDL_SetWindowMinimumSize(window, LeastWidth, LeastHeight);
    }

    /// <summary>What the window's place refers to. Wayland names none, so one from there means nothing elsewhere.</summary>
    static string Displays
    {
        get
        {
            var all = SDL_GetCurrentVideoDriver() ?? "";
            using var displays = SDL_GetDisplays();
            for (var i = 0; i < displays?.Count; i++)
            {
                SDL_Rect bounds;
                SDL_GetDisplayBounds(displays[i], &bounds);
                all += $" {bounds.x},{bounds.y},{bounds.w},{bounds.h}";
            }
            return all;
        }
    }

    /// <summary>
    /// Where the window opens. It comes back where the player left it, be it partly outside. On other displays than then it comes into
    /// sight.
    /// </summary>
    /// <param name="last">Where it was left; empty on a first run.</param>
    /// <param name="areSameDisplays">It was left on the displays of today.</param>
    /// <param name="room">What of its display is free for windows.</param>
    /// <param name="titleBar">The height of its title bar, 0 where that isn't known yet.</param>
    /// <param name="scale">How large the player wishes everything on this display.</param>
    public static SKRectI Find(SKRectI last, bool areSameDisplays, SKRectI room, int titleBar, float scale)
    {
        if (areSameDisplays && Fits()
            && last.Left > room.Left - last.Width + 80 && last.Left < room.Right - 80
            && last.Top >= room.Top + titleBar && last.Top < room.Bottom - 80)
            return last;

        room.Top += Math.Max(titleBar, (int)(32 * scale));
        if (last.Width == 0 || !Fits())
        {
            // As on a first run: as large as the design, or as the display allows.
            scale = Math.Min(scale, Math.Min(room.Width * 0.95f / Root.DesignWidth, room.Height * 0.95f / Root.DesignHeight));
            last.Size = new((int)(Root.DesignWidth * scale), (int)(Root.DesignHeight * scale));
            last.Location = new(room.Left + (room.Width - last.Width) / 2, room.Top + (room.Height - last.Height) / 2);
        }
        last.Location = new(Math.Clamp(last.Left, room.Left, room.Right - last.Width),
            Math.Clamp(last.Top, room.Top, room.Bottom - last.Height));
        return last;

        bool Fits() => last.Width <= room.Width && last.Height <= room.Height;
    }

    internal void Restore()
    {
        var kept = App.Store.Text(PlaceKey).Split(' ').Select(word => int.TryParse(word, out var number) ? number : 0).ToArray();
        var last = kept is [var x, var y, > 0 and var width, > 0 and var height, ..] ? new SDL_Rect { x = x, y = y, w = width, h = height }
            : default;
        SDL_Rect room;

        // The window may have stood on a second display. Some window managers name the room on the first one only.
        var display = last.w > 0 ? SDL_GetDisplayForRect(&last) : SDL_GetPrimaryDisplay();
        if ((!SDL_GetDisplayUsableBounds(display, &room) || room.w < LeastWidth || room.h < LeastHeight)
            && !SDL_GetDisplayBounds(display, &room))
            return;

        // X11 tells it only of windows that are shown.
        int titleBar;
        SDL_GetWindowBordersSize(window, &titleBar, null, null, null);
        // X11 names the density only as a scale.
        var scale = SDL_GetWindowPixelDensity(window) > 1 ? 1 : SDL_GetWindowDisplayScale(window);
        var found = Find(Rect(last), App.Store.Text(DisplaysKey) == Displays, Rect(room), titleBar, scale);
        place = new() { x = found.Left, y = found.Top, w = found.Width, h = found.Height };
        SDL_SetWindowSize(window, place.w, place.h);
        SDL_SetWindowPosition(window, place.x, place.y);
        if (kept is [_, _, _, _, 1])
            SDL_MaximizeWindow(window);

        static SKRectI Rect(SDL_Rect rect) => SKRectI.Create(rect.x, rect.y, rect.w, rect.h);
    }

    /// <summary>
    /// Notes where the window stands between the edges of the display. A maximised one may have its new size a moment before it says
    /// that it is maximised, so a place counts once it has lasted. Minimised, it no longer says so.
    /// </summary>
    internal void Note()
    {
        var state = SDL_GetWindowFlags(window);
        isMaximised = (state & SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) != 0;
        var isFullScreen = (state & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;
        SDL_Rect now;
        SDL_GetWindowPosition(window, &now.x, &now.y);
        SDL_GetWindowSize(window, &now.w, &now.h);
        if (!now.Equals(seen))
            (seen, seenSince) = (now, Stopwatch.GetTimestamp());
        else if (Stopwatch.GetElapsedTime(seenSince).TotalSeconds > Settled && !isMaximised && !isFullScreen)
            place = now;
    }

    internal void Keep()
    {
        App.Store.Set(PlaceKey, $"{place.x} {place.y} {place.w} {place.h}{(isMaximised ? " 1" : "")}");
        App.Store.Set(DisplaysKey, Displays);
    }
}
