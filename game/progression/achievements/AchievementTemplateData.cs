using System.Xml.Linq;

namespace Parlour;

/// <summary>An achievement, as the table has it.</summary>
/// <param name="iAchieveID">From 1, without gaps.</param>
/// <param name="nAchieveType">The group in which it is listed; -1 is in none.</param>
/// <param name="nCheckType">What is counted.</param>
/// <param name="nCheckId">In which games.</param>
/// <param name="nCheckId2">The number to reach.</param>
public sealed record AchievementTemplate(int iAchieveID, string? szName, string? szDesc, int nAchieveType, int nCheckType, int nCheckId,
    int nCheckId2, int nRewardGolden, int nRewardAchieve, int nLinkPage);

public static class AchievementTemplateData
{
    sealed class Rows : Dictionary<int, AchievementTemplate>;

    static Rows _data => App.One<Rows>();

    public static void Init(XElement rows)
    {
        foreach (var row in rows.Elements())
        {
            int Number(string field, int fallback = 0) => TemplateLoad.Number(row, field, fallback);
            var id = Number("iAchieveID");
            _data.Add(id, new(id, row.Element("szName")?.Value, row.Element("szDesc")?.Value, Number("nAchieveType", -1),
                Number("nCheckType"), Number("nCheckId"), Number("nCheckId2"),
                Number("nRewardGolden"), Number("nRewardAchieve"), Number("nLinkPage")));
        }
    }

    public static int GetAchievementCount() => _data.Count;

    public static AchievementTemplate? GetData(int id)
    {
        if (!_data.TryGetValue(id, out var data))
            Log.Error($"There is no achievement {id}.");
        return data;
    }
}
