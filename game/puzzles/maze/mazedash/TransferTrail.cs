namespace Parlour;

/// <summary>
/// The mouth of a used teleporter: the snake ends in it, and now and then light flows in. It is drawn for a snake that goes to the right.
/// </summary>
sealed class TransferTrail : Graph, IDrawable
{
    const int Sparks = 7;
    /// So many seconds light flows, and so many it rests.
    const float Flow = 2.8f, Rest = 6;
    const float Cell = UI.MazeDash.UIMazeDashPlayFrame.CellSize;

    /// The colours of the two pairs as in their pictures: the whirl's rim, its ring and its light.
    static readonly (string Rim, string Ring, string Light)[] Pairs =
        [("#3D2B82", "#7A62CC", "#E4DBFF"), ("#7F2F12", "#D9683A", "#FFE6D2")];

    float time;

    /// <summary>The teleporter is one of the second pair.</summary>
    public bool IsSecondPair { get; set; }

    public TransferTrail()
    {
        Touchable = false;
        PivotX = 0.5f;
        PivotY = 0.5f;
        Color = Color.Clear;
        Content = this;
        Resize(Cell, Cell);
        Tween.Sequence().Append(Tween.Run(t =>
        {
            time = t;
            Invalidate();
        }, Flow).By(Eases.Linear)).Pause(Rest).Loop(-1).For(this);
    }

    SKRect IDrawable.Bounds => new(0, -4, Cell + 18, Cell + 4);

    void IDrawable.Draw(Painter painter)
    {
        var (canvas, (rim, ring, light)) = (painter.Canvas, Pairs[IsSecondPair ? 1 : 0]);
        canvas.DrawOval(new SKPoint(Cell - 3, Cell / 2), new SKSize(17, 50), painter.Fill(rim));
        canvas.DrawOval(new SKPoint(Cell - 4, Cell / 2), new SKSize(12, 43), painter.Fill(ring));
        var strength = MathF.Sin(time * MathF.PI);
        for (var i = 0; i < Sparks; i++)
        {
            var way = (time * 2 + (float)i / Sparks) % 1;
            var height = (i * 3 % Sparks - Sparks / 2) * 11f;
            var radius = (4.5f * MathF.Sin(way * MathF.PI) + 0.5f) * strength;
            canvas.DrawCircle(Cell * (0.35f + 0.6f * way), Cell / 2 + height * (1 - way * 0.4f), radius, painter.Fill(light));
        }
    }
}
