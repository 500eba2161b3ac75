using Parlour.UI.Hub;

namespace Parlour;

/// <summary>
/// Asks whether the player likes the game: at most once a run, and only after certain starts have armed it. Ads make way for it, and
/// the game behind it waits.
/// </summary>
public sealed class MyRate : SceneObject
{
    const string stringratee = "_isRate";

    /// <summary>The prompt was shown in this run.</summary>
    bool _isRateOnThisSection;
    Overlay<UIRatePrompt>? panel;
    IDisposable? hold;

    public static MyRate GetInstance() => Kept.One<MyRate>();

    /// <summary>1 once the prompt has been shown; writing 0 lets it come again.</summary>
    public int _isRate { get => App.Store.Int(stringratee); set => App.Store.Set(stringratee, value); }

    public bool _isCanShowRate => _isRate == 0 && !_isRateOnThisSection;

    public void Show()
    {
        if (!_isCanShowRate)
            return;
        Analytics.LogEvent("Rate", "rate", "Show");
        _isRateOnThisSection = true;
        ShowNow();
    }

    /// <summary>Shows the prompt whether it is armed or not.</summary>
    public void ShowNow()
    {
        _isRate = 1;
        if (panel != null)
            return;
        panel = new("Hub", UIRatePrompt.CreateInstance, Layers.Rating, CloseRate);
        panel.Pane.btnOK.Click.Add(ButtonClickedOK);
        panel.Pane.btnClose.Click.Add(CloseRate);
        hold = App.Time.Hold();
    }

    public void ButtonClickedOK()
    {
        Analytics.LogEvent("Rate", "rate", "Click");
        panel?.Touchable = false;
        Start(GotoStoreDelay(0.5f));
    }

    public void CloseRate()
    {
        panel?.Dispose();
        panel = null;
        hold?.Dispose();
    }

    IEnumerable<Wait> GotoStoreDelay(float time)
    {
        MyTipView.ShowTips("Thank you!", 1);
        yield return Wait.RealSeconds(time);
        MainAll.Rating2();
        CloseRate();
    }
}
