using Parlour.Domino;

namespace Parlour.UI.Domino;

/// <summary>
/// A tile on screen: in a hand, in the boneyard or on the table. It is drawn for the way in which it lies, so its lip is always below.
/// </summary>
public partial class UITile
{
    /// Where its glow and its shadow may reach, as a share of the tile's short side.
    const float Reach = 0.5f;

    const byte GhostAlpha = 115;

    static readonly SKSize Upright = new(100, 200), Lying = new(200, 100);

    DominoManager tile = new(0);
    float angle = 90, halo, haloReach = 12;
    bool isOpen = true, isDim, isHeld, isGhost;
    int? set;

    public int domino_id
    {
        get => tile.domino_id;
        set
        {
            if (tile.domino_id == value)
                return;
            tile = new(value);
            Invalidate();
        }
    }

    /// <summary>Where the half with more pips lies, seen from the other: 0 is right, 90 below, 180 left and -90 above.</summary>
    public float Angle { get => angle; set => Change(ref angle, value, Invalidate); }

    /// <summary>Its pips can be seen.</summary>
    public bool IsOpen { get => isOpen; set => Change(ref isOpen, value, Invalidate); }

    /// <summary>It can't be played now.</summary>
    public bool IsDim { get => isDim; set => Change(ref isDim, value, Invalidate); }

    /// <summary>It floats over the table.</summary>
    public bool IsHeld { get => isHeld; set => Change(ref isHeld, value, Invalidate); }

    /// <summary>It only shows where a held tile would land.</summary>
    public bool IsGhost { get => isGhost; set => Change(ref isGhost, value, Invalidate); }

    /// <summary>How strongly the tile is lit as a place to join, from 0 to 1.</summary>
    public float Halo { get => halo; set => Change(ref halo, value, Invalidate); }

    /// <summary>The tile set that it always shows; null shows the chosen one.</summary>
    public int? TileSet { get => set; set => Change(ref set, value, Invalidate); }

    /// <summary>How far that light reaches, in hundredths of the tile's short side.</summary>
    public float HaloReach { get => haloReach; set => Change(ref haloReach, value, Invalidate); }

    bool IsLying => angle is 0 or 180;

    protected override float Overhang => Math.Min(Width, Height) * Reach;

    protected override void Paint(Painter painter)
    {
        var size = IsLying ? Lying : Upright;
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Scale(Width / size.Width, Height / size.Height);

        if (halo > 0)
            canvas.DrawRoundRect(SKRect.Inflate(new(0, 0, size.Width, size.Height), haloReach, haloReach), 17 + haloReach, 17 + haloReach,
                painter.Fill(painter.Palette["groundInk"].WithAlpha((byte)(halo * 150))));
        if (isHeld)
            Surfaces.Shadow(painter, new(new(0, 0, size.Width, size.Height), 18), 32, 24, 0.5f);
        else if (!isGhost)
            canvas.DrawRoundRect(new(5, 11, size.Width - 5, size.Height + 6), 18, 18, painter.Fill(SKColors.Black.WithAlpha(90)));

        var chosen = set ?? DominoShop.inst.Dominoes.Chosen;
        var name = "pictures/boards/domino" + (chosen == 0 ? "" : chosen + 1);
        Draw(painter, !isOpen ? $"{name}-back" : IsLying ? $"{name}-flat" : $"{name}-tile");
        if (isOpen)
            DrawPips(painter, name);
        if (isDim)
            canvas.DrawRoundRect(new(3, 1, size.Width - 3, size.Height - 1), 17, 17, painter.Fill(painter.Palette["tray"].WithAlpha(70)));
        if (isHeld || isGhost)
            DrawRim(painter, size);
        canvas.Restore();
    }

    /// <summary>A ring tells a held tile from the line over which it floats; its landing place has a dotted one.</summary>
    void DrawRim(Painter painter, SKSize size)
    {
        var pen = painter.Line(painter.Palette[isHeld ? "accent" : "groundInk"], isHeld ? 7 : 5);
        using var dots = isHeld ? null : SKPathEffect.CreateDash([0.1f, 11], 0);
        pen.PathEffect = dots;
        painter.Canvas.DrawRoundRect(new(5, 4, size.Width - 5, size.Height - 9), 14, 14, pen);
    }

    void DrawPips(Painter painter, string name)
    {
        var canvas = painter.Canvas;
        var (first, second) = angle is 0 or 90 ? (tile.values[0], tile.values[1]) : (tile.values[1], tile.values[0]);
        foreach (var (value, isSecond) in new[] { (first, false), (second, true) })
        {
            canvas.Save();
            if (IsLying)
                canvas.Concat(SKMatrix.CreateRotationDegrees(90, 50, 50).PostConcat(SKMatrix.CreateTranslation(isSecond ? 100 : 0, -4)));
            else
                canvas.Translate(0, isSecond ? 93 : -1);
            Draw(painter, $"{name}-pips-{value}");
            canvas.Restore();
        }
    }

    /// <summary>A line zooms all the time, so its tiles are drawn anew and stay crisp at every size.</summary>
    void Draw(Painter painter, string address)
    {
        if (Pictures.Get(address, painter.Palette) is not { Vector: { } picture })
            return;
        var paint = isGhost ? painter.Fill(SKColors.White.WithAlpha(GhostAlpha)) : painter.Alpha < 1 ? painter.Fill(SKColors.White) : null;
        painter.Canvas.DrawPicture(picture, paint);
    }

    /// <summary>A layout writes a tile as its pips and the way in which it lies, such as "35>" or "66v".</summary>
    public override bool Set(string attribute, string value)
    {
        if (attribute != "title")
            return base.Set(attribute, value);
        domino_id = DominoManager.IdOf(value[0] - '0', value[1] - '0');
        Angle = value[2] switch { '>' => 0, 'v' => 90, '<' => 180, _ => -90 };
        return true;
    }
}
