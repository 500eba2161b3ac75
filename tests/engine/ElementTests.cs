/*
 * Tries the toolkit's elements without looking at pictures: how events rise, layers are ordered,
 * masks are hit, contents fitted, buttons and rows chosen, and timers and tweens run. Each test
 * starts its own app, builds a few elements, mostly on App.Root, and acts through HeadlessHost or
 * App.Input. Input and time take effect as the host runs, so a test lets it run before it checks.
 * Several tests collect what they hear in a list, which checks the order of events as well as
 * their number.
 */
namespace Parlour.Tests.Engine;

/// <summary>What every screen may ask of the toolkit, whether or not one asks for it today.</summary>
public class ElementTests
{
    /// <summary>
    /// Makes a square whose x and y are both `at`, counted from its parent. It is opaque so that it
    /// takes the pointer although it shows nothing.
    /// </summary>
    static Component Box(Component parent, float at, float size)
    {
        var box = parent.AddChild(new Component { Opaque = true });
        box.MoveTo(at, at);
        box.Resize(size, size);
        return box;
    }

    [Fact]
    public void An_event_rises_until_a_listener_stops_it()
    {
        using var app = Toolkit.Start();
        var outer = Box(App.Root, 100, 200);
        var inner = Box(outer, 50, 100);
        var heard = new List<string>();
        inner.Click.Add(() => heard.Add("inner"));
        outer.Click.Add(() => heard.Add("outer"));
        HeadlessHost.Click(inner);
        // Added after the first listener, so on the second click inner is still heard, but the
        // event goes no further up to outer.
        inner.Click.Add(click => click.StopPropagation());
        HeadlessHost.Click(inner);
        Assert.Equal(["inner", "outer", "inner"], heard);
    }

    [Fact]
    public void Layers_lie_by_their_order_and_of_one_order_the_newer_above()
    {
        using var app = Toolkit.Start();
        var stack = Box(App.Root, 0, 100);
        foreach (var (name, order) in new[] { ("a", 5), ("b", 0), ("c", 5), ("d", 3), ("e", 0) })
            stack.AddChild(new Component { Name = name, SortingOrder = order });
        Assert.Equal("b e d a c", Order());
        // Now of the same order as d, a comes to lie above it. Moving b to the front lifts it only
        // among those of its own order, so it passes e and stays below d.
        stack.GetChild("a")!.SortingOrder = 3;
        stack.MoveToFront(stack.GetChild("b")!);
        Assert.Equal("e b d a c", Order());

        string Order() => string.Join(" ", stack.Children.Select(child => child.Name));
    }

    [Fact]
    public void Elements_tell_of_the_pointer_the_stage_and_their_own_place()
    {
        using var app = Toolkit.Start();
        var outer = Box(App.Root, 100, 200);
        var inner = Box(outer, 50, 100);
        var heard = new List<string>();
        inner.RollOver.Add(() => heard.Add("over"));
        inner.RollOut.Add(() => heard.Add("out"));
        inner.PositionChanged.Add(() => heard.Add("moved"));
        inner.SizeChanged.Add(() => heard.Add("resized"));
        inner.RemovedFromStage.Add(() => heard.Add("removed"));

        Point(new(200, 200));
        Assert.True(App.Stage.IsPointerOnElement);
        // Still within outer, which begins at 100, but outside inner, which covers 150 to 250.
        Point(new(110, 110));
        // What lay over it goes with the click. The pointer needn't move again.
        var lid = Box(App.Root, 0, 600);
        lid.Click.Add(lid.Dispose);
        HeadlessHost.Click(new SKPoint(200, 200));
        // Inner now begins at 160 and after the next line still ends at 250, so the pointer at 200
        // stays on it and no further "out" is heard.
        inner.MoveTo(60, 50);
        inner.Resize(90, 100);
        // Inner is told although it is its parent that goes.
        outer.RemoveFromParent();
        Assert.Equal(["over", "out", "over", "moved", "resized", "removed"], heard);

        static void Point(SKPoint at)
        {
            App.Input.PostMove(at);
            HeadlessHost.Run(Time.Step);
        }
    }

    [Theory]
    [InlineData(false, 100, 100, true)]
    [InlineData(false, 5, 5, false)]
    [InlineData(true, 100, 100, false)]
    [InlineData(true, 5, 5, true)]
    public void A_mask_lets_touches_through_where_it_shows_something(bool isReversed, float x, float y, bool isHit)
    {
        // The ellipse has its centre at 100, 100 and a radius of 100. The point 5, 5 is about 134
        // away and so outside it, though within the box.
        using var app = Toolkit.Start();
        var box = Box(App.Root, 0, 200);
        box.Mask = box.AddChild(new Graph { Form = Form.Ellipse });
        box.Mask.Resize(200, 200);
        box.MaskReversed = isReversed;
        Assert.Equal(isHit, box.Hit(new(x, y)) == box);
    }

