namespace Parlour;

/// <summary>Turns the pipes of the stage in play: by clicks, by a reset, by hints. After each the water runs once.</summary>
public sealed class PlumberTool
{
    readonly PlumberModel _plumberModel;
    readonly PlumberSolver solver;
    bool isInited;

    public PlumberTool() : this(PlumberModel.inst, PlumberSolver.Inst) { }

    public PlumberTool(PlumberModel model, PlumberSolver solver)
    {
        (_plumberModel, this.solver) = (model, solver);
        solver.AnswerFound += model.AddFound;
        // Only now is it known that nothing is dry, and that no basin was forgotten.
        solver.Traced += () =>
        {
            if (model.IsSolved)
                model.SendEvent(PlumberEvent.ACCESS_ALL_ANSWER);
        };
    }

    public static PlumberTool inst => StagePlay.One<PlumberTool>();

    /// <summary>Connects the stage with the message bus. What was found before is forgotten before the water runs.</summary>
    public void Init()
    {
        if (isInited)
            return;
        isInited = true;
        Message.AddListener(MsgType.REQUEST_REFRESH_MAP, _ => _plumberModel.ClearFound(), this);
        solver.Init();
    }

    /// <summary>Lets the water run on a board that no game plays.</summary>
    public void Refresh()
    {
        _plumberModel.ClearFound();
        solver.RefreshMap();
    }

    /// <summary>A quarter turn of everything in a cell. Valves, basins and empty cells stay.</summary>
    public void RotatePipeModel(int index, bool isClickRotate)
    {
        if (_plumberModel.GetPipeModel(index) is not { } cell || cell[0].IsValveOrBasin)
            return;
        Turn(cell, PlumberDefine.ROTETION_PER_CLICK);
        if (isClickRotate && cell[0].rotation == cell[0].defaultRotation)
            Message.Send(MsgType.ROTATE_ONE_CIRCLE);
    }

    public void ResetPipeRotation()
    {
        _plumberModel.board.normalPipe.ForEach(pipe => pipe.RotateTo(pipe.defaultRotation, false));
        PipeModel.RequestRefresh();
    }

    /// <summary>Turns one more way of the answer as it must be. False when all lie so.</summary>
    public bool TrySetAnswer()
    {
        var tip = FindTip(_plumberModel.answerPathList, _ => false);
        Turn(tip);
        return tip.Count > 0;
    }

    /// <summary>
    /// How a hint wants pipes to lie: all that were told and lie otherwise again, or else the way of the answer with the most to turn.
    /// </summary>
    public List<PlumberAnswerNodeData> FindTip(List<PlumberAnswerPath> answer, Predicate<PlumberAnswerNodeData> isTold)
    {
        var back = answer.SelectMany(path => path.nodes).Where(IsUnsolved).Select(Look).Where(node => isTold(node)).ToList();
        if (back.Count > 0)
            return back;

        var ways = answer.Where(path => path.nodes.Exists(IsUnsolved)).OrderBy(path => path.nodes.Count(IsUnsolved)).ToList();
        // What others turn as well needs no hint of its own. The shortest go first, so that the longest are left.
        foreach (var way in ways.ToArray())
            if (way.nodes.TrueForAll(node => !IsUnsolved(node)
                || ways.Exists(other => other != way && other.nodes.Exists(shared => shared.position == node.position))))
                ways.Remove(way);
        var tip = ways.LastOrDefault()?.nodes.ConvertAll(Look) ?? [];
        // If a single pipe were left, it comes along: nobody needs a hint for that.
        var left = answer.SelectMany(path => path.nodes).Where(IsUnsolved).Select(Look).Except(tip).ToList();
        return left.Count == 1 ? [.. tip, .. left] : tip;
    }

    /// <summary>How the pipes lie on those ways of an answer that are right once a hint has turned its own.</summary>
    public IEnumerable<PlumberAnswerNodeData> FindRight(List<PlumberAnswerPath> answer, List<PlumberAnswerNodeData> tip) =>
        answer.Where(path => path.nodes.TrueForAll(node => !IsUnsolved(node) || tip.Contains(Look(node))))
            .SelectMany(path => path.nodes).Select(Look);

    /// <summary>Turns cells as an answer has them, but for those that look like that already.</summary>
    /// <returns>The cells that have turned.</returns>
    public List<int> Turn(List<PlumberAnswerNodeData> nodes)
    {
        var wrong = nodes.FindAll(IsUnsolved);
        foreach (var node in wrong)
        {
            var cell = _plumberModel.GetPipeModel(node.position)!;
            var turn = cell[0].TurnTo(node.rotation) % PipeBoard.GetCoincideRotation(cell);
            cell.ForEach(pipe => pipe.RotatePipe(turn, false));
        }
        PipeModel.RequestRefresh();
        return wrong.ConvertAll(node => node.position);
    }

    /// <summary>The answer wants these cells otherwise than they lie.</summary>
    public bool IsUnsolved(int index) =>
        _plumberModel.answerPathList.Exists(path => path.nodes.Exists(node => node.position == index && IsUnsolved(node)));

    /// <summary>The same node for all answers in which its pipes look the same.</summary>
    PlumberAnswerNodeData Look(PlumberAnswerNodeData node) => _plumberModel.GetPipeModel(node.position) is { } cell
        ? node with { rotation = node.rotation % PipeBoard.GetCoincideRotation(cell) } : node;

    /// <summary>The cell neither lies as the answer says nor looks as if it did.</summary>
    bool IsUnsolved(PlumberAnswerNodeData node) => _plumberModel.GetPipeModel(node.position) is { } cell && !cell[0].IsValveOrBasin
        && cell[0].TurnTo(node.rotation) % PipeBoard.GetCoincideRotation(cell) != 0;

    static void Turn(List<PipeModel> cell, int angle)
    {
        foreach (var pipe in cell)
            pipe.RotatePipe(angle, pipe == cell[^1]);
    }
}
