using Parlour.Domino;

namespace Parlour.UI.Domino;

/// <summary>The banner: one short message at a time. A new one cuts the last one's stay short, and waits until it has gone.</summary>
public partial class UITextHelp
{
    /// A message, and for how long it is still to stay.
    sealed class Notice(string text, float stay)
    {
        public readonly string Text = text;
        public float Left = stay;
    }

    const float SlideTime = 0.5f, ShortestStay = 0.5f, Stay = 2, LongStay = 6, HideTime = 0.16f;

    readonly List<Notice> waiting = [];
    readonly HashSet<string> said = [];
    Notice? advice;
    bool isDisplaying, newRequest;
    float lineWidth;

    public void Initialize()
    {
        lineWidth = line.Width;
        Visible = false;
    }

    public void DisplayMsg(string msg, bool extraLong = false) => Say(new(msg, extraLong ? LongStay : Stay));

    /// <summary>
    /// Answers a click, or tells who has to draw: what counts only until <see cref="EndAdvice"/>. Asked for again while it is still to go,
    /// it only stays longer.
    /// </summary>
    public void Advise(string msg)
    {
        if (advice is { Left: > 0 } && advice.Text == msg)
            advice.Left = Stay;
        else
        {
            EndAdvice();
            Say(advice = new(msg, Stay));
        }
    }

    /// <summary>The player has done what was advised, or needn't wait any more. What shows already can still be read.</summary>
    public void EndAdvice() => advice?.Left = 0;

    /// <summary>This message was shown. One that was only on its way there has told nobody anything.</summary>
    public bool HasSaid(string msg) => said.Contains(msg);

    /// <summary>Says nothing more: what shows goes at once, and what waits never comes.</summary>
    public void Hide()
    {
        App.Routines.Stop(this);
        waiting.Clear();
        (isDisplaying, advice) = (false, null);
        var alpha = Alpha;
        Tween.Run(t => Alpha = alpha * (1 - t), HideTime).For(this).OnComplete(() => Visible = false);
    }

    /// <summary>Whoever plays quickly gets ahead of the banners: what is still to be said isn't said twice.</summary>
    void Say(Notice notice)
    {
        if (waiting.Exists(other => other.Text == notice.Text && other.Left > 0))
            return;
        newRequest = true;
        waiting.Add(notice);
        App.Routines.Start(Display(notice), this);
    }

    IEnumerable<Wait> Display(Notice notice)
    {
        while (isDisplaying)
            yield return Wait.NextFrame;
        waiting.Remove(notice);
        if (notice.Left <= 0)
            yield break;
        (isDisplaying, newRequest, Visible) = (true, false, true);
        textRect.mainText.Text = notice.Text;
        said.Add(notice.Text);

        for (var t = 0f; t < 1; t += App.Time.Delta / SlideTime)
        {
            Appear(Curves.smoothInSmoothOut(t));
            yield return Wait.NextFrame;
        }
        Appear(1);
        yield return Wait.Seconds(ShortestStay);

        for (; notice.Left > 0 && !newRequest; notice.Left -= App.Time.Delta)
            yield return Wait.NextFrame;
        notice.Left = 0;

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
