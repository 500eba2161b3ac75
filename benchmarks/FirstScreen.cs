using BenchmarkDotNet.Attributes;

namespace Parlour.Benchmarks;

/// <summary>From an empty run to the first picture, with everything compiled already.</summary>
public class FirstScreen
{
    [Benchmark(Description = "start to the first screen")]
    public void Start()
    {
        using var app = new App(new HeadlessHost(), new Store());
        Parlour.Start.Begin();
        using var screen = new Screen();
        screen.Resize(new(640, 1136));
        app.Step(() => screen.Draw());
    }
}
