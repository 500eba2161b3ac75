/*
 * Turns one solving step into plain sentences in two halves: what can be seen before it, and what
 * follows from it. SudokuTipText.For makes an instance, Explain picks a method by the step's type,
 * and For joins the half asked for. The methods take cells and digits from the chain by position,
 * so it must list them in the order that its technique's method expects.
 */
using Parlour.SudokuLib;
using static Parlour.SudokuNames;

namespace Parlour;

/// <summary>
/// The sentences that explain a step to somebody who has never heard of its technique: first what there is to see, then what follows.
/// </summary>
public sealed class SudokuTipText
{
    readonly ISolution step;
    readonly SolutionChain chain;

    /// The cells of the pattern, in the order in which the technique names them.
    readonly List<SudokuNode> pattern;

    /// The digit on which the pattern turns.
    readonly int digit;

    SudokuTipText(ISolution step)
    {
        (this.step, chain) = (step, step.chain);
        // The nodes belong to the board before the step, so their notes include those it strikes
        // out.
        pattern = [.. chain.dicElicitCandidate.Keys.Select(step.rawSudoku.GetNode)];
        // A step that fills a cell turns on its digit, any other on the first digit of the pattern
        // or, without one, on the first struck note. That fallback is evaluated even when unused,
        // so a step that fills nothing must strike out a note.
        digit = step.canElicitNum ? chain.elicitNum : chain.lstElicitCandidate.FirstOrDefault(chain.dicExcludeCandidate.Values.First()[0]);
    }

    IEnumerable<SudokuNode> Struck => chain.dicExcludeCandidate.Keys.Select(step.rawSudoku.GetNode);

    public static string For(ISolution step, bool executed)
    {
        var (seen, result) = new SudokuTipText(step).Explain();
        return string.Join(' ', executed ? result : seen);
    }

    (string[] Seen, string[] Result) Explain() => step switch
    {
        LockedCandidatesSolution => ForLockedCandidates(),
        SubsetsSolution => ForSubsets(),
        XWingSolution => ForXWing(),
        SkyscraperSolution or JoinedLinksSolution => ForLinks(),
        EmptyRectangleSolution => ForEmptyRectangle(),
        WWingSolution => ForWWing(),
        XYWingSolution or XYZWingSolution => ForPivot(),
        UniqueSolution unique => ForUnique(unique.uniqueType),
        _ => ForSingle(),
    };

    (string[], string[]) ForSingle()
    {
        var (cell, area) = (Name(step.rawSudoku.GetNode(chain.elicitIndex)), All(chain.CheckAreas.Select(Name)));
        string[] seen = step switch
        {
            NakedSingleSolution { isIntuition: true } => [Text("The row, column and box of {0} hold all digits but {1}.", cell, digit)],
            NakedSingleSolution => [Text("Notes are the digits that still fit in a cell. {0} has only one left: {1}.", cell, digit)],
            HiddenSingleSolution { isIntuition: true } =>
                [Fits(area, cell), Text("Every other empty cell there already has the {0} in its row, column or box.", digit)],
            HiddenSingleSolution => [Fits(area, cell), Text("No other cell there has the note {0}.", digit)],
            _ => [Text("In {0}, only {1} is still empty, and only {2} is missing.", area, cell, digit)],
        };
        return (seen, [Text("So {0} must be {1}.", cell, digit)]);
    }

    (string[], string[]) ForLockedCandidates()
    {
        var shared = All(chain.KeyAreas.Select(Name));
        // CheckAreas confine the digit, KeyAreas lose it. If the 4 of a box fits only in two cells
        // of row 2, the rest of row 2 loses its 4s.
        return ([Fits(All(chain.CheckAreas.Select(Name)), Any(pattern)), Text("These cells share {0}.", shared)],
            [Text("So it is also the {0} of {1}. The note {0} is struck out in the rest of {1}: {2}.", digit, shared, All(Struck))]);
    }

    (string[], string[]) ForSubsets()
    {
        var (cells, digits, count) = (All(pattern), All(chain.lstElicitCandidate.Order()), Count(pattern.Count));
        // Struck cells outside the pattern tell the kinds of subset apart. With pattern A and B,
        // striking C and D gives 2 of 2: A and B hold nothing but the digits. Striking A and C
        // gives 1 of 2: A has other notes to lose.
        var outer = Struck.Except(pattern).ToList();
        string[] others = outer.Count == 0 ? []
            : [Text("{0} are struck out in the rest of {1}: {2}.", digits, All(chain.KeyAreas.Select(Name)), All(outer))];
        // Cells that hold nothing but the digits have no notes to lose.
        return outer.Count == chain.dicExcludeCandidate.Count
            ? ([Text("{0} have only the notes {1}: {2} digits for {2} cells.", cells, digits, count)],
                [Text("So {0} need {1} for themselves.", cells, digits), .. others])
            : ([Text("{0} fit only in {1} cells of {2}: {3}.", digits, count, All(chain.CheckAreas.Select(Name)), cells)],
                [Text("So {0} are needed for {1}, and all their other notes are struck out.", cells, digits), .. others]);
    }

