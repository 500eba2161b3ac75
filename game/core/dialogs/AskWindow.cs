using Parlour.UI.Common;

namespace Parlour;

/// <summary>A question with two answers. <see cref="Game.ShowAskWindow"/> opens it.</summary>
public class AskWindow : WindowExtend
{
    const double ShieldSeconds = 0.8;

    readonly string _ubbContent;

    public AskWindow() : this("") { }

    public AskWindow(string ubbContent)
    {
        _ubbContent = ubbContent;
        Modal = true;
        SortingOrder = Layers.OfDialog;
    }

    public Signal onConfirm => On("onConfirm");
    public Signal onCancel => On("onCancel");

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        var _uiPanel = (UIAskWindow)ContentPane!;
        _uiPanel.txtContent.Text = _ubbContent;
        _uiPanel.btnConfirm.Click.Add(OnConfirmClick);
        _uiPanel.btnCancel.Click.Add(OnCloseBtnClick);
    }

    /// <summary>Whoever pressed twice, however slowly, hasn't read the question yet.</summary>
    protected override void OnShown()
    {
        base.OnShown();
        App.Stage.ScreenChanged(ShieldSeconds);
    }

    /// <summary>The answer first: what it opens or closes still finds the question standing.</summary>
    protected virtual void OnConfirmClick()
    {
        Send("onConfirm");
        Close();
    }

    protected override void OnCloseBtnClick()
    {
        Send("onCancel");
        Close();
    }
}
