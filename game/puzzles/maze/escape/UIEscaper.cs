namespace Parlour.UI.Escape;

/// <summary>A bar on the board. It follows the finger along its line and settles on whole cells.</summary>
public partial class UIEscaper
{
    const int Edge = EscapeDef.BLOCK_EDGE;
    /// Pieces reach over their cells on all sides.
    const float Overlap = 4;
    /// So much of the next cell a bar has to cover to go there.
    const float Threshold = 0.35f;

    EscapeModel _model = null!;

    public Escaper escaper { get; private set; } = null!;

    bool IsHorizontal => escaper.direction == MoveDirection.Horizontal;

    /// <summary>Shows a bar where it lies, and lets it be dragged there.</summary>
    public void Init(EscapeModel model, Escaper bar)
    {
        (_model, escaper, IsDraggable) = (model, bar, true);
        Build(isShadow: false);
        ReFitPosFromIndex();
    }

    /// <summary>Shows where a step of a hint leads a bar.</summary>
    public void InitShadow(EscapeModel model, Escaper bar, int firstCell)
    {
        // Its pieces overlap, which only shows when each shines through by itself.
        _model = model;
        escaper = bar;
        Touchable = false;
        Alpha = 0.4f;
        IsKept = true;
        Build(isShadow: true);
        MoveTo(CornerOf(firstCell));
    }

    public void ReFitPosFromIndex() => MoveTo(CornerOf(escaper.curBlockIdxs[0]));

    /// <summary>On its way home it can be taken where it is seen, too.</summary>
    public override Element? Hit(SKPoint point) =>
        base.Hit(point) ?? (Motion != null && ShownArea.Contains(LocalToGlobal(point)) ? this : null);

    /// <summary>Keeps the bar between its neighbours while it is dragged.</summary>
    public void UpdateDragBounds()
    {
        var run = _model.GetRectIndxs(escaper.index);
        var (from, to) = (CornerOf(run[0]), CornerOf(run[^1]));
        DragBounds = Parent!.LocalToGlobal(IsHorizontal ? new SKRect(from.X, from.Y, to.X + Edge, from.Y)
            : new SKRect(from.X, from.Y, from.X, to.Y + Edge));
    }

    /// <summary>
    /// Lets the bar glide to the nearest cells, a little further on in the way that it was dragged. It lies there at once, so the next
    /// bar can be taken while this one still moves.
    /// </summary>
    public void ReFitIndexFromPos()
    {
        var (start, dragged) = (CornerOf(escaper.curBlockIdxs[0]), ShownArea);
        var (before, now) = IsHorizontal ? (start.X, X) : (start.Y, Y);
        if (now == before)
        {
            // The board may have grown under the finger, and then its line has shifted.
            ReFitPosFromIndex();
            return;
        }

        var slot = MathF.Floor(now / Edge);
        if (now / Edge - slot > (now > before ? Threshold : 1 - Threshold))
            slot++;
        var way = (int)slot - (int)before / Edge;
        var step = IsHorizontal ? 1 : _model.map.width;
        escaper.curBlockIdxs = [.. escaper.curBlockIdxs.Select(cell => cell + way * step)];

        ReFitPosFromIndex();
        GlideFrom(dragged, Math.Abs(now - slot * Edge) / Edge * EscapeDef.BLOCK_MOVE_PER_DURATION, Eases.QuartOut);
    }

    SKPoint CornerOf(int cell)
    {
        var (row, col) = EscapeTool.GetRowCol(cell, _model.map.width);
        return new((col - 1) * Edge, (row - 1) * Edge);
    }

    void MoveTo(SKPoint at) => MoveTo(at.X, at.Y);

    /// <summary>Lays all lips first: those of the upper pieces would else lie over the lower ones.</summary>
    void Build(bool isShadow)
    {
        var count = escaper.rawBlockIdxs.Count;
        Resize(IsHorizontal ? count * Edge : Edge, IsHorizontal ? Edge : count * Edge);
        var (color, lip) = escaper.color switch
        {
            EscapeColor.Red => ("red", (Color)"#5E1229"),
            EscapeColor.Yellow => ("yellow", "#9C7848"),
            _ => ("green", "#3F6559"),
        };
        for (var i = 0; i < count && !isShadow; i++)
            Add($"lip-{Piece(i)}", i).Color = lip;
        for (var i = 0; i < count; i++)
            Add($"{color}-{Piece(i)}", i);
        for (var i = 0; i < count && !isShadow; i++)
            if (Sign(i) is { } sign)
                Add(sign, i);

        Picture Add(string name, int index)
        {
            var picture = AddChild(new Picture { Address = $"pictures/puzzles/escape#{name}" });
            picture.Resize(Edge + Overlap * 2, Edge + Overlap * 2);
            picture.MoveTo((IsHorizontal ? index * Edge : 0) - Overlap, (IsHorizontal ? 0 : index * Edge) - Overlap);
            return picture;
        }
    }

    string Piece(int index)
    {
        var place = index == 0 ? 0 : index == escaper.rawBlockIdxs.Count - 1 ? 2 : 1;
        return IsHorizontal ? new[] { "H_left", "H_mid", "H_right" }[place] : new[] { "V_up", "V_mid", "V_down" }[place];
    }

    /// <summary>Arrows at both ends; on the red bar a ring at the end that faces the exit.</summary>
    string? Sign(int index)
    {
        var (isFirst, isLast) = (index == 0, index == escaper.rawBlockIdxs.Count - 1);
        if (!isFirst && !isLast)
            return null;
        if (escaper.escape)
            return isFirst == _model.map.mapOut < escaper.rawBlockIdxs[index] ? "Circle" : null;
        return IsHorizontal ? isFirst ? "Left" : "Right" : isFirst ? "Up" : "Down";
    }
}
