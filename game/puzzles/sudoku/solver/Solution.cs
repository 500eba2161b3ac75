namespace Parlour.SudokuLib;

/// <summary>What all techniques share. A technique reads the board, writes down its reasons, and never changes anything itself.</summary>
public abstract class Solution(int solutionType) : ISolution
{
    public int solutionType { get; } = solutionType;
    public abstract string solutionName { get; }
    public virtual bool canElicitNum => false;
    public Sudoku rawSudoku { get; private set; } = null!;
    public Sudoku solvedSudoku { get; private set; } = null!;
    public SolutionChain chain { get; protected set; } = null!;

    public bool Solve(Sudoku sudoku)
    {
        (rawSudoku, chain) = (sudoku, new());
        if (!Find())
            return false;
        HandleChain();
        return true;
    }

    /// <summary>Looks for the technique on the board, and fills the chain when it is there.</summary>
    protected abstract bool Find();

    /// <summary>Draws the conclusion on a copy of the board.</summary>
    void HandleChain()
    {
        solvedSudoku = rawSudoku.Clone();
        if (canElicitNum)
            solvedSudoku.FillNum(chain.elicitIndex, chain.elicitNum);
        foreach (var (index, candidates) in chain.dicExcludeCandidate)
            candidates.ForEach(solvedSudoku.GetNode(index).StrikeOut);
    }

    /// <summary>Takes a digit's marks away from those of the cells that have them. False when none has.</summary>
    protected bool Exclude(IEnumerable<SudokuNode> nodes, int candidate)
    {
        foreach (var node in nodes.Where(node => node.Holds(candidate)))
            chain.AddExcludeCandidate(node.index, candidate);
        return chain.dicExcludeCandidate.Count > 0;
    }

    /// <summary>The areas in which all of the cells lie: block, row, column.</summary>
    protected static IEnumerable<(AreaKind Kind, int Number)> SharedAreas(IReadOnlyList<SudokuNode> nodes)
    {
        foreach (var kind in Enum.GetValues<AreaKind>())
            if (nodes.All(node => node.In(kind) == nodes[0].In(kind)))
                yield return (kind, nodes[0].In(kind));
    }
}
