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
        if (players.Length == 2)
            column0.place.SelectedPage = column1.place.SelectedPage = "draw";
        ShowTotals(players, 0);
    }

    /// <summary>Where a total begins to count up.</summary>
    public static int StartOf(int total) => total > 100 ? 100 : 0;

    /// <summary>Shows the totals as far as they have been counted, each from its own start.</summary>
    public void ShowTotals(KesPlayerManager[] players, int counted)
    {
        foreach (var (player, column) in players.Zip(Columns))
            column.total.Text = Math.Min(player.score, StartOf(player.score) + counted).ToString();
    }

    /// <summary>Shows the whole totals, and crowns the winner, whom nobody could know before.</summary>
    public void ShowResult(KesPlayerManager[] players)
    {
        foreach (var (player, column) in players.Zip(Columns))
            column.total.Text = player.score.ToString();
        if (players is not [var first, var second])
            return;
        var lead = first.score - second.score;
        column0.place.SelectedPage = lead > 0 ? "winner" : lead < 0 ? "loser" : "draw";
        column1.place.SelectedPage = lead < 0 ? "winner" : lead > 0 ? "loser" : "draw";
    }
}
