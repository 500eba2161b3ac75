namespace Parlour.Domino;

/// <summary>What both scenes of Domino know of the game that is played.</summary>
public sealed class StaticData
{
    public static StaticData inst => App.One<StaticData>();

    /// <summary>See <see cref="DominoRules.All"/>.</summary>
    public int gameType;

    public int playerCount = 2;

    /// <summary>The number of the hand that is played.</summary>
    public int handCount = 1;

    /// <summary>The points of all hands of this game.</summary>
    public int yourPoints, opponentPoints;

    /// <summary>The seat that ended the last hand.</summary>
    public int playerTurn;

    /// <summary>
    /// The player has laid a tile of this game by a click, or in any way after he was told how to click it. Whoever has only dragged one
    /// doesn't know yet that a click has to be short.
    /// </summary>
    public bool knowsClick;

    /// <summary>The board goes on with <see cref="savedGame"/>.</summary>
    public bool pleaseLoadMe;
    public SavedGame? savedGame;

    public DominoRules Rules => DominoRules.All[gameType];

    public static string SavedGameKey(int gameType) => $"savedgame_{gameType}";

    public void RefreshDataForNewGame()
    {
        App.Store.Delete(SavedGameKey(gameType));
        handCount = 1;
        yourPoints = opponentPoints = 0;
        playerCount = 2;
        knowsClick = false;
    }

    /// <summary>Gives points to one side. No total goes beyond the target, which ends the game.</summary>
    /// <returns>The game is over.</returns>
    public bool AddPoints(bool toYou, int points)
    {
        var target = Rules.pointsTarget;
        if (toYou)
            yourPoints = Math.Min(target, yourPoints + points);
        else
            opponentPoints = Math.Min(target, opponentPoints + points);
        return Math.Max(yourPoints, opponentPoints) == target;
    }

    /// <summary>Takes over the standing of a stored game; what an older one lacks stays as it is.</summary>
    public void Take(SavedGame game)
    {
        playerCount = game.Seats;
        handCount = Math.Max(1, game.HandCount ?? handCount);
        yourPoints = Math.Clamp(game.You ?? yourPoints, 0, Rules.pointsTarget - 1);
        opponentPoints = Math.Clamp(game.Opponent ?? opponentPoints, 0, Rules.pointsTarget - 1);
    }
}
