using System.Globalization;
using System.Text.Json.Nodes;

namespace Parlour;

public enum MazeDashItemEffect { NONE, STOP, DISAPPEAR, CHANGE_DIRECTION, TRANSFER }

public enum MazeDashItemTriggerCondition
{
    NONE,
    /// <summary>A snake is about to enter the item's cell, whether or not it then does.</summary>
    COLLISION,
    /// <summary>A snake's head is on the item's cell.</summary>
    THROUGH,
    RELATED_ITEM_ALL_DISAPPEAR,
}

/// <summary>What an effect acts on.</summary>
[Flags]
public enum MazeDashItemEffectObject : uint { PLAYER = 1, SELF = 2, RELATED_ITEM = 4 }

public enum EffectType { None, UITransition, Partical }

/// <summary>What holds for all stages of Maze Dash: the kinds of items, the steps of the guides, and a few numbers.</summary>
public sealed class MazeDashConfigData
{
    public int decorationTypeCount, colorCount, tipStep;
    /// <summary>The kinds of items by their numbers.</summary>
    public Dictionary<uint, MazeDashItemData> dicItemData = [];
    /// <summary>The seconds that every slide takes, however far it goes.</summary>
    public double moveTime;
    /// <summary>By mode and stage, such as "1_2".</summary>
    public Dictionary<string, List<MazeDashGuideData>> dicGuide = [];
    public string? firstEnterRewardTip;

    /// <summary>A kind of item by its name.</summary>
    public MazeDashItemData Item(string name) => dicItemData.Values.First(item => item.itemName == name);

    public string ToJson() => Json.Write(new JsonObject
    {
        [nameof(decorationTypeCount)] = decorationTypeCount,
        [nameof(dicItemData)] = NestedJson.Map(dicItemData),
        [nameof(colorCount)] = colorCount,
        // Also whole seconds have a decimal point.
        [nameof(moveTime)] = JsonNode.Parse(moveTime.ToString("0.0##############", CultureInfo.InvariantCulture)),
        [nameof(tipStep)] = tipStep,
        [nameof(dicGuide)] = NestedJson.Map(dicGuide),
        [nameof(firstEnterRewardTip)] = firstEnterRewardTip,
    });

    public static MazeDashConfigData FromJson(string text)
    {
        var tree = Json.Tree(text);
        return new()
        {
            decorationTypeCount = NestedJson.Value<int>(tree, nameof(decorationTypeCount)),
            dicItemData = NestedJson.ReadMap<uint, MazeDashItemData>(tree, nameof(dicItemData), key =>
                uint.Parse(key, CultureInfo.InvariantCulture)),
            colorCount = NestedJson.Value<int>(tree, nameof(colorCount)),
            moveTime = NestedJson.Value<double>(tree, nameof(moveTime)),
            tipStep = NestedJson.Value<int>(tree, nameof(tipStep)),
            dicGuide = NestedJson.ReadMap<string, List<MazeDashGuideData>>(tree, nameof(dicGuide), key => key),
            firstEnterRewardTip = tree[nameof(firstEnterRewardTip)]?.GetValue<string>(),
        };
    }

