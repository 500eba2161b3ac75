namespace Parlour;

/// <summary>Makes the levels of Tangram: small quadrilaterals grow together to pieces that are good to hold.</summary>
public sealed class TangramLevelMaker : LevelMaker
{
    sealed record Board(TangramLevelData Level, int Steps);

    /// <param name="Fewest">How many pieces there are at least.</param>
    /// <param name="Most">How many at the most.</param>
    /// <param name="First">The steps of the solver in the first stage.</param>
    /// <param name="Last">The same for the last.</param>
    sealed record Batch(int Fewest, int Most, int First, int Last);

    static readonly Batch[] Modes = [new(4, 5, 6, 38), new(6, 6, 15, 80), new(7, 8, 30, 165), new(9, 9, 100, 900)];

    public override int[] Stages => [40, 40, 40, 40];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => TangramIOManager.GetPath(GameName.TANGRAM, (int)mode + 1, stage);

    public override string[] Make(GameMode mode)
    {
        const int choice = 10;
        var (batch, count) = (Modes[(int)mode], Stages[(int)mode]);
        var found = LevelSearch.Try((int)mode * 100_000_000, random => Try(batch, random)).Take(count * choice);
        var boards = LevelSearch.Spread(found, count, board => Math.Log(board.Steps),
            wanted: (Math.Log(batch.First), Math.Log(batch.Last)));
        if (mode == GameMode.EASY)
        {
            var guided = boards.First(board => board.Level.lstPolygon.Count == 4);
            guided.Level.lstGuideTransition = ["tGuide0", "tGuide1", "tGuide2", "tGuide3"];
            boards = [guided, .. boards.Where(board => board != guided)];
        }
        return [.. boards.Select(board => Json.Write(board.Level))];
    }

    public override string? Fault(string text, GameMode mode, int stage) =>
        TangramFigureMaker.FindFault(GameName.TANGRAM, TangramIOManager.Read(text));

    static Board? Try(Batch batch, Random random)
    {
        const int side = 10, mostLeftOut = 5;
        var quads = GraphLogicProxy.GenerateSmallQuad(side, side, random);
        for (var leave = random.Next(mostLeftOut + 1); leave > 0; leave--)
        {
            var border = quads.Where(quad => quad.vertices.Exists(v => v.x is 0 or side || v.y is 0 or side)).ToList();
            quads.Remove(border[random.Next(border.Count)]);
        }

        var pieces = quads.ConvertAll(quad => (Parts: new List<Polygon> { quad }, Whole: quad));
        for (var count = random.Next(batch.Fewest, batch.Most + 1); pieces.Count > count;)
        {
            var smallest = pieces.MinBy(piece => piece.Whole.Area);
            pieces.Remove(smallest);
            var joined = pieces.Select(piece => (piece, Whole: GraphLogicProxy.Join(piece.Parts.Concat(smallest.Parts))))
                .Where(pair => pair.Whole is { vertices.Count: <= 9 }).ToList();
            if (joined.Count == 0)
                return null;
            var (other, whole) = joined[random.Next(joined.Count)];
            pieces.Remove(other);
            pieces.Add(([.. other.Parts, .. smallest.Parts], whole!));
        }

        if (!pieces.TrueForAll(piece => IsGood(piece.Whole)) || GraphLogicProxy.Join(quads) == null)
            return null;
        var level = TangramFigureMaker.ToLevel(Arrange(pieces.ConvertAll(piece => piece.Whole), random), []);
        return TangramFigureMaker.FindFault(GameName.TANGRAM, level) == null ? new(level, CountSteps(level)) : null;
    }

    /// <summary>Mixes the pieces, so that their order tells nothing, and those that touch get tints that can be told apart.</summary>
    static Polygon[] Arrange(List<Polygon> pieces, Random random)
    {
        const int tries = 40;
        var touching = pieces.SelectMany((a, i) => pieces.Take(i).Where(b => GraphLogicProxy.HasSameEdge(a, b)).Select(b => (a, b)))
            .ToList();
        return Enumerable.Range(0, tries).Select(_ =>
        {
            Polygon[] mixed = [.. pieces];
            random.Shuffle(mixed);
            return mixed;
        }).MaxBy(mixed => touching.Min(pair => Math.Abs(Tint(mixed, pair.a) - Tint(mixed, pair.b))))!;
    }

    static float Tint(Polygon[] pieces, Polygon piece) => TangramDefine.Tint(Array.IndexOf(pieces, piece));

    /// <summary>Few corners, none of them a needle, and no thin neck.</summary>
    static bool IsGood(Polygon piece)
    {
        const int mostCorners = 8;
        const double sharpest = 25 * Math.PI / 180, thinnest = 0.7;
        var (v, n) = (piece.vertices, piece.vertices.Count);
        if (n > mostCorners)
            return false;
        for (var i = 0; i < n; i++)
        {
            var (a, b) = (v[(i + n - 1) % n] - v[i], v[(i + 1) % n] - v[i]);
            if (Math.Acos(Math.Clamp(Vector2d.Dot(a, b) / a.Length / b.Length, -1, 1)) < sharpest)
                return false;
            for (var j = 0; j < n; j++)
                if (j != i && (j + 1) % n != i && Distance(v[i], v[j], v[(j + 1) % n]) < thinnest)
                    return false;
        }
        return true;
    }

    static double Distance(Vector2d point, Vector2d from, Vector2d to)
    {
        var side = to - from;
        var share = Math.Clamp(Vector2d.Dot(point - from, side) / side.LengthSquared, 0, 1);
        return (point - (from + side * share)).Length;
    }

    /// <summary>How many pieces are laid until the outline is full.</summary>
    static int CountSteps(TangramLevelData level)
    {
        var solver = new TangramSolver(level);
        solver.Complete(new Dictionary<int, Polygon>(), mostSteps: 3000);
        return solver.Steps;
    }
}
