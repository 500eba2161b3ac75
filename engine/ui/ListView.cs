/*
 * Shows items as children, placed by Place in a column, a row, a grid or pages. In an ordinary
 * list, child i is item i, and the children are moved by Arrange. In a virtual list, ShowRows
 * keeps children only for the items in view and notes them by index in a dictionary; it runs on
 * scrolling, resizing and a new count. Both kinds take items from the pool and return them there,
 * and both read the selection as item indices.
 */
using SkiaSharp;

namespace Parlour.Engine;

public enum ListLayout { Column, Row, Flow, Pages }
public enum SelectionMode { None, Single, Multiple }

/// <summary>
/// Rows or cells of one kind. Giving <see cref="ItemCount"/> calls the renderer for every item at once, also when the
/// number is unchanged: that is how screens redraw. Items come back from a pool, so a renderer must set everything.
/// </summary>
public class ListView : Component
{
    /// <summary>
    /// Spare items without a parent. They keep their click handler and the look of their last item.
    /// </summary>
    readonly Stack<Component> pool = [];
    /// <summary>
    /// Holds indices, not components, so a selected item may scroll out of view and be marked again
    /// when its row returns.
    /// </summary>
    readonly SortedSet<int> selection = [];
    /// <summary>
    /// Used by virtual lists: the item index and the row that shows it at the moment.
    /// </summary>
    readonly Dictionary<int, Component> rows = [];
    int itemCount;
    /// <summary>
    /// True while ItemCount adds or removes children, so that ChildrenChanged doesn't arrange the
    /// whole list once for each of them.
    /// </summary>
    bool isArranging;

    public ListView() => Opaque = true;

    /// <summary>
    /// Setting this, or the counts, gaps and padding below, moves nothing by itself. The values are
    /// read when the items are next placed, for instance after setting ItemCount.
    /// </summary>
    public ListLayout Layout { get; set; }
    /// <summary>Cells side by side; 0 takes as many as fit.</summary>
    public int ColumnCount { get; set; }
    /// <summary>Rows of one page.</summary>
    public int LineCount { get; set; }
    public float ColumnGap { get; set; }
    public float LineGap { get; set; }
    /// <summary>Free space around all items.</summary>
    public float Padding { get; set; }
    /// <summary>The item as "package/name".</summary>
    public string DefaultItem { get; set; } = "";
    /// <summary>
    /// Called with the index and the item. Set it before ItemCount, as assigning it renders
    /// nothing.
    /// </summary>
    public Action<int, Component>? ItemRenderer { get; set; }
    public SelectionMode SelectionMode { get; set; } = SelectionMode.Single;
    public bool ScrollItemToViewOnClick { get; set; } = true;

    /// <summary>Only the rows in view exist. The child's place in the list is then no longer its item's index.</summary>
    public bool IsVirtual { get; set; }

    /// <summary>An item was pressed; it is the event's data. The selection has changed by then.</summary>
    public Signal ItemClick => On("itemClick");

    public int ItemCount
    {
        get => itemCount;
        set
        {
            itemCount = value;
            if (IsVirtual)
            {
                // A row keeps its item: one that has just been pressed must not become another.
                var before = rows.ToArray();
                // Renders just the rows that are new. The loop below does the ones that stayed:
                // with rows 0 to 4 in view and a new count of 3, rows 3 and 4 are recycled and 0
                // to 2 rendered there.
                ShowRows();
                foreach (var (index, row) in before)
                    if (rows.GetValueOrDefault(index) == row)
                        Render(index, row);
                return;
            }
            isArranging = true;
            // Takes from the end, so the remaining children keep their indices.
            while (NumChildren > value)
                Recycle(GetChildAt(NumChildren - 1));
            while (NumChildren < value)
                AddItem();
            isArranging = false;
            for (var i = 0; i < value; i++)
                Render(i, (Component)GetChildAt(i));
            // Follows the rendering because a renderer may change an item's size, and the places
            // of later items depend on it.
            Arrange();
        }
    }

    /// <summary>-1 while nothing is selected.</summary>
    public int SelectedIndex
    {
        get => selection.Count > 0 ? selection.Min : -1;
        // Replaces the whole selection, also in Multiple mode; a negative value empties it. It
        // neither scrolls nor sends ItemClick.
        set
        {
            selection.Clear();
            if (value >= 0)
                selection.Add(value);
            ShowSelection();
        }
    }

    public IReadOnlyCollection<int> Selection => selection;

    /// <summary>
    /// Adds to the selection in Multiple mode and replaces it in the others.
    /// </summary>
    public void AddSelection(int index, bool scrollIntoView)
    {
        if (SelectionMode != SelectionMode.Multiple)
            selection.Clear();
        selection.Add(index);
        ShowSelection();
        if (scrollIntoView)
            ScrollToView(index);
    }

