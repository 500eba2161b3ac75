/*
 * Checks the line-bending puzzle from its rules up to its window. Points are numbered 0 to 24 in
 * rows of five, so point 7 stands in column 2 of row 1, and a text such as 0-4 is a line between
 * two of them. Some tests put a model from Stage through bends, undo, hints and resets, or judge
 * the solver, the simulated player and the level maker by what they return. Others open a window,
 * drag lines with Drag and then read the model behind it from WeaveLineModel.inst. These hold a
 * TestGame until they end.
 */
using Parlour.UI.WeaveLine;

namespace Parlour.Tests.Puzzles;

public sealed class WeaveLineTests
{
    /// <summary>
    /// Without a goal the start itself is the goal, which is enough where only bends count. Init
    /// must come after levelData is set, since the shown lines are filled from it. Some tests take
    /// only the levelData of the result.
    /// </summary>
    static WeaveLineModel Stage(string init, string? goal = null, WeaveLineLevelMode mode = WeaveLineLevelMode.NORAML, int[][]? tips = null,
        bool isGuide = false)
    {
        var model = new WeaveLineModel
        {
            levelData = new() { levelMode = mode, lstInitLine = Lines(init), lstGoalLine = Lines(goal ?? init), lstTips = [.. tips ?? []] },
        };
        model.Init(isGuide);
        return model;
    }

    /// <summary>
    /// Three numbers work as well: 15-19-7 becomes [15, 19, 7], the line from 15 to 19 bent to 7,
    /// so hints are written the same way. A doubled space leaves an empty piece, on which int.Parse
    /// throws.
    /// </summary>
    static List<int[]> Lines(string text) => [.. text.Split(' ').Select(line => line.Split('-').Select(int.Parse).ToArray())];

    /// <summary>
    /// The lists hold ids, which GetLine turns into lines. Group 0 is the figure that is dragged
    /// and group 1 its second one. Both the order of the lines and that of their ends show in the
    /// text, so a test to which the order doesn't matter has to sort it.
    /// </summary>
    static string Shown(WeaveLineModel model, int group = 0) =>
        string.Join(' ', model.lstShowLine[group].Select(model.GetLine).Select(line => $"{line.point1}-{line.point2}"));

    /// <summary>
    /// Stages count from 1 and the list from 0, so levels[0] is stage 1 and Skip(14) begins at
    /// stage 15.
    /// </summary>
    static List<WeaveLineLevelData> Levels(GameMode mode, int stages) => [.. Enumerable.Range(1, stages)
        .Select(stage => Json.Read<WeaveLineLevelData>(Resources.Text(WeaveLineManager.Path(mode, stage))!))];

    /// <summary>
    /// The line is a place in the list of group 0, not an id. A bend takes its line out and adds
    /// the new ones at the end, so a place found before a bend may mean another line after it.
    /// </summary>
    static bool Bend(WeaveLineModel model, int line, int to)
    {
        if (!model.CanAddLine(0, line, to, out _))
            return false;
        model.AddLine(0, line, to);
        return true;
    }

    /// <summary>
    /// In the first, corner 2 lies within 0-4 and splits it. In the second, the new arm from 20 to
    /// 2 runs through 11, the end of a standing line, so the arm itself is split there. In the
    /// third, 0-4 stays whole, as the bend brings nothing new to point 2. In the last, the line is
    /// split by a corner on itself.
    /// </summary>
    [Theory]
    [InlineData("0-4 10-14", 1, 2, "10-2 14-2 0-2 4-2")]
    [InlineData("11-13 20-24", 1, 2, "11-13 20-11 2-11 24-13 2-13")]
    [InlineData("0-4 2-22", 1, 10, "0-4 2-10 22-10")]
    [InlineData("0-4", 0, 2, "0-2 4-2")]
    public void A_bent_line_splits_where_it_meets_the_figure(string init, int line, int to, string after)
    {
        var model = Stage(init);
        Assert.True(Bend(model, line, to));
        Assert.Equal(after, Shown(model));

        // An undo brings back the same lines, though not in their old places, so both sides are
        // sorted.
        model.UndoOnce(true);
        Assert.Equal(init.Split(' ').Order(), Shown(model).Split(' ').Order());
        Assert.Empty(model.lstOperationModel);
    }

    /// <summary>
    /// Crossings are given as column and row. In the first, the new arms 0-4 and 2-4 overlap from
    /// column 2 to 4, and the middle, 3,0, is named. In the second, the arms cut through the inside
    /// of 10-14, which is refused even at a grid point. In the fourth, the corner only touches the
    /// end of 2-12, so the bend is allowed.
    /// </summary>
    [Theory]
    [InlineData("0-2", 0, 4, "3,0")]
    [InlineData("20-24 10-14", 0, 2, "1,2 3,2")]
    [InlineData("20-24 5-14", 0, 2, "1.3333,1.3333 2.8571,1.7143")]
    [InlineData("20-24 2-12", 0, 12, "")]
    [InlineData("20-24", 0, 24, null)]
    public void A_bend_that_would_cross_the_figure_is_refused_and_every_crossing_named(string init, int line, int to, string? crossings)
    {
        var model = Stage(init);
        // An empty text stands for an allowed bend and null for one that is refused without a
        // crossing, as when a line is bent to its own end.
        Assert.Equal(crossings == "", model.CanAddLine(0, line, to, out var found));
        var shown = found.Select(at => FormattableString.Invariant($"{MathF.Round(at.X, 4)},{MathF.Round(at.Y, 4)}"));
        Assert.Equal(crossings ?? "", string.Join(' ', shown));
    }

