namespace Parlour.UI.MazeDash;

/// <summary>Draws a stage in play: floor, items, snakes and effects. It reads the model and never changes it.</summary>
public partial class UIMazeDashPlayFrame
{
    public const float CellSize = 110;
    /// <summary>So many columns stand at full size; more have to be smaller.</summary>
    const int PLAYER_FRAME_SIZE = 5;
    const string Templates = "Prefabs/MazeDash/";

    readonly Dictionary<int, UIMazeDashItemRender> _dicItemRender = [];
    readonly List<List<UIMazeDashPlayerBody>> _lstPlayerBody = [];
    readonly Dictionary<int, TransferTrail> _dicTransferEffect = [];
    MazeDashModel model = null!;

    MazeDashLevelData Level => model.levelData;

    /// <summary>Builds the board round the middle of its parent.</summary>
    public void Init(MazeDashModel stage)
    {
        model = stage;
        // Else the first slide would wait for them.
        Pictures.WarmUp([.. Enum.GetNames<BodyState>().SelectMany(part => new[] { part, part + "Top" })
            .Select(part => "pictures/puzzles/maze#" + part)]);
        Resize(Level.colCount * CellSize, Level.rowCount * CellSize);
        SetScale(Math.Min(1, (float)PLAYER_FRAME_SIZE / Level.colCount));
        Center();

        lstMap.Resize(Width, Height);
        lstMap.Content = new MazeFloor(Level.Cells, cell => Level.lstMapData[cell] == MazeDashMapState.CAN_PASS, CellSize, hasLines: true);
        // Its soft shadow would be expensive to draw again under every step of a snake.
        lstMap.IsKept = true;

        foreach (var (cell, item) in Level.dicItemData)
            _dicItemRender[cell] = Place(Make(item, cell), graphItemLayer, cell);
        Refresh();
    }

    /// <summary>Shows everything as it is now, without effects.</summary>
    public void Refresh()
    {
        RefreshItemState(false);
        RefreshPlayer();
        RefreshTransferEffect();
    }

    /// <summary>Lets items vanish that are gone from the model, and brings back those that aren't.</summary>
    public void RefreshItemState(bool showDisappearTransition)
    {
        foreach (var (cell, view) in _dicItemRender)
        {
            var type = model.configData.dicItemData[Level.dicItemData[cell].itemId];
            var idle = view.GetTransition(type.idleTransition);
            if (!showDisappearTransition)
                view.Restore();

            if (model.State.lstItem.Contains(cell))
            {
                if (idle?.Playing == false)
                    idle.Play(-1);
                view.Visible = true;
            }
            else if (view.Visible && !view.IsVanishing)
            {
                idle?.Stop(false);
                if (showDisappearTransition)
                    Vanish(view, type);
                else
                    view.Visible = false;
            }
        }
    }

    /// <summary>The snake's head has reached its next cell.</summary>
    public void ShowHead(int player)
    {
        var (snake, views) = (model.State.lstPlayerModel[player], _lstPlayerBody[player]);
        var head = snake.lstPlayerBody.Count - 1;
        ShowBody(player, head);
        for (var index = Math.Max(0, head - 1); index <= head; index++)
            Show(views[index], snake, index);
        RefreshTransferEffect();
    }

    /// <summary>The snake has run into something.</summary>
    public void Shake(int player) => _lstPlayerBody[player][model.State.lstPlayerModel[player].lstPlayerBody.Count - 1].shake.Play();

    /// <summary>Shows the mouths of used teleporters: before the snake where it went in, behind it where it came out.</summary>
    void RefreshTransferEffect()
    {
        foreach (var trail in _dicTransferEffect.Values)
            trail.Visible = false;
        foreach (var (from, to) in model.State.lstPassedTransfer)
        {
            var isSecondPair = _dicItemRender[from].IsSecondPair;
            ShowTrail(from, 0, isSecondPair);
            ShowTrail(to, 180, isSecondPair);
        }

        void ShowTrail(int cell, float turn, bool isSecondPair)
        {
            // The way out of a teleporter is known only when the head stands there.
            if (model.State.lstPlayerModel.Find(player => player.lstPlayerBody.Contains(cell)) is not { } snake)
                return;
            if (!_dicTransferEffect.TryGetValue(cell, out var trail))
            {
                if (Resources.Make<TransferTrail>(Templates + "tuowei") is not { } made)
                    return;
                _dicTransferEffect[cell] = trail = AddChild(made);
                MoveTo(trail, cell);
            }
            (trail.Visible, trail.IsSecondPair) = (true, isSecondPair);
            trail.Rotation = (int)snake.lstDirection[snake.lstPlayerBody.IndexOf(cell)] * 90 + turn;
        }
    }

