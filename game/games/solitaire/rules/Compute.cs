using static Parlour.Solitaire.SoliteGameData;

namespace Parlour.Solitaire;

/// <summary>A deal of Klondike: where its cards lie, what may be done with them, and what has been done.</summary>
public sealed class Compute
{
    readonly Random random;

    public Compute(Random random)
    {
        this.random = random;
        Restart();
    }

    /// <summary>The order of the deck. The next deal is shuffled from it.</summary>
    public int[] CardValues { get; private set; } = CardControl.InitCardValue();

    /// <summary>Seven columns and four foundations, their bottom cards first.</summary>
    public List<int>[] Collums { get; } = [.. Enumerable.Range(0, TOTAL_COLLUM).Select(_ => new List<int>())];

    /// <summary>How many cards of each column lie face down.</summary>
    public int[] CardFlip { get; } = new int[NUMBER_COLLUM];

    public DrawCard Draws { get; } = new();
    public List<SoluteUndo> Undos { get; } = [];
    public int MoveCount { get; private set; }

    /// <summary>How many cards are drawn at once in this deal.</summary>
    public eModeDraw Mode { get; set; }

    public bool IsWon => Collums.Skip(NUMBER_COLLUM).Sum(slot => slot.Count) == NUMBER_CARD;

    /// <summary>No card is hidden any more; the rest can go its way by itself.</summary>
    public bool ChecAutokWin => CardFlip.Sum() == 0;

    /// <summary>Deals anew.</summary>
    public void Restart()
    {
        CardControl.Deal(CardValues, random);
        for (var slot = 0; slot < TOTAL_COLLUM; slot++)
        {
            Collums[slot].Clear();
            if (slot >= NUMBER_COLLUM)
                continue;
            Collums[slot].AddRange(CardValues.AsSpan(CardControl.SumNumber(slot), slot + 1));
            CardFlip[slot] = slot;
        }

        Draws.Init(CardValues.Skip(TOTALCARD_INCOLLUM), []);
        Undos.Clear();
        MoveCount = 0;
    }

    /// <summary>Puts a stored deal in place of this one.</summary>
    public void Load(SavedDeal deal)
    {
        CardValues = [.. deal.CardValues];
        for (var slot = 0; slot < TOTAL_COLLUM; slot++)
        {
            Collums[slot].Clear();
            Collums[slot].AddRange(deal.Collums[slot]);
        }

        deal.CardFlip.CopyTo(CardFlip, 0);
        Draws.Init(deal.Stock, deal.Waste);
        Undos.Clear();
        Undos.AddRange(deal.Undos);
        MoveCount = deal.MoveCount;
    }

    /// <summary>The cards that the player lifts together by this one; none when it can't be lifted.</summary>
    public int[] Lift(int card)
    {
        if (Draws.ListCardDrawed is [.., var top] && top == card)
            return [card];
        var slot = Array.FindIndex(Collums, cards => cards.Contains(card));
        if (slot < 0)
            return [];
        var (cards, index) = (Collums[slot], Collums[slot].IndexOf(card));
        if (slot >= NUMBER_COLLUM)
            return index == cards.Count - 1 ? [card] : [];
        return index >= CardFlip[slot] && Rule.CheckInCollum(cards, index) ? [.. cards.Skip(index)] : [];
    }

    /// <summary>Where lifted cards may go.</summary>
    public int[] Destinations(int[] run) => run.Length == 0 ? [] : [.. Rule.CheckAllCollum(Collums, run[0], run.Length)];

    /// <summary>Where a tap sends lifted cards, if anywhere. The first column comes before all others.</summary>
    public int? TapDestination(int[] run) => Gains(run).Contains(0) ? 0 : FirstDestination(run);

    /// <summary>Where lifted cards go that were let go beside all places, if anywhere. Foundations come first.</summary>
    public int? FirstDestination(int[] run) => Gains(run) is [var first, ..] ? first : null;

    /// <summary>Moves lifted cards to a slot that takes them.</summary>
    /// <returns>A card was turned over.</returns>
    public bool Move(int[] run, int to)
    {
        var from = Array.FindIndex(Collums, cards => cards.Contains(run[0]));
        var source = from < 0 ? Draws.ListCardDrawed : Collums[from];
        var index = source.Count - run.Length;
        source.RemoveRange(index, run.Length);
        Collums[to].AddRange(run);

        var isFlip = from is >= 0 and < NUMBER_COLLUM && index > 0 && index == CardFlip[from];
        if (isFlip)
            CardFlip[from]--;
        Undos.Add(new(index, from < 0 ? SoluteUndo.Waste : from, to, run, isFlip));
        MoveCount++;
        return isFlip;
    }

    /// <summary>Draws from the stock. To turn the waste over isn't a move.</summary>
    /// <returns>There was something to draw or to turn over.</returns>
    public bool Draw()
    {
        if (Draws.ListCardResult.Count > 0)
            MoveCount++;
        else if (Draws.ListCardDrawed.Count == 0)
            return false;
        Undos.Add(Draws.Draw(Mode));
        return true;
    }

    /// <summary>Takes back what was done last, which counts as a move.</summary>
    public bool Undo()
    {
        if (Undos is not [.., var undo])
            return false;
        Undos.RemoveAt(Undos.Count - 1);
        MoveCount++;
        if (undo.Collum == SoluteUndo.Stock)
        {
            Draws.Undo(undo);
            return true;
        }

        var to = Collums[undo.CollumDes];
        to.RemoveRange(to.Count - undo.ListCard.Length, undo.ListCard.Length);
        (undo.Collum == SoluteUndo.Waste ? Draws.ListCardDrawed : Collums[undo.Collum]).AddRange(undo.ListCard);
        if (undo.IsFlip)
            CardFlip[undo.Collum]++;
        return true;
    }

