namespace Parlour;

/// <summary>The game's own files are so damaged that there is nothing to play. The player reads that, and what helps.</summary>
public static class Trouble
{
    public const string Text = "Some of Parlour's own files are missing or damaged, so it can't go on."
        + " Your progress is safe: please install Parlour again.";

    sealed class Told
    {
        public bool Once;
    }

    /// <summary>Says so, and ends the program.</summary>
    public static void End()
    {
        if (App.One<Told>().Once)
            return;
        App.One<Told>().Once = true;
        App.Host.Alert(Text);
        App.Host.Quit();
    }
}
