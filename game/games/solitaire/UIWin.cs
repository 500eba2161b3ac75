using Parlour.Solitaire;

namespace Parlour.UI.Solitaire;

/// <summary>A won deal: the stars of a level, or the best times so far.</summary>
public partial class UIWin
{
    readonly ParticleEmitterCustom emitter = new ParticleEmitterCustom(2).PrepareBurstEmitter(50);

    static TextTable Texts => SoluteSceneManager.Texts;

    /// <param name="level">The level that was won, from 1 on.</param>
    /// <param name="time">In seconds.</param>
    public void ShowPopUpModeArcade(int level, int time)
    {
        mode.SelectedPage = "arcade";
        Level.Text = string.Format(Texts["level_won"], level);
        var earned = MapData.StarsFor(time);
        (star0.Visible, star1.Visible, star2.Visible) = (true, earned > 1, earned > 2);
        about.Text = Texts[$"stars_about_{earned}"];
        btnNext.Say(string.Format(Texts["level"], level + 1));
        YourScore.Text = UIBestTime.Clock(time);
    }

    public void ShowPopUpModeClassis(int time)
    {
        mode.SelectedPage = "classic";
        Level.Text = Texts["classic_won"];
        UIBestTime.Fill([top0, top1, top2]);
        about.Text = Texts["your_time"];
        btnNext.Say(Texts["new_deal"]);
        YourScore.Text = UIBestTime.Clock(time);
    }

    /// <summary>Tosses bits of paper, and the stars come one after another.</summary>
    public void Celebrate()
    {
        Picture[] stars = [star0, star1, star2];
        foreach (var (i, star) in stars.Index())
        {
            star.SetScale(0);
            Tween.Run(star.SetScale, 0.3f).By(Eases.SoftBackOut).After(0.3f + 0.2f * i).For(star);
        }

        emitter.ActivatePreparedParticles();
        App.Routines.Start(emitter.Fly(ParticleEmitter), this);
    }
}
