/*
 * Writes a level to the .json file that its game, level and stage numbers lead to, making missing
 * folders first and replacing an earlier file.
 */
using System.Text;

namespace Parlour;

/// <summary>Writes levels to where the game reads them.</summary>
public static class ColorFillEditorTool
{
    public static void SavaLevelData(LevelData data, GameName gameName)
    {
        var file = Path.Combine(Resources.Folder, ColorFillLoadTool.Path(gameName, data.level, data.stage) + ".json");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, ColorFillLoadTool.Write(data), Encoding.UTF8);
    }
}
