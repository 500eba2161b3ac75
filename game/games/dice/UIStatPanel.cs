/*
 * Fills the table from KesSaveManager, where the first index picks the kind of result and the
 * second the column: 0 for games played alone, 1 for all others. The numbers are read at each
 * call, so it must be called again to show newer results.
 */
using Parlour.Dice;
using static Parlour.Dice.KesSaveManager;

namespace Parlour.UI.Dice;

/// <summary>The results of all games: those played alone beside all others.</summary>
public partial class UIStatPanel
{
    public void PrepareStatisticScreen()
    {
        var results = KesSaveManager.Instance;
        Show(row0, "gamesPlayed", results[numberOfGames, 0], results[numberOfGames, 1]);
        Show(row1, "gamesWon", null, results[numberOfWins, 1]);
        // Losses are worked out, not read: 10 games with 4 wins show 6, so any counted game
        // without a win is a loss.
        Show(row2, "gamesLost", null, results[numberOfGames, 1] - results[numberOfWins, 1]);
        Show(row3, "bestScore", results[bestScore, 0], results[bestScore, 1]);
        Show(row4, "bestMinorScore", results[bestMinorScore, 0], results[bestMinorScore, 1]);
        Show(row5, "bestMajorScore", results[bestMajorScore, 0], results[bestMajorScore, 1]);
        Show(row6, "averageScore", results[average, 0], results[average, 1]);
        Show(row7, "winsRow", null, results[winRow, 1]);
        Show(row8, "recordYatzy", results[yatzyRecord, 0], results[yatzyRecord, 1]);
    }

    /// <param name="training">Null where nobody can lose.</param>
    static void Show(UIStatRow row, string label, int? training, int multi)
    {
        // Only null becomes a dash; a zero is written as a number.
        row.label.Text = KesStaticData.Instance.Texts[label];
        (row.training.Text, row.multi.Text) = (training is { } alone ? Amount.Text(alone) : "–", Amount.Text(multi));
    }
}
