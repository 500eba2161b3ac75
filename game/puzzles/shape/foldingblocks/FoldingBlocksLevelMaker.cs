using System.Numerics;

namespace Parlour;

/// <summary>
/// Makes the boards of Folding Blocks. Folds at random soon lie in each other's way and leave most of a board open. So the places that
/// single groups can fold into are known first, and a board is packed with those that fit together. Along a mode random play solves them
/// ever less; its last ones also ask for more thought than all before, see <see cref="FoldingBlocksThinker"/>.
/// </summary>
public sealed class FoldingBlocksLevelMaker : LevelMaker
{
    /// In the first stages the hand shows every fold.
    const int GuidedStages = 3;
    /// So many stages of each mode lead to its summit.
    const int LastStages = 5;
    const double Covered = 0.7;
    const int Directions = 4;

    /// <param name="Width">The board's columns.</param>
    /// <param name="Height">Its rows.</param>
    /// <param name="Colors">How many colours there are.</param>
    /// <param name="Stages">How many stages have this size.</param>
    /// <param name="First">The share of random play that solves the first of these stages.</param>
    /// <param name="Last">The same for the last.</param>
    sealed record Batch(int Width, int Height, int Colors, int Stages, double First, double Last)
    {
        /// <summary>The share of random play that should solve one of the stages, as a logarithm.</summary>
        public double Aim(int stage) => Math.Log(First) + Math.Log(Last / First) * stage / (Stages - 1);
    }

    /// <param name="Tries">How many boards are tried: those that ask for so much thought are rare.</param>
    /// <param name="First">How many thoughts go wrong in the first of the last stages.</param>
    /// <param name="Last">The same for the very last.</param>
    sealed record Summit(int Tries, int First, int Last);

    /// <summary>A group of blocks on a board of up to 64 cells, and what its folds make of it.</summary>
    sealed class Group(ulong cells)
    {
        public ulong Cells => cells;
        public List<Group> Folds { get; } = [];
    }

    /// <summary>Where a colour starts and what it covers in the end.</summary>
    readonly record struct Place(Group Start, ulong End);

    sealed record Board(int Width, int Height, Place[] Places, double Share)
    {
        /// <summary>What a player sees, however the board is turned.</summary>
        public string Form { get; } = new Cells(Width, Height).Form(cell =>
            Array.Exists(Places, place => Has(place.Start.Cells, cell)) ? '#'
            : Array.Exists(Places, place => Has(place.End, cell)) ? '.' : ' ');

        /// <summary>Which cells each colour covers in the end, whatever it is called and however the board is turned.</summary>
        public string Picture { get; } = new Cells(Width, Height).Division(cell => Array.FindIndex(Places, place => Has(place.End, cell)));

        /// <summary>A hint leads to one covering, and would take back right work on any other.</summary>
        public bool HasOneCovering => CountCoverings(Starts, Cells) == 1;

        /// <summary>How much each colour covers in the end.</summary>
        public string Sizes { get; } = string.Join(' ', Places.Select(place => BitOperations.PopCount(place.End)).Order());

        public Group[] Starts => Array.ConvertAll(Places, place => place.Start);
        public ulong Cells => Places.Aggregate(0ul, (all, place) => all | place.End);
    }

    static readonly Batch[][] Modes =
    [
        // Two colours have only five pictures to end in.
        [new(4, 5, 2, 5, 0.5, 0.45), new(4, 5, 3, 35, 0.45, 0.2)],
        [new(5, 6, 3, 40, 0.15, 0.05)],
        [new(6, 7, 4, 40, 0.06, 0.02)],
        [new(6, 8, 4, 20, 0.02, 0.01), new(7, 9, 5, 20, 0.01, 0.005)],
    ];

    static readonly Summit[] Summits = [new(300_000, 2, 3), new(500_000, 2, 5), new(500_000, 3, 6), new(500_000, 4, 8)];

    public override int[] Stages => [40, 40, 40, 40];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => FoldingBlocksLevelData.GetPath((int)mode + 1, stage);

    public override string[] Make(GameMode mode)
    {
        var boards = Modes[(int)mode].Index()
            .SelectMany(batch => Make(batch.Item, (int)mode * 200_000_000 + batch.Index * 100_000_000)).SkipLast(LastStages).ToList();
        return [.. boards.Concat(MakeLast(mode, boards)).Select((board, i) => Write(board, mode == GameMode.EASY && i < GuidedStages))];
    }

