using Parlour.UI.Ludo;
using static Parlour.Ludo.OfflineGamePlayManager;

namespace Parlour.Ludo;

/// <summary>
/// Shows a game of Ludo as it goes on, each thing for its time, and hands the players' presses to it. Whoever presses while something
/// moves has seen enough: it comes to its end at once, and then the press counts.
/// </summary>
public sealed class OfflineGameView(OfflineMainMenuCanvas menu, OfflineBoardManager choice) : SceneObject
{
    /// In the store once the player has pressed while a computer played.
    const string HasHurried = "ludo_hurried";

    /// So long it takes to see where the ring has gone: the second half of a double Enter on the die isn't meant for a token.
    const double SightSeconds = 0.2;

    readonly OfflineGamePlayManager game = choice.InitializePlayerOnBoard(menu.Random);
    readonly Dictionary<OfflineTokenHandler, UIToken> tokens = [];
    readonly Dictionary<OfflinePlayerManager, Picture> myPathBlockImage = [];
    readonly TokenWays ways = new() { Width = 570, Height = 570 };
    OfflinePlayerManager? lastPlayer, askedToLeave;
    Routine? motion;
    object? pressed;
    bool isHurried;

    /// What the player who has just finished is told. It stays below the board until somebody rolls.
    string news = "";

    public OfflineGamePlayManager Game => game;

    UIGamePlayPanel View => menu.ui.gamePlayParentPanel;
    UILudoBoard Board => View.OfflineLudoBoard;
    UISeat[] Seats => [View.seat0, View.seat1, View.seat2, View.seat3];
    static LudoSoundManager Sounds => LudoSoundManager.Instance;

    /// Whoever is through waits only for the places, so the computers settle them without a show.
    bool IsLeftToComputers => game.playerOnBoard.TrueForAll(player => player.IsComputer);

    bool CanRoll => game.WaitsFor == Step.Dice && !game.currentPlayerTurn.IsComputer;

    UIDice Die => Seats[game.currentPlayerTurn.playerId].DiceHandler;

    /// The tokens that can be chosen. The frontmost comes first: no other one covers it.
    IEnumerable<UIToken> Offered => game.currentPlayerTurn.myTokens.Select(TokenOf).Where(token => token.Touchable)
        .OrderByDescending(Board.tokens.GetChildIndex);

    public UIToken TokenOf(OfflineTokenHandler token) => tokens[token];

    /// <summary>A press on the die of the player whose turn it is; the others have none.</summary>
    public void PressDice()
    {
        if (CanRoll)
        {
            game.DiceTapped();
            return;
        }
        pressed = this;
        Hurry();
    }

    /// <summary>Enter and Space do what is due: they roll, show the tokens to choose from, or go on.</summary>
    public void PressKey()
    {
        if (CanRoll)
        {
            App.Stage.Focus = Die;
            Die.FireClick();
        }
        else if (game.WaitsFor == Step.Token)
            App.Stage.Focus = Offered.First();
        else
            Hurry();
    }

    /// <summary>Brings the running motion to its end. Of a computer player's turn that is everything.</summary>
    public void Hurry()
    {
        if (motion is { IsRunning: true } && game.currentPlayerTurn.IsComputer)
            App.Store.Set(HasHurried, 1);
        FinishMotion();
    }

    void FinishMotion()
    {
        var turn = game.Turn;
        Routine? last;
        isHurried = true;
        do
            (last = motion)?.Finish();
        while (motion != last && game.Turn == turn && game.currentPlayerTurn.IsComputer);
        isHurried = false;
    }

    /// <summary>Asks whether a player shall leave the table.</summary>
    public void OpenRemovePlayerConfirmationPanel(int playerId)
    {
        askedToLeave = game.GetPlayer(playerId);
        if (askedToLeave is { } player && game.CanRemovePlayer)
            menu.AskToRemove(player, () => game.RemovePlayerFromTheGamePlay(player));
    }

