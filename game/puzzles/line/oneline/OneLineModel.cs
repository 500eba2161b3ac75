namespace Parlour.OneLine;

/// <summary>
/// A figure in play: the path drawn so far and every rule about where it may go. It knows nothing of a screen.
/// </summary>
public sealed class OneLineModel
{
    /// <summary>Steps of a solution that a hint reveals.</summary>
    public const int TIP_ADD_NUM = 3;
    /// <summary>How near a finger comes to a point to touch it, and a line to a point to reach it on its way.</summary>
    const double TouchRadius = 0.43, MovingRadius = 0.36;

    /// <summary>One step of the path. A jump between transfer points uses no edge.</summary>
    public readonly record struct Step(int Begin, int End, Edge? Edge);

    readonly List<Step> steps = [];
    /// <summary>
    /// Where the finger was last, since a jump, an undo or a reset has left it behind. What lies between it and the path's end isn't meant
    /// then, nor the point on which it rests.
    /// </summary>
    Vector2d? left;
    Vector2d lastFinger;
    /// <summary>The finger has been at the path's end since it came down.</summary>
    bool isLeading;

    public OneLineModel(PathData pathData)
    {
        (this.pathData, Solution) = (pathData, pathData.lstResultPath!);
        // In this order the first fitting edge is taken.
        Add(EdgeKind.Arrow, pathData.dicArrowPointLink);
        Add(EdgeKind.DynamicArrow, pathData.dicDynamicArrowPointLink);
        Add(EdgeKind.DoubleArrow, pathData.dicDoublicArrowPointLink);
        Add(EdgeKind.Single, pathData.dicPointLink);
        Add(EdgeKind.Double, pathData.dicDoublePointLink);
    }

    public PathData pathData { get; }
    public List<Edge> Edges { get; } = [];
    /// <summary>
    /// The points of the stroke that hints show. When another one leads to the goal as well, the player's takes its place.
    /// </summary>
    public IReadOnlyList<int> Solution { get; private set; }
    public IReadOnlyList<Step> Steps => steps;

    /// <summary>Where the path goes on, or the chosen start; -1 when there is none.</summary>
    public int End { get; private set; } = -1;
    /// <summary>
    /// Who goes back over what is drawn draws nothing until the finger is at the path's end again, or the end has come to meet it.
    /// </summary>
    public bool IsBack { get; private set; }
    /// <summary>Steps of the solution that hints have revealed.</summary>
    public int tipCount { get; private set; }
    /// <summary>The points of the path that count against the solution: all but the far ends of jumps.</summary>
    public IEnumerable<int> Points =>
        steps.Take(1).Select(step => step.Begin).Concat(steps.Where(step => step.Edge != null).Select(step => step.End));
    public int PointCount => steps.Count == 0 ? 0 : 1 + steps.Count(s => s.Edge != null);
    /// <summary>The step of the solution that comes next, counted from 1. Who holds its start has made the first.</summary>
    public int NextStep => steps.Count == 0 && End == Solution[0] ? 2 : PointCount + 1;
    /// <summary>All that is drawn, or about to be, is the beginning of the solution.</summary>
    public bool FollowsSolution => End < 0 || (steps.Count == 0 ? End == Solution[0] : GetOldTipCount() == PointCount);

    public bool CheckIsComplete() => Edges.TrueForAll(e => e.Left == 0);

    /// <summary>The path has reached a point, also by a jump.</summary>
    public event Action<int>? Reached;

    /// <summary>An edge can be left from this point.</summary>
    public bool CheckHasLink(int point) => Edges.Exists(e => e.CanPassFrom(point));

    /// <summary>The point under a finger, or -1.</summary>
    public int PointAt(Vector2d finger)
    {
        foreach (var (point, at) in pathData.dicPointPos)
            if (Vector2d.DistanceSquared(at, finger) <= TouchRadius * TouchRadius)
                return point;
        return -1;
    }

    public void ChooseStart(int point)
    {
        if (steps.Count == 0)
            End = point;
    }

    /// <summary>The finger was lifted before anything was drawn.</summary>
    public void DropStart() => ChooseStart(-1);

    public bool CanPass(int begin, int end)
    {
        if (PointCount < tipCount)
        {
            var next = Math.Max(PointCount, 1);
            if (next >= Solution.Count || PointCount == 0 && begin != Solution[0] || end != Solution[next])
                return false;
        }
        return Edges.Exists(e => e.CanLink(begin, end));
    }

    /// <summary>Draws on to a point if the rules allow it. From a transfer point the path jumps on to its partner.</summary>
    public bool TryPassPoint(int point)
    {
        if (End < 0 || !CanPass(End, point))
            return false;
        PassPointHandle(new(End, point, Edges.Find(e => e.CanLink(End, point))));
        if (pathData.lstTransferPoint.IndexOf(point) is var at and >= 0)
            PassPointHandle(new(point, pathData.lstTransferPoint[(at + 1) % 2], null));
        return true;
    }

