namespace Parlour;

/// <summary>Where a fold goes. Level files hold the numbers.</summary>
public enum FoldDirection { NONE, UP, DOWN, LEFT, RIGHT }

/// <summary>A cell's place: columns from the left, rows from the bottom.</summary>
public readonly record struct Position2(int x, int y)
{
    /// <summary>They share a side.</summary>
    public bool IsBeside(Position2 other) => Math.Abs(x - other.x) + Math.Abs(y - other.y) == 1;
}

/// <summary>A fold that the hand shows.</summary>
public readonly record struct FoldingBlocksGuideData(int guideColor, FoldDirection guideDirection);

/// <summary>One stage of Folding Blocks as its file holds it. The cells that it names are the board; all others are holes.</summary>
public sealed class FoldingBlocksLevelData
{
    const int LongestSide = 20;

    public int width, height;
    /// <summary>The cells on which each colour lies from the start.</summary>
    public List<List<Position2>> lstStartGrids = [];
    /// <summary>The cells that each colour covers in the solution, beside those from the start.</summary>
    public List<List<Position2>> lstTipGrids = [];
    /// <summary>The folds that the hand shows; none in most stages.</summary>
    public List<FoldingBlocksGuideData>? lstGuideData;

    /// <summary>The resource path of a stage.</summary>
    public static string GetPath(int mode, int stage) => $"bundle/FoldingBlocks/{mode}_{stage}";

    /// <summary>The level of a stage, or null when there is none or it can't be played.</summary>
    public static FoldingBlocksLevelData? Load(int mode, int stage) => Resources.Read(GetPath(mode, stage), Read);

    public static FoldingBlocksLevelData Read(string text)
    {
        var level = Json.Read<FoldingBlocksLevelData>(text);
        return level.FindFault() is { } fault ? throw new FormatException(fault) : level;
    }

    /// <summary>
    /// A level from its picture. Its rows stand between slashes, the top one first: capitals start, their small letters belong to the
    /// solution, and blanks are holes.
    /// </summary>
    public static FoldingBlocksLevelData Of(string picture)
    {
        var rows = picture.Split('/');
        var colors = picture.Where(char.IsUpper).Distinct().Order().ToList();
        return new()
        {
            width = rows[0].Length, height = rows.Length, lstStartGrids = colors.ConvertAll(Find),
            lstTipGrids = colors.ConvertAll(color => Find(char.ToLowerInvariant(color))),
        };

        List<Position2> Find(char letter) => [.. from y in Enumerable.Range(0, rows.Length) from x in Enumerable.Range(0, rows[0].Length)
                                                 where rows[^(y + 1)][x] == letter select new Position2(x, y)];
    }

    /// <summary>What makes the level unplayable, or null. The rules rely on everything that this tests.</summary>
    public string? FindFault()
    {
        if (lstStartGrids == null || lstTipGrids == null || lstStartGrids.Concat(lstTipGrids).Any(grids => grids == null))
            return "a list is missing";
        if (width is < 1 or > LongestSide || height is < 1 or > LongestSide)
            return $"a board of {width} by {height} can't be shown";
        if (lstStartGrids.Count > PuzzleColors.Count || lstTipGrids.Count != lstStartGrids.Count
            || lstStartGrids.Exists(grids => grids.Count == 0))
            return "every colour needs a start and a solution, and there are only so many colours";

        var cells = lstStartGrids.Concat(lstTipGrids).SelectMany(grids => grids).ToList();
        if (cells.Exists(at => at.x < 0 || at.y < 0 || at.x >= width || at.y >= height) || cells.Distinct().Count() < cells.Count)
            return "a cell lies outside the board or is named twice";
        if (lstTipGrids.TrueForAll(grids => grids.Count == 0))
            return "there is nothing to cover";
        return Allows(lstGuideData ?? []) ? null : "the hand shows a fold that can't be made";
    }

    /// <summary>Whether these folds can be made one after another from the start.</summary>
    public bool Allows(IReadOnlyList<FoldingBlocksGuideData> folds)
    {
        var model = new FoldingBlocksGameModel(this);
        foreach (var (color, direction) in folds)
        {
            if (color < 0 || color >= lstStartGrids.Count || !model.CanFoldBlocks(color, direction, out var added))
                return false;
            model.FoldBlocks(color, direction, added);
        }
        return true;
    }
}
