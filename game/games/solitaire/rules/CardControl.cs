namespace Parlour.Solitaire;

/// <summary>Brings a deck into the order in which it is dealt: column by column, from the bottom up, and then the stock.</summary>
public static class CardControl
{
    /// The highest two. Aces and twos at the bottom of a column make a deal hard.
    const int LastLowCard = 7;

    public static int[] InitCardValue() => [.. Enumerable.Range(0, SoliteGameData.NUMBER_CARD)];

    /// <summary>Where a column begins in the deck.</summary>
    public static int SumNumber(int number) => number * (number + 1) / 2;

    /// <summary>Shuffles the deck from the order that it has, and makes the deal a little fairer.</summary>
    public static void Deal(int[] cards, Random random)
    {
        ShufferCards(cards, random);
        ShufferCollum(cards, 5);
        ShufferCollum(cards, 6);
        for (var collum = 2; collum <= 4; collum++)
            CheckCollum(cards, collum);
    }

    /// <summary>Every card changes places with a later one; the last place is taken only at the end.</summary>
    public static void ShufferCards(int[] cards, Random random)
    {
        for (var i = 0; i < cards.Length - 1; i++)
        {
            var other = random.Next(i + 1, Math.Max(i + 2, cards.Length - 1));
            (cards[i], cards[other]) = (cards[other], cards[i]);
        }
    }

    /// <summary>In the long columns the low cards lie on top of the covered ones.</summary>
    static void ShufferCollum(int[] cards, int collum)
    {
        Array.Sort(cards, SumNumber(collum), collum);
        Array.Reverse(cards, SumNumber(collum), collum);
    }

    /// <summary>A low card at the bottom of a middle column changes places with one above it.</summary>
    static void CheckCollum(int[] cards, int collum)
    {
        var bottom = SumNumber(collum);
        var other = bottom + Math.Min(2, collum - 1);
        if (cards[bottom] <= LastLowCard)
            (cards[bottom], cards[other]) = (cards[other], cards[bottom]);
    }
}
