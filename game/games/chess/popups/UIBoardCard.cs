using Parlour.Chess;

namespace Parlour.UI.Chess;

/// <summary>A board of a list at large, with what it asks for. A press plays it.</summary>
public partial class UIBoardCard
{
    /// A pointer on its way to somewhere else crosses many boards, and means none of them.
    const float RestTime = 0.25f;

    Action showOwn = () => { };
    Routine? resting;

    /// <param name="show">Shows the board that is on the card unless the pointer rests on another one in the list.</param>
    public void Begin(Action show)
    {
        showOwn = show;
        showOwn();
    }

    /// <summary>
    /// Follows the pointer to a board in the list. When it leaves that, the card goes back at once, so that whoever comes to press it
    /// has long seen what it will play.
    /// </summary>
    /// <param name="show">Shows the board to which the pointer has come; null when it has left one.</param>
    public void Follow(Action? show)
    {
        resting?.Stop();
        if (show == null)
            showOwn();
        else
            resting = App.Routines.Start(Rest(), this);

        IEnumerable<Wait> Rest()
        {
            yield return Wait.RealSeconds(RestTime);
            show();
        }
    }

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
