namespace Parlour;

/// <summary>Makes films from the games' own levels. A game without a row is not shown.</summary>
public static class Films
{
    static readonly Dictionary<GameName, Func<GameMode, int, Film?>> Makers = new()
    {
        [GameName.FLOW] = (mode, stage) => Flow(GameName.FLOW, mode, stage),
    };

    /// <summary>The games that can be shown now.</summary>
    public static IEnumerable<GameName> Games => Makers.Keys.Where(GameManager.inst.IsPresent);

    /// <summary>Some levels of a game, from an easy one on.</summary>
    public static List<Film> Make(GameName game, int count)
    {
        var modes = LobbyModel.inst.GetGameBrief(game).arrInfos;
        return [.. Enumerable.Range(0, count).Select(i => modes[Math.Min(i, modes.Count - 1)])
            .Select(info => Makers[game](info.mode, Random.Shared.Next(info.stageNum) + 1)).OfType<Film>()];
    }

    static Film? Flow(GameName game, GameMode mode, int stage)
    {
        FlowLevelData? level = null;
        FlowIOManager.LoadLevelData(game, (int)mode + 1, stage, read => level = read);
        if (level == null)
            return null;
        var film = new Film();
        for (var cell = 0; cell < level.lstGridData.Count; cell++)
            film.Lay(Cell(At(cell)), 0, "@cell");
        for (var color = 0; color < level.lstAnswer.Count; color++)
        {
            var way = level.lstAnswer[color].lstGridIndex;
            foreach (var end in new[] { At(way[0]), At(way[^1]) })
                film.Mark(Line(end, end), 0.66f, $"@c{color + 1}");
            film.Then(Bend([.. way.Select(At)]), 0.4f, $"@c{color + 1}");
        }
        return film;

        SKPoint At(int cell) => new(cell % level.width, cell / level.width);
    }

    /// <summary>A cell of a grid whose step is 1.</summary>
    static SKPath Cell(SKPoint middle)
    {
        using var path = new SKPathBuilder();
        path.AddRoundRect(new SKRoundRect(SKRect.Inflate(new(middle.X, middle.Y, middle.X, middle.Y), 0.46f, 0.46f), 0.14f));
        return path.Detach();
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
