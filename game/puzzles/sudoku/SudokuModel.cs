/*
 * Turns a board into a SudokuPlayRecord and keeps it under a key made of level and stage, which
 * saving, reading and removing must share; the level is the mode's number plus one. Only cells
 * that can be cleared or have struck marks are written. The puzzle's own digits are left out, so a
 * record has to be restored onto a new board of the same stage.
 */
using Parlour.SudokuLib;

namespace Parlour;

/// <summary>Keeps one unfinished game a stage.</summary>
public static class SudokuModel
{
    public static string GetPlayRecordKey(int level, int stage) => string.Format(PrefsDef.SUDOKU_PALY_RECORD, level, stage);

    public static void SavePlayRecord(Sudoku sudoku, int level, int stage, int useTime, int useTipsCnt, int resetCount,
        bool endedLesson = false, int toldHints = 0, StageHints? hints = null) =>
        Saved.Write(GetPlayRecordKey(level, stage), new SudokuPlayRecord
        {
            iLevel = level, iStage = stage, iUseTime = useTime, iUseTipsCnt = useTipsCnt, resetCount = resetCount,
            endedLesson = endedLesson, toldHints = toldHints,
            strTold = SudokuPlayRecord.Facts(hints?.Told), strGiven = SudokuPlayRecord.Facts(hints?.Given),
            nodes =
            [
                .. from node in sudoku.Nodes
                   where sudoku.CanClear(node.index) || node.lstStruck.Count > 0
                   select new SudokuPlayRecordNode
                   {
                       // An empty string differs from null: it tells that marks are missing though
                       // none was struck out, while null lets Restore strike out what lacks once
                       // all empty cells have marks.
                       index = node.index, num = node.num, strCandidate = string.Join(',', node.lstCandidate),
                       strStruck = node.lstStruck.Count > 0 || sudoku.MissingCandidates(node.index).Any()
                           ? string.Join(',', node.lstStruck) : null,
                   },
            ],
        });

    /// <summary>Null when there is none that can be read.</summary>
    public static SudokuPlayRecord? GetSudokuPlayRecord(int level, int stage) =>
        Saved.Read<SudokuPlayRecord>(GetPlayRecordKey(level, stage));

    public static void RemovePlayRecord(int level, int stage) => App.Store.Delete(GetPlayRecordKey(level, stage));
}
