/*
 * Lays up to four sample cards side by side, centred on a patch of the given table; each call sets
 * or hides every card picture anew.
 */
using Parlour.Solitaire;

namespace Parlour.UI.Solitaire;

/// <summary>A look to choose: cards side by side on a piece of a table.</summary>
public partial class UIChoice
{
    const float CardWidth = 112, OnlyCardWidth = 168, CardRatio = 1.44f, Gap = 14;

    public void Show(Palette table, string[] addresses)
    {
        Look.Lay(sample, table);
        Picture[] cards = [card0, card1, card2, card3];
        var (count, width) = (addresses.Length, addresses.Length == 1 ? OnlyCardWidth : CardWidth);
        foreach (var (i, card) in cards.Index())
        {
            card.Visible = i < count;
            if (!card.Visible)
                continue;
            card.Address = addresses[i];
            (card.Width, card.Height) = (width, width * CardRatio);
            // Between count cards lie count - 1 gaps: four take 4 * 126 - 14 = 490, and half of
            // what Width leaves over comes first.
            card.MoveTo((Width - count * (width + Gap) + Gap) / 2 + i * (width + Gap), sample.Y + (sample.Height - card.Height) / 2);
        }
    }
}
