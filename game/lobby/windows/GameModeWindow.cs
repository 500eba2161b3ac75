/*
 * Fills a list with one row for each entry of the chosen game's brief and acts on the row that is
 * pressed: it opens the stages, or offers the game or the mode for coins. GameSltInfo.name says
 * which game is listed, and _gameBrief must change together with it, as in ShowGame. LobbyModel
 * holds two marks, for a mode just passed and one just unlocked. A timer set in InitView plays
 * their animations, first the pass, then the unlock, and the marks are cleared as they play.
 */
using Parlour.UI.Lobby;

namespace Parlour;

/// <summary>Lists the modes of the chosen game. Two tabs change between a game and its extension.</summary>
public sealed class GameModeWindow : WindowExtend
{
    readonly LobbyModel _modelLobby = LobbyModel.inst;
    readonly GameMode _initMode;
    GameBrief _gameBrief = null!;
    GameName _basicGame, _extendGame;
    UIGameModeFrame _frmGameMode = null!;

    /// <param name="gameMode">The mode whose row is in view at first.</param>
    public GameModeWindow(GameMode gameMode)
    {
        _initMode = gameMode;
        Modal = true;
        fitType = FitScreen.FullScreen;
    }

    protected override void OnInit()
    {
        base.OnInit();
        InitModel();
        InitView();
        _frmGameMode.btnBasic.Click.Add(() => ShowGame(_basicGame));
        _frmGameMode.btnExtend.Click.Add(OnExtendBtnClick);
        _frmGameMode.lstGameMode.ItemClick.Add(OnGameModelListClickItem);
        _frmGameMode.frmTitle.calleeBack = OnCloseBtnClick;
        CloseOnBack();
        App.Store.Set(PrefsDef.GAME_THEME_OPEN_GAME_MODE, (int)CharModel.inst.gameTheme);
    }

    void InitModel()
    {
        _gameBrief = _modelLobby.GetGameBrief(GameSltInfo.name);
        // The extension is looked up from the basic game, so both tabs stay the same whichever of
        // the two was chosen on entry.
        _basicGame = LobbyUtils.FirstSet(GameSltInfo.name);
        _extendGame = _modelLobby.GetGameBrief(_basicGame).extendGame;
    }

    void InitView()
    {
        _frmGameMode = (UIGameModeFrame)ContentPane!;
        _frmGameMode.ctrlShowExtend.SelectedIndex = _basicGame != _extendGame && GameManager.inst.IsPresent(_extendGame) ? 1 : 0;
        _frmGameMode.frmTitle.InitTitle(LobbyUtils.GetGameName(_basicGame), GameName.DEF);
        // Its players look for the seven pieces by this name, and would also by "Original".
        if (_extendGame == GameName.TANGRAM_CLASSIC)
            (_frmGameMode.btnBasic.Title, _frmGameMode.btnExtend.Title) = (GameText._("Modern"), GameText.GAME_MODE_EXTEND1);
        // Has to follow the renaming above, or title2 would keep the old names.
        foreach (var tab in new[] { _frmGameMode.btnBasic, _frmGameMode.btnExtend })
            tab.title2.Text = tab.Title;
        _frmGameMode.lstGameMode.ScrollItemToViewOnClick = false;
        _frmGameMode.lstGameMode.ItemRenderer = RenderGameModeList;
        ShowModes();
        // A mode that isn't listed gives -1: the list then scrolls to row 0, and
        // ElementAtOrDefault yields null for LeadBackTo.
        var last = _gameBrief.arrInfos.FindIndex(info => info.mode == _initMode);
        _frmGameMode.lstGameMode.ScrollToView(Math.Max(0, last));
        App.Stage.LeadBackTo(_frmGameMode.lstGameMode.Children.ElementAtOrDefault(last));

        for (var i = 0; i < _frmGameMode.lstGameMode.NumChildren; i++)
        {
            Row(i).jinru.ShowStart();
            // The rows enter one after another: row 0 at once, row 5 after 0.2 seconds.
            Row(i).jinru.Play(1, i * 0.04f);
        }

        TimeManager.Add(1, TryPlayAllPass, false, this);
    }

    void ShowModes()
    {
        _frmGameMode.btnBasic.Selected = _basicGame == GameSltInfo.name;
        _frmGameMode.btnExtend.Selected = _extendGame == GameSltInfo.name;
        // The count is set even if it stays the same, since this is how the rows are drawn again
        // after a change of game or lock.
        _frmGameMode.lstGameMode.ItemCount = _gameBrief.arrInfos.Count;
    }

    UIGameModeRender Row(int index) => (UIGameModeRender)_frmGameMode.lstGameMode.GetChildAt(index);

