namespace Parlour;

/// <summary>
/// Makes a game's levels from fixed seeds, and proves them by the very rules that the player meets. Both run on all cores
/// and without a running game, so rules and level files take no type of the screen.
/// </summary>
public abstract class LevelMaker
{
    /// <summary>How many stages each mode has, from EASY on.</summary>
    public abstract int[] Stages { get; }

    /// <summary>The resource path of a stage's level.</summary>
    public abstract string Path(GameMode mode, int stage);

    /// <summary>The ending of the level files.</summary>
    public virtual string Ending => ".txt";

    /// <summary>Makes all stages of a mode, graded from the first to the last; the texts in their order.</summary>
    public abstract string[] Make(GameMode mode);

    /// <summary>Reads a level and solves it. Answers what is wrong with it, or null.</summary>
    public abstract string? Fault(string text, GameMode mode, int stage);
}
