using Parlour.Solitaire;

namespace Parlour.UI.Solitaire;

/// <summary>Leads to a chooser and shows what is chosen now.</summary>
public partial class UILookRow
{
    /// <param name="address">A card, which lies on the chosen table; none when the table itself is what matters.</param>
    public void Show(string address = "")
    {
        Look.Lay(sample, Look.Table);
        card.Address = address;
    }
}
