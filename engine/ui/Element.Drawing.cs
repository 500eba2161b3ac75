using SkiaSharp;

namespace Parlour.Engine;

/// <summary>
/// How an element reaches the screen. Each one remembers what it covered when it was last drawn, so a change draws
/// only the old and the new place again.
/// </summary>
public partial class Element
{
    static readonly SKRect Everything = SKRect.Create(-1e6f, -1e6f, 2e6f, 2e6f);

    bool changed = true, changedBelow;
    bool isKept;
    Tween? glide;
    SKImage? kept;
    SKPoint keptCorner;
    float keptScale;
    Palette? keptPalette;

    /// <summary>What the branch covered when it was last drawn, in root units.</summary>
    internal SKRect Covered { get; private set; }

    /// <summary>The player has it before their eyes: a change there can be followed.</summary>
    internal bool IsInPicture => !Covered.IsEmpty && (Parent?.IsInPicture ?? IsOnStage);

    /// <summary>How far the drawing may reach beyond the element's area, for shadows and lips.</summary>
    protected virtual float Overhang => 0;

    /// <summary>What the element itself draws, in its own coordinates.</summary>
    protected virtual SKRect DrawnArea => SKRect.Inflate(Area, Overhang, Overhang);

    /// <summary>Draws the element itself; its children follow.</summary>
    protected virtual void Paint(Painter painter) { }

    /// <summary>
    /// Keeps the branch as a picture while it only moves, fades or grows as a whole: worth it for a window on its way,
    /// not for what changes inside.
    /// </summary>
    public bool IsKept
    {
        get => isKept;
        set
        {
            if (isKept == value)
                return;
            isKept = value;
            ForgetKept();
            Placed();
        }
    }

    /// <summary>A state that exists only on the way to the screen; touches and code meet the true one.</summary>
    public Motion? Motion { get; private set; }

    /// <summary>Several screens have it: while one arrives it stands already where the last one had it, too.</summary>
    public bool IsShared { get; set; }

    /// <summary>Shows the element otherwise than it is, for instance lower and paler while it arrives.</summary>
    public void Show(Motion? motion)
    {
        if (Motion == motion)
            return;
        Motion = motion;
        Placed();
    }

    /// <summary>Where the picture is now, also on its way, in root units.</summary>
    public SKRect ShownArea => LocalToGlobal(Matrix.Invert().PreConcat(ShownMatrix).MapRect(Area));

    /// <summary>
    /// Lets the picture travel here from where the element was, while touches and code meet it in its new place already.
    /// </summary>
    /// <param name="before">What it covered, in root units.</param>
    /// <param name="seconds">How long that takes.</param>
    /// <param name="ease">How it moves; it slows down at its end by default.</param>
    public Tween GlideFrom(SKRect before, float seconds, Ease? ease = null)
    {
        glide?.Kill();
        var (from, to) = (Parent!.GlobalToLocal(before), Parent.GlobalToLocal(LocalToGlobal(Area)));
        var (x, y, scale) = (from.MidX - to.MidX, from.MidY - to.MidY, to.Width > 0 ? from.Width / to.Width : 1);
        void Step(float t) => Show(t >= 1 ? null : new(x * (1 - t), y * (1 - t), scale + (1 - scale) * t));
        Step(0);
        return glide = Tween.Run(Step, seconds).By(ease ?? Eases.CubicOut).Unscaled().For(this);
    }

    /// <summary>The element looks different.</summary>
    public void Invalidate()
    {
        ForgetKept();
        Placed();
    }

    /// <summary>The element looks the same but stands elsewhere, or appears, or fades.</summary>
    protected virtual void Placed()
    {
        changed = true;
        // What is out of sight and was before, such as a wheel that turns on a hidden page, leaves the pictures around it alone.
        if (IsOutOfSight)
            return;
        for (var at = Parent; at != null; at = at.Parent)
        {
            if (at.IsOutOfSight || at.changedBelow && at.kept == null)
                break;
            at.changedBelow = true;
            at.ForgetKept();
        }
    }

    SKMatrix ShownMatrix => Motion is { } m
        ? Way(m).PreConcat(Matrix).PreConcat(SKMatrix.CreateScale(m.Scale, m.Scale, width / 2, height / 2))
        : Matrix;

    /// <summary>It leads a whole page from pixel to pixel: its tiles, which stand on whole ones by themselves, would tremble.</summary>
    SKMatrix Way(Motion m) => this is Component && m.Scale == 1
        ? SKMatrix.CreateTranslation(App.Stage.OnPixels(m.X), App.Stage.OnPixels(m.Y))
        : SKMatrix.CreateTranslation(m.X, m.Y);

    /// <summary>What the element itself covers, without children, in its parent's coordinates.</summary>
    internal SKRect DrawnInParent => ShownMatrix.MapRect(DrawnArea);

    bool IsOutOfSight => !IsDrawn && Covered.IsEmpty;

    bool IsDrawn => IsShown && alpha > 0 && Motion is not { Alpha: 0 } && scaleX != 0 && scaleY != 0;

