namespace Parlour;

/// <summary>
/// Two players who never look farther than the next point, but who don't go where no curve leads on. One goes on anyhow, the other to
/// where the fewest curves are left. The more seldom they complete a figure, the more there is to find out.
/// </summary>
public sealed class CarelessCurveStroke : CountedStrokes
{
    readonly bool toFewest;
    /// The share of points from which a stroke can succeed, and that of strokes from there which do.
    readonly double rightStarts, fromRight;

    /// <param name="level">The stage.</param>
    /// <param name="toFewest">Goes to a point with the fewest curves left, else anywhere.</param>
    public CarelessCurveStroke(OneLineCurveLevelData level, bool toFewest) : base(level.ToFigure())
    {
        this.toFewest = toFewest;
        rightStarts = (double)Starts.Count / Ways.Length;
        fromRight = Starts.Average(LuckFrom);
    }

    /// <summary>How often the figure is completed.</summary>
    /// <param name="guess">How much the guess where to begin counts: 1 is all of it, 0 nothing.</param>
    public double Luck(double guess) => fromRight * Math.Pow(rightStarts, guess);

    protected override bool LeadsOn(int to, ulong left) => Ways[to].Exists(way => (left & Passes(way.Line)) != 0);

    protected override int Grade(int to, ulong left) => toFewest ? Count(to, left) : 0;
}