    /// <summary>The table that the editor writes at every start.</summary>
    public static MazeDashConfigData BuiltIn()
    {
        const MazeDashItemEffectObject player = MazeDashItemEffectObject.PLAYER, self = MazeDashItemEffectObject.SELF;
        var stop = Effect(MazeDashItemEffect.STOP, MazeDashItemTriggerCondition.COLLISION, player);
        var vanish = Effect(MazeDashItemEffect.DISAPPEAR, MazeDashItemTriggerCondition.THROUGH, self);
        var items = new[]
        {
            new MazeDashItemData { itemId = 1, itemName = "NORMAL_WALL", lstItemEffectData = [stop] },
            new MazeDashItemData
            {
                itemId = 2, itemName = "BREAKABLE_WALL", disappearEffect = "baoz", disappearEffectType = EffectType.Partical,
                disappearSound = "breakable_wall_disappear",
                lstItemEffectData = [stop, Effect(MazeDashItemEffect.DISAPPEAR, MazeDashItemTriggerCondition.COLLISION, self)],
            },
            new MazeDashItemData
            {
                itemId = 3, itemName = MazeDashItemData.DIRECTION, idleTransition = "jiantou",
                disappearEffectType = EffectType.UITransition,
                disappearSound = "direction_disappear",
                lstItemEffectData =
                    [stop, Effect(MazeDashItemEffect.CHANGE_DIRECTION, MazeDashItemTriggerCondition.THROUGH, player), vanish],
            },
            new MazeDashItemData
            {
                itemId = 4, itemName = MazeDashItemData.TRANSFER, idleTransition = "chuansongmen",
                disappearEffectType = EffectType.UITransition,
                disappearSound = "transfer_disappear",
                lstItemEffectData =
                [
                    Effect(MazeDashItemEffect.TRANSFER, MazeDashItemTriggerCondition.THROUGH, player),
                    Effect(MazeDashItemEffect.DISAPPEAR, MazeDashItemTriggerCondition.THROUGH,
                        self | MazeDashItemEffectObject.RELATED_ITEM),
                ],
            },
            new MazeDashItemData
            {
                itemId = 5, itemName = MazeDashItemData.KEY, idleTransition = "yaoshi", disappearEffect = "yaoshi_xiaoshi",
                disappearEffectType = EffectType.UITransition, disappearSound = "key_disappear", lstItemEffectData = [vanish],
            },
            new MazeDashItemData
            {
                itemId = 6, itemName = MazeDashItemData.LOCK, idleTransition = "suo", disappearEffect = "lock_baoza",
                disappearEffectType = EffectType.UITransition, disappearSound = "lock_disappear",
                lstItemEffectData =
                    [stop, Effect(MazeDashItemEffect.DISAPPEAR, MazeDashItemTriggerCondition.RELATED_ITEM_ALL_DISAPPEAR, self)],
            },
        };

        return new()
        {
            decorationTypeCount = 5, colorCount = 5, moveTime = 0.1, tipStep = 2, firstEnterRewardTip = "1_6",
            dicItemData = items.ToDictionary(item => item.itemId),
            dicGuide = new()
            {
                ["1_1"] = [new(1, 0)], ["1_2"] = [new(2, 0), new(2, 3), new(2, 2)],
                // Each mode begins with something new, which words explain. Whoever buys a late one hasn't seen what is there besides.
                ["2_1"] = [new(3, -1)], ["3_1"] = [new(4, -1)],
                ["4_1"] = [new(5, -1)], ["4_2"] = [new(4, -1)], ["4_3"] = [new(3, -1)],
                ["5_1"] = [new(6, -1)], ["5_2"] = [new(5, -1)], ["5_3"] = [new(4, -1)], ["5_4"] = [new(3, -1)],
            },
        };
    }

    static MazeDashItemEffectData Effect(MazeDashItemEffect effect, MazeDashItemTriggerCondition when, MazeDashItemEffectObject on) =>
        new() { itemEffect = effect, itemTriggerCondition = when, itemEffectObject = on };
}

/// <summary>A kind of item: how it looks, and what it does.</summary>
public sealed class MazeDashItemData
{
    /// <summary>The kinds that an editor or a level maker treats in their own way. To the rules only the effects count.</summary>
    public const string DIRECTION = "DIRECTION", TRANSFER = "TRANSFER", KEY = "KEY", LOCK = "LOCK";

    public uint itemId;
    public string itemName = "";
    /// <summary>What the item's view plays while it stands there.</summary>
    public string idleTransition = "";
    /// <summary>What is seen when it vanishes: a transition of its view, or an object template.</summary>
    public string disappearEffect = "";
    public EffectType disappearEffectType;
    public string disappearSound = "";
    public List<MazeDashItemEffectData> lstItemEffectData = [];

    public bool Does(MazeDashItemEffect effect) => lstItemEffectData.Exists(e => e.itemEffect == effect);
}

public sealed class MazeDashItemEffectData
{
    public MazeDashItemEffect itemEffect;
    public MazeDashItemTriggerCondition itemTriggerCondition;
    public MazeDashItemEffectObject itemEffectObject;
}

/// <summary>A step of a stage's guide: which text shows, and which movement of the hand; -1 hides it.</summary>
public readonly record struct MazeDashGuideData(int guideTextId, int guideTransitionId);
