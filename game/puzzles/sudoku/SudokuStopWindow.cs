namespace Parlour;

/// <summary>Lies over the whole screen while the clock stands. A press anywhere closes it, and the game goes on.</summary>
public sealed class SudokuStopWindow : WindowExtend
{
    public SudokuStopWindow()
    {
        fitType = FitScreen.FullScreen;
        // A wide window has room beside the screen. Presses there count, too.
        Modal = closeInModal = true;
        modalAlpha = 0;
    }

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        ContentPane!.Click.Add(OnCloseBtnClick);
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        Message.Send(MsgType.SUDOKU_CONTINUE);
    }
}
