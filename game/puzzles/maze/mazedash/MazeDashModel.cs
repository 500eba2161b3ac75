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

    public IEnumerable<MazeDashDirection> Moves => made.Select(step => step.Move);
    /// <summary>Moves that a hint still has to make.</summary>
    public int tipStepCount { get; set; }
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
            staAnswer = Copy(levelData.staAnswer),
        };
        tipStepCount = 0;
        made.Clear();
    }

    /// <summary>A move has changed the board. Whoever has left the answer knows none any more.</summary>
    /// <param name="direction">The move.</param>
    /// <param name="before">The board before it.</param>
    public void Remember(MazeDashDirection direction, MazeDashState before)
    {
        made.Add((direction, before));
        if (State.staAnswer.TryPeek(out var next) && next == direction)
            State.staAnswer.Pop();
        else
            State.staAnswer.Clear();
    }

    /// <summary>Makes another way the answer. What the player has done of it stays, and all later moves are taken back.</summary>
    public void TakeUp(List<MazeDashDirection> way)
    {
        var kept = Moves.Zip(way).TakeWhile(pair => pair.First == pair.Second).Count();
        if (kept < made.Count)
        {
            State = made[kept].Before;
            made.RemoveRange(kept, made.Count - kept);
        }
        State.staAnswer = new(way.Skip(kept).Reverse());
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

    internal static Stack<MazeDashDirection> Copy(Stack<MazeDashDirection> moves) => new(moves.Reverse());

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
    /// <summary>The moves that fill the rest of the board; none when the player has left the known way.</summary>
    public required Stack<MazeDashDirection> staAnswer;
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
        staAnswer = MazeDashModel.Copy(staAnswer),
        lstPassedTransfer = [.. lstPassedTransfer],
    };
}
