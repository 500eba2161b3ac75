/*
 * Times two chores apart from drawing; both benchmarks share one app, whose store writes to a
 * temporary folder that is deleted once the app is disposed of.
 */
using BenchmarkDotNet.Attributes;

namespace Parlour.Benchmarks;

/// <summary>What happens all the time besides drawing.</summary>
[MemoryDiagnoser]
public class Everyday
{
    App app = null!;
    string folder = "";
    int number;

    [GlobalSetup]
    public void Open()
    {
        folder = Directory.CreateTempSubdirectory("parlour").FullName;
        app = new App(new HeadlessHost(), new Store(folder));
        Parlour.Start.Prepare();
    }

    [GlobalCleanup]
    public void Close()
    {
        app.Dispose();
        Directory.Delete(folder, true);
    }

    [Benchmark(Description = "ten settings written in one frame")]
    public void Settings()
    {
        // The number grows with every write, so a setting is not handed the value it got in the
        // run before.
        for (var i = 0; i < 10; i++)
            App.Store.Set("benchmark" + i, ++number);
        App.Store.Flush();
    }

    [Benchmark(Description = "a dialog opened and closed")]
    public void Dialog()
    {
        WindowManager.Open(WindowId.CONFIRM, null, "Is this fast?", () => { });
        WindowManager.Close(WindowId.CONFIRM);
        app.Step();
    }
}
