using Parlour.SudokuLib;

namespace Parlour;

/// <summary>The help that a board needs next. Only one kind is given at a time.</summary>
public abstract record SudokuHint
{
    /// <summary>Wrong digits and marks that clash go first: no step can rest on them.</summary>
    public sealed record Errors(List<int> Nums, OrderedDictionary<int, List<int>> Candidates) : SudokuHint;

    /// <summary>A step that a person could find.</summary>
    public sealed record Step(ISolution Solution) : SudokuHint;

    /// <summary>The next step needs all marks, and these cells lack some. Its reason would be false where others still fit.</summary>
    public sealed record Marks(List<int> Cells) : SudokuHint;

    /// <summary>No technique leads on, as happens to who strikes out marks by guess. Only the answer helps.</summary>
    public sealed record Answer : SudokuHint;

    /// <summary>Null when the board is solved.</summary>
    public static SudokuHint? For(Sudoku sudoku, SudokuLevel level)
    {
        var nums = level.CheckErrorNum(sudoku);
        if (nums.Count == 0 && sudoku.IsFull())
            return null;
        var candidates = SudokuLevel.CheckErrorCandidate(sudoku);
        if (nums.Count > 0 || candidates.Count > 0)
            return new Errors(nums, candidates);

        var solver = new Solver();
        if (solver.TryIntuitionSolve(sudoku))
            return new Step(solver.lstSolution[^1]);
        if (level.CheckLackCandidate(sudoku) is { Count: > 0 } lacking)
            return new Marks(lacking);
        return solver.Solve(sudoku, false, false) ? new Step(solver.lstSolution[^1]) : new Answer();
    }
}
