/*
 * Tests a puzzle in which a figure of curves is drawn in one stroke, from the bare model up to the
 * window on screen. The lighter tests build a small figure with Stage and then call the model
 * itself, or lead a OneLineCurvePen over it with touch positions in board units. The window tests
 * first create a TestGame, because Enter, Pane and DrawSolution work on the running lobby and on
 * OneLineCurveModel.inst, and then send input through HeadlessHost and read pixels, sounds or
 * stored counts. A third group loads the shipped stages and checks how their difficulty rises and
 * what the level maker's check rejects.
 */
using Parlour.UI.OneLineCurve;

namespace Parlour.Tests.Puzzles;

public class OneLineCurveTests
{
    /// <summary>
    /// Three points on one line, two units apart, so a finger's x tells its share of a straight
    /// curve: x = 1.3 between B and C is 1.3 / 2 = 0.65.
    /// </summary>
    static readonly Vector2d A = new(-2, 0), B = new(0, 0), C = new(2, 0);

    /// <summary>
    /// Builds a model apart from OneLineCurveModel.inst, so no game has to run. The solution names
    /// curve 0 only, whatever the figure, so code that reads the whole of lstTip can't rely on it.
    /// In these tests points are numbered in the order in which the curves first name them: for A
    /// to B and B to C they are 0, 1 and 2.
    /// </summary>
    static OneLineCurveModel Stage(params OneLineCurveCurveData[] curves)
    {
        var model = new OneLineCurveModel { levelData = new() { lstCurve = [.. curves], lstTip = [new() { curveIndex = 0 }] } };
        model.Init();
        return model;
    }

    static OneLineCurveCurveData Line(Vector2d from, Vector2d to, bool oneWay = false, bool twice = false) =>
        new() { point1 = from, point2 = to, isOneWay = oneWay, isDoubleLink = twice };

    /// <summary>A curve from A to B, above the straight way or below it.</summary>
    static OneLineCurveCurveData Arc(double height) =>
        new() { isBezier = true, point1 = A, point2 = B, controlPoint1 = new(-1.5, height), controlPoint2 = new(-0.5, height) };

    /// <summary>
    /// Holds only while the window is open, hence after Enter: the cast and the null-forgiving
    /// marks turn a missing window into an exception.
    /// </summary>
    static UIOneLineCurveFrame Pane => (UIOneLineCurveFrame)WindowManager.Get(WindowId.ONE_LINE_CURVE)!.ContentPane!;

    /// <summary>
    /// The half second must run before the result is read, since Pane and inst are looked up only
    /// in the return statement, when the window has had time to open.
    /// </summary>
    static (UIOneLineCurveFrame Pane, OneLineCurveModel Model) Enter(GameMode mode, int stage)
    {
        LobbyUtils.JoinGame(stage, mode, GameName.ONE_LINE_CURVE);
        HeadlessHost.Run(0.5f);
        return (Pane, OneLineCurveModel.inst);
    }

    [Fact]
    public void A_finger_adds_every_pass_whose_end_it_nears_and_skips_none()
    {
        // The distances decide here. The first press is 0.6 from A and takes no point, the second
        // about 0.32 and takes it.
        var model = Stage(Line(A, B), Line(B, C));
        var pen = new OneLineCurvePen(model, () => 0);
        var solved = 0;
        pen.Completed += () => solved++;

        pen.OnTouchBegin(new(-2, 0.6));
        Assert.Equal(-1, model.currStartPoint);
        pen.OnTouchBegin(new(-1.9, 0.3));
        // Still about 0.43 away from B, so the first pass isn't finished yet.
        pen.OnTouchMove(new(-0.42, 0.1));
        Assert.Empty(model.lstDrawModel);
        // One move leaps from before B to beside C. Both passes must be added in order although no
        // event came near B, and Completed must be raised once, not once per pass.
        pen.OnTouchMove(new(1.9, 0));
        Assert.Equal(2, model.lstDrawModel.Count);
        Assert.Equal(1, solved);
        // The figure is solved, so going back to B may neither add nor remove a pass.
        pen.OnTouchMove(new(0, 0));
        Assert.Equal(2, model.lstDrawModel.Count);
    }

    /// <summary>
    /// The columns are: one way, drawn twice, offered from point 1 (B) before anything is drawn,
    /// and offered from there again after one pass. Only the double line is still offered after its
    /// first pass, and for the same reason only it leaves the figure incomplete.
    /// </summary>
    [Theory]
    [InlineData(false, false, true, false)]
    [InlineData(true, false, false, false)]
    [InlineData(false, true, true, true)]
    public void Direction_and_number_of_passes_are_kept(bool oneWay, bool twice, bool fromItsEnd, bool again)
    {
        var model = Stage(Line(A, B, oneWay, twice));
        Assert.Equal(fromItsEnd, model.GetLinkedCanDrawCurveList(1).Count == 1);
        model.AddDrawCurve(0, false, false, 0);
        Assert.Equal(again, model.GetLinkedCanDrawCurveList(1).Count == 1);
        Assert.Equal(!twice, model.CheckComplete());
    }

    [Fact]
    public void A_curve_too_short_to_be_followed_is_never_drawn()
    {
        // The ends are 0.1 apart, so a finger at one of them is within reach of the other as well.
        // With the control points on the ends the curve is a straight stub.
        var end = new Vector2d(-1.9, 0);
        var model = Stage(new OneLineCurveCurveData { isBezier = true, point1 = A, point2 = end, controlPoint1 = A, controlPoint2 = end });
        var pen = new OneLineCurvePen(model, () => 0);
        pen.OnTouchBegin(A);
        pen.OnTouchMove(end);
        Assert.Empty(model.lstDrawModel);
    }

