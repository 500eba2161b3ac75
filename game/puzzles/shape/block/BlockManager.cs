/*
 * Turns a chosen stage into a model to play, names the window for it, and films its solution from
 * the hint positions in the same level data.
 */
namespace Parlour;

/// <summary>Leads into the stages of Blocks.</summary>
public sealed class BlockManager : PuzzleEntry<BlockModel>
{
    /// <summary>
    /// Modes count from 0 here but from 1 in paths and models, so the first mode's stage 1 is
    /// "1_1".
    /// </summary>
    protected override BlockModel? Load(GameName game, GameMode mode, int stage) =>
        BlockIOManager.LoadLevelData((int)mode + 1, stage) is { } level ? new(level, (int)mode + 1, stage) : null;

    /// <summary>
    /// Reading rejects hexagon levels, so a model from Load gets BLOCK_RECT.
    /// </summary>
    protected override WindowId WindowOf(BlockModel model) =>
        model.levelData.levelType == BlockLevelType.Hexes ? WindowId.BLOCK_HEXES : WindowId.BLOCK_RECT;

    /// <summary>One shape after the other comes up from below the board.</summary>
    protected override Film? FilmOf(GameName game, BlockModel model)
    {
        var (level, map) = (model.levelData, model.levelData.Cells);
        SKPoint Middle(int cell) => new(map.Column(cell), map.Row(cell));
        var open = Enumerable.Range(0, map.Count).Where(cell => level.lstMapGrid[cell] == BlockMapGridState.CAN_PLACE);
        var film = Film.OfCells(open.Select(Middle));
        foreach (var (index, shape) in level.lstShape.Index())
        {
            // Drawn one board height too low: with 4 rows, a cell in row 2 spans 5.5 to 6.5, and
            // the shift by -4 lifts it to 1.5 to 2.5.
            var cells = shape.CellsAt(map, shape.tipPos).Select(Middle)
                .Select(at => SKRect.Create(at.X - 0.5f, at.Y - 0.5f + map.Rows, 1, 1));
            film.Put(PieceOutline.Around(cells, 0.03f, 0.15f), '@' + PuzzleColors.Token(index % PuzzleColors.Count))
                .Then(index, new(0, -map.Rows));
        }
        return film;
    }
}
