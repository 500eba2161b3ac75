namespace Parlour.SudokuLib;

/// <summary>A step that a person could find, with its reasons.</summary>
public interface ISolution
{
    /// <summary>One of <see cref="SolutionType"/>.</summary>
    int solutionType { get; }

    /// <summary>What the technique is called, in the player's language.</summary>
    string solutionName { get; }

    /// <summary>The step fills a cell. The others only take marks away.</summary>
    bool canElicitNum { get; }

    /// <summary>The board before the step.</summary>
    Sudoku rawSudoku { get; }

    /// <summary>The board after the step.</summary>
    Sudoku solvedSudoku { get; }

    /// <summary>The cells, areas and marks on which the step rests.</summary>
    SolutionChain chain { get; }

    /// <summary>Looks for the technique. When it answers false, nothing else about the object means anything.</summary>
    bool Solve(Sudoku sudoku);
}