    [Fact]
    public void A_solution_against_an_arrow_is_none()
    {
        // Fault returns null for a level it accepts. The same level object is then changed, so
        // that the direction of the solution is all that differs between the two calls.
        var level = Stage(Line(A, B, oneWay: true)).levelData;
        Assert.Null(OneLineCurveManager.Fault(level));
        level.lstTip[0].isReverse = true;
        Assert.Equal("the solution goes against an arrow", OneLineCurveManager.Fault(level));
    }

    /// <summary>Its tip must not be taken for one of the other corners, whichever way it points.</summary>
    [Fact]
    public void An_arrow_is_clearly_longer_than_broad()
    {
        using var game = TestGame.InLobby();
        var (pane, model) = Enter(GameMode.HARD, 1);
        using var picture = SKBitmap.FromImage(App.Root.Capture(App.Stage.Palette, 1, App.Root.Area));
        // Keeps the indices of the curves rather than the curves, because lstCurve and
        // lstCurveModel run in parallel and the index is needed for both.
        var arrows = Enumerable.Range(0, model.lstCurveModel.Count).Where(i => model.levelData.lstCurve[i].isOneWay).ToList();
        Assert.NotEmpty(arrows);
        Assert.All(arrows, curve =>
        {
            var (middle, way) = (model.GetPosition(curve, 0.5), model.lstCurveModel[curve].curve.GetTangent(0.5));
            // Measures the arrow along its curve and then across it. A reach of 30 against 20
            // gives 1.5 and passes; a head as broad as long gives 1 and fails.
            Assert.InRange(Reach(way) / Reach(new(way.y, -way.x)), 1.25, 2);

            // From the first dark pixel to the last, whatever lies across.
            double Reach(Vector2d along)
            {
                // Scans a square from -22 to 22 hundredths both ways around the middle of the
                // curve. A step along counts as dark if any pixel across it is dark, so a head
                // that is pointed or hollow is still measured in full: from -15 to 14 the reach is
                // 14 + 15 + 1 = 30.
                var across = new Vector2d(along.y, -along.x);
                var dark = Enumerable.Range(-22, 45).Where(at => Enumerable.Range(-22, 45).Any(side => IsDark(at, side))).ToList();
                return dark[^1] - dark[0] + 1;

                bool IsDark(int at, int side)
                {
                    // The offset is added in board units before ToStage, so the scan turns with
                    // the curve whatever its direction. The picture is captured at scale 1, which
                    // lets stage coordinates serve as pixels.
                    var place = pane.grpPlayHolder.LocalToGlobal((middle + along * (at / 100.0) + across * (side / 100.0)).ToStage());
                    return picture.GetPixel((int)place.X, (int)place.Y) is { Red: < 80, Green: < 80, Blue: < 80 };
                }
            }
        });
    }

    [Fact]
    public void A_lifted_finger_leaves_nothing_behind_that_could_appear_from_the_wrong_end()
    {
        var model = Stage(Line(A, B), Line(B, C));
        // From C the second line can only be drawn against its own direction, hence the true.
        Assert.Equal([new(1, true)], model.GetLinkedCanDrawCurveList(2));
        var pen = new OneLineCurvePen(model, () => 0);
        // The finger is lifted halfway along the first line. That half must be dropped: the next
        // press, at the far end C, starts a new stroke, whose single pass is then the whole
        // result.
        pen.OnTouchBegin(A);
        pen.OnTouchMove(new(-1, 0));
        pen.OnTouchEnd();
        pen.OnTouchBegin(C);
        pen.OnTouchMove(new(0.1, 0));
        Assert.Equal([new(1, true)], model.lstDrawModel);
    }

    /// <summary>Two curves join the same points: back over the first one was taken for forth over the second.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(30)]
    public void A_finger_that_goes_back_over_its_stroke_draws_nothing_until_it_is_at_the_end_again(int steps)
    {
        // Both arcs join A and B, one above and one below, and the third line starts at A. The
        // ends of the arcs alone can't tell which one the finger used, so the pen has to remember
        // the way it took.
        var model = Stage(Arc(1), Arc(-1), Line(A, new(-2, 2)));
        var pen = new OneLineCurvePen(model, () => 0);
        pen.OnTouchBegin(A);
        Lead(0, false);
        // The finger is at B with the upper arc drawn. It goes back to A and forth to B again, and
        // the lower arc must not be drawn for either trip.
        Lead(0, true);
        Lead(0, false);
        Assert.Equal([new(0, false)], model.lstDrawModel);
        // The lower arc is now drawn from B to A. The finger then returns to B along it and comes
        // back to A by the upper one, a full round over drawn curves that may add nothing. The
        // last line can follow only because the stroke's end is at A again.
        Lead(1, true);
        Lead(1, false);
        Lead(0, true);
        Assert.Equal([new(0, false), new(1, true)], model.lstDrawModel);
        Lead(2, false);
        Assert.True(model.CheckComplete());

        // The local function hides the static method of the same name, so the class name is needed
        // to reach it.
        void Lead(int curve, bool isReverse) => OneLineCurveTests.Lead(pen, model, steps, curve, isReverse);
    }

