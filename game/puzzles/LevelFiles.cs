namespace Parlour;

/// <summary>Writes levels to where the game reads them: for level makers and editors.</summary>
public static class LevelFiles
{
    /// <param name="path">The resource path, with the file's ending.</param>
    /// <param name="text">The level.</param>
    public static void Write(string path, string text)
    {
        var file = Path.Combine(Resources.Folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text.TrimEnd('\n') + "\n");
    }
}
