using System.Diagnostics;
using SDL;
using static SDL.SDL3;

namespace Parlour.Engine;

/// <summary>Where the window stands, kept from one run to the next.</summary>
sealed unsafe class WindowPlace
{
    const int LeastWidth = 240, LeastHeight = 426;
    const string PlaceKey = "window.place", DisplaysKey = "window.displays";

    /// So many seconds must the window stand still for its place to count.
    const double Settled = 0.3;

    readonly SDL_Window* window;
    SDL_Rect place, seen;
    long seenSince;
    bool isMaximised;

    public WindowPlace(SDL_Window* window)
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
    /// The window comes back where the player left it, be it partly outside. On other displays than then it comes into sight.
    /// </summary>
    public void Restore()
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
        place = last;
        if (App.Store.Text(DisplaysKey) != Displays || last.w > room.w || last.h > room.h
            || last.x <= room.x - last.w + 80 || last.x >= room.x + room.w - 80
            || last.y < room.y + titleBar || last.y >= room.y + room.h - 80)
        {
            // X11 names the density only as a scale.
            var wished = SDL_GetWindowPixelDensity(window) > 1 ? 1 : SDL_GetWindowDisplayScale(window);
            titleBar = Math.Max(titleBar, (int)(32 * wished));
            room.y += titleBar;
            room.h -= titleBar;
            if (last.w == 0 || last.w > room.w || last.h > room.h)
            {
                // As on a first run: as large as the design, or as the display allows.
                var scale = Math.Min(wished, Math.Min(room.w * 0.95f / Root.DesignWidth, room.h * 0.95f / Root.DesignHeight));
                place.w = (int)(Root.DesignWidth * scale);
                place.h = (int)(Root.DesignHeight * scale);
                place.x = room.x + (room.w - place.w) / 2;
                place.y = room.y + (room.h - place.h) / 2;
            }
            place.x = Math.Clamp(place.x, room.x, room.x + room.w - place.w);
            place.y = Math.Clamp(place.y, room.y, room.y + room.h - place.h);
        }

        SDL_SetWindowSize(window, place.w, place.h);
        SDL_SetWindowPosition(window, place.x, place.y);
        if (kept is [_, _, _, _, 1])
            SDL_MaximizeWindow(window);
    }

    /// <summary>
    /// Notes where the window stands between the edges of the display. A maximised one may have its new size a moment before it says
    /// that it is maximised, so a place counts once it has lasted. Minimised, it no longer says so.
    /// </summary>
    public void Note()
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

    public void Keep()
    {
        App.Store.Set(PlaceKey, $"{place.x} {place.y} {place.w} {place.h}{(isMaximised ? " 1" : "")}");
        App.Store.Set(DisplaysKey, Displays);
    }
}
