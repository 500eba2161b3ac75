namespace Parlour.Chess;

/// <summary>How far the player has come with the mini boards.</summary>
public static class MinigameManager
{
    public const int BUTTONS_PER_PAGE = 20;

    static GameData Data => GDManager.Instance.Data;
    static int _numberOfMiniGames => GameConfig.miniGamesArray.Length;

    /// <summary>Makes the stored progress fit the boards that there are.</summary>
    public static void Prepare()
    {
        Data.lastMiniGameUnlocked = Math.Clamp(Data.lastMiniGameUnlocked, 0, Math.Max(0, _numberOfMiniGames - 1));
        while (Data.miniGamesStars.Count < _numberOfMiniGames)
            Data.miniGamesStars.Add(0);
    }

    /// <summary>Opens the board that follows a won one.</summary>
    public static void UnlockMiniGame(int gameID)
    {
        if (gameID < _numberOfMiniGames && gameID > Data.lastMiniGameUnlocked)
            Data.lastMiniGameUnlocked = gameID;
    }

    /// <summary>The best result counts.</summary>
    public static void SaveStarsForMiniGame(int gameID, int starsWon)
    {
        Prepare();
        Data.miniGamesStars[gameID] = Math.Max(Data.miniGamesStars[gameID], starsWon);
    }

    /// <summary>Makes a board the one that is played next. False when there is no such board.</summary>
    public static bool Choose(int gameID)
    {
        if (GameConfig.ReadBoard(GameConfig.miniGamesArray, gameID) is not { } board)
            return false;
        board.miniGameID = gameID;
        (GDManager.Instance.otherBoard, GDManager.Instance.lastMiniGamePlayed) = (board, gameID);
        return true;
    }

    /// <summary>Forgets all progress, for those who try the game out.</summary>
    public static void Test_ResetMiniGamesProgress()
    {
        GDManager.Instance.lastMiniGamePlayed = -1;
        Data.lastMiniGameUnlocked = 0;
        Data.miniGamesStars.Clear();
        Prepare();
    }
}
