namespace Parlour;

/// <summary>
/// Makes the levels of Tangram: small quadrilaterals grow together to pieces that are good to hold. A mode's stages rise by the pieces
/// that are laid on average until the outline is full, see <see cref="TangramSolver.CountLaid"/>.
/// </summary>
public sealed class TangramLevelMaker : LevelMaker
{
    const int Side = 10;
    /// A board on which more pieces can be laid than these, rightly or in vain, is left out.
    const int MostSteps = 10_000;

    sealed record Board(TangramLevelData Level, double Laid)
    {
        /// The units of the board that the outline covers, by their middles.
        readonly UInt128 covered = Enumerable.Range(0, Side * Side)
            .Where(unit => Level.canPlaceContainer.Contains(new Vector2d(unit % Side + 0.5, unit / Side + 0.5)))
            .Aggregate(UInt128.Zero, (mask, unit) => mask | UInt128.One << unit);

        /// <summary>A player would hardly tell the outlines apart.</summary>
        public bool LooksLike(Board other)
        {
            const int fewest = 5;
            return UInt128.PopCount(covered ^ other.covered) < fewest;
        }
    }

    /// <param name="Fewest">How many pieces there are at least.</param>
    /// <param name="Most">How many at the most.</param>
    /// <param name="First">The pieces laid on average in the first stage.</param>
    /// <param name="Last">The same for the last.</param>
    sealed record Batch(int Fewest, int Most, int First, int Last);

    static readonly Batch[] Modes = [new(4, 5, 4, 30), new(6, 6, 12, 90), new(7, 8, 30, 300), new(9, 9, 90, 1200)];

    public override int[] Stages => [40, 40, 40, 40];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => TangramIOManager.GetPath(GameName.TANGRAM, (int)mode + 1, stage);

    public override string[] Make(GameMode mode)
    {
        const int choice = 20;
        var (batch, count) = (Modes[(int)mode], Stages[(int)mode]);
        var found = LevelSearch.Try((int)mode * 100_000_000, random => Try(batch, random)).Take(count * choice);
        var boards = LevelSearch.Spread(found, count, board => Math.Log(board.Laid), (a, b) => a.LooksLike(b),
            (Math.Log(batch.First), Math.Log(batch.Last)));
        // The very first one has four pieces: five can't be laid in so few steps.
        if (mode == GameMode.EASY)
            boards[0].Level.lstGuideTransition = ["tGuide0", "tGuide1", "tGuide2", "tGuide3"];
        return [.. boards.Select(board => Json.Write(board.Level))];
    }

    public override string? Fault(string text, GameMode mode, int stage)
    {
        var level = TangramIOManager.Read(text);
        var before = stage > 1 ? TangramIOManager.LoadLevelData(GameName.TANGRAM, (int)mode + 1, stage - 1) : null;
        double? Laid(TangramLevelData data) => new TangramSolver(data).CountLaid(MostSteps);
        return TangramFigureMaker.FindFault(GameName.TANGRAM, level)
            ?? (before == null || Laid(level) >= Laid(before) ? null : "it asks less than the stage before");
    }

    static Board? Try(Batch batch, Random random)
    {
        // The largest quadrilaterals lie below and on the right. Turned, the boards are bitten on all sides.
        var turns = random.Next(4);
        var quads = GraphLogicProxy.GenerateSmallQuad(Side, Side, random).ConvertAll(quad => Turn(quad, turns));
        Bite(quads, random);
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

        if (!pieces.TrueForAll(piece => IsGood(piece.Whole, mostCorners: 8, sharpest: 25, thinnest: 0.7)))
            return null;
        var level = TangramFigureMaker.ToLevel(Arrange(pieces.ConvertAll(piece => piece.Whole), random), []);
        return TangramFigureMaker.FindFault(GameName.TANGRAM, level) == null && new TangramSolver(level).CountLaid(MostSteps) is { } laid
            ? new(level, laid) : null;
    }

    static Polygon Turn(Polygon polygon, int quarters) =>
        quarters == 0 ? polygon : Turn(new(polygon.vertices.Select(v => new Vector2d(Side - v.y, v.x))), quarters - 1);

    /// <summary>Takes away quadrilaterals at the border, where that leaves a clear outline.</summary>
    static void Bite(List<Polygon> quads, Random random)
    {
        const int tries = 12;
        for (var i = 0; i < tries; i++)
        {
            var border = quads.Where(quad => quad.vertices.Exists(v => v.x is 0 or Side || v.y is 0 or Side)).ToList();
            var bite = border[random.Next(border.Count)];
            quads.Remove(bite);
            if (GraphLogicProxy.Join(quads) is not { } outline || !IsGood(outline, mostCorners: 14, sharpest: 40, thinnest: 1.4))
                quads.Add(bite);
        }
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

    /// <summary>Few corners, none of them a needle, and neither a thin neck nor a narrow gap.</summary>
    static bool IsGood(Polygon polygon, int mostCorners, double sharpest, double thinnest)
    {
        var (v, n) = (polygon.vertices, polygon.vertices.Count);
        if (n > mostCorners)
            return false;
        for (var i = 0; i < n; i++)
        {
            var (a, b) = (v[(i + n - 1) % n] - v[i], v[(i + 1) % n] - v[i]);
            if (Math.Acos(Math.Clamp(Vector2d.Dot(a, b) / a.Length / b.Length, -1, 1)) * 180 / Math.PI < sharpest)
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
}
