namespace Parlour;

/// <summary>What lies on a board, and how hard that is to put right.</summary>
public sealed class PlumberStatistics
{
    public PlumberStatistics(PipeBoard board, int steps)
    {
        Steps = steps;
        foreach (var cell in board.pipes.Values)
            switch (cell[0].pipeType, cell.Count)
            {
                case (PipeType.STRAIGHT, 1): Straight++; break;
                case (PipeType.STRAIGHT, _): DoubleStraight++; break;
                case (PipeType.KNEED, 1): Kneed++; break;
                case (PipeType.KNEED, _): DoubleKneed++; break;
                case (PipeType.TMODE, _): TMode++; break;
                case (PipeType.START, _): Start[(int)cell[0].pipeColor]++; break;
                case (PipeType.END, _): End[(int)cell[0].pipeColor]++; break;
            }
    }

    /// <summary>The clicks to the answer, -1 without one.</summary>
    public int Steps { get; }
    public int Straight { get; }
    public int DoubleStraight { get; }
    public int Kneed { get; }
    public int DoubleKneed { get; }
    public int TMode { get; }

    /// <summary>Valves and basins by their colours.</summary>
    public int[] Start { get; } = new int[PlumberDefine.COLOR_NUM + 1];
    public int[] End { get; } = new int[PlumberDefine.COLOR_NUM + 1];

    public int All => Straight + DoubleStraight + Kneed + DoubleKneed + TMode;
    public int Difficulty => Steps + Kneed + 2 * (DoubleKneed + TMode);

    /// <summary>The counts with their labels.</summary>
    public string[] Fields =>
        [$"S:{Straight}", $"DS:{DoubleStraight}", $"K:{Kneed}", $"DK:{DoubleKneed}", $"T:{TMode}", $"ALL:{All}", $"DIF:{Difficulty}"];
}
