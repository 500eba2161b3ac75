using System.Numerics;
using Parlour.UI.Dice;

namespace Parlour.Dice;

/// <summary>How the board shows the game.</summary>
public sealed partial class KesGameManager
{
    /// When each of a hidden rival's dice sets off.
    static readonly float[] Departures = [0, 0.05f, 0.15f, 0.3f, 0.5f];

    static readonly SKColor[] Confetti =
        [new(0xF4, 0xB0, 0x2E), new(0x6F, 0xC2, 0xAE), new(0xF2, 0xA3, 0xB5), new(0xD8, 0x4B, 0x2F), new(0xFF, 0xF8, 0xE9)];

    /// How much farther bursts fly here than by themselves.
    const float Reach = 1.6f;

    readonly ParticleEmitterCustom boxSparks = new ParticleEmitterCustom(0).PrepareBurstEmitter(20),
        bonusSparks = new ParticleEmitterCustom(3).PrepareBurstEmitter(30),
        endSparks = new ParticleEmitterCustom(2).PrepareBurstEmitter(40);

    readonly UIScoreRow[] rows = new UIScoreRow[Figures.totalFigures];
    UICell? LastFigurePlayed;

    UIDie[] Dice => [ui.die0, ui.die1, ui.die2, ui.die3, ui.die4];
    UISeat[] Seats => [ui.seat0, ui.seat1];
    UIBonusPart[] Bonuses => [ui.bonus0, ui.bonus1];

    public UICell CellOf(int player, int figure) => rows[figure].Cell(player);

    void BuildScene()
    {
        ui.players.SelectedIndex = PMs.Length - 1;
        ui.mode.Text = Texts[$"gameMode_{Array.IndexOf(KesStaticData.Modes, Data.gameMode)}"];
        for (var i = 0; i < rows.Length; i++)
        {
            var figure = i;
            rows[figure] = ui.rows.AddChild(UIScoreRow.CreateInstance());
            rows[figure].Prepare(figure, PMs.Length);
            rows[figure].cell0.Click.Add(() => ShowScoreForThisFigure(0, figure));
            rows[figure].cell1.Click.Add(() => ShowScoreForThisFigure(1, figure));
        }

        foreach (var (i, die) in Dice.Index())
        {
            die.Visible = false;
            die.Click.Add(() => LockOrUnlockThisDie(i));
        }
        if (IsAlone)
            ui.seat0.Width = 600;
        ui.seat1.kind.SelectedPage = IsDevice ? "second" : "robot";
        foreach (var seat in Seats)
            seat.score.Text = "0";
        ShowNames();
        ShowRound();
        for (var player = 0; player < PMs.Length; player++)
            ShowBonus(player, 0, false);
        CentreRollButton();
        ui.btnRoll.Click.Add(RollButtonPressed);
        ui.btnPlay.Click.Add(PlayButtonPressed);
        ui.btnRoll.IsFinal = ui.btnPlay.IsFinal = true;
        Uncover(ui.cover);
        Pictures.WarmUp(ui.Palette!, "icon:Close", "icon:Home",
            "pictures/boards/dice-yatzy", "pictures/boards/dice-trophy", "pictures/boards/dice-crown");
    }

    /// <summary>The word and its pips stand in the middle together, however long it is.</summary>
    void CentreRollButton()
    {
        var (button, word, last) = (ui.btnRoll, ui.btnRoll.title, ui.btnRoll.roll2);
        var (left, right) = (word.X + word.Width - word.TextWidth, last.X + last.Width);
        button.words.X += (button.Width - left - right) / 2;
    }

    void ShowNames()
    {
        (ui.seat0.playerName.Text, ui.seat1.playerName.Text) = (playerName[0], playerName[1]);
        // A name can be longer than a column is wide.
        ui.title0.Text = ui.title2.Text = IsDevice ? playerName[0] : Texts["defaultPlayerName"];
        ui.title1.Text = ui.title3.Text = playerName[1];
    }

    /// <summary>Says which round it is and whose turn.</summary>
    void ShowRound()
    {
        ui.round.Text = $"{numberOfRoundsDone + 1} / {Figures.totalFigures}";
        foreach (var (player, seat) in Seats.Index())
            seat.turn.SelectedPage = player == currentPlayerId ? "yes" : "no";
    }

