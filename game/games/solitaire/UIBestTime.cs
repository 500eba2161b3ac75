using Parlour.Solitaire;

namespace Parlour.UI.Solitaire;

/// <summary>One of the best times of Classic.</summary>
public partial class UIBestTime
{
    public static string Clock(int seconds) => $"{seconds / 60}:{seconds % 60:00}";

    /// <summary>Shows the best times as they are stored.</summary>
    public static void Fill(UIBestTime[] places)
    {
        foreach (var (i, best) in SoluteProgress.GetTopScore().Index())
        {
            places[i].place.Text = $"{i + 1}";
            places[i].time.Text = best == SoluteProgress.NoTime ? "–" : Clock(best);
        }
    }
}
