/*
 * Writes the wins, draws, losses and percentage of one time scope into a row, asking StatsManager
 * for them on each Show.
 */
using Parlour.Chess;
using static Parlour.Chess.StatsManager;

namespace Parlour.UI.Chess;

public partial class UIStatsRow
{
    public void Show(string name, StatsScope scope)
    {
        title.Text = ChessText.Get(name);
        Win.Text = $"{GetStats(GameOutcome.Won, scope)}";
        Draw.Text = $"{GetStats(GameOutcome.Draw, scope)}";
        Loss.Text = $"{GetStats(GameOutcome.Lost, scope)}";
        Pct.Text = $"{GetPercentage(scope)}%";
    }
}
