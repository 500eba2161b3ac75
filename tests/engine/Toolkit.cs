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

    public static App Start()
    {
        var app = new App(new HeadlessHost(), new Store());
        UI.Sample.SampleBinder.BindAll();
        Package.Add("Ui/Sample");
        return app;
    }
}
