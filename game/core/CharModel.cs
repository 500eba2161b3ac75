using System.Text.Json;

namespace Parlour;

public enum CharEvent
{
    EXP_UPDATE, LEVEL_UPDATE, GOLDEN_UPDATE, TIPS_CNT_UPDATE, AD_TO_TIPS_CNT_UPDATE, LAST_REWARD_UPDATE, REWARD_DAY_COUNT,
    ONLINE_REWARD_UPDATE, LOGIN_RWD_UPDATE, BUY_NO_AD_UPDATE, GAME_THEME_CHANGE,
}

/// <summary>What a player level asks and pays.</summary>
/// <param name="level">The level.</param>
/// <param name="exp">The experience that leads on to the next one.</param>
/// <param name="rewardCoin">The coins for passing it.</param>
public sealed record CharLevelData(int level, int exp, int rewardCoin);

/// <summary>
/// The player: coins, level, theme and the state of the rewards. Each value is stored as soon as it changes. Level and
/// experience aren't: the lobby counts them anew from the passed stages.
/// </summary>
public sealed class CharModel : ModelBase
{
    public const string LEVEL_DATA_PATH = "bundle/levelData";
    const int MostGold = 100_000_000, MostGoldAtOnce = 999_999;

    public readonly Dictionary<string, CharLevelData> dicLevelData = [];
    GameTheme _gameTheme;

    /// <summary>Seven-day rewards taken in this round.</summary>
    public int rewardDayCount;

    /// <summary>This is the first run on this computer.</summary>
    public bool isFirstAwake;

    /// <summary>The last level that experience leads out of.</summary>
    public int maxLevel;

    public CharModel()
    {
        InitUuid();
        gold = Math.Max(0, App.Store.Int(PrefsDef.GOLD));
        TipCnt2Gold();
        lastRewardDay = App.Store.Int(PrefsDef.LAST_REWARD_TIME);

        rewardDayCount = App.Store.Int(PrefsDef.REWARD_DAY_COUNT);
        onlineRewardTime = (uint)App.Store.Int(PrefsDef.ONLINE_REWARD_TIME);
        isLoginRwded = App.Store.Int(PrefsDef.LB_LOGIN_RWD) > 0;
        lastSpecGoodsBuyTime = (uint)App.Store.Int(PrefsDef.LAST_SPEC_GOODS_BUY_TIME);
        lastSpecGoodsTriggerTime = (uint)App.Store.Int(PrefsDef.LAST_SPEC_GOODS_TRIGGER_TIME);
        lastSpecGoodsTriggerType = App.Store.Text(PrefsDef.LAST_SPEC_GOODS_TRIGGER_ID);
        AssetManager.LoadTextAsset(LEVEL_DATA_PATH, InitLevelData);
        gameTheme = storedTheme;
    }

    public static CharModel inst => App.One<CharModel>();

    public int gold { get; private set; }
    public string uuid { get; private set; } = "";

    /// <summary>The day of the year on which the last seven-day reward was taken.</summary>
    public int lastRewardDay { get; private set; }
    public uint onlineRewardTime { get; private set; }
    public bool isLoginRwded { get; private set; }
    public uint lastSpecGoodsBuyTime { get; private set; }
    public uint lastSpecGoodsTriggerTime { get; private set; }
    public string lastSpecGoodsTriggerType { get; private set; }

    /// <summary>Plays with the other configuration and levels. No run does at present.</summary>
    public bool useBetaData { get; private set; }

    /// <summary>The player's group in a comparison of two finish screens; drawn at the first start.</summary>
    public bool useSettleCoinBeta { get; private set; }

    public int level
    {
        get;
        set
        {
            field = value;
            SendEvent(CharEvent.LEVEL_UPDATE);
        }
    }

    /// <summary>The experience gathered within this level.</summary>
    public int exp
    {
        get;
        set
        {
            field = value;
            SendEvent(CharEvent.EXP_UPDATE);
        }
    }

