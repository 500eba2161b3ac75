namespace Parlour;

/// <summary>
/// How likely a hasty player solves a stage of Weave. Such players take the bend that brings most lines onto the goal, and of equal ones
/// that of a line which doesn't lie there yet. What is equal then is left to chance, and they never look ahead.
/// </summary>
public sealed class WeaveLineLuck
{
    readonly WeaveLineModel model;
    readonly WeaveLineSolver solver;
    readonly double slips;
    /// The chance from each figure on, however it came about.
    readonly Dictionary<string, double> known = [];

    WeaveLineLuck(WeaveLineModel model, double slips) => (this.model, solver, this.slips) = (model, new(model), slips);

    /// <summary>The chance, from 0 to 1.</summary>
    /// <param name="level">The stage.</param>
    /// <param name="slips">How many of the bends are made blindly: any line to any corner that is missing.</param>
    public static double Of(WeaveLineLevelData level, double slips = 0) => new WeaveLineLuck(level.Play(), slips).Find();

    double Find()
    {
        // Nobody bends the upper figure down to where its copy follows anyway.
        var isCopy = model.levelData.levelMode == WeaveLineLevelMode.COPY;
        var missing = solver.MissingCorners.Where(corner => !isCopy || corner <= WeaveLineModel.GetMirrorPoint(corner)).ToList();
        if (missing.Count == 0)
            return model.CheckComplete() ? 1 : 0;
        var figure = model.Figure;
        if (!known.TryGetValue(figure, out var luck))
            known[figure] = luck = IsLost(missing) ? 0 : GoOn(missing);
        return luck;
    }

    /// <summary>Just before the end it takes less time to try.</summary>
    bool IsLost(List<int> missing) => missing.Count > 2 && !solver.CanBecomeGoal();

    double GoOn(List<int> missing)
    {
        var bends = (from place in Enumerable.Range(0, model.lstShowLine[0].Count)
                     let line = model.GetLine(model.lstShowLine[0][place])
                     from to in missing
                     where model.CanAddLine(0, place, to, out _)
                     select (Move: new[] { line.point1, line.point2, to }, Gain: Gain(line, to))).ToList();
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

    /// <summary>Two for each line that comes to lie on the goal. One that had lain there is missed more than a new one is worth.</summary>
    int Gain(GridSegment line, int to) =>
        2 * (Count(line.point1, to) + Count(line.point2, to)) - 3 * Count(line.point1, line.point2);

    int Count(int from, int to) => solver.IsOnGoal(from, to) ? 1 : 0;
}
