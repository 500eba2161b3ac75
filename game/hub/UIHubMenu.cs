namespace Parlour.UI.Hub;

/// <summary>
/// All games at a glance. The tiles fill the table whether there are a few games or all of them, so a new one needs no place of
/// its own.
/// </summary>
public partial class UIHubMenu
{
    const float Left = 16, Top = 100, Bottom = 1002, FullWidth = 608, Gap = 12;
    const float BoardHeight = 141, BoardGap = 13;
    const float TrayPadding = 12, TileGap = 10, TileShape = 138f / 134, HighestTile = 360;
    const int MostInRow = 4, BoardsInRow = 3;

    readonly List<Component> tiles = [];

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        // A second set of levels stands under its first. Whoever has only looked at a game's stages hasn't left the one before.
        var last = LobbyUtils.FirstSet(LobbyModel.inst.GetLastPlayGame());
        var puzzles = LobbyModel.inst.arrGameShowOrder.Select(game => MakeTile(game, game == last)).ToList<Component>();
        // Where there is nothing to go on with, Tab begins at the first game, and not at the coins above it.
        if (puzzles is [UIPuzzleTile first, ..] && !puzzles.Exists(tile => tile is UIPuzzleTile { lead.Visible: true }))
            first.IsLead = true;
        if (UIAlsoTile.Unknown().Length > 0)
            puzzles.Add(UIAlsoTile.CreateInstance());
        LayOut(puzzles, [.. Rooms.BoardGames.Select(MakeTile)]);
        App.Stage.LeadBackTo(GetChild(LobbyUtils.FirstSet(GameSltInfo.name).ToString()));
    }

    protected override void OnAddedToStage()
    {
        base.OnAddedToStage();
        for (var i = 0; i < tiles.Count; i++)
        {
            var tile = tiles[i];
            tile.Show(At(0));
            Tween.Run(t => tile.Show(t >= 1 ? null : At(t)), 0.18f).After(i * 0.012f).By(Eases.CubicOut).Unscaled().For(tile);
        }

        // Faint, but there from the first moment: whoever comes back must not find a bare table.
        static Motion At(float t) => new(Scale: 0.9f + 0.1f * t, Alpha: 0.5f + t / 2);
    }

    static UIPuzzleTile MakeTile(GameName game, bool isLast)
    {
        var tile = UIPuzzleTile.CreateInstance();
        tile.Name = game.ToString();
        tile.Title = LobbyUtils.GetGameName(game);
        tile.Icon = "pictures/" + Games.Look(game);
        tile.face.LipColor = "@" + Games.Look(game);
        tile.Click.Add(() => MyMainAll.Instance.Play(game));
        if (isLast)
            tile.lead.Show(LobbyModel.inst.GetGotOnSet(game));
        return tile;
    }

    static UIBoardTile MakeTile(BoardGame game, int place)
    {
        var tile = UIBoardTile.CreateInstance();
        tile.Name = game.Id;
        tile.Title = game.Title;
        tile.Icon = game.Icon;
        tile.face.Color = "@" + game.Id;
        // Only the upper row is snowed on.
        tile.snow.Address = place < BoardsInRow ? $"pictures/snow#tile{place + 1}" : "";
        tile.Click.Add(() => MyMainAll.Instance.Play(game));
        return tile;
    }

    /// <summary>The game has a tile of its own.</summary>
    public static bool Shows(string game) =>
        Rooms.BoardGames.Any(board => board.Id == game) || LobbyModel.inst.arrGameShowOrder.Any(puzzle => puzzle.ToString() == game);

    void LayOut(List<Component> puzzles, List<Component> boards)
    {
        var boardRows = Rows(boards.Count, (boards.Count + BoardsInRow - 1) / BoardsInRow);
        var boardsTop = Bottom - boardRows.Length * (BoardHeight + Gap) + Gap;
        var room = boardsTop - 16 - Top - 2 * TrayPadding;
        var rows = Rows(puzzles.Count, BestRows(puzzles.Count, room));
        var height = Math.Min(HighestTile, (room - (rows.Length - 1) * TileGap) / rows.Length);
        tray.Visible = puzzles.Count > 0;
        tray.Height = rows.Length * (height + TileGap) - TileGap + 2 * TrayPadding;
        Place(puzzles, rows, Left + TrayPadding, Top + TrayPadding, FullWidth - 2 * TrayPadding, height, TileGap);
        Place(boards, boardRows, Left, Top + tray.Height + 16, FullWidth, BoardHeight, BoardGap);
    }

    /// <summary>Spreads tiles evenly over rows; those of a shorter row are wider.</summary>
    void Place(List<Component> games, int[] rows, float left, float top, float width, float height, float gap)
    {
        var next = 0;
        foreach (var count in rows)
        {
            var tileWidth = (width - (count - 1) * gap) / count;
            for (var i = 0; i < count; i++)
            {
                var tile = AddChildAt(games[next++], GetChildIndex(tabs));
                tile.MoveTo(left + i * (tileWidth + gap), top);
                tile.Resize(tileWidth, height);
                tiles.Add(tile);
            }
            top += height + gap;
        }
    }

    /// <summary>How many tiles each row gets.</summary>
    static int[] Rows(int count, int rows) => [.. Enumerable.Range(0, rows).Select(row => (count + rows - 1 - row) / rows)];

    /// <summary>The number of rows at which the tiles come nearest to their own shape.</summary>
    static int BestRows(int count, float room) =>
        Enumerable.Range(1, Math.Max(1, count)).Where(rows => (count + rows - 1) / rows <= MostInRow)
            .MinBy(rows => Math.Abs(MathF.Log(FullWidth / ((count + rows - 1) / rows) / (room / rows) / TileShape)));
}
