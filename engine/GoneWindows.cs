using System.Runtime.InteropServices;

namespace Parlour.Engine;

/// <summary>
/// X11's library ends a program that asks about a window which has gone. But SDL asks about the frame that a window manager puts round the
/// game's window, and a busy one may just have taken it away.
/// </summary>
static unsafe class GoneWindows
{
    const int BadWindow = 3;

    static delegate* unmanaged<nint, nint, int> before;

    /// <summary>Lets the game live on. SDL must have opened the display, or it would put its own answer over this one.</summary>
    public static void Forgive()
    {
        if (NativeLibrary.TryLoad("libX11.so.6", out var library) && NativeLibrary.TryGetExport(library, "XSetErrorHandler", out var set))
            before = ((delegate* unmanaged<delegate* unmanaged<nint, nint, int>, delegate* unmanaged<nint, nint, int>>)set)(&Answer);
    }

    [UnmanagedCallersOnly]
    static int Answer(nint display, nint error)
    {
        // Before the error's number stand its type, the display, the window and the request, each as wide as an address.
        var number = ((byte*)error)[4 * sizeof(nint)];
        return number == BadWindow ? 0 : before(display, error);
    }
}