    public override string? Fault(string text, GameMode mode, int stage)
    {
        var level = FoldingBlocksLevelData.Read(text);
        if (FoldingBlocksAnswer.Find(level) is not { } answer)
            return "a colour can't be folded into its place";
        if ((level.lstGuideData?.Count ?? 0) != (mode == GameMode.EASY && stage <= GuidedStages ? answer.Count : 0))
            return "the hand has to show all folds in the first stages and none in the others";
        var cells = level.lstStartGrids.Concat(level.lstTipGrids).SelectMany(grids => grids).ToArray();
        if (cells.Length < level.width * level.height * Covered)
            return "it has too many holes";
        var (groups, board) = Read(level);
        if (CountCoverings(groups, board) != 1)
            return "it can be covered in another way";
        if (stage > Stages[(int)mode] - LastStages && Enumerable.Range(1, stage - 1)
            .Any(earlier => FoldingBlocksLevelData.Load((int)mode + 1, earlier) is { } before && CountWrong(before) > CountWrong(level)))
            return "a stage before it asks for more thought";

        var aim = Modes[(int)mode].SelectMany(batch => Enumerable.Range(0, batch.Stages).Select(batch.Aim)).ElementAt(stage - 1);
        var share = Share(groups, board);
        return IsInOrder(share, aim) ? null : $"{share:P1} of random play solves it, which is out of order";
    }

    /// <summary>How many thoughts go wrong until a level is covered.</summary>
    public static int CountWrong(FoldingBlocksLevelData level)
    {
        var (groups, board) = Read(level);
        return CountWrong(groups, board);
    }

    static int CountWrong(Group[] groups, ulong board) => FoldingBlocksThinker.CountWrong(FindEnds(groups, board), board);

    static (Group[] Groups, ulong Board) Read(FoldingBlocksLevelData level) =>
        ([.. level.lstStartGrids.Select(start => Fold(level.width, level.height, [.. start], BlocksRange.Around(start), []))],
            Mask([.. level.lstStartGrids.Concat(level.lstTipGrids).SelectMany(grids => grids)], level.width));

    /// <summary>No board lies exactly on the line along which a mode grows harder.</summary>
    static bool IsInOrder(double share, double aim)
    {
        const double most = 1.4;
        return Math.Abs(Math.Log(share) - aim) < Math.Log(most);
    }

    static IEnumerable<Board> Make(Batch batch, int seed)
    {
        // Small boards are soon exhausted.
        const int choice = 10, tries = 30_000;
        var places = FindPlaces(batch.Width, batch.Height);
        var found = LevelSearch.Try(seed, random => Try(batch, places, random), tries)
            .DistinctBy(board => board.Form).Take(batch.Stages * choice).ToList();
        var chosen = new List<Board>();
        for (var i = 0; i < batch.Stages; i++)
            chosen.Add(Next(found, batch.Aim(i)));
        chosen = [.. chosen.OrderByDescending(board => board.Share)];

        // Boards that can be covered in several ways are replaced one by one, so that all others keep their stages.
        for (var i = 0; i < chosen.Count; i++)
            if (!chosen[i].HasOneCovering)
                chosen[i] = Next(found.Where(board => board.HasOneCovering), Math.Log(chosen[i].Share));
        return chosen;

        Board Next(IEnumerable<Board> boards, double aim)
        {
            // A solved board that was there before is worth a small step in the grade.
            const double weight = 0.04;
            return boards.Except(chosen)
                .MinBy(board => Math.Abs(Math.Log(board.Share) - aim) + weight * chosen.Count(other => other.Picture == board.Picture))!;
        }
    }

    /// <summary>The stages that lead to a mode's summit. Random play solves them as often as others in their place.</summary>
    static IEnumerable<Board> MakeLast(GameMode mode, List<Board> before)
    {
        var (batch, summit) = (Modes[(int)mode][^1], Summits[(int)mode]);
        var aims = Enumerable.Range(batch.Stages - LastStages, LastStages).Select(batch.Aim).ToArray();
        var (last, places) = (batch with { First = Math.Exp(aims[0]) }, FindPlaces(batch.Width, batch.Height));
        var found = LevelSearch.Try((int)mode * 200_000_000 + 150_000_000, random => Try(last, places, random, summit.First), summit.Tries)
            .AsParallel().AsOrdered().Where(board => board.HasOneCovering && Share(board.Starts, board.Cells) is var share
                && Array.TrueForAll(aims, aim => IsInOrder(share, aim)))
            .Select(board => (Board: board, Wrong: CountWrong(board.Starts, board.Cells))).ToList();

        // The summit has the first choice.
        var chosen = new List<(Board Board, int Wrong)>();
        for (var i = LastStages - 1; i >= 0; i--)
        {
            var aim = summit.First + (summit.Last - summit.First) * i / (LastStages - 1.0);
            chosen.Add(found.MinBy(next => Math.Abs(next.Wrong - aim) + chosen.Sum(other => Likeness(next.Board, other.Board))
                + (before.Exists(other => other.Picture == next.Board.Picture) ? 3 : 0)));
        }
        return chosen.OrderBy(next => next.Wrong).Select(next => next.Board);
    }

