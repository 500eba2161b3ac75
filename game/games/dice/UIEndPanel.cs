using Parlour.Dice;

namespace Parlour.UI.Dice;

/// <summary>How the game has ended, with the points of each section.</summary>
public partial class UIEndPanel
{
    public void Prepare(KesPlayerManager[] players, string[] names, string result)
    {
        this.players.SelectedIndex = players.Length - 1;
        sentence.Text = result;
        (name0.Text, name1.Text) = (names[0], names[1]);
        var columns = new[] { (minor0, bonus0, major0), (minor1, bonus1, major1) };
        foreach (var (i, (minor, bonus, major)) in columns.Take(players.Length).Index())
        {
            minor.Text = (players[i].minorScore + players[i].yatzyMinorBonus).ToString();
            bonus.Text = players[i].minorBonusScore.ToString();
            major.Text = (players[i].majorScore + players[i].yatzyMajorBonus).ToString();
        }
        ShowTotals(players, 0);
    }

    /// <summary>Shows the totals as far as they have been counted.</summary>
    public void ShowTotals(KesPlayerManager[] players, int counted)
    {
        total0.Text = Math.Min(players[0].score, counted).ToString();
        if (players.Length == 2)
            total1.Text = Math.Min(players[1].score, counted).ToString();
    }
}
