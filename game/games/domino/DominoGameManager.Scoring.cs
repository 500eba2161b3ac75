using Parlour.UI.Domino;

namespace Parlour.Domino;

/// <summary>Points during and after a hand, the end of the game, and the ways on from there.</summary>
public sealed partial class DominoGameManager
{
    /// Seconds.
    const float PulseTime = 1 / 1.2f, BetweenEnds = 0.12f, FlightTime = 0.25f, StepTime = 0.1f;
    const float LandingTime = 0.5f, RevealTime = 0.5f, LookTime = 1.5f, PanelTime = 0.5f, StarDelay = 0.5f, StarTime = 1 / 3f;

    /// How far what is left in the hands moves at the end of one, how much smaller the player's becomes, and the room that it takes.
    const float RevealWay = 65, KeepWay = 275, KeepShrink = 0.36f, KeepRoom = 110;

    /// What a sign below the line takes.
    const float SignRoom = 52;

    /// Points that are left to count before the numbers run faster.
    const int ManyPoints = 20;

    readonly ParticleEmitterCustom paper = new ParticleEmitterCustom(2).PrepareBurstEmitter(50);

    Routine? scoring, counting;

    /// The totals that the player sees, which run after the true ones.
    int shownYours, shownOpponents;

    /// What this hand brought to your side and to the other.
    (int Yours, int Opponents) playersHandPoints;

    static bool IsWon => Data.yourPoints > Data.opponentPoints;

    void DisplayHandAndScoreTexts()
    {
        (shownYours, shownOpponents) = (Data.yourPoints, Data.opponentPoints);
        (ui.handTitle.Text, ui.yourPointsTitle.Text, ui.yourOpponentTitle.Text) = (Language.Get(12), Language.Get(13), Language.Get(14));
        ui.handCount.Text = Data.handCount.ToString();
        ShowTotals();
    }

    void ShowTotals()
    {
        ui.yourPointsCount.Text = ui.endOfHandContainer.scores.youTotalCount.Text = shownYours.ToString();
        ui.yourOpponentCount.Text = ui.endOfHandContainer.scores.opponentTotalCount.Text = shownOpponents.ToString();
    }

    /// <summary>Lets the counted ends shine, sends their points to the mover's score, and goes on with the game.</summary>
    IEnumerable<Wait> DisplayAllFivePoints(int points)
    {
        var isYours = hand.IsYourSide(hand.playerTurn);
        var ends = hand.Ends();
        if (ui.line.Lowest > ui.points.Y - SignRoom)
            ui.line.MakeRoom(below: ui.help.Y - ui.points.Y);

        yield return Wait.Seconds(0.5f);
        PlaySound("match");
        ui.help.DisplayMsg(Language.Get(isYours ? 55 : 56, "10", points));

        ui.ends.Show(ends);
        (ui.points.title.Text, ui.points.Visible) = ($"+{points}", true);
        for (var t = 0f; t < 1; t += App.Time.Delta / PulseTime)
        {
            foreach (var (i, end) in ends.Index())
                ui.line.Pulse(end.Id, t - i * BetweenEnds / PulseTime);
            ui.points.Alpha = t;
            yield return Wait.NextFrame;
        }
        ends.ForEach(end => ui.line.Pulse(end.Id, 1));
        ui.points.Alpha = 1;
        yield return Wait.Seconds(0.3f);

        ui.ends.Show([]);
        var total = isYours ? ui.yourPointsCount : ui.yourOpponentCount;
        var way = MiddleOf(total) - MiddleOf(ui.points);
        for (var t = 0f; t < 1; t += App.Time.Delta / FlightTime)
        {
            var a = Curves.smoothInSmoothOut(t);
            ui.points.Show(new(way.X * a, way.Y * a, 1 - 0.8f * a));
            yield return Wait.NextFrame;
        }

        ui.points.Show(null);
        ui.points.Visible = false;
        ui.line.MakeRoom();
        IncrementScore();

        if (gameEnded)
        {
            handEnded = true;
            Start(ShowEnd());
        }
        else
            NextTurn(true);
    }

    static SKPoint MiddleOf(Element element) => new(element.X + element.Width / 2, element.Y + element.Height / 2);

