/*
 * Takes a name and a password and signs the player up or in. OK tidies the input and asks the
 * service for the name's row; Answered then computes a seal in the background: a new one for an
 * unknown name, the stored one if the password fits, an empty one if it doesn't. Decide either
 * refuses or stores the player. The inputs are disabled while this runs, and the event fires only
 * after the pop-up has closed.
 */
using Parlour.Chess;

namespace Parlour.UI.Chess;

/// <summary>Signs a player up or in. The service knows nobody's password, only a value that can be checked with it.</summary>
public partial class UIPlayerName : IPopUpContent
{
    PopUp _popup = null!;

    static GKManager GK => GKManager.Instance;

    /// <summary>Somebody has signed in, and the pop-up has closed.</summary>
    public event Action? PlayerAuthenticatedEvent;

    public void Begin(PopUp popup)
    {
        _popup = popup;
        btnClose.Click.Add(popup.ClosePopup);
        (playerInput.Prompt, secretInput.Prompt) = (ChessText.Get("ldb_name"), ChessText.Get("ldb_password"));
        playerInput.Text = GDManager.Instance.Data.ldb_playerName;
        foreach (var input in new[] { playerInput, secretInput })
        {
            input.Accepts = c => char.IsLetterOrDigit(c) || MyDef.ldb_allowedCharacters.Contains(c);
            input.Edited.Add(RefreshOkButton);
            input.Submit.Add(okButton.FireClick);
        }
        okButton.Click.Add(OnButtonPressedOK);
        RefreshOkButton();
        App.Stage.Focus = popup.IsClosing ? null : playerInput;
    }

    void RefreshOkButton() => okButton.Enabled = playerInput.Text.Length > 0 && secretInput.Text.Length > 0;

    void OnButtonPressedOK()
    {
        (playerInput.Text, secretInput.Text) = (PlayerName.Read(playerInput.Text, playerInput.MaxLength), secretInput.Text.Trim());
        // Tidying can leave a field empty, so the button is judged again before anything is sent.
        RefreshOkButton();
        if (!okButton.Enabled)
            return;
        // The next Enter is meant for the answer. Whoever has to correct the name types on after it.
        var typing = App.Stage.Focus;
        App.Stage.Focus = null;
        if (playerInput.Text.Contains("error "))
        {
            // The focus returns to the field that had it only if nothing else has taken it
            // meanwhile and the pop-up isn't closing.
            ShowError(ChessText.Get("ldb_invalid"), () => App.Stage.Focus ??= _popup.IsClosing ? null : typing);
            return;
        }

        SetInputs(false);
        UIWaitingCircle.ShowFor(_popup);
        GK.GetSingleScore(playerInput.Text, GK.leaderboard_Scores, Answered);
    }

    void Answered(WebResponse response)
    {
        // The player may have closed the pop-up before the answer came, and then there are no
        // inputs left to work with.
        if (IsDisposed)
            return;
        if (response.error)
        {
            UIWaitingCircle.Hide();
            SetInputs(true);
            ShowError(response.errorText!);
            return;
        }

        // Both ways take a while to compute, on purpose.
        var (password, row) = (secretInput.Text, response.scoresArray.FirstOrDefault());
        // The row is null when the name has no entry yet, which makes this a sign-up. The password
        // is read before the work starts, so the background step doesn't touch the input.
        Background.Run(this, _ => row is not { } known ? Password.Seal(password)
            : Password.Fits(password, known.shortText) ? known.shortText : "",
            seal => Decide(seal, isKnown: row != null));
    }

    void Decide(string seal, bool isKnown)
    {
        UIWaitingCircle.Hide();
        var name = playerInput.Text;
        if (seal.Length == 0)
        {
            // The inputs come back only when the alert is closed, unlike after a failed request,
            // where they are enabled before it appears.
            ShowError(ChessText.Get("ldb_taken", name), () => SetInputs(true));
            return;
        }
        GK.SetNewPlayer(name, seal);
        UIAlert.ShowAlert(ChessText.Get(isKnown ? "ldb_login" : "ldb_signup"),
            isKnown ? ChessText.Get("ldb_welcome", name) : ChessText.Get("ldb_joined"), completion: _ => ClosePopup());
    }

    static void ShowError(string text, Action? closed = null) =>
        UIAlert.ShowAlert(ChessText.Get("ldb_error"), text, completion: _ => closed?.Invoke());

    void ClosePopup()
    {
        // Added before ClosePopup is called, so that it is in place when the pop-up closes.
        // Listeners hear of the sign-in first, and the leaderboards open after them.
        _popup.OnPopupClosedCallback += _ =>
        {
            PlayerAuthenticatedEvent?.Invoke();
            LeaderboardScreens.ShowAllLeaderboards();
        };
        _popup.ClosePopup();
    }

    void SetInputs(bool enabled)
    {
        playerInput.Enabled = secretInput.Enabled = enabled;
        // OK can be enabled without looking at the texts: both were filled when the request went
        // out, and the inputs have been disabled since.
        okButton.Enabled = enabled;
    }
}
