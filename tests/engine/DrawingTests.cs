/*
 * Draws small scenes and holds the pictures against each other or against expected pixels: redrawn
 * in part against whole, kept against drawn afresh, moved against still, besides checks of text
 * layout, fonts and hints. Tests that need an app start one first and build their elements on the
 * static App.Root. Then they take pictures, either from a Screen, which carries its picture on
 * from one Draw to the next, or from HeadlessHost.Picture. Toolkit.Difference turns two pictures
 * into one number, and the bounds on it say how much smoothing and rounding may differ. Since App
 * is shared, the order of changes, steps and draws within a test matters.
 */
using System.Runtime.CompilerServices;

namespace Parlour.Tests.Engine;

public class DrawingTests
{
    [Theory]
    [InlineData(640, 1136)]
    [InlineData(1000, 1300)]
    public void What_is_redrawn_in_part_looks_like_a_whole_redraw(int width, int height)
    {
        using var app = Toolkit.Start();
        var pane = Toolkit.Open<UI.Sample.UICounter>();
        using var screen = new Screen();
        screen.Resize(new(width, height));
        // This first draw fills the screen, so that the next one has only the changes below to
        // deal with.
        screen.Draw();

        // Five kinds of change at once: a text, a page, a place, a turn and a removal. Where
        // something moved or went, its old place must be painted over as well as the new one.
        pane.count.Text = "128";
        pane.mood.SelectedPage = "proud";
        pane.btnAdd.MoveTo(40, 400);
        pane.btnAdd.Rotation = 12;
        pane.rows.RemoveFromParent();
        screen.Draw();
        // The copy has to be taken before RedrawAll, as the next Draw paints over the same screen.
        using var inPart = screen.Copy();
        App.Stage.RedrawAll();
        screen.Draw();
        using var whole = screen.Copy();

        Assert.InRange(Toolkit.Difference(inPart, whole), 0, 12);
    }

    [Fact]
    public void A_window_that_has_grown_redraws_its_new_sides_in_part_too()
    {
        using var app = Toolkit.Start();
        App.Root.AddChild(new Graph { Surface = Surface.Table });
        var flake = App.Root.AddChild(new Graph { Color = SKColors.White });
        flake.Resize(20, 20);
        using var screen = new Screen();
        screen.Resize(new(640, 1136));
        screen.Draw();
        // The scene is drawn at the narrow size first, so that whatever is remembered of the
        // window's size would be out of date now.
        screen.Resize(new(1600, 1136));
        flake.MoveTo(-300, 500);
        screen.Draw();

        // x = -300 lies left of the root's own area, in a strip that the wider window added. This
        // second move is the one under test: the flake must vanish at 500 and appear at 550. Were
        // the redrawn part still bounded by the old width, the copy would differ from the whole
        // redraw.
        flake.MoveTo(-300, 550);
        screen.Draw();
        using var inPart = screen.Copy();
        App.Stage.RedrawAll();
        screen.Draw();
        using var whole = screen.Copy();
        Assert.InRange(Toolkit.Difference(inPart, whole), 0, 3);
    }

