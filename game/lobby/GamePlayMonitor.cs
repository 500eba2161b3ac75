namespace Parlour;

/// <summary>
/// Where a puzzle reports the life of a stage: that it began, what help was used, and that it is solved. All that follows
/// from a solved stage happens here.
/// </summary>
public static class GamePlayMonitor
{
    static StagePlay Now => StagePlay.Now;

    /// <summary>The window in which a stage is played now. One that couldn't be opened doesn't count.</summary>
    public static WindowExtend? PlayWindow => Now.Window is { } window && WindowManager.Get(window.windowId) == window ? window : null;

    /// <summary>Hints used in this stage. A puzzle that goes on with an unfinished game sets it.</summary>
    public static int TipCount { get => Now.Tips; set => Now.Tips = value; }

    /// <summary>Every play window calls this when it is shown.</summary>
    public static void Enter(WindowExtend window) => Now.Window = window;

    /// <summary>Every play window calls this when it is disposed: one that has gone opens no finish.</summary>
    public static void Leave(WindowExtend window)
    {
        if (Now.Window == window)
            Now.Window = null;
    }

    public static void GameStart()
    {
        Now.Begun = App.Time.Now;
        Now.Tips = Now.Undos = Now.Resets = 0;
    }

    public static void UseTipOnce() => Now.Tips++;

    public static void UndoOnce() => Now.Undos++;
    public static void ResetOnce() => Now.Resets++;

    /// <summary>
    /// The selected stage is solved: its record, its pass with all that it earns, and a second later the finish. Whatever is
    /// stored lands in this frame together, so nothing is ever paid twice or lost.
    /// </summary>
    /// <param name="record">The seconds that the record keeps; a puzzle without a clock on screen has none.</param>
    public static void CompleteGame(int record = 0)
    {
        var (game, mode, stage) = (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num);
        var (level, exp) = (CharModel.inst.level, CharModel.inst.exp);
        var isFirst = !StageModel.inst.HasPassed(game, mode, stage);
        StageModel.inst.UpdateRecord(game, (int)mode + 1, stage, record);
        LobbyModel.inst.SetLastPlayComplete(true);
        if (isFirst)
        {
            Reward(game, mode, stage);
            Message.Send(MsgType.STAGE_PASS);
            if (stage == LobbyUtils.FetchLevelBrief(game, mode)?.stageNum)
                Message.Send(MsgType.MODE_CLEAR);
        }

        var passed = LobbyModel.inst.GetPassStageNum(game, mode);
        // The end of a mode has its own celebration.
        var hasTrained = isFirst && passed % BrainModel.ADD_BRAIN_LEVEL == 0 && passed < LobbyUtils.FetchLevelBrief(game, mode)?.stageNum;
        var (window, seconds) = (PlayWindow, (int)(App.Time.Now - Now.Begun));
        Log.Info($"Solved {game} {mode} {stage} in {seconds} s with {Now.Tips} hints, {Now.Undos} undone moves and {Now.Resets} resets");
        // The player may have left by then, or already play another stage.
        TimeManager.Add(1, () =>
        {
            if (window == null || window != PlayWindow)
                return;
            LobbyUtils.OpenFinishWindow(game, seconds, (int)mode + 1, stage, isFirst, level, exp);
            if (hasTrained)
                WindowManager.Open(WindowId.BRAIN_ADD_EFFECT, null, LobbyModel.inst.GetGameBrief(game).brainType);
            SoundTool.inst.PlaySoundEffect(GamePath.SOUND + "finish");
        }, false, null);
    }

    static void Reward(GameName game, GameMode mode, int stage)
    {
        var (lobby, missions, player) = (LobbyModel.inst, MissionManager.inst, CharModel.inst);
        lobby.SavePassStageNum(game, mode, lobby.GetPassStageNum(game, mode) + 1, false);
        lobby.SaveGotOn(game, mode);
        if (lobby.GetPassStageNum(game, mode) % BrainModel.ADD_BRAIN_LEVEL == 0)
            BrainModel.inst.AddBrainValue(lobby.GetGameBrief(game).brainType, BrainModel.ONCE_ADD_BRAIN);

        missions.CountUnlockedModes();
        var key = StageModel.GetRecordKey((int)mode + 1, stage);
        if (Now.Tips == 0)
            missions.AddCheckCount(MissionCheckType.COMPLETE_LEVEL_UNUSE_TIP, 1, (int)game, key);
        missions.AddCheckCount(MissionCheckType.COMPLETE_GAME_ANY_LEVEL, 1, (int)game, key);
        if (LobbyUtils.IsCompleteAllLevel(game))
            missions.AddCheckCount(MissionCheckType.COMPLETE_GAME_ALL_LEVEL, 1, (int)game, key);
        missions.AddCheckCount(MissionCheckType.COMPLETE_GAME_SPECIFIED_LEVEL, 1, (int)game, key);

        var left = player.level;
        player.AddExp(lobby.GetGameBrief(game).expPerLevel);
        if (player.level != left)
            player.AddGold(player.dicLevelData[left.ToString()].rewardCoin);
    }
}
