/*
 * Slides four chess figures into place while they fade in, as soon as the logo is on the stage.
 */
namespace Parlour.UI.Chess;

public partial class UILogoAnimator
{
    const float animationDuration = 3.5f, allFiguresRelativeYMovement = 10;

    /// <summary>The figures come from both sides and from below.</summary>
    protected override void OnAddedToStage()
    {
        base.OnAddedToStage();
        // At t = 0.5 figureLeft1 is still off by -9.15 and 5 but already opaque.
        foreach (var (figure, from) in new[] { (figureLeft1, -18.3f), (figureLeft2, -9f), (figureRight1, 26.25f), (figureRight2, 9.6f) })
            Tween.Run(t => figure.Show(t >= 1 ? null
                : new(X: from * (1 - t), Y: allFiguresRelativeYMovement * (1 - t), Alpha: Math.Min(1, t * 2))), animationDuration)
                .By(Eases.SineOut).Unscaled().For(figure);
    }
}
