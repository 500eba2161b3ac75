using Parlour.UI.Common;

namespace Parlour;

/// <summary>
/// Starts the lobby whenever its scene does: reads which games there are, mends stored progress that doesn't fit them, and
/// counts what follows from the passed stages.
/// </summary>
public sealed class InitLobby : SceneObject
{
    bool hasGames;
    UIFakeBannerFrame? _frmFakeBanner;

    protected override void Created()
    {
        hasGames = ReadGames();
        if (!hasGames)
        {
            CountLevel();
            return;
        }

        CountPassedStages();
        RepairTangram();
        DeleteStrayRecords();
        LobbyModel.inst.InitGotOn();
        // The program may have ended in a stage.
        LobbyModel.inst.LeaveLastPlay();
        MissionManager.inst.Init();
        CountLevel();
        LobbyUtils.CheckLevelGameUnlock();
        WelcomeOldPlayer();
        // The player's level has settled by now which games are open.
        MissionManager.inst.CountUnlockedModes();
        BrainModel.inst.InitBrainValue(LobbyModel.inst);
    }

    protected override void Started()
    {
        // A quick player may have begun a stage while the scene came.
        if (GamePlayMonitor.PlayWindow == null)
            LobbyUtils.OpenLobby();
        _frmFakeBanner = UIFakeBannerFrame.Place();
        if (hasGames)
            CharModel.inst.AddListener(CharEvent.LEVEL_UPDATE, OnCharLevelUpdate);
    }

    protected override void Destroyed()
    {
        CharModel.inst.RemoveListener(CharEvent.LEVEL_UPDATE, OnCharLevelUpdate);
        _frmFakeBanner?.Dispose();
    }

    static void OnCharLevelUpdate(object? param) => LobbyUtils.CheckLevelGameUnlock();

    /// <summary>Without a sound list of games nothing stored may be touched: it would be measured by the wrong one.</summary>
    static bool ReadGames()
    {
        try
        {
            LobbyModel.inst.Init4Dev();
            return true;
        }
        catch (FormatException failure)
        {
            Log.Error("The puzzles are left out", failure);
            App.Notices.Add("Parlour's list of puzzles is damaged, so they can't be played."
                + " Your progress is safe: please install Parlour again.");
            return false;
        }
    }

    /// <summary>
    /// Pass counts are younger than the records, so the first start with them counts anew. Later ones make up for a count that
    /// was lost: without it no stage would follow the passed ones.
    /// </summary>
    static void CountPassedStages()
    {
        LobbyUtils.InitAllPassStage(forceSave: !App.Store.Has(PrefsDef.IS_PASS_STAGE_INIT));
        App.Store.Set(PrefsDef.IS_PASS_STAGE_INIT, 1);
    }

    /// <summary>An early version lost records of Tangram but not their count.</summary>
    static void RepairTangram()
    {
        if (App.Store.Int(PrefsDef.REPAIRED_RECORD_BUG_1_6_1_7781) != 0)
            return;
        foreach (var info in LobbyModel.inst.GetGameBrief(GameName.TANGRAM).arrInfos)
            for (var stage = 1; stage <= LobbyModel.inst.GetPassStageNum(GameName.TANGRAM, info.mode); stage++)
                StageModel.inst.UpdateRecord(GameName.TANGRAM, (int)info.mode + 1, stage, 0);
        App.Store.Set(PrefsDef.REPAIRED_RECORD_BUG_1_6_1_7781, 1);
    }

    /// <summary>Forgets passes of modes and stages that a game no longer has.</summary>
    static void DeleteStrayRecords()
    {
        var model = LobbyModel.inst;
        foreach (var game in Games.All)
            foreach (var record in StageModel.inst.GetAllRecord(game)!.Values.ToArray())
            {
                var mode = (GameMode)(record.lv - 1);
                var stages = LobbyUtils.FetchLevelBrief(game, mode)?.stageNum ?? 0;
                if (record.stg <= stages)
                    continue;
                // A count reads as its mode's stages at most, but what is stored may be higher.
                if (model.GetPassStageNum(game, mode) is > 0 and var count && count >= stages)
                    model.SavePassStageNum(game, mode, stages, true);
                StageModel.inst.DeleteRecord(game, record.lv, record.stg, true);
            }
    }

    /// <summary>The player's level is what the passed stages have earned, one by one.</summary>
    static void CountLevel()
    {
        var player = CharModel.inst;
        var exp = Games.All.Sum(game => LobbyModel.inst.GetGameBrief(game).expPerLevel * LobbyModel.inst.FetchPassCount(game));
        var level = 1;
        for (; level < player.maxLevel && exp >= player.dicLevelData[level.ToString()].exp; level++)
            exp -= player.dicLevelData[level.ToString()].exp;
        player.level = level;
        player.exp = exp;
    }

    /// <summary>Whoever played before games could be locked keeps them all.</summary>
    static void WelcomeOldPlayer()
    {
        if (!CharModel.inst.isFirstAwake && App.Store.Int(PrefsDef.OLD_PLAYER_GAME_FREE_UNLOCK) == 0)
            foreach (var game in Games.All)
                LobbyModel.inst.SaveUnlockState(game, UnlockState.UNLOCK);
        App.Store.Set(PrefsDef.OLD_PLAYER_GAME_FREE_UNLOCK, 1);
    }
}
