/*
 * Joins the model of one stage to its board on the screen and turns the player's tools into moves.
 * OnInit has to run before the tools, since it makes the holder and the dead-end guide that they
 * use. Undo and reset ask the holder first and are counted only if it agrees. The model answers
 * through an event, which ends the stage once its state is complete.
 */
using Parlour.UI.FoldingBlocks;

namespace Parlour;

/// <summary>The screen of Folding Blocks.</summary>
public sealed class FoldingBlocksGameWindow(FoldingBlocksGameModel model) : PuzzleWindow
{
    UIFoldingBlocksGameHolder gameHolder = null!;
    DeadEndGuide deadEnd = null!;

    protected override bool HasWork => model.lstOperation.Count > 0;
    protected override bool HasLesson => model.levelData.lstGuideData?.Count > 0;
    protected override bool ComesBack => IsAnyAway<int>(model.IsStandard);

    protected override void OnInit()
    {
        base.OnInit();
        var frame = (UIFoldingBlocksGameFrame)ContentPane!;
        var assets = Resources.Make<FoldingBlocksAssets>(FoldingBlocksDefine.FOLDING_BLOCKS_ASSETS)!;
        frame.AddChildAt(assets.Common.gameBgPrefab(), 0);
        // Right above the face in the child order, so that the face lies behind the blocks.
        gameHolder = frame.AddChildAt(assets.gameHolder(), frame.GetChildIndex(frame.face) + 1);
        gameHolder.MoveTo(frame.Width / 2 + FoldingBlocksDefine.GAME_RANGE.Left, frame.Height / 2 + FoldingBlocksDefine.GAME_RANGE.Top);
        deadEnd = new(PrefsDef.SHOW_FOLDING_BLOCKS_ERROR_GUIDE, frame.frmGuide2, frame.tResetGuide, frame.tTipGuide);
        gameHolder.Init(model, assets, deadEnd);

        var (board, margin) = (gameHolder.Board, 10);
        // The face reaches 10 beyond the board on each side: a board of 400 by 300 gets a face of
        // 420 by 320, which starts 10 further left and up.
        frame.face.Resize(board.Width + margin * 2, board.Height + margin * 2);
        frame.face.MoveTo(gameHolder.X + board.Left - margin, gameHolder.Y + board.Top - margin);

        UseTools(frame.frmBottom);
        model.AddListener(FoldingBlocksEvent.GAME_STATE_CHANGE, OnGameStateChange);
        GamePlayMonitor.GameStart();
    }

    /// <summary>Whoever leaves while the solving fold still turns has solved the stage.</summary>
    protected override void OnLeave() => gameHolder?.EndMotion();

    protected override void Undo()
    {
        if (gameHolder.GameUndo())
            GamePlayMonitor.UndoOnce();
    }

    protected override void Reset()
    {
        // With no fold to take back, or when the holder refuses, nothing is learned or counted.
        if (model.lstOperation.Count == 0 || !gameHolder.GameReset())
            return;
        deadEnd.Learn();
        GamePlayMonitor.ResetOnce();
        AddRouletteTryCount();
    }

    /// <summary>The fold that still turns may solve the stage, and then no hint has helped.</summary>
    protected override void FindTip()
    {
        gameHolder.EndMotion();
        // What was told comes back first, before anything else is taken for a mistake.
        var (colors, comeBack) = TellPieces(Enumerable.Range(0, model.lstIsTipColor.Length).OrderByDescending(model.CountLeft),
            color => IsTold(color) ? model.IsStandard(color) : model.HasFoundPlace(color));
        // No colour is left to tell, so the guide and the board stay as they are.
        if (colors.Count == 0)
            return;
        deadEnd.Learn();
        gameHolder.GameTip(colors, comeBack);
    }

    void OnGameStateChange(object? param)
    {
        if (model.gameState == GameState.COMPLETE)
            Complete();
    }
}
