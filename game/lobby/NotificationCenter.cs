namespace Parlour;

/// <summary>What a notification invites to.</summary>
public enum NotificationId { FreeTips, NewGame }

/// <summary>
/// Two invitations to come back, a free hint a day and a new game, and what happens to a player who follows one. It also
/// settles what the lobby shows first in a run. No service delivers notifications here; the counters are kept all the same.
/// </summary>
public sealed class NotificationCenter
{
    const uint NewGameEvery = (uint)(23.5 * TimeTool.HOUR_SECOND);

    bool _hasEnterGame;

    public static NotificationCenter inst => App.One<NotificationCenter>();

    public bool OpenLocalNotification { get; private set; }

    /// <summary>Free hints that notifications have brought today.</summary>
    public int NotiDailyFreeTipsCnt { get; private set; }
    public uint LastGetFreeTipsUtc { get; private set; }
    public uint LastNotiNewGameUtc { get; private set; }

    /// <summary>The next stage offers the free hint that the player came for. Whoever does so clears this.</summary>
    public bool showTips { get; set; }

    /// <summary>Where the lobby leads as soon as it stands.</summary>
    public bool enterLastGame { get; private set; }
    public bool enterNewGame { get; private set; }

    public void Init()
    {
        OpenLocalNotification = App.Store.Int(PrefsDef.OPEN_LOCAL_NOTIFICATION, 1) == 1;
        NotiDailyFreeTipsCnt = App.Store.Int(PrefsDef.NOTI_DAILY_FREE_TIPS_CNT);
        LastGetFreeTipsUtc = Stored(PrefsDef.LAST_GET_FREE_TIPS_UTC, 0);
        LastNotiNewGameUtc = Stored(PrefsDef.LAST_NOTI_NEW_GAME_UTC, TimeTool.UtcSecond());
        Message.AddListener(MsgType.PRELOAD_FINISH, OnLobbyShow);

        static uint Stored(string key, uint fallback) => uint.TryParse(App.Store.Text(key), out var time) ? time : fallback;
    }

    public void SwitchNotification()
    {
        OpenLocalNotification = !OpenLocalNotification;
        App.Store.Set(PrefsDef.OPEN_LOCAL_NOTIFICATION, OpenLocalNotification ? 1 : 0);
        Message.Send(MsgType.NOTIFICATION_SWITCH, OpenLocalNotification);
    }

    /// <summary>The player is leaving: this is when the next invitations are due from.</summary>
    public void CheckNotification()
    {
        if (!OpenLocalNotification)
            return;
        var now = TimeTool.UtcSecond();
        if (!TimeTool.IsSameDay(TimeTool.GetDatetimeFromUtcsecond(LastGetFreeTipsUtc), TimeTool.GetDatetimeFromUtcsecond(now)))
            NotiDailyFreeTipsCnt = 0;
        SaveNewGameTime(now);
    }

    /// <summary>The player follows a notification. Inside a game it is too late.</summary>
    public void OnNotificationClick(ThirdSdk.UTNotifyData data)
    {
        if (_hasEnterGame && !LobbyUtils.IsInLobby())
            return;
        switch ((NotificationId)data.Id)
        {
            case NotificationId.FreeTips:
                showTips = enterLastGame = true;
                App.Store.Set(PrefsDef.NOTI_DAILY_FREE_TIPS_CNT, ++NotiDailyFreeTipsCnt);
                LastGetFreeTipsUtc = TimeTool.UtcSecond();
                App.Store.Set(PrefsDef.LAST_GET_FREE_TIPS_UTC, LastGetFreeTipsUtc.ToString());
                break;
            case NotificationId.NewGame:
                enterNewGame = true;
                break;
            default:
                Log.Warning($"A notification {data.Id} leads nowhere.");
                return;
        }

        if (_hasEnterGame)
            FollowNotification();
    }

    /// <summary>What comes first in a run: the invitation that was followed, the stage that was left, or a game that is new.</summary>
    void OnLobbyShow(object? param)
    {
        if (_hasEnterGame)
            return;
        _hasEnterGame = true;
        if (FollowNotification())
            return;
        var now = TimeTool.UtcSecond();
        if (now - LastNotiNewGameUtc > NewGameEvery)
            SaveNewGameTime(now);
        var model = LobbyModel.inst;

        var (game, mode, stage) = (model.GetLastPlayGame(), model.GetLastPlayMode(), model.GetLastPlayStage());
        if (!model.IsLastPlayComplete() && GameManager.inst.CanEnter(game, mode, stage) && LobbyUtils.IsStageAvailable(game, mode, stage))
            WindowManager.Open(WindowId.LB_CONTINUE_GAME);
        else
            LobbyUtils.CheckShowGameOpen();
    }

    bool FollowNotification()
    {
        if (enterLastGame)
            EnterLastPlayGame();
        else if (enterNewGame)
            EnterNewGame();
        else
            return false;
        return true;
    }

    void SaveNewGameTime(uint now)
    {
        LastNotiNewGameUtc = now;
        App.Store.Set(PrefsDef.LAST_NOTI_NEW_GAME_UTC, now.ToString());
    }

    /// <summary>Enters the mode that was played last, or the first game, at its first stage that isn't passed.</summary>
    void EnterLastPlayGame()
    {
        enterLastGame = false;
        var model = LobbyModel.inst;
        var (game, mode) = (model.GetLastPlayGame(), model.GetLastPlayMode());
        if (game == GameName.DEF)
            (game, mode) = (model.arrGameShowOrder.FirstOrDefault(), GameMode.EASY);
        if (LobbyUtils.FetchLevelBrief(game, mode) is { } info)
            JoinFirstOpen(game, info);
    }

    /// <summary>Enters one of the games that the player has played least, at its first stage that isn't passed.</summary>
    void EnterNewGame()
    {
        enterNewGame = false;
        var games = Games.All.Where(GameManager.inst.IsPresent).GroupBy(LobbyModel.inst.FetchPassCount)
            .MinBy(group => group.Key)?.ToArray();
        if (games == null)
            return;
        var game = games[Random.Shared.Next(games.Length)];
        var infos = LobbyModel.inst.GetGameBrief(game).arrInfos;
        JoinFirstOpen(game, infos.Find(info => FirstOpen(game, info) <= info.stageNum) ?? infos[^1]);
    }

    /// <summary>Who has come to the end of what is free sees the stages with their price.</summary>
    static void JoinFirstOpen(GameName game, LevelInfo info)
    {
        var stage = Math.Min(FirstOpen(game, info), info.stageNum);
        if (stage <= LobbyUtils.GetStageCount(game, info.mode))
            LobbyUtils.JoinGame(stage, info.mode, game);
        else
            GotoManager.Inst.GotoSelectStage(info.mode, game);
    }

    /// <summary>The first stage of a mode that isn't passed; behind the last one when all are.</summary>
    static int FirstOpen(GameName game, LevelInfo info)
    {
        var stage = 1;
        while (stage <= info.stageNum && StageModel.inst.HasPassed(game, info.mode, stage))
            stage++;
        return stage;
    }
}
