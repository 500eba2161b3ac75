using Clipper2Lib;

namespace Parlour;

/// <summary>Makes the levels of figures that were drawn by hand: animals, and the classic seven pieces.</summary>
public sealed class TangramFigureMaker(GameName game) : LevelMaker
{
    /// <param name="name">What it shows.</param>
    /// <param name="pieces">The corners of each piece where it lies when solved.</param>
    /// <param name="marks">SVG elements that lie over the pieces, in units of the board.</param>
    sealed record Figure(string name, double[][][] pieces, string[]? marks);

    /// <summary>Where more pieces than these can be laid, rightly or in vain, a board asks too much.</summary>
    public const int MostSteps = 10_000;

    public override int[] Stages => game == GameName.TANGRAM_SHAPES ? [20, 20, 20] : [30, 30, 30];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => TangramIOManager.GetPath(game, (int)mode + 1, stage);

    /// <summary>Eyes and marks of the animals, one picture a stage.</summary>
    public static IEnumerable<(string Path, string Text)> MakeMarks()
    {
        var maker = new TangramFigureMaker(GameName.TANGRAM_SHAPES);
        foreach (var (i, figure) in Read<Figure>(GameName.TANGRAM_SHAPES).Index())
            yield return ($"{TangramDefine.MarksPath(i / maker.Stages[0] + 1, i % maker.Stages[0] + 1)}.svg",
                $"<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 10 10\">\n{string.Join('\n', figure.marks ?? [])}\n</svg>");
    }

    /// <summary>Complains where a stage has no marks, or still those of an animal that has moved to another one.</summary>
    public static IEnumerable<string> FindWrongMarks() => MakeMarks()
        .Where(file => Resources.File(file.Path, "") is not { } found || File.ReadAllText(found).TrimEnd() != file.Text)
        .Select(file => $"{file.Path} doesn't hold the marks of its stage's animal");

    public override string[] Make(GameMode mode)
    {
        var count = Stages[(int)mode];
        return [.. Read<Figure>(game).Skip((int)mode * count).Take(count).Select((figure, i) =>
        {
            var isGuided = game == GameName.TANGRAM_SHAPES && mode == GameMode.EASY && i == 0;
            return Json.Write(ToLevel(figure.pieces.Select(ToPolygon), isGuided ? ["tGuide4", "tGuide5", "tGuide6", "tGuide7"] : []));
        })];
    }

    public override string? Fault(string text, GameMode mode, int stage)
    {
        // The first animals have so much room that pieces fit where nobody would lay them. The last of Normal lead over to those of Hard.
        const int firstToRise = 6, firstForThought = 14;
        var (level, isAnimal) = (TangramIOManager.Read(text), game == GameName.TANGRAM_SHAPES);
        var rises = !isAnimal || mode != GameMode.EASY || stage >= firstToRise;
        var largestFirst = !isAnimal && mode != GameMode.HARD;
        var asksForThought = isAnimal && (mode == GameMode.HARD || (mode == GameMode.NORMAL && stage >= firstForThought));
        return FindFault(game, level) ?? (rises ? FindFall(game, level, mode, stage, largestFirst) : null)
            ?? (asksForThought ? FindHaste(new(level)) : null);
    }

    /// <summary>A level of pieces that lie where they belong.</summary>
    public static TangramLevelData ToLevel(IEnumerable<Polygon> solved, List<string> guides)
    {
        var pieces = solved.ToList();
        var corners = pieces.ConvertAll(piece => new Vector2d(piece.vertices.Min(v => v.x), piece.vertices.Min(v => v.y)));
        return new()
        {
            canPlaceContainer = Join(pieces),
            basePoint = [.. pieces.SelectMany(piece => piece.vertices).DistinctBy(v => (Math.Round(v.x, 3), Math.Round(v.y, 3)))],
            lstPolygon = [.. pieces.Zip(corners, (piece, corner) => Rounded(piece.Translate(default(Vector2d) - corner)))],
            lstStandardPos = corners,
            lstGuideTransition = guides,
        };
    }

    /// <summary>Complains when fewer pieces have to be laid on average than in the stage before.</summary>
    public static string? FindFall(GameName game, TangramLevelData level, GameMode mode, int stage, bool largestFirst = false)
    {
        const double trace = 1e-9;
        double? Laid(TangramLevelData board) => new TangramSolver(board).CountLaid(MostSteps, largestFirst);
        return stage > 1 && TangramIOManager.LoadLevelData(game, (int)mode + 1, stage - 1) is { } before
            && !(Laid(level) >= Laid(before) - trace) ? "it asks less than the stage before" : null;
    }

    /// <summary>Complains when a careless player fills the outline.</summary>
    public static string? FindHaste(TangramSolver solver) =>
        solver.IsFilledSnugly() ? "whoever always lays the snuggest piece fills it" : null;

    /// <summary>Lays every piece where it belongs, by the rules that the player meets.</summary>
    public static string? FindFault(GameName game, TangramLevelData level)
    {
        var model = new TangramModel(game, level);
        var rules = new TangramModelProxy(model);
        for (var index = 0; index < level.lstPolygon.Count; index++)
        {
            model.selectIndex = index;
            var place = level.lstStandardPos[index];
            if (!rules.GetAroundPos(place + new Vector2d(0.2, -0.2)).Any(at => at.IsNear(place, 0.001)))
                return $"piece {index} doesn't find its place";
            var polygon = level.lstPolygon[index].Translate(place);
            if (!rules.CanPlaceShape(polygon))
                return $"piece {index} can't lie where it belongs";
            model.dicPlacedPolygon[index] = polygon;
        }
        return Math.Abs(level.lstPolygon.Sum(piece => piece.Area) - level.canPlaceContainer.Area) > 0.05
            ? "the pieces don't fill the outline" : null;
    }

    /// <summary>The outline round all pieces. They overlap by a trace while they are joined, so that no gap stays between them.</summary>
    static Polygon Join(List<Polygon> pieces)
    {
        const double trace = 0.002, longestMiter = 20;
        const int decimals = 6;
        var grown = new PathsD(pieces.Select(piece => new PathD(piece.Offset(trace).vertices.Select(v => new PointD(v.x, v.y)))));
        var joined = Clipper.Union(grown, [], FillRule.NonZero, decimals);
        var outline = Clipper.InflatePaths(joined, -trace, JoinType.Miter, EndType.Polygon, longestMiter, decimals);
        return outline.Count == 1 ? Rounded(new(Clipper.SimplifyPath(outline[0], trace).Select(point => new Vector2d(point.x, point.y))))
            : throw new FormatException($"{outline.Count} outlines instead of one");
    }

    static Polygon Rounded(Polygon polygon) => new(polygon.vertices.Select(v => new Vector2d(Math.Round(v.x, 4), Math.Round(v.y, 4))));

    /// <summary>The figures that were drawn by hand for a game.</summary>
    public static T[] Read<T>(GameName game)
    {
        var file = $"{TangramIOManager.Folder(game)}/figures";
        return Json.Read<T[]>(Resources.Text(file) ?? throw new FormatException($"{file} is missing."));
    }

    public static Polygon ToPolygon(double[][] corners) => new(corners.Select(at => new Vector2d(at[0], at[1])));
}
