namespace Parlour;

/// <summary>The rules: how snakes slide, and what items do to them.</summary>
public static class MazeDashModelTool
{
    internal static readonly MazeDashDirection[] Directions = Enum.GetValues<MazeDashDirection>();

    /// <summary>What an item has done to the snake that met it.</summary>
    /// <param name="HasStopItem">It lets nobody pass.</param>
    /// <param name="HasTurned">The snake goes on in another direction.</param>
    /// <param name="TransferPos">The cell on which the snake goes on, or -1.</param>
    /// <param name="IsValidUse">Something happened that counts as a move.</param>
    public readonly record struct ItemUse(bool HasStopItem, bool HasTurned, int TransferPos, bool IsValidUse)
    {
        internal static readonly ItemUse None = new(false, false, -1, false);
    }

    public static MazeDashDirection GetReverseDirection(MazeDashDirection direction) => (MazeDashDirection)(((int)direction + 2) % 4);

    /// <summary>The next cell in a direction; -1 at the board's edge and where there is no cell.</summary>
    public static int GetNextPos(this MazeDashLevelData level, MazeDashDirection direction, int currPos)
    {
        var next = level.Cells.Next(direction, currPos);
        return next >= 0 && level.lstMapData[next] == MazeDashMapState.CANT_PASS ? -1 : next;
    }

    /// <summary>The next cell in a direction, or -1 at the board's edge.</summary>
    public static int Next(this Cells cells, MazeDashDirection direction, int cell) => direction switch
    {
        MazeDashDirection.RIGHT => cells.From(cell, 1, 0),
        MazeDashDirection.DOWN => cells.From(cell, 0, 1),
        MazeDashDirection.LEFT => cells.From(cell, -1, 0),
        _ => cells.From(cell, 0, -1),
    };

    /// <summary>Lets the item on a cell do what it does on this occasion.</summary>
    /// <param name="model">The stage.</param>
    /// <param name="player">The snake that meets the item.</param>
    /// <param name="lstItem">The items that are still there; those that vanish are taken out.</param>
    /// <param name="pos">The item's cell.</param>
    /// <param name="triggerCondition">The occasion.</param>
    public static ItemUse UseItemHandle(this MazeDashModel model, MazeDashPlayerModel player, List<int> lstItem, int pos,
        MazeDashItemTriggerCondition triggerCondition)
    {
        var use = ItemUse.None;
        if (!lstItem.Contains(pos))
            return use;

        var (level, item) = (model.levelData, model.levelData.dicItemData[pos]);
        foreach (var (i, effect) in model.configData.dicItemData[item.itemId].lstItemEffectData.Index())
        {
            if (effect.itemTriggerCondition != triggerCondition)
                continue;
            if (effect.itemEffect != MazeDashItemEffect.STOP)
                use = use with { IsValidUse = true };

            switch (effect.itemEffect)
            {
                case MazeDashItemEffect.STOP when item.lstItemEffectParam[i].Contains((int)player.direction):
                    use = use with { HasStopItem = true };
                    break;
                case MazeDashItemEffect.DISAPPEAR:
                    if (effect.itemEffectObject.HasFlag(MazeDashItemEffectObject.SELF))
                        lstItem.Remove(pos);
                    if (effect.itemEffectObject.HasFlag(MazeDashItemEffectObject.RELATED_ITEM))
                        lstItem.RemoveAll(Related(level, pos).Contains);
                    OpenLocks(model, lstItem);
                    break;
                case MazeDashItemEffect.CHANGE_DIRECTION:
                    player.direction = (MazeDashDirection)item.lstItemEffectParam[i][0];
                    use = use with { HasTurned = true };
                    break;
                case MazeDashItemEffect.TRANSFER when Related(level, pos) is [var to, ..]:
                    use = use with { TransferPos = to };
                    break;
            }
        }
        return use;
    }

    /// <summary>
    /// One swipe. Each snake ends its slide before the next one begins, so an earlier one takes cells from a later one. Answers whether
    /// anything has changed.
    /// </summary>
    public static bool AchievePlayerMoveInfo(this MazeDashModel model, MazeDashDirection direction,
        List<MazeDashPlayerModel> lstPlayerModel, List<int> lstItem)
    {
        var isValidOperation = false;
        foreach (var player in lstPlayerModel)
            isValidOperation |= Slide(model, direction, player, lstPlayerModel, lstItem);
        return isValidOperation;
    }

    /// <summary>Looks for moves that fill the board, and makes the first that it finds the level's answer.</summary>
    /// <param name="model">The stage, which stays as it is.</param>
    /// <param name="mostSteps">After so many tried moves it gives up.</param>
    public static SearchEnd AchieveAnsterStep(this MazeDashModel model, int mostSteps = 1_000_000) =>
        model.FindAnswer(model.levelData.staAnswer, [], mostSteps);

    /// <summary>Puts the shortest answer in the place of the level's own, where one is found that has fewer moves.</summary>
    public static void ShortenAnswer(this MazeDashModel model)
    {
        if (model.AnswersBelow(model.levelData.staAnswer.Count).FirstOrDefault(model.IsAnswer) is { } shorter)
            model.levelData.staAnswer = new(shorter.Reverse());
    }

