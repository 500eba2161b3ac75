namespace Parlour;

/// <summary>
/// A stage in play. What a move changes lies in <see cref="MazeDashState"/>, so that an earlier point can be brought back.
/// </summary>
public sealed class MazeDashModel
{
    /// The moves that have changed something, and the board before each.
    readonly List<(MazeDashDirection Move, MazeDashState Before)> made = [];

    public MazeDashModel(MazeDashConfigData config, MazeDashLevelData level)
    {
        (configData, levelData) = (config, level);
        Init();
    }

    public MazeDashConfigData configData { get; }
    public MazeDashLevelData levelData { get; }
    public MazeDashState State { get; private set; }

    public IReadOnlyList<MazeDashDirection> Moves => made.ConvertAll(step => step.Move);
    public bool HasMoved => made.Count > 0;
    /// <summary>The step that the stage's guide has reached: so many moves were those of the level's answer.</summary>
    public int guideStep => Moves.Zip(levelData.staAnswer).TakeWhile(pair => pair.First == pair.Second).Count();

    /// <summary>Begins the stage anew.</summary>
    [System.Diagnostics.CodeAnalysis.MemberNotNull(nameof(State))]
    public void Init()
    {
        State = new()
        {
            lstPlayerModel = levelData.lstPlayerData.ConvertAll(player => new MazeDashPlayerModel(player.initIndex)),
            lstItem = [.. levelData.dicItemData.Keys],
            needFillCount = levelData.lstMapData.Count(cell => cell == MazeDashMapState.CAN_PASS) - levelData.lstPlayerData.Count
                - levelData.dicItemData.Values.Count(item => StaysForever(configData.dicItemData[item.itemId])),
        };
        made.Clear();
    }

    /// <summary>A move has changed the board.</summary>
    /// <param name="direction">The move.</param>
    /// <param name="before">The board before it.</param>
    public void Remember(MazeDashDirection direction, MazeDashState before) => made.Add((direction, before));

    /// <summary>Takes all moves back but the first ones.</summary>
    public void TakeBack(int kept)
    {
        if (kept == made.Count)
            return;
        State = made[kept].Before;
        made.RemoveRange(kept, made.Count - kept);
    }

    /// <summary>Makes a whole move at once. False when it changes nothing.</summary>
    public bool Move(MazeDashDirection direction)
    {
        var hasChanged = this.AchievePlayerMoveInfo(direction, State.lstPlayerModel, State.lstItem);
        foreach (var player in State.lstPlayerModel)
            while (State.Commit(player))
                ;
        return hasChanged;
    }

    public bool IsGameEnd() => State.needFillCount <= 0;

    /// <summary>What blocks and never vanishes can't be filled.</summary>
    static bool StaysForever(MazeDashItemData type) => type.Does(MazeDashItemEffect.STOP)
        && !type.lstItemEffectData.Exists(effect => effect.itemEffect == MazeDashItemEffect.DISAPPEAR
            && effect.itemEffectObject.HasFlag(MazeDashItemEffectObject.SELF));
}

/// <summary>All that moves and hints change.</summary>
public sealed class MazeDashState
{
    /// <summary>The snakes, in the order in which they move.</summary>
    public required List<MazeDashPlayerModel> lstPlayerModel;
    /// <summary>The cells whose items are still there.</summary>
    public required List<int> lstItem;
    public required int needFillCount;
    /// <summary>Used teleporters: where a snake went in and where it came out.</summary>
    public List<(int From, int To)> lstPassedTransfer = [];

    /// <summary>Lets a snake reach the next cell that its slide has won. False when it has arrived.</summary>
    public bool Commit(MazeDashPlayerModel player)
    {
        if (player.lstPlayerBodyTemp.Count == 0)
            return false;
        player.lstPlayerBody.Add(player.lstPlayerBodyTemp[0]);
        player.lstDirection.Add(player.lstDirectionTemp[0]);
        player.lstPlayerBodyTemp.RemoveAt(0);
        player.lstDirectionTemp.RemoveAt(0);
        needFillCount--;
        return true;
    }

    public MazeDashState Clone() => new()
    {
        lstPlayerModel = lstPlayerModel.ConvertAll(player => player.Clone()),
        lstItem = [.. lstItem],
        needFillCount = needFillCount,
        lstPassedTransfer = [.. lstPassedTransfer],
    };
}
