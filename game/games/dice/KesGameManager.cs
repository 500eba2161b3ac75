using Parlour.UI.Dice;

namespace Parlour.Dice;

/// <summary>
/// A game of dice on its board. One routine leads from turn to turn and waits for whose turn it is; what a press does follows from how
/// far the turn is. While a panel lies over the board, the game stands still.
/// </summary>
public sealed partial class KesGameManager : DiceScreen<UIBoard>
{
    enum Phase { Waiting, Choosing, Rolling, Scoring, Over }

    const float waitTimer = 0.02f;

    /// <summary>For so long after a rival that was hurried, Enter isn't meant for the player's own dice.</summary>
    const double ShieldSeconds = 0.5;

    readonly DiceManager diceManager = new(Data.Random);
    KesPlayerManager[] PMs = [];
    string[] playerName = [];
    int currentPlayerId, numberOfRoundsDone;

    /// <summary>The box that the player has chosen; -1 for none.</summary>
    int figureSelected = -1;

    Phase phase;
    Routine? game;

    /// <summary>What has been pressed too early, in its order. It counts as soon as the dice lie and the turn is the player's.</summary>
    readonly Queue<Action> early = [];

    /// <summary>What took the last press, and when.</summary>
    Element? lastPressed;
    double pressedAt;

    /// <summary>The frame in which a key has last pressed something on the board.</summary>
    long keyFrame;

    readonly bool isLesson = Data.showTutorial;

    /// <summary>It counts from the first turn to the last, whatever becomes of the setting meanwhile.</summary>
    readonly bool showTimer = IsOnline && Data.enableOnlineTimer;

    /// <summary>The record of a game that is played alone, and the seconds since its last action.</summary>
    public StaticGameRecorder Recorder { get; } = new();
    float timerJson;

    public IReadOnlyList<KesPlayerManager> Players => PMs;
    public KesPlayerManager Current => PMs[currentPlayerId];

    static bool IsOnline => Data.gameMode == KesStaticData.Online;
    static bool IsDevice => Data.gameMode == KesStaticData.Device;
    static bool IsAlone => Data.gameMode == KesStaticData.Training;

    bool IsHeld => PopUps.Top != null;

    public override bool IsMatchOver => phase == Phase.Over && IsOver;

    protected override UIBoard Make() => UIBoard.CreateInstance();

    protected override void Created()
    {
        base.Created();
        SetPlayerInfo();
        BuildScene();
        BindPanels();
        game = Start(isLesson && IsDevice ? Demonstrate() : GameStart());
    }

    protected override void Frame()
    {
        base.Frame();
        if (phase == Phase.Choosing && !IsHeld)
            timerJson += App.Time.Delta;
    }

    /// <summary>The player presses ROLL.</summary>
    public void RollButtonPressed() => Press(ui.btnRoll, RollDice);

    /// <summary>Keeps a die or frees it.</summary>
    public void LockOrUnlockThisDie(int die) => Press(Dice[die], () => KeepDie(die));

    /// <summary>Chooses an open box, or gives the choice up.</summary>
    public void ShowScoreForThisFigure(int player, int figure) =>
        Press(CellOf(player, figure), () => ChooseBox(player, figure));

    /// <summary>Writes the dice into the chosen box.</summary>
    public void PlayButtonPressed() => Press(ui.btnPlay, FillBox);

