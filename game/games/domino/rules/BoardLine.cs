namespace Parlour.Domino;

/// <summary>
/// Finds a place on the grid for every laid tile. A tile is four units long and two wide. The line turns before it leaves the table, and
/// is laid out anew from its first tile after each move, so that all of it makes room for the new one.
/// </summary>
/// <param name="boardRatio">The table's width over its height.</param>
public sealed class BoardLine(DominoHand hand, float boardRatio)
{
    const int NarrowestTable = 20;

    /// The squares of the ways between the middles of two halves that meet at their corners, and of two that share an edge.
    const int Apart = 8, SideBySide = 4;

    /// From the middle of a tile to that of the next, if none of them is a double.
    public const int Ahead = 4;

    int maxX, maxY;
    Vec min_point, max_point;

    /// <summary>The corners of what the middles of all halves span.</summary>
    public (Vec Min, Vec Max) Bounds
    {
        get
        {
            (min_point, max_point) = (default, default);
            foreach (var id in hand.layed_ids)
            {
                updateMinPointMaxPoint(hand.dominoManagers[id].bottom_pos);
                updateMinPointMaxPoint(hand.dominoManagers[id].top_pos);
            }
            return (min_point, max_point);
        }
    }

    public void LayDominoesOnBoard()
    {
        var narrowest = Math.Max(NarrowestTable, (int)MathF.Ceiling(1.5f * hand.layed_ids.Count));
        // The arms of a spinner may turn into each other. They don't on a wider table. But nobody can read the tiles of a much wider one:
        // before that, some may lie side by side.
        foreach (var (widest, gap) in new[] { (narrowest * 5 / 4, Apart), (int.MaxValue, SideBySide) })
            for (maxX = narrowest; maxX <= widest; maxX += 2)
                if (LayAll(gap))
                    return;
    }

    /// <summary>Where a tile of a hand would lie if it were played now: the middles of its halves.</summary>
    /// <param name="on">The laid tile that it joins.</param>
    public (Vec Bottom, Vec Top) PlaceOf(int id, int on)
    {
        var after = hand.After(id, on);
        new BoardLine(after, boardRatio).LayDominoesOnBoard();
        var tile = after.dominoManagers[id];
        if (on == DominoHand.Table)
            return (tile.bottom_pos, tile.top_pos);

        // The line may turn elsewhere then, to make room. It hasn't yet, so the place is told from the neighbour.
        var (now, then) = (hand.dominoManagers[on], after.dominoManagers[on]);
        Vec FromNow(Vec place) =>
            now.bottom_pos + (place - then.bottom_pos).Turn(then.top_pos - then.bottom_pos, now.top_pos - now.bottom_pos);
        return (FromNow(tile.bottom_pos), FromNow(tile.top_pos));
    }

    /// <summary>Nothing lies there yet. Else the line would turn elsewhere, to make room.</summary>
    public bool IsFree((Vec Bottom, Vec Top) place) =>
        hand.layed_ids.Select(id => hand.dominoManagers[id]).All(tile => !IsNearer(SideBySide, tile, place));

    /// <summary>Where the line would go on from a tile at its end; a lone one has that place above it.</summary>
    public Vec Beyond(int id)
    {
        var tile = hand.dominoManagers[id];
        if (tile.connected_count == 0)
            return tile.Middle + new Vec(0, Ahead);
        var neighbour = hand.dominoManagers[tile.connected_dominoes.Keys.First()];
        return tile.Middle + Ahead * (tile.Middle - neighbour.Middle).Axis;
    }

    bool LayAll(int gap)
    {
        maxY = (int)MathF.Round(maxX / boardRatio);
        (min_point, max_point) = (default, default);
        for (var i = 0; i < hand.layed_ids.Count; i++)
        {
            var tile = hand.dominoManagers[hand.layed_ids[i]];
            tile.connected_so_far = i == 0 ? 0 : 1;
            if (i == 0)
                LayFirst(tile);
            else
                Join(tile, hand.dominoManagers[tile.first_connected_id]);
            var place = (tile.bottom_pos, tile.top_pos);
            if (hand.layed_ids.Take(i).Any(id => !tile.connected_dominoes.ContainsKey(id) && IsNearer(gap, hand.dominoManagers[id], place)))
                return false;
        }
        return true;
    }

    void LayFirst(DominoManager tile)
    {
        tile.initVec = new(2, 0);
        Place(tile, tile.isDouble ? new(0, -1) : new(-1, 0), tile.isDouble ? new(0, 1) : new(1, 0));
        updateMinPointMaxPoint(tile.bottom_pos);
        updateMinPointMaxPoint(tile.top_pos);
    }

