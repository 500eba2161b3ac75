namespace Parlour;

/// <summary>The first two stages: a hand shows each slide.</summary>
public static class MoonieGuide
{
    public static readonly Direction[] Way = [Direction.Right, Direction.Up, Direction.Left, Direction.Down];

    public static bool IsGuided(GameMode mode, int stage) => mode == GameMode.EASY && stage <= 2;
}