    /// <summary>
    /// The list shows 300 units. There is more above once it is scrolled at all, and more below
    /// while scrolled + 300 is less than the length: 150 + 300 &lt; 600 fades both edges, 300 + 300
    /// = 600 only the upper one.
    /// </summary>
    [Theory]
    [InlineData(300, 0, false, false)]
    [InlineData(600, 0, false, true)]
    [InlineData(600, 150, true, true)]
    [InlineData(600, 300, true, false)]
    public void A_list_fades_out_only_at_an_edge_behind_which_there_is_more(float length, float scrolled, bool isAbove, bool isBelow)
    {
        using var app = Toolkit.Start();
        var list = App.Root.AddChild(new Component());
        list.Resize(300, 300);
        list.MoveTo(100, 100);
        var pane = list.MakeScroll(ScrollAxis.Vertical);
        // It begins with nothing to scroll and is drawn so. The fades must then come about, or
        // stay away, through a redraw in part.
        pane.ContentSize = new(300, 300);
        list.AddChild(new Graph { Color = SKColors.White }).Resize(300, 600);
        using var screen = new Screen();
        // 544 pixels are 0.85 of the 640 that other tests use as full width, hence the 0.85 in
        // Strengths.
        screen.Resize(new(544, 966));
        screen.Draw();
        // The length goes first, because a content of 300 in a height of 300 leaves no way to
        // scroll.
        pane.ContentSize = new(300, length);
        pane.PosY = scrolled;
        screen.Draw();

        using var inPart = screen.Copy();
        using var pixels = SKBitmap.FromImage(inPart);
        // The list begins at 100, so these are 1, 10 and 21 units inside its upper edge. The fade
        // spans about 20 units: nothing of the white at the edge, half of it at 10, all of it at
        // 21.
        Assert.Equal(isAbove ? [0, 5, 10] : [10, 10, 10], Strengths(101, 110, 121));
        // The same distances, measured inwards from the lower edge at 400.
        Assert.Equal(isBelow ? [0, 5, 10] : [10, 10, 10], Strengths(399, 390, 379));
        App.Stage.RedrawAll();
        screen.Draw();
        using var whole = screen.Copy();
        Assert.Equal(0, Toolkit.Difference(inPart, whole));

        // Gives in tenths how far a pixel has gone from the ground's red to white's 255. With a
        // ground of 55, a red of 155 gives 10 * 100 / 200 = 5. Heights are in stage units and
        // become pixels through 0.85, while the column 200 is a pixel already and lies within the
        // list.
        int[] Strengths(params float[] heights) => [.. heights.Select(y =>
        {
            var (ground, now) = (App.Stage.Palette["ground"].Red, pixels.GetPixel(200, (int)(y * 0.85f)).Red);
            return (int)MathF.Round(10f * (now - ground) / (255 - ground));
        })];
    }

    [Theory]
    [InlineData(640, 1136)]
    [InlineData(777, 950)]
    public void The_kept_table_fills_the_window_as_the_drawn_one_does(int width, int height)
    {
        using var app = Toolkit.Start();
        App.Root.AddChild(new Graph { Surface = Surface.Table });
        using var screen = new Screen();
        screen.Resize(new(width, height));
        screen.Draw();
        using var drawn = screen.Copy();

        // Whole redraws after the table has been drawn once, so that a picture kept from before
        // can come into use. The last result must still look like the very first.
        for (var i = 0; i < 2; i++)
        {
            App.Stage.RedrawAll();
            screen.Draw();
        }

        using var kept = screen.Copy();
        Assert.InRange(Toolkit.Difference(drawn, kept), 0, 3);
    }

    /// <summary>However wide a tile is, its sides look the same, and so does all between them.</summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(0.4f, 1)]
    [InlineData(1, 1.5f)]
    public void Tiles_of_all_widths_share_one_picture(float alpha, float scale)
    {
        using var app = Toolkit.Start();
        // Each strip compared is 60 units wide. At the tile's ends it begins or stops 30 units
        // outside, so it holds the shadow or ground there as well as the rounded corner of 20.
        const int left = 100, side = 60;
        var tile = new Graph { Surface = Surface.Tile, Color = SKColors.Green, Radius = 20, Alpha = alpha };
        tile.MoveTo(left, 300);
        App.Root.AddChild(tile);
        using var screen = new Screen();
        // Window and scale grow together, so one stage unit is `scale` pixels wide.
        screen.Resize(new((int)(640 * scale), (int)(1136 * scale)));
        // One tile is drawn twice, at both widths. Draw copies the screen each time, so the second
        // does not change the first picture.
        var (narrow, wide) = (Draw(130), Draw(400));

        Assert.InRange(Toolkit.Difference(Part(narrow, left - 30), Part(wide, left - 30)), 0, 12);
        // The right ends: the narrow tile stops at 230 and its strip is 200 to 260, the wide one
        // stops at 500 and its strip is 470 to 530.
        Assert.InRange(Toolkit.Difference(Part(narrow, left + 130 + 30 - side), Part(wide, left + 400 + 30 - side)), 0, 12);
        // Strips at 170, 230, 290 and 350 are held against the one at 290. They lie clear of both
        // ends, and here not even a small difference is allowed.
        for (var x = left + 70; x < left + 270; x += side)
            Assert.Equal(0, Toolkit.Difference(Part(wide, x), Part(wide, left + 190)));

        SKImage Draw(float width)
        {
            tile.Resize(width, 200);
            screen.Draw();
            return screen.Copy();
        }

        // The places asked for are multiples of ten, so a scale of 1.5 still gives whole pixels
        // (170 becomes 255) and the strips do not shift against each other by rounding.
        SKImage Part(SKImage picture, int x) =>
            picture.Subset(SKRectI.Create((int)(x * scale), 0, (int)(side * scale), screen.Size.Height))!;
    }

