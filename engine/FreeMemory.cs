using System.Runtime.InteropServices;

namespace Parlour.Engine;

/// <summary>Hands memory that nobody needs back to the system. Left alone, the program would keep most of it for later.</summary>
public static unsafe class FreeMemory
{
    /// <summary>
    /// Lets large blocks of the libraries that draw go back as soon as they are free. By default GNU's C library learns from each one to
    /// keep larger ones: in an hour of play that is as much as the whole game. Smaller ones stay, since new memory takes the system long.
    /// </summary>
    public static void GiveBackLargeBlocks()
    {
        const int mmapThreshold = -3, bytes = 1 << 22;
        if (Find("mallopt") is var set and not 0)
            ((delegate* unmanaged<int, int, int>)set)(mmapThreshold, bytes);
    }

    /// <summary>Gives back all that is free now. That takes about a frame, so it belongs between two screens.</summary>
    public static void GiveBack()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        PictureMemory.Clear();
        if (Find("malloc_trim") is var trim and not 0)
            ((delegate* unmanaged<nint, int>)trim)(0);
    }

    /// <summary>A function of GNU's C library; 0 where there is another one.</summary>
    static nint Find(string function) =>
        OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libc.so.6", out var library)
        && NativeLibrary.TryGetExport(library, function, out var found) ? found : 0;
}
