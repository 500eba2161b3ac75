namespace Parlour.G2048;

/// <summary>What 2048 knows for the whole run: the chosen board, all saved games and the settings.</summary>
public sealed class StaticData2048
{
    public static StaticData2048 inst => App.One<StaticData2048>();

    /// <summary>No board has been played in this run, so the game opens with its start screen.</summary>
    public bool _launch = true;
    public bool _localdataLoaded;

    /// <summary>The next board goes on with the saved game of its size, if there is one.</summary>
    public bool _loadSaved = true;

    /// <summary>Lost games, counted until the player has rated.</summary>
    public int _number_of_losses;
    public bool _rated;

    /// <summary>The score after the last finished move.</summary>
    public int _currentScore;

    /// <summary>By grid type, as <see cref="savedgrid"/>.</summary>
    public readonly int[] _bestScore = new int[GridManager2048.Types.Length];

    /// <summary>The best scores from before each board's game: only what passes them is a record.</summary>
    public readonly int[] scoreToBeat = new int[GridManager2048.Types.Length];

    /// <summary>The boards as text; empty where no game waits.</summary>
    public readonly string[] savedgrid = [.. GridManager2048.Types.Select(_ => "")];

    /// <summary>The board before the last move: the way back from a lost game.</summary>
    public string previousgrid = "";

    public int themeChosen;
    public int _gridType;

    /// <summary>"start" or "board": what is on screen.</summary>
    public string _current_scene = "";
}
