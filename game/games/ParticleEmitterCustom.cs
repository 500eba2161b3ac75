namespace Parlour;

/// <summary>A burst of small tiles. Its particles are made once and fly as often as wished.</summary>
/// <param name="type">How they fly: 0 a ring, 1 growing clouds, 2 tossed and falling, 3 a fading spray, 4 a sharp burst.</param>
public sealed class ParticleEmitterCustom(int type) : IDrawable
{
    sealed class Particle
    {
        public float Angle, Speed, Size, Along, Fallen, Alpha, Rate;
        public SKColor Color;
    }

    /// Bits of paper.
    static readonly SKColor[] Paper =
        [new(0xF2, 0xB1, 0x34), new(0xDE, 0x52, 0x39), new(0x7F, 0xB8, 0xAB), new(0xE8, 0xA3, 0xB5), new(0xFF, 0xF8, 0xE9)];

    readonly List<Particle> preparedParticles = [];
    readonly Random random = new();
    float elapsed, lifetime;

    public SKRect Bounds => new(-640, -640, 640, 900);

    public ParticleEmitterCustom PrepareBurstEmitter(int particlePerBurst)
    {
        preparedParticles.AddRange(Enumerable.Range(0, particlePerBurst).Select(_ => new Particle()));
        return this;
    }

    /// <param name="color">The colour of each particle by its number; a winner's bright paper by default.</param>
    /// <param name="size">How large they are; 1 suits a celebration in the middle of the screen.</param>
    public void ActivatePreparedParticles(Func<int, SKColor>? color = null, float size = 1)
    {
        elapsed = 0;
        for (var i = 0; i < preparedParticles.Count; i++)
        {
            var (particle, angle) = (preparedParticles[i], Between(0, 360));
            (lifetime, particle.Speed, particle.Size, particle.Angle) = type switch
            {
                0 => (1, 200, 70, 18 * i),
                1 => (1, Between(120, 200), Between(40, 120), angle),
                2 => (2, Between(250, 500), Between(15, 30), angle),
                3 => (1.5f, Between(300, 400), Between(10, 30), angle),
                4 => (0.8f, Between(300, 800), Between(20, 60), angle),
                _ => (0.8f, 0, 0, 90),
            };
            particle.Size *= size;
            particle.Along = 0;
            particle.Fallen = 0;
            particle.Alpha = 1;
            particle.Rate = particle.Size / lifetime;
            particle.Color = color?.Invoke(i) ?? Paper[i % Paper.Length];
        }
    }

    /// <summary>Shows the particles round a place until they are gone.</summary>
    public IEnumerable<Wait> Fly(Graph place)
    {
        (place.Content, place.Visible) = (this, true);
        while (Step(App.Time.Delta))
        {
            place.Invalidate();
            yield return Wait.NextFrame;
        }
        place.Visible = false;
    }

    /// <summary>Moves all particles on. False once they are gone.</summary>
    public bool Step(float seconds)
    {
        elapsed += seconds;
        foreach (var particle in preparedParticles)
        {
            particle.Along += particle.Speed * seconds;
            if (type is >= 0 and <= 4)
                particle.Speed -= particle.Speed * Math.Min(1, 4 / lifetime * seconds);
            if (type is 2 or 3 or 4)
                particle.Size = Math.Max(0, particle.Size - particle.Rate * seconds);
            else if (type == 1)
                particle.Size += 2 * particle.Rate * seconds;
            if (type == 2)
                particle.Fallen += 100 * seconds;
            if (type is 0 or 1 or 3)
                particle.Alpha = Math.Max(0, particle.Alpha - seconds / lifetime);
        }

        return elapsed < lifetime;
    }

    public void Draw(Painter painter)
    {
        var canvas = painter.Canvas;
        foreach (var particle in preparedParticles)
        {
            canvas.Save();
            canvas.Translate(0, particle.Fallen);
            canvas.RotateDegrees(particle.Angle);
            var (side, fill) = (particle.Size, particle.Color.WithAlpha((byte)(255 * particle.Alpha)));
            canvas.DrawRoundRect(SKRect.Create(particle.Along - side / 2, -side / 2, side, side), side * 0.2f, side * 0.2f,
                painter.Fill(fill));
            canvas.Restore();
        }
    }

    float Between(float low, float high) => low + (high - low) * random.NextSingle();
}
