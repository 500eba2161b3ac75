namespace Parlour.Domino;

/// <summary>What the seat whose turn it is can do.</summary>
public enum Turn
{
    Plays,
    /// <summary>It has no move and takes tiles from the boneyard until it has.</summary>
    Draws,
    Passes,
    /// <summary>Nobody's turn: the last seat has played out, or all are blocked.</summary>
    HandEnds,
}

/// <summary>
/// One hand of dominoes by its rules: the deal, the moves that are possible, the line on the table and whose turn it is.
/// </summary>
public sealed partial class DominoHand
{
    /// <summary>Stands for the empty table among the places that a tile can join.</summary>
    public const int Table = -1;

    readonly int gameType;
    readonly Random random;

    /// The seat whose turn it is has laid its tile.
    bool hasPlayed;

    public DominoHand(int gameType, int playerCount, Random random)
    {
        (this.gameType, this.random) = (gameType, random);
        dominoManagers = [.. Enumerable.Range(0, DominoManager.Count).Select(id => new DominoManager(id))];
        boneyardDominoes = [.. Enumerable.Range(0, DominoManager.Count)];
        players = [.. Enumerable.Range(0, playerCount).Select(seat => new PlayerManager(seat))];
    }

    public DominoRules Rules => DominoRules.All[gameType];

    /// <summary>All tiles by their ids.</summary>
    public DominoManager[] dominoManagers { get; }
    public PlayerManager[] players { get; }

    /// <summary>The tiles on the table, in the order in which they came.</summary>
    public List<int> layed_ids { get; } = [];

    /// <summary>The tiles that nobody has got. Without a boneyard they stay out of play.</summary>
    public List<int> boneyardDominoes { get; }

    /// <summary>The seat whose turn it is; after the hand, the one that ended it.</summary>
    public int playerTurn { get; set; }

    /// <summary>The tiles that this seat can play, each with the laid tiles that it can join. Both keep their order.</summary>
    public OrderedDictionary<int, List<int>> possibleMoves { get; } = [];

    public bool spinnerPosed { get; private set; }

    public PlayerManager Mover => players[playerTurn];

    /// <summary>The seat with which the hand goes on: after a move the next one, unless the mover has played out.</summary>
    public int NextToAct => hasPlayed && Mover.idsInHand.Count > 0 ? (playerTurn + 1) % players.Length : playerTurn;

    /// <summary>Seat 0 plays for itself against one other, and with seat 1 against two.</summary>
    public bool IsYourSide(int seat) => seat == 0 || seat == 1 && players.Length > 2;

    /// <summary>Sets up a hand that was left. What nobody holds and doesn't lie on the table is the boneyard.</summary>
    /// <param name="laid">The tiles on the table, each with the one that it joins.</param>
    /// <param name="hands">What each seat holds. Only the one whose turn it is may have played out.</param>
    /// <param name="passed">The seats that found no move at their last turn.</param>
    /// <returns>Null when such a hand can't come about by the rules.</returns>
    public static DominoHand? Restore(int gameType, (int Id, int On)[] laid, int[][] hands, int turn, int[] passed, Random random)
    {
        var ids = laid.Select(tile => tile.Id).Concat(hands.SelectMany(ids => ids)).ToList();
        if (ids.Distinct().Count() < ids.Count || ids.Exists(id => id is < 0 or >= DominoManager.Count)
            || turn < 0 || turn >= hands.Length)
            return null;
        if (hands.Where((held, seat) => held.Length == 0 && (seat != turn || laid.Length == 0)).Any())
            return null;

        var hand = new DominoHand(gameType, hands.Length, random) { playerTurn = turn };
        foreach (var (id, on) in laid)
        {
            var isFirst = hand.layed_ids.Count == 0;
            if (!isFirst && !(hand.layed_ids.Contains(on) && Joins(hand.dominoManagers[id], hand.dominoManagers[on])))
                return null;
            hand.LayDomino(id, isFirst ? Table : on);
            hand.boneyardDominoes.Remove(id);
        }

        foreach (var player in hand.players)
        {
            Array.ForEach(hands[player.player_id], id => hand.Give(id, player));
            player.hasPassed = passed.Contains(player.player_id);
        }
        hand.ShuffleBoneyard();
        return hand;
    }

    /// <summary>How many tiles each of so many players gets.</summary>
    public static int StartDominoCount(int players) => players > 2 ? 5 : 7;

    /// <summary>Deals one tile after another to each seat in turn, and shuffles what is left.</summary>
    public void DistributeStartDominoes()
    {
        for (var round = 0; round < StartDominoCount(players.Length); round++)
            foreach (var player in players)
                Give(boneyardDominoes[random.Next(boneyardDominoes.Count)], player);
        ShuffleBoneyard();
    }

