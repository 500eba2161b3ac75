/*
 * Keeps a value from 0 to 1 in step with a knob and a bar. Touches go through Follow, which sets
 * Value and raises OnChange; code that sets Value only moves the parts.
 */
namespace Parlour.UI.Chess;

public partial class UISlider
{
    float value;

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        TouchBegin.Add(touch =>
        {
            // Follow turns away touches that this slider hasn't captured, so this comes first.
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
        if (knob != null)
            Place();
    }

    void Follow(EventContext touch)
    {
        if (!Enabled || !App.Stage.IsCapturedBy(this))
            return;
        var before = value;
        // The knob's middle follows the finger: Width 300, knob 60 and X 150 give 120 / 240 = 0.5.
        Value = (GlobalToLocal(touch.Pointer).X - knob.Width / 2) / (Width - knob.Width);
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