    void DisplayPlayerStartInfo()
    {
        ClearDice();
        ShowRound();
        if (IsDevice && !isLesson)
            Start(DisplayCurrentPlayerName());
        if (showTimer && (Current.isDevicePlayer || Data.showMovesOfOpponent))
            Start(LaunchPlayerTimer(currentPlayerId));
        ShowTurn();
    }

    /// <summary>Brings boxes and buttons to what the turn allows.</summary>
    void ShowTurn()
    {
        var isChoosing = phase == Phase.Choosing && HasRolled;
        for (var player = 0; player < PMs.Length; player++)
            for (var figure = 0; figure < rows.Length; figure++)
                if (!PMs[player].figureIsDone[figure])
                {
                    var cell = CellOf(player, figure);
                    var isOpen = isChoosing && player == currentPlayerId && (Takes(cell) || figure == figureSelected);
                    cell.state.SelectedPage = !isOpen ? "empty" : figure == figureSelected ? "chosen" : "open";
                    cell.Title = isOpen ? Current.Roll.scoreFigurePotential[figure].ToString() : "";
                    cell.side.SelectedIndex = player;
                }

        var isMine = Current.isDevicePlayer && phase is Phase.Choosing or Phase.Rolling;
        foreach (var (roll, pip) in new[] { ui.btnRoll.roll0, ui.btnRoll.roll1, ui.btnRoll.roll2 }.Index())
            pip.Color = roll < Current.rollsLeft && phase != Phase.Over ? "@dice.lacquer" : "@cell";
        ui.btnRoll.Alpha = isMine && Current.rollsLeft > 0 && Takes(ui.btnRoll) || IsRollNext ? 1 : 0.5f;
        ui.btnPlay.Alpha = isMine && figureSelected >= 0 ? 1 : 0.5f;
        ui.btnPlay.Title = isMine && figureSelected >= 0
            ? $"{Texts["play"]} {Current.Roll.scoreFigurePotential[figureSelected]}" : Texts["play"];
        (ui.btnPlay.IsLead, ui.btnRoll.IsLead) = (figureSelected >= 0, figureSelected < 0);
        LeadOn();
    }

    /// <summary>A box has been filled at this screen, and a roll that is pressed now is the next turn's.</summary>
    bool IsRollNext => phase == Phase.Scoring && Current.isDevicePlayer && IsNextAtThisScreen && !IsOver;

    /// <summary>
    /// Tells whoever plays by keys what there is to press. What is pressed while the own dice roll waits for them, and behind a filled box
    /// the next roll can wait. Otherwise any press hurries the game.
    /// </summary>
    void LeadOn()
    {
        Button[] all = [ui.btnPlay, ui.btnRoll, .. Dice, .. rows.SelectMany(row => new[] { row.cell0, row.cell1 })];
        Button[] useful = [.. (phase switch
        {
            Phase.Choosing or Phase.Rolling => Choices(),
            Phase.Over => [],
            _ => IsRollNext ? [ui.btnRoll] : all,
        }).Where(Takes)];
        foreach (var button in all)
            button.IsSpent = !useful.Contains(button);
        // Behind a roll by a key come the dice to keep.
        if ((phase is Phase.Choosing or Phase.Rolling || IsRollNext) && Array.Find(useful, button => button != App.Stage.Focus) is { } next)
            App.Stage.LeadTo(next);
    }

    /// <summary>What the player may press. First comes what is to be done next.</summary>
    IEnumerable<Button> Choices()
    {
        if (figureSelected >= 0)
            yield return ui.btnPlay;
        if (Current.rollsLeft > 0)
            yield return ui.btnRoll;
        if (!HasRolled)
            yield break;
        if (Current.rollsLeft > 0)
            foreach (var die in Dice)
                yield return die;
        foreach (var (figure, isDone) in Current.figureIsDone.Index())
            if (!isDone)
                yield return CellOf(currentPlayerId, figure);
    }

    void ShowKeptDice()
    {
        foreach (var (i, die) in Dice.Index())
            die.state.SelectedPage = diceManager.IsKept(i) ? "kept" : "free";
    }

