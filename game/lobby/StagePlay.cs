namespace Parlour;

/// <summary>One play of a stage: its window, what the player has used in it, and all that exists once for it.</summary>
public sealed class StagePlay
{
    sealed class Run
    {
        public StagePlay Now = new();
    }

    readonly Singles singles = new();

    /// <summary>The play that is under way, or else the last one.</summary>
    public static StagePlay Now { get => App.One<Run>().Now; private set => App.One<Run>().Now = value; }

    public WindowExtend? Window { get; set; }

    /// <summary>When it began. The time for which the player was away doesn't count.</summary>
    public double Begun { get; set; }

    public int Tips { get; set; }
    public int Undos { get; set; }
    public int Resets { get; set; }

    /// <summary>The play's single <typeparamref name="T"/>, made at its first use. It goes and comes back with its stage.</summary>
    public static T One<T>() where T : class, new() => Now.singles.One<T>();

    /// <summary>
    /// Lets the play rest while the player is away: nothing in it moves, sounds or hears of anything. The next stage is a play of its own.
    /// </summary>
    /// <returns>Lets it go on.</returns>
    public Action Rest()
    {
        var (window, left, tries) = (Window, App.Time.Now, RouletteModel.inst.tryCount);
        Action[] held = [App.Tweens.Hold(IsAway), App.Routines.Hold(IsAway), TimeManager.Hold(IsAway), Message.Hold(IsAway)];
        Now = new();
        return () =>
        {
            // What the play before has made goes with it.
            Now.Rest();
            Now = this;
            Begun += App.Time.Now - left;
            RouletteModel.inst.tryCount = tries;
            Array.ForEach(held, goOn => goOn());
        };

        bool IsAway(object owner) => owner is Element part ? window != null && part.IsWithin(window) : singles.All.Contains(owner);
    }
}
