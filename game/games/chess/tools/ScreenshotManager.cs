namespace Parlour.Chess;

/// <summary>Keeps pictures of the screen in the data folder: for developers, who press S.</summary>
public sealed class ScreenshotManager
{
    const string SCREENSHOT_DIRECTORY = "Screenshots", NameForScreenType = "Screenshot";

    int startingScreenCounter = 1;

    public static ScreenshotManager Instance => App.One<ScreenshotManager>();

    public static string Folder => Path.Combine(App.Store.Folder ?? App.Host.Pictures, SCREENSHOT_DIRECTORY);

    /// <summary>Saves the next picture of a row.</summary>
    public void CaptureNext()
    {
        var file = CaptureWholeScreen($"{NameForScreenType} - Screen {startingScreenCounter++}");
        Log.Info($"Captured: {file}");
    }

    public static string CaptureWholeScreen(string name) => CaptureScreenshot(name, App.Root.Area);

    /// <summary>Saves a part of the screen. A file of that name is replaced.</summary>
    public static string CaptureScreenshot(string name, SKRect area)
    {
        var file = Path.Combine(Folder, name + ".png");
        using var picture = App.Root.Capture(App.Stage.Palette, 1, area);
        HeadlessHost.Save(picture, file);
        return file;
    }
}
