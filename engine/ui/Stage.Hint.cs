using SkiaSharp;

namespace Parlour.Engine;

/// <summary>A text that had to be cut is shown whole when the mouse rests on it.</summary>
public sealed partial class Stage
{
    const float RestFor = 0.5f, Widest = 360;

    float resting;
    Component? hint;

    /// <summary>The player goes on: what comes now isn't to be covered, and nothing is explained again until the mouse moves.</summary>
    void EndHint()
    {
        hint?.Dispose();
        (hint, resting) = (null, float.PositiveInfinity);
    }

    void ShowHint()
    {
        resting += App.Time.RealDelta;
        if (hint != null && resting < RestFor)
        {
            hint.Dispose();
            hint = null;
        }

        // Looked for once, at the moment when the mouse has rested long enough.
        var isRestful = resting >= RestFor && resting - App.Time.RealDelta < RestFor;
        if (!isRestful || hint != null || App.Input.IsPressed || CutText(Root, App.Input.Pointer) is not { } text || !LiesOpen(text))
            return;
        hint = new Component { Name = "hint", Touchable = false, SortingOrder = int.MaxValue - 2 };
        var ground = hint.AddChild(new Graph { Surface = Surface.Card, Radius = 12 });
        var whole = hint.AddChild(new TextField
        {
            Style = TextStyle.Named["label"], Wraps = true, AutoSize = AutoSize.Height,
            Text = text.Text
        });
        whole.MoveTo(12, 8);
        whole.Width = Math.Min(Widest, TextLayout.Measure(text.Text, whole.Style) + 1);
        ground.Resize(whole.Width + 24, whole.Height + 16);
        hint.Resize(ground.Width, ground.Height);
        var at = App.Input.Pointer;
        hint.MoveTo(Math.Clamp(at.X - hint.Width / 2, 4, Root.Width - hint.Width - 4), at.Y > hint.Height + 30 ? at.Y - hint.Height - 14
            : at.Y + 26);
        Root.AddChild(hint);
    }

    /// <summary>The cut text under a point, if no other text lies over it there.</summary>
    static TextField? CutText(Component around, SKPoint at)
    {
        foreach (var child in around.Children.Reverse())
        {
            if (!child.IsShown || !new SKRect(0, 0, child.Width, child.Height).Contains(child.GlobalToLocal(at)))
                continue;
            if (child is TextField text)
                return text.IsCut ? text : null;
            if (child is Component component && CutText(component, at) is { } cut)
                return cut;
        }

        return null;
    }
}
