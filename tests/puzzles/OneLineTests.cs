/*
 * Checks the one-line drawing puzzle from its bare model up to the window in which it is played.
 * The model tests build a small figure, mostly with Square, feed the model moves or finger
 * positions and compare the stroke that Path reads back. Others load whole sets of stages and
 * judge their difficulty, their likeness and what they explain. The window tests need a TestGame
 * first and then a chosen stage, usually through Enter; Figure, Solution and At read that choice
 * back from GameSltInfo, so they can't be used before it. Input goes in at the places At gives,
 * and HeadlessHost.Run lets time pass before the result is checked.
 */
using Parlour.OneLine;
using Parlour.UI.OneLine;

namespace Parlour.Tests.Puzzles;

public class OneLineTests
{
    /// <summary>Points 0 to 3 are the corners of a square of two units, 4 stands alone to the right.</summary>
    static OneLineModel Square(string solution, Action<PathData> link)
    {
        // Each character becomes one point number, '3' - '0' = 3, so a solution written this way
        // can name points 0 to 9 and no others.
        var figure = new PathData { lstResultPath = [.. solution.Select(c => c - '0')] };
        // The order here gives the points their numbers, which the link strings and the expected
        // paths rely on. Y grows upwards, so 2 and 3 are the upper corners.
        foreach (var at in new Vector2d[] { new(0, 0), new(2, 0), new(2, 2), new(0, 2), new(4, 0) })
            figure.AddPoint(at);
        // The points have to exist before they are linked, and the links before the model is built
        // from the figure.
        link(figure);
        return new(figure);
    }

    /// <summary>The same with plain lines alone, each named by its two ends: "01 12".</summary>
    static OneLineModel Square(string solution, string links) => Square(solution, figure =>
    {
        // At least one link has to be named: splitting an empty string still gives one empty
        // piece, and link[0] would throw on it.
        foreach (var link in links.Split(' '))
            figure.LinkPoint(link[0] - '0', link[1] - '0');
    });

    /// <summary>
    /// Reads the stroke as the beginning of its first step followed by the end of each step, so 0-1
    /// and 1-2 give "012". Without steps the -1 put in front is filtered out again. A start that is
    /// chosen but not yet left therefore reads as "", and a jump, being a step too, adds the point
    /// where it lands.
    /// </summary>
    static string Path(OneLineModel model) =>
        string.Concat(model.Steps.Select(s => s.End).Prepend(model.Steps is [var first, ..] ? first.Begin : -1).Where(p => p >= 0));

    /// <summary>
    /// In a row, tries are moves named by both ends, and drawn is the path after the refused ones
    /// have fallen out. For "double", 0-1 and 1-0 use up both passes, so the third move is refused
    /// and "010" remains. For "doubleArrow" the way back is against the arrow.
    /// </summary>
    [Theory]
    [InlineData("link", "01 10", "01")]
    [InlineData("double", "01 10 01", "010")]
    [InlineData("arrow", "10", "")]
    [InlineData("arrow", "01 10", "01")]
    [InlineData("doubleArrow", "01 10", "01")]
    public void Each_kind_of_edge_has_its_way_and_its_uses(string kind, string tries, string drawn)
    {
        var model = Square("01", f =>
        {
            // The undirected kinds are linked from 1 to 0 although the stroke sets out from 0,
            // which shows that their written order gives them no direction. The arrows are written
            // 0 to 1, the way they may be passed.
            switch (kind)
            {
                case "link": f.LinkPoint(1, 0); break;
                case "double": f.DoubleLinkPoint(1, 0); break;
                case "arrow": f.ArrowLinkPoint(0, 1); break;
                default: f.DoubleArrowLinkPoint(0, 1); break;
            }
        });

        // The start is chosen once, from the first move. After that only the second digit of a
        // move counts, and a refused move leaves the stroke where it was.
        model.ChooseStart(tries[0] - '0');
        foreach (var move in tries.Split(' '))
            model.TryPassPoint(move[1] - '0');
        Assert.Equal(drawn, Path(model));
        // The double arrow isn't complete after one pass because its second use is still open. The
        // arrow tried backwards has drawn nothing, so it isn't complete either.
        Assert.Equal(kind is "link" or "double" or "arrow" && drawn != "", model.CheckIsComplete());
    }

    [Fact]
    public void A_fast_finger_skips_no_point_on_its_way()
    {
        // Points 0, 1 and 4 lie in one row at x = 0, 2 and 4, so a finger that shows up at 4.1 has
        // run over point 1 unseen.
        var model = Square("0142", "01 14");
        model.ChooseStart(0);
        // One call draws one step. The first takes 0-1, and the second, with the finger at the
        // same place, takes 1-4. A caller therefore has to repeat Follow until it returns false.
        Assert.True(model.Follow(new(4.1, 0.2)));
        Assert.True(model.Follow(new(4.1, 0.2)));
        Assert.True(model.CheckIsComplete());
    }

    [Fact]
    public void A_dynamic_arrow_turns_on_every_arrival_where_it_begins_and_back_on_undo()
    {
        var model = Square("1012", f =>
        {
            // The arrow points from 0 to 2 at first. The stroke below begins at 1 and comes to 0,
            // the arrow's beginning, and that arrival is what turns it.
            f.DynamicArrowLinkPoint(0, 2);
            f.LinkPoint(0, 1);
            f.LinkPoint(1, 2);
        });

        model.ChooseStart(1);
        model.TryPassPoint(0);
        Assert.False(model.CanPass(0, 2));
        // The stroke ends at 0 here, yet the move from 2 is allowed: CanPass asks about the line
        // between two points and doesn't demand that the stroke stand at the first of them.
        Assert.True(model.CanPass(2, 0));
        model.Undo();
        Assert.True(model.CanPass(0, 2));
        // Undoing the only step gives up the start as well, so End is back at -1 and the player
        // may begin elsewhere.
        Assert.Equal((-1, 0), (model.End, model.Steps.Count));
    }

    [Fact]
    public void A_transfer_jumps_at_once_and_is_undone_with_its_step()
    {
        var model = Square("0134", f =>
        {
            // Two points marked as transfers form a pair. No line joins 1 and 3, so the stroke can
            // get from 0-1 to 2-3 only by the jump.
            f.SetTransfer(1);
            f.SetTransfer(3);
            f.LinkPoint(0, 1);
            f.LinkPoint(2, 3);
        });

        model.ChooseStart(0);
        model.TryPassPoint(1);
        // The path reads three points, but PointCount is 2: the point where the jump lands isn't
        // counted.
        Assert.Equal(("013", 2), (Path(model), model.PointCount));
        model.TryPassPoint(2);
        Assert.True(model.CheckIsComplete());
        // The first undo takes back 3-2. The second takes the jump and the step 0-1 together, and
        // with them the start; if the jump needed an undo of its own, the path would still read
        // "01".
        model.Undo();
        model.Undo();
        Assert.Equal(("", -1), (Path(model), model.End));
    }

