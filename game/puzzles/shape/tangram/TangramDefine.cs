namespace Parlour;

/// <summary>What differs between the three tangrams on screen.</summary>
public static class TangramDefine
{
    /// The longer side of a board.
    const float BoardSize = 520;
    /// How many tints lie between a game's two colours.
    const int Tints = 9;

    /// <summary>How large a unit of the level is on the stage.</summary>
    public static float GridWidth(TangramLevelData level) => BoardSize / Math.Max(level.columnCount, level.lineCount);

    /// <summary>Where a piece's tint lies between the game's two colours, from 0 to 1. Neighbours in the list lie far apart.</summary>
    public static float Tint(int index) => index * 4 % Tints / (Tints - 1f);

    /// <summary>A piece's colour in a theme.</summary>
    public static SKColor ColorOf(GameName game, int index, Palette palette) =>
        Color.Mix(palette[Games.Look(game) + ".lacquer"], palette[Games.Look(game) + ".companion"], Tint(index));

    /// <summary>The tray of a level's pieces.</summary>
    public static WaitingTray WaitingArea(GameName game, TangramLevelData level)
    {
        var (scale, wellHeight) = game switch
        {
            GameName.TANGRAM => (0.25f, 130),
            GameName.TANGRAM_SHAPES => (0.45f, 170),
            _ => (0.3f, 130),
        };
        var grid = GridWidth(level);
        var sizes = level.lstPolygon.Select(piece => new SKSize(piece.Bounds.Width * grid, piece.Bounds.Height * grid));
        return new([.. sizes], scale, wellHeight);
    }

    /// <summary>The picture of an animal's eyes and marks, in units of the board.</summary>
    public static string MarksPath(int mode, int level) => $"pictures/animals/{mode}_{level}";
}
