namespace Parlour;

/// <summary>The stage in play: its board, its answer, and what the water has reached since it last began to run.</summary>
public sealed class PlumberModel : ModelBase
{
    readonly HashSet<int> reached = [];

    public static PlumberModel inst => StagePlay.One<PlumberModel>();

    public PipeBoard board = new();
    /// <summary>The ways that the water takes when the stage is solved.</summary>
    public List<PlumberAnswerPath> answerPathList = [];
    /// <summary>How many ways end in basins: two in one for mixed water.</summary>
    public int endNum;
    /// <summary>Answers that the water has found since it last began to run.</summary>
    public int findedAnswer { get; private set; }
    /// <summary>Answers that a solved board has at least.</summary>
    public int answerCnt { get; private set; }
    public int mode, level;

    public int mapLength => board.mapLength;

    public void InitMap(PlumberLevelData levelData, PlumberSolver solver)
    {
        // While the pipes are made there is nothing for the water to run through.
        solver.ClearMap();
        // A new one: the last one's cells may still be on the screen, or in the editor.
        board = new() { mapLength = levelData.mapLength };
        (mode, level) = (levelData.mode, levelData.level);
        foreach (var pipe in levelData.pipeList)
            board.Add(new(pipe.pipetype, pipe.index, pipe.defaultRotation, pipe.pipecolor));
        endNum = Ends.Sum(end => PlumberSolver.IsBlendColor(end.pipeColor) ? 2 : 1);
        answerCnt = Math.Max(board.starts.Count, endNum);
        ClearFound();
        solver.BindMap(board);
    }

    public void InitAnswer(PlumberAnswerData answerData) => answerPathList = answerData.pathList;

    public PipeType GetPipeType(int index) => GetPipeModel(index) is [var first, ..] ? first.pipeType : PipeType.DEFAULT;
    public int GetPipeCount(int index) => GetPipeModel(index)?.Count ?? 0;
    public List<PipeModel>? GetPipeModel(int index) => board.pipes.GetValueOrDefault(index);

    /// <summary>The water begins to run anew.</summary>
    public void ClearFound()
    {
        findedAnswer = 0;
        reached.Clear();
    }

    /// <summary>Water of the right colour has run from the first of these cells to the last.</summary>
    public void AddFound(List<PlumberAnswerNodeData> nodes)
    {
        findedAnswer++;
        reached.Add(nodes[0].position);
        reached.Add(nodes[^1].position);
    }

    /// <summary>The cell's valve has filled a basin, or its basin was filled in its colour.</summary>
    public bool HasReached(int index) => reached.Contains(index);

    /// <summary>All basins are filled with their colour, no valve runs in vain, and no pipe is dry.</summary>
    public bool IsSolved => findedAnswer >= answerCnt && board.normalPipe.TrueForAll(pipe => pipe.pipeColor != PipeColor.WHITE)
        && board.starts.Keys.All(HasReached) && Ends.All(end => HasReached(end.indexInMap));

    IEnumerable<PipeModel> Ends => board.pipes.Values.SelectMany(cell => cell).Where(pipe => pipe.pipeType == PipeType.END);
}
