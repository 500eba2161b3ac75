using System.Globalization;
using System.Text.Json.Serialization;
using Parlour.SudokuLib;

namespace Parlour;

/// <summary>A stage that was left before its end, as the store keeps it.</summary>
public sealed class SudokuPlayRecord
{
    public int iLevel, iStage, iUseTime, iUseTipsCnt, resetCount;
    public SudokuPlayRecordNode[] nodes = [];

    /// <summary>So many of the stage's hints lie on this board. Those from before a reset don't.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)]
    public int toldHints;

    /// <summary>
    /// What hints have told about the stage, and one new thing of each. Null where there were none, and in games of older versions, which
    /// only knew their number.
    /// </summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public string? strTold, strGiven;

    /// <summary>The player has gone on without the lesson. Most stages have none, so it is only written when it is true.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)]
    public bool endedLesson;

    /// <summary>Puts the player's digits and marks back. What doesn't fit the board, as after a change of its level, is left out.</summary>
    public void Restore(Sudoku sudoku)
    {
        var untold = new List<SudokuNode>();
        foreach (var saved in nodes ?? [])
        {
            if (saved is not { index: >= 0 and < Sudoku.COUNT, num: >= 0 and <= Sudoku.PLACE })
                continue;
            var node = sudoku.GetNode(saved.index);
            if (node.isRaw)
                continue;
            node.num = saved.num;
            if (node.num == 0)
                Marks(saved.strCandidate).ForEach(node.AddCandidate);
            Marks(saved.strStruck).ForEach(node.StrikeOut);
            if (saved.strStruck == null)
                untold.Add(node);
        }

        // Older versions didn't tell. Whoever had marked all cells had struck out what lacks there; others had never written it.
        if (sudoku.Nodes.All(node => node.num > 0 || node.lstCandidate.Count > 0))
            foreach (var node in untold)
                sudoku.MissingCandidates(node.index).ToList().ForEach(node.StrikeOut);
    }

    /// <summary>What hints had told counts as told again.</summary>
    public void Restore(StageHints hints)
    {
        hints.Told.UnionWith(Facts(strTold));
        hints.Given.UnionWith(Facts(strGiven).Where(hints.Told.Contains));
    }

    /// <summary>Each is a number: that of its verdict, two digits for its cell, and its digit, which is 0 for missing marks.</summary>
    public static string? Facts(IEnumerable<object>? facts) =>
        string.Join(',', (facts ?? []).OfType<(int Index, int Num, Verdict Verdict)>()
            .Select(fact => (int)fact.Verdict * 1000 + fact.Index * 10 + fact.Num)) is { Length: > 0 } text ? text : null;

    static IEnumerable<object> Facts(string? text) =>
        from number in Numbers(text)
        let fact = (Index: number / 10 % 100, Num: number % 10, Verdict: (Verdict)(number / 1000))
        where fact.Index < Sudoku.COUNT && (fact.Num > 0 || fact.Verdict == Verdict.IsMissing)
        select (object)fact;

    static List<int> Marks(string? text) => [.. Numbers(text).Where(mark => mark <= Sudoku.PLACE)];

    static IEnumerable<int> Numbers(string? text) =>
        from part in (text ?? "").Split(',')
        let number = int.TryParse(part, CultureInfo.InvariantCulture, out var digits) ? digits : 0
        where number > 0
        select number;
}

/// <summary>
/// What a hint tells of a digit in a cell. Clashes and missing marks depend on the rest of the board. Stored games hold the numbers
/// of these.
/// </summary>
public enum Verdict { Right, Wrong, Clashes, IsMissing }

/// <summary>A cell that the player has filled or marked.</summary>
public sealed class SudokuPlayRecordNode
{
    public int index, num;
    public string strCandidate = "";

    /// <summary>
    /// The marks that were struck out. Null where none is missing, since there is nothing to tell, and in games of older versions.
    /// </summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public string? strStruck;
}
