/*
 * Loads a stage and films its stored answer. Load checks the level before wrapping it with the
 * config in a fresh model. FilmOf plays the answer on the model it gets, then draws the passable
 * cells and each snake's whole path.
 */
namespace Parlour;

/// <summary>Leads into the stages of Maze Dash.</summary>
public sealed class MazeDashManager : PuzzleEntry<MazeDashModel>
{
    protected override MazeDashModel? Load(GameName game, GameMode mode, int stage)
    {
        // Level data counts modes from 1, so mode value 0 reads mode 1.
        if (MazeDashIOTool.LoadConfigData() is not { } config || MazeDashIOTool.LoadLevelData((int)mode + 1, stage) is not { } level)
            return null;
        // Comes before the model is built, whose constructor looks up every item's id in the
        // config.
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

    protected override Film FilmOf(GameName game, MazeDashModel model)
    {
        // Each Move commits whole slides, so every lstPlayerBody ends up complete; the model stays
        // at the answer's end.
        var (level, cells) = (model.levelData, model.levelData.Cells);
        foreach (var direction in level.staAnswer)
            model.Move(direction);
        var film = Film.OfCells(Enumerable.Range(0, cells.Count).Where(cell => level.lstMapData[cell] == MazeDashMapState.CAN_PASS)
            .Select(At));
        foreach (var (number, snake) in model.State.lstPlayerModel.Index())
        {
            using var way = new SKPathBuilder();
            foreach (var part in Parts(snake.lstPlayerBody))
                way.AddPath(Film.Bend([.. part.Select(At)]));
            _ = number == 0 ? film.Then(way.Detach(), 0.6f, "@maze.lacquer") : film.Beside(way.Detach(), 0.6f, "@maze.lacquer");
        }
        return film;

        SKPoint At(int cell) => new(cells.Column(cell), cells.Row(cell));

        // Between two teleporters there is nothing of the snake to see.
        IEnumerable<List<int>> Parts(List<int> body)
        {
            // Body 3, 4, 9, 10, where 4 leads to 9, is cut at i = 2 into 3, 4 and 9, 10.
            for (int begin = 0, i = 1; i <= body.Count; i++)
                if (i == body.Count || level.dicPosRelation.GetValueOrDefault(body[i - 1])?.FirstOrDefault(-1) == body[i])
                {
                    yield return body[begin..i];
                    begin = i;
                }
        }
    }
}
