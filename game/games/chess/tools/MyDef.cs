namespace Parlour.Chess;

/// <summary>The fixed settings of chess.</summary>
public static class MyDef
{
    public const string appBuildVersion = "1.0.10";

    public const float defaultSfxVolume = 1, defaultMusicVolume = 1, defaultMusicFadeDuration = 0.5f, sceneTransitionDuration = 0.4f;

    /// <summary>Letters and digits go without saying.</summary>
    public const string ldb_allowedCharacters = "_-() ~'";
    public const float ldb_requestDelay = 0.35f;
    public const int ldb_limitToTopScores = 100;
    public static string ldb_connectionErrorMessage => ChessText.Get("ldb_connection");

    public const string saveHashPrefix = "crownsguard", saveHashSuffix = "knightly";

    /// <summary>Tools that players don't get: resets, news of the version, pictures of the screen.</summary>
    public static bool ENABLE_developmentMode => Core.IsDeveloperRun;
    public static bool ldb_showZeroScores => Core.IsDeveloperRun;
}
