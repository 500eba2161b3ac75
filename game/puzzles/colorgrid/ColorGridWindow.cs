using Parlour.ColorGrid;

namespace Parlour;

/// <summary>
/// The screen of a puzzle whose snakes follow the finger from cell to cell. Its layout has a "frmPlay" with the cells "ListGrid" on
/// a "board"; every cell has the transitions "tFadeIn", "chongzhi" (it goes, for a reset) and "zhengdong" (it was touched).
/// </summary>
/// <param name="model">The board in play.</param>
/// <param name="level">The stage that it plays.</param>
/// <param name="sounds">The path of the sounds "move" and "clear".</param>
/// <param name="cellSize">The edge of a cell.</param>
/// <param name="mostScale">The scale of boards that have room enough.</param>
public abstract class ColorGridWindow(ColorGridModel model, LevelData level, string sounds, float cellSize, float mostScale) : PuzzleWindow
{
    /// The middle between the header and the tools.
    const float MiddleY = 443;
    const float Rim = 20;
    /// How far a solved board rises.
    const float Swell = 1.1f;
    /// So near to a cell's middle, as a share of the cell, a finger means it.
    const float Aim = 0.5f;
    /// Seconds in which a snake is taken back by a cell.
    const float CutTime = 0.03f;
    /// A hint may take back so many cells at that pace. More go faster.
    const int MostLeaving = 15;

    readonly Random random = new();
    /// Where the finger has been since the snake caught up with it.
    readonly Queue<SKPoint> trail = [];
    Component play = null!;
    Element board = null!;
    ListView cells = null!;
    /// The end of the snake that is being drawn.
    PointStruct? _selectGridPoint;
    bool isTouching, _isUndidInCurrTouch;
    /// A snake that is being taken back.
    Tween? cut;
    /// Cells that still show a snake which a hint has taken from them.
    readonly Queue<PointStruct> leaving = [];
    /// The next step of a hint that grows.
    Action? grow;

    protected override bool HasWork => model.lstColorPoint.Values.Any(snake => snake.Count > 1);
    protected override bool ResetTakesHints => true;

    bool IsCutting => cut is { IsRunning: true };

    protected override void OnInit()
    {
        base.OnInit();
        play = (Component)ContentPane!.GetChild("frmPlay")!;
        cells = (ListView)play.GetChild("ListGrid")!;
        board = play.GetChild("board")!;

        model.SetLevelData(level);
        InitColorList();
        UseTools((Component)ContentPane.GetChild("bottomAreaFrame")!);
        play.PlaceAt = pointer => CellUnder(pointer)?.idx;
        play.TouchBegin.Add(OnTouchBegin);
        play.TouchMove.Add(touch => trail.Enqueue(touch.Pointer));
        play.TouchEnd.Add(OnTouchEnd);
        GamePlayMonitor.GameStart();
        CheckGuide();
    }

    protected override void Update()
    {
        base.Update();
        if (play is { IsDisposed: false })
            Follow();
    }

    /// <summary>What a quick finger has drawn may still be to come, and solve the stage.</summary>
    protected override void OnLeave()
    {
        if (cells != null)
            EndMotions();
    }

    protected override void Reset()
    {
        StopChanges();
        model.SetStartPoint();
        GamePlayMonitor.ResetOnce();
        DrawAllGridColor();
        foreach (var cell in cells.Children.Cast<Component>().Where(cell => cell.Visible))
            Transition(cell, "chongzhi").Play(() => FadeInSoon(cell));
        CheckGuide();
        AddRouletteTryCount();
    }

    /// <summary>Shows all cells as they are now.</summary>
    protected abstract void DrawAllGridColor();

    /// <summary>Shows what belongs to the cell for good.</summary>
    protected virtual void RenderColorGrid(int index, Component cell) { }

    /// <summary>The board has changed, or stands there for the first time: another step of the guide may be due.</summary>
    protected abstract void CheckGuide();

    /// <summary>The player is doing something.</summary>
    protected virtual void Touched() { }

    protected Component Cell(PointStruct point) => (Component)cells.GetChildAt(point.idx);

    /// <summary>The middle of a cell, in the play frame.</summary>
    protected SKPoint MiddleOf(PointStruct point) =>
        play.GlobalToLocal(cells.LocalToGlobal(new SKPoint(Middle(point.col), Middle(point.row))));

