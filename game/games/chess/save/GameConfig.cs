namespace Parlour.Chess;

/// <summary>What chess is made of: its boards, themes and music.</summary>
public static class GameConfig
{
    public const string MiniBoards = "bundle/Chess/mini", DailyBoards = "bundle/Chess/daily";

    public static readonly DesignTheme[] boardThemes =
    [
        new("meadow", DesignTheme.Type.Board, 0), new("walnut", DesignTheme.Type.Board, 10), new("harbour", DesignTheme.Type.Board, 20),
        new("rose", DesignTheme.Type.Board, 30), new("slate", DesignTheme.Type.Board, 45), new("amber", DesignTheme.Type.Board, 60),
    ];

    public static readonly DesignTheme[] pieceThemes =
    [
        new("chess", DesignTheme.Type.Pieces, 0), new("chess2", DesignTheme.Type.Pieces, 15), new("chess3", DesignTheme.Type.Pieces, 30),
        new("chess4", DesignTheme.Type.Pieces, 50),
    ];

    /// <summary>Of these tracks another one comes each time; a scene in the list after it has its own.</summary>
    public static readonly string[] randomMusic = ["Sound/Chess/music1", "Sound/Chess/music2", "Sound/Domino/music1"];
    public static readonly (string scene, string music)[] scenesMusicList = [(ChessRoom.Menu, defaultMenuMusic)];
    public const string defaultMenuMusic = "Sound/Chess/music_menu", menuClickSfx = "click";

    static readonly Lazy<string[]> mini = new(() => Lines(MiniBoards)), daily = new(() => Lines(DailyBoards));

    /// <summary>The boards as text, one a line.</summary>
    public static string[] miniGamesArray => mini.Value;
    public static string[] dailyGamesArray => daily.Value;

    /// <summary>Reads one of the boards; null when it is missing or broken, which the log tells.</summary>
    public static CustomBoard? ReadBoard(string[] boards, int index)
    {
        try
        {
            if (index >= 0 && index < boards.Length)
                return Json.ReadRecord<CustomBoard>(boards[index]);
            Log.Error($"There is no chess board {index + 1}.");
        }
        catch (System.Text.Json.JsonException failure)
        {
            Log.Error($"The chess board {index + 1} can't be read", failure);
        }
        return null;
    }

    static string[] Lines(string path) => Resources.Text(path)?.Split('\n', StringSplitOptions.RemoveEmptyEntries) ?? [];
}