    /// <summary>Whatever its size, nothing of its lip is seen between the strips of light on a tile.</summary>
    [Theory]
    [InlineData(0.5f)]
    [InlineData(0.75f)]
    [InlineData(0.875f)]
    [InlineData(1.25f)]
    public void A_lit_face_has_no_gaps(float scale)
    {
        using var app = Toolkit.Start();
        App.Stage.Palette = Palette.All["NIGHT"];
        const int count = 60, width = 10, top = 40;
        for (var i = 0; i < count; i++)
        {
            // The lip is pure red on a dark palette, so that any of it showing through the face
            // gives itself away in the red channel.
            var tile = App.Root.AddChild(new Graph { Surface = Surface.Tile, Color = "@surface", LipColor = "#FF0000", Lip = 7 });
            // The heights rise from 60 to about 1022 in steps of 16.3, so that the faces end on
            // many different fractions of a pixel.
            tile.Resize(width, 60 + 16.3f * i);
            tile.MoveTo(width * i, top);
        }
        using var picture = HeadlessHost.Picture(scale);
        using var pixels = SKBitmap.FromImage(picture);
        Assert.All(Enumerable.Range(0, count), i =>
        {
            // x is the middle of the tile's column, and end stays two pixels above the bottom of
            // the face, where the lip rightly begins. For the first tile at a scale of 0.5 that is
            // x = 2 and rows 19 to 47.
            var (x, end) = ((int)((i + 0.5f) * width * scale), (int)((top + 60 + 16.3f * i) * scale) - 2);
            for (var y = (int)(top * scale) - 1; y < end; y++)
                Assert.InRange(pixels.GetPixel(x, y).Red, 0, 90);
        });
    }

    [Fact]
    public void A_lip_that_lets_light_through_shades_its_own_tile()
    {
        using var app = Toolkit.Start();
        // Red lies beneath, so that one can tell from the colour what shows through the lip.
        App.Root.AddChild(new Graph { Color = SKColors.Red }).Resize(300, 300);
        App.Root.AddChild(new Graph
        {
            Surface = Surface.Tile, Color = SKColors.White, LipColor = SKColors.Black.WithAlpha(128), Lip = 20,
        }).Resize(100, 100);
        using var picture = SKBitmap.FromImage(HeadlessHost.Picture());
        // The face ends at 100 and the lip reaches to 120, so 110 is in the middle of the lip.
        var lip = picture.GetPixel(50, 110);
        // Half black over the tile's white is a grey, with red and green equal. Over the red
        // ground the red would stay higher than the green.
        Assert.Equal(lip.Red, lip.Green);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_solid_mask_cuts_what_a_faded_one_cuts(bool isReversed)
    {
        using var app = Toolkit.Start();
        var (masked, mask) = (new Component { MaskReversed = isReversed }, new Graph { Color = SKColors.Blue, Radius = 30, Rotation = 20 });
        masked.MoveTo(100, 200);
        masked.Resize(400, 400);
        masked.AddChild(new Graph { Color = SKColors.Red }).Resize(400, 400);
        masked.AddChild(mask).MoveTo(150, 50);
        mask.Resize(200, 150);
        masked.Mask = mask;
        App.Root.AddChild(masked);
        using var screen = new Screen();
        screen.Resize(new(640, 1136));
        screen.Draw();
        using var cut = screen.Copy();

        // Just under 1, this looks solid to the eye but is no longer fully so, which takes the
        // drawing along the way for faded masks.
        mask.Alpha = 0.999f;
        screen.Draw();
        using var faded = screen.Copy();
        // Their edges are smoothed in two ways.
        Assert.InRange(Toolkit.Difference(cut, faded), 0, 32);
        // The counter-check: a half faded mask must give a clearly different picture, or the
        // likeness above would prove nothing about alpha.
        mask.Alpha = 0.5f;
        screen.Draw();
        using var half = screen.Copy();
        Assert.InRange(Toolkit.Difference(cut, half), 60, 255);
    }

    [Fact]
    public void Only_the_changed_places_are_drawn_and_a_still_stage_not_at_all()
    {
        using var app = Toolkit.Start();
        var pane = Toolkit.Open<UI.Sample.UICounter>();
        using var screen = new Screen();
        screen.Resize(new(640, 1136));
        screen.Draw();
        // Time passes without a change. Draw returns the areas it has drawn, so an empty result
        // means that it left the screen alone.
        app.Step();
        Assert.Empty(screen.Draw());

        pane.count.Text = "2";
        // One changed text must give one area, about as high as its line. Drawing it uses it up,
        // so the next Draw has nothing left.
        var damage = Assert.Single(screen.Draw());
        Assert.True(damage.Height < 150, $"{damage} is far more than one line of text");
        Assert.Empty(screen.Draw());
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.1f)]
    public void A_screen_that_arrives_shows_its_table_from_the_first_frame_on(float seconds)
    {
        using var app = Toolkit.Start();
        // A red screen stands beneath and has a second to finish its own arrival. If the table
        // faded or glided in, the red would show in the early picture.
        Arrive(new Graph { Color = SKColors.Red });
        HeadlessHost.Run(1);
        var table = new Graph { Surface = Surface.Table };
        Arrive(table);
        // The case of 0 looks at the table before any time has passed, the other while the motion
        // may still be running.
        HeadlessHost.Run(seconds);
        using var arriving = HeadlessHost.Picture();
        HeadlessHost.Run(1);
        using var there = HeadlessHost.Picture();
        Assert.InRange(Toolkit.Difference(arriving, there), 0, 12);

        // The ground fills a pane of the stage's design size, so the whole view shows either the
        // red or the table.
        static void Arrive(Graph ground)
        {
            var pane = new Component();
            pane.Resize(Root.DesignWidth, Root.DesignHeight);
            ground.Resize(Root.DesignWidth, Root.DesignHeight);
            pane.AddChild(ground);
            new Window { ContentPane = pane, Motions = WindowMotion.Screen }.Show();
        }
    }

