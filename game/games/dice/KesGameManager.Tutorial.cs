using Parlour.UI.Dice;

namespace Parlour.Dice;

/// <summary>
/// A newcomer's first game: the end of a game between two people at a glance, and then a turn of the player's own, step by step, from
/// which the game goes on.
/// </summary>
public sealed partial class KesGameManager
{
    const float TrayTop = 820;
    const int Fours = 3, Sixes = 5, Threes = 2, Open = -1;

    /// <summary>The boxes of two people who have played all but one.</summary>
    static readonly int[][] PresetSheets =
    [
        [2, 6, 9, Open, 10, 24, 23, 26, 25, 30, 40, 0, 24],
        [3, 4, Open, 8, 15, 12, 22, 25, 25, 30, 40, 0, 22],
    ];

    /// <summary>What the tutorial waits for: nothing else can be pressed. Null when everything can.</summary>
    IReadOnlyCollection<Element>? expected;

    /// <summary>What the tutorial lets the next roll show.</summary>
    int[]? faces;

    bool Takes(Element pressed) => expected == null || expected.Contains(pressed);

    static string Sentence(int number) => Texts[$"tutoSentence_{number}"];

    /// <summary>Shows the player how a game between two goes: the one rolls, scores, and then it is over.</summary>
    IEnumerable<Wait> Demonstrate()
    {
        var lesson = ui.tutorial;
        Begin(lesson);
        lesson.Say(Sentence(0));
        (ui.btnRoll.Visible, ui.btnPlay.Visible, lesson.cup.Visible, lesson.btnNext.Visible) = (false, false, true, true);
        lesson.PointAt(1, false, lesson.btnNext);
        yield return Wait.Through(lesson.Next());

        (lesson.cup.Visible, lesson.speech.Visible) = (false, false);
        Current.MakeTheDiceRolling([0, 3, 3, 5, 3]);
        var showing = Start(ShowRoll());
        yield return Wait.Through(lesson.Pause(0.5f));
        lesson.btnNext.Title = Sentence(3);
        lesson.PointAt(1, false, lesson.btnNext);
        yield return Wait.Through(lesson.Next());

        PlaySound("play");
        showing.Finish();
        showing = Start(Score(Fours));
        yield return Wait.Through(lesson.Pause(0.5f));
        lesson.Say(Sentence(1));
        yield return Wait.Through(lesson.Pause(0.7f));
        lesson.PointAt(0.5f, false, lesson.btnNext);
        yield return Wait.Through(lesson.Next());

        PlaySound("play");
        lesson.Hush();
        showing.Finish();
        FillSheets();
        Start(Score(Threes, EndOfGame));
        yield return Wait.Through(lesson.Pause(1.7f));
        Start(StaticMove.ChangeUIAlphaOpacity(lesson.veil, false, 0, 0.2f));
        yield return Wait.Through(lesson.Pause(2));
        lesson.Say(Sentence(2));
        lesson.PointAt(1.8f, false, lesson.btnNext);
        yield return Wait.Through(lesson.Next());

        PlaySound("play");
        Data.gameMode = KesStaticData.Training;
        App.Scenes.Load(DiceGame.Board);
    }

    IEnumerable<Wait> Score(int figure, Action? then = null)
    {
        Current.ValidateScoreForThisFigure(figure);
        yield return Wait.NextFrame;
        yield return Wait.Through(ManageScoreDisplayAnimation());
        then?.Invoke();
    }

    /// <summary>Brings both sheets to the game's last turn, with the dice for it.</summary>
    void FillSheets()
    {
        foreach (var (player, sheet) in PresetSheets.Index())
        {
            foreach (var (figure, points) in sheet.Index().Where(box => box.Item != Open))
            {
                PMs[player].Write(figure, points);
                ShowDone(player, figure, points);
            }
            ShowBonus(player, PMs[player].minorScore, PMs[player].minorBonusScore > 0);
            App.Tweens.Kill(Seats[player]);
            Seats[player].score.Text = PMs[player].score.ToString();
        }

        (currentPlayerId, numberOfRoundsDone) = (1, Figures.totalFigures - 1);
        DisplayPlayerStartInfo();
        Current.MakeTheDiceRolling([0, 1, 2, 2, 2]);
    }

