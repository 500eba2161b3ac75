using SkiaSharp;

namespace Parlour.Engine;

/// <summary>
/// The keyboard in lists. An arrow key leads on to what a list doesn't show yet, before it leads out of it. Page up and down, Home and End
/// move the list in front, and the next arrow key begins in what is seen there. Where there is nothing to press, the arrow keys move it,
/// too.
/// </summary>
public sealed partial class Stage
{
    /// What a key moves, of the length that is seen: with a page, the last row stays in sight.
    const float PageOn = 0.85f, LineOn = 0.12f;

    /// So far a list may cut a row that is seen whole, as it moves by whole pixels.
    const float WholePixels = 2;

    /// The list that the keys have moved, until they are on something.
    Component? read;

    /// <summary>Nothing has the focus, since its button in a list has done its work. Its place is still where one is.</summary>
    Button? PressedInList =>
        read == null && used is [.., var last] && !IsOpen(last) && Way(last).Find(IsScrolled) is { } list && CanPress(list)
            ? last : null;

    /// <summary>The row will show another item. Nobody has used or pressed that one, and the focus doesn't jump there.</summary>
    internal void Forget(Component row)
    {
        if (pressed?.IsWithin(row) == true)
            ForgetClick();
        used.RemoveAll(button => button.IsWithin(row));
        if (focus?.IsWithin(row) == true)
            ShowFocus(null);
    }

    /// <summary>False where there is no list to move.</summary>
    bool MoveList(Key key)
    {
        if (Lists().MaxBy(list => focus?.IsWithin(list) == true) is not { } list)
            return false;
        Read(list, Along(list, isBack: key is Key.Home or Key.PageUp), key is Key.Home or Key.End ? float.MaxValue : PageOn);
        return true;
    }

    /// <summary>Leads on from a button, in lists also to what can't be seen yet.</summary>
    void GoOn(Button from, Key way)
    {
        var (place, next) = (Root.Place(from), Beside(from, way));
        var lists = Lists().Where(list => CanMove(list, way)).ToList();
        var around = lists.Find(from.IsWithin);
        // Where a page's row ends, it goes on in the next page, and not in a longer row beside it.
        if (around is { ScrollPane.SnapsToPages: true } && next.IsWithin(around) && Look(place, Root.Place(next), way).Off >= 0)
            next = from;
        var hidden = lists.FindAll(IsOnTheWay).Select(list => Seek(list, place, way)).FirstOrDefault(found => found != null);
        var left = lists.Find(list => IsOnTheWay(list) && (list == around ? next == from : Buttons(list).Count == 0));
        // What is only there to be read is seen, too. The last button goes out of sight then, or the next key would lead back to it.
        if (hidden == null && left != null)
            Read(left, way, left == around ? 1 : LineOn);
        else if (hidden != null || next != from || !Turn(way))
            WalkTo(hidden ?? next);

        bool IsOnTheWay(Component list) => from.IsWithin(list) ? next == from || !next.IsWithin(list)
            : Look(place, Root.Place(list), way).Ahead >= 0
                && (next == from || Look(Root.Place(list), Root.Place(next), way).Ahead >= 0);
    }

    /// <summary>
    /// Without a focus an arrow key begins in the list that the keys have moved, or rests at its end. It moves one with nothing to press.
    /// </summary>
    bool ReadOn(Key key)
    {
        if (focus != null || Lists().FirstOrDefault(list => list == read
            || CanMove(list, key) && Buttons(list).Count == 0) is not { } list)
            return false;

        // What still glides is there at once.
        var (pane, isBack) = (list.ScrollPane!, key is Key.Up or Key.Left);
        pane.ScrollTo(pane.Rest.X, pane.Rest.Y, animated: false);
        var (way, view) = (Along(list, isBack), Root.Place(list));
        var seen = Buttons(list).FindAll(button => ShowsWhole(list, button));
        var next = (isBack ? seen.LastOrDefault() : seen.FirstOrDefault()) ?? Seek(list, view, way);
        if (next == null && CanMove(list, key))
        {
            Read(list, key, LineOn);
            return true;
        }
        next ??= Beside(view, key, Root);
        if (next is null or { IsWayOut: true })
            return key == way;
        ShowFocus(next);
        hold = Hold.Unseen;
        return true;
    }

