namespace Parlour;

/// <summary>
/// Finds the bends that lead from a figure to its goal. However a line is bent, it goes on joining the same two points. So a figure
/// can only become its goal if that falls into ways between the ends of its lines; all others are given up at once.
/// </summary>
public sealed class WeaveLineSolver
{
    /// It looks for a way with the fewest bends that there can be, then with one and with two more, each time through so many figures.
    /// After that it takes any.
    const int Patience = 150, MostMore = 2;
    /// More bends than a line between two points can need.
    const int Never = 100;

    static readonly int[] Points = [.. Enumerable.Range(0, GridSegment.Grid.Count)];

    readonly WeaveLineModel model;
    readonly CancellationToken cancel;
    /// For each point the pieces of the goal that begin there: between two points that follow each other on a line.
    readonly List<(int To, ulong Piece)>[] pieces = [.. Points.Select(_ => new List<(int, ulong)>())];
    /// The image of each piece in a copy.
    readonly ulong[] images;
    /// The goal's corners, and all of its points with the corners first.
    readonly int[] corners, places;
    /// How many bends a line between two points needs at the least to become a part of the goal.
    readonly int[,] bends = new int[Points.Length, Points.Length];

    /// Figures that have led nowhere within so many bends.
    readonly Dictionary<string, int> lost = [];
    readonly HashSet<(int Line, int At, ulong Used)> seen = [];
    readonly List<int[]> way = [];
    int patience;
    /// Whether a line may be bent to where it runs already. Levels are chosen by ways in which it may.
    bool maySplit = true;

    /// <param name="model">The stage in play. It is looked at again with each question.</param>
    /// <param name="cancel">Nobody waits for the answer any more.</param>
    public WeaveLineSolver(WeaveLineModel model, CancellationToken cancel = default)
    {
        (this.model, this.cancel) = (model, cancel);
        List<GridSegment> all = [.. model.Goal.SelectMany(line =>
        {
            var on = Points.Where(line.Has).OrderBy(point => GridSegment.Grid.Distance(point, line.point1)).ToArray();
            return on.Zip(on.Skip(1), (from, to) => new GridSegment(from, to));
        })];
        foreach (var (i, piece) in all.Index())
        {
            pieces[piece.point1].Add((piece.point2, 1ul << i));
            pieces[piece.point2].Add((piece.point1, 1ul << i));
        }

        images = [.. all.Select(piece => 1ul << all.FindIndex(piece.Mirror().IsSame))];
        corners = [.. model.Goal.SelectMany(line => new[] { line.point1, line.point2 }).Distinct()];
        places = [.. corners.Union(Points.Where(point => pieces[point].Count > 0))];

        foreach (var a in Points)
            foreach (var b in Points)
                bends[a, b] = model.Goal.Any(line => line.Has(a) && line.Has(b)) ? 0 : Never;
        foreach (var via in places)
            foreach (var a in places)
                foreach (var b in places)
                    bends[a, b] = Math.Min(bends[a, b], bends[a, via] + 1 + bends[via, b]);
    }

    /// <summary>The moves that solve a stage: as many of the player's as can stay, and then those that are missing.</summary>
    /// <param name="level">The stage.</param>
    /// <param name="made">What the player has done.</param>
    /// <param name="known">A solution. It holds for whoever has followed it until now.</param>
    /// <param name="cancel">Nobody waits for the answer any more.</param>
    public static List<int[]> Solve(WeaveLineLevelData level, IReadOnlyList<int[]> made, List<int[]> known,
        CancellationToken cancel = default)
    {
        var model = level.Play();
        var follows = WeaveLineModel.CountCommon(made, known);
        if (follows == made.Count || !made.All(model.TryBend))
            return known;

        var solver = new WeaveLineSolver(model, cancel);
        for (var kept = made.Count; kept > follows; kept--)
        {
            if (solver.FindWay(known))
                return [.. made.Take(kept), .. solver.way];
            model.UndoOnce(false);
        }
        return known;
    }

    /// <summary>
    /// A level's solution, or another where that splits lines and needn't: a hint could hardly show how to bend a line to where it runs.
    /// </summary>
    public static List<int[]> SolveWithoutSplits(WeaveLineLevelData level)
    {
        if (!level.lstTips.Exists(move => WeaveLineMove.Of(move).IsSplit))
            return level.lstTips;
        var solver = new WeaveLineSolver(level.Play());
        return solver.FindWay(level.lstTips, int.MaxValue, maySplit: false) ? [.. solver.way] : level.lstTips;
    }