    /// <summary>Lets all dice tumble that aren't kept. They start together and land one after another.</summary>
    IEnumerable<Wait> ShowRoll()
    {
        PlaySound("shake");
        ShowKeptDice();
        ShowTurn();
        var free = diceManager.KeptDice ^ 0b11111;
        foreach (var (i, die) in Dice.Index())
        {
            die.IsRival = !Current.isDevicePlayer || currentPlayerId == 1;
            if (!die.Visible)
                die.ShowFace(Random.Shared.Next(DiceManager.numberOfSides));
            die.Visible = true;
            if (!diceManager.IsKept(i))
                die.Roll(diceManager.diceResult[i], BitOperations.PopCount((uint)free >> i + 1), i % 2 == 0);
        }

        // A press on the player's own dice waits for them, and one during a rival's roll ends that.
        if (Current.isDevicePlayer)
            yield return Wait.Seconds(UIDie.RollTime);
        else
        {
            yield return Wait.NextFrame;
            yield return Wait.Through(Pause(UIDie.RollTime));
        }
        Array.ForEach(Dice, die => die.Land());
    }

    /// <summary>The dice vanish, and their points appear in the box.</summary>
    IEnumerable<Wait> ManageScoreDisplayAnimation()
    {
        yield return Wait.Through(Pause(0.1f));
        PlaySound("shine", 0.7f);
        foreach (var (i, die) in Dice.Index())
        {
            die.state.SelectedPage = "free";
            Tween.Run(t => die.Show(new(Y: 40 * t, Scale: 1 - t, Alpha: 1 - t)), 0.2f).By(Eases.QuadIn).After(0.1f * i).For(die);
        }

        yield return Wait.Through(Pause(0.7f));
        LaunchFigureScoreAnimation();
        yield return Wait.Through(Pause(0.5f));
    }

    /// <summary>The dice of a rival whose moves aren't shown come from the right, lie there, and leave to the left.</summary>
    IEnumerable<Wait> ManageOpponentDiceAnimation()
    {
        ShowKeptDice();
        foreach (var (i, die) in Dice.Index())
        {
            (die.IsRival, die.Visible, die.state.SelectedPage) = (true, true, "free");
            die.ShowFace(diceManager.diceResult[i]);
            die.Show(new(X: 640, Alpha: 0));
            Tween.Run(t => die.Show(new(X: 640 * (1 - t), Alpha: Math.Min(t, 1))), 0.5f)
                .By(Eases.SoftBackOut).After(Departures[i]).For(die);
        }
        yield return Wait.Through(Pause(1));
        yield return Wait.Through(Current.thereIsYatzy ? CelebrateRival() : Pause(0.8f));
        LaunchFigureScoreAnimation();
        yield return Wait.Through(Pause(0.4f));

        foreach (var (i, die) in Dice.Index())
            Tween.Run(t => die.Show(new(X: -640 * t, Alpha: 1 - t)), 0.4f).By(Eases.CubicIn).After(Departures[i] / 2).For(die);
        yield return Wait.Through(Pause(0.7f));
    }

    /// <summary>Takes all dice away, also those that are still on their way: a player in a hurry doesn't wait for them.</summary>
    void ClearDice()
    {
        foreach (var die in Dice)
        {
            App.Tweens.Kill(die);
            die.Show(null);
            die.Visible = false;
        }
    }

    void LaunchFigureScoreAnimation()
    {
        var (player, play) = (currentPlayerId, Current.LastPlay!);
        var cell = ShowDone(player, play.Figure, play.Points);
        cell.extra.SelectedPage = play.IsExtraYatzy ? "yes" : "no";
        Bounce(cell.GetChild("title")!, 0.35f);
        Start(Burst(boxSparks, cell, 0.3f));

        if (LastFigurePlayed != null)
            LastFigurePlayed.last.SelectedPage = "no";
        LastFigurePlayed = !isLesson && (IsDevice || player == 1) ? cell : null;
        if (LastFigurePlayed != null)
            LastFigurePlayed.last.SelectedPage = "yes";

        LaunchPlayerScoreAnimation(player, play);
        if (play.Figure < Figures.numberOfMinorFigures)
            Start(LaunchMinorScoreAnimation(player, play));
    }

    UICell ShowDone(int player, int figure, int points)
    {
        var cell = CellOf(player, figure);
        (cell.state.SelectedPage, cell.Title, cell.side.SelectedIndex) = ("done", points.ToString(), player);
        return cell;
    }

