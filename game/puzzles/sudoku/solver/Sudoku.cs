namespace Parlour.SudokuLib;

/// <summary>
/// A board with its given digits, the player's digits and pencil marks. Nobody is kept from entering a digit that clashes: the
/// screen shows it, and hints take it away.
/// </summary>
public sealed class Sudoku
{
    public const int PLACE = 9;
    public const int COUNT = PLACE * PLACE;

    SudokuNode[] _lstNode = [];
    readonly SudokuNode[][] areas = new SudokuNode[3 * PLACE][];

    public Sudoku(string sudokuCode) => SetSudokuCode(sudokuCode);

    /// <summary>The puzzle: a character for each cell, "." where it is empty.</summary>
    public string sudokuCode { get; private set; } = "";

    /// <summary>All areas: blocks, then rows, then columns. Their cells lie in the order of the board.</summary>
    public IEnumerable<(AreaKind Kind, int Number, IReadOnlyList<SudokuNode> Nodes)> Areas =>
        areas.Select((nodes, i) => ((AreaKind)(i / PLACE), i % PLACE + 1, (IReadOnlyList<SudokuNode>)nodes));

    public IReadOnlyList<SudokuNode> Nodes => _lstNode;

    /// <summary>Builds the board anew. A code of the wrong length leaves it as it was.</summary>
    public void SetSudokuCode(string code)
    {
        if (code.Length != COUNT)
        {
            Log.Error($"A Sudoku needs {COUNT} cells, but this one has {code.Length}.");
            return;
        }

        sudokuCode = code;
        _lstNode = [.. code.Select((sign, index) => sign == '.' ? new SudokuNode(index, 0, false) : new(index, sign - '0', true))];
        for (var i = 0; i < areas.Length; i++)
            areas[i] = new SudokuNode[PLACE];
        foreach (var node in _lstNode)
        {
            areas[node.block - 1][(node.row - 1) % 3 * 3 + (node.col - 1) % 3] = node;
            areas[PLACE + node.row - 1][node.col - 1] = node;
            areas[2 * PLACE + node.col - 1][node.row - 1] = node;
        }
    }

    public SudokuNode GetNode(int index) => _lstNode[index];

    /// <summary>The cells of an area from 1 to 9.</summary>
    public IReadOnlyList<SudokuNode> GetNodes(AreaKind kind, int number) => areas[(int)kind * PLACE + number - 1];

    /// <summary>The cells of a block, row or column; null when there is none of that number.</summary>
    public IReadOnlyList<SudokuNode>? GetBlockNodes(int block) => FindNodes(AreaKind.BLOCK, block);
    public IReadOnlyList<SudokuNode>? GetRowNodes(int row) => FindNodes(AreaKind.ROW, row);
    public IReadOnlyList<SudokuNode>? GetColNodes(int col) => FindNodes(AreaKind.COL, col);

    /// <summary>The cells that share an area with this one, itself among them.</summary>
    public List<SudokuNode> GetRelationNodes(int index) => [.. _lstNode.Where(_lstNode[index].Sees)];

    public Sudoku Clone()
    {
        var clone = new Sudoku(sudokuCode);
        foreach (var node in _lstNode)
        {
            var copy = clone._lstNode[node.index];
            copy.num = node.num;
            copy.lstCandidate.AddRange(node.lstCandidate);
            copy.lstStruck.AddRange(node.lstStruck);
        }
        return clone;
    }

    public bool IsFull() => Array.TrueForAll(_lstNode, node => node.num != 0);

    /// <summary>The same puzzle with the same digits and marks, in whatever order they were entered.</summary>
    public bool IsEqual(Sudoku compareSudoku) => sudokuCode == compareSudoku.sudokuCode && Array.TrueForAll(_lstNode, node =>
    {
        var other = compareSudoku._lstNode[node.index];
        return node.num == other.num && node.lstCandidate.Count == other.lstCandidate.Count
            && other.lstCandidate.TrueForAll(node.lstCandidate.Contains);
    });

    /// <summary>Takes away all that the player entered.</summary>
    public void Reset()
    {
        for (var index = 0; index < COUNT; index++)
        {
            ClearNode(index);
            _lstNode[index].lstStruck.Clear();
        }
    }

    /// <summary>The player has entered nothing, or has taken all of it back.</summary>
    public bool IsBare => !Array.Exists(_lstNode, node => CanClear(node.index));

    public bool CanClear(int index) => !_lstNode[index].isRaw && (_lstNode[index].num > 0 || _lstNode[index].lstCandidate.Count > 0);

    public bool ClearNode(int index)
    {
        if (!CanClear(index))
            return false;
        _lstNode[index].num = 0;
        _lstNode[index].ClearCandidate();
        return true;
    }

