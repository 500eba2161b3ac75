using System.Globalization;
using System.Runtime.CompilerServices;

namespace Parlour.Tests;

/// <summary>What holds for all tests from the start on.</summary>
static class TestRun
{
    [ModuleInitializer]
    internal static void Begin()
    {
        // Hundreds of tests provoke errors on purpose. On the error stream they would bury the one that failed; whoever asks for
        // them hears them in TestGame.Complaints.
        Console.SetError(TextWriter.Null);
        // The tests expect the same of every computer, whatever region and language it is set to.
        Start.SetFormats();
        CultureInfo.DefaultThreadCurrentUICulture = CultureInfo.DefaultThreadCurrentCulture;
        // One test plays for an hour, and none for longer.
        HeadlessHost.LongestRun = 4000;
    }

    /// <summary>For tests of what follows from the player's language.</summary>
    public static void NeedLanguages() =>
        Assert.SkipWhen(CultureInfo.GetCultureInfo("de-AT").Parent.Name == "", "Without ICU .NET doesn't know which language is spoken where.");
}
