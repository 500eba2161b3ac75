using Parlour.UI.Sudoku;

namespace Parlour;

// What the first two stages show a newcomer.
public sealed partial class SudokuWindow
{
    protected override bool HasLesson { get; } = GameSltInfo.mode == GameMode.EASY && GameSltInfo.num <= SudokuGuideProxy.STAGES;
    SudokuGuideProxy? _proxyGuide;

    void BeginGuide()
    {
        _frmPlay.frmGuide.MaskReversed = true;
        UseGuide(HasLesson ? new(_stage) : null);
    }

    /// <summary>Whoever finds a right digit in the dark needs no light.</summary>
    void CheckOwnWay(int index, int num)
    {
        if (_proxyGuide?.IsLit(_sudoku.GetNode(index)) == false && !level.IsErrorNum(index, num))
            UseGuide(null);
    }

    void UseGuide(SudokuGuideProxy? guide)
    {
        _proxyGuide = guide;
        _frmPlay.gTipLabel.Visible = _frmPlay.frmGuide.Visible = guide != null;
        ShowGuide(0);
    }

    /// <summary>Leads on to the next part of the board at once. Only the light takes its time to get there.</summary>
    void Guide()
    {
        if (_proxyGuide?.Guide(_sudoku) is not { } step)
            return;
        _proxyGuide.GoTo(step);
        ShowGuide(step);
        if (step is 1 or > 4)
            return;
        selectedIndex = -1;
        // Otherwise the next digit would go where Tab had led, and the next arrow key on from there.
        if (App.Stage.Focus is UISudokuNode)
            App.Stage.Focus = null;
        (step switch { 2 => _frmPlay.tG1, 3 => _frmPlay.tG2, _ => _frmPlay.tG3 }).PlayReverse();
    }

    void ShowGuide(int step)
    {
        var guide = _frmPlay.frmGuide;
        _frmPlay.ctrlTip.SelectedIndex = guide.ctrlTip.SelectedIndex = step;
        guide.Mask = step switch
        {
            1 => guide.mask1,
            2 => guide.mask2,
            3 => guide.mask3,
            4 => guide.mask4,
            5 => guide.mask5,
            6 => guide.mask6,
            _ => null,
        };
    }
}