    /// <summary>Enters a digit, and takes away all marks that can't hold any more. False when nothing changes.</summary>
    public bool FillNum(int index, int inputNum)
    {
        var node = _lstNode[index];
        if (node.isRaw)
        {
            Log.Error($"Cell {index} belongs to the puzzle: its digit stays.");
            return false;
        }
        if (node.num == inputNum)
            return false;
        node.num = inputNum;
        AmendCandidate();
        return true;
    }

    public bool FillCandidate(int index, int candidate)
    {
        if (!TakesCandidates(index) || HasCandidate(index, candidate))
            return false;
        _lstNode[index].AddCandidate(candidate);
        return true;
    }

    /// <summary>Strikes a mark out. One that clashes with a digit only goes: once that digit is corrected, it may fit.</summary>
    public bool RemoveCandidate(int index, int candidate)
    {
        if (!TakesCandidates(index) || !HasCandidate(index, candidate))
            return false;
        if (CanFill(index, candidate))
            _lstNode[index].StrikeOut(candidate);
        else
            _lstNode[index].RemoveCandidate(candidate);
        return true;
    }

    public bool HasCandidate(int index, int candidate) => !_lstNode[index].isRaw && _lstNode[index].Holds(candidate);

    /// <summary>Marks an empty cell with exactly the digits that it can take. What was struck out stays so.</summary>
    public void AutoCandidate(int index)
    {
        var node = _lstNode[index];
        node.ClearCandidate();
        if (node.num == 0)
            node.lstCandidate.AddRange(FreeNums(index).Except(node.lstStruck));
    }

    public void AutoCandidate()
    {
        for (var index = 0; index < COUNT; index++)
            AutoCandidate(index);
    }

    /// <summary>The marks that an empty cell lacks: digits that fit and weren't struck out.</summary>
    public IEnumerable<int> MissingCandidates(int index) =>
        _lstNode[index] is { num: 0 } node ? FreeNums(index).Except(node.lstCandidate).Except(node.lstStruck) : [];

    /// <summary>Takes away the marks that clash with a digit. It never adds one.</summary>
    public void AmendCandidate()
    {
        foreach (var node in _lstNode)
            if (node.lstCandidate.Count > 0)
                node.lstCandidate.RemoveAll(candidate => node.num != 0 || !CanFill(node.index, candidate));
    }

    /// <summary>No other cell of the same row, column or block has this digit. Only digits count, not marks.</summary>
    public bool CanFill(int index, int inputNum) =>
        CanFillInBlock(index, inputNum) && CanFillInRow(index, inputNum) && CanFillInCol(index, inputNum);

    /// <summary>The digits that a cell can take, by the digits around it.</summary>
    public IEnumerable<int> FreeNums(int index) => Enumerable.Range(1, PLACE).Where(num => CanFill(index, num));

    public bool CanFillInBlock(int index, int inputNum) => CanFillIn(AreaKind.BLOCK, index, inputNum);
    public bool CanFillInRow(int index, int inputNum) => CanFillIn(AreaKind.ROW, index, inputNum);
    public bool CanFillInCol(int index, int inputNum) => CanFillIn(AreaKind.COL, index, inputNum);

    /// <summary>What a cell has in common with the selected one, in the bits of <see cref="NodeRelation"/>.</summary>
    public int GetRelation(int index, int selectedIndex)
    {
        if (index == -1 || selectedIndex == -1)
            return NodeRelation.NONE;
        var (node, selected) = (_lstNode[index], _lstNode[selectedIndex]);
        return (node.num > 0 && node.num == selected.num ? 1 << NodeRelation.SAME_NUM : 0)
            | (node.row == selected.row ? 1 << NodeRelation.SAME_ROW : 0)
            | (node.col == selected.col ? 1 << NodeRelation.SAME_COL : 0)
            | (node.block == selected.block ? 1 << NodeRelation.SAME_BLOCK : 0);
    }

    /// <summary>How often a digit is still missing; less than nothing when it stands on the board too often.</summary>
    public int GetRemainNumCnt(int num) => PLACE - _lstNode.Count(node => node.num == num);

    /// <summary>How often a digit stands on the board without a clash.</summary>
    public int GetLegalNumCnt(int num) => _lstNode.Count(node => node.num == num && CanFill(node.index, num));

    IReadOnlyList<SudokuNode>? FindNodes(AreaKind kind, int number) => number is > 0 and <= PLACE ? GetNodes(kind, number) : null;

    bool CanFillIn(AreaKind kind, int index, int inputNum)
    {
        foreach (var node in areas[(int)kind * PLACE + _lstNode[index].In(kind) - 1])
            if (node.num == inputNum && node.index != index)
                return false;
        return true;
    }

    bool TakesCandidates(int index)
    {
        var node = _lstNode[index];
        if (node.isRaw || node.num > 0)
            Log.Error($"Cell {index} holds a digit and takes no notes.");
        return !node.isRaw && node.num == 0;
    }
}
