using Parlour.Domino;

namespace Parlour.UI.Domino;

/// <summary>The banner: one short message at a time. A new one cuts the last one's stay short, and waits until it has gone.</summary>
public partial class UITextHelp
{
    const float SlideTime = 0.5f, ShortestStay = 0.5f, Stay = 2, LongStay = 6, HideTime = 0.16f;

    /// What shows or still waits, and how long it will stay.
    readonly Dictionary<string, float> toGo = [];

    bool isDisplaying, newRequest;
    float lineWidth;

    public void Initialize()
    {
        lineWidth = line.Width;
        Visible = false;
    }

    /// <summary>A message that is still to go only stays longer.</summary>
    public void DisplayMsg(string msg, bool extraLong = false)
    {
        var isNew = !toGo.ContainsKey(msg);
        toGo[msg] = extraLong ? LongStay : Stay;
        if (!isNew)
            return;
        newRequest = true;
        App.Routines.Start(Display(msg), this);
    }

    /// <summary>The player has done what the message advises.</summary>
    public void TakeBack(string msg) => toGo.Remove(msg);

    /// <summary>Says nothing more: what shows goes at once, and what waits never comes.</summary>
    public void Hide()
    {
        App.Routines.Stop(this);
        toGo.Clear();
        isDisplaying = false;
        var alpha = Alpha;
        Tween.Run(t => Alpha = alpha * (1 - t), HideTime).For(this).OnComplete(() => Visible = false);
    }

    IEnumerable<Wait> Display(string msg)
    {
        while (isDisplaying)
            yield return Wait.NextFrame;
        if (!toGo.ContainsKey(msg))
            yield break;
        (isDisplaying, newRequest, Visible) = (true, false, true);
        textRect.mainText.Text = msg;

        for (var t = 0f; t < 1; t += App.Time.Delta / SlideTime)
        {
            Appear(Curves.smoothInSmoothOut(t));
            yield return Wait.NextFrame;
        }
        Appear(1);
        yield return Wait.Seconds(ShortestStay);

        while (!newRequest && toGo.TryGetValue(msg, out var left) && left > 0)
        {
            toGo[msg] = left - App.Time.Delta;
            yield return Wait.NextFrame;
        }
        toGo.Remove(msg);

        for (var t = 0f; t < 1; t += App.Time.Delta / SlideTime)
        {
            Appear(1 - Curves.smoothInSmoothOut(t));
            yield return Wait.NextFrame;
        }
        (isDisplaying, Visible) = (false, false);
    }

    /// <summary>The text rises out of the line and sinks back, while line and backdrop come and go.</summary>
    void Appear(float share)
    {
        Alpha = share;
        (line.Width, line.X) = (lineWidth * share, (Width - lineWidth * share) / 2);
        textRect.mainText.Y = textRect.Height * (1 - share);
    }
}
