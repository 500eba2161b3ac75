namespace Parlour.Tests.Engine;

/// <summary>Starts a run with the tests' own small package.</summary>
static class Toolkit
{
    static Toolkit()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            if (Directory.Exists(Path.Combine(folder.FullName, "resources", "Ui", "Sample")))
                Resources.MoreFolders.Add(Path.Combine(folder.FullName, "resources"));
    }

    /// <summary>Makes the tests' own files known, which the static constructor does at the first call of anything here.</summary>
    public static void UseFiles() { }

    public static App Start()
    {
        var app = new App(new HeadlessHost(), new Store());
        UI.Sample.SampleBinder.BindAll();
        Package.Add("Ui/Sample");
        return app;
    }

    /// <summary>Shows a component of the package in a window, with its opening over.</summary>
    public static T Open<T>() where T : Component
    {
        var pane = (T)Package.CreateObject("Sample", typeof(T).Name[2..])!;
        new Window { ContentPane = pane }.Show();
        HeadlessHost.Run(1);
        return pane;
    }

    /// <summary>How dark the letters in a field are: the least green of its pixels, without those of the caret before them.</summary>
    public static int Ink(TextInput field)
    {
        HeadlessHost.Run(1);
        using var picture = SKBitmap.FromImage(HeadlessHost.Picture());
        var area = field.LocalToGlobal(field.Area);
        return Enumerable.Range((int)area.Left + 4, (int)area.Width - 4)
            .Min(x => Enumerable.Range((int)area.Top, (int)area.Height).Min(y => (int)picture.GetPixel(x, y).Green));
    }

    /// <summary>The largest difference of one colour in any pixel.</summary>
    public static int Difference(SKImage a, SKImage b)
    {
        using var one = SKBitmap.FromImage(a);
        using var two = SKBitmap.FromImage(b);
        var left = one.GetPixelSpan();
        var right = two.GetPixelSpan();
        Assert.Equal(left.Length, right.Length);
        var most = 0;
        for (var i = 0; i < left.Length; i++)
            most = Math.Max(most, Math.Abs(left[i] - right[i]));
        return most;
    }
}
