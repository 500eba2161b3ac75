namespace Parlour;

public enum OneLineCurveEvent { MAIN_COLOR_CHANGE, CURR_START_POINT_CHANGE, CURR_DRAWING_CURVE_UPDATE, ADD_CURVE, UNDO, RESET, TIP }

public sealed class OneLineCurveCurveModel(ParametricCurve curve)
{
    public readonly ParametricCurve curve = curve;
    /// <summary>Passes drawn so far.</summary>
    public int drawCount;
}

/// <summary>One pass over a curve; a reverse one runs from the second end to the first.</summary>
public readonly record struct OneLineCurveCurveDrawModel(int curveIndex, bool isReverse);

/// <summary>How far the finger is on which curve; -1 when on none.</summary>
public readonly record struct OneLineCurveDrawingCurveModel(int curveIndex, double t, bool isReverse)
{
    public static readonly OneLineCurveDrawingCurveModel None = new(-1, -1, false);
}

/// <summary>A stage in play: its curves, the stroke drawn so far, and the rules of where it may go on.</summary>
public sealed class OneLineCurveModel : ModelBase
{
    const double SameEnd = 1e-6, StartRadiusSquared = 0.25;
    /// So much nearer to one curve than to another, the finger is surely on that.
    const double Clearly = 0.1;

    readonly Random random = new();
    int _mainColor = -1, _currStartPoint = -1;
    double _lastAddCurveTime = -1;

    public static OneLineCurveModel inst => StagePlay.One<OneLineCurveModel>();

    public OneLineCurveLevelData levelData = new();
    /// <summary>The distinct ends of all curves, in the order in which they first appear.</summary>
    public List<Vector2d> lstAllPoint = [];
    public List<OneLineCurveCurveModel> lstCurveModel = [];
    /// <summary>The stroke: its passes in their order.</summary>
    public List<OneLineCurveCurveDrawModel> lstDrawModel = [];

    /// <summary>The colour of this attempt, 0 to 4; -1 before the first.</summary>
    public int mainColor
    {
        get => _mainColor;
        set
        {
            _mainColor = value;
            SendEvent(OneLineCurveEvent.MAIN_COLOR_CHANGE);
        }
    }

    /// <summary>The point from which the stroke goes on; -1 when the player has yet to choose one.</summary>
    public int currStartPoint
    {
        get => _currStartPoint;
        set
        {
            _currStartPoint = value;
            SendEvent(OneLineCurveEvent.CURR_START_POINT_CHANGE);
        }
    }

    public OneLineCurveDrawingCurveModel currDrawingCurve { get; private set; } = OneLineCurveDrawingCurveModel.None;
    /// <summary>The passes that hints draw. When another way leads to the goal as well, the player's takes its place.</summary>
    public IReadOnlyList<OneLineCurveCurveDrawModel> Solution { get; private set; } = [];
    /// <summary>The passes up to the last one that a hint has drawn: undo and reset leave them.</summary>
    public int tipDrawCount { get; private set; }
    /// <summary>Up to here the last hint draws.</summary>
    public int tipStep { get; private set; }
    /// <summary>Passes in quick succession: the higher, the higher the note.</summary>
    public int continuousAddCurveCount { get; private set; }

    /// <summary>Builds the stage from <see cref="levelData"/>.</summary>
    public void Init()
    {
        _mainColor = -1;
        lstAllPoint = [.. levelData.lstCurve.SelectMany(c => new[] { c.point1, c.point2 }).Distinct()];
        lstCurveModel = [.. levelData.lstCurve.Select(c => new OneLineCurveCurveModel(c.isBezier
            ? new BezierCurve2d(c.point1, c.controlPoint1, c.controlPoint2, c.point2) : new Segment2d(c.point1, c.point2)))];
        lstDrawModel = [];
        Solution = levelData.lstTip.ConvertAll(step => new OneLineCurveCurveDrawModel(step.curveIndex, step.isReverse));
        currDrawingCurve = OneLineCurveDrawingCurveModel.None;
        currStartPoint = -1;
        tipDrawCount = tipStep = 0;
        ForgetRun();
    }

    public override void Dispose()
    {
        lstAllPoint = [];
        lstCurveModel = [];
        lstDrawModel = [];
        currDrawingCurve = OneLineCurveDrawingCurveModel.None;
        base.Dispose();
    }

    /// <summary>Takes a new colour, never the same twice in a row.</summary>
    public void RandomMainColor()
    {
        if (mainColor < 0)
        {
            mainColor = random.Next(OneLineCurveDefine.COLOR_COUNT);
            return;
        }
        var drawn = random.Next(OneLineCurveDefine.COLOR_COUNT - 1);
        mainColor = drawn == mainColor ? drawn + 1 : drawn;
    }

