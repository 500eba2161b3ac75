/*
 * Keeps the recent log in memory and shows it, filtered by level, in a console that folds into a
 * small button. Log entries arrive through LogHandler, which only stores and counts them and marks
 * the view stale; Frame later rebuilds the list, and only while the console is open. The
 * constructor builds both views, Created connects them, and Destroyed undoes the subscription and
 * disposes of them. Pages other than the log are made by DebugPage.
 */
using Parlour.UI.Debug;

namespace Parlour;

/// <summary>
/// ShowPage casts the page controller's index to this type, so the order here must match the
/// controller's pages, with the log at 0.
/// </summary>
public enum DebugType { Console, Memory, System, Screen, Quality, Environment }

/// <summary>
/// A console over the game for its developers: the log, what the game runs on, and a line for instructions. It begins as a
/// small button with the frame rate, which turns yellow after a warning and red after an error.
/// </summary>
public sealed class Debugger : SceneObject
{
    /// More lines than anybody reads; older ones go.
    const int MostLines = 1000;
    const int InFront = 20_000;

    /// <summary>
    /// Records compare by value, so two equal messages within one second are equal. ShowLog
    /// therefore finds the chosen line by reference.
    /// </summary>
    sealed record LogData(string time, LogLevel type, string message, string stackTrace);

    readonly List<LogData> _logInformations = [];
    /// <summary>
    /// Holds a key for each level from the start, so the lookups need no check. It counts entries
    /// since the last Clear, including lines already dropped from the list.
    /// </summary>
    readonly Dictionary<LogLevel, int> counts = Enum.GetValues<LogLevel>().ToDictionary(level => level, _ => 0);
    readonly UIDebugFrame frame;
    readonly UIDebugBtn small;
    /// <summary>
    /// ShowLog looks up the level of each stored line here, so a level that is logged needs an
    /// entry.
    /// </summary>
    readonly Dictionary<LogLevel, UIDebugBtn> toggles;
    /// <summary>
    /// The lines that pass the filters, in the order of the rows. Row indexes refer to this list,
    /// not to _logInformations.
    /// </summary>
    List<LogData> shown = [];
    LogData? chosen;
    int _frameNumber;
    DateTimeOffset _lastShowFPSTime = App.Host.Now;
    /// <summary>
    /// Set by new entries, toggles and Clear. However many come within a frame, the list is rebuilt
    /// once.
    /// </summary>
    bool isStale = true;

    public Debugger()
    {
        UITool.LoadUIPackage("Debug", () => { }, isChangeSceneAutoDispose: false);
        small = App.Root.AddChild(UIDebugBtn.CreateInstance());
        frame = App.Root.AddChild(UIDebugFrame.CreateInstance());
        small.SortingOrder = frame.SortingOrder = InFront;
        Expand(false);
        toggles = new() { [LogLevel.Info] = frame.tglInfo, [LogLevel.Warning] = frame.tglWarning, [LogLevel.Error] = frame.tglError };
    }

    /// <summary>Takes the instructions that are typed in.</summary>
    public Func<string, bool>? gmInstructionHandleCallback { get; set; }

    protected override void Created()
    {
        Keep();
        Log.Written += LogHandler;
        small.Click.Add(() => Expand(true));
        frame.btnFps.Click.Add(() => Expand(false));
        frame.btnConfirm.Click.Add(Submit);
        frame.tfGMInstruction.Submit.Add(Submit);
        frame.btnClear.Click.Add(Clear);

        foreach (var toggle in toggles.Values)
        {
            toggle.Selected = true;
            toggle.Click.Add(() => isStale = true);
        }

        frame.lstLog.ItemRenderer = RenderLine;
        frame.lstLog.ItemClick.Add(() => Choose(shown[frame.lstLog.SelectedIndex]));
        frame.ctrlPage.Changed.Add(ShowPage);
        ShowFps(0);
    }

    protected override void Destroyed()
    {
        Log.Written -= LogHandler;
        small.Dispose();
        frame.Dispose();
    }

