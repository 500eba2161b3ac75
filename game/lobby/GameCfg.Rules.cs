/*
 * Turns the text of the games' configuration into a GameCfg that has passed a set of checks, or
 * throws a FormatException. Read parses and sorts the briefs, then gathers what the two Faults
 * iterators yield: one checks the configuration as a whole and calls the other for each brief.
 * Sorting has to come first, as the checks use a game's number as its index in arrGameBrief.
 */
using System.Text.Json;

namespace Parlour;

public sealed partial class GameCfg
{
    public const string Path = "cfg/GameCfg";

    /// <summary>
    /// Reads the configuration and makes sure that all can rely on it: the lobby deletes records that don't fit it, so a short
    /// or broken one must never get that far.
    /// </summary>
    /// <param name="text">The file's text.</param>
    /// <param name="levels">The player levels that the games' experience leads through.</param>
    /// <exception cref="FormatException">All that is wrong with it, one line each.</exception>
    public static GameCfg Read(string text, IEnumerable<CharLevelData> levels)
    {
        GameCfg cfg;
        try
        {
            cfg = Json.Read<GameCfg>(text);
        }
        catch (JsonException failure)
        {
            throw new FormatException($"{Path} can't be read: {failure.Message}", failure);
        }

        cfg.arrGameBrief.Sort((x, y) => x.name.CompareTo(y.name));
        // The iterators are lazy; ToList runs them to the end, so one exception names all the
        // faults found.
        var faults = cfg.Faults(levels).ToList();
        return faults.Count == 0 ? cfg : throw new FormatException($"{Path} is wrong:\n{string.Join('\n', faults)}");
    }

    IEnumerable<string> Faults(IEnumerable<CharLevelData> levels)
    {
        // A gap, a duplicate or a missing brief fails here. It ends the checks, because those
        // below index the list by game number.
        if (!arrGameBrief.Select(brief => (int)brief.name).SequenceEqual(Enumerable.Range(0, (int)GameName.DEF)))
        {
            yield return $"It needs one brief for each number from 0 to {(int)GameName.DEF - 1}.";
            yield break;
        }
        foreach (var brief in arrGameBrief)
            foreach (var fault in Faults(brief))
                yield return $"{brief.strName} ({(int)brief.name}): {fault}";

        var mostExp = arrGameBrief.Max(brief => brief.expPerLevel);
        // Equality passes: if the highest expPerLevel is 50, a level of 50 is fine and one of 40
        // is a fault.
        foreach (var level in levels.Where(level => level.exp < mostExp))
            yield return $"Player level {level.level} asks for less experience than a single stage gives.";

        if (Order is not { } order)
            yield return "There is no order of the games.";
        else if (order.Any(number => number < 0 || number < arrGameBrief.Count && arrGameBrief[number].arrInfos.Count == 0))
            yield return "The order of the games holds a number that names none.";
    }

    IEnumerable<string> Faults(GameBrief brief)
    {
        // An unused number keeps an empty brief so that later indices hold; the checks below would
        // demand modes of it.
        if (!Enum.IsDefined(brief.name))
        {
            if (brief.arrInfos.Count > 0)
                yield return "No game has this number, so it has no modes.";
            yield break;
        }

        if (brief.arrInfos.Count is 0 or > (int)GameMode.DEF)
            yield return $"A game has 1 to {(int)GameMode.DEF} modes.";
        // Each mode's value must equal its index, so three modes are 0, 1, 2. An empty list
        // passes, having been reported above.
        if (!brief.arrInfos.Select(info => (int)info.mode).SequenceEqual(Enumerable.Range(0, brief.arrInfos.Count)))
            yield return "The modes go up from EASY without a gap.";
        if (brief.arrInfos.FirstOrDefault() is { stageNum: <= GameUnlockDefine.GAME_FREE_UNLOCK_LEVEL_COUNT })
            yield return "EASY needs more stages than can be tried for free.";
        // A mode with a price opens with the one before it.
        if (brief.arrInfos.FirstOrDefault() is { unlockCoin: > 0 })
            yield return "EASY has no price.";
        // With 10 stages freeUnlock may be 0 to 9. At 10, the open stages could never exceed it,
        // which is what marks a mode as bought.
        foreach (var info in brief.arrInfos.Where(info => info.freeUnlock < 0 || info.freeUnlock >= info.stageNum || info.unlockCoin < 0))
            yield return $"{info.mode} has a wrong price or number of stages.";
        if (brief.expPerLevel < 0 || brief.unlockCoin < 0 || !Enum.IsDefined(brief.brainType))
            yield return "Its experience, price or brain type is wrong.";

        // A brief naming itself has no extension. DEF is ruled out before the lookup because it
        // equals the list's length. The extension must name itself, so extensions never chain.
        if (brief.extendGame != brief.name && (!Enum.IsDefined(brief.extendGame) || brief.extendGame == GameName.DEF
            || arrGameBrief[(int)brief.extendGame] is not { unlockCoin: 0 } extension || extension.extendGame != extension.name))
            yield return "Its extension has to be a game of its own that is never locked.";
    }
}
