namespace Parlour;

/// <summary>A straight line between two points of the grid. All that is asked about it can be told in whole numbers.</summary>
public readonly record struct GridSegment(int point1, int point2)
{
    public static readonly Cells Grid = new(WeaveLineDefine.COLUMN_COUNT, WeaveLineDefine.LINE_COUNT);

    /// <summary>The line's ends, the left one first; of two in a column the upper one.</summary>
    (int From, int To) Ends => Along(point1) < Along(point2) ? (point1, point2) : (point2, point1);

    /// <summary>The line where it lies when the grid is turned upside down.</summary>
    public GridSegment Mirror() => new(WeaveLineModel.GetMirrorPoint(point1), WeaveLineModel.GetMirrorPoint(point2));

    /// <summary>The same line, whichever end it begins with.</summary>
    public bool IsSame(GridSegment other) => Ends == other.Ends;

    /// <summary>The point lies on the line or is one of its ends.</summary>
    public bool Has(int point) =>
        Side(point) == 0 && Along(point) >= Along(Ends.From) && Along(point) <= Along(Ends.To);

    public bool HasInside(int point) => point != point1 && point != point2 && Has(point);

    /// <summary>How far a point is from the nearest place of the line, in steps of the grid.</summary>
    public double DistanceTo(int point)
    {
        var (start, way, to) = (At(point1), At(point2) - At(point1), At(point));
        var nearest = start + way * Math.Clamp(Vector2d.Dot(to - start, way) / way.LengthSquared, 0, 1);
        return (to - nearest).Length;

        static Vector2d At(int point) => new(Grid.Column(point), Grid.Row(point));
    }

    /// <summary>
    /// Whether two lines cross, or lie upon each other for a stretch. Where one only ends at the other they don't.
    /// </summary>
    /// <param name="other">The other line.</param>
    /// <param name="at">Where they meet, in columns and rows; of a stretch its middle.</param>
    public bool Crosses(GridSegment other, out SKPoint at)
    {
        at = default;
        var (side1, side2) = (Side(other.point1), Side(other.point2));
        if (side1 == 0 && side2 == 0)
        {
            if (Shared(other) is not { } shared)
                return false;
            at = Between(shared.From, shared.To, 0.5f);
            return shared.From != shared.To;
        }

        var (otherSide1, otherSide2) = (other.Side(point1), other.Side(point2));
        if (side1 * side2 > 0 || otherSide1 * otherSide2 > 0)
            return false;
        at = Between(other.point1, other.point2, (float)side1 / (side1 - side2));
        return side1 * side2 < 0 && otherSide1 * otherSide2 < 0;
    }

    /// <summary>Joins lines that continue or cover each other, in place, until each is as long as it can be.</summary>
    public static void Merge(List<GridSegment> lines)
    {
        for (var i = 0; i < lines.Count; i++)
            for (var j = i + 1; j < lines.Count; j++)
            {
                if (lines[i].Side(lines[j].point1) != 0 || lines[i].Side(lines[j].point2) != 0 || lines[i].Shared(lines[j]) == null)
                    continue;
                var (one, two) = (lines[i].Ends, lines[j].Ends);
                lines[i] = new(Along(one.From) < Along(two.From) ? one.From : two.From, Along(one.To) > Along(two.To) ? one.To : two.To);
                lines.RemoveAt(j);
                // The longer line may reach one that the shorter didn't.
                j = i;
            }
    }

    /// <summary>The point's place in the order by which lines run: column by column, and down in each.</summary>
    static int Along(int point) => Grid.Column(point) * Grid.Rows + Grid.Row(point);

    static SKPoint Between(int from, int to, float share) => new(
        Grid.Column(from) + (Grid.Column(to) - Grid.Column(from)) * share, Grid.Row(from) + (Grid.Row(to) - Grid.Row(from)) * share);

    /// <summary>0 on the endless line through both ends, otherwise positive on one side and negative on the other.</summary>
    int Side(int point) =>
        (Grid.Column(point2) - Grid.Column(point1)) * (Grid.Row(point) - Grid.Row(point1))
        - (Grid.Row(point2) - Grid.Row(point1)) * (Grid.Column(point) - Grid.Column(point1));

    /// <summary>What two lines of one direction have in common, perhaps a single point; null when there is nothing.</summary>
    (int From, int To)? Shared(GridSegment other)
    {
        var (one, two) = (Ends, other.Ends);
        var from = Along(one.From) > Along(two.From) ? one.From : two.From;
        var to = Along(one.To) < Along(two.To) ? one.To : two.To;
        return Along(from) <= Along(to) ? (from, to) : null;
    }
}