    /// <summary>The index of the item that a child shows.</summary>
    public int ItemIndex(Element child) =>
        IsVirtual ? rows.FirstOrDefault(r => r.Value == child, new(-1, null!)).Key : GetChildIndex(child);

    /// <summary>Adds an item from the pool, or a new one.</summary>
    public Component AddItem()
    {
        var item = pool.Count > 0 ? pool.Pop() : Make();
        return AddChild(item);
    }

    /// <summary>
    /// Does nothing without a scroll pane or for a negative index. Otherwise the item must exist,
    /// as Place may read the child at that index.
    /// </summary>
    public void ScrollToView(int index, bool animated = false)
    {
        if (ScrollPane is { } pane && index >= 0)
            pane.ScrollToView(Place(index), Padding, pane.Position, animated);
    }

    /// <summary>Makes the list as high as its items.</summary>
    public void ResizeToFit() => Height = ContentSize.Height;

    protected override void ChildrenChanged()
    {
        base.ChildrenChanged();
        // Covers children that are added or removed one at a time. Virtual rows get their place
        // from ShowRows.
        if (!IsVirtual && !isArranging)
            Arrange();
    }

    protected override void Resized(float dw, float dh)
    {
        base.Resized(dw, dh);
        if (IsVirtual)
            ShowRows();
        else
            Arrange();
    }

    protected override void OnDispose()
    {
        // Spare items are no children any more, so the list itself has to dispose of them.
        while (pool.TryPop(out var spare))
            spare.Dispose();
        base.OnDispose();
    }

    public override bool Set(string attribute, string value)
    {
        switch (attribute)
        {
            case "layout": Layout = Enum.Parse<ListLayout>(value, true); return true;
            case "columns": ColumnCount = (int)Number(value); return true;
            case "lines": LineCount = (int)Number(value); return true;
            // A single number serves for both gaps; of two, the first lies between columns and the
            // second between lines.
            case "gap":
                var gaps = Property.Read(value);
                (ColumnGap, LineGap) = (gaps[0], gaps[^1]);
                return true;
            case "padding": Padding = Number(value); return true;
            case "item": DefaultItem = value; return true;
            case "selection": SelectionMode = Enum.Parse<SelectionMode>(value, true); return true;
            case "virtual":
                IsVirtual = bool.Parse(value);
                // ShowRows needs this scroll pane and its signal. Setting IsVirtual from code
                // provides neither.
                if (IsVirtual)
                    MakeScroll(ScrollAxis.Vertical).Scroll.Add(ShowRows);
                return true;
            default: return base.Set(attribute, value);
        }
    }

    /// <summary>
    /// Expects exactly one slash in DefaultItem and throws when no item comes of it.
    /// </summary>
    Component Make()
    {
        var item = DefaultItem.Split('/') is [var package, var name] ? Package.CreateObject(package, name) : null;
        if (item == null)
            throw new InvalidOperationException($"{this} has no item \"{DefaultItem}\".");
        // Added here and not in AddItem, so an item that returns from the pool doesn't answer one
        // press several times.
        item.Click.Add(Clicked);
        return item;
    }

    /// <summary>
    /// In Single mode a second press leaves the item selected; in Multiple mode it takes it out
    /// again; in None the selection stays untouched.
    /// </summary>
    void Clicked(EventContext click)
    {
        var index = ItemIndex(click.Sender);
        if (SelectionMode == SelectionMode.Single)
            SelectedIndex = index;
        else if (SelectionMode == SelectionMode.Multiple)
        {
            if (!selection.Add(index))
                selection.Remove(index);
            ShowSelection();
        }
        if (ScrollItemToViewOnClick)
            ScrollToView(index, true);
        Send("itemClick", click.Sender);
    }

    void ShowSelection()
    {
        if (SelectionMode == SelectionMode.None)
            return;
        // In a virtual list this reaches the rows in view. The others get their mark from Render
        // when they appear.
        foreach (var child in Children)
            if (child is Button { Mode: not ButtonMode.Push } button)
                button.Selected = selection.Contains(ItemIndex(child));
    }

    void Render(int index, Component item)
    {
        ItemRenderer?.Invoke(index, item);
        // Done after the renderer, so the list's selection wins over what the renderer set. In
        // None mode the renderer's own choice stands.
        if (SelectionMode != SelectionMode.None && item is Button { Mode: not ButtonMode.Push } button)
            button.Selected = selection.Contains(index);
    }

