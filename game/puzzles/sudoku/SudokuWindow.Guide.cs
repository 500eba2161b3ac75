namespace Parlour;

// What the first two stages show a newcomer.
public sealed partial class SudokuWindow
{
    SudokuGuideProxy? _proxyGuide;

    void InitGuide()
    {
        if (GameSltInfo.mode == GameMode.EASY && _stage <= SudokuGuideProxy.STAGES)
            _proxyGuide = new(_stage);
        _frmPlay.gTipLabel.Visible = _frmPlay.frmGuide.Visible = _proxyGuide != null;
        _frmPlay.frmGuide.MaskReversed = true;
        _uiPanel.comAdTips.Enabled = _proxyGuide == null;
    }

    void ResetGuide()
    {
        _proxyGuide?.Reset();
        ShowGuide(0);
    }

    /// <summary>Opens the next part of the board at once. Only the light takes its time to get there.</summary>
    void Guide()
    {
        if (_proxyGuide?.Guide(_sudoku) is not { } step)
            return;
        _proxyGuide.GoTo(step);
        ShowGuide(step);
        if (step is 1 or > 4)
            return;
        selectedIndex = -1;
        (step switch { 2 => _frmPlay.tG1, 3 => _frmPlay.tG2, _ => _frmPlay.tG3 }).PlayReverse();
    }

    void ShowGuide(int step)
    {
        var guide = _frmPlay.frmGuide;
        _frmPlay.ctrlTip.SelectedIndex = guide.ctrlTip.SelectedIndex = step;
        guide.Mask = step switch
        {
            1 => guide.mask1, 2 => guide.mask2, 3 => guide.mask3, 4 => guide.mask4, 5 => guide.mask5, 6 => guide.mask6, _ => null,
        };
    }
}