    /// <summary>The other arc to the same point was drawn, where the finger had never been.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(30)]
    public void A_finger_that_goes_against_an_arrow_draws_nothing_until_it_is_at_the_end_again(int steps)
    {
        var model = Stage(Arc(1, oneWay: true), Arc(-1));
        var pen = new OneLineCurvePen(model, () => 0);
        // Starts at B, where the arrow of the upper arc points. Following that arc to A is
        // forbidden, and having arrived at A the finger mustn't be credited with the lower arc.
        // Back at B it may take the lower arc to A and then the upper one with its arrow.
        pen.OnTouchBegin(B);
        Lead(pen, model, steps, 0, true);
        Lead(pen, model, steps, 0, false);
        Assert.Empty(model.lstDrawModel);
        Lead(pen, model, steps, 1, true);
        Lead(pen, model, steps, 0, false);
        Assert.True(model.CheckComplete());
    }

    /// <summary>
    /// A call with the height alone binds to the other overload, since C# prefers the one that
    /// needs no default value. Both set the same points, so a change to the shape has to be made in
    /// both.
    /// </summary>
    static OneLineCurveCurveData Arc(double height, bool oneWay = false) => new()
    {
        isBezier = true, point1 = A, point2 = B, controlPoint1 = new(-1.5, height), controlPoint2 = new(-0.5, height), isOneWay = oneWay,
    };

    /// <summary>
    /// The pen must already be at the curve's start, because the first step is sent from one share
    /// further on. Three steps in reverse send the shares 2/3, 1/3 and 0; few steps test leaps,
    /// many test slow movement.
    /// </summary>
    static void Lead(OneLineCurvePen pen, OneLineCurveModel model, int steps, int curve, bool isReverse)
    {
        for (var i = 1; i <= steps; i++)
            pen.OnTouchMove(model.GetPosition(curve, isReverse ? 1 - (double)i / steps : (double)i / steps));
    }

    /// <summary>The first line runs from left to right, and the last one crosses it from above.</summary>
    [Fact]
    public void A_finger_that_cuts_a_corner_or_touches_a_drawn_line_on_its_way_goes_on()
    {
        var (left, right, top, below) = (new Vector2d(-4, 0), new Vector2d(4, 0), new Vector2d(0, 4), new Vector2d(0, -4));
        // Of the touches below, the nearest to the right corner is still about 1.1 away, yet the
        // first line must be finished once the finger has moved over to the second. On the way
        // down, (0.15, 0.05) lies beside the crossing with the first line, which is drawn already
        // and must not catch the stroke.
        var model = Stage(Line(left, right), Line(right, top), Line(top, below));
        var pen = new OneLineCurvePen(model, () => 0);
        pen.OnTouchBegin(left);
        foreach (var finger in (Vector2d[])[new(2.8, 0), new(3, 0.5), new(2.5, 1.5), top, new(0, 1), new(0.15, 0.05), new(0, -1), below])
            pen.OnTouchMove(finger);
        Assert.True(model.CheckComplete());
    }

    [Fact]
    public void A_finger_that_has_gone_back_draws_on_from_where_an_undo_meets_it()
    {
        var model = Stage(Line(A, B), Line(B, C), Line(C, new(2, 2)));
        var pen = new OneLineCurvePen(model, () => 0);
        pen.OnTouchBegin(A);
        // Draws both lines to C and then goes back to x = 1.2 on the second one, where the finger
        // stays during the undo.
        foreach (var x in new[] { 0, 2, 1.2 })
            pen.OnTouchMove(new(x, 0));
        Assert.Equal(2, model.lstDrawModel.Count);
        // The undo puts the stroke's end back to B while the finger is in the middle of the freed
        // curve. The next move must take it up there, at (1.3 - 0) / 2 = 0.65, without a return to
        // B.
        model.Undo(true);
        pen.OnTouchMove(new(1.3, 0));
        // Only t is rounded, so the index and the direction are still compared exactly.
        Assert.Equal(new(1, 0.65, false), model.currDrawingCurve with { t = Math.Round(model.currDrawingCurve.t, 2) });
        pen.OnTouchMove(C);
        Assert.Equal(2, model.lstDrawModel.Count);
    }

    [Fact]
    public void What_an_undo_takes_back_isnt_drawn_again_by_the_finger_that_still_rests_there()
    {
        var model = Stage(Line(A, B), Line(B, C), Line(C, new(2, 2)));
        var pen = new OneLineCurvePen(model, () => 0);
        pen.OnTouchBegin(A);
        pen.OnTouchMove(B);
        pen.OnTouchMove(C);
        // Here the finger rests at the end of the curve that is taken back. A slight tremble
        // beside C must not draw it again at once; going to B and back to C does.
        model.Undo(true);
        pen.OnTouchMove(new(1.95, 0.05));
        Assert.Single(model.lstDrawModel);
        pen.OnTouchMove(B);
        pen.OnTouchMove(C);
        Assert.Equal(2, model.lstDrawModel.Count);
    }

    [Fact]
    public void A_press_on_a_point_draws_the_curve_to_it_though_others_are_drawn_beside()
    {
        var top = new Vector2d(-1, 2);
        var model = Stage(Line(A, B), Line(B, top), Line(top, A));
        var pen = new OneLineCurvePen(model, () => 0);
        // The end of the stroke outlasts each lifted finger. The first round draws A to B by a
        // move, the second presses where the stroke already ends, and the last two press 0.1 and
        // about 0.22 beside the next point without any way in between.
        foreach (var place in (Vector2d[])[A, B, top + new Vector2d(0.1, 0), A + new Vector2d(0.2, -0.1)])
        {
            pen.OnTouchBegin(place);
            pen.OnTouchMove(model.lstDrawModel.Count == 0 ? B : place);
            pen.OnTouchEnd();
        }
        Assert.True(model.CheckComplete());
    }