    /// <summary>Lets the seat with the highest double begin, or without any double that with the most pips on a tile.</summary>
    /// <returns>There is a double.</returns>
    public bool DecideWhichPlayerStarts()
    {
        // The first of equal tiles wins, and a heavier tile never beats a double.
        var (best, seat) = players.SelectMany(player => player.idsInHand.Select(id => (Tile: dominoManagers[id], player.player_id)))
            .MaxBy(held => held.Tile.Pips + (held.Tile.isDouble ? 100 : 0));
        playerTurn = seat;
        return best.isDouble;
    }

    /// <summary>Passes the turn on, unless the hand is over.</summary>
    /// <param name="increment">False starts the turn of the seat that has it already.</param>
    public Turn NextTurn(bool increment)
    {
        if (Mover.idsInHand.Count == 0 || Array.TrueForAll(players, player => player.hasPassed))
            return Turn.HandEnds;
        if (increment)
            playerTurn = (playerTurn + 1) % players.Length;
        return Look();
    }

    /// <summary>Gives a tile of the boneyard to the seat whose turn it is.</summary>
    /// <returns>What it can do now.</returns>
    public Turn Draw(int id)
    {
        Give(id, Mover);
        return Look();
    }

    /// <summary>A tile of the boneyard that the computer draws.</summary>
    public int PickFromBoneyard() => boneyardDominoes[random.Next(boneyardDominoes.Count)];

    /// <summary>What the computer plays: the first tile of its hand that fits, at the earliest place.</summary>
    public (int Id, int On) ComputerMove() => (possibleMoves.GetAt(0).Key, possibleMoves.GetAt(0).Value[0]);

    /// <summary>Plays a tile out of the hand of the seat whose turn it is.</summary>
    /// <returns>It is the spinner.</returns>
    public bool Play(int id, int connected_id)
    {
        Mover.idsInHand.Remove(id);
        possibleMoves.Clear();
        hasPlayed = true;
        return LayDomino(id, connected_id);
    }

    /// <summary>The table as it would be after a move.</summary>
    public DominoHand After(int id, int connected_id)
    {
        var hand = new DominoHand(gameType, players.Length, random);
        foreach (var laid in layed_ids)
            hand.LayDomino(laid, hand.layed_ids.Count == 0 ? Table : dominoManagers[laid].first_connected_id);
        hand.LayDomino(id, connected_id);
        return hand;
    }

    /// <summary>The number at which a tile joins a laid one.</summary>
    public int JointOf(DominoManager tile, DominoManager laid) =>
        tile.isDouble ? tile.values[0]
        : laid.isDouble || laid.IsJoint(laid.values[0]) ? laid.values[1]
        : laid.IsJoint(laid.values[1]) || tile.values.Contains(laid.values[0]) ? laid.values[0]
        : laid.values[1];

    /// <summary>A tile that can be played has only one number to join: it doesn't matter at which end.</summary>
    public bool HasOneJoint(int id) => possibleMoves[id] is [_]
        || possibleMoves[id].Select(on => JointOf(dominoManagers[id], dominoManagers[on])).Distinct().Count() == 1;

    void Give(int id, PlayerManager player)
    {
        boneyardDominoes.Remove(id);
        player.idsInHand.Add(id);
    }

    void ShuffleBoneyard()
    {
        for (var count = boneyardDominoes.Count; count > 1; count--)
        {
            var other = random.Next(count);
            (boneyardDominoes[other], boneyardDominoes[count - 1]) = (boneyardDominoes[count - 1], boneyardDominoes[other]);
        }
    }

    Turn Look()
    {
        hasPlayed = false;
        BuildListOfPossibleMoves();
        if (possibleMoves.Count == 0 && Rules.gameHasBoneyard && boneyardDominoes.Count > 0)
            return Turn.Draws;
        Mover.hasPassed = possibleMoves.Count == 0;
        return Mover.hasPassed ? Turn.Passes : Turn.Plays;
    }

    void BuildListOfPossibleMoves()
    {
        possibleMoves.Clear();
        foreach (var id in Mover.idsInHand)
        {
            var places = layed_ids.Count == 0 ? [Table] : layed_ids.FindAll(laid => Joins(dominoManagers[id], dominoManagers[laid]));
            if (places.Count > 0)
                possibleMoves[id] = places;
        }
    }

    static bool Joins(DominoManager tile, DominoManager laid) =>
        laid.connected_count < (laid.isSpinner ? 4 : 2)
        && laid.values.Any(value => tile.values.Contains(value) && (laid.isDouble || !laid.IsJoint(value)));

    bool LayDomino(int id, int connected_id)
    {
        var tile = dominoManagers[id];
        layed_ids.Add(id);
        if (connected_id != Table)
        {
            var laid = dominoManagers[connected_id];
            var joint = JointOf(tile, laid);
            tile.first_connected_id = connected_id;
            laid.connected_dominoes[id] = tile.connected_dominoes[connected_id] = joint;
        }

        if (!Rules.gameHasSpinner || spinnerPosed || !tile.isDouble)
            return false;
        return spinnerPosed = tile.isSpinner = true;
    }
}
