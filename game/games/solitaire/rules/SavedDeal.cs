using static Parlour.Solitaire.SoliteGameData;

namespace Parlour.Solitaire;

/// <summary>A deal as it is stored: one text of nine parts.</summary>
/// <param name="Level">The level of Arcade from 0 on, or -1 for a Classic deal.</param>
/// <param name="CardValues">The deck.</param>
/// <param name="Collums">The cards of the eleven slots.</param>
/// <param name="Undos">What can be taken back, the oldest first.</param>
/// <param name="CardFlip">How many cards of each column lie face down.</param>
/// <param name="Time">Seconds on the clock.</param>
/// <param name="MoveCount">The moves so far.</param>
/// <param name="Stock">The stock, its top last.</param>
/// <param name="Waste">The waste, its top last.</param>
public sealed record SavedDeal(int Level, int[] CardValues, int[][] Collums, SoluteUndo[] Undos, int[] CardFlip, int Time, int MoveCount,
    int[] Stock, int[] Waste)
{
    const char Part = '*', Item = '-', Number = '_';

    public static string Write(Compute deal, int level, int time)
    {
        var hidden = deal.Collums.Take(NUMBER_COLLUM).SelectMany((cards, slot) => cards.Take(deal.CardFlip[slot]))
            .Concat(deal.Draws.ListCardResult).ToHashSet();
        // The last number of a card says that it can be touched, which always holds.
        var cards = deal.CardValues.Select((value, i) => $"{value}{Number}{(hidden.Contains(i) ? 0 : 1)}{Number}1");
        return string.Join(Part, level, string.Join(Item, cards), string.Join(Item, deal.Collums.Select(Join)),
            string.Join(Item, deal.Undos.Select(Json.Write)), Join(deal.CardFlip), time, deal.MoveCount,
            Join(deal.Draws.ListCardResult), Join(deal.Draws.ListCardDrawed));
    }

    /// <summary>Reads a stored deal. A text that can't be a deal of Klondike is a FormatException.</summary>
    public static SavedDeal Read(string text)
    {
        if (text.Split(Part) is not [var level, var cards, var slots, var undos, var flips, var time, var moves, var stock, var waste])
            throw new FormatException("a deal has nine parts");
        var deal = new SavedDeal(int.Parse(level), [.. cards.Split(Item).Select(card => int.Parse(card.Split(Number)[0]))],
            [.. slots.Split(Item).Select(Numbers)], ReadUndos(undos), Numbers(flips), int.Parse(time), int.Parse(moves),
            Numbers(stock), Numbers(waste));
        if (!deal.IsSound())
            throw new FormatException("its cards can't lie like this");
        return deal;
    }

    static SoluteUndo[] ReadUndos(string text) => text.Length == 0 ? [] : [.. text.Split(Item).Select(Json.Read<SoluteUndo>)];

    static string Join(IEnumerable<int> numbers) => string.Join(Number, numbers);

    static int[] Numbers(string text) => text.Length == 0 ? [] : [.. text.Split(Number).Select(int.Parse)];

    bool IsSound() => Level >= -1 && Time >= 0 && MoveCount >= 0 && IsDeck(CardValues)
        && Collums.Length == TOTAL_COLLUM && IsDeck(Collums.SelectMany(slot => slot).Concat(Stock).Concat(Waste))
        && CardFlip.Length == NUMBER_COLLUM
        && CardFlip.Zip(Collums).All(column => HangsTogether(column.Second, column.First))
        && Collums.Skip(NUMBER_COLLUM).All(GoesUp)
        && CanGoBack();

    static bool IsDeck(IEnumerable<int> cards) => cards.Order().SequenceEqual(Enumerable.Range(0, NUMBER_CARD));

    /// <summary>The cards that lie open in a column are a run.</summary>
    static bool HangsTogether(int[] cards, int hidden) =>
        (hidden == 0 || hidden > 0 && hidden < cards.Length) && Rule.CheckInCollum(cards, hidden);

    /// <summary>A foundation holds one suit, from the ace up.</summary>
    static bool GoesUp(int[] cards) => cards.Index().All(card => card.Item == 4 * card.Index + Suit(cards[0]));

    /// <summary>Every stored action takes back cards that lie where it left them.</summary>
    bool CanGoBack()
    {
        var deal = new Compute(new Random(0));
        deal.Load(this);
        while (deal.Undos is [.., var undo])
        {
            if (undo.ListCard == null || !Fits(deal, undo))
                return false;
            deal.Undo();
        }

        return true;
    }

    static bool Fits(Compute deal, SoluteUndo undo)
    {
        var waste = deal.Draws.ListCardDrawed;
        if (undo.Collum == SoluteUndo.Stock)
            return undo.Index == SoluteUndo.Recycled ? waste.Count == 0 : waste.TakeLast(undo.ListCard.Length).SequenceEqual(undo.ListCard);
        return undo.CollumDes is >= 0 and < TOTAL_COLLUM && undo.Collum is >= 0 and < TOTAL_COLLUM or SoluteUndo.Waste
            && (!undo.IsFlip || undo.Collum < NUMBER_COLLUM)
            && deal.Collums[undo.CollumDes].TakeLast(undo.ListCard.Length).SequenceEqual(undo.ListCard);
    }
}