    /// <summary>Ends what is under way, such as a cut or a hint that grows, before the board changes at once.</summary>
    protected void StopChanges()
    {
        TimeManager.Remove(this);
        App.Tweens.Kill(this);
        trail.Clear();
        leaving.Clear();
        (_selectGridPoint, grow) = (null, null);
        EndFades();
    }

    /// <summary>Lets a hint grow step by step, until <see cref="StopChanges"/>. A press brings it to its end at once.</summary>
    protected void Grow(Action step)
    {
        grow = step;
        TimeManager.Add(0.01f, step, 0, this);
    }

    /// <summary>The cell is empty, but hasn't let go of its snake yet.</summary>
    protected bool IsLeaving(PointStruct cell) => leaving.Contains(cell);

    /// <summary>Lets cells go that a hint has emptied, one after another. A press ends it.</summary>
    protected void LetGo(IEnumerable<PointStruct> emptied)
    {
        foreach (var cell in emptied)
            leaving.Enqueue(cell);
        if (leaving.Count == 0)
            return;
        SoundTool.inst.PlaySoundEffect($"{sounds}/clear");
        cut = Tween.To(() => leaving.Count, left =>
        {
            while (leaving.Count > left)
                Transition(Cell(leaving.Dequeue()), "tFadeIn").Play();
            DrawAllGridColor();
        }, 0, Math.Min(leaving.Count, MostLeaving) * CutTime).By(Eases.Linear).For(this);
    }

    protected virtual void CheckComplete()
    {
        if (IsSolved || !model.IsCompleteLevel())
            return;
        var rest = cells.ScaleX;
        Tween.Run(Rise, 0.3f).For(cells).OnComplete(() => Tween.Run(t => Rise(1 - t), 0.3f).For(cells));
        Complete();

        // The board comes along, as far as the screen is wide.
        void Rise(float share)
        {
            cells.SetScale(rest * (1 + (Swell - 1) * share));
            board.SetScale(1 + (Math.Min(Swell, play.Width / board.Width) - 1) * share);
        }
    }

    static Transition Transition(Component cell, string name) => cell.GetTransition(name)!;

    void InitColorList()
    {
        var (width, height) = (level.maxCol * cellSize, level.maxRow * cellSize);
        cells.Resize(width, height);
        cells.ColumnCount = level.maxCol;

        cells.ItemRenderer = (index, item) =>
        {
            RenderColorGrid(index, item);
            FadeInSoon(item);
        };

        cells.ItemCount = level.maxCol * level.maxRow;
        var scale = Math.Min(mostScale, Math.Min(560 / width, 700 / height));
        cells.SetScale(scale);
        cells.MoveTo((play.Width - width) / 2, MiddleY - height / 2);

        // The board lies round its cells, whatever their number.
        board.Resize(width * scale + Rim * 2, height * scale + Rim * 2);
        board.MoveTo((play.Width - board.Width) / 2, MiddleY - board.Height / 2);
        DrawAllGridColor();
    }

    /// <summary>The cells appear one by one, within half a second.</summary>
    void FadeInSoon(Component cell)
    {
        cell.Alpha = 0;
        Transition(cell, "tFadeIn").Play(1, random.NextSingle() * 0.5f);
    }

    /// <summary>Brings everything that moves to its end, so that a press or a hint meets the board as it will be.</summary>
    protected void EndMotions()
    {
        while (grow != null)
            grow();

        // What the finger has drawn during a cut is still to come, and may cut again.
        do
        {
            cut?.Kill(toEnd: true);
            Follow();
        }
        while (IsCutting);
        EndFades();
    }

    /// <summary>Whatever was still to appear is there.</summary>
    void EndFades()
    {
        foreach (var cell in cells.Children.Cast<Component>())
        {
            if (Transition(cell, "chongzhi") is { Playing: true } going)
            {
                going.Stop();
                Transition(cell, "tFadeIn").Play();
            }
            Transition(cell, "tFadeIn").Stop();
        }
    }

    void OnTouchBegin(EventContext touch)
    {
        EndMotions();
        if (IsSolved)
            return;
        (isTouching, _isUndidInCurrTouch) = (true, false);
        trail.Clear();
        touch.CaptureTouch();

        Touched();
        if (CellUnder(touch.Pointer) is not { } point || point.colorType == ColorType.NONE)
            return;
        CutBack(point);
        foreach (var cell in model.lstColorPoint[point.colorType])
            Transition(Cell(cell), "zhengdong").Play();
    }

