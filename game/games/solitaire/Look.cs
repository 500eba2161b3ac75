using Parlour.UI.Solitaire;

namespace Parlour.Solitaire;

/// <summary>Something whose look the player chooses from a few.</summary>
/// <param name="Key">Where the choice is stored.</param>
/// <param name="Count">How many there are.</param>
public sealed record Look(string Key, int Count)
{
    static readonly string[] BGs = [Tables.Cherry, Tables.Baize, Tables.Slate, Tables.Leather];

    public static readonly Look Faces = new(SoluteProgress.CARD_FACE, 2), Backs = new(SoluteProgress.CARD_BACK, 4),
        Grounds = new(SoluteProgress.BACK_GROUND, BGs.Length);

    /// <summary>The stored choice. It may name a look that isn't there.</summary>
    public int Chosen => App.Store.Int(Key);

    /// <summary>The look to show, whatever is stored.</summary>
    public int Shown => Chosen >= 0 && Chosen < Count ? Chosen : 0;

    /// <summary>The chosen table.</summary>
    public static Palette Table => Ground(Grounds.Shown);

    /// <summary>One of the tables. Pop-ups have the game's lacquer on each.</summary>
    public static Palette Ground(int index)
    {
        var table = Tables.Get(BGs[index]);
        return table.On("solitaire " + BGs[index], table.Material, new Dictionary<string, SKColor> { ["dialogLip"] = table["solitaire"] });
    }

    /// <summary>Fills a shape with a piece of a table.</summary>
    public static void Lay(Graph sample, Palette table) =>
        sample.Content = new TableSample(table, new(sample.Width, sample.Height), sample.Radius);

    public void Choose(int index) => SoluteProgress.Choose(Key, index);

    /// <summary>The cards that show a look to choose.</summary>
    public string[] Samples(int index) =>
        this == Faces ? [.. new[] { 48, 46, 41, 39 }.Select(card => UICard.Face(card, index))]
        : this == Backs ? [UICard.Back(index)]
        : [UICard.Back(Backs.Shown), UICard.Face(2, Faces.Shown)];
}
