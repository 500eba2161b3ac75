namespace Parlour;

/// <summary>The puzzles. The numbers are stored, so they never change; those that are missing name no game.</summary>
public enum GameName
{
    ONE_LINE = 1, COLOR_FILL = 2, PLUMBER = 3, MAZE_DASH = 4, TANGRAM = 5, TANGRAM_SHAPES = 6, TANGRAM_CLASSIC = 7, ONE_LINE_EXTEND = 8,
    FLOW = 9, BLOCK = 10, FLOW_EXTEND = 11, SUDOKU = 12, FILL_ONE_LINE = 13, ESCAPE = 14, WEAVE_LINE = 15, ONE_LINE_CURVE = 16, MOONIE = 18,
    FOLDING_BLOCKS = 22, DEF = 23,
}

public static class Games
{
    /// <summary>Every puzzle, in the order of the numbers.</summary>
    public static readonly IReadOnlyList<GameName> All = [.. Enum.GetValues<GameName>().Where(game => game != GameName.DEF)];

    /// <summary>What a game's picture and its colours are called.</summary>
    public static string Look(GameName game) =>
        Rooms.PuzzleOf(game)?.Look ?? throw new ArgumentOutOfRangeException(nameof(game), game, null);
}

/// <summary>The difficulty modes. Level files and records number a mode as its value plus 1.</summary>
public enum GameMode
{
    EASY, NORMAL, HARD, ELITE, ELITE2, EXPERT, EXPERT2, MASTER, MASTER2, MODE10, MODE11, MODE12, MODE13, MODE14, MODE15, DEF,
}

/// <summary>The colour themes; each has a palette of the same name.</summary>
public enum GameTheme { NORMAL, CHRISTMAS, NIGHT }

/// <summary>The stage that the player has chosen. Every puzzle reads here which level to load.</summary>
public static class GameSltInfo
{
    sealed class Selection
    {
        public GameName Name;
        public GameMode Mode;
        public int Num;
        public bool GoesOn;
    }

    static Selection Current => App.One<Selection>();

    public static GameName name { get => Current.Name; set => Current.Name = value; }
    public static GameMode mode { get => Current.Mode; set => Current.Mode = value; }
    /// <summary>The stage's number within its mode, from 1.</summary>
    public static int num { get => Current.Num; set => Current.Num = value; }
    /// <summary>The player has asked to go on with the stage: a puzzle that keeps an unfinished game doesn't ask again.</summary>
    public static bool goesOn { get => Current.GoesOn; set => Current.GoesOn = value; }
}
