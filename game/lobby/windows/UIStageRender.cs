namespace Parlour.UI.Lobby;

/// <summary>The pages of a stage's cell.</summary>
public enum StageState { LOCK, FIRST, PASS, ADD_BRAIN }

/// <summary>The cell of one stage.</summary>
public partial class UIStageRender
{
    const float JoinDelay = 0.1f;

    int _stage;
    GameMode _mode;

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        Click.Add(OnStageClick);
    }

    protected override void OnDispose()
    {
        TimeManager.Remove(this);
        base.OnDispose();
    }

    public void InitStage(GameMode mode, int num)
    {
        lblStage.Text = num.ToString();
        _mode = mode;
        _stage = num;
        UpdateState();
    }

    public void UpdateState()
    {
        var game = GameSltInfo.name;
        var isOpen = LobbyUtils.IsStageAvailable(game, _mode, _stage);
        var isPassed = isOpen && StageModel.inst.HasPassed(game, _mode, _stage);
        var isTenth = _stage % 10 == 0;
        ctrlState.SelectedIndex = (int)(isPassed ? StageState.PASS : isOpen ? StageState.FIRST : isTenth ? StageState.ADD_BRAIN
            : StageState.LOCK);
        ctrlColor.SelectedIndex = isPassed ? (int)game : ctrlColor.PageCount - (isOpen ? 1 : 2);
        ctrlBrain.SelectedIndex = isTenth ? 1 : 0;
        IsSpent = !isOpen;
        IsLead = isOpen && !isPassed;
    }

    void OnStageClick()
    {
        if (!IsSpent && _mode == GameSltInfo.mode)
            TimeManager.Add(JoinDelay, JoinGame, false, this);
    }

    /// <summary>
    /// The stage list closes once a puzzle stands; if none does, it must stay. Whatever the player has opened over it since the
    /// click would be left lying over the puzzle, so that counts instead.
    /// </summary>
    void JoinGame()
    {
        if (WindowManager.Get(WindowId.LB_GAME_STAGE) is { isTopWindow: true })
            LobbyUtils.JoinGame(_stage, _mode, GameName.DEF);
    }
}
