/*
 * Adds behaviour to separate parts of the chess screens: the purse, the row of stars, the slider,
 * the moving logo and buttons for developers. The parts don't call each other. Only the slider
 * keeps a state of its own, a value from which the places of its knob and bar are worked out.
 */
using Parlour.Chess;

namespace Parlour.UI.Chess;

public partial class UIPurse
{
    /// <summary>Shows how many crowns the player has.</summary>
    public void Refresh() => count.Text = MyUtil.ConvertIntToStringWithCommas(GDManager.Instance.Data.coins);
}

public partial class UIStars
{
    /// <summary>
    /// Show(2) lights star0 and star1; 0 lights none, and anything from 3 up lights all three.
    /// </summary>
    public void Show(int won)
    {
        foreach (var (i, star) in new[] { star0, star1, star2 }.Index())
            star.state.SelectedPage = i < won ? "won" : "empty";
    }
}

public partial class UISlider
{
    float value;

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        TouchBegin.Add(touch =>
        {
            // Must come before Follow, which ignores a touch that the slider hasn't captured.
            touch.CaptureTouch();
            Follow(touch);
        });
        TouchMove.Add(Follow);
    }

    /// <summary>From 0 to 1. Only the player's own changes are told.</summary>
    public float Value
    {
        get => value;
        set
        {
            this.value = Math.Clamp(value, 0, 1);
            Place();
        }
    }

    public event Action<float>? OnChange;

    protected override void Resized(float dw, float dh)
    {
        base.Resized(dw, dh);
        // A resize may arrive before the knob is there to be placed.
        if (knob != null)
            Place();
    }

    void Follow(EventContext touch)
    {
        if (!Enabled || !App.Stage.IsCapturedBy(this))
            return;
        var before = value;
        // The knob's centre follows the pointer, over a path one knob shorter than the slider.
        // With a width of 220 and a knob of 20, X = 110 gives 100 / 200 = 0.5, and X = 5 gives
        // -0.025, which the setter clamps to 0.
        Value = (GlobalToLocal(touch.Pointer).X - knob.Width / 2) / (Width - knob.Width);
        // Compared after clamping, so dragging on past an end tells nothing more.
        if (value != before)
            OnChange?.Invoke(value);
    }

    void Place()
    {
        knob.X = (Width - knob.Width) * value;
        bar.Width = knob.X + knob.Width / 2;
        this.GetChildAt(0).Width = Width;
    }
}

public partial class UILogoAnimator
{
    const float animationDuration = 3.5f, allFiguresRelativeYMovement = -10;

    /// <summary>The figures come from both sides and from above.</summary>
    protected override void OnAddedToStage()
    {
        base.OnAddedToStage();
        // Each offset shrinks to zero as t nears 1, while the figure is fully opaque from t = 0.5:
        // figureLeft1 then stands at X -9.15 and Y -5. At the end null replaces the offset.
        foreach (var (figure, from) in new[] { (figureLeft1, -18.3f), (figureLeft2, -9f), (figureRight1, 26.25f), (figureRight2, 9.6f) })
            Tween.Run(t => figure.Show(t >= 1 ? null
                : new(X: from * (1 - t), Y: allFiguresRelativeYMovement * (1 - t), Alpha: Math.Min(1, t * 2))), animationDuration)
                .By(Eases.SineOut).Unscaled().For(figure);
    }
}

static class DeveloperParts
{
    /// <summary>Shows a button only in a developer's run.</summary>
    public static void ForDevelopers(this Button button, Action act)
    {
        button.Visible = MyDef.ENABLE_developmentMode;
        button.Click.Add(() =>
        {
            // Runs before saving, so that its changes are saved too.
            act();
            GDManager.Instance.SaveData();
        });
    }
}
