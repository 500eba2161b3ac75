using Parlour.UI.Ludo;

namespace Parlour.Ludo;

/// <summary>
/// The board of the older front end. It turns the board towards the first player and shows what it is told: rolls, whose turn it is,
/// who has finished. It knows no rules.
/// </summary>
public sealed class LudoUIManager : BoardScreen<UIPlainGame>
{
    public const string Scene = "MAIN";

    const int Coins = 100;

    /// Two players sit opposite.
    static readonly int[] AllCorners = [0, 1, 2, 3], OppositeCorners = [0, 2, 1, 3];

    readonly TextTable texts = new("ludo");
    readonly List<int> winnerList = [];
    readonly int count = Math.Clamp(App.Store.Int(MenuHandler.NoOfPlayers, 2), 2, 4);
    readonly int type = App.Store.Int(MenuHandler.GameType, MenuHandler.WithComputers);

    /// How many quarter turns bring the chosen colour to the bottom left.
    readonly int turns = Math.Max(0, "RBGY".IndexOf(App.Store.Text(MenuHandler.PlayerColor, "R"), StringComparison.Ordinal));
    bool isLeft;

    public sealed class GameScene : Scene
    {
        public override IEnumerable<SceneObject> Objects() => [new LudoUIManager()];
    }

    protected override string Package => "Ludo";
    protected override Palette Table => Tables.Get(Tables.Enamel);

    static LudoSoundsManager Sounds => LudoSoundsManager.Instance;

    int[] Corners => CornersFor(count);

    /// <summary>The players' names by their seats.</summary>
    public string[] PlayerNames { get; private set; } = [];

    public override bool IsMatchOver => ui.winPanel.Visible;

    protected override UIPlainGame Make() => UIPlainGame.CreateInstance();

    protected override void Created()
    {
        base.Created();
        (PopUps.Opening, PopUps.Seconds) = (OfflineMainMenuCanvas.PopIn, OfflineMainMenuCanvas.PopInTime);
        texts.Fill(ui);
        ui.escapePanel.title.Text = texts["leave_game"];
        TurnBoard();
        ShowNames();
        BindButtons();
        AdsAll.Instance.ShowInterstitial();
    }

    protected override void Destroyed()
    {
        App.Time.Scale = 1;
        base.Destroyed();
    }

    /// <summary>Where the seats are round the board, clockwise from the first player.</summary>
    public static int[] CornersFor(int count) => count == 2 ? OppositeCorners : AllCorners;

    /// <summary>The die of a seat, which turns with the board.</summary>
    public Picture DiceOf(int seat)
    {
        var board = ui.gameBoardTransform;
        return new[] { board.dice0, board.dice1, board.dice2, board.dice3 }[(Corners[seat] - turns + 4) % 4];
    }

    public UIPlainSeat SeatOf(int seat) => new[] { ui.seat0, ui.seat1, ui.seat2, ui.seat3 }[Corners[seat]];

    /// <summary>Shows a roll.</summary>
    public Routine PlayDiceAnimation(int seat, int face)
    {
        PlayerHighlighter(seat);
        Sounds.PlayDiceThrowSounds();
        return Start(Roll());

        IEnumerable<Wait> Roll()
        {
            for (var frame = 1; frame <= 8; frame++)
            {
                DiceOf(seat).Address = $"pictures/boards/ludo-roll-{frame}";
                yield return Wait.Seconds(0.05f);
            }
            DiceOf(seat).Address = $"pictures/boards/die-bone-{face}";
        }
    }

    /// <summary>Leaves only the die of this seat on the board.</summary>
    public void PlayerDiceHighlighter(int seat)
    {
        for (var other = 0; other < 4; other++)
            DiceOf(other).Alpha = other == seat ? 1 : 0;
    }

    /// <summary>A seat has finished. The last one but one ends the game.</summary>
    public void Win(int seat)
    {
        ui.homeButton.Visible = true;
        winnerList.Add(seat);
        (SeatOf(seat).playerWonText.Visible, SeatOf(seat).playerWonText.Text) = (true, string.Format(texts["player_won"], seat + 1));
        if (IsKnownGame && winnerList.Count == count - 1)
            End();
    }

