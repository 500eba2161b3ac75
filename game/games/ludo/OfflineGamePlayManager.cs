namespace Parlour.Ludo;

/// <summary>
/// The rules of Ludo and the order of turns. The game stands still until somebody rolls, chooses a token, or says that the last
/// motion has been seen. So it needs no clock, and a whole game can be played in a moment.
/// </summary>
public sealed class OfflineGamePlayManager(IReadOnlyList<OfflinePlayerManager> players, OfflineGamePlayManager.OfflineGamePlayMode mode,
    Random random)
{
    public enum OfflineGamePlayMode { CLASSIC_MODE, QUICK_MODE }

    /// <summary>What the game waits for.</summary>
    public enum Step { Dice, Token, Motion, Nothing }

    readonly OfflinePlayerManager[] allPlayers = [.. players];
    readonly OfflineDiceHandler dice = new(random);
    readonly List<OfflinePlayerManager> winPlayerList = [];
    IReadOnlyList<OfflineTokenHandler> offered = [];
    Action? next;

    public event Action<LudoEvent>? Happened;

    public OfflineGamePlayMode offlineGamePlayMode { get; } = mode;

    /// <summary>Those who still play, clockwise.</summary>
    public List<OfflinePlayerManager> playerOnBoard { get; } = [.. players];

    public OfflinePlayerManager currentPlayerTurn { get; private set; } = players[0];

    public Step WaitsFor { get; private set; } = Step.Nothing;

    /// <summary>Counts the turns. What an earlier turn has begun no longer moves the game on.</summary>
    public int Turn { get; private set; }

    public int diceValue => dice.diceValue;

    /// <summary>All places are taken.</summary>
    public bool IsOver => playerOnBoard.Count == 1;

    /// <summary>Somebody has rolled, and there are still places to play for.</summary>
    public bool IsUnderWay => diceValue > 0 && !IsOver;

    /// <summary>A game needs two players.</summary>
    public bool CanRemovePlayer => playerOnBoard.Count > 2;

    bool IsQuick => offlineGamePlayMode == OfflineGamePlayMode.QUICK_MODE;

    /// <summary>So many tokens a player has to bring home.</summary>
    public int TokensToWin(OfflinePlayerManager player) => IsQuick ? 1 : player.myTokens.Length;

    /// <summary>The number of the square under a place of a player's way; -1 for its base.</summary>
    public static int GetGlobalPosition(int playerId, int tokenPositionIndex) => tokenPositionIndex switch
    {
        OfflineTokenHandler.START_POSITION => -1,
        OfflineTokenHandler.CIRCULAR_ROUND_LAST_POSITION => playerId is >= 0 and < 4 ? GlobalStorage.WrapSquare(playerId) : -1,
        _ => GlobalStorage.tokensGlobalPosition[playerId][tokenPositionIndex],
    };

    public static bool CheckIsTokenAtSafePosition(int square) => GlobalStorage.safePositionList.Contains(square);

    /// <summary>The player at a corner, also one who no longer plays; null for an empty seat.</summary>
    public OfflinePlayerManager? GetPlayer(int playerId) => Array.Find(allPlayers, player => player.playerId == playerId);

    public OfflineTokenHandler? GetToken(int playerId, int tokenId) => GetPlayer(playerId)?.myTokens[tokenId];

    public void StartGame() => DoCurrentPlayerTurnAgain();

    /// <summary>The player whose turn it is rolls.</summary>
    public void DiceTapped()
    {
        if (WaitsFor != Step.Dice)
            return;
        dice.TakeDecisionToGetDiceValue(currentPlayerTurn);
        Show(new DiceRolled(currentPlayerTurn, diceValue), CheckMovableToken);
    }

    /// <summary>The player chooses one of the tokens that are offered.</summary>
    public void TokenTapped(OfflineTokenHandler token)
    {
        if (WaitsFor == Step.Token && offered.Contains(token))
            MakeTokenMove(token);
    }

    /// <summary>What the game waits for has been seen.</summary>
    /// <param name="turn">The turn in which that began.</param>
    public void GoOn(int turn)
    {
        if (turn != Turn || next is not { } step)
            return;
        next = null;
        step();
    }

    /// <summary>Takes a player off the board. Its turn, if it has it, ends at once.</summary>
    public void RemovePlayerFromTheGamePlay(OfflinePlayerManager player)
    {
        if (!CanRemovePlayer || !playerOnBoard.Remove(player))
            return;
        PutAll(player, OfflineTokenHandler.START_POSITION);
        Happened?.Invoke(new PlayerRemoved(player));
        if (player == currentPlayerTurn)
            ChangeTurn();
    }

    void CheckMovableToken()
    {
        var tokens = Array.FindAll(currentPlayerTurn.myTokens, token => token.CanMove(diceValue));
        if (tokens.Length == 0)
            Show(new Paused(IsStuck: true), diceValue == 6 ? DoCurrentPlayerTurnAgain : ChangeTurn);
        else if (Array.TrueForAll(tokens, token => token.currentPositionIndex == tokens[0].currentPositionIndex))
            MakeTokenMove(tokens[0]);
        else if (currentPlayerTurn.IsComputer)
            MakeTokenMove(OfflineComputerPlayerLogicManager.CheckComputerTokenMovePossibilities(tokens, diceValue, playerOnBoard));
        else
        {
            (offered, WaitsFor) = (tokens, Step.Token);
            Happened?.Invoke(new TokensOffered(tokens));
        }
    }

    void MakeTokenMove(OfflineTokenHandler token)
    {
        EndOffer();
        var (from, square, way) = (token.currentPositionIndex, token.Square, token.WayFor(diceValue));
        token.currentPositionIndex = way[^1];
        if (token.isTokenTogetherOnSameSquare)
        {
            PutTokensTogether([token]);
            CheckTokenOnSameSquare(square);
        }
        Show(new TokenMoved(token, from, way), () => Arrive(token));
    }

    /// <summary>Tokens that share their square are shown large while they are offered; now they make room again.</summary>
    void EndOffer()
    {
        if (offered.Count == 0)
            return;
        offered = [];
        Happened?.Invoke(new OfferEnded());
        foreach (var token in currentPlayerTurn.myTokens)
            if (token.isTokenTogetherOnSameSquare && token.currentPositionIndex != OfflineTokenHandler.FINAL_POSITION)
                CheckTokenOnSameSquare(token.Square);
    }

    void Arrive(OfflineTokenHandler token)
    {
        var rivals = FindRivals(token.Square);
        CheckTokenOnSameSquare(token.Square);
        if (token.currentPositionIndex == OfflineTokenHandler.FINAL_POSITION)
            ReachHome(token);
        else if (rivals.Length > 0)
            KillTokens(rivals);
        else if (diceValue == 6)
            DoCurrentPlayerTurnAgain();
        else
            Show(new Paused(), ChangeTurn);
    }

    /// <summary>The tokens that whoever arrives on a square sends home.</summary>
    OfflineTokenHandler[] FindRivals(int square) => CheckIsTokenAtSafePosition(square) ? []
        : [.. TokensOn(square).Where(token => token.myPlayer != currentPlayerTurn)];

    /// <summary>One turn more, however many are caught.</summary>
    void KillTokens(OfflineTokenHandler[] tokens)
    {
        currentPlayerTurn.last2DiceValueArray[0] = -1;
        currentPlayerTurn.isAllowToEnterTokenIntoHomePath = true;
        var from = tokens.Select(token => (token, token.currentPositionIndex)).ToArray();
        foreach (var token in tokens)
            (token.currentPositionIndex, token.isTokenTogetherOnSameSquare) = (OfflineTokenHandler.START_POSITION, false);
        Show(new TokensKilled(from), DoCurrentPlayerTurnAgain);
    }

    void ReachHome(OfflineTokenHandler token)
    {
        currentPlayerTurn.last2DiceValueArray[0] = -1;
        Happened?.Invoke(new TokenReachedHome(token));
        if (currentPlayerTurn.TokensHome == TokensToWin(currentPlayerTurn))
            CheckGameOver();
        else
            DoCurrentPlayerTurnAgain();
    }

    void CheckGameOver()
    {
        playerOnBoard.Remove(currentPlayerTurn);
        winPlayerList.Add(currentPlayerTurn);
        if (IsQuick)
            PutAll(currentPlayerTurn, OfflineTokenHandler.FINAL_POSITION);
        Happened?.Invoke(new PlayerFinished(currentPlayerTurn, winPlayerList.Count));
        if (playerOnBoard.Count > 1)
        {
            Show(new Paused(), ChangeTurn);
            return;
        }

        winPlayerList.AddRange(playerOnBoard);
        WaitsFor = Step.Nothing;
        Happened?.Invoke(new GameOver(winPlayerList));
    }

    /// <summary>The next seat that still plays has the turn; whoever had it may be gone by now.</summary>
    void ChangeTurn()
    {
        currentPlayerTurn = playerOnBoard.Find(player => player.playerId > currentPlayerTurn.playerId) ?? playerOnBoard[0];
        DoCurrentPlayerTurnAgain();
    }

    void DoCurrentPlayerTurnAgain()
    {
        Turn++;
        (next, offered, WaitsFor) = (null, [], Step.Dice);
        Happened?.Invoke(new TurnBegan(currentPlayerTurn));
    }

    /// <summary>Lets something be seen before the game goes on.</summary>
    void Show(LudoEvent what, Action then)
    {
        (next, WaitsFor) = (then, Step.Motion);
        Happened?.Invoke(what);
    }

    /// <summary>Puts all tokens of a player who no longer plays in one place. Those beside them have more room then.</summary>
    void PutAll(OfflinePlayerManager player, int index)
    {
        var squares = player.myTokens.Where(token => token.isTokenTogetherOnSameSquare).Select(token => token.Square).Distinct().ToArray();
        foreach (var token in player.myTokens)
            (token.currentPositionIndex, token.isTokenTogetherOnSameSquare) = (index, false);
        Array.ForEach(squares, CheckTokenOnSameSquare);
    }

    IEnumerable<OfflineTokenHandler> TokensOn(int square) =>
        playerOnBoard.SelectMany(player => player.myTokens).Where(token => token.Square == square);

    /// <summary>Shares a square out anew among the tokens that may stand on it together.</summary>
    public void CheckTokenOnSameSquare(int square)
    {
        var isSafe = CheckIsTokenAtSafePosition(square);
        PutTokensTogether([.. TokensOn(square).Where(token => isSafe || token.myPlayer == currentPlayerTurn)]);
    }

    void PutTokensTogether(OfflineTokenHandler[] tokens)
    {
        if (tokens.Length == 0)
            return;
        foreach (var token in tokens)
            token.isTokenTogetherOnSameSquare = tokens.Length > 1;
        Happened?.Invoke(new TokensStacked(tokens));
    }
}
