namespace Parlour;

/// <summary>One stroke over every curve of a figure that has no arrows yet.</summary>
static class CurveSolution
{
    /// <summary>The points where an odd number of passes meet. With more than two there is no such stroke.</summary>
    public static List<Vector2d> Odd(OneLineCurveLevelData level) =>
        [.. level.lstCurve.SelectMany(c => c.isDoubleLink ? [] : new[] { c.point1, c.point2 }).GroupBy(p => p)
            .Where(g => g.Count() % 2 == 1).Select(g => g.Key)];

    /// <summary>Walks until it is stuck, then joins in the rounds that were left out.</summary>
    public static List<OneLineCurveTipData>? Find(OneLineCurveLevelData level, Vector2d start, Random random)
    {
        var left = level.lstCurve.SelectMany((c, i) => Enumerable.Repeat(i, c.isDoubleLink ? 2 : 1)).OrderBy(_ => random.Next()).ToList();
        var (way, done) = (new Stack<(Vector2d At, OneLineCurveTipData? Pass)>([(start, null)]), new List<OneLineCurveTipData>());
        while (way.Count > 0)
        {
            var (at, pass) = way.Peek();
            var next = left.FindIndex(i => level.lstCurve[i].point1 == at || level.lstCurve[i].point2 == at);
            if (next < 0)
            {
                way.Pop();
                if (pass != null)
                    done.Add(pass);
                continue;
            }
            var curve = level.lstCurve[left[next]];
            var isReverse = curve.point1 != at;
            way.Push((isReverse ? curve.point1 : curve.point2, new() { curveIndex = left[next], isReverse = isReverse }));
            left.RemoveAt(next);
        }
        done.Reverse();
        return left.Count == 0 ? done : null;
    }
}