    void Read(Component list, Key way, float length)
    {
        if (!CanMove(list, way) && focus?.IsWithin(list) == true)
            return;
        ShowFocus(null);
        Move(list, way, length, animated: true);
        read = list;
    }

    /// <summary>
    /// Moves a list on until there is a button ahead, and then no further than that one needs. Where none comes, the list lies as before.
    /// </summary>
    Button? Seek(Component list, SKRect from, Key way)
    {
        var (pane, place) = (list.ScrollPane!, list.GlobalToLocal(from));
        var start = pane.Position;
        while (true)
        {
            var passed = place;
            passed.Offset(start - pane.Position);
            if (Ahead(list.LocalToGlobal(passed)) is { } next)
            {
                Show(next, list, start);
                return next;
            }
            if (!CanMove(list, way))
                break;
            Move(list, way, 1, animated: false);
        }
        pane.ScrollTo(start.X, start.Y, animated: false);
        return null;

        // Of another page the same row comes first, however short it is.
        Button? Ahead(SKRect at) => !pane.SnapsToPages ? Beside(at, way, list)
            : pane.Position == start ? null : Buttons(list).MinBy(button =>
            {
                var (along, aside, _, off) = Look(at, Root.Place(button), way);
                return (off >= 0, along + aside);
            });
    }

    /// <summary>What only rests keeps nobody: in a list its row may even be another one by now.</summary>
    List<Button> Buttons(Component within) =>
        [.. Stops().OfType<Button>().Where(button => button.IsWithin(within) && CanPress(button))];

    /// <summary>The whole row, and clear of where the list fades out.</summary>
    static void Show(Element reached, Component list, SKPoint from)
    {
        var row = Way(reached).Find(part => part.Parent == list)!;
        var area = SKRect.Create(row.X, row.Y, row.Width, row.Height);
        list.ScrollPane!.ScrollToView(SKRect.Inflate(area, FadingEdges.Longest, FadingEdges.Longest), 0, from);
    }

    /// <summary>What can be moved now, the frontmost first.</summary>
    IEnumerable<Component> Lists() =>
        Below(Root).Reverse().Where(part => part.ScrollPane is { MaxX: > 0 } or { MaxY: > 0 } && CanPress(part));

    static bool ShowsWhole(Element list, Element row) =>
        SKRect.Inflate(Root.Place(list), WholePixels, WholePixels).Contains(Root.Place(row));

    static bool IsScrolled(Element part) => part is Component { ScrollPane: not null };

    static IEnumerable<Component> Below(Component part) => part.Children.OfType<Component>().SelectMany(Below).Prepend(part);

    static Key Along(Component list, bool isBack) =>
        list.ScrollPane!.Axis == ScrollAxis.Vertical ? isBack ? Key.Up : Key.Down : isBack ? Key.Left : Key.Right;

    static bool CanMove(Component list, Key way) => End(list, way, 1) != list.ScrollPane!.Rest;

    static void Move(Component list, Key way, float length, bool animated)
    {
        var end = End(list, way, length);
        list.ScrollPane!.ScrollTo(end.X, end.Y, animated);
    }

    /// <summary>Where a list comes to lie, so many times further on than what is seen of it.</summary>
    static SKPoint End(Component list, Key way, float length)
    {
        var (pane, far) = (list.ScrollPane!, way is Key.Left or Key.Up ? -length : length);
        var end = pane.Rest + (way is Key.Left or Key.Right ? new SKSize(list.Width * far, 0) : new(0, list.Height * far));
        return new(Math.Clamp(end.X, 0, pane.MaxX), Math.Clamp(end.Y, 0, pane.MaxY));
    }
}