    void EndOfHand()
    {
        handEnded = true;
        PlaySound("hint");

        var result = hand.EndOfHand();
        var isYours = hand.IsYourSide(result.winningPlayer);
        ui.help.DisplayMsg(Language.Get(result.IsBlocked ? hand.players.Length > 2 ? 10 : 9 : isYours ? 6 : 7));
        playersHandPoints = isYours ? (result.Points, 0) : (0, result.Points);

        if (Data.AddPoints(isYours, result.Points))
            DecideGame();
        Store();
        Start(ShowEnd());
    }

    /// <summary>
    /// Lets the last tile land, and turns up what is left in the hands, which has decided the points. The score of the round comes then,
    /// or that of the game.
    /// </summary>
    IEnumerable<Wait> ShowEnd()
    {
        yield return Wait.Seconds(LandingTime);
        yield return Wait.Through(RevealRest());
        if (gameEnded)
            yield return Wait.Through(WatchScore());

        if (IsLeaving)
            yield break;
        if (gameEnded)
            EndOfGame();
        else
            ShowEndOfHandContainer();
    }

    IEnumerable<Wait> RevealRest()
    {
        var (yours, others) = (hand.players[0].idsInHand, hand.players[1].idsInHand);
        foreach (var id in yours.Concat(others))
            (dominosUIRects[id].IsOpen, dominosUIRects[id].IsDim) = (true, false);
        ui.line.MakeRoom(above: others.Count > 0 ? RevealWay : 0, below: yours.Count > 0 ? KeepRoom : 0);

        for (var t = 0f; t < 1; t += App.Time.Delta / RevealTime)
        {
            ShowRest(Curves.bloopOut(t));
            yield return Wait.NextFrame;
        }
        ShowRest(1);

        if (others.Count == 0)
            yield return Wait.Seconds(RevealTime);
    }

    /// <summary>
    /// The totals run to their end before the game's result covers the table. A press has seen enough, but only when the finger lifts:
    /// it may be on the way back.
    /// </summary>
    IEnumerable<Wait> WatchScore()
    {
        IncrementScore();
        for (var t = 0f; t < LookTime || counting!.IsRunning; t += App.Time.Delta)
        {
            if (App.Input.Phase == TouchPhase.End)
                break;
            yield return Wait.NextFrame;
        }
        counting!.Finish();
        ui.help.Hide();
    }

    void ShowEndOfHandContainer()
    {
        var panel = ui.endOfHandContainer;
        (panel.endOfHandTitle.Text, panel.continueBtn.Title) = (Language.Get(16), Language.Get(17));
        panel.endOfHandRule.Text = Language.Get(20, "100", hand.Rules.pointsTarget);
        ShowScores(panel.scores);
        ShowTotals();

        PopUps.Seconds = PanelTime;
        PopUps.Open(panel, 0.2f, GoToMenuBtn);
        App.Stage.LetRead(panel);

        // The banner goes on telling how the points came about.
        ui.MoveToFront(ui.help);
        ui.help.DisplayMsg(Language.Get(hand.Rules.countsEnds ? 19 : 18), extraLong: true);
        IncrementScore();
    }

    /// <summary>The rival's hand comes down a little, and the player's leaves the place where the score will stand.</summary>
    void ShowRest(float share)
    {
        ui.topOpponentHand.Show(new(Y: RevealWay * share));
        ui.mainPlayerHand.Show(new(Y: -KeepWay * share, Scale: 1 - KeepShrink * share));
    }

    void ShowScores(UIScores scores)
    {
        (scores.handText.Text, scores.totalText.Text) = (Language.Get("for_dots"), Language.Get(15));
        (scores.youTitle.Text, scores.opponentTitle.Text) = (Language.Get(13), Language.Get(14));
        scores.youHandCount.Text = playersHandPoints.Yours.ToString();
        scores.opponentHandCount.Text = playersHandPoints.Opponents.ToString();
        (scores.youTotalCount.Text, scores.opponentTotalCount.Text) = (Data.yourPoints.ToString(), Data.opponentPoints.ToString());
    }

