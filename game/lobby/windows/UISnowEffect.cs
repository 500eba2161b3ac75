namespace Parlour.UI.Lobby;

/// <summary>Lamps on a string, and flakes that sink slowly behind the lobby's tiles.</summary>
public partial class UISnowEffect
{
    const int Count = 15;
    /// They move in turns, so a frame redraws a few small places and not the whole screen.
    const int MovedAFrame = 5;

    sealed record Flake(Graph Shape, float Speed, float Sway, float Phase)
    {
        public float Age, X;
    }

    readonly Random random = new(12);
    readonly List<Flake> flakes = [];
    int next;

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        for (var i = 0; i < Count; i++)
        {
            var nearness = random.NextSingle();
            var shape = AddChildAt(new Graph { Alpha = 0.35f + 0.45f * nearness }, 0);
            shape.DrawEllipse(SKColors.White);
            shape.Resize(4 + 5 * nearness, 4 + 5 * nearness);
            shape.Y = Height * i / Count;
            flakes.Add(new(shape, 12 + 16 * nearness, 6 + 10 * random.NextSingle(), 7 * random.NextSingle())
            {
                X = Width * random.NextSingle(),
            });
        }
    }

    protected override void Update()
    {
        if (!Visible)
            return;
        for (var i = 0; i < MovedAFrame; i++)
            Move(flakes[next++ % Count], App.Time.RealDelta * Count / MovedAFrame);
    }

    void Move(Flake flake, float seconds)
    {
        flake.Age += seconds;
        var y = flake.Shape.Y + flake.Speed * seconds;
        if (y > Height)
            (y, flake.X) = (-flake.Shape.Height, Width * random.NextSingle());
        flake.Shape.MoveTo(flake.X + flake.Sway * MathF.Sin(flake.Age * 0.7f + flake.Phase), y);
    }
}
