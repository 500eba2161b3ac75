namespace Parlour.SudokuLib;

/// <summary>
/// Why a step holds. Nothing stands in a list twice, and everything keeps the order in which it was found: in that order the player
/// reads it.
/// </summary>
public sealed class SolutionChain
{
    /// <summary>The cell that the step fills, or -1.</summary>
    public int elicitIndex { get; set; } = -1;

    /// <summary>The digit for it, or -1.</summary>
    public int elicitNum { get; set; } = -1;

    /// <summary>The area at which the step looks; 0 for none.</summary>
    public int checkBlock { get; private set; }
    public int checkRow { get; private set; }
    public int checkCol { get; private set; }

    /// <summary>The areas that carry the reason.</summary>
    public readonly List<int> lstKeyBlock = [], lstKeyRow = [], lstKeyCol = [];

    public IEnumerable<(AreaKind Kind, int Number)> CheckAreas => Areas([checkRow], [checkCol], [checkBlock]);
    public IEnumerable<(AreaKind Kind, int Number)> KeyAreas => Areas(lstKeyRow, lstKeyCol, lstKeyBlock);

    /// <summary>Cells in which the digit of a single can't stand, each with the digits that forbid it.</summary>
    public readonly OrderedDictionary<int, List<int>> dicExcludeIndex = [];

    /// <summary>The digits that form the pattern.</summary>
    public readonly List<int> lstElicitCandidate = [];

    /// <summary>Marks by their cells: those that form the pattern, those that the step takes away, and further ones that matter.</summary>
    public readonly OrderedDictionary<int, List<int>> dicElicitCandidate = [], dicExcludeCandidate = [], dicKeyCandidate = [];

    public void SetCheck(AreaKind kind, int number)
    {
        if (kind == AreaKind.BLOCK)
            checkBlock = number;
        else if (kind == AreaKind.ROW)
            checkRow = number;
        else
            checkCol = number;
    }

    public void AddKeyBlock(int block) => Add(lstKeyBlock, block);
    public void AddKeyRow(int row) => Add(lstKeyRow, row);
    public void AddKeyCol(int col) => Add(lstKeyCol, col);
    public void AddKey(AreaKind kind, int number) =>
        Add(kind switch { AreaKind.BLOCK => lstKeyBlock, AreaKind.ROW => lstKeyRow, _ => lstKeyCol }, number);

    public void AddExcludeIndex(int index, int reasonIndex) => Add(dicExcludeIndex, index, reasonIndex);
    public void AddElicitCandidate(int candidate) => Add(lstElicitCandidate, candidate);
    public void AddElicitCandidate(IEnumerable<int> lstCandidate)
    {
        foreach (var candidate in lstCandidate)
            AddElicitCandidate(candidate);
    }

    public void AddElicitCandidate(int index, int candidate) => Add(dicElicitCandidate, index, candidate);
    public void AddExcludeCandidate(int index, int candidate) => Add(dicExcludeCandidate, index, candidate);
    public void AddKeyCandidate(int index, int candidate) => Add(dicKeyCandidate, index, candidate);

    public bool IsInCheck(int block, int row, int col) => block == checkBlock || row == checkRow || col == checkCol;
    public bool IsKeyBlock(int block) => lstKeyBlock.Contains(block);
    public bool IsKeyRow(int row) => lstKeyRow.Contains(row);
    public bool IsKeyCol(int col) => lstKeyCol.Contains(col);
    public bool IsKeyArea(int block, int row, int col) => IsKeyBlock(block) || IsKeyRow(row) || IsKeyCol(col);

    public bool IsElicitCandidate(int index, int candidate) => Has(dicElicitCandidate, index, candidate);
    public bool IsExcludeCandidate(int index, int candidate) => Has(dicExcludeCandidate, index, candidate);
    public bool IsKeyCandidate(int index, int candidate) => Has(dicKeyCandidate, index, candidate);

    /// <summary>The cell is ruled out for the digit.</summary>
    public bool IsExcludeNode(int index) => dicExcludeIndex.ContainsKey(index);

    /// <summary>The cell rules out another one.</summary>
    public bool IsElicitNode(int index) => dicExcludeIndex.Values.Any(reasons => reasons.Contains(index));

    static IEnumerable<(AreaKind, int)> Areas(List<int> rows, List<int> cols, List<int> blocks) =>
        rows.Select(row => (AreaKind.ROW, row)).Concat(cols.Select(col => (AreaKind.COL, col)))
            .Concat(blocks.Select(block => (AreaKind.BLOCK, block))).Where(area => area.Item2 > 0);

    static void Add(List<int> list, int value)
    {
        if (!list.Contains(value))
            list.Add(value);
    }

    static void Add(OrderedDictionary<int, List<int>> lists, int key, int value)
    {
        if (!lists.TryGetValue(key, out var list))
            lists.Add(key, list = []);
        Add(list, value);
    }

    static bool Has(OrderedDictionary<int, List<int>> lists, int key, int value) =>
        lists.TryGetValue(key, out var list) && list.Contains(value);
}
