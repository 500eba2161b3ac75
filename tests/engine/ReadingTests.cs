namespace Parlour.Tests.Engine;

/// <summary>Who hasn't read yet what has come, and who has.</summary>
public sealed class ReadingTests
{
    /// <summary>
    /// What a player does before and after a result comes ("!"), with the seconds in between, and how many of his presses lead on from it.
    /// Its only button, which Enter presses, too, fills the right half of the window; "aside" is still on it.
    /// </summary>
    [Theory]
    [InlineData("click 0.3 ! click 0.3 click 0.3 click 0.3 click 0.3 click", 0)]
    [InlineData("Enter 0.3 ! Enter 0.3 Enter 0.3 Enter 0.3 Enter 0.3 Enter", 0)]
    [InlineData("click 0.3 ! click 0.4 click 0.4 click 0.4 click 0.4 click", 1)]
    [InlineData("Enter 0.3 ! Enter 0.4 Enter 0.4 Enter 0.4 Enter 0.4 Enter", 1)]
    // Whoever isn't in a hurry is never refused, however soon he presses after it has come.
    [InlineData("click 0.5 ! click", 1)]
    [InlineData("Enter 0.5 ! Enter", 1)]
    [InlineData("click 0.3 ! click 0.5 click", 1)]
    // Nor is who waits there with the mouse, has moved on to another place, or takes the other hand.
    [InlineData("rest 0.1 ! click", 1)]
    [InlineData("click 0.2 ! aside", 1)]
    [InlineData("click 1 Enter 0.2 ! click", 1)]
    [InlineData("Enter 1 click 0.2 ! Enter", 1)]
    // A drag is a press where it begins.
    [InlineData("drag ! click", 1)]
    // Enter has led into the game, which was then played by the arrow keys.
    [InlineData("Enter 0.4 Left 0.1 Left 0.1 ! Enter", 1)]
    [InlineData("Enter 0.2 ! Tab Enter", 1)]
    // A break covers it, and the press that ends the break says nothing about what lies below.
    [InlineData("click 0.3 ! hold 0.3 click 0.3 click 3 click go 0.3 click 0.3 click", 3)]
    // What keeps presses away for a moment, and each that follows in a hurry, does so as before.
    [InlineData("click 0.3 ! shield 0.2 click 0.2 click 0.2 click 0.2 click 0.2 click 0.2 click 0.2 click 0.2 click", 0)]
    [InlineData("Enter 0.3 ! shield 0.2 Enter 0.2 Enter 0.2 Enter 0.2 Enter 0.2 Enter 0.2 Enter 0.2 Enter 0.2 Enter", 0)]
    // Once it has gone, what has come instead takes every press.
    [InlineData("click 0.3 ! gone 0.31 click 0.31 click", 2)]
    [InlineData("click 0.3 ! closing 0.31 click 0.31 click", 2)]
    public void Only_hurried_presses_wait_until_a_result_was_read(string acts, int expected)
    {
        using var app = Toolkit.Start();
        var (count, result) = (0, new Component());
        IDisposable? hold = null;
        foreach (var act in acts.Split(' '))
            switch (act)
            {
                case "!":
                    AddButton(result);
                    App.Stage.LetRead(result);
                    break;
                case "gone":
                    result.Dispose();
                    AddButton(new());
                    break;
                case "closing":
                    result.Touchable = false;
                    AddButton(new());
                    break;
                case "shield": App.Stage.ScreenChanged(0.25); break;
                case "rest": App.Input.PostMove(new(400, 400)); break;
                case "click": HeadlessHost.Click(new SKPoint(400, 400)); break;
                case "aside": HeadlessHost.Click(new SKPoint(400, 440)); break;
                case "drag": HeadlessHost.Drag(new(100, 100), new(400, 400)); break;
                case "hold": hold = App.Time.Hold(); break;
                case "go": hold!.Dispose(); break;
                case var _ when Enum.TryParse<Key>(act, out var key) && !char.IsDigit(act[0]): HeadlessHost.Press(key); break;
                default: HeadlessHost.Run(float.Parse(act, System.Globalization.CultureInfo.InvariantCulture)); break;
            }
        Assert.Equal(expected, count);

        void AddButton(Component screen)
        {
            var button = App.Root.AddChild(screen).AddChild(new Button { X = 320, IsLead = true });
            button.Resize(320, 1136);
            button.Click.Add(() => count++);
        }
    }
}
