namespace Parlour.SudokuLib;

/// <summary>Finds the next step on a board as a person would: the simplest technique that leads on.</summary>
public sealed class Solver
{
    /// <summary>The steps that were found, in their order.</summary>
    public readonly List<ISolution> lstSolution = [];

    /// <summary>The solver's own copy of the board that it was given.</summary>
    public Sudoku? rawSudoku { get; private set; }

    /// <summary>Looks for a step with all techniques. They read the marks that stand on the board.</summary>
    /// <param name="sudoku">The board, which stays as it is.</param>
    /// <param name="solveAll">Goes on to the end.</param>
    /// <param name="autoCandidate">Marks all cells first.</param>
    /// <returns>Whether there is a step; with <paramref name="solveAll"/>, whether the steps fill the board.</returns>
    public bool Solve(Sudoku sudoku, bool solveAll, bool autoCandidate)
    {
        rawSudoku = sudoku.Clone();
        if (autoCandidate)
            rawSudoku.AutoCandidate();
        Solve(solveAll, false);
        return lstSolution.Count > 0 && (!solveAll || lstSolution[^1].solvedSudoku.IsFull());
    }

    /// <summary>Looks for a step that needs no marks.</summary>
    public bool TryIntuitionSolve(Sudoku sudoku)
    {
        rawSudoku = sudoku.Clone();
        Solve(false, true);
        return lstSolution.Count > 0;
    }

    /// <summary>Looks for one technique.</summary>
    public static bool TrySolve(Sudoku sudoku, int solutionType, out ISolution? solution, bool isIntuition)
    {
        solution = solutionType switch
        {
            SolutionType.FULL_HOUSE => new FullHouseSolution(),
            SolutionType.NAKED_SINGLE => new NakedSingleSolution(isIntuition),
            SolutionType.HIDDEN_SINGLE => new HiddenSingleSolution(isIntuition),
            SolutionType.LOCKED_CANDIDATES => new LockedCandidatesSolution(),
            SolutionType.SUBSETS => new SubsetsSolution(),
            SolutionType.X_WING => new XWingSolution(),
            SolutionType.SKYSCRAPER => new SkyscraperSolution(),
            SolutionType.STRING_KITE => new StringKiteSolution(),
            SolutionType.TURBOT_FISH => new TurbotFishSolution(),
            SolutionType.EMPTY_RECTANGLE => new EmptyRectangleSolution(),
            SolutionType.W_WING => new WWingSolution(),
            SolutionType.XY_WING => new XYWingSolution(),
            SolutionType.XYZ_WING => new XYZWingSolution(),
            SolutionType.UNIQUE => new UniqueSolution(),
            _ => null,
        };
        if (solution == null)
            Log.Error($"There is no Sudoku technique {solutionType}.");
        return solution?.Solve(sudoku) == true;
    }

    void Solve(bool solveAll, bool isIntuition)
    {
        lstSolution.Clear();
        for (var sudoku = rawSudoku!; Next(sudoku, isIntuition) is { } step; sudoku = step.solvedSudoku)
        {
            lstSolution.Add(step);
            if (!solveAll)
                return;
        }
    }

    static ISolution? Next(Sudoku sudoku, bool isIntuition)
    {
        for (var type = SolutionType.FULL_HOUSE; type <= (isIntuition ? SolutionType.HIDDEN_SINGLE : SolutionType.MAX); type++)
            if (TrySolve(sudoku, type, out var solution, isIntuition))
                return solution;
        return null;
    }
}
