using Parlour.SudokuLib;

namespace Parlour;

/// <summary>
/// Makes the boards of Sudoku: takes digits out of full boards as long as one answer remains, and grades what is left by the steps that a
/// person needs.
/// </summary>
public sealed class SudokuLevelMaker : LevelMaker
{
    /// <summary>From here on HARD asks for subsets too.</summary>
    const int FirstSubsets = 21;

    /// <summary>How many stages in a row ELITE gives to each of its techniques, before it mixes them.</summary>
    const int Practice = 4;

    /// <param name="Level">The board.</param>
    /// <param name="Steps">The techniques that solve it, in their order.</param>
    /// <param name="Open">How many cells can be filled at once without marks, on average, until few are left.</param>
    sealed record Board(SudokuLevel Level, List<int> Steps, double Open)
    {
        public int Givens { get; } = Level.NewBoard().Nodes.Count(node => node.isRaw);
        public int Hardest { get; } = Steps.Max();

        /// <summary>The steps that fill nothing, but strike out marks.</summary>
        public int Eliminations { get; } = Steps.Count(step => step > SolutionType.HIDDEN_SINGLE);
    }

    /// <summary>What a stage asks for: boards that fit, and of these the one that comes nearest.</summary>
    sealed record Wish(Func<Board, bool> Fits, Func<Board, double> Distance);

    public override int[] Stages => [60, 60, 60, 60];
    public override string Path(GameMode mode, int stage) => SudokuLevel.Path((int)mode + 1, stage);

    public override string[] Make(GameMode mode)
    {
        // The rarest technique makes one board in a thousand.
        var tries = mode switch { GameMode.ELITE => 60_000, GameMode.HARD => 4_000, _ => 8_000 };
        var boards = LevelSearch.Try((int)mode * 100_000_000, random => Try(mode, random), tries).ToList();
        var levels = new List<SudokuLevel>();
        for (var stage = 1; stage <= Stages[(int)mode]; stage++)
        {
            if (mode == GameMode.EASY && stage <= SudokuGuideProxy.STAGES)
            {
                levels.Add(LevelSearch.Try(stage, random => TryGuided(stage, random)).First());
                continue;
            }
            var wish = WishFor(mode, stage);
            var board = boards.Where(wish.Fits).MinBy(wish.Distance) ?? throw new ArgumentException($"No board fits {mode} {stage}.");
            boards.Remove(board);
            levels.Add(board.Level);
        }
        return [.. levels.Select(level => level.ToString())];
    }

    public override string? Fault(string text, GameMode mode, int stage)
    {
        if (SudokuLevel.Read(text) is not { } level)
            return "the puzzle and its answer don't belong together";
        if (!SudokuSearch.HasOneAnswer(level.NewBoard().Nodes.Select(node => node.num)))
            return "it has not exactly one answer";

        var solver = new Solver();
        if (!solver.Solve(level.NewBoard(), true, true))
            return "no technique leads to the end";
        if (solver.lstSolution.Find(step => !IsRight(step.solvedSudoku)) is { } wrong)
            return $"a step strikes out the right digit: technique {wrong.solutionType}";
        var hardest = solver.lstSolution.Max(step => step.solutionType);
        if (!IsOfMode(hardest, mode, stage))
            return $"technique {hardest} doesn't belong there";
        return mode == GameMode.EASY && stage <= SudokuGuideProxy.STAGES ? FaultOfGuide(level, stage) : FaultOfHints(level);

        bool IsRight(Sudoku sudoku) => level.CheckErrorNum(sudoku).Count == 0 && level.CheckLackCandidate(sudoku).Count == 0;
    }

    static bool IsOfMode(int hardest, GameMode mode, int stage) => mode switch
    {
        GameMode.EASY or GameMode.NORMAL => hardest <= SolutionType.HIDDEN_SINGLE,
        GameMode.HARD => hardest == SolutionType.LOCKED_CANDIDATES || stage >= FirstSubsets && hardest == SolutionType.SUBSETS,
        _ => hardest >= SolutionType.X_WING,
    };

    static Wish WishFor(GameMode mode, int stage)
    {
        var way = (stage - 1) / 59.0;
        return mode switch
        {
            GameMode.EASY => Openness(Rise(45, 35, (stage - 3) / 57.0), Rise(18, 12, (stage - 3) / 57.0)),
            GameMode.NORMAL => Openness(Rise(33, 27, way), Rise(11, 5.5, way)),
            GameMode.HARD => new(board => IsOfMode(board.Hardest, mode, stage), board => Math.Abs(board.Eliminations - Rise(1, 8, way))),
            _ => new(board => TeachesElite(board, stage), board => Math.Abs(board.Eliminations - Rise(2, 13, way))),
        };

        static double Rise(double first, double last, double way) => first + (last - first) * way;

        static Wish Openness(double givens, double open) =>
            new(_ => true, board => Math.Abs(board.Givens - Math.Round(givens)) + Math.Abs(board.Open - open));
    }

    /// <summary>Each technique first comes on a board that needs no other of its kind, then on some with those before it.</summary>
    static bool TeachesElite(Board board, int stage)
    {
        const int count = SolutionType.MAX - SolutionType.X_WING + 1;
        var technique = SolutionType.X_WING + (stage <= count * Practice ? (stage - 1) / Practice : (stage - 1) % count);
        var isFirst = stage <= count * Practice && (stage - 1) % Practice == 0;
        return board.Hardest == technique && (!isFirst || board.Steps.TrueForAll(step => step == technique || step < SolutionType.X_WING));
    }

