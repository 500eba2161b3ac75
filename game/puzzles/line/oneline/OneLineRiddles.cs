namespace Parlour.OneLine;

/// <summary>
/// Makes the stages for those who draw any figure without arrows. What a mode shows is given. Of many ways to lay arrows on it, each
/// place takes the one that asks for as many tries as it should.
/// </summary>
sealed class OneLineRiddles(GameName game, GameMode mode, int count)
{
    /// Ways to lay arrows on a figure.
    const int Ways = 200;
    /// So many figures open a mode. They may be as easy as they like.
    const int Openers = 2;
    /// An edge more makes up for being so much farther from the aim, and so does having other things than the neighbours.
    const double Edge = 0.02, Other = 0.05;
    /// An end from which the stroke always succeeds, or never, counts like being so much farther: who turns round has half the riddle.
    const double Plain = 0.1;
    /// Not every figure can be made to fit its place. None is farther off than this.
    const double Farthest = 0.22;

    /// <param name="Parts">What stands in it.</param>
    /// <param name="Tries">How many it takes.</param>
    /// <param name="PlainEnds">From so many ends it always succeeds, or never.</param>
    sealed record Riddle(Figure Figure, Parts Parts, PathData Data, double Tries, int PlainEnds);

    readonly Dictionary<Parts, List<Riddle>> pools = [];

    /// <summary>Behind the openers the last place chooses first, since not every figure can be made hard.</summary>
    public string[] Make()
    {
        var figures = Figures.Clear(Figures.Of(game, mode));
        var taken = new Riddle?[count + 2];
        foreach (var stage in Enumerable.Range(1, Openers).Concat(Enumerable.Range(Openers + 1, count - Openers).Reverse()))
        {
            var near = new[] { taken[stage - 1], taken[stage + 1] }.OfType<Riddle>().ToList();
            taken[stage] = Wanted(stage).SelectMany(Pool)
                .Where(r => Fits(r.Tries, stage) && (stage <= Openers ? r.Figure == figures[stage - 1]
                    : !Array.Exists(taken, other => other?.Figure == r.Figure) && !near.Exists(n => n.Figure.IsLike(r.Figure))))
                .MinBy(r => Math.Abs(Off(r.Tries, stage)) - r.Figure.Edges.Count * Edge + r.PlainEnds * Plain
                    + (near.Exists(n => n.Parts == r.Parts) ? Other : 0))
                ?? throw new FormatException($"No figure that is left fits stage {stage} of {mode}. Others could open the mode.");
        }
        return [.. taken.OfType<Riddle>().Select(r => r.Data.ParseToJson(r.Data.lstResultPath!))];

        List<Riddle> Pool(Parts parts) => pools.TryGetValue(parts, out var pool) ? pool : pools[parts] =
            [.. figures.SelectMany(figure => Enumerable.Repeat(figure, Ways)).AsParallel().AsOrdered()
                .Select((figure, i) => Try(figure, parts, new Random(i * 7 + (int)parts * 100003))).OfType<Riddle>()];
    }

    /// <summary>Says when a stage is far easier or harder than its place asks.</summary>
    public string? Fault(PathData figure, int stage) => new KnowingStroke(figure.ToFigure()).Tries is var tries && !Fits(tries, stage)
        ? $"it takes {tries:0.0} tries instead of {Aim(stage):0.0}" : null;

    static Riddle? Try(Figure figure, Parts parts, Random random)
    {
        if (Laying.Try(figure, parts, random) is not { } data)
            return null;
        var stroke = new KnowingStroke(data.ToFigure());
        return new(figure, parts, data, stroke.Tries, stroke.Luck.Count(luck => luck is 0 or > 0.999));
    }

    bool Fits(double tries, int stage) => Off(tries, stage) is <= Farthest and var off && (stage <= Openers || off >= -Farthest);

    double Off(double tries, int stage) => Math.Log(tries / Aim(stage));

    /// <summary>The tries that a stage should take. Each mode begins about where the middle of the one before lies.</summary>
    double Aim(int stage)
    {
        var (first, last) = (game, mode) switch
        {
            (GameName.ONE_LINE, GameMode.HARD) => (1.28, 2.75),
            (GameName.ONE_LINE, _) => (1.95, 4.3),
            (_, GameMode.EASY) => (1.3, 2.25),
            (_, GameMode.NORMAL) => (1.4, 3.2),
            _ => (2, 6.1),
        };
        return first * Math.Pow(last / first, (stage - 1) / (count - 1.0));
    }

    /// <summary>What may stand in a stage. New kinds of edges come by themselves where the game explains them.</summary>
    Parts[] Wanted(int stage) => (game, mode, stage) switch
    {
        (GameName.ONE_LINE, GameMode.HARD, 1) => [Parts.Doubles | Parts.DoubleArrows],
        (GameName.ONE_LINE_EXTEND, GameMode.EASY, 1) => [Parts.Arrows],
        (GameName.ONE_LINE_EXTEND, GameMode.EASY, 2) => [Parts.Doubles],
        (GameName.ONE_LINE_EXTEND, GameMode.NORMAL, >= 26) =>
            [Parts.Transfer | Parts.Doubles | Parts.Arrows, Parts.Transfer | Parts.Doubles | Parts.DoubleArrows],
        (GameName.ONE_LINE_EXTEND, GameMode.HARD, 1) => [Parts.Dynamic],
        (GameName.ONE_LINE_EXTEND, GameMode.HARD, _) =>
        [
            Parts.Dynamic | Parts.Doubles, Parts.Dynamic | Parts.Doubles | Parts.DoubleArrows,
            Parts.Dynamic | Parts.Doubles | Parts.Transfer,
        ],
        _ => [Parts.Doubles | Parts.Arrows, Parts.Doubles | Parts.DoubleArrows, Parts.Doubles | Parts.DoubleArrows | Parts.Arrows],
    };
}