    [Fact]
    public void A_finger_that_a_jump_has_left_behind_draws_only_where_it_goes()
    {
        var model = Square("3042", f =>
        {
            f.SetTransfer(0);
            f.SetTransfer(4);
            f.LinkPoint(3, 0);
            f.LinkPoint(4, 1);
            f.LinkPoint(4, 2);
        });

        // The finger comes down on 3 and draws to 0, from where the stroke jumps to 4 while the
        // finger stays at 0. A way measured from the stroke's end to the finger would now run from
        // (4, 0) to (0, 0), straight over point 1, and would draw 4-1 by mistake. The two calls
        // that must return false guard against that.
        model.Touch(new(0, 2));
        Assert.True(model.Follow(new(0, 0)));
        Assert.False(model.Follow(new(0, 0)));
        Assert.False(model.Follow(new(0.5, 0.5)));
        // The finger's own way from (0.5, 0.5) to (2.5, 2.5) passes over point 2 and stays well
        // away from point 1, so 4-2 is drawn.
        Assert.True(model.Follow(new(2.5, 2.5)));
        Assert.Equal("3042", Path(model));
    }

    /// <summary>After each step of its solution the finger goes back over the last two, and comes again.</summary>
    [Theory]
    [InlineData(GameName.ONE_LINE, 4)]
    [InlineData(GameName.ONE_LINE_EXTEND, 3)]
    public void A_finger_that_goes_back_over_its_lines_draws_nothing_until_it_is_at_the_end_again(GameName game, int modes)
    {
        // Runs through the stages of all modes in one count: i = 0 is mode 1 stage 1, i = 39 is
        // stage 40, and i = 40 is mode 2 stage 1.
        foreach (var (mode, stage) in Enumerable.Range(0, modes * 40).Select(i => (i / 40 + 1, i % 40 + 1)))
        {
            var figure = OneLineManager.Load(game, mode, stage)!;
            var model = new OneLineModel(figure);
            var way = figure.lstResultPath!;
            model.Touch(figure.dicPointPos[way[0]]);
            for (var i = 1; i < way.Count; i++)
            {
                // Behind a jump the finger comes down anew.
                if (i > 1 && figure.lstTransferPoint.Contains(way[i - 1]))
                    model.Touch(figure.dicPointPos[model.End]);
                Lead(way[i]);
                // Looks at the last three points of the way and goes back over them only where
                // that must draw nothing. Left out are jumps, where the finger is elsewhere than
                // the stroke, a step straight back to where it came from, and a last line that can
                // still be passed in return, since going back over it would rightly draw it.
                if (i > 1 && way.Slice(i - 2, 3) is var last && !last.Exists(figure.lstTransferPoint.Contains)
                    && last[0] != last[2] && !model.CanPass(last[2], last[1]))
                    foreach (var point in (int[])[last[1], last[0], last[1], last[2]])
                        Lead(point);
                // Compares the whole stroke, not just its end, so a line drawn too many on the way
                // back fails as surely as one that is missing. Points, like the stored solution,
                // leaves out where a jump lands.
                Assert.Equal(way.Take(i + 1), model.Points);
            }

            void Lead(int point)
            {
                // Follow draws one step at a time, so it is called until nothing more happens, as
                // for a finger that rests at the point.
                while (model.Follow(figure.dicPointPos[point]))
                    continue;
            }
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_finger_that_has_gone_back_draws_on_from_where_an_undo_or_a_hint_meets_it(bool isHint)
    {
        var model = Square("0132", "01 12 13 32");
        model.Touch(new(0, 0));
        foreach (var finger in new Vector2d[] { new(2, 0), new(2, 2), new(2, 0) })
            model.Follow(finger);
        Assert.Equal((true, "012"), (model.IsBack, Path(model)));
        // Both ways lead to the same stroke. The undo removes 1-2. The hint covers 0, 1 and 3, and
        // as the drawn 2 isn't what comes after 1, that step is dropped. Either way the stroke now
        // ends at 1, where the finger is.
        if (isHint)
            model.AddTip(model.Solution, 3);
        else
            model.Undo();
        // Halfway along the diagonal from 1 to 3. The finger has met the end of the stroke, so the
        // following move draws 1-3 instead of being taken for more going back.
        model.Follow(new(1, 1));
        model.Follow(new(0, 2));
        Assert.Equal("013", Path(model));
    }

    [Fact]
    public void A_finger_that_comes_down_anew_draws_on_though_it_had_gone_back_or_begins_on_a_drawn_line()
    {
        var model = Square("0123", "01 12 23");
        model.Touch(new(0, 0));
        foreach (var finger in new Vector2d[] { new(2, 0), new(2, 2), new(2, 0) })
            model.Follow(finger);
        // Comes down on 1 while the stroke ends at 2. A new touch forgets the going back, so the
        // move to point 3 draws 2-3 although the finger never returned to 2.
        model.Touch(new(2, 0));
        model.Follow(new(2, 0));
        model.Follow(new(0, 2));
        Assert.Equal("0123", Path(model));
    }

    [Fact]
    public void What_an_undo_takes_back_isnt_drawn_again_by_the_finger_that_still_rests_there()
    {
        var model = Square("0132", "01 12 13 32");
        model.Touch(new(0, 0));
        // The last position is 0.3 from point 2, still within its reach of 0.36, so the finger
        // counts as resting there when the undo comes.
        foreach (var finger in new Vector2d[] { new(2, 0), new(2, 2), new(1.7, 2) })
            model.Follow(finger);
        model.Undo();
        // A small tremble: 0.22 from point 2, again within reach. Without a memory of what was
        // taken back, this would draw 1-2 at once and the undo would seem to do nothing.
        model.Follow(new(1.8, 2.1));
        Assert.Equal("01", Path(model));
        // A whole unit away from point 2. Having left it, the finger may come back and draw the
        // same line again.
        model.Follow(new(1, 2));
        model.Follow(new(2, 2));
        Assert.Equal("012", Path(model));
    }

    [Fact]
    public void What_a_reset_takes_back_isnt_drawn_again_either()
    {
        var model = Square("0132", "01 12 13 32");
        // The hint covers 0, 1 and 3, so the reset below takes back only the step to 2, and the
        // finger is resting just there.
        model.AddTip(model.Solution, 3);
        model.Touch(new(0, 0));
        foreach (var finger in new Vector2d[] { new(2, 0), new(0, 2), new(2, 2) })
            model.Follow(finger);
        Assert.Equal("0132", Path(model));
        model.Reset();
        model.Follow(new(1.8, 2.1));
        Assert.Equal("013", Path(model));
        model.Follow(new(1, 2));
        model.Follow(new(2, 2));
        Assert.Equal("0132", Path(model));
    }

    [Fact]
    public void An_unsteady_finger_between_a_drawn_line_and_a_free_one_goes_on()
    {
        // Built by hand because Square has fixed places, and this needs points 0 and 2 close
        // together, so that the lines from 1 to them run at a narrow angle.
        var figure = new PathData { lstResultPath = [0, 1, 2] };
        foreach (var at in new Vector2d[] { new(0, 0), new(2, 0), new(0, 0.8) })
            figure.AddPoint(at);
        figure.LinkPoint(0, 1);
        figure.LinkPoint(1, 2);
        var model = new OneLineModel(figure);
        model.Touch(new(0, 0));
        foreach (var finger in new Vector2d[] { new(2, 0), new(1, 0.2), new(0.05, 0.37), new(0, 0.8) })
            model.Follow(finger);
        Assert.Equal("012", Path(model));
    }

    [Theory]
    [InlineData(GameName.ONE_LINE, 4)]
    [InlineData(GameName.ONE_LINE_EXTEND, 3)]
    public void The_later_of_two_stages_is_seldom_much_easier(GameName game, int modes)
    {
        for (var mode = 1; mode <= modes; mode++)
        {
            // AsOrdered keeps the results in the order of the stages, which the comparison below
            // depends on. Each stage has a Random of its own with a fixed seed, so parallel work
            // neither shares one nor changes the outcome. Where the rule is known, one divided by
            // the expected tries serves as luck, so a higher number means an easier stage in both
            // cases.
            var luck = Enumerable.Range(1, 40).AsParallel().AsOrdered().Select(stage => Luck(mode, stage)).ToList();
            // Counts the pairs in which the later stage has at least one and a half times the luck
            // of the earlier, such as 0.5 before 0.75. Forty stages make 780 pairs, and up to 15
            // of these may be out of order.
            Assert.InRange(luck.Index().Sum(early => luck.Skip(early.Index).Count(late => late >= early.Item * 1.5)), 0, 15);
        }

        // Who has learnt to draw figures is no longer careless.
        double Luck(int mode, int stage) => OneLineManager.Load(game, mode, stage)! is var figure
            && (game == GameName.ONE_LINE_EXTEND || mode > (int)GameMode.NORMAL + 1)
                ? 1 / new KnowingStroke(figure.ToFigure()).Tries : new CarelessStroke(figure, new Random(1000 + stage)).Luck(40);
    }

    /// <summary>
    /// Without arrows, or round in a ring, all succeeds; from one end only, every other first try. In the last figure each end has a wrong
    /// way out of three.
    /// </summary>
    [Theory]
    [InlineData("01 12 23 30 02", "", 1)]
    [InlineData("12 23", "01", 1.5)]
    [InlineData("01 12 23 30", "02", 1)]
    [InlineData("01 02 03 14 24", "12 32", 1.5)]
    public void Who_knows_the_rule_needs_so_many_tries(string links, string arrows, double tries)
    {
        // Square is used only to place and link the points. The arrows go into its PathData
        // afterwards, so the figure for KnowingStroke has to be made after them.
        var figure = Square("01", links).pathData;
        foreach (var arrow in arrows.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            figure.ArrowLinkPoint(arrow[0] - '0', arrow[1] - '0');
        // With one good end of two, half of all players succeed at once and the others at the
        // second try: 0.5 * 1 + 0.5 * 2 = 1.5, which supposes that nobody repeats the end that
        // failed. With one wrong way in three at either end, a try succeeds with 2/3, and 1 /
        // (2/3) is 1.5 as well.
        Assert.Equal(tries, new KnowingStroke(figure.ToFigure()).Tries, 0.001);
    }

    [Fact]
    public void A_jump_turns_the_arrows_of_the_point_where_it_lands()
    {
        var figure = Square("01", "01").pathData;
        figure.SetTransfer(1);
        figure.SetTransfer(3);
        // The only full way from 0 is 0-1, the jump to 3, then 3-2. Landing on 3 turns the arrow
        // towards 3, so that way is closed, and from 2 the arrow is closed from the start. Hence
        // no luck from either end.
        figure.DynamicArrowLinkPoint(3, 2);
        Assert.Equal([0, 0], new KnowingStroke(figure.ToFigure()).Luck);
        // The turning arrow has to go first, so that the plain one is the only edge between 3 and
        // 2. A plain arrow doesn't turn, and now one of the two beginnings succeeds for certain.
        figure.RemoveLink(3, 2, false);
        figure.ArrowLinkPoint(3, 2);
        Assert.Equal([1, 0], new KnowingStroke(figure.ToFigure()).Luck);
    }

    [Theory]
    [InlineData(GameName.ONE_LINE, GameMode.ELITE, 38)]
    [InlineData(GameName.ONE_LINE_EXTEND, GameMode.NORMAL, 37)]
    [InlineData(GameName.ONE_LINE_EXTEND, GameMode.HARD, 5)]
    [InlineData(GameName.ONE_LINE_EXTEND, GameMode.HARD, 10)]
    public void Strokes_that_are_counted_succeed_as_often_as_drawn_ones(GameName game, GameMode mode, int stage)
    {
        // With 1000 plays the share of successes strays by about 0.016 at worst (one standard
        // deviation, at a luck of one half), so the tolerance of 0.05 is some three times that.
        // The seed is fixed, so a run can be repeated.
        const int plays = 1000;
        var figure = OneLineManager.Load(game, (int)mode + 1, stage)!;
        var stroke = new CarelessStroke(figure, new Random(stage));
        // One side plays at random with a single try each time, the other works out the chance
        // from each beginning. Their plain average matches only if the careless player picks among
        // the same beginnings evenly.
        Assert.Equal(Enumerable.Range(0, plays).Count(_ => stroke.Find(1) != null) / (double)plays,
            new KnowingStroke(figure.ToFigure()).Luck.Average(), 0.05);
    }

    [Theory]
    [InlineData(GameName.ONE_LINE, GameMode.HARD)]
    [InlineData(GameName.ONE_LINE, GameMode.ELITE)]
    [InlineData(GameName.ONE_LINE_EXTEND, GameMode.EASY)]
    [InlineData(GameName.ONE_LINE_EXTEND, GameMode.NORMAL)]
    [InlineData(GameName.ONE_LINE_EXTEND, GameMode.HARD)]
    public void A_riddle_has_its_place(GameName game, GameMode mode)
    {
        var maker = new OneLineLevelMaker(game);
        // In a pair the first number is the stage whose figure is taken, the second the place at
        // which it is judged. So (40, 1) offers the last figure as the first stage, and (3, 20) an
        // early one in the middle. Both directions have to be refused because of the number of
        // tries.
        Assert.All([(40, 1), (40, 20), (3, 20), (20, 40)], move => Assert.Contains("tries instead of",
            maker.Fault(Resources.Text(maker.Path(mode, move.Item1))!, mode, move.Item2)));
    }

    [Fact]
    public void The_last_figure_of_Normal_wants_more_than_the_known_rule()
    {
        var maker = new OneLineLevelMaker(GameName.ONE_LINE);
        // Both figures are judged for place 40. The one that stands there passes, and its
        // neighbour from 39 is turned down, so the last place demands something that the one
        // before it needn't have.
        Assert.Equal((null, "the known rule doesn't draw it in half of all tries"), (FaultOf(40), FaultOf(39)));

        string? FaultOf(int stage) => maker.Fault(Resources.Text(maker.Path(GameMode.NORMAL, stage))!, GameMode.NORMAL, 40);
    }

    [Fact]
    public void The_extension_has_pictures_of_its_own_and_none_twice()
    {
        // A picture is the list of its points' positions in order, without the lines. Two figures
        // with the same points but different lines therefore count as the same, while a copy that
        // is shifted or numbered differently would not be noticed.
        var (known, own) = (Pictures(GameName.ONE_LINE, 4), Pictures(GameName.ONE_LINE_EXTEND, 3));
        Assert.Distinct(own);
        Assert.Empty(own.Intersect(known));

        static List<string> Pictures(GameName game, int modes) =>
            [.. Enumerable.Range(0, modes * 40).Select(i => OneLineManager.Load(game, i / 40 + 1, i % 40 + 1)!)
                .Select(figure => string.Join(' ', figure.dicPointPos.Values))];
    }

    [Theory]
    [InlineData("0123", "0123", 7)]
    [InlineData("01", "01", 5)]
    [InlineData("03", "", 4)]
    [InlineData("10", "", 3)]
    [InlineData("", "", 3)]
    public void A_hint_keeps_what_is_right_and_reveals_three_more(string drawn, string kept, int revealed)
    {
        // In a row, kept is what stays of drawn, and revealed is the number of right points plus
        // three. "0123" is right throughout: 4 + 3 = 7. Of "03" the start alone is right: 1 + 3 =
        // 4, and as no step is left the path reads "". "10" begins wrongly: 0 + 3 = 3.
        var model = Square("0123024", "01 12 23 30 02 24");
        foreach (var (point, i) in drawn.Select((c, i) => (c - '0', i)))
            if (i == 0)
                model.ChooseStart(point);
            else
                model.TryPassPoint(point);
        // AddTip is told how many points shall be known altogether, not how many to add, so the
        // right ones have to be counted before the call.
        model.AddTip(model.Solution, OwnBeginningTests.CountRight(model.Solution, model.Seen) + OneLineModel.TIP_ADD_NUM);
        Assert.Equal((kept, revealed), (Path(model), model.tipCount));

        // While less is drawn than revealed, only the solution's next step is taken.
        Assert.False(model.CanPass(0, 3));
    }

    [Fact]
    public void A_figure_survives_being_written_and_a_broken_one_is_refused()
    {
        // The keys that stay empty at each point. They have to be there, because reading demands
        // them, and in this order, because the written text is compared character by character.
        const string plain = ""","doubleLink":"","arrowLink":"","dynamicArrowLink":"","doubleArrowLink":""}""";
        const string text = $$"""{"result":"0,1,2,0","points":["""
            + $$"""{"index":0,"x":0.0,"y":1.5,"z":0.0,"link":"1,2"{{plain}},"""
            + $$"""{"index":1,"x":-1.0,"y":0.0,"z":-0.25,"link":"2"{{plain}},"""
            + $$"""{"index":2,"x":1.0,"y":0.0,"z":0.0,"link":""{{plain}}],"transferPoints":"[]"}""";
        using var game = new TestGame();
        var figure = new PathData();
        figure.ParseFromJson(text);
        Assert.Null(figure.Fault());
        // Also pins how numbers are written: whole ones keep their decimal, as in 0.0.
        Assert.Equal(text, figure.ParseToJson(figure.lstResultPath!));
        // An edge to a point 7 that doesn't exist can still be read; Fault is what reports it. A
        // missing key is different and throws during reading.
        figure.ParseFromJson(text.Replace("\"1,2\"", "\"1,7\""));
        Assert.NotNull(figure.Fault());
        foreach (var key in new[] { "arrowLink", "z" })
            Assert.Throws<FormatException>(() => figure.ParseFromJson(text.Replace($"\"{key}\"", "\"other\"")));
    }

    [Fact]
    public void Points_are_numbered_anew_and_edges_go_with_them()
    {
        var figure = Square("01", f =>
        {
            // Joins the same two points from either end. Point 1 must still list 3 just once, or
            // the line could be counted twice.
            f.LinkPoint(3, 1);
            f.LinkPoint(1, 3);
            f.ArrowLinkPoint(2, 1);
        }).pathData;
        Assert.Equal([3], figure.dicPointLink[1]);
        // Removing a point also takes away edges that other points have towards it, here the arrow
        // from 2. Its number is free again and goes to the next point added, which must not
        // inherit the old lines.
        figure.RemovePoint(1);
        Assert.Empty(figure.dicArrowPointLink[2]);
        Assert.Equal(1, figure.AddPoint(new(9, 9)));
        Assert.Empty(figure.dicPointLink[1]);
    }

    [Theory]
    [InlineData(0, 3, "023")]
    [InlineData(0, 2, "02")]
    [InlineData(3, 0, null)]
    [InlineData(2, 2, null)]
    [InlineData(0, 7, null)]
    public void The_shortest_route_follows_listed_edges(int from, int to, string? route)
    {
        using var game = new TestGame();
        var figure = new PathData();
        foreach (var at in new Vector2d[] { new(0, 0), new(1, 1), new(1, 0), new(2, 0) })
            figure.AddPoint(at);
        // Both ways from 0 to 3 have two edges, so their length decides: by point 1 it is 2.83, by
        // point 2 it is 2. An edge leads only from its first end to its second, which is why there
        // is no route from 3 to 0.
        foreach (var (a, b) in new[] { (0, 1), (0, 2), (1, 3), (2, 3) })
            figure.LinkPoint(a, b);
        Assert.Equal(route, PathTool.FindPath(figure, from, to) is { } found ? string.Concat(found) : null);
        // A search without a result, be it for a route against the edges, to its own beginning or
        // to an unknown point, returns null and leaves exactly one complaint; a route that is
        // found leaves none.
        Assert.Equal(route == null, game.Complaints.Count == 1);
        Assert.Equal(3, PathTool.GetTheClosestIndex(figure, new(2, 0.4)));
    }

    [Theory]
    [InlineData(59, 3)]
    [InlineData(60, 2)]
    [InlineData(180, 1)]
    public void Quick_strokes_earn_stars(int seconds, int stars)
    {
        // The limits belong to the lower number: at 59 seconds there are still three stars, at 60
        // just two. The time given for the stars that were earned must lie above the seconds used,
        // so the two methods have to be changed together.
        Assert.Equal(stars, OneLineTool.GetStar(seconds));
        Assert.True(seconds < OneLineTool.GetStarNeedTime(stars));
    }

    [Fact]
    public void Hints_reveal_three_steps_each_and_end_free_when_all_are_shown()
    {
        using var game = TestGame.InLobby(store => store.Set("gold", 100));
        var pane = Enter(GameName.ONE_LINE, GameMode.EASY, 2);
        // Four clicks, of which two tell something. The first shows 3 of the 7 points, the second
        // the other 4, since 3 would leave a single one. The remaining clicks must take neither a
        // free hint nor gold, and make no sound.
        for (var i = 0; i < 4; i++)
        {
            HeadlessHost.Click(pane.frmBottomArea.comAdTips);
            HeadlessHost.Run(2);
        }
        // The last one tells four: nobody needs a hint for the only line that is left.
        Assert.Equal((7, 2, 100), (Solution().Count, CharModel.inst.FreeTipCnt, CharModel.inst.gold));
        Assert.Equal(Solution().Count, game.Sounds.Count(s => s.EndsWith("show_tip")));
    }

    [Theory]
    [InlineData(GameName.ONE_LINE, GameMode.EASY, 1)]
    [InlineData(GameName.ONE_LINE, GameMode.EASY, 10)]
    [InlineData(GameName.ONE_LINE, GameMode.NORMAL, 10)]
    [InlineData(GameName.ONE_LINE_EXTEND, GameMode.EASY, 1)]
    [InlineData(GameName.ONE_LINE_EXTEND, GameMode.EASY, 2)]
    [InlineData(GameName.ONE_LINE_EXTEND, GameMode.NORMAL, 26)]
    [InlineData(GameName.ONE_LINE_EXTEND, GameMode.HARD, 1)]
    [InlineData(GameName.ONE_LINE, GameMode.HARD, 1)]
    [InlineData(GameName.ONE_LINE, GameMode.ELITE, 1)]
    [InlineData(GameName.ONE_LINE_EXTEND, GameMode.NORMAL, 1)]
    [InlineData(GameName.ONE_LINE_EXTEND, GameMode.HARD, 2)]
    public void What_a_stage_explains_stands_clear_of_its_figure(GameName name, GameMode mode, int stage)
    {
        using var game = TestGame.InLobby();
        var pane = Enter(name, mode, stage);
        Assert.NotEmpty(pane.txtGuideTip.Text);
        // A point's radius, and some air.
        var top = Figure().dicPointPos.Keys.Min(point => At(pane, point).Y) - 23 - 10;
        var tip = pane.txtGuideTip;
        // Checks two things at once: the box is at least as high as its text, so nothing runs over
        // its lower edge, and it ends above the highest point of the figure.
        Assert.InRange(tip.Y + tip.Height, tip.Y + tip.TextHeight, top);
    }

    /// <summary>Whoever begins with a later mode hasn't seen the others.</summary>
    [Theory]
    [InlineData(GameName.ONE_LINE, 4)]
    [InlineData(GameName.ONE_LINE_EXTEND, 3)]
    public void Each_mode_explains_what_its_figures_have(GameName name, int modes)
    {
        using var game = new TestGame();
        for (var mode = 1; mode <= modes; mode++)
        {
            // Begins empty in each mode, so a rule explained in an earlier mode has to be
            // explained again.
            var known = new HashSet<string>();
            // HashSet.Add returns true only the first time, so a rule is checked at the first
            // stage of the mode that needs it, and the lesson has to stand right there. Where
            // there is no lesson, the text put in its place names the stage in the failure.
            for (var stage = 1; stage <= 40; stage++)
                Assert.All(Rules(OneLineManager.Load(name, mode, stage)!).Where(known.Add),
                    rule => Assert.Contains(rule, OLGuideManager.GetGuideTip(name, mode, stage) ?? $"nothing in {mode}-{stage}"));
        }
    }

    /// <summary>What a player has to be told to draw a figure.</summary>
    static IEnumerable<string> Rules(PathData figure)
    {
        // One edge can ask for several rules: a double arrow needs those for arrows and for lines
        // drawn twice, and a dynamic arrow needs the general one for arrows besides its own.
        var edges = new OneLineModel(figure).Edges;
        if (edges.Exists(edge => edge.Kind is EdgeKind.Arrow or EdgeKind.DynamicArrow or EdgeKind.DoubleArrow))
            yield return GameText.OL_GUIDE_1_10;
        if (edges.Exists(edge => edge.Uses > 1))
            yield return GameText.OL_GUIDE_2_10;
        if (edges.Exists(edge => edge.Kind == EdgeKind.DynamicArrow))
            yield return GameText.OL_EXTEND_GUIDE_3_51;
        if (figure.lstTransferPoint.Count > 0)
            yield return GameText.OL_EXTEND_GUIDE_2_26;
    }

    /// <summary>All points are rings, so a portal is told by its colour.</summary>
    [Theory]
    [InlineData(GameTheme.NORMAL)]
    [InlineData(GameTheme.CHRISTMAS)]
    [InlineData(GameTheme.NIGHT)]
    public void A_portal_has_the_colour_that_its_lesson_names(GameTheme theme)
    {
        using var game = TestGame.InLobby();
        // Set before the stage is entered, so that the window is built in this theme.
        CharModel.inst.gameTheme = theme;
        var pane = Enter(GameName.ONE_LINE_EXTEND, GameMode.NORMAL, 26);
        HeadlessHost.Run(2);
        var portal = pane.frmPlayArea.Children.OfType<UIOneLinePoint>().First(point => point.ctrlPointType.SelectedPage == "transfer");
        var ring = portal.LocalToGlobal(new SKPoint(43, 12));
        using var picture = SKBitmap.FromImage(HeadlessHost.Picture(1));
        // Only the hue is compared, on a circle of 360 degrees where 250 to 290 is purple. Themes
        // may differ in how strong or bright the colour is.
        picture.GetPixel((int)ring.X, (int)ring.Y).ToHsl(out var hue, out _, out _);
        Assert.InRange(hue, 250, 290);
        Assert.Contains("purple", pane.txtGuideTip.Text);
    }

    /// <summary>Arrows are known from the first set.</summary>
    [Fact]
    public void The_second_set_is_advertised_with_what_only_it_has()
    {
        using var game = TestGame.InLobby();
        var praise = MyAds.ReadAll().Single(ad => ad._PackName == nameof(GameName.ONE_LINE_EXTEND))._des;
        // The comparison holds both ways: what only the second set has must be praised, and what
        // the first has too must not be. A figure that brings portals into the first set would
        // thus make the advertisement wrong.
        foreach (var (thing, rule) in new[] { ("arrows", GameText.OL_GUIDE_1_10), ("portals", GameText.OL_EXTEND_GUIDE_2_26) })
            Assert.Equal(Has(GameName.ONE_LINE_EXTEND, rule) && !Has(GameName.ONE_LINE, rule), praise.Contains(thing));

        static bool Has(GameName name, string rule) => LobbyModel.inst.GetGameBrief(name).arrInfos.Exists(info =>
            Enumerable.Range(1, info.stageNum).Any(stage => Rules(OneLineManager.Load(name, (int)info.mode + 1, stage)!).Contains(rule)));
    }

    [Fact]
    public void The_ring_round_the_next_hinted_point_stays_in_sight()
    {
        using var game = TestGame.InLobby();
        var pane = Enter(GameName.ONE_LINE, GameMode.EASY, 2);
        HeadlessHost.Click(pane.frmBottomArea.comAdTips);
        HeadlessHost.Run(4);
        var first = Rings().Single();
        // Exactly one ring may exist after the hint, and it must not vanish for a moment during
        // the time watched, not even between two rounds of its animation.
        Assert.Equal(0, TestGame.LongestAbsence(first.img, 4));
        // It goes on with the stroke.
        HeadlessHost.Drag([.. Solution().Take(2).Select(point => At(pane, point))]);
        // After two points are drawn, the first ring has to be hidden and its animation stopped,
        // while another point shows the only visible one.
        Assert.Equal((false, false), (first.Visible, first.nextEffect.Playing));
        Assert.Single(Rings(), ring => ring.Visible);

        IEnumerable<UITipEffect> Rings() =>
            pane.frmPlayArea.Children.OfType<UIOneLinePoint>().SelectMany(point => point.Children.OfType<UITipEffect>());
    }

    [Theory]
    [InlineData(GameName.ONE_LINE)]
    [InlineData(GameName.ONE_LINE_EXTEND)]
    public void A_hint_numbers_at_once_what_is_drawn_and_then_the_new_points_one_by_one(GameName name)
    {
        using var game = TestGame.InLobby();
        var pane = Enter(name, GameMode.EASY, 20);
        // Draws all but the last three points, so that a single hint reveals the rest of the
        // solution.
        var drawn = Solution().SkipLast(OneLineModel.TIP_ADD_NUM).ToList();
        HeadlessHost.Drag([.. drawn.Select(point => At(pane, point))]);
        HeadlessHost.Click(pane.frmBottomArea.comAdTips);
        // Right after the click the drawn points have their numbers and the first new one is lit,
        // with one sound. The others follow, so a second later the highest number is the length of
        // the solution.
        Assert.Equal((drawn.Count + 1, 1), (Told(), game.Sounds.Count(sound => sound.EndsWith("show_tip"))));
        HeadlessHost.Run(1);
        Assert.Equal(Solution().Count, Told());

        // The highest number that stands at a point.
        int Told() => pane.frmPlayArea.Children.OfType<UIOneLinePoint>().Max(point =>
            int.TryParse(point.txtHint.Text, out var step) && point.hint.SelectedPage == "yes" ? step : 0);
    }

    [Fact]
    public void A_point_on_several_steps_numbers_in_turn_those_ahead_and_for_the_finger_that_is_there_only_the_next()
    {
        using var game = TestGame.InLobby();
        // The stroke begins where its fourth step leads, and comes by the middle at the fifth and each fourth after that.
        var pane = Enter(GameName.ONE_LINE_EXTEND, GameMode.EASY, 13);
        // The point controls stand in the same order as the keys of dicPointPos, so the place of a
        // key in this list finds its control.
        var (way, places) = (Solution(), Figure().dicPointPos.Keys.ToList());
        var (start, middle) = (way[0], way[4]);
        // A quick hand is told its next step at once.
        Message.Send(MsgType.FREE_USE_TIP);
        Draw(0, 2);
        // Three points are told so far. The third shows its number, but the middle comes fifth and
        // shows nothing yet.
        Assert.Equal(("3", "none"), (Number(Point(way[2])), Number(Point(middle))));
        HeadlessHost.Click(pane.frmBottomArea.btnUndo);
        for (var hint = 2; hint <= 4; hint++)
        {
            // The numbers change in the moment after the last one lights up. That stays.
            HeadlessHost.Run(2.15f);
            Message.Send(MsgType.FREE_USE_TIP);
            foreach (var seconds in new[] { 1.1f, 0.3f })
            {
                // Each hint adds three points, so the last one told is number 6, 9 and then 12. It
                // is looked at 1.1 and 1.4 seconds after the hint, before and after the numbers
                // may change.
                HeadlessHost.Run(seconds);
                Assert.Equal($"{hint * 3}", Point(way[hint * 3 - 1]).txtHint.Text);
            }
        }
        // What comes next is there at the same time.
        AssertTold("4 9", "S 5");

        // For a finger that is down the next step stands alone. Nothing leads on from elsewhere; who holds the start has made the first.
        AssertToldWhileHeld(middle, "S 5", "S 9");
        AssertToldWhileHeld(start, "4 5", "4 9");
        Draw(0, 2);
        AssertTold("4 5", "4 9");
        Draw(1, 4);
        AssertTold("4 5", "4 9");
        AssertToldWhileHeld(start, "4 5");
        Draw(3, 5);
        AssertTold("4 9");
        HeadlessHost.Click(pane.frmBottomArea.btnUndo);
        AssertTold("4 5", "4 9");
        Draw(3, 12);
        AssertTold("4 9");

        UIOneLinePoint Point(int point) => pane.frmPlayArea.Children.OfType<UIOneLinePoint>().ElementAt(places.IndexOf(point));

        // A drag has to begin where the stroke ends, so from is the last point already drawn, and
        // to is left out: Draw(1, 4) leads from the second point to the fourth.
        void Draw(int from, int to) => HeadlessHost.Drag([.. way[from..to].Select(point => At(pane, point))]);

        void AssertToldWhileHeld(int point, params string[] told)
        {
            // The finger stays down while the numbers are watched and is lifted afterwards, so
            // that the next drag begins with a press of its own.
            App.Input.PostPress(At(pane, point));
            AssertTold(told);
            App.Input.PostRelease(At(pane, point));
        }

        // What stands at the start and in the middle.
        void AssertTold(params string[] told)
        {
            // Looks every quarter of a second for three seconds and collects each pair of numbers
            // once. The result is sorted, so the expected pairs have to be given in that order,
            // digits before "S". When they come and how often isn't checked.
            var seen = new HashSet<string>();
            for (var moment = 0; moment < 12; moment++)
            {
                HeadlessHost.Run(0.25f);
                seen.Add($"{Number(Point(start))} {Number(Point(middle))}");
            }
            Assert.Equal(told, seen.Order());
        }

        static string Number(UIOneLinePoint point) => point.hint.SelectedPage == "yes" ? point.txtHint.Text : "none";
    }

    [Fact]
    public void A_line_goes_on_from_where_the_finger_has_led_it_and_grows_to_a_point_that_is_only_touched()
    {
        using var game = TestGame.InLobby();
        var pane = Enter(GameName.ONE_LINE, GameMode.EASY, 2);
        var way = Solution().Take(3).Select(point => At(pane, point)).ToArray();
        App.Input.PostPress(way[0]);
        HeadlessHost.Run(Time.Step);
        // The ring round the finger covers the point, and no line shows beside them.
        Assert.False(pane.frmPlayArea.Children.OfType<UIMovingLine>().Single().imgLine.IsShown);
        // The finger stops a twentieth of the way short of the second point. That is near enough
        // to reach it, and the line must begin at the 0.95 that the finger has led it rather than
        // from nothing.
        App.Input.PostMove(way[1] + new SKPoint((way[0].X - way[1].X) * 0.05f, (way[0].Y - way[1].Y) * 0.05f));
        AssertGrows(0, 0.95f);
        // One that goes back leads no line.
        App.Input.PostMove(way[0]);
        HeadlessHost.Run(Time.Step);
        Assert.False(pane.frmPlayArea.Children.OfType<UIMovingLine>().Single().Visible);
        App.Input.PostRelease(way[1]);
        HeadlessHost.Run(Time.Step);
        // Comes down right on the third point without having led a line there, so this one must
        // grow from length 0.
        App.Input.PostPress(way[2]);
        AssertGrows(1, 0);

        void AssertGrows(int step, float from)
        {
            // One frame shows the length at which the line begins; 0.2 seconds later it has to
            // span the whole distance. The line is recognised by its origin, which lies on the
            // point where its step starts.
            HeadlessHost.Run(Time.Step);
            var length = SKPoint.Distance(way[step], way[step + 1]);
            var line = Assert.Single(pane.frmPlayArea.Children.OfType<UIPassLine>(), line =>
                SKPoint.Distance(way[step], pane.frmPlayArea.LocalToGlobal(new SKPoint(line.X, line.Y))) < 0.1f);
            Assert.Equal(length * from, line.Height, 0.1f);
            HeadlessHost.Run(0.2f);
            Assert.Equal(length, line.Height, 0.1f);
        }
    }

    [Fact]
    public void At_a_dead_end_the_way_out_is_shown_until_it_is_known()
    {
        using var game = TestGame.InLobby();
        var pane = Enter(GameName.ONE_LINE, GameMode.EASY, 2);
        for (var i = 1; i <= 4; i++)
        {
            DrawToDeadEnd(pane);
            Assert.True(pane.frmGuide2.Visible);
            // At the first three dead ends the hand points to the reset, at the fourth to the
            // hint.
            Assert.Equal((i < 4, i == 4), (pane.tResetGuide.Playing, pane.tTipFGuide.Playing));
            HeadlessHost.Click(pane.frmBottomArea.btnReset);
            Assert.False(pane.frmGuide2.Visible);
        }

        HeadlessHost.Click(pane.frmBottomArea.comAdTips);
        HeadlessHost.Run(2);
        HeadlessHost.Click(pane.frmBottomArea.comAdTips);
        // Once hints have been taken, the stored number is 5, one beyond the four dead ends.
        Assert.Equal(5, App.Store.Int(PrefsDef.SHOW_ONE_LINE_FAIL_GUIDE));
    }

    [Fact]
    public void Escape_closes_the_menu_first_and_the_stage_next()
    {
        using var game = TestGame.InLobby();
        Enter(GameName.ONE_LINE, GameMode.EASY, 2);
        HeadlessHost.Click("btnMenu");
        HeadlessHost.Run(0.5f);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        Assert.NotNull(WindowManager.Get(WindowId.OL_PLAY));
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        // The second Escape leaves the stage for the list of stages, not for the lobby's first
        // page.
        Assert.Null(WindowManager.Get(WindowId.OL_PLAY));
        Assert.NotNull(WindowManager.Get(WindowId.LB_GAME_STAGE));
    }

    /// <summary>Starts where the solution doesn't, and takes any way on until there is none.</summary>
    static void DrawToDeadEnd(UIPlayFrame pane)
    {
        // Plans the way on a model of its own, so that the window's stroke isn't touched until the
        // drag.
        var (model, figure) = (new OneLineModel(Figure()), Figure());
        foreach (var start in figure.dicPointPos.Keys)
        {
            model.Reset();
            model.ChooseStart(start);
            var way = new List<int> { start };
            // Takes the first point in key order that can be reached. The default of -1 is needed
            // because 0, the usual default of an int, is a point's number.
            while (figure.dicPointPos.Keys.FirstOrDefault(p => model.CanPass(model.End, p), -1) is var next and >= 0)
            {
                model.TryPassPoint(next);
                way.Add(next);
            }
            // This way happened to solve the figure, so the next start is tried. The first one
            // that gets stuck is drawn; if none did, nothing would be drawn and the caller's check
            // for the guide would fail.
            if (model.CheckIsComplete())
                continue;
            HeadlessHost.Drag([.. way.Select(p => At(pane, p))]);
            return;
        }
    }

    [Fact]
    public void A_stage_drawn_in_the_window_counts_as_passed()
    {
        using var game = TestGame.InLobby();
        var pane = Enter(GameName.ONE_LINE, GameMode.EASY, 1);
        // Whoever lifts the finger again can begin elsewhere.
        HeadlessHost.Click(At(pane, Solution()[1]));
        // A reset makes no sound of its own, but what is drawn after it does.
        HeadlessHost.Click(pane.frmBottomArea.btnReset);
        HeadlessHost.Drag([.. Solution().Select(p => At(pane, p))]);
        Assert.Equal(1, LobbyModel.inst.GetPassStageNum(GameName.ONE_LINE, GameMode.EASY));
        Assert.Contains("Sound/OneLine/1line_connect4", game.Sounds);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_new_player_goes_from_stage_to_stage_by_hand_alone()
    {
        using var game = TestGame.InLobby();
        HeadlessHost.Click("HubMenu.ONE_LINE");
        for (var stage = 1; stage <= 3; stage++)
        {
            HeadlessHost.Run(1);
            // The game must have chosen the stage by itself, first from the hub and then through
            // the finish panel's button. Solution reads the same choice, so a wrong stage would
            // also give a wrong drag.
            Assert.Equal((GameMode.EASY, stage), (GameSltInfo.mode, GameSltInfo.num));
            var pane = (UIPlayFrame)GamePlayMonitor.PlayWindow!.ContentPane!;
            HeadlessHost.Drag([.. Solution().Select(p => At(pane, p))]);
            HeadlessHost.Run(2);
            HeadlessHost.Click("FinishPanel.btnNext");
        }

        Assert.Equal((3, 30), (LobbyModel.inst.GetPassStageNum(GameName.ONE_LINE, GameMode.EASY), CharModel.inst.exp));
        Assert.Empty(game.Complaints);
    }

    static UIPlayFrame Enter(GameName name, GameMode mode, int stage)
    {
        // The order of the arguments is the reverse of Enter's own. The window is there only after
        // some time has run, so the wait has to come before it is fetched.
        LobbyUtils.JoinGame(stage, mode, name);
        HeadlessHost.Run(0.5f);
        return (UIPlayFrame)WindowManager.Get(WindowId.OL_PLAY)!.ContentPane!;
    }

    /// <summary>
    /// Load counts modes from 1 while GameMode begins at 0, hence the + 1.
    /// </summary>
    static PathData Figure() => OneLineManager.Load(GameSltInfo.name, (int)GameSltInfo.mode + 1, GameSltInfo.num)!;
    static List<int> Solution() => Figure().lstResultPath!;
    /// <summary>
    /// A unit of the figure is 100 in the play area, and y is turned because it grows downwards on
    /// the screen: (2, 1) becomes (200, -100) before the move to window coordinates. The pattern
    /// only gives the position a name and always matches.
    /// </summary>
    static SKPoint At(UIPlayFrame pane, int point) =>
        Figure().dicPointPos[point] is var at ? pane.frmPlayArea.LocalToGlobal(new SKPoint((float)at.x * 100, (float)-at.y * 100))
            : default;

    [Theory]
    [InlineData("2102")]
    [InlineData("2012")]
    [InlineData("0120")]
    [InlineData("1021")]
    public void In_the_first_stage_every_way_counts_and_the_hand_stays_only_on_its_own(string way)
    {
        using var game = TestGame.InLobby();
        var pane = Enter(GameName.ONE_LINE, GameMode.EASY, 1);
        var hand = pane.frmPlayArea.Children.OfType<UI.Common.UICommonGuideFrame>().Single();
        var (places, isShown) = (way.Select(point => At(pane, point - '0')).ToArray(), string.Concat(Solution()) == way);
        // Two points are enough to leave the way that the hand shows. It stays if the stroke is
        // the stored solution and disappears otherwise, and the reset brings it back in either
        // case.
        HeadlessHost.Drag(places[..2]);
        Assert.Equal(isShown, hand.Visible);
        HeadlessHost.Click(pane.frmBottomArea.btnReset);
        Assert.True(hand.Visible);
        HeadlessHost.Drag(places);
        Assert.Equal(1, LobbyModel.inst.GetPassStageNum(GameName.ONE_LINE, GameMode.EASY));
        Assert.False(hand.Visible);
    }

    [Fact]
    public void A_reset_keeps_what_hints_cover()
    {
        var model = Square("0123", "01 12 23 30 02");
        // Covers 0, 1 and 2, so the reset takes back the step to 3 and nothing before it.
        model.AddTip(model.Solution, 3);
        foreach (var point in "0123".Select(c => c - '0'))
            if (model.End < 0)
                model.ChooseStart(point);
            else
                model.TryPassPoint(point);
        Assert.Equal("0123", Path(model));
        model.Reset();
        Assert.Equal("012", Path(model));
    }

    /// <summary>The second point lies beside the finger's way, two units on.</summary>
    [Theory]
    [InlineData(0.35, true)]
    [InlineData(0.37, false)]
    public void A_passing_finger_reaches_points_within_36_units(double aside, bool isReached)
    {
        var model = Square("014", "01 14");
        // The finger aims at x = 200, so its way is at height aside * 100 * 2 / 200 = aside when
        // it passes point 1 at x = 2. With 100 units to one of the figure's, 0.35 is 35 units off
        // and reached, 0.37 is 37 and missed.
        model.ChooseStart(0);
        // Far enough beyond that the way runs nearly level.
        Assert.Equal(isReached, model.Follow(new(200, aside * 100)));
    }
}
