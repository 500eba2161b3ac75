using System.Text.Json.Nodes;

namespace Parlour.Domino;

/// <summary>One kind of thing that stars buy. The first of six is everybody's.</summary>
/// <param name="key">Where the chosen one is stored.</param>
/// <param name="list">The name of the bought ones' list among the purchases.</param>
/// <param name="prices">What the second to the sixth cost.</param>
public sealed class DominoGoods(string key, string list, params int[] prices)
{
    readonly List<int> bought = [];

    public string List => list;
    public int Count => prices.Length + 1;
    public int Chosen { get; private set; }

    /// <summary>In the order in which they were bought.</summary>
    public IReadOnlyList<int> Bought => bought;

    public bool Has(int idx) => idx == 0 || bought.Contains(idx);
    public int PriceOf(int idx) => prices[idx - 1];

    public void Choose(int idx) => App.Store.Set(key, Chosen = idx);

    internal void Add(int idx) => bought.Add(idx);

    /// <summary>Takes over what is stored. What can't have been bought is left out, and what isn't owned can't be chosen.</summary>
    internal void Load(JsonArray? stored)
    {
        foreach (var item in stored ?? [])
            if (int.TryParse(item?.ToString(), out var idx) && idx > 0 && idx < Count && !Has(idx))
                bought.Add(idx);
        Chosen = Has(App.Store.Int(key)) ? App.Store.Int(key) : 0;
    }
}

/// <summary>The player's stars, and the tables and tile sets that they buy. A won game brings one star.</summary>
public sealed class DominoShop
{
    const string STARS = "stars", PURCHASES = "purchases";

    public DominoShop()
    {
        var purchases = Saved.Read(PURCHASES, text => Json.Tree(text) as JsonObject ?? throw new FormatException("it is no record"));
        foreach (var goods in new[] { Backgrounds, Dominoes })
            goods.Load(purchases?[goods.List] as JsonArray);
        stars = Math.Max(0, App.Store.Int(STARS));
    }

    public static DominoShop inst => App.One<DominoShop>();

    public int stars { get; private set; }
    public DominoGoods Backgrounds { get; } = new("bgIdx", "backgrounds", 1, 2, 3, 4, 6);
    public DominoGoods Dominoes { get; } = new("dominoIdx", "dominoes", 1, 2, 3, 5, 7);

    /// <summary>The chosen table in the theme in force.</summary>
    public Palette Table => Tables.Get(TableOf(Backgrounds.Chosen));

    public static string TableOf(int idx) =>
        new[] { Tables.Slate, Tables.Baize, Tables.Cherry, Tables.Leather, Tables.Enamel, Tables.DarkSlate }[idx];

    public void WinStar() => App.Store.Set(STARS, ++stars);

    /// <summary>Pays for something with stars, and chooses it.</summary>
    public void Buy(DominoGoods goods, int idx)
    {
        if (goods.Has(idx) || stars < goods.PriceOf(idx))
            return;
        stars -= goods.PriceOf(idx);
        goods.Add(idx);
        App.Store.Set(STARS, stars);

        var purchases = new JsonObject();
        foreach (var kind in new[] { Backgrounds, Dominoes })
            if (kind.Bought.Count > 0)
                purchases[kind.List] = new JsonArray([.. kind.Bought.Select(item => JsonValue.Create(item.ToString()))]);
        App.Store.Set(PURCHASES, Json.Write(purchases));
        goods.Choose(idx);
    }
}
