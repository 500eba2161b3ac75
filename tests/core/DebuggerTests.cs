/*
 * Drives the debug console as a user would, with clicks and keys on a game without a window. Each
 * test adds a Debugger to the scenes, opens the large frame by clicking the small button, and
 * reads the result from the controls. The log, the instruction field and the information pages are
 * covered in turn.
 */
using Parlour.UI.Debug;

namespace Parlour.Tests;

public class DebuggerTests
{
    /// <summary>
    /// Looked up anew at each use; Single also fails if there were two frames or none directly
    /// under the root.
    /// </summary>
    static UIDebugFrame Frame => App.Root.Children.OfType<UIDebugFrame>().Single();
    static UIDebugBtn Small => App.Root.Children.OfType<UIDebugBtn>().Single();

    [Fact]
    public void The_log_is_counted_filtered_and_shown_whole()
    {
        using var game = new TestGame();
        var console = App.Scenes.Add(new Debugger());
        Log.Warning("careful");
        Log.Error("broken", new InvalidOperationException("why"));
        Log.Info("by the way");
        // The harmless line logged last doesn't take back the colour of the error; only clearing
        // the log does.
        Assert.Equal("#FF8A8A", Small.title.Color);

        HeadlessHost.Click(Small);
        Assert.Equal(["Info [1]", "Warning [1]", "Error [1]"],
            new[] { Frame.tglInfo, Frame.tglWarning, Frame.tglError }.Select(t => t.Title));
        HeadlessHost.Click(Frame.tglWarning);
        // The toggle hides the warning and leaves two lines, but its title goes on counting it.
        Assert.Equal(2, Frame.lstLog.ItemCount);
        Assert.Equal("Warning [1]", Frame.tglWarning.Title);
        HeadlessHost.Click((Element)Frame.lstLog.Children[0]);
        Assert.Contains("InvalidOperationException", Frame.frmDetail.txtDetail.Text);

        // Another place in the list, and it is still the same line.
        HeadlessHost.Click(Frame.tglWarning);
        // The warning is back above the error, so the selected line has moved from 0 to 1.
        Assert.Equal(1, Frame.lstLog.SelectedIndex);
        HeadlessHost.Click(Frame.tglError);
        // Hiding the selected line leaves nothing selected, yet its details stay readable.
        Assert.Equal(-1, Frame.lstLog.SelectedIndex);
        Assert.Contains("InvalidOperationException", Frame.frmDetail.txtDetail.Text);

        HeadlessHost.Click(Frame.btnClear);
        Assert.Equal(0, Frame.lstLog.ItemCount);
        Assert.Equal("#FFFFFF", Small.title.Color);
        HeadlessHost.Click(Frame.btnFps);
        Assert.False(Frame.Visible);

        for (var i = 0; i < 1200; i++)
            Log.Info($"line {i}");
        HeadlessHost.Click(Small);
        // Of the 1200 lines only 1000 are kept, which bounds the list however long a game runs.
        Assert.Equal(1000, Frame.lstLog.ItemCount);
        console.Destroy();
        Assert.Empty(App.Root.Children.OfType<UIDebugFrame>());
    }

    [Fact]
    public void Instructions_go_to_whoever_takes_them()
    {
        using var game = new TestGame();
        var console = App.Scenes.Add(new Debugger());
        var taken = new List<string>();

        console.gmInstructionHandleCallback = text =>
        {
            taken.Add(text);
            return true;
        };

        HeadlessHost.Click(Small);
        // The click gives the field the focus, without which the text that follows wouldn't arrive
        // there.
        HeadlessHost.Click(Frame.tfGMInstruction);
        App.Input.PostText("gold 5");
        HeadlessHost.Press(Key.Enter);
        Assert.Equal(["gold 5"], taken);
        // The callback answered true, and the field is emptied for the next instruction.
        Assert.Equal("", Frame.tfGMInstruction.Text);
    }

    [Fact]
    public void Every_page_opens_and_its_actions_work()
    {
        using var game = new TestGame();
        App.Scenes.Add(new Debugger());
        HeadlessHost.Click(Small);
        HeadlessHost.Click(Frame.btnQuality);
        Assert.Contains("[highest]", Frame.txtInfo.Text);
        HeadlessHost.Click(Frame.lstActions.Children[0]);
        Assert.Contains("[lowest]", Frame.txtInfo.Text);
        Assert.Equal(Quality.Plain, App.Stage.Quality);

        foreach (var page in new[] { Frame.btnMemory, Frame.btnSystem, Frame.btnScreen, Frame.btnEnvironment })
        {
            HeadlessHost.Click(page);
            Assert.Equal(page.Title + " Information", Frame.txtTitle.Text);
            // Goes through a copy, because an action may rebuild the list while it is being
            // walked.
            foreach (var action in Frame.lstActions.Children.ToArray())
                HeadlessHost.Click(action);
        }
        // Among the actions just clicked were full screen and quitting. The headless host only
        // notes the latter, so the test can go on and ask for it.
        Assert.True(App.Host.IsFullScreen);
        Assert.True(((HeadlessHost)App.Host).HasQuit);
        Assert.Empty(game.Complaints);
    }
}