    /// <summary>
    /// How the lines are cut, turned or laid over each other doesn't count: 0-3 and 1-4 overlap and
    /// still make 4-0. A gap between 1 and 2 does count, and so does a line too many on either
    /// side.
    /// </summary>
    [Theory]
    [InlineData("0-2 2-4", "0-4", true)]
    [InlineData("0-3 1-4", "4-0", true)]
    [InlineData("0-1 2-4", "0-4", false)]
    [InlineData("0-4 4-24", "0-4", false)]
    [InlineData("0-4", "0-4 4-24", false)]
    [InlineData("0-12 12-24 4-20", "24-0 4-12 20-12", true)]
    public void A_figure_is_right_when_it_covers_the_same_points_as_the_goal(string drawn, string goal, bool isComplete) =>
        Assert.Equal(isComplete, Stage(drawn, goal).CheckComplete());

    /// <summary>
    /// One way through the second bends 21-1 to 12 and 23-3 to 14, then the two halves of the
    /// latter to 22 and 2. The shares are compared exactly, so the result may not vary from run to
    /// run.
    /// </summary>
    [Theory]
    [InlineData("20-24", "20-2 2-24", 1)]
    [InlineData("21-1 23-3", "21-12 1-12 3-2 14-2 23-22 14-22", 0.5)]
    [InlineData("4-24 10-14", "10-14 4-3 12-3 24-23 12-23", 0)]
    public void Haste_solves_what_wants_no_thought(string init, string goal, double luck) =>
        Assert.Equal(luck, WeaveLineLuck.Of(Stage(init, goal).levelData));

    /// <summary>The second is solved by a way with a bend more than it needs, and the third can't be solved at all.</summary>
    [Theory]
    [InlineData("20-24", "20-2 2-24", 1)]
    [InlineData("2-22 4-24", "2-22 12-20 20-24 0-12 0-4", 4)]
    [InlineData("10-14 2-12", "10-7 7-14 2-7", 50)]
    public void Who_tries_on_bends_until_the_goal_is_there_or_gives_up(string init, string goal, int bends) =>
        Assert.All(new WeaveLinePlayer(Stage(init, goal).levelData).Play(plays: 4, most: 50), cost => Assert.Equal(bends, cost));

    /// <summary>After a first bend of one's own in the second, a search for the way on took most of a minute.</summary>
    [Theory]
    [InlineData("20-24", "20-2 2-24", true)]
    [InlineData("1-12 21-12 3-12 23-12", "1-23 24-23 0-1 3-18 1-18 6-18 21-6 23-6 24-4 18-4 0-20 6-20", false)]
    public void No_stage_keeps_a_player_waiting_for_a_hint(string init, string goal, bool isQuick) =>
        Assert.Equal(isQuick, WeaveLineSolver.IsQuick(Stage(init, goal).levelData));

    /// <summary>
    /// In turn: three of any size and place, one among other lines and one whose arms cross between the points. Then a cross without hooks,
    /// one whose hooks turn to both sides, but end freely, one in which they don't, and a fan.
    /// </summary>
    [Theory]
    [InlineData("2-22 10-14 2-4 14-24 22-20 10-0", true)]
    [InlineData("7-17 11-13 7-6 11-16 17-18 13-8", true)]
    [InlineData("0-24 4-20 0-1 4-9 24-23 20-15", true)]
    [InlineData("2-22 10-14 0-4 4-24 24-20 20-0", true)]
    [InlineData("0-18 3-15 0-1 3-8 18-17 15-10", true)]
    [InlineData("2-22 10-14 2-4 14-24", false)]
    [InlineData("0-7 4-7 16-7 18-7 0-5 4-9 16-15 18-19", true)]
    [InlineData("0-4 0-24 4-20 20-24", false)]
    [InlineData("0-22 1-22 3-22 4-22 0-1 1-2 2-3 3-9 4-9", false)]
    public void A_hooked_cross_is_seen_wherever_it_hides(string figure, bool isThere)
    {
        var lines = Lines(figure).ConvertAll(line => new GridSegment(line[0], line[1]));
        // Merge works on the list itself and must run before IsIn, which is given the merged
        // segments.
        GridSegment.Merge(lines);
        Assert.Equal(isThere, HookedCross.IsIn(lines));
    }

    /// <summary>
    /// In turn: beside a line that nobody bends, turned, bent in another order, and with a second corner that doesn't show since it lies
    /// between others. To bend two lines once is another puzzle than to bend one twice.
    /// </summary>
    [Theory]
    [InlineData("15-19: 15-19-7 15-7-5", "5-9 20-24: 5-9-2 5-2-0", true)]
    [InlineData("15-19: 15-19-7 15-7-5", "0-20: 0-20-12 20-12-22", true)]
    [InlineData("0-4: 0-4-12 0-12-10 4-12-14", "0-4: 0-4-10 10-4-12 12-4-14", true)]
    [InlineData("15-19: 15-19-7 15-7-5", "10-4: 10-4-12 10-12-16", true)]
    [InlineData("15-19: 15-19-7 15-7-5", "0-4 20-24: 0-4-7 20-24-17", false)]
    public void A_puzzle_is_known_again_in_other_clothes(string one, string other, bool isKnown)
    {
        Assert.Equal(isKnown, Plan(one).IsLike(Plan(other)));

        // A puzzle is written as its start, a colon and its bends; the goal only repeats the
        // start. The second pair differs by a quarter turn: 15-19 goes two rows up to 7, and 0-20
        // goes two columns to the right to 12.
        static WeaveLinePlan Plan(string puzzle) => puzzle.Split(": ") is [var start, var bends]
            ? WeaveLinePlan.Of(new() { lstInitLine = Lines(start), lstGoalLine = Lines(start), lstTips = Lines(bends) }) : default;
    }

