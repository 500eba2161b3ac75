namespace Parlour;

/// <summary>The question before a running game is given up that isn't kept. The way back asks it, and so does the window's X.</summary>
public abstract partial class BoardScreen<T>
{
    /// <summary>For so long another press on X hasn't read the question: it belongs to a double click, or Alt+F4 is held down.</summary>
    const double TimeToRead = 0.8;

    static readonly Action CloseProgram = () => App.Host.Quit();

    Component? question;
    Action leave = () => { };
    double askedAt = double.NegativeInfinity, lastClosedAt = double.NegativeInfinity;

    /// <summary>Opens the question, over whatever is open; null where nothing would be lost.</summary>
    protected virtual Component? OpenLeavingScreen() => null;

    /// <summary>Leaves the game. Where it would be lost the player is asked first.</summary>
    /// <param name="leave">Where to: this is what "Leave" does, see <see cref="LeaveAsAsked"/>.</param>
    protected void AskToLeave(Action leave)
    {
        if (!HasToAsk(leave))
            leave();
    }

    /// <summary>The answer "Leave". It leads where the player wanted to go.</summary>
    protected void LeaveAsAsked() => leave();

    /// <summary>Another press on X closes the window. So does the first below an ad, where nobody would see the question.</summary>
    protected override bool AsksBeforeClosing()
    {
        if (App.Root.TopWindow != null)
            return false;
        var (now, last) = (App.Time.RealNow, lastClosedAt);
        lastClosedAt = now;
        // A held key goes on and on, but quickly. Whoever presses again and again shall get out.
        if (IsAsked && now - askedAt < TimeToRead || now - last < Stage.DoubleClick)
            return true;
        if (IsAsked && leave == CloseProgram)
            return false;
        askedAt = now;
        return HasToAsk(CloseProgram);
    }

    bool IsAsked => question != null && App.Stage.CanPress(question);

    bool HasToAsk(Action leave)
    {
        this.leave = leave;
        if (IsAsked)
            return true;
        question = OpenLeavingScreen();
        // What is typed now isn't meant for a name below the question.
        if (question != null && App.Stage.Focus is TextInput)
            App.Stage.Focus = null;
        return question != null;
    }
}
