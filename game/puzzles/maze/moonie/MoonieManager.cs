using System.Globalization;

namespace Parlour;

/// <summary>What a stage is played with.</summary>
/// <param name="Level">The board.</param>
/// <param name="Colors">The paint of each figure, and behind them the same for dark tables.</param>
public sealed record MoonieStage(MoonieLevelData Level, SKColor[] Colors);

/// <summary>Leads into the stages of Moonie.</summary>
public sealed class MoonieManager : PuzzleEntry<MoonieStage>
{
    public const int Figures = 5;
    const string ColorPath = "bundle/Moonie/AllColor";

    protected override MoonieStage? Load(GameName game, GameMode mode, int stage) =>
        MoonieLevelData.Load((int)mode + 1, stage) is { } level && Resources.Read(ColorPath, ReadColors) is { } colors ? new(level, colors)
            : null;

    protected override WindowId WindowOf(MoonieStage stage) => WindowId.MOONIE;

    protected override Film? FilmOf(GameName game, MoonieStage stage)
    {
        var (cells, model) = (stage.Level.Cells, new MoonieModel(stage.Level));
        var film = Film.OfCells(Enumerable.Range(0, cells.Count).Where(model.CanWalk)
            .Select(cell => new SKPoint(cells.Column(cell), cells.Row(cell))));
        return film.Then(Film.Line([.. stage.Level.pathInfo.Select(at => new SKPoint(at.X, at.Y))]), 0.6f, "@moonie.lacquer");
    }

    /// <summary>Each line has a name, which nobody reads, and red, green, blue and alpha. What follows is a remark.</summary>
    public static SKColor[] ReadColors(string text)
    {
        var colors = text.Split('\n').Select(line => line.Trim()).Where(line => line.Length > 0).Select(ReadColor).ToArray();
        return colors.Length >= Figures * 2 ? colors
            // A table for all times of the day.
            : colors.Length >= Figures ? [.. colors[..Figures], .. colors[..Figures]]
            : throw new FormatException($"{colors.Length} colours are too few");
    }

    static SKColor ReadColor(string line)
    {
        var parts = line.Split(',').Skip(1).Take(4)
            .Select(part => byte.TryParse(part, CultureInfo.InvariantCulture, out var number) ? number : (byte?)null).ToArray();
        return parts is [{ } red, { } green, { } blue, { } alpha] ? new(red, green, blue, alpha)
            : throw new FormatException($"\"{line}\" isn't a name and four numbers up to 255");
    }
}
