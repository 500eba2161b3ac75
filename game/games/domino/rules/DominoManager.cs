namespace Parlour.Domino;

/// <summary>One tile of the set: its pips, whom it touches on the table, and where it lies there.</summary>
public sealed class DominoManager
{
    public const int Count = 28;

    static readonly (int Low, int High)[] Values =
        [.. from low in Enumerable.Range(0, 7) from high in Enumerable.Range(low, 7 - low) select (low, high)];

    public DominoManager(int id)
    {
        domino_id = id;
        values = [Values[id].Low, Values[id].High];
    }

    public static int IdOf(int low, int high) => Array.IndexOf(Values, (low, high));

    /// <summary>The tiles are counted 0-0, 0-1 up to 0-6, then 1-1, and so on to 6-6.</summary>
    public int domino_id { get; }

    /// <summary>The pips of both halves, the smaller number first.</summary>
    public int[] values { get; }

    public int Pips => values[0] + values[1];
    public bool isDouble => values[0] == values[1];

    /// <summary>This double may be joined on all four sides.</summary>
    public bool isSpinner { get; internal set; }

    /// <summary>The laid tile to which this one was joined; 0 for the first one.</summary>
    public int first_connected_id { get; internal set; }

    /// <summary>The neighbours on the table, with the number at which each joins.</summary>
    public Dictionary<int, int> connected_dominoes { get; } = [];

    public int connected_count => connected_dominoes.Count;

    /// <summary>The middles of both halves, in the order of <see cref="values"/>.</summary>
    public Vec bottom_pos { get; internal set; }
    public Vec top_pos { get; internal set; }

    public Vec Middle => (bottom_pos + top_pos) / 2;

    /// <summary>The way in which the line leaves a double.</summary>
    internal Vec initVec;

    /// <summary>How many neighbours have their place already, while the line is laid out.</summary>
    internal int connected_so_far;

    /// <summary>A half with this number touches a neighbour.</summary>
    public bool IsJoint(int value) => connected_dominoes.ContainsValue(value);

    /// <summary>The number at the other end, seen from one that this tile carries.</summary>
    public int Across(int value) => values[0] == value ? values[1] : values[0];

    /// <summary>What a free end counts: a double stands across the line and shows both halves.</summary>
    public int EndPips(int joint) => isDouble ? Pips : Across(joint);
}