    protected override void Created()
    {
        Board.color.SelectedIndex = choice.boardSpriteIndex;
        Board.signs.AddChild(ways);
        foreach (var seat in Seats)
            seat.Visible = false;
        foreach (var player in game.playerOnBoard)
        {
            Seats[player.playerId].Visible = true;
            Seats[player.playerId].Sit(player, menu.NameOf(player), game.TokensToWin(player));
            foreach (var token in player.myTokens)
                Add(token);
            if (!player.isAllowToEnterTokenIntoHomePath)
                CloseHomePath(player);
        }

        CheckPlayerOnTheBoardForRemoveButtonPerformance();
        game.Happened += Show;
        game.StartGame();
    }

    protected override void Destroyed()
    {
        game.Happened -= Show;
        Board.tokens.RemoveChildren(dispose: true);
        Board.signs.RemoveChildren(dispose: true);
        Array.ForEach(Seats, seat => seat.EndTurn());
    }

    void Add(OfflineTokenHandler token)
    {
        var shown = tokens[token] = Board.tokens.AddChild(UIToken.CreateInstance());
        shown.Belong(token);
        (shown.CanBeChosen, shown.IsFinal) = (false, true);
        shown.Click.Add(() => PressToken(token));
    }

    void PressToken(OfflineTokenHandler token)
    {
        if (game.WaitsFor == Step.Token)
        {
            game.TokenTapped(token);
            return;
        }
        pressed = token;
        Hurry();
    }

    /// <summary>A sign turns before a home column until its player has sent somebody back.</summary>
    void CloseHomePath(OfflinePlayerManager player)
    {
        var sign = myPathBlockImage[player] = Board.signs.AddChild(new Picture
        {
            Address = $"pictures/boards/ludo-closed-{GlobalStorage.playersColors[player.myTokensColor]}",
            Width = 34, Height = 34, PivotX = 0.5f, PivotY = 0.5f, PivotIsAnchor = true,
        });
        var at = UIToken.OnBoard(GlobalStorage.playersPathPositions[player.playerId][51]);
        sign.MoveTo(at.X, at.Y);
        Tween.Run(t => sign.Rotation = 180 * t, 10).By(Eases.Early(0.1f)).Loop(-1).For(sign);
    }

    void Show(LudoEvent what)
    {
        switch (what)
        {
            case TurnBegan turn: BeginTurn(turn.Player); break;
            case DiceRolled roll: Play(Roll(roll)); break;
            case TokensOffered offer: Offer(offer.Tokens); break;
            case OfferEnded: EndOffer(); break;
            case TokenMoved move: Play(Walk(move)); break;
            case TokensStacked stack: PutTokensTogether(stack.Tokens); break;
            case TokensKilled kill: Play(Kill(kill.Tokens)); break;
            case TokenReachedHome home: ReachHome(home.Token); break;
            case PlayerFinished finish: Finish(finish.Player, finish.Place); break;
            case PlayerRemoved leave: Remove(leave.Player); break;
            case GameOver end: Start(End(end.Places)); break;
            case Paused pause: Play(Pause(pause)); break;
        }
    }

    /// <summary>Shows something for which the game waits, unless its turn has ended meanwhile.</summary>
    void Play(IEnumerable<Wait> steps)
    {
        var turn = game.Turn;
        motion = Start(Run());

        IEnumerable<Wait> Run()
        {
            yield return Wait.Through(steps);
            game.GoOn(turn);
        }
    }

    void BeginTurn(OfflinePlayerManager player)
    {
        EndOffer();
        Array.ForEach(Seats, seat => seat.EndTurn());
        var seat = Seats[player.playerId];
        seat.BeginTurn();
        App.Stage.LeadTo(seat.DiceHandler);
        var isWaiting = pressed == this && lastPlayer == player;
        (pressed, lastPlayer) = (null, player);

        if (player.IsComputer)
        {
            Tell("");
            motion = Start(TapDiceManuallyForComputer(game.Turn));
            return;
        }
        Tell("roll");
        seat.ShowTurnIndicator(true);
        if (isWaiting)
            game.DiceTapped();
    }

