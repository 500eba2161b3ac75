namespace Parlour;

/// <summary>A level that is being made: its board, the ways that its water has found, and what is chosen in the palette.</summary>
public sealed class PlumberEditorModel : ModelBase
{
    public PlumberEditorModel() => Message.AddListener(MsgType.FIND_ONE_ANSWER_PATH, OnAnswerPathFind);

    public static PlumberEditorModel inst => App.One<PlumberEditorModel>();

    public PipeBoard board = new();
    public List<PlumberAnswerPath> answerPathList = [];
    public int modeNum = 1, levelNum = 1;
    /// <summary>A click on a cell empties it instead of turning it.</summary>
    public bool isClearMode;
    /// <summary>How many ways end in basins.</summary>
    public int endNum;

    public PipeType selectedPipe { get; private set; }
    /// <summary>How many pipes a click lays: two in a double cell.</summary>
    public int num { get; private set; }
    public PipeColor color { get; private set; }
    public int startColorTemp { get; private set; } = 1;
    public int endColorTemp { get; private set; } = 1;

    /// <summary>Chooses what is laid next, and says so.</summary>
    public string SelectPipe(PipeType type, int count)
    {
        (selectedPipe, num) = (type, count);
        return $"Pipe: {type}, colour: {color}, count: {count}";
    }

    /// <summary>Ordinary pipes are laid dry.</summary>
    public void ClearSelectedPipeColor(PipeType type)
    {
        if (type != selectedPipe)
            color = PipeColor.WHITE;
    }

    public void IncStartColorIndex() => startColorTemp = Math.Min(startColorTemp + 1, PlumberDefine.COLOR_NUM);
    public void DecStartColorIndex() => startColorTemp = Math.Max(startColorTemp - 1, 1);
    public void IncEndColorIndex() => endColorTemp = Math.Min(endColorTemp + 1, PlumberDefine.COLOR_NUM);
    public void DecEndColorIndex() => endColorTemp = Math.Max(endColorTemp - 1, 1);
    public void UseStartColor() => color = (PipeColor)startColorTemp;
    public void UseEndColor() => color = (PipeColor)endColorTemp;

    public void AddPipe(PipeModel pipe)
    {
        board.Add(pipe);
        if (pipe.pipeType == PipeType.END)
            endNum++;
    }

    public void RemovePipe(int index)
    {
        if (board.pipes.GetValueOrDefault(index) is [{ pipeType: PipeType.END }, ..])
            endNum--;
        board.Remove(index);
    }

    public void ClearMapInfo()
    {
        board.Clear();
        endNum = 0;
    }

    /// <summary>Takes the level that the game has just read; both then work on the same board.</summary>
    public void BindEditorMap(PlumberModel model) => (board, endNum) = (model.board, model.endNum);

    /// <summary>Puts the cells in their order, drops those outside the map, and lets the water run.</summary>
    public string UpdateMapAndTest(int cells)
    {
        var ordered = new PipeBoard { mapLength = board.mapLength };
        foreach (var pipe in Enumerable.Range(0, cells).SelectMany(cell => board.pipes.GetValueOrDefault(cell) ?? []))
            ordered.Add(pipe);
        board = ordered;
        return TestResult();
    }

    /// <summary>Lets the water run through the level; the ways that it finds are collected.</summary>
    public string TestResult()
    {
        if (board.starts.Count == 0)
            return "There is no valve yet";
        if (board.normalPipe.Count == 0)
            return "There is no ordinary pipe yet";
        PlumberSolver.Inst.ClearMap();
        PlumberSolver.Inst.BindMap(board);
        PlumberSolver.Inst.RefreshMap();
        return "The water has run";
    }

    public void ClearAnswer() => answerPathList.Clear();

    /// <summary>How many ways the collected ones lack to be an answer.</summary>
    public int MissingWays => Math.Max(board.starts.Count, endNum) - answerPathList.Count;

    /// <summary>Writes the collected ways as the level's answer, if there are enough.</summary>
    public string CreateAnswerData()
    {
        if (MissingWays > 0)
            return $"The answer lacks {MissingWays} ways";
        PlumberSaveTool.inst.SaveAnswerData(new() { mode = modeNum, level = levelNum, pathList = [.. answerPathList] });
        return "Saved";
    }

    /// <summary>Writes the board as the level's start.</summary>
    public void CreateLevelData() => PlumberSaveTool.inst.SaveLevelData(new()
    {
        mode = modeNum, level = levelNum, mapLength = board.mapLength, pipeList = board.ToData(),
    });

    /// <summary>The solver goes on with its list, so the way is copied.</summary>
    void OnAnswerPathFind(object? obj) => answerPathList.Add(new([.. (List<PlumberAnswerNodeData>)obj!]));
}
