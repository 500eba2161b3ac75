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

    float time;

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
        var canvas = painter.Canvas;
        canvas.DrawOval(new SKPoint(Cell - 3, Cell / 2), new SKSize(17, 50), painter.Fill("@c7Rim"));
        canvas.DrawOval(new SKPoint(Cell - 4, Cell / 2), new SKSize(12, 43), painter.Fill("@c7"));
        var strength = MathF.Sin(time * MathF.PI);
        for (var i = 0; i < Sparks; i++)
        {
            var way = (time * 2 + (float)i / Sparks) % 1;
            var height = (i * 3 % Sparks - Sparks / 2) * 11f;
            var radius = (4.5f * MathF.Sin(way * MathF.PI) + 0.5f) * strength;
            canvas.DrawCircle(Cell * (0.35f + 0.6f * way), Cell / 2 + height * (1 - way * 0.4f), radius, painter.Fill("#E4DBFF"));
        }
    }
}