    /// <summary>All useful moves. When the deal would be lost without them, the first of those that lead to a useful one.</summary>
    public List<Hint> HandleCheckHint()
    {
        var hints = UsefulMoves();
        // Once all cards are open the rest goes up by itself. A search would try all ways to lay out a whole deck, and never end.
        return hints.Count == 0 && !ChecAutokWin && !CanPlayFromStock() && LeadingMove() is { } leading ? [leading] : hints;
    }

    /// <summary>Asked when there is no hint: neither the stock nor the waste can help any more.</summary>
    public bool CheckLose() => !CanPlayFromStock();

    /// <summary>Sends all cards to the foundations.</summary>
    /// <returns>Those that moved, in their order.</returns>
    public int[] RunAutoWin()
    {
        var suits = FoundationSuits();
        int[] cards = [.. Collums.Take(NUMBER_COLLUM).Append(Draws.ListCardResult).Append(Draws.ListCardDrawed)
            .SelectMany(list => list).Order()];
        foreach (var slot in Collums.Take(NUMBER_COLLUM))
            slot.Clear();
        Array.Clear(CardFlip);
        Draws.Init([], []);
        Undos.Clear();
        foreach (var card in cards)
            Collums[NUMBER_COLLUM + Array.IndexOf(suits, Suit(card))].Add(card);
        return cards;
    }

    /// <summary>The deck as the cards lie after a win, from the kings down.</summary>
    public void SortDeck() => CardValues = [.. CardValues.OrderDescending()];

    /// <summary>
    /// Where lifted cards gain something. An ace that is up stays there, and a king keeps its column: another empty place is no better.
    /// </summary>
    int[] Gains(int[] run)
    {
        var emptied = Array.FindIndex(Collums, cards => cards.IndexOf(run.FirstOrDefault(-1)) == 0);
        return [.. Destinations(run).Where(to => emptied < 0 || Collums[to].Count > 0
            || (to < NUMBER_COLLUM) != (emptied < NUMBER_COLLUM))];
    }

    /// <summary>The suit of each foundation. Suits not yet begun take the free ones.</summary>
    int[] FoundationSuits()
    {
        int[] suits = [.. Collums.Skip(NUMBER_COLLUM).Select(slot => slot is [var ace, ..] ? Suit(ace) : -1)];
        foreach (var suit in Enumerable.Range(0, DESTINATION).Except(suits).ToArray())
            suits[Array.IndexOf(suits, -1)] = suit;
        return suits;
    }

    List<Hint> UsefulMoves()
    {
        var hints = new List<Hint>();
        var takenBack = TakenBack();
        for (var slot = 0; slot < NUMBER_COLLUM; slot++)
            for (var index = CardFlip[slot]; index < Collums[slot].Count; index++)
            {
                var mayGoUp = !takenBack.Contains(Collums[slot][index]);
                Add(slot, index, Collums[slot], Rule.ComputeHintDes(Collums, slot, index, CardFlip[slot])
                    .Where(to => mayGoUp || to < NUMBER_COLLUM));
            }

        if (Draws.ListCardDrawed is [.., var top] waste)
            Add(SoluteUndo.Waste, waste.Count - 1, waste, Rule.CheckAllCollum(Collums, top, 1));
        return hints;

        void Add(int slot, int index, List<int> cards, IEnumerable<int> to)
        {
            if (to.ToArray() is { Length: > 0 } slots)
                hints.Add(new(slot, index, [.. cards.Skip(index)], slots));
        }
    }

    /// <summary>
    /// Cards that the player has fetched from the foundations, as long as nothing has come of it. A hint that sent them up again would
    /// only undo his work.
    /// </summary>
    HashSet<int> TakenBack() => [.. Undos.AsEnumerable().Reverse()
        .TakeWhile(undo => !undo.IsFlip && undo.Collum != SoluteUndo.Waste)
        .Where(undo => undo.Collum is >= NUMBER_COLLUM and < TOTAL_COLLUM)
        .Select(undo => undo.ListCard[0])];

    Hint? LeadingMove()
    {
        int[] all = [.. Collums.Skip(NUMBER_COLLUM).SelectMany(slot => slot), .. TakenBack()];
        int[] reached = [.. Enumerable.Range(0, DESTINATION).Select(suit => all.Where(card => Suit(card) == suit).Distinct().Count())];
        if (new WayOn(this, FromStock(), reached).First() is not var (card, to))
            return null;

        var slot = Array.FindIndex(Collums, cards => cards.Contains(card));
        var index = Collums[slot].IndexOf(card);
        return new(slot, index, [.. Collums[slot].Skip(index)], [to]);
    }

    /// <summary>The stock isn't empty, or turning the waste over brings up a card that can be played.</summary>
    bool CanPlayFromStock() =>
        Draws.ListCardResult.Count > 0 || Array.Exists(FromStock(), card => Rule.CheckAllCollum(Collums, card, 1).Any());

    /// <summary>What comes up on top when the waste is turned over and drawn again.</summary>
    int[] FromStock()
    {
        var waste = Draws.ListCardDrawed;
        return [.. waste.Where((_, i) => Mode == eModeDraw.OneCard || i % 3 == 2 || waste.Count % 3 != 0 && i >= waste.Count - 2)];
    }
}