    protected override void Frame()
    {
        _frameNumber++;
        var passed = (App.Host.Now - _lastShowFPSTime).TotalSeconds;
        // Averages over the time that really passed: 90 frames in 1.5 seconds show as 60.
        if (passed >= 1)
        {
            ShowFps((int)(_frameNumber / passed));
            (_frameNumber, _lastShowFPSTime) = (0, App.Host.Now);
        }
        if (isStale && frame.Visible)
            ShowLog();
    }

    /// <summary>
    /// The worst level counted decides, so one error keeps the colour red until Clear, even after
    /// its line has been dropped.
    /// </summary>
    Color FpsColor => ColorOf(counts[LogLevel.Error] > 0 ? LogLevel.Error : counts[LogLevel.Warning] > 0 ? LogLevel.Warning
        : LogLevel.Info);

    static Color ColorOf(LogLevel type) => type switch { LogLevel.Error => "#FF8A8A", LogLevel.Warning => "#FFE066", _ => "#FFFFFF" };

    void Expand(bool isWhole) => (frame.Visible, small.Visible) = (isWhole, !isWhole);

    void LogHandler(LogEntry entry)
    {
        counts[entry.Level]++;
        // Makes room before adding, so the list never exceeds MostLines.
        if (_logInformations.Count == MostLines)
            _logInformations.RemoveAt(0);
        _logInformations.Add(new(App.Host.Now.ToString("HH:mm:ss"), entry.Level, entry.Message, entry.Stack ?? ""));
        isStale = true;
        ColorFps();
    }

    void ShowFps(int fps)
    {
        small.Title = frame.btnFps.Title = $"FPS:{fps}";
        ColorFps();
    }

    void ColorFps() => small.title.Color = frame.btnFps.title.Color = FpsColor;

    void Clear()
    {
        _logInformations.Clear();
        foreach (var type in counts.Keys)
            counts[type] = 0;
        // Otherwise the detail would still show a line that is gone from the log.
        Choose(null);
        ColorFps();
        isStale = true;
    }

    void ShowLog()
    {
        isStale = false;
        foreach (var (type, toggle) in toggles)
            toggle.Title = $"{type} [{counts[type]}]";
        // Must be replaced before ItemCount is set below, since RenderLine reads it by index. A
        // chosen line that is filtered out gives the index -1, but stays chosen and is found again
        // when its level returns.
        shown = [.. _logInformations.Where(line => toggles[line.type].Selected)];
        // The chosen line stays the same one, wherever the filters put it.
        frame.lstLog.SelectedIndex = shown.FindIndex(line => ReferenceEquals(line, chosen));
        frame.lstLog.ItemCount = shown.Count;
    }

    void RenderLine(int index, Component row)
    {
        var (line, item) = (shown[index], (UIDebugLogRow)row);
        // Line breaks become spaces to keep a row to one line; the detail shows the message
        // unchanged.
        item.title.Text = $"[{line.type}] [{line.time}] {line.message.ReplaceLineEndings(" ")}";
        item.title.Color = ColorOf(line.type);
    }

    void Choose(LogData? line)
    {
        chosen = line;
        frame.frmDetail.txtDetail.Text = line == null ? "" : $"{line.message}\n\n{line.stackTrace}";
        frame.frmDetail.ScrollPane!.ScrollTo(0, 0, false);
    }

    /// <summary>
    /// Passes itself as the refresh, so after an action the page is made anew with current values.
    /// Index 0 is the log, which ShowLog fills.
    /// </summary>
    void ShowPage()
    {
        if (frame.ctrlPage.SelectedIndex is var index and > 0)
            DebugPage.Make((DebugType)index).Show(frame, ShowPage);
    }

    void Submit()
    {
        if (gmInstructionHandleCallback != null)
            gmInstructionHandleCallback(frame.tfGMInstruction.Text);
        else
            Log.Info("No gm instruction callback was registered!");
        // Emptied with or without a callback, ready for the next instruction.
        frame.tfGMInstruction.Text = "";
    }
}