    PointStruct? CellUnder(SKPoint pointer)
    {
        var at = cells.GlobalToLocal(pointer);
        var (col, row) = ((int)MathF.Floor(at.X / cellSize), (int)MathF.Floor(at.Y / cellSize));
        if (col < 0 || row < 0 || col >= model.levelData.maxCol || row >= model.levelData.maxRow)
            return null;
        var point = model.lstGridPoint[row * model.levelData.maxCol + col];
        return model.IsHole(point.idx) ? null : point;
    }

    void OnTouchEnd()
    {
        isTouching = false;
        Touched();
    }

    /// <summary>
    /// Leads the snake's end through every place that the finger has passed. They wait while a cut is under way, so a quick hand
    /// draws what it meant to, even when it has let go by then.
    /// </summary>
    void Follow()
    {
        while (!IsCutting && trail.TryPeek(out var place))
            if (!OnGridTouchOver(place))
                trail.Dequeue();
        if (!isTouching && trail.Count == 0)
            _selectGridPoint = null;
    }

    /// <summary>One step towards the finger. False when there is none to take.</summary>
    bool OnGridTouchOver(SKPoint pointer)
    {
        if (IsSolved || _selectGridPoint is not { } end)
            return false;
        var at = cells.GlobalToLocal(pointer);
        if (GetNearestGrid(end, at) is not { } target)
            return false;
        Touched();

        if (target.colorType != ColorType.NONE)
        {
            // Back round a corner a finger takes the short way too. One that only grazes the cell there goes on.
            if (end.lastPoint is not { } before || target != before && (target != before.lastPoint
                || SKPoint.Distance(at, new(Middle(target.col), Middle(target.row))) > Aim * cellSize))
                return false;
            CutBack(before);
            if (!_isUndidInCurrTouch)
                AddRouletteTryCount();
            _isUndidInCurrTouch = true;
            return true;
        }

        if (!model.CanFill(end, target.idx) || model.Extend(end, target, at.X - Middle(end.col), at.Y - Middle(end.row)) is not { } added)
            return false;
        _selectGridPoint = added;
        // After a cut it was still on its way back.
        Transition(Cell(added), "tFadeIn").Stop();
        foreach (var cell in model.lstColorPoint[added.colorType])
            Transition(Cell(cell), "zhengdong").Stop();
        DrawAllGridColor();
        SoundTool.inst.PlaySoundEffect($"{sounds}/move");
        CheckGuide();
        CheckComplete();
        return true;
    }

    float Middle(int index) => (index + 0.5f) * cellSize;

    /// <summary>The cell next to the end, or the end itself, that the finger is nearest to. Far from all it means none.</summary>
    PointStruct? GetNearestGrid(PointStruct end, SKPoint at)
    {
        var reach = 280 / cells.ScaleX;
        var (nearest, best) = ((PointStruct?)null, reach * reach);
        foreach (var cell in model.lstGridPoint)
        {
            if (Math.Abs(cell.row - end.row) > 1 || Math.Abs(cell.col - end.col) > 1 || model.IsHole(cell.idx))
                continue;
            var distance = SKPoint.DistanceSquared(at, new(Middle(cell.col), Middle(cell.row)));
            if (distance <= best)
                (nearest, best) = (cell, distance);
        }
        return nearest;
    }

    /// <summary>Takes the snake back to a cell, from its end inwards.</summary>
    void CutBack(PointStruct point)
    {
        var snake = model.lstColorPoint[point.colorType];
        var (last, keep) = (snake.Count - 1, snake.IndexOf(point));
        _selectGridPoint = snake[^1];
        var reached = last;

        void To(int position)
        {
            if (position >= reached)
                return;
            for (var i = Math.Min(reached, snake.Count - 1); i > position; i--)
                Transition(Cell(snake[i]), "tFadeIn").Play();
            reached = position;
            _selectGridPoint = snake[position];
            if (model.CutTo(snake[position]))
                SoundTool.inst.PlaySoundEffect($"{sounds}/clear");
            DrawAllGridColor();
        }

        if (keep == last)
            return;
        cut = Tween.To(() => last, To, keep, (last - keep) * CutTime).By(Eases.Linear).For(this).OnComplete(CheckGuide);
    }
}
