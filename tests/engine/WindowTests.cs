/*
 * Drives windows, dialogs, touches, scrolling, focus keys and text fields on a headless host, and
 * reads what came of it from the stage, the order of the root's children or single pixels. Each
 * test starts an app and disposes it at the end, because the root, the stage and the input are
 * reached through static members of App. A test builds its parts, posts input and lets time run,
 * since fades, scrolling and double clicks depend on the clock. Open makes plain windows,
 * AddButtons three buttons in a column, AddList a list between such buttons, and Turn moves the
 * wheel by one frame.
 */
namespace Parlour.Tests.Engine;

public class WindowTests
{
    /// <summary>
    /// Gives the same name to the window and its pane, so that Order can show it. It lets no time
    /// pass, so the opening hasn't played yet on return, unlike with Toolkit.Open.
    /// </summary>
    static Window Open(bool modal, string name, int layer = 0)
    {
        var pane = new Component { Name = name, Opaque = true };
        pane.Resize(300, 300);
        var window = new Window { ContentPane = pane, Modal = modal, Name = name, SortingOrder = layer };
        window.Show();
        return window;
    }

    /// <summary>Asks while it opens, and leaves the answer to the question.</summary>
    sealed class Asking : Window
    {
        /// <summary>
        /// Opens the question in its own layer and hides itself while it is still opening, so one
        /// dialog gives way to another before either was seen.
        /// </summary>
        protected override void OnInit()
        {
            Open(true, "question", SortingOrder);
            Hide();
        }
    }

    /// <summary>
    /// The names of what is shown on the root, from the lowest to the topmost. Parts without a name
    /// are left out, and so is "leaving", the picture of a window that is on its way out.
    /// </summary>
    static string Order() =>
        string.Join(" ", App.Root.Children.Where(c => c.IsShown && c.Name.Length > 0 && c.Name != "leaving").Select(c => c.Name));

    [Fact]
    public void The_modal_layer_lies_below_the_topmost_modal_window()
    {
        using var app = Toolkit.Start();
        Open(false, "a");
        Assert.Equal("a", Order());
        var b = Open(true, "b");

        Open(false, "c");
        // The window opened last isn't modal, so it lies on top and the layer stays below b.
        Assert.Equal("a modalLayer b c", Order());
        var d = Open(true, "d");
        Assert.Equal("a b c modalLayer d", Order());
        // Showing an open window again lifts it above the others, and the layer follows because b
        // is now the topmost modal one.
        b.Show();
        Assert.Equal("a c d modalLayer b", Order());
        b.Hide();
        d.Dispose();
        // With b hidden and d disposed no modal window is left, so the layer is gone as well.
        Assert.Equal("a c", Order());
    }

    /// <summary>Also over what lies over all windows.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(10)]
    public void Around_dialogs_it_stays_dark_until_the_last_one_has_gone(int layer)
    {
        using var app = Toolkit.Start();
        // White, so that any shade shows. For layer 10 it lies at 9, above ordinary windows but
        // still below the dialogs; for layer 0 it stays at 0.
        var screen = new Graph { Surface = Surface.Plain, Color = "#FFFFFF", SortingOrder = Math.Max(0, layer - 1) };
        App.Root.AddChild(screen).Resize(Root.DesignWidth, Root.DesignHeight);
        var light = Corner();
        new Asking { ContentPane = new(), Modal = true, SortingOrder = layer }.Show();
        // Opening doesn't darken at once: without time running, the shade has yet to fade in.
        Assert.Equal(light, Corner());
        HeadlessHost.Run(1);
        var dark = Corner();
        var second = Open(true, "second", layer);
        // The second dialog finds the shade in place. A fade that began anew would make this
        // picture lighter.
        Assert.Equal(dark, Corner());
        second.Hide();
        Assert.Equal(dark, Corner());
        App.Root.TopWindow!.Hide();
        HeadlessHost.Run(0.03f);
        // Shortly after the last dialog has been hidden the corner is strictly between dark and
        // light, so the shade fades instead of vanishing.
        Assert.InRange(Corner(), dark + 1, light - 1);
        HeadlessHost.Run(1);
        Assert.Equal(light, Corner());

        static int Corner()
        {
            using var picture = HeadlessHost.Picture();
            using var pixels = SKBitmap.FromImage(picture);
            return pixels.GetPixel(2, 2).Green;
        }
    }

    /// <summary>
    /// The first dialog closes before the second one opens, after it, or not at all.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void Where_one_dialog_follows_another_nothing_blinks(bool closesBefore, bool closesAfter)
    {
        using var app = Toolkit.Start();
        var first = White();
        HeadlessHost.Run(1);
        // Taken when the first dialog stands alone and its opening is over: the measure for the
        // frames that follow.
        var (bright, dark) = Look();
        if (closesBefore)
            first.Hide();
        White();
        if (closesAfter)
            first.Hide();
        // What the other covers leaves no picture over it.
        Assert.Equal(closesBefore, App.Root.GetChild("leaving") != null);

        for (var i = 0; i < 20; i++)
        {
            var (inside, around) = Look();
            // Inside, one white dialog may fade into the other and lose up to a quarter of its
            // brightness on the way. Around them the shade mustn't change by a single step.
            Assert.InRange(inside, bright * 0.75f, bright);
            Assert.Equal(dark, around);
            HeadlessHost.Run(Time.Step);
        }

        // A modal window with a white ground, since the bare pane of Open gives the pixel inside
        // nothing bright to compare.
        static Window White()
        {
            var window = Open(true, "dialog");
            window.ContentPane!.AddChild(new Graph { Surface = Surface.Plain, Color = "#FFFFFF" }).Resize(300, 300);
            return window;
        }

        // One pixel lies inside the 300 by 300 dialog, the other near the far corner of the screen
        // where only the shade reaches.
        static (int Inside, int Around) Look()
        {
            using var picture = HeadlessHost.Picture();
            using var pixels = SKBitmap.FromImage(picture);
            return (pixels.GetPixel(150, 150).Green, pixels.GetPixel(600, 1100).Green);
        }
    }

    [Fact]
    public void A_window_is_as_large_as_its_content()
    {
        using var app = Toolkit.Start();
        var (first, second) = (new Component(), new Component());
        first.Resize(100, 50);
        second.Resize(200, 100);
        var window = new Window { ContentPane = first };
        // The window follows its content when that changes its size: 50 becomes 80 without another
        // call.
        first.Height = 80;
        Assert.Equal(80, window.Height);
        window.ContentPane = second;
        // The old content no longer belongs to the window, so its new height must not show: the
        // window stays at 200 by 100.
        first.Height = 90;
        Assert.Equal((200, 100), (window.Width, window.Height));
    }

    [Fact]
    public void A_panel_stands_on_its_window_and_ends_with_it()
    {
        using var app = Toolkit.Start();
        var a = Open(false, "a");
        // Attached to a, the panel goes directly above it, shares its being hidden and shown, and
        // is disposed with it.
        var panel = App.Root.Attach(new Component { Name = "panel" }, a);
        Open(true, "b");

        Assert.Equal("a panel modalLayer b", Order());
        // The panel is no window, and the modal b was opened last, so b is the top one.
        Assert.Equal("b", App.Root.TopWindow!.Name);
        a.Hide();
        Assert.Equal("modalLayer b", Order());
        // Showing a again lifts it with its panel above b. It isn't modal, so the layer stays
        // below b.
        a.Show();
        Assert.Equal("modalLayer b a panel", Order());
        a.Dispose();
        Assert.True(panel.IsDisposed);
    }

    [Fact]
    public void What_stands_on_the_root_itself_can_have_the_screen_for_itself()
    {
        using var app = Toolkit.Start();
        var a = Open(true, "a");
        App.Root.Attach(new Component { Name = "panel" }, a);
        App.Root.AddChild(new Component { Name = "game" });
        // Hides the windows already open with their panels and modal layer, and those that open
        // later. What was added to the root itself stays.
        App.Root.ShowsWindows = false;
        Open(true, "late");
        Assert.Equal("game", Order());
        // Disposed while windows are hidden, a must not come back with the others. The late one
        // does, and brings the modal layer with it.
        a.Dispose();
        App.Root.ShowsWindows = true;
        Assert.Equal("game modalLayer late", Order());
    }

    [Fact]
    public void A_button_may_close_the_window_it_stands_in_and_nobody_clicks_through_a_window()
    {
        using var app = Toolkit.Start();
        var below = Open(false, "below");
        var clicks = 0;
        below.ContentPane!.Click.Add(() => clicks++);
        var window = Open(false, "window");
        var button = window.ContentPane!.AddChild(new Button());
        button.Resize(100, 60);
        button.Click.Add(window.Dispose);
        // The handler before this one disposes the window, yet this one still has to run. The 10
        // tells its share apart from the 1 that a click on the window below would add.
        button.Click.Add(() => clicks += 10);
        HeadlessHost.Click(button);
        Assert.True(window.IsDisposed);
        Assert.Equal(10, clicks);

        // The second half of a double click isn't for what has come to light.
        HeadlessHost.Click(new SKPoint(50, 30));
        Assert.Equal(10, clicks);
        // After this pause a click at the same place is a new one and reaches the window below: 10
        // becomes 11.
        HeadlessHost.Run(0.3f);
        HeadlessHost.Click(new SKPoint(50, 30));
        Assert.Equal(11, clicks);
    }

