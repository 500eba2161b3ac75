namespace Parlour;

public enum FoldingBlocksEvent { GAME_STATE_CHANGE }

public enum GameState { PLAYING, COMPLETE }

/// <summary>A fold that has been made.</summary>
public readonly record struct FoldingBlocksOperationModel(int operationColor, FoldDirection operationDirection);

/// <summary>A cell of the board.</summary>
public sealed class FoldingBlocksGridModel(Position2 gridPos, int color)
{
    public const int EMPTY = -1;

    public Position2 gridPos { get; } = gridPos;
    /// <summary>The colour that lies here from the start and is never taken away; otherwise none.</summary>
    public bool isStart { get; } = color != EMPTY;
    public int color { get; set; } = color;
}

/// <summary>
/// A stage of Folding Blocks in play, with its rules: all blocks of a colour fold over an edge of their rectangle at once, and every
/// one of them needs an empty cell to land on. The stage is solved when none is empty, whatever lies where.
/// </summary>
public sealed class FoldingBlocksGameModel : ModelBase
{
    readonly List<FoldingBlocksGridModel> grids = [];
    readonly FoldingBlocksGridModel?[,] lstGridModel;

    public FoldingBlocksGameModel(FoldingBlocksLevelData levelData)
    {
        this.levelData = levelData;
        lstGridModel = new FoldingBlocksGridModel?[levelData.width, levelData.height];
        foreach (var (color, starts) in levelData.lstStartGrids.Index())
            starts.ForEach(at => lstGridModel[at.x, at.y] = new(at, color));
        foreach (var at in levelData.lstTipGrids.SelectMany(tips => tips))
            lstGridModel[at.x, at.y] = new(at, FoldingBlocksGridModel.EMPTY);
        grids.AddRange(lstGridModel.Cast<FoldingBlocksGridModel?>().OfType<FoldingBlocksGridModel>());
        lstBlocksRange = [.. levelData.lstStartGrids.Select(BlocksRange.Around)];
        lstIsTipColor = new bool[levelData.lstStartGrids.Count];
    }

    public FoldingBlocksLevelData levelData { get; }

    /// <summary>The cells, column by column from the left, each from the bottom.</summary>
    public IReadOnlyList<FoldingBlocksGridModel> Grids => grids;

    /// <summary>The rectangle of each colour.</summary>
    public BlocksRange[] lstBlocksRange { get; }

    /// <summary>The folds that led here and can be taken back.</summary>
    public List<FoldingBlocksOperationModel> lstOperation { get; } = [];

    /// <summary>The colours that a hint has put into their places. They stay there.</summary>
    public bool[] lstIsTipColor { get; }

    /// <summary>Every writing of it is told.</summary>
    public GameState gameState
    {
        get;
        set
        {
            field = value;
            SendEvent(FoldingBlocksEvent.GAME_STATE_CHANGE);
        }
    }

    /// <summary>
    /// The first guided fold that hasn't been made, in whatever order the others were. Each fold counts for one step, and the steps of
    /// a colour that a hint has placed are done. Null when there is none, and for whoever has left the way: the same folds in another
    /// order may lead elsewhere.
    /// </summary>
    public FoldingBlocksGuideData? GuideStep
    {
        get
        {
            var made = lstOperation.ToList();
            var left = (levelData.lstGuideData ?? [])
                .FindAll(step => !lstIsTipColor[step.guideColor] && !made.Remove(new(step.guideColor, step.guideDirection)));
            return made.Count == 0 && left is [var next, ..] && levelData.Allows([.. lstOperation.Select(fold =>
                new FoldingBlocksGuideData(fold.operationColor, fold.operationDirection)), .. left]) ? next : null;
        }
    }

    /// <summary>In a stage that teaches, the player has left the hand's way, and no fold leads back to it.</summary>
    public bool IsGuideLost => levelData.lstGuideData?.Count > 0 && GuideStep == null && !CheckGameComplete();

    /// <summary>The cell at a place; null for a hole and outside the board.</summary>
    public FoldingBlocksGridModel? GridAt(int x, int y) =>
        x >= 0 && y >= 0 && x < levelData.width && y < levelData.height ? lstGridModel[x, y] : null;

    /// <summary>Whether a colour can fold this way, and the cells that it would cover.</summary>
    public bool CanFoldBlocks(int foldColor, FoldDirection foldDirection, out List<FoldingBlocksGridModel> lstAddedGrid)
    {
        lstAddedGrid = [];
        var range = lstBlocksRange[foldColor];
        var folded = range.Fold(foldDirection);
        if (folded == range || folded.xMin < 0 || folded.yMin < 0 || folded.xMax >= levelData.width || folded.yMax >= levelData.height)
            return false;
        foreach (var grid in GridsOf(foldColor))
        {
            var at = range.Mirror(grid.gridPos, foldDirection);
            if (lstGridModel[at.x, at.y] is not { color: FoldingBlocksGridModel.EMPTY } target)
                return false;
            lstAddedGrid.Add(target);
        }
        return true;
    }

