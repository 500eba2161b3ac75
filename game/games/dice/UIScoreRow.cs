using Parlour.Dice;

namespace Parlour.UI.Dice;

/// <summary>One box of the score sheet, for one player or both.</summary>
public partial class UIScoreRow
{
    static readonly Dictionary<int, string> Worth = new()
    {
        [Figures.FullHouse] = "25", [Figures.SmallStraight] = "30", [Figures.LargeStraight] = "40", [Figures.Yatzy] = "50",
    };

    public UICell Cell(int player) => player == 0 ? cell0 : cell1;

    /// <summary>Takes its place on the sheet: the minor section stands on the left, which is narrower.</summary>
    public void Prepare(int figure, int numberOfPlayers)
    {
        var (isMinor, row) = (figure < Figures.numberOfMinorFigures, figure % Figures.numberOfMinorFigures);
        if (figure == Figures.Chance)
            row = 6;
        MoveTo(isMinor ? 38 : 312, 250 + 78 * row);
        players.SelectedIndex = numberOfPlayers - 1;
        icon.Address = $"pictures/boards/dice-row-{figure}";
        this.figure.Text = KesStaticData.Instance.Texts[$"figureName_{figure}"];
        worth.Text = Worth.GetValueOrDefault(figure, "");

        (cell0.X, cell1.X) = isMinor ? (60, 156) : (104, 200);
        if (numberOfPlayers == 1)
            cell0.X = cell1.X;
        this.figure.Width = cell0.X - 68;
    }
}