    IEnumerable<Wait> TapDiceManuallyForComputer(int turn)
    {
        yield return Wait.Seconds(0.3f);
        if (turn != game.Turn)
            yield break;
        game.DiceTapped();
        if (IsLeftToComputers)
            FinishMotion();
    }

    IEnumerable<Wait> Roll(DiceRolled roll)
    {
        // A die that nobody sees tumbling would rattle on and on.
        if (!IsLeftToComputers)
            Sounds.PlaySound("rollDice");
        if (!roll.Player.IsComputer)
            news = "";
        Tell("");
        Seats[roll.Player.playerId].ShowTurnIndicator(false);
        // Whoever is quick may choose before the die lies still.
        if (!roll.Player.IsComputer)
            foreach (var token in roll.Player.myTokens)
                tokens[token].CanBeChosen = true;
        return Seats[roll.Player.playerId].PlayDiceAnimation(roll.Value);
    }

    IEnumerable<Wait> Pause(Paused pause)
    {
        if (pause.IsStuck)
            Tell("stuck");
        yield return Wait.Seconds(0.5f);
    }

    void Offer(IReadOnlyList<OfflineTokenHandler> choices)
    {
        foreach (var token in game.currentPlayerTurn.myTokens)
            tokens[token].IsOffered = tokens[token].CanBeChosen = choices.Contains(token);
        ways.Show(choices, game.diceValue);
        Tell(game.diceValue == 6 ? "choose_six" : "choose");
        if (App.Stage.Focus is Button)
        {
            App.Stage.Focus = Offered.First();
            App.Stage.ShieldFromEnter(SightSeconds);
        }
        App.Stage.LeadTo(Offered.First(token => token != App.Stage.Focus));
        Die.IsSpent = true;
        if (pressed is OfflineTokenHandler wanted)
            game.TokenTapped(wanted);
    }

    void EndOffer()
    {
        Die.IsSpent = false;
        ways.Show([], 0);
        foreach (var token in tokens.Values)
            token.IsOffered = token.CanBeChosen = false;
    }

    IEnumerable<Wait> Walk(TokenMoved move)
    {
        EndOffer();
        Tell("");
        pressed = null;
        var (token, from) = (tokens[move.Token], move.From);
        token.Retreat?.Finish();
        // It shows itself before those that it leaves behind.
        token.IsWalking = true;
        yield return Wait.Seconds(0.2f);

        foreach (var place in move.Way)
        {
            token.Step(place, 0.1f, hops: true);
            yield return Wait.Seconds(0.1f);
            // Whoever hurries it sees it glide to its place in one go.
            if (!isHurried || place == move.Way[^1])
                ComeDown();
            yield return Wait.Seconds(0.2f);
            from = place;
        }

        token.IsWalking = false;

        void ComeDown()
        {
            token.Pulse();
            if (from != OfflineTokenHandler.START_POSITION)
                EffectsManager.PlayPlayerStepEffect(Board.signs, move.Token.myPlayer.myTokensColor, move.Token.PointOf(from));
            Sounds.PlaySound("tokenMove");
        }
    }

    IEnumerable<Wait> Kill(IReadOnlyList<(OfflineTokenHandler Token, int From)> killed)
    {
        Sounds.PlaySound("tokenKill");
        View.status.Text = menu.Say(game.currentPlayerTurn, "caught");
        if (myPathBlockImage.Remove(game.currentPlayerTurn, out var sign))
            sign.Dispose();
        foreach (var (token, from) in killed)
            tokens[token].Retreat = Start(RunBack(tokens[token], from));
        yield return Wait.Seconds(0.6f + killed.Max(caught => 0.05f * SquaresBack(caught.From)));
    }

    static int SquaresBack(int from) => from == OfflineTokenHandler.CIRCULAR_ROUND_LAST_POSITION ? 50 : from;

