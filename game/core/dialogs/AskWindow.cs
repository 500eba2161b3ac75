using Parlour.UI.Common;

namespace Parlour;

/// <summary>A question with two answers. <see cref="Game.ShowAskWindow"/> opens it.</summary>
public class AskWindow : WindowExtend
{
    const double ShieldSeconds = 0.8;

    readonly string _ubbContent;
    readonly bool costs;

    public AskWindow() : this("") { }

    public AskWindow(string ubbContent) : this(ubbContent, false) { }

    public AskWindow(string ubbContent, bool costs)
    {
        (_ubbContent, this.costs) = (ubbContent, costs);
        // A press too early for "Yes" mustn't fall through to what lies below, or the next one would be taken for its second half.
        Modal = Opaque = true;
        SortingOrder = Layers.OfDialog;
    }

    public Signal onConfirm => On("onConfirm");
    public Signal onCancel => On("onCancel");

    /// <summary>The cross and Escape. Where nobody listens they mean "No".</summary>
    public Signal onClose => On("onClose");

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        var _uiPanel = (UIAskWindow)ContentPane!;
        _uiPanel.txtContent.Text = _ubbContent;
        // Enter, pressed by habit, must not spend anything.
        (_uiPanel.btnConfirm.IsLead, _uiPanel.btnCancel.IsLead, _uiPanel.btnConfirm.IsFinal) = (!costs, costs, costs);
        if (costs)
            this.KeepFromHaste(_uiPanel.btnConfirm);
        _uiPanel.btnConfirm.Click.Add(OnConfirmClick);
        _uiPanel.btnCancel.Click.Add(() => Answer("onCancel"));
    }

    /// <summary>Whoever pressed twice, however slowly, hasn't read the question yet.</summary>
    protected override void OnShown()
    {
        base.OnShown();
        App.Stage.ScreenChanged(ShieldSeconds);
        // "Yes" looks like the button that Enter presses.
        if (costs && App.Stage.IsByKeys)
            App.Stage.Focus = ((UIAskWindow)ContentPane!).btnCancel;
    }

    /// <summary>The answer first: what it opens or closes still finds the question standing.</summary>
    protected virtual void OnConfirmClick() => Answer("onConfirm");

    protected override void OnCloseBtnClick()
    {
        var leadsAway = Hears("onClose");
        Answer(leadsAway ? "onClose" : "onCancel");
        // The other half of a double click on the cross isn't meant for where it has led.
        if (leadsAway && App.Input.Phase == TouchPhase.End)
            App.Stage.ScreenChanged(Stage.SlowDoubleClick);
    }

    void Answer(string answer)
    {
        Send(answer);
        Close();
        // The other half of a slow double click would end the sight of what the answer does. After "No" the puzzle is as it was.
        App.Stage.QuestionAsked(answer == "onCancel" ? GamePlayMonitor.PlayWindow : null);
    }
}