    [Fact]
    public void A_kept_branch_shows_what_changed_inside_it()
    {
        using var app = Toolkit.Start();
        var pane = Toolkit.Open<UI.Sample.UICounter>();
        // Kept from before the first picture on, so each later change has to reach a picture that
        // exists already.
        pane.IsKept = true;
        using var before = HeadlessHost.Picture();
        pane.count.Text = "888";
        using var after = HeadlessHost.Picture();
        // Nothing inside the branch is touched here. A new palette alone must make the kept
        // picture out of date.
        App.Stage.Palette = Palette.All["NIGHT"];
        using var dark = HeadlessHost.Picture();
        pane.IsKept = false;
        using var plain = HeadlessHost.Picture();

        // The first check would fail if the old text were still shown, the second if the old
        // colours were.
        Assert.True(Toolkit.Difference(before, after) > 100);
        Assert.InRange(Toolkit.Difference(dark, plain), 0, 40);
    }

    /// <summary>It may be away for long, and others with it.</summary>
    [Fact]
    public void A_hidden_window_holds_no_pictures()
    {
        using var app = Toolkit.Start();
        var pane = Toolkit.Open<UI.Sample.UICounter>();
        pane.btnAdd.IsKept = true;
        // Drawn only for its effect, as drawing is what fills the button's kept picture. The
        // picture returned is of no use here.
        HeadlessHost.Picture().Dispose();
        // Without this the check for null below would pass even if nothing had ever been kept.
        Assert.NotNull(Kept(pane.btnAdd));
        App.Root.TopWindow!.HideImmediately();
        Assert.Null(Kept(pane.btnAdd));
    }