    [Fact]
    public void No_goal_comes_twice_no_start_soon_again_and_haste_solves_half_at_first_and_nothing_in_later_modes()
    {
        // Both are right angles with arms of length 2, one shifted and turned against the other.
        // Their equal form shows that place and turn don't count when goals and starts are
        // compared below.
        Assert.Equal(WeaveLineLevelMaker.Form(Lines("0-2 2-12")), WeaveLineLevelMaker.Form(Lines("13-23 23-21")));
        const int apart = 3, some = 10;
        var (maker, goals) = (new WeaveLineLevelMaker(), new List<string>());
        foreach (var (mode, stages) in maker.Stages.Index())
        {
            var levels = Levels((GameMode)mode, stages);
            goals.AddRange(levels.Select(level => WeaveLineLevelMaker.Form(level.lstGoalLine)));
            var starts = levels.ConvertAll(level => WeaveLineLevelMaker.Form(level.lstInitLine));
            // Each start is compared with the three before it only, so it may come again from the
            // fourth stage on.
            Assert.All(starts.Index(), start => Assert.DoesNotContain(start.Item, starts.Take(start.Index).TakeLast(apart)));
            if (mode == (int)GameMode.EASY)
            {
                // At first it solves all.
                string? FaultAt(int stage) => maker.Fault(Resources.Text(maker.Path(GameMode.EASY, 10))!, GameMode.EASY, stage);
                // Fault judges a text for the place it is offered, not for the one it comes from.
                // Stage 10 would still pass as stage 14 but not as stage 15, and there the limit
                // of 0.9 in the next check sets in.
                Assert.Equal((null, "is solved by haste more often than its place allows"), (FaultAt(14), FaultAt(15)));
                Assert.All(levels.Skip(14), level => Assert.InRange(WeaveLineLuck.Of(level), 0, 0.9));
                // At last it solves half of them, and ever less down to a quarter. A stage that it never solves comes too soon there.
                var last = levels.TakeLast(6).Select(level => WeaveLineLuck.Of(level)).ToList();
                Assert.Equal((0.5, 0.25), (last[0], last[^1]));
                // Equal neighbours are allowed, as sorting leaves them where they are.
                Assert.Equal(last.OrderDescending(), last);
                Assert.Equal("is solved by haste more seldom than its place allows",
                    maker.Fault(Resources.Text(maker.Path(GameMode.NORMAL, 30))!, GameMode.EASY, 30));
                continue;
            }
            if (mode == (int)GameMode.NORMAL)
            {
                Assert.InRange(levels.Take(some).Average(level => WeaveLineLuck.Of(level)), 0.4, 0.6);
                Assert.InRange(levels.TakeLast(some).Average(level => WeaveLineLuck.Of(level)), 0, 0.1);
                continue;
            }
            // Copies are new, so a lesson and three easy stages come first.
            var easy = mode == (int)GameMode.ELITE2 ? 4 : 0;
            // Here a typical play has to take at least twice as many bends as the stage has hints:
            // with four hints, eight or more.
            Assert.All(levels.Skip(easy), level => Assert.InRange(Cost(level), level.lstTips.Count * 2, int.MaxValue));
            // The last stage of the mode is offered for the first place after the easy ones, where
            // it has to be refused for its cost. Only the beginning of the message is compared.
            Assert.StartsWith("doesn't cost all players about",
                maker.Fault(Resources.Text(maker.Path((GameMode)mode, stages))!, (GameMode)mode, easy + 1));
        }

        // Half of all plays take more.
        static int Cost(WeaveLineLevelData level) => new WeaveLinePlayer(level).Play(plays: 12, most: 1000).Order().ElementAt(6);
        // The list has grown over all modes, so a goal may not come back in another mode either,
        // not even shifted or turned.
        Assert.Distinct(goals);
    }

    [Fact]
    public void From_Hard_on_no_puzzle_comes_again_and_each_mode_rises_to_its_hardest()
    {
        const int mostPlays = 3000, mostOpenings = 6;
        var (maker, known) = (new WeaveLineLevelMaker(), new List<WeaveLinePlan>());
        foreach (var (mode, stages) in maker.Stages.Index())
        {
            var levels = Levels((GameMode)mode, stages);
            // Copies are new, so what is known comes first as one.
            var easy = mode < (int)GameMode.HARD ? stages : mode == (int)GameMode.ELITE2 ? 4 : 0;
            foreach (var (at, level) in levels.Index())
            {
                var plan = WeaveLinePlan.Of(level);
                // The easy stages are let through here but still added below, so a later stage
                // that repeats one of them is found.
                Assert.False(at >= easy && known.Exists(plan.IsLike), $"{(GameMode)mode} {at + 1} has been there before");
                known.Add(plan);
            }

            // Twelve plays are sorted and the seventh is taken, so a few lucky or hopeless ones
            // don't move the result. In modes before Hard all stages are skipped and the list
            // stays empty.
            var costs = levels.Skip(easy).Select(level => new WeaveLinePlayer(level).Play(plays: 12, mostPlays).Order().ElementAt(6))
                .ToList();
            // The cost may drop from one stage to the next, but to no less than half: after 40 the
            // next needs at least 20. The cap also has to hold, so a stage must be solvable within
            // it in a typical play.
            Assert.All(costs.Zip(costs.Skip(1)), pair => Assert.InRange(pair.Second, pair.First / 2, mostPlays));
            // The last stage must reach the highest cost of its mode. Without any costs both sides
            // are 0, so the modes skipped above pass.
            Assert.Equal(costs.DefaultIfEmpty().Max(), costs.LastOrDefault());
            // A line as wide as the board goes to the middle of the upper half.
            Assert.InRange(levels.Count(level => level.lstTips[0] is [var from, var to, 7] && Math.Abs(from - to) == 4), 0, mostOpenings);
        }
    }

