using Parlour.SudokuLib;

namespace Parlour;

/// <summary>The puzzle of a stage with its answer, which alone tells what is wrong on a board.</summary>
public sealed class SudokuLevel
{
    readonly string code;

    public SudokuLevel(string code, IEnumerable<int> answer) => (this.code, lstAnswer) = (code, [.. answer]);

    /// <summary>The digit of every cell.</summary>
    public IReadOnlyList<int> lstAnswer { get; }

    public static string Path(int level, int stage) => $"bundle/Sudoku/{level}_{stage}";

    /// <summary>Reads the puzzle and its answer, which "#" parts. Null when the answer isn't one, or not this puzzle's.</summary>
    public static SudokuLevel? Read(string text)
    {
        if (text.Split('#') is not [{ Length: Sudoku.COUNT } code, { Length: >= Sudoku.COUNT } rest, ..])
            return null;
        var answer = rest[..Sudoku.COUNT];
        if (answer.Any(sign => sign is < '1' or > '9') || code.Zip(answer).Any(cell => cell.First != '.' && cell.First != cell.Second))
            return null;
        var isLegal = new Sudoku(answer).Areas.All(area => SudokuTool.IsFullHouse(area.Nodes));
        return isLegal ? new(code, answer.Select(sign => sign - '0')) : null;
    }

    /// <summary>The board as it begins.</summary>
    public Sudoku NewBoard() => new(code);

    public override string ToString() => $"{code}#{string.Concat(lstAnswer)}";

    public bool IsErrorNum(int index, int num) => num > 0 && num != lstAnswer[index];

    /// <summary>The cells with a wrong digit.</summary>
    public List<int> CheckErrorNum(Sudoku sudoku) =>
        [.. sudoku.Nodes.Where(node => IsErrorNum(node.index, node.num)).Select(node => node.index)];

    /// <summary>The marks that clash with a digit, by their cells. Whoever struck out the right mark hears of it elsewhere.</summary>
    public static OrderedDictionary<int, List<int>> CheckErrorCandidate(Sudoku sudoku) => new(
        from node in sudoku.Nodes
        let wrong = node.lstCandidate.FindAll(candidate => !sudoku.CanFill(node.index, candidate))
        where wrong.Count > 0
        select new KeyValuePair<int, List<int>>(node.index, wrong));

    /// <summary>The empty cells that lack marks, or from which the right one was struck out.</summary>
    public List<int> CheckLackCandidate(Sudoku sudoku) =>
    [
        .. from node in sudoku.Nodes
           where node.num == 0 && (node.lstStruck.Contains(lstAnswer[node.index]) || sudoku.MissingCandidates(node.index).Any())
           select node.index,
    ];

    /// <summary>
    /// Writes the marks that a cell lacks. Where the right one was struck out, the others come back with it: alone it would give itself
    /// away.
    /// </summary>
    public void WriteCandidates(Sudoku sudoku, int index)
    {
        var struck = sudoku.GetNode(index).lstStruck;
        if (struck.Contains(lstAnswer[index]))
            struck.Clear();
        sudoku.AutoCandidate(index);
    }
}
