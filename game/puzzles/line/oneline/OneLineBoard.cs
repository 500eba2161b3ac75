using Parlour.UI.OneLine;

namespace Parlour.OneLine;

public enum PointType { NORMAL, DYNAMIC, TRANSFER }

/// <summary>The figure on the table. Its points and lines show whatever the stroke has become when they are told to look.</summary>
sealed class OneLineBoard
{
    readonly Component area;
    readonly OneLineModel model;
    readonly string game;
    readonly Dictionary<int, UIOneLinePoint> points = [];
    readonly List<Action> edges = [];
    readonly List<(OneLineModel.Step Step, UIPassLine Line)> lines = [];
    readonly UIMovingLine moving;
    readonly UIBeginPosEffect marker;

    /// <param name="game">The palette's name for the game's colours.</param>
    public OneLineBoard(Component area, OneLineModel model, string game)
    {
        (this.area, this.model, this.game) = (area, model, game);
        foreach (var edge in model.Edges.OrderBy(e => e.Kind))
            AddEdge(edge);
        moving = Add(UIMovingLine.CreateInstance());
        moving.imgStar.GetController("game")!.SelectedPage = game;
        moving.Visible = false;
        marker = Add(UIBeginPosEffect.CreateInstance());
        var figure = model.pathData;

        foreach (var point in figure.dicPointPos.Keys)
        {
            var type = figure.dicDynamicArrowPointLink[point].Count > 0 ? PointType.DYNAMIC : figure.lstTransferPoint.Contains(point)
                ? PointType.TRANSFER : PointType.NORMAL;
            points[point] = Add(UIOneLinePoint.CreateInstance());
            points[point].InitPosData(Place(point), type);
        }

        Refresh();
    }

    public IEnumerable<UIOneLinePoint> Points => points.Values;
    public UIOneLinePoint this[int point] => points[point];

    public Vector2d ToLevel(SKPoint pointer) => Vector2d.FromStage(area.GlobalToLocal(pointer));
    public SKPoint Place(int point) => model.pathData.dicPointPos[point].ToStage();

    /// <summary>Shows what the stroke has become.</summary>
    /// <param name="finger">Where the finger is that draws it.</param>
    public void Refresh(SKPoint? finger = null)
    {
        edges.ForEach(show => show());
        // A double edge shows itself how often it was drawn.
        var drawn = model.Steps.Where(s => s.Edge is { Uses: 1 }).ToList();
        var kept = lines.Zip(drawn).TakeWhile(pair => pair.First.Step == pair.Second).Count();
        lines.Skip(kept).ToList().ForEach(gone => gone.Line.Dispose());
        lines.RemoveRange(kept, lines.Count - kept);
        foreach (var step in drawn.Skip(kept))
            lines.Add((step, DrawPassLine(step, finger)));

        foreach (var (index, point) in points)
        {
            point.path.SelectedPage = index == model.End ? "end" : model.Steps.Any(s => s.Begin == index || s.End == index) ? "passed"
                : "free";
            point.cFirst.SelectedPage = model.Steps is [var first, ..] && first.Begin == index ? "yes" : "no";
        }
        marker.Visible = model.End >= 0;
        if (model.End >= 0 && Place(model.End) is var end && (marker.X != end.X || marker.Y != end.Y))
        {
            marker.MoveTo(end.X, end.Y);
            marker.lianjie.Play();
        }
    }

    /// <summary>Stretches a line from the path's end to the finger that draws it.</summary>
    public void ShowFinger(SKPoint pointer)
    {
        moving.Visible = model.End >= 0 && !model.IsBack;
        if (!moving.Visible)
            return;
        Stretch(moving, Place(model.End), area.GlobalToLocal(pointer));
        // It ends at the ring round the finger, which may cover all of it.
        moving.imgLine.Visible = moving.imgLine.Height > 0;
    }

    public void HideFinger() => moving.Visible = false;

    public void ShowHit(int point) => points[point].ShowHitEffect($"@{game}.lacquer");

    /// <summary>Rings go out from all points: the board is clear again.</summary>
    public void ShowReset()
    {
        foreach (var point in points.Values)
            point.chongzhi.Play();
    }

    /// <summary>The points jump one after another in the order in which the stroke came by.</summary>
    public void ShowSolved()
    {
        HideFinger();
        marker.Visible = false;
        foreach (var (point, i) in model.Steps.Select(s => s.End).Prepend(model.Steps[0].Begin).Distinct().Select((p, i) => (p, i)))
            points[point].jiesu.Play(1, i * 0.5f / points.Count);
    }

    void AddEdge(Edge edge)
    {
        Component line = edge.Kind switch
        {
            EdgeKind.Single => UIOneLineLine.CreateInstance(),
            EdgeKind.Double => UIDoubleLinkLine.CreateInstance(),
            EdgeKind.Arrow => UIArrowLine.CreateInstance(),
            EdgeKind.DynamicArrow => UIDynamicArrowLine.CreateInstance(),
            _ => UIDoubleArrowLine.CreateInstance(),
        };

        Stretch(Add(line), Place(edge.Begin), Place(edge.End));
        // Every kind turns a page with each use.
        var used = (line.GetController("ctrlPass") ?? line.GetController("ctrlLink"))!;
        edges.Add(() => used.SelectedIndex = edge.Uses - edge.Left);
        if (line is UIDynamicArrowLine turning)
            edges.Add(() => turning.ctrlDirection.SelectedIndex = edge.IsReversed ? 1 : 0);
    }

    /// <summary>
    /// The line of a step runs from point to point, below everything else. One that a finger leads is as long already; to a point that is
    /// only touched it grows.
    /// </summary>
    UIPassLine DrawPassLine(OneLineModel.Step step, SKPoint? finger)
    {
        var line = Add(UIPassLine.CreateInstance());
        area.SetChildIndex(line, 0);
        var (from, way) = (Place(step.Begin), Place(step.End) - Place(step.Begin));
        var led = 0f;
        if (moving.Visible && finger is { } pointer && area.GlobalToLocal(pointer) - from is var reach)
            led = Math.Clamp((reach.X * way.X + reach.Y * way.Y) / way.LengthSquared, 0, 1);
        Tween.To(() => led, Reach, 1, 0.12f * (1 - led)).For(line);
        Reach(led);
        return line;

        void Reach(float share) => Stretch(line, from, from + new SKPoint(way.X * share, way.Y * share));
    }

    T Add<T>(T widget) where T : Component
    {
        area.AddChild(widget);
        if (widget.GetController("game") is { } look)
            look.SelectedPage = game;
        return widget;
    }

    /// <summary>Lines hang from their top centre, so they are turned there towards their end.</summary>
    static void Stretch(Component line, SKPoint from, SKPoint to)
    {
        line.MoveTo(from.X, from.Y);
        line.Height = SKPoint.Distance(from, to);
        line.Rotation = float.RadiansToDegrees(MathF.Atan2(from.X - to.X, to.Y - from.Y));
    }
}
