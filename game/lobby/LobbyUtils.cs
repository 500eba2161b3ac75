namespace Parlour;

/// <summary>How long the lobby's slides last. They take no time, so whoever waits for one goes on in the next frame.</summary>
public static class LobbyAniDef
{
    public const float GAME_FADE_IN_DUR_SEC = 0, GAME_FADE_OUT_DUR_SEC = 0, STAGE_FADE_OUT_DUR_SEC = 0;
}

/// <summary>
/// Moves the player around the puzzle side: from the lobby through modes and stages into play, on to the next stage, and back.
/// GameName.DEF, GameMode.DEF and stage -1 keep what is selected.
/// </summary>
public static partial class LobbyUtils
{
    static readonly WindowId[] lstInLobbyWindowIds =
        [WindowId.LOBBY, WindowId.LB_GAME_MODE, WindowId.LB_GAME_STAGE, WindowId.PURCHASE, WindowId.SETTING];

    /// <summary>
    /// Enters a stage. The lobby closes only once the puzzle stands; a stage that can't be played changes nothing and leads to
    /// the stage list.
    /// </summary>
    public static void JoinGame(int stageNum, GameMode mode, GameName name, bool goesOn = false)
    {
        stageNum = stageNum == -1 ? GameSltInfo.num : stageNum;
        mode = mode == GameMode.DEF ? GameSltInfo.mode : mode;
        name = name == GameName.DEF ? GameSltInfo.name : name;
        Log.Info($"Join {name} {mode} {stageNum}");

        GameSltInfo.goesOn = goesOn;
        if (!GameManager.inst.CanEnter(name, mode, stageNum) || !TryEnterGame(stageNum, mode, name))
        {
            RefuseGame(stageNum, mode, name);
            return;
        }

        SaveLastPlayGame(stageNum, mode, name);
        SaveLastEnterGame(mode, name);
        CloseAllWindowInLobby();
        Message.Send(MsgType.HIDE_GAME_THEME_EFFECT);
    }

    /// <summary>Answers whether a puzzle stands afterwards.</summary>
    static bool TryEnterGame(int stageNum, GameMode mode, GameName name)
    {
        // An open window isn't opened again, so the next stage of the same puzzle needs a new one. What stands above the last one, such as
        // the explanation of a hint, belongs to it.
        if (GamePlayMonitor.PlayWindow != null)
            WindowManager.CloseAllWindow();
        (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num) = (name, mode, stageNum);
        RouletteModel.inst.tryCount = 0;
        GameManager.inst.ChangeGame(name);
        return GamePlayMonitor.PlayWindow != null;
    }

    static void RefuseGame(int stageNum, GameMode mode, GameName name)
    {
        Log.Error($"{name} {mode} {stageNum} can't be played: its level is missing or damaged, or its window doesn't open.");
        if (FetchLevelBrief(name, mode) == null)
            GoToLobby();
        else
            OpenGameStage(mode, name);
        // A window that didn't open has said so itself.
        if (App.Notices.Count == 0)
            Game.ShowConfirmWindow(GameText._("This stage's file is missing or damaged. Please install Parlour again."), null);
    }

    /// <summary>
    /// Goes on after a solved stage: to the next one, at a mode's end to the first of the next mode, and at the game's end
    /// wherever <paramref name="calleeFail"/> leads.
    /// </summary>
    public static void JoinNextStage(Action? calleeFail)
    {
        if (GameSltInfo.num < LobbyModel.inst.GetLevelInfo(GameMode.DEF, GameName.DEF).stageNum)
            JoinGame(GameSltInfo.num + 1, GameMode.DEF, GameName.DEF);
        else if (LobbyModel.inst.HasNextMode(GameSltInfo.mode, GameName.DEF))
            JoinGame(1, GameSltInfo.mode + 1, GameName.DEF);
        else
            calleeFail?.Invoke();
    }

    /// <summary>Goes back to the stage before this one, if there is one.</summary>
    public static void JoinLastStage(Action? calleeFail)
    {
        if (GameSltInfo.num > 1)
            JoinGame(GameSltInfo.num - 1, GameMode.DEF, GameName.DEF);
        else
            calleeFail?.Invoke();
    }

    public static void SaveLastPlayGame(int stageNum, GameMode mode, GameName name)
    {
        var model = LobbyModel.inst;
        model.SaveLastPlayGame(name);
        model.SaveLastPlayMode(mode);
        model.SaveLastPlayStage(stageNum);
        model.SetLastPlayComplete(false);
    }

    public static void SaveLastEnterGame(GameMode mode, GameName name)
    {
        LobbyModel.inst.SaveLastMode(mode, GameName.DEF);
        LobbyModel.inst.SaveLastGame(name);
    }

    /// <summary>Back to the lobby's home, from wherever the player is.</summary>
    /// <param name="hasNews">False for who brings something to say: the announcements then wait for the next return.</param>
    public static void GoToLobby(bool hasNews = true)
    {
        RouletteModel.inst.notWatchAdCount = 0;
        Message.Send(MsgType.SHOW_GAME_THEME_EFFECT);
        if (App.Scenes.Active != SceneDef.LOBBY)
        {
            LoadScene(SceneDef.LOBBY);
            return;
        }
        Message.Send(MsgType.BACK_HOME_PAGE);
        OpenLobby();
        if (hasNews && !CheckShowGameOpen())
            SevenRewardTool.inst.Offer();
    }

