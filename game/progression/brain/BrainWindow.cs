/*
 * Shows the total itself and leaves the chart and the ability rows to two child components, which
 * listen to BrainModel on their own.
 */
using Parlour.UI.Brain;

namespace Parlour;

/// <summary>What the puzzles have trained: a total, a chart, and a row for each ability.</summary>
public sealed class BrainWindow : CoinBackWindow
{
    UIBrainFrame _frmBrain = null!;

    public BrainWindow() => Modal = true;

    protected override void OnInit()
    {
        base.OnInit();
        _frmBrain = (UIBrainFrame)ContentPane!;
        _modalBG.txtTitle.Text = GameText.COMMON_22;
        Explain(GameText._("Grows with every ten stages of a mode"));
        HideBack();
        _frmBrain.btnTip.Click.Add(() => WindowManager.Open(WindowId.BRAIN_TIP));
        var game = LobbyUtils.CurrentGame;
        // Without a current game there is no ability to name and no rank list to open, so the
        // button is hidden and gets no title.
        _frmBrain.btnBrainFriendRank.Visible = game != GameName.DEF;
        if (game != GameName.DEF)
            _frmBrain.btnBrainFriendRank.Title = BrainModel.inst.GetBrainTypeDesc(LobbyModel.inst.GetGameBrief(game).brainType);
        _frmBrain.btnBrainFriendRank.Click.Add(() => WindowManager.Open(WindowId.BRAIN_RANK));
        _frmBrain.frmRadarChart.Init();
        _frmBrain.frmBrainAttribute.Init();
        BrainModel.inst.AddListener(BrainEvent.BRAIN_VALUE_UPDATE, RefreshBrainValue);
        RefreshBrainValue(null);
    }

    protected override void OnDispose()
    {
        // Pairs with the listener added in OnInit; the shared model would otherwise keep calling a
        // window that is gone.
        BrainModel.inst.RemoveListener(BrainEvent.BRAIN_VALUE_UPDATE, RefreshBrainValue);
        base.OnDispose();
    }

    void RefreshBrainValue(object? _) => _frmBrain.txtTotalBrain.Text = BrainModel.inst.totalBrainValue.ToString();
}
