namespace Parlour;

/// <summary>Whether a game can be played freely. What isn't open can still be tried.</summary>
public enum UnlockState { UNLOCK, CAN_TRY, LOCK }

/// <summary>What can be played of a game that isn't open.</summary>
public static class GameUnlockDefine
{
    public const GameMode GAME_FREE_UNLOCK_MODE = GameMode.EASY;
    public const int GAME_FREE_UNLOCK_LEVEL_COUNT = 5;
    /// <summary>So many stages of the first set come before the second one is worth a look.</summary>
    public const int STAGES_BEFORE_SECOND_SET = 10;
}

public sealed partial class LobbyModel
{
    /// <summary>
    /// How many stages of a mode have been passed: never more than it has. Records are rebuilt from this number, so a damaged
    /// one must not ask for millions of them.
    /// </summary>
    public int GetPassStageNum(GameName game, GameMode mode) =>
        Math.Clamp(App.Store.Int(PassKey(game, mode)), 0, LobbyUtils.FetchLevelBrief(game, mode)?.stageNum ?? 999);

    /// <summary>Counts don't go down unless they are forced to.</summary>
    public void SavePassStageNum(GameName game, GameMode mode, int passStage, bool forceSave)
    {
        if (!forceSave && GetPassStageNum(game, mode) >= passStage)
            return;
        App.Store.Set(PassKey(game, mode), passStage);
        Message.Send(MsgType.LB_GAME_INFO_UPDATE);
    }

    /// <summary>The same for the selected mode.</summary>
    public void SavePassStageNum(int passStage) => SavePassStageNum(GameSltInfo.name, GameSltInfo.mode, passStage, false);

    public void ClearAllPassStageNum()
    {
        foreach (var game in Enum.GetValues<GameName>())
            foreach (var mode in Enum.GetValues<GameMode>())
                App.Store.Delete(PassKey(game, mode));
    }

    /// <summary>How many stages of a game have been passed.</summary>
    public int FetchPassCount(GameName name) => GetGameBrief(name).arrInfos.Sum(info => GetPassStageNum(name, info.mode));

    public int FetchPassCount() => cfgGame.arrGameBrief.Sum(brief => FetchPassCount(brief.name));

    /// <summary>How many modes of a game have been passed whole.</summary>
    public int FetchPassModeCount(GameName name) =>
        GetGameBrief(name).arrInfos.Count(info => GetPassStageNum(name, info.mode) >= info.stageNum);

    /// <summary>
    /// How many stages of a mode are open: all of a free or bought one; of one on trial what is stored, at first none.
    /// </summary>
    public int GetUnlockCount(GameName gameName, GameMode gameMode)
    {
        var info = GetLevelInfo(gameMode, gameName);
        var key = UnlockKey(gameName, gameMode);
        var stored = App.Store.Int(key);
        if (info.unlockCoin != 0 && App.Store.Has(key) && stored <= info.freeUnlock)
            return stored;
        var count = info.unlockCoin == 0 || App.Store.Has(key) ? info.stageNum : 0;
        SaveUnlockCount(gameName, gameMode, count, true);
        return count;
    }

    public void SaveUnlockCount(GameName gameName, GameMode gameMode, int unlockCount, bool saveToRemote)
    {
        App.Store.Set(UnlockKey(gameName, gameMode), unlockCount);
        if (saveToRemote)
            RemoteSaveManager.inst.SaveGameModeUnlockCount(gameName, gameMode, unlockCount);
    }

    /// <summary>The first question decides, by the player's level at that moment, and the answer is kept.</summary>
    public UnlockState GetUnlockState(GameName gameName)
    {
        if (gameName == GameName.DEF)
            return UnlockState.UNLOCK;
        var key = string.Format(PrefsDef.GAME_UNLOCK, (int)gameName);
        if (App.Store.Has(key))
            return (UnlockState)App.Store.Int(key);
        var brief = GetGameBrief(gameName);
        var state = brief.unlockCoin == 0 || CharModel.inst.level >= brief.unlockLevel ? UnlockState.UNLOCK : UnlockState.LOCK;
        SaveUnlockState(gameName, state);
        return state;
    }

    public void SaveUnlockState(GameName gameName, UnlockState unlockState) =>
        App.Store.Set(string.Format(PrefsDef.GAME_UNLOCK, (int)gameName), (int)unlockState);

    /// <summary>The mode that was last opened or played in a game; DEF when only its list was opened.</summary>
    public GameMode GetLastMode(GameName name) => (GameMode)App.Store.Int(string.Format(PrefsDef.LAST_MODE, name));

    /// <summary>The game whose modes or stages were last opened; DEF before the first.</summary>
    public GameName GetLastGame() => StoredGame(PrefsDef.LAST_GAME);

