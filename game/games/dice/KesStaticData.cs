namespace Parlour.Dice;

/// <summary>What dice remembers between its scenes, and the player's settings.</summary>
public sealed class KesStaticData
{
    public const string Training = "training", Online = "online", Device = "device", Bot = "bot";

    /// <summary>The ways to play, in the order of their texts.</summary>
    public static readonly string[] Modes = [Training, Online, Device, Bot];

    public KesStaticData()
    {
        SetLanguage(StaticLanguage.Of(App.Host.Language));
        showTutorial = KesSaveManager.Load(Texts["defaultPlayerName"]);
    }

    public static KesStaticData Instance => App.One<KesStaticData>();

    public string gameMode { get; set; } = Training;

    /// <summary>The player is new here. The first visit leads through a game.</summary>
    public bool showTutorial { get; set; }

    /// <summary>The next game begins with the question how the player likes it.</summary>
    public bool showRate { get; set; }

    /// <summary>A record that the next rival from afar plays again; empty for a computer player.</summary>
    public string timeline { get; set; } = "";

    /// <summary>Where the dice come from.</summary>
    public Random Random { get; set; } = Random.Shared;

    /// <summary>What dice speaks. Without a font for a language it speaks English.</summary>
    public string language { get; private set; } = TextTable.English;

    public TextTable Texts { get; private set; } = new("dice");

    /// <summary>The player's name. One that was stored before there was a limit has to fit, too.</summary>
    public string myName
    {
        get => PlayerName.Read(App.Store.Text("name")) is { Length: > 0 } name ? name : Texts["defaultPlayerName"];
        set
        {
            if (PlayerName.Read(value) is { Length: > 0 } name)
                App.Store.Set("name", name);
        }
    }

    public bool showMovesOfOpponent { get => !App.Store.Has("nomoves"); set => Mark("nomoves", !value); }
    public bool showMovesOfAI { get => App.Store.Has("movesAI"); set => Mark("movesAI", value); }
    public bool enableOnlineTimer { get => !App.Store.Has("notimer"); set => Mark("notimer", !value); }

    /// <summary>How often the player was asked for stars; four end it for good.</summary>
    public int numberOfRates { get; set; } = App.Store.Int("rate");

    public void SaveRates(int count) => App.Store.Set("rate", numberOfRates = count);

    /// <summary>A language that dice doesn't know changes nothing.</summary>
    public void SetLanguage(string name)
    {
        if (!StaticLanguage.ListOfLanguages.Contains(name))
            return;
        var texts = new TextTable("dice", name);
        if (Fonts.CanShow(texts["gameMode_2"], StaticLanguage.Code(name)))
            (language, Texts) = (name, texts);
    }

    /// <summary>Of these keys only the presence counts.</summary>
    static void Mark(string key, bool isThere)
    {
        if (isThere)
            App.Store.Set(key, 1);
        else
            App.Store.Delete(key);
    }
}