    /// <summary>A finger comes down. True when it has chosen where the path starts.</summary>
    public bool Touch(Vector2d finger)
    {
        (left, lastFinger, isLeading, IsBack) = (null, finger, false, false);
        if (End >= 0)
            return false;
        ChooseStart(PointAt(finger));
        return End >= 0;
    }

    /// <summary>
    /// Draws on by one point towards the finger: to one that the straight way there comes near, so that a fast finger skips
    /// nothing, or to the one below the finger.
    /// </summary>
    public bool Follow(Vector2d finger)
    {
        lastFinger = finger;
        if (End < 0 || GoesBack(finger))
            return false;
        var from = left ?? pathData.dicPointPos[End];
        var way = finger - from;
        var (next, rest) = (PointAt(finger), left == null ? -1 : PointAt(from));

        foreach (var (point, at) in pathData.dicPointPos)
        {
            var t = Vector2d.Dot(way, at - from) / way.LengthSquared;
            if (point != rest && t is >= 0 and <= 1 && Vector2d.DistanceSquared(at, from + way * t) <= MovingRadius * MovingRadius
                && CanPass(End, point))
            {
                next = point;
                break;
            }
        }

        if (next != rest && TryPassPoint(next))
        {
            left = steps[^1] is { Edge: null } jump ? pathData.dicPointPos[jump.Begin] : null;
            isLeading = left == null;
            return true;
        }

        if (left != null)
            left = finger;
        return false;
    }

    /// <summary>
    /// Notices a finger that has followed a drawn line back from the path's end. One on its way along a free line only passes by.
    /// </summary>
    bool GoesBack(Vector2d finger)
    {
        var (at, end) = (PointAt(finger), pathData.dicPointPos[End]);
        if (at == End)
            (isLeading, IsBack) = (true, false);
        else if (isLeading && !CanPass(End, at)
            && steps.Exists(s => s.Edge != null && ((s.Begin, s.End) == (at, End) || (s.Begin, s.End) == (End, at)))
            && !pathData.dicPointPos.Any(next => CanPass(End, next.Key)
                && new Segment2d(end, next.Value).GetDistanceSquared(finger, out _) < TouchRadius * TouchRadius))
            IsBack = true;
        return IsBack;
    }

    /// <summary>Takes back a step, together with the jump that followed it. False when there is none.</summary>
    public bool Undo()
    {
        if (steps.Count == 0)
            return false;
        Step last;
        do
        {
            last = steps[^1];
            steps.RemoveAt(steps.Count - 1);
            SwitchDynamicArrowDirection(last.End);
            last.Edge?.UndoOneLink();
        }
        while (last.Edge == null);

        (End, IsBack, isLeading, left) = (steps.Count == 0 ? -1 : last.Begin, false, false, lastFinger);
        return true;
    }

    /// <summary>The points of the path that are right and that hints cover. A single one isn't drawn yet.</summary>
    public int Kept => Math.Min(GetOldTipCount(), tipCount) is > 1 and var kept ? kept : 0;

    /// <summary>Clears the path, but for what is kept.</summary>
    public void Reset() => Clear(Kept);

    /// <summary>Reveals a solution up to one of its steps, and keeps what was drawn right.</summary>
    public void AddTip(IReadOnlyList<int> solution, int step)
    {
        (Solution, tipCount) = (solution, step);
        Clear(GetOldTipCount());
    }

    /// <summary>The steps that the player sees already, drawn or revealed.</summary>
    public IReadOnlyList<int> Seen => [.. PointCount < tipCount ? Solution.Take(tipCount) : Points];

    /// <summary>How many points of the solution the path follows from its start; the start itself always counts.</summary>
    public int GetOldTipCount() => Math.Max(1, CountRight(Solution));

    int CountRight(IReadOnlyList<int> solution) => Points.Zip(solution).TakeWhile(pair => pair.First == pair.Second).Count();

    void Clear(int kept)
    {
        steps.Clear();
        Edges.ForEach(e => e.Reset());
        (End, IsBack, isLeading, left) = (kept < 2 ? -1 : Solution[0], false, false, lastFinger);
        foreach (var point in Solution.Take(kept).Skip(1))
            TryPassPoint(point);
    }

    void PassPointHandle(Step step)
    {
        steps.Add(step);
        step.Edge?.ReduceOneLink();
        SwitchDynamicArrowDirection(step.End);
        End = step.End;
        Reached?.Invoke(step.End);
    }

    /// <summary>Arriving where a dynamic arrow was drawn from turns it, also when it is used up.</summary>
    void SwitchDynamicArrowDirection(int point)
    {
        foreach (var edge in Edges)
            if (edge.Kind == EdgeKind.DynamicArrow && edge.Begin == point)
                edge.SwitchDirection();
    }

    void Add(EdgeKind kind, Dictionary<int, List<int>> links)
    {
        foreach (var (begin, ends) in links)
            Edges.AddRange(ends.Select(end => new Edge(kind, begin, end)));
    }
}
