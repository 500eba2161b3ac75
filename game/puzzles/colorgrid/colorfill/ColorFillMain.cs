/*
 * Supplies the shared puzzle entry with a Color Fill stage's level, its window and its film.
 */
using Parlour.ColorGrid;

namespace Parlour;

/// <summary>Leads into the stages of Color Fill.</summary>
public sealed class ColorFillMain : PuzzleEntry<LevelData>
{
    /// <summary>
    /// Stored levels count modes from 1, as in the level maker's paths, so mode 0 loads as 1.
    /// </summary>
    protected override LevelData? Load(GameName game, GameMode mode, int stage) =>
        ColorFillLoadTool.LoadLevelData((int)mode + 1, stage, game);

    protected override WindowId WindowOf(LevelData level) => WindowId.COLORFILL_MAIN;

    protected override Film FilmOf(GameName game, LevelData level) =>
        ColorFillLoadTool.FilmOf(level, 0.84f, color => '@' + PuzzleColors.Token(color));
}
