using Parlour.UI.Common;

namespace Parlour;

/// <summary>
/// Follows every solved stage with what it earned, and knows the way on. The hub's panel over it holds the buttons.
/// </summary>
public sealed class FinishWindow : WindowExtend
{
    /// The card arrives as one picture; what moves by itself waits for that.
    public const float LandsAfter = 0.27f;

    readonly GameName _gameName;
    readonly GameMode mode;
    readonly int _gameStage, _oldLevel, _oldExp;

    /// <param name="gameName">The game of the solved stage.</param>
    /// <param name="gameSecondRecord">How long it took. It isn't shown.</param>
    /// <param name="gameLevel">The mode's value plus 1.</param>
    /// <param name="gameStage">The stage's number within its mode.</param>
    /// <param name="oldLevel">The player's level before the finish.</param>
    /// <param name="oldExp">The experience within that level.</param>
    public FinishWindow(GameName gameName, int gameSecondRecord, long gameLevel, long gameStage, int oldLevel, int oldExp)
    {
        _gameName = gameName;
        mode = (GameMode)(gameLevel - 1);
        _gameStage = (int)gameStage;
        _oldLevel = oldLevel;
        _oldExp = oldExp;
        Modal = true;
        fitType = FitScreen.FullScreen;
    }

    /// <summary>The window that is open now.</summary>
    public static FinishWindow? _instance => WindowManager.Get(WindowId.FINISH) as FinishWindow;

    /// <summary>The panel has a button below the way on, which needs room on the card.</summary>
    public bool HasOffer { set => Content.ctrlOffer.SelectedPage = value ? "yes" : "no"; }

    /// <summary>The way on leads to the game's price, not to another stage.</summary>
    public bool EndsTrial => LobbyUtils.EndsTrial(_gameName, mode, _gameStage);

    UIFinishContentFrame Content => ((UIFinishFrame)ContentPane!).frmContent;

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        Motions = WindowMotion.Dialog;
        var content = Content;

        content.imgGame.ctrlGame.SelectedIndex = (int)_gameName;
        content.txtStage.Text = $"{LobbyUtils.GetGameName(_gameName)} · {LobbyUtils.GetStageName(_gameName, mode, _gameStage)}";
        content.bottomFade1.Play();
        content.frmLevel.ShowAddExpEffect(_oldLevel, _oldExp);
        content.frmTossed.Toss();
        content.Touchable = false;
        App.Stage.LetRead(this);
        Message.Send(MsgType.LB_GAME_INFO_UPDATE);
    }

    /// <summary>
    /// The mode ends with this stage. Whoever presses "Next" as soon as they see it meets the celebration, so nothing leads on before.
    /// </summary>
    public void CelebrateMode()
    {
        RestPanels(LandsAfter);
        // They fly around the celebration instead.
        Content.frmTossed.Visible = false;
        TimeManager.Add(LandsAfter, () => WindowManager.Open(WindowId.LB_GAME_MODE_ALL_PASS), false, this);
    }

    protected override void OnCloseBtnClick() => LobbyUtils.BackToStage();

    /// <summary>
    /// Goes on to the next stage or mode, or at the game's end to its stages. Whoever only tries a game is asked after its
    /// last free stage.
    /// </summary>
    public void FinishNext()
    {
        WindowManager.CloseAllWindow();
        if (EndsTrial)
        {
            LobbyUtils.GoToLobby(hasNews: false);
            WindowManager.Open(WindowId.GAME_UNLOCK, null, _gameName, () =>
            {
                LobbyUtils.OpenGameMode(_gameName, GameMode.DEF);
                // Its hub still shows the game as it was on trial.
                WindowManager.Close(WindowId.LOBBY);
            }, null);
            return;
        }
        LobbyUtils.JoinNextStage(LobbyUtils.BackToStage);
    }
}