    /// <summary>
    /// The player gives up. Once somebody has finished, the others take the places behind in the order of their seats; before, nothing
    /// has been decided.
    /// </summary>
    public void LeaveGame()
    {
        isLeft = true;
        if (IsKnownGame && winnerList.Count > 0 && winnerList.Count < count - 1)
            End();
    }

    /// <summary>Three players are never against the computer.</summary>
    bool IsKnownGame => count is 2 or 4 || count == 3 && type == MenuHandler.LocalGame;

    protected override void GoBack()
    {
        if (!ui.escapePanel.Visible)
            AskToLeave(ReturnBackToHome);
    }

    protected override Component? OpenLeavingScreen()
    {
        if (IsMatchOver)
            return null;
        Sounds.PlayUIButtonClickSound();
        // Shown at once: nothing moves while time stands still.
        (ui.escapePanel.Visible, App.Time.Scale) = (true, 0);
        return ui.escapePanel;
    }

    void TurnBoard()
    {
        ui.gameBoardTransform.Rotation = 90 * turns;
        for (var seat = 0; seat < 4; seat++)
        {
            DiceOf(seat).Rotation = -90 * turns;
            // The board's colours follow each other clockwise as red, yellow, green, blue.
            SeatOf(seat).color.SelectedIndex = (Corners[seat] - turns + 4) % 4;
        }
    }

    void ShowNames()
    {
        PlayerNames = [.. Enumerable.Range(0, count).Select(seat => App.Store.Text(MenuHandler.NameKey(seat)))];
        for (var seat = 0; seat < 4; seat++)
        {
            var place = SeatOf(seat);
            place.Visible = seat < count;
            place.highlighter.Visible = place.playerWonText.Visible = false;
            place.playerNameText.Text = IsKnownGame && seat < count ? PlayerNames[seat] : "";
        }
    }

    void BindButtons()
    {
        ui.btnBack.Click.Add(GoBack);
        ui.homeButton.Click.Add(ReturnBackToHome);
        ui.winPanel.btnHome.Click.Add(ReturnBackToHome);
        ui.btnLeave.Click.Add(LeaveGame);
        ui.btnRate.Click.Add(() =>
        {
            Sounds.PlayUIButtonClickSound();
            MainAll.Rating2();
        });
        ui.escapePanel.btnYes.Click.Add(LeaveAsAsked);
        ui.escapePanel.btnNo.Click.Add(() => (ui.escapePanel.Visible, App.Time.Scale) = (false, 1));
    }

    static void ReturnBackToHome()
    {
        Sounds.PlayUIButtonClickSound();
        App.Scenes.Load(MenuHandler.Scene);
        AdsAll.Instance.ShowInterstitial();
    }

    void PlayerHighlighter(int seat)
    {
        for (var other = 0; other < 4; other++)
            SeatOf(other).highlighter.Visible = other == seat;
    }

    /// <summary>Whoever hasn't finished comes behind those who have.</summary>
    void End()
    {
        var finished = winnerList.Count;
        winnerList.AddRange(Enumerable.Range(0, count).Except(winnerList).ToArray());
        foreach (var (place, row) in new[] { ui.winPanel.row0, ui.winPanel.row1, ui.winPanel.row2, ui.winPanel.row3 }.Index())
            row.Text = place < count ? PlayerNames[winnerList[place]] : "";
        Start(WinUI(finished));
    }

    IEnumerable<Wait> WinUI(int finished)
    {
        yield return Wait.Seconds(1);
        var (panel, place) = (ui.winPanel, winnerList.IndexOf(0));
        Sounds.PlayUIButtonClickSound();
        PopUps.Open(panel, onBack: ReturnBackToHome);
        Tween.Run(t => panel.trophyImage.SetScale(3 - 2 * t), 1).By(Eases.BackOut).For(panel.trophyImage);

        // The first has the cheers; coins console who came in behind.
        if (type != MenuHandler.WithComputers)
            yield break;
        if (place == 0)
            Sounds.PlayCheerSound();
        else if (count == 4 && place < finished && !isLeft)
            LudoScoreManager.Instance.IncreaseCurrentScore(Coins);
    }
}
