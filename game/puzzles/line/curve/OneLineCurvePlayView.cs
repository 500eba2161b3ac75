namespace Parlour;

/// <summary>
/// Draws a stage of Curves and follows the model's events. It stands in a graph whose place is the origin; a unit of the level
/// is 100 of the stage, and y turns round.
/// </summary>
public sealed class OneLineCurvePlayView : IDrawable, IDisposable
{
    const float Width = 26;
    /// Seconds in which a hint draws, however many passes come back.
    const float MostDrawing = 2;
    /// How broad the light is that runs over a solved figure.
    const float Band = 260;

    /// <summary>The colours of the attempts.</summary>
    static readonly string[] Colors = ["curves", "moonie", "weave", "tangrams", "maze"];

    readonly OneLineCurveModel model;
    readonly Graph holder;
    readonly SKPath[] paths;
    Tween? playing, mark, flash, wave;
    float markShare, flashShare = 1, waveFront;
    OneLineCurveDrawingCurveModel drawn = OneLineCurveDrawingCurveModel.None;
    bool isDrawing;
    /// What a hint had still to draw comes at once.
    bool isHurried;
    /// Where the mark stands. On a solved figure it stays on the last point, though no stroke goes on from there.
    int markPoint = -1;

    public OneLineCurvePlayView(OneLineCurveModel model, Graph holder)
    {
        (this.model, this.holder) = (model, holder);
        paths = [.. model.lstCurveModel.Select(c => Line(c.curve, 0, 1))];
        Pen = new(model, () => App.Time.Now);
        Pen.DrawingShown += ShowDrawing;

        Pen.Completed += OnCompleted;
        model.AddListener(OneLineCurveEvent.MAIN_COLOR_CHANGE, Redraw);
        model.AddListener(OneLineCurveEvent.CURR_START_POINT_CHANGE, OnCurrStartPointChange);
        model.AddListener(OneLineCurveEvent.CURR_DRAWING_CURVE_UPDATE, OnCurrDrawingCurveUpdate);
        model.AddListener(OneLineCurveEvent.ADD_CURVE, OnAddCurve);
        model.AddListener(OneLineCurveEvent.UNDO, OnUndo);
        model.AddListener(OneLineCurveEvent.RESET, OnReset);
        model.AddListener(OneLineCurveEvent.TIP, OnTip);
        holder.Content = this;
    }

    public OneLineCurvePen Pen { get; }

    /// <summary>The stage is solved.</summary>
    public event Action? Completed;

    public SKRect Bounds { get; } = new(-310, -440, 310, 440);

    string Main => Colors[Math.Max(0, model.mainColor)];

    public void Dispose()
    {
        foreach (var tween in new[] { playing, mark, flash, wave })
            tween?.Kill();
        foreach (var path in paths)
            path.Dispose();
    }

    /// <summary>Brings what draws itself to its end, so that the next press meets the figure as it will be.</summary>
    public void Finish()
    {
        for (; playing is { IsRunning: true }; isHurried = true)
            playing.Kill(toEnd: true);
        isHurried = false;
    }

    public void Draw(Painter painter)
    {
        foreach (var (path, i) in paths.Select((p, i) => (p, i)).OrderBy(p => model.lstCurveModel[p.i].drawCount))
            DrawCurve(painter, path, i);
        if (isDrawing && drawn.curveIndex >= 0)
        {
            var curve = model.lstCurveModel[drawn.curveIndex].curve;
            using var part = drawn.isReverse ? Line(curve, 1, drawn.t) : Line(curve, 0, drawn.t);
            DrawInk(painter, part, model.levelData.lstCurve[drawn.curveIndex].isDoubleLink
                && model.lstCurveModel[drawn.curveIndex].drawCount == 0);
            DrawFinger(painter, curve.GetPosition(drawn.t).ToStage());
        }

        if (waveFront > 0)
            DrawLight(painter);
        for (var i = 0; i < model.lstAllPoint.Count; i++)
            DrawPoint(painter, i);
        for (var i = 0; i < model.levelData.lstCurve.Count; i++)
            if (model.levelData.lstCurve[i].isOneWay)
                DrawArrow(painter, i);

        if (markPoint >= 0)
            DrawMark(painter, markPoint);
    }

    void DrawCurve(Painter painter, SKPath path, int index)
    {
        var (data, count) = (model.levelData.lstCurve[index], model.lstCurveModel[index].drawCount);
        var canvas = painter.Canvas;
        if (model.CheckCurveDrawComplete(index))
        {
            DrawInk(painter, path, false);
            return;
        }

        canvas.DrawPath(path, painter.Line("@edge", Width));
        canvas.DrawPath(path, painter.Line("@cell", Width - 5));
        if (!data.isDoubleLink)
            return;

        // A double has a second line inside, broken until its first pass.
        var second = painter.Line(count == 0 ? "@edge" : $"@{Main}.lacquer", count == 0 ? 4 : 9);
        if (count == 0)
            second.PathEffect = SKPathEffect.CreateDash([14, 11], 0);
        canvas.DrawPath(path, second);
    }

