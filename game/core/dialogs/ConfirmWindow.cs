/*
 * Shows a text with a single button and runs an optional action when that button closes it.
 */
using Parlour.UI.Common;

namespace Parlour;

/// <summary>A notice with one button. <see cref="Game.ShowConfirmWindow"/> opens it.</summary>
public sealed class ConfirmWindow : WindowExtend
{
    readonly string _ubbContent;
    readonly Action? _confirmCallback;
    readonly bool hasLamp;

    public ConfirmWindow() : this("", null) { }

    public ConfirmWindow(string ubbContent, Action? confirmCallback) : this(ubbContent, confirmCallback, false) { }

    /// <summary>
    /// Game.ShowConfirmWindow hands its arguments to WindowManager.Open in this same order, so a
    /// change here has to be made there too.
    /// </summary>
    public ConfirmWindow(string ubbContent, Action? confirmCallback, bool hasLamp)
    {
        (_ubbContent, _confirmCallback, this.hasLamp) = (ubbContent, confirmCallback, hasLamp);
        Modal = true;
        SortingOrder = Layers.OfDialog;
    }

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        var _confirmWidow = (UIConfirmWindow)ContentPane!;
        _confirmWidow.txtContent.Text = _ubbContent;
        _confirmWidow.ctrlPicture.SelectedPage = hasLamp ? "lamp" : "none";
        _confirmWidow.btnConfirm.Click.Add(OnCloseBtnClick);
    }

    /// <summary>
    /// Runs the action before closing, so the action still finds this notice open. Without one, as
    /// for the notices GameInit tells, it only closes.
    /// </summary>
    protected override void OnCloseBtnClick()
    {
        if (_confirmCallback != null)
            App.Guard(_confirmCallback);
        Close();
    }
}
