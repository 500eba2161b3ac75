using System.Xml;
using System.Xml.Linq;

namespace Parlour;

/// <summary>Reads the tables of numbers that ship with the game, once at the start.</summary>
public sealed class TemplateLoad
{
    public static TemplateLoad inst => App.One<TemplateLoad>();

    public void LoadTemplate()
    {
        const string folder = "template/";
        LoadSingleXml(folder, "CharExp", CharLevelTemplateData.Init);
        LoadSingleXml(folder, "StageExp_table", StageExpTemplateData.Init);
        LoadSingleXml(folder, "AchievementTemplate_table", AchievementTemplateData.Init);
    }

    /// <summary>
    /// Hands over the element that holds a table's rows: the first one in the first one of the root. A table that is missing or
    /// broken doesn't keep the others from loading; what it gave before the broken row stays.
    /// </summary>
    public static void LoadSingleXml(string path, string xmlName, Action<XElement> callback)
    {
        if (Resources.Text(path + xmlName) is not { } text)
        {
            Log.Error($"There is no table {xmlName}.");
            return;
        }

        try
        {
            callback(XDocument.Parse(text).Root!.Elements().First().Elements().First());
        }
        catch (Exception failure)
            when (failure is XmlException or FormatException or OverflowException or ArgumentException or InvalidOperationException)
        {
            Log.Error($"The table {xmlName} is broken", failure);
        }
    }

    /// <summary>A whole number of a row; the fallback when the row doesn't have the field.</summary>
    internal static int Number(XElement row, string field, int fallback = 0) => (int?)row.Element(field) ?? fallback;
}

/// <summary>A player level, as the table has it.</summary>
public sealed record CharLevelTemplate(int iCharLevel, int iNeedExp, int iGiveGold);

public static class CharLevelTemplateData
{
    sealed class Rows : Dictionary<int, CharLevelTemplate>;

    public static Dictionary<int, CharLevelTemplate> Data => App.One<Rows>();

    public static void Init(XElement rows)
    {
        foreach (var row in rows.Elements())
        {
            var level = TemplateLoad.Number(row, "iCharLevel");
            Data.Add(level, new(level, TemplateLoad.Number(row, "iNeedExp"), TemplateLoad.Number(row, "iGiveGold")));
        }
    }

    /// <param name="className">Who asks. If given, a missing level is an error.</param>
    public static CharLevelTemplate? GetData(int iCharLevel, object? className = null)
    {
        if (!Data.TryGetValue(iCharLevel, out var data) && className != null)
            Log.Error($"There is no player level {iCharLevel}, which {className} asks for.");
        return data;
    }
}

/// <summary>The experience for a stage, by game and mode.</summary>
public sealed record StageExpTemplate(int iGameType, int iStageLevel, int iGiveExp);

public static class StageExpTemplateData
{
    sealed class Rows : Dictionary<int, StageExpTemplate>;

    /// <summary>By game × 100 + level, so a game has levels below 100 only.</summary>
    public static Dictionary<int, StageExpTemplate> Data => App.One<Rows>();

    public static void Init(XElement rows)
    {
        foreach (var row in rows.Elements())
        {
            var (game, level) = (TemplateLoad.Number(row, "iGameType"), TemplateLoad.Number(row, "iStageLevel"));
            Data.Add(game * 100 + level, new(game, level, TemplateLoad.Number(row, "iGiveExp")));
        }
    }

    /// <param name="className">Who asks. If given, a missing stage is an error.</param>
    public static StageExpTemplate? GetData(int iGameType, int iStageLevel, object? className = null)
    {
        if (!Data.TryGetValue(iGameType * 100 + iStageLevel, out var data) && className != null)
            Log.Error($"There is no stage {iStageLevel} of game {iGameType}, which {className} asks for.");
        return data;
    }
}
