namespace Parlour;

/// <summary>Turns the pipes of a solved board away, and counts the clicks that lead back.</summary>
public static class PipeTurns
{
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
                pipe.RotateForGood(angle);
        }
    }
}
