/*
 * Gives the common puzzle entry what this game needs: its stage data, its window and its film.
 */
using Parlour.ColorGrid;

namespace Parlour;

/// <summary>Leads into the stages of Fill One Line.</summary>
public sealed class FillOneLineMain : PuzzleEntry<LevelData>
{
    /// <summary>
    /// Stored levels count modes from 1, so mode 0 is asked for as 1.
    /// </summary>
    protected override LevelData? Load(GameName game, GameMode mode, int stage) =>
        ColorFillLoadTool.LoadLevelData((int)mode + 1, stage, game);

    protected override WindowId WindowOf(LevelData level) => WindowId.FILL_ONE_LINE;

    protected override Film FilmOf(GameName game, LevelData level) => ColorFillLoadTool.FilmOf(level, 0.5f, _ => "@fillone.lacquer");
}