    [Fact]
    public void What_haste_solves_and_signs_of_hate_are_refused()
    {
        var maker = new WeaveLineLevelMaker();
        Assert.Equal("is solved by haste more often than not",
            maker.Fault(Resources.Text(maker.Path(GameMode.EASY, 10))!, GameMode.HARD, 1));
        // Four arms start at 12, and each hint bends one of them at a right angle: 12-4 becomes
        // 12-2 and 2-4. The stage is built only for its levelData, which Fault then reads as text.
        var cross = Stage("12-4 12-24 12-20 12-0", "12-2 2-4 12-14 14-24 12-22 22-20 12-10 10-0",
            tips: [[12, 4, 2], [12, 24, 14], [12, 20, 22], [12, 0, 10]]).levelData;
        Assert.Equal("shows a hooked cross", maker.Fault(Json.WriteRecord(cross), GameMode.EASY, 10));
        var split = Json.ReadRecord<WeaveLineLevelData>(Resources.Text(maker.Path(GameMode.HARD, 7))!);
        // The second hint bends 23-3 to 18, a point of the same column between the two ends. That
        // only cuts the line in two, and the expected message calls it needless.
        split.lstTips = [[3, 21, 1], [23, 3, 18], [3, 18, 8], [18, 8, 7], [18, 7, 17], [1, 21, 13]];
        Assert.Equal("has a hint that bends a line to where it runs already, and needn't",
            maker.Fault(Json.WriteRecord(split), GameMode.HARD, 7));
    }

    [Fact]
    public void A_hint_bends_no_more_than_it_must_after_a_beginning_of_the_players_own()
    {
        var level = Stage("6-8 8-18 18-16 16-6", "6-8 18-16 6-0 18-24 0-1 1-16 24-23 8-23",
            tips: [[16, 6, 0], [8, 18, 24], [16, 0, 1], [8, 24, 23]]).levelData;
        // The way begins with the moves already made, so 6 stands for these two and four more, as
        // many as the stage has hints. One of the four may take 8-1 back to 6, to undo the first
        // bend.
        Assert.Equal(6, WeaveLineSolver.Solve(level, [[6, 8, 1], [8, 18, 13]], level.lstTips, TestContext.Current.CancellationToken).Count);
    }

    /// <summary>In the second, the player's own bend leaves no other way.</summary>
    [Theory]
    [InlineData("0-20 2-22 4-24", "22-19 13-19 24-19 2-9 13-9 4-9 19-10 9-10 0-20", "2-22-13 22-13-19 2-13-9 19-9-10", "2-22-9", false)]
    [InlineData("21-1 23-3", "21-18 12-18 23-18 1-8 12-8 3-8 18-11 8-11", "21-1-12 21-12-18 1-12-8 18-8-11", "23-3-12", true)]
    public void A_hint_bends_no_line_to_where_it_runs_unless_it_must(string init, string goal, string tips, string made, bool mustSplit)
    {
        var level = Stage(init, goal, tips: [.. Lines(tips)]).levelData;
        var way = WeaveLineSolver.Solve(level, Lines(made), level.lstTips, TestContext.Current.CancellationToken);
        // The player's move is kept as the first of the way, not taken back.
        Assert.Equal(Lines(made)[0], way[0]);
        Assert.Equal(mustSplit, way.Exists(move => WeaveLineMove.Of(move).IsSplit));
    }

    [Fact]
    public void A_copy_follows_upside_down_and_stays_aligned()
    {
        var model = Stage("0-1", mode: WeaveLineLevelMode.COPY);
        // Points are mirrored from top to bottom, 0 to 20 and 1 to 21. The ends of the copy come
        // in the other order here, which makes no other line of it.
        Assert.Equal("21-20", Shown(model, 1));
        // Only the dragged figure is tested, not what it does to its copy.
        Assert.True(Stage("5-9", mode: WeaveLineLevelMode.COPY).CanAddLine(0, 0, 22, out _));
        // The copy bends along: 6 in row 1 becomes 16 in row 3, and each new line has its
        // counterpart at the same place in the other list.
        Assert.True(Bend(model, 0, 6));
        Assert.Equal(("0-6 1-6", "20-16 21-16"), (Shown(model), Shown(model, 1)));

        Assert.True(Bend(model, 1, 14));
        Assert.True(Bend(model, 0, 10));
        // Bends and undos reorder the lists, so this goes two bends on and one back before it
        // compares them place by place.
        model.UndoOnce(false);
        for (var i = 0; i < model.lstShowLine[0].Count; i++)
        {
            var (line, copy) = (model.GetLine(model.lstShowLine[0][i]), model.GetLine(model.lstShowLine[1][i]));
            // IsSame is used since the ends of a copy may be swapped.
            Assert.True(copy.IsSame(new(WeaveLineModel.GetMirrorPoint(line.point1), WeaveLineModel.GetMirrorPoint(line.point2))));
        }
    }

