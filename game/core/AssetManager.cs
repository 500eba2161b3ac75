namespace Parlour;

/// <summary>
/// Loads resources by path and hands them to a callback: at once, and with null for what is missing, so callers test what
/// they get.
/// </summary>
public static class AssetManager
{
    public static void LoadTextAsset(string txtPath, Action<string?> callback)
    {
        var text = Resources.Text(txtPath);
        if (text == null)
            Log.Info($"There is no text {txtPath}.");
        callback(text);
    }

    public static void LoadPrefab<T>(string abPath, Action<T?> callback) where T : class
    {
        var template = Resources.Make<T>(abPath);
        if (template == null)
            Log.Error($"There is no template {abPath}.");
        callback(template);
    }

    /// <summary>Finds a picture, or one of a sheet, and hands over the address under which it can be shown.</summary>
    public static void LoadAtlas(string imgPath, Action<string?> callback, string imageName = "")
    {
        var address = imageName.Length == 0 ? imgPath : GamePath.GetUiExternalUrl(imgPath, imageName);
        if (Pictures.Get(address, App.Stage.Palette) != null)
        {
            callback(address);
            return;
        }
        Log.Error($"There is no picture to load from {imgPath}.");
        if (imageName.Length > 0)
            Log.Error($"The sheet has no \"{imageName}\".");
        callback(null);
    }

    public static void LoadAudioClip(string path, Action<Clip?> callback)
    {
        var clip = Resources.Sound(path);
        // One that can't be read has been named with the line.
        if (clip == null && !Resources.Has(path))
            Log.Error($"There is no sound {path}.");
        callback(clip);
    }

    /// <summary>Loads a resource of any type: a text, a sound, or what a template or material is made of.</summary>
    /// <param name="url">The path.</param>
    /// <param name="callback">Gets the resource.</param>
    /// <param name="isAysnc">Calls back in a later frame, and not at all for what is missing.</param>
    public static void LoadResource<T>(string url, Action<T?> callback, bool isAysnc = false) where T : class
    {
        if (isAysnc)
        {
            Core.Inst.Start(LoadAsyncResource(url, callback));
            return;
        }
        var resource = Get<T>(url);
        if (resource == null)
            Log.Info($"The resource {url} can't be loaded.");
        callback(resource);
    }

    static IEnumerable<Wait> LoadAsyncResource<T>(string url, Action<T?> callback) where T : class
    {
        yield return Wait.NextFrame;
        if (Get<T>(url) is { } resource)
            callback(resource);
        else
            Log.Warning($"The resource {url} can't be loaded.");
    }

    static T? Get<T>(string url) where T : class =>
        typeof(T) == typeof(string) ? Resources.Text(url) as T : typeof(T) == typeof(Clip) ? Resources.Sound(url) as T
            : Resources.Make<T>(url);
}
