using Parlour.Domino;

namespace Parlour.UI.Domino;

/// <summary>Tells the rules of the chosen game, and how its saved game stands.</summary>
public partial class UINewGame
{
    const float Gap = 15, Margin = 44;

    /// Numbers of the texts by game type: the main rule, the boneyard's and the spinner's.
    static readonly int[][] Rules = [[27, 38, 30], [27, 29, 30], [40, 38, 39]];

    public void Prepare(int mode, SavedGame? game)
    {
        newGameTitle.Text = Language.Get(24 + mode);
        (newGameMainRule.Text, newGameBoneyard.Text, newGameSpinner.Text) =
            (Language.Get(Rules[mode][0]), Language.Get(Rules[mode][1]), Language.Get(Rules[mode][2]));

        var y = newGameMainRule.Y + newGameMainRule.Height + Gap;
        foreach (var (dot, text) in new[] { (newGameDot0, newGameBoneyard), (newGameDot1, newGameSpinner) })
        {
            (dot.Y, text.Y) = (y + 8, y);
            y += text.Height + Gap;
        }

        ways.saved.SelectedPage = game == null ? "none" : "saved";
        ways.newGameStartNewGameBtn.Title = ways.newGameStartAnewBtn.Title = Language.Get(32);
        ways.newGameLoadSaveGameBtn.Title = Language.Get(31);
        if (game != null)
            (ways.newGameSavedStats.Text, ways.newGameStarted.Text) = (Stats(game), Age(game, App.Host.Now.UtcDateTime));

        ways.Y = y + Gap;
        Height = ways.Y + (game == null ? ways.newGameStartNewGameBtn.Height : ways.Height) + Margin;
        dialog.Height = Height;
    }

    /// <summary>How a stored game stands.</summary>
    public static string Stats(SavedGame game) =>
        (game.HandCount is { } hand ? $"{Language.Get(12)} {hand} - " : "")
        + (game is { You: { } you, Opponent: { } opponent } ? $"{Language.Get(33)} {you} / {opponent} {Language.Get(34)}" : "");

    /// <summary>How long ago a game was stored, in whole minutes, hours or days.</summary>
    public static string Age(SavedGame game, DateTime now)
    {
        if (game.Started is not { } started)
            return "";
        var passed = now > started ? now - started : default;
        var (minutes, hours) = (Math.Ceiling(passed.TotalMinutes), Math.Round(passed.TotalHours));
        return minutes < 60 ? Say(minutes, "one_minute", 36) : hours < 24 ? Say(hours, "one_hour", 37)
            : Say(Math.Round(passed.TotalDays), "one_day", 35);

        static string Say(double count, string one, int many) => count == 1 ? Language.Get(one) : Language.Get(many, "3", count);
    }
}
