namespace Parlour.Dice;

/// <summary>The clock of an online game.</summary>
public sealed partial class KesGameManager
{
    const int playerTimer = 60, WarningFrom = 14;

    /// <summary>Seconds until the first one counts: the player has to see whose turn it is.</summary>
    const float Grace = 1.5f;

    /// <summary>
    /// Counts a turn down. The player's own clock runs on behind panels, or they would be a way to think longer; that of a rival who is
    /// held up stands. Both stand while the program is paused: nobody loses a game by answering a call.
    /// </summary>
    IEnumerable<Wait> LaunchPlayerTimer(int player)
    {
        var (timer, box, left) = (Seats[player].timer, Current.figuresLeft, playerTimer);
        (timer.seconds.Text, timer.state.SelectedPage) = (left.ToString(), "calm");

        for (var t = 0f; ; t += App.Current.IsPaused || IsHeld && player == 1 ? 0 : App.Time.Delta)
        {
            if (PMs[player].figuresLeft < box)
            {
                timer.Visible = false;
                yield break;
            }
            if (left == 0)
                break;
            if (t >= 1 && !timer.Visible)
            {
                timer.SetScale(0);
                timer.Visible = true;
                Start(StaticMove.ChangeUIObjectScale(timer, 1, Eases.BackOut, 0.5f));
            }
            if (t >= playerTimer - left + Grace)
            {
                left--;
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
}