    /// <summary>Collects what must be drawn again, in root units, and learns what this branch covers now.</summary>
    internal void Collect(SKMatrix parent, SKRect clip, List<SKRect> damage)
    {
        if (!changed && !changedBelow)
            return;
        var before = Covered;

        // Below a kept branch the places are those of its picture, so it counts as one piece.
        var wasChanged = changed || isKept;
        changed = changedBelow = false;
        if (!IsDrawn)
        {
            if (!before.IsEmpty)
                damage.Add(before);
            Covered = SKRect.Empty;
            return;
        }

        var matrix = parent.PreConcat(ShownMatrix);
        if (!wasChanged)
        {
            Covered = CoverChildren(matrix, clip, damage, Own(matrix, clip));
            return;
        }

        Covered = Cover(parent, clip);
        if (!before.IsEmpty)
            damage.Add(before);
        if (!Covered.IsEmpty)
            damage.Add(Covered);
    }

    /// <summary>Learns what a whole branch covers.</summary>
    internal SKRect Cover(SKMatrix parent, SKRect clip)
    {
        changed = changedBelow = false;
        if (!IsDrawn)
            return Covered = SKRect.Empty;
        var matrix = parent.PreConcat(ShownMatrix);
        return Covered = CoverBelow(matrix, clip, Own(matrix, clip));
    }

    SKRect Own(SKMatrix matrix, SKRect clip)
    {
        var own = matrix.MapRect(DrawnArea);
        return own.IntersectsWith(clip) ? SKRect.Intersect(own, clip) : SKRect.Empty;
    }

    /// <summary>Adds what the children cover.</summary>
    internal virtual SKRect CoverBelow(SKMatrix matrix, SKRect clip, SKRect own) => own;

    /// <summary>Collects damage among the children and answers what the branch covers then.</summary>
    internal virtual SKRect CoverChildren(SKMatrix matrix, SKRect clip, List<SKRect> damage, SKRect own) => own;

    /// <summary>Draws the branch, as far as it reaches into the damaged rectangle.</summary>
    internal void Draw(Painter painter, SKRect damage)
    {
        if (!IsDrawn || !Covered.IntersectsWith(damage) || painter.Ground == this)
            return;
        var canvas = painter.Canvas;
        var (fade, palette) = (painter.Alpha, painter.Palette);
        painter.Alpha *= alpha * (Motion?.Alpha ?? 1) * (Group?.FadeAll ?? 1);
        canvas.Save();
        canvas.Concat(ShownMatrix);

        if (isKept)
            DrawKept(painter);
        else
            DrawAll(painter, damage);

        canvas.Restore();
        (painter.Alpha, painter.Palette) = (fade, palette);
    }

    internal virtual void DrawAll(Painter painter, SKRect damage) => Paint(painter);

    void DrawKept(Painter painter)
    {
        if (kept == null || keptScale != painter.Scale || keptPalette != painter.Palette)
        {
            var reach = OnPixels(SKRect.Intersect(CoverBelow(SKMatrix.Identity, Everything, DrawnArea), SKRect.Inflate(Area, 700, 700)),
                painter.Scale);
            kept?.Dispose();
            (kept, keptCorner) = (Capture(painter.Palette, painter.Scale, reach), reach.Location);
            (keptScale, keptPalette) = (painter.Scale, painter.Palette);
        }
        painter.Draw(kept, keptCorner);
    }

    /// <summary>Draws the branch into a picture of its own, for masks and for what must outlast it.</summary>
    public SKImage Capture(Palette palette, float scale, SKRect area)
    {
        CoverBelow(SKMatrix.Identity, Everything, DrawnArea);
        var (width, height) = ((int)MathF.Ceiling(area.Width * scale), (int)MathF.Ceiling(area.Height * scale));
        var picture = Bands.Make(Math.Max(1, width), Math.Max(1, height), canvas =>
        {
            canvas.Scale(scale);
            canvas.Translate(-area.Left, -area.Top);
            using var painter = new Painter(canvas, scale, area) { Palette = palette };
            DrawAll(painter, Everything);
        });
        // The children now know their places in this picture; on the stage they have to learn theirs anew.
        if (!isKept)
            Placed();
        return picture;
    }

    /// <summary>
    /// An area that begins on a whole pixel of the stage: what is drawn into a picture of it lands there as it does on the screen.
    /// </summary>
    internal SKRect OnPixels(SKRect area, float scale)
    {
        var corner = LocalToGlobal(area.Location);
        return area with { Left = area.Left - Part(corner.X), Top = area.Top - Part(corner.Y) };

        float Part(float at) => at - MathF.Floor(at * scale) / scale;
    }

    /// <summary>Gives back the pictures that are kept here and below.</summary>
    internal virtual void ForgetPictures() => ForgetKept();

    void ForgetKept()
    {
        kept?.Dispose();
        kept = null;
    }
}

/// <summary>How an element appears while it is on its way: moved, scaled round its middle, and faded.</summary>
public sealed record Motion(float X = 0, float Y = 0, float Scale = 1, float Alpha = 1);
