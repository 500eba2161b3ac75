/*
 * Begins stages of ten puzzle games with random moves that the rules allow, then asks for hints
 * until the stage is solved. The table opens a stage as a Play, four delegates over one new model,
 * so the tests know nothing of any game's own classes. Each game has a factory whose delegates
 * share the model through their closures, and often a local function by which moves and hints
 * alike act on it. That function asserts in several games that a hinted step is allowed, so a hint
 * can't pass by cheating. Work is compared by value between two separate plays, hence its boxed
 * points, numbers and strings.
 */
using Parlour.ColorGrid;
using Parlour.OneLine;

namespace Parlour.Tests.Puzzles;

/// <summary>
/// Whatever the player has begun, hints lead on from there to the end: on real stages of every mode, by the rules alone. Flow, Folding
/// Blocks and the tangrams have such a test of their own.
/// </summary>
public sealed class OwnBeginningTests
{
    /// <param name="Move">Makes any move that is allowed; false when there is none.</param>
    /// <param name="Hint">Does what a hint does, and the moves that it only shows.</param>
    /// <param name="Work">What has been done, piece by piece.</param>
    sealed record Play(Func<Random, bool> Move, Action Hint, Func<bool> IsSolved, Func<IEnumerable<object>> Work);

    /// <summary>Opens a stage of a mode, which counts from 1 as in the files' names.</summary>
    static readonly Dictionary<GameName, Func<int, int, Play>> Games = new()
    {
        [GameName.ONE_LINE] = (mode, stage) => Stroke(OneLineManager.Load(GameName.ONE_LINE, mode, stage)!),
        [GameName.ONE_LINE_EXTEND] = (mode, stage) => Stroke(OneLineManager.Load(GameName.ONE_LINE_EXTEND, mode, stage)!),
        [GameName.ONE_LINE_CURVE] = (mode, stage) => Curves(OneLineCurveManager.Load((GameMode)(mode - 1), stage)!),
        [GameName.COLOR_FILL] = (mode, stage) => Snakes(ColorFillLoadTool.LoadLevelData(mode, stage, GameName.COLOR_FILL)!),
        [GameName.FILL_ONE_LINE] = (mode, stage) => Line(ColorFillLoadTool.LoadLevelData(mode, stage, GameName.FILL_ONE_LINE)!),
        [GameName.MOONIE] = (mode, stage) => Slides(MoonieLevelData.Load(mode, stage)!),
        [GameName.MAZE_DASH] = (mode, stage) => Dashes(MazeDashIOTool.LoadLevelData(mode, stage)!),
        [GameName.ESCAPE] = (mode, stage) => Bars(EscapeMap.Load(mode, stage)!),
        [GameName.WEAVE_LINE] = (mode, stage) =>
            Bends(Json.Read<WeaveLineLevelData>(Resources.Text(WeaveLineManager.Path((GameMode)(mode - 1), stage))!)),
        [GameName.PLUMBER] = (mode, stage) => Pipes(PlumberLoadTool.LoadLevel(mode, stage)!),
    };

