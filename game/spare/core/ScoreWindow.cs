/*
 * Shows a rating question, at once or after a timer, and reports the answer as an IS_SCORED
 * message. Agreeing also opens the score page and stores a flag; the close button counts as
 * disagreeing.
 */
using Parlour.UI.Common;

namespace Parlour;

/// <summary>Asks whether the player would rate the game, and tells everybody the answer.</summary>
public sealed class ScoreWindow : WindowExtend
{
    readonly bool _bDelayShow;
    UIScoreWindow _uiPanel = null!;

    /// <param name="bDelayShow">The question comes a second later.</param>
    public ScoreWindow(bool bDelayShow)
    {
        _bDelayShow = bDelayShow;
        fitType = FitScreen.FullScreen;
    }

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        _uiPanel = (UIScoreWindow)ContentPane!;

        if (_bDelayShow)
        {
            // Both parts stay hidden until the timer calls ShowDialog, which turns them on again.
            _uiPanel.modalBG.Visible = _uiPanel.scoreFrame.Visible = false;
            TimeManager.Add(1, ShowDialog, 1, this);
        }
        else
            ShowDialog();

        _uiPanel.scoreFrame.btnAgree.Click.Add(OnAgreeClick);
        _uiPanel.scoreFrame.btnDisagree.Click.Add(OnDisagreeClick);
        _uiPanel.scoreFrame.frame.btnClose.Click.Add(OnCloseBtnClick);
    }

    /// <summary>
    /// The refusal is passed to t1 as its callback, so the window isn't closed directly here.
    /// </summary>
    protected override void OnCloseBtnClick() => _uiPanel.scoreFrame.t1.Play(OnDisagreeClick);

    void ShowDialog()
    {
        BringToFrontOnClick = true;
        _uiPanel.modalBG.Visible = _uiPanel.scoreFrame.Visible = true;
        _uiPanel.scoreFrame.t0.Play();
    }

    void OnAgreeClick()
    {
        AppTool.OpenScorePage();
        // Stored before the message goes out, so a receiver that reads the flag finds 1.
        App.Store.Set(PrefsDef.IS_SCORED, 1);
        Message.Send(MsgType.IS_SCORED, true);
        WindowManager.Close(windowId);
    }

    void OnDisagreeClick()
    {
        WindowManager.Close(windowId);
        Message.Send(MsgType.IS_SCORED, false);
    }
}