    /// <summary>Leads through the first turn: what is to be pressed, and what the dice show then. It ends with the player's name.</summary>
    IEnumerable<Wait> Teach()
    {
        var lesson = ui.tutorial;
        Begin(lesson);
        lesson.speech.MoveTo(20, 92);

        yield return Wait.Through(Ask(Sentence(4), 1.3f, true, () => Current.rollsLeft == 2, [2, 5, 0, 5, 3], ui.btnRoll));
        yield return Wait.Through(
            Ask(Sentence(5), 1.7f, true, () => diceManager.IsKept(1) && diceManager.IsKept(3), null, Dice[1], Dice[3]));
        yield return Wait.Through(Ask(Sentence(6), 0.7f, false, () => Current.rollsLeft == 1, [5, 5, 1, 5, 4], ui.btnRoll));
        yield return Wait.Through(Ask(Sentence(7), 1.2f, true, () => diceManager.IsKept(0), null, Dice[0]));
        yield return Wait.Through(Ask(Sentence(8), 0.7f, false, () => Current.rollsLeft == 0, [5, 5, 5, 5, 2], ui.btnRoll));
        lesson.Cover(TrayTop, CellOf(0, Sixes));
        yield return Wait.Through(Ask(Sentence(9), 1.2f, true, () => figureSelected == Sixes, null, CellOf(0, Sixes)));
        yield return Wait.Through(Ask("", 0.5f, true, () => Current.figureIsDone[Sixes], null, ui.btnPlay));

        lesson.Cover(5000);
        (ui.btnRoll.Visible, ui.btnPlay.Visible, lesson.btnNext.Visible) = (false, false, true);
        lesson.btnNext.Title = Sentence(3);
        lesson.Widen();
        lesson.Say(Sentence(10));
        lesson.PointAt(1.7f, true, lesson.btnNext);
        yield return Wait.Through(lesson.Next());

        PlaySound("play");
        lesson.Say(Sentence(11));
        lesson.PointAt(0.9f, false, lesson.btnNext);
        yield return Wait.Through(lesson.Next());

        PlaySound("play");
        lesson.btnNext.Visible = false;
        bool? answer = null;
        lesson.Ask(Sentence(12), isYes => answer ??= isYes);
        while (answer == null)
            yield return Wait.NextFrame;

        PlaySound("play");
        lesson.Visible = false;
        if (answer == true)
            OpenRulesScreen(ui.rules);
        while (PopUps.Top == ui.rules)
            yield return Wait.NextFrame;
        OpenAddNameScreen();
        while (PopUps.Top == ui.addName)
            yield return Wait.NextFrame;

        ui.btnRoll.Visible = ui.btnPlay.Visible = ui.btnOptions.Enabled = true;
        (Data.showTutorial, expected) = (false, null);
    }

    void Begin(UITutorial lesson)
    {
        lesson.Initialize(this);
        lesson.Cover(TrayTop);
        (lesson.Visible, expected) = (true, []);
        LeadOn();
    }

    /// <summary>Asks the player to press something, and waits until it has been done.</summary>
    /// <param name="sentence">What is said; empty when the last sentence holds on.</param>
    /// <param name="patience">Seconds until arrows point at it.</param>
    /// <param name="withArrows">Otherwise it only pulses.</param>
    /// <param name="roll">What the dice show if it is a roll.</param>
    IEnumerable<Wait> Ask(string sentence, float patience, bool withArrows, Func<bool> isDone, int[]? roll, params Element[] wanted)
    {
        (faces, expected) = (roll, wanted);
        if (sentence.Length > 0)
            ui.tutorial.Say(sentence);
        ui.tutorial.PointAt(patience, withArrows, wanted);
        ShowTurn();
        while (!isDone())
        {
            // What has been kept stays so.
            foreach (var die in Dice.Where((die, i) => diceManager.IsKept(i) && expected.Contains(die)).ToList())
            {
                expected = [.. expected.Where(other => other != die)];
                ui.tutorial.Leave(die);
                LeadOn();
            }
            yield return Wait.NextFrame;
        }
        ui.tutorial.PointAt(0, false);
    }

    void OpenAddNameScreen()
    {
        var input = ui.addName.inputField;
        input.Prompt = Sentence(16);
        input.Submit.Add(CloseAddNameScreen);
        ui.addName.btnOk.Click.Add(CloseAddNameScreen);
        PopUps.Open(ui.addName, onBack: CloseAddNameScreen);
        App.Stage.Focus = input;
    }

    void CloseAddNameScreen()
    {
        Data.myName = ui.addName.inputField.Text;
        ui.settings.inputField.Prompt = Data.myName;
        ClosePanel();
    }
}
