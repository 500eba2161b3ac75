namespace Parlour.SudokuLib;

/// <summary>The techniques, from the first that a beginner finds to the hardest. They are tried in this order.</summary>
public static class SolutionType
{
    public const int FULL_HOUSE = 1, NAKED_SINGLE = 2, HIDDEN_SINGLE = 3, LOCKED_CANDIDATES = 4, SUBSETS = 5, X_WING = 6, SKYSCRAPER = 7,
        STRING_KITE = 8, TURBOT_FISH = 9, EMPTY_RECTANGLE = 10, W_WING = 11, XY_WING = 12, XYZ_WING = 13, UNIQUE = 14, MAX = 14;
}
