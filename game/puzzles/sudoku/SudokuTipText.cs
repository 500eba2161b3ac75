using Parlour.SudokuLib;

namespace Parlour;

/// <summary>The sentences that explain a step: first what there is to see, then what follows.</summary>
public static class SudokuTipText
{
    public static string For(ISolution solution, bool executed)
    {
        var chain = solution.chain;
        var check = GetAreaName(chain.checkBlock, chain.checkRow, chain.checkCol);
        return solution.solutionType switch
        {
            _ when solution.canElicitNum => ForSingle(solution, check, executed),
            SolutionType.LOCKED_CANDIDATES => ForLockedCandidates(chain, check, executed),
            SolutionType.SUBSETS => ForSubsets(chain, check, executed),
            _ when executed => GameText.SUDOKU_29,
            _ => string.Format(GameText.SUDOKU_28, Names(chain.dicElicitCandidate.Keys), Digits(chain), solution.solutionName),
        };
    }

    public static string GetNodeName(int index) => $"R{SudokuTool.GetNodeRow(index)}C{SudokuTool.GetNodeCol(index)}";

    /// <summary>Names the kinds of area, not their numbers.</summary>
    public static string GetAreaName(int block, int row, int col)
    {
        (int Number, string Name)[] kinds = [(row, GameText.SUDOKU_11), (col, GameText.SUDOKU_12), (block, GameText.SUDOKU_13)];
        return string.Join(", ", kinds.Where(kind => kind.Number > 0).Select(kind => kind.Name));
    }

    static string ForSingle(ISolution solution, string check, bool executed)
    {
        var (cell, num) = (GetNodeName(solution.chain.elicitIndex), solution.chain.elicitNum);
        return executed ? string.Format(GameText.SUDOKU_14, cell, num) : string.Format(solution switch
        {
            NakedSingleSolution { isIntuition: true } => GameText.SUDOKU_18,
            NakedSingleSolution => GameText.SUDOKU_19,
            HiddenSingleSolution { isIntuition: true } => GameText.SUDOKU_16,
            HiddenSingleSolution => GameText.SUDOKU_17,
            _ => GameText.SUDOKU_15,
        }, cell, check, num);
    }

    static string ForLockedCandidates(SolutionChain chain, string check, bool executed)
    {
        var (cells, excluded) = (chain.dicElicitCandidate.Keys, Names(chain.dicExcludeCandidate.Keys));
        return executed ? string.Format(GameText.SUDOKU_20, Keys(chain), excluded, Digits(chain))
            : string.Format(GameText.SUDOKU_21, Names(cells), check, Digits(chain), check, cells.Count, excluded, cells.Count, Keys(chain));
    }

    static string ForSubsets(SolutionChain chain, string check, bool executed)
    {
        var cells = chain.dicElicitCandidate.Keys;
        var (pattern, outer) = (Names(cells), Names(chain.dicExcludeCandidate.Keys.Except(cells)));
        var hasInner = chain.dicExcludeCandidate.Keys.Any(cells.Contains);
        if (!executed)
            return string.Format(GameText.SUDOKU_26, pattern, check, Digits(chain), check, cells.Count)
                + (outer.Length > 0 ? string.Format(GameText.SUDOKU_27, outer, cells.Count, Keys(chain)) : "");
        return outer.Length == 0 ? string.Format(GameText.SUDOKU_23, pattern)
            : hasInner ? string.Format(GameText.SUDOKU_25, pattern, Keys(chain), outer, Digits(chain))
            : string.Format(GameText.SUDOKU_24, Keys(chain), outer, Digits(chain));
    }

    /// <summary>The digits of the pattern. An Empty Rectangle has only the one that it removes.</summary>
    static string Digits(SolutionChain chain) => string.Join(", ", chain.lstElicitCandidate.Count > 0 ? chain.lstElicitCandidate
        : chain.dicExcludeCandidate.Values.SelectMany(candidates => candidates).Distinct());

    static string Keys(SolutionChain chain) => GetAreaName(chain.lstKeyBlock.Count, chain.lstKeyRow.Count, chain.lstKeyCol.Count);

    static string Names(IEnumerable<int> cells) => string.Join(", ", cells.Select(GetNodeName));
}
