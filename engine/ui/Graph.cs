using SkiaSharp;

namespace Parlour.Engine;

public enum Form { Rectangle, Ellipse, Polygon }

/// <summary>
/// A drawn shape: rectangle, ellipse or polygon, plain or as one of the look's surfaces. It can also hold something that
/// draws itself, which then takes part in order, clipping and fading.
/// </summary>
public class Graph : Element, IColored
{
    Form form;
    Surface surface;
    Color color = "@surface", lineColor = Color.Clear;
    Color? lipColor;
    float lineWidth, lip = 7;
    float[] radii = [0, 0, 0, 0];
    SKPoint[] points = [];
    bool isHeld, isDashed;
    IDrawable? content;

    public Form Form { get => form; set => Change(ref form, value, Invalidate); }
    public Surface Surface { get => surface; set => Change(ref surface, value, Invalidate); }
    public Color Color { get => color; set => Change(ref color, value, Invalidate); }
    public Color LineColor { get => lineColor; set => Change(ref lineColor, value, Invalidate); }
    public float LineWidth { get => lineWidth; set => Change(ref lineWidth, value, Invalidate); }
    public bool IsDashed { get => isDashed; set => Change(ref isDashed, value, Invalidate); }

    /// <summary>The height of a tile's lip, below the graph's own area.</summary>
    public float Lip { get => surface == Surface.Tile ? lip : 0; set => Change(ref lip, value, Invalidate); }

    /// <summary>By default a tile's lip has the palette's colour that belongs to the face, such as primaryLip to primary.</summary>
    public Color? LipColor { get => lipColor; set => Change(ref lipColor, value, Invalidate); }

    /// <summary>The corners' radii from the upper left, clockwise.</summary>
    public float[] Radii { get => radii; set => Change(ref radii, value, Invalidate); }
    public float Radius { get => radii[0]; set => Radii = [value, value, value, value]; }

    /// <summary>The polygon's corners in the graph's own coordinates; it may be concave.</summary>
    public SKPoint[] Points
    {
        get => points;
        set
        {
            points = value;
            form = Form.Polygon;
            Invalidate();
        }
    }

    /// <summary>A held piece floats over everything and casts its shadow far below.</summary>
    public bool IsHeld { get => isHeld; set => Change(ref isHeld, value, Invalidate); }

    /// <summary>Something that draws itself inside the graph. It ends with the graph if it can be disposed.</summary>
    public IDrawable? Content { get => content; set => Change(ref content, value, Invalidate); }

    public void DrawEllipse(Color fill) => (Form, Color) = (Form.Ellipse, fill);

    public void DrawPolygon(SKPoint[] corners, Color fill)
    {
        Points = corners;
        Color = fill;
    }

    protected override SKRect DrawnArea
    {
        get
        {
            var area = form == Form.Polygon && points.Length > 0 ? Bounds(points) : Area;
            if (surface == Surface.Table)
                area = SKRect.Create(-4000, -4000, 8000, 8000);
            var reach = surface is Surface.Tile or Surface.Card || isHeld ? Surfaces.Reach + lip : lineWidth / 2 + 2;
            area.Inflate(reach, reach);
            return content == null ? area : SKRect.Union(area, content.Bounds);
        }
    }

    /// <summary>
    /// The outline of a shape that is nothing but full colour; null for any other. Such a mask cuts like scissors, without the layers
    /// that make others slow.
    /// </summary>
    internal SKPath? SolidOutline(Palette palette, SKMatrix parent)
    {
        if (surface != Surface.Plain || lineWidth > 0 || isHeld || content != null || !IsShown || Alpha < 1 || Motion != null
            || color.In(palette).Alpha < 255)
            return null;
        using var path = Outline();
        var outline = new SKPath();
        path.Transform(parent.PreConcat(Matrix), outline);
        return outline;
    }

    internal override bool Covers(SKPoint point)
    {
        using var outline = Outline();
        return outline.Contains(point.X, point.Y);
    }

    SKPath Outline()
    {
        using var path = new SKPathBuilder();
        using var rectangle = RoundRect();
        if (form == Form.Rectangle)
            path.AddRoundRect(rectangle);
        else if (form == Form.Ellipse)
            path.AddOval(Area);
        else
            path.AddPoly(points, true);
        return path.Detach();
    }

    SKRoundRect RoundRect()
    {
        var shape = new SKRoundRect();
        shape.SetRectRadii(Area, [.. radii.Select(r => new SKPoint(r, r))]);
        return shape;
    }

    protected override void Paint(Painter painter)
    {
        var canvas = painter.Canvas;
        var fill = color.In(painter.Palette);
        if (form == Form.Rectangle)
        {
            using var shape = RoundRect();
            if (isHeld)
                Surfaces.Shadow(painter, shape, 26, 18, 0.5f);
            if (fill.Alpha > 0 || surface != Surface.Plain)
                Surfaces.Paint(painter, surface, shape, fill, surface == Surface.Tile ? Edge(painter.Palette) : default);
            if (lineWidth > 0 && surface != Surface.Tile)
                canvas.DrawRoundRect(shape, Pen(painter));
        }
        else
        {
            using var shape = Outline();
            if (fill.Alpha > 0)
                canvas.DrawPath(shape, painter.Fill(fill));
            if (lineWidth > 0)
                canvas.DrawPath(shape, Pen(painter));
        }

        content?.Draw(painter);
    }

    public override bool Set(string attribute, string value)
    {
        switch (attribute)
        {
            case "form": Form = Enum.Parse<Form>(value, true); return true;
            case "look": Surface = Enum.Parse<Surface>(value, true); return true;
            case "fill": Color = value; return true;
            case "lineColor": LineColor = value; return true;
            case "line": LineWidth = Number(value); return true;
            case "dashed": IsDashed = bool.Parse(value); return true;
            case "lip": Lip = Number(value); return true;
            case "lipFill": LipColor = Color.Parse(value); return true;
            case "held": IsHeld = bool.Parse(value); return true;
            case "radius":
                var numbers = Property.Read(value);
                Radii = numbers.Length == 4 ? numbers : [numbers[0], numbers[0], numbers[0], numbers[0]];
                return true;
            case "points":
                Points = [.. value.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Property.Read)
                    .Select(p => new SKPoint(p[0], p[1]))];
                return true;
            default: return base.Set(attribute, value);
        }
    }

    protected override void OnDispose()
    {
        (content as IDisposable)?.Dispose();
        base.OnDispose();
    }

    static SKRect Bounds(SKPoint[] points) => new(points.Min(p => p.X), points.Min(p => p.Y), points.Max(p => p.X), points.Max(p => p.Y));

    SKColor LipFor(Palette palette)
    {
        var found = lipColor is { } own ? own.In(palette)
            : color.Token is { } token && palette.Has(token + "Lip") ? palette[token + "Lip"] : palette["lip"];
        // One that lets light through shades the tile itself, not what lies beneath.
        return Color.Mix(color.In(palette), found.WithAlpha(255), found.Alpha / 255f);
    }

    TileEdge Edge(Palette palette) => new(LipFor(palette), lip, Parent is Button button && button.Face == this ? button.Sink : 0,
        Parent is { Enabled: false }, lineColor.In(palette), lineWidth);

    SKPaint Pen(Painter painter)
    {
        var pen = painter.Line(lineColor, lineWidth);
        if (isDashed)
            pen.PathEffect = SKPathEffect.CreateDash([lineWidth * 4, lineWidth * 4], 0);
        return pen;
    }
}