    [Fact]
    public void After_a_hint_only_its_moves_pass_and_a_reset_keeps_them()
    {
        int[][] tips = [[20, 24, 17], [17, 20, 11], [17, 24, 13], [11, 20, 15]];
        var model = Stage("20-24", tips: tips);
        Assert.True(Bend(model, 0, 2));
        model.TipOnce([.. tips], 3);
        // The player's bend to 2 isn't on the way of the hint, so taking the hint has removed it
        // and the figure is back at its start.
        Assert.Equal(("20-24", 3), (Shown(model), model.tipStep));
        Assert.False(Bend(model, 0, 2));
        foreach (var tip in tips[..3])
        {
            Assert.Equal(tip, model.NextTip);
            // Its place is looked up anew for each hint, since every bend moves the lines. The
            // hint names 17 and 20 where the line was made from 20 to 17, so GetLineId has to find
            // it from either end.
            Assert.True(Bend(model, model.lstShowLine[0].IndexOf(model.GetLineId(tip[0], tip[1])), tip[2]));
        }

        // From here on the player is free again.
        Assert.Null(model.NextTip);
        var shown = Shown(model);
        Assert.True(Bend(model, model.lstShowLine[0].IndexOf(model.GetLineId(11, 20)), 10));
        // Only the bend to 10 goes; the three moves of the hint stay.
        model.Reset(true);
        Assert.Equal(shown.Split(' ').Order(), Shown(model).Split(' ').Order());

        // Now a move of the hint itself is taken back, so it becomes the next one to make again.
        model.UndoOnce(true);
        Assert.Equal(tips[2], model.NextTip);
        model.TipOnce([.. tips], 4);
        // All four moves are now given, so there is nothing to add. In a guided stage none can be
        // added from the beginning.
        Assert.Equal((4, false), (model.tipStep, model.CanAddTipStep()));
        Assert.False(Stage("20-24", tips: tips, isGuide: true).CanAddTipStep());
    }

    [Fact]
    public void A_reset_takes_back_own_moves_that_a_hint_has_kept_until_its_first_one_is_made()
    {
        int[][] tips = [[20, 24, 17], [17, 20, 11], [17, 24, 13]];
        var model = Stage("20-24", tips: tips);
        Assert.True(model.TryBend(tips[0]));
        model.TipOnce([.. tips], 3);
        // The player has already made the first move of the hint, so it is kept and the hint goes
        // on with the second.
        Assert.Equal(tips[1], model.NextTip);
        model.Reset(true);
        // The hint isn't lost: it leads there again.
        Assert.Equal(("20-24", tips[0]), (Shown(model), model.NextTip));

        model = Stage("20-24", tips: tips);
        Assert.True(model.TryBend(tips[0]));
        model.TipOnce([.. tips], 3);
        Assert.True(model.TryBend(tips[1]));
        // With the second move made, the reset stops at the hint and leaves both bends, so the
        // third is next. Before that move, as above, it went back to the start.
        model.Reset(true);
        Assert.Equal(tips[2], model.NextTip);
    }

    [Fact]
    public void Two_figures_have_two_colours_and_a_copy_has_its_originals()
    {
        foreach (var mode in new[] { WeaveLineLevelMode.COPY, WeaveLineLevelMode.DOUBLE })
        {
            var model = Stage("0-4", mode: mode);
            var seen = new HashSet<(int, int)>();
            for (var i = 0; i < 500; i++)
            {
                model.RandomColorList();
                seen.Add((model.lstColor[0], model.lstColor[1]));
            }
            // With five colours there are 5 pairs of equal ones and 5 * 4 = 20 ordered pairs of
            // different ones. If all 20 are equally likely, 500 draws miss a given pair with a
            // chance of 0.95 to the power of 500, less than one in a billion.
            Assert.Equal(mode == WeaveLineLevelMode.COPY ? 5 : 20, seen.Count);
            Assert.All(seen, pair => Assert.Equal(mode == WeaveLineLevelMode.COPY, pair.Item1 == pair.Item2));
        }
    }

    /// <summary>
    /// In turn: no start, a point beyond 24, a line without length, a hint without a corner, hints
    /// that are null, a second hint for a line that the first has replaced, and an unknown mode.
    /// Each can still be read as a level, so FindFault has to notice it.
    /// </summary>
    [Theory]
    [InlineData("""{"lstGoalLine":[[0,4]]}""")]
    [InlineData("""{"lstGoalLine":[[0,4]],"lstInitLine":[[0,25]]}""")]
    [InlineData("""{"lstGoalLine":[[0,4]],"lstInitLine":[[3,3]]}""")]
    [InlineData("""{"lstGoalLine":[[0,4]],"lstInitLine":[[0,4]],"lstTips":[[0,4]]}""")]
    [InlineData("""{"lstGoalLine":[[0,4]],"lstInitLine":[[0,4]],"lstTips":null}""")]
    [InlineData("""{"lstGoalLine":[[0,4]],"lstInitLine":[[0,4]],"lstTips":[[0,4,12],[0,4,22]]}""")]
    [InlineData("""{"levelMode":7,"lstGoalLine":[[0,4]],"lstInitLine":[[0,4]]}""")]
    public void A_broken_level_is_told_from_a_sound_one(string text) => Assert.NotNull(Json.Read<WeaveLineLevelData>(text).FindFault());

    [Fact]
    public void Every_reset_and_every_hint_draws_new_colours()
    {
        using var game = new TestGame();
        var model = Stage("0-4", tips: [[0, 4, 12]]);
        var controller = new WeaveLineController(model);
        // Each press may draw the same colour twice running, so the test counts how many different
        // ones 60 presses bring: at least four of them.
        foreach (var press in new Action[] { controller.GameResetHandle, () => controller.GameTipHandle([[0, 4, 12]], 1) })
            Assert.InRange(Enumerable.Range(0, 60).Select(_ =>
            {
                press();
                return model.lstColor[0];
            }).Distinct().Count(), 4, WeaveLineDefine.COLOR_COUNT);
    }

