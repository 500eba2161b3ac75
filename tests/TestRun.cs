using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;
using Xunit.v3;

// What the game complains of is shown with a test that fails. Hundreds provoke errors on purpose, and theirs would bury it.
[assembly: CaptureConsole(CaptureOut = false), Parlour.Tests.TestRun]

namespace Parlour.Tests;

/// <summary>What holds for all tests.</summary>
[AttributeUsage(AttributeTargets.Assembly)]
sealed class TestRun : BeforeAfterTestAttribute
{
    /// What each running test's games complained of while they ended, on whatever thread.
    static readonly ConcurrentDictionary<string, ConcurrentQueue<string>> complaints = [];

    public override void Before(MethodInfo methodUnderTest, IXunitTest test) => complaints[test.UniqueID] = [];

    /// <summary>A test that failed may leave its game behind, and the next one on its thread couldn't begin.</summary>
    public override void After(MethodInfo methodUnderTest, IXunitTest test)
    {
        if (App.IsRunning)
            End(App.Current);
        complaints.TryRemove(test.UniqueID, out var heard);
        Assert.Empty(heard!);
    }

    /// <summary>The run ends whatever fails meanwhile. The test hears of it afterwards, so that its own failure is shown, too.</summary>
    public static void End(App run)
    {
        var noted = complaints.GetValueOrDefault(TestContext.Current.Test?.UniqueID ?? "");
        var heard = noted ?? [];
        Log.Written += Hear;
        run.Dispose();
        Log.Written -= Hear;
        // Whoever outlives its test, such as what a whole class shares, has to say it now.
        if (noted == null)
            Assert.Empty(heard);

        void Hear(LogEntry entry)
        {
            if (entry.Level != LogLevel.Info)
                heard.Enqueue(entry.Message);
        }
    }

    [ModuleInitializer]
    internal static void Begin()
    {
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
