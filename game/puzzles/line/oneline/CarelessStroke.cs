namespace Parlour.OneLine;

/// <summary>
/// A stroke of somebody who begins anywhere and goes on anyhow. The more seldom it passes every edge, the more there is to find out.
/// </summary>
public sealed class CarelessStroke
{
    readonly PathData figure;
    readonly Random random;
    readonly OneLineModel model;
    /// <summary>The points from which it can succeed.</summary>
    readonly List<int> starts;

    public CarelessStroke(PathData figure, Random random)
    {
        (this.figure, this.random, model) = (figure, random, new(figure));
        // What comes to a point leaves it again, but for the first and the last.
        var points = figure.dicPointPos.Keys.ToList();
        var odd = points.FindAll(p => model.Edges.Sum(e => IsAt(e, p) || IsAt(e, Landing(p)) ? e.Uses : 0) % 2 == 1);
        starts = odd.Count > 0 ? odd : points;
    }

    /// <summary>
    /// The share of careless strokes that succeed. Where one in a thousand does, it takes long to tell. So the strokes drawn here never
    /// cut off an edge, and each counts as much as the chance that a careless player avoids that, too.
    /// </summary>
    /// <param name="enough">So many that succeed are enough to know.</param>
    public double Luck(int enough)
    {
        var (sum, plays, solved) = (0.0, 0, 0);
        for (; solved < enough && plays < enough * 10; plays++)
        {
            var chance = Draw();
            sum += chance;
            solved += chance > 0 ? 1 : 0;
        }
        return sum / plays * starts.Count / figure.dicPointPos.Count;
    }

    /// <summary>The points of a stroke that passes every edge, or null when so many tries find none.</summary>
    public List<int>? Find(int tries)
    {
        while (tries-- > 0)
            if (Draw() > 0)
                return [.. model.Points];
        return null;
    }

    /// <summary>Draws until nothing is left. Answers how likely a careless player does so from the same start, and 0 when stuck.</summary>
    double Draw()
    {
        model.Reset();
        model.ChooseStart(starts[random.Next(starts.Count)]);
        var chance = 1.0;
        while (!model.CheckIsComplete())
        {
            var all = model.Edges.FindAll(e => e.CanPassFrom(model.End)).ConvertAll(e => e.Begin + e.End - model.End);
            var good = all.FindAll(LeavesAllInReach);
            if (good.Count == 0)
                return 0;
            chance *= (double)good.Count / all.Count;
            model.TryPassPoint(good[random.Next(good.Count)]);
        }
        return chance;
    }

    /// <summary>After this step a way leads to each edge that is left.</summary>
    bool LeavesAllInReach(int next)
    {
        var from = model.End;
        model.TryPassPoint(next);
        var left = model.Edges.FindAll(e => e.Left > 0);
        var reached = new Stack<int>([model.End]);
        while (reached.TryPop(out var at))
            for (var i = left.Count - 1; i >= 0; i--)
                // A dynamic arrow may have turned by then.
                if (left[i] is var edge && (edge.CanPassFrom(at) || edge.Kind == EdgeKind.DynamicArrow && IsAt(edge, at)))
                {
                    reached.Push(Landing(edge.Begin));
                    reached.Push(Landing(edge.End));
                    left.RemoveAt(i);
                }
        model.Undo();
        model.ChooseStart(from);
        return left.Count == 0;
    }

    static bool IsAt(Edge edge, int point) => edge.Begin == point || edge.End == point;

    /// <summary>Where the stroke is once it has reached a point.</summary>
    int Landing(int point) =>
        figure.lstTransferPoint.IndexOf(point) is var at and >= 0 ? figure.lstTransferPoint[1 - at] : point;
}