    void RefreshPlayer()
    {
        foreach (var (player, snake) in model.State.lstPlayerModel.Index())
        {
            if (_lstPlayerBody.Count == player)
                _lstPlayerBody.Add([]);
            for (var index = 0; index < snake.lstPlayerBody.Count; index++)
            {
                ShowBody(player, index);
                Show(_lstPlayerBody[player][index], snake, index);
            }
            foreach (var spare in _lstPlayerBody[player].Skip(snake.lstPlayerBody.Count))
                spare.RemoveFromParent();
        }
    }

    void Show(UIMazeDashPlayerBody view, MazeDashPlayerModel snake, int index) =>
        view.Show(snake.lstDirection, index, model.State.lstPassedTransfer.Exists(pair => pair.To == snake.lstPlayerBody[index]));

    void ShowBody(int player, int index)
    {
        var views = _lstPlayerBody[player];
        if (views.Count == index)
            views.Add(UIMazeDashPlayerBody.CreateInstance());
        views[index].ctrlColor.SelectedIndex = Level.playerColorIndex;
        Place(views[index], graphPlayerLayer, model.State.lstPlayerModel[player].lstPlayerBody[index]);
    }

    UIMazeDashItemRender Make(MazeDashLevelItemData item, int cell)
    {
        var (view, type) = (UIMazeDashItemRender.CreateInstance(), model.configData.dicItemData[item.itemId]);
        // A second pair of teleporters has another colour, so that one sees which belong together.
        var pairs = Level.dicItemData.Where(other => other.Value.itemId == item.itemId && Level.dicPosRelation.ContainsKey(other.Key))
            .Select(other => Math.Min(other.Key, Level.dicPosRelation[other.Key].FirstOrDefault())).Distinct().ToList();
        var isSecond = type.Does(MazeDashItemEffect.TRANSFER) && pairs.IndexOf(Math.Min(cell,
            Level.dicPosRelation.GetValueOrDefault(cell)?.FirstOrDefault() ?? cell)) % 2 == 1;
        view.Show(type, item, isSecond);
        return view;
    }

    void Vanish(UIMazeDashItemRender view, MazeDashItemData type)
    {
        if (type.disappearEffectType == EffectType.Partical && Resources.Make<Component>(Templates + type.disappearEffect) is { } effect)
        {
            view.Visible = false;
            AddChild(effect).MoveTo(view.X + view.Width / 2, view.Y + view.Height / 2);
            TimeManager.Add(WallBurst.Seconds, effect.Dispose, 1, this);
        }
        else
            view.Vanish(type.disappearEffect);
        if (type.disappearSound.Length > 0)
            SoundTool.inst.PlaySoundEffect(MazeDashDefine.MAZE_DASH_SOUND + type.disappearSound);
    }

    /// <summary>Lays a view on a cell, below the marker of its layer.</summary>
    T Place<T>(T view, Element layer, int cell) where T : Element
    {
        if (view.Parent != this)
            AddChildAt(view, GetChildIndex(layer));
        MoveTo(view, cell);
        return view;
    }

    void MoveTo(Element view, int cell) => view.MoveTo(Level.Cells.Column(cell) * CellSize, Level.Cells.Row(cell) * CellSize);

    protected override void OnDispose()
    {
        TimeManager.Remove(this);
        // Spare pieces of snakes are no children of the board.
        foreach (var body in _lstPlayerBody.SelectMany(views => views))
            body.Dispose();
        base.OnDispose();
    }
}
