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

    static List<int> Marks(string? text) =>
    [
        .. from part in (text ?? "").Split(',')
           let mark = int.TryParse(part, CultureInfo.InvariantCulture, out var digit) ? digit : 0
           where mark is > 0 and <= Sudoku.PLACE
           select mark,
    ];
}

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
