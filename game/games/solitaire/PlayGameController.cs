using Parlour.UI.Solitaire;

namespace Parlour.Solitaire;

/// <summary>A deal from its first card to its end: the clock, the buttons below the table, and what pops up over it.</summary>
public sealed class PlayGameController
{
    /// After so many levels the player is asked for an opinion.
    const int NumberLevelShowPopUp = 20;

    readonly SoluteSceneManager scene;
    readonly SoluteProgress progress;
    readonly Compute deal = new(new Random());

    /// <summary>Waits for the last cards to arrive.</summary>
    Routine? winning;

    bool hasDeal, isFirstTouch, isClockRunning, isAuto, isDancing;
    float partOfSecond;
    int time;

    public PlayGameController(SoluteSceneManager scene, SoluteProgress progress)
    {
        (this.scene, this.progress) = (scene, progress);
        LoadDataGame();
        var table = Table;
        (table.CanPlay, table.Played, table.Drawn, table.Touched) = (CanPlay, Move, Draw, StartTimeCount);
        table.Initialize(deal);
        Bind();
        Refresh();
    }

    /// <summary>The deal, for whoever looks on.</summary>
    public Compute Deal => deal;

    UIPlay View => scene.ui.play;
    UITable Table => scene.ui.play.table;
    static AudioController Audio => AudioController.Instance;
    static TextTable Texts => SoluteSceneManager.Texts;

    /// <summary>A deal of this level is in play; -1 asks for a Classic one.</summary>
    public bool IsOnTable(int level) => hasDeal && progress.CurrentLevel == level;

    /// <summary>Stores the deal with its clock. Once it is won there is nothing to go on with.</summary>
    public void SaveNow() => App.Store.Set(SoluteProgress.DATA_GAME, hasDeal ? SavedDeal.Write(deal, progress.CurrentLevel, time) : "");

    public void NewGame()
    {
        AdsAll.Instance.ShowInterstitial();
        winning?.Stop();
        scene.ClosePopUp();
        (hasDeal, isFirstTouch, isClockRunning, isAuto, isDancing) = (true, true, false, false, false);
        (time, partOfSecond) = (0, 0);
        deal.Mode = SoluteProgress.Mode;
        deal.Restart();
        Table.ShowDeal();
        Changed();
    }

    /// <summary>The player goes elsewhere. The next deal is ready when he comes back.</summary>
    public void Leave()
    {
        if (isDancing || winning is { IsRunning: true })
            NewGame();
        Table.Settle();
    }

    public void AddTime(float seconds)
    {
        if (!isClockRunning)
            return;
        partOfSecond += seconds;
        if (partOfSecond < 1)
            return;
        partOfSecond--;
        time++;
        Refresh();
    }

    void Bind()
    {
        var ui = scene.ui;
        SoluteSceneManager.OnClick(View.btnNewGame, NewGame);
        SoluteSceneManager.OnClick(View.btnUndo, Undo);
        SoluteSceneManager.OnClick(View.btnHint, Hint);
        SoluteSceneManager.OnClick(ui.autoWin.btnYes, RunAutoWin);
        SoluteSceneManager.OnClick(ui.autoWin.btnNo, HideAutoPopUp);
        SoluteSceneManager.OnClick(ui.lose.btnNewGame, NewGame);
        SoluteSceneManager.OnClick(ui.lose.btnClose, scene.ClosePopUp);
        SoluteSceneManager.OnClick(ui.win.btnNext, Next);
        SoluteSceneManager.OnClick(ui.win.btnRetry, Retry);
        SoluteSceneManager.OnClick(ui.rate.btnNotNow, ShowAnimationWin);
        SoluteSceneManager.OnClick(ui.rate.btnRate, () =>
        {
            MyTipView.ShowTips(Texts["thanks"], 2);
            ShowAnimationWin();
        });
    }

    /// <summary>Continues the stored deal.</summary>
    void LoadDataGame()
    {
        deal.Mode = SoluteProgress.Mode;
        if (App.Store.Text(SoluteProgress.DATA_GAME).Length == 0 || Saved.Read(SoluteProgress.DATA_GAME, SavedDeal.Read) is not { } saved)
            return;
        deal.Load(saved);
        (progress.CurrentLevel, time, hasDeal, isFirstTouch) = (saved.Level, saved.Time, true, true);
    }

    /// <summary>A touch of the table ends what celebrates a win, or is for the deal.</summary>
    bool CanPlay()
    {
        if (isDancing)
            NewGame();
        else if (winning is { IsRunning: true })
            winning.Finish();
        else
            return hasDeal;
        return false;
    }

