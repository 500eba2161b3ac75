/*
 * Checks the rules of the sliding puzzle without a window: the model that moves and paints, the
 * searches for a solution, the test for dead ends, and the checks that level files and whole modes
 * have to pass. Small boards are written as rows of digits through Board, and paths are compared
 * as text through Name. Other tests read the shipped levels, so a changed level file can make them
 * fail as well as changed code.
 */
namespace Parlour.Tests.Puzzles;

public sealed class MoonieRulesTests
{
    /// <summary>A board as in a file, but for its width: 1 is a wall, 2 a way, 9 the start.</summary>
    static MoonieLevelData Board(params string[] rows) => new()
    {
        levelData = [.. string.Concat(rows).Select(cell => cell - '0'),
        rows[0].Length]
    };

    /// <summary>
    /// Each cell is written as column,row, both counted from 0 with the rim included.
    /// </summary>
    static string Name(Cells cells, IEnumerable<int> path) => string.Join(' ',
        path.Select(cell => $"{cells.Column(cell)},{cells.Row(cell)}"));

    [Fact]
    public void A_table_of_five_colours_serves_light_and_dark_tables()
    {
        var colors = MoonieManager.ReadColors("a,1,0,0,255\nb,2,0,0,255\n\nc,3,0,0,255\nd,4,0,0,255\ne, 5 ,0,0,255\n");
        // Five colours are repeated to fill the ten places, the first five for one kind of table
        // and the same again for the other.
        Assert.Equal([1, 2, 3, 4, 5, 1, 2, 3, 4, 5], colors.Select(color => color.Red));
        Assert.Throws<FormatException>(() => MoonieManager.ReadColors("a,1,0,0,255"));
    }

    [Fact]
    public void The_figure_slides_to_the_next_wall_and_paints_its_way()
    {
        var model = new MoonieModel(Board("11111", "19221", "11121", "11111"));
        // The start counts as painted from the beginning, so of the four open cells three are
        // left.
        Assert.Equal((3, true), (model.Left, model.IsPainted(6)));
        Assert.Empty(model.FindPath(Direction.Up));
        // FindPath only tells the cells and moves nothing; the same call on the next line gives
        // them again, and Enter makes the move.
        Assert.Equal([7, 8], model.FindPath(Direction.Right));
        model.FindPath(Direction.Right).ForEach(model.Enter);
        model.FindPath(Direction.Left).ForEach(model.Enter);
        Assert.Equal((1, 6), (model.Left, model.Player));
        model.FindPath(Direction.Right).ForEach(model.Enter);
        model.FindPath(Direction.Down).ForEach(model.Enter);
        Assert.True(model.IsSolved);
        model.Reset();
        Assert.Equal((3, 6), (model.Left, model.Player));
    }

    [Theory]
    [InlineData(SearchEnd.Found, "1,1 2,1 3,1 3,2", "11111", "19221", "11121", "11111")]
    // No way paints something new with every slide and all in the end: it goes on from the best one.
    [InlineData(SearchEnd.Found, "1,2 1,1 1,2 1,3 1,4 2,4 2,3 1,3 1,2 1,1 2,1", "11111", "12211", "19111", "12211", "12211", "11111")]
    [InlineData(SearchEnd.Impossible, "5,2", "1111111", "1922211", "1211221", "1222211", "1111111")]
    public void The_search_paints_everything_or_names_what_cant_be_reached(SearchEnd end, string cells, params string[] rows)
    {
        var level = Board(rows);
        var search = new AutomaticFindPath(level);
        Assert.Equal(end, search.Start());
        // The lost cell 5,2 of the third board lies beside column 4, where the figure runs through
        // from row 1 to row 3 without a stop.
        Assert.Equal(cells, Name(level.Cells, search.Unreachable is { } cell ? [cell] : search.Path));
    }

    [Fact]
    public void A_draft_is_solved_also_where_the_search_ends_in_a_dead_end()
    {
        var level = Board("1111111", "1111921", "1211211", "1222211", "1211111", "1111111");
        // The search goes down first and loses the cell at 5,1. So Impossible from it is no proof
        // that a board has no solution; Solve finds one and stores it in the level.
        Assert.Equal(SearchEnd.Impossible, new AutomaticFindPath(level).Start());
        Assert.Equal((SearchEnd.Found, null), MoonieDraft.Solve(level));
        Assert.Null(level.FindFault());
    }

    [Fact]
    public void A_way_that_has_been_begun_is_completed_with_the_first_slides_that_do()
    {
        var level = Board("11111", "12211", "19111", "12211", "12211", "11111");
        var search = new AutomaticFindPath(level);
        Assert.Equal(SearchEnd.Found, search.Complete([level.Cells.At(1, 2), level.Cells.At(1, 1), level.Cells.At(2, 1)]));
        // The cells that were handed in stay at the front, and the new ones follow.
        Assert.Equal("1,2 1,1 2,1 1,1 1,2 1,3 1,4 2,4 2,3", Name(level.Cells, search.Path));
        search = new(level);
        search.Complete([level.Cells.At(1, 2)]);
        // These are nine slides, though up, right, left, down, right and up would do it in six:
        // the first way found is taken, not the shortest.
        Assert.Equal("1,2 1,3 1,4 1,3 1,2 1,1 1,2 1,3 1,4 2,4 2,3 2,4 1,4 1,3 1,2 1,1 2,1", Name(level.Cells, search.Path));
    }

