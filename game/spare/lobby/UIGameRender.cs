/*
 * Draws one game's tile in the lobby and leads from a press into the game. UpdateInfo stores the
 * brief that the other methods depend on; an info message runs it again with the same brief. A
 * press goes through OnClickSelf, which may ask for an unlock first, to Enter, which joins the
 * game or fades the lobby out towards the mode window.
 */
namespace Parlour.UI.Lobby;

/// <summary>The tile of a game: its progress, and the way into it.</summary>
public partial class UIGameRender
{
    GameBrief? curBrief;
    LobbyModel _model = null!;

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        _model = LobbyModel.inst;
        HasQuietButtons = true;
        Click.Add(OnClickSelf);
        Message.AddListener(MsgType.LB_GAME_INFO_UPDATE, OnInfoUpdate, this);
    }

    protected override void OnDispose()
    {
        // The delayed Enter and the message listener were registered with this tile as owner, so
        // both are dropped here, before they could reach a disposed tile.
        TimeManager.Remove(this);
        Message.RemoveOwner(this);
        base.OnDispose();
    }

    public void UpdateInfo(GameBrief info)
    {
        curBrief = info;
        HasQuietButtons = false;
        var last = _model.GetLastGame();
        // A brief that extends itself stands alone; any other is counted together with its
        // partner. With 30 of 100 and 20 of 50 passed, the tile shows 50 and /150. Name and colour
        // still come from the first.
        GameBrief[] parts = info.extendGame == info.name ? [info] : [info, _model.GetGameBrief(info.extendGame)];
        lastPlayLabel.Visible = last != GameName.DEF && parts.Any(part => part.name == last);
        lblName.Text = LobbyUtils.GetGameName(info.name);
        ctrlStatus.SelectedIndex = imgBg.ctrlColor.SelectedIndex = (int)info.name;
        lblPassed.Text = parts.Sum(part => _model.FetchPassCount(part.name)).ToString();
        lblLevels.Text = $"/{parts.Sum(part => part.totalNum)}";
        txtMedal.Text = $"{parts.Sum(part => _model.FetchPassModeCount(part.name))}/{parts.Sum(part => part.arrInfos.Count)}";
        // Has to follow the setting of lastPlayLabel, whose visibility decides how a game on trial
        // is shown.
        UpdateUnlockState();
    }

    /// <summary>A game on trial that was played last shows as locked.</summary>
    public void UpdateUnlockState()
    {
        if (curBrief == null)
            return;
        var state = _model.GetUnlockState(curBrief.name);
        ctrlLockState.SelectedIndex = state == UnlockState.CAN_TRY && lastPlayLabel.Visible ? (int)UnlockState.LOCK : (int)state;
    }

    /// <summary>Shows that a further game is on its way.</summary>
    public void ComingSoon()
    {
        ctrlStatus.SelectedIndex = (int)GameName.DEF;
        ctrlLockState.SelectedIndex = (int)UnlockState.UNLOCK;
    }

    public void PlayFadeIn(float delay)
    {
        groupHolder.X = -640;
        Touchable = false;
        // Touches stay off through the delay and the animation, until the end callback allows them
        // again.
        aniIn.Play(1, delay, () => Touchable = true);
    }

    public void PlayFadeOut(float delay)
    {
        Touchable = false;
        aniOut.Play(1, delay, () => Visible = false);
    }

    public void StopFade()
    {
        Touchable = true;
        aniOut.Stop();
        aniIn.Stop();
    }

    void OnInfoUpdate(object? param)
    {
        if (curBrief != null)
            UpdateInfo(curBrief);
    }

    void OnClickSelf()
    {
        // A tile without a brief, such as one that only got ComingSoon, ignores presses.
        if (curBrief == null)
            return;
        if (_model.GetUnlockState(curBrief.name) == UnlockState.UNLOCK)
            TimeManager.Add(0.1f, Enter, false, this);
        else
            WindowManager.Open(WindowId.GAME_UNLOCK, null, curBrief.name, () =>
            {
                // The unlock has changed the state, so the lock is redrawn before the game is
                // entered.
                UpdateUnlockState();
                Enter();
            }, null);
    }

    /// <summary>A game that was never played starts at once; any other shows its modes.</summary>
    void Enter()
    {
        var game = curBrief!.name;
        // The record for 1, 1 stands for having played: null joins directly in the easy mode.
        if (StageModel.inst.GetRecord(game, 1, 1) == null)
            LobbyUtils.JoinGame(1, GameMode.EASY, game);
        else
            Core.Inst.Start(Leave(game));
    }

    /// <summary>
    /// Runs on Core and holds just the game, so it doesn't depend on the tile while the lobby goes
    /// away. The wait gives the tiles time to fade before the mode window opens and the lobby
    /// closes.
    /// </summary>
    static IEnumerable<Wait> Leave(GameName game)
    {
        Message.Send(MsgType.LB_PLAY_GAME_FADE_OUT);
        yield return Wait.Seconds(LobbyAniDef.GAME_FADE_OUT_DUR_SEC);
        LobbyUtils.OpenGameMode(game, GameMode.DEF);
        WindowManager.Close(WindowId.LOBBY);
    }
}
