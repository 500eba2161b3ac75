using Parlour.UI.Preload;

namespace Parlour;

/// <summary>One line that shows over everything for a moment.</summary>
public sealed class MyTipView : SceneObject
{
    const float ComeBack = 0.1f;

    UIToast toast = null!;
    Routine? closing;

    /// <summary>Shows a text for some seconds. A new one takes the place of the last, and has its own time.</summary>
    public static void ShowTips(string text, float time) => Kept.One<MyTipView>().Show(text, time);

    /// <summary>Lets the text go, since something opens where it lies.</summary>
    public static void EndTips() => Kept.One<MyTipView>().CloseAfter(0);

    /// <summary>Lets this text go, if it is still there: it no longer holds.</summary>
    public static void EndTip(string text)
    {
        if (Kept.One<MyTipView>().toast.lblText.Text == text)
            EndTips();
    }

    protected override void Created()
    {
        toast = App.Root.AddChild(Layers.Make("Preload", UIToast.CreateInstance));
        (toast.SortingOrder, toast.Visible) = (Layers.Toast, false);
    }

    void Show(string text, float time)
    {
        toast.lblText.Text = text;
        if (!toast.Visible)
            toast.rise.Play();
        else if (toast.leave.Playing)
        {
            toast.leave.Stop(jumpToEnd: false);
            Tween.To(() => toast.Alpha, alpha => toast.Alpha = alpha, 1, ComeBack).Unscaled().For(toast);
        }
        toast.Visible = true;
        CloseAfter(time);
    }

    void CloseAfter(float time)
    {
        closing?.Stop();
        closing = Start(YieldClose(time));
    }

    IEnumerable<Wait> YieldClose(float time)
    {
        yield return Wait.RealSeconds(time);
        if (toast.Visible && !toast.leave.Playing)
            toast.leave.Play(() => toast.Visible = false);
    }
}