    /// <summary>
    /// The component is 200 by 200, the loader 400 by 100. Inside takes the smaller ratio, 0.5, and
    /// centres the 100 units left at (400 - 100) / 2 = 150. Fill takes the larger, 2, so y is (100
    /// - 400) / 2 = -150. Stretch changes the size and leaves the scale at 1.
    /// </summary>
    [Theory]
    [InlineData(Fit.Stretch, 0, 0, 400, 100, 1)]
    [InlineData(Fit.Inside, 150, 0, 200, 200, 0.5f)]
    [InlineData(Fit.Fill, 0, -150, 200, 200, 2)]
    [InlineData(Fit.None, 100, -50, 200, 200, 1)]
    public void A_loaded_component_fits_as_a_picture_does(Fit fit, float x, float y, float width, float height, float scale)
    {
        using var app = Toolkit.Start();
        var loader = new Loader { Fit = fit };
        loader.Resize(400, 100);
        loader.Url = "ui://Sample/Square";
        var item = loader.Children[^1];
        Assert.Equal((x, y, width, height, scale), (item.X, item.Y, item.Width, item.Height, item.ScaleX));
    }

    [Fact]
    public void Buttons_show_what_is_chosen_and_do_nothing_while_they_rest()
    {
        using var app = Toolkit.Start();
        var panel = Box(App.Root, 0, 600);
        var tab = new Controller(panel, "tab", ["a", "b"]);
        panel.AddController(tab);
        Button[] buttons = [new() { TiedTo = "tab:a" }, new() { TiedTo = "tab:b" }, new() { Mode = ButtonMode.Check }];
        foreach (var (i, button) in buttons.Index())
        {
            button.MoveTo(0, 100 * i);
            button.Resize(200, 60);
            panel.AddChild(button);
        }
        // The controller starts on its first page, so the first button is chosen before any click.
        // Setting the page by code further down moves the choice just as a click does, and the
        // check button keeps its own state throughout.
        Assert.Equal([true, false, false], Chosen());
        Assert.Equal([false, true, false], Chosen(1));
        Assert.Equal([false, true, true], Chosen(2));
        tab.SelectedPage = "a";
        Assert.Equal([true, false, false], Chosen(2));

        buttons[2].Enabled = false;
        buttons[2].FireClick();
        Assert.Equal([true, false, false], Chosen(2));

        // Without an index it only reads the state, otherwise it clicks that button first.
        bool[] Chosen(int? pressed = null)
        {
            if (pressed is { } index)
                HeadlessHost.Click(buttons[index]);
            return [.. buttons.Select(button => button.Selected)];
        }
    }

    [Fact]
    public void A_list_may_have_several_rows_selected()
    {
        using var app = Toolkit.Start();
        var rows = Toolkit.Open<UI.Sample.UICounter>().rows;
        (rows.SelectionMode, rows.ItemCount) = (SelectionMode.Multiple, 20);
        // In this mode a click turns a row on or off, so the second click on 3 takes it out again.
        foreach (var pressed in new[] { 1, 3, 2, 3 })
            HeadlessHost.Click(rows.GetChildAt(pressed));
        Assert.Equal([1, 2], rows.Selection);

        rows.AddSelection(15, scrollIntoView: true);
        Assert.Equal([1, 2, 15], rows.Selection);
        Assert.True(rows.ScrollPane!.PosY > 800);
        rows.SelectionMode = SelectionMode.Single;
        // In single mode the new row replaces the three that were selected before.
        rows.AddSelection(4, scrollIntoView: false);
        Assert.Equal([4], rows.Selection);
    }

    [Fact]
    public void Timers_and_tweens_can_be_followed_and_held()
    {
        using var app = Toolkit.Start();
        var (updates, steps, value) = (0, 0, 0f);
        // Each use of the name makes a new delegate, but those of one method and target are equal.
        // That is how it can be recognised when added twice, looked up or removed.
        void Update() => updates++;
        App.Timers.AddUpdate(Update);
        // Asked for twice it still comes once.
        App.Timers.AddUpdate(Update);
        Tween.Run(_ => { }, 1).OnStep(() => steps++);
        var sequence = Tween.Sequence().Append(Tween.Run(t => value = t, 1).By(Eases.Linear));
        HeadlessHost.Run(0.5f);
        // Called twice a step, it would have been counted more than 40 times by now.
        Assert.True(App.Timers.Exists(Update) && updates is > 20 and <= 30 && steps > 20);

        (sequence.IsPaused, var held) = (true, value);
        App.Timers.Remove(Update);
        HeadlessHost.Run(0.2f);
        Assert.Equal((false, held), (App.Timers.Exists(Update), value));
        sequence.IsPaused = false;
        // Half a second had run before the pause, so 0.7 more is enough to reach the end at 1,
        // where the value must stop exactly.
        HeadlessHost.Run(0.7f);
        Assert.Equal(1, value);
    }
}
