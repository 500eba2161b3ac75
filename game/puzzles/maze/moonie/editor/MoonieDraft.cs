using System.Globalization;
using System.Text.RegularExpressions;

namespace Parlour;

/// <summary>A level of Moonie that is being made. It is surrounded by walls that can't be changed.</summary>
public sealed partial class MoonieDraft
{
    readonly LatticeType[] map;

    /// <summary>Begins an open board.</summary>
    public MoonieDraft(int columns, int rows)
    {
        Cells = new(columns, rows);
        map = [.. Enumerable.Range(0, Cells.Count).Select(cell => IsInside(cell) ? LatticeType.CAN_WALK : LatticeType.NO_WALK)];
    }

    /// <summary>Goes on with a level.</summary>
    public MoonieDraft(MoonieLevelData level)
    {
        Cells = level.Cells;
        map = [.. level.levelData.SkipLast(1).Select(type => (LatticeType)type)];
    }

    public Cells Cells { get; }
    public LatticeType this[int cell] => map[cell];

    /// <summary>A touch places the start instead of walls.</summary>
    public bool OnSetPlayerState { get; set; }

    /// <summary>The cell that the last search couldn't reach, until it is touched.</summary>
    public int? Unreachable { get; private set; }

    public void Touch(int cell)
    {
        if (!IsInside(cell))
            return;
        var wasMarked = cell == Unreachable;
        if (wasMarked)
            Unreachable = null;
        if (OnSetPlayerState)
        {
            // There is only one start.
            var hadStart = map[cell] == LatticeType.PLAYER_POS;
            if (Array.IndexOf(map, LatticeType.PLAYER_POS) is >= 0 and var before)
                map[before] = LatticeType.CAN_WALK;
            map[cell] = hadStart ? LatticeType.CAN_WALK : LatticeType.PLAYER_POS;
        }
        // A marked cell only loses its mark.
        else if (!wasMarked)
            map[cell] = map[cell] == LatticeType.CAN_WALK ? LatticeType.NO_WALK : LatticeType.CAN_WALK;
    }

    /// <summary>The board as it is now, without a solution.</summary>
    public MoonieLevelData ToLevel() => new() { levelData = [.. map.Select(type => (int)type), Cells.Columns] };

    /// <summary>
    /// Looks for the solution of a level and stores it there. The search never takes back a slide, so it may end where no way leads on;
    /// then the one that finds the hints takes over. This may run beside the game.
    /// </summary>
    public static (SearchEnd End, int? Unreachable) Solve(MoonieLevelData level)
    {
        var search = new AutomaticFindPath(level);
        var end = search.Start();
        if (end == SearchEnd.Found)
            level.pathInfo = search.Path.ConvertAll(cell => new HintPathInfo(level.Cells.Column(cell), level.Cells.Row(cell)));
        else if (MoonieSolver.For(level)?.Solve([]) is { } answer)
        {
            level.SetAnswer(answer);
            return (SearchEnd.Found, null);
        }
        return (end, search.Unreachable);
    }

    /// <summary>Marks what a search couldn't reach.</summary>
    public void Mark(int? cell) => Unreachable = cell;

    /// <summary>Levels are named by mode and stage, such as 2_7. Null for any other name.</summary>
    public static (int Mode, int Stage)? ReadName(string name) => Name().Match(name) is { Success: true } found
        && int.TryParse(found.Groups[1].Value, out var mode) && int.TryParse(found.Groups[2].Value, out var stage) ? (mode, stage) : null;

    /// <summary>
    /// Reads a board from a table with commas: five lines before it and four behind it say something else, and each row ends with a
    /// comma. 0 is a wall. The figure begins as far left as it can, and there as low.
    /// </summary>
    public static MoonieLevelData Import(string text)
    {
        const int before = 5, behind = 4;
        var lines = text.ReplaceLineEndings("\n").Split('\n');
        if (lines.Length <= before + behind || lines[before].Split(',').Length - 1 is not (> 0 and var width))
            throw new FormatException("the table is too short");
        var values = lines[before..^behind].SelectMany(line => line.Split(','))
            .Where(field => int.TryParse(field, CultureInfo.InvariantCulture, out _))
                .Select(field => int.Parse(field, CultureInfo.InvariantCulture) == 0 ? 1 : 2).ToList();
        if (values.Count % width != 0)
            throw new FormatException($"{values.Count} cells don't fill rows of {width}");

        var cells = new Cells(width, values.Count / width);
        var start = Enumerable.Range(0, cells.Count).Where(cell => cells.Row(cell) > 0 && values[cell] == 2)
            .OrderBy(cells.Column).ThenByDescending(cells.Row).Cast<int?>().FirstOrDefault();
        if (start is { } found)
            values[found] = (int)LatticeType.PLAYER_POS;
        return new() { levelData = [.. values, width] };
    }

    bool IsInside(int cell) => Cells.Around(cell).Length == 4;

    [GeneratedRegex(@"^(\d+)_(\d+)$")]
    private static partial Regex Name();
}
