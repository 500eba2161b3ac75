using Parlour.UI.Domino;

namespace Parlour.Domino;

/// <summary>
/// The board: one hand of the game that was chosen in the menu. This part deals and lets the seats take their turns; the others hold the
/// player's touches and the scores.
/// </summary>
public sealed partial class DominoGameManager : DominoScreen<UIBoard>
{
    const float HandGap = 10, OpponentGap = 16, SideGap = 6;

    /// Seconds.
    const float ThinkTime = 1, DrawTime = 1 / 3f, BetweenDraws = 0.5f;

    /// The widgets of the tiles that lie in a hand or in the boneyard.
    readonly Dictionary<int, UITile> dominosUIRects = [];

    /// What the game does by itself: a rival's thoughts and draws, or a pass.
    Routine? turn;
    double turnBegan;

    DominoHand hand = null!;
    bool handEnded, gameEnded, hasContinued;

    public override bool IsMatchOver => ui.endOfGameContainer.Visible;

    static StaticData Data => StaticData.inst;

    UIHand[] Hands => [ui.mainPlayerHand, ui.topOpponentHand, ui.leftOpponentHand, ui.rightOpponentHand];

    protected override Button WayBack => ui.btnBack;

    protected override UIBoard Make() => UIBoard.CreateInstance();

    protected override void Created()
    {
        base.Created();
        var saved = Data.pleaseLoadMe ? Data.savedGame : null;
        Data.pleaseLoadMe = false;
        if (saved != null)
            Data.Take(saved);

        var left = saved?.ToHand(Data.gameType, Random.Shared);
        if (saved?.Hands != null && left == null)
            Log.Warning("The tiles of the saved game can't be right, so its hand is dealt anew.");

        hand = left ?? Deal();
        Bind();

        ui.help.Initialize();
        ui.line.Show(hand);
        ui.ends.Line = ui.line;

        ui.pile.Visible = hand.Rules.gameHasBoneyard;
        if (!ui.pile.Visible)
            ui.topOpponentHand.X = (ui.Width - ui.topOpponentHand.Width) / 2;

        DisplayHandAndScoreTexts();
        MakeTiles();

        if (left != null)
        {
            ui.line.LayDominoesOnBoard();
            if (hand.spinnerPosed)
                ui.help.DisplayMsg(Language.Get(4));
            NextTurn(false);
        }
        else if (saved != null)
        {
            // A game that was left between two hands goes on with the seat that ended the last one.
            hand.playerTurn = Math.Clamp(saved.Turn ?? 0, 0, hand.players.Length - 1);
            NextTurn(false);
        }
        else if (hand.Rules.countsEnds || Data.handCount == 1)
        {
            var hasDouble = hand.DecideWhichPlayerStarts();
            // A rival may begin with any tile, so the banner doesn't promise that one.
            ui.help.DisplayMsg(hand.IsYourSide(hand.playerTurn) ? Language.Get(hasDouble ? 0 : 8)
                : Language.Get(hasDouble ? "rival_double" : "rival_dots"));
            NextTurn(false);
        }
        else
        {
            hand.playerTurn = Math.Min(Data.playerTurn, hand.players.Length - 1);
            NextTurn(true);
        }
    }

    /// <summary>The arrow in the corner can be pressed below a pop-up, too, but nobody plays there then.</summary>
    protected override void Frame()
    {
        base.Frame();
        ui.IsPlayed = PopUps.Top == null;
    }

    /// <summary>Stores the game as it stands. Points on their way arrive first, and the turn passes on.</summary>
    public void SaveGame()
    {
        scoring?.Finish();
        Store();
    }

    void Store()
    {
        if (gameEnded)
            return;

        // Once a hand is over, the next one is stored.
        var next = handEnded && !hasContinued ? 1 : 0;
        var game = SavedGame.Of(hand, App.Host.Now.UtcDateTime, Data.handCount + next, Data.yourPoints, Data.opponentPoints, handEnded);
        App.Store.Set(StaticData.SavedGameKey(Data.gameType), game.ToString());
    }

    protected override void GoBack() => GoToMenuBtn();

    static DominoHand Deal()
    {
        var hand = new DominoHand(Data.gameType, Data.playerCount, Random.Shared);
        hand.DistributeStartDominoes();
        return hand;
    }