    /// <summary>
    /// Sideways, a slip of 14 is still a click and one of 40 is none. Where a Carry follows the
    /// finger, 4 is a click and 14 is none. A list that scrolls up and down takes nothing from a
    /// slip of 14 to the side.
    /// </summary>
    [Theory]
    [InlineData(14, false, 1)]
    [InlineData(40, false, 0)]
    [InlineData(4, true, 1)]
    [InlineData(14, true, 0)]
    [InlineData(14, false, 1, true)]
    public void A_touch_that_slips_is_a_click_but_one_that_moves_is_none(float far, bool isFollowed, int clicks, bool isList = false)
    {
        using var app = Toolkit.Start();
        var pane = Open(false, "a").ContentPane!;
        var heard = 0;
        pane.Click.Add(() => heard++);
        // The Carry attaches itself to the pane when it is made, so the reference needn't be kept.
        if (isFollowed)
            _ = new Carry(pane);
        if (isList)
            pane.MakeScroll(ScrollAxis.Vertical).ContentSize = new(300, 1000);
        HeadlessHost.Drag(new(50, 50), new(50 + far, 50));
        Assert.Equal(clicks, heard);
    }

    /// <summary>
    /// How far the finger moves down, and what may take the touch. A list that can scroll takes it
    /// somewhere between 14 and 20, a draggable button between 4 and 14. With a short list or a
    /// swipe, as with nothing, 40 still counts and 70 doesn't.
    /// </summary>
    [Theory]
    [InlineData("", 14, 1)]
    [InlineData("", 50, 1)]
    [InlineData("", 70, 0)]
    [InlineData("edge", 14, 1)]
    [InlineData("edge", 24, 0)]
    [InlineData("list", 14, 1)]
    [InlineData("list", 20, 0)]
    [InlineData("short list", 40, 1)]
    [InlineData("short list", 70, 0)]
    [InlineData("swipe", 40, 1)]
    [InlineData("swipe", 70, 0)]
    [InlineData("drag", 4, 1)]
    [InlineData("drag", 14, 0)]
    [InlineData("focus", 14, 0)]
    public void A_press_counts_that_ends_on_its_button_unless_something_else_took_the_touch(string taker, float far, int clicks)
    {
        using var app = Toolkit.Start();
        var pane = Open(false, "a").ContentPane!;
        var button = pane.AddChild(new Button { IsDraggable = taker == "drag" });
        button.Resize(100, 100);
        // The button is 100 high. From 90, a slip of 14 ends at 104, just beside it, and still
        // counts, while 24 ends at 114 and doesn't. The others begin at 10, so that even 70 ends
        // on the button.
        var (heard, start) = (0, taker == "edge" ? 90 : 10);
        // Where a whole row can be pressed, a slip off its button still means the row.
        pane.Click.Add(() => heard++);
        // In a pane 300 high, content of 1000 can scroll and content of 100 can't, so the short
        // list leaves the touch to the button.
        if (taker is "list" or "short list")
            pane.MakeScroll(ScrollAxis.Vertical).ContentSize = new(300, taker == "list" ? 1000 : 100);
        if (taker == "swipe")
            _ = new Swipe(pane);

        // The finger stays down after this, so the pause can come in the middle of the press, and
        // the release follows apart.
        HeadlessHost.Hold(new(50, start), new(50, start + far));
        if (taker == "focus")
            App.Current.Pause(true);
        App.Input.PostRelease(new(50, start + far));
        HeadlessHost.Run(0.1f);
        Assert.Equal(clicks, heard);
    }

    /// <summary>Also where the release comes without a move before it.</summary>
    [Theory]
    [InlineData(2, "upper")]
    [InlineData(12, "upper")]
    [InlineData(30, "")]
    [InlineData(150, "")]
    public void Where_buttons_touch_a_press_that_slips_to_the_next_one_counts_where_it_came_down(float far, string expected)
    {
        // The upper button ends at 100 and the press comes down at 99. A slip of 2 or 12 already
        // ends on the lower button but counts for the upper one; 30 ends on the lower one, too,
        // and counts for neither; 150 ends at 249, below both.
        using var app = Toolkit.Start();
        var (pane, heard) = (Open(false, "a").ContentPane!, "");
        foreach (var (i, name) in new[] { "upper", "lower" }.Index())
        {
            var button = pane.AddChild(new Button { Width = 100, Height = 100, Y = i * 100 });
            button.Click.Add(() => heard += name);
        }
        foreach (var hasMove in new[] { true, false })
        {
            heard = "";
            App.Input.PostPress(new(50, 99));
            HeadlessHost.Run(0.1f);
            if (hasMove)
                App.Input.PostMove(new(50, 99 + far));
            App.Input.PostRelease(new(50, 99 + far));
            // A whole second keeps the second round's press from being taken for the other half of
            // a double click.
            HeadlessHost.Run(1);
            Assert.Equal(expected, heard);
        }
    }

    /// <summary>
    /// The button is 80 high and its lip adds 8. A press at 79 is on the button, 87 on the lip, and
    /// 89 below both.
    /// </summary>
    [Theory]
    [InlineData(79, 1)]
    [InlineData(87, 1)]
    [InlineData(89, 0)]
    // What the button lets through isn't for its lip, either.
    [InlineData(79, 0, true)]
    public void A_press_on_the_lip_below_a_button_counts(float y, int clicks, bool isCut = false)
    {
        using var app = Toolkit.Start();
        var (button, heard) = (Open(false, "a").ContentPane!.AddChild(new Button { Width = 200, Height = 80 }), 0);
        // The mask covers the left 50 of 200. The press at x = 100 lies outside it, so it goes
        // through the button and its lip alike.
        if (isCut)
            button.Mask = button.AddChild(new Graph { Width = 50, Height = 80 });
        button.AddChild(new Graph { Width = 200, Height = 80, Surface = Surface.Tile, Lip = 8 });
        button.Click.Add(() => heard++);
        HeadlessHost.Click(new SKPoint(100, y));
        Assert.Equal(clicks, heard);
    }

