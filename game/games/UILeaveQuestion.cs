namespace Parlour.UI.Board;

/// <summary>Asks before a running game is given up that isn't kept.</summary>
public partial class UILeaveQuestion
{
    /// <summary>Its words come from the game, which may speak many languages.</summary>
    /// <param name="question">What is about to end.</param>
    /// <param name="loss">What that means.</param>
    /// <param name="stay">The answer that lies at hand.</param>
    /// <param name="leave">The other one.</param>
    public void Say(string question, string loss, string stay, string leave)
    {
        (this.question.Text, this.loss.Text) = (question, loss);
        (btnStay.Title, btnLeave.Title) = (stay, leave);
        btnLeave.IsFinal = true;
    }
}
