using Parlour.UI.Sudoku;

namespace Parlour;

/// <summary>Lies over the board while the clock stands. However it closes, the game goes on.</summary>
public sealed class SudokuStopWindow : WindowExtend
{
    public SudokuStopWindow() => fitType = FitScreen.FullScreen;

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        ((UISudokuStopWindow)ContentPane!).btnContinue.Click.Add(OnCloseBtnClick);
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        Message.Send(MsgType.SUDOKU_CONTINUE);
    }
}
