namespace Parlour.OneLine;

/// <summary>Drops that fly off a point when the stroke reaches it, at a moment between 0 and 1 of their life.</summary>
sealed class HitBurst(Color color, float at) : IDrawable
{
    public const float Seconds = 0.45f;
    const int Drops = 10;

    public SKRect Bounds { get; } = new(-70, -70, 70, 70);

    public void Draw(Painter painter)
    {
        var distance = 24 + 38 * Eases.CubicOut(at);
        for (var i = 0; i < Drops; i++)
        {
            var angle = i * MathF.Tau / Drops + 0.3f;
            var reach = distance * (i % 2 == 0 ? 1 : 0.8f);
            painter.Canvas.DrawCircle(MathF.Cos(angle) * reach, MathF.Sin(angle) * reach, (i % 2 == 0 ? 5.5f : 4) * (1 - at),
                painter.Fill(color));
        }
    }
}
