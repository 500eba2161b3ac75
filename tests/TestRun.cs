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
        // Tests hold the shared threads. What a game does beside them, such as rendering a sound, has to begin at once all the same.
        ThreadPool.SetMinThreads(100, 100);
        // One test plays for an hour, and none for longer.
        HeadlessHost.LongestRun = 4000;
        // Levels from the editors' tests would show up among the real ones, and get in the way of another run.
        LevelFiles.Folder = Directory.CreateTempSubdirectory("parlour").FullName;
        Resources.MoreFolders.Add(LevelFiles.Folder);
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Directory.Delete(LevelFiles.Folder, true);
    }
}
