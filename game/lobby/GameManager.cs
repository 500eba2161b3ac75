namespace Parlour;

/// <summary>Leads into the puzzles by the objects that <see cref="Rooms.Puzzles"/> names for them.</summary>
public sealed class GameManager
{
    readonly Dictionary<GameName, Lazy<IGameEntry>> entries = [];

    public GameManager()
    {
        foreach (var puzzle in Rooms.Puzzles)
            Add(puzzle.Entry, puzzle.Game);
    }

    public static GameManager inst => App.One<GameManager>();

    /// <summary>Enters games into this run, all by the same object.</summary>
    public void Add(Func<IGameEntry> make, params GameName[] games)
    {
        var entry = new Lazy<IGameEntry>(make);
        foreach (var game in games)
            entries[game] = entry;
    }

    /// <summary>The game can be played at all: it has an entry, modes and levels.</summary>
    public bool IsPresent(GameName gameName) =>
        entries.TryGetValue(gameName, out var entry) && LobbyUtils.FetchLevelBrief(gameName, GameMode.EASY) != null
            && entry.Value.HasLevels(gameName);

    /// <summary>The configuration knows the stage, and it has a level that can be read and played.</summary>
    public bool CanEnter(GameName gameName, GameMode mode, int stage)
    {
        var can = false;
        return stage > 0 && stage <= LobbyUtils.FetchLevelBrief(gameName, mode)?.stageNum
            && entries.TryGetValue(gameName, out var entry) && App.Guard(() => can = entry.Value.CanEnter(gameName, mode, stage)) && can;
    }

    /// <summary>The selected stage is being entered. A board that opens at any other moment belongs to no stage.</summary>
    public bool IsEntering { get; private set; }

    /// <summary>
    /// Enters the selected stage of a game, or goes back to it. The play window stands afterwards, or it couldn't be opened.
    /// </summary>
    public void ChangeGame(GameName gameName)
    {
        if (!entries.TryGetValue(gameName, out var entry))
            return;
        if (LeftStages.inst.Return((GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num)))
        {
            Message.Send(MsgType.ENTER_GAME);
            return;
        }
        IsEntering = true;
        App.Guard(() => entry.Value.Enter());
        IsEntering = false;
    }

    /// <summary>What the player has done in the stage was kept when he left it.</summary>
    public bool KeepsBoard(GameName gameName, GameMode mode, int stage) =>
        entries.TryGetValue(gameName, out var entry) && entry.Value.KeepsBoard(mode, stage);

    /// <summary>The stage teaches something new by the hand, beyond the game's beginning.</summary>
    public bool TeachesByHand(GameName gameName, GameMode mode, int stage) =>
        entries.TryGetValue(gameName, out var entry) && entry.Value.TeachesByHand(mode, stage);

    /// <summary>A stage that solves itself; null when its game can't show that.</summary>
    public Film? FilmOf(GameName gameName, GameMode mode, int stage) =>
        entries.GetValueOrDefault(gameName)?.Value.FilmOf(gameName, mode, stage);

    /// <summary>Tells whoever shows a video button whether there is a video.</summary>
    public void OnVideoStateChange(bool isAvaiable) => Message.Send(MsgType.AD_VIDEO_STATE_CHANGE, isAvaiable);
}
