namespace Parlour.G2048;

/// <summary>How things move in 2048. All lead from 0 to 1 but the two that swell and settle.</summary>
static class Curves2048
{
    /// <summary>Sliding and new cells.</summary>
    public static readonly Ease ac = Eases.QuadOut;
    /// <summary>A cell that doubles.</summary>
    public static readonly Ease bounce = new Curve((0, 0), (0.4f, 0.14f), (1, 0));
    /// <summary>The score of a best game.</summary>
    public static readonly Ease score = new Curve((0, 0), (0.5f, 0.25f), (1, 0));

    public static readonly Ease popIn = Eases.SoftBackOut;
    public static readonly Ease popOut = Eases.CubicOut;
    public static readonly Ease button = Eases.BackOut;
    public static readonly Ease rate = Eases.BackOut;
}
