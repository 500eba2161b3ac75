namespace Parlour;

/// <summary>
/// Finds the boards of the later modes: it lays gaps, snakes and items anywhere, and then moves one after the other, as long as that
/// brings a board no farther from what it should ask of a <see cref="MazeDashWanderer"/>.
/// </summary>
/// <param name="cells">The size of the boards.</param>
/// <param name="snakes">How many snakes each has.</param>
/// <param name="items">Kinds of items. Each board has all of them, and some twice; a pair of teleporters counts as one.</param>
/// <param name="mostItems">How many items there are at the most.</param>
/// <param name="range">The swipes that the first and the last board of the mode should cost.</param>
public sealed class MazeDashSearch(Cells cells, int snakes, string[] items, int mostItems, (double First, double Last) range)
{
    const int MostGaps = 3;
    const double Middle = 0.5;
    /// So much more a board may cost than the one before.
    const double MostRise = 1.2;

    readonly MazeDashConfigData config = MazeDashConfigData.BuiltIn();

    /// <param name="Swipes">What it costs in the middle of many plays.</param>
    /// <param name="Distance">How far it is from what it should be.</param>
    sealed record Board(MazeDashLevelData Level, double Swipes, double Distance);

    /// <summary>Boards that cost more and more. The search for each runs on one core, so that none is in vain.</summary>
    public IEnumerable<MazeDashLevelData> Find(int count, int seed)
    {
        const int seeds = 1_000_000;
        return Enumerable.Range(0, count).AsParallel().AsOrdered().Select(i => Enumerable.Range(seed + i * seeds, seeds)
            .Select(one => Knead(LevelSearch.Between(range, i, count), new(one))).First(board => board != null)!)
            .AsSequential().OrderBy(board => board.Swipes).Select(board => board.Level);
    }

    /// <summary>What keeps a board from its place behind another one, or null.</summary>
    public string? Fault(MazeDashLevelData level, MazeDashLevelData? before)
    {
        var wanderer = Wanderer(level);
        var swipes = wanderer.Swipes(Middle);
        return level.lstMapData.Count(cell => cell == MazeDashMapState.CANT_PASS) > MostGaps ? "it has too many gaps"
            : wanderer.Ways > 1 ? "there are several ways to fill it"
            : Chance(wanderer) > 0 ? "it hangs on luck"
            : swipes < range.First || swipes > range.Last ? $"it costs {swipes} swipes instead of {range.First} to {range.Last}"
            : before == null ? null
            : (swipes / Wanderer(before).Swipes(Middle)) switch
            {
                < 1 => "it costs less than the stage before",
                > MostRise => "it costs much more than the stage before",
                _ => null,
            };
    }

    /// <summary>How much too far a lucky and an unlucky quarter of the plays end from the middle: there, chance decides.</summary>
    static double Chance(MazeDashWanderer wanderer)
    {
        const double most = 0.35;
        var middle = wanderer.Swipes(Middle);
        return Math.Max(0, 1 - most - wanderer.Swipes(0.25) / middle) + Math.Max(0, wanderer.Swipes(0.75) / middle - 1 - most);
    }

    MazeDashWanderer Wanderer(MazeDashLevelData level) => new(new(config, level), looks: true);

    /// <summary>Null when the board stays too far from what it should be.</summary>
    Board? Knead(double wish, Random random)
    {
        const int changes = 300;
        var gaps = random.Next(1, MostGaps + 1);
        var kinds = (string[])items.Clone();
        random.Shuffle(kinds);
        var things = items.Concat(kinds.Take(random.Next(mostItems - items.Length + 1)))
            .Select(kind => (Kind: kind, Direction: (MazeDashDirection)random.Next(4))).ToArray();
        // Gaps, snakes and items lie on the first cells, in this order.
        var order = Enumerable.Range(0, cells.Count).ToArray();
        var taken = gaps + snakes + things.Sum(thing => Size(thing.Kind));

        var board = default(Board);
        for (var change = 0; change < changes && board?.Distance is not 0; change++)
        {
            var next = (int[])order.Clone();
            if (board == null)
                random.Shuffle(next);
            else
            {
                var (one, other) = (random.Next(taken), random.Next(next.Length));
                (next[one], next[other]) = (next[other], next[one]);
            }
            if (Measure(Lay(next), wish, board?.Distance ?? double.MaxValue) is { } better)
                (board, order) = (better, next);
        }
        return board?.Distance is 0 ? board : null;

        MazeDashLevelData Lay(int[] order)
        {
            var free = new Queue<int>(order);
            var holes = Take(gaps);
            var level = MazeDashLevelMaker.Level(cells, holes.Contains, Take(snakes));
            foreach (var (kind, direction) in things)
            {
                var places = Take(Size(kind));
                foreach (var cell in places)
                    level.dicItemData[cell] = MazeDashLevelItemData.Make(config.Item(kind), direction);
                if (places is [var one, var other])
                    (level.dicPosRelation[one], level.dicPosRelation[other]) = ([other], [one]);
            }
            level.RelateAllLockAndKey(config);
            return level;

            int[] Take(int count) => [.. Enumerable.Range(0, count).Select(_ => free.Dequeue())];
        }

        static int Size(string kind) => kind == MazeDashItemData.TRANSFER ? 2 : 1;
    }

    /// <summary>Null when a board can't be filled, or is farther from the wish than another one.</summary>
    Board? Measure(MazeDashLevelData level, double wish, double farthest)
    {
        // So near is near enough, and so far away are boards that can be filled in several ways.
        const double near = 1.07, far = 10;
        var wanderer = Wanderer(level);
        if (wanderer.Ways != 1)
            return wanderer.Ways > 1 && far + Math.Log(wanderer.Ways) is var several && several <= farthest ? new(level, 0, several) : null;

        var swipes = wanderer.Swipes(Middle);
        var (fewest, most) = (Math.Max(range.First, wish / near), Math.Min(range.Last, wish * near));
        var distance = Math.Max(0, Math.Log(Math.Max(fewest / swipes, swipes / most))) + Chance(wanderer);
        if (distance > farthest || new MazeDashModel(config, level).AchieveAnsterStep() != SearchEnd.Found
            || !new MazeDashModel(config, level).IsAnswer(level.staAnswer))
            return null;
        distance += Idle(level);
        return distance <= farthest ? new(level, swipes, distance) : null;
    }

    /// <summary>How much is only in the way: arrows that turn nobody, teleporters that lead next door, snakes that hardly move.</summary>
    int Idle(MazeDashLevelData level)
    {
        var (play, least) = (new MazeDashModel(config, level), cells.Count / 6);
        foreach (var move in level.staAnswer)
            play.Move(move);
        return play.State.lstPlayerModel.Count(snake => snake.lstPlayerBody.Count < least)
            + level.dicItemData.Keys.ToList().Count(cell => config.dicItemData[level.dicItemData[cell].itemId].itemName switch
            {
                MazeDashItemData.DIRECTION => play.IsIdle(cell),
                MazeDashItemData.TRANSFER => cells.Distance(cell, level.dicPosRelation[cell][0]) == 1,
                _ => false,
            });
    }
}
