namespace Parlour;

/// <summary>Asks the player to rate the game: at most once a run, and only after it was armed anew.</summary>
public sealed class MyRate : SceneObject
{
    const string stringratee = "_isRate";

    /// <summary>The prompt was shown in this run.</summary>
    bool _isRateOnThisSection;

    public static MyRate GetInstance() => Overlay.One<MyRate>();

    /// <summary>1 once the prompt has been shown; writing 0 lets it come again.</summary>
    public int _isRate
    {
        get => App.Store.Int(stringratee);
        set => App.Store.Set(stringratee, value);
    }

    public bool _isCanShowRate => _isRate == 0 && !_isRateOnThisSection;

    public void Show()
    {
        if (!_isCanShowRate)
            return;
        _isRate = 1;
        Analytics.LogEvent("Rate", "rate", "Show");
        _isRateOnThisSection = true;
    }
}