    public void UpdateDrawingCurve(int curveIndex, double t, bool isReverse)
    {
        currDrawingCurve = new(curveIndex, t, isReverse);
        SendEvent(OneLineCurveEvent.CURR_DRAWING_CURVE_UPDATE);
    }

    public void ClearDrawingCurve() => UpdateDrawingCurve(-1, -1, false);

    /// <summary>Adds a pass. Whether it is allowed has been decided before.</summary>
    /// <param name="curveIndex">The curve.</param>
    /// <param name="isReverse">From the second end to the first.</param>
    /// <param name="isTipDraw">A hint drew it.</param>
    /// <param name="now">The game's time in seconds, which tells a quick run from single passes.</param>
    public void AddDrawCurve(int curveIndex, bool isReverse, bool isTipDraw, double now)
    {
        lstDrawModel.Add(new(curveIndex, isReverse));
        lstCurveModel[curveIndex].drawCount++;
        if (isTipDraw)
            tipDrawCount = lstDrawModel.Count;
        var isRun = _lastAddCurveTime < 0 || now - _lastAddCurveTime <= OneLineCurveDefine.CONTINUOUS_ADD_TIME;
        continuousAddCurveCount = isRun ? continuousAddCurveCount + 1 : 1;
        _lastAddCurveTime = now;
        SendEvent(OneLineCurveEvent.ADD_CURVE, curveIndex);
    }

    public bool CanUndo() => tipDrawCount < lstDrawModel.Count;

    public void Undo(bool sendEvent)
    {
        if (lstDrawModel.Count == 0)
            return;
        var last = lstDrawModel[^1];
        lstDrawModel.RemoveAt(lstDrawModel.Count - 1);
        lstCurveModel[last.curveIndex].drawCount--;
        ForgetRun();
        if (sendEvent)
            SendEvent(OneLineCurveEvent.UNDO, last);
        currStartPoint = lstDrawModel.Count > 0 ? StartOf(last.curveIndex, last.isReverse) : -1;
    }

    /// <summary>The stroke is the beginning of the solution.</summary>
    public bool FollowsSolution => lstDrawModel.SequenceEqual(Solution.Take(lstDrawModel.Count));

    /// <summary>
    /// Takes back what follows the last pass that a hint has drawn. The player's own before that stay: the hint's stroke goes on from them.
    /// </summary>
    public void Reset(bool sendEvent)
    {
        // A curve that was drawn in part must not go on from there in the next attempt.
        currDrawingCurve = OneLineCurveDrawingCurveModel.None;
        while (CanUndo())
            Undo(false);
        ForgetRun();
        if (sendEvent)
            SendEvent(OneLineCurveEvent.RESET);
    }

    /// <summary>
    /// A solution is to be drawn up to one of its passes; the view does it. What doesn't belong to it is taken back.
    /// </summary>
    public void Tip(IReadOnlyList<OneLineCurveCurveDrawModel> solution, int step)
    {
        Solution = solution;
        currDrawingCurve = OneLineCurveDrawingCurveModel.None;
        while (!FollowsSolution)
            Undo(false);
        ForgetRun();
        tipStep = step;
        SendEvent(OneLineCurveEvent.TIP);
    }

    public bool CheckCurveDrawComplete(int curveIndex) =>
        lstCurveModel[curveIndex].drawCount >= (levelData.lstCurve[curveIndex].isDoubleLink ? 2 : 1);

    public bool CheckComplete() => Enumerable.Range(0, lstCurveModel.Count).All(CheckCurveDrawComplete);

    public Vector2d GetPosition(int curveIndex, double t) => lstCurveModel[curveIndex].curve.GetPosition(t);

    /// <summary>
    /// The pass with which the solution goes on from here; null at its end, and when the stroke has taken another way.
    /// </summary>
    public OneLineCurveCurveDrawModel? NextOfSolution
    {
        get
        {
            if (lstDrawModel.Count >= Solution.Count || !FollowsSolution)
                return null;
            var next = Solution[lstDrawModel.Count];
            return currStartPoint < 0 || currStartPoint == StartOf(next.curveIndex, next.isReverse) ? next : null;
        }
    }

    /// <summary>The point where a pass begins.</summary>
    public int StartOf(int curveIndex, bool isReverse) =>
        lstAllPoint.IndexOf(isReverse ? levelData.lstCurve[curveIndex].point2 : levelData.lstCurve[curveIndex].point1);

