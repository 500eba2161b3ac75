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

        for (var t = 1f; left > 0; t += IsHeld && player == 1 ? 0 : App.Time.Delta)
        {
            if (PMs[player].figuresLeft < box)
            {
                timer.Visible = false;
                yield break;
            }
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

    /// <summary>The rival seems to think.</summary>
    IEnumerable<Wait> LaunchWaitingTimer()
    {
        ui.waiting.Text = Texts["loadingSentence_2"];
        ui.waiting.Visible = true;
        var blinking = Tween.Run(t => ui.waiting.Alpha = 1 - 0.7f * t, 0.4f).Loop(-1, backAndForth: true).For(ui.waiting);
        foreach (var wait in Pause(0.7f + 0.8f * Random.Shared.NextSingle()))
            yield return wait;
        blinking.Kill();
        ui.waiting.Visible = false;
    }
}
