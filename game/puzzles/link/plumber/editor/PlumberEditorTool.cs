namespace Parlour;

/// <summary>What the editor does to the pipes of a board.</summary>
public static class PlumberEditorTool
{
    /// <summary>Turns a cell for good: the level will start like this. Valves and basins turn too.</summary>
    public static void RotatePipe(PipeBoard board, int index)
    {
        if (board.pipes.GetValueOrDefault(index) is not { Count: <= 2 } cell)
            return;
        foreach (var pipe in cell)
            pipe.RotateForGood(PlumberDefine.ROTETION_PER_CLICK);
    }

    /// <summary>Exchanges what lies in two cells. Each pipe keeps its direction.</summary>
    public static void SwapPipeModelIndex(PipeBoard board, int index1, int index2)
    {
        board.pipes.Remove(index1, out var cell1);
        board.pipes.Remove(index2, out var cell2);
        foreach (var (cell, index) in new[] { (cell1, index2), (cell2, index1) })
            if (cell != null)
            {
                board.pipes[index] = cell;
                cell.ForEach(pipe => pipe.indexInMap = index);
            }
    }

    /// <summary>Turns the pipes as the answer has them. What the level starts with stays.</summary>
    public static void SetAnswer(PipeBoard board, List<PlumberAnswerPath> answer)
    {
        foreach (var node in answer.SelectMany(path => path.nodes))
        {
            if (board.pipes.GetValueOrDefault(node.position) is not { } cell)
            {
                Log.Error($"The answer names the cell {node.position}, which is empty.");
                return;
            }
            if (cell is [{ pipeType: PipeType.STRAIGHT }, _])
                continue;
            var turn = cell[0].TurnTo(node.rotation) % (cell.Count == 1 ? 360 : 180);
            cell.ForEach(pipe => pipe.RotatePipe(turn));
        }
    }
}
