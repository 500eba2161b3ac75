namespace Parlour;

/// <summary>
/// The mouth of a used teleporter: the snake ends in it, and light keeps flowing in. It is drawn for a snake that goes to the right.
/// </summary>
sealed class TransferTrail : Graph, IDrawable
{
    const int Sparks = 7;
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
        Tween.Run(t =>
        {
            time = t;
            Invalidate();
        }, 1.4f).By(Eases.Linear).Loop(-1).For(this);
    }

    SKRect IDrawable.Bounds => new(0, -4, Cell + 18, Cell + 4);

    void IDrawable.Draw(Painter painter)
    {
        var canvas = painter.Canvas;
        canvas.DrawOval(new SKPoint(Cell - 3, Cell / 2), new SKSize(17, 50), painter.Fill("@c7Rim"));
        canvas.DrawOval(new SKPoint(Cell - 4, Cell / 2), new SKSize(12, 43), painter.Fill("@c7"));
        for (var i = 0; i < Sparks; i++)
        {
            var way = (time + (float)i / Sparks) % 1;
            var height = (i * 3 % Sparks - Sparks / 2) * 11f;
            canvas.DrawCircle(Cell * (0.35f + 0.6f * way), Cell / 2 + height * (1 - way * 0.4f), 4.5f * MathF.Sin(way * MathF.PI) + 0.5f,
                painter.Fill("#E4DBFF"));
        }
    }
}
