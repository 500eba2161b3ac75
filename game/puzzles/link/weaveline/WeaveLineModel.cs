namespace Parlour;

/// <summary>A move that has been made.</summary>
public sealed class WeaveLineOperationModel
{
    public int operationLineGroup, addPoint;
    /// <summary>A hint had shown the move.</summary>
    public bool isShown;
    /// <summary>The lines that came and those that went; of these the first is the one that was bent.</summary>
    public List<int> lstAddLine = [], lstDeleteLine = [];
}

/// <summary>A move as it can be compared: a line by its ends, the lower one first, and the point to which it is bent.</summary>
public readonly record struct WeaveLineMove(int Low, int High, int To)
{
    public static WeaveLineMove Of(int[] move) => new(Math.Min(move[0], move[1]), Math.Max(move[0], move[1]), move[2]);

    public int[] ToArray() => [Low, High, To];

    /// <summary>The line runs over the point already. It gets a corner there, but looks as before.</summary>
    public bool IsSplit => new GridSegment(Low, High).HasInside(To);
}

/// <summary>
/// A stage in play: the figure, the moves that led to it, and the rules by which its lines are bent. Every line between two points
/// has an id, which it keeps for the whole stage. In a COPY stage a second group holds the figure upside down, line for line at the
/// same places of its list.
/// </summary>
public sealed class WeaveLineModel : ModelBase
{
    readonly Random random = new();
    readonly List<GridSegment> _dicLine = [];
    /// The id of each line by its ends, the lower one first.
    readonly Dictionary<(int, int), int> lineIds = [];
    List<GridSegment> _lstGoalSegment = [];
    int _activeLineGroup, _selectLineIndex = -1;
    bool _isComplete;

    public static WeaveLineModel inst => StagePlay.One<WeaveLineModel>();

    public WeaveLineLevelData levelData = new();
    /// <summary>The colour of each group, 0 to 4.</summary>
    public int[] lstColor = [];
    /// <summary>The point to which the held line would be bent; -1 when the finger is near none.</summary>
    public int waitFixedPointIndex = -1;
    /// <summary>The ids of each group's lines, as they are drawn.</summary>
    public List<List<int>> lstShowLine = [];
    public List<WeaveLineOperationModel> lstOperationModel = [];

    /// <summary>The moves that hints show. The player's own become its beginning when they lead to the goal as well.</summary>
    public List<int[]> Solution { get; private set; } = [];
    /// <summary>Moves of the solution that have been revealed, and how many of them have been made.</summary>
    public int tipStep { get; private set; }
    public int tipOperationStep { get; private set; }

    public bool IsGuideLevel { get; private set; }

    /// <summary>The group that the player bends.</summary>
    public int activeLineGroup
    {
        get => _activeLineGroup;
        set
        {
            _activeLineGroup = value;
            SendEvent(WeaveLineEvent.ACTIVE_LINE_GROUP_CHANGE);
        }
    }

    /// <summary>The held line's place in its group; -1 when none is held. Listeners get the place that is or was held.</summary>
    public int selectLineIndex
    {
        get => _selectLineIndex;
        set
        {
            var concerned = value < 0 ? _selectLineIndex : value;
            _selectLineIndex = value;
            SendEvent(WeaveLineEvent.LINE_SELECT_STATE_CHANGE, concerned);
        }
    }

    public bool IsComplete
    {
        get => _isComplete;
        set
        {
            _isComplete = value;
            SendEvent(WeaveLineEvent.COMPLETE);
        }
    }

    /// <summary>The first move of a guided stage that hasn't been made, in whatever order the others were; otherwise -1.</summary>
    public int GuideStep => IsGuideLevel ? levelData.lstTips.FindIndex(tip =>
        !lstOperationModel.Exists(move => IsMove(tip, GetLine(move.lstDeleteLine[0]), move.addPoint))) : -1;

    /// <summary>The moves made until now, as a solution names them.</summary>
    public IEnumerable<int[]> Moves => lstOperationModel.Select(move =>
        new[] { GetLine(move.lstDeleteLine[0]).point1, GetLine(move.lstDeleteLine[0]).point2, move.addPoint });

    /// <summary>The same text for the same lines of the first group, in whatever order they came.</summary>
    public string Figure => new([.. lstShowLine[0].Order().Select(line => (char)line)]);

    /// <summary>The next move of the solution while it is shown; otherwise null.</summary>
    public int[]? NextTip => IsGated ? Solution[tipOperationStep] : levelData.lstTips.ElementAtOrDefault(GuideStep);

    /// <summary>The place of the only line that may be bent while a hint waits; otherwise -1.</summary>
    public int TipLineIndex =>
        IsGated && NextTip is [var end1, var end2, _] ? lstShowLine[_activeLineGroup].IndexOf(GetLineId(end1, end2)) : -1;

    bool IsGated => tipOperationStep < tipStep;

