namespace Parlour;

/// <summary>
/// Lets the water run. From every valve it follows all open ways, depth first, and colours the pipes that it passes. Whenever it
/// comes to a basin it says so: as an answer when the pipe before the basin carries the basin's colour; at a basin for mixed water
/// otherwise as an access, which becomes an answer when another valve's water gives that pipe the right colour.
/// </summary>
public sealed class PlumberSolver
{
    /// So often water may go on from a cell before it counts as a ring.
    const int MostVisits = 2;

    readonly List<PlumberAnswerNodeData> trace = [];
    readonly Dictionary<int, int> _pathTag = [];
    readonly List<(List<PlumberAnswerNodeData> Nodes, PipeColor Color)> _waitingPath = [];
    readonly List<PipeModel> _caller = [];
    PipeBoard? board;

    public static PlumberSolver Inst => StagePlay.One<PlumberSolver>();

    /// <summary>Water has found a basin of its colour. The list goes on changing: whoever keeps the way copies it.</summary>
    public event Action<List<PlumberAnswerNodeData>>? AnswerFound;
    public event Action<List<PlumberAnswerNodeData>>? AccessFound;

    /// <summary>All water has run as far as it can.</summary>
    public event Action? Traced;

    bool isInited;

    /// <summary>From now on every turn of a pipe lets the water run, and what it finds goes out on the message bus.</summary>
    public void Init()
    {
        if (isInited)
            return;
        isInited = true;
        Message.AddListener(MsgType.REQUEST_REFRESH_MAP, _ => RefreshMap(), this);
        AnswerFound += nodes => Message.Send(MsgType.FIND_ONE_ANSWER_PATH, nodes);
        AccessFound += nodes => Message.Send(MsgType.FIND_ONE_ACCESS_PATH, nodes);
    }

    /// <summary>Takes a board as it is now. Cells that are filled later it doesn't know.</summary>
    public void BindMap(PipeBoard map) => board = map.Copy();

    public void ClearMap()
    {
        board = null;
        ClearWaitingPath();
        trace.Clear();
    }

    public void RefreshMap()
    {
        if (board == null)
            return;
        ClearWaitingPath();
        board.normalPipe.ForEach(pipe => pipe.ClearColor());
        foreach (var (cell, start) in board.starts)
        {
            _pathTag.Clear();
            trace.Clear();
            var exit = Enum.GetValues<PlumberDirection>().First(start.IsExitOpen);
            DFS(exit, cell, start.pipeColor, start);
        }
        Traced?.Invoke();
    }

    /// <summary>Water leaves a cell through one of its sides.</summary>
    void DFS(PlumberDirection exitNum, int currentPos, PipeColor startColor, PipeModel currentPipe)
    {
        _pathTag[currentPos] = _pathTag.GetValueOrDefault(currentPos) + 1;
        trace.Add(new(currentPos, currentPipe.rotation));
        var cells = new Cells(board!.mapLength, board.mapLength);
        var next = exitNum switch
        {
            PlumberDirection.UP => cells.From(currentPos, 0, -1),
            PlumberDirection.RIGHT => cells.From(currentPos, 1, 0),
            PlumberDirection.DOWN => cells.From(currentPos, 0, 1),
            _ => cells.From(currentPos, -1, 0),
        };
        // The node stays: a way may name cells of a branch that was tried before.
        if (next < 0 || _pathTag.GetValueOrDefault(next) > MostVisits)
            return;

        var entry = (PlumberDirection)(((int)exitNum + 2) % 4);
        foreach (var pipe in board.pipes.GetValueOrDefault(next) ?? [])
        {
            if (pipe.pipeType == PipeType.START)
                return;
            if (!pipe.IsExitOpen(entry))
                continue;
            if (pipe.pipeType == PipeType.END)
            {
                Reach(pipe, currentPipe);
                continue;
            }
            pipe.AddColor(startColor);
            foreach (var exit in pipe.GetOtherExits(entry))
                DFS(exit, next, startColor, pipe);
        }

        if (trace.Count > 0)
            trace.RemoveAt(trace.Count - 1);
    }

    /// <summary>The water of a pipe runs into a basin.</summary>
    void Reach(PipeModel end, PipeModel from)
    {
        var isAnswer = from.pipeColor == end.pipeColor;
        if (!isAnswer && !IsBlendColor(end.pipeColor))
            return;
        trace.Add(new(end.indexInMap, end.rotation));
        if (isAnswer)
        {
            AnswerFound?.Invoke(trace);
            return;
        }
        _waitingPath.Add(([.. trace], end.pipeColor));
        from.AddListener(PlumberEvent.PIPE_COLOR_CHANGE, OnPipeColorChange);
        _caller.Add(from);
        AccessFound?.Invoke(trace);
    }

    public static bool IsBlendColor(PipeColor color) => color is PipeColor.PURPLE or PipeColor.YELLOW or PipeColor.CYAN;

    void OnPipeColorChange(object? param)
    {
        var pipe = (PipeModel)param!;
        for (var i = 0; i < _waitingPath.Count;)
        {
            var (nodes, color) = _waitingPath[i];
            if (nodes[^2].position != pipe.indexInMap || color != pipe.pipeColor)
            {
                i++;
                continue;
            }
            _waitingPath.RemoveAt(i);
            AnswerFound?.Invoke(nodes);
        }
    }

    void ClearWaitingPath()
    {
        _waitingPath.Clear();
        _caller.ForEach(pipe => pipe.RemoveListener(PlumberEvent.PIPE_COLOR_CHANGE, OnPipeColorChange));
        _caller.Clear();
    }
}
