using Parlour.UI.Common;

namespace Parlour;

/// <summary>A notice with one button. <see cref="Game.ShowConfirmWindow"/> opens it.</summary>
public sealed class ConfirmWindow : WindowExtend
{
    readonly string _ubbContent;
    readonly Action? _confirmCallback;

    public ConfirmWindow() : this("", null) { }

    public ConfirmWindow(string ubbContent, Action? confirmCallback)
    {
        (_ubbContent, _confirmCallback) = (ubbContent, confirmCallback);
        Modal = true;
        SortingOrder = Layers.OfDialog;
    }

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        var _confirmWidow = (UIConfirmWindow)ContentPane!;
        _confirmWidow.txtContent.Text = _ubbContent;
        _confirmWidow.btnConfirm.Click.Add(OnCloseBtnClick);
    }

    protected override void OnCloseBtnClick()
    {
        if (_confirmCallback != null)
            App.Guard(_confirmCallback);
        Close();
    }
}
