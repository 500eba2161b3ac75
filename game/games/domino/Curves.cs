namespace Parlour.Domino;

/// <summary>How things move in Domino. All lead from 0 to 1.</summary>
static class Curves
{
    public static readonly Ease smoothInSmoothOut = Eases.SineInOut;
    public static readonly Ease smoothOut = t => Eases.CubicOut(Math.Min(1, t));

    /// <summary>The menu's tiles fan out quickly and take long to come to rest.</summary>
    public static readonly Ease logoAC = Eases.Out(t => t * t * t * t * t);

    /// <summary>Goes a little too far and back.</summary>
    public static readonly Ease bloopOut = Eases.SoftBackOut;
}