    /// <summary>However far the hand slips. The other half of that double click is none, either.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(15)]
    [InlineData(25)]
    [InlineData(59)]
    [InlineData(90)]
    public void What_is_final_is_pressed_by_no_click_that_only_brings_the_window_back(float far)
    {
        using var app = Toolkit.Start();
        var button = Open(false, "a").ContentPane!.AddChild(new Button { Width = 200, Height = 100, IsFinal = true });
        var (clicks, begun) = (0, 0);
        button.Click.Add(() => clicks++);
        button.TouchBegin.Add(() => begun++);
        // Losing the focus and getting it back makes the next touch one that only brings the
        // window back.
        app.Pause(true);
        app.Pause(false);
        // Up to 59 the button hears nothing at all. At 90 the touch begins for it after all, but
        // still ends without a click.
        HeadlessHost.Drag(new(20, 50), new(20 + far, 50));
        HeadlessHost.Run(0.2f);
        HeadlessHost.Click(new SKPoint(20, 50));
        // A finger that goes on has something in mind, such as to carry it.
        Assert.Equal((0, far > 60 ? 1 : 0), (clicks, begun));
        // By now the double click is over, so a third press counts as the first real one.
        HeadlessHost.Run(0.2f);
        HeadlessHost.Click(new SKPoint(20, 50));
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void A_swipe_that_comes_in_from_beside_counts_from_there()
    {
        using var app = Toolkit.Start();
        var ways = new List<Direction>();
        new Swipe(Open(false, "a").ContentPane!).Turned += ways.Add;
        HeadlessHost.Drag(new(150, 150), new(150, 50));
        // Begins at 500, to the right of the 300 wide window, and moves on inside it from the edge
        // to 200: far enough for a swipe to the left.
        HeadlessHost.Drag(new(500, 250), new(200, 250));
        // Of these 240 only the last 40, from the lower edge at 300 to 260, lie inside. That is
        // too short, so no third direction follows.
        HeadlessHost.Drag(new(200, 500), new(200, 260));
        Assert.Equal([Direction.Up, Direction.Left], ways);
    }

    [Theory]
    [InlineData(true, 50, 1)]
    [InlineData(false, 100, 0)]
    public void A_dialog_that_opens_over_a_finger_ends_its_touch(bool isDialog, float way, int ends)
    {
        using var app = Toolkit.Start();
        var (swipe, heard) = (new Swipe(Open(false, "a").ContentPane!), 0);
        swipe.End.Add(() => heard++);
        HeadlessHost.Hold(new(50, 50), new(100, 50));
        Open(isDialog, "b");
        App.Input.PostMove(new(150, 50));
        HeadlessHost.Run(0.1f);
        // The finger has moved by 50 when b opens. A dialog ends the touch there, so the move to
        // 150 adds nothing; an ordinary window lets it go on to 100.
        Assert.Equal((way, ends), (swipe.Offset.X, heard));
        App.Input.PostRelease(new(150, 50));
        HeadlessHost.Run(0.1f);
        // The release ends a touch that still lasts, but must not end a second time one that the
        // dialog has already ended.
        Assert.Equal(1, heard);
    }

    [Fact]
    public void A_dragged_list_scrolls_runs_on_and_presses_no_row()
    {
        using var app = Toolkit.Start();
        var pane = Toolkit.Open<UI.Sample.UICounter>();
        var pressed = 0;
        pane.rows.ItemRenderer = (i, row) => ((Label)row).Title = $"Row {i}";
        pane.rows.ItemCount = 20;

        pane.rows.ItemClick.Add(() => pressed++);
        HeadlessHost.Drag(new(300, 900), new(300, 700));
        HeadlessHost.Run(1);
        // The finger moved the list by 200. Being further than that a second later, it has run on
        // after the release.
        Assert.True(pane.rows.ScrollPane!.PosY > 200);
        Assert.Equal(0, pressed);
        // Rows follow each other every 88, so the division gives the row at the upper edge. Two
        // further down, a row lies wholly in the view of 440.
        var inView = (int)(pane.rows.ScrollPane.PosY / 88) + 2;
        HeadlessHost.Click(pane.rows.GetChildAt(inView));
        Assert.Equal(1, pressed);
        Assert.Equal(inView, pane.rows.SelectedIndex);
        // A row that the edge cuts comes into view.
        pane.rows.ScrollPane.PosY = 400;
        HeadlessHost.Click(pane.rows.GetChildAt(9));
        HeadlessHost.Run(1);
        // Row 9 reaches from 792 to 868, while the view at 400 ends at 840. The list moves just
        // far enough to show its lower edge: 868 - 440 = 428.
        Assert.Equal(9 * 88 + 76 - 440, pane.rows.ScrollPane.PosY);
        Assert.Equal([9], pane.rows.Selection);
        // Pulls down by 540 in all, more than the 428 that the list can go back. It may not rest
        // beyond its beginning and has to come back to 0.
        HeadlessHost.Drag(new(300, 560), new(300, 960), new(300, 1100));
        HeadlessHost.Run(1);
        Assert.Equal(0, pane.rows.ScrollPane.PosY);
    }

    /// <summary>
    /// The first move is 60 by 45. Where the 60 goes sideways the page takes the touch, where it
    /// goes up the list does.
    /// </summary>
    [Theory]
    [InlineData(240, 255, true)]
    [InlineData(255, 240, false)]
    public void Of_a_list_on_a_page_the_one_moves_that_a_drag_begins_with(float x, float y, bool isPage)
    {
        using var app = Toolkit.Start();
        var (page, list) = (new Component(), new Component());
        App.Root.AddChild(page).AddChild(list);
        var (across, down) = (page.MakeScroll(ScrollAxis.Horizontal), list.MakeScroll(ScrollAxis.Vertical));
        page.Resize(400, 400);
        list.Resize(400, 400);
        // Both could scroll both ways by size, so only the axis and the beginning of the drag
        // decide between them.
        across.ContentSize = down.ContentSize = new(2000, 2000);
        // Then the finger turns.
        HeadlessHost.Hold(new(300, 300), new(x, y), isPage ? new(x, 50) : new(50, y));
        Assert.Equal((isPage, !isPage), (across.PosX > 0, down.PosY > 0));
        // The next touch may move the other one.
        App.Input.PostRelease(new(x, y));
        // Swapping x and y begins the second drag in the other direction. What the first one moved
        // keeps its place, so both have moved now.
        HeadlessHost.Hold(new(300, 300), new(y, x));
        Assert.True(across.PosX > 0 && down.PosY > 0);
    }

    /// <summary>
    /// Either way the wheel turns by 5 notches in all, and at 90 a notch the list comes to rest at
    /// 450.
    /// </summary>
    [Theory]
    [InlineData(5, 1)]
    [InlineData(25, 0.2f)]
    public void Quick_steps_of_the_wheel_add_up_and_move_a_list_from_the_first_on(int count, float each)
    {
        using var app = Toolkit.Start();
        var rows = Toolkit.Open<UI.Sample.UICounter>().rows;
        rows.ItemCount = 50;
        var pane = rows.ScrollPane!;
        var places = Enumerable.Range(0, count).Select(_ => Turn(rows, -each)).ToList();
        // Places that are sorted and without repeats equal themselves only if the list moved
        // further down with each step, the first included.
        Assert.Equal(places.Distinct().Order(), places);
        HeadlessHost.Run(0.4f);
        Assert.Equal(450, pane.PosY, 0.01f);

        // Beyond the end nothing adds up, and a list that grows short on the way ends with its last row.
        for (var i = 0; i < 500; i++)
            Turn(rows, -each);
        // The 500 turns before went far beyond the end. If they had been added up, one step back
        // wouldn't show; it has to lead to 90 times the step above the end.
        Turn(rows, each);
        HeadlessHost.Run(0.4f);
        Assert.Equal(pane.MaxY - 90 * each, pane.PosY, 0.01f);
        rows.ScrollToView(0);
        // Together these turns make one notch, which is on its way to 90 when the list is cut to 6
        // rows.
        for (var i = 0; i < 1 / each; i++)
            Turn(rows, -each);
        rows.ItemCount = 6;
        HeadlessHost.Run(0.4f);
        // Six rows are 6 * 88 - 12 = 516 high and the view 440, so the list ends at 76, short of
        // the 90 it was heading for.
        Assert.Equal(6 * 88 - 12 - 440, pane.PosY);

        // A finger that holds the list doesn't lose it.
        HeadlessHost.Hold(new(300, 700), new(300, 740));
        var held = pane.PosY;
        Turn(rows, each);
        // Two turns of the wheel leave the list where the finger holds it.
        Assert.Equal(held, Turn(rows, each));
    }

    [Fact]
    public void Pages_never_rest_half_way_and_turn_by_no_slip()
    {
        using var app = Toolkit.Start();
        var pages = App.Root.AddChild(new Component());
        pages.Resize(400, 400);
        var pane = pages.MakeScroll(ScrollAxis.Horizontal);
        (pane.SnapsToPages, pane.ContentSize) = (true, new(1600, 400));
        Turn(pages, -1);
        // This tiny step comes while the page is turning. It must neither stop it half way nor
        // turn another: the first notch alone leads to 400.
        Turn(pages, -0.02f);
        HeadlessHost.Run(0.4f);
        Assert.Equal(400, pane.PosX);

        // A finger that comes down on the way stops them only as long as it stays.
        HeadlessHost.Drag(new(300, 200), new(200, 200));
        // Comes while the pages are moving to 800. The press stops them, and the release has to
        // send them on to a whole page.
        HeadlessHost.Click(new SKPoint(300, 300));
        HeadlessHost.Run(0.4f);
        Assert.Equal(800, pane.PosX);
        // A drag of 28 is a slip: the page springs back to 800, where the drag of 100 above turned
        // one.
        HeadlessHost.Drag(new(300, 200), new(272, 200));
        HeadlessHost.Run(0.4f);
        Assert.Equal(800, pane.PosX);
    }

    /// <summary>What a wheel tells frame by frame, in notches, and how many pages that turns.</summary>
    public static TheoryData<int, float[]> Swipes
    {
        get
        {
            // A notch is one full step and 11 frames of rest. The fingers give 0.3 in each of 30
            // frames, 9 notches in all, and still mean one page. A flick gains speed for three
            // frames and then fades by 4 % a frame.
            float[] notch = [1, .. new float[11]], fingers = Run(30, 0.3f, 1), flick = [0.1f, 0.4f, 1.2f, .. Run(25, 3, 0.96f)];
            // Fingers that move by fits and starts: the frames of rest within must not split one
            // swipe into several.
            float[] uneven = [0.1f, 0.4f, 0.1f, 0, 0.7f, 0.2f, 0, 0, 0.3f, 0.1f];
            // The number is the pages turned, with forward positive. Three notches turn three
            // pages, as each is a swipe of its own; a notch and one back six frames later cancel
            // each other out.
            return new()
            {
                { 3, [.. notch, .. notch, .. notch] },
                { 0, [.. notch[..6], -1] },
                { 1, fingers },
                { 0, [.. fingers, .. Back(fingers)] },
                { 1, [-0.1f, .. fingers] },
                { 1, [.. fingers, -0.1f] },
                { 1, [.. uneven, .. uneven, .. uneven, .. uneven] },
                { 1, Run(120, 3, 0.96f) },
                { 0, [.. Run(60, 3, 0.96f), .. Back(fingers)] },
                { 4, [.. flick, .. flick, 0, 0, 0, .. flick, .. flick] },
                // Fingers that gain speed, at once or after a while.
                { 1, [.. Run(7, 0.05f, 2), .. Run(60, 3, 0.96f)] },
                { 1, [.. uneven, .. uneven, .. uneven, .. Run(5, 0.6f, 2), .. Run(60, 8, 0.96f)] },
            };

            // Each value is the one before times the factor: 1 keeps the speed, less lets it fade,
            // more raises it. Run(7, 0.05f, 2) climbs from 0.05 to 3.2.
            static float[] Run(int count, float first, float fading) =>
                [.. Enumerable.Range(0, count).Select(i => first * MathF.Pow(fading, i))];
            // Turns the direction of the steps around but keeps their order.
            static float[] Back(float[] steps) => [.. steps.Select(step => -step)];
        }
    }

    [Theory]
    [MemberData(nameof(Swipes))]
    public void Each_swipe_turns_one_page_however_long_it_runs_on(int pages, float[] steps)
    {
        using var app = Toolkit.Start();
        var book = App.Root.AddChild(new Component());
        book.Resize(400, 400);
        var pane = book.MakeScroll(ScrollAxis.Horizontal);
        (pane.SnapsToPages, pane.ContentSize, pane.PosX) = (true, new(4000, 400), 1200);
        // The wheel counts the other way round from the table, so the sign changes. The book
        // starts at 1200, the fourth of ten pages, and has room both ways: 4 pages forward end at
        // 2800.
        foreach (var step in steps)
            Turn(book, -step);
        HeadlessHost.Run(0.4f);
        Assert.Equal(1200 + 400 * pages, pane.PosX);
    }

    /// <summary>Turns the wheel over something, and answers where it has scrolled to a frame later.</summary>
    static float Turn(Component over, float steps)
    {
        App.Input.PostWheel(over.LocalToGlobal(new SKPoint(100, 100)), steps);
        HeadlessHost.Run(Time.Step);
        // Tests of horizontal pages ignore this answer and read PosX themselves.
        return over.ScrollPane!.PosY;
    }

    [Fact]
    public void Tab_and_enter_press_the_top_windows_buttons()
    {
        using var app = Toolkit.Start();
        var pane = Toolkit.Open<UI.Sample.UICounter>();
        var pressed = 0;
        pane.btnAdd.Click.Add(() => pressed++);
        // Nothing has the focus yet, and Enter alone must not pick a button.
        HeadlessHost.Press(Key.Enter);
        Assert.Equal(0, pressed);
        HeadlessHost.Press(Key.Tab);
        HeadlessHost.Press(Key.Enter);
        Assert.Equal(1, pressed);
        // However long a key is held, it is one press.
        App.Input.PostKey(Key.Enter, repeat: true);
        App.Input.PostKey(Key.Space, repeat: true);
        HeadlessHost.Run(0.1f);
        Assert.Equal(1, pressed);

        // What a dialog covers can't be pressed, not even by a key.
        new Window { ContentPane = Package.CreateObject("Sample", "Counter"), Modal = true }.Show();
        // The button behind still had the focus when the dialog came. Enter must not reach it
        // there.
        HeadlessHost.Press(Key.Enter);
        Assert.Equal(1, pressed);
    }

    [Fact]
    public void Tab_leads_from_a_text_field_to_the_next_one_first()
    {
        using var app = Toolkit.Start();
        var screen = App.Root.AddChild(new Component());
        Element[] stops = [new Button(), new TextInput(), new Button(), new TextInput(), new Button()];
        foreach (var (i, stop) in stops.Index())
        {
            (stop.Width, stop.Height, stop.Y) = (200, 60, 100 * i);
            screen.AddChild(stop);
        }
        HeadlessHost.Click(stops[1]);
        // From the field 1, Tab passes over the button 2 to the field 3. No field follows there,
        // so the button 4 is next, and then it begins again with 0 and 1.
        Assert.Equal([3, 4, 0, 1], Enumerable.Range(0, 4).Select(_ => Tab()));
        // Backwards the same holds: from the field 3 it goes to the field 1 and not to the button
        // 2 between them.
        Assert.Equal([0, 4, 3, 1, 0], Enumerable.Range(0, 5).Select(_ => Tab(KeyModifiers.Shift)));

        int Tab(KeyModifiers modifiers = KeyModifiers.None)
        {
            HeadlessHost.Press(Key.Tab, modifiers);
            // Gives -1 where nothing, or something outside the array, has the focus.
            return Array.IndexOf(stops, App.Stage.Focus);
        }
    }

    [Fact]
    public void Arrow_keys_lead_to_the_nearest_button_on_their_side()
    {
        using var app = Toolkit.Start();
        var screen = App.Root.AddChild(new Component { IsPlayed = true });
        // The second stands a hair lower than the first, and the last a little aside.
        (float X, float Y)[] places = [(0, 0), (150, 3), (0, 200), (150, 200), (100, 400)];
        foreach (var (x, y) in places)
        {
            var button = screen.AddChild(new Button());
            button.MoveTo(x, y);
            button.Resize(80, 60);
        }

        // Without a focus they belong to the game.
        Assert.Equal(-1, Press(Key.Down));
        Press(Key.Tab);
        Key[] way = [Key.Down, Key.Right, Key.Up, Key.Left, Key.Left, Key.Up, Key.Down, Key.Down, Key.Down, Key.Up];
        // Left from 1 finds 0 although that stands 3 higher, and where nothing lies ahead the
        // focus stays. Up from the last, whose middle is at 140, goes to 3 with its middle at 190
        // rather than to 2 at 40.
        Assert.Equal([2, 3, 1, 0, 0, 0, 2, 4, 4, 3], way.Select(Press));
        // Whoever takes the mouse has the arrows back for the game.
        HeadlessHost.Click(new SKPoint(500, 900));
        Assert.Equal(-1, Press(Key.Up));

        int Press(Key key)
        {
            HeadlessHost.Press(key);
            return App.Stage.Focus is { } focus ? screen.GetChildIndex(focus) : -1;
        }
    }

    [Fact]
    public void What_lies_further_aside_than_ahead_is_in_another_direction()
    {
        using var app = Toolkit.Start();
        var screen = App.Root.AddChild(new Component());
        // The last one is so wide that it lies across the way.
        (float X, float Y, float Width)[] places = [(0, 300, 80), (100, 0, 80), (0, 400, 600)];
        foreach (var (x, y, width) in places)
        {
            var button = screen.AddChild(new Button { X = x, Y = y });
            button.Resize(width, 60);
        }
        HeadlessHost.Press(Key.Tab);
        // Right from 0 leads nowhere: 1 lies 100 to the right but 300 up, so Up is what finds it.
        // The wide one begins below 0, so Down reaches it, and Up from there leads back to 0 and
        // not on to 1.
        Assert.Equal([0, 1, 0, 2, 0], new[] { Key.Right, Key.Up, Key.Down, Key.Down, Key.Up }.Select(key =>
        {
            HeadlessHost.Press(key);
            return screen.GetChildIndex(App.Stage.Focus!);
        }));
    }

    /// <summary>The second row has its only button far aside, and the first one only a small one.</summary>
    [Fact]
    public void Up_and_down_pass_over_no_row_and_end_only_at_the_last_one()
    {
        using var app = Toolkit.Start();
        var screen = App.Root.AddChild(new Component());
        (float X, float Y, float Width, float Height)[] places =
            [(20, 20, 64, 64), (408, 384, 192, 95), (20, 524, 294, 327), (20, 872, 600, 127)];
        foreach (var (x, y, width, height) in places)
            screen.AddChild(new Button { X = x, Y = y }).Resize(width, height);
        HeadlessHost.Press(Key.Tab);
        Key[] way = [Key.Down, Key.Down, Key.Down, Key.Down, Key.Up, Key.Up, Key.Up, Key.Up];
        // From 0 the button at the far right comes first, though another lies straight below,
        // because its row comes before that one. At both ends one more press changes nothing.
        Assert.Equal([1, 2, 3, 3, 2, 1, 0, 0], way.Select(key =>
        {
            HeadlessHost.Press(key);
            return screen.GetChildIndex(App.Stage.Focus!);
        }));
    }

    [Fact]
    public void A_card_is_not_reached_before_the_button_that_it_carries()
    {
        using var app = Toolkit.Start();
        var screen = App.Root.AddChild(new Component());
        var card = screen.AddChild(new Button { Name = "card", Width = 600, Height = 290 });
        card.AddChild(new Button { Name = "button", X = 20, Y = 150, Width = 560, Height = 100 });
        App.Stage.Focus = screen.AddChild(new Button { Name = "below", Y = 500, Width = 600, Height = 80 });
        // From below, Up first reaches the button inside the card and then the card itself. Down
        // goes the same way back, so the card lies beyond its button from there.
        Assert.Equal(["button", "card", "button", "below"], Array.ConvertAll([Key.Up, Key.Up, Key.Down, Key.Down], key =>
        {
            HeadlessHost.Press(key);
            return App.Stage.Focus?.Name;
        }));
    }

    [Fact]
    public void Where_the_arrow_keys_play_the_first_one_does_and_takes_the_focus_away()
    {
        using var app = Toolkit.Start();
        var (screen, dialog) = (App.Root.AddChild(new Component { ArrowsPlay = true }), new Component { Y = 200 });
        foreach (var part in new[] { screen, dialog })
            for (var i = 0; i < 2; i++)
                part.AddChild(new Button { X = i * 100 }).Resize(80, 60);
        // Tab has given a button the focus, but on a screen where arrows play the key still goes
        // to the game, and the focus is gone.
        Assert.Equal((true, null), Press(Key.Right));
        // What lies beside it has the arrow keys for its buttons.
        App.Root.AddChild(dialog);
        // The dialog doesn't play by arrows. Tab leads into it, Right moves on to its second
        // button, and the game doesn't get to see the key.
        Assert.Equal((false, dialog.GetChildAt(1)), Press(Key.Right));

        (bool, Element?) Press(Key key)
        {
            HeadlessHost.Press(Key.Tab);
            App.Input.PostKey(key);
            // A single step, because WentDown is asked about the frame in which the key came.
            HeadlessHost.Run(Time.Step);
            return (App.Input.WentDown(key), App.Stage.Focus);
        }
    }

    /// <summary>
    /// Everybody sees the lead button, and goes on from there. Where there is none, the first key only shows the focus. Some offers have no
    /// other "no" than their cross: also who comes by keys doesn't begin at the price.
    /// </summary>
    [Theory]
    [InlineData(1, Key.Up, 0)]
    [InlineData(1, Key.Down, 2)]
    [InlineData(1, Key.Left, 1)]
    [InlineData(null, Key.Down, 1)]
    [InlineData(1, Key.Left, 1, true)]
    public void The_first_arrow_key_leads_on_from_the_lead_button(int? lead, Key key, int expected, bool isCross = false)
    {
        using var app = Toolkit.Start();
        // Makes the player one who comes by keys before the buttons appear.
        if (isCross)
            HeadlessHost.Press(Key.Enter);
        var buttons = AddButtons(lead);
        (buttons[0].IsWayOut, buttons[1].IsWayOut) = (true, isCross);
        // From the lead 1, Up goes to 0 although that is a way out, and Down to 2. Nothing lies to
        // the left, so there the lead itself gets the focus. Without a lead the first key stops at
        // the first button that is no way out.
        HeadlessHost.Press(key);
        Assert.Equal(buttons[expected], App.Stage.Focus);
    }

    [Theory]
    [InlineData("a game is played", false)]
    [InlineData("a pop-up lies over a game", true)]
    [InlineData("all leads away", false)]
    [InlineData("names are typed", true)]
    public void An_arrow_key_starts_a_focus_only_where_nothing_else_wants_it(string where, bool starts)
    {
        using var app = Toolkit.Start();
        // Both the game and the pop-up case have "game" in their names, so both begin on a played
        // screen.
        var place = App.Root.AddChild(new Component { IsPlayed = where.Contains("game") });
        if (where.Contains("pop-up"))
        {
            // The game below gets buttons, too, so the focus has to choose those of the pop-up,
            // which the variable holds further down.
            AddButtons(place: place);
            place = place.AddChild(new Component());
        }
        if (where == "names are typed")
            place.AddChild(new TextInput { Y = 400 }).Resize(200, 60);
        var buttons = AddButtons(place: place);
        // Where each button leads away, an arrow key finds none to begin with. The focus would
        // make the next Enter leave the place.
        Array.ForEach(buttons, button => button.IsWayOut = where == "all leads away");
        HeadlessHost.Press(Key.Down);
        Assert.Equal(starts ? buttons[0] : null, App.Stage.Focus);
    }

    /// <summary>The second page is the last one, and has buttons of its own.</summary>
    [Fact]
    public void Left_and_right_turn_pages_where_no_button_lies_that_way_and_up_and_down_lead_on()
    {
        using var app = Toolkit.Start();
        var screen = App.Root.AddChild(new Component());
        Component[] pages = [screen.AddChild(new Component()), screen.AddChild(new Component())];
        var rows = Array.ConvertAll(pages, page => AddButtons(place: page));
        // Buttons that belong to a key of their own: an arrow that finds no button on its side
        // presses them.
        Button[] turning = [new() { Key = Key.Left, Y = 400 }, new() { Key = Key.Right, Y = 500 }];
        Array.ForEach(turning, button => screen.AddChild(button).Resize(200, 60));
        turning[0].Click.Add(() => Turn(0));
        turning[1].Click.Add(() => Turn(1));
        // Begins on the first page, with its way further back disabled.
        Turn(0);

        // Behind the last page the key rests, and no other one does.
        Assert.Equal([(1, null), (1, null), (1, rows[1][0])], Press(Key.Right, Key.Right, Key.Down));
        // A focus keeps its place.
        Assert.Equal([(1, rows[1][1]), (0, rows[0][1]), (1, rows[1][1])], Press(Key.Down, Key.Left, Key.Right));

        // Shows one page and enables the button that leads to the other. On the last page Right is
        // therefore disabled and does nothing.
        void Turn(int to)
        {
            for (var i = 0; i < 2; i++)
                (pages[i].Visible, turning[i].Enabled) = (i == to, i != to);
        }

        (int, Element?)[] Press(params Key[] keys) => Array.ConvertAll(keys, key =>
        {
            HeadlessHost.Press(key);
            return (pages[0].Visible ? 0 : 1, App.Stage.Focus);
        });
    }

    /// <summary>After two seconds he means the button, however quickly he presses on.</summary>
    [Theory]
    [InlineData(0.3f, 6)]
    [InlineData(0.45f, 4)]
    [InlineData(1.1f, 0)]
    public void Who_plays_on_by_arrow_keys_is_led_to_a_button_in_the_end(float pause, int inVain)
    {
        using var app = Toolkit.Start();
        App.Root.AddChild(new Component { IsPlayed = true }).AddChild(new Button()).Resize(200, 60);
        // This key goes to the game, so the player counts as one who plays by arrows when the
        // buttons come.
        HeadlessHost.Press(Key.Down);
        AddButtons();
        var presses = 0;
        for (; App.Stage.Focus == null && presses < 20; presses++)
        {
            // Two steps are taken off so that the presses lie about the given pause apart.
            HeadlessHost.Run(pause - 2 * Time.Step);
            HeadlessHost.Press(Key.Down);
        }
        // The loop counts the press that reached the button as well, hence the 1 less. At 0.3
        // seconds, 6 presses take 1.8 and the seventh passes two seconds; at 0.45 the fifth does.
        // With 1.1 seconds between them the first one succeeds.
        Assert.Equal(inVain, presses - 1);
    }

    [Theory]
    [InlineData("nothing", false)]
    [InlineData("a click", true)]
    [InlineData("another key", true)]
    public void Who_still_plays_by_arrow_keys_is_led_to_no_button_that_comes_until_something_else_is_pressed(string between, bool starts)
    {
        using var app = Toolkit.Start();
        App.Root.AddChild(new Component { IsPlayed = true }).AddChild(new Button()).Resize(200, 60);
        HeadlessHost.Press(Key.Down);
        var buttons = AddButtons();
        // The click lands on an empty spot. It is enough that something else was pressed for the
        // next arrow to mean the buttons.
        if (between == "a click")
            HeadlessHost.Click(new SKPoint(500, 900));
        if (between == "another key")
            HeadlessHost.Press(Key.Escape);
        HeadlessHost.Press(Key.Down);
        Assert.Equal(starts ? buttons[0] : null, App.Stage.Focus);
    }

    [Fact]
    public void An_arrow_key_that_is_held_starts_nothing()
    {
        using var app = Toolkit.Start();
        AddButtons(lead: 0);
        // A repeat comes from a key that went down earlier, perhaps before the buttons were there,
        // so it may not begin a focus even at a lead button.
        App.Input.PostKey(Key.Down, repeat: true);
        HeadlessHost.Run(Time.Step);
        Assert.Null(App.Stage.Focus);
    }

    [Fact]
    public void Enter_presses_nothing_to_which_an_arrow_key_has_led_unseen()
    {
        using var app = Toolkit.Start();
        var pressed = 0;
        AddButtons(lead: 0)[1].Click.Add(() => pressed++);
        App.Input.PostKey(Key.Down);
        // Both keys come before a frame is drawn. The arrow leads from the lead to the second
        // button, but the ring hasn't been seen there, so Enter must not press it. The next Enter
        // does.
        App.Input.PostKey(Key.Enter);
        HeadlessHost.Run(1);
        Assert.Equal(0, pressed);
        HeadlessHost.Press(Key.Enter);
        Assert.Equal(1, pressed);
    }

    /// <summary>Also where the keys have led to it, or to the lead button.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData(1)]
    [InlineData(0)]
    public void An_arrow_key_passes_over_the_button_that_rests_after_its_press(int? reached)
    {
        using var app = Toolkit.Start();
        var buttons = AddButtons(lead: 0);
        // The button has been clicked, or the focus was on it or on the lead and is then taken
        // away. From each of these beginnings Down has to arrive at the third button.
        if (reached == null)
            HeadlessHost.Click(buttons[1]);
        else
            App.Stage.Focus = buttons[reached.Value];
        App.Stage.Focus = null;
        // The button stays in sight but takes no press for now.
        buttons[1].Touchable = false;
        HeadlessHost.Press(Key.Down);
        Assert.Equal(buttons[2], App.Stage.Focus);
    }

    /// <summary>Three buttons with a list between the first and the second. Only some of its rows can be pressed.</summary>
    static (Button[] Around, ListView List) AddList(bool isVirtual, Func<int, bool> isButton)
    {
        // The first button stays at 0 above the list, which reaches from 100 to 540. The other two
        // move below it, so that the way down leads through the list.
        var around = AddButtons();
        var list = around[0].Parent!.AddChild(new ListView { Y = 100, DefaultItem = "Sample/Row" });
        list.Resize(560, 440);
        (around[1].Y, around[2].Y) = (600, 700);
        list.Set("scroll", "vertical");
        list.Set("virtual", isVirtual ? "true" : "false");
        // The title is the item's number. Tests read it to learn which item has the focus, because
        // a virtual list uses a row again for other items.
        list.ItemRenderer = (i, row) => (row.Touchable, ((Label)row).Title) = (isButton(i), $"{i}");
        list.ItemCount = 40;
        return (around, list);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Arrow_keys_go_on_through_a_list_past_rows_without_a_button(bool isVirtual)
    {
        using var app = Toolkit.Start();
        var (around, list) = AddList(isVirtual, i => i % 7 == 6);
        App.Stage.Focus = around[0];
        // Of 40 rows those numbered 6, 13, 20, 27 and 34 can be pressed. The keys scroll to them
        // even where none is in view.
        Assert.Equal(["6", "13", "20", "27", "34"], Walk(Key.Down, 5));
        var end = list.ScrollPane!.PosY;
        HeadlessHost.Press(Key.Down);
        // No row after 34 can be pressed, so Down leaves the list for the button below, and the
        // list doesn't move for it.
        Assert.Equal((around[1], end), (App.Stage.Focus, list.ScrollPane.PosY));
        Assert.Equal(["34", "27", "20", "13", "6"], Walk(Key.Up, 5));
        HeadlessHost.Press(Key.Up);
        Assert.Equal(around[0], App.Stage.Focus);

        string?[] Walk(Key key, int steps) => [.. Enumerable.Range(0, steps).Select(_ =>
        {
            HeadlessHost.Press(key);
            return (App.Stage.Focus as Label)?.Title;
        })];
    }

    [Theory]
    [InlineData(Key.PageDown, Key.Down, "10")]
    [InlineData(Key.End, Key.Up, "38")]
    [InlineData(Key.End, Key.Down, "38")]
    public void The_next_arrow_key_begins_in_what_a_list_shows_that_keys_have_moved(Key moves, Key next, string expected)
    {
        using var app = Toolkit.Start();
        // The rows 3, 10, 17, 24, 31 and 38 can be pressed. After End, both Up and Down arrive at
        // 38, the one among the last rows.
        var (around, list) = AddList(isVirtual: true, i => i % 7 == 3);
        App.Stage.Focus = around[2];
        HeadlessHost.Press(moves);
        // It doesn't wait until the list is there.
        HeadlessHost.Press(next);
        Assert.Equal(expected, (App.Stage.Focus as Label)?.Title);
        // Home and then the same arrow gives 3, and moving back down gives the first result again:
        // the focus starts from what is shown, not from the row it was on.
        foreach (var (key, row) in new[] { (Key.Home, "3"), (moves, expected) })
        {
            HeadlessHost.Press(key);
            HeadlessHost.Press(next);
            Assert.Equal(row, (App.Stage.Focus as Label)?.Title);
        }

        var field = list.Parent!.AddChild(new TextInput { Y = 800, Width = 200, Height = 60 });
        // Rest is where the list will come to a stop, so it tells whether a key has moved it
        // without waiting for the scrolling.
        var before = list.ScrollPane!.Rest;
        HeadlessHost.Click(field);
        HeadlessHost.Press(Key.Home);
        // In a text field Home belongs to the text, so the list keeps its place and the field the
        // focus.
        Assert.Equal((field, before), (App.Stage.Focus, list.ScrollPane.Rest));

        // Nor does it move behind something else.
        App.Root.AddChild(new Component { Opaque = true }).Resize(640, 1136);
        App.Stage.Focus = null;
        HeadlessHost.Press(Key.Home);
        // The opaque part covers the whole screen, and a list behind it must not follow the key.
        Assert.Equal(before, list.ScrollPane.Rest);
    }

    [Fact]
    public void The_ring_ends_where_its_list_cuts_the_row()
    {
        using var app = Toolkit.Start();
        var (_, list) = AddList(isVirtual: false, _ => true);
        // The upper edge of the list cuts 20 off this row, so a whole ring around it would reach
        // beyond the list.
        list.ScrollPane!.PosY = list.GetChildAt(3).Y + 20;
        var bare = AboveTheList();
        App.Stage.Focus = list.GetChildAt(3);
        Assert.Equal(bare, AboveTheList());
        // Makes sure that there is a ring at all: without one the pixel would be unchanged, too.
        Assert.True(App.Root.GetChild("focusRing")!.Visible);

        SKColor AboveTheList()
        {
            HeadlessHost.Run(Time.Step);
            using var picture = HeadlessHost.Picture();
            using var pixels = SKBitmap.FromImage(picture);
            // A pixel 26 above the list, where the ring would show if the list didn't cut it.
            return pixels.GetPixel(100, (int)list.Y - 26);
        }
    }

    [Fact]
    public void The_first_arrow_key_leads_on_through_the_list_around_the_lead_button()
    {
        using var app = Toolkit.Start();
        var (_, list) = AddList(isVirtual: false, i => i % 7 == 3);
        var lead = (Button)list.GetChildAt(24);
        lead.IsLead = true;
        list.ScrollPane!.PosY = lead.Y;
        HeadlessHost.Press(Key.Up);
        // The lead 24 is at the top of the view, so the next row that can be pressed, 17, lies out
        // of sight above. The key has to start from the lead and scroll there.
        Assert.Equal("17", (App.Stage.Focus as Label)?.Title);
    }

    /// <summary>The rows behind the last button are seen, too, and the way back leads to it.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData(20)]
    [InlineData(20, false)]
    public void Arrow_keys_move_a_list_where_there_is_nothing_more_to_press(int? last, bool isVirtual = true)
    {
        using var app = Toolkit.Start();
        var (around, list) = AddList(isVirtual, i => i == last);
        // As a way out, the button above gives an arrow key nothing to begin with, so the keys go
        // to the list.
        Array.ForEach(around, button => button.IsWayOut = true);
        (around[1].Visible, around[2].Visible) = (false, false);
        Press(Key.Down, 3);
        Assert.Null(App.Stage.Focus);
        Press(Key.Down, 60);
        // After so many presses the list is at its end with no focus, also where row 20 could be
        // pressed: the rows behind it are to be seen as well.
        Assert.Equal((null, list.ScrollPane!.MaxY), (App.Stage.Focus, list.ScrollPane.PosY));
        // Without a row to press, it takes many presses back to the top. With row 20, one press is
        // enough to lead back to it.
        Press(Key.Up, last == null ? 60 : 1);
        Assert.Equal((last?.ToString(), last == null ? 0 : 1500), ((App.Stage.Focus as Label)?.Title, list.ScrollPane.PosY));

        // So they do from a button beside it.
        list.ScrollPane.ScrollTo(0, 0, animated: false);
        App.Stage.Focus = around[0];
        Press(Key.Down, 1);
        Assert.InRange(list.ScrollPane.PosY, 1, list.ScrollPane.MaxY);
        // The rest needs a button that has the focus and can be pressed.
        if (App.Stage.Focus is not Button row)
            return;

        // And from one that has done its work: first past all that is seen with it, then line by line.
        row.Click.Add(() => row.Touchable = false);
        Press(Key.Enter, 1);
        Press(Key.Down, 1);
        var passed = list.ScrollPane.PosY;
        Press(Key.Down, 1);
        // The second press moves the list by no more than a row's way; the first may have gone
        // further.
        Assert.InRange(list.ScrollPane.PosY - passed, 1, 88);

        static void Press(Key key, int times)
        {
            for (var i = 0; i < times; i++)
                HeadlessHost.Press(key);
            // Lets the scrolling come to rest before the position is read.
            HeadlessHost.Run(0.4f);
        }
    }

    [Fact]
    public void A_list_of_pages_turns_to_the_one_that_an_item_lies_on()
    {
        using var app = Toolkit.Start();
        var list = App.Root.AddChild(new ListView { Layout = ListLayout.Pages, ColumnCount = 3, LineCount = 5 });
        list.DefaultItem = "Sample/Row";
        list.Resize(1800, 440);
        list.Set("snap", "true");
        list.ItemCount = 60;
        // A page holds 3 columns of 5 lines, 15 items: 30 / 15 is page 2, 45 / 15 page 3, and 14
        // still lies on page 0.
        foreach (var (item, page) in new[] { (30, 2), (45, 3), (14, 0) })
        {
            list.ScrollToView(item);
            Assert.Equal(1800 * page, list.ScrollPane!.PosX);
        }
    }

    /// <summary>Also where the rows have come in another order. At the end of the list the focus stays.</summary>
    [Fact]
    public void Tab_and_page_keys_are_for_the_list_with_the_focus()
    {
        using var app = Toolkit.Start();
        var (_, list) = AddList(isVirtual: true, _ => true);
        var inFront = list.Parent!.AddChild(new ListView { Y = 800, DefaultItem = "Sample/Row" });
        inFront.Resize(560, 200);
        inFront.Set("scroll", "vertical");
        inFront.ItemCount = 10;
        list.ScrollPane!.PosY = 1000;
        list.ScrollPane.PosY = 850;
        // The row is looked up by its item, because after scrolling down and back the order of the
        // children needn't be that of the items.
        App.Stage.Focus = list.Children.Single(row => list.ItemIndex(row) == 12);
        HeadlessHost.Press(Key.Tab);
        // The second list stands further down and has rows, too, but Tab goes on within the one
        // that has the focus.
        Assert.Equal("13", (App.Stage.Focus as Label)?.Title);

        HeadlessHost.Press(Key.End);
        HeadlessHost.Run(0.5f);
        HeadlessHost.Press(Key.Up);
        var last = App.Stage.Focus;
        HeadlessHost.Press(Key.PageDown);
        // At the end PageDown has nothing to move. It may neither take the focus off row 39 nor
        // pass on to the other list.
        Assert.Equal(("39", last, 0), ((last as Label)?.Title, App.Stage.Focus, inFront.ScrollPane!.PosY));

        // It doesn't stay on the row that shows another item by now. Then the keys are for the list in front.
        list.ScrollPane.ScrollTo(0, 0, animated: false);
        Assert.Null(App.Stage.Focus);
        HeadlessHost.Press(Key.End);
        // Without a focus the key goes to the list added last. The first one, just put back to its
        // beginning, stays there.
        Assert.Equal((0, inFront.ScrollPane.MaxY), (list.ScrollPane.Rest.Y, inFront.ScrollPane.Rest.Y));
    }

    /// <summary>It has gone from sight, or its row shows another item by now.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Tab_leads_to_no_row_that_was_pressed_before_the_list_moved(bool isVirtual)
    {
        using var app = Toolkit.Start();
        var (around, list) = AddList(isVirtual, i => i % 7 == 3);
        var row = list.GetChildAt(3);
        HeadlessHost.Click(row);
        // The row rests after its press. Tab would lead back to it if the list hadn't moved it
        // away in the meantime.
        row.Touchable = false;
        list.ScrollPane!.ScrollTo(0, 1000, animated: false);
        HeadlessHost.Press(Key.Tab);
        // Tab begins anew at the first button instead of searching for the row or taking what its
        // place shows now.
        Assert.Equal(around[0], App.Stage.Focus);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_row_that_is_held_while_a_key_moves_its_list_is_not_pressed(bool isVirtual)
    {
        using var app = Toolkit.Start();
        var (_, list) = AddList(isVirtual, _ => true);
        var heard = 0;
        list.On("itemClick").Add(() => heard++);
        // Tries places all the way down the list, so that the finger comes down on different parts
        // of the rows.
        for (var y = 120; y < 540; y += 40)
        {
            list.ScrollPane!.ScrollTo(0, 1000, animated: false);
            HeadlessHost.Hold(new SKPoint(100, y));
            // The list moves below the finger that holds a row, so the release comes over
            // something else and may press neither.
            HeadlessHost.Press(Key.Home);
            HeadlessHost.Run(1);
            App.Input.PostRelease(new(100, y));
            HeadlessHost.Run(0.1f);
            // The height stands on both sides only so that a failure tells it. The 0 at the end
            // shows that Home has moved the list in spite of the finger.
            Assert.Equal((y, 0, 0f), (y, heard, list.ScrollPane.PosY));
        }
    }

    /// <summary>Three, one below the other.</summary>
    static Button[] AddButtons(int? lead = null, Component? place = null)
    {
        // Without a place given, the buttons get a component of their own on the root, above what
        // was added before.
        place ??= App.Root.AddChild(new Component());
        return [.. Enumerable.Range(0, 3).Select(i =>
            place.AddChild(new Button { Width = 200, Height = 60, Y = i * 100, IsLead = i == lead }))];
    }

    /// <summary>
    /// Shift begins from the other end: it leads to the last button and not to the lead.
    /// </summary>
    [Theory]
    [InlineData(KeyModifiers.None, 1)]
    [InlineData(KeyModifiers.Shift, 2)]
    public void The_first_tab_leads_to_the_lead_button(KeyModifiers modifiers, int expected)
    {
        using var app = Toolkit.Start();
        var buttons = AddButtons(lead: 1);
        HeadlessHost.Press(Key.Tab, modifiers);
        Assert.Equal(buttons[expected], App.Stage.Focus);
    }

    [Fact]
    public void On_the_next_page_Tab_begins_at_the_lead_button_whatever_it_has_passed_before()
    {
        using var app = Toolkit.Start();
        var buttons = AddButtons();
        var (next, lead) = (buttons[1], buttons[2]);
        (lead.IsLead, lead.Visible) = (true, false);
        next.Click.Add(() => (next.Visible, lead.Visible) = (false, true));
        // Tab passes the first button and reaches the second, whose press hides it and shows the
        // lead. The last Tab begins at that lead, though it has already been on this screen.
        foreach (var key in new[] { Key.Tab, Key.Tab, Key.Enter, Key.Tab })
            HeadlessHost.Press(key);
        Assert.Equal(lead, App.Stage.Focus);
    }

    [Fact]
    public void Whoever_goes_on_with_Tab_and_Enter_is_not_led_out_when_the_same_button_comes_next()
    {
        using var app = Toolkit.Start();
        var buttons = AddButtons();
        buttons[0].IsWayOut = buttons[2].IsWayOut = true;
        // Tab passes over the way out to button 1, and Enter presses it. The next Tab stays there,
        // as if the same button had come anew; one more goes on to the way out.
        Assert.Equal([1, 1, 1, 2], new[] { Key.Tab, Key.Enter, Key.Tab, Key.Tab }.Select(key =>
        {
            HeadlessHost.Press(key);
            return Array.IndexOf(buttons, App.Stage.Focus);
        }));
    }

    [Fact]
    public void Tab_goes_on_from_a_way_out_that_an_arrow_key_has_reached()
    {
        using var app = Toolkit.Start();
        var buttons = AddButtons();
        buttons[0].IsWayOut = true;
        HeadlessHost.Click(buttons[2]);
        HeadlessHost.Click(buttons[1]);
        // Tab goes back to button 1, pressed last, and Enter presses it again. Up then leads to
        // the way out at 0, and the last Tab goes on from there.
        foreach (var key in new[] { Key.Tab, Key.Enter, Key.Up, Key.Tab })
            HeadlessHost.Press(key);
        Assert.Equal(buttons[1], App.Stage.Focus);
    }

    /// <summary>It waits for a button that can't be pressed, or stays on one of which nothing would come.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_focus_that_is_of_no_use_goes_along_to_what_comes_next(bool isSpent)
    {
        using var app = Toolkit.Start();
        var buttons = AddButtons();
        HeadlessHost.Click(buttons[0]);
        // If it isn't spent, the button rests: Tab still puts the focus on it, to wait. If it is,
        // it stays enabled here and is marked as spent after the Tab.
        buttons[0].Enabled = isSpent;
        HeadlessHost.Press(Key.Tab);
        (buttons[0].IsSpent, buttons[1].IsLead) = (isSpent, isSpent);
        // The focus moves along at once, without a key, because where it is an Enter would do
        // nothing.
        App.Stage.LeadTo(buttons[1]);
        Assert.Equal(buttons[1], App.Stage.Focus);
        // Nobody who presses Tab to get there gets past it.
        HeadlessHost.Press(Key.Tab);
        // From a spent button, the Tab that follows stays on the new one; from a resting one it
        // goes on to the third.
        Assert.Equal(buttons[isSpent ? 1 : 2], App.Stage.Focus);
    }

    /// <summary>Enter waits there with the focus; below a dialog it stays out of the way.</summary>
    [Fact]
    public void Tab_leads_back_to_the_button_that_was_pressed_last_also_while_that_rests()
    {
        using var app = Toolkit.Start();
        var screen = App.Root.AddChild(new Component());
        var pressed = new int[3];
        Button[] buttons = [.. pressed.Select((_, i) => screen.AddChild(new Button { Y = i * 100, IsLead = i == 0 }))];
        foreach (var (i, button) in buttons.Index())
        {
            button.Resize(200, 60);
            button.Click.Add(() => pressed[i]++);
        }
        // Enter doesn't press a lead that rests.
        HeadlessHost.Click(buttons[0]);
        // The button was pressed last and rests now. It is the lead as well, but Enter must not
        // press it before it can be touched again.
        buttons[0].Touchable = false;
        HeadlessHost.Press(Key.Enter);
        Assert.Equal("1 0 0", string.Join(' ', pressed));
        buttons[0].Touchable = true;

        HeadlessHost.Click(buttons[1]);
        buttons[1].Enabled = false;
        // No button has the focus after the click, so Enter presses the lead: 2 1 0. Tab then goes
        // to button 1, pressed last, although it is disabled, and the Enter there adds nothing.
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Press(Key.Tab);
        HeadlessHost.Press(Key.Enter);
        Assert.Equal((buttons[1], "2 1 0"), (App.Stage.Focus, string.Join(' ', pressed)));
        buttons[1].Enabled = true;
        // The focus has waited on the button, so one Enter is enough once it is enabled.
        HeadlessHost.Press(Key.Enter);
        Assert.Equal("2 2 0", string.Join(' ', pressed));

        // One that has gone with its press gives way to the one before, and so does one whose panel closes, or has closed.
        HeadlessHost.Click(buttons[2]);
        buttons[2].Visible = false;
        HeadlessHost.Press(Key.Tab);
        Assert.Equal(buttons[1], App.Stage.Focus);
        var panel = screen.AddChild(new Component { Y = 200 });
        var close = panel.AddChild(new Button { Width = 200, Height = 60 });
        HeadlessHost.Click(close);
        // First the panel is closing, still seen but not to be touched; then it has closed and is
        // hidden. Its button counts in neither case, so the one pressed before takes over.
        foreach (var isSeen in new[] { true, false })
        {
            (panel.Touchable, panel.Visible) = (!isSeen, isSeen);
            App.Stage.Focus = null;
            HeadlessHost.Press(Key.Tab);
            Assert.Equal(buttons[1], App.Stage.Focus);
        }

        buttons[1].Enabled = false;
        var shade = screen.AddChild(new Component { Opaque = true });
        // Covers all three buttons, which end at 260. A resting button below it can't be waited
        // for, and the others can't be reached, so nothing gets the focus.
        shade.Resize(200, 300);
        HeadlessHost.Press(Key.Tab);
        Assert.Null(App.Stage.Focus);
    }

    [Fact]
    public void Arrow_keys_lead_on_from_a_button_that_rests()
    {
        using var app = Toolkit.Start();
        var buttons = AddButtons();
        HeadlessHost.Click(buttons[1]);
        buttons[1].Enabled = false;
        // The focus can rest on the disabled button, as it was pressed last, and is the place from
        // which Down goes on.
        HeadlessHost.Press(Key.Tab);
        Assert.Equal(buttons[1], App.Stage.Focus);
        HeadlessHost.Press(Key.Down);
        Assert.Equal(buttons[2], App.Stage.Focus);
    }

    /// <summary>However quickly the arrow key follows. What the press has opened over the list has a beginning of its own.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Arrow_keys_lead_on_from_a_row_that_has_done_its_work(bool opens)
    {
        using var app = Toolkit.Start();
        var list = AddList(isVirtual: false, _ => true).List;
        var (row, opened) = ((Button)list.GetChildAt(3), (Button[])[]);
        // The press puts the row out of use and may open a dialog with three buttons, so the focus
        // is left on something that can't be pressed.
        row.Click.Add(() =>
        {
            row.Touchable = false;
            if (opens)
                opened = AddButtons(place: Open(true, "offer").ContentPane);
        });
        App.Stage.Focus = row;
        App.Input.PostKey(Key.Enter);
        // The dialog gets time to open. Without one no time is given, so that Up follows right
        // behind Enter.
        if (opens)
            HeadlessHost.Run(1);
        HeadlessHost.Press(Key.Up);
        // Up goes to the row above the spent one, or in the dialog to its first button, since
        // nothing there was a place to start from.
        Assert.Equal(opens ? opened[0] : list.GetChildAt(2), App.Stage.Focus);
    }

    [Fact]
    public void Tab_leads_to_what_comes_next_and_passes_over_what_is_spent()
    {
        using var app = Toolkit.Start();
        var screen = App.Root.AddChild(new Component());
        Button[] buttons = [.. Enumerable.Range(0, 4).Select(i => screen.AddChild(new Button { Width = 200, Height = 60, Y = i * 100 }))];
        HeadlessHost.Click(buttons[3]);
        // With no focus on the stage this only notes where Tab is to go; it gives no focus by
        // itself.
        App.Stage.LeadTo(buttons[2]);
        Assert.Null(App.Stage.Focus);
        Assert.Equal(2, Tab());
        // Whoever is on the way to another button gets there. Behind a press that way is over.
        App.Stage.LeadTo(buttons[0]);
        // The focus on 2 was on its way somewhere, so Tab goes on in order to 3 in spite of the
        // call before.
        Assert.Equal(3, Tab());
        App.Stage.LeadTo(buttons[1]);
        HeadlessHost.Press(Key.Enter);
        // The Enter on 3 has ended that way, so now Tab follows the latest call and goes to 1.
        Assert.Equal(1, Tab());

        buttons[2].IsSpent = true;
        // From 1 it passes over 2, which is spent, and wraps around from 3 to 0.
        Assert.Equal([3, 0, 1], Enumerable.Range(0, 3).Select(_ => Tab()));
        (buttons[1].IsSpent, buttons[2].IsSpent) = (true, false);
        App.Stage.LeadTo(buttons[0]);
        // First to 0, as called for, then past 1, which is spent by now, to 2.
        Assert.Equal([0, 2], Enumerable.Range(0, 2).Select(_ => Tab()));

        // A press on something spent is none.
        HeadlessHost.Click(buttons[1]);
        // The click on the spent button doesn't make it the one pressed last, so Tab doesn't lead
        // back to it.
        Assert.Equal(2, Tab());
        // It comes next once more.
        App.Stage.LeadTo(buttons[2]);
        Assert.Equal([2, 3], Enumerable.Range(0, 2).Select(_ => Tab()));

        int Tab()
        {
            HeadlessHost.Press(Key.Tab);
            return Array.IndexOf(buttons, App.Stage.Focus);
        }
    }

    [Fact]
    public void The_ring_is_pale_while_only_enter_presses_its_button_and_full_with_the_next_tab()
    {
        using var app = Toolkit.Start();
        var pane = Toolkit.Open<UI.Sample.UICounter>();
        // The handler loosens the focus with the press: the button keeps it for another Enter, but
        // the ring turns pale.
        pane.btnAdd.Click.Add(App.Stage.LoosenFocus);
        Assert.Equal((pane.btnAdd, 1f), Press(Key.Tab));
        var (focus, alpha) = Press(Key.Enter);
        Assert.Equal(pane.btnAdd, focus);
        Assert.InRange(alpha, 0.2f, 0.6f);
        // Tab doesn't move on here. It takes the same button anew and makes the ring full again.
        Assert.Equal((pane.btnAdd, 1f), Press(Key.Tab));

        static (Element?, float) Press(Key key)
        {
            HeadlessHost.Press(key);
            return (App.Stage.Focus, App.Root.GetChild("focusRing")!.Alpha);
        }
    }

    [Fact]
    public void Transitions_run_complete_and_stop()
    {
        using var app = Toolkit.Start();
        var pane = Toolkit.Open<UI.Sample.UICounter>();
        var complete = 0;
        pane.cheer.Play(2, 0.1f, () => complete++);
        HeadlessHost.Run(0.05f);

        // After 0.05 seconds the transition hasn't begun to scale yet, because 0.1 was given as
        // its delay.
        Assert.Equal(1, pane.count.ScaleX);
        HeadlessHost.Run(0.2f);
        Assert.True(pane.count.ScaleX > 1);
        // A hidden pane doesn't stop its transition: it still completes once and leaves the scale
        // at 1.
        pane.Visible = false;
        HeadlessHost.Run(1);
        Assert.Equal((1, 1f), (complete, MathF.Round(pane.count.ScaleX, 3)));
        pane.cheer.Play(() => complete++);
        pane.cheer.Stop();
        HeadlessHost.Run(1);
        // Stopping isn't completing, so the second callback isn't called and the count stays at 1.
        Assert.Equal(1, complete);
    }

    [Fact]
    public void A_transition_that_lost_its_child_ends_and_the_frame_goes_on()
    {
        using var app = Toolkit.Start();
        var pane = Toolkit.Open<UI.Sample.UICounter>();
        pane.cheer.Play(() => Assert.Fail("It never completed."));
        // Takes away the text that the transition moves. It has to end by itself without reporting
        // that it was completed, or the callback fails the test.
        pane.count.Dispose();
        HeadlessHost.Run(0.1f);
        Assert.False(pane.cheer.Playing);
    }

    [Fact]
    public void A_press_that_lost_its_window_is_no_click()
    {
        using var app = Toolkit.Start();
        var pane = Toolkit.Open<UI.Sample.UICounter>();
        var heard = new List<string>();
        pane.btnAdd.TouchEnd.Add(() => heard.Add("end"));
        pane.btnAdd.Click.Add(() => heard.Add("click"));
        App.Input.PostPress(new(320, 340));
        HeadlessHost.Run(Time.Step);
        // Pausing while the button is held ends the touch, so the button hears the end of it, but
        // no click follows.
        app.Pause(true);
        Assert.Equal(["end"], heard);
    }

    [Fact]
    public void A_list_that_grows_short_shows_its_last_rows()
    {
        using var app = Toolkit.Start();
        var rows = Toolkit.Open<UI.Sample.UICounter>().rows;
        rows.ItemCount = 50;
        rows.ScrollToView(49);
        rows.ItemCount = 6;
        // Six rows are 516 high in a view of 440, which leaves 76. The list moves there at once,
        // without time running.
        Assert.Equal(6 * 88 - 12 - 440, rows.ScrollPane!.PosY);
        rows.ItemCount = 2;
        // Two rows take 164 and fit into the view, so there is nothing left to scroll.
        Assert.Equal(0, rows.ScrollPane.PosY);
    }

    [Fact]
    public void A_text_field_keeps_letters_whole_and_the_keyboard_goes_with_it()
    {
        var host = new HeadlessHost();
        using var app = new App(host, new Store());
        var pane = new Component();
        pane.Resize(640, 1136);
        var field = pane.AddChild(new TextInput { MaxLength = 5 });
        field.Resize(300, 60);

        new Window { ContentPane = pane }.Show();
        HeadlessHost.Click(field);
        App.Input.PostText("a😀é😀");
        HeadlessHost.Run(Time.Step);
        // The second emoji takes two UTF-16 units and would go beyond the 5 allowed. It is left
        // out whole, since half of one would be a broken character.
        Assert.Equal("a😀é", field.Text);
        HeadlessHost.Press(Key.Left);
        // The caret stands behind the emoji now, and one Backspace has to remove both of its
        // units.
        HeadlessHost.Press(Key.Backspace);
        Assert.Equal("aé", field.Text);
        field.Enabled = false;
        App.Input.PostText("b");
        HeadlessHost.Press(Key.Backspace);
        Assert.Equal("aé", field.Text);
        // Disabled, the field ignores letters and keys, but the keyboard stays until the field
        // itself is gone.
        Assert.True(host.WantsText);
        field.Dispose();
        HeadlessHost.Run(Time.Step);
        Assert.False(host.WantsText);
    }

    [Theory]
    [InlineData(false, false, false)]
    [InlineData(false, true, false)]
    [InlineData(true, false, true)]
    [InlineData(true, true, false)]
    public void Only_a_prompt_that_counts_looks_typed_and_only_until_the_field_is_pressed(bool counts, bool isPressed, bool looksTyped)
    {
        using var app = new App(new HeadlessHost(), new Store());
        var pane = new Component();
        pane.Resize(640, 1136);
        var field = pane.AddChild(new TextInput { Prompt = "Ada", IsPromptInForce = counts });
        field.Resize(300, 60);
        new Window { ContentPane = pane }.Show();
        field.Text = "Ada";
        // The darkness of the real text is the measure: the same letters as a prompt are paler
        // unless the prompt is in force.
        var typed = Toolkit.Ink(field);
        field.Text = "";
        if (isPressed)
            HeadlessHost.Click(field);
        // With an empty text the prompt "Ada" is drawn. It has to be as dark as typed letters if
        // it counts and the field wasn't pressed, and differ otherwise.
        Assert.Equal(looksTyped, Toolkit.Ink(field) == typed);
    }

    [Fact]
    public void A_secret_is_typed_unseen_and_never_copied()
    {
        using var app = new App(new HeadlessHost(), new Store());
        var pane = new Component();
        pane.Resize(640, 1136);
        var field = pane.AddChild(new TextInput { IsSecret = true });
        field.Resize(300, 60);
        new Window { ContentPane = pane }.Show();
        HeadlessHost.Click(field);
        App.Input.PostText("mum");
        HeadlessHost.Press(Key.C, KeyModifiers.Control);
        // The field holds the real text, but the copy key leaves the clipboard empty.
        Assert.Equal(("mum", ""), (field.Text, App.Host.Clipboard));
        // The width drawn is that of three dots and not of the letters, so what is shown doesn't
        // give them away.
        Assert.Equal(TextLayout.Measure("•••", field.Style), field.TextWidth, 0.01f);
    }
}
