namespace Parlour.Ludo;

/// <summary>
/// How the computer chooses a token: by the first rule that fits one. It only adds the roll to the token's place, so it neither sees
/// that its home column is still closed nor that nobody can be sent home from a safe square. That makes it beatable.
/// </summary>
public static class OfflineComputerPlayerLogicManager
{
    /// <param name="tokens">The tokens that can move; at least one.</param>
    /// <param name="dice">The roll.</param>
    /// <param name="players">All who still play.</param>
    public static OfflineTokenHandler CheckComputerTokenMovePossibilities(IReadOnlyList<OfflineTokenHandler> tokens, int dice,
        IEnumerable<OfflinePlayerManager> players)
    {
        var player = tokens[0].myPlayer;
        var rivals = players.Where(other => other != player).SelectMany(other => other.myTokens).Select(token => token.Square).ToHashSet();
        Func<int, bool>[] rules =
        [
            from => dice == 6 && from == OfflineTokenHandler.START_POSITION,
            from => rivals.Contains(OfflineGamePlayManager.GetGlobalPosition(player.playerId, from + dice)),
            from => from + dice == OfflineTokenHandler.FINAL_POSITION,
            from => OfflineGamePlayManager.CheckIsTokenAtSafePosition(from + dice),
            from => from > 44 && from + dice > 50,
        ];

        return rules.Select(rule => tokens.FirstOrDefault(token => rule(token.currentPositionIndex))).FirstOrDefault(found => found != null)
            ?? tokens[0];
    }
}
