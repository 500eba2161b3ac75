namespace Parlour;

/// <summary>The board in play: where the figure is, and what it has painted.</summary>
public sealed class MoonieModel
{
    readonly MoonieLevelData level;
    readonly bool[] isPainted;

    public MoonieModel(MoonieLevelData level)
    {
        (this.level, Cells) = (level, level.Cells);
        isPainted = new bool[Cells.Count];
        Reset();
    }

    public Cells Cells { get; }

    /// <summary>The figure's cell.</summary>
    public int Player { get; private set; }

    /// <summary>How many cells are still to be painted.</summary>
    public int Left { get; private set; }

    public bool IsSolved => Left == 0;

    public bool IsWall(int cell) => level.levelData[cell] == (int)LatticeType.NO_WALK;
    public bool CanWalk(int cell) => level.levelData[cell] is (int)LatticeType.CAN_WALK or (int)LatticeType.PLAYER_POS;
    public bool IsPainted(int cell) => isPainted[cell];

    public void Reset()
    {
        Array.Clear(isPainted);
        Left = Enumerable.Range(0, Cells.Count).Count(CanWalk);
        Enter(level.levelData.IndexOf((int)LatticeType.PLAYER_POS));
    }

    /// <summary>The cells that the figure enters when it slides in a direction: all up to the next wall.</summary>
    public List<int> FindPath(Direction direction)
    {
        var (columns, rows) = Step(direction);
        var path = new List<int>();
        for (var next = Cells.From(Player, columns, rows); CanWalk(next); next = Cells.From(next, columns, rows))
            path.Add(next);
        return path;
    }

    /// <summary>The figure reaches a cell and paints it.</summary>
    public void Enter(int cell)
    {
        Player = cell;
        if (isPainted[cell])
            return;
        isPainted[cell] = true;
        Left--;
    }

    /// <summary>The columns and rows that a step in a direction leads on.</summary>
    public static (int Columns, int Rows) Step(Direction direction) => direction switch
    {
        Direction.Left => (-1, 0),
        Direction.Right => (1, 0),
        Direction.Down => (0, 1),
        _ => (0, -1),
    };
}
