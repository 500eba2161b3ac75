namespace Parlour;

/// <summary>
/// A sign of hate that no figure may show: four arms go out from one point, and at the end of each a line turns to the same side. It shows
/// at any size, however it is turned, and whatever else lies there. Where the four lines end freely, it comes to mind even if they turn to
/// different sides.
/// </summary>
public static class HookedCross
{
    const float Near = 0.01f;
    /// From each arm to the next it is never farther, or it is a fan and no cross.
    const float Widest = MathF.PI * 5 / 6;

    /// <param name="lines">The figure's lines, each as long as it can be.</param>
    public static bool IsIn(List<GridSegment> lines)
    {
        // Lines may also meet between the points of the grid.
        SKPoint[] places = [.. lines.SelectMany(Ends).Concat(lines.SelectMany(line =>
            lines.Where(other => other != line).Select(other => line.Crosses(other, out var at) ? at : Ends(line)[0]))).Distinct()];
        return Array.Exists(places, middle => IsMiddle(middle, (turn, _) => turn > Near) || IsMiddle(middle, (turn, _) => turn < -Near)
            || IsMiddle(middle, (turn, to) => MathF.Abs(turn) > Near && lines.Count(line => IsOn(line, to)) == 1));

        bool IsMiddle(SKPoint middle, Func<float, SKPoint, bool> isHook)
        {
            float[] arms = [.. places
                .Where(end => end != middle && lines.Exists(arm => IsOn(arm, middle) && IsOn(arm, end))
                    && lines.Exists(line => IsOn(line, end) && Array.Exists(Ends(line), to => isHook(Turn(end - middle, to - end), to))))
                .Select(end => MathF.Round(MathF.Atan2(end.Y - middle.Y, end.X - middle.X), 2)).Distinct().Order()];
            return arms.Length >= 4 && arms.Skip(1).Append(arms[0] + MathF.Tau).Zip(arms, (next, arm) => next - arm).Max() < Widest;
        }
    }

    static SKPoint[] Ends(GridSegment line) => [Place(line.point1), Place(line.point2)];

    static SKPoint Place(int point) => new(GridSegment.Grid.Column(point), GridSegment.Grid.Row(point));

    static bool IsOn(GridSegment line, SKPoint at) => Ends(line) is [var from, var to]
        && SKPoint.Distance(from, at) + SKPoint.Distance(at, to) - SKPoint.Distance(from, to) < Near / 10;

    /// <summary>Positive to one side, negative to the other, and 0 straight on.</summary>
    static float Turn(SKPoint way, SKPoint next) => way.X * next.Y - way.Y * next.X;
}
