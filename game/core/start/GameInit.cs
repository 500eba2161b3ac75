namespace Parlour;

/// <summary>
/// Sets the game up, once a run, and passes on what the system says to it: the back key, the pause and the end.
/// </summary>
public sealed class GameInit : SingletonDonDestroy<GameInit>
{
    /// Whoever taps on in the same place hasn't read the notice yet.
    const double ShieldSeconds = 0.5;

    bool canTell;

    protected override void Created()
    {
        base.Created();
        if (IsDestroyed)
            return;
        App.FrameRate = GlobalData.FRAME_RATE;

        TemplateLoad.inst.LoadTemplate();
        AchievementManager.Inst.Init();
        NewGiftPackageTimeDownTool.Release();
        Rewards.CreditAll();
        WinTool.RegisteWindows();
        DailyDataModel.inst.Init();
        NoteFirstAwake();
        CharModel.inst.InitBetaUser();
        NpcModel.inst.Init();
        NotificationCenter.inst.Init();
        Message.AddListener(MsgType.PRELOAD_FINISH, OnPreloadFinish);
    }

    protected override void Frame()
    {
        // A list that has dropped down closes first, and alone.
        if (App.Input.WentDown(Key.Escape) && !App.Root.HidePopup())
            Message.Send(MsgType.BACK_MENU_CLICK);
        // A dialog ends the touch below it, which would make a move that the player still thinks about.
        if (canTell && App.Notices.Count > 0 && !App.Input.IsPressed && !WindowManager.Opened(WindowId.CONFIRM) && !PrivacyPanel.IsOpen)
            TellNext();
    }

    /// <summary>One after the other: together they would be too long for the dialog.</summary>
    static void TellNext()
    {
        var notice = App.Notices[0];
        App.Notices.RemoveAt(0);
        Game.ShowConfirmWindow(notice, null);
        if (!WindowManager.Opened(WindowId.CONFIRM))
            App.Host.Alert(notice);
        App.Stage.ScreenChanged(ShieldSeconds);
    }

    protected override void Paused(bool paused)
    {
        Message.Send(MsgType.APPLICATION_PAUSE, paused);
        if (paused)
            NotificationCenter.inst.CheckNotification();
    }

    protected override void Quitting() => NotificationCenter.inst.CheckNotification();

    static void NoteFirstAwake()
    {
        if (App.Store.Has(PrefsDef.FIRST_AWAKE_TIME))
            return;
        CharModel.inst.isFirstAwake = true;
        App.Store.Set(PrefsDef.FIRST_AWAKE_TIME, TimeTool.UtcSecond().ToString());
        // Said now: a first run that ends before the lobby must not make this an old player, who gets every game for nothing.
        App.Store.Set(PrefsDef.OLD_PLAYER_GAME_FREE_UNLOCK, 1);
        NewGiftPackageTimeDownTool.SetShowState(NewGiftWinShowState.SHOW);
    }

    /// <summary>What went wrong before there was a screen is said as soon as a dialog can stand.</summary>
    void OnPreloadFinish(object? _)
    {
        // Today's gift comes once a run by itself, and only where nothing else has come.
        if (!canTell)
            TimeManager.CallLater(SevenRewardTool.inst.Offer, this);
        canTell = true;
    }
}
