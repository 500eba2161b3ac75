using Parlour.UI.Common;

namespace Parlour.UI.FoldingBlocks;

/// <summary>The board of Folding Blocks: a swipe turns a whole colour over its edge.</summary>
public partial class UIFoldingBlocksGameHolder
{
    readonly Random random = new();
    FoldingBlocksGameModel modelFBGame = null!;
    FoldingBlocksArea area = null!;
    FoldingBlocksAssets assets = null!;
    Graph[] lstSheet = [];

    /// The colour under the finger, and where the finger came down.
    int selectColor = -1;
    SKPoint touchBeginPos;

    DeadEndGuide deadEnd = null!;
    Tween? blocksRotateTweener, resetTweener;
    Sequence? guideSequence;
    UICommonGuideFrame? guideFinger;

    /// <summary>What the cells cover.</summary>
    public SKRect Board => area.Board;

    /// <param name="model">The stage.</param>
    /// <param name="from">Where its parts and sounds come from.</param>
    /// <param name="wayOut">What whoever has left the hand's way sees.</param>
    public void Init(FoldingBlocksGameModel model, FoldingBlocksAssets from, DeadEndGuide wayOut)
    {
        (modelFBGame, assets, deadEnd, area) = (model, from, wayOut, new(model.levelData.width, model.levelData.height));
        cells.Content = new PaperCells(area, [.. model.Grids.Select(grid => grid.gridPos)]);
        cells.IsKept = true;
        lstSheet = [.. model.levelData.lstStartGrids.Select(_ =>
            sheets.AddChild(new Graph { Color = Color.Clear, IsKept = true, Width = Width, Height = Height }))];
        RefreshAllGrid();
        RefreshGuide();

        TouchBegin.Add(OnTouchBegin);
        TouchMove.Add(OnTouchMove);
        TouchEnd.Add(OnTouchEnd);
    }

    /// <summary>Takes back the last fold. False when the one that still turned has just solved the stage.</summary>
    public bool GameUndo()
    {
        if (!EndMotion())
            return false;
        var before = SheetOf(modelFBGame.lstOperation[^1].operationColor);
        var (color, direction) = modelFBGame.Undo(out _, out var range);
        Turn(before, color, range, direction, Eases.QuadOut, t => 180 * t, () => RefreshSheet(color));
        RefreshGuide();
        return true;
    }

    /// <summary>Takes back all folds. False when the last one has just solved the stage.</summary>
    public bool GameReset()
    {
        if (!EndMotion())
            return false;
        modelFBGame.Reset();
        RefreshAllGrid();
        ShowResetEffect();
        RefreshGuide();
        return true;
    }

    /// <summary>Puts colours into their places. What was folded wrong turns home over what lies there now.</summary>
    /// <param name="colors">The colours.</param>
    /// <param name="comeBack">They have been there before. Then only what lies in their places gives way.</param>
    public void GameTip(List<int> colors, bool comeBack)
    {
        var before = modelFBGame.lstBlocksRange.Select((range, color) => (Sheet: SheetOf(color), Range: range)).ToArray();
        var mistakes = modelFBGame.TakeBackMistakes(comeBack ? colors : null);
        colors.ForEach(modelFBGame.Tip);
        RefreshAllGrid();
        RefreshGuide();
        CheckComplete();
        if (mistakes.Count == 0 || modelFBGame.gameState == GameState.COMPLETE)
            return;

        var flaps = new PaperFlaps([.. mistakes.GroupBy(fold => fold.operationColor, TurnHome).Select(flaps => flaps.ToArray())]);
        RunFlap(flaps, Eases.Linear, flaps.Turn, () => { });

        PaperFlap TurnHome(FoldingBlocksOperationModel fold)
        {
            var (color, direction) = fold;
            var (sheet, range) = before[color];
            var rest = range.Unfold(direction);
            before[color] = (new(area, [.. sheet.Cells.Where(rest.Contains)], sheet.Start, color, false), rest);
            return FlapOf(sheet, range, direction);
        }
    }

