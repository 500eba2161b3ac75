namespace Parlour;

/// <summary>Chooses the films that previews show. The puzzles make them of their own levels.</summary>
public static class Films
{
    sealed class Known
    {
        public readonly Dictionary<GameName, bool> HasFilms = [];
    }

    /// <summary>The games that can be shown now. Each makes a film to prove it, so take no more of them than you need.</summary>
    public static IEnumerable<GameName> Games => Parlour.Games.All.Where(GameManager.inst.IsPresent).Where(HasFilms);

    /// <summary>Some levels of a game, from an easy one on. A mode that has none to show gives way to the first.</summary>
    public static List<Film> Make(GameName game, int count)
    {
        const int tries = 5;
        var modes = LobbyModel.inst.GetGameBrief(game).arrInfos;
        return [.. Enumerable.Range(0, count).Select(i => Try(modes[Math.Min(i, modes.Count - 1)]) ?? Try(modes[0])).OfType<Film>()];

        Film? Try(LevelInfo info) =>
            Enumerable.Range(0, tries).Select(_ => GameManager.inst.FilmOf(game, info.mode, Random.Shared.Next(info.stageNum) + 1))
                .FirstOrDefault(film => film != null);
    }

    /// <summary>A game that can show none of a few levels shows none at all.</summary>
    public static bool HasFilms(GameName game)
    {
        var known = App.One<Known>().HasFilms;
        if (!known.TryGetValue(game, out var has))
            known[game] = has = Make(game, 1).Count > 0;
        return has;
    }
}