    /// <summary>A press counts at once, or waits for the player's dice. Nothing waits for a rival's, or for a game that is over.</summary>
    void Press(Element pressed, Action act)
    {
        // A finger sends banner and name away as it comes down, and hurries the game as it lifts. A key does both here.
        var isByKey = App.Input.Phase == TouchPhase.None;
        if (isByKey)
            (ui.yatzy.Visible, ui.info.Visible, keyFrame) = (false, false, App.Time.Frame);

        // Enter goes on pressing what it has pressed before, so while a rival's points are written it only hurries them.
        var isForNextTurn = phase == Phase.Scoring && IsNextAtThisScreen && !(isByKey && Current is IRival)
            || phase == Phase.Waiting && Current.isDevicePlayer;
        if (phase != Phase.Choosing && phase != Phase.Rolling && !isForNextTurn)
            return;

        // However slow a double click is, its second half doesn't take back what the first has chosen or kept. Nor does it begin the time
        // anew: a steady rhythm would never take anything back.
        var isAgain = pressed == lastPressed;
        if (isAgain && App.Time.RealNow - pressedAt < Stage.SlowDoubleClick && pressed is UICell or UIDie)
            return;
        (lastPressed, pressedAt) = (pressed, App.Time.RealNow);

        // Pressed twice it is one roll, since nobody wants to lose dice unseen. But who has kept one meanwhile means the next.
        if (phase == Phase.Choosing)
            act();
        else if (pressed != ui.btnRoll || !isAgain)
            early.Enqueue(act);
    }

    /// <summary>The dice lie, and the turn is the player's.</summary>
    void LetChoose()
    {
        phase = Phase.Choosing;
        ShowTurn();
        while (phase == Phase.Choosing && early.TryDequeue(out var press))
            press();
    }

    void RollDice()
    {
        if (Current.rollsLeft == 0 || !Takes(ui.btnRoll))
            return;
        figureSelected = -1;
        Current.MakeTheDiceRolling(faces);
        Record(time => Recorder.RecordRoll(time, diceManager.diceResult));
        phase = Phase.Rolling;
    }

    void KeepDie(int die)
    {
        if (!HasRolled || Current.rollsLeft == 0 || !Takes(Dice[die]))
            return;
        diceManager.LockOrUnlockThisDie(die);
        PlaySound("dice");
        ShowKeptDice();
        Record(time => Recorder.RecordDiceLockedOrUnlocked(time, die));
    }

    void ChooseBox(int player, int figure)
    {
        if (!HasRolled || player != currentPlayerId || Current.figureIsDone[figure] || !Takes(CellOf(player, figure)))
            return;
        figureSelected = figureSelected == figure ? -1 : figure;
        PlaySound("click");
        ShowTurn();
    }

    void FillBox()
    {
        if (figureSelected < 0 || !Takes(ui.btnPlay))
            return;
        PlaySound("play");
        Record(time => Recorder.RecordPlay(time, figureSelected));
        Current.ValidateScoreForThisFigure(figureSelected);
        EndTurn();
    }

    bool IsNextAtThisScreen => PMs[(currentPlayerId + 1) % PMs.Length].isDevicePlayer;

    bool HasRolled => Current.rollsLeft < KesPlayerManager.RollsInATurn;

    void Record(Action<float> record)
    {
        if (IsAlone && !isLesson)
            record(timerJson);
        timerJson = 0;
    }

    void SetPlayerInfo()
    {
        var owner = new KesPlayerManager(diceManager);
        PMs = IsAlone ? [owner] : [owner, IsDevice ? new(diceManager) : MakeRival()];
        playerName = IsDevice ? [Texts["playerName_0"], Texts["playerName_1"]] : [Data.myName, Texts["playerName_2"]];
        currentPlayerId = PMs.Length == 2 && !IsDevice ? Data.Random.Next(2) : 0;
    }

    /// <summary>One computer player in three plays the odds coolly.</summary>
    KesPlayerManager MakeRival()
    {
        if (IsOnline && PlayerManager_RecordHuman.IsWholeGame(Data.timeline))
            return new PlayerManager_RecordHuman(diceManager, Data.timeline);
        return Data.Random.Next(3) == 0 ? new PlayerManager_WiseAI(diceManager) : new PlayerManager_ProtectiveAI(diceManager);
    }

    IEnumerable<Wait> GameStart()
    {
        if (isLesson)
            Start(Teach());
        else if (Data.showRate)
            OpenRateScreen();
        ShowTurn();

        // The press that has opened the board doesn't hurry anybody on it.
        yield return Wait.NextFrame;
        yield return Wait.Through(Pause(0.5f));
        for (var turn = 0; turn < Figures.totalFigures * PMs.Length; turn++)
        {
            numberOfRoundsDone = turn / PMs.Length;
            yield return Wait.Through(PlayTurn());
            while (Data.showTutorial)
                yield return Wait.NextFrame;
            currentPlayerId = (currentPlayerId + 1) % PMs.Length;
        }

        numberOfRoundsDone = Figures.totalFigures;
        EndOfGame();
    }

