/*
 * Holds achievement progress, received rewards and points in memory and writes changes through to
 * App.Store. The constructor loads ids 1 up to the template count, so the template table must be
 * filled before Inst is first used. The events make the achievement list redraw.
 */
namespace Parlour;

public enum AchievementEvent { PROGRESS_UPDATE, ACHIEVEMENT_POINT_UPDATE }

/// <summary>How far the player is in each achievement. Every change is stored at once.</summary>
public sealed class AchieveModel : ModelBase
{
    readonly HashSet<int> _achievementReceivedList = [];
    readonly Dictionary<int, int> _achievementProgressList = [];

    public AchieveModel()
    {
        for (var id = 1; id <= AchievementTemplateData.GetAchievementCount(); id++)
        {
            // The key's presence marks the reward as received; its value isn't read.
            if (App.Store.Has(string.Format(PrefsDef.IS_ACHIEVEMENT_RECEIVED, id)))
                _achievementReceivedList.Add(id);
            _achievementProgressList[id] = App.Store.Int(string.Format(PrefsDef.ACHIEVEMENT_PROGRESS, id));
        }
        _achievementPoint = App.Store.Int(PrefsDef.ACHIEVEMENT_POINT);
    }

    public static AchieveModel Inst => App.One<AchieveModel>();

    public int _achievementPoint { get; private set; }

    /// <summary>The reward has been received.</summary>
    public bool IsAchievementCompleted(int id) => _achievementReceivedList.Contains(id);

    public int GetProgress(int id)
    {
        if (_achievementProgressList.TryGetValue(id, out var progress))
            return progress;
        Log.Error($"There is no progress of an achievement {id}.");
        return -1;
    }

    /// <summary>
    /// Takes the new total, not an increment; AchievementTask has already added and capped it.
    /// </summary>
    public void UpdateProgress(int id, int progress)
    {
        SaveProgress(id, progress);
        SendEvent(AchievementEvent.PROGRESS_UPDATE);
    }

    /// <summary>
    /// Sends no event. The reward button calls AddAchievementPoint afterwards, whose event redraws
    /// the list with this already recorded.
    /// </summary>
    public void AddReceivedAchievement(int id, int progress)
    {
        SaveProgress(id, progress);
        _achievementReceivedList.Add(id);
        App.Store.Set(string.Format(PrefsDef.IS_ACHIEVEMENT_RECEIVED, id), 1);
    }

    public void AddAchievementPoint(int num)
    {
        _achievementPoint += num;
        App.Store.Set(PrefsDef.ACHIEVEMENT_POINT, _achievementPoint);
        // Passes the gain, not the total, because AchievementManager adds it to running counts: 50
        // points plus 10 sends 10.
        SendEvent(AchievementEvent.ACHIEVEMENT_POINT_UPDATE, num);
    }

    void SaveProgress(int id, int progress)
    {
        _achievementProgressList[id] = progress;
        App.Store.Set(string.Format(PrefsDef.ACHIEVEMENT_PROGRESS, id), progress);
    }
}