    [Fact]
    public void A_dead_end_is_seen_exactly_where_no_slides_lead_to_the_goal()
    {
        // Works out the truth by brute force and compares HasWay with it. First all states that
        // can be reached from the start are collected, each with the states that lead to it.
        foreach (var stage in Enumerable.Range(1, 40))
        {
            var ways = MoonieWays.For(MoonieLevelData.Load(1, stage)!)!;
            var before = new Dictionary<MoonieState, List<MoonieState>> { [ways.Start] = [] };
            for (var waiting = new Queue<MoonieState>([ways.Start]); waiting.TryDequeue(out var state);)
                foreach (var next in ways.From(state.Place).Select(state.After))
                    if (before.TryGetValue(next, out var known))
                        known.Add(state);
                    else
                    {
                        before[next] = [state];
                        waiting.Enqueue(next);
                    }

            var good = before.Keys.Where(ways.IsSolved).ToHashSet();
            // Then it goes backwards from the solved states. Add is true only for a state not yet
            // known as good, so each one is queued once and the loop ends.
            for (var waiting = new Queue<MoonieState>(good); waiting.TryDequeue(out var state);)
                foreach (var earlier in before[state].Where(good.Add))
                    waiting.Enqueue(earlier);
            Assert.All(before.Keys, state => Assert.Equal(good.Contains(state), ways.HasWay(state)));
            // A player can get lost exactly if some state that can be reached isn't good.
            Assert.Equal(good.Count < before.Count, ways.CanGetLost);
        }
    }

    [Fact]
    public void Who_never_looks_ahead_goes_far_astray()
    {
        // One lower limit for each mode. Each is compared with the mean over the mode's 40 stages,
        // so a single tame stage does no harm.
        double[] least = [1.5, 2.5, 3, 4, 5];
        Assert.All(least.Index(), mode => Assert.InRange(Enumerable.Range(1, 40).Average(stage =>
        {
            var level = MoonieLevelData.Load(mode.Index + 1, stage)!;
            return MoonieWanderer.Astray(MoonieWays.For(level)!, level.FindAnswer()!.Count);
        }), mode.Item, double.MaxValue));
    }

    [Fact]
    public void An_early_stage_in_the_place_of_a_late_one_is_found_out()
    {
        var (maker, early) = (new MoonieLevelMaker(), Json.Write(MoonieLevelData.Load(1, 13)!));
        Assert.Null(maker.Fault(early, GameMode.EASY, 13));
        // The same level passes in its own place, so only the place can be the reason.
        Assert.Equal("asks for more or less than its place in the mode", maker.Fault(early, GameMode.EASY, 39));
    }

    [Fact]
    public void The_search_gives_up_after_so_many_slides() =>
        Assert.Equal(SearchEnd.GaveUp, new AutomaticFindPath(Board("11111", "12211", "19111", "12211", "12211", "11111"), mostSteps: 5)
            .Start());

    [Fact]
    public void Broken_levels_are_told_from_sound_ones()
    {
        var sound = MoonieLevelData.Load(1, 3)!;
        Assert.Null(sound.FindFault());
        foreach (var spoil in new Action<MoonieLevelData>[]
        {
            level => level.levelData[^1] = 6,
            level => level.levelData[0] = 2,
            level => level.levelData[level.levelData.IndexOf(9)] = 2,
            level => level.levelData[level.levelData.IndexOf(2)] = 9,
            level => level.levelData[level.levelData.IndexOf(9) - 1] = 0,
            level => level.pathInfo.Clear(),
            level => level.pathInfo.RemoveAt(0),
            level => level.pathInfo.RemoveAt(level.pathInfo.Count - 1),
        })
        {
            // Each change is made to a copy read back from text, so that the sound level stays
            // whole for the next one.
            var level = Json.Read<MoonieLevelData>(Json.Write(sound));
            spoil(level);
            Assert.NotNull(level.FindFault());
        }
    }

    [Fact]
    public void Every_stage_leaves_a_choice_and_is_no_other_one_stretched_or_turned()
    {
        var maker = new MoonieLevelMaker();
        // One corridor: right, down, left and up, where the only other choice at each stop is to
        // turn back.
        var followed = Board("1111111", "1119221", "1111121", "1211121", "1211121", "1222221", "1111111");
        Assert.Equal(SearchEnd.Found, MoonieDraft.Solve(followed).End);
        Assert.Equal("there is nothing to choose on the way", maker.Fault(Json.Write(followed), GameMode.EASY, 5));

        // Both are a long passage with a short arm at each end, the second turned and one cell
        // longer. The start lies at the end of an arm in the first and at a bend in the second, so
        // Ways doesn't depend on it.
        Assert.Equal(MoonieLevelMaker.Ways(Board("111111", "122221", "191121", "111111")),
            MoonieLevelMaker.Ways(Board("1111", "1921", "1211", "1211", "1211", "1221", "1111")));
        // The two lessons are one ring, large and small.
        foreach (var (mode, stages) in maker.Stages.Index())
            Assert.Distinct(Enumerable.Range(1, stages).Skip(mode == 0 ? 1 : 0)
                .Select(stage => MoonieLevelMaker.Ways(MoonieLevelData.Load(mode + 1, stage)!)));
    }
}
