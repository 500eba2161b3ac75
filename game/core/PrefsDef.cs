namespace Parlour;

/// <summary>The keys of the settings store. A key with {0} is a pattern that names or numbers are put into.</summary>
public static class PrefsDef
{
    public const string UUID = "uuid";
    public const string ONE_LINE = "oneLine";
    public const string SUDOKU = "sudoku";
    public const string COLOR_FILL = "colorFill";
    public const string PLUMBER = "Plumber";
    public const string MAZE_DASH = "MazeDash";
    public const string TANGRAM = "Tangram";
    public const string ESCAPE = "Escape";
    public const string GOLD = "gold";
    public const string MUTE = "mute";
    public const string PASS_STAGE = "Pass{0}_{1}";
    public const string IS_PASS_STAGE_INIT = "IsPassStageInit";
    public const string LAST_MODE = "g{0}";
    public const string LAST_GAME = "gameName";
    public const string LAST_PLAY_STAGE = "LAST_PLAY_STAGE";
    public const string LAST_PLAY_GAME = "LAST_PLAY_GAME";
    public const string LAST_PLAY_MODE = "LAST_PLAY_MODE";
    /// <summary>While that stage is played: whether there is a move or a hint on its board.</summary>
    public const string IS_LAST_PLAY_BEGUN = "isLastPlayBegun";
    /// <summary>The mode in which a game's last new stage was solved, or begun and left.</summary>
    public const string GOT_ON_MODE = "gotOn{0}";
    /// <summary>Which of a game's two sets of levels that was in.</summary>
    public const string GOT_ON_SET = "gotOnSet{0}";
    public const string IS_GOT_ON_INIT = "isGotOnInit";
    public const string LAST_PLAY_COMPLETE = "lastPlayComplete";
    public const string GAME_UNLOCK = "GameUnlock{0}";
    public const string GAME_MODE_UNLOCK = "unlock{0}_{1}";
    public const string OLD_PLAYER_GAME_FREE_UNLOCK = "OldPlayerGameFreeUnlock";
    /// <summary>How often the game was started.</summary>
    public const string COUT_TO_PLAY = "COUT_TIMETOPLAYZZZ";
    public const string FIRST_AWAKE_TIME = "FirstAwakeTime";
    /// <summary>There from the first start until the player has closed the welcome.</summary>
    public const string IS_WELCOME_DUE = "isWelcomeDue";
    public const string NEW_GIFT_PACKAGE_SHOW_STATE = "BeginnerFiftPackage";
    public const string NEW_GIFT_AUTO_OPEN_TIME = "NEW_GIFT_AUTO_OPEN_TIME";
    /// <summary>There as long as the beginner's gift stands open.</summary>
    public const string IS_NEW_GIFT_OPEN = "isNewGiftOpen";
    public const string LAST_AD_TO_TIPS_TIME = "lastAdToTipsTime";
    public const string BETA_SETTLE_COIN = "BETA_SETTLE_COIN2";
    public const string NEED_SHOW_GAME_OPEN = "NeedShowGameOpen";
    public const string SUDOKU_PALY_RECORD = "sudoku_play_record_{0}_{1}";
    public const string SUDOKU_HAS_RUN_GUIDE = "sudoku_has_run_guide";
    public const string SHOW_MAZE_DASH_FAIL_GUIDE = "ShowMazeDashFailGuide";
    public const string SHOW_ONE_LINE_FAIL_GUIDE = "ShowOneLineFailGuide";
    public const string TIPS_CNT = "tipsCnt";
    public const string AD_TO_TIPS_CNT = "adToTipsCnt";
    public const string FREE_TIPS_USED_CNT = "freeTipsUsedCnt";
    /// <summary>How many hints were paid for in a stage that isn't solved yet. Its game and its place there follow.</summary>
    public const string TOLD_HINTS = "toldHints.";
    public const string DAILY_DATA = "dailyData";
    public const string LAST_REWARD_TIME = "lastRewardTime";
    /// <summary>Beside the day, which repeats every year.</summary>
    public const string LAST_REWARD_YEAR = "lastRewardTime.year";
    public const string REWARD_DAY_COUNT = "rewardDayCount";
    public const string OWED_COINS = "owedCoins";
    public const string ROULETTE_DAY = "rouletteDay";
    public const string ROULETTE_EXTRA = "rouletteExtra";
    public const string ONLINE_REWARD_TIME = "onlineRewardTime";
    public const string LB_LOGIN_RWD = "lbLoginRwd";
    public const string IS_SCORED = "isScored";
    public const string LAST_SPEC_GOODS_BUY_TIME = "lastSpecGoodsBuyTime";
    public const string LAST_SPEC_GOODS_TRIGGER_TIME = "lastSpecGoodsTriggerTime";
    public const string LAST_SPEC_GOODS_TRIGGER_ID = "lastSpecGoodsTriggerType";
    public const string FIRST_OPEN_SHOP = "FirstOpenShop";
    public const string IS_ACHIEVEMENT_RECEIVED = "achievementReceived{0}";
    public const string ACHIEVEMENT_PROGRESS = "achievementProgress{0}";
    public const string ACHIEVEMENT_POINT = "achievementPoint";
    public const string CONSECUTIVE_DAY = "consecutiveDay";
    public const string REPAIRED_RECORD_BUG_1_6_1_7781 = "RepairedLevelBug1d6d1d7781";
    public const string IS_FIRST_ROULETTE_REWARD = "IsFirstRouletteReward";
    public const string NOTI_DAILY_FREE_TIPS_CNT = "NotiDailyFreeTipsCnt";
    public const string LAST_GET_FREE_TIPS_UTC = "LastGetFreeTipsUtc";
    public const string OPEN_LOCAL_NOTIFICATION = "OpenLocalNotification";
    public const string LAST_NOTI_NEW_GAME_UTC = "LastNotiNewGameUtc";
    public const string MISSION_INFO = "MissionInfo{0}";
    public const string ANY_MISSION_REWARD = "AnyMissionReward";
    public const string SHOW_BRAIN_TIP = "ShowBrainTip";
    public const string AD_IMPORT_LINK = "AdImportLink";
    public const string SHOW_WEAVE_LINE_ERROR_GUIDE = "ShowWeaveLineErrorGuide";
    public const string GAME_THEME = "GameTheme";
    public const string GAME_THEME_OPEN_GAME_MODE = "GameThemeOpenGameMode";
    public const string SHOW_ONE_LINE_CURVE_ERROR_GUIDE = "ShowOneLineCurveErrorGuide";
    public const string SHOW_FOLDING_BLOCKS_ERROR_GUIDE = "ShowFoldingBlocksErrorGuide";
    public const string SHOW_MOONIE_ERROR_GUIDE = "ShowMoonieErrorGuide";

    /// <summary>Where a game's stage records are stored.</summary>
    public static string Records(GameName game) => game switch
    {
        GameName.ONE_LINE => ONE_LINE,
        GameName.COLOR_FILL => COLOR_FILL,
        GameName.PLUMBER => PLUMBER,
        GameName.MAZE_DASH => MAZE_DASH,
        GameName.TANGRAM => TANGRAM,
        GameName.SUDOKU => SUDOKU,
        GameName.ESCAPE => ESCAPE,
        _ => game.ToString(),
    };
}
