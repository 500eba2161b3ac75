namespace Parlour.OneLine;

/// <summary>Looks for a stroke that goes on from what is drawn and passes every edge. Its moves are the points that it touches.</summary>
public sealed class OneLineSearch(PathData figure) : WaySearch<int>
{
    readonly OneLineModel model = new(figure);

    protected override int StartMoves => 1;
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
