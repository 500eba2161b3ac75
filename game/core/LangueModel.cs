namespace Parlour;

/// <summary>The player's language and its two tables: one for the texts of the code, one for those inside UI packages.</summary>
public sealed class LangueModel
{
    public const string PREFS_KEY_LANGUE = "langue_code";

    Dictionary<string, string> _dicCodeText = [];
    string _langueCode = "";

    /// <summary>A stored language that this version has no texts for gives way to English.</summary>
    public LangueModel()
    {
        var stored = App.Store.Text(PREFS_KEY_LANGUE, LangueCode.en_US);
        langueCode = Resources.Has($"{GamePath.LANGUE}{stored}_code") ? stored : LangueCode.en_US;
    }

    public static LangueModel inst => App.One<LangueModel>();

    public string langueCode
    {
        get => _langueCode;
        set
        {
            _langueCode = value;
            App.Stage.IsRightToLeft = LangueTool.IsRTL(value);
        }
    }

    public void Init()
    {
        LoadLangueText();
        LoadUIText();
    }

    /// <summary>The text in the player's language, or as it is when the table doesn't have it.</summary>
    public string Translation(string original) => _dicCodeText.GetValueOrDefault(original, original);

    /// <summary>Stores another language; its texts come with the next <see cref="Init"/>.</summary>
    public void ChangeLangue(string langueCode)
    {
        if (langueCode == this.langueCode)
            return;
        this.langueCode = langueCode;
        App.Store.Set(PREFS_KEY_LANGUE, langueCode);
    }

    void LoadLangueText()
    {
        if (Load("code") is { } texts)
            _dicCodeText = texts;
    }

    void LoadUIText()
    {
        if (Load("ui") is { } texts)
            App.Stage.Strings = text => texts.GetValueOrDefault(text, text);
    }

    /// <summary>The texts of a table by their originals. Null keeps what was there before.</summary>
    Dictionary<string, string>? Load(string table)
    {
        var path = $"{GamePath.LANGUE}{langueCode}_{table}";
        if (!Resources.Has(path))
            Log.Error($"There is no language table {langueCode}_{table}.");
        var texts = TextTable.Read(path, "original");
        if (texts == null)
            Trouble.Note();
        return texts;
    }
}
