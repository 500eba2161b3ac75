using System.Globalization;
using System.Text.Json.Nodes;

namespace Parlour;

public enum MazeDashDirection { RIGHT, DOWN, LEFT, UP }

public enum MazeDashMapState
{
    CAN_PASS,
    /// <summary>No cell: nothing is drawn there, and no snake gets in.</summary>
    CANT_PASS,
}

/// <summary>One stage as its file holds it. Cells are numbered row by row from the upper left.</summary>
public sealed class MazeDashLevelData
{
    public int mode = 1, level = 1;
    public int rowCount = 1, colCount = 1;
    public List<MazeDashLevelDecorationData> lstDecoration = [];
    public List<MazeDashMapState> lstMapData = [];
    /// <summary>The items by their cells.</summary>
    public Dictionary<int, MazeDashLevelItemData> dicItemData = [];
    public int playerColorIndex;
    /// <summary>The snakes, in the order in which they move.</summary>
    public List<MazeDashLevelPlayerData> lstPlayerData = [];
    /// <summary>By an item's cell: where a teleporter leads, and which keys hold a lock.</summary>
    public Dictionary<int, List<int>> dicPosRelation = [];
    /// <summary>The solution, with the first move on top.</summary>
    public Stack<MazeDashDirection> staAnswer = [];

    public Cells Cells => new(colCount, rowCount);

    public string ToJson() => Json.Write(new JsonObject
    {
        [nameof(mode)] = mode,
        [nameof(level)] = level,
        [nameof(rowCount)] = rowCount,
        [nameof(colCount)] = colCount,
        [nameof(lstDecoration)] = NestedJson.List(lstDecoration),
        [nameof(lstMapData)] = NestedJson.List(lstMapData),
        [nameof(dicItemData)] = NestedJson.Map(dicItemData),
        [nameof(playerColorIndex)] = playerColorIndex,
        [nameof(lstPlayerData)] = NestedJson.List(lstPlayerData),
        [nameof(dicPosRelation)] = NestedJson.Map(dicPosRelation),
        ["lstAnswer"] = NestedJson.List(staAnswer),
    });

    public static MazeDashLevelData FromJson(string text)
    {
        var tree = Json.Tree(text);
        return new()
        {
            mode = NestedJson.Value<int>(tree, nameof(mode)),
            level = NestedJson.Value<int>(tree, nameof(level)),
            rowCount = NestedJson.Value<int>(tree, nameof(rowCount)),
            colCount = NestedJson.Value<int>(tree, nameof(colCount)),
            lstDecoration = NestedJson.ReadList<MazeDashLevelDecorationData>(tree, nameof(lstDecoration)),
            lstMapData = NestedJson.ReadList<MazeDashMapState>(tree, nameof(lstMapData)),
            dicItemData = NestedJson.ReadMap<int, MazeDashLevelItemData>(tree, nameof(dicItemData), Cell),
            playerColorIndex = NestedJson.Value<int>(tree, nameof(playerColorIndex)),
            lstPlayerData = NestedJson.ReadList<MazeDashLevelPlayerData>(tree, nameof(lstPlayerData)),
            dicPosRelation = NestedJson.ReadMap<int, List<int>>(tree, nameof(dicPosRelation), Cell),
            staAnswer = new(Enumerable.Reverse(NestedJson.ReadList<MazeDashDirection>(tree, "lstAnswer"))),
        };

        static int Cell(string key) => int.Parse(key, CultureInfo.InvariantCulture);
    }

    /// <summary>Lets every lock wait for every key.</summary>
    public void RelateAllLockAndKey(MazeDashConfigData config)
    {
        var keys = Named(MazeDashItemData.KEY);
        foreach (var cell in Named(MazeDashItemData.LOCK))
        {
            if (!dicPosRelation.TryGetValue(cell, out var related))
                dicPosRelation[cell] = related = [];
            related.AddRange([.. keys.Except(related)]);
        }

        int[] Named(string kind) =>
            [.. dicItemData.Where(item => config.dicItemData[item.Value.itemId].itemName == kind).Select(item => item.Key)];
    }

