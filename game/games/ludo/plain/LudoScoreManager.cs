/*
 * Keeps the coin total in a field read once from the store, and writes each change back at once.
 */
namespace Parlour.Ludo;

/// <summary>The coins of the older front end.</summary>
public sealed class LudoScoreManager
{
    const string Key = "ludomainscore";
    const int FirstScore = 500;

    int score = App.Store.Int(Key, FirstScore);

    /// <summary>
    /// Stores the 500 coins of a first visit too.
    /// </summary>
    public LudoScoreManager() => App.Store.Set(Key, score);

    public static LudoScoreManager Instance => App.One<LudoScoreManager>();

    public int GetCurrentScore() => score;

    public void IncreaseCurrentScore(int coins) => App.Store.Set(Key, score += coins);

    public void DecreaseCurrentScore(int coins) => IncreaseCurrentScore(-coins);
}
