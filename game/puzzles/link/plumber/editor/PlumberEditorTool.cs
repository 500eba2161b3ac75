namespace Parlour;

/// <summary>What the editor, and the maker of levels, do to the pipes of a board.</summary>
public static class PlumberEditorTool
{
    /// <summary>Turns a cell for good: the level will start like this. Valves and basins turn too.</summary>
    public static void RotatePipe(PipeBoard board, int index)
    {
        if (board.pipes.GetValueOrDefault(index) is not { Count: <= 2 } cell)
            return;
        foreach (var pipe in cell)
            Turn(pipe, PlumberDefine.ROTETION_PER_CLICK);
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

    /// <summary>Turns every cell by anything from nothing to three quarters.</summary>
    public static void Shuffle(PipeBoard board, Random random) => Shuffle(board, () => (int)(random.NextDouble() * 3.9));

    /// <summary>Turns every cell by a quarter, to one side or the other: none lies right any more.</summary>
    public static void ShuffleSP(PipeBoard board, Random random) => Shuffle(board, () => 1 + random.NextDouble() * 1.9 < 2 ? 1 : 3);

    /// <summary>How many clicks lead to the answer; -1 without one.</summary>
    public static int AnswerStep(PipeBoard board, List<PlumberAnswerPath> answer)
    {
        if (answer.Count == 0)
            return -1;
        var nodes = from path in answer from node in path.nodes where board.pipes.ContainsKey(node.position) select node;
        return nodes.GroupBy(node => node.position).Sum(cell => cell.Min(node => Turns(board.pipes[node.position], node.rotation)) / 90);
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

    static int Turns(List<PipeModel> cell, int rotation) => cell switch
    {
        [{ pipeType: PipeType.STRAIGHT }, _] => 0,
        [_, _] => cell.Min(pipe => pipe.TurnTo(rotation)),
        [{ pipeType: PipeType.STRAIGHT }] => cell[0].TurnTo(rotation) % 180,
        _ => cell[0].TurnTo(rotation),
    };

    static void Shuffle(PipeBoard board, Func<int> draw)
    {
        // Two pipes of one cell turn together.
        foreach (var cell in board.normalPipe.GroupBy(pipe => pipe.indexInMap).ToList())
        {
            var angle = draw() * 90;
            foreach (var pipe in cell)
                Turn(pipe, angle);
        }
    }

    static void Turn(PipeModel pipe, int angle)
    {
        pipe.RotatePipe(angle);
        pipe.defaultRotation = pipe.rotation;
    }
}
