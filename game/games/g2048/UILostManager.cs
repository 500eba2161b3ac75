using Parlour.G2048;

namespace Parlour.UI.G2048;

/// <summary>The end of a game: its score, a celebration if it is the best, and the ways on.</summary>
public partial class UILostManager
{
    static readonly string[] end_message = ["You lost!", "Nice game!"];

    const float OpeningTime = 0.4f;

    readonly ParticleEmitterCustom emitter = new ParticleEmitterCustom(2).PrepareBurstEmitter(50);

    MenuManager mm = null!;
    bool isSharing;

    static StaticData2048 data => StaticData2048.inst;

    public void Initialize(MenuManager menu)
    {
        mm = menu;
        btnBack.Click.Add(GoToStart);
        LostBody.btnAgain.Click.Add(() => mm.LoadBoard(false));
        LostBody.btnPreviousMove.Click.Add(GoBackToPreviousMove);
        LostBody.btnShare.Click.Add(ShareScore);
        // Behind either, nobody can go back to the previous move any more.
        btnBack.IsFinal = LostBody.btnAgain.IsFinal = true;
    }

    public void Open(bool best)
    {
        var score = LostBody.Score;
        score.scoreText2.Text = data._currentScore.ToString("N0");
        (LostBody.titleText.Text, score.scoreText1.Text) = best ? (end_message[1], "New best score") : (end_message[0], "Score");
        // It comes as a pop-up does, so that the last cell is seen first, but takes each press at once.
        (Visible, shade.Alpha) = (true, 0);
        mm.Start(StaticMove.ChangeUIAlphaOpacity(shade, true, 0.6f, OpeningTime));
        mm.Start(StaticMove.GrowUIObject(LostBody, true, Eases.SoftBackOut, OpeningTime));
        if (best && SaveManager.NoteRecord())
            mm.Start(Celebrate());
        else
            mm.PlaySound("lost", 1);
        if (!data._rated && data._number_of_losses % 7 == 0)
            mm.Start(AskToRate(best ? 0.6f : 0.3f));
    }

    /// <summary>Goes on with the board as it was before the losing move.</summary>
    public void GoBackToPreviousMove()
    {
        data.savedgrid[data._gridType] = data.previousgrid;
        mm.LoadBoard(true);
    }

    public void GoToStart()
    {
        // This is the moment for a break: the game is over, and no other has begun.
        AdsAll.Instance.ShowInterstitial();
        mm.OpenStartScreen("lost");
    }

    /// <summary>Saves a picture of the last board with its score, for which this panel steps aside.</summary>
    public void ShareScore()
    {
        if (isSharing)
            return;
        mm.PlaySound("pop", 1);
        (isSharing, Alpha, Touchable) = (true, 0, false);
        mm.Start(Share());

        IEnumerable<Wait> Share()
        {
            yield return Wait.EndOfFrame;
            if (!App.Guard(() => MyTipView.ShowTips(SavePicture(mm.ui), 4)))
                MyTipView.ShowTips("The picture can't be saved", 3);
            EndOfShareScore();
        }
    }

    public void EndOfShareScore() => (isSharing, Alpha, Touchable) = (false, 1, true);

    /// <summary>Answers where the picture is.</summary>
    static string SavePicture(Component screen)
    {
        var (folder, name) = (App.Host.Pictures, $"2048-{data._currentScore}.png");
        // Score and board, without the buttons above and below them.
        using var picture = screen.Capture(App.Stage.Palette, 2, new(0, 106, screen.Width, 874));
        using var encoded = picture.Encode(SKEncodedImageFormat.Png, 100);
        using var stream = File.Create(Path.Combine(folder, name));
        encoded.SaveTo(stream);
        return $"Saved in {Path.GetFileName(folder)} as {name}";
    }

    IEnumerable<Wait> Celebrate()
    {
        yield return Wait.Seconds(0.1f);
        mm.PlaySound("best", 0.6f);
        for (var t = 0f; t < 0.25f; t += App.Time.Delta)
        {
            LostBody.Score.SetScale(1 + Curves2048.score(t / 0.25f));
            yield return Wait.NextFrame;
        }

        LostBody.Score.SetScale(1);
        var theme = ThemeManager.Get(data.themeChosen);
        emitter.ActivatePreparedParticles(i => ThemeManager.ColorOf(4 << i % 9, theme));

        yield return Wait.Through(emitter.Fly(LostBody.ParticleEmitter));
    }

    IEnumerable<Wait> AskToRate(float after)
    {
        yield return Wait.Seconds(after);
        // Whoever has left meanwhile is asked another time.
        if (mm.IsMatchOver)
            mm.OpenRatePopUp();
    }
}
