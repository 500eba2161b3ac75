using System.Text.Json.Nodes;
using Parlour.ColorGrid;

namespace Parlour;

/// <summary>
/// Reads and writes the boards of Color Fill and Fill One Line. In a file every list is a text that holds the list's own JSON.
/// </summary>
public static class ColorFillLoadTool
{
    public static string Path(GameName gameName, int classId, int levelId) =>
        $"bundle/{(gameName == GameName.FILL_ONE_LINE ? "FillOneLine" : "ColorFill")}/{classId}_{levelId}";

    /// <summary>The level of a stage, or null when there is none or it is broken, and for any other game.</summary>
    public static LevelData? LoadLevelData(int classId, int levelId, GameName gameName) =>
        gameName is GameName.COLOR_FILL or GameName.FILL_ONE_LINE
            ? Resources.Read(Path(gameName, classId, levelId), text => Read(text, classId, levelId)) : null;

    /// <exception cref="FormatException">The board breaks its own rules.</exception>
    public static LevelData Read(string text, int classId, int levelId)
    {
        var root = Json.Tree(text).AsObject();
        int Number(string key) =>
            root[key] is { } value ? int.Parse(value.ToString(), System.Globalization.CultureInfo.InvariantCulture) : 0;
        List<T>? Items<T>(string key) => root[key] is { } value ? Json.Read<List<T>>(value.GetValue<string>()) : null;

        var level = new LevelData
        {
            level = classId, stage = levelId, maxCol = Number("maxCol"), maxRow = Number("maxRow"),
            lstGridData = Items<Grid>("gridData") ?? [],
            lstUnusePoint = Items<int>("lockData"), lstKeys = Items<int>("keys"), lstLocks = Items<int>("Locks"),
            lstArrowList = Items<Arrow>("arrow"),
            lstLimitNumList = Items<int>("Nums"), lstGuide = Items<ColorFillGuideStruct>("lstGuide"),
        };

        return Fault(level) is { } fault ? throw new FormatException(fault) : level;
    }

    public static string Write(LevelData data)
    {
        var root = new JsonObject
        {
            ["classId"] = data.level.ToString(), ["level"] = data.stage.ToString(), ["maxCol"] = data.maxCol.ToString(),
            ["maxRow"] = data.maxRow.ToString(),
            ["gridData"] = Json.Write(data.lstGridData),
        };

        void Add<T>(string key, List<T>? list)
        {
            if (list != null)
                root[key] = Json.Write(list);
        }

        Add("lockData", data.lstUnusePoint);
        Add("keys", data.lstKeys);
        Add("Locks", data.lstLocks);
        Add("arrow", data.lstArrowList);
        Add("Nums", data.lstLimitNumList);
        Add("lstGuide", data.lstGuide);
        return Json.Write(root);
    }

    /// <summary>What is wrong with a board, or null: all cells are there, and each colour is one snake.</summary>
    public static string? Fault(LevelData data)
    {
        var cells = data.lstGridData;
        if (data.maxCol < 1 || data.maxRow < 1 || cells.Count != data.maxCol * data.maxRow || cells.Where((c, i) => c.idx != i).Any())
            return "the board's cells don't fill its rows and columns";
        if (cells.Exists(c => !Enum.IsDefined(c.colorType) || c.colorType == ColorType.NONE
            && (c.pt != 0 || data.lstUnusePoint?.Contains(c.idx) != true)))
            return "a hole isn't marked as one";

        var special = new[] { data.lstKeys, data.lstLocks, data.lstLimitNumList, data.lstArrowList?.ConvertAll(a => a.idx) };
        if (special.Any(list => list?.Exists(idx => idx < 0 || idx >= cells.Count) == true))
            return "a special cell lies outside the board";
        if (data.lstArrowList?.Exists(arrow => !Enum.IsDefined(arrow.dir)) == true)
            return "an arrow has no direction";
        if (data.lstGuide?.Exists(step => !cells.Exists(c => c.colorType == step.guideColor)) == true)
            return "the guide teaches a colour that isn't there";

        return SnakeFault(data) ?? (cells.Exists(c => c.colorType != ColorType.NONE) ? null : "the board has no snake");
    }

    /// <summary>Where a snake isn't in one piece, or null.</summary>
    public static string? SnakeFault(LevelData data)
    {
        var board = new Cells(data.maxCol, data.maxRow);
        foreach (var snake in data.lstGridData.Where(c => c.colorType != ColorType.NONE).GroupBy(c => c.colorType))
        {
            var way = snake.OrderBy(c => c.pt).ToList();
            for (var i = 0; i < way.Count; i++)
                if (way[i].pt != i || i > 0 && board.Distance(way[i].idx, way[i - 1].idx) != 1)
                    return $"the {snake.Key} snake is broken at its cell {i}";
        }
        return null;
    }

    /// <summary>
    /// Makes the cells of a level, and the solution snake of each colour in the order in which the colours first appear. Holes
    /// count as the colour NONE, with the last hole as its only cell.
    /// </summary>
    public static void CreatePointList(LevelData levelData, List<PointStruct> lstGridPoint,
        Dictionary<ColorType, List<PointStruct>> lstColorPoint)
    {
        foreach (var grid in levelData.lstGridData)
            lstGridPoint.Add(new()
            {
                idx = grid.idx, row = grid.idx / levelData.maxCol, col = grid.idx % levelData.maxCol,
                colorType = grid.colorType
            });
        foreach (var color in levelData.lstGridData.GroupBy(g => g.colorType))
        {
            var way = color.GroupBy(g => g.pt).OrderBy(g => g.Key).Select(g => lstGridPoint[g.Last().idx]).ToList();
            for (var i = 1; i < way.Count; i++)
                (way[i].lastPoint, way[i - 1].nextPoint) = (way[i - 1], way[i]);
            lstColorPoint[color.Key] = way;
        }
    }

    /// <summary>The board as its snakes fill it, one after another.</summary>
    /// <param name="level">The board.</param>
    /// <param name="width">How much of a cell a snake covers.</param>
    /// <param name="color">The colour of each snake by its number.</param>
    public static Film FilmOf(LevelData level, float width, Func<int, Color> color)
    {
        var cells = level.lstGridData.FindAll(cell => cell.colorType != ColorType.NONE);
        var film = Film.OfCells(cells.Select(At));
        foreach (var (number, snake) in cells.GroupBy(cell => cell.colorType).Index())
            film.Then(Film.Bend([.. snake.OrderBy(cell => cell.pt).Select(At)]), width, color(number));
        return film;

        SKPoint At(Grid cell) => new(cell.idx % level.maxCol, cell.idx / level.maxCol);
    }
}