    void NextTurn(bool increment)
    {
        var next = hand.NextTurn(increment);
        DisplayPlayerHands();
        if (next == Turn.HandEnds)
        {
            EndOfHand();
            return;
        }

        Store();
        turnBegan = App.Time.RealNow;
        var isYours = hand.playerTurn == 0;
        if (next == Turn.Plays)
            turn = Start(isYours ? RemindOfTurn() : DelayAndPlayOpponent());
        else if (next == Turn.Draws && isYours)
            ShowBoneYard();
        else if (next == Turn.Draws)
            turn = Start(OpponentPickFromBoneYard());
        else
        {
            ui.help.DisplayMsg(Language.Get(isYours ? 2 : 3));
            turn = Start(DelayThenPass());
        }
    }

    IEnumerable<Wait> DelayThenPass()
    {
        yield return Wait.Seconds(ThinkTime);
        NextTurn(true);
    }

    IEnumerable<Wait> DelayAndPlayOpponent()
    {
        yield return Wait.Seconds(ThinkTime);
        PlayOpponent();
    }

    void PlayOpponent()
    {
        var (id, on) = hand.ComputerMove();
        LayDomino(id, on);
    }

    IEnumerable<Wait> OpponentPickFromBoneYard()
    {
        yield return Wait.Seconds(BetweenDraws);
        ui.help.Advise(Language.Get(23));
        yield return Wait.Seconds(BetweenDraws);

        var next = Turn.Draws;
        while (next == Turn.Draws)
        {
            var id = hand.PickFromBoneyard();
            next = hand.Draw(id);
            Store();
            DisplayPlayerHands();
            dominosUIRects[id].GlideFrom(ui.pile.tile2.LocalToGlobal(ui.pile.tile2.Area), DrawTime, Eases.Linear);
            yield return Wait.Seconds(DrawTime + BetweenDraws);
        }

        if (next == Turn.Plays)
            PlayOpponent();
        else
            NextTurn(true);
    }

    /// <summary>Plays a tile of the seat whose turn it is, whose widget then becomes one on the table.</summary>
    void LayDomino(int id, int on)
    {
        PlaySound("domino");
        var from = dominosUIRects[id].ShownArea;
        dominosUIRects.Remove(id, out var widget);
        widget!.Dispose();

        var isSpinner = hand.Play(id, on);
        ui.line.LayDominoesOnBoard(from);
        DisplayPlayerHands();
        if (isSpinner)
            ui.help.DisplayMsg(Language.Get(4));

        var points = hand.CalculateAllFivesPoints();
        if (points == 0)
        {
            NextTurn(true);
            return;
        }

        // They count from here on, whatever happens while the player still watches them.
        if (Data.AddPoints(hand.IsYourSide(hand.playerTurn), points))
            DecideGame();
        Store();
        scoring = Start(DisplayAllFivePoints(points));
    }

    void MakeTiles()
    {
        for (var id = 0; id < DominoManager.Count; id++)
        {
            if (hand.layed_ids.Contains(id))
                continue;
            var tile = dominosUIRects[id] = UITile.CreateInstance();
            tile.domino_id = id;
            MakePlayable(tile);
        }
        ArrangeBoneYard();
    }

    void DisplayPlayerHands()
    {
        foreach (var player in hand.players)
        {
            var (isYours, seat) = (player.player_id == 0, player.player_id);
            var tiles = player.idsInHand.Select(id => dominosUIRects[id]).ToList();
            foreach (var tile in tiles)
                (tile.IsOpen, tile.IsDim) = (isYours || tile.IsOpen && handEnded, isYours && !CanPlay(tile));
            Hands[seat].Visible = true;
            Hands[seat].Arrange(tiles, isYours ? HandGap : seat == 1 ? OpponentGap : SideGap, isYours ? CanPlay : null);
        }

        ui.pile.title.Text = hand.boneyardDominoes.Count.ToString();
        foreach (var (i, tile) in new[] { ui.pile.tile0, ui.pile.tile1, ui.pile.tile2 }.Index())
            (tile.IsOpen, tile.Visible) = (false, hand.boneyardDominoes.Count > i);
        ShowTask();
    }

    /// <summary>Says below the hand what the player can do now. Once that is to play, no banner goes on telling who has to draw.</summary>
    void ShowTask()
    {
        var canPlay = hand.possibleMoves.Count > 0;
        if (hand.playerTurn == 0 && canPlay)
            ui.help.EndAdvice();
        ui.hint.Visible = hand.playerTurn == 0 && (canPlay || onBoneYard);
        ui.task.SelectedPage = !canPlay ? "draws" : hand.layed_ids.Count == 0 ? "begins" : "joins";
    }

    bool CanPlay(UITile tile) => hand.playerTurn == 0 && hand.possibleMoves.ContainsKey(tile.domino_id);
}
