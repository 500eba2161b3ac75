/*
 * Turns a stage's level data into a playable model, or null when the level can't be loaded, and
 * builds the film that leads in: the empty outline, then each piece at its place in the level's
 * own solution.
 */
namespace Parlour;

/// <summary>Leads into the stages of the three tangrams.</summary>
public sealed class TangramManager : PuzzleEntry<TangramModel>
{
    protected override TangramModel? Load(GameName game, GameMode mode, int stage) =>
        TangramIOManager.LoadLevelData(game, (int)mode + 1, stage) is { } level ? new(game, level) : null;

    protected override WindowId WindowOf(TangramModel model) => WindowId.TANGRAM;

    /// <summary>One piece after the other comes up from below the outline.</summary>
    protected override Film? FilmOf(GameName game, TangramModel model)
    {
        // Pieces are drawn a whole board height too low: with 8 lines a corner at y = 3 starts at
        // 11, and the move by -8 ends at 3.
        var (level, far) = (model.levelData, model.levelData.lineCount);
        var film = new Film().Lay(Outline(level.canPlaceContainer, 0), 0, "@cell");
        foreach (var (index, piece) in level.lstPolygon.Index())
            film.Put(Outline(piece.Translate(level.lstStandardPos[index]), far), TangramDefine.ColorOf(game, index, App.Stage.Palette))
                .Then(index, new(0, -far));
        return film;

        static SKPath Outline(Polygon polygon, float down) =>
            PieceOutline.Of(polygon.vertices.Select(v => new SKPoint((float)v.x, (float)v.y + down)), 0.02f, 0.06f);
    }
}
