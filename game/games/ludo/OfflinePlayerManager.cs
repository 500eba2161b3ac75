namespace Parlour.Ludo;

/// <summary>A player with its tokens.</summary>
public sealed class OfflinePlayerManager
{
    public enum OfflinePlayerMode { LOCAL_PLAYER, COMPUTER_PLAYER }

    public OfflinePlayerManager(int id, int color, string name, OfflinePlayerMode mode, bool isHomeOpen)
    {
        playerId = id;
        myTokensColor = color;
        playerName = name;
        playerMode = mode;
        isAllowToEnterTokenIntoHomePath = isHomeOpen;
        myTokens = [.. Enumerable.Range(0, 4).Select(i => new OfflineTokenHandler(this, i))];
    }

    /// <summary>The corner at which it sits, clockwise from the bottom left.</summary>
    public int playerId { get; }

    /// <summary>One of <see cref="GlobalStorage.playersColors"/>.</summary>
    public int myTokensColor { get; }

    public string playerName { get; }
    public OfflinePlayerMode playerMode { get; set; }
    public OfflineTokenHandler[] myTokens { get; }

    /// <summary>The last two rolls, the older one first; -1 where none counts.</summary>
    public int[] last2DiceValueArray { get; } = [-1, -1];

    /// <summary>In a quick game the home column opens when the player first sends somebody home.</summary>
    public bool isAllowToEnterTokenIntoHomePath { get; set; }

    public bool IsComputer => playerMode == OfflinePlayerMode.COMPUTER_PLAYER;

    public int TokensHome => myTokens.Count(token => token.currentPositionIndex == OfflineTokenHandler.FINAL_POSITION);

    /// <summary>No token is on its way, so only a six can help.</summary>
    public bool CheckIsAllTokenAtHomeOrAtFinalPos() => Array.TrueForAll(myTokens,
        token => token.currentPositionIndex is OfflineTokenHandler.START_POSITION or OfflineTokenHandler.FINAL_POSITION);
}