    /// <summary>The total counts up by what the box and the bonus bring. Fifty more for further five of a kind are there at once.</summary>
    void LaunchPlayerScoreAnimation(int player, Play play)
    {
        var (text, score) = (Seats[player].score, PMs[player].score);
        var from = score - play.Points - (play.EarnsBonus ? Figures.bonusReward : 0);
        if (score - from >= 10)
            Bounce(text, 0.25f);
        App.Tweens.Kill(Seats[player]);
        Tween.Run(t => text.Text = (from + (int)((score - from) * t)).ToString(), Math.Min(0.03f * (score - from), 1.2f)).By(Eases.Linear)
            .For(Seats[player]);
    }

    /// <summary>The minor section counts up as far as the bonus, which is celebrated then.</summary>
    IEnumerable<Wait> LaunchMinorScoreAnimation(int player, Play play)
    {
        var score = PMs[player].minorScore;
        for (var shown = score - play.Points + 1; shown < Math.Min(score, Figures.scoreToGetBonus); shown++)
        {
            ShowBonus(player, shown, false);
            yield return Wait.Seconds(0.03f);
        }
        ShowBonus(player, PMs[player].minorScore, PMs[player].minorBonusScore > 0);
        if (!play.EarnsBonus)
            yield break;
        PlaySound("bonus");
        Bounce(Seats[player].score, 0.25f);
        Start(Burst(bonusSparks, Bonuses[player], 0.6f));
    }

    void ShowBonus(int player, int score, bool isWon)
    {
        var part = Bonuses[player];
        part.score.Text = $"{score}/{Figures.scoreToGetBonus}";
        part.bar.Width = part.bar.InitialWidth * Math.Min(1, score / (float)Figures.scoreToGetBonus);
        part.bar.Visible = score > 0;
        part.state.SelectedPage = isWon ? "won" : "open";
    }

    /// <summary>Who has the turn, for two people at one screen. Whoever plays on already doesn't need it.</summary>
    IEnumerable<Wait> DisplayCurrentPlayerName()
    {
        ui.info.Text = playerName[currentPlayerId];
        ui.info.Visible = true;
        var largest = Math.Min(2.5f, 600 / ui.info.TextWidth);
        for (var t = 0f; t < 2.2f && ui.info.Visible && App.Input.Phase != TouchPhase.Begin; t += App.Time.Delta)
        {
            ui.info.Show(new(Scale: float.Lerp(0.6f, largest, Math.Max(0, t - 0.2f) / 2),
                Alpha: Math.Clamp(Math.Min(t * 4, 2.2f - t), 0, 1)));
            yield return Wait.NextFrame;
        }
        ui.info.Visible = false;
    }

    void LaunchYatzyAnimation()
    {
        PlaySound("yatzy");
        Start(ManageYatzyAnimation());
    }

    /// <summary>Five of a kind of a rival: the points wait until the banner has gone. A press sends it away.</summary>
    IEnumerable<Wait> CelebrateRival()
    {
        // The press that has ended the roll wasn't meant for the banner.
        yield return Wait.NextFrame;
        LaunchYatzyAnimation();
        yield return Wait.Through(Pause(YaztyAnim.Duration));
        ui.yatzy.Visible = false;
    }

    IEnumerable<Wait> ManageYatzyAnimation()
    {
        Start(StaticMove.ChangeUIAlphaOpacity(ui.yatzyBG, true, 0.3f, 0.5f));
        yield return Wait.Through(YaztyAnim.Run(ui.yatzy, 250));
        Start(StaticMove.ChangeUIAlphaOpacity(ui.yatzyBG, false, 0, 0.7f));
    }

    static void Bounce(Element target, float height) =>
        Tween.Run(t => target.Show(t == 1 ? null : new(Scale: 1 + height * MathF.Sin(t * MathF.PI))), 0.3f).By(Eases.Linear).For(target);

    IEnumerable<Wait> Burst(ParticleEmitterCustom emitter, Element at, float size)
    {
        var middle = ui.GlobalToLocal(at.LocalToGlobal(new SKPoint(at.Width / 2, at.Height / 2)));
        var sparks = ui.AddChild(new Graph { X = middle.X, Y = middle.Y, Touchable = false });
        sparks.SetScale(Reach);
        emitter.ActivatePreparedParticles(i => Confetti[i % Confetti.Length], size / Reach);
        yield return Wait.Through(emitter.Fly(sparks));
        sparks.Dispose();
    }
}
