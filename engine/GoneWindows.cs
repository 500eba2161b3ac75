using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Parlour.Engine;

/// <summary>
/// X11's library ends a program that asks about a window which has gone. But SDL asks about the frame that a window manager puts round the
/// game's window, and a busy one may just have taken it away.
/// </summary>
static unsafe class GoneWindows
{
    const int BadWindow = 3;

    static delegate* unmanaged<nint, nint, int> before;
    static nint own;

    /// <summary>
    /// Lets the game live on, but not without its own window: nobody could see or close it. Under other systems than X11 nothing happens.
    /// </summary>
    public static void Forgive(SDL_Window* window)
    {
        own = (nint)SDL_GetNumberProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0);
        if (own != 0 && NativeLibrary.TryLoad("libX11.so.6", out var library)
            && NativeLibrary.TryGetExport(library, "XSetErrorHandler", out var set))
            before = ((delegate* unmanaged<delegate* unmanaged<nint, nint, int>, delegate* unmanaged<nint, nint, int>>)set)(&Answer);
    }

    [UnmanagedCallersOnly]
    static int Answer(nint display, nint error)
    {
        // An error begins with its type, the display, the window and the request, each as wide as an address. Then comes its number.
        var (window, number) = (((nint*)error)[2], ((byte*)error)[4 * sizeof(nint)]);
        return number == BadWindow && window != own ? 0 : before(display, error);
    }
}
