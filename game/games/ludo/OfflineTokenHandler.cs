using System.Numerics;

namespace Parlour.Ludo;

/// <summary>One of a player's four tokens.</summary>
public sealed class OfflineTokenHandler(OfflinePlayerManager player, int id)
{
    /// <summary>In its base.</summary>
    public const int START_POSITION = -1;

    /// <summary>On the square before its own start, where only a token comes whose home column is closed.</summary>
    public const int CIRCULAR_ROUND_LAST_POSITION = -2;

    /// <summary>Home.</summary>
    public const int FINAL_POSITION = 56;

    public int myId { get; } = id;
    public OfflinePlayerManager myPlayer { get; } = player;

    /// <summary>Where it stands on its way. While it still walks, this is already where it will arrive.</summary>
    public int currentPositionIndex { get; set; } = START_POSITION;

    /// <summary>It shares its square.</summary>
    public bool isTokenTogetherOnSameSquare { get; set; }

    /// <summary>The number of the square below it.</summary>
    public int Square => OfflineGamePlayManager.GetGlobalPosition(myPlayer.playerId, currentPositionIndex);

    /// <summary>The point of any place of its way.</summary>
    public Vector2 PointOf(int index) => index switch
    {
        START_POSITION => GlobalStorage.playerInitialPositions[myPlayer.playerId][myId],
        CIRCULAR_ROUND_LAST_POSITION => GlobalStorage.globalPositions[GlobalStorage.WrapSquare(myPlayer.playerId)],
        _ => GlobalStorage.playersPathPositions[myPlayer.playerId][index],
    };

    public bool CanMove(int dice) =>
        currentPositionIndex == START_POSITION ? dice == 6 : currentPositionIndex + dice <= FINAL_POSITION;

    /// <summary>The places over which a roll takes it. Before a closed home column it goes round once more.</summary>
    public int[] WayFor(int dice)
    {
        if (currentPositionIndex == START_POSITION)
            return [0];
        var way = new int[dice];
        var at = currentPositionIndex;

        for (var step = 0; step < dice; step++)
        {
            at = at == CIRCULAR_ROUND_LAST_POSITION ? 0 : at + 1;
            if (at == 51 && !myPlayer.isAllowToEnterTokenIntoHomePath)
                at = CIRCULAR_ROUND_LAST_POSITION;
            way[step] = at;
        }

        return way;
    }
}