    public int EndOf(int curveIndex, bool isReverse) => StartOf(curveIndex, !isReverse);

    /// <summary>The point that a touch selects, or -1 when none is near.</summary>
    public int GetNearestPoint(Vector2d pos)
    {
        var (nearest, best) = (-1, double.MaxValue);
        for (var i = 0; i < lstAllPoint.Count; i++)
            if (Vector2d.DistanceSquared(pos, lstAllPoint[i]) is var distance && distance < best)
                (nearest, best) = (i, distance);
        return best <= StartRadiusSquared ? nearest : -1;
    }

    /// <summary>The passes that may start at a point, in the order of the curves.</summary>
    public List<OneLineCurveCurveDrawModel> GetLinkedCanDrawCurveList(int pointIndex)
    {
        var passes = new List<OneLineCurveCurveDrawModel>();
        for (var i = 0; i < lstCurveModel.Count; i++)
        {
            var data = levelData.lstCurve[i];
            var isForward = data.point1.IsNear(lstAllPoint[pointIndex], SameEnd);
            if (!isForward && (data.isOneWay || !data.point2.IsNear(lstAllPoint[pointIndex], SameEnd)) || CheckCurveDrawComplete(i))
                continue;
            passes.Add(new(i, !isForward));
        }
        return passes;
    }

    /// <summary>The finger is still near the start of this pass and may choose another.</summary>
    public static bool CanChangeToOtherCurve(double t, bool isReverse) => isReverse ? t >= 0.8 : t <= 0.2;

    /// <summary>The finger is so near to the end that the pass counts.</summary>
    public static bool CheckCurveDrawComplete(double t, bool isReverse) => isReverse ? t <= 0.2 : t >= 0.8;

    /// <summary>The finger is beyond the first fifth of its curve, which holds it from there on.</summary>
    public bool IsHeld => currDrawingCurve is { curveIndex: >= 0 } current && !CanChangeToOtherCurve(current.t, current.isReverse);

    /// <summary>
    /// The pass that the finger draws; its curve is -1 when there is none. A curve that holds the finger is only left for another one to
    /// the same point, and only when the finger is clearly on that.
    /// </summary>
    public OneLineCurveDrawingCurveModel GetDrawingCurve(Vector2d touchPos)
    {
        if (currStartPoint < 0)
            return OneLineCurveDrawingCurveModel.None;
        // So far away is a curve that is too short to be followed.
        var (current, best) = (currDrawingCurve, (Pass: OneLineCurveDrawingCurveModel.None, Distance: Math.Sqrt(double.MaxValue)));
        if (IsHeld)
        {
            var distance = lstCurveModel[current.curveIndex].curve.GetDistanceSquared(touchPos, out var t);
            best = (current with { t = t }, Math.Sqrt(distance) - Clearly);
            if (CheckCurveDrawComplete(t, current.isReverse))
                return best.Pass;
        }

        foreach (var pass in GetLinkedCanDrawCurveList(currStartPoint))
        {
            var distance = Math.Sqrt(lstCurveModel[pass.curveIndex].curve.GetDistanceSquared(touchPos, out var t));
            if (distance < best.Distance && (!IsHeld || !CheckCurveDrawComplete(t, pass.isReverse)
                && EndOf(pass.curveIndex, pass.isReverse) == EndOf(current.curveIndex, current.isReverse)))
                best = (new(pass.curveIndex, t, pass.isReverse), distance);
        }

        return best.Pass;
    }

    /// <summary>
    /// The finger is rather on a curve that can't be drawn from here than on this one: it is complete, or its arrow points to here. Between
    /// such an arrow and a curve close beside it, it means the one that can.
    /// </summary>
    public bool IsOnClosed(Vector2d touchPos, int curveIndex)
    {
        var distance = Distance(curveIndex);
        // Beside a drawn curve less tells: where two of them part they are still close together.
        return Enumerable.Range(0, lstCurveModel.Count).Any(i => CheckCurveDrawComplete(i) ? Distance(i) < distance - Clearly / 2
            : levelData.lstCurve[i].isOneWay && EndOf(i, false) == currStartPoint && Distance(i) < distance - Clearly * 2);

        double Distance(int index) => Math.Sqrt(lstCurveModel[index].curve.GetDistanceSquared(touchPos, out _));
    }

    /// <summary>The finger is where the stroke goes on.</summary>
    public bool IsAtEnd(Vector2d touchPos) => Vector2d.DistanceSquared(touchPos, lstAllPoint[currStartPoint]) <= StartRadiusSquared;

    void ForgetRun()
    {
        continuousAddCurveCount = 0;
        _lastAddCurveTime = -1;
    }
}