    /// <summary>The first picture needs it before there is a player.</summary>
    public static GameTheme storedTheme =>
        (GameTheme)App.Store.Int(PrefsDef.GAME_THEME) is var theme && Enum.IsDefined(theme) ? theme : GameTheme.NORMAL;

    /// <summary>The colours of everything on the stage.</summary>
    public GameTheme gameTheme
    {
        get => _gameTheme;
        set
        {
            App.Stage.Palette = Palette.All[value.ToString()];
            if (_gameTheme == value)
                return;
            _gameTheme = value;
            App.Store.Set(PrefsDef.GAME_THEME, (int)value);
            SendEvent(CharEvent.GAME_THEME_CHANGE);
        }
    }

    /// <summary>Settles the groups that players are compared in; called once it is known whether this is the first run.</summary>
    public void InitBetaUser()
    {
        useBetaData = false;
        if (isFirstAwake && !App.Store.Has(PrefsDef.BETA_SETTLE_COIN))
            App.Store.Set(PrefsDef.BETA_SETTLE_COIN, Random.Shared.NextSingle() < 0.5f ? 1 : 0);
        useSettleCoinBeta = App.Store.Int(PrefsDef.BETA_SETTLE_COIN) == 1;
    }

    public void AddGold(int num)
    {
        if (num < 0)
        {
            Log.Error($"{num} coins can't be added.");
            return;
        }
        if (num > MostGoldAtOnce || gold > MostGold)
            return;
        gold += num;
        GoldChangeHandle(true);
    }

    /// <summary>Takes coins. Whoever calls this has made sure that there are enough.</summary>
    public void UseGold(int useNum)
    {
        gold = Math.Max(0, gold - useNum);
        GoldChangeHandle(true);
    }

    public void InitGoldFromRemote(int gold)
    {
        this.gold = Math.Max(0, gold);
        GoldChangeHandle(false);
    }

    /// <summary>Adds experience. It raises the level once at most; what is left over counts with the next gain.</summary>
    public void AddExp(int addExp)
    {
        var total = exp + addExp;
        if (level < maxLevel && dicLevelData.TryGetValue(level.ToString(), out var passed) && total >= passed.exp)
        {
            total -= passed.exp;
            level++;
        }
        exp = total;
    }

    /// <summary>How many free hints the player has used.</summary>
    public int FreeTipCnt => App.Store.Int(PrefsDef.FREE_TIPS_USED_CNT);

    public void CostFreeTipOnce() => App.Store.Set(PrefsDef.FREE_TIPS_USED_CNT, FreeTipCnt + 1);

    /// <summary>Gives one more free hint.</summary>
    public void AddFreeTipCnt()
    {
        App.Store.Set(PrefsDef.FREE_TIPS_USED_CNT, Math.Min(FreeTipCnt, GlobalData.FREE_TIP_CNT) - 1);
        SendEvent(CharEvent.AD_TO_TIPS_CNT_UPDATE);
    }

    /// <summary>The seven-day reward of this date has been taken. Where the year wasn't stored yet, it was this one.</summary>
    public bool HasTakenReward(DateTime date) => lastRewardDay > 0
        && !TimeTool.IsNewDay(TimeTool.DayOfYear(App.Store.Int(PrefsDef.LAST_REWARD_YEAR, date.Year), lastRewardDay), date);

    public void UpdateLastRewardTime(int value, bool saveToRemote)
    {
        lastRewardDay = value;
        App.Store.Set(PrefsDef.LAST_REWARD_TIME, value);
        // A day that is still to come this year was last year's.
        App.Store.Set(PrefsDef.LAST_REWARD_YEAR, value > App.Host.Now.DayOfYear ? App.Host.Now.Year - 1 : App.Host.Now.Year);
        if (saveToRemote)
            RemoteSaveManager.inst.SaveLastRewardDay(value);
        SendEvent(CharEvent.LAST_REWARD_UPDATE, value);
    }

    public void UpdateRewardDayCount(int value, bool saveToRemote)
    {
        rewardDayCount = value;
        App.Store.Set(PrefsDef.REWARD_DAY_COUNT, value);
        if (saveToRemote)
            RemoteSaveManager.inst.SaveRewardDayCount(value);
        SendEvent(CharEvent.REWARD_DAY_COUNT, value);
    }

