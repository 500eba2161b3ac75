using System.Numerics;
using static Parlour.Solitaire.SoliteGameData;

namespace Parlour.Solitaire;

/// <summary>
/// Looks for a way on where no single move helps. The open cards are moved about, back from the foundations too, until one uncovers a
/// card, goes up higher than its suit has been, or makes room for a card of the stock. All positions are tried, so a deal without a way
/// is lost for certain. Only with nearly three suits up there can be millions, and then the search gives up before anybody has to wait.
/// </summary>
/// <param name="deal">The deal, in which neither a move nor the stock helps at once.</param>
/// <param name="stock">The cards that drawing brings up.</param>
/// <param name="reached">How many cards of each suit have been up already.</param>
sealed class WayOn(Compute deal, int[] stock, int[] reached)
{
    /// What a card can lie on besides another card: the ground of a column, or its foundation. The others are out of reach.
    const byte Ground = NUMBER_CARD, Up = Ground + NUMBER_COLLUM, Out = Up + 1;

    const int MostPositions = 300_000;

    /// <summary>The first move of the shortest way, if there is one: a card and the slot for it.</summary>
    public (int Card, int To)? First()
    {
        var start = Start();
        var seen = new HashSet<string> { Key(start) };
        var open = new Queue<(byte[] Below, (int, int)? First)>([(start, null)]);

        while (seen.Count < MostPositions && open.TryDequeue(out var state))
        {
            var places = new Places(state.Below);
            if (state.First != null && Array.Exists(stock, card => places.GoesUp(card) || places.Under(card) != 0))
                return state.First;

            foreach (var (card, to) in Moves(state.Below, places))
            {
                var first = state.First ?? (card, SlotOf(card, to));
                if (Uncovers(state.Below[card]) || to == Up && Rank(card) >= reached[Suit(card)])
                    return first;

                byte[] next = [.. state.Below];
                next[card] = to;
                if (seen.Add(Key(next)))
                    open.Enqueue((next, first));
            }
        }

        return null;
    }

    static string Key(byte[] below) => string.Create(below.Length, below, (key, cards) =>
    {
        for (var i = 0; i < key.Length; i++)
            key[i] = (char)cards[i];
    });

    /// <summary>What each card lies on.</summary>
    byte[] Start()
    {
        var below = new byte[NUMBER_CARD];
        Array.Fill(below, Out);
        foreach (var (slot, cards) in deal.Collums.Index())
        {
            var hidden = slot < NUMBER_COLLUM ? deal.CardFlip[slot] : 0;
            for (var i = hidden; i < cards.Count; i++)
                below[cards[i]] = slot >= NUMBER_COLLUM ? Up : i == hidden ? (byte)(Ground + slot) : (byte)cards[i - 1];
        }

        return below;
    }

    IEnumerable<(int Card, byte To)> Moves(byte[] below, Places places)
    {
        for (var card = 0; card < NUMBER_CARD; card++)
        {
            var from = below[card];
            if (from == Out || from == Up && Rank(card) != places.Height(Suit(card)) - 1)
                continue;
            if (from != Up && places.GoesUp(card) && !places.IsCovered(card))
                yield return (card, Up);

            // A king that only changes its column changes nothing else.
            if (Rank(card) == King && from != Up && !Uncovers(from))
                continue;
            for (var left = places.Under(card); left != 0; left &= left - 1)
                yield return (card, (byte)BitOperations.TrailingZeroCount(left));
        }
    }

    /// <summary>A hidden card lies in this place, below the open ones.</summary>
    bool Uncovers(byte place) => place is >= Ground and < Up && deal.CardFlip[place - Ground] > 0;

    /// <summary>The slot of a place in the deal as it lies now.</summary>
    int SlotOf(int card, byte to) => to switch
    {
        < Ground => Array.FindIndex(deal.Collums, cards => cards.Contains(to)),
        < Up => to - Ground,
        _ => Rule.CheckAllCollum(deal.Collums, card, 1).First(),
    };

    /// <summary>Where cards may go in a position. A set of places has a bit for each.</summary>
    readonly struct Places
    {
        const ulong Grounds = (1ul << Up) - (1ul << Ground);

        readonly ulong inColumns, covered;
        readonly int heights;

        public Places(byte[] below)
        {
            for (var card = 0; card < NUMBER_CARD; card++)
                if (below[card] == Up)
                    heights += 1 << 4 * Suit(card);
                else if (below[card] < Up)
                {
                    inColumns |= 1ul << card;
                    covered |= 1ul << below[card];
                }
        }

        public int Height(int suit) => heights >> 4 * suit & 15;

        public bool IsCovered(int card) => (covered >> card & 1) != 0;

        public bool GoesUp(int card) => Height(Suit(card)) == Rank(card);

        /// <summary>What a card may lie on in the columns. One empty column is as good as another.</summary>
        public ulong Under(int card)
        {
            if (Rank(card) == King)
            {
                var free = Grounds & ~covered;
                return free & (~free + 1);
            }

            // The next rank has two cards of the other colour.
            var others = 0b11ul << 4 * (Rank(card) + 1) + 2 * (1 - Colour(card));
            return others & inColumns & ~covered;
        }
    }
}
