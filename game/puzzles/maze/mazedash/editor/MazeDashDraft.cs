namespace Parlour;

/// <summary>What a touch does to a level that is being made.</summary>
public enum MazeDashEditorState { SET_MAP, ADD_ITEM, DELETE_ITEM, ADD_ITEM_RELATION, DELETE_ITEM_RELATION, SET_PLAYER_COLOR, SET_PLAYER }

/// <summary>A level of Maze Dash that is being made, and the tool in hand.</summary>
/// <param name="config">The kinds of items.</param>
/// <param name="level">The level.</param>
/// <param name="before">The level that was open before: its tools stay in hand.</param>
public sealed class MazeDashDraft(MazeDashConfigData config, MazeDashLevelData level, MazeDashDraft? before = null)
{
    const int None = -1;

    MazeDashEditorState state;
    /// The tool's choice: a state of cells, an item by its place in the list, a snake; for relations the cell that was touched first.
    int selectIndex = before?.CellState ?? 0;

    public MazeDashLevelData Level { get; } = level;

    /// <summary>The way in which new arrows point.</summary>
    public MazeDashDirection Direction { get; private set; } = before?.Direction ?? default;

    /// <summary>What touched cells become when the map is drawn.</summary>
    public int CellState => state == MazeDashEditorState.SET_MAP ? selectIndex : 0;

    /// <summary>An empty level.</summary>
    public static MazeDashLevelData NewLevel(int mode, int level, int rows, int columns, int players) => new()
    {
        mode = mode, level = level, rowCount = rows, colCount = columns,
        lstMapData = [.. new MazeDashMapState[rows * columns]],
        lstPlayerData = [.. new MazeDashLevelPlayerData[players]],
    };

    /// <summary>Takes a tool, and says what it does. An arrow that is taken again turns by a quarter.</summary>
    public string Take(MazeDashEditorState tool, int index = None)
    {
        if (tool == MazeDashEditorState.ADD_ITEM && state == tool && index == selectIndex
            && Item(index).itemName == MazeDashItemData.DIRECTION)
            Direction = (MazeDashDirection)(((int)Direction + 1) % 4);
        (state, selectIndex) = (tool, index);
        if (tool == MazeDashEditorState.SET_PLAYER_COLOR)
            Level.playerColorIndex = index;
        return tool switch
        {
            MazeDashEditorState.SET_MAP => "Touch cells to open or close them",
            MazeDashEditorState.ADD_ITEM => "Touch cells to place items",
            MazeDashEditorState.DELETE_ITEM => "Touch cells to take their items away",
            MazeDashEditorState.ADD_ITEM_RELATION => "Touch two cells to relate them",
            MazeDashEditorState.DELETE_ITEM_RELATION => "Touch two cells to part them",
            MazeDashEditorState.SET_PLAYER_COLOR => "All snakes have this colour",
            _ => "Touch the cell where the snake begins",
        };
    }

    /// <summary>Uses the tool on a cell. Answers what there is to say about it, or null.</summary>
    public string? Touch(int cell)
    {
        switch (state)
        {
            case MazeDashEditorState.SET_MAP:
                Level.lstMapData[cell] = (MazeDashMapState)selectIndex;
                if (selectIndex == (int)MazeDashMapState.CANT_PASS)
                    Part(cell);
                return null;
            case MazeDashEditorState.ADD_ITEM:
                Level.dicItemData[cell] = MazeDashLevelItemData.Make(Item(selectIndex), Direction);
                return null;
            case MazeDashEditorState.DELETE_ITEM:
                Level.dicItemData.Remove(cell);
                return null;
            case MazeDashEditorState.SET_PLAYER:
                Level.lstPlayerData[selectIndex] = new(cell);
                return null;
            case MazeDashEditorState.ADD_ITEM_RELATION or MazeDashEditorState.DELETE_ITEM_RELATION when selectIndex == None:
                selectIndex = cell;
                return $"Chosen: {cell}";
            case MazeDashEditorState.ADD_ITEM_RELATION:
                return Relate(cell, (list, other) =>
                {
                    if (!list.Contains(other))
                        list.Add(other);
                }, "Related");
            case MazeDashEditorState.DELETE_ITEM_RELATION:
                return Relate(cell, (list, other) => list.Remove(other), "Parted", makesLists: false);
            default:
                return null;
        }
    }

    /// <summary>Looks for the level's answer. Locks learn of their keys first, or it could be a wrong one.</summary>
    /// <returns>What is wrong with the level, or null when it has an answer now.</returns>
    public string? Generate()
    {
        Level.staAnswer.Clear();
        if (Level.FindFault(config) is { } fault)
            return fault;
        Level.RelateAllLockAndKey(config);
        var model = new MazeDashModel(config, Level);
        var end = model.AchieveAnsterStep();
        model.ShortenAnswer();
        return end switch
        {
            SearchEnd.Found => null,
            SearchEnd.Impossible => "nobody can fill it",
            _ => "no answer was found in a million moves",
        };
    }

    /// <summary>Makes the level ready to be written: without an answer that was found before the last change.</summary>
    /// <returns>What makes the level unplayable, or null.</returns>
    public string? Finish()
    {
        Level.RelateAllLockAndKey(config);
        var fault = Level.FindFault(config);
        if (fault == null && !new MazeDashModel(config, Level).Fills(Level.staAnswer))
            Level.staAnswer.Clear();
        return fault;
    }

    MazeDashItemData Item(int index) => config.dicItemData.Values.ElementAt(index);

    /// <summary>Forgets a cell's relations: a closed one has none, not even to a key that lay there once.</summary>
    void Part(int cell)
    {
        Level.dicPosRelation.Remove(cell);
        foreach (var related in Level.dicPosRelation.Values)
            related.Remove(cell);
    }

    string Relate(int cell, Action<List<int>, int> change, string done, bool makesLists = true)
    {
        var first = selectIndex;
        selectIndex = None;
        foreach (var (from, to) in new[] { (first, cell), (cell, first) })
        {
            if (!Level.dicPosRelation.TryGetValue(from, out var list) && makesLists)
                Level.dicPosRelation[from] = list = [];
            if (list != null)
                change(list, to);
        }
        return $"{done}: {first} and {cell}";
    }
}