    /// <summary>Leaves everything that is open for the lobby's home.</summary>
    public static void BackToLobby()
    {
        WindowManager.CloseAllWindow();
        GoToLobby();
    }

    /// <summary>Leaves everything that is open for the stages of the selected mode.</summary>
    public static void BackToStage()
    {
        WindowManager.CloseAllWindow();
        OpenGameStage(GameMode.DEF, GameName.DEF);
    }

    public static void OpenLobby()
    {
        WindowManager.Open(WindowId.LOBBY);
        if (!WindowManager.Opened(WindowId.LOBBY))
            Trouble.End();
    }

    /// <summary>Opens a game's modes, with this one in view.</summary>
    public static void OpenGameMode(GameName name, GameMode mode)
    {
        if (name != GameName.DEF)
            GameSltInfo.name = name;
        InLobbyScene(() => WindowManager.Open(WindowId.LB_GAME_MODE, null, mode));
        SaveLastEnterGame(mode, GameSltInfo.name);
        Message.Send(MsgType.HIDE_GAME_THEME_EFFECT);
    }

    /// <summary>Opens a mode's stages.</summary>
    public static void OpenGameStage(GameMode mode, GameName name)
    {
        // Whoever doesn't come back from a stage hasn't chosen one there yet.
        if (mode != GameMode.DEF)
            (GameSltInfo.mode, GameSltInfo.num) = (mode, 0);
        if (name != GameName.DEF)
            GameSltInfo.name = name;
        // Another game may have fewer modes than the one that was selected before.
        if (FetchLevelBrief(GameSltInfo.name, GameSltInfo.mode) == null)
            GameSltInfo.mode = GameMode.EASY;
        Message.Send(MsgType.LB_STOP_GAME_FADE);
        InLobbyScene(() => WindowManager.Open(WindowId.LB_GAME_STAGE));
    }

    /// <summary>Another scene has to go first, and the lobby that comes would cover what is opened now.</summary>
    static void InLobbyScene(Action open)
    {
        if (App.Scenes.Active == SceneDef.LOBBY)
        {
            open();
            return;
        }
        App.Scenes.Load(SceneDef.LOBBY);
        Core.Inst.Start(Later());

        IEnumerable<Wait> Later()
        {
            do
                yield return Wait.NextFrame;
            while (App.Scenes.Active != SceneDef.LOBBY);
            open();
        }
    }

    public static void CloseAllWindowInLobby()
    {
        foreach (var id in lstInLobbyWindowIds)
            WindowManager.Close(id);
    }

    public static bool IsInLobby() => lstInLobbyWindowIds.Any(WindowManager.Opened);

    /// <summary>Loads a scene behind the waiting curtain.</summary>
    public static void LoadScene(string scene)
    {
        App.Root.ShowModalWait();
        Core.Inst.Start(Steps());

        IEnumerable<Wait> Steps()
        {
            var load = App.Scenes.LoadAsync(scene);
            while (load.Progress < 0.9f)
            {
                Message.Send(MsgType.LB_SCENE_PROGRESS, (int)(load.Progress * 100));
                yield return Wait.EndOfFrame;
            }
            load.Allow();
            Message.Send(MsgType.LB_SCENE_COMPLETE);
        }
    }

    /// <summary>Starts the puzzle side anew, as a change of language needs it.</summary>
    public static void RestartGame()
    {
        WindowManager.CloseAllWindow();
        LeftStages.inst.Forget();
        UITool.RemoveAllUiPackage();
        LoadScene(SceneDef.PRELOAD);
    }

    /// <summary>
    /// Opens the finish of a stage, and that of its mode over it if all of the mode's stages are passed now.
    /// </summary>
    /// <param name="name">The game.</param>
    /// <param name="gameDuration">Whole seconds of play.</param>
    /// <param name="gameLevel">The mode's value plus 1.</param>
    /// <param name="gameStage">The stage's number in its mode.</param>
    /// <param name="isFirstFinish">The stage had not been passed before.</param>
    /// <param name="oldLevel">The player's level before the finish.</param>
    /// <param name="oldExp">The player's experience before the finish.</param>
    public static void OpenFinishWindow(GameName name, int gameDuration, long gameLevel, long gameStage, bool isFirstFinish, int oldLevel,
        int oldExp)
    {
        var info = LobbyModel.inst.GetLevelInfo((GameMode)(gameLevel - 1), name);
        WindowManager.Open(WindowId.FINISH, null, name, gameDuration, gameLevel, gameStage, oldLevel, oldExp);
        // After skipped stages the last one doesn't end the mode.
        if (isFirstFinish && gameStage >= info.stageNum && LobbyModel.inst.GetPassStageNum(name, info.mode) >= info.stageNum)
            FinishWindow._instance?.CelebrateMode();
    }
}

/// <summary>Jumps to the stages that an achievement asks for.</summary>
public sealed class GotoManager
{
    public static GotoManager Inst => App.One<GotoManager>();

    public void GotoSelectStage(GameMode mode, GameName name)
    {
        WindowManager.CloseAllWindow();
        LobbyUtils.OpenGameStage(mode, name);
    }
}