    /// <summary>
    /// Reaches the field of Element by its name and exact type at run time. If the field is renamed
    /// or gets another type, this still compiles but throws MissingFieldException when called.
    /// </summary>
    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "kept")]
    static extern ref SKImage? Kept(Element element);

    /// <summary>Or each tile of a window would jump by a pixel when it has arrived.</summary>
    [Theory]
    [InlineData(0.85f)]
    [InlineData(1)]
    [InlineData(1.3f)]
    public void Tiles_stand_in_a_kept_branch_where_they_stand_on_the_screen(float scale)
    {
        using var app = Toolkit.Start();
        var branch = App.Root.AddChild(new Component());
        // The branch and its tiles both stand on fractions, so it matters whether places are
        // rounded once or twice. At a scale of 1 the second tile is at 33.3 + 61.4 = 94.7, which
        // rounds to 95, while rounding each part gives 33 + 61 = 94.
        branch.MoveTo(33.3f, 41.7f);
        for (var i = 0; i < 12; i++)
        {
            var tile = branch.AddChild(new Graph { Surface = Surface.Tile, Color = "@surface", Radius = 12 });
            // Four columns and three rows: tile 5 is in column 1 and row 1. The division is one of
            // whole numbers.
            tile.MoveTo(i % 4 * 61.4f, i / 4 * 70.3f);
            tile.Resize(50, 57);
        }
        using var drawn = HeadlessHost.Picture(scale);
        branch.IsKept = true;
        using var kept = HeadlessHost.Picture(scale);
        Assert.InRange(Toolkit.Difference(drawn, kept), 0, 12);
    }

    /// <summary>Only the shown face sinks: what stands on it travels along and keeps its lip.</summary>
    [Fact]
    public void A_pressed_button_carries_what_stands_on_it()
    {
        using var app = Toolkit.Start();
        var button = App.Root.AddChild(new Button());
        button.Resize(200, 100);
        // This tile is hidden and has the deepest lip, so the button would sink too far if it were
        // taken for the face.
        Add(SKRect.Create(200, 100), "@primary", 20).Visible = false;
        Add(SKRect.Create(200, 92), "@primary", 8);
        Add(SKRect.Create(70, 30, 60, 30), "@surface", 7);
        using var up = HeadlessHost.Picture();
        // The press is not released, so the button is still down when the second picture is taken.
        // The point lies beside the small tile.
        App.Input.PostPress(new(20, 50));
        HeadlessHost.Run(0.3f);
        using var down = HeadlessHost.Picture();
        using var before = up.Subset(SKRectI.Create(60, 25, 80, 50));
        // Cut 6 units lower than the first, which is how far the face with its lip of 8 sinks. The
        // cut holds the small tile with its whole lip, from 30 to 67, so both must have moved
        // alike.
        using var now = down.Subset(SKRectI.Create(60, 31, 80, 50));
        Assert.InRange(Toolkit.Difference(before, now), 0, 2);

        Graph Add(SKRect area, Color color, float lip)
        {
            var tile = button.AddChild(new Graph { Surface = Surface.Tile, Color = color, Lip = lip, Radius = 10 });
            tile.MoveTo(area.Left, area.Top);
            tile.Resize(area.Width, area.Height);
            return tile;
        }
    }

    /// <summary>A line goes round the face and what shows of its lip, and the keys' mark round both.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Lines_go_round_a_buttons_lip(bool isHeld)
    {
        // The button's top, its height and the lip make 70. Held or not, the lower edge stays
        // there, as the face sinks into its lip.
        const int end = 20 + 42 + 8;
        using var app = Toolkit.Start();
        var button = App.Root.AddChild(new Button());
        button.MoveTo(20, 20);
        button.Resize(100, 42);
        var face = button.AddChild(new Graph { Surface = Surface.Tile, Color = SKColors.Black, LipColor = SKColors.Black, Lip = 8 });
        (face.LineColor, face.LineWidth) = (SKColors.Red, 3);
        face.Resize(100, 42);
        if (isHeld)
            App.Input.PostPress(new(60, 40));
        HeadlessHost.Run(0.3f);
        // Goes down one column and lists the red rows. It starts at 30 to leave out the line along
        // the top, so only the lower line of width 3 is found, just outside the lip at 70, 71 and
        // 72.
        using (var pixels = SKBitmap.FromImage(HeadlessHost.Picture()))
            Assert.Equal([end, end + 1, end + 2], Enumerable.Range(30, 80).Where(y => pixels.GetPixel(60, y) == SKColors.Red));

        App.Stage.Focus = button;
        // One step gives the ring the time to be placed round the newly focused button.
        HeadlessHost.Run(Time.Step);
        var ring = App.Root.Find("focusRing")!;
        Assert.Equal(end, ring.Y + ring.Height);
    }

    /// <summary>A hard white edge makes a gold button look bitten off on a white card.</summary>
    [Theory]
    [InlineData("@coin", true)]
    [InlineData("@surface", false)]
    public void Only_bone_is_edged_with_light(string color, bool enabled)
    {
        using var app = Toolkit.Start();
        // Enabled is set on the parent, so the tile has to take its look from above.
        var holder = App.Root.AddChild(new Component { Enabled = enabled });
        holder.Resize(200, 100);
        var tile = holder.AddChild(new Graph { Surface = Surface.Tile, Color = color });
        tile.MoveTo(20, 20);
        tile.Resize(100, 60);
        using var pixels = SKBitmap.FromImage(HeadlessHost.Picture());
        // Compares the tile's first row with one four units further in. White is full of blue and
        // gold has little, so a white edge would stand out in this channel. The edge may be a
        // little lighter but not darker.
        Assert.InRange(pixels.GetPixel(70, 20).Blue - pixels.GetPixel(70, 24).Blue, 0, 60);
    }

    /// <summary>Or the parts of a page would tremble while it arrives.</summary>
    [Theory]
    [InlineData(0.85f)]
    [InlineData(1.3f)]
    public void What_glides_does_so_as_a_whole(float scale)
    {
        using var app = Toolkit.Start();
        var branch = App.Root.AddChild(new Component());
        for (var i = 0; i < 12; i++)
        {
            var tile = branch.AddChild(new Graph { Surface = Surface.Card, Color = SKColors.White });
            tile.MoveTo(50 + i % 4 * 91.4f, 50 + i / 4 * 90.3f);
            tile.Resize(50, 57);
        }
        using var still = HeadlessHost.Picture(scale);
        // Nine distances from 1.7 to 15.3, nearly all between whole pixels.
        for (var way = 1.7f; way < 16; way += 1.7f)
        {
            branch.Show(new(way, way));
            using var moving = HeadlessHost.Picture(scale);
            // The way in whole pixels: 1.7 at a scale of 1.3 is 2.21 and so 2. Each tile must have
            // moved by just that; if each rounded its own place, some would be a pixel off.
            var (pixels, side) = ((int)MathF.Round(way * scale), (int)(400 * scale));
            using var before = still.Subset(SKRectI.Create(0, 0, side, side));
            using var now = moving.Subset(SKRectI.Create(pixels, pixels, side, side));
            // The table's light stays where it is.
            Assert.InRange(Toolkit.Difference(before, now), 0, 12);
        }
    }

    /// <summary>A tile's edge is either there or not, and equal ones are equal, wherever they stand.</summary>
    [Theory]
    [InlineData(0.75f)]
    [InlineData(0.85f)]
    [InlineData(1.5f)]
    public void Equal_tiles_are_equally_large_and_sharp(float scale)
    {
        using var app = Toolkit.Start();
        App.Root.AddChild(new Graph { Color = SKColors.Black }).Resize(1000, 1000);
        for (var i = 0; i < 10; i++)
        {
            var tile = App.Root.AddChild(new Graph { Surface = Surface.Card, Color = SKColors.White });
            // Steps of 61.3 put each tile on another fraction. At 0.85, rounding both ends would
            // make the second tile 61 to 103, so 42 wide, and the third 113 to 156, so 43.
            tile.MoveTo(10 + i * 61.3f, 100);
            tile.Resize(50.4f, 60);
        }
        using var pixels = SKBitmap.FromImage(HeadlessHost.Picture(scale));
        var row = Enumerable.Range(0, pixels.Width).Select(x => pixels.GetPixel(x, (int)(130 * scale)).Red).ToArray();
        // White tiles on black leave no value in between, unless an edge is smoothed over a pixel.
        Assert.All(row, red => Assert.True(red is < 5 or > 240, $"{red} is a soft edge"));
        // Each run of bright pixels becomes a word of as many letters, so equal words mean tiles
        // of equal width.
        var widths = new string([.. row.Select(red => red > 240 ? 'x' : ' ')]).Split(' ', StringSplitOptions.RemoveEmptyEntries);
        Assert.Equal(10, widths.Length);
        Assert.Single(widths.Distinct());
    }

    /// <summary>A new picture lies in the memory of an old one. The large one is drawn in strips.</summary>
    [Theory]
    [InlineData(50)]
    [InlineData(600)]
    public void Nothing_of_an_old_picture_shines_through_a_new_one(int size)
    {
        using var app = Toolkit.Start();
        var (full, empty, area) = (new Graph { Color = SKColors.Red }, new Component(), SKRect.Create(size, size));
        full.Resize(size, size);
        // Disposed at once, so that its memory is free for the next picture, which has the same
        // size and scale and is therefore likely to get it.
        full.Capture(App.Stage.Palette, 1, area).Dispose();

        using var picture = SKBitmap.FromImage(empty.Capture(App.Stage.Palette, 1, area));
        // Nothing was drawn, so each pixel must be fully clear. Distinct comes first so that up to
        // 360000 pixels need not be checked one by one.
        Assert.All(picture.Pixels.Distinct(), pixel => Assert.Equal(0, pixel.Alpha));
    }

    /// <summary>
    /// A single word has nowhere to break and stays on one line even where the height would hold
    /// more. Words with spaces use the second line, and may still be cut if one of them is too
    /// wide.
    /// </summary>
    [Theory]
    [InlineData("Play", 200, 30, 1, false)]
    [InlineData("Some quite long title", 160, 30, 1, false)]
    [InlineData("A title that needs two lines to be read", 200, 60, 2, false)]
    [InlineData("A title that is far too long for the little room which it has been given here", 150, 30, 1, true)]
    [InlineData("Wolfgangschmidt", 118, 60, 1, false)]
    [InlineData("Wolfgangschmidthausen", 118, 60, 1, true)]
    [InlineData("Wolfgangschmidthausen von Wien", 118, 60, 2, true)]
    public void A_text_gives_way_before_it_is_cut(string text, float width, float height, int lines, bool cut)
    {
        using var app = Toolkit.Start();
        var field = new TextField { Text = text, Style = TextStyle.Named["label"] };
        field.Resize(width, height);
        Assert.Equal(cut, field.IsCut);
        Assert.InRange(field.TextWidth, 1, width + 1);
        // Counts lines from the height, for a text that may have been made smaller. Through the
        // added 0.2, heights from about 28 to 48 count as two lines, so two lines of only 14 are
        // not taken for one.
        Assert.Equal(lines, (int)MathF.Round(field.TextHeight / 21 + 0.2f));
    }

    /// <summary>In no room at all, a text has as many lines as it has places to break.</summary>
    [Theory]
    [InlineData("Two words", 2)]
    [InlineData("ยินดี\u200Bต้อนรับ\u200Bสู่ PENTAROLL!", 4)]
    [InlineData("你得到 187 分！", 5)]
    [InlineData("「スモール」です。", 5)]
    [InlineData("点“一”和‘二’。", 4)]
    [InlineData("친구와 함께", 2)]
    [InlineData("😀😀", 1)]
    [InlineData("/home/maria/Parlour 1/2", 5)]
    public void Each_script_breaks_its_lines_where_it_may(string text, int lines)
    {
        // A break comes after a space, a slash or a zero-width space, and between most Chinese and
        // Japanese signs. Closing marks stay with what they close and opening ones with what
        // follows: 点, “一”, 和 and ‘二’。 make four lines. Korean breaks at its space.
        using var app = Toolkit.Start();
        var style = TextStyle.Named["body"];
        Assert.Equal(lines * style.Line, new TextLayout(new(text, style) { Width = 1 }).Height);
        // With no limit the text is one line, as wide as without its zero-width spaces, which take
        // up no room.
        Assert.Equal(TextLayout.Measure(text.Replace("\u200B", ""), style), new TextLayout(new(text, style)).Width, 1f);
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(0.5f, false)]
    [InlineData(0.99f, false)]
    [InlineData(1, true)]
    public void A_font_that_is_cut_short_is_none(float part, bool isFont)
    {
        var whole = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "Fonts", "OpenSans-Bold.ttf"));
        var file = Path.GetTempFileName();
        // A part of 0 leaves an empty file, and 0.99 one whose beginning is intact but whose end
        // is missing. Open must answer both with null and not throw.
        File.WriteAllBytes(file, whole[..(int)(whole.Length * part)]);
        Assert.Equal(isFont, Fonts.Open(file) != null);
        File.Delete(file);
    }

    [Fact]
    public void Other_scripts_take_the_letter_forms_of_the_stages_language()
    {
        using var app = Toolkit.Start();
        // A code point for private use, which a font for Japanese has no reason to hold. It shows
        // that CanShow can say no before the next line relies on it.
        Assert.False(Fonts.CanShow("\uE123", "ja"));
        Assert.SkipUnless(Fonts.CanShow("骨", "ja"), "This system has no font for Japanese.");
        // Japanese is asked for first and last, so that an answer remembered for another language
        // would be noticed. ToArray runs the steps here and in order, which they need as each sets
        // the stage's language.
        var faces = new[] { "ja", "zh-TW", "zh-CN", "ja" }.Select(language =>
        {
            App.Stage.Language = language;
            return Fonts.For('骨', Fonts.Get(Weight.Bold)).Typeface.FamilyName;
        }).ToArray();
        Assert.Equal(faces[0], faces[3]);
        Assert.SkipUnless(faces.Distinct().Count() > 1, "One font serves all languages here.");
        Assert.Equal(3, faces.Distinct().Count());
    }

    [Fact]
    public void Markup_passes_through_two_stages()
    {
        using var app = Toolkit.Start();
        // The first stage turns [br] into <br>, which the second must then read as a line break.
        App.Stage.Markup.Tags["br"] = (_ => "<br>", "");
        var field = new TextField { Markup = true, AutoSize = AutoSize.Both, Text = "[b]One[/b][br][color=#FF0000]two[/color] [unknown]" };
        Assert.InRange(field.TextHeight, 50, 60);
        // The unknown tag stays in the text as it was written, so the second line is at least as
        // wide as these words.
        Assert.True(field.TextWidth > TextLayout.Measure("two [unknown]", field.Style) - 1);

        // A picture is as large as a letter, however long its address.
        field.Text = "[img]pictures/coin[/img]";
        Assert.InRange(field.TextWidth, 15, 30);
    }

    [Fact]
    public void What_is_disabled_is_grey()
    {
        using var app = Toolkit.Start();
        var (text, coin) = (new TextField { Text = "Name", Color = "@danger" }, new Picture { Address = "pictures/coin" });
        foreach (var element in new Element[] { text, coin })
        {
            // The elements are added in turn and only the newest changes between its two pictures,
            // so each must turn grey by itself.
            App.Root.AddChild(element).Resize(200, 200);
            using var before = HeadlessHost.Picture();
            element.Enabled = false;
            using var after = HeadlessHost.Picture();
            Assert.True(Toolkit.Difference(before, after) > 40);
        }
    }

    [Fact]
    public void A_cut_text_is_shown_whole_under_a_resting_mouse()
    {
        using var app = Toolkit.Start();
        var pane = Toolkit.Open<UI.Sample.UICounter>();
        pane.btnAdd.Title = "A very long title that no button of this size can ever hold";
        // Once at the left and once near the right side, where a hint placed beside the pointer
        // could stick out.
        foreach (var x in new[] { 0, 440 })
        {
            pane.btnAdd.MoveTo(x, 0);
            App.Input.PostMove(new(x + 100, 40));
            HeadlessHost.Run(1);
            var hint = App.Root.GetChild("hint")!;
            Assert.True(App.Root.Area.Contains(SKRect.Create(hint.X, hint.Y, hint.Width, hint.Height)), "it leaves the window");
        }

        var title = pane.btnAdd.LocalToGlobal(new SKPoint(100, 40));
        // What must take the hint away. The press comes last because it leaves the button held
        // until the release further down.
        foreach (var end in new[]
        {
            () => App.Input.PostMove(new(5, 5)), () => App.Input.PostWheel(title, 1), () => App.Input.PostKey(Key.Escape),
            () => App.Input.PostPress(title)
        })
        {
            App.Input.PostMove(title);
            HeadlessHost.Run(1);
            // The button holds the same title, so only what follows the word hint in the tree is
            // searched. Without a hint there is no second piece and the test fails here.
            Assert.Contains("A very long title", HeadlessHost.Tree().Split("hint")[1]);
            end();
            HeadlessHost.Run(0.1f);
            Assert.DoesNotContain("hint", HeadlessHost.Tree());
        }

        App.Input.PostRelease(title);
        // What lies over it is to be read, and not what it covers.
        App.Root.AddChild(new Component { Opaque = true, Y = title.Y - 10 }).Resize(640, 500);
        App.Input.PostMove(title);
        HeadlessHost.Run(1);
        Assert.DoesNotContain("hint", HeadlessHost.Tree());
    }
}
