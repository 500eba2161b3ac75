using Parlour.UI.Common;

namespace Parlour;

/// <summary>Shows coins that were won. They reach the purse whichever way the window goes.</summary>
public sealed class CoinAchieveWindow : WindowExtend
{
    readonly int _cntAchieve;
    readonly Action? _closeCallback;

    /// <param name="count">The coins to credit.</param>
    /// <param name="type">Where they come from.</param>
    /// <param name="closeCallback">Runs after the player has closed the window with one of its buttons.</param>
    public CoinAchieveWindow(int count, ObtainType type, Action? closeCallback)
    {
        (_cntAchieve, _type, _closeCallback) = (count, type, closeCallback);
        Modal = true;
    }

    public ObtainType _type { get; }

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        var _frmAchieve = (UICoinAchieveFrame)ContentPane!;
        _frmAchieve.txtContent.Text = $"+{_cntAchieve}";
        _frmAchieve.btnReceive.Click.Add(OnCloseBtnClick);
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
        WindowManager.Open(WindowId.COIN_MOVE);
    }
}