    void RenderGameModeList(int index, Component row)
    {
        var (game, info) = (GameSltInfo.name, _gameBrief.arrInfos[index]);
        ((UIGameModeRender)row).Show(game, info, info == LobbyUtils.ModeToGoOnWith(game));
    }

    void OnGameModelListClickItem(EventContext click)
    {
        var row = (UIGameModeRender)click.Data!;
        var info = _gameBrief.arrInfos[_frmGameMode.lstGameMode.GetChildIndex(row)];
        // Kept for the callbacks below, which run when an offer is answered; GameSltInfo.name
        // could have changed by then.
        var game = GameSltInfo.name;
        if (LobbyUtils.HasStages(game, info))
            OpenStages();
        else if (UIGameModeRender.NeedsGame(game, info.mode))
            WindowManager.Open(WindowId.GAME_UNLOCK, null, game, (Action)OnGameUnlocked, null);
        else
            WindowManager.Open(WindowId.LB_GAME_MODE_UNLOCK, null, game, info.mode, (Action)OnUnlocked, null);

        void OpenStages()
        {
            LobbyUtils.OpenGameStage(info.mode, GameName.DEF);
            Close();
        }

        // The game brings its first modes. Whoever pressed a harder one sees them, not the next price.
        void OnGameUnlocked()
        {
            if (LobbyUtils.HasStages(game, info))
                OpenStages();
            else
                ShowModes();
        }

        void OnUnlocked()
        {
            // With 30 stages in the mode, 29 open ones lead straight to the stages; at 30 the row
            // shows its unlocking first.
            if (_modelLobby.GetUnlockCount(game, info.mode) < info.stageNum)
            {
                OpenStages();
                return;
            }
            PlayUnlock(row, () =>
            {
                // What the player has pressed meanwhile counts.
                if (isTopWindow)
                    OpenStages();
            });
        }
    }

    void OnExtendBtnClick()
    {
        // Nothing short of UNLOCK will do: a basic game that can merely be tried still brings up
        // the offer, and the extension is shown once that succeeds.
        if (_modelLobby.GetUnlockState(_basicGame) == UnlockState.UNLOCK)
            ShowGame(_extendGame);
        else
            WindowManager.Open(WindowId.GAME_UNLOCK, null, _basicGame, () => ShowGame(_extendGame), null);
    }

    void ShowGame(GameName game)
    {
        // The same rows serve the other game next, and an animation still running would show on
        // the wrong mode.
        for (var i = 0; i < _frmGameMode.lstGameMode.NumChildren; i++)
        {
            Row(i).jinru.Stop();
            Row(i).jiesuo.Stop();
        }
        GameSltInfo.name = game;
        _gameBrief = _modelLobby.GetGameBrief(game);
        ShowModes();
    }

    /// <summary>Shows what happened to a mode while the list was closed.</summary>
    void TryPlayAllPass()
    {
        // Without a row the mark belongs to another game or to no listed mode, and it is kept for
        // a later list. With one, it is cleared before the animation starts, so it can't play
        // twice.
        if (FindRow(_modelLobby.waitingToPlayAllPassGame, _modelLobby.waitingToPlayAllPassMode) is not { } row)
        {
            TryPlayUnlock();
            return;
        }
        (_modelLobby.waitingToPlayAllPassGame, _modelLobby.waitingToPlayAllPassMode) = (GameName.DEF, GameMode.DEF);
        row.xingzhang.Play(TryPlayUnlock);
    }

    void TryPlayUnlock()
    {
        if (FindRow(_modelLobby.waitingToPlayUnlockGame, _modelLobby.waitingToPlayUnlockMode) is { } row)
            PlayUnlock(row);
    }

    void PlayUnlock(UIGameModeRender row, Action? then = null)
    {
        // Show drew a waiting row as locked, so the page is turned here before the animation.
        row.ctrlLockState.SelectedIndex = (int)UIGameModeRender.LockState.Unlock;
        row.jiesuo.Play(1, 0, then);
        (_modelLobby.waitingToPlayUnlockGame, _modelLobby.waitingToPlayUnlockMode) = (GameName.DEF, GameMode.DEF);
    }

    /// <summary>
    /// Relies on the rows standing in the order of arrInfos: a mode at index 2 is row 2. Null means
    /// that the game isn't listed now or lacks the mode.
    /// </summary>
    UIGameModeRender? FindRow(GameName game, GameMode mode)
    {
        var index = game == GameSltInfo.name ? _gameBrief.arrInfos.FindIndex(info => info.mode == mode) : -1;
        return index < 0 ? null : Row(index);
    }

    protected override void OnCloseBtnClick()
    {
        Close();
        LobbyUtils.GoToLobby();
    }
}