    /// <summary>The thoughts that a board may miss its aim by, if only it doesn't look like another one.</summary>
    static int Likeness(Board a, Board b) => a.Picture == b.Picture ? 4 : a.Sizes == b.Sizes ? 1 : 0;

    /// <summary>What each colour can cover in the end, without lying where another one starts.</summary>
    static ulong[][] FindEnds(Group[] groups, ulong board)
    {
        var starts = groups.Aggregate(0ul, (all, group) => all | group.Cells);
        return Array.ConvertAll(groups, group => EndsOf(group).Append(group.Cells).Distinct()
            .Where(end => (end & ~board) == 0 && (end & starts) == group.Cells).ToArray());
    }

    /// <summary>In how many ways groups can fold until they cover all cells of a board.</summary>
    static int CountCoverings(Group[] groups, ulong board)
    {
        var ends = FindEnds(groups, board);
        return Count(0, board);

        int Count(int group, ulong open) => group == ends.Length ? open == 0 ? 1 : 0
            : ends[group].Where(end => (end & ~open) == 0).Sum(end => Count(group + 1, open & ~end));
    }

    /// <summary>All places for groups that start with one or two cells.</summary>
    static Place[] FindPlaces(int width, int height)
    {
        // A single cell is a pair that lies on itself.
        (int X, int Y)[] steps = [(0, 0), (1, 0), (0, 1), (1, 1), (1, -1), (2, 0), (0, 2)];
        var pairs = from x in Enumerable.Range(0, width)
                    from y in Enumerable.Range(0, height)
                    from step in steps
                    select new Position2[] { new(x, y), new(x + step.X, y + step.Y) };
        return [.. pairs.Where(pair => pair[1].x < width && pair[1].y >= 0 && pair[1].y < height).SelectMany(pair =>
        {
            var start = Fold(width, height, pair.Distinct().ToArray(), BlocksRange.Around(pair), []);
            return EndsOf(start).Distinct().Select(end => new Place(start, end));
        })];
    }

    static IEnumerable<ulong> EndsOf(Group group) => group.Folds.SelectMany(fold => EndsOf(fold).Prepend(fold.Cells));

    static Group Fold(int width, int height, Position2[] cells, BlocksRange range, Dictionary<BlocksRange, Group> known)
    {
        if (known.TryGetValue(range, out var group))
            return group;
        known[range] = group = new(Mask(cells, width));
        foreach (var direction in new[] { FoldDirection.UP, FoldDirection.DOWN, FoldDirection.LEFT, FoldDirection.RIGHT })
            if (range.Fold(direction) is { xMin: >= 0, yMin: >= 0 } next && next.xMax < width && next.yMax < height)
                group.Folds.Add(Fold(width, height, [.. cells, .. cells.Select(at => range.Mirror(at, direction))], next, known));
        return group;
    }

    /// <param name="leastWrong">So many thoughts have to go wrong.</param>
    static Board? Try(Batch batch, Place[] places, Random random, int leastWrong = 0)
    {
        var (chosen, used) = (new Place[batch.Colors], 0ul);
        var wanted = (int)Math.Ceiling(batch.Width * batch.Height * Covered);
        // A board that one colour fills has little to think about.
        var most = batch.Width * batch.Height * 2 / batch.Colors;
        for (var color = 0; color < chosen.Length; color++)
        {
            // Each takes its share of what is still open, so that the last one can complete the board.
            var least = (wanted - BitOperations.PopCount(used)) / (chosen.Length - color + 1);
            var free = places.Where(place => (place.End & used) == 0)
                .Where(place => BitOperations.PopCount(place.End) is var size && size >= least && size <= most).ToArray();
            if (free.Length == 0)
                return null;
            chosen[color] = free[random.Next(free.Length)];
            used |= chosen[color].End;
        }

        if (BitOperations.PopCount(used) < wanted || !IsWhole(batch, used)
            || (leastWrong > 0 && CountWrong(Array.ConvertAll(chosen, place => place.Start), used) < leastWrong))
            return null;
        // Nothing tells by its colour how large it will be.
        random.Shuffle(chosen);
        var share = Play(batch, chosen, used, random);
        return share == 0 ? null : new(batch.Width, batch.Height, chosen, share);
    }