    /// <summary>
    /// The level is handed to the window directly, so tests can use figures that no stage has. They
    /// set GameSltInfo before, as it isn't passed here. The half second that runs is shorter than
    /// the lines need to grow in full.
    /// </summary>
    static UIWeaveLineFrame Open(WeaveLineLevelData level)
    {
        WindowManager.Open(WindowId.WEAVE_LINE, null, level);
        HeadlessHost.Run(0.5f);
        return (UIWeaveLineFrame)GamePlayMonitor.PlayWindow!.ContentPane!;
    }

    /// <summary>
    /// The start is a place within frmPlay, so it may lie beside a line, while the other stops are
    /// grid points. All are turned into global places, as the input expects.
    /// </summary>
    static void Drag(UIWeaveLineFrame frame, SKPoint from, params int[] points) =>
        HeadlessHost.Drag([frame.frmPlay.LocalToGlobal(from),
            .. points.Select(point => frame.frmPlay.LocalToGlobal(frame.frmPlay.At(point)))]);

    [Fact]
    public void A_stage_is_solved_by_dragging_its_lines()
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(1, GameMode.EASY, GameName.WEAVE_LINE);
        HeadlessHost.Run(1);
        var frame = (UIWeaveLineFrame)GamePlayMonitor.PlayWindow!.ContentPane!;
        Assert.True(frame.frmGuideMask.Visible);
        var way = frame.frmPlay.At(17);

        // Anything but the move that is taught springs back.
        Drag(frame, way, 12);
        // The refused drag counts as a try but makes no sound of a bend and doesn't pass the
        // stage.
        Assert.Equal(1, RouletteModel.inst.tryCount);
        Assert.False(StageModel.inst.HasPassed(GameName.WEAVE_LINE, GameMode.EASY, 1));
        Assert.DoesNotContain("Sound/OneLine/1line_connect1", game.Sounds);
        Drag(frame, way, 2);
        Assert.Contains("Sound/OneLine/1line_connect1", game.Sounds);
        Assert.True(StageModel.inst.HasPassed(GameName.WEAVE_LINE, GameMode.EASY, 1));
        Assert.False(frame.frmGuideMask.Visible);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_quick_hand_bends_lines_while_they_still_grow()
    {
        using var game = TestGame.InLobby();
        (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num) = (GameName.WEAVE_LINE, GameMode.HARD, 3);
        var frame = Open(new() { lstInitLine = Lines("0-4 20-24"), lstGoalLine = Lines("0-2"), lstTips = [[20, 24, 17]] });
        var model = WeaveLineModel.inst;

        // A slanted line is caught beside its middle, and the nearest one counts.
        Drag(frame, frame.frmPlay.At(22) + new SKPoint(0, 25), 12);
        // The first drag has made a line from 20 to 12, whose middle is point 16. Letting go on
        // that middle splits the line, which is a second operation.
        Drag(frame, frame.frmPlay.At(16) + new SKPoint(15, 12), 16);
        Assert.Equal(2, model.lstOperationModel.Count);
        HeadlessHost.Click(frame.frmBottom.btnReset);
        Drag(frame, frame.frmPlay.At(2), 7);
        // The bend has to work before the lines are grown, and then they are shown at full length
        // at once.
        Assert.Equal("20-24 0-7 4-7", Shown(model));
        Assert.All(frame.frmPlay.Children.OfType<Component>().SelectMany(layer => layer.Children).OfType<UIWeaveLineLine>(),
            line => Assert.Equal(1, line.imgLine.ScaleY));
        // The goal has no corner there. Whoever takes it back needs no way out any more.
        Assert.True(frame.frmGuide2.Visible);
        HeadlessHost.Click(frame.frmBottom.btnUndo);
        Assert.False(frame.frmGuide2.Visible);
        Drag(frame, frame.frmPlay.At(2), 7);
        Assert.True(frame.frmGuide2.Visible);

        HeadlessHost.Click(frame.frmBottom.comAdTips);
        Assert.False(frame.frmGuide2.Visible);
        // Taking the hint has removed the bend to 7, and this drag is the one it asks for, so it
        // counts as a step of the hint.
        Drag(frame, frame.frmPlay.At(22), 17);
        Assert.Equal(1, model.tipOperationStep);

        // No hint is left, so none is paid for.
        var tips = GamePlayMonitor.TipCount;
        HeadlessHost.Click(frame.frmBottom.comAdTips);
        Assert.Equal(tips, GamePlayMonitor.TipCount);
        HeadlessHost.Press(Key.Z, KeyModifiers.Control);
        // The undo has put 20-24 back at another place in the list, hence the sorting.
        Assert.Equal("0-4 20-24", string.Join(' ', Shown(model).Split(' ').Order()));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void The_lesson_goes_back_with_a_move_that_is_taken_back()
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(2, GameMode.EASY, GameName.WEAVE_LINE);
        HeadlessHost.Run(1);
        var frame = (UIWeaveLineFrame)GamePlayMonitor.PlayWindow!.ContentPane!;
        var lesson = frame.frmGuideMask.frmMask2.ctrlGuideStep;
        Assert.Equal("1", lesson.SelectedPage);
        Drag(frame, frame.frmPlay.At(2), 7);
        Assert.Equal("2", lesson.SelectedPage);
        HeadlessHost.Click(frame.frmBottom.btnUndo);
        Assert.Equal("1", lesson.SelectedPage);

        // The second move may come first.
        Drag(frame, frame.frmPlay.At(22), 17);
        // The page follows the first move that is still missing, not the number of moves made.
        Assert.Equal("1", lesson.SelectedPage);
        Drag(frame, frame.frmPlay.At(2), 7);
        Assert.True(StageModel.inst.HasPassed(GameName.WEAVE_LINE, GameMode.EASY, 2));
    }