    /// <summary>Whichever bend a player begins with, nobody waits long for a hint.</summary>
    public static bool IsQuick(WeaveLineLevelData level)
    {
        const int most = 1000;
        return new WeaveLineHaste(level.Play()).SensibleBends().TrueForAll(bend =>
        {
            var model = level.Play();
            model.TryBend(bend.Move);
            var solver = new WeaveLineSolver(model);
            return solver.FindWay(level.lstTips, most) || solver.patience > 0;
        });
    }

    /// <summary>The moves that lead on to the goal, as few as there can be; null when none are found at once.</summary>
    /// <param name="known">Moves that look best where they can be made.</param>
    /// <param name="most">There may be so many at the most.</param>
    public List<int[]>? FindShortWay(List<int[]> known, int most)
    {
        const int figures = 40;
        if (CanBecomeGoal())
            for (var bends = LeastBends(); bends <= most; bends++)
                if (Within(known, bends, figures))
                    return [.. way];
        return null;
    }

    public IReadOnlyList<int> Corners => corners;

    /// <summary>The corners of the goal that no line has yet.</summary>
    public IEnumerable<int> MissingCorners
    {
        get
        {
            var all = model.lstShowLine.SelectMany(group => group).Select(model.GetLine).ToList();
            return corners.Where(corner => !all.Exists(line => line.point1 == corner || line.point2 == corner));
        }
    }

    /// <summary>How many areas the goal encloses, if it hangs together. With each the search takes several times as long.</summary>
    public int Meshes => images.Length - pieces.Count(from => from.Count > 0) + 1;

    /// <summary>A line between the two points would be a part of the goal.</summary>
    public bool IsOnGoal(int from, int to) => bends[from, to] == 0;

    bool FindWay(List<int[]> known, int mostFigures = int.MaxValue)
    {
        patience = mostFigures;
        // Lines are only split where nothing else leads on.
        return CanBecomeGoal()
            && (FindWay(known, mostFigures, maySplit: false) || patience > 0 && FindWay(known, mostFigures, maySplit: true));
    }

    bool FindWay(List<int[]> known, int mostFigures, bool maySplit)
    {
        this.maySplit = maySplit;
        for (var more = 0; more <= MostMore; more++)
            if (Within(known, LeastBends() + more, Patience))
                return true;
        return Within(known, int.MaxValue, mostFigures);
    }

    /// <summary>Looks at so many figures.</summary>
    bool Within(List<int[]> known, int most, int figures)
    {
        patience = figures;
        lost.Clear();
        return Try(known, most);
    }

    bool Try(List<int[]> known, int most)
    {
        cancel.ThrowIfCancellationRequested();
        if (model.CheckComplete())
            return true;
        if (LeastBends() > most || patience-- <= 0)
            return false;
        var figure = model.Figure;
        if (lost.GetValueOrDefault(figure, -1) >= most)
            return false;

        // What the known solution does comes first: it looks best.
        var lines = model.lstShowLine[0].ConvertAll(model.GetLine);
        var moves = known.Concat(places.SelectMany(to => lines.Select(line => new[] { line.point1, line.point2, to })));
        foreach (var move in moves)
        {
            if (!maySplit && WeaveLineMove.Of(move).IsSplit || !model.TryBend(move))
                continue;
            way.Add(move);
            var isFound = CanBecomeGoal() && Try(known, most - 1);
            model.UndoOnce(false);
            if (isFound)
                return true;
            way.RemoveAt(way.Count - 1);
        }

        lost[figure] = most;
        return false;
    }

    /// <summary>Each line that isn't part of the goal needs bends of its own, and every missing corner needs one.</summary>
    int LeastBends()
    {
        var lines = model.lstShowLine[0].ConvertAll(model.GetLine);
        var missing = MissingCorners.Count();
        // A copy gets its corner with the same bend.
        var groups = model.lstShowLine.Count;
        return Math.Max(lines.Sum(line => bends[line.point1, line.point2]), (missing + groups - 1) / groups);
    }

    /// <summary>The goal falls into ways between the ends of each line.</summary>
    public bool CanBecomeGoal()
    {
        var lines = model.lstShowLine[0].ConvertAll(model.GetLine);
        seen.Clear();
        return GoOn(0, lines[0].point1, 0);

        bool GoOn(int line, int at, ulong used)
        {
            if (!seen.Add((line, at, used)))
                return false;
            if (at == lines[line].point2 && (line + 1 < lines.Count ? GoOn(line + 1, lines[line + 1].point1, used) : IsWhole(used)))
                return true;
            foreach (var (to, piece) in pieces[at])
                if ((used & piece) == 0 && GoOn(line, to, used | piece))
                    return true;
            return false;
        }
    }

    bool IsWhole(ulong used)
    {
        for (var i = 0; i < images.Length; i++)
            if ((used & 1ul << i) == 0 && (model.levelData.levelMode != WeaveLineLevelMode.COPY || (used & images[i]) == 0))
                return false;
        return true;
    }
}
