namespace Parlour;

/// <summary>Leads into the stages of Maze Dash.</summary>
public sealed class MazeDashManager : PuzzleEntry<MazeDashModel>
{
    protected override MazeDashModel? Load(GameName game, GameMode mode, int stage)
    {
        if (MazeDashIOTool.LoadConfigData() is not { } config || MazeDashIOTool.LoadLevelData((int)mode + 1, stage) is not { } level)
            return null;
        if (level.FindFault(config) is { } fault)
        {
            Log.Error($"{MazeDashIOTool.GetPath((int)mode + 1, stage)}: {fault}");
            return null;
        }
        // A file may have been copied from another place: the stage is the one that was chosen.
        (level.mode, level.level) = ((int)mode + 1, stage);
        return new(config, level);
    }

    protected override WindowId WindowOf(MazeDashModel level) => WindowId.MAZE_DASH;

    protected override Film? FilmOf(GameName game, MazeDashModel model)
    {
        // A line can't leap from one teleporter to another, nor can two snakes move at once.
        var (level, cells) = (model.levelData, model.levelData.Cells);
        if (level.lstPlayerData.Count > 1
            || level.dicItemData.Values.Any(item => model.configData.dicItemData[item.itemId].Does(MazeDashItemEffect.TRANSFER)))
            return null;
        foreach (var direction in level.staAnswer)
            model.Move(direction);
        var film = Film.OfCells(Enumerable.Range(0, cells.Count).Where(cell => level.lstMapData[cell] == MazeDashMapState.CAN_PASS)
            .Select(At));
        return film.Then(Film.Bend([.. model.State.lstPlayerModel[0].lstPlayerBody.Select(At)]), 0.6f, "@maze.lacquer");

        SKPoint At(int cell) => new(cells.Column(cell), cells.Row(cell));
    }
}