    void Join(DominoManager tile, DominoManager laid)
    {
        var joint = tile.connected_dominoes[laid.domino_id];
        if (laid.isDouble)
        {
            JoinDouble(tile, laid, joint);
            return;
        }

        var vec = laid.top_pos - laid.bottom_pos;
        var start = laid.top_pos;
        if (joint == laid.values[0])
            (vec, start) = (-vec, laid.bottom_pos);

        if (tile.isDouble)
        {
            vec = adjustVec(vec, start, tile.connected_count + 1);
            tile.initVec = vec;
            var (middle, across) = (start + vec, vec.x != 0 ? new Vec(0, 1) : new(1, 0));
            Place(tile, middle + across, middle - across);
            updateMinPointMaxPoint(tile.bottom_pos);
            updateMinPointMaxPoint(tile.top_pos);
            return;
        }

        vec = adjustVec(vec, start, StepsAhead(tile, laid));
        PlaceByJoint(tile, joint, start + vec, start + 2 * vec);
        updateMinPointMaxPoint(start + 2 * vec);
    }

    void JoinDouble(DominoManager tile, DominoManager laid, int joint)
    {
        var middle = laid.Middle;
        Vec near, far;
        if (laid.isSpinner && laid.connected_so_far >= 2)
        {
            // The two arms across the line begin beyond the spinner's ends.
            var (x, y) = laid.initVec;
            var vec = laid.connected_so_far == 2 ? new Vec(-y, -x) : new(y, x);
            near = middle + vec + vec / 2;
            updateMinPointMaxPoint(near);
            far = near + adjustVec(vec, near, 1);
        }
        else
        {
            var isFirst = laid.domino_id == hand.layed_ids[0];
            var vec = isFirst && laid.connected_so_far == 1 ? -laid.initVec : laid.initVec;
            (near, far) = (middle + vec, middle + 2 * vec);
            updateMinPointMaxPoint(near);
            updateMinPointMaxPoint(far);
        }

        laid.connected_so_far++;
        PlaceByJoint(tile, joint, near, far);
    }

    /// <summary>How far the line looks ahead for a tile that goes on already: a double behind it needs room, too.</summary>
    int StepsAhead(DominoManager tile, DominoManager laid)
    {
        var next = tile.connected_dominoes.Keys.Where(id => id != laid.domino_id).Select(id => hand.dominoManagers[id]).LastOrDefault();
        return next is not { isDouble: true } ? 1 : next.connected_count + (next.isSpinner ? 3 : 2);
    }

    /// <summary>Turns the line towards the middle where it would leave the table.</summary>
    Vec adjustVec(Vec vec, Vec start, int steps)
    {
        var p = start + steps * vec;
        var isLeaving = p.x < min_point.x && IsTooFar(p.x, max_point.x, maxX) || p.x > max_point.x && IsTooFar(p.x, min_point.x, maxX)
            || p.y < min_point.y && IsTooFar(p.y, max_point.y, maxY) || p.y > max_point.y && IsTooFar(p.y, min_point.y, maxY);
        if (!isLeaving)
            return vec;
        if (vec.y != 0)
            return start.x > 0 && vec.y > 0 || start.x < 0 && vec.y < 0 ? new(-vec.y, 0) : new(vec.y, 0);
        return start.y > 0 && vec.x < 0 || start.y < 0 && vec.x > 0 ? new(0, vec.x) : new(0, -vec.x);
    }

    static bool IsTooFar(int min, int max, int d) => d < Math.Abs(min) + Math.Abs(max);

    void updateMinPointMaxPoint(Vec p) => (min_point, max_point) =
        (new(Math.Min(min_point.x, p.x), Math.Min(min_point.y, p.y)), new(Math.Max(max_point.x, p.x), Math.Max(max_point.y, p.y)));

    static void PlaceByJoint(DominoManager tile, int joint, Vec near, Vec far) =>
        Place(tile, joint == tile.values[0] ? near : far, joint == tile.values[0] ? far : near);

    static void Place(DominoManager tile, Vec bottom, Vec top) => (tile.bottom_pos, tile.top_pos) = (bottom, top);

    /// <summary>Some of their halves lie nearer to each other than <see cref="Apart"/> or <see cref="SideBySide"/> says.</summary>
    static bool IsNearer(int gap, DominoManager tile, (Vec Bottom, Vec Top) place) => new[] { tile.bottom_pos, tile.top_pos }
        .Any(half => (half - place.Bottom).Square < gap || (half - place.Top).Square < gap);
}
