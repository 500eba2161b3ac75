namespace Parlour;

/// <summary>What an achievement counts.</summary>
public enum AchievementCheckType
{
    Def, PassStage, ModeClear, Login, TipUsed, StoreAssessment, WatchVideo, Share, Invite, AchievementPointTotal, CoinTotal,
}

/// <summary>Where it counts it.</summary>
public enum AchievementCheckID1 { Def, Common, ColorFill, Oneline, Sudoku, TotalLogin, ConsecutiveLogin }

/// <summary>The groups by which the list can be narrowed.</summary>
public enum AchievementSort { All, Common, ColorFill, Oneline, Sudoku }

/// <summary>What has happened, as the achievements listen for it.</summary>
public readonly record struct AchievementTaskType(AchievementCheckType _checkType, AchievementCheckID1 _checkID)
{
    /// <summary>The puzzle that a place stands for; DEF where it stands for none.</summary>
    public GameName Game => _checkID switch
    {
        AchievementCheckID1.ColorFill => GameName.COLOR_FILL,
        AchievementCheckID1.Oneline => GameName.ONE_LINE,
        AchievementCheckID1.Sudoku => GameName.SUDOKU,
        _ => GameName.DEF,
    };

    public static AchievementCheckID1 PlaceOf(GameName game) => game switch
    {
        GameName.COLOR_FILL => AchievementCheckID1.ColorFill,
        GameName.ONE_LINE => AchievementCheckID1.Oneline,
        GameName.SUDOKU => AchievementCheckID1.Sudoku,
        _ => AchievementCheckID1.Def,
    };
}

/// <summary>An achievement on its way: it listens until it is reached.</summary>
public sealed class AchievementTask
{
    public AchievementTask(AchievementTemplate template, int progress)
    {
        (_template, _progress) = (template, progress);
        _type = new((AchievementCheckType)template.nCheckType, (AchievementCheckID1)template.nCheckId);
        _maxRequire = _type._checkType == AchievementCheckType.ModeClear ? 1 : template.nCheckId2;
        AchievementManager.Inst.AddListener(_type, UpdateInfo);
    }

    public AchievementTemplate _template { get; }
    public AchievementTaskType _type { get; }
    public int _progress { get; private set; }
    public int _maxRequire { get; }

    public bool IsReached => _progress >= _maxRequire;

    /// <summary>
    /// The progress that the player sees. Of days in a row the longest row is kept, but as long as none is long enough, only the present
    /// one can become so.
    /// </summary>
    public int Shown => IsReached || _type._checkID != AchievementCheckID1.ConsecutiveLogin ? _progress
        : DailyDataModel.inst.ConsecutiveDay;

    /// <summary>Counts on. A mode is cleared as a whole or not at all.</summary>
    public void UpdateInfo(int count)
    {
        if (_type._checkType != AchievementCheckType.ModeClear)
            _progress += count;
        else if (count == _template.nCheckId2)
            _progress = 1;

        if (IsReached)
        {
            _progress = _maxRequire;
            AchievementManager.Inst.RemoveListener(_type, UpdateInfo);
        }
        AchieveModel.Inst.UpdateProgress(_template.iAchieveID, _progress);
    }
}
