namespace Parlour;

public static partial class LobbyUtils
{
    /// <summary>
    /// A stage of those that can be had is open once the one before it is passed, and for ever after its own first pass.
    /// </summary>
    public static bool IsStageAvailable(GameName name, GameMode mode, int num) => num <= GetStageCount(name, mode)
        && (LobbyModel.inst.GetPassStageNum(name, mode) + 1 >= num || StageModel.inst.HasPassed(name, mode, num));

    /// <summary>Whoever only tries a game gets no further than this stage. One who is beyond its first mode doesn't try any more.</summary>
    public static bool EndsTrial(GameName name, GameMode mode, int num) =>
        LobbyModel.inst.GetUnlockState(name) != UnlockState.UNLOCK && mode == GameUnlockDefine.GAME_FREE_UNLOCK_MODE
            && num >= GameUnlockDefine.GAME_FREE_UNLOCK_LEVEL_COUNT && num < LobbyModel.inst.GetLevelInfo(mode, name).stageNum;

    /// <summary>The game that the player is at: the selected one, else the last one played. Before any play there is none.</summary>
    public static GameName CurrentGame =>
        FetchLevelBrief(GameSltInfo.name, GameMode.EASY) != null ? GameSltInfo.name : LobbyModel.inst.GetLastGame();

    /// <summary>
    /// A mode is open: it is free or bought, or the last stage of the one before it is solved, or one of its own. Of a game that
    /// isn't open, only the first mode is. Every way into a mode asks here, so none is cheaper than another.
    /// </summary>
    public static bool HasStages(GameName name, LevelInfo info)
    {
        var model = LobbyModel.inst;
        if (model.GetUnlockState(name) != UnlockState.UNLOCK)
            return info.mode == GameUnlockDefine.GAME_FREE_UNLOCK_MODE;
        // Old records can lack stages that are still counted.
        return model.GetUnlockCount(name, info.mode) > info.freeUnlock || model.GetPassStageNum(name, info.mode) > 0
            || FetchLevelBrief(name, info.mode - 1) is { } before && (StageModel.inst.HasPassed(name, before.mode, before.stageNum)
                || model.GetPassStageNum(name, before.mode) >= before.stageNum);
    }

    /// <summary>How many stages of a mode can be had: all of an open one, the few to try of a game or a mode that isn't.</summary>
    public static int GetStageCount(GameName name, GameMode mode)
    {
        var info = LobbyModel.inst.GetLevelInfo(mode, name);
        var isOpen = HasStages(name, info);
        if (LobbyModel.inst.GetUnlockState(name) != UnlockState.UNLOCK)
            return isOpen ? GameUnlockDefine.GAME_FREE_UNLOCK_LEVEL_COUNT : 0;
        return isOpen ? info.stageNum : LobbyModel.inst.GetUnlockCount(name, mode);
    }

    /// <summary>A second set of levels begins where the first one is known, so nobody is led to it before.</summary>
    public static bool IsWithinReach(GameName name) =>
        FirstSet(name) is var first
            && (first == name || LobbyModel.inst.FetchPassCount(first) >= GameUnlockDefine.STAGES_BEFORE_SECOND_SET);

    /// <summary>
    /// Where a game goes on: in the mode in which the player has last got on, or behind it when that one is done. Only then come those
    /// that were left out. Null when the next has to be bought, or there is none.
    /// </summary>
    public static LevelInfo? ModeToGoOnWith(GameName name)
    {
        var (modes, last) = (LobbyModel.inst.GetGameBrief(name).arrInfos, LobbyModel.inst.GetGotOnMode(name));
        return modes.OrderBy(info => info.mode < last)
            .FirstOrDefault(info => HasStages(name, info) && LobbyModel.inst.GetPassStageNum(name, info.mode) < info.stageNum);
    }

    public static bool IsCompleteAllLevel(GameName gameName) =>
        LobbyModel.inst.FetchPassModeCount(gameName) == LobbyModel.inst.GetGameBrief(gameName).arrInfos.Count;

    /// <summary>
    /// Where a game begins that nobody has played: behind the passes of its first mode that isn't whole, or else at its very last stage.
    /// </summary>
    public static void GetFirstNotPassLevel(GameName gameName, out GameMode gameMode, out int level)
    {
        var infos = LobbyModel.inst.GetGameBrief(gameName).arrInfos;
        var open = infos.Find(info => LobbyModel.inst.GetPassStageNum(gameName, info.mode) < info.stageNum) ?? infos[^1];
        gameMode = open.mode;
        level = Math.Min(LobbyModel.inst.GetPassStageNum(gameName, open.mode) + 1, open.stageNum);
    }

    /// <summary>Opens the games that the player's level has reached, and notes them for <see cref="CheckShowGameOpen"/>.</summary>
    public static void CheckLevelGameUnlock()
    {
        var model = LobbyModel.inst;
        var news = NeedShowGameOpen;
        foreach (var game in Games.All)
        {
            if (model.GetUnlockState(game) == UnlockState.UNLOCK || CharModel.inst.level < model.GetGameBrief(game).unlockLevel)
                continue;
            model.SaveUnlockState(game, UnlockState.UNLOCK);
            if (!news.Contains(game))
                news.Add(game);
        }
        NeedShowGameOpen = news;
    }

    /// <summary>Announces the next game that has opened; one at a time. A game that isn't there waits until it is.</summary>
    public static bool CheckShowGameOpen()
    {
        var news = NeedShowGameOpen;
        var index = news.FindIndex(GameManager.inst.IsPresent);
        var isShown = false;
        if (index >= 0)
            WindowManager.Open(WindowId.GAME_OPEN, () => isShown = true, news[index]);
        if (isShown)
        {
            news.RemoveAt(index);
            NeedShowGameOpen = news;
        }
        return isShown;
    }

    static List<GameName> NeedShowGameOpen
    {
        get => Saved.Read<List<GameName>>(PrefsDef.NEED_SHOW_GAME_OPEN) ?? [];
        set => Saved.Write(PrefsDef.NEED_SHOW_GAME_OPEN, value);
    }

    /// <summary>Counts every pass anew from the stage records. Without force no count goes down.</summary>
    public static void InitAllPassStage(bool forceSave)
    {
        foreach (var game in Games.All)
            foreach (var info in LobbyModel.inst.GetGameBrief(game).arrInfos)
                LobbyModel.inst.SavePassStageNum(game, info.mode,
                    Enumerable.Range(1, info.stageNum).Count(stage => StageModel.inst.HasPassed(game, info.mode, stage)), forceSave);
    }
}