    /// <summary>Builds the stage from <see cref="levelData"/>.</summary>
    public void Init(bool isGuide)
    {
        _lstGoalSegment = levelData.lstGoalLine.ConvertAll(line => new GridSegment(line[0], line[1]));
        GridSegment.Merge(_lstGoalSegment);
        lstColor = new int[WeaveLineDefine.DIC_LINE_GROUP_COUNT[levelData.levelMode]];
        RandomColorList();

        _dicLine.Clear();
        lineIds.Clear();
        _activeLineGroup = 0;
        _selectLineIndex = -1;
        waitFixedPointIndex = -1;
        _isComplete = false;
        lstShowLine = [.. lstColor.Select(_ => new List<int>())];
        lstShowLine[0].AddRange(levelData.lstInitLine.Select(line => GetLineId(line[0], line[1])));
        if (levelData.levelMode == WeaveLineLevelMode.COPY)
            lstShowLine[WeaveLineDefine.COPY_GROUP_INDEX].AddRange(
                levelData.lstInitLine.Select(line => GetLineId(GetMirrorPoint(line[1]), GetMirrorPoint(line[0]))));

        lstOperationModel = [];
        IsGuideLevel = isGuide;
        (Solution, tipStep, tipOperationStep) = (levelData.lstTips, 0, 0);
    }

    /// <summary>The id of the line between two points, whichever comes first. A new line gets the next id.</summary>
    public int GetLineId(int point1, int point2)
    {
        var ends = point1 < point2 ? (point1, point2) : (point2, point1);
        if (lineIds.TryGetValue(ends, out var id))
            return id;
        _dicLine.Add(new(point1, point2));
        return lineIds[ends] = _dicLine.Count - 1;
    }

    public GridSegment GetLine(int lineId) => _dicLine[lineId];

    /// <summary>The lines of the goal, each as long as it can be.</summary>
    public IReadOnlyList<GridSegment> Goal => _lstGoalSegment;

    /// <summary>Where a point lies when the grid is turned upside down.</summary>
    public static int GetMirrorPoint(int pointIndex) =>
        GridSegment.Grid.At(GridSegment.Grid.Column(pointIndex), GridSegment.Grid.Rows - 1 - GridSegment.Grid.Row(pointIndex));

    /// <summary>Draws new colours: a copy looks like its original, any other second figure does not.</summary>
    public void RandomColorList()
    {
        lstColor[0] = random.Next(WeaveLineDefine.COLOR_COUNT);
        if (levelData.levelMode == WeaveLineLevelMode.COPY)
            lstColor[1] = lstColor[0];
        else if (lstColor.Length > 1)
            lstColor[1] = random.Next(WeaveLineDefine.COLOR_COUNT - 1) is var other && other >= lstColor[0] ? other + 1 : other;
    }

    public bool IsIntersection(int line1Id, int line2Id, out SKPoint intersectionPoint) =>
        GetLine(line1Id).Crosses(GetLine(line2Id), out intersectionPoint);

    /// <summary>Whether a line may be bent to a point.</summary>
    /// <param name="lineGroup">The group of the line.</param>
    /// <param name="lineIndex">Its place there.</param>
    /// <param name="addPoint">The point.</param>
    /// <param name="lstIntersectionPoint">All crossings that forbid it, in columns and rows.</param>
    public bool CanAddLine(int lineGroup, int lineIndex, int addPoint, out List<SKPoint> lstIntersectionPoint)
    {
        lstIntersectionPoint = [];
        var lineId = lstShowLine[lineGroup][lineIndex];
        var line = GetLine(lineId);
        if (addPoint == line.point1 || addPoint == line.point2)
            return false;
        if (IsGated)
            return NextTip is { } next && IsMove(next, line, addPoint);
        // In a lesson nothing goes wrong, but the player chooses the order.
        if (IsGuideLevel)
            return levelData.lstTips.Exists(tip => IsMove(tip, line, addPoint));

        int[] bent = [GetLineId(line.point1, addPoint), GetLineId(line.point2, addPoint)];
        if (IsIntersection(bent[0], bent[1], out var fold))
            lstIntersectionPoint.Add(fold);
        foreach (var part in bent)
            foreach (var other in lstShowLine[lineGroup])
                if (other != lineId && IsIntersection(part, other, out var at))
                    lstIntersectionPoint.Add(at);
        return lstIntersectionPoint.Count == 0;
    }

    /// <summary>Bends a line to a point. Whether that is allowed has been asked before.</summary>
    public void AddLine(int lineGroup, int lineIndex, int addPoint)
    {
        var group = lstShowLine[lineGroup];
        var move = new WeaveLineOperationModel { operationLineGroup = lineGroup, addPoint = addPoint };
        void Replace(int lineId)
        {
            move.lstDeleteLine.Add(lineId);
            move.lstAddLine.AddRange(SplitAt(lineId, addPoint));
        }

        Replace(group[lineIndex]);
        var touched = group.FindIndex(id => id != group[lineIndex] && IsPointOnLine(addPoint, id));
        if (touched >= 0)
            Replace(group[touched]);

        // No new line may pass through a corner of the figure: there it ends, and another begins.
        int[] corners = [.. group.SelectMany(id => new[] { GetLine(id).point1, GetLine(id).point2 })];
        for (var k = 0; k < move.lstAddLine.Count;)
        {
            var lineId = move.lstAddLine[k];
            var corner = Array.FindIndex(corners, point => IsPointOnLine(point, lineId));
            if (corner < 0)
            {
                k++;
                continue;
            }
            move.lstAddLine.RemoveAt(k);
            move.lstAddLine.AddRange(SplitAt(lineId, corners[corner]));
        }

        Change(move, move.lstDeleteLine, move.lstAddLine);
        lstOperationModel.Add(move);
        move.isShown = IsGated;
        if (IsGated)
            tipOperationStep++;
        SendEvent(WeaveLineEvent.ADD_LINE, move);
    }

