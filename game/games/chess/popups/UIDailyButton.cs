using Parlour.Chess;

namespace Parlour.UI.Chess;

public partial class UIDailyButton
{
    DateTime Date;
    Action<DateTime?> pointed = _ => { };

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        RollOver.Add(() => pointed(IsSpent ? null : Date));
        RollOut.Add(() => pointed(null));
    }

    /// <param name="date">The day.</param>
    /// <param name="month">Days of other months leave their place empty.</param>
    /// <param name="onPoint">Hears when the pointer comes here, and with null when it leaves.</param>
    public void Show(DateTime date, DateTime month, Action<DateTime?> onPoint)
    {
        (Date, pointed) = (date, onPoint);
        Visible = date.Month == month.Month;
        IsSpent = !DailyManager.IsOpen(date);

        title.Text = $"{date.Day}";
        state.SelectedPage = DailyManager.IsDailyGameWon(date) ? IsSpent ? "past" : "won"
            : IsSpent ? "closed" : date == GDManager.Today ? "today" : "open";
    }
}