    /// <summary>The rule is to begin where an odd number of curves meet, and to go where the fewest are left.</summary>
    [Theory]
    [InlineData(GameMode.EASY, 1, 0.8, 0.56)]
    [InlineData(GameMode.NORMAL, 0.88, 0.24, 0.35)]
    public void Later_stages_fall_ever_less_to_a_rule_of_thumb_and_to_luck(GameMode mode, double first, double last, double lastAnyhow)
    {
        // The same 40 stages are judged twice, once for a player who takes any way and once for
        // one who follows the rule.
        var (any, rule) = (Strokes(toFewest: false), Strokes(toFewest: true));
        var (byRule, anyhow) = (Tens(rule, 0), Tens(any, 0));
        // Sorting must leave the four averages of ten stages as they are, so a later ten may equal
        // the one before but not exceed it.
        Assert.All([byRule, anyhow, Tens(rule, 1), Tens(any, 1)], tens => Assert.Equal(tens.OrderDescending(), tens));
        Assert.InRange(byRule[0], first - 0.1, first);
        Assert.InRange(byRule[^1], 0, last);
        Assert.InRange(anyhow[^1], 0, lastAnyhow);

        // Nor does a single one stand far from its place.
        var luck = any.Zip(rule, (a, b) => a.Luck(0.25) * (b.Luck(0.25) + 0.02)).ToList();
        // Looks at pairs of stages and counts those where the later one is at least 2.5 times as
        // easy by luck: after a stage of 0.1 a later one of 0.3 counts, one of 0.2 doesn't. Up to
        // 20 such pairs are allowed among the 780 that 40 stages form.
        Assert.InRange(luck.Index().Sum(early => luck.Skip(early.Index).Count(late => late >= early.Item * 2.5)), 0, 20);

        List<CarelessCurveStroke> Strokes(bool toFewest) =>
            [.. Enumerable.Range(1, 40).Select(stage => new CarelessCurveStroke(OneLineCurveManager.Load(mode, stage)!, toFewest))];
        static List<double> Tens(List<CarelessCurveStroke> strokes, double guess) =>
            [.. strokes.Chunk(10).Select(ten => ten.Average(stroke => stroke.Luck(guess)))];
    }

    /// <summary>Two triangles with a line between them. Who crosses it at once, as one of three does, can't come back.</summary>
    [Fact]
    public void Careless_strokes_take_any_way_or_the_one_with_the_fewest_curves_left_but_none_into_a_dead_end()
    {
        // Only A and C have an odd number of curves, so only strokes from there can succeed. At A
        // one of the three ways is the connecting line, which leaves 2/3, or 6 ninths. Spread over
        // all six points as starts, that is 2 * 2/3 / 6 = 2 ninths. The rule prefers the triangle,
        // where fewer curves are left, and gives 1 and 2/6, or 9 and 3 ninths.
        var (top, right) = (new Vector2d(-2, 2), new Vector2d(2, 2));
        OneLineCurveCurveData[] triangle = [Line(A, top), Line(top, new(-3, 1)), Line(new(-3, 1), A)];
        var level = Stage([.. triangle, Line(A, C), Line(C, right), Line(right, new(3, 1)), Line(new(3, 1), C)]).levelData;
        Assert.Equal((6, 2), Ninths(false));
        Assert.Equal((9, 3), Ninths(true));
        // A guess of 0.5 lies between the two as their geometric mean: the root of 1 * 1/3.
        Assert.Equal(1 / Math.Sqrt(3), new CarelessCurveStroke(level, toFewest: true).Luck(0.5), 1e-9);

        // Where the line leads nowhere, everybody sees that.
        level = Stage([.. triangle, Line(A, C)]).levelData;
        Assert.Equal(1, new CarelessCurveStroke(level, false).Luck(0));

        (double, double) Ninths(bool toFewest) => new CarelessCurveStroke(level, toFewest) is var stroke
            ? (Math.Round(stroke.Luck(0) * 9, 6), Math.Round(stroke.Luck(1) * 9, 6)) : default;
    }

    [Fact]
    public void Who_knows_the_rule_of_thumb_needs_a_second_try_only_where_arrows_bar_his_way()
    {
        // Both run between A and B, but only the first has an arrow, so figures with equal joins
        // and different freedom can be compared.
        var (there, back) = (Line(A, B, oneWay: true), Line(A, B));
        // Without arrows the rule is enough and one try does. In the two-line figure below, half
        // of the strokes start at C and fail, and one more try from A succeeds: 1 + 1/2. In the
        // last figure the three starts succeed with 1, 1/2 and 1/2, on average 2/3, and 1 / (2/3)
        // is 1.5 as well.
        Assert.Equal(1, Tries(back, back, back, back, Line(C, A)), 1e-9);
        // From the other end it is against the arrow.
        Assert.Equal(1.5, Tries(there, Line(B, C)), 1e-9);
        // Whoever doesn't take an arrow first has two of them left in the end, and draws one. That is half of all strokes, from both ends.
        Assert.Equal(2, Tries(there, there, back, back, Line(C, A)), 1e-9);
        // A round can be begun anywhere: where the arrows point to nobody fails, from the other two every second one does.
        Assert.Equal(1.5, Tries(there, there, back, Line(B, C), Line(C, A)), 1e-9);

        static double Tries(params OneLineCurveCurveData[] curves) => new KnowingStroke(Stage(curves).levelData.ToFigure()).Tries;
    }