    [Fact]
    public void Lines_spring_back_grow_anew_and_show_where_a_hint_bends_them()
    {
        using var game = TestGame.InLobby();
        (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num) = (GameName.WEAVE_LINE, GameMode.HARD, 3);
        // Between the two, the slanted line is nearer though it comes second.
        var frame = Open(new() { lstInitLine = Lines("0-4 0-9"), lstGoalLine = Lines("0-2"), lstTips = [[0, 9, 17]] });
        var model = WeaveLineModel.inst;
        // Looks at the layers themselves as well as at their children, since a line may lie
        // directly in frmPlay or one level below it.
        IEnumerable<UIWeaveLineLine> Drawn(string state) => frame.frmPlay.Children.OfType<Component>()
            .SelectMany(layer => layer.Children.Prepend(layer)).OfType<UIWeaveLineLine>()
            .Where(line => line.Visible && line.ctrlState.SelectedPage == state);

        App.Input.PostPress(frame.frmPlay.LocalToGlobal(frame.frmPlay.At(2) + new SKPoint(0, 30)));
        HeadlessHost.Run(0.05f);
        Assert.Equal(1, model.selectLineIndex);
        var far = frame.frmPlay.LocalToGlobal(frame.frmPlay.At(17) + new SKPoint(50, 50));
        App.Input.PostMove(far);
        App.Input.PostRelease(far);
        HeadlessHost.Run(0.05f);
        // Shortly after the release the two arms of the refused bend are still on their way back.
        // After another 0.2 seconds they must be gone.
        Assert.Equal((2, 2), (Drawn("held").Count(), Drawn("rest").Count()));
        HeadlessHost.Run(0.2f);
        Assert.Empty(Drawn("held"));

        frame.frmBottom.btnReset.FireClick();
        // No time has run since the click, so this sees the lines at the very start of their
        // growth.
        Assert.All(Drawn("rest"), line => Assert.Equal(0, line.imgLine.ScaleY));
        HeadlessHost.Run(0.8f);
        Assert.All(Drawn("rest"), line => Assert.Equal(1, line.imgLine.ScaleY));
        var arrow = frame.frmPlay.Children.OfType<UIWeaveLineTipArrow>().Single();
        frame.frmBottom.comAdTips.FireClick();
        // The arrow waits until the lines have grown, which the next 0.8 seconds allow for.
        Assert.False(arrow.Visible);
        HeadlessHost.Run(0.8f);
        Assert.True(arrow.Visible);
        Assert.All(frame.frmGoal.Children.OfType<UIWeaveLineLine>(),
            line => Assert.Equal(model.lstColor[0] * 2, line.ctrlColor.SelectedIndex));
    }

    [Fact]
    public void While_a_hint_waits_only_its_line_can_be_taken_anywhere_along_the_arrow()
    {
        using var game = TestGame.InLobby();
        (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num) = (GameName.WEAVE_LINE, GameMode.HARD, 3);
        // The arrow lies on the first line.
        var frame = Open(new() { lstInitLine = Lines("10-14 2-22 0-20"), lstGoalLine = Lines("0-2"), lstTips = [[2, 22, 14]] });
        UIWeaveLineLine[] Lit() => [.. HintTests.All<UIWeaveLineLine>(frame.frmPlay)
            .Where(line => line.Visible && line.ctrlState.SelectedPage == "held")];
        frame.frmBottom.comAdTips.FireClick();
        // Whoever can't wait until the lines have grown sees the hint at once.
        Drag(frame, frame.frmPlay.At(5), 6);
        var arrow = frame.frmPlay.Children.OfType<UIWeaveLineTipArrow>().Single();
        // Point 5 lies on 0-20, which the hint doesn't ask for. The drag bends nothing and doesn't
        // count as a try, but it ends the wait for the arrow.
        Assert.Equal((true, 0, 0), (arrow.Visible, WeaveLineModel.inst.lstOperationModel.Count, RouletteModel.inst.tryCount));

        // Whatever is taken back changes the order of the lines.
        foreach (var from in new[] { 2, 12, 13, 14 })
        {
            // Points 2 and 12 lie on the line to be bent, while 13 and 14 lie only on the arrow
            // and on 10-14. Each has to take hold of 2-22 all the same.
            var line = Assert.Single(Lit());
            Assert.Equal(frame.frmPlay.At(12), new(line.X, line.Y));
            // No other line covers it, and the arrow gives way to the finger.
            Assert.Equal(line, line.Parent!.Children[^1]);
            HeadlessHost.Hold(frame.frmPlay.LocalToGlobal(frame.frmPlay.At(from)));
            // The arrow itself stays visible while it is held; only its steps and its head are
            // hidden.
            Assert.Equal((true, false, false), (arrow.Visible, arrow.steps.Visible, arrow.imgHead.Visible));
            Drag(frame, frame.frmPlay.At(from), 14);
            Assert.Equal(1, WeaveLineModel.inst.tipOperationStep);
            Assert.Empty(Lit());
            HeadlessHost.Click(frame.frmBottom.btnUndo);
        }
    }

