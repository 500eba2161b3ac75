namespace Parlour.OneLine;

/// <summary>
/// A figure in play: the path drawn so far and every rule about where it may go. It knows nothing of a screen.
/// </summary>
public sealed class Stroke
{
    /// <summary>Steps of the solution that a hint reveals.</summary>
    public const int TIP_ADD_NUM = 3;

    readonly List<int> path = [];

    public Stroke(PathData figure)
    {
        Figure = figure;
        // In this order the first fitting edge is taken.
        Add(EdgeKind.Arrow, figure.dicArrowPointLink);
        Add(EdgeKind.DynamicArrow, figure.dicDynamicArrowPointLink);
        Add(EdgeKind.DoubleArrow, figure.dicDoublicArrowPointLink);
        Add(EdgeKind.Single, figure.dicPointLink);
        Add(EdgeKind.Double, figure.dicDoublePointLink);
    }

    public PathData Figure { get; }
    public List<Edge> Edges { get; } = [];
    List<int> Solution => Figure.lstResultPath!;

    /// <summary>The points in the order in which they were reached; a jump adds both points of its pair.</summary>
    public IReadOnlyList<int> Path => path;
    /// <summary>Where the path goes on, or the chosen start; -1 when there is none.</summary>
    public int End { get; private set; } = -1;
    /// <summary>Steps of the solution that hints have revealed.</summary>
    public int TipCount { get; private set; }
    /// <summary>Points of the path that count against the solution: all but the far ends of jumps.</summary>
    public int StepCount { get; private set; }
    /// <summary>Every move has to follow the solution.</summary>
    public bool IsGuided { get; set; }

    public bool IsComplete => Edges.TrueForAll(e => e.Left == 0);

    /// <summary>A point was reached, with whether the path jumped there.</summary>
    public event Action<int, bool>? Reached;

    public bool IsTransfer(int point) => Figure.lstTransferPoint.Contains(point);

    /// <summary>An edge can be left from this point.</summary>
    public bool CheckHasLink(int point) => Edges.Exists(e => e.CanPassFrom(point));

    public void ChooseStart(int point)
    {
        if (path.Count == 0)
            End = point;
    }

    /// <summary>The finger was lifted before anything was drawn.</summary>
    public void DropStart()
    {
        if (path.Count == 0)
            End = -1;
    }

    public bool CanPass(int begin, int end)
    {
        if (IsGuided || StepCount < TipCount)
        {
            var step = Math.Max(StepCount - 1, 0);
            if (Solution.Count < step + 2 || StepCount == 0 && begin != Solution[0] || end != Solution[step + 1])
                return false;
        }
        return Edges.Exists(e => e.CanLink(begin, end));
    }

    /// <summary>Draws on to a point if the rules allow it. From a transfer point the path jumps on to its partner.</summary>
    public bool TryPassPoint(int point)
    {
        if (End < 0 || !CanPass(End, point))
            return false;
        Pass(point);
        if (Figure.lstTransferPoint.IndexOf(point) is var at and >= 0)
            Pass(Figure.lstTransferPoint[(at + 1) % 2]);
        return true;
    }

    /// <summary>Takes back a step, together with the jump that followed it. False when there is none.</summary>
    public bool Undo()
    {
        if (path.Count < 2)
            return false;
        bool wasJump;
        do
        {
            var (begin, end) = (path[^2], path[^1]);
            wasJump = IsJump(begin, end);
            TurnArrows(end);
            path.RemoveAt(path.Count - 1);
            if (!wasJump)
                Edges.Find(e => e.Left < e.Uses && e.Joins(begin, end))?.GiveBack();
            if (path.Count == 1)
                path.Clear();
            if (!wasJump)
                StepCount = path.Count == 0 ? 0 : StepCount - 1;
            End = path.Count == 0 ? -1 : begin;
        }
        while (wasJump && path.Count > 1);
        return true;
    }

    /// <summary>Clears the path, but for the part of the solution that is right and that hints cover.</summary>
    public void Reset() => Clear(Math.Min(GetOldTipCount(), TipCount));

    /// <summary>Reveals further steps, and keeps what was drawn right. False when everything is revealed.</summary>
    public bool AddTip()
    {
        if (TipCount >= Solution.Count)
            return false;
        var right = GetOldTipCount();
        var startsRight = path.Count > 0 && path[0] == Solution[0];
        TipCount = (startsRight ? Math.Max(right, TipCount) : TipCount) + TIP_ADD_NUM;
        Clear(right);
        return true;
    }

    /// <summary>
    /// How many points of the solution the path follows from its start. What lies behind a jump isn't compared.
    /// </summary>
    public int GetOldTipCount()
    {
        var right = 1;
        if (path.Count == 0 || path[0] != Solution[0])
            return right;
        for (var i = 0; i + 1 < path.Count; i++)
            if (!IsTransfer(path[i]))
            {
                if (right >= Solution.Count || path[i + 1] != Solution[right])
                    return right;
                right++;
            }
        return right;
    }

    void Clear(int kept)
    {
        path.Clear();
        Edges.ForEach(e => e.Reset());
        (End, StepCount) = (-1, 0);
        if (kept < 2)
            return;
        End = Solution[0];
        foreach (var point in Solution.Take(kept).Skip(1))
            TryPassPoint(point);
    }

    bool IsJump(int begin, int end) => begin != end && IsTransfer(begin) && IsTransfer(end);

    void Pass(int point)
    {
        var begin = End;
        if (path.Count == 0)
        {
            path.Add(begin);
            StepCount++;
        }
        path.Add(point);
        var isJump = IsJump(begin, point);
        if (!isJump)
        {
            StepCount++;
            Edges.Find(e => e.CanLink(begin, point))?.Use();
        }
        TurnArrows(point);
        End = point;
        Reached?.Invoke(point, isJump);
    }

    /// <summary>Arriving where a dynamic arrow was drawn from turns it, also when it is used up.</summary>
    void TurnArrows(int point)
    {
        foreach (var edge in Edges)
            if (edge.Kind == EdgeKind.DynamicArrow && edge.Begin == point)
                edge.Turn();
    }

    void Add(EdgeKind kind, Dictionary<int, List<int>> links)
    {
        foreach (var (begin, ends) in links)
            Edges.AddRange(ends.Select(end => new Edge(kind, begin, end)));
    }
}
