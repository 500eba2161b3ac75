namespace Parlour;

/// <summary>How a window is registered.</summary>
/// <param name="Id">Its identifier; there is at most one window of each at a time.</param>
/// <param name="PackageName">The UI package that holds its layout.</param>
/// <param name="WindowType">The class, made anew at every opening.</param>
/// <param name="Skin">Makes the content pane.</param>
/// <param name="Panel">Makes what stands above it, if anything does.</param>
/// <param name="CanClose">Closes together with all others.</param>
public sealed record WindowData(
    WindowId Id, string PackageName, Type WindowType, Func<Component> Skin, Func<Component>? Panel, bool CanClose);

/// <summary>Opens and closes the windows of the puzzle side.</summary>
public static class WindowManager
{
    sealed class Windows
    {
        public readonly Dictionary<WindowId, WindowData> Datas = [];
        public readonly Dictionary<WindowId, WindowExtend> Opening = [], Opened = [];
        /// From a window to the one that it hid.
        public readonly Dictionary<WindowId, WindowId> Hidden = [];
    }

    static Dictionary<WindowId, WindowData> _datas => App.One<Windows>().Datas;
    static Dictionary<WindowId, WindowExtend> _openingList => App.One<Windows>().Opening;
    static Dictionary<WindowId, WindowExtend> _openedList => App.One<Windows>().Opened;
    static Dictionary<WindowId, WindowId> _hideWindowList => App.One<Windows>().Hidden;

    public static void Add(WindowId id, string packageName, Type windowType, Func<Component> skin, Func<Component>? panel = null,
        bool canClose = true)
    {
        if (!_datas.TryAdd(id, new(id, packageName, windowType, skin, panel, canClose)))
            Log.Warning($"The window {id} is registered already.");
    }

    public static void Remove(WindowId id)
    {
        Close(id);
        _datas.Remove(id);
    }

    /// <summary>A window can be opened at all: a button that leads to a missing one should not be there.</summary>
    public static bool IsRegistered(WindowId id) => _datas.ContainsKey(id);

    /// <summary>
    /// Opens a window; all of it happens inside this call. A window that can't be built is taken away again, and then the
    /// completion isn't called.
    /// </summary>
    /// <param name="openId">Which one. If it is open already, nothing happens.</param>
    /// <param name="openComplete">Runs when the window stands.</param>
    /// <param name="values">What its constructor takes, in that order.</param>
    public static void Open(WindowId openId, Action? openComplete = null, params object?[] values)
    {
        Log.Info($"Open window {openId}");
        if (Opened(openId) || Opening(openId))
            return;
        if (!_datas.TryGetValue(openId, out var data))
        {
            Log.Warning($"There is no window {openId}.");
            return;
        }

        WindowExtend? window = null;
        try
        {
            window = (WindowExtend)Activator.CreateInstance(data.WindowType, values)!;
            _openingList[openId] = window;
            (window.skin, window.panel, window.windowId) = (data.Skin, data.Panel, openId);
            UITool.LoadUIPackage(data.PackageName, window.Show);
            _openedList[openId] = window;
            _openingList.Remove(openId);
        }
        catch (Exception failure)
        {
            Log.Error($"The window {openId} can't be opened",
                (failure as System.Reflection.TargetInvocationException)?.InnerException ?? failure);
            _openingList.Remove(openId);
            _openedList.Remove(openId);
            if (window != null)
                TakeAway(window);
            // The notice itself needs this one.
            if (openId != WindowId.CONFIRM)
                Trouble.Note();
            return;
        }

        openComplete?.Invoke();
    }

    /// <summary>Opens a window in place of another, which comes back when the first one closes.</summary>
    public static void OpenAndHideOther(WindowId openID, WindowId hideID, Action? onComplete = null, params object?[] values)
    {
        if (Opened(hideID))
        {
            _hideWindowList.Add(openID, hideID);
            HideWindow(hideID, true);
        }
        Open(openID, onComplete, values);
        if (!Opened(openID) && _hideWindowList.Remove(openID))
            HideWindow(hideID, false);
    }

    public static void Close(WindowId id)
    {
        if (Opening(id))
        {
            Log.Warning($"The window {id} is still opening, so it can't be closed.");
            return;
        }

        if (!_openedList.TryGetValue(id, out var window))
            return;
        if (_hideWindowList.Remove(id, out var hidden))
            HideWindow(hidden, false);

        // A window that fails at its end must not count as open for the rest of the run.
        if (!App.Guard(() => App.Root.HideWindowImmediately(window, dispose: !window.StaysAway()), window.Dispose))
            TakeAway(window);

        _openedList.Remove(id);
    }

    /// <summary>Shows a window again that has stayed away since it was closed.</summary>
    public static void BringBack(WindowExtend window)
    {
        _openedList[window.windowId] = window;
        window.Show();
    }

    public static void CloseAllWindow()
    {
        foreach (var id in _openedList.Keys.Where(id => _datas[id].CanClose).ToArray())
            Close(id);
    }

    public static void HideWindow(WindowId id, bool isHide)
    {
        if (!_openedList.TryGetValue(id, out var window))
            return;
        if (isHide)
            window.HideImmediately();
        else
            window.Show();
    }

    public static WindowExtend? Get(WindowId id) => _openedList.GetValueOrDefault(id) ?? _openingList.GetValueOrDefault(id);
    public static bool Opened(WindowId id) => _openedList.ContainsKey(id);
    public static bool Opening(WindowId id) => _openingList.ContainsKey(id);
    public static bool HasWindowOpened() => _openedList.Count + _openingList.Count > 0;

    /// <summary>A window may fail at its own end; what it has started must stop all the same.</summary>
    static void TakeAway(WindowExtend window)
    {
        App.Guard(window.Dispose);
        window.RemoveFromParent();
        Message.RemoveOwner(window);
        TimeManager.Remove(window);
    }
}
