using Parlour.UI.Solitaire;

namespace Parlour.Solitaire;

/// <summary>A deal from its first card to its end: the clock and the buttons below the table.</summary>
public sealed partial class PlayGameController
{
    const float DrawTime = 0.2f, UndoTime = 0.1f;

    readonly SoluteSceneManager scene;
    readonly SoluteProgress progress;
    readonly Compute deal = new(new Random());

    bool hasDeal, isFirstTouch, isClockRunning, isAuto;
    float partOfSecond;
    int time;

    public PlayGameController(SoluteSceneManager scene, SoluteProgress progress)
    {
        (this.scene, this.progress) = (scene, progress);
        LoadDataGame();
        var table = Table;
        table.CanPlay = CanPlay;
        table.Played = Move;
        table.Drawn = Draw;
        table.Touched = StartTimeCount;
        table.Initialize(deal);

        Bind();
        BindPopUps();
        Refresh();
    }

    /// <summary>The deal on the table.</summary>
    public Compute Deal => deal;

    UIPlay View => scene.ui.play;
    UITable Table => scene.ui.play.table;
    static AudioController Audio => AudioController.Instance;
    static TextTable Texts => SoluteSceneManager.Texts;

    /// <summary>The last deal was won, and the next one isn't there yet.</summary>
    public bool IsWon => deal.IsWon;

    /// <summary>A deal of this level is in play; -1 asks for a Classic one.</summary>
    public bool IsOnTable(int level) => hasDeal && progress.CurrentLevel == level;

    /// <summary>A move has been made, and the deal isn't over: to deal anew would throw something away.</summary>
    public bool IsBegun => hasDeal && deal.MoveCount > 0;

    /// <summary>The level of Arcade to go on with: that of the deal in play, or the first that isn't won.</summary>
    public int NextLevel
    {
        get
        {
            // No map leads to the deals after the last level.
            var isBeyondMaps = hasDeal && progress.CurrentLevel >= progress.AllMapData.Length;
            return isBeyondMaps || IsBegun && progress.CurrentLevel >= 0 ? progress.CurrentLevel : progress.NextLevel;
        }
    }

    /// <summary>Stores the deal with its clock. Once it is won there is nothing to go on with.</summary>
    public void SaveNow()
    {
        if (hasDeal)
            SoluteProgress.SaveDeal(SavedDeal.Write(deal, progress.CurrentLevel, time), deal.Mode);
        else
            SoluteProgress.ClearDataGame();
    }

    public void NewGame()
    {
        AdsAll.Instance.ShowInterstitial();
        winning?.Stop();
        scene.ClosePopUp();

        hasDeal = true;
        isFirstTouch = true;
        isClockRunning = false;
        isAuto = false;
        isDancing = false;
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

    /// <summary>Lets the clock run, if it does.</summary>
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
        scene.AskTwice(View.btnNewGame, SoluteSceneManager.WithClick(NewGame), Audio.PlayButton, when: () => IsBegun);
        SoluteSceneManager.OnClick(View.btnUndo, Undo);
        SoluteSceneManager.OnClick(View.btnHint, Hint);
    }

    /// <summary>Continues the stored deal.</summary>
    void LoadDataGame()
    {
        deal.Mode = SoluteProgress.DealMode;
        if (App.Store.Text(SoluteProgress.DATA_GAME).Length == 0 || Saved.Read(SoluteProgress.DATA_GAME, SavedDeal.Read) is not { } saved)
            return;

        deal.Load(saved);
        progress.CurrentLevel = saved.Level;
        time = saved.Time;
        hasDeal = !deal.IsWon;
        isFirstTouch = true;
        // The offer to finish it was made before.
        isAuto = deal.ChecAutokWin;
    }

    /// <summary>A touch of the table ends the dance, or is for the deal. While the last cards fly up it does nothing.</summary>
    bool CanPlay()
    {
        if (!isDancing)
            return hasDeal;
        NewGame();
        return false;
    }

    void StopTimeCount() => isClockRunning = false;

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
        if (!deal.Draw())
            return;
        var drawn = deal.Undos[^1];
        var isSingle = drawn.ListCard.Length == 1;
        // The waste turns over in silence, and so come the last cards of a stock that is drawn by threes.
        if (drawn.Index != SoluteUndo.Recycled && isSingle == (deal.Mode == SoliteGameData.eModeDraw.OneCard))
            Audio.PlaySoundSortCard();
        // A single card turns over when it has arrived.
        Table.Arrange(DrawTime, opensLate: isSingle);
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
        Table.Arrange(UndoTime);
        Changed();
    }

    void Hint()
    {
        if (!CanPlay())
            return;
        Table.Settle();
        var hints = deal.HandleCheckHint();
        if (hints.Count > 0)
            Table.ShowAllHint(hints);
        else if (!deal.CheckLose())
            Table.ShowHintDraw();
        else if (isAuto)
            ShowAutoWin();
        else
            ShowLose();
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
        View.TimeText.Text = $"{time / 60:00}:{time % 60:00}";
        // After a win any press leads on to the next deal.
        View.btnUndo.Enabled = isAuto || !hasDeal || deal.Undos.Count > 0;
        (View.btnUndo.Title, View.btnUndo.Icon) = isAuto ? (Texts["auto"], "icon:FastForward") : (Texts["undo"], "icon:Undo");
    }
}
