namespace Parlour;

/// <summary>
/// What hasty players of Weave see: the bends to corners that are missing, and how many lines each brings onto the goal. They take the
/// one that brings most, and of equal ones that of a line which doesn't lie there yet.
/// </summary>
/// <param name="model">The stage in play. It is looked at again with each question.</param>
public sealed class WeaveLineHaste(WeaveLineModel model)
{
    public readonly record struct Bend(int[] Move, int Gain);

    public WeaveLineSolver Solver { get; } = new(model);

    /// <summary>The goal's corners that no line has yet.</summary>
    public List<int> MissingCorners => [.. Solver.MissingCorners.Where(IsInReach)];

    /// <summary>All bends to these corners that are allowed.</summary>
    public List<Bend> Bends(List<int> corners) =>
        [.. from place in Enumerable.Range(0, model.lstShowLine[0].Count)
            let line = model.GetLine(model.lstShowLine[0][place])
            from to in corners
            where model.CanAddLine(0, place, to, out _)
            select new Bend([line.point1, line.point2, to], Gain(line, to))];

    /// <summary>
    /// The bends that somebody thinks of who looks at the lines, too: to a missing corner, or to another one if that brings something onto
    /// the goal, but never to where the line runs already.
    /// </summary>
    public List<Bend> SensibleBends()
    {
        var missing = MissingCorners;
        return Bends([.. Solver.Corners.Where(IsInReach)]).FindAll(bend => (bend.Gain > 0 || missing.Contains(bend.Move[2]))
            && !WeaveLineMove.Of(bend.Move).IsSplit);
    }

    /// <summary>Nobody bends the upper figure down to where its copy follows anyway.</summary>
    bool IsInReach(int corner) =>
        model.levelData.levelMode != WeaveLineLevelMode.COPY || corner <= WeaveLineModel.GetMirrorPoint(corner);

    /// <summary>Two for each line that comes to lie on the goal. One that had lain there is missed more than a new one is worth.</summary>
    int Gain(GridSegment line, int to) =>
        2 * (Count(line.point1, to) + Count(line.point2, to)) - 3 * Count(line.point1, line.point2);

    int Count(int from, int to) => Solver.IsOnGoal(from, to) ? 1 : 0;
}
