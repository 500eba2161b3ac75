namespace Parlour;

/// <summary>Leads into the stages of Weave.</summary>
public sealed class WeaveLineManager : PuzzleEntry<WeaveLineLevelData>, IGameEntry
{
    /// <summary>The resource path of the levels, and of the figures of which they are made.</summary>
    public const string Folder = "bundle/WeaveLine";

    /// <summary>The resource path of a stage.</summary>
    public static string Path(GameMode mode, int stage) => $"{Folder}/{(int)mode + 1}_{stage}";

    protected override WeaveLineLevelData? Load(GameName game, GameMode mode, int stage) => Resources.Read(Path(mode, stage), text =>
    {
        var level = Json.Read<WeaveLineLevelData>(text);
        return level.FindFault() is { } fault ? throw new FormatException(fault) : level;
    });

    public bool TeachesByHand(GameMode mode, int stage) => WeaveLineDefine.IsGuided(mode, stage);

    protected override WindowId WindowOf(WeaveLineLevelData level) => WindowId.WEAVE_LINE;

    /// <summary>The goal is drawn over the figure from which it came.</summary>
    protected override Film FilmOf(GameName game, WeaveLineLevelData level)
    {
        var film = new Film();
        foreach (var line in level.lstInitLine)
            film.Lay(Line(line), 0.09f, "@edge");
        for (var point = 0; point < GridSegment.Grid.Count; point++)
            film.Lay(Film.Line(At(point), At(point)), 0.12f, "@edge");
        foreach (var line in level.lstGoalLine)
            film.Then(Line(line), 0.21f, "@weave.lacquer");
        return film;

        static SKPath Line(int[] line) => Film.Line(At(line[0]), At(line[1]));
        static SKPoint At(int point) => new(GridSegment.Grid.Column(point), GridSegment.Grid.Row(point));
    }
}