    /// <summary>These moves fill the board.</summary>
    public static bool Fills(this MazeDashModel model, IEnumerable<MazeDashDirection> moves)
    {
        var play = new MazeDashModel(model.configData, model.levelData);
        return moves.All(play.Move) && play.IsGameEnd();
    }

    /// <summary>These moves fill the board, whichever snake moves first.</summary>
    public static bool IsAnswer(this MazeDashModel model, IEnumerable<MazeDashDirection> moves)
    {
        var snakes = model.levelData.lstPlayerData;
        var isAnswer = model.Fills(moves);
        snakes.Reverse();
        isAnswer &= model.Fills(moves);
        snakes.Reverse();
        return isAnswer;
    }

    /// <summary>The level's answer fills the board also without the item on this cell.</summary>
    public static bool IsIdle(this MazeDashModel model, int cell)
    {
        model.levelData.dicItemData.Remove(cell, out var item);
        var isIdle = model.IsAnswer(model.levelData.staAnswer);
        model.levelData.dicItemData[cell] = item!;
        return isIdle;
    }

    /// <summary>
    /// Moves that fill a stage and begin with as many of the player's as can stay. Null when there is no way, even from the beginning.
    /// </summary>
    public static List<MazeDashDirection>? FindWayOn(MazeDashConfigData config, MazeDashLevelData level,
        IReadOnlyList<MazeDashDirection> moves, CancellationToken cancel = default)
    {
        var (seen, answer) = (new HashSet<string>(), new Stack<MazeDashDirection>());
        for (var kept = moves.Count; kept >= 0; kept--)
        {
            var model = new MazeDashModel(config, level);
            foreach (var move in moves.Take(kept))
                model.Move(move);
            if (model.FindAnswer(answer, seen, cancel: cancel) == SearchEnd.Found)
                return [.. moves.Take(kept), .. model.AnswersBelow(answer.Count, cancel).FirstOrDefault() ?? [.. answer]];
        }
        return null;
    }

    /// <param name="model">The stage, which stays as it is.</param>
    /// <param name="answer">Gets the moves.</param>
    /// <param name="seen">Boards that have led nowhere: they do so again, whatever the way there.</param>
    /// <param name="mostSteps">After so many tried moves it gives up.</param>
    /// <param name="cancel">Nobody waits for the answer any more.</param>
    static SearchEnd FindAnswer(this MazeDashModel model, Stack<MazeDashDirection> answer, HashSet<string> seen, int mostSteps = 1_000_000,
        CancellationToken cancel = default)
    {
        answer.Clear();
        var steps = 0;
        return Try(model.State.lstPlayerModel, model.State.lstItem) ? SearchEnd.Found
            : steps > mostSteps ? SearchEnd.GaveUp : SearchEnd.Impossible;

        bool Try(List<MazeDashPlayerModel> players, List<int> items)
        {
            cancel.ThrowIfCancellationRequested();
            foreach (var direction in Directions)
            {
                if (++steps > mostSteps)
                    return false;
                if (model.After(direction, players, items) is not { } next || !seen.Add(model.Key(next.Players, next.Items)))
                    continue;
                if (!model.IsFilled(next.Players) && !Try(next.Players, next.Items))
                    continue;
                answer.Push(direction);
                return true;
            }
            return false;
        }
    }

    /// <summary>The ways to fill the board in fewer moves than these, the shortest first, as far as the search gets.</summary>
    static IEnumerable<MazeDashDirection[]> AnswersBelow(this MazeDashModel model, int moves, CancellationToken cancel = default)
    {
        const int mostWays = 20_000;
        var ways = new Queue<(MazeDashDirection[] Moves, List<MazeDashPlayerModel> Players, List<int> Items)>();
        ways.Enqueue(([], model.State.lstPlayerModel, model.State.lstItem));
        for (var tried = 0; tried < mostWays && ways.TryDequeue(out var way) && way.Moves.Length < moves - 1; tried++)
        {
            cancel.ThrowIfCancellationRequested();
            foreach (var direction in Directions)
                if (model.After(direction, way.Players, way.Items) is not { } next)
                    continue;
                else if (model.IsFilled(next.Players))
                    yield return [.. way.Moves, direction];
                else
                    ways.Enqueue(([.. way.Moves, direction], next.Players, next.Items));
        }
    }

    /// <summary>No move changes anything any more.</summary>
    public static bool IsStuck(this MazeDashModel model) =>
        !Array.Exists(Directions, direction => model.After(direction, model.State.lstPlayerModel, model.State.lstItem) != null);

    /// <summary>Snakes and items after a move, as copies; null when the move changes nothing.</summary>
    internal static (List<MazeDashPlayerModel> Players, List<int> Items)? After(this MazeDashModel model, MazeDashDirection direction,
        List<MazeDashPlayerModel> players, List<int> items)
    {
        var (newPlayers, newItems) = (players.ConvertAll(player => player.Clone()), items.ToList());
        return model.AchievePlayerMoveInfo(direction, newPlayers, newItems) ? (newPlayers, newItems) : null;
    }

