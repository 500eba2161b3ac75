namespace Parlour;

/// <summary>Where a house ad leads: into a game of this collection ("game:FLOW", "game:chess"), or to a page of the web.</summary>
public static class GameLink
{
    const string Scheme = "game:";

    /// <summary>Anything else could start programs.</summary>
    public static bool IsAllowed(string link) =>
        link.StartsWith(Scheme) || Uri.TryCreate(link, UriKind.Absolute, out var page) && page.Scheme == "https";

    /// <summary>A game of the collection that can be played now.</summary>
    public static bool IsPlayable(string game) =>
        FindBoardGame(game) != null || Enum.TryParse<GameName>(game, out var puzzle) && GameManager.inst.IsPresent(puzzle);

    /// <summary>Follows a link. From inside another game the way leads home first.</summary>
    public static void Open(string link)
    {
        if (!link.StartsWith(Scheme))
            App.Host.OpenLink(new(link));
        else
            Core.Inst.Start(Enter(link[Scheme.Length..]));
    }

    static IEnumerable<Wait> Enter(string game)
    {
        if (MyMainAll._indexGame != MyMainAll._Playbrain)
        {
            MyMainAll.Instance.BackToMenuFromMyGame();
            // The scene comes at this frame's end. What it starts stands before routines go on, and before the next click.
            yield return Wait.NextFrame;
        }
        else if (App.Root.TopWindow is not LobbyWindow)
        {
            // Not by the way home, which may have news to tell: they would lie over the game.
            WindowManager.CloseAllWindow();
            LobbyUtils.OpenLobby();
        }

        // Board games come first: "2048" would also pass for a puzzle's number.
        if (FindBoardGame(game) is { } board)
            MyMainAll.Instance.Play(board);
        else if (Enum.TryParse<GameName>(game, out var puzzle))
            MyMainAll.Instance.Play(puzzle);
    }

    public static BoardGame? FindBoardGame(string id) => Array.Find(Rooms.BoardGames, game => game.Id == id);
}
