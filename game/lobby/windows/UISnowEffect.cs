namespace Parlour.UI.Lobby;

/// <summary>Flakes that sink slowly behind the lobby's tiles, all over the window.</summary>
public partial class UISnowEffect
{
    /// On the stage. A wide window shows more, up to the last.
    const int Count = 15, MostCount = 45;

    /// They move in turns, so a frame redraws a few small places and not the whole screen.
    const int Turns = 3;

    sealed record Flake(Graph Shape, float Speed, float Sway, float Phase)
    {
        public float Age;

        /// Shares of the window: whatever its shape becomes, the flakes are all over it.
        public float Across, Down;
    }

    readonly Random random = new(12);
    readonly List<Flake> flakes = [];
    int turn;

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        for (var i = 0; i < MostCount; i++)
        {
            var nearness = random.NextSingle();
            var shape = AddChildAt(new Graph { Alpha = 0.35f + 0.45f * nearness }, 0);
            shape.DrawEllipse(SKColors.White);
            shape.Resize(4 + 5 * nearness, 4 + 5 * nearness);
            flakes.Add(new(shape, 12 + 16 * nearness, 6 + 10 * random.NextSingle(), 7 * random.NextSingle())
            {
                Across = random.NextSingle(),
                Down = i % Count / (float)Count,
            });
        }
    }

    protected override void Update()
    {
        if (!Visible)
            return;
        turn = (turn + 1) % Turns;
        var shown = Count * App.Stage.Screen.Width / Root.DesignWidth;
        for (var i = 0; i < MostCount; i++)
        {
            flakes[i].Shape.Visible = i < shown;
            if (i % Turns == turn)
                Move(flakes[i], App.Time.RealDelta * Turns);
        }
    }

    void Move(Flake flake, float seconds)
    {
        var window = App.Stage.Screen;
        flake.Age += seconds;
        flake.Down += flake.Speed * seconds / window.Height;
        if (flake.Down > 1)
            (flake.Across, flake.Down) = (random.NextSingle(), -flake.Shape.Height / window.Height);
        flake.Shape.MoveTo(window.Left + window.Width * flake.Across + flake.Sway * MathF.Sin(flake.Age * 0.7f + flake.Phase),
            window.Top + window.Height * flake.Down);
    }
}
