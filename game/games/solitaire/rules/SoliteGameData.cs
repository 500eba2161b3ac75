namespace Parlour.Solitaire;

/// <summary>
/// The measures of Klondike. A card is a number from 0 to 51: its rank, ace to king, times four, plus its suit. Suits 0 and 1 are red.
/// </summary>
public static class SoliteGameData
{
    public enum eModeDraw { OneCard, ThreeCard }

    public const int NUMBER_CARD = 52, NUMBER_COLLUM = 7, DESTINATION = 4, TOTAL_COLLUM = 11;

    /// <summary>How many cards lie in the columns after the deal; the others are the stock.</summary>
    public const int TOTALCARD_INCOLLUM = 28;

    /// <summary>How many cards of the waste show.</summary>
    public const int LIMIT_CARDDRAWSHOW = 3;

    public const int King = 12;

    public static int Rank(int card) => card / 4;
    public static int Suit(int card) => card % 4;
    public static int Colour(int card) => Suit(card) / 2;

    /// <summary>The card may lie on the other one in a column.</summary>
    public static bool Follows(int card, int below) => Colour(card) != Colour(below) && Rank(below) - Rank(card) == 1;
}