    [Theory]
    [InlineData(GameMode.HARD, 1.3, 2.4)]
    [InlineData(GameMode.ELITE, 1.5, 4)]
    public void With_arrows_stages_cost_ever_more_tries(GameMode mode, double first, double last)
    {
        // Averages the tries over each ten stages, which evens out single stages that stand out a
        // little.
        List<double> tens = [.. Enumerable.Range(1, 40).Select(stage => OneLineCurveManager.Load(mode, stage)!)
            .Select(level => new KnowingStroke(level.ToFigure()).Tries).Chunk(10).Select(ten => ten.Average())];
        // The averages may only rise or stay level. The two ranges below then fix the start and
        // the end of the climb to within a tenth above the given numbers.
        Assert.Equal(tens.Order(), tens);
        Assert.InRange(tens[0], first, first * 1.1);
        Assert.InRange(tens[^1], last, last * 1.1);
        // Where they are explained nothing else is new.
        Assert.DoesNotContain(OneLineCurveManager.Load(mode, 1)!.lstCurve, curve => curve.isDoubleLink);
    }

    [Fact]
    public void The_check_tells_figures_that_come_again_decide_nothing_hide_their_arrows_or_cost_too_little()
    {
        var maker = new OneLineCurveLevelMaker();
        // In a mirror, and with another dash.
        var known = OneLineCurveManager.Load(GameMode.EASY, 30)!;
        // Mirrors the end points only; the control points stay where they were. The figure must be
        // recognised by which points are joined, not by its shape or by which lines are dashed.
        foreach (var curve in known.lstCurve)
            (curve.point1, curve.point2) = (new(-curve.point1.x, curve.point1.y), new(-curve.point2.x, curve.point2.y));
        known.lstCurve[0].isDoubleLink = true;
        Assert.StartsWith("it is joined like", maker.Fault(Json.Write(known), GameMode.NORMAL, 1));

        // One curve fewer than stage 10 is still too much like it for a stage 11. The solution is
        // replaced because the old one could name the curve that was removed, and the remaining
        // single step shows that likeness is reported even when the solution doesn't cover the
        // figure.
        var before = OneLineCurveManager.Load(GameMode.HARD, 10)!;
        before.lstCurve.RemoveAt(before.lstCurve.Count - 1);
        before.lstTip = [new() { curveIndex = 0 }];
        Assert.Equal("it looks like the stage before", maker.Fault(Json.Write(before), GameMode.HARD, 11));

        Vector2d above = new(0, 2), below = new(0, -2), near = new(0.5, 0.5);
        Assert.StartsWith("half of its curves", FaultOf(Arc(1), Arc(-1), Line(B, C), Line(B, above)));
        // The arrow's curve is only about 0.7 long and starts where four other lines meet, which
        // leaves no clear room for its head.
        Assert.StartsWith("an arrowhead", FaultOf(Line(A, B), Line(B, C), Line(B, above), Line(B, below), Line(B, near, oneWay: true)));

        // Without its arrows the figure needs just one try, too few for the fortieth stage of this
        // mode. The shape is untouched, so the cost alone decides.
        var plain = OneLineCurveManager.Load(GameMode.HARD, 40)!;
        plain.lstCurve.ForEach(curve => curve.isOneWay = false);
        Assert.StartsWith("it costs 1.0 tries instead of", maker.Fault(Json.Write(plain), GameMode.HARD, 40));

        string? FaultOf(params OneLineCurveCurveData[] curves) => maker.Fault(Json.Write(Stage(curves).levelData), GameMode.NORMAL, 1);
    }

    [Fact]
    public void Undo_and_reset_keep_what_hints_have_drawn()
    {
        var model = Stage(Line(A, B), Line(B, C), Line(C, A));
        // The third argument marks the pass as drawn by a hint. Only the two passes after it may
        // be taken back.
        model.AddDrawCurve(0, false, true, 0);
        model.AddDrawCurve(1, false, false, 0);
        model.AddDrawCurve(2, false, false, 0);
        // Takes back the pass from C to A, so the stroke ends at C again, which is point 2. The
        // reset then removes the second pass as well but must leave the hint's.
        model.Undo(true);
        Assert.Equal(2, model.currStartPoint);
        model.Reset(true);
        Assert.Single(model.lstDrawModel);
        Assert.False(model.CanUndo());
    }

    [Fact]
    public void Passes_in_quick_succession_climb_the_scale()
    {
        var model = Stage(Line(A, B, twice: true), Line(B, C, twice: true));
        // The second number is the time of the pass. A gap of 5 (3 to 8) still continues the
        // series, one of 5.1 (8 to 13.1) starts it again at 1. The passes needn't join up, as the
        // model takes them without checking.
        Assert.Equal([1, 2, 1, 2], new[] { (0, 3.0), (1, 8), (1, 13.1), (0, 14) }.Select(pass => Add(pass.Item1, pass.Item2)));
        // Only 1 passes between 14 and 15, so it is the undo that breaks the series, not the time.
        model.Undo(true);
        Assert.Equal(1, Add(0, 15));

        int Add(int curve, double now)
        {
            model.AddDrawCurve(curve, false, false, now);
            return model.continuousAddCurveCount;
        }
    }