    void OnTouchBegin(EventContext touch)
    {
        var at = area.CellAt(GlobalToLocal(touch.Pointer));
        if (modelFBGame.GridAt(at.x, at.y) is not { color: >= 0 and var color } || modelFBGame.lstIsTipColor[color])
            return;
        (selectColor, touchBeginPos) = (color, touch.Pointer);
        touch.CaptureTouch();
    }

    /// <summary>A touch folds once, as soon as it has gone far enough.</summary>
    void OnTouchMove(EventContext touch)
    {
        var way = touch.Pointer - touchBeginPos;
        var (dx, dy) = (Math.Abs(way.X), Math.Abs(way.Y));
        if (selectColor < 0 || Math.Max(dx, dy) < FoldingBlocksDefine.SWIPE_RESPONSE_DISTANCE)
            return;
        var (color, isAcross) = (selectColor, dx >= dy);
        selectColor = -1;
        TryFoldBlocks(color, isAcross ? way.X > 0 ? FoldDirection.RIGHT : FoldDirection.LEFT
            : way.Y < 0 ? FoldDirection.UP : FoldDirection.DOWN);
    }

    /// <summary>A quick flick may end before it was seen to move.</summary>
    void OnTouchEnd(EventContext touch)
    {
        OnTouchMove(touch);
        selectColor = -1;
    }

    void TryFoldBlocks(int foldColor, FoldDirection foldDirection)
    {
        if (!EndMotion())
            return;
        if (!modelFBGame.CanFoldBlocks(foldColor, foldDirection, out var lstAddedGrid))
        {
            ShowCantFoldEffect(foldColor, foldDirection);
            return;
        }

        modelFBGame.FoldBlocks(foldColor, foldDirection, lstAddedGrid);
        var range = modelFBGame.lstBlocksRange[foldColor];
        Turn(MakeSheet(foldColor), foldColor, range, foldDirection, Eases.QuadInOut, t => 180 * (1 - t), () =>
        {
            RefreshSheet(foldColor);
            Shake.Play();
            CheckComplete();
        });
        SoundTool.inst.PlaySoundEffect(assets.foldSound);
        RefreshGuide();
    }

    /// <summary>The colour lifts over its edge and falls back.</summary>
    void ShowCantFoldEffect(int foldColor, FoldDirection foldDirection)
    {
        const float top = 120;
        var range = modelFBGame.lstBlocksRange[foldColor];
        var away = FoldingBlocksArea.StepOf(foldDirection);
        var middle = area.PointOf(range.Center);
        var edge = new SKPoint(middle.X + away.X * range.Columns * area.GridSize / 2, middle.Y + away.Y * range.Rows * area.GridSize / 2);
        var paper = new PaperFlap(SheetOf(foldColor), edge, new(-away.X, -away.Y));
        RunFlap(paper, Eases.QuadOut, t => paper.Angle = top * (1 - Math.Abs(1 - t * 2)), () => { });
    }

    /// <summary>Turns the half of a sheet that a fold adds or has added; the other half lies still.</summary>
    void Turn(PaperSheet sheet, int color, BlocksRange range, FoldDirection direction, Ease ease, Func<float, float> angle, Action end)
    {
        var away = FoldingBlocksArea.StepOf(direction);
        lstSheet[color].Content = HalfOf(sheet, range, new(-away.X, -away.Y));
        var paper = FlapOf(sheet, range, direction);
        RunFlap(paper, ease, t => paper.Angle = angle(t), end);
    }

    PaperFlap FlapOf(PaperSheet sheet, BlocksRange range, FoldDirection direction)
    {
        var away = FoldingBlocksArea.StepOf(direction);
        return new(HalfOf(sheet, range, away), area.PointOf(range.Center), away);
    }

