namespace Parlour.SudokuLib;

public static class UniqueType
{
    public const int TYPE_NONE = 0, TYPE_1 = 1, TYPE_2 = 2, TYPE_3 = 3, TYPE_4 = 4;
}

/// <summary>
/// A puzzle has one solution. Were the same two digits left in all four corners of a rectangle over two blocks, they could be swapped,
/// and there would be two. So something must keep the last corners from holding nothing else.
/// </summary>
public sealed class UniqueSolution() : Solution(SolutionType.UNIQUE)
{
    /// <summary>The other two corners, and the two digits that would be left in all four.</summary>
    readonly record struct Corners(SudokuNode K1, SudokuNode K2, int C1, int C2)
    {
        public SudokuNode[] Both => [K1, K2];
    }

    public int uniqueType { get; private set; } = UniqueType.TYPE_NONE;

    public override string solutionName => uniqueType switch
    {
        UniqueType.TYPE_1 => GameText.SUDOKU_S_UNIQUE_RECTANGLE_TYPE_1,
        UniqueType.TYPE_2 => GameText.SUDOKU_S_UNIQUE_RECTANGLE_TYPE_2,
        UniqueType.TYPE_3 => GameText.SUDOKU_S_UNIQUE_RECTANGLE_TYPE_3,
        _ => GameText.SUDOKU_S_UNIQUE_RECTANGLE_TYPE_4,
    };

    protected override bool Find()
    {
        var pairs = rawSudoku.Nodes.Where(node => node is { num: 0, lstCandidate.Count: 2 }).ToList();
        for (var c1 = 1; c1 < Sudoku.PLACE; c1++)
            for (var c2 = c1 + 1; c2 <= Sudoku.PLACE; c2++)
            {
                var same = pairs.FindAll(node => node.Holds(c1) && node.Holds(c2));
                for (var i = 0; i < same.Count; i++)
                    for (var j = i + 1; j < same.Count; j++)
                        if (FindUnique(same[i], same[j], c1, c2))
                            return true;
            }
        return false;
    }

    /// <summary>Looks for the other two corners. When there is more than one choice, there is no telling.</summary>
    bool FindUnique(SudokuNode t1, SudokuNode t2, int c1, int c2)
    {
        var line = t1.row == t2.row ? AreaKind.ROW : AreaKind.COL;
        var across = line == AreaKind.ROW ? AreaKind.COL : AreaKind.ROW;
        if (t1.In(line) != t2.In(line))
            return false;

        var corners = from number in Enumerable.Range(1, Sudoku.PLACE)
                      where number != t1.In(line)
                      let nodes = rawSudoku.GetNodes(line, number)
                      select new Corners(nodes[t1.In(across) - 1], nodes[t2.In(across) - 1], c1, c2);
        return corners.Where(CheckValidPair).Take(2).ToList() is [var only] && CheckUnique(t1, t2, only);
    }

    static bool HoldsBoth(SudokuNode node, Corners corners) => node.Holds(corners.C1) && node.Holds(corners.C2);
    static bool HoldsOne(SudokuNode node, Corners corners) => node.Holds(corners.C1) || node.Holds(corners.C2);

    static bool CheckValidPair(Corners corners) =>
        Array.TrueForAll(corners.Both, node => HoldsOne(node, corners)) && Array.Exists(corners.Both, node => HoldsBoth(node, corners));

    bool CheckUnique(SudokuNode t1, SudokuNode t2, Corners corners)
    {
        // Over four blocks the digits can't be swapped: each block would change.
        if (corners.Both.Append(t1).Append(t2).DistinctBy(node => node.block).Count() != 2)
            return false;

        var haveBoth = Array.TrueForAll(corners.Both, node => HoldsBoth(node, corners));
        var bare = corners.Both.Count(node => node.lstCandidate.Count == 2 && HoldsBoth(node, corners));
        if (bare == 2)
            return false;
        return haveBoth && bare == 1 && Begin(t1, t2, corners, UniqueType.TYPE_1) && FindUniqueType1(corners)
            || haveBoth && bare == 0 && Begin(t1, t2, corners, UniqueType.TYPE_2) && FindUniqueType23(corners)
            || Begin(t1, t2, corners, UniqueType.TYPE_4) && FindUniqueType4(corners);
    }

    bool Begin(SudokuNode t1, SudokuNode t2, Corners corners, int type)
    {
        (uniqueType, chain) = (type, new());
        chain.AddElicitCandidate([corners.C1, corners.C2]);
        AddPair(t1, corners);
        AddPair(t2, corners);
        return true;
    }

    void AddPair(SudokuNode node, Corners corners)
    {
        chain.AddElicitCandidate(node.index, corners.C1);
        chain.AddElicitCandidate(node.index, corners.C2);
    }

