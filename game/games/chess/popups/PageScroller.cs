namespace Parlour.Chess;

/// <summary>Turns the pages of a list: by a swipe, or by two buttons.</summary>
public sealed class PageScroller
{
    readonly ListView list;
    readonly Button previous, next;
    readonly Action<int> changed;
    int page = -1;

    /// <param name="list">Its pages are as wide as itself.</param>
    /// <param name="previous">One page back.</param>
    /// <param name="next">One page on.</param>
    /// <param name="count">How many pages there are.</param>
    /// <param name="changed">Hears which page is seen.</param>
    public PageScroller(ListView list, Button previous, Button next, int count, Action<int> changed)
    {
        this.list = list;
        this.previous = previous;
        this.next = next;
        this.changed = changed;
        Count = count;

        previous.Click.Add(() => Turn(page - 1));
        next.Click.Add(() => Turn(page + 1));
        // What is pressed lies on a page that is seen or slides in: that one goes on.
        list.ScrollItemToViewOnClick = false;
        list.ScrollPane!.Scroll.Add(() => Show((int)MathF.Round(list.ScrollPane.Rest.X / list.Width)));
    }

    public int Count { get; }

    public void GoTo(int to, bool animated = true)
    {
        Show(Math.Clamp(to, 0, Math.Max(0, Count - 1)));
        list.ScrollPane!.ScrollTo(page * list.Width, 0, animated);
    }

    void Turn(int to)
    {
        GSManager.Instance.PlaySFX(GameConfig.menuClickSfx);
        GoTo(to);
    }

    void Show(int seen)
    {
        if (seen == page || seen < 0 || seen >= Math.Max(1, Count))
            return;
        page = seen;
        (previous.Enabled, next.Enabled) = (page > 0, page + 1 < Count);
        changed(page);
    }
}
