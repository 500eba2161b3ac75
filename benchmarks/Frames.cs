/*
 * Times three frames of one scene that differ only in what is touched beforehand: the whole stage,
 * one small shape, or nothing. Open builds the scene once for each Density and draws it a first
 * time. Every benchmark then runs a full step of the app with the drawing inside it, so input,
 * timers and layout count too.
 */
using BenchmarkDotNet.Attributes;

namespace Parlour.Benchmarks;

/// <summary>Frames of a screen as full as the hub: thirty tiles with pictures and texts.</summary>
[MemoryDiagnoser]
public class Frames
{
    App app = null!;
    Screen screen = null!;
    Component pane = null!;
    Graph moving = null!;
    float angle;

    /// <summary>1 is an ordinary display, 2 a dense one.</summary>
    [Params(1, 2)]
    public int Density;

    [GlobalSetup]
    public void Open()
    {
        app = new App(new HeadlessHost(), new Store());
        pane = new Component();
        pane.Resize(Root.DesignWidth, Root.DesignHeight);
        pane.AddChild(new Graph { Surface = Surface.Table });
        string[] pictures = ["oneline", "curves", "flow", "sudoku", "tangram", "maze"];
        for (var i = 0; i < 30; i++)
        {
            var tile = pane.AddChild(new Button());
            // Five columns and six rows: tile 7 stands in column 2 of row 1, at x = 20 + 2 * 122 =
            // 264 and y = 104 + 140 = 244.
            tile.MoveTo(20 + i % 5 * 122, 104 + i / 5 * 140);
            tile.Resize(110, 120);
            Add(tile, new Graph { Surface = Surface.Tile, Radius = 20 }, 0, 0, 110, 120);
            Add(tile, new Picture { Address = "pictures/" + pictures[i % pictures.Length] }, 10, 10, 90, 70);
            Add(tile, new TextField { Text = "Puzzle " + i, Style = TextStyle.Named["label"], Align = Align.Center }, 0, 84, 110, 24);
        }
        moving = Add(pane, new Graph { Surface = Surface.Tile, Radius = 12 }, 280, 500, 60, 60);
        new Window { ContentPane = pane, Motions = WindowMotion.None }.Show();
        screen = new Screen();
        // Only the window grows with the density; the tiles keep their design coordinates.
        screen.Resize(new(640 * Density, 1136 * Density));
        // The first picture is drawn here, so that its cost doesn't fall into a measured frame.
        screen.Draw();

        static T Add<T>(Component to, T child, float x, float y, float width, float height) where T : Element
        {
            child.MoveTo(x, y);
            child.Resize(width, height);
            return to.AddChild(child);
        }
    }

    [GlobalCleanup]
    public void Close()
    {
        screen.Dispose();
        app.Dispose();
    }

    [Benchmark(Description = "everything drawn anew")]
    public void Everything()
    {
        App.Stage.RedrawAll();
        app.Step(() => screen.Draw());
    }

    [Benchmark(Description = "one tile moves")]
    public void OneTile()
    {
        // The angle lives on between calls, so the shape really moves in each frame, to and fro
        // between x = 240 and x = 320.
        angle += 0.1f;
        moving.MoveTo(280 + MathF.Sin(angle) * 40, 500);
        app.Step(() => screen.Draw());
    }

    [Benchmark(Description = "nothing changes")]
    public void Nothing() => app.Step(() => screen.Draw());
}