    /// <summary>Lets the totals run up to where they are by now.</summary>
    void IncrementScore()
    {
        var last = counting;
        counting = Start(Count());

        IEnumerable<Wait> Count()
        {
            if (last != null)
                yield return Wait.Until(last);
            var step = Math.Max(Data.yourPoints - shownYours, Data.opponentPoints - shownOpponents) > ManyPoints ? 2 : 1;
            while (shownYours < Data.yourPoints || shownOpponents < Data.opponentPoints)
            {
                yield return Wait.Seconds(StepTime);
                shownYours = Math.Min(Data.yourPoints, shownYours + step);
                shownOpponents = Math.Min(Data.opponentPoints, shownOpponents + step);
                ShowTotals();
            }
        }
    }

    /// <summary>A total has reached its target. There is nothing left to go on with, and a won game brings a star.</summary>
    void DecideGame()
    {
        gameEnded = true;
        App.Store.Delete(StaticData.SavedGameKey(Data.gameType));
        if (IsWon)
            DominoShop.inst.WinStar();
    }

    void EndOfGame()
    {
        var panel = ui.endOfGameContainer;
        panel.starFullEndOfGame.Visible = false;
        panel.endOfGameTitle.Text = Language.Get(IsWon ? 45 : 46);
        (panel.btnMenu.Title, panel.btnNewGame.Title) = (Language.Get(47), Language.Get(32));
        ShowScores(panel.scores);
        if (IsWon)
            Start(StarWinAnimation());
        PopUps.Open(panel, 0.3f, GoToMenuBtn, endsGame: true);
    }

    IEnumerable<Wait> StarWinAnimation()
    {
        yield return Wait.Seconds(StarDelay);
        PlaySound("win");
        var star = ui.endOfGameContainer.starFullEndOfGame;
        star.Visible = true;
        paper.ActivatePreparedParticles();
        Start(paper.Fly(ui.endOfGameContainer.ParticleEmitter));
        for (var t = 0f; t < 1; t += App.Time.Delta / StarTime)
        {
            star.SetScale(Curves.bloopOut(t));
            yield return Wait.NextFrame;
        }
        star.SetScale(1);
    }

    /// <summary>Goes on with the next hand.</summary>
    void ContinueBtn()
    {
        if (IsLeaving)
            return;
        PlaySound("click");
        hasContinued = true;
        Data.handCount++;
        Data.playerTurn = hand.playerTurn;
        GoTo(DominoGame.Board);
    }

    void RestartGame()
    {
        if (IsLeaving)
            return;
        PlaySound("click");
        // From here on nothing of this game may be stored.
        gameEnded = true;
        StopPlaying();
        Data.RefreshDataForNewGame();
        GoTo(DominoGame.Board);
    }

    void GoToMenuBtn()
    {
        if (IsLeaving)
            return;
        PlaySound("click");
        SaveGame();
        StopPlaying();
        GoTo(DominoGame.Menu);
    }

    /// <summary>Nothing happens any more behind the player's back, while the cover closes.</summary>
    void StopPlaying()
    {
        turn?.Stop();
        scoring?.Stop();
    }

    /// <summary>The settings are closed to a hand that is over: its own panel leads on.</summary>
    void OpenSettingsOfHand()
    {
        if (!handEnded && !gameEnded && !IsLeaving)
            ShowSettings();
    }

    void Bind()
    {
        ui.TouchBegin.Add(touch =>
        {
            if (touch.Initiator is not Button && PopUps.Top == null)
                HurryRival();
        });
        ui.menuBtn.Click.Add(OpenSettingsOfHand);
        settingsContainer.scene.SelectedPage = "board";
        settingsContainer.btnMenu.Click.Add(GoToMenuBtn);
        settingsContainer.btnRestart.Title = Language.Get(48);
        AskTwice(settingsContainer.btnRestart, RestartGame, () => PlaySound("click"));
        ui.endOfHandContainer.continueBtn.Click.Add(ContinueBtn);
        ui.endOfGameContainer.btnNewGame.Click.Add(RestartGame);
        ui.endOfGameContainer.btnMenu.Click.Add(GoToMenuBtn);
    }
}
