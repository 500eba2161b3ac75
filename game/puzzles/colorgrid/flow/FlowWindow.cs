using Parlour.UI.Common;
using Parlour.UI.Flow;

namespace Parlour;

/// <summary>
/// The play window of Flow: it leads the finger to <see cref="FlowBoard"/> and shows what that says. The two kinds of board differ only in
/// where their cells stand.
/// </summary>
public abstract class FlowWindow(FlowLevelData level) : PuzzleWindow
{
    /// How far the board reaches beyond its cells.
    const float Margin = 20;
    const float WidestBoard = 600;
    /// The finger's marker, the same on all boards.
    const float MarkerSize = 200;
    /// A share of a cell.
    const float TrailStep = 1 / 6f;
    /// So far beside the cells, as a share of one, a touch still means them. The bar above the board lies farther off.
    const float NearMiss = 0.4f;
    /// Seconds in which lines that a hint takes back are gone.
    const float TakeBackTime = 0.4f;

    public FlowLevelData Level => _levelData;

    protected readonly FlowLevelData _levelData = level;
    readonly FlowBoard board = new(level);
    readonly SortedDictionary<int, UIFlowGridFrame> _dicGridFrame = [];
    UIFlowPlayFrame _frmPlay = null!;
    UIFlowLineFrame? _frmSelect, _frmLinkComplete;
    UICommonGuideFrame? _frmGuide;
    /// Lays the next line of cells; null when the board stands.
    Action? addLine;
    /// Where a line can be taken up.
    SKRect reach;
    Sequence? _seqGuide;
    /// Cells that still show a line which a hint has taken back, those at its end first.
    readonly Queue<int> leaving = [];
    Tween? takeBack;

    /// <summary>A cell's size before it is scaled.</summary>
    protected abstract SKSize GridSize { get; }
    protected abstract float _sizeScale { get; }

    /// <summary>Where a cell's upper left corner lies, seen from any fixed point of the board.</summary>
    protected abstract SKPoint GetPosition(int column, int line);

    bool IsHexes => _levelData.levelType == FlowLevelType.Hexes;
    protected override bool HasLesson => (_levelData.mode, _levelData.level) == (FlowDefine.GUIDE_MODE, FlowDefine.GUIDE_LEVEL);

    protected override bool HasWork => board.HasLoose;

    protected override bool ComesBack => IsAnyAway<int>(board.IsRight);

    protected override void OnInit()
    {
        base.OnInit();
        var frame = (UIFlowFrame)ContentPane!;
        _frmPlay = frame.frmPlay;
        if (_levelData.level == FlowDefine.GUIDE_LEVEL)
            _frmPlay.ctrlGuide.SelectedPage = _levelData.lstBridgeIndex.Count > 0 ? "bridges"
                : _levelData.mode == FlowDefine.GUIDE_MODE ? "pairs" : "none";
        CreateAllGrid();

        _frmPlay.PlaceAt = pointer => GetReady() ? GetSelectGridIndex(_frmPlay.GlobalToLocal(pointer)) : null;
        _frmPlay.TouchBegin.Add(OnPlayFrameTouchBegin);
        _frmPlay.TouchMove.Add(OnPlayFrameTouchMove);
        _frmPlay.TouchEnd.Add(OnPlayFrameTouchEnd);
        board.TookBack += AddRouletteTryCount;
        board.CutOtherLine += () => SoundTool.inst.PlaySoundEffect(GamePath.SOUND + FlowDefine.SOUND_CUT_OTHER_LINE);
        UseTools(frame.frmBottom);
        ShowAim();
        GamePlayMonitor.GameStart();
    }

