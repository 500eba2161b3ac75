namespace Parlour;

/// <summary>
/// Lives for the whole run: it moves the game's timers on, and routines that are to survive a scene change run on it.
/// </summary>
public sealed class Core : SingletonDonDestroy<Core>
{
    sealed class Run
    {
        public bool IsDevelopers;
    }

    public static Core Inst => Instance;

    /// <summary>The program was started by somebody who works on it: rooms may show tools that players don't get.</summary>
    public static bool IsDeveloperRun
    {
        get => App.One<Run>().IsDevelopers;
        set => App.One<Run>().IsDevelopers = value;
    }

    protected override void Created()
    {
        base.Created();
        // Made now, so that a muted game is silent from the first click on.
        _ = SoundTool.inst;
    }

    protected override void Frame() => TimeManager.Update(App.Time.Delta);
}

/// <summary>Where resources lie.</summary>
public static class GamePath
{
    public const string SOUND = "Sound/";
    public const string LANGUE = "Langue/";
    public const string UI = "Ui/";
    public const string SFX_LINK_POINT = "Sound/OneLine/link_point";
    public const string SUDOKU_SOUND_DIR = "Sound/Sudoku/";
    public const string SUDOKU_PREFABS_DIR = "Prefabs/Sudoku/";
    public const string COMMON_EFFECT_DIR = "Prefabs/Common/";

    /// <summary>The address of a package's component by name.</summary>
    public static string GetUiResUrl(string packageName, string resName) => $"ui://{packageName}/{resName}";

    /// <summary>The address of one picture in a sheet.</summary>
    public static string GetUiExternalUrl(string basePath, string resName) => $"{basePath}#{resName}";
}

public static class SceneDef
{
    public const string PRELOAD = "Preload";
    public const string LOBBY = "Lobby";
}

public static class CommonDefine
{
    public const int BG_COLOR = 0x3EB9AE;
    public const int BUY_10_HINTS_COST = 250;
    public const int BUY_30_HINTS_COST = 700;
}
