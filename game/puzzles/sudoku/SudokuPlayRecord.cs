using System.Globalization;
using System.Text.Json.Serialization;
using Parlour.SudokuLib;

namespace Parlour;

/// <summary>A stage that was left before its end, as the store keeps it.</summary>
public sealed class SudokuPlayRecord
{
    public int iLevel, iStage, iUseTime, iUseTipsCnt, resetCount;
    public SudokuPlayRecordNode[] nodes = [];

    /// <summary>The player has gone on without the lesson. Most stages have none, so it is only written when it is true.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)]
    public bool endedLesson;

    /// <summary>Puts the player's digits and marks back. What doesn't fit the board, as after a change of its level, is left out.</summary>
    public void Restore(Sudoku sudoku)
    {
        foreach (var saved in nodes ?? [])
        {
            if (saved is not { index: >= 0 and < Sudoku.COUNT, num: >= 0 and <= Sudoku.PLACE })
                continue;
            var node = sudoku.GetNode(saved.index);
            if (node.isRaw)
                continue;
            node.num = saved.num;
            foreach (var candidate in (saved.strCandidate ?? "").Split(','))
                if (node.num == 0 && int.TryParse(candidate, CultureInfo.InvariantCulture, out var mark) && mark is > 0 and <= Sudoku.PLACE)
                    node.AddCandidate(mark);
        }
    }
}

/// <summary>A cell that the player has filled or marked.</summary>
public sealed class SudokuPlayRecordNode
{
    public int index, num;
    public string strCandidate = "";
}