    /// <summary>Lays the board out at once and adds its cells line by line.</summary>
    void CreateAllGrid()
    {
        var places = Enumerable.Range(0, _levelData.lstGridData.Count).Where(cell => _levelData.lstGridData[cell] == FlowGridState.Normal)
            .ToDictionary(cell => cell, cell => SKRect.Create(GetPosition(cell % _levelData.width, cell / _levelData.width),
                new SKSize(GridSize.Width * _sizeScale, GridSize.Height * _sizeScale)));
        var area = places.Values.Aggregate(SKRect.Union);
        var bg = _frmPlay.imgBg;
        bg.Resize(Math.Min(WidestBoard, area.Width + Margin * 2), area.Height + Margin * 2);
        bg.Center();
        _frmPlay.frmAim.MoveTo(0, Math.Max(0, bg.Y - _frmPlay.frmAim.Height));
        bg.LipColor = GameSltInfo.name == GameName.FLOW_EXTEND ? "@flowx" : "@flow";
        var corner = new SKPoint((bg.Width - area.Width) / 2 - area.Left, (bg.Height - area.Height) / 2 - area.Top);
        foreach (var (cell, place) in places)
            places[cell] = place with { Location = place.Location + corner };
        reach = SKRect.Create(area.Location + corner + new SKPoint(bg.X, bg.Y), area.Size);
        reach.Inflate(GridSize.Width * _sizeScale * NearMiss, GridSize.Height * _sizeScale * NearMiss);
        bg.Content = new FlowBacking([.. places.Values], IsHexes);

        var line = 0;
        addLine = () =>
        {
            foreach (var (cell, place) in places.Where(p => p.Key / _levelData.width == line))
                _dicGridFrame[cell] = MakeGrid(cell, place.Location + new SKPoint(bg.X, bg.Y));
            if (line++ < _levelData.height)
                return;
            addLine = null;
            OnBoardReady();
        };
        TimeManager.Add(0.05f, () => addLine?.Invoke(), _levelData.height + 1, this);
    }

    /// <summary>A press waits neither for cells that have yet to come nor for lines that go. False when the stage is solved.</summary>
    bool GetReady()
    {
        takeBack?.Kill(toEnd: true);
        while (addLine != null)
            addLine();
        return !IsSolved;
    }

    UIFlowGridFrame MakeGrid(int cell, SKPoint at)
    {
        var frame = FlowFrameObjectPool.inst.Get();
        frame.Resize(GridSize.Width, GridSize.Height);
        frame.SetScale(_sizeScale);
        frame.MoveTo(at.X, at.Y);
        frame.ctrlLevelType.SelectedIndex = (int)_levelData.levelType;
        frame.imgBridge.Visible = board.Grid.IsBridge(cell);
        frame.frmLine.Show(board.Layer(cell));

        if (frame.frmLine.Visible)
        {
            frame.Alpha = 0;
            frame.tInit.Play();
        }

        if (!IsHexes)
            _frmPlay.AddChild(frame);
        return frame;
    }

    void OnBoardReady()
    {
        // Hexagons reach over the next line's, so the lower ones have to lie above.
        if (IsHexes)
            foreach (var frame in _dicGridFrame.Values.OrderBy(f => f.Y).ThenBy(f => f.X))
                _frmPlay.AddChild(frame);
        _frmSelect = AddMarker(MarkerSize, MarkerSize);
        _frmLinkComplete = AddMarker(GridSize.Width * _sizeScale, GridSize.Height * _sizeScale);
        CheckGuide();

        UIFlowLineFrame AddMarker(float width, float height)
        {
            var marker = _frmPlay.AddChild(UIFlowLineFrame.CreateInstance());
            marker.Resize(width, height);
            marker.Visible = false;
            return marker;
        }
    }

    void OnPlayFrameTouchBegin(EventContext touch)
    {
        var at = _frmPlay.GlobalToLocal(touch.Pointer);
        if (!GetReady() || !reach.Contains(at) || !board.StartLink(GetSelectGridIndex(at)))
            return;
        touch.CaptureTouch();
        RefreshAllLine();
        RefreshAllLineBg();
        _frmSelect!.Show(new(FlowLineType.Select, board.Selected, 0));
        MoveMarker(at);
        ShowTouchBeginEffect();
    }

    void OnPlayFrameTouchMove(EventContext touch)
    {
        if (board.Selected < 0)
            return;
        var (from, at) = (GetMarker(), _frmPlay.GlobalToLocal(touch.Pointer));
        // A fast finger is seen only here and there. Small steps between bring the line round the same corners.
        var steps = (int)(SKPoint.Distance(from, at) / (GridSize.Height * _sizeScale * TrailStep)) + 1;
        var hasChanged = false;
        for (var i = 1; i <= steps; i++)
            hasChanged |= board.OnLink(GetSelectGridIndex(new(from.X + (at.X - from.X) * i / steps, from.Y + (at.Y - from.Y) * i / steps)));
        if (hasChanged)
            RefreshAllLine();
        MoveMarker(at);
    }