    void StartTimeCount()
    {
        if (!isFirstTouch)
            return;
        (isFirstTouch, isClockRunning) = (false, true);
        time++;
        Refresh();
    }

    void Move(int[] run, int to)
    {
        var isFlip = deal.Move(run, to);
        Audio.PlaySoundSortCard();
        Table.Arrange();
        if (deal.IsWon)
        {
            ShowWin(0.2f);
            return;
        }
        Changed();
        if (isFlip && deal.ChecAutokWin)
            ShowAutoWin();
    }

    void Draw()
    {
        Table.Settle();
        deal.Draw();
        Audio.PlaySoundSortCard();
        Table.Arrange();
        Changed();
    }

    void Undo()
    {
        if (!CanPlay())
            return;
        if (isAuto)
        {
            RunAutoWin();
            return;
        }
        Table.Settle();
        if (!deal.Undo())
            return;
        Table.Arrange(0.1f);
        Changed();
    }

    void Hint()
    {
        if (!CanPlay())
            return;
        Table.Settle();
        var hints = deal.HandleCheckHint();
        if (hints.Count > 0)
            Table.ShowHints(hints);
        else if (deal.CheckLose())
            ShowLose();
        else
            Table.ShowHintDraw();
    }

    void ShowLose()
    {
        isClockRunning = false;
        // Whoever takes moves back plays on, and so does the clock.
        isFirstTouch = true;
        Audio.PlayLoseGame();
        scene.OpenPopUp(scene.ui.lose, scene.ClosePopUp, scene.ui.lose.btnNewGame);
    }

    void ShowAutoWin()
    {
        isClockRunning = false;
        Audio.PlayAutoWin();
        scene.OpenPopUp(scene.ui.autoWin, HideAutoPopUp, scene.ui.autoWin.btnYes);
    }

    /// <summary>The player goes on by hand; the button for undo offers the rest of the way from now on.</summary>
    void HideAutoPopUp()
    {
        isAuto = true;
        scene.ClosePopUp();
        Refresh();
    }

    void RunAutoWin()
    {
        scene.ClosePopUp();
        ShowWin(Table.ShowAutoWin(deal.RunAutoWin()));
    }

    /// <summary>Records the win at once, and shows it when the last card has arrived.</summary>
    void ShowWin(float after)
    {
        (hasDeal, isClockRunning) = (false, false);
        var win = scene.ui.win;
        // What is recorded moves the level on, so the texts come first.
        if (progress.CurrentLevel >= 0)
        {
            win.ShowPopUpModeArcade(Math.Min(progress.CurrentLevel + 1, progress.AllMapData.Length), time);
            progress.SavePoint(time);
        }
        else
        {
            win.ShowPopUpModeClassis(time);
            SoluteProgress.SaveTopScore(time);
        }

        SaveNow();
        winning = scene.Start(Show());

        IEnumerable<Wait> Show()
        {
            yield return Wait.Seconds(after);
            Audio.PlayWinGame();
            scene.OpenPopUp(win, Next, win.btnNext);
            win.Celebrate();
        }
    }

    void Next()
    {
        Audio.Stop();
        if (progress.CurrentLevel > 0 && progress.CurrentLevel % NumberLevelShowPopUp == 0)
            scene.OpenPopUp(scene.ui.rate, ShowAnimationWin, scene.ui.rate.btnRate);
        else
            ShowAnimationWin();
    }

    /// <summary>The player wants to do better: the win doesn't count.</summary>
    void Retry()
    {
        Audio.Stop();
        progress.TakeBackPoint();
        ShowAnimationWin();
    }

    void ShowAnimationWin()
    {
        scene.ClosePopUp();
        isDancing = true;
        deal.SortDeck();
        Table.ShowAnimationWin(NewGame);
    }

    void Changed()
    {
        SaveNow();
        Refresh();
    }

    void Refresh()
    {
        var isArcade = progress.CurrentLevel >= 0;
        var draws = Texts[deal.Mode == SoliteGameData.eModeDraw.OneCard ? "draw_one" : "draw_three"];
        View.mode.Text = string.Format(Texts[isArcade ? "arcade_mode" : "classic_mode"], draws);
        View.LevelText.Text = isArcade ? string.Format(Texts["level"], progress.CurrentLevel + 1) : Texts["solitaire"];
        View.MoveText.Text = $"{deal.MoveCount}";
        View.TimeText.Text = UIBestTime.Clock(time);
        View.btnUndo.Title = Texts[isAuto ? "auto" : "undo"];
    }
}