    /// <summary>Three corners have only the two digits, so the fourth has neither.</summary>
    bool FindUniqueType1(Corners corners)
    {
        var bare = Array.Find(corners.Both, node => node.lstCandidate.Count == 2)!;
        var last = corners.Both.Where(node => node != bare).ToList();
        AddPair(bare, corners);
        Exclude(last, corners.C1);
        return Exclude(last, corners.C2);
    }

    /// <summary>
    /// One of the two corners takes one of their further digits. If there is only one such digit, it leaves whatever sees both corners.
    /// </summary>
    bool FindUniqueType23(Corners corners)
    {
        foreach (var node in corners.Both)
            AddPair(node, corners);
        var keys = corners.Both.SelectMany(node => node.lstCandidate).Except([corners.C1, corners.C2]).ToList();
        var areas = SharedAreas(corners.Both).ToList();
        if (keys.Count > 1)
        {
            uniqueType = UniqueType.TYPE_3;
            foreach (var (kind, number) in areas)
                CheckSubsets(rawSudoku.GetNodes(kind, number), keys, corners);
            return chain.dicExcludeCandidate.Count > 0;
        }

        foreach (var (kind, number) in areas)
        {
            var others = rawSudoku.GetNodes(kind, number).Where(node => !corners.Both.Contains(node) && node.Holds(keys[0])).ToList();
            if (others.Count > 0)
                chain.AddKey(kind, number);
            Exclude(others, keys[0]);
        }
        foreach (var node in corners.Both.Where(node => node.Holds(keys[0])))
            chain.AddKeyCandidate(node.index, keys[0]);
        return chain.dicExcludeCandidate.Count > 0;
    }

    /// <summary>The two corners count as one cell with their further digits. Together with others it may form a naked subset.</summary>
    bool CheckSubsets(IReadOnlyList<SudokuNode> nodes, List<int> keys, Corners corners)
    {
        if (keys.Count > 4)
            return false;
        if (HandleSubsets(nodes, keys, corners))
            return true;
        var others = Enumerable.Range(1, Sudoku.PLACE).Except(keys).ToList();
        return keys.Count < 4 && others.Exists(i => HandleSubsets(nodes, [.. keys, i], corners)
            || keys.Count < 3 && others.Exists(j => j != i && HandleSubsets(nodes, [.. keys, i, j], corners)));
    }

    bool HandleSubsets(IReadOnlyList<SudokuNode> nodes, List<int> digits, Corners corners)
    {
        var others = nodes.Where(node => node.num == 0 && !corners.Both.Contains(node)).ToList();
        var subset = others.FindAll(node => node.lstCandidate.Count(digits.Contains) > 1);
        if (subset.Count != digits.Count - 1 || !subset.TrueForAll(node => node.lstCandidate.TrueForAll(digits.Contains))
            || !digits.TrueForAll(digit => others.Exists(node => node.Holds(digit))))
            return false;

        subset.AddRange(corners.Both);
        var hasStruck = false;
        foreach (var (kind, number) in SharedAreas(subset))
            foreach (var node in rawSudoku.GetNodes(kind, number).Where(node => node.num == 0 && !subset.Contains(node)))
                foreach (var digit in node.lstCandidate.Where(digits.Contains))
                {
                    chain.AddExcludeCandidate(node.index, digit);
                    // An area in which nothing is struck out is no reason.
                    chain.AddKey(kind, number);
                    hasStruck = true;
                }
        if (!hasStruck)
            return false;

        foreach (var node in subset)
            foreach (var digit in node.lstCandidate.Where(digits.Contains))
                chain.AddKeyCandidate(node.index, digit);
        return true;
    }

    /// <summary>An area has no place for one of the two digits but the corners. So neither of them takes the other digit.</summary>
    bool FindUniqueType4(Corners corners)
    {
        foreach (var (kind, number) in SharedAreas(corners.Both))
            if (HandleLockedCandidates(rawSudoku.GetNodes(kind, number), corners))
            {
                chain.AddKey(kind, number);
                return true;
            }
        return false;
    }

    bool HandleLockedCandidates(IReadOnlyList<SudokuNode> nodes, Corners corners)
    {
        var (isLocked1, isLocked2) = (CanLockedCandidate(corners.C1), CanLockedCandidate(corners.C2));
        if (isLocked1 == isLocked2)
            return false;
        var (locked, other) = isLocked1 ? (corners.C1, corners.C2) : (corners.C2, corners.C1);
        if (!Array.TrueForAll(corners.Both, node => rawSudoku.CanFill(node.index, other)))
            return false;
        foreach (var node in corners.Both)
            chain.AddElicitCandidate(node.index, locked);
        return Exclude(corners.Both, other);

        bool CanLockedCandidate(int candidate) =>
            Array.TrueForAll(corners.Both, node => node.Holds(candidate)) && nodes.Count(node => node.Holds(candidate)) == 2;
    }
}
