namespace Parlour.Domino;

/// <summary>How a hand ended.</summary>
/// <param name="winningPlayer">The seat that won it.</param>
/// <param name="IsBlocked">Nobody could move; otherwise the winner has played out.</param>
/// <param name="Points">What the winner's side gets.</param>
public sealed record HandResult(int winningPlayer, bool IsBlocked, int Points);

public sealed partial class DominoHand
{
    /// <summary>The tiles whose free ends count in All Fives, each with what it counts.</summary>
    public List<(int Id, int Pips)> Ends() =>
        layed_ids.Count == 1
            ? [(layed_ids[0], dominoManagers[layed_ids[0]].Pips)]
            : [.. from id in layed_ids
                  let tile = dominoManagers[id]
                  where tile.connected_count == 1
                  select (id, tile.EndPips(tile.connected_dominoes.Values.First()))];

    /// <summary>What a move in All Fives scores: the free ends together, if they make a multiple of five.</summary>
    public int CalculateAllFivesPoints()
    {
        var sum = Ends().Sum(end => end.Pips);
        return Rules.countsEnds && Scores(sum) ? sum : 0;
    }

    /// <summary>The free ends bring points in All Fives when they make this together.</summary>
    public static bool Scores(int sum) => sum % 5 == 0;

    /// <summary>What the free ends would be together after a move.</summary>
    public int EstimateAllFivesPoints(int id, int connected_id)
    {
        var (tile, laid) = (dominoManagers[id], dominoManagers[connected_id]);
        var joint = JointOf(tile, laid);
        // Only a lone tile has another free end of its own; any other end is covered by the move.
        var others = layed_ids.Count == 1 ? laid.EndPips(joint) : Ends().Where(end => end.Id != connected_id).Sum(end => end.Pips);
        return others + tile.EndPips(joint);
    }

    /// <summary>Finds the winner and the points of a hand that is over.</summary>
    public HandResult EndOfHand()
    {
        var playedOut = Array.FindIndex(players, player => player.idsInHand.Count == 0);
        var winningPlayer = playedOut >= 0 ? playedOut : WinnerOfBlocked();
        var points = players.Where(player => player.player_id != winningPlayer).Sum(PipsOf);
        if (Rules.countsEnds)
            points = (points + 2) / 5 * 5;
        return new(winningPlayer, playedOut < 0, points);
    }

    /// <summary>The side with fewer pips wins; on equal pips that with the lowest single tile.</summary>
    int WinnerOfBlocked()
    {
        var yours = players.Where(player => IsYourSide(player.player_id)).Sum(PipsOf);
        var others = players.Where(player => !IsYourSide(player.player_id)).Sum(PipsOf);
        if (yours == others)
            return players.MinBy(player => player.idsInHand.Min(id => dominoManagers[id].Pips))!.player_id;
        return yours < others ? 0 : Array.Find(players, player => !IsYourSide(player.player_id))!.player_id;
    }

    int PipsOf(PlayerManager player) => player.idsInHand.Sum(id => dominoManagers[id].Pips);
}