    (string[], string[]) ForXWing()
    {
        var rows = All(pattern.Select(node => node.row).Distinct().Order());
        var cols = All(pattern.Select(node => node.col).Distinct().Order());
        // A filled lstKeyRow means that rows confine the digit and columns lose it. If the 7 of
        // rows 2 and 6 fits only in columns 3 and 8, these columns lose their other 7s.
        return chain.lstKeyRow.Count > 0
            ? ([Text("Rows {0} can take their {1} only in columns {2}.", rows, digit, cols)],
                [Text("Rows {0} can't both use the same column, so each of columns {1} gets its {2} there.", rows, cols, digit),
                    Text("The note {0} is struck out in the rest of both columns: {1}.", digit, All(Struck))])
            : ([Text("Columns {0} can take their {1} only in rows {2}.", cols, digit, rows)],
                [Text("Columns {0} can't both use the same row, so each of rows {1} gets its {2} there.", cols, rows, digit),
                    Text("The note {0} is struck out in the rest of both rows: {1}.", digit, All(Struck))]);
    }

    /// <summary>Skyscraper, 2-String Kite and Turbot Fish are one idea in different places.</summary>
    (string[], string[]) ForLinks()
    {
        // Each head is linked to the tail of the same number. The heads can't both take the digit,
        // so at least one tail must.
        var (head1, head2, tail1, tail2) = (pattern[0], pattern[1], pattern[2], pattern[3]);
        // A common row or column is named before a common box. Without any, First would throw.
        var joint = ((AreaKind[])[AreaKind.ROW, AreaKind.COL, AreaKind.BLOCK]).First(kind => head1.In(kind) == head2.In(kind));
        return ([Link(head1, tail1), Link(head2, tail2),
                Text("{0} can't both be {1}: they share {2}.", All([head1, head2]), digit, Name((joint, head1.In(joint))))],
            OneMustBe(digit, [tail1, tail2]));

        string Link(SudokuNode head, SudokuNode tail) => Fits(Name(chain.KeyAreas
            .First(area => head.In(area.Kind) == area.Number && tail.In(area.Kind) == area.Number)), Any([head, tail]));
    }

    (string[], string[]) ForEmptyRectangle()
    {
        var (first, second, target) = (pattern[0], pattern[1], Struck.First());
        // Say the pair lies in row 2 at columns 5 and 8, and the target in row 7, column 8. Then
        // closed is row 7 and open is column 5. The digit in the target would push that of the box
        // into column 5, and that of row 2 into its first cell, which is in column 5 as well.
        var (line, across) = first.row == second.row ? (AreaKind.ROW, AreaKind.COL) : (AreaKind.COL, AreaKind.ROW);
        var (box, link) = (Name((AreaKind.BLOCK, chain.lstKeyBlock[0])), Name((line, first.In(line))));
        var (closed, open) = (Name((line, target.In(line))), Name((across, first.In(across))));
        return ([Fits(box, Text("{0} or {1}", closed, open)), Fits(link, Any([first, second]))],
            [Text("If {0} were {1}, the {1} of {2} would have to be in {3}, and the {1} of {4} in {5}.", Name(target), digit, box, open,
                    link, Name(first)),
                Text("But {0} takes only one {1}. So the note {1} is struck out in {2}.", open, digit, Name(target))]);
    }

    (string[], string[]) ForWWing()
    {
        // Each end must see the wing of the same number. One of the ends takes the digit, which
        // leaves its wing only the other note.
        var (end1, end2, wing1, wing2) = (pattern[0], pattern[1], pattern[2], pattern[3]);
        var left = chain.lstElicitCandidate[1];
        return ([Text("{0} have only the notes {1}.", All([wing1, wing2]), All(chain.lstElicitCandidate.Order())),
                Fits(All(chain.KeyAreas.Select(Name)), Any([end1, end2]))],
            [Way(end1, wing1), Way(end2, wing2), .. OneMustBe(left, [wing1, wing2])]);

        string Way(SudokuNode end, SudokuNode wing) => Text("If {0} is {1}, {2} must be {3}.", Name(end), digit, Name(wing), left);
    }

    /// <summary>XY-Wing and XYZ-Wing: whatever the first cell is, one of the three takes the last digit.</summary>
    (string[], string[]) ForPivot()
    {
        var (pivot, left) = (pattern[0], chain.lstElicitCandidate[2]);
        // Zip stops after the two wings, so the third digit gets no pair. Digits 5, 2, 9 with
        // wings A and B give 5 with A and 2 with B, sorted to 2, 5 like the pivot's notes.
        var wings = chain.lstElicitCandidate.Zip(pattern.Skip(1)).OrderBy(wing => wing.First);
        // The pivot of an XYZ-Wing can hold the last digit itself, so it counts among the cells
        // that may take it.
        return ([Text("{0} is {1}.", Name(pivot), Any(pivot.lstCandidate.Order())),
                .. wings.Select(wing => Text("If it is {0}, only {1} is left for {2}.", wing.First, left, Name(wing.Second)))],
            OneMustBe(left, step is XYZWingSolution ? pattern : pattern.Skip(1)));
    }

