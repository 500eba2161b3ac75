using System.Runtime.InteropServices;

namespace Parlour.Engine;

/// <summary>The memory of the libraries that draw, as the C library hands it out.</summary>
public static unsafe class NativeHeap
{
    /// <summary>
    /// Lets large blocks, such as pictures and music, go back to the system as soon as they are free. By default GNU's library learns from
    /// each one to keep larger ones for later: in an hour of play that is as much as the whole game.
    /// </summary>
    public static void GiveBackLargeBlocks()
    {
        const int mmapThreshold = -3, bytes = 1 << 18;
        if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libc.so.6", out var library)
            && NativeLibrary.TryGetExport(library, "mallopt", out var set))
            ((delegate* unmanaged<int, int, int>)set)(mmapThreshold, bytes);
    }
}
