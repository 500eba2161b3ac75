namespace Parlour;

/// <summary>Finds the folds that bring every colour into its place.</summary>
public static class FoldingBlocksAnswer
{
    /// <summary>The folds, colour by colour; null when one of them can't be folded into its cells.</summary>
    public static List<FoldingBlocksOperationModel>? Find(FoldingBlocksLevelData level)
    {
        var model = new FoldingBlocksGameModel(level);
        return level.lstTipGrids.Index().All(tips => Fold(model, tips.Index, [.. tips.Item])) ? model.lstOperation : null;
    }

    /// <summary>How many of a colour's folds can stay: after them it still comes into its place.</summary>
    public static int CountRight(FoldingBlocksLevelData level, int color, IReadOnlyCollection<FoldingBlocksOperationModel> folds)
    {
        var place = level.lstStartGrids[color].Concat(level.lstTipGrids[color]).ToHashSet();
        for (var count = folds.Count; count > 0; count--)
        {
            var model = new FoldingBlocksGameModel(level);
            foreach (var (_, direction) in folds.Take(count))
                if (model.CanFoldBlocks(color, direction, out var added))
                    model.FoldBlocks(color, direction, added);
            var covered = model.GridsOf(color).Select(grid => grid.gridPos).ToHashSet();
            if (covered.IsSubsetOf(place) && Fold(model, color, [.. place.Except(covered)]))
                return count;
        }
        return 0;
    }

    /// <summary>Folds a colour until it covers these cells and no others.</summary>
    static bool Fold(FoldingBlocksGameModel model, int color, HashSet<Position2> left)
    {
        if (left.Count == 0)
            return true;
        foreach (var direction in Enum.GetValues<FoldDirection>())
        {
            if (!model.CanFoldBlocks(color, direction, out var added) || !added.TrueForAll(grid => left.Contains(grid.gridPos)))
                continue;
            model.FoldBlocks(color, direction, added);
            if (Fold(model, color, [.. left.Except(added.Select(grid => grid.gridPos))]))
                return true;
            model.Undo(out _, out _);
        }
        return false;
    }
}
