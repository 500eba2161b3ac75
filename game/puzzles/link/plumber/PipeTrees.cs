namespace Parlour;

/// <summary>
/// Pipes that grow at random on an empty board: one tree a colour, with valves and basins at its tips. Trees may cross each other,
/// and touch where both bend, but no water runs in a ring.
/// </summary>
/// <param name="length">The side of the board.</param>
/// <param name="random">Where they grow.</param>
/// <param name="seeksBends">They rather grow to where another tree bends. How pipes lie that touch there has to be thought out.</param>
sealed class PipeTrees(int length, Random random, bool seeksBends)
{
    /// <summary>A pipe by the sides on which it is open.</summary>
    sealed record Strand(int Tree, List<int> Sides);

    /// <summary>The tip of a branch.</summary>
    sealed record Tip(int Cell, int Side, int Tree);

    readonly Cells cells = new(length, length);
    readonly Dictionary<int, List<Strand>> grown = [];
    readonly List<Tip> tips = [];

    public double Covered => (double)grown.Count / cells.Count;

    /// <summary>Cells in which two pipes lie.</summary>
    public int Shared => grown.Values.Count(strands => strands.Count > 1);

    /// <summary>Grows a tree with so many tips. False when it finds no room.</summary>
    /// <param name="tree">The tree's number.</param>
    /// <param name="count">Its tips, at least two.</param>
    /// <param name="longest">The most cells of a branch.</param>
    public bool Grow(int tree, int count, int longest)
    {
        var free = Enumerable.Range(0, cells.Count).Where(cell => !grown.ContainsKey(cell)).ToArray();
        if (free.Length == 0)
            return false;
        var root = free[random.Next(free.Length)];
        var side = random.Next(4);
        grown[root] = [new(tree, [side])];
        if (!GrowBranch(tree, root, side, longest))
            return false;
        tips.Add(new(root, side, tree));

        for (var tip = 2; tip < count; tip++)
        {
            // A branch leaves where a single pipe has two open sides; there it becomes a T.
            var joints = (from cell in grown
                          where cell.Value is [{ Sides.Count: 2 } only] && only.Tree == tree
                          from way in Enumerable.Range(0, 4)
                          where !cell.Value[0].Sides.Contains(way) && Next(cell.Key, way) is >= 0 and var next && !grown.ContainsKey(next)
                          select (Cell: cell.Key, Way: way)).ToArray();
            if (joints.Length == 0)
                return false;
            var joint = joints[random.Next(joints.Length)];
            grown[joint.Cell][0].Sides.Add(joint.Way);
            if (!GrowBranch(tree, joint.Cell, joint.Way, longest))
                return false;
        }

        return true;
    }

    /// <summary>The level's pipes, as they lie when it is solved.</summary>
    /// <param name="valves">The colours of each tree's valves.</param>
    public List<PipeData> ToPipes(PipeColor[][] valves)
    {
        var pipes = new List<PipeData>();
        foreach (var (cell, strands) in grown.OrderBy(cell => cell.Key))
            foreach (var strand in strands.Where(strand => strand.Sides.Count > 1))
                pipes.Add(Pipe(cell, strand.Sides));
        foreach (var tree in tips.GroupBy(tip => tip.Tree))
        {
            var colors = valves[tree.Key];
            // The mixture is the sum of the colours.
            var mixture = (PipeColor)colors.Sum(color => (int)color);
            var ends = tree.ToArray();
            random.Shuffle(ends);
            pipes.AddRange(ends.Select((tip, i) => new PipeData
            {
                index = tip.Cell, defaultRotation = Turn(tip.Side - 2),
                pipetype = i < colors.Length ? PipeType.START : PipeType.END, pipecolor = i < colors.Length ? colors[i] : mixture,
            }));
        }

        return pipes;
    }

    static PipeData Pipe(int cell, List<int> sides)
    {
        var pipe = new PipeData { index = cell };
        if (sides.Count == 3)
            (pipe.pipetype, pipe.defaultRotation) = (PipeType.TMODE, Turn(Enumerable.Range(0, 4).Except(sides).Single() - 1));
        else if ((sides[0] + sides[1]) % 2 == 0)
            (pipe.pipetype, pipe.defaultRotation) = (PipeType.STRAIGHT, Turn(sides.Min()));
        else
            (pipe.pipetype, pipe.defaultRotation) = (PipeType.KNEED, Turn(sides.First(side => sides.Contains((side + 1) % 4))));
        return pipe;
    }

    static int Turn(int quarters) => (quarters + 4) % 4 * 90;

    int Next(int cell, int side) => side switch
    {
        0 => cells.From(cell, 0, -1),
        1 => cells.From(cell, 1, 0),
        2 => cells.From(cell, 0, 1),
        _ => cells.From(cell, -1, 0),
    };

    /// <summary>Walks on from a cell until the branch is long enough, and ends it with a tip.</summary>
    bool GrowBranch(int tree, int from, int side, int longest)
    {
        var left = random.Next(2, longest + 1);
        for (var (cell, way) = (from, side); ;)
        {
            cell = Next(cell, way);
            if (cell < 0)
                return false;
            var entry = (way + 2) % 4;
            if (grown.TryGetValue(cell, out var there))
            {
                if (PassThrough(there, entry) is not { } exit)
                    return false;
                there.Add(new(tree, [entry, exit]));
                way = exit;
                continue;
            }

            // Where nothing lies yet a branch goes anywhere but out of the board, and rather straight on.
            var ways = new[] { way, way, way + 1, way + 3 }.Select(w => w % 4).Where(w => CanEnter(Next(cell, w), (w + 2) % 4)).ToArray();
            if (--left <= 0 || ways.Length == 0)
            {
                grown[cell] = [new(tree, [entry])];
                tips.Add(new(cell, entry, tree));
                return true;
            }
            if (seeksBends && Array.FindAll(ways, w => IsBend(Next(cell, w), tree)) is { Length: > 0 } bends)
                ways = bends;
            way = ways[random.Next(ways.Length)];
            grown[cell] = [new(tree, [entry, way])];
        }
    }

    /// <summary>What lies in a cell that can be entered is a bend of another tree.</summary>
    bool IsBend(int cell, int tree) =>
        grown.TryGetValue(cell, out var there) && there[0].Tree != tree && (there[0].Sides[0] + there[0].Sides[1]) % 2 > 0;

    bool CanEnter(int cell, int entry) =>
        cell >= 0 && (!grown.TryGetValue(cell, out var there)
            || PassThrough(there, entry) is { } exit && CanEnter(Next(cell, exit), (exit + 2) % 4));

    /// <summary>Where a second pipe leaves a cell: opposite if the first lies across, beside it if the first bends away.</summary>
    static int? PassThrough(List<Strand> there, int entry)
    {
        if (there is not [{ Sides: [var side1, var side2] }] || side1 == entry || side2 == entry)
            return null;
        return 6 - side1 - side2 - entry;
    }
}
