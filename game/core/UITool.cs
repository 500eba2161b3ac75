namespace Parlour;

/// <summary>Adds UI packages once, and removes them when the puzzle side starts anew.</summary>
public static class UITool
{
    sealed class Packages
    {
        /// By name, with whether a restart removes it.
        public readonly Dictionary<string, bool> Loaded = [];
        public readonly Dictionary<string, List<Action>> Loading = [];
    }

    static Dictionary<string, bool> _lstLoadedUIPackage => App.One<Packages>().Loaded;
    static Dictionary<string, List<Action>> _lstLoadingUIPackage => App.One<Packages>().Loading;

    /// <summary>Makes sure that a package is there, then calls back: both inside this call.</summary>
    /// <exception cref="DirectoryNotFoundException">There is no such package. The next call tries again.</exception>
    public static void LoadUIPackage(string packageName, Action onComplete, bool isChangeSceneAutoDispose = true)
    {
        if (_lstLoadedUIPackage.ContainsKey(packageName))
        {
            onComplete();
            return;
        }

        if (_lstLoadingUIPackage.TryGetValue(packageName, out var waiting) && !waiting.Contains(onComplete))
        {
            waiting.Add(onComplete);
            return;
        }

        _lstLoadingUIPackage[packageName] = [onComplete];
        try
        {
            Package.Add(GamePath.UI + packageName);
        }
        catch
        {
            _lstLoadingUIPackage.Remove(packageName);
            throw;
        }

        _lstLoadedUIPackage[packageName] = isChangeSceneAutoDispose;
        // A room's sounds have the name of its package.
        Resources.PrepareSounds(GamePath.SOUND + packageName);
        AddUiPackageCompleted(packageName);
    }

    public static void AddUiPackageCompleted(string packageName)
    {
        if (!_lstLoadingUIPackage.Remove(packageName, out var waiting))
            return;
        foreach (var complete in waiting)
            complete();
    }

    public static void RemovePackage(string packageName)
    {
        _lstLoadedUIPackage.Remove(packageName);
        Package.Remove(packageName);
    }

    public static void RemoveAllUiPackage()
    {
        foreach (var name in _lstLoadedUIPackage.Where(p => p.Value).Select(p => p.Key).ToArray())
            RemovePackage(name);
    }
}
