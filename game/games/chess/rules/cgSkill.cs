namespace Parlour.Chess;

/// <summary>How well the computer player plays.</summary>
/// <param name="OverlooksOnceIn">Of so many searches one leaves the order of its moves to chance; none does with 0.</param>
/// <param name="EarlySpill">
/// Early in a game it varies between moves whose worth differs by less than this. Whoever sees exchanges finds the values closer together.
/// </param>
/// <param name="SeesExchanges">It also sees who takes back behind the last move that it looks at.</param>
/// <param name="BringsHome">Once ahead it avoids repetition and drives a bare king to the edge.</param>
public sealed record cgSkill(int OverlooksOnceIn, int EarlySpill, bool SeesExchanges, bool BringsHome)
{
    public static readonly cgSkill Expert = new(0, 12, true, true);

    static readonly cgSkill[] inGames =
    [
        new(2, 48, false, false),
        new(3, 12, true, true),
        new(4, 12, true, true),
        Expert,
    ];

    /// These boards are made for a mate. Who has missed it shall still have a chance.
    static readonly cgSkill[] onPuzzles =
    [
        new(3, 24, false, false),
        new(5, 24, false, false),
        new(10, 12, true, false),
        Expert,
    ];

    /// <param name="difficulty">From 1 to 4.</param>
    /// <param name="isPuzzle">The board is made for a mate.</param>
    public static cgSkill Of(int difficulty, bool isPuzzle = false) => (isPuzzle ? onPuzzles : inGames)[difficulty - 1];
}
