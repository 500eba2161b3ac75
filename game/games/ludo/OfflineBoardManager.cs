using static Parlour.Ludo.OfflineGamePlayManager;
using static Parlour.Ludo.OfflinePlayerManager;

namespace Parlour.Ludo;

/// <summary>What the players choose in the menu, and the game that comes of it.</summary>
public sealed class OfflineBoardManager
{
    public enum OfflineGamePlayWithLocalOrComputer { WITH_LOCAL_PLAYER, WITH_COMPUTER_PLAYER }

    public OfflineGamePlayWithLocalOrComputer currentGamePlayWithLocalOrComputer { get; set; }
    public OfflineGamePlayMode offlineGamePlayMode { get; set; }

    /// <summary>Two to four.</summary>
    public int playerSize { get; set; } = 2;

    /// <summary>The colour of the first player, and so of the board's bottom left corner.</summary>
    public int boardSpriteIndex { get; set; }

    /// <summary>By seats. Players at one table type them, and some may have none.</summary>
    public string[] playerNames { get; set; } = ["", "", "", ""];

    public bool IsWithComputer => currentGamePlayWithLocalOrComputer == OfflineGamePlayWithLocalOrComputer.WITH_COMPUTER_PLAYER;

    /// <summary>Seats the players. The colours follow each other round the board, and two players sit opposite.</summary>
    public OfflineGamePlayManager InitializePlayerOnBoard(Random random)
    {
        var seats = Enumerable.Range(0, playerSize).Select(seat =>
        {
            var playerId = playerSize == 2 ? 2 * seat : seat;
            var isComputer = IsWithComputer && seat > 0;
            return new OfflinePlayerManager(playerId, ColorOf(playerId), playerNames[seat],
                isComputer ? OfflinePlayerMode.COMPUTER_PLAYER : OfflinePlayerMode.LOCAL_PLAYER,
                offlineGamePlayMode == OfflineGamePlayMode.CLASSIC_MODE);
        });
        return new([.. seats], offlineGamePlayMode, random);
    }

    public void Reset() => (playerSize, boardSpriteIndex) = (2, 0);

    int ColorOf(int playerId) => (boardSpriteIndex + playerId) % GlobalStorage.playersColors.Length;
}