    IEnumerable<Wait> PlayTurn()
    {
        var begun = App.Time.Frame;
        (phase, timerJson) = (Phase.Waiting, 0);
        Current.ResetData();
        diceManager.ResetDiceBoard();
        DisplayPlayerStartInfo();
        if (Current is IRival rival)
            yield return Wait.Through(PlayRival(rival));
        else
            yield return Wait.Through(PlayHere());

        // The press that has filled the box, or hurried the rival, doesn't hide what came of it.
        yield return Wait.NextFrame;
        yield return Wait.Through(Current is IRival { IsWatched: false } ? ManageOpponentDiceAnimation() : ManageScoreDisplayAnimation());

        // Who hurries a rival by Enter presses once too often, and would throw the first dice away unseen.
        if (Current is IRival && keyFrame > begun)
            App.Stage.ShieldFromEnter(ShieldSeconds);
    }

    IEnumerable<Wait> PlayHere()
    {
        LetChoose();
        while (phase != Phase.Scoring)
        {
            yield return Wait.NextFrame;
            if (phase != Phase.Rolling)
                continue;
            yield return Wait.Through(ShowRoll());
            if (Current.thereIsYatzy)
                LaunchYatzyAnimation();
            LetChoose();
        }
    }

    /// <summary>
    /// A rival whose moves aren't shown plays in one go; then the dice come in with the box they go to. Online it takes a moment first, as
    /// anybody does who thinks.
    /// </summary>
    IEnumerable<Wait> PlayRival(IRival rival)
    {
        rival.IsWatched = IsOnline ? Data.showMovesOfOpponent : Data.showMovesOfAI;
        yield return Wait.Through(Pause(waitTimer));

        var thinks = rival.IsWatched || IsOnline;
        if (thinks)
            Start(StaticMove.ChangeUIAlphaOpacity(ui.waitingBG, true, 0.2f, 0.2f));
        if (IsOnline && !rival.IsWatched)
            yield return Wait.Through(Pause(0.7f + 0.8f * Random.Shared.NextSingle()));
        var left = Current.figuresLeft;
        while (Current.figuresLeft == left)
        {
            if (rival.IsWatched)
                yield return Wait.Through(Pause(rival.ThinkingTime(Random.Shared)));
            var (rolls, kept) = (Current.rollsLeft, diceManager.KeptDice);
            rival.Act();
            if (!rival.IsWatched)
                continue;

            if (diceManager.KeptDice != kept)
            {
                PlaySound("dice");
                ShowKeptDice();
            }
            if (Current.rollsLeft == rolls)
                continue;
            yield return Wait.Through(ShowRoll());
            ShowTurn();
            if (Current.thereIsYatzy)
                yield return Wait.Through(CelebrateRival());
        }

        EndTurn();
        if (thinks)
            Start(StaticMove.ChangeUIAlphaOpacity(ui.waitingBG, false, 0, 0.2f));
    }

    /// <summary>The last box ends the game: its result counts at once, whatever the player does while it is being shown.</summary>
    void EndTurn()
    {
        (phase, figureSelected) = (Phase.Scoring, -1);
        ShowTurn();
        if (!IsNextAtThisScreen)
            early.Clear();
        if (Array.TrueForAll(PMs, player => player.figuresLeft == 0))
            SaveResult();
    }

    /// <summary>
    /// Waits in the game's own time: it stands while a panel lies over the board. Any press ends it, but only when the finger lifts:
    /// until then what it has pressed must stay below it.
    /// </summary>
    IEnumerable<Wait> Pause(float seconds)
    {
        for (var t = 0f; t < seconds && early.Count == 0 && !IsHurried() || IsHeld; t += IsHeld ? 0 : App.Time.Delta)
            yield return Wait.NextFrame;

        bool IsHurried() => App.Input.Phase == TouchPhase.End || keyFrame == App.Time.Frame;
    }
}