    (string[], string[]) ForUnique(int type)
    {
        var pair = All(chain.lstElicitCandidate);
        // The fourth corner of the first type isn't a part of its pattern.
        var corners = type == UniqueType.TYPE_1 ? pattern.Union(Struck) : pattern;
        var danger = Text("If {0} held only {1}, these two could change places, and the puzzle would have two solutions.",
            All(corners), pair);
        // Types other than the first read the two corners in question from the third and fourth
        // place of the pattern.
        var (seen, result) = type switch
        {
            UniqueType.TYPE_1 => ([], [Text("Three of these cells have no other notes, so the fourth must be something else:"
                + " {0} are struck out in {1}.", pair, All(Struck))]),
            UniqueType.TYPE_4 => ([], ForLockedCorners(pattern[2], pattern[3])),
            _ => ForFurtherNotes([pattern[2], pattern[3]]),
        };
        return ([danger, .. seen], [Text("A puzzle has only one solution."), .. result]);
    }

    /// <summary>One of the last two corners must take a digit of the pair, so the other can't take the other one.</summary>
    string[] ForLockedCorners(SudokuNode corner1, SudokuNode corner2)
    {
        // With the pair 4 and 7 and the 4 locked in these corners, a 7 in one would force the 4
        // into the other and complete the forbidden four. So locked is 4 and other is 7.
        var (locked, other) = (chain.dicElicitCandidate[corner1.index][0], chain.dicExcludeCandidate.Values.First()[0]);
        return
        [
            Text("The {0} of {1} fits only in {2}.", locked, All(chain.KeyAreas.Select(Name)), Any([corner1, corner2])),
            Text("If the other one were {0}, all four would hold only {1}. So the note {0} is struck out in {2}.", other,
                All(chain.lstElicitCandidate), All(Struck)),
        ];
    }

    /// <summary>One of the last two corners must take a further note. If there are several, that makes both one cell of a subset.</summary>
    (string[], string[]) ForFurtherNotes(SudokuNode[] corners)
    {
        // Except also drops duplicates. Corners with 2, 5, 6 and 2, 6, 9 and the pair 2, 6 give 5
        // and 9.
        var further = corners.SelectMany(node => node.lstCandidate).Except(chain.lstElicitCandidate).Order().ToList();
        string[] seen = [Text("Only {0} can be something else: {1}.", All(corners), Any(further))];
        if (further.Count == 1)
            return (seen, OneMustBe(further[0], corners));

        var keys = chain.dicKeyCandidate.Select(cell => (Node: step.rawSudoku.GetNode(cell.Key), Digits: cell.Value));
        // Both corners count as one cell of a subset. With 5 and 9 as further notes and one other
        // key cell that holds 5 and 9, there are two digits, and so two cells. Areas with the same
        // cells and digits form one group, so a subset that lies in a row and a box is told once.
        var subsets = from area in chain.KeyAreas
                      let others = keys.Where(key => !corners.Contains(key.Node) && key.Node.In(area.Kind) == area.Number).ToList()
                      let digits = others.SelectMany(key => key.Digits).Union(further).Order().ToList()
                      group Name(area) by (Others: All(others.Select(key => key.Node)), Count: Count(digits.Count), Digits: All(digits));
        return (seen,
        [
            Text("So {0} must be {1}.", Any(corners), Any(further)),
            .. subsets.Select(areas => Text("With {0}, that makes {1} cells for {2} in {3}.", areas.Key.Others, areas.Key.Count,
                areas.Key.Digits, All(areas))),
            Text("These notes are struck out in the other cells there: {0}.", All(Struck)),
        ]);
    }

    /// <summary>In words, so that nobody takes it for a digit of the board.</summary>
    static string Count(int count) => Text(count switch { 2 => "two", 3 => "three", _ => "four" });

    string Fits(string area, string places) => Text("The {0} of {1} fits only in {2}.", digit, area, places);

    /// <summary>
    /// The note is a parameter because wings strike out another digit than the one they start from.
    /// Whichever node takes it, the struck cells see that node, so none of them can hold it.
    /// </summary>
    string[] OneMustBe(int note, IEnumerable<SudokuNode> nodes) =>
    [
        Text("So {0} must be {1}.", Any(nodes), note),
        Text("A cell that shares a row, column or box with each of them can't be {0}: the note is struck out in {1}.", note, All(Struck)),
    ];
}
