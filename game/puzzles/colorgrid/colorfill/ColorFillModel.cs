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
    public static ColorFillModel inst => App.One<ColorFillModel>();

    static readonly (int X, int Y) Up = (0, -1), Down = (0, 1), Left = (-1, 0), Right = (1, 0);

    /// For each arrow the side through which a snake comes in, if that matters, and the one through which it leaves.
    static readonly ((int X, int Y)? In, (int X, int Y) Out)[] Arrows =
    [
        (null, Up), (null, Down), (null, Right), (null, Left),
        (Down, Left), (Down, Right), (Left, Down), (Left, Up), (Right, Down), (Right, Up), (Up, Left), (Up, Right),
    ];

    /// What hints have filled since the stage began or was reset. It was paid for, wherever the player has cut it since.
    readonly HashSet<(ColorType Color, int Cell)> given = [];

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
    /// <summary>Hints given since the stage began or was reset.</summary>
    public int tipStep { get; private set; }
    /// <summary>The colours that lie as hints have drawn them.</summary>
    public IEnumerable<ColorType> Hinted => lstTipOrder.Take(tipStep).Where(color =>
        lstColorPoint[color].Select(cell => cell.idx).SequenceEqual(Solution[color].Select(cell => cell.idx)));

    /// <summary>The level's own solution has something to show that no hint has drawn yet.</summary>
    public bool HasNews => lstColorPointTip.Any(snake => snake.Value.Exists(cell =>
        lstGridPoint[cell.idx].colorType != snake.Key && !given.Contains((snake.Key, cell.idx))));

    public override void SetLevelData(LevelData data)
    {
        base.SetLevelData(data);
        Solution = lstColorPointTip;
        tipStep = 0;
        given.Clear();
        lstArrow.Clear();
        foreach (var arrow in data.lstArrowList ?? [])
            lstArrow[arrow.idx] = arrow.dir;
    }

    public override void Reset()
    {
        base.Reset();
        tipStep = 0;
        given.Clear();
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
    /// Draws as many colours as hints were given, this one included. What a closed lock stopped goes on once all colours have had
    /// their turn. Of the player's snakes only that gives way which bars the solution.
    /// </summary>
    /// <returns>Whether it has drawn anything for the first time.</returns>
    public bool SetTipGrid()
    {
        var isNew = false;
        lstTipOrder.ForEach(TakeBackMistake);
        // A wrong snake may have filled a key. What lies rightly on locks stays, so all colours come that fill the keys.
        var mustOpen = levelData.lstLocks?.Exists(idx => lstGridPoint[idx].lastPoint != null) == true;
        var waiting = new Queue<ColorType>();
        for (var step = 0; step <= tipStep || mustOpen && step < lstTipOrder.Count && !IsOpenLock(); step++)
        {
            if (step >= lstTipOrder.Count && waiting.Count == 0)
                return isNew;
            var color = step < lstTipOrder.Count ? lstTipOrder[step] : waiting.Dequeue();
            var (solution, snake) = (Solution[color], lstColorPoint[color]);
            while (snake.Count < solution.Count && CanFill(snake[^1], solution[snake.Count].idx))
                isNew |= given.Add((color, Append(snake[^1], solution[snake.Count].idx).idx));
            if (!IsColorComplete(color))
                waiting.Enqueue(color);
        }

        tipStep++;
        return isNew;
    }

    /// <summary>Leaves of a colour's snake what follows the solution.</summary>
    void TakeBackMistake(ColorType color)
    {
        var snake = lstColorPoint[color];
        Shorten(snake.Zip(Solution[color]).TakeWhile(pair => pair.First.idx == pair.Second.idx).Last().First);
    }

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
