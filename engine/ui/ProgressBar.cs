namespace Parlour.Engine;

/// <summary>A bar whose child "bar" is as long as the value says.</summary>
public class ProgressBar : Component
{
    double max = 100, value;
    float? fullLength;

    public double Max { get => max; set => Change(ref max, value, Show); }
    public double Value { get => value; set => Change(ref this.value, value, Show); }

    /// <summary>Lets the bar run to a value.</summary>
    public Tween TweenValue(double end, float seconds) =>
        Tween.To(() => (float)value, v => Value = v, (float)end, seconds).By(Eases.Linear).Unscaled().For(this);

    /// <summary>Where the bar ends, from 0 to 1.</summary>
    public float Share => max > 0 ? (float)Math.Clamp(value / max, 0, 1) : 0;

    protected override void Resized(float dw, float dh)
    {
        if (fullLength != null)
            fullLength += dw;
        base.Resized(dw, dh);
        Show();
    }

    protected internal override void ConstructFromResource()
    {
        base.ConstructFromResource();
        fullLength = GetChild("bar")?.Width;
        Show();
    }

    void Show()
    {
        if (GetChild("bar") is { } bar && fullLength is { } full)
        {
            // A round end needs its own height; below that the bar would turn into a sliver.
            bar.Width = Share <= 0 ? 0 : Math.Max(bar.Height, full * Share);
            bar.Visible = Share > 0;
        }
        if (GetChild("title") is TextField title)
            title.Text = $"{Math.Round(value)}/{Math.Round(max)}";
    }
}