    /// <summary>The cells hang together and reach all sides.</summary>
    static bool IsWhole(Batch batch, ulong used)
    {
        var cells = new Cells(batch.Width, batch.Height);
        var all = Enumerable.Range(0, cells.Count).Where(cell => Has(used, cell)).ToHashSet();
        if (all.Min(cells.Column) > 0 || all.Min(cells.Row) > 0
            || all.Max(cells.Column) < batch.Width - 1 || all.Max(cells.Row) < batch.Height - 1)
            return false;
        var reached = new Queue<int>([all.First()]);
        all.Remove(reached.Peek());
        while (reached.TryDequeue(out var cell))
            foreach (var next in cells.Around(cell).Where(all.Remove))
                reached.Enqueue(next);
        return all.Count == 0;
    }

    /// <summary>The share of random play that solves the board; 0 when that is far from what is wanted.</summary>
    static double Play(Batch batch, Place[] places, ulong board, Random random)
    {
        // So many solved boards give the share to a tenth. A glance at a few plays saves most of the work.
        const int enough = 100, few = 10;
        var (solved, plays) = (0, 0);
        while (solved < enough)
        {
            if (IsSolvedByChance(places, board, random))
                solved++;
            if (++plays == (int)(few / batch.Last) && solved < few / 2)
                return 0;
        }
        var share = (double)solved / plays;
        return share < batch.First * 1.3 && share > batch.Last / 1.3 ? share : 0;
    }

    /// <summary>The share of random play that solves a board, worked out.</summary>
    static double Share(Group[] groups, ulong board) => Share(groups, groups.Aggregate(board, (left, group) => left & ~group.Cells), []);

    /// <summary>The same from here to the end.</summary>
    static double Share(Group[] groups, ulong empty, Dictionary<string, double> known)
    {
        var key = string.Join(' ', groups.Select(group => group.Cells));
        if (known.TryGetValue(key, out var share))
            return share;
        Span<(int Color, int Fold)> open = stackalloc (int, int)[groups.Length * Directions];
        open = open[..FindOpen(groups, empty, open)];
        foreach (var (color, fold) in open)
        {
            var next = groups[color].Folds[fold];
            share += Share([.. groups[..color], next, .. groups[(color + 1)..]], empty & ~next.Cells, known) / open.Length;
        }
        return known[key] = empty == 0 ? 1 : share;
    }

    /// <summary>Makes any fold that can be made until there is none.</summary>
    static bool IsSolvedByChance(Place[] places, ulong board, Random random)
    {
        Span<(int Color, int Fold)> open = stackalloc (int, int)[places.Length * Directions];
        var groups = Array.ConvertAll(places, place => place.Start);
        var empty = groups.Aggregate(board, (left, group) => left & ~group.Cells);
        while (true)
        {
            var count = FindOpen(groups, empty, open);
            if (count == 0)
                return empty == 0;
            var next = open[random.Next(count)];
            groups[next.Color] = groups[next.Color].Folds[next.Fold];
            empty &= ~groups[next.Color].Cells;
        }
    }

    /// <summary>Puts down the folds that can be made, and answers how many there are.</summary>
    static int FindOpen(Group[] groups, ulong empty, Span<(int Color, int Fold)> open)
    {
        var count = 0;
        for (var color = 0; color < groups.Length; color++)
            for (var fold = 0; fold < groups[color].Folds.Count; fold++)
                if ((groups[color].Folds[fold].Cells & ~groups[color].Cells & ~empty) == 0)
                    open[count++] = (color, fold);
        return count;
    }

    static ulong Mask(Position2[] cells, int width) => cells.Aggregate(0ul, (mask, at) => mask | 1ul << at.x + at.y * width);
    static bool Has(ulong cells, int cell) => (cells >> cell & 1) != 0;

    static string Write(Board board, bool isGuided)
    {
        var level = new FoldingBlocksLevelData
        {
            width = board.Width, height = board.Height,
            lstStartGrids = [.. board.Places.Select(place => List(place.Start.Cells))],
            lstTipGrids = [.. board.Places.Select(place => List(place.End & ~place.Start.Cells))],
        };
        if (isGuided)
            level.lstGuideData = FoldingBlocksAnswer.Find(level)!
                .ConvertAll(fold => new FoldingBlocksGuideData(fold.operationColor, fold.operationDirection));
        return Json.Write(level);

        List<Position2> List(ulong cells) =>
            [.. Enumerable.Range(0, board.Width * board.Height).Where(cell => Has(cells, cell))
                .Select(cell => new Position2(cell % board.Width, cell / board.Width))];
    }
}
