namespace Parlour;

/// <summary>What differs between the three tangrams on screen.</summary>
public static class TangramDefine
{
    /// <summary>The side of a board of ten by ten.</summary>
    public const float BoardSize = 540;

    /// <summary>The scale of pieces in the tray.</summary>
    public static float NotPlacedSize(GameName game) => game switch
    {
        GameName.TANGRAM => 0.25f, GameName.TANGRAM_SHAPES => 0.45f, _ => 0.3f,
    };

    public static (string Page, float WellHeight) WaitingArea(GameName game, int pieces) =>
        game == GameName.TANGRAM_SHAPES ? (WaitingTray.ShapesPage, 170) : ($"{pieces}", 130);

    /// <summary>The picture of an animal's eyes and marks, in units of the board.</summary>
    public static string MarksPath(int mode, int level) => $"pictures/animals/{mode}_{level}";
}
