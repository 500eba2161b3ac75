namespace Parlour;

/// <summary>
/// How likely a hasty player solves a stage of Weave: one who takes the bend that <see cref="WeaveLineHaste"/> likes most, leaves it to
/// chance what is equal then, and never looks ahead.
/// </summary>
public sealed class WeaveLineLuck
{
    readonly WeaveLineModel model;
    readonly WeaveLineHaste haste;
    readonly double slips;
    /// The chance from each figure on, however it came about.
    readonly Dictionary<string, double> known = [];

    WeaveLineLuck(WeaveLineModel model, double slips) => (this.model, haste, this.slips) = (model, new(model), slips);

    /// <summary>The chance, from 0 to 1.</summary>
    /// <param name="level">The stage.</param>
    /// <param name="slips">How many of the bends are made blindly: any line to any corner that is missing.</param>
    public static double Of(WeaveLineLevelData level, double slips = 0) => new WeaveLineLuck(level.Play(), slips).Find();

    double Find()
    {
        var missing = haste.MissingCorners;
        if (missing.Count == 0)
            return model.CheckComplete() ? 1 : 0;
        var figure = model.Figure;
        if (!known.TryGetValue(figure, out var luck))
            known[figure] = luck = IsLost(missing) ? 0 : GoOn(missing);
        return luck;
    }

    /// <summary>Just before the end it takes less time to try.</summary>
    bool IsLost(List<int> missing) => missing.Count > 2 && !haste.Solver.CanBecomeGoal();

    double GoOn(List<int> missing)
    {
        var bends = haste.Bends(missing);
        if (bends.Count == 0)
            return 0;
        var most = bends.Max(bend => bend.Gain);
        var luck = bends.Where(bend => bend.Gain == most).Average(bend => After(bend.Move));
        return slips == 0 ? luck : (1 - slips) * luck + slips * bends.Average(bend => After(bend.Move));
    }

    double After(int[] move)
    {
        model.TryBend(move);
        var luck = Find();
        model.UndoOnce(false);
        return luck;
    }
}
