namespace Parlour.Chess;

/// <summary>What chess remembers between two runs.</summary>
public sealed class GameData
{
    /// <summary>The version whose news were shown last.</summary>
    public string appBuildVersion = "-";

    public float sfxVolume = MyDef.defaultSfxVolume, musicVolume = MyDef.defaultMusicVolume;

    /// <summary>Who the player is on the leaderboards, and the proof of it.</summary>
    public string ldb_playerName = "", ldb_secretCode = "";

    public string hashOfContents = "";

    /// <summary>A language's number. The texts follow Parlour's own language, so it only stays as it is.</summary>
    public int gameLanguage = 42;

    /// <summary>Crowns, which chess alone gives and takes.</summary>
    public int coins;

    /// <summary>From 1 to 4.</summary>
    public int difficulty = 2;

    public string selectedTheme_Boards = GameConfig.boardThemes[0].name, selectedTheme_Pieces = GameConfig.pieceThemes[0].name;
    public List<string> unlockedThemes_Boards = DesignTheme.DefaultUnlocked(DesignTheme.Type.Board),
        unlockedThemes_Pieces = DesignTheme.DefaultUnlocked(DesignTheme.Type.Pieces);

    /// <summary>The highest mini board that may be played, from 0, and the most stars won on each.</summary>
    public int lastMiniGameUnlocked;
    public List<int> miniGamesStars = [];

    /// <summary>The days whose board was won, and those on which classic games ended; all in ticks.</summary>
    public List<long> dailyGamesDates = [];
    public CustomBoard? classicBoard;
    public List<long> statsDates_Won = [], statsDates_Lost = [], statsDates_Draw = [];

    /// <summary>The end of a game that the player has not left yet.</summary>
    public GameResult? lastResult;
}