    internal static bool IsFilled(this MazeDashModel model, List<MazeDashPlayerModel> players) =>
        players.Sum(player => player.lstPlayerBodyTemp.Count) >= model.State.needFillCount;

    /// <summary>For all that one sees, a snake can still come to every free cell: none is cut off.</summary>
    internal static bool CanReachAll(this MazeDashModel model, List<MazeDashPlayerModel> players, List<int> items)
    {
        var level = model.levelData;
        var isOpen = level.lstMapData.ConvertAll(cell => cell == MazeDashMapState.CAN_PASS);
        foreach (var player in players)
        {
            player.lstPlayerBody.ForEach(cell => isOpen[cell] = false);
            player.lstPlayerBodyTemp.ForEach(cell => isOpen[cell] = false);
        }

        var waiting = new Stack<int>(players.Select(player => player.Head));
        var left = model.State.needFillCount - players.Sum(player => player.lstPlayerBodyTemp.Count);
        while (waiting.TryPop(out var at))
        {
            foreach (var direction in Directions)
                Reach(level.Cells.Next(direction, at));
            if (items.Contains(at) && model.configData.dicItemData[level.dicItemData[at].itemId].Does(MazeDashItemEffect.TRANSFER))
                Related(level, at).ForEach(Reach);
        }
        return left <= 0;

        void Reach(int cell)
        {
            if (cell < 0 || !isOpen[cell])
                return;
            isOpen[cell] = false;
            left--;
            waiting.Push(cell);
        }
    }

    /// <summary>A text for all that decides how a board goes on: covered cells, items, heads.</summary>
    internal static string Key(this MazeDashModel model, List<MazeDashPlayerModel> players, List<int> items)
    {
        const char Item = (char)1, Body = (char)2;
        var key = new char[model.levelData.lstMapData.Count + players.Count];
        foreach (var cell in items)
            key[cell] = Item;
        foreach (var (number, player) in players.Index())
        {
            foreach (var cell in player.lstPlayerBody)
                key[cell] |= Body;
            foreach (var cell in player.lstPlayerBodyTemp)
                key[cell] |= Body;
            key[^(number + 1)] = (char)player.Head;
        }
        return new(key);
    }

    static bool Slide(MazeDashModel model, MazeDashDirection direction, MazeDashPlayerModel player, List<MazeDashPlayerModel> all,
        List<int> lstItem)
    {
        var (level, hasChanged, transfers) = (model.levelData, false, 0);
        player.direction = direction;
        while (true)
        {
            var head = player.Head;
            var through = model.UseItemHandle(player, lstItem, head, MazeDashItemTriggerCondition.THROUGH);
            if (through.HasStopItem)
                break;
            if (through.TransferPos >= 0)
            {
                head = through.TransferPos;
                Enter(head);
                transfers++;
            }
            hasChanged |= through.IsValidUse;

            var next = level.GetNextPos(player.direction, head);
            if (next < 0)
                break;
            var collision = model.UseItemHandle(player, lstItem, next, MazeDashItemTriggerCondition.COLLISION);
            hasChanged |= collision.IsValidUse;
            if (collision.HasStopItem)
                break;
            if (collision.HasTurned && (next = level.GetNextPos(player.direction, head)) < 0)
                break;
            if (all.Exists(other => other.Covers(next)))
                break;

            // A snake that turns in a cell leaves it in the new direction: that is how the bend is drawn.
            if (through.HasTurned || collision.HasTurned)
                (player.lstDirectionTemp.Count > 0 ? player.lstDirectionTemp : player.lstDirection)[^1] = player.direction;
            Enter(next);
            hasChanged = true;
        }

        player.speed = (float)((player.lstPlayerBodyTemp.Count - transfers) / model.configData.moveTime);
        if (player.lstPlayerBodyTemp.Count > 0)
            player.lstDirection[^1] = direction;
        return hasChanged;

        void Enter(int cell)
        {
            player.lstPlayerBodyTemp.Add(cell);
            player.lstDirectionTemp.Add(player.direction);
        }
    }

    /// <summary>A lock vanishes once all its keys have.</summary>
    static void OpenLocks(MazeDashModel model, List<int> lstItem)
    {
        var before = lstItem.ToArray();
        lstItem.RemoveAll(cell => model.levelData.dicPosRelation.TryGetValue(cell, out var related)
            && model.configData.dicItemData[model.levelData.dicItemData[cell].itemId].lstItemEffectData.Exists(effect =>
                effect.itemEffect == MazeDashItemEffect.DISAPPEAR
                && effect.itemTriggerCondition == MazeDashItemTriggerCondition.RELATED_ITEM_ALL_DISAPPEAR
                && effect.itemEffectObject.HasFlag(MazeDashItemEffectObject.SELF))
            && !related.Exists(before.Contains));
    }

    static List<int> Related(MazeDashLevelData level, int cell) => level.dicPosRelation.GetValueOrDefault(cell) ?? [];
}
