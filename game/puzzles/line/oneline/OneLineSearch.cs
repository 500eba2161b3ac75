namespace Parlour.OneLine;

/// <summary>Looks for a stroke that goes on from what is drawn and passes every edge. Its moves are the points that it touches.</summary>
public sealed class OneLineSearch(PathData figure) : WaySearch<int>
{
    readonly OneLineModel model = new(figure);

    /// <summary>
    /// A solution that begins with as much of the drawn stroke as can stay. A start alone is no work: then the known solution is
    /// better.
    /// </summary>
    public static IReadOnlyList<int> Solve(PathData figure, IReadOnlyList<int> drawn, IReadOnlyList<int> known, CancellationToken cancel) =>
        new OneLineSearch(figure).Find(drawn, cancel) is { Kept: > 1 } way ? [.. drawn.Take(way.Kept), .. way.Moves] : known;

    protected override bool IsSolved => model.CheckIsComplete();

    protected override string Key =>
        new([(char)model.End, .. model.Edges.Select(edge => (char)(edge.Left * 2 + (edge.IsReversed ? 1 : 0)))]);

    protected override List<int> Moves => [.. figure.dicPointPos.Keys.Where(point => model.CanPass(model.End, point))];

    protected override void Make(int point)
    {
        if (model.End < 0)
            model.ChooseStart(point);
        else
            model.TryPassPoint(point);
    }

    protected override void TakeBack() => model.Undo();
}