    /// <summary>Two arcs between the same points look like a double line, but each of them is drawn once.</summary>
    [Fact]
    public void A_new_kind_of_line_is_explained_by_its_look_where_it_first_comes()
    {
        using var game = TestGame.InLobby();
        // Whoever buys a mode at once hasn't seen those before.
        Assert.Equal(["A dashed line must be drawn twice"], FirstTips(curve => curve.isDoubleLink, GameMode.NORMAL));
        Assert.Equal(["An arrow lets you pass in its direction only"], FirstTips(curve => curve.isOneWay, GameMode.HARD));

        // Enters, in each mode from the given one on, the first stage that has the new kind of
        // line and reads its tip. Distinct leaves one text only if the modes agree. The query is
        // lazy, so each window is read before the next one is entered.
        static IEnumerable<string> FirstTips(Predicate<OneLineCurveCurveData> isNew, GameMode from) =>
            Enumerable.Range((int)from, 4 - (int)from).Select(mode => (GameMode)mode).Select(mode =>
                Enter(mode, Enumerable.Range(1, 40).First(stage => OneLineCurveManager.Load(mode, stage)!.lstCurve.Exists(isNew)))
                    .Pane.txtGuideTip.Text).Distinct();
    }

    [Fact]
    public void A_stage_drawn_in_the_window_counts_as_passed()
    {
        using var game = TestGame.InLobby();
        Assert.Equal("Draw the whole shape in one line", Enter(GameMode.EASY, 1).Pane.txtGuideTip.Text);
        DrawSolution();
        Assert.Equal(1, LobbyModel.inst.GetPassStageNum(GameName.ONE_LINE_CURVE, GameMode.EASY));
        Assert.Contains("Sound/OneLine/1line_connect3", game.Sounds);

        // The mark stays on the last point: it is white in its middle, where the others have the stroke's colour.
        HeadlessHost.Run(0.9f);
        var model = OneLineCurveModel.inst;
        // The last pass ends at point 2 of its curve's course only in its own direction, so EndOf
        // needs isReverse to give the right one.
        var (pass, holder) = (model.lstDrawModel[^1], Pane.grpPlayHolder);
        var last = model.EndOf(pass.curveIndex, pass.isReverse);
        using var picture = SKBitmap.FromImage(App.Root.Capture(App.Stage.Palette, 1, App.Root.Area));
        // Samples the middle of every point. The result must be exactly the last one, so a mark
        // left on an earlier point fails the test too.
        Assert.Equal([last], Enumerable.Range(0, model.lstAllPoint.Count).Where(point =>
        {
            var at = holder.LocalToGlobal(model.lstAllPoint[point].ToStage());
            return picture.GetPixel((int)at.X, (int)at.Y) is { Red: > 240, Green: > 240, Blue: > 200 };
        }));
    }

    [Fact]
    public void Hints_draw_three_passes_each_and_cost_nothing_when_none_is_left()
    {
        using var game = TestGame.InLobby();
        var (pane, model) = Enter(GameMode.EASY, 5);
        HeadlessHost.Click(pane.frmBottom.comAdTips);
        HeadlessHost.Run(2);
        // One hint has drawn three passes, and the count stands at 1 afterwards, so it goes up
        // with each hint that is used.
        Assert.Equal((3, 1), (model.lstDrawModel.Count, CharModel.inst.FreeTipCnt));

        for (var i = 0; i < 3; i++)
        {
            HeadlessHost.Click(pane.frmBottom.comAdTips);
            HeadlessHost.Run(2);
        }

        Assert.True(model.CheckComplete());
        // Division rounded up: seven passes need (7 + 2) / 3 = 3 hints. Four clicks were made in
        // all, and those that found nothing left to draw must not be in the count.
        Assert.Equal((model.levelData.lstTip.Count + 2) / 3, CharModel.inst.FreeTipCnt);
    }

    [Fact]
    public void A_press_ends_what_draws_itself_and_counts()
    {
        using var game = TestGame.InLobby();
        var (pane, model) = Enter(GameMode.EASY, 12);
        HeadlessHost.Click(pane.frmBottom.comAdTips);
        // No time runs between the click and this stroke, so its press meets the hint still
        // drawing. The hint's three passes must be complete at once, or the stroke couldn't go on
        // from the fourth.
        DrawSolution(3, 6);
        Assert.Equal(6, model.lstDrawModel.Count);
        Assert.Contains("Sound/OneLine/1line_connect4", game.Sounds);
        // Takes back the last two passes drawn by hand, which leaves the hint's three and one
        // more. The solution is then resumed from its fifth pass.
        HeadlessHost.Click("btnUndo");
        HeadlessHost.Click("btnUndo");
        Assert.Equal(4, model.lstDrawModel.Count);
        DrawSolution(4);
        Assert.Equal(1, LobbyModel.inst.GetPassStageNum(GameName.ONE_LINE_CURVE, GameMode.EASY));
    }

    [Fact]
    public void The_point_where_the_first_curve_begins_is_filled_while_it_is_drawn()
    {
        using var game = TestGame.InLobby();
        var (pane, model) = Enter(GameMode.EASY, 1);
        var way = new[] { 0, 0.5 }.Select(t => pane.grpPlayHolder.LocalToGlobal(model.GetPosition(0, t).ToStage())).ToArray();
        var before = Colour();
        // Holds the finger halfway along the curve instead of lifting it, as the point is compared
        // while the pass is unfinished.
        HeadlessHost.Hold(way);
        Assert.NotEqual(before, Colour());

        SKColor Colour()
        {
            // Between the dot in its middle and its rim.
            using var picture = SKBitmap.FromImage(App.Root.Capture(App.Stage.Palette, 1, App.Root.Area));
            return picture.GetPixel((int)way[0].X + 12, (int)way[0].Y);
        }
    }

