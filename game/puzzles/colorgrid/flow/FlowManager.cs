namespace Parlour;

/// <summary>Leads into the stages of Flow and of its extension.</summary>
public sealed class FlowManager : PuzzleEntry<FlowLevelData>
{
    protected override FlowLevelData? Load(GameName game, GameMode mode, int stage)
    {
        var level = FlowIOManager.LoadLevelData(game, (int)mode + 1, stage);
        // A file may have been copied from another place: the stage is the one that was chosen.
        if (level != null)
            (level.mode, level.level) = ((int)mode + 1, stage);
        return level;
    }

    protected override WindowId WindowOf(FlowLevelData level) =>
        level.levelType == FlowLevelType.Hexes ? WindowId.FLOW_HEXES : WindowId.FLOW_RECT;

    protected override Film? FilmOf(GameName game, FlowLevelData level)
    {
        if (level.levelType == FlowLevelType.Hexes)
            return null;
        var film = Film.OfCells(Enumerable.Range(0, level.lstGridData.Count).Where(cell => level.lstGridData[cell] == FlowGridState.Normal)
            .Select(At));
        foreach (var (number, color) in level.lstAnswer.Index())
        {
            var (way, fill) = (color.lstGridIndex.ConvertAll(At).ToArray(), '@' + PuzzleColors.Token(number));
            film.Mark(way[0], 0.66f, fill).Mark(way[^1], 0.66f, fill).Then(Film.Bend(way), 0.4f, fill);
        }
        return film;

        SKPoint At(int cell) => new(cell % level.width, cell / level.width);
    }
}
