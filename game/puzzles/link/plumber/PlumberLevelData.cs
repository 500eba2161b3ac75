namespace Parlour;

public sealed class PipeData
{
    public int index;
    public PipeType pipetype;
    public PipeColor pipecolor;
    public int defaultRotation;
}

/// <summary>The board of a stage at its start.</summary>
public sealed class PlumberLevelData
{
    public int mode, level, mapLength;
    public List<PipeData> pipeList = [];

    /// <summary>What makes a level unplayable, or null.</summary>
    /// <param name="isDraft">Somebody still works on it: only what can't even be shown counts.</param>
    public string? FindFault(bool isDraft = false)
    {
        if (mapLength < (isDraft ? 0 : PlumberDefine.minMapLenth) || mapLength > PlumberDefine.maxMapLenth)
            return "the board has no size that can be played";
        if (pipeList.Exists(pipe => pipe.index < 0 || pipe.index >= mapLength * mapLength))
            return "a pipe lies outside the board";
        if (pipeList.Exists(pipe => !Enum.IsDefined(pipe.pipetype) || pipe.pipetype == PipeType.DEFAULT || !Enum.IsDefined(pipe.pipecolor)
            || pipe.defaultRotation is < 0 or >= 360 || pipe.defaultRotation % 90 != 0))
            return "a pipe has no kind, no colour or no direction";
        foreach (var cell in pipeList.GroupBy(pipe => pipe.index).Select(cell => cell.Select(pipe => pipe.pipetype).ToArray()))
            if (cell is not ([_] or [PipeType.STRAIGHT, PipeType.STRAIGHT] or [PipeType.KNEED, PipeType.KNEED]))
                return "pipes share a cell that can't";
        if (isDraft)
            return null;
        foreach (var needed in new[] { PipeType.START, PipeType.END })
            if (!pipeList.Exists(pipe => pipe.pipetype == needed))
                return $"it has no {needed}";
        return null;
    }
}

/// <summary>A cell that water passes, and how its pipe lay then.</summary>
public sealed record PlumberAnswerNodeData(int position, int rotation);

/// <summary>A way of water, from its valve to a basin.</summary>
public sealed record PlumberAnswerPath(List<PlumberAnswerNodeData> nodes);

public sealed class PlumberAnswerData
{
    public int mode, level;
    public List<PlumberAnswerPath> pathList = [];
}

/// <summary>All that a stage's file holds.</summary>
public sealed record PlumberStage(PlumberLevelData Level, PlumberAnswerData Answer)
{
    /// <summary>What makes the stage unplayable, or null.</summary>
    public string? FindFault() => Level.FindFault() ?? (Answer.pathList.TrueForAll(path => path.nodes is { Count: > 1 } way
        && Has(way[0], PipeType.START) && Has(way[^1], PipeType.END)) ? null : "a way of its answer doesn't lead from a valve to a basin");

    bool Has(PlumberAnswerNodeData node, PipeType type) =>
        Level.pipeList.Exists(pipe => pipe.index == node.position && pipe.pipetype == type);
}