    public void UpdateOnlineRewardTime(uint lastTime, bool saveToRemote)
    {
        onlineRewardTime = lastTime;
        App.Store.Set(PrefsDef.ONLINE_REWARD_TIME, (int)lastTime);
        if (saveToRemote)
            RemoteSaveManager.inst.SaveOnlineRewardTime(lastTime);
        SendEvent(CharEvent.ONLINE_REWARD_UPDATE, lastTime);
    }

    public void SaveLoginRwded(bool rwded, bool saveToRemote)
    {
        if (isLoginRwded == rwded)
            return;
        isLoginRwded = rwded;
        App.Store.Set(PrefsDef.LB_LOGIN_RWD, rwded ? 1 : 0);
        if (saveToRemote)
            RemoteSaveManager.inst.SaveLoginRwd(rwded);
        SendEvent(CharEvent.LOGIN_RWD_UPDATE, rwded);
    }

    public void UpdateLastSpecGoodsBuyTime(uint time, bool saveToRemote)
    {
        if (lastSpecGoodsBuyTime == time)
            return;
        lastSpecGoodsBuyTime = time;
        App.Store.Set(PrefsDef.LAST_SPEC_GOODS_BUY_TIME, (int)time);
        if (saveToRemote)
            RemoteSaveManager.inst.SaveLastSpecGoodsBuyTime(time);
    }

    public void UpdateLastSpecGoodsTriggerTime(uint time, bool saveToRemote)
    {
        if (lastSpecGoodsTriggerTime == time)
            return;
        lastSpecGoodsTriggerTime = time;
        App.Store.Set(PrefsDef.LAST_SPEC_GOODS_TRIGGER_TIME, (int)time);
        if (saveToRemote)
            RemoteSaveManager.inst.SaveLastSpecGoodsTriggerTime(time);
    }

    public void UpdateLastSpecGoodsTriggerId(string id, bool saveToRemote)
    {
        if (lastSpecGoodsTriggerType == id)
            return;
        lastSpecGoodsTriggerType = id;
        App.Store.Set(PrefsDef.LAST_SPEC_GOODS_TRIGGER_ID, id);
        if (saveToRemote)
            RemoteSaveManager.inst.SaveLastSpecGoodsTriggerId(id);
    }

    void InitUuid()
    {
        uuid = App.Store.Text(PrefsDef.UUID);
        if (uuid.Length > 0)
            return;
        uuid = Guid.NewGuid().ToString();
        App.Store.Set(PrefsDef.UUID, uuid);
    }

    /// <summary>Hints were counted once; now they are bought, so whoever still has some gets their price.</summary>
    void TipCnt2Gold()
    {
        var count = App.Store.Int(PrefsDef.TIPS_CNT);
        if (count <= 0)
            return;
        AddGold(GlobalData.GAME_TIPS_COST * Math.Min(count, MostGoldAtOnce / GlobalData.GAME_TIPS_COST));
        App.Store.Delete(PrefsDef.TIPS_CNT);
    }

    /// <summary>Reads what each level asks and pays.</summary>
    public void InitLevelData(string? text)
    {
        try
        {
            var levels = Json.Read<Dictionary<string, CharLevelData>>(text ?? throw new JsonException("The file is missing."));
            foreach (var (key, data) in levels)
                dicLevelData[key] = data;
            maxLevel = dicLevelData.Values.Select(data => data.level).DefaultIfEmpty().Max();
        }
        catch (JsonException failure)
        {
            // Without the table experience only gathers.
            dicLevelData.Clear();
            Log.Error("The player levels can't be read", failure);
            Trouble.Note();
        }
    }

    void GoldChangeHandle(bool saveToRemote)
    {
        App.Store.Set(PrefsDef.GOLD, gold);
        if (saveToRemote)
            RemoteSaveManager.inst.SaveGold(gold);
        SendEvent(CharEvent.GOLDEN_UPDATE, gold);
    }
}
