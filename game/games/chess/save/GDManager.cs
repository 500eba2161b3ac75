namespace Parlour.Chess;

/// <summary>The live values of chess: those that are stored, and the player's choices of this run.</summary>
public sealed class GDManager
{
    public const string SaveDataFileName = "Settings.json";

    const string Hash = "\"hashOfContents\":\"{0}\"";

    public GDManager()
    {
        var isStored = App.Store.Has(SaveDataFileName);
        if (Saved.Read(SaveDataFileName, Read) is { } stored)
            Data = stored;
        else if (isStored)
            App.Notices.Add(ChessText.Get("save_damaged"));
    }

    public static GDManager Instance => App.One<GDManager>();

    public GameData Data { get; } = new();

    public ChessGameManager.GameType gameType;

    /// <summary>The mini or daily board that the menu has chosen.</summary>
    public CustomBoard? otherBoard;

    /// <summary>What the player has set up for a free game; null for all games that count.</summary>
    public FreeGame? freeGame;

    /// <summary>The screen on which pop-ups show.</summary>
    public Component? RootCanvas;

    /// <summary>What the back key may do. Only the last of them hears it.</summary>
    public readonly List<Action> OnAndroidBackButtonPressed = [];

    /// <summary>Where the lists open again; -1 before the first game.</summary>
    public int lastMiniGamePlayed = -1, lastDailyPageAccessed = -1;

    /// <summary>The midnight with which the player's day began.</summary>
    public static DateTime Today => App.Host.Now.Date;

    public void SaveData() => App.Store.Set(SaveDataFileName, Write(Data));

    /// <summary>The stored text. Its hash shows whether somebody has changed it.</summary>
    public static string Write(GameData data)
    {
        data.hashOfContents = "";
        var text = Json.WriteRecord(data);
        return text.Replace(string.Format(Hash, ""), string.Format(Hash, HashOf(text)));
    }

    /// <exception cref="FormatException">The text isn't as it was written. A developer's run takes it all the same.</exception>
    public static GameData Read(string text)
    {
        var data = Json.ReadRecord<GameData>(text);
        var plain = text.Replace(string.Format(Hash, data.hashOfContents), string.Format(Hash, ""));
        return HashOf(plain) == data.hashOfContents || Core.IsDeveloperRun ? data
            : throw new FormatException("its hash doesn't fit its contents");
    }

    static string HashOf(string text) => MyUtil.ConvertToSHA1(MyDef.saveHashPrefix + text + MyDef.saveHashSuffix);
}
