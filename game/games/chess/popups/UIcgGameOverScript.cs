/*
 * Tells how a free game ended and offers a reset or the menu. initialize stores the two actions
 * that the buttons wired in Begin will run, so it has to come before a press.
 */
using Parlour.Chess;

namespace Parlour.UI.Chess;

/// <summary>How a free game ended.</summary>
public partial class UIcgGameOverScript : IPopUpContent
{
    Action? _resetBoard, _mainMenu;

    public UIcgGameOverScript initialize(string text, Draw draw, Action resetBoard, Action mainMenu)
    {
        (displayText.Text, _resetBoard, _mainMenu) = (text, resetBoard, mainMenu);
        (reason.Text, end.SelectedIndex) = (ChessText.Of(draw), draw == Draw.None ? 0 : 1);
        return this;
    }

    public void Begin(PopUp popup)
    {
        ResetButton.Click.Add(() => Leave(_resetBoard));
        MainMenuButton.Click.Add(() => Leave(_mainMenu));

        void Leave(Action? then)
        {
            GSManager.Instance.PlaySFX(GameConfig.menuClickSfx);
            // The pop-up is told to close before the action runs; the action doesn't wait for the
            // closed callback.
            popup.ClosePopup();
            then?.Invoke();
        }
    }
}
