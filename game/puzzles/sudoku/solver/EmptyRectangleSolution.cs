namespace Parlour.SudokuLib;

/// <summary>
/// All cells of a block that can take a digit lie in one row and one column. Where a link of the digit begins in that column, its other
/// end and the row cross in a cell that can't hold it: the block would be left without. The same holds with rows and columns exchanged.
/// </summary>
public sealed class EmptyRectangleSolution() : PatternSolution(SolutionType.EMPTY_RECTANGLE)
{
    public override string solutionName => GameText.SUDOKU_S_EMPTY_RECTANGLE;

    protected override bool Find() => FindInLines((candidate, line) => StrongLinks(line, candidate).Where(link => !link.IsInOneBlock)
        .SelectMany(link => link.Ways).Any(way => CheckRect(way.Head, way.Tail, candidate, line)));

    bool CheckRect(SudokuNode firstNode, SudokuNode secondNode, int candidate, AreaKind line)
    {
        var across = Across(line);
        foreach (var block in rawSudoku.GetNodes(across, firstNode.In(across)).Select(node => node.block).Distinct())
        {
            if (block == firstNode.block)
                continue;
            var marked = rawSudoku.GetNodes(AreaKind.BLOCK, block).Where(node => node.Holds(candidate)).ToList();
            var lines = marked.Where(node => node.In(across) != firstNode.In(across)).Select(node => node.In(line)).Distinct().ToList();
            var target = lines.Count == 1 ? rawSudoku.GetNodes(line, lines[0])[secondNode.In(across) - 1] : null;
            if (target?.Holds(candidate) != true)
                continue;

            chain.AddExcludeCandidate(target.index, candidate);
            chain.AddElicitCandidate(firstNode.index, candidate);
            chain.AddElicitCandidate(secondNode.index, candidate);
            marked.ForEach(node => chain.AddKeyCandidate(node.index, candidate));
            chain.AddKeyBlock(block);
            chain.AddKey(line, firstNode.In(line));
            return true;
        }
        return false;
    }
}
