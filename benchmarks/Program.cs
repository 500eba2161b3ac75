using BenchmarkDotNet.Columns;
using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Exporters;
using BenchmarkDotNet.Jobs;
using BenchmarkDotNet.Loggers;
using BenchmarkDotNet.Running;
using BenchmarkDotNet.Toolchains.InProcess.Emit;
using Parlour.Benchmarks;

switch (args)
{
    case ["presses"]: Presses.Print(); break;
    case ["bars"]: PrintBars(); break;
    // First, while nothing is warm yet and the other benchmarks' library isn't loaded.
    case []: PrintBars(); Compare(args); break;
    default: Compare(args); break;
}

static void PrintBars()
{
    Bars.Print();
    Presses.Print();
}

static void Compare(string[] args)
{
    // In this process: the game's own folder layout and native libraries are then just as they are in play.
    var config = new ManualConfig()
        .AddJob(Job.ShortRun.WithToolchain(InProcessEmitToolchain.Instance))
        .AddColumnProvider(DefaultColumnProviders.Instance)
        .AddLogger(ConsoleLogger.Default)
        .AddExporter(MarkdownExporter.Console);
    BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args.Length > 0 ? args : ["--filter", "*"], config);
}