    void OnPlayFrameTouchEnd()
    {
        var color = board.Selected;
        if (color < 0)
            return;
        board.EndLink();
        RefreshAllLine();
        RefreshAllLineBg();
        ShowTouchEndEffect(color);
        _frmSelect!.Visible = false;

        if (board.IsLinkComplete(color))
        {
            var end = _dicGridFrame[board.Lines[color][^1]];
            _frmLinkComplete!.Show(new(FlowLineType.LinkComplete, color, 0));
            _frmLinkComplete.MoveTo(end.X, end.Y);
            _frmLinkComplete.tLinkComplete.Play();
            SoundTool.inst.PlaySoundEffect(GamePath.SOUND + FlowDefine.SOUND_LINK_COMPLETE);
        }

        CheckGuide();
        CheckComplete();
    }

    SKPoint GetMarker() => new(_frmSelect!.X + MarkerSize / 2, _frmSelect.Y + MarkerSize / 2);
    void MoveMarker(SKPoint at) => _frmSelect!.MoveTo(at.X - MarkerSize / 2, at.Y - MarkerSize / 2);

    /// <summary>The cell whose middle is nearest to a point, however far. The line's own end holds the finger a little longer.</summary>
    int GetSelectGridIndex(SKPoint touchPos)
    {
        var end = board.Selected < 0 ? -1 : board.Lines[board.Selected][^1];
        var hold = GridSize.Width * GridSize.Height * 0.1f;
        return _dicGridFrame.MinBy(pair => (GetMiddle(pair.Value) - touchPos).LengthSquared - (pair.Key == end ? hold : 0)).Key;
    }

    SKPoint GetMiddle(UIFlowGridFrame frame) => new(frame.X + frame.Width * _sizeScale / 2, frame.Y + frame.Height * _sizeScale / 2);

    protected override void Reset()
    {
        // The keyboard reaches the buttons while the finger draws.
        OnPlayFrameTouchEnd();
        if (!GetReady())
            return;
        board.ResetHandle();
        RefreshAllLine();
        RefreshAllLineBg();
        CheckGuide();
        _frmPlay.tReset.Play();
        GamePlayMonitor.ResetOnce();
        AddRouletteTryCount();
    }

    /// <summary>The line under the finger may solve the stage, and then no hint has helped.</summary>
    protected override void FindTip()
    {
        OnPlayFrameTouchEnd();
        GetReady();
        var (colors, comeBack) = TellPieces(Enumerable.Range(0, board.Lines.Count), board.IsRight);
        if (colors.Count == 0)
            return;

        var before = board.Lines.Select(line => line.ToArray()).ToArray();
        if (comeBack)
            colors.ForEach(board.DrawTip);
        else
            board.TipHandle(colors[0]);
        TakeBack(before.SelectMany((line, other) => Gone(line, board.Lines[other]).Index()).OrderBy(cell => cell.Index)
            .Select(cell => cell.Item).Except(colors.SelectMany(color => board.Lines[color])));
        foreach (var cell in colors.SelectMany(GetEndPoints))
            _dicGridFrame[cell].imgTip.Visible = true;
        CheckGuide();
        CheckComplete();

        // Up to the cell that becomes the line's new end.
        static int[] Gone(int[] line, IReadOnlyList<int> left) =>
            line.Except(left).Reverse().ToArray() is { Length: > 0 } gone ? [.. gone, .. left.TakeLast(1)] : [];
    }

    /// <summary>Lines shrink from their ends, cell by cell.</summary>
    void TakeBack(IEnumerable<int> cells)
    {
        foreach (var cell in cells)
            leaving.Enqueue(cell);
        Show(leaving.Count);
        if (leaving.Count > 0)
            takeBack = Tween.To(() => leaving.Count, Show, 0, TakeBackTime).By(Eases.Linear).For(this);

        void Show(int left)
        {
            while (leaving.Count > left)
                leaving.Dequeue();
            RefreshAllLine();
            RefreshAllLineBg();
        }
    }

