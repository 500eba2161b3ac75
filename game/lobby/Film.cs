namespace Parlour;

/// <summary>
/// A level that solves itself before one's eyes: what lies on the board from the start, lines that are drawn one after another, and
/// pieces that go their ways. Its lengths are those of the level; the board is as large as it likes.
/// </summary>
public sealed class Film
{
    /// Seconds before the first step, for all steps together, and of rest with the whole picture.
    public const float Before = 0.35f, Drawing = 2.5f, After = 0.75f, Length = Before + Drawing + After;

    readonly record struct Stroke(SKPath Path, float Width, Color Color);

    /// <summary>A line that grows, a shape that spreads, or a piece that moves on. They go the same way in the same time.</summary>
    readonly record struct Step(Stroke Line, int Piece, SKPoint By, float Begin, float Length, SKRect From = default, SKRect To = default)
    {
        public float End => Begin + Length;
        public float DoneAt(float gone) => Length > 0 ? Math.Clamp((gone - Begin) / Length, 0, 1) : 1;
    }

    readonly List<Stroke> ground = [], pieces = [], points = [];
    readonly List<Step> steps = [];
    SKRect bounds;

    /// <summary>Begins a film on cells whose step is 1.</summary>
    public static Film OfCells(IEnumerable<SKPoint> cells)
    {
        var film = new Film();
        foreach (var cell in cells)
        {
            using var path = new SKPathBuilder();
            using var shape = new SKRoundRect(SKRect.Create(cell.X - 0.46f, cell.Y - 0.46f, 0.92f, 0.92f), 0.14f);
            path.AddRoundRect(shape);
            film.Lay(path.Detach(), 0, "@cell");
        }
        return film;
    }

    public static SKPath Line(params SKPoint[] points)
    {
        using var path = new SKPathBuilder();
        path.AddPoly(points, false);
        return path.Detach();
    }

    /// <summary>A way through cells, rounded where it turns.</summary>
    public static SKPath Bend(SKPoint[] way)
    {
        const float round = 1 / 3f;
        using var path = new SKPathBuilder();
        path.MoveTo(way[0]);
        for (var i = 1; i < way.Length - 1; i++)
        {
            path.LineTo(Between(way[i], way[i - 1]));
            path.QuadTo(way[i], Between(way[i], way[i + 1]));
        }
        // A way of a single cell needs some length to be seen.
        path.LineTo(way.Length > 1 ? way[^1] : new(way[0].X + 0.001f, way[0].Y));
        return path.Detach();

        static SKPoint Between(SKPoint from, SKPoint to) => new(from.X + (to.X - from.X) * round, from.Y + (to.Y - from.Y) * round);
    }

    /// <summary>Something that is there from the start: a line, or with no width a filled shape.</summary>
    public Film Lay(SKPath path, float width, Color color)
    {
        ground.Add(new(path, width, color));
        bounds = ground.Count == 1 ? Reach(path, width) : SKRect.Union(bounds, Reach(path, width));
        return this;
    }

    /// <summary>A point that is there from the start and lies over the lines.</summary>
    public Film Mark(SKPoint at, float size, Color color)
    {
        points.Add(new(Line(at, at), size, color));
        return this;
    }

    /// <summary>A piece that can be moved. They are numbered as they come, from 0, and are seen on the ground only.</summary>
    public Film Put(SKPath shape, Color color)
    {
        pieces.Add(new(shape, 0, color));
        return this;
    }

    /// <summary>A line that is drawn when all before it is done. One of several parts leaps from each to the next.</summary>
    public Film Then(SKPath path, float width, Color color) =>
        Add(path, width, color, steps.Select(step => step.End).DefaultIfEmpty().Max());

    /// <summary>A line that is drawn beside the one before it.</summary>
    public Film Beside(SKPath path, float width, Color color) => Add(path, width, color, steps[^1].Begin);

    /// <summary>A shape that spreads when all before it is done. It is seen within a rectangle that grows into another.</summary>
    public Film Spread(SKPath shape, SKRect from, SKRect to, Color color)
    {
        var begin = steps.Select(step => step.End).DefaultIfEmpty().Max();
        steps.Add(new(new(shape, 0, color), -1, default, begin, to.Width - from.Width + to.Height - from.Height, from, to));
        return this;
    }

    /// <summary>A piece moves on when all before it is done.</summary>
    public Film Then(int piece, SKPoint by)
    {
        steps.Add(new(default, piece, by, steps.Select(step => step.End).DefaultIfEmpty().Max(), by.Length));
        return this;
    }

    /// <summary>How many steps are complete at a time.</summary>
    public int StepsAt(float seconds)
    {
        var gone = Gone(seconds);
        return steps.Count(step => step.End <= gone + 0.001f);
    }