    [Fact]
    public void Light_runs_over_a_solved_figure_from_its_last_point_and_leaves_the_rest_as_it_is()
    {
        using var game = TestGame.InLobby();
        var (pane, model) = Enter(GameMode.EASY, 1);
        DrawSolution();
        var last = model.lstDrawModel[^1];
        var end = model.lstAllPoint[model.EndOf(last.curveIndex, last.isReverse)];
        // One place on each curve, sorted by its distance from the point where the stroke ended,
        // so index 0 should be lit first and the last index last.
        var places = Enumerable.Range(0, model.lstCurveModel.Count).Select(curve => model.GetPosition(curve, 0.4))
            .OrderBy(place => Vector2d.DistanceSquared(place, end))
            .Select(place => pane.grpPlayHolder.LocalToGlobal(place.ToStage())).ToArray();
        var lit = new List<int[]>();

        // Captures before each step, so entry 0 is the state before any more time has passed. The
        // frames reach beyond the light, and the last of them serves as the colour at rest.
        for (var frame = 0; frame < 40; frame++)
        {
            using var picture = SKBitmap.FromImage(App.Root.Capture(App.Stage.Palette, 1, App.Root.Area));
            lit.Add([.. places.Select(at => picture.GetPixel((int)at.X, (int)at.Y)).Select(color => color.Red + color.Green)]);
            HeadlessHost.Run(Time.Step);
        }
        var rest = lit[^1];
        // The first frame in which the place reaches its greatest brightness.
        int Peak(int place) => lit.FindIndex(now => now[place] == lit.Max(then => then[place]));
        // The nearest place must peak at least five frames before the farthest. The next two
        // checks show that while one of them is lit the other is within 30 of its rest, so the
        // light is a narrow band and not a flash of the whole figure.
        Assert.InRange(Peak(0), 1, Peak(places.Length - 1) - 5);
        Assert.Equal(rest[0], lit[Peak(places.Length - 1)][0], 30.0);
        Assert.Equal(rest[^1], lit[Peak(0)][^1], 30.0);
    }

    [Theory]
    [InlineData(2, false)]
    [InlineData(1, true)]
    [InlineData(0, false)]
    public void The_first_circle_is_drawn_from_any_point_and_either_way(int first, bool isReverse)
    {
        using var game = TestGame.InLobby();
        var (pane, model) = Enter(GameMode.EASY, 1);
        var hand = pane.Children.OfType<UI.Common.UICommonGuideFrame>().Single();
        // Ten samples on each of the four curves and one more to close the round. Forwards from 2
        // the curves are 2, 3, 0, 1 and 2 again at share 0; in reverse from 1 they are 1, 0, 3, 2
        // and 1. Adding 4 before the subtraction keeps the remainder from becoming negative.
        var way = Enumerable.Range(0, 41).Select(i => (Curve: (first + (isReverse ? 4 - i / 10 : i / 10)) % 4, Share: i % 10 / 10.0))
            .Select(at => model.GetPosition(at.Curve, isReverse ? 1 - at.Share : at.Share).ToStage())
            .Select(at => pane.grpPlayHolder.LocalToGlobal(at)).ToArray();
        // Fifteen samples reach halfway into the second curve. The guiding hand stays only for the
        // stroke that begins with curve 2; the other starts must make it vanish.
        HeadlessHost.Hold(way[..15]);
        Assert.Equal(first == 2, hand.Visible);
        // Begins again at sample 10, the joint after the first curve, since the half-drawn second
        // one has to be followed from its start.
        HeadlessHost.Drag(way[10..]);
        Assert.Equal(1, LobbyModel.inst.GetPassStageNum(GameName.ONE_LINE_CURVE, GameMode.EASY));
        Assert.False(hand.Visible);
    }

    [Fact]
    public void A_pass_that_is_taken_back_shrinks_from_its_whole_length()
    {
        using var game = TestGame.InLobby();
        var (_, model) = Enter(GameMode.EASY, 5);
        DrawSolution(0, 2);
        var pass = model.lstDrawModel[^1];
        App.Input.PostKey(Key.Z, KeyModifiers.Control);
        HeadlessHost.Run(Time.Step);
        // t is measured along the curve and not along the stroke, so a whole pass in reverse
        // stands at 0 and not at 1.
        Assert.Equal(new(pass.curveIndex, pass.isReverse ? 0 : 1, pass.isReverse), model.currDrawingCurve);
        HeadlessHost.Run(0.6f);
        Assert.Equal(-1, model.currDrawingCurve.curveIndex);

        // With nothing left, the stroke can begin anywhere.
        HeadlessHost.Press(Key.Z, KeyModifiers.Control);
        // Draws only the second step of the solution. It can become the first pass only if the
        // emptied figure has forgotten its old starting point.
        DrawSolution(1, 2);
        Assert.Equal([pass], model.lstDrawModel);
    }

