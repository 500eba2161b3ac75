using Parlour.Solitaire;

namespace Parlour.UI.Solitaire;

/// <summary>Lets the player choose card faces, card backs or a table. The choice counts at once.</summary>
public partial class UIChooser
{
    UIChoice[] items = [];
    Look look = Look.Faces;
    Action changed = () => { };

    /// <param name="changed">Shows the new look wherever it is seen.</param>
    public void Initialize(Action changed)
    {
        this.changed = changed;
        items = [item0, item1, item2, item3];
        foreach (var (i, item) in items.Index())
            SoluteSceneManager.OnClick(item, () => OnCardBackClick(i));
    }

    public void Prepare(Look of)
    {
        look = of;
        this.of.SelectedPage = look == Look.Faces ? "faces" : look == Look.Backs ? "backs" : "grounds";
        title.Text = SoluteSceneManager.Texts[this.of.SelectedPage];
        for (var i = 0; i < look.Count; i++)
            items[i].Show(look == Look.Grounds ? Look.Ground(i) : Look.Table, look.Samples(i));
        Mark();
    }

    void OnCardBackClick(int index)
    {
        look.Choose(index);
        Mark();
        changed();
    }

    void Mark()
    {
        foreach (var (i, item) in items.Index())
            item.state.SelectedPage = i == look.Chosen ? "on" : "off";
    }
}