    /// <summary>Draws the film at a time. It comes and goes softly.</summary>
    public void Play(Painter painter, SKRect into, float seconds)
    {
        var light = Math.Clamp(Math.Min(seconds, Length - seconds) * 5, 0, 1);
        using var fade = new SKPaint { Color = SKColors.White.WithAlpha((byte)(255 * light)) };
        painter.Canvas.SaveLayer(fade);
        Draw(painter, into, seconds);
        painter.Canvas.Restore();
    }

    Film Add(SKPath path, float width, Color color, float begin)
    {
        using var measure = new SKPathMeasure(path);
        var length = measure.Length;
        while (measure.NextContour())
            length += measure.Length;
        steps.Add(new(new(path, width, color), -1, default, begin, length));
        return this;
    }

    void Draw(Painter painter, SKRect into, float seconds)
    {
        var (canvas, gone) = (painter.Canvas, Gone(seconds));
        var scale = Math.Min(into.Width / bounds.Width, into.Height / bounds.Height);
        canvas.Save();
        canvas.Translate(into.MidX, into.MidY);
        canvas.Scale(scale);
        canvas.Translate(-bounds.MidX, -bounds.MidY);
        foreach (var part in ground)
            canvas.DrawPath(part.Path, part.Width > 0 ? painter.Line(part.Color, part.Width) : painter.Fill(part.Color));

        canvas.Save();
        canvas.ClipRect(bounds);
        foreach (var (number, piece) in pieces.Index())
        {
            var way = steps.Where(step => step.Piece == number).Aggregate(default(SKPoint), (way, step) =>
                new(way.X + step.By.X * step.DoneAt(gone), way.Y + step.By.Y * step.DoneAt(gone)));
            canvas.Save();
            canvas.Translate(way.X, way.Y);
            DrawRaised(painter, piece.Path, piece, 1 / scale);
            canvas.Restore();
        }
        canvas.Restore();

        foreach (var step in steps.Where(step => step.Piece < 0 && step.Begin < gone))
        {
            if (step.Line.Width == 0)
            {
                DrawSpread(painter, step, step.DoneAt(gone), 1 / scale);
                continue;
            }
            using var part = Begun(step.Line.Path, step.Length * step.DoneAt(gone));
            DrawRaised(painter, part, step.Line, 1 / scale);
        }

        foreach (var point in points)
            canvas.DrawPath(point.Path, painter.Line(point.Color, point.Width));
        canvas.Restore();
    }

    /// <summary>The first so many units of a line.</summary>
    static SKPath Begun(SKPath path, float length)
    {
        using var measure = new SKPathMeasure(path);
        using var begun = new SKPathBuilder();
        do
        {
            measure.GetSegment(0, Math.Min(length, measure.Length), begun, true);
            length -= measure.Length;
        }
        while (length > 0 && measure.NextContour());
        return begun.Detach();
    }

    static void DrawSpread(Painter painter, Step step, float done, float unit)
    {
        float Between(float a, float b) => a + (b - a) * done;
        var (from, to, rim) = (step.From, step.To, 3 * unit);
        painter.Canvas.Save();
        painter.Canvas.ClipRect(new(Between(from.Left, to.Left), Between(from.Top, to.Top),
            Between(from.Right, to.Right), Between(from.Bottom, to.Bottom) + rim));
        DrawRaised(painter, step.Line.Path, step.Line, unit);
        painter.Canvas.Restore();
    }

    /// <summary>A rim below, the colour, and on lines a streak of light near the upper edge.</summary>
    static void DrawRaised(Painter painter, SKPath shape, Stroke look, float unit)
    {
        var (canvas, fill) = (painter.Canvas, look.Color.In(painter.Palette));
        canvas.Save();
        canvas.Translate(0, 3 * unit);
        Draw(Color.Mix(fill, SKColors.Black, 0.4f));
        canvas.Restore();
        Draw(fill);
        if (look.Width == 0)
            return;
        canvas.Translate(0, -look.Width * 0.24f);
        canvas.DrawPath(shape, painter.Line(SKColors.White.WithAlpha(89), look.Width * 0.12f));
        canvas.Translate(0, look.Width * 0.24f);

        void Draw(SKColor color) => canvas.DrawPath(shape, look.Width > 0 ? painter.Line(color, look.Width) : painter.Fill(color));
    }

    float Gone(float seconds) =>
        Eases.SineInOut(Math.Clamp((seconds - Before) / Drawing, 0, 1)) * steps.Select(step => step.End).DefaultIfEmpty().Max();

    static SKRect Reach(SKPath path, float width) => SKRect.Inflate(path.TightBounds, width / 2, width / 2);
}