    /// <summary>Some begin with a bend of their own. The finger takes hold anywhere along the arrow, whatever lies there.</summary>
    [Fact]
    public void Hints_alone_lead_a_finger_that_follows_their_arrows_to_the_goal()
    {
        // Only a sample is played: from stage 5 on each ninth, beginning at another remainder for
        // each mode. mostBends ends a round in which hints go in circles, which would otherwise
        // never stop.
        const int every = 9, mostBends = 30;
        // The hints cost gold, so the player begins with enough for all of them.
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.GOLD, 100_000));
        foreach (var (mode, stage) in from mode in new WeaveLineLevelMaker().Stages.Index()
                                      from stage in Enumerable.Range(5, mode.Item - 4)
                                      where stage % every == mode.Index
                                      select ((GameMode)mode.Index, stage))
        {
            LobbyUtils.JoinGame(stage, mode, GameName.WEAVE_LINE);
            HeadlessHost.Run(0.6f);
            var (random, model) = (new Random(stage), WeaveLineModel.inst);
            var frame = (UIWeaveLineFrame)GamePlayMonitor.PlayWindow!.ContentPane!;
            // The own bend is drawn with the stage as seed, so a failure comes again with the same
            // figure.
            if (stage % 2 == 0)
                Assert.True(model.TryBend(random.GetItems([.. new WeaveLineHaste(model).SensibleBends()], 1)[0].Move));

            var arrow = frame.frmPlay.Children.OfType<UIWeaveLineTipArrow>().Single();
            for (var bends = 0; !model.IsComplete; bends++)
            {
                Assert.True(bends < mostBends, $"{mode} {stage}: the hints lead nowhere");
                if (!arrow.Visible)
                {
                    HeadlessHost.Click(frame.frmBottom.comAdTips);
                    // Gives the lines time to grow, since the arrow shows only after that.
                    HeadlessHost.Run(1);
                }
                var made = model.lstOperationModel.Count;
                // Measured in the arrow's own space, so it holds for whatever way the arrow
                // points. Share 0 is the end at which the line has to arrive, and the drag may
                // begin anywhere behind it.
                SKPoint On(float share) => arrow.LocalToGlobal(new SKPoint(arrow.Width / 2, arrow.Height * share));
                HeadlessHost.Drag(On(random.NextSingle()), On(0));
                // Exactly one operation has to be added: none means that no line was caught or the
                // bend was refused.
                Assert.True(model.lstOperationModel.Count == made + 1, $"{mode} {stage}: the finger took another line, or none");
            }
        }
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Nobody_has_to_pay_for_the_last_bend_alone()
    {
        using var game = TestGame.InLobby();
        (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num) = (GameName.WEAVE_LINE, GameMode.HARD, 3);
        var frame = Open(new()
        {
            lstInitLine = Lines("20-24"), lstGoalLine = Lines("0-2"), lstTips = [[20, 24, 17], [17, 20, 11], [17, 24, 13], [11, 20, 15]],
        });
        HeadlessHost.Click(frame.frmBottom.comAdTips);
        // One press gives all four moves and is counted as one hint, so no single bend is left
        // over for a second one.
        Assert.Equal((4, 1), (WeaveLineModel.inst.tipStep, GamePlayMonitor.TipCount));
    }

    /// <summary>Whoever buys the last mode hasn't seen the lesson of the one before.</summary>
    [Fact]
    public void Each_stage_with_a_copy_says_what_it_does()
    {
        using var game = TestGame.InLobby();
        foreach (var mode in (GameMode[])[GameMode.ELITE, GameMode.EXPERT])
        {
            LobbyUtils.JoinGame(1, mode, GameName.WEAVE_LINE);
            HeadlessHost.Run(1);
            var task = ((UIWeaveLineFrame)GamePlayMonitor.PlayWindow!.ContentPane!).txtTask;
            // Compared in both directions: the text has to speak of mirrors in Expert and must not
            // in Elite.
            Assert.Equal(mode == GameMode.EXPERT, task.Text.Contains("mirrors"));
        }
    }

    [Fact]
    public void A_copy_cant_be_taken_hold_of()
    {
        using var game = TestGame.InLobby();
        (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num) = (GameName.WEAVE_LINE, GameMode.EXPERT, 3);
        var frame = Open(new() { levelMode = WeaveLineLevelMode.COPY, lstInitLine = Lines("0-4"), lstGoalLine = Lines("0-2") });
        // Point 22 lies on the copy, 20-24. Dragging there must change neither figure, while the
        // same drag on the original, further down, bends both.
        Drag(frame, frame.frmPlay.At(22), 17);
        Assert.Equal("0-4", Shown(WeaveLineModel.inst));
        Drag(frame, frame.frmPlay.At(2), 7);
        Assert.Equal(("0-7 4-7", "20-17 24-17"), (Shown(WeaveLineModel.inst), Shown(WeaveLineModel.inst, 1)));
    }

    [Fact]
    public void Crossings_are_marked_while_the_line_is_held()
    {
        using var game = TestGame.InLobby();
        (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num) = (GameName.WEAVE_LINE, GameMode.HARD, 3);
        var frame = Open(new() { lstInitLine = Lines("10-14 20-24"), lstGoalLine = Lines("0-2") });
        SKPoint Place(int point) => frame.frmPlay.LocalToGlobal(frame.frmPlay.At(point));
        int Marks() => frame.frmPlay.Children.OfType<Component>().SelectMany(layer => layer.Children).OfType<UIWeaveLineLineIntersectMark>()
            .Count(mark => mark.Visible);

        App.Input.PostPress(Place(22));
        // At 17 the arms stay below 10-14, at 2 both cut through it, and at 12 the corner lies on
        // it, which is no crossing. The order also shows that marks go away again when the line
        // moves on.
        foreach (var (to, marks) in new[] { (17, 0), (2, 2), (12, 0) })
        {
            App.Input.PostMove(Place(to));
            HeadlessHost.Run(0.05f);
            Assert.Equal(marks, Marks());
        }
        App.Input.PostMove(Place(2));
        App.Input.PostRelease(Place(2));
        HeadlessHost.Run(0.05f);
        // A release on a forbidden place clears the marks and leaves the figure as it was.
        Assert.Equal((0, "10-14 20-24"), (Marks(), Shown(WeaveLineModel.inst)));
    }
}
