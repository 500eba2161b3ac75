using Parlour.UI.Common;

namespace Parlour;

/// <summary>A lamp that lights up over the puzzle before a won hint is shown in it.</summary>
public sealed class UseTipEffectWindow : WindowExtend
{
    readonly Action? _completeCallback;

    public UseTipEffectWindow(Action? completeCallback)
    {
        _completeCallback = completeCallback;
        Modal = true;
        modalAlpha = 0;
        fitType = FitScreen.FullScreen;
    }

    protected override void OnInit()
    {
        base.OnInit();
        ((UIUseTipEffectFrame)ContentPane!).tUseTip.Play(() =>
        {
            Close();
            _completeCallback?.Invoke();
        });
    }
}
