namespace Parlour.Domino;

/// <summary>What the three games differ in.</summary>
/// <param name="gameHasBoneyard">Whoever is stuck draws from the tiles that are left.</param>
/// <param name="gameHasSpinner">The first double joins on four sides.</param>
/// <param name="countsEnds">The open ends score during the hand, when they make a multiple of five.</param>
/// <param name="pointsTarget">Whoever reaches it wins the game.</param>
public sealed record DominoRules(bool gameHasBoneyard, bool gameHasSpinner, bool countsEnds, int pointsTarget)
{
    public const int Draw = 0, Block = 1, AllFives = 2;

    /// <summary>By game type.</summary>
    public static readonly DominoRules[] All = [new(true, false, false, 100), new(false, false, false, 100), new(true, true, true, 150)];
}
