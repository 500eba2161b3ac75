namespace Parlour.OneLine;

/// <summary>Leads into the stages of OneLine and its extension.</summary>
public sealed class OneLineManager : PuzzleEntry<PathData>
{
    /// <summary>Where a game's stages lie, and the figures of which they are made.</summary>
    public static string Folder(GameName game) => $"bundle/{(game == GameName.ONE_LINE_EXTEND ? "OneLineExtend" : "OneLineStage")}";

    public static string Path(GameName game, int level, int stage) => $"{Folder(game)}/stage{level}_{stage}";

    /// <summary>The figure of a stage, or null when there is none or it can't be played.</summary>
    public static PathData? Load(GameName game, int level, int stage) => Resources.Read(Path(game, level, stage), text =>
    {
        var figure = new PathData();
        figure.ParseFromJson(text);
        return figure.Fault() is { } fault ? throw new FormatException(fault) : figure;
    });

    protected override PathData? Load(GameName game, GameMode mode, int stage) => Load(game, (int)mode + 1, stage);

    protected override WindowId WindowOf(PathData level) => WindowId.OL_PLAY;

    /// <summary>A stroke that jumps can't be shown as one.</summary>
    protected override Film? FilmOf(GameName game, PathData level)
    {
        if (level is not { lstTransferPoint.Count: 0, lstResultPath: { } stroke })
            return null;
        var (film, ink) = (new Film(), $"@{Games.Look(game)}.lacquer");
        var way = stroke.ConvertAll(point => level.dicPointPos[point].ToStage());
        foreach (var (from, to) in way.Zip(way.Skip(1)))
            film.Lay(Film.Line(from, to), 9, "@edge").Then(Film.Line(from, to), 22, ink);
        foreach (var point in way.Distinct())
            film.Mark(point, 42, ink).Mark(point, 24, "@board");
        return film;
    }
}
