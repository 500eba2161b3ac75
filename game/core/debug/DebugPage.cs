/*
 * Builds the console's pages of information and puts them on its frame. Make reads the current
 * values into a new page of finished text and named actions, and Show writes that page over
 * whatever the frame held before. Running an action doesn't alter the page itself; the refresh
 * callback has to make and show another one for the new values to appear.
 */
using System.Runtime.InteropServices;
using Parlour.UI.Debug;

namespace Parlour;

/// <summary>A page of the developer's console that says something about the run and offers a few actions.</summary>
sealed record DebugPage(string Title, string[] Lines, params (string Name, Action Run)[] Actions)
{
    /// <summary>
    /// Values are read once, here, so a page that stands open doesn't follow them. Types without an
    /// arm of their own, Console included, get the environment page.
    /// </summary>
    public static DebugPage Make(DebugType type) => type switch
    {
        DebugType.Memory => new("Memory Information", [$"In use: {Megabytes(GC.GetTotalMemory(false))}"],
            ("Unload what isn't used", App.Stage.Forget), ("Collect garbage", () => GC.Collect())),
        DebugType.System => new("System Information",
        [
            $"Operating system: {RuntimeInformation.OSDescription}",
            $"System memory: {Megabytes(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes)}",
            $"Processor: {RuntimeInformation.ProcessArchitecture}",
            $"Processor count: {Environment.ProcessorCount}",
            $"Device model: {EmailTool.Model}",
            $"Device name: {Environment.MachineName}",
            "Device type: Desktop",
        ]),
        DebugType.Screen => new("Screen Information",
            [$"DPI: {App.Host.Dpi:0}", $"Resolution: {App.Host.Resolution.Width} x {App.Host.Resolution.Height}"],
            ("Full screen", () => App.Host.IsFullScreen = !App.Host.IsFullScreen)),
        DebugType.Quality => new("Quality Information",
            [$"Graphics quality: {App.Stage.Quality}{(App.Stage.Quality == Quality.Full ? " [highest]" : " [lowest]")}"],
            ("Lower the quality", () => App.Stage.Quality = Quality.Plain), ("Raise the quality", () => App.Stage.Quality = Quality.Full)),
        _ => new("Environment Information",
            [
                "Project: Parlour", $"Version: {typeof(DebugPage).Assembly.GetName().Version?.ToString(3)}",
                $"Runtime: {RuntimeInformation.FrameworkDescription}",
            ],
            ("Quit", App.Host.Quit)),
    };

    /// <param name="frame">The console.</param>
    /// <param name="refresh">Runs after an action, which may have changed what stands here.</param>
    public void Show(UIDebugFrame frame, Action refresh)
    {
        frame.txtTitle.Text = Title;
        frame.txtInfo.Text = string.Join("\n", Lines);
        // Set before ItemCount, because filling the list calls it, and it reads this page's
        // Actions by row.
        frame.lstActions.ItemRenderer = (index, button) =>
        {
            button.Width = 300;
            ((UIDebugBtn)button).Title = Actions[index].Name;
        };

        frame.lstActions.ItemCount = Actions.Length;
        // Pages share one list, and each Show adds a handler. Without clearing, a click would also
        // run the action at that row of pages shown earlier.
        frame.lstActions.ItemClick.Clear();
        frame.lstActions.ItemClick.Add(click =>
        {
            // The row's place in the list is its index in Actions, so both must keep the same
            // order.
            Actions[frame.lstActions.ItemIndex((Element)click.Data!)].Run();
            refresh();
        });
    }

    /// <summary>
    /// Counts in decimal millions and cuts off the rest: 1,999,999 bytes give "1 MB".
    /// </summary>
    static string Megabytes(long bytes) => $"{bytes / 1_000_000} MB";
}