    void RefreshAllLine()
    {
        foreach (var (cell, frame) in _dicGridFrame.Where(pair => !leaving.Contains(pair.Key)))
        {
            frame.frmLine.Show(board.Layer(cell));
            frame.frmLine2.Show(board.Layer2(cell));
        }
        ShowAim();
    }

    /// <summary>Joining all pairs isn't enough: the player sees what is missing.</summary>
    void ShowAim()
    {
        var (joined, covered) = board.Progress;
        // Full means full, also where a single cell of many is left.
        var percent = (int)(covered * 100 + 0.001f);
        _frmPlay.frmAim.txtJoined.Text = string.Format(GameText._("Joined [size=26][b]{0}[/b][/size] of {1}"), joined, board.Lines.Count);
        _frmPlay.frmAim.txtFilled.Text = $"{percent}%";
        _frmPlay.frmAim.barFilled.Value = percent;
    }

    /// <summary>Tints the cells under all lines but the one that is being drawn.</summary>
    void RefreshAllLineBg()
    {
        foreach (var (_, frame) in _dicGridFrame.Where(pair => !leaving.Contains(pair.Key)))
            frame.frmLineBg.Visible = frame.frmLineBg2.Visible = false;
        for (var color = 0; color < board.Lines.Count; color++)
            if (color != board.Selected)
                foreach (var cell in board.Lines[color])
                    (board.Grid.IsBridge(cell) ? _dicGridFrame[cell].frmLineBg2 : _dicGridFrame[cell].frmLineBg)
                        .Show(new(IsHexes ? FlowLineType.HexesBg : FlowLineType.RectBg, color, 0));
    }

    int[] GetEndPoints(int color) => [_levelData.lstAnswer[color].lstGridIndex[0], _levelData.lstAnswer[color].lstGridIndex[^1]];

    /// <summary>A touched end point swells, or the loose end of a line, and with it the end point that is to be reached.</summary>
    void ShowTouchBeginEffect()
    {
        var line = board.Lines[board.Selected];
        if (IsLooseEnd(board.Selected, line[^1]))
            _dicGridFrame[line[^1]].frmLine.tTailTouchBegin.Play();
        foreach (var cell in GetEndPoints(board.Selected))
            if (line.Count == 1 || cell != line[0] && cell != line[^1])
                _dicGridFrame[cell].frmLine.tHeadClick.Play();
    }

    void ShowTouchEndEffect(int color)
    {
        if (board.Lines[color] is [.., var end] && IsLooseEnd(color, end))
            _dicGridFrame[end].frmLine.tTailTouchEnd.Play();
    }

    bool IsLooseEnd(int color, int cell) => !board.IsEndPoint(color, cell) && !board.Grid.IsBridge(cell);

    void CheckComplete()
    {
        if (!board.IsSolved)
            return;
        // A wave runs over the board from its first cell.
        foreach (var (cell, frame) in _dicGridFrame)
            frame.tComplete.Play(1, (cell % _levelData.width + cell / _levelData.width) * 0.05f);
        SoundTool.inst.PlaySoundEffect(GamePath.SOUND + "Tangram/finish");
        Complete();
    }

    /// <summary>
    /// On the first stage a hand draws the next line that is missing, again and again. Whoever has found another way needs no hand.
    /// </summary>
    void CheckGuide()
    {
        if (!HasLesson)
            return;
        _seqGuide?.Kill();

        _seqGuide = null;
        var color = board.HasMistake ? -1 : board.GetNotLinkCompleteColor();
        _frmGuide?.Visible = color >= 0;
        if (color < 0)
            return;
        var hand = _frmGuide ??= _frmPlay.AddChild(UICommonGuideFrame.CreateInstance());
        _seqGuide = hand.Trace([.. _levelData.lstAnswer[color].lstGridIndex.Select(cell =>
            GetMiddle(_dicGridFrame[cell]) - new SKPoint(20, 25))]);
    }

    protected override void OnDispose()
    {
        _seqGuide?.Kill();
        foreach (var frame in _dicGridFrame.Values)
        {
            frame.RemoveFromParent();
            FlowFrameObjectPool.inst.Store(frame);
        }
        base.OnDispose();
    }
}
