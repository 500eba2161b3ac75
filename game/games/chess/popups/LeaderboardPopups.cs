/*
 * Signs players in, lists the boards and shows the rows of one, each in a pop-up that starts in
 * Begin. GKManager answers through callbacks, and each of them first looks at IsDisposed, as the
 * player may have closed the dialog meanwhile. A sign-in runs from OnButtonPressedOK through
 * Answered and a background computation to Decide, with the inputs locked on the way.
 * LeaderboardScreens picks the screen that follows.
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
            input.Edited.Add(() => OnValueChanged(input));
            input.Submit.Add(okButton.FireClick);
        }
        okButton.Click.Add(OnButtonPressedOK);
        RefreshOkButton();
    }

    /// <summary>What may not stand in a name never appears.</summary>
    void OnValueChanged(TextInput input)
    {
        // The password goes through the same filter as the name, so a character that is dropped
        // here isn't part of what gets sealed either.
        input.Text = string.Concat(input.Text.Where(c => char.IsLetterOrDigit(c) || MyDef.ldb_allowedCharacters.Contains(c)));
        RefreshOkButton();
    }

    void RefreshOkButton() => okButton.Enabled = playerInput.Text.Length > 0 && secretInput.Text.Length > 0;

    void OnButtonPressedOK()
    {
        (playerInput.Text, secretInput.Text) = (playerInput.Text.Trim(), secretInput.Text.Trim());
        // Trimming can empty a field, as with one that holds only blanks, so the button is worked
        // out again and serves as the check.
        RefreshOkButton();
        if (!okButton.Enabled)
            return;
        // The text is trimmed by now, so "error bob" is refused while a plain "error" passes.
        if (playerInput.Text.Contains("error "))
        {
            ShowError(ChessText.Get("ldb_invalid"));
            return;
        }

        SetInputs(false);
        // The next Enter is meant for the answer.
        App.Stage.Focus = null;
        UIWaitingCircle.ShowFor(_popup);
        // Signing up and signing in begin with the same question; whether a row comes back tells
        // them apart.
        GK.GetSingleScore(playerInput.Text, GK.leaderboard_Scores, Answered);
    }

    void Answered(WebResponse response)
    {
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
        // No row: the name is free and a new seal is made. A row whose seal fits the password:
        // that seal is kept. Otherwise the result is empty, which no real seal can be, as its 48
        // bytes make 64 letters. The password was read beforehand, so the work doesn't touch the
        // input.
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
        // The next screen waits until this pop-up is gone. ShowAllLeaderboards opens this same
        // dialog again unless GK.Authenticated holds, so SetNewPlayer has to come first.
        _popup.OnPopupClosedCallback += _ =>
        {
            PlayerAuthenticatedEvent?.Invoke();
            LeaderboardScreens.ShowAllLeaderboards();
        };
        _popup.ClosePopup();
    }

    /// <summary>
    /// Enables OK without looking at the texts. That holds because true is passed only after both
    /// fields were found filled and then locked.
    /// </summary>
    void SetInputs(bool enabled)
    {
        playerInput.Enabled = secretInput.Enabled = enabled;
        okButton.Enabled = enabled;
    }
}

/// <summary>The boards that there are, and the way out of them.</summary>
public partial class UIAllLeaderboards : IPopUpContent
{
    static GKManager GK => GKManager.Instance;

    public void Begin(PopUp popup)
    {
        btnClose.Click.Add(popup.ClosePopup);
        content.ItemRenderer = (i, cell) => ((UIAllLeaderboards_Cell)cell).Title = GK.allLeaderboards[i].name;
        content.ItemCount = GK.allLeaderboards.Length;
        content.ItemClick.Add(click => LeaderboardScreens.ShowLeaderboard(GK.allLeaderboards[content.ItemIndex((Element)click.Data!)]));
        signoutButton.Click.Add(OnButtonSignOut);
        removeAccountButton.Click.Add(() => OnButtonRemoveAccount(popup));
        RefreshButtonsInteractivity();
    }

    /// <summary>
    /// Runs after whatever may change the sign-in. The list itself stays usable when signed out: a
    /// click on a board then leads to the sign-in.
    /// </summary>
    void RefreshButtonsInteractivity()
    {
        player.Text = GK.Authenticated ? $"• {GDManager.Instance.Data.ldb_playerName} •" : "";
        signoutButton.Enabled = removeAccountButton.Enabled = GK.Authenticated;
    }

    void OnButtonSignOut()
    {
        GK.UnAuthenticatePlayer();
        RefreshButtonsInteractivity();
        UIAlert.ShowAlert(ChessText.Get("ldb_success"), ChessText.Get("ldb_signed_out"));
    }

    void OnButtonRemoveAccount(PopUp popup)
    {
        UIWaitingCircle.ShowFor(popup);
        GK.DeletePlayerFromAllLeaderboards(isDone =>
        {
            if (IsDisposed)
                return;
            UIWaitingCircle.Hide();
            // A failed removal leaves the player signed in, with the button still there for
            // another try.
            if (isDone)
                GK.UnAuthenticatePlayer();
            UIAlert.ShowAlert(ChessText.Get(isDone ? "ldb_success" : "ldb_error"),
                ChessText.Get(isDone ? "ldb_removed" : "ldb_not_removed"));
            RefreshButtonsInteractivity();
        });
    }
}

/// <summary>One board's rows.</summary>
public partial class UISingleLeaderboard : IPopUpContent
{
    Leaderboard leaderboard = null!;
    PopUp _popup = null!;

    /// <summary>
    /// Begin reads the board, so an instance has to be made here before it is shown.
    /// </summary>
    public static UISingleLeaderboard For(Leaderboard board)
    {
        var made = CreateInstance();
        made.leaderboard = board;
        return made;
    }

    public void Begin(PopUp popup)
    {
        _popup = popup;
        btnClose.Click.Add(popup.ClosePopup);
        title.Text = leaderboard.name;
        UIWaitingCircle.ShowFor(popup);
        GKManager.Instance.GetScores(leaderboard, ShowScores);
    }

    void ShowScores(WebResponse response)
    {
        if (IsDisposed)
            return;
        UIWaitingCircle.Hide();
        if (response.error)
        {
            UIAlert.ShowAlert(ChessText.Get("ldb_error"), MyDef.ldb_connectionErrorMessage, completion: _ => _popup.ClosePopup());
            return;
        }

        // Places are counted after the filter and in the order of the reply: values 50, 0 and 30
        // become places 1 and 2 when zero scores are hidden. The limit also counts only the rows
        // that are left.
        var rows = response.scoresArray.Where(row => MyDef.ldb_showZeroScores || leaderboard.HasValue(row))
            .Take(MyDef.ldb_limitToTopScores).ToList();
        empty.Visible = rows.Count == 0;
        content.ItemRenderer = (i, item) =>
        {
            var cell = (UISingleLeaderboard_Cell)item;
            (cell.position.Text, cell.player.Text, cell.score.Text) = ($"{i + 1}.", rows[i].playerName, leaderboard.Text(rows[i]));
            cell.whose.SelectedPage = rows[i].playerName == GDManager.Instance.Data.ldb_playerName ? "own" : "other";
        };
        content.ItemCount = rows.Count;
    }
}