    /// <summary>What of a sheet lies on one side of its middle.</summary>
    PaperSheet HalfOf(PaperSheet sheet, BlocksRange range, SKPoint side)
    {
        var (edge, all) = (area.PointOf(range.Center), SKRect.Inflate(sheet.Bounds, 20, 20));
        return sheet with
        {
            Part = new(side.X > 0 ? edge.X : all.Left, side.Y > 0 ? edge.Y : all.Top, side.X < 0 ? edge.X : all.Right,
                side.Y < 0 ? edge.Y : all.Bottom)
        };
    }

    void RunFlap(IDrawable paper, Ease ease, Action<float> turn, Action end)
    {
        turn(0);
        flap.Content = paper;
        blocksRotateTweener = Tween.Run(t =>
        {
            turn(t);
            flap.Invalidate();
        }, FoldingBlocksDefine.ROTATE_TWEEN_TIME).By(ease).For(this).OnComplete(() =>
        {
            flap.Content = null;
            end();
        });
    }

    /// <summary>Brings what still moves to its end. False when that has solved the stage.</summary>
    public bool EndMotion()
    {
        resetTweener?.Kill(toEnd: true);
        blocksRotateTweener?.Kill(toEnd: true);
        return modelFBGame.gameState != GameState.COMPLETE;
    }

    void CheckComplete()
    {
        if (!modelFBGame.CheckGameComplete())
            return;
        modelFBGame.gameState = GameState.COMPLETE;
        ShowCompleteEffect();
    }

    void ShowCompleteEffect()
    {
        const float lips = 12;
        SKRect place = SKRectI.Ceiling(SKRect.Inflate(area.Board, lips, lips), true);
        var wave = new PaperWave(area, place, scale => sheets.Capture(PaletteInForce, scale, place));
        flap.Content = wave;
        sheets.Visible = false;
        Tween.Run(t =>
        {
            wave.Time = t * wave.Length;
            flap.Invalidate();
        }, wave.Length).By(Eases.Linear).For(this).OnComplete(() =>
        {
            sheets.Visible = true;
            flap.Content = null;
            wave.Dispose();
        });
    }

    /// <summary>The board shrinks to nothing and grows again. That is only seen: it can be touched as ever.</summary>
    void ShowResetEffect() => resetTweener = Tween.Run(t =>
        Show(t >= 1 ? null : new(Scale: t < 0.5f ? 1 - Eases.QuadOut(t * 2) : Eases.QuadOut(t * 2 - 1))),
        FoldingBlocksDefine.RESET_TWEEN_TIME * 2).By(Eases.Linear).For(this);

    void RefreshAllGrid()
    {
        selectColor = -1;
        for (var color = 0; color < lstSheet.Length; color++)
            RefreshSheet(color);
    }

    void RefreshSheet(int color) => lstSheet[color].Content = MakeSheet(color);

    PaperSheet SheetOf(int color) => (PaperSheet)lstSheet[color].Content!;

    PaperSheet MakeSheet(int color) => new(area, [.. modelFBGame.GridsOf(color).Select(grid => grid.gridPos)],
        BlocksRange.Around(modelFBGame.levelData.lstStartGrids[color]), color, modelFBGame.lstIsTipColor[color]);

    /// <summary>In a guided stage a hand makes the next fold, again and again. Whoever has left its way is shown the way out.</summary>
    void RefreshGuide()
    {
        guideSequence?.Kill();
        if (modelFBGame.IsGuideLost)
            deadEnd.Show();
        else
            deadEnd.Hide();
        guideFinger?.Visible = modelFBGame.GuideStep != null;
        if (modelFBGame.GuideStep is not { } step)
            return;
        var cells = modelFBGame.GridsOf(step.guideColor).ToArray();
        var (from, away) = (area.AreaOf(cells[random.Next(cells.Length)].gridPos), FoldingBlocksArea.StepOf(step.guideDirection));
        var start = new SKPoint(from.MidX, from.MidY);
        guideFinger ??= AddChild(assets.Common.guideFinger());
        guideSequence = guideFinger.Trace([start, new(start.X + away.X * area.GridSize, start.Y + away.Y * area.GridSize)], 0.5f, rest: 0);
    }
}
