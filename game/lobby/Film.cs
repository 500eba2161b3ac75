namespace Parlour;

/// <summary>
/// A level that solves itself before one's eyes: what lies on the board from the start, and lines that are drawn one after
/// another. Its lengths are those of the level; the board is as large as it likes.
/// </summary>
public sealed class Film
{
    /// Seconds before the first line, for all lines together, and of rest with the whole picture.
    public const float Before = 0.35f, Drawing = 2.5f, After = 0.75f, Length = Before + Drawing + After;

    readonly record struct Stroke(SKPath Path, float Width, Color Color, float Length);

    readonly List<Stroke> ground = [], lines = [], points = [];
    SKRect bounds;

    /// <summary>Begins a film on cells whose step is 1.</summary>
    public static Film OfCells(IEnumerable<SKPoint> cells)
    {
        var film = new Film();
        foreach (var cell in cells)
        {
            using var path = new SKPathBuilder();
            path.AddRoundRect(new SKRoundRect(SKRect.Create(cell.X - 0.46f, cell.Y - 0.46f, 0.92f, 0.92f), 0.14f));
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
        path.LineTo(way[^1]);
        return path.Detach();

        static SKPoint Between(SKPoint from, SKPoint to) => new(from.X + (to.X - from.X) * round, from.Y + (to.Y - from.Y) * round);
    }

    /// <summary>Something that is there from the start: a line, or with no width a filled shape.</summary>
    public Film Lay(SKPath path, float width, Color color)
    {
        ground.Add(new(path, width, color, 0));
        bounds = ground.Count == 1 ? Reach(path, width) : SKRect.Union(bounds, Reach(path, width));
        return this;
    }

    /// <summary>A point that is there from the start and lies over the lines.</summary>
    public Film Mark(SKPoint at, float size, Color color)
    {
        points.Add(new(Line(at, at), size, color, 0));
        return this;
    }

    /// <summary>A line that is drawn when all before it are done.</summary>
    public Film Then(SKPath path, float width, Color color)
    {
        using var measure = new SKPathMeasure(path);
        lines.Add(new(path, width, color, measure.Length));
        return this;
    }

    /// <summary>How many lines are complete at a time.</summary>
    public int LinesAt(float seconds)
    {
        var drawn = Drawn(seconds);
        return lines.Count(line => (drawn -= line.Length) >= -0.001f);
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

    void Draw(Painter painter, SKRect into, float seconds)
    {
        var canvas = painter.Canvas;
        var scale = Math.Min(into.Width / bounds.Width, into.Height / bounds.Height);
        canvas.Save();
        canvas.Translate(into.MidX, into.MidY);
        canvas.Scale(scale);
        canvas.Translate(-bounds.MidX, -bounds.MidY);
        foreach (var part in ground)
            canvas.DrawPath(part.Path, part.Width > 0 ? painter.Line(part.Color, part.Width) : painter.Fill(part.Color));
        var drawn = Drawn(seconds);

        foreach (var line in lines)
        {
            if (drawn <= 0)
                break;
            using var measure = new SKPathMeasure(line.Path);
            using var begun = new SKPathBuilder();
            measure.GetSegment(0, Math.Min(drawn, line.Length), begun, true);
            using var part = begun.Detach();
            DrawLine(painter, part, line, 1 / scale);
            drawn -= line.Length;
        }

        foreach (var point in points)
            canvas.DrawPath(point.Path, painter.Line(point.Color, point.Width));
        canvas.Restore();
    }

    /// <summary>A rim below, the colour, and a streak of light near the upper edge.</summary>
    static void DrawLine(Painter painter, SKPath part, Stroke line, float unit)
    {
        var canvas = painter.Canvas;
        var fill = line.Color.In(painter.Palette);
        canvas.Save();
        canvas.Translate(0, 3 * unit);
        canvas.DrawPath(part, painter.Line(Color.Mix(fill, SKColors.Black, 0.4f), line.Width));
        canvas.Restore();
        canvas.DrawPath(part, painter.Line(fill, line.Width));
        canvas.Translate(0, -line.Width * 0.24f);
        canvas.DrawPath(part, painter.Line(SKColors.White.WithAlpha(89), line.Width * 0.12f));
        canvas.Translate(0, line.Width * 0.24f);
    }

    float Drawn(float seconds) => Eases.SineInOut(Math.Clamp((seconds - Before) / Drawing, 0, 1)) * lines.Sum(line => line.Length);

    static SKRect Reach(SKPath path, float width) => SKRect.Inflate(path.TightBounds, width / 2, width / 2);
}