    /// <summary>
    /// The whole way back. It goes on beside the game when somebody hurries that, or when the player who has caught the token leaves:
    /// nobody shall miss being caught.
    /// </summary>
    static IEnumerable<Wait> RunBack(UIToken token, int from)
    {
        token.Flee();
        for (var place = SquaresBack(from); place > 0; place--)
        {
            token.Step(place, 0.05f);
            yield return Wait.Seconds(0.05f);
        }

        token.Step(OfflineTokenHandler.START_POSITION, 0.1f, ease: Eases.BackOut);
        yield return Wait.Seconds(0.1f);
        token.Put(OfflineTokenHandler.START_POSITION);
    }

    void PutTokensTogether(IReadOnlyList<OfflineTokenHandler> together)
    {
        var areAlike = together.All(token => token.myPlayer == together[0].myPlayer);
        foreach (var (place, token) in together.Index())
            tokens[token].Stack(place, together.Count, areAlike);
    }

    void ReachHome(OfflineTokenHandler token)
    {
        var player = token.myPlayer;
        Sounds.PlaySound("tokenReachFinalPosition");
        EffectsManager.PlayPlayerWinEffect(Board.tokens, player.myTokensColor, token.PointOf(OfflineTokenHandler.FINAL_POSITION));
        Seats[player.playerId].ShowTokensHome(player.TokensHome);
    }

    void Finish(OfflinePlayerManager player, int place)
    {
        var seat = Seats[player.playerId];
        seat.EndTurn();
        // Where only one can win, the seat has a crown.
        (seat.state.SelectedPage, seat.rank.SelectedIndex) = ("won", choice.playerSize > 2 ? place : 0);
        seat.ShowTokensHome(player.TokensHome);
        if (game.offlineGamePlayMode == OfflineGamePlayMode.QUICK_MODE)
            foreach (var token in player.myTokens)
                tokens[token].FlyHome();
        CheckPlayerOnTheBoardForRemoveButtonPerformance();

        if (game.playerOnBoard.Count > 1)
            news = menu.Say(player, place == 1 ? "first" : "second");
        Tell("");
    }

    /// <summary>The burst over the last token is seen before the places cover it.</summary>
    IEnumerable<Wait> End(IReadOnlyList<OfflinePlayerManager> places)
    {
        yield return Wait.Seconds(1);
        menu.OpenWinnerPanel(places);
    }

    void Remove(OfflinePlayerManager player)
    {
        if (player == game.currentPlayerTurn)
            motion?.Stop();
        var seat = Seats[player.playerId];
        seat.EndTurn();
        seat.state.SelectedPage = "left";
        seat.ShowTokensHome(0);
        foreach (var token in player.myTokens)
            tokens[token].Visible = false;
        if (myPathBlockImage.Remove(player, out var sign))
            sign.Dispose();
        CheckPlayerOnTheBoardForRemoveButtonPerformance();
    }

    /// <summary>Only people at one table leave it, and two of them must stay. A question that has become pointless goes away.</summary>
    void CheckPlayerOnTheBoardForRemoveButtonPerformance()
    {
        foreach (var (playerId, seat) in Seats.Index())
            seat.Button_RemovePlayerFromBoard.Visible = !choice.IsWithComputer && game.CanRemovePlayer
                && game.GetPlayer(playerId) is { } player && game.playerOnBoard.Contains(player);
        if (!game.CanRemovePlayer || askedToLeave is { } asked && !game.playerOnBoard.Contains(asked))
            menu.CloseRemovePlayerConfirmationPanel();
    }

    /// <summary>
    /// One line below the board says what to do, or what has happened. While a computer plays there is nothing to say, so whoever has
    /// only ever watched reads there that a press helps.
    /// </summary>
    void Tell(string text)
    {
        if (text.Length == 0 && game.currentPlayerTurn.IsComputer && !game.IsOver && !App.Store.Has(HasHurried))
            text = "hurry";
        View.status.Text = news.Length > 0 && text is "" or "roll" or "hurry" ? news : text.Length > 0 ? menu.Texts[text] : "";
    }
}
