using Parlour.UI.Common;

namespace Parlour;

/// <summary>
/// Shows coins that were won, for a moment or until the next press, wherever it lands. They reach the purse whichever way the window
/// goes.
/// </summary>
public sealed class CoinAchieveWindow : WindowExtend
{
    /// Nobody reacts faster: a press within this time after the coins have gone was still meant for them.
    const double Reaction = 0.25f;
    const float Moment = 2;

    readonly int _cntAchieve;
    readonly Action? _closeCallback;
    bool isNew = true;

    public CoinAchieveWindow(int count, ObtainType type) : this(count, type, null) { }

    /// <param name="count">The coins to credit.</param>
    /// <param name="type">Where they come from.</param>
    /// <param name="closeCallback">Runs after the window has gone by itself or by a press.</param>
    public CoinAchieveWindow(int count, ObtainType type, Action? closeCallback)
    {
        (_cntAchieve, _type, _closeCallback) = (count, type, closeCallback);
        Modal = closeInModal = true;
    }

    public ObtainType _type { get; }

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        var _frmAchieve = (UICoinAchieveFrame)ContentPane!;
        _frmAchieve.txtContent.Text = $"+{_cntAchieve}";
        _frmAchieve.frame.btnClose.Visible = false;
        _frmAchieve.Opaque = true;
        _frmAchieve.Click.Add(OnCloseBtnClick);
        TimeManager.Add(Moment, GoByItself, false, this);
    }

    protected override void Update()
    {
        base.Update();
        // The key that has brought it isn't meant to close it.
        if (isNew)
            isNew = false;
        else if (isTopWindow && (App.Input.WentDown(Key.Enter) || App.Input.WentDown(Key.Space)))
            OnCloseBtnClick();
    }

    void GoByItself()
    {
        App.Stage.ScreenChanged(Reaction);
        OnCloseBtnClick();
    }

    protected override void OnCloseBtnClick()
    {
        Close();
        _closeCallback?.Invoke();
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        Rewards.Credit(_cntAchieve);
        // Without a purse in sight, as in a puzzle, none fly there, but they are heard.
        if (!WindowManager.Opened(WindowId.COIN_MOVE))
            CoinEffectWindow.PlaySound();
    }
}
