namespace Parlour;

/// <summary>Makes films from the games' own levels. A game without a row is not shown.</summary>
public static class Films
{
    static readonly Dictionary<GameName, Func<GameMode, int, Film?>> Makers = new()
    {
        [GameName.ONE_LINE] = (mode, stage) => OneStroke(GameName.ONE_LINE, mode, stage),
        [GameName.ONE_LINE_EXTEND] = (mode, stage) => OneStroke(GameName.ONE_LINE_EXTEND, mode, stage),
        [GameName.ONE_LINE_CURVE] = Curves,
        [GameName.FILL_ONE_LINE] = (mode, stage) => Snakes(GameName.FILL_ONE_LINE, mode, stage, 0.5f, _ => "@fillone.lacquer"),
        [GameName.COLOR_FILL] = (mode, stage) => Snakes(GameName.COLOR_FILL, mode, stage, 0.84f, color => $"@c{color + 1}"),
        [GameName.FLOW] = (mode, stage) => Flow(GameName.FLOW, mode, stage),
        [GameName.FLOW_EXTEND] = (mode, stage) => Flow(GameName.FLOW_EXTEND, mode, stage),
    };

    /// <summary>The games that can be shown now.</summary>
    public static IEnumerable<GameName> Games => Makers.Keys.Where(GameManager.inst.IsPresent);

    /// <summary>Some levels of a game, from an easy one on. A mode that has none to show gives way to the first.</summary>
    public static List<Film> Make(GameName game, int count)
    {
        const int tries = 5;
        var modes = LobbyModel.inst.GetGameBrief(game).arrInfos;
        return [.. Enumerable.Range(0, count).Select(i => Try(modes[Math.Min(i, modes.Count - 1)]) ?? Try(modes[0])).OfType<Film>()];

        Film? Try(LevelInfo info) =>
            Enumerable.Range(0, tries).Select(_ => Makers[game](info.mode, Random.Shared.Next(info.stageNum) + 1))
                .FirstOrDefault(film => film != null);
    }

    static Film? OneStroke(GameName game, GameMode mode, int stage)
    {
        // A stroke that jumps can't be shown as one.
        if (OneLine.OneLineManager.Load(game, (int)mode + 1, stage) is not { lstTransferPoint.Count: 0, lstResultPath: { } stroke } figure)
            return null;
        var (film, ink) = (new Film(), $"@{Parlour.Games.Look(game)}.lacquer");
        var way = stroke.ConvertAll(point => new SKPoint((float)figure.dicPointPos[point].x, -(float)figure.dicPointPos[point].y));
        foreach (var (from, to) in way.Zip(way.Skip(1)))
            film.Lay(Line(from, to), 0.09f, "@edge").Then(Line(from, to), 0.22f, ink);
        foreach (var point in way.Distinct())
            film.Mark(Line(point, point), 0.42f, ink).Mark(Line(point, point), 0.24f, "@board");
        return film;
    }

    static Film? Curves(GameMode mode, int stage)
    {
        if (OneLineCurveManager.Load(mode, stage) is not { } level)
            return null;
        var film = new Film();
        foreach (var curve in level.lstCurve)
            film.Lay(Way(curve, false), 0.09f, "@edge");
        foreach (var end in level.lstCurve.SelectMany(curve => new[] { At(curve.point1), At(curve.point2) }).Distinct())
            film.Mark(Line(end, end), 0.42f, "@curves.lacquer").Mark(Line(end, end), 0.24f, "@board");
        foreach (var pass in level.lstTip)
            film.Then(Way(level.lstCurve[pass.curveIndex], pass.isReverse), 0.22f, "@curves.lacquer");
        return film;

        static SKPoint At(Vector2d point) => new((float)point.x, -(float)point.y);

        static SKPath Way(OneLineCurveCurveData curve, bool isReverse)
        {
            SKPoint[] points = curve.isBezier ? [At(curve.point1), At(curve.controlPoint1), At(curve.controlPoint2), At(curve.point2)]
                : [At(curve.point1), At(curve.point2)];
            if (isReverse)
                Array.Reverse(points);
            using var path = new SKPathBuilder();
            path.MoveTo(points[0]);
            if (curve.isBezier)
                path.CubicTo(points[1], points[2], points[3]);
            else
                path.LineTo(points[1]);
            return path.Detach();
        }
    }

    static Film? Snakes(GameName game, GameMode mode, int stage, float width, Func<int, Color> color)
    {
        if (ColorFillLoadTool.LoadLevelData((int)mode + 1, stage, game) is not { } level)
            return null;
        var cells = level.lstGridData.FindAll(cell => cell.colorType != ColorType.NONE);
        var film = Grid(cells.Select(At));
        foreach (var (number, snake) in cells.GroupBy(cell => cell.colorType).Index())
            film.Then(Bend([.. snake.OrderBy(cell => cell.pt).Select(At)]), width, color(number));
        return film;

        SKPoint At(Grid cell) => new(cell.idx % level.maxCol, cell.idx / level.maxCol);
    }

    static Film? Flow(GameName game, GameMode mode, int stage)
    {
        if (FlowIOManager.LoadLevelData(game, (int)mode + 1, stage) is not { } level || level.levelType == FlowLevelType.Hexes)
            return null;
        var film = Grid(Enumerable.Range(0, level.lstGridData.Count).Where(cell => level.lstGridData[cell] == FlowGridState.Normal)
            .Select(At));
        foreach (var (number, color) in level.lstAnswer.Index())
        {
            var way = color.lstGridIndex.ConvertAll(At).ToArray();
            film.Mark(Line(way[0], way[0]), 0.66f, $"@c{number + 1}").Mark(Line(way[^1], way[^1]), 0.66f, $"@c{number + 1}");
            film.Then(Bend(way), 0.4f, $"@c{number + 1}");
        }
        return film;

        SKPoint At(int cell) => new(cell % level.width, cell / level.width);
    }

    /// <summary>A film on cells whose step is 1.</summary>
    static Film Grid(IEnumerable<SKPoint> cells)
    {
        var film = new Film();
        foreach (var cell in cells)
        {
            using var path = new SKPathBuilder();
            path.AddRoundRect(new SKRoundRect(SKRect.Create(cell.X - 0.46f, cell.Y - 0.46f, 0.92f, 0.92f), 0.14f));
            film.Lay(path.Detach(), 0, "@cell");
        }
        return film;
    }

    /// <summary>A way through cells, rounded where it turns.</summary>
    static SKPath Bend(SKPoint[] way)
    {
        const float round = 1 / 3f;
        using var path = new SKPathBuilder();
        path.MoveTo(way[0]);
        for (var i = 1; i < way.Length - 1; i++)
        {
            path.LineTo(Between(way[i], way[i - 1]));
            path.QuadTo(way[i], Between(way[i], way[i + 1]));
        }
        path.LineTo(way[^1]);
        return path.Detach();

        static SKPoint Between(SKPoint from, SKPoint to) => new(from.X + (to.X - from.X) * round, from.Y + (to.Y - from.Y) * round);
    }

    static SKPath Line(params SKPoint[] points)
    {
        using var path = new SKPathBuilder();
        path.AddPoly(points, false);
        return path.Detach();
    }
}
