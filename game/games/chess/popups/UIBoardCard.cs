using Parlour.Chess;

namespace Parlour.UI.Chess;

public partial class UIBoardCard
{
    public void Show(CustomBoard record, string name, string date = "")
    {
        board.ShowBoard(record, 10);
        (title.Text, day.Text) = (name, date);
        mate.Text = ChessText.Get("mate_in", record.movesForMoveStar);
        movesAim.Text = record.movesForMoveStar == 1 ? ChessText.Get("aim_moves_one") : ChessText.Get("aim_moves", record.movesForMoveStar);
        timeAim.Text = ChessText.Get("aim_time", MyUtil.ConvertSecondsToString(record.secondsForTimeStar, MyUtil.TimeFormat.m_ss));
        reward.Text = ChessText.Get("reward", ChessGameManager.COINS_FOR_WIN);
    }
}
