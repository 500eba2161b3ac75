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

    /// <summary>The scale of a piece in the tray: the same for all, but never too large for its well.</summary>
    public static float NotPlacedSize(GameName game, SKSize piece, SKRect well)
    {
        var most = game switch
        {
            GameName.TANGRAM => 0.25f, GameName.TANGRAM_SHAPES => 0.45f, _ => 0.3f,
        };
        return Math.Min(most, Math.Min((well.Width - 8) / piece.Width, (well.Height - 12) / piece.Height));
    }

    public static (string Page, float WellHeight) WaitingArea(GameName game, int pieces) =>
        game == GameName.TANGRAM_SHAPES ? (WaitingTray.ShapesPage, 170) : ($"{pieces}", 130);

    /// <summary>The picture of an animal's eyes and marks, in units of the board.</summary>
    public static string MarksPath(int mode, int level) => $"pictures/animals/{mode}_{level}";
}
