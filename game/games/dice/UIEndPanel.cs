using Parlour.Dice;

namespace Parlour.UI.Dice;

/// <summary>How the game has ended, with the points of each section.</summary>
public partial class UIEndPanel
{
    UIEndColumn[] Columns => [column0, column1];

    public void Prepare(KesPlayerManager[] players, string[] names, string result)
    {
        this.players.SelectedIndex = players.Length - 1;
        sentence.Text = result;
        foreach (var (player, name, column) in players.Zip(names, Columns))
        {
            column.player.Text = name;
            column.minor.Text = (player.minorScore + player.yatzyMinorBonus).ToString();
            column.bonus.Text = player.minorBonusScore.ToString();
            column.major.Text = (player.majorScore + player.yatzyMajorBonus).ToString();
        }
        ShowTotals(players, 0);

        if (players is not [var first, var second])
            return;
        var lead = first.score - second.score;
        column0.place.SelectedPage = lead > 0 ? "winner" : lead < 0 ? "loser" : "draw";
        column1.place.SelectedPage = lead < 0 ? "winner" : lead > 0 ? "loser" : "draw";
    }

    /// <summary>Shows the totals as far as they have been counted.</summary>
    public void ShowTotals(KesPlayerManager[] players, int counted)
    {
        foreach (var (player, column) in players.Zip(Columns))
            column.total.Text = Math.Min(player.score, counted).ToString();
    }
}
