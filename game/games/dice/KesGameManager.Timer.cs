namespace Parlour.Dice;

/// <summary>The clock of a game against a rival from afar, and the wait for one whose moves aren't shown.</summary>
public sealed partial class KesGameManager
{
    const int playerTimer = 60, WarningFrom = 14;

    /// <summary>
    /// Counts a turn down. The player's own clock runs on behind panels, or they would be a way to think longer; that of a rival who is
    /// held up stands.
    /// </summary>
    IEnumerable<Wait> LaunchPlayerTimer(int player)
    {
        var (timer, box, left) = (Seats[player].timer, Current.figuresLeft, playerTimer);
        (timer.seconds.Text, timer.state.SelectedPage) = (left.ToString(), "calm");
        yield return Wait.Seconds(1);
        timer.Visible = true;
        Start(StaticMove.ChangeUIObjectScale(timer, 1, Eases.BackOut, 0.5f));
        yield return Wait.Seconds(0.5f);

        for (var t = 1f; ; t += IsHeld && player == 1 ? 0 : App.Time.Delta)
        {
            if (PMs[player].figuresLeft < box || leaving != null)
            {
                timer.Visible = false;
                yield break;
            }
            if (left == 0)
                break;
            if (t >= 1)
            {
                (t, left) = (t - 1, left - 1);
                timer.seconds.Text = left.ToString();
                if (left <= WarningFrom)
                {
                    timer.state.SelectedPage = "late";
                    PlaySound("bip", 0.2f);
                }
            }
            yield return Wait.NextFrame;
        }

        OpenLostTimeScreen();
    }

    /// <summary>The rival seems to think, for as long as the bar takes to fill.</summary>
    IEnumerable<Wait> LaunchWaitingTimer()
    {
        var (panel, seconds, full) = (ui.waiting, 0.7f + 0.8f * Random.Shared.NextSingle(), ui.waiting.circle.InitialWidth);
        (panel.Visible, panel.Alpha) = (true, 1);
        for (var t = 0f; t < seconds; t += IsHeld ? 0 : App.Time.Delta)
        {
            panel.circle.Width = full * t / seconds;
            panel.text.Alpha = 1 - Math.Abs(1 - t * 1.2f % 2);
            yield return Wait.NextFrame;
        }
        Start(StaticMove.ChangeUIAlphaOpacity(panel, false, 0, 0.4f));
    }
}