    /// <summary>
    /// Makes a move as a solution names it: a line by its two ends, and the point to which it is bent. False when there is no such line,
    /// or it may not be bent like that.
    /// </summary>
    public bool TryBend(int[] move)
    {
        var line = lstShowLine[0].IndexOf(GetLineId(move[0], move[1]));
        if (line < 0 || !CanAddLine(0, line, move[2], out _))
            return false;
        AddLine(0, line, move[2]);
        return true;
    }

    /// <summary>The point lies on the line, and not at an end.</summary>
    public bool IsPointOnLine(int pointIndex, int lineId) => GetLine(lineId).HasInside(pointIndex);

    /// <summary>All groups together cover the same points as the goal, by whatever lines.</summary>
    public bool CheckComplete()
    {
        var drawn = lstShowLine.SelectMany(group => group).Select(GetLine).ToList();
        GridSegment.Merge(drawn);
        return drawn.Count == _lstGoalSegment.Count && _lstGoalSegment.TrueForAll(goal => drawn.Exists(goal.IsSame));
    }

    /// <summary>The goal doesn't touch this point. No move takes a corner away, so one here can only be undone.</summary>
    public bool IsErrorPoint(int pointIndex) => !_lstGoalSegment.Exists(goal => goal.Has(pointIndex));

    public void UndoOnce(bool sendEvent)
    {
        if (lstOperationModel.Count == 0)
            return;
        var move = lstOperationModel[^1];
        Change(move, move.lstAddLine, move.lstDeleteLine);
        lstOperationModel.RemoveAt(lstOperationModel.Count - 1);
        tipOperationStep = Math.Min(tipOperationStep, lstOperationModel.Count);
        if (sendEvent)
            SendEvent(WeaveLineEvent.UNDO, move);
    }

    /// <summary>The last move is the player's own, and a reset takes it back.</summary>
    public bool HasLooseMoves => lstOperationModel is [.., { isShown: false }];

    /// <summary>
    /// Takes back the player's own moves, down to the last one that a hint had shown. What lies below that has to stay: the hint's moves
    /// bend its lines.
    /// </summary>
    public void Reset(bool sendEvent)
    {
        while (HasLooseMoves)
            UndoOnce(false);
        if (sendEvent)
            SendEvent(WeaveLineEvent.RESET);
    }

    /// <summary>What a guided stage shows already needs no hint, nor does a move that the last one still waits for.</summary>
    public bool CanAddTipStep() => tipStep < Solution.Count && !IsGated && !IsGuideLevel;

    /// <summary>
    /// Reveals a solution up to one of its moves. Until they are made no other is taken. What the player has done of it stays, and nothing
    /// else.
    /// </summary>
    public void TipOnce(List<int[]> solution, int step)
    {
        var kept = CountCommon(Moves, solution);
        while (lstOperationModel.Count > kept)
            UndoOnce(false);
        (Solution, tipStep, tipOperationStep) = (solution, step, kept);
        SendEvent(WeaveLineEvent.TIP);
    }

    /// <summary>With how many equal moves two ways begin.</summary>
    public static int CountCommon(IEnumerable<int[]> one, IEnumerable<int[]> other) =>
        one.Zip(other).TakeWhile(pair => IsMove(pair.First, new(pair.Second[0], pair.Second[1]), pair.Second[2])).Count();

    static bool IsMove(int[] tip, GridSegment line, int addPoint) => line.IsSame(new(tip[0], tip[1])) && addPoint == tip[2];

    int[] SplitAt(int lineId, int point) => [GetLineId(GetLine(lineId).point1, point), GetLineId(GetLine(lineId).point2, point)];

    /// <summary>Exchanges lines of a group, and their images in its copy, in the same order.</summary>
    void Change(WeaveLineOperationModel move, List<int> gone, List<int> come)
    {
        var group = lstShowLine[move.operationLineGroup];
        gone.ForEach(id => group.Remove(id));
        group.AddRange(come);
        if (levelData.levelMode != WeaveLineLevelMode.COPY)
            return;

        var copy = lstShowLine[WeaveLineDefine.COPY_GROUP_INDEX];
        gone.ForEach(id => copy.Remove(Mirrored(id)));
        copy.AddRange(come.Select(Mirrored));
    }

    int Mirrored(int lineId) => GetLineId(GetLine(lineId).Mirror().point1, GetLine(lineId).Mirror().point2);
}