    [Fact]
    public void A_band_is_of_one_piece_and_filled_as_far_as_the_finger()
    {
        // The first window on a common display. Cracks come and go with its size.
        const float scale = 0.875f;
        using var game = TestGame.InLobby();
        var (pane, model) = Enter(GameMode.EASY, 2);
        // Any crack or seam in the band would add a second colour to the samples.
        Assert.Single(Colors(3, 0.2, 0.8));

        SKPoint At(int curve, double share) => pane.grpPlayHolder.LocalToGlobal(model.GetPosition(curve, share).ToStage());
        // Leads the finger to the middle of curve 0 and holds it. The samples from 0.2 to 0.35 are
        // then behind it and those from 0.65 to 0.8 ahead, both with some distance to the edge
        // between them.
        HeadlessHost.Hold([.. Enumerable.Range(0, 11).Select(i => At(0, i * 0.05))]);
        var (ink, open) = (Assert.Single(Colors(0, 0.2, 0.35)), Assert.Single(Colors(0, 0.65, 0.8)));
        Assert.NotEqual(open, ink);

        // Beside the streak of light in its middle.
        IEnumerable<SKColor> Colors(int curve, double first, double last)
        {
            using var picture = SKBitmap.FromImage(HeadlessHost.Picture(scale));
            // Takes 1001 places along the curve with four offsets each. On the stage y runs the
            // other way, so the tangent (x, y) becomes (x, -y) and the direction across it is (y,
            // x). The scale is applied last, when stage coordinates become pixels.
            return (from i in Enumerable.Range(0, 1001)
                    let share = first + (last - first) * i / 1000
                    let way = model.lstCurveModel[curve].curve.GetTangent(share)
                    from side in new[] { -7, -5, 5, 7 }
                    let at = At(curve, share) + new SKPoint((float)way.y * side, (float)way.x * side)
                    select picture.GetPixel((int)(at.X * scale), (int)(at.Y * scale))).Distinct().ToList();
        }
    }

    [Fact]
    public void Every_reset_counts_until_dead_ends_are_understood()
    {
        using var game = TestGame.InLobby();
        // The hardest stage: who takes whatever way there is doesn't solve it.
        var (pane, model) = Enter(GameMode.ELITE, 40);

        // Each round ends in a dead end and is reset, so the stored number equals the rounds
        // completed. It chooses the help: below 3 the reset button is pointed out, at 3 and 4 the
        // hint button, and from 5 on nothing.
        for (var known = 0; known <= 5; known++)
        {
            Assert.Equal(known, App.Store.Int(PrefsDef.SHOW_ONE_LINE_CURVE_ERROR_GUIDE));
            model.currStartPoint = 0;
            // Takes the first pass on offer until the list is empty. The pen isn't used, so the
            // test moves currStartPoint to the end of each pass itself; otherwise the next one
            // would be looked up from the wrong point.
            while (model.GetLinkedCanDrawCurveList(model.currStartPoint) is [var next, ..])
            {
                model.AddDrawCurve(next.curveIndex, next.isReverse, false, 0);
                model.currStartPoint = model.EndOf(next.curveIndex, next.isReverse);
            }
            Assert.False(model.CheckComplete());
            Assert.Equal((known < 5, known < 3, known is 3 or 4),
                (pane.frmGuide2.Visible, pane.tResetGuide.Playing, pane.tTipGuide.Playing));
            HeadlessHost.Click(pane.frmBottom.GetChild("btnReset")!);
            Assert.False(pane.frmGuide2.Visible);
        }
    }

    /// <summary>
    /// Draws the steps from first up to but not including end in one drag, so (3, 6) gives the
    /// fourth to the sixth. The figure must already be drawn up to first.
    /// </summary>
    static void DrawSolution(int first = 0, int end = int.MaxValue)
    {
        var (pane, model) = (Pane, OneLineCurveModel.inst);
        // Thirteen samples include both ends of a pass, so a joint is sent twice, once as an end
        // and once as a start.
        var way = from tip in model.levelData.lstTip.Take(end).Skip(first)
                  from i in Enumerable.Range(0, 13)
                  let at = model.GetPosition(tip.curveIndex, tip.isReverse ? 1 - i / 12.0 : i / 12.0)
                  select pane.grpPlayHolder.LocalToGlobal(at.ToStage());
        HeadlessHost.Drag([.. way]);
    }

    [Fact]
    public void A_curve_holds_the_finger_beyond_its_first_fifth_until_a_reset_clears_it()
    {
        var model = Stage(Line(A, B), Line(A, new(-2, 2)));
        var pen = new OneLineCurvePen(model, () => 0);
        pen.OnTouchBegin(A);
        // 0.3 along a line of length 2 is a share of 0.15, still within the first fifth, so the
        // finger may change to the other line. At x = -1.4 the share is 0.3, and then even a place
        // right beside the other line no longer wins it over.
        pen.OnTouchMove(new(-1.7, 0.1));
        pen.OnTouchMove(new(-2, 0.3));
        Assert.Equal(1, model.currDrawingCurve.curveIndex);
        pen.OnTouchMove(new(-1.4, 0.1));
        pen.OnTouchMove(new(-1.9, 1.2));
        Assert.Equal(0, model.currDrawingCurve.curveIndex);

        model.Reset(true);
        Assert.Equal(-1, model.currDrawingCurve.curveIndex);
    }

    [Fact]
    public void Of_two_curves_to_the_same_point_the_one_that_the_finger_follows_is_drawn()
    {
        var model = Stage(Arc(1.2), Arc(0.2));
        var pen = new OneLineCurvePen(model, () => 0);
        pen.OnTouchBegin(A);
        // At x = -1.5 the arcs are about 0.7 and 0.1 high, so the first move is nearer to the
        // upper one. The next lies on the lower arc, whose middle is 0.75 * 0.2 = 0.15 high, and
        // the choice must change to it before B is reached.
        foreach (var finger in new Vector2d[] { new(-1.5, 0.5), new(-1, 0.15), new(-0.5, 0.1), B })
            pen.OnTouchMove(finger);
        Assert.Equal([new(1, false)], model.lstDrawModel);
    }
}
