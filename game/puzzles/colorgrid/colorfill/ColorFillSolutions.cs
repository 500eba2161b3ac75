using Parlour.ColorGrid;

namespace Parlour;

/// <summary>
/// Finds all ways to solve a board of Color Fill. It always goes on with the snake that has the fewest ways, and turns back as soon
/// as a cell can't be reached any more.
/// </summary>
sealed class ColorFillSolutions
{
    sealed class Snake
    {
        public int Head, Left;
        public bool PassedLock;
        /// The cells that it still fills.
        public readonly List<PointStruct> Way = [];
    }

    readonly ColorFillModel model;
    readonly PointStruct[][] around;
    readonly bool[] isFree;
    readonly Snake[] snakes;
    readonly int[] numbers;
    readonly int mostSolutions, mostSteps;
    readonly Func<List<List<PointStruct>>, int>? worth;
    readonly CancellationToken cancel;
    int solutions, steps, most;

    /// <summary>
    /// How often a hasty player would solve the board: one who makes the forced moves first and else any that is allowed.
    /// </summary>
    public double Chance { get; private set; }

    /// <summary>
    /// What each snake has still to fill in the solution that is worth most, in the order of the hints; null when none is worth anything.
    /// </summary>
    public List<List<PointStruct>>? Best { get; private set; }

    /// <summary>The search ended by itself, so it has found all solutions.</summary>
    public bool IsWhole => solutions < mostSolutions && steps < mostSteps;

    /// <param name="worth">What a solution is worth; by default the first one is the best.</param>
    public ColorFillSolutions(ColorFillModel model, int mostSolutions, int mostSteps, Func<List<List<PointStruct>>, int>? worth = null,
        CancellationToken cancel = default)
    {
        (this.model, this.mostSolutions, this.mostSteps, this.worth, this.cancel) = (model, mostSolutions, mostSteps, worth, cancel);
        var cells = model.lstGridPoint;
        around = [.. cells.Select(a => cells.Where(b => Math.Abs(a.row - b.row) + Math.Abs(a.col - b.col) == 1).ToArray())];
        isFree = [.. cells.Select(cell => cell.colorType == ColorType.NONE && !model.IsHole(cell.idx))];
        numbers = [.. cells.Select(cell => model.IsLimitNumGrid(cell.idx) ? model.GetGridLimitNum(cell.idx) : -1)];
        snakes = [.. model.lstTipOrder.Select(color =>
            new Snake { Head = model.lstColorPoint[color][^1].idx, Left = model.GetColorRemainLength(color) })];
        Search(1);
    }

    /// <param name="chance">How often a hasty player comes this far.</param>
    void Search(double chance)
    {
        cancel.ThrowIfCancellationRequested();
        if (!IsWhole || !IsOpen())
            return;
        Snake? next = null;
        var fewest = int.MaxValue;

        foreach (var snake in snakes)
            if (snake.Left > 0 && around[snake.Head].Count(cell => CanGo(snake, cell)) is var ways && ways < fewest)
                (next, fewest) = (snake, ways);

        if (next == null)
        {
            solutions++;
            Chance += chance;
            if (Best == null || worth != null)
                Compare([.. snakes.Select(snake => snake.Way.ToList())]);
            return;
        }

        var (head, passed) = (next.Head, next.PassedLock);
        foreach (var cell in around[head])
        {
            if (!CanGo(next, cell))
                continue;
            steps++;
            isFree[cell.idx] = false;
            next.Way.Add(cell);
            (next.Head, next.Left, next.PassedLock) = (cell.idx, next.Left - 1, passed || model.IsLockGrid(cell.idx));
            Search(chance / fewest);
            isFree[cell.idx] = true;
            next.Way.RemoveAt(next.Way.Count - 1);
            (next.Head, next.Left, next.PassedLock) = (head, next.Left + 1, passed);
        }
    }

    void Compare(List<List<PointStruct>> solution)
    {
        if ((worth?.Invoke(solution) ?? 1) is var found && found > most)
            (Best, most) = (solution, found);
    }

    /// <summary>
    /// The order of play doesn't count here: all keys come before all locks, unless a snake would need a lock for its key.
    /// </summary>
    bool CanGo(Snake snake, PointStruct cell) =>
        isFree[cell.idx] && (numbers[cell.idx] < 0 || numbers[cell.idx] == snake.Left - 1)
        && !(snake.PassedLock && model.IsKeyGrid(cell.idx)) && model.IsArrowRight(model.lstGridPoint[snake.Head], cell);

    /// <summary>Every free cell can be reached, and there are no more blind alleys than snakes to end in them.</summary>
    bool IsOpen()
    {
        var (ends, growing) = (0, snakes.Count(snake => snake.Left > 0));
        for (var cell = 0; cell < isFree.Length; cell++)
        {
            if (!isFree[cell])
                continue;
            var ways = around[cell].Count(next => isFree[next.idx]
                || Array.Exists(snakes, snake => snake.Left > 0 && snake.Head == next.idx));
            if (ways == 0 || ways == 1 && ++ends > growing)
                return false;
        }
        return true;
    }
}
