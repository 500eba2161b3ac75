namespace Parlour;

/// <summary>What flies off a wall when a snake breaks it. It is gone after <see cref="Seconds"/>.</summary>
sealed class WallBurst : Component
{
    public const float Seconds = 0.6f;
    const int Shards = 9, Kinds = 3;
    const float Size = 44;

    public WallBurst()
    {
        Touchable = false;
        for (var i = 0; i < Shards; i++)
        {
            var shard = AddChild(new Picture { Address = $"pictures/puzzles/maze#shard-{i % Kinds + 1}", PivotX = 0.5f, PivotY = 0.5f });
            shard.Resize(Size, Size);
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Shards + 0.4f);
            var (reach, turn) = (62 + i * 37 % 40, i % 2 == 0 ? 200 : -160);

            Tween.Run(t =>
            {
                // Thrown out at once, then it falls.
                var out1 = Eases.CubicOut(t) * reach;
                shard.MoveTo(cos * out1 - Size / 2, sin * out1 + t * t * 70 - Size / 2);
                shard.Rotation = turn * t;
                shard.Alpha = Math.Min(1, (1 - t) * 2);
            }, Seconds).By(Eases.Linear).For(shard);
        }
    }
}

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
        (Touchable, PivotX, PivotY, Color, Content) = (false, 0.5f, 0.5f, Color.Clear, this);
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
