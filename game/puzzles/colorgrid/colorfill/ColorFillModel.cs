using Parlour.ColorGrid;

namespace Parlour;

public static class ColorFillDefine
{
    /// <summary>The edge of a cell.</summary>
    public const float ColorFillSize = 140;
}

/// <summary>A board of Color Fill in play: what keys, locks, arrows and numbers allow, and its hints.</summary>
public sealed class ColorFillModel : ColorGridModel
{
    public static ColorFillModel inst => StagePlay.One<ColorFillModel>();

    static readonly (int X, int Y) Up = (0, -1), Down = (0, 1), Left = (-1, 0), Right = (1, 0);

    /// For each arrow the side through which a snake comes in, if that matters, and the one through which it leaves.
    static readonly ((int X, int Y)? In, (int X, int Y) Out)[] Arrows =
    [
        (null, Up), (null, Down), (null, Right), (null, Left),
        (Down, Left), (Down, Right), (Left, Down), (Left, Up), (Right, Down), (Right, Up), (Up, Left), (Up, Right),
    ];

    /// <summary>The arrow cells by index.</summary>
    public Dictionary<int, ArrowType> lstArrow { get; } = [];
    /// <summary>The snakes that hints draw. When others fill the board as well, the player's take their place.</summary>
    public Dictionary<ColorType, List<PointStruct>> Solution
    {
        get;
        set
        {
            field = value;
            SetColorTipOrder();
        }
    } = [];

    public override void SetLevelData(LevelData data)
    {
        base.SetLevelData(data);
        Solution = lstColorPointTip;
        lstArrow.Clear();
        foreach (var arrow in data.lstArrowList ?? [])
            lstArrow[arrow.idx] = arrow.dir;
    }

    public bool IsKeyGrid(int idx) => levelData.lstKeys?.Contains(idx) == true;
    public bool IsLockGrid(int idx) => levelData.lstLocks?.Contains(idx) == true;
    public bool IsArrowGrid(int idx) => lstArrow.ContainsKey(idx);
    public bool IsLimitNumGrid(int idx) => levelData.lstLimitNumList?.Contains(idx) == true;

    /// <summary>The number on a cell: so many cells must still follow.</summary>
    public int GetGridLimitNum(int idx)
    {
        var cell = lstGridPointTip[idx];
        return IsHole(idx) ? 0 : GetColorInitLength(cell.colorType) - lstColorPointTip[cell.colorType].IndexOf(cell) - 1;
    }

    public override bool CanFill(PointStruct end, int idx) =>
        base.CanFill(end, idx)
        && (!IsLockGrid(idx) || IsOpenLock())
        && IsArrowRight(end, lstGridPoint[idx])
        && (!IsLimitNumGrid(idx) || GetColorRemainLength(end.colorType) == GetGridLimitNum(idx) + Steps(end, lstGridPoint[idx]));

    /// <summary>The arrows allow this step. Between two of them only the one that is left counts.</summary>
    public bool IsArrowRight(PointStruct from, PointStruct to)
    {
        if (lstArrow.TryGetValue(from.idx, out var left))
            return Leads(Arrows[(int)left].Out);
        return !lstArrow.TryGetValue(to.idx, out var entered) || Arrows[(int)entered].In is not { } side || Leads((-side.X, -side.Y));

        // A finger that cuts a corner goes two ways at once.
        bool Leads((int X, int Y) way) => way.X * (to.col - from.col) + way.Y * (to.row - from.row) > 0;
    }

    static int Steps(PointStruct from, PointStruct to) => Math.Abs(to.col - from.col) + Math.Abs(to.row - from.row);

    /// <summary>
    /// Draws what hints have told before and isn't there. Only what lies in its place gives way. Otherwise it draws one colour more, as far
    /// as locks allow it, and takes back whatever bars the solution.
    /// </summary>
    /// <param name="told">What hints have told.</param>
    /// <returns>What this one tells: by which way each snake that it draws comes to each of its cells.</returns>
    public List<WayStep<int>> SetTipGrid(HashSet<WayStep<int>>? told = null)
    {
        told ??= [];
        HashSet<ColorType> drawn = [];
        DrawTold();
        if (drawn.Count == 0)
        {
            lstTipOrder.ForEach(color => Shorten(lstColorPoint[color][CountRight(color) - 1]));
            // A wrong snake may have filled a key. What lies rightly on locks stays, so all colours come that fill the keys.
            var mustOpen = levelData.lstLocks?.Exists(idx => lstGridPoint[idx].lastPoint != null) == true;
            foreach (var color in lstTipOrder)
                if ((drawn.Count == 0 || mustOpen && !IsOpenLock()) && GoOn(color, _ => true))
                    drawn.Add(color);
            // Some of it may have waited for a key.
            DrawTold();
        }
        return [.. drawn.SelectMany(color => Ways(lstColorPoint[color]))];

        void DrawTold()
        {
            var grown = lstTipOrder.FindAll(color => GoOn(color, told.Contains));
            drawn.UnionWith(grown);
            // What fills a key may open the way for another.
            if (grown.Count > 0)
                DrawTold();
        }
    }

    /// <summary>Draws a colour as far along the solution as is allowed and no closed lock bars it. Whatever lies there gives way.</summary>
    /// <returns>Whether it has come any further.</returns>
    bool GoOn(ColorType color, Predicate<WayStep<int>> isAllowed)
    {
        var (way, from) = (Solution[color], CountRight(color));
        var (ways, at) = (Ways(way).ToList(), from);
        while (at < way.Count && isAllowed(ways[at]) && (!IsLockGrid(way[at].idx) || IsOpenLock()))
        {
            var (end, next) = (lstGridPoint[way[at - 1].idx], lstGridPoint[way[at].idx]);
            Shorten(end);
            if (next.lastPoint is { } before)
                Shorten(before);
            // On a designer's board an arrow may bar its own snake.
            if (!CanFill(end, next.idx))
                break;
            Append(end, next.idx);
            at++;
        }
        return at > from;
    }

    /// <summary>
    /// What a hint tells about each cell of a snake: by which way it comes there. Its colour is that of the cell where it starts.
    /// </summary>
    public static IEnumerable<WayStep<int>> Ways(List<PointStruct> snake) => WayStep.Along(snake.Select(cell => cell.idx));

    /// <summary>So many cells of a colour's snake follow the solution.</summary>
    int CountRight(ColorType color) =>
        lstColorPoint[color].Zip(Solution[color]).TakeWhile(pair => pair.First.idx == pair.Second.idx).Count();

    /// <summary>Colours that only fill keys come first, then those that also pass locks, then those that only pass locks.</summary>
    void SetColorTipOrder()
    {
        // Colours that are alike keep the level's order, whatever the last solution made of it.
        lstTipOrder = [.. lstColorPointTip.Keys.Where(lstTipOrder.Contains).OrderBy(color =>
        {
            var way = Solution[color];
            return (way.Exists(cell => IsKeyGrid(cell.idx)), way.Exists(cell => IsLockGrid(cell.idx))) switch
            {
                (true, false) => 0,
                (true, true) => 1,
                (false, true) => 2,
                _ => 3,
            };
        })];
    }
}
