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
