/*
 * Carries the player's progress between the live models and a save in JSON. One way, the models'
 * values go through the Save methods into the shared batch. The other way, a save is compared by
 * its gold and record counts, or taken over in two phases: Read first checks each member and turns
 * it into a deferred step, and only when all have passed is the old progress cleared and the steps
 * run. Opening the played modes of an older save comes last, as it needs the restored counts.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Parlour;

public sealed partial class RemoteSaveManager
{
    /// <summary>Puts everything that is here into the batch.</summary>
    public void UseLocalCoverRemote()
    {
        var player = CharModel.inst;
        SaveGold(player.gold);
        SaveLastRewardDay(player.lastRewardDay);
        SaveRewardDayCount(player.rewardDayCount);
        SaveAllStageRecord();
        SaveLoginRwd(player.isLoginRwded);
        SaveLastSpecGoodsBuyTime(player.lastSpecGoodsBuyTime);
        SaveLastSpecGoodsTriggerTime(player.lastSpecGoodsTriggerTime);
        SaveLastSpecGoodsTriggerId(player.lastSpecGoodsTriggerType);
        SaveAllGameModeUnlockCount();
        // Marks the save as one that knows locked modes. Without this member, UseRemoteCoverLocal
        // opens the played modes in full.
        SaveFreeUnlockForOldPlayer();
    }

    public void SaveAllStageRecord()
    {
        foreach (var game in Games.All)
            foreach (var record in StageModel.inst.GetAllRecord(game)!.Values)
                SaveOneStageRecord(game, record);
    }

    public void SaveAllGameModeUnlockCount()
    {
        foreach (var game in Games.All)
            foreach (var info in LobbyModel.inst.GetGameBrief(game).arrInfos)
                SaveGameModeUnlockCount(game, info.mode, LobbyModel.inst.GetUnlockCount(game, info.mode));
    }

    /// <summary>
    /// Replaces what is here by a save. All of it is read before anything is touched, so a damaged one changes nothing.
    /// </summary>
    public void UseRemoteCoverLocal(JsonNode jsonRoot)
    {
        List<Action> steps;
        try
        {
            // The spread runs Read for all members at once, inside the try. A lazy sequence would
            // only fail further down, after the old progress is gone. A JSON null arrives here as
            // a C# null and rejects the save.
            steps = [.. jsonRoot.AsObject()
                .Select(member => Read(member.Key, member.Value ?? throw new FormatException($"\"{member.Key}\" is empty")))];
        }
        catch (Exception failure) when (failure is JsonException or FormatException or InvalidOperationException or OverflowException)
        {
            Log.Error("The cloud save can't be read, so nothing is replaced", failure);
            return;
        }

        // The steps write only what the save contains, so stages and modes that it lacks must be
        // cleared beforehand, or they would survive from the old progress.
        LobbyModel.inst.ClearAllPassStageNum();
        StageModel.inst.ClearAllData();
        foreach (var game in Games.All)
        {
            App.Store.Delete(StageModel.GetGameRecordKey(game));
            App.Store.Delete(string.Format(PrefsDef.GOT_ON_MODE, game));
            App.Store.Delete(string.Format(PrefsDef.GOT_ON_SET, game));
        }
        // ToArray ends the search before the first deletion, so the keys aren't walked through
        // while they are being removed.
        foreach (var key in App.Store.Keys.Where(key => key.StartsWith(PrefsDef.TOLD_HINTS)).ToArray())
            App.Store.Delete(key);
        steps.ForEach(step => step());
        // Whoever has a save is no beginner, and may have had the gift elsewhere.
        NewGiftPackageTimeDownTool.End();
        // Must follow the steps: UnlockPlayedModes looks at the counts of passed stages that
        // Restore has just written.
        if (!jsonRoot.AsObject().ContainsKey(FREE_UNLOCK_FOR_OLD_PLAYER))
            UnlockPlayedModes();
    }

    /// <summary>Whether a save holds other progress than there is here. One that can't be read holds none.</summary>
    public bool HandleRemoteJsonData(string jsonResult)
    {
        bool differs;
        try
        {
            var root = Json.Tree(jsonResult).AsObject();
            // A save without gold gives null here, which differs from any number. A game without a
            // member is passed over. Records are compared by number, not content: 12 in the save
            // against 10 here differ, 12 against 12 don't.
            differs = (int?)root[DIC_GOLD] != CharModel.inst.gold
                || Games.All.Any(game => root[StageModel.GetGameRecordKey(game)] is JsonObject records
                && records.Count != LobbyModel.inst.FetchPassCount(game));
        }
        catch (Exception failure) when (failure is JsonException or FormatException or InvalidOperationException or OverflowException)
        {
            Log.Error("The cloud save can't be read", failure);
            return false;
        }

        if (differs)
            Log.Info("The cloud save holds other progress.");
        return differs;
    }

    /// <summary>Reads a member of a save and answers what takes it over.</summary>
    static Action Read(string key, JsonNode value)
    {
        // Values are converted here and not in the returned actions, so a wrong type throws while
        // nothing has been changed yet.
        var player = CharModel.inst;
        switch (key)
        {
            case DIC_GOLD:
                var gold = (int)value;
                return () => player.InitGoldFromRemote(gold);
            case LAST_REWARD_DAY:
                var day = (int)value;
                return () => player.UpdateLastRewardTime(day, false);
            case REWARD_DAY_COUNT:
                var days = (int)value;
                return () => player.UpdateRewardDayCount(days, false);
            case ONLINE_REWARD_TIME:
                // Read as a long because a uint can exceed the range of an int: 3000000000 fits
                // here, but not in an int.
                var online = (uint)(long)value;
                return () => player.UpdateOnlineRewardTime(online, false);
            case LOGIN_RWD:
                // SaveLoginRwd writes the flag as 1 or 0, not as a JSON boolean.
                var isRewarded = (int)value >= 1;
                return () => player.SaveLoginRwded(isRewarded, false);
            case LAST_SPEC_GOODS_BUY_TIME:
                var bought = (uint)(long)value;
                return () => player.UpdateLastSpecGoodsBuyTime(bought, false);
            case LAST_SPEC_GOODS_TRIGGER_TIME:
                var offered = (uint)(long)value;
                return () => player.UpdateLastSpecGoodsTriggerTime(offered, false);
            case LAST_SPEC_GOODS_TRIGGER_ID:
                var offer = (string)value!;
                return () => player.UpdateLastSpecGoodsTriggerId(offer, false);
            case UNLOCK_INFO:
                // Game and mode come from the record's own text; the name of the member that holds
                // it isn't looked at. One unknown mode rejects the whole save.
                var modes = Records<LockInfoStruct>(value);
                if (modes.Exists(mode => !Exists(mode.gameName, mode.gameMode)))
                    throw new FormatException($"\"{key}\" opens a mode that there isn't");
                return () => modes.ForEach(mode => LobbyModel.inst.SaveUnlockCount(mode.gameName, mode.gameMode, mode.unlockCount, false));
            // Known, so not logged, but with nothing to take over. For the first, its mere
            // presence counts, which UseRemoteCoverLocal checks.
            case FREE_UNLOCK_FOR_OLD_PLAYER or DIC_TIPS_CNT:
                return () => { };
        }

        // FirstOrDefault answers 0 when no game's key matches, so 0 stands for no game.
        if (Games.All.FirstOrDefault(game => StageModel.GetGameRecordKey(game) == key) is var name and not 0)
        {
            var records = Records<StageRecord>(value);
            // Levels in records count from 1 and modes from 0: lv 3 is mode 2. Stages start at 1.
            // A single record outside this rejects the save.
            return records.TrueForAll(record => record.stg > 0 && Exists(name, (GameMode)(record.lv - 1))) ? () => Restore(name, records)
                : throw new FormatException($"\"{key}\" has a stage that can't be");
        }

        // Unlike a bad value, an unknown member doesn't reject the save.
        Log.Error($"The cloud save's \"{key}\" is unknown and left out.");
        return () => { };
    }

    /// <summary>
    /// The game is checked first, so that no brief is asked for a number that is no game.
    /// </summary>
    static bool Exists(GameName game, GameMode mode) =>
        Games.All.Contains(game) && LobbyModel.inst.GetGameBrief(game).arrInfos.Exists(info => info.mode == mode);

    /// <summary>The records that lie below a member, each as a text.</summary>
    static List<T> Records<T>(JsonNode value) => [.. value.AsObject().Select(member => Json.ReadRecord<T>((string?)member.Value ?? ""))];

    static void Restore(GameName game, List<StageRecord> records)
    {
        foreach (var record in records)
            StageModel.inst.ForceUpdateRecord(game, record, false);
        // The counts of passed stages are derived from the records: levels 1, 1 and 2 give mode 0
        // a count of 2 and mode 1 a count of 1.
        foreach (var (level, count) in records.CountBy(record => record.lv))
            LobbyModel.inst.SavePassStageNum(game, (GameMode)(level - 1), count, true);
    }

    /// <summary>A save from before modes could be locked opens all those that were played.</summary>
    void UnlockPlayedModes()
    {
        // One passed stage is enough to open all stageNum stages of a mode; a mode with none keeps
        // its count.
        foreach (var game in Games.All)
            foreach (var info in LobbyModel.inst.GetGameBrief(game).arrInfos)
                if (LobbyModel.inst.GetPassStageNum(game, info.mode) > 0)
                    LobbyModel.inst.SaveUnlockCount(game, info.mode, info.stageNum, true);
        // Puts the marker into the batch, so that a save holding it isn't opened up this way
        // again.
        SaveFreeUnlockForOldPlayer();
    }
}
