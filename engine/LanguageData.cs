using System.Runtime.InteropServices;

namespace Parlour.Engine;

/// <summary>ICU, the tables of all languages that .NET takes from a Linux system. Parlour brings its own texts and formats.</summary>
public static class LanguageData
{
    /// The versions that .NET would take.
    const int Oldest = 50, Newest = 100;

    /// <summary>
    /// Lets .NET do without them where the system has none: it would end the program without a word. This has to come before anything
    /// asks for a language.
    /// </summary>
    public static void DoWithout()
    {
        if (!OperatingSystem.IsLinux())
            return;
        for (var version = Newest; version >= Oldest; version--)
            if (NativeLibrary.TryLoad("libicuuc.so." + version, out _))
                return;
        AppContext.SetSwitch("System.Globalization.Invariant", true);
    }
}