    public void SaveLastMode(GameMode mode, GameName name) => App.Store.Set(string.Format(PrefsDef.LAST_MODE, Chosen(name)), (int)mode);
    public void SaveLastGame(GameName name) => App.Store.Set(PrefsDef.LAST_GAME, (int)Chosen(name));

    /// <summary>The stage that was joined last.</summary>
    public GameName GetLastPlayGame() => StoredGame(PrefsDef.LAST_PLAY_GAME);
    public GameMode GetLastPlayMode() => (GameMode)App.Store.Int(PrefsDef.LAST_PLAY_MODE, (int)GameMode.DEF);
    public int GetLastPlayStage() => App.Store.Int(PrefsDef.LAST_PLAY_STAGE, 1);

    /// <summary>A number that stands for no game counts as none.</summary>
    static GameName StoredGame(string key) =>
        (GameName)App.Store.Int(key, (int)GameName.DEF) is var game && Enum.IsDefined(game) ? game : GameName.DEF;

    public void SaveLastPlayGame(GameName name) => App.Store.Set(PrefsDef.LAST_PLAY_GAME, (int)Chosen(name));
    public void SaveLastPlayMode(GameMode mode) => App.Store.Set(PrefsDef.LAST_PLAY_MODE, (int)Chosen(mode));
    public void SaveLastPlayStage(int stage) => App.Store.Set(PrefsDef.LAST_PLAY_STAGE, stage);

    /// <summary>Whether there is a move or a hint on that stage's board.</summary>
    public void SetLastPlayBegun(bool value) => App.Store.Set(PrefsDef.IS_LAST_PLAY_BEGUN, value ? 1 : 0);

    /// <summary>The player has left that stage, or the program has ended in it. A new one that was begun leads its game on.</summary>
    public void LeaveLastPlay()
    {
        var (game, mode) = (GetLastPlayGame(), GetLastPlayMode());
        if (App.Store.Int(PrefsDef.IS_LAST_PLAY_BEGUN) == 1 && !StageModel.inst.HasPassed(game, mode, GetLastPlayStage()))
            SaveGotOn(game, mode);
        SetLastPlayBegun(false);
    }

    /// <summary>A stage was solved for the first time, or begun and left: from here the game goes on.</summary>
    public void SaveGotOn(GameName game, GameMode mode)
    {
        App.Store.Set(string.Format(PrefsDef.GOT_ON_MODE, game), (int)mode);
        App.Store.Set(string.Format(PrefsDef.GOT_ON_SET, LobbyUtils.FirstSet(game)), (int)game);
    }

    /// <summary>Old records tell only which stage was played last. That is asked once, since from now on it may be a mere look.</summary>
    public void InitGotOn()
    {
        if (App.Store.Has(PrefsDef.IS_GOT_ON_INIT))
            return;
        App.Store.Set(PrefsDef.IS_GOT_ON_INIT, 1);
        var (game, mode) = (GetLastPlayGame(), GetLastPlayMode());
        if (GetPassStageNum(game, mode) > 0)
            SaveGotOn(game, mode);
    }

    /// <summary>
    /// The mode in which the player has last got on in a game. Where an old record doesn't tell, it is the hardest one with a solved stage.
    /// </summary>
    public GameMode GetGotOnMode(GameName game)
    {
        var stored = (GameMode)App.Store.Int(string.Format(PrefsDef.GOT_ON_MODE, game), (int)GameMode.DEF);
        return stored != GameMode.DEF ? stored
            : GetGameBrief(game).arrInfos.FindLast(info => GetPassStageNum(game, info.mode) > 0)?.mode ?? GameMode.EASY;
    }

    /// <summary>
    /// The set of levels in which a game goes on: the one in which the player has last got on, or else the first, or the second. What is
    /// missing, not begun or solved whole leads nowhere.
    /// </summary>
    public GameName GetGotOnSet(GameName game)
    {
        var last = StoredGame(string.Format(PrefsDef.GOT_ON_SET, game));
        GameName[] sets = [last, game, GetGameBrief(game).extendGame];
        return sets.Where(set => LobbyUtils.FirstSet(set) == game && (set == last || FetchPassCount(set) > 0)
            && !LobbyUtils.IsCompleteAllLevel(set) && GameManager.inst.IsPresent(set)).FirstOrDefault(game);
    }

    /// <summary>Whether that stage was solved, or the player has turned to something else.</summary>
    public bool IsLastPlayComplete() => App.Store.Int(PrefsDef.LAST_PLAY_COMPLETE, 1) == 1;

    public void SetLastPlayComplete(bool value) => App.Store.Set(PrefsDef.LAST_PLAY_COMPLETE, value ? 1 : 0);

    static string PassKey(GameName game, GameMode mode) => string.Format(PrefsDef.PASS_STAGE, game, mode);
    static string UnlockKey(GameName game, GameMode mode) => string.Format(PrefsDef.GAME_MODE_UNLOCK, game, mode);
}