    /// <summary>
    /// A game that is added to the table becomes a test case by itself.
    /// </summary>
    public static TheoryData<GameName> Names => [.. Games.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void Hints_lead_from_any_beginning_to_the_end_and_keep_it_where_it_leads_there_too(GameName game)
    {
        // The bound on moves is needed because pipes and bars can be moved to and fro for ever.
        // The bound on hints turns hints that go in a circle into a failure instead of an endless
        // loop.
        const int tries = 30, longest = 60, mostHints = 60;
        // Two stages are taken from each mode: the fourth and the one before the number that the
        // list names, so 40 gives stage 39. The index counts from 0 but the loaders from 1, hence
        // the added one.
        foreach (var (mode, stage) in from mode in Rooms.PuzzleOf(game)!.Levels.Stages.Index()
                                      from stage in new[] { 4, mode.Item - 1 }
                                      select (mode.Index + 1, stage))
        {
            // The same seed makes the same moves again. Where they lead to the end, whatever they begin with is right.
            var lucky = Enumerable.Range(1, tries).FirstOrDefault(seed => Begin(seed, longest).Play.IsSolved(), 1);
            // Where no seed solves the stage, lucky falls back to 1, and Distinct keeps that seed
            // from being played twice.
            foreach (var seed in new[] { 1, lucky }.Distinct())
            {
                // The whole play only tells whether these moves lead to the end and how many there
                // were. Since the second play repeats its first two thirds from the same seed, it
                // is a true beginning of the first: of 10 moves it makes 6.
                var (whole, made) = Begin(seed, longest);
                var (play, _) = Begin(seed, made * 2 / 3);
                // If the whole play solved the stage, each piece in the shorter one belongs to a
                // solution and must outlast all hints. Otherwise the list is empty and only
                // reaching the end is asked for.
                var work = whole.IsSolved() ? play.Work().ToList() : [];
                for (var hints = 0; !play.IsSolved(); hints++)
                {
                    // The check comes before the hint, so 60 hints may be given and the wish for
                    // one more fails.
                    Assert.True(hints < mostHints, $"{mode}_{stage}: the hints lead nowhere");
                    play.Hint();
                    // Except compares as sets, so a hint may add pieces but may not lose one of
                    // those listed.
                    Assert.True(!work.Except(play.Work()).Any(), $"{mode}_{stage}: a hint takes back what is right");
                }
            }

            (Play Play, int Made) Begin(int seed, int most)
            {
                // Board and random numbers are both new at each call, which is what makes two
                // calls with one seed run alike.
                var (begun, random, made) = (Games[game](mode, stage), new Random(seed), 0);
                // Move stands last because asking it already makes the move: the bound and the
                // solved board must stop the play before that.
                while (made < most && !begun.IsSolved() && begun.Move(random))
                    made++;
                // The count is less than the bound when the stage was solved or no move was left.
                return (begun, made);
            }
        }
    }

    /// <summary>It has been paid for.</summary>
    [Fact]
    public void A_hinted_snake_stays_whatever_is_drawn_round_it()
    {
        // Here longer snakes than the hinted one can be drawn that bar it.
        foreach (var (mode, stage, seed) in from level in new[] { (1, 33), (2, 3), (2, 17), (4, 14) }
                                            from seed in Enumerable.Range(0, 8)
                                            select (level.Item1, level.Item2, seed))
        {
            // Eight seeds on each of the four stages make 32 different surroundings for the same
            // first hint.
            var (play, random) = (Games[GameName.COLOR_FILL](mode, stage), new Random(seed));
            play.Hint();
            // The list is taken at once, because Work reads the model anew whenever it is walked
            // through.
            var hinted = play.Work().ToList();
            // The body is empty since the condition itself draws. It ends when the board is solved
            // or no snake can grow.
            while (!play.IsSolved() && play.Move(random)) { }
            // The second hint has to deal with snakes that may bar the first one, and that is
            // where paid cells could get lost.
            if (!play.IsSolved())
                play.Hint();
            Assert.Empty(hinted.Except(play.Work()));
        }
    }

    /// <summary>Takes one of several moves. False when there is none.</summary>
    static bool Take<TMove>(Random random, IEnumerable<TMove> moves, Action<TMove> make)
    {
        // The moves are read out before one is made, as the queries look at the very model that
        // the move changes.
        var open = moves.ToArray();
        if (open.Length > 0)
            make(open[random.Next(open.Length)]);
        // This counts the moves that there were before, not those that are left now.
        return open.Length > 0;
    }

    /// <summary>So many steps of a way have been made, before anything else was.</summary>
    internal static int CountRight<TStep>(IReadOnlyList<TStep> way, IEnumerable<TStep> made) =>
        new KnownWays<TStep>(way, [], _ => 0).Choose(way, made).Done;

    static Play Stroke(PathData figure)
    {
        // While End is negative no start has been chosen and each point of the figure may be one.
        // After that only points to which CanPass lets the stroke go are offered.
        var model = new OneLineModel(figure);
        return new(random => Take(random, figure.dicPointPos.Keys.Where(to => model.End < 0 || model.CanPass(model.End, to)), Draw), () =>
        {
            // The search gets what is drawn already and the present solution, so that its way can
            // go on from the player's own.
            var way = new OneLineSearch(figure).Solve([.. model.Points], model.Solution);
            // Hints reach TIP_ADD_NUM steps past those that are right, but not past the end of the
            // way. With 5 right steps, 3 to add and a way of 7 the result would be 7.
            model.AddTip(way, Math.Min(CountRight(way, model.Seen) + OneLineModel.TIP_ADD_NUM, way.Count));
            // This draws what the hint only shows, as a player would. Solution[0] is the start
            // itself, so once there is a start the index is held at 1 or more, even while
            // PointCount is 0.
            while (!model.CheckIsComplete() && model.PointCount < model.tipCount)
                Draw(model.Solution[model.End < 0 ? 0 : Math.Max(1, model.PointCount)]);
        }, model.CheckIsComplete, () => model.Steps.Select(step => (object)step));

        void Draw(int point)
        {
            // The first point has no line leading to it and can't be passed, so it goes another
            // way than the rest.
            if (model.End < 0)
                model.ChooseStart(point);
            else
                Assert.True(model.TryPassPoint(point));
        }
    }

    static Play Curves(OneLineCurveLevelData level)
    {
        var model = new OneLineCurveModel { levelData = level };
        model.Init();
        var pen = new OneLineCurvePen(model, () => 0);
        return new(random =>
        {
            // A start is picked only while the model has none, and the list of curves below
            // depends on it.
            if (model.currStartPoint < 0)
                model.currStartPoint = random.Next(model.lstAllPoint.Count);
            return Take(random, model.GetLinkedCanDrawCurveList(model.currStartPoint), pass => Draw(pass, isTip: false));
        }, () =>
        {
            var way = new OneLineCurveSearch(level).Solve(model.lstDrawModel, model.Solution);
            model.Tip(way, Math.Min(CountRight(way, model.lstDrawModel) + OneLineCurveDefine.ONCE_TIP_STEP, way.Count));
            // The number of drawn passes serves as the index of the next one, which holds because
            // those drawn are then the first ones of the solution.
            while (model.lstDrawModel.Count < model.tipStep)
                Draw(model.Solution[model.lstDrawModel.Count], isTip: true);
        }, model.CheckComplete, () => model.lstDrawModel.Select(pass => (object)pass));

        void Draw(OneLineCurveCurveDrawModel pass, bool isTip)
        {
            // The rule is checked here, before drawing, against the passes that are open from this
            // pass's own start.
            Assert.Contains(pass, model.GetLinkedCanDrawCurveList(model.StartOf(pass.curveIndex, pass.isReverse)));
            pen.AddPass(pass.curveIndex, pass.isReverse, isTip);
        }
    }

    static Play Snakes(LevelData level)
    {
        // The set told gathers all steps that hints have given in this play. Each search gets it,
        // so that a later solution keeps them.
        var (model, cells, told) = (new ColorFillModel(), new Cells(level.maxCol, level.maxRow), new HashSet<WayStep<int>>());
        model.SetLevelData(level);
        return new(random => Take(random, Ways(model, cells), way => model.Append(way.End, way.To)), () =>
        {
            // If nothing can be found from what is drawn and told, the level's own answer is used.
            model.Solution = Search() ?? model.lstColorPointTip;
            told.UnionWith(model.SetTipGrid(told));
            // After a hint the board must lead to the end: each snake has to be the first part of
            // its snake in a newly found solution. One that is longer than its solution fails too,
            // as Take then yields fewer cells.
            Assert.All(Search()!, snake => Assert.Equal(model.lstColorPoint[snake.Key].Select(cell => cell.idx),
                snake.Value.Take(model.lstColorPoint[snake.Key].Count).Select(cell => cell.idx)));
            // Each cell is paired with the next one of its snake, and a distance other than 1
            // would mean a gap or a jump.
            Assert.All(model.lstColorPoint.Values, snake => Assert.All(snake.Zip(snake.Skip(1)), pair =>
                Assert.Equal(1, cells.Distance(pair.First.idx, pair.Second.idx))));
        }, model.IsCompleteLevel, () => Filled(model));

        Dictionary<ColorType, List<PointStruct>>? Search() => new ColorFillSearch(level).Solve([.. model.Filled], told);
    }

    static Play Line(LevelData level)
    {
        var (model, cells) = (new FillOneLineModel(), new Cells(level.maxCol, level.maxRow));
        model.SetLevelData(level);
        // The last line found is kept between hints and handed to the next search, so that hints
        // go on along the same one where they can.
        var line = model.Solution;
        return new(random => Take(random, Ways(model, cells), way => model.Append(way.End, way.To)), () =>
        {
            line = new FillOneLineSearch(level, line).Solve([.. model.Drawn], line);
            // Take ends by itself at the end of the line, so the sum needs no upper bound here.
            model.Draw(line.Take(CountRight(line, model.Drawn) + FillOneLineDefine.ONCE_TIP_GRID_COUNT));
        }, model.IsCompleteLevel, () => Filled(model));
    }

    /// <summary>
    /// Snakes grow only at their last cell, so each list must hold at least its first one. The
    /// query is lazy and sees the board as it is when walked through.
    /// </summary>
    static IEnumerable<(PointStruct End, int To)> Ways(ColorGridModel model, Cells cells) =>
        from color in model.lstTipOrder
        let end = model.lstColorPoint[color][^1]
        from to in cells.Around(end.idx)
        where model.CanFill(end, to)
        select (end, to);

    static IEnumerable<object> Filled(ColorGridModel model) => model.Filled.Cast<object>();

    static Play Slides(MoonieLevelData level)
    {
        // The solver works from the directions taken, not from the painted cells, so they are
        // noted beside the model and must be kept in step with it.
        var (model, made, solver) = (new MoonieModel(level), new List<Direction>(), MoonieSolver.For(level)!);
        // A direction in which the path is empty changes nothing and isn't a move.
        return new(random => Take(random, Enum.GetValues<Direction>().Where(way => model.FindPath(way).Count > 0), Slide),
            () =>
            {
                var way = solver.Solve(made)!;
                // The way normally begins with the moves made. It differs where the solver had to
                // leave them: with up, right, down made and up, right, left found, two are kept.
                if (!made.SequenceEqual(way.Take(made.Count)))
                {
                    // Out of a dead end.
                    var kept = made.Zip(way).TakeWhile(pair => pair.First == pair.Second).Count();
                    // Both are emptied together, since Slide adds each repeated move to the list
                    // again.
                    model.Reset();
                    made.Clear();
                    way.Take(kept).ToList().ForEach(Slide);
                }
                // By now the moves made are the beginning of the way, so their number is the index
                // of the next step.
                Slide(way[made.Count]);
            }, () => model.IsSolved,
            () => Enumerable.Range(0, model.Cells.Count).Where(model.IsPainted).Select(cell => (object)cell));

        void Slide(Direction way)
        {
            model.FindPath(way).ForEach(model.Enter);
            made.Add(way);
        }
    }

    /// <summary>
    /// The work is each move with its place in the order, because the same direction comes more
    /// than once and a set would merge them.
    /// </summary>
    static Play Dashes(MazeDashLevelData level)
    {
        var model = new MazeDashModel(MazeDashConfigData.BuiltIn(), level);
        // Only making a move tells whether it is possible, so each direction is tried on a copy.
        return new(random => Take(random, Enum.GetValues<MazeDashDirection>().Where(way => Copy().Move(way)), Move), () =>
        {
            var way = MazeDashModelTool.FindWayOn(model.configData, level, model.Moves)!;
            // TakeBack gets the number of moves that agree with the way, after which Moves.Count
            // points to the first step still to do.
            model.TakeBack(model.Moves.Zip(way).TakeWhile(pair => pair.First == pair.Second).Count());
            Move(way[model.Moves.Count]);
        }, model.IsGameEnd, () => model.Moves.Index().Select(move => (object)move));

        void Move(MazeDashDirection way)
        {
            // Remember needs the state from before the move, and Move changes it, so it is cloned
            // first.
            var before = model.State.Clone();
            Assert.True(model.Move(way));
            model.Remember(way, before);
        }

        MazeDashModel Copy()
        {
            // The copy comes about by repeating all moves from the start, which needs no knowledge
            // of the model's inner state.
            var copy = new MazeDashModel(model.configData, level);
            foreach (var move in model.Moves)
                copy.Move(move);
            return copy;
        }
    }

    /// <summary>
    /// The work is empty, so for this game only reaching the end is checked. One hint gives the
    /// whole solution.
    /// </summary>
    static Play Bars(EscapeMap map)
    {
        var model = new EscapeModel(map);
        // A bar may begin at any cell of its reach but the last ones, where it would stick out.
        // With five cells in reach and a bar of two, four beginnings remain, less the present one.
        return new(random => Take(random, from bar in model.GetEscapers()
                                          from first in model.GetRectIndxs(bar.index).SkipLast(bar.curBlockIdxs.Length - 1)
                                          where first != bar.curBlockIdxs[0]
                                          select (bar, first - bar.curBlockIdxs[0]), Slide), () =>
        {
            // Steps along a direction become a distance in cell numbers, which depends on the
            // width of the map.
            foreach (var step in EscapeSolver.TrySolve(map, model.Position)!)
                Slide((model.GetEscaper(step.escaperIndex), step.moveStepCnt * EscapeTool.Step(step.direction, map.width)));
        }, () => model.CanEscape, () => []);

        void Slide((Escaper Bar, int Way) move)
        {
            int[] cells = [.. move.Bar.curBlockIdxs.Select(cell => cell + move.Way)];
            // The target must lie wholly within the cells that the bar can reach now, so no step
            // jumps over another bar.
            Assert.Subset(model.GetRectIndxs(move.Bar.index).ToHashSet(), cells.ToHashSet());
            move.Bar.curBlockIdxs = cells;
        }
    }

    /// <summary>Few figures are solved by chance, so most moves are those of the answer, in any order.</summary>
    static Play Bends(WeaveLineLevelData level)
    {
        var model = new WeaveLineModel { levelData = level };
        model.Init(isGuide: false);
        // The filter itself bends the figure, so Take(1) must stop it after the first success and
        // nothing is left for the action. Without it, ToArray would make all possible bends as one
        // move.
        return new(random => Take(random, level.lstTips.Where(tip => !model.Moves.Any(tip.SequenceEqual) && model.TryBend(tip)).Take(1),
            _ => { }), () =>
        {
            var way = WeaveLineSolver.Solve(level, [.. model.Moves], model.Solution);
            model.TipOnce(way, Math.Min(WeaveLineModel.CountCommon(model.Moves, way) + WeaveLineDefine.ONCE_TIP_STEP, way.Count));
            // The loop ends when the model has no next tip, and each bend must succeed for it to
            // get there.
            while (model.NextTip is { } next)
                Assert.True(model.TryBend(next));
        }, model.CheckComplete, () => model.Moves.Select(move => (object)string.Join(' ', move)));
    }

    static Play Pipes(PlumberStage stage)
    {
        var (model, solver) = (new PlumberModel(), new PlumberSolver());
        model.InitMap(stage.Level, solver);
        var tool = new PlumberTool(model, solver);
        // A pipe can be turned at any time, so only a solved board or the bound on moves ends such
        // a beginning.
        return new(random => Take(random, model.board.normalPipe, pipe => tool.RotatePipeModel(pipe.indexInMap, false)), () =>
        {
            // The answer is sought anew from how the pipes lie now, and must be in the model
            // before TrySetAnswer turns pipes towards it. Refresh then lets the water run.
            model.answerPathList = PlumberSearch.FindNearest(stage.Level, [.. model.board.normalPipe.Select(pipe => pipe.rotation)], [])!;
            tool.TrySetAnswer();
            tool.Refresh();
        }, () => model.IsSolved, () => []);
    }
}