    /// <summary>Makes a fold that <see cref="CanFoldBlocks"/> allows, onto the cells that it gave.</summary>
    public void FoldBlocks(int foldColor, FoldDirection foldDirection, List<FoldingBlocksGridModel> lstAddedGrid)
    {
        lstBlocksRange[foldColor] = lstBlocksRange[foldColor].Fold(foldDirection);
        lstAddedGrid.ForEach(grid => grid.color = foldColor);
        lstOperation.Add(new(foldColor, foldDirection));
    }

    /// <summary>Takes back the last fold. There has to be one.</summary>
    /// <param name="lstRemovedGrid">The cells that are empty again.</param>
    /// <param name="oldBlocksRange">The rectangle that the colour had.</param>
    public FoldingBlocksOperationModel Undo(out List<FoldingBlocksGridModel> lstRemovedGrid, out BlocksRange oldBlocksRange) =>
        TakeBack(lstOperation.Count - 1, out lstRemovedGrid, out oldBlocksRange);

    /// <summary>Takes back a fold, which has to be the last one of its colour.</summary>
    FoldingBlocksOperationModel TakeBack(int index, out List<FoldingBlocksGridModel> lstRemovedGrid, out BlocksRange oldBlocksRange)
    {
        var operation = lstOperation[index];
        lstOperation.RemoveAt(index);
        var (color, direction) = operation;
        oldBlocksRange = lstBlocksRange[color];
        var range = lstBlocksRange[color] = oldBlocksRange.Unfold(direction);
        lstRemovedGrid = [.. GridsOf(color).Where(grid => !range.Contains(grid.gridPos))];
        lstRemovedGrid.ForEach(grid => grid.color = FoldingBlocksGridModel.EMPTY);
        return operation;
    }

    /// <summary>Takes back all folds. What hints have placed stays.</summary>
    public void Reset()
    {
        for (var color = 0; color < lstIsTipColor.Length; color++)
            if (!lstIsTipColor[color])
                ResetColor(color);
    }

    /// <summary>Puts a colour into its place for good. No mistake may lie there.</summary>
    public void Tip(int tipColor)
    {
        ResetColor(tipColor);
        levelData.lstTipGrids[tipColor].ForEach(at => lstGridModel[at.x, at.y]!.color = tipColor);
        lstIsTipColor[tipColor] = true;
    }

    /// <summary>
    /// Takes back the folds after which a colour can't come into its place any more. That bars the goal, since a board can be covered in a
    /// single way.
    /// </summary>
    /// <param name="places">Only of colours that lie in the places of these; otherwise of all.</param>
    /// <returns>These folds, the last of each colour first.</returns>
    public List<FoldingBlocksOperationModel> TakeBackMistakes(List<int>? places = null)
    {
        var mistakes = new List<FoldingBlocksOperationModel>();
        var barring = places?.SelectMany(color => levelData.lstTipGrids[color]).Select(at => lstGridModel[at.x, at.y]!.color).ToHashSet();
        for (var color = 0; color < lstIsTipColor.Length; color++)
        {
            if (barring?.Contains(color) == false)
                continue;
            var folds = lstOperation.FindAll(operation => operation.operationColor == color);
            for (var wrong = folds.Count - FoldingBlocksAnswer.CountRight(levelData, color, folds); wrong > 0; wrong--)
                mistakes.Add(TakeBack(lstOperation.FindLastIndex(operation => operation.operationColor == color), out _, out _));
        }
        return mistakes;
    }

    /// <summary>No cell is empty. The colours may lie otherwise than in the solution.</summary>
    public bool CheckGameComplete() => !grids.Exists(grid => grid.color == FoldingBlocksGridModel.EMPTY);

    public IEnumerable<FoldingBlocksGridModel> GridsOf(int color) => grids.Where(grid => grid.color == color);

    /// <summary>So many cells a colour still has to cover.</summary>
    public int CountLeft(int color) => levelData.lstTipGrids[color].Count(at => lstGridModel[at.x, at.y]!.color != color);

    /// <summary>The colour lies as in the solution.</summary>
    public bool IsStandard(int color) => levelData.lstTipGrids[color] is var tips
        && GridsOf(color).Count() == levelData.lstStartGrids[color].Count + tips.Count
        && CountLeft(color) == 0;

    /// <summary>The colour lies as in the solution, or will once its mistakes are taken back.</summary>
    public bool HasFoundPlace(int color)
    {
        var folds = lstOperation.FindAll(operation => operation.operationColor == color);
        // Each fold doubles it.
        return IsStandard(color) || levelData.lstStartGrids[color].Count << FoldingBlocksAnswer.CountRight(levelData, color, folds)
            == levelData.lstStartGrids[color].Count + levelData.lstTipGrids[color].Count;
    }

    /// <summary>Leaves a colour only what it had at the start, and forgets its folds.</summary>
    void ResetColor(int color)
    {
        foreach (var grid in GridsOf(color).Where(grid => !grid.isStart))
            grid.color = FoldingBlocksGridModel.EMPTY;
        lstBlocksRange[color] = BlocksRange.Around(levelData.lstStartGrids[color]);
        lstOperation.RemoveAll(operation => operation.operationColor == color);
    }
}
