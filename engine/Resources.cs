using System.Collections.Concurrent;
using System.Text.Json;

namespace Parlour.Engine;

/// <summary>
/// The game's files by path without extension, such as "bundle/levelData" or "Sound/finish". A missing one gives
/// null: whoever asks knows what that means.
/// </summary>
public static class Resources
{
    static readonly ConcurrentDictionary<string, Func<object>> Templates = [];
    static readonly ConcurrentDictionary<string, Clip?> Clips = [];
    static readonly string[] TextEndings = [".txt", ".json", ".xml"];

    /// <summary>
    /// The folder of the files. While developing that is the repository's own, so that a change is seen at the next
    /// start without a build; an installed game has it beside the program.
    /// </summary>
    public static string Folder { get; } = Find();

    /// <summary>Further folders, looked through after the first: for files that the game itself doesn't need.</summary>
    public static ConcurrentBag<string> MoreFolders { get; } = [];

    static IEnumerable<string> Folders => MoreFolders.Prepend(Folder);

    public static string? Text(string path) => File(path, TextEndings) is { } file ? System.IO.File.ReadAllText(file) : null;

    /// <summary>
    /// Makes something of a file's text. Null when the file is missing, or when it is broken: then the log names it with the line.
    /// </summary>
    /// <param name="path">The file's path without extension.</param>
    /// <param name="read">Reads the text, and throws at whatever is wrong with it.</param>
    public static T? Read<T>(string path, Func<string, T> read) where T : class
    {
        if (File(path, TextEndings) is not { } file)
            return null;
        try
        {
            return read(System.IO.File.ReadAllText(file));
        }
        catch (Exception failure)
        {
            Log.Error($"{file}({((failure as JsonException)?.LineNumber ?? 0) + 1}): {failure.Message}");
            return null;
        }
    }

    /// <summary>A sound, rendered from its score at the first use and kept.</summary>
    public static Clip? Sound(string path) => Clips.GetOrAdd(path, static path =>
    {
        if (File(path, ".snd") is not { } file)
            return null;
        try
        {
            return new Clip(path, Score.Parse(System.IO.File.ReadAllText(file)));
        }
        catch (FormatException failure)
        {
            Log.Error($"{file}: {failure.Message}");
            return null;
        }
    });

    /// <summary>Renders the short sounds of a folder in the background, before somebody wants to hear them.</summary>
    public static void PrepareSounds(string folder) => Task.Run(() =>
    {
        const float longest = 4;
        foreach (var file in Directory(folder) is { } found ? System.IO.Directory.GetFiles(found, "*.snd") : [])
            if (Sound($"{folder}/{Path.GetFileNameWithoutExtension(file)}") is { Length: <= longest } clip)
                clip.Prepare();
    });

    /// <summary>Enters a class that stands for an object template or a material of that path.</summary>
    public static void Register(string path, Func<object> make) => Templates[path] = make;

    /// <summary>Makes a new object from the template of that path.</summary>
    public static T? Make<T>(string path) where T : class => Templates.TryGetValue(path, out var make) ? make() as T : null;

    public static bool Has(string path) => Templates.ContainsKey(path) || File(path, [.. TextEndings, ".snd", ".svg"]) != null;

    /// <summary>The file of a path, with one of these endings; null when there is none.</summary>
    public static string? File(string path, params string[] endings)
    {
        // A path may come from stored or downloaded text and must not lead out of the folder.
        if (path.Contains("..") || Path.IsPathRooted(path))
            return null;
        return (from folder in Folders from ending in endings select Path.Combine(folder, path + ending))
            .FirstOrDefault(System.IO.File.Exists);
    }

    /// <summary>The folder of a path; null when there is none.</summary>
    public static string? Directory(string path) =>
        Folders.Select(folder => Path.Combine(folder, path)).FirstOrDefault(System.IO.Directory.Exists);

    static string Find()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            if (System.IO.Directory.Exists(Path.Combine(folder.FullName, "resources", "cfg")))
                return Path.Combine(folder.FullName, "resources");
        return Path.Combine(AppContext.BaseDirectory, "resources");
    }
}
