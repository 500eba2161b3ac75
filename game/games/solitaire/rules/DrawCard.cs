namespace Parlour.Solitaire;

/// <summary>The stock and the waste. The last card of each is its top.</summary>
public sealed class DrawCard
{
    public List<int> ListCardResult { get; } = [];
    public List<int> ListCardDrawed { get; } = [];

    /// <summary>The card lies in the waste below another, where it can't be touched.</summary>
    public bool IsCovered(int card) => ListCardDrawed.SkipLast(1).Contains(card);

    public void Init(IEnumerable<int> stock, IEnumerable<int> waste)
    {
        ListCardResult.Clear();
        ListCardResult.AddRange(stock);
        ListCardDrawed.Clear();
        ListCardDrawed.AddRange(waste);
    }

    /// <summary>Draws three cards if there are as many, else one. An empty stock takes back the waste.</summary>
    public SoluteUndo Draw(SoliteGameData.eModeDraw mode)
    {
        if (ListCardResult.Count == 0)
        {
            Reset();
            return new(SoluteUndo.Recycled, SoluteUndo.Stock, SoluteUndo.Stock, [SoluteUndo.Recycled], false);
        }

        var count = mode == SoliteGameData.eModeDraw.ThreeCard && ListCardResult.Count >= 3 ? 3 : 1;
        var place = ListCardResult.Count - 1;
        int[] drawn = [.. ListCardResult.TakeLast(count).Reverse()];
        ListCardResult.RemoveRange(ListCardResult.Count - count, count);
        ListCardDrawed.AddRange(drawn);
        return new(place, SoluteUndo.Stock, SoluteUndo.Stock, drawn, false);
    }

    /// <summary>Takes back a draw, or the turning of the waste.</summary>
    public void Undo(SoluteUndo undo)
    {
        if (undo.Index == SoluteUndo.Recycled)
        {
            Init([], [.. ListCardResult.AsEnumerable().Reverse()]);
            return;
        }

        foreach (var card in undo.ListCard.Reverse())
        {
            ListCardDrawed.RemoveAt(ListCardDrawed.Count - 1);
            ListCardResult.Add(card);
        }
    }

    void Reset() => Init([.. ListCardDrawed.AsEnumerable().Reverse()], []);
}
