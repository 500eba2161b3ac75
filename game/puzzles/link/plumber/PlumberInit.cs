namespace Parlour;

/// <summary>Leads into the stages of Plumber.</summary>
public sealed class PlumberInit : PuzzleEntry<PlumberStage>
{
    protected override PlumberStage? Load(GameName game, GameMode mode, int stage) => PlumberLoadTool.LoadLevel((int)mode + 1, stage);

    protected override WindowId WindowOf(PlumberStage level) => WindowId.PLUMBER_MAIN;

    /// <summary>The pipes lie as in the answer, and the water runs through them, way after way.</summary>
    protected override Film FilmOf(GameName game, PlumberStage level)
    {
        var side = level.Level.mapLength;
        var film = Film.OfCells(Enumerable.Range(0, side * side).Select(At));
        var colors = level.Level.pipeList.Where(pipe => pipe.pipetype is PipeType.START or PipeType.END)
            .ToDictionary(pipe => pipe.index, pipe => pipe.pipecolor);
        foreach (var (cell, color) in colors)
            film.Mark(At(cell), 0.72f, $"@plumber.{color.ToString().ToLowerInvariant()}");
        foreach (var path in level.Answer.pathList)
        {
            var way = Film.Bend([.. Route(path.nodes, side).Select(At)]);
            film.Lay(way, 0.56f, "@edge").Then(way, 0.3f, $"@plumber.{colors[path.nodes[^1].position].ToString().ToLowerInvariant()}");
        }
        return film;

        SKPoint At(int cell) => new(cell % side, cell / side);
    }

    /// <summary>A way without the cells of branches that led elsewhere: back from its end, each next to the one before.</summary>
    static List<int> Route(List<PlumberAnswerNodeData> nodes, int side)
    {
        var cells = new Cells(side, side);
        List<int> route = [nodes[^1].position];
        for (var i = nodes.Count - 2; i >= 0; i--)
            if (cells.Distance(nodes[i].position, route[0]) == 1)
                route.Insert(0, nodes[i].position);
        return route;
    }
}
