namespace Parlour;

public static class UIExtend
{
    const float QuestionTime = 3;

    /// <summary>Gives an element a colour of its own, as red, green and blue bytes.</summary>
    public static void SetColor(this IColored element, int rgb) =>
        element.Color = new SKColor((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb);

    /// <summary>Whoever comes back by keys goes on from where he was. By mouse, Tab begins with what comes next.</summary>
    public static void LeadBackTo(this Stage stage, Element? left)
    {
        if (stage.IsByKeys && left is Button button)
            stage.LeadTo(button);
    }

    /// <summary>
    /// Keeps hurried hands from paying unread. Where "Yes" would come to lie under the pointer, the question opens higher, or whoever
    /// presses on would meet it in some rhythm. A finger that comes down elsewhere within the time of a double click meant what lay there
    /// before, such as the next price. Who comes by keys has no pointer there.
    /// </summary>
    /// <param name="question">It stands where it belongs, and is about to show.</param>
    /// <param name="yes">What costs something.</param>
    public static void KeepFromHaste(this Element question, Button yes)
    {
        if (App.Stage.IsByKeys)
            return;
        if (SKRect.Inflate(yes.LocalToGlobal(yes.Area), Stage.DoubleClickReach, Stage.DoubleClickReach).Contains(App.Input.Pointer))
            question.Y -= 2 * yes.Height;
        App.Routines.Start(Rest(), yes);

        IEnumerable<Wait> Rest()
        {
            yes.Touchable = false;
            yield return Wait.RealSeconds((float)Stage.DoubleClick);
            yes.Touchable = true;
        }
    }

    /// <summary>
    /// Lets a button end something that the player would miss, which must not happen by a slip:
    /// the first press only asks. Enter, pressed by habit, asks too, but doesn't answer: for that the player has to reach for the button.
    /// </summary>
    /// <param name="button">Its title becomes the question for a while. Another title takes the question back.</param>
    /// <param name="screen">Where it lies. The question ends with it.</param>
    /// <param name="act">What the second press does.</param>
    /// <param name="asked">Hears of the first press, for its sound.</param>
    /// <param name="when">Whether there is something to lose; without it the first press acts.</param>
    /// <param name="hasHaste">Where it doesn't ask, each of two quick presses acts. Otherwise a double click acts once.</param>
    /// <returns>Takes the question back.</returns>
    public static Action AskTwice(this Button button, object screen, Action act, Action? asked = null, Func<bool>? when = null,
        bool hasHaste = false)
    {
        var question = GameText._("Sure?");
        var pressedAt = double.NegativeInfinity;
        Routine? asking = null;

        button.Click.Add(() =>
        {
            var hasAsked = button.Title == question;
            // A double click is one press: its second half hasn't read the question.
            if (App.Time.RealNow - pressedAt < Stage.DoubleClick && (hasAsked || !hasHaste))
                return;
            pressedAt = App.Time.RealNow;

            asking?.Stop();
            if (!hasAsked && when?.Invoke() != false)
            {
                App.Stage.QuestionAsked();
                asked?.Invoke();
                asking = App.Routines.Start(Ask(), screen);
                return;
            }

            act();
        });

        return () => asking?.Stop();

        IEnumerable<Wait> Ask()
        {
            var (title, isLead, isFinal) = (button.Title, button.IsLead, button.IsFinal);
            (button.Title, button.IsLead, button.IsFinal) = (question, false, true);
            App.Stage.LeadTo(button);
            try
            {
                yield return Wait.Seconds(QuestionTime);
            }
            finally
            {
                button.IsFinal = isFinal;
                if (button.Title == question)
                    (button.Title, button.IsLead) = (title, isLead);
            }
        }
    }
}