    void DrawInk(Painter painter, SKPath path, bool isFirstOfTwo)
    {
        var canvas = painter.Canvas;
        var ink = painter.Palette[$"{Main}.lacquer"];
        if (isFirstOfTwo)
        {
            canvas.DrawPath(path, painter.Line(ink, 9));
            return;
        }

        canvas.Save();
        canvas.Translate(0, 2);
        canvas.DrawPath(path, painter.Line(Color.Mix(ink, SKColors.Black, 0.35f), Width + 2));
        canvas.Restore();
        canvas.DrawPath(path, painter.Line(ink, Width - 3));
        canvas.DrawPath(path, painter.Line(SKColors.White.WithAlpha(80), 3));
    }

    /// <summary>A band of light runs over the solved figure, away from its last point.</summary>
    void DrawLight(Painter painter)
    {
        // Drawn small and enlarged: a gradient as large as the figure would take as long as all the rest.
        const int size = 64;
        const float middle = size / 2f;
        using var small = SKSurface.Create(new SKImageInfo(size, size));
        using var ring = SKShader.CreateRadialGradient(new(middle, middle), middle,
            [SKColors.Transparent, SKColors.White, SKColors.Transparent],
            [Math.Max(0, 1 - Band / waveFront), Math.Max(0, 1 - Band / 2 / waveFront), 1], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = ring };
        small.Canvas.DrawPaint(paint);
        using var picture = small.Snapshot();
        var from = model.lstAllPoint[markPoint].ToStage();
        using var light = picture.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear),
            SKMatrix.CreateScaleTranslation(waveFront / middle, waveFront / middle, from.X - waveFront, from.Y - waveFront));

        using var builder = new SKPathBuilder();
        foreach (var path in paths)
            builder.AddPath(path);
        using var figure = builder.Detach();
        var line = painter.Line(SKColors.White.WithAlpha(140), Width - 3);
        line.Shader = light;
        painter.Canvas.DrawPath(figure, line);
    }

    void DrawPoint(Painter painter, int index)
    {
        var (canvas, at) = (painter.Canvas, model.lstAllPoint[index].ToStage());
        var isPassed = index == markPoint || model.lstDrawModel.Exists(d => model.StartOf(d.curveIndex, d.isReverse) == index
            || model.EndOf(d.curveIndex, d.isReverse) == index);
        var shadow = painter.Fill(painter.Palette["shadow"].WithAlpha(60));
        canvas.DrawCircle(at.X, at.Y + 4, 21, shadow);
        canvas.DrawCircle(at, 21, painter.Fill(isPassed ? "@picture.peg" : "@ink"));
        canvas.DrawCircle(at, 16.5f, painter.Fill(isPassed ? $"@{Main}.lacquer" : "@board"));
        if (flashShare < 1)
            canvas.DrawCircle(at, 21 + 26 * flashShare, painter.Line(((Color)$"@{Main}.lacquer").Fade(1 - flashShare), 5));
    }

    void DrawArrow(Painter painter, int index)
    {
        var curve = model.lstCurveModel[index].curve;
        var (at, way) = (curve.GetPosition(0.5).ToStage(), curve.GetTangent(0.5));
        var canvas = painter.Canvas;
        canvas.Save();

        canvas.Translate(at.X, at.Y);
        canvas.RotateRadians((float)Math.Atan2(-way.y, way.x));
        using var builder = new SKPathBuilder();
        builder.AddPoly([new(-16, -13), new(20, 0), new(-16, 13), new(-8, 0)], true);
        using var arrow = builder.Detach();
        canvas.DrawPath(arrow, painter.Line("@board", 6));
        canvas.DrawPath(arrow, painter.Fill("@ink"));
        canvas.Restore();
    }

    void DrawFinger(Painter painter, SKPoint at)
    {
        painter.Canvas.DrawCircle(at, 40, painter.Fill(((Color)$"@{Main}.lacquer").Fade(0.22f)));
        painter.Canvas.DrawCircle(at, 24, painter.Fill($"@{Main}.lacquer"));
        painter.Canvas.DrawCircle(at, 15, painter.Fill("@picture.peg"));
    }

    /// <summary>Where the stroke goes on: a slow ring; or a cross where it can't.</summary>
    void DrawMark(Painter painter, int point)
    {
        var (canvas, at) = (painter.Canvas, model.lstAllPoint[point].ToStage());
        if (model.GetLinkedCanDrawCurveList(point).Count > 0 || model.CheckComplete())
        {
            canvas.DrawCircle(at, 27 + 9 * markShare, painter.Line(((Color)$"@{Main}.lacquer").Fade(1 - markShare * 0.8f), 4));
            canvas.DrawCircle(at, 7, painter.Fill("@picture.peg"));
            return;
        }
        canvas.DrawCircle(at, 24, painter.Fill("@danger"));
        canvas.DrawLine(at.X - 8, at.Y - 8, at.X + 8, at.Y + 8, painter.Line("@board", 5));
        canvas.DrawLine(at.X + 8, at.Y - 8, at.X - 8, at.Y + 8, painter.Line("@board", 5));
    }

    /// <summary>
    /// A part of a curve, from one place to another and that way round. Many short lines would show fine cracks where they meet.
    /// </summary>
    public static SKPath Line(ParametricCurve curve, double from, double to)
    {
        using var builder = new SKPathBuilder();
        builder.MoveTo(curve.GetPosition(from).ToStage());
        if (curve is BezierCurve2d bezier)
        {
            var part = bezier.Part(from, to);
            builder.CubicTo(part[1].ToStage(), part[2].ToStage(), part[3].ToStage());
        }
        else
            builder.LineTo(curve.GetPosition(to).ToStage());
        return builder.Detach();
    }

    void Redraw(object? param = null) => holder.Invalidate();

    void ShowDrawing(bool shown)
    {
        isDrawing = shown;
        Redraw();
    }

    void OnCurrStartPointChange(object? param)
    {
        if (model.currStartPoint < 0 && model.lstDrawModel.Count > 0)
            return;
        markPoint = model.currStartPoint;
        mark?.Kill();
        markShare = 0;
        if (model.currStartPoint >= 0)
            // Each step draws the whole figure: it spreads a few times, until the player has seen it, and then stands still.
            mark = Tween.Run(t => Animate(() => markShare = t), 1.6f).By(Eases.SineOut).Loop(3)
                .OnComplete(() => Animate(() => markShare = 0)).For(holder);
        Redraw();
    }

    void OnCurrDrawingCurveUpdate(object? param)
    {
        drawn = model.currDrawingCurve;
        Redraw();
    }

    void OnAddCurve(object? param)
    {
        Redraw();
        // Only the one that was being drawn is heard, or all their notes would sound as one.
        if (isHurried)
            return;
        var note = Math.Min(model.continuousAddCurveCount, OneLineCurveDefine.CONTINUOUS_ADD_SOUND_COUNT);
        SoundTool.inst.PlaySoundEffect(string.Format(OneLineCurveDefine.SOUND_ADD_CURVE, note));
    }

    /// <summary>The pass that was taken back shrinks to where it began.</summary>
    void OnUndo(object? param)
    {
        var pass = (OneLineCurveCurveDrawModel)param!;
        Run(pass.curveIndex, pass.isReverse, isBack: true, OneLineCurveDefine.AUTO_DRAW_ONC_CURVE_TIME, () =>
        {
            model.ClearDrawingCurve();
            ShowDrawing(false);
        });
    }

    void OnReset(object? param)
    {
        flash?.Kill();
        flash = Tween.Run(t => Animate(() => flashShare = t), 1).By(Eases.CubicOut).For(holder);
    }

    void OnTip(object? param)
    {
        OnReset(null);
        if (model.currStartPoint < 0)
            model.currStartPoint = model.StartOf(model.Solution[0].curveIndex, model.Solution[0].isReverse);
        if (model.tipStep - model.lstDrawModel.Count is var left and > 0)
            AutoDrawCurve(model.lstDrawModel.Count, Math.Min(OneLineCurveDefine.AUTO_DRAW_ONC_CURVE_TIME, MostDrawing / left));
    }

    /// <summary>Draws the solution's passes one after another.</summary>
    void AutoDrawCurve(int step, float seconds)
    {
        var tip = model.Solution[step];
        Run(tip.curveIndex, tip.isReverse, isBack: false, seconds, () =>
        {
            Pen.AddPass(tip.curveIndex, tip.isReverse, isTip: true);
            if (step + 1 < model.tipStep)
                AutoDrawCurve(step + 1, seconds);
            else
                ShowDrawing(false);
        });
    }

    void Run(int curveIndex, bool isReverse, bool isBack, float seconds, Action complete)
    {
        ShowDrawing(true);
        playing = Tween.Run(t =>
        {
            var along = isBack ? 1 - t : t;
            model.UpdateDrawingCurve(curveIndex, isReverse ? 1 - along : along, isReverse);
        }, seconds).By(Eases.Linear).For(holder).OnComplete(complete);
    }

    void OnCompleted()
    {
        ShowDrawing(false);
        const int places = 8;
        var from = model.lstAllPoint[markPoint];
        var reach = (float)model.lstCurveModel.Max(c => Enumerable.Range(0, places)
            .Max(i => (c.curve.GetPosition((i + 1.0) / places) - from).Length)) * 100 + Band;
        wave = Tween.Run(t => Animate(() => waveFront = t < 1 ? t * reach : 0), 0.5f).By(Eases.Linear).For(holder);
        Completed?.Invoke();
    }

    void Animate(Action change)
    {
        change();
        Redraw();
    }
}