    void Recycle(Element item)
    {
        item.RemoveFromParent();
        App.Stage.Forget((Component)item);
        pool.Push((Component)item);
    }

    void Recycle(int index, Component row)
    {
        // Keeps the dictionary in step with the children, since ItemIndex relies on it. Callers
        // must loop over a copy.
        rows.Remove(index);
        Recycle(row);
    }

    void Arrange()
    {
        for (var i = 0; i < NumChildren; i++)
        {
            var place = Place(i);
            GetChildAt(i).MoveTo(place.Left, place.Top);
        }
        if (ScrollPane != null)
            ScrollPane.ContentSize = ContentSize;
    }

    /// <summary>
    /// Measured from the last item. Pages round the width up to whole pages: with Width 300 and a
    /// last right edge of 520, two pages make 600.
    /// </summary>
    SKSize ContentSize
    {
        get
        {
            var count = IsVirtual ? itemCount : NumChildren;
            if (count == 0)
                return new(0, Padding * 2);
            var last = Place(count - 1);
            var right = Layout == ListLayout.Pages ? MathF.Ceiling(last.Right / Width) * Width : last.Right + Padding;
            return new(right, last.Bottom + Padding);
        }
    }

    /// <summary>Where an item stands. Single columns and rows follow their items' own sizes; cells are all alike.</summary>
    SKRect Place(int index)
    {
        // Adds up the items before this one. With Padding 10, LineGap 5 and heights 40 and 60,
        // item 2 stands at 10 + 45 + 65 = 120. Virtual lists can't do this, as most of their items
        // have no child to measure.
        if (!IsVirtual && Layout is ListLayout.Column or ListLayout.Row)
        {
            var (x, y) = (Padding, Padding);
            for (var i = 0; i < index; i++)
            {
                var before = GetChildAt(i);
                if (Layout == ListLayout.Column)
                    y += before.Height + LineGap;
                else
                    x += before.Width + ColumnGap;
            }
            return SKRect.Create(x, y, GetChildAt(index).Width, GetChildAt(index).Height);
        }

        var cell = CellSize;
        // The last column needs no gap, so one gap is added to the free width. With Width 310,
        // Padding 10, gap 10 and cells of 90, 300.5 / 100 gives 3; the half keeps rounding from
        // losing a column that just fits.
        var columns = Layout == ListLayout.Column ? 1
            : ColumnCount > 0 ? ColumnCount : Math.Max(1, (int)((Width - Padding * 2 + ColumnGap + 0.5f) / (cell.Width + ColumnGap)));
        var (page, onPage) = (0, index);

        // With 3 columns and 2 lines a page holds 6, so item 8 is on page 1 at position 2, the
        // third cell of the first line.
        if (Layout == ListLayout.Pages)
        {
            var lines = LineCount > 0 ? LineCount : Math.Max(1, (int)((Height - Padding * 2 + LineGap + 0.5f) / (cell.Height + LineGap)));
            (page, onPage) = (index / (columns * lines), index % (columns * lines));
        }

        return SKRect.Create(Padding + page * Width + onPage % columns * (cell.Width + ColumnGap),
            Padding + onPage / columns * (cell.Height + LineGap), cell.Width, cell.Height);
    }

    SKSize CellSize
    {
        get
        {
            if (NumChildren == 0)
            {
                // An empty list makes one item to measure and leaves it in the pool, where AddItem
                // will find it.
                if (pool.Count == 0)
                    pool.Push(Make());
                return new(pool.Peek().Width, pool.Peek().Height);
            }
            return new(GetChildAt(0).Width, GetChildAt(0).Height);
        }
    }

    void ShowRows()
    {
        if (ScrollPane is not { } pane)
            return;
        pane.ContentSize = ContentSize;
        var view = SKRect.Create(pane.PosX, pane.PosY, Width, Height);

        // Comes before the filling below, so that rows leaving the view can serve at once for
        // those entering it.
        foreach (var (index, row) in rows.ToArray())
            if (index >= itemCount || !Place(index).IntersectsWith(view))
                Recycle(index, row);

        for (var i = 0; i < itemCount; i++)
        {
            var place = Place(i);
            if (rows.ContainsKey(i) || !place.IntersectsWith(view))
                continue;
            // Noted before it is rendered, so that ItemIndex already knows the row when the
            // renderer asks. If rows 4 and 5 are shown and 3 enters, no smaller index is there and
            // it becomes the first child.
            var row = rows[i] = AddItem();
            // Tab goes from one to the next.
            SetChildIndex(row, rows.Keys.Count(before => before < i));
            row.MoveTo(place.Left, place.Top);
            Render(i, row);
        }
    }
}
