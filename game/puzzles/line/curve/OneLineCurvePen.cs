namespace Parlour;

/// <summary>
/// Draws the stroke, pass by pass, where a finger leads it. It knows nothing of a screen, so the check of all levels draws with the same
/// one as the player.
/// </summary>
public sealed class OneLineCurvePen(OneLineCurveModel model, Func<double> now)
{
    /// A finger that is quicker than this is followed over the places in between.
    const double Step = 0.25;

    Vector2d lastTouch;
    /// So many passes were drawn when the finger went back over them, else -1. An undo or a hint lets it draw on at once.
    int backAt = -1;
    /// So many were drawn when the finger moved last.
    int drawn;

    /// <summary>The stage is solved.</summary>
    public event Action? Completed;

    /// <summary>The line that follows the finger is to be seen, or not.</summary>
    public event Action<bool>? DrawingShown;

    public void OnTouchBegin(Vector2d touchPos)
    {
        if (model.currStartPoint < 0)
        {
            var point = model.GetNearestPoint(touchPos);
            if (point >= 0)
                model.currStartPoint = point;
        }

        (lastTouch, backAt) = (touchPos, -1);
        if (model.currStartPoint < 0)
            return;
        DrawingShown?.Invoke(true);
        // A press on a point means that point, whatever is drawn beside it.
        SetCurrDrawingCurve(touchPos, isMeant: model.GetNearestPoint(touchPos) >= 0);
        drawn = model.lstDrawModel.Count;
    }

    public void OnTouchMove(Vector2d touchPos)
    {
        // What an undo takes back isn't drawn again by the finger that still rests at its end.
        if (model.lstDrawModel.Count < drawn && model.GetDrawingCurve(lastTouch) is var pass
            && OneLineCurveModel.CheckCurveDrawComplete(pass.t, pass.isReverse))
            backAt = model.lstDrawModel.Count;

        // A curve that holds the finger may be followed in leaps.
        var way = touchPos - lastTouch;
        var steps = model.IsHeld ? 1 : Math.Ceiling(Math.Max(1, way.Length / Step));
        for (var i = 1; i <= steps && model.currStartPoint >= 0; i++)
            SetCurrDrawingCurve(lastTouch + way * (i / steps));
        (lastTouch, drawn) = (touchPos, model.lstDrawModel.Count);
    }

    public void OnTouchEnd()
    {
        if (model.currStartPoint < 0)
            return;
        if (model.lstDrawModel.Count == 0)
        {
            // Or the next stroke, from another point, would go on with this half-drawn curve.
            model.ClearDrawingCurve();
            model.currStartPoint = -1;
        }
        DrawingShown?.Invoke(false);
    }

    /// <summary>Follows the finger, and adds as many passes as it has reached the ends of.</summary>
    void SetCurrDrawingCurve(Vector2d touchPos, bool isMeant = false)
    {
        while (true)
        {
            var pass = model.GetDrawingCurve(touchPos);
            if (pass.curveIndex < 0 || !isMeant && IsBack(touchPos, pass))
            {
                DrawingShown?.Invoke(false);
                return;
            }
            if (!OneLineCurveModel.CheckCurveDrawComplete(pass.t, pass.isReverse))
            {
                DrawingShown?.Invoke(true);
                model.UpdateDrawingCurve(pass.curveIndex, pass.t, pass.isReverse);
                return;
            }
            AddPass(pass.curveIndex, pass.isReverse, isTip: false);
        }
    }

    /// <summary>Who goes back over what is drawn or against an arrow draws nothing until the finger is at the end again.</summary>
    bool IsBack(Vector2d touchPos, OneLineCurveDrawingCurveModel pass)
    {
        if (model.IsHeld)
            return false;
        var isOnClosed = model.IsOnClosed(touchPos, pass.curveIndex);
        var passes = model.lstDrawModel.Count;
        var isBack = (isOnClosed || backAt == passes) && !model.IsAtEnd(touchPos);
        backAt = isBack ? passes : -1;
        // Who has only cut a corner is soon on the first half of the next curve.
        return isOnClosed || isBack && (pass.isReverse ? pass.t < 0.5 : pass.t > 0.5);
    }

    /// <summary>Adds a pass and goes on from its far end.</summary>
    public void AddPass(int curveIndex, bool isReverse, bool isTip)
    {
        model.AddDrawCurve(curveIndex, isReverse, isTip, now());
        model.currStartPoint = model.EndOf(curveIndex, isReverse);
        model.ClearDrawingCurve();
        if (!model.CheckComplete())
            return;
        model.currStartPoint = -1;
        Completed?.Invoke();
    }
}
