namespace Parlour;

public static partial class LobbyUtils
{
    /// <summary>The games of an order's numbers, without those that name none.</summary>
    public static List<GameName> FormateRmtGameOrder(List<int> arrOrder) =>
        [.. arrOrder.Where(number => number < (int)GameName.DEF).Select(number => (GameName)number)];

    /// <summary>A mode's configuration; null when there is no such mode.</summary>
    public static LevelInfo? FetchLevelBrief(GameName name, GameMode mode) =>
        LobbyModel.inst.cfgGame.arrGameBrief.ElementAtOrDefault((int)name)?.arrInfos.ElementAtOrDefault((int)mode);

    /// <summary>The game whose second set of levels this is; any other game is its own. Only the first set names the second.</summary>
    public static GameName FirstSet(GameName gameName) =>
        Games.All.Where(game => game != gameName && LobbyModel.inst.GetGameBrief(game).extendGame == gameName)
            .FirstOrDefault(gameName);

    /// <summary>The game is a second set of levels of another one.</summary>
    public static bool IsExtendGame(GameName gameName) => FirstSet(gameName) != gameName;

    public static string GetGameName(GameName name)
    {
        if (Rooms.PuzzleOf(name) is { } puzzle)
            return puzzle.Title();
        Log.Warning($"There is no game {name}, so it has no title.");
        return "";
    }

    /// <summary>A stage's title: its mode and its number, which must not run into the mode's own.</summary>
    public static string GetStageName(GameName name, GameMode mode, int stage)
    {
        var title = FetchLevelBrief(name, mode) == null ? "" : GetModeName(mode, name);
        return title is [.., >= '0' and <= '9'] ? $"{title} · {stage}" : $"{title} {stage}".Trim();
    }

    /// <summary>Which stage opens a mode that has a price.</summary>
    public static string GetFreeWay(GameName name, GameMode mode)
    {
        // A stage's number doesn't stand alone on a line.
        var stage = GetStageName(name, mode - 1, LobbyModel.inst.GetLevelInfo(mode - 1, name).stageNum).Replace(' ', '\u00A0');
        return string.Format(GameText._("It's free once {0} is solved"), stage);
    }

    /// <summary>A mode's title: its own, with the known words in the player's language, or that of its difficulty.</summary>
    public static string GetModeName(GameMode mode, GameName name)
    {
        var info = LobbyModel.inst.GetLevelInfo(mode, name);
        if (info.name.Contains("Classic") || info.name.Contains("Shapes"))
            return info.name.Replace("Classic", GameText.GAME_MODE_EXTEND1).Replace("Shapes", GameText.GAME_MODE_EXTEND2);
        if (info.name.Contains("Profession"))
            return info.name.Replace("Profession", GameText.GAME_MODE_PROFESSION);
        if (info.name.Contains("Bridges"))
            return info.name.Replace("Bridges", GameText.GAME_MODE_FLOW_BRIDGES);
        if (info.name.Contains("Hexes"))
            return info.name.Replace("Hexes", GameText.GAME_MODE_FLOW_HEXES);

        return info.mode switch
        {
            GameMode.EASY => GameText.GAME_MODE_EASY,
            GameMode.NORMAL => GameText.GAME_MODE_NORMAL,
            GameMode.HARD => GameText.GAME_MODE_HARD,
            GameMode.ELITE => GameText.GAME_MODE_ELITE,
            GameMode.ELITE2 => GameText.GAME_MODE_ELITE2,
            GameMode.EXPERT => GameText.GAME_MODE_EXPERT,
            GameMode.EXPERT2 => GameText.GAME_MODE_EXPERT2,
            var master => GameText.GAME_MODE_MASTER + (char)('A' + (master - GameMode.MASTER)),
        };
    }
}