    /// <summary>What makes the level unplayable, or null. The rules rely on everything that this tests.</summary>
    /// <param name="config">The kinds of items.</param>
    /// <param name="isDraft">Somebody still works on it: only what can't even be shown counts.</param>
    public string? FindFault(MazeDashConfigData config, bool isDraft = false)
    {
        if (rowCount < 1 || colCount < 1 || lstMapData.Count != (long)rowCount * colCount)
            return $"{lstMapData.Count} cells don't fill a board of {colCount} by {rowCount}";
        if (!lstMapData.TrueForAll(Enum.IsDefined))
            return "a cell is neither there nor missing";
        if (lstPlayerData.Count == 0 || lstPlayerData.Exists(player => !IsOpen(player.initIndex)))
            return "a snake has no cell to start on";
        if (!isDraft && lstPlayerData.DistinctBy(player => player.initIndex).Count() < lstPlayerData.Count)
            return "two snakes start on the same cell";
        if (playerColorIndex < 0 || playerColorIndex >= config.colorCount)
            return $"there is no colour {playerColorIndex}";
        if (dicPosRelation.Any(relation => !IsOpen(relation.Key) || relation.Value?.TrueForAll(IsOpen) != true))
            return "a relation leads off the board";
        foreach (var (cell, item) in dicItemData)
        {
            if (!IsOpen(cell))
                return $"an item lies on cell {cell}, which isn't open";
            if (!config.dicItemData.TryGetValue(item.itemId, out var type) || !item.Fits(type))
                return $"the item on cell {cell} is none that the game knows";
        }
        return staAnswer.Any(way => !Enum.IsDefined(way)) ? "the answer has a move that isn't one" : null;

        bool IsOpen(int cell) =>
            cell >= 0 && cell < lstMapData.Count && (isDraft || lstMapData[cell] == MazeDashMapState.CAN_PASS);
    }
}

/// <summary>The item on a cell.</summary>
public sealed class MazeDashLevelItemData
{
    public uint itemId;
    /// <summary>A list for every effect of its kind: the directions that it stops, or the one into which it turns a snake.</summary>
    public List<List<int>> lstItemEffectParam = [];

    /// <summary>Makes an item. One with an arrow is entered from everywhere but ahead; all others stop what comes from anywhere.</summary>
    public static MazeDashLevelItemData Make(MazeDashItemData type, MazeDashDirection direction) => new()
    {
        itemId = type.itemId,
        lstItemEffectParam = type.lstItemEffectData.ConvertAll(effect => effect.itemEffect switch
        {
            MazeDashItemEffect.STOP when type.itemName == MazeDashItemData.DIRECTION =>
                new List<int> { (int)MazeDashModelTool.GetReverseDirection(direction) },
            MazeDashItemEffect.STOP => [0, 1, 2, 3],
            MazeDashItemEffect.CHANGE_DIRECTION => [(int)direction],
            _ => [],
        }),
    };

    internal bool Fits(MazeDashItemData type) =>
        lstItemEffectParam.Count == type.lstItemEffectData.Count && lstItemEffectParam.Zip(type.lstItemEffectData).All(pair =>
            pair.First?.TrueForAll(way => Enum.IsDefined((MazeDashDirection)way)) == true
            && (pair.Second.itemEffect != MazeDashItemEffect.CHANGE_DIRECTION || pair.First.Count > 0));
}

public readonly record struct MazeDashLevelPlayerData(int initIndex);

/// <summary>Something to look at. Levels may hold them, though no stage shows any yet.</summary>
public sealed class MazeDashLevelDecorationData
{
    public int decorationType;
    public Position2D decorationPos = new();
}

public sealed class Position2D
{
    public float x, y;
}