    static Board? Try(GameMode mode, Random random)
    {
        var givens = mode switch { GameMode.EASY => random.Next(35, 46), GameMode.NORMAL => random.Next(27, 34), _ => 0 };
        var answer = SudokuSearch.Fill(random);
        var digits = answer.ToArray();
        var left = digits.Length;

        // Opposite cells go together, so that the board is a pleasure to look at. The middle has none, and makes odd and even numbers.
        var cells = Enumerable.Range(0, Sudoku.COUNT / 2 + 1).ToArray();
        random.Shuffle(cells);
        foreach (var cell in cells)
        {
            int[] pair = cell == Sudoku.COUNT / 2 ? [cell] : [cell, Sudoku.COUNT - 1 - cell];
            if (left - pair.Length < givens)
                continue;
            Array.ForEach(pair, index => digits[index] = 0);
            if (SudokuSearch.HasOneAnswer(digits))
                left -= pair.Length;
            else
                Array.ForEach(pair, index => digits[index] = answer[index]);
        }

        var level = LevelOf(digits, answer);
        var solver = new Solver();
        if (!solver.Solve(level.NewBoard(), true, true))
            return null;
        var steps = solver.lstSolution;
        var board = new Board(level, [.. steps.Select(step => step.solutionType)], givens > 0 ? OpenCells(steps) : 0);
        return IsOfMode(board.Hardest, mode, FirstSubsets) ? board : null;
    }

    static SudokuLevel LevelOf(int[] digits, int[] answer) =>
        new(string.Concat(digits.Select(digit => digit == 0 ? "." : digit.ToString())), answer);

    static double OpenCells(List<ISolution> steps)
    {
        const int few = 10;
        var boards = steps.Select(step => step.rawSudoku).Where(sudoku => sudoku.Nodes.Count(node => node.num == 0) > few);
        var counts = boards.Select(OpenCells).ToList();
        return counts.Count == 0 ? 0 : counts.Average();
    }

    /// <summary>The cells that a player could fill now without marks.</summary>
    static int OpenCells(Sudoku sudoku)
    {
        var open = new HashSet<int>();
        var free = sudoku.Nodes.Select(node => node.num > 0 ? [] : sudoku.FreeNums(node.index).ToArray()).ToArray();
        open.UnionWith(sudoku.Nodes.Where(node => free[node.index].Length == 1).Select(node => node.index));
        foreach (var (_, _, nodes) in sudoku.Areas)
            open.UnionWith(nodes.SelectMany(node => free[node.index].Select(num => (num, node.index))).GroupBy(place => place.num)
                .Where(places => places.Count() == 1).Select(places => places.First().index));
        return open.Count;
    }

    /// <summary>
    /// The first two stages leave cells empty only where their guide leads, so that each part can be solved while the others are closed.
    /// </summary>
    static SudokuLevel? TryGuided(int stage, Random random)
    {
        var answer = SudokuSearch.Fill(random);
        var digits = answer.ToArray();
        var nodes = new Sudoku(string.Concat(answer)).Nodes;
        if (stage == 1)
        {
            Empty(node => (node.row, node.col) == (2, 2), 1);
            Empty(node => node.row == 1 && node.col > 4, 1);
            Empty(node => node.col == 1 && node.row > 4, 1);
            Empty(node => node.block == 5, 4);
            Empty(node => (node.block == 5 || node.row == 4 || node.col == 4) && node.row > 1 && node.col > 1, 8);
        }
        else
            foreach (var block in (int[])[1, 2, 3, 4, 7])
                Empty(node => node.block == block, 4);

        var level = LevelOf(digits, answer);
        return SudokuSearch.HasOneAnswer(digits) && FaultOfGuide(level, stage) == null ? level : null;

        void Empty(Func<SudokuNode, bool> where, int count)
        {
            var cells = nodes.Where(node => digits[node.index] > 0 && where(node)).Select(node => node.index).ToArray();
            random.Shuffle(cells);
            Array.ForEach(cells[..count], cell => digits[cell] = 0);
        }
    }

    /// <summary>Plays a stage as its guide opens it, with nothing but singles that need no marks.</summary>
    static string? FaultOfGuide(SudokuLevel level, int stage)
    {
        var (sudoku, guide) = (level.NewBoard(), new SudokuGuideProxy(stage));
        while (!sudoku.IsFull())
        {
            if (guide.Guide(sudoku) is { } next)
                guide.GoTo(next);
            var open = sudoku.Nodes.Where(node => node.num == 0 && guide.IsLit(node));
            if (open.FirstOrDefault(node => IsSingle(sudoku, node, level.lstAnswer[node.index])) is not { } node)
                return $"its guide doesn't lead on from step {guide.Step}";
            sudoku.FillNum(node.index, level.lstAnswer[node.index]);
        }
        return null;
    }

    /// <summary>The cell can take nothing else, or one of its areas has no other place for the digit.</summary>
    static bool IsSingle(Sudoku sudoku, SudokuNode node, int num) =>
        sudoku.FreeNums(node.index).Count() == 1 || Array.Exists(Enum.GetValues<AreaKind>(), kind =>
            sudoku.GetNodes(kind, node.In(kind)).Count(other => other.num == 0 && sudoku.CanFill(other.index, num)) == 1);

    /// <summary>Presses the hint button to the end. The answer must never be needed.</summary>
    static string? FaultOfHints(SudokuLevel level)
    {
        var sudoku = level.NewBoard();
        while (SudokuHint.For(sudoku, level) is { } hint)
            switch (hint)
            {
                case SudokuHint.Step step:
                    sudoku = step.Solution.solvedSudoku;
                    break;
                case SudokuHint.Marks marks:
                    marks.Cells.ForEach(index => level.WriteCandidates(sudoku, index));
                    break;
                default:
                    return $"the hints end in {hint.GetType().Name}";
            }
        return null;
    }
}
