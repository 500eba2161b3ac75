using Parlour.UI.Domino;

namespace Parlour.Domino;

/// <summary>The player's turn: a tile is dragged to its place, or tapped where there is no choice; whoever is stuck draws.</summary>
public sealed partial class DominoGameManager
{
    /// A tile counts as dragged to the table when its middle is above this line.
    const float minValidDropY = 863;

    const float LongestTap = 0.3f, ReminderTime = 4, BoneYardDelay = 1, BoneYardTime = 1 / 3f;

    bool onBoneYard;
    double tTouch;

    /// The tile whose press has hurried the rival, when, and how many lay on the table until then.
    (UITile? Tile, double Time, int Laid) hurry;

    /// The laid tile that the dragged one would join; null while it isn't over the table.
    int? closestMove;

    void MakePlayable(UITile tile)
    {
        tile.IsFinal = true;
        tile.TouchBegin.Add(() => HurryRival(tile));
        tile.TouchBegin.Add(HurryPoints);
        var carry = new Carry(tile)
        {
            CanLift = () => !IsLeaving && CanPlay(tile) && tile.Parent == ui.mainPlayerHand,
            FindPlace = () => IsOverTable(tile) ? new(tile.X, tile.Y) : null,
            HeldScale = 1.08f,
        };

        carry.Lifted.Add(() =>
        {
            tTouch = App.Time.RealNow;
            tile.IsHeld = true;
            ui.mainPlayerHand.MoveToFront(tile);
            closestMove = null;
            ui.line.HighLightPossibleMoves(tile.domino_id, hand.possibleMoves[tile.domino_id]);
            ShowEstimates(tile);
        });
        carry.Moved.Add(() => FindClosest(tile));
        carry.Landed.Add(() => LetGo(tile, isOnTable: true));
        carry.WentHome.Add(() => LetGo(tile, isOnTable: false, carry.HasMoved));
        tile.TouchBegin.Add(() => DrawFromBoneYard(tile));
    }

    /// <summary>Whoever carries a tile out of the window doesn't want to lay it.</summary>
    static bool IsOverTable(UITile tile) =>
        tile.LocalToGlobal(tile.Area).MidY < minValidDropY && App.Stage.Screen.Contains(App.Input.Pointer);

    /// <summary>In All Fives each place where a tile fits tells what the free ends would make there, pale if that brings nothing.</summary>
    void ShowEstimates(UITile tile)
    {
        if (hand.Rules.countsEnds && hand.layed_ids.Count > 0)
            ui.ends.Show([.. hand.possibleMoves[tile.domino_id].Select(on => (on, Total: hand.EstimateAllFivesPoints(tile.domino_id, on)))
                .Where(end => end.Total > 0)], isPale: total => !DominoHand.Scores(total));
    }

    void FindClosest(UITile tile)
    {
        var area = tile.LocalToGlobal(tile.Area);
        var targets = hand.possibleMoves[tile.domino_id];
        var middle = new SKPoint(area.MidX, area.MidY);
        int? closest = !IsOverTable(tile) ? null
            : targets.Count == 1 ? targets[0] : targets.MinBy(on => SKPoint.Distance(ui.line.MiddleOf(on), middle));
        if (closest == closestMove)
            return;
        closestMove = closest;
        ui.line.HighLightClosestMove(closest);
        ShowEstimates(tile);
    }

    void LetGo(UITile tile, bool isOnTable, bool hasMoved = true)
    {
        tile.IsHeld = false;
        ui.line.HighLightPossibleMoves(tile.domino_id, []);
        ui.ends.Show([]);

        if (IsLeaving || App.Current.IsPaused)
            return;
        var isLong = App.Time.RealNow - tTouch >= LongestTap;
        var isTap = !isLong && KnowsPlace(tile) && App.Stage.Screen.Contains(App.Input.Pointer);
        // In All Fives even a single place is worth a look at its points.
        var mustDrag = hand.Rules.countsEnds;
        if (isOnTable || isTap && !mustDrag && hand.HasOneJoint(tile.domino_id))
        {
            ui.help.EndAdvice();
            Data.knowsClick |= !isOnTable || ui.help.HasSaid(Language.Get("tap_quickly"));
            LayDomino(tile.domino_id, closestMove ?? hand.possibleMoves[tile.domino_id][0]);
        }
        else if (isTap || isLong && !hasMoved && !mustDrag && !Data.knowsClick)
            ui.help.Advise(Language.Get(mustDrag ? "drag_each" : hand.HasOneJoint(tile.domino_id) ? "tap_quickly" : "fits_both"));
    }

    /// <summary>A click that hurried the rival, or its second half, doesn't mean a place that came only with the rival's tile.</summary>
    bool KnowsPlace(UITile tile) => hurry.Tile != tile || tTouch - hurry.Time >= Stage.DoubleClick
        || hand.possibleMoves[tile.domino_id].Exists(on => hand.layed_ids.IndexOf(on) < hurry.Laid);

    /// <summary>
    /// Whoever presses doesn't wait for a rival. The second half of a double click was still meant for the tile that is laid: it would play
    /// another.
    /// </summary>
    void HurryRival(UITile? by = null)
    {
        if (hand.playerTurn == 0 || App.Time.RealNow - turnBegan < Stage.DoubleClick)
            return;
        hurry = (by, App.Time.RealNow, hand.layed_ids.Count);
        turn?.Finish();
    }

    /// <summary>Whoever takes a tile while the rival's points still fly doesn't wait for them.</summary>
    void HurryPoints()
    {
        if (scoring != null && hand.NextToAct == 0)
            scoring.Finish();
    }

    /// <summary>Tells an idle player whose turn it is. While the settings lie over the board, time and touches don't count.</summary>
    IEnumerable<Wait> RemindOfTurn()
    {
        var turn = hand.layed_ids.Count;
        for (var t = 0f; t < ReminderTime;)
        {
            yield return Wait.NextFrame;
            if (PopUps.Top != null)
                continue;
            t += App.Time.Delta;
            // The end alone may be that of the press that has closed them.
            if (App.Input.Phase is TouchPhase.Begin or TouchPhase.Move || hand.layed_ids.Count != turn)
                yield break;
        }
        ui.help.DisplayMsg(Language.Get(11));
    }

    void ShowBoneYard()
    {
        if (onBoneYard)
            return;
        ui.help.Advise(Language.Get(5));
        onBoneYard = true;
        ShowTask();
        Start(Open());

        IEnumerable<Wait> Open()
        {
            // Time to read why; a press says that it is known.
            for (var t = 0f; t < BoneYardDelay && (t == 0 || App.Input.Phase != TouchPhase.Begin); t += App.Time.Delta)
                yield return Wait.NextFrame;
            PlaySound("hint");
            ui.boneYardContainer.Visible = true;
            ui.line.MakeRoom(below: ui.boneYardContainer.Height);
            SlideBoneYard(1, 0, Curves.bloopOut);
        }
    }

    void HideBoneYard()
    {
        onBoneYard = false;
        ui.line.MakeRoom();
        SlideBoneYard(0, 1, Eases.Out(Curves.bloopOut)).OnComplete(() => ui.boneYardContainer.Visible = onBoneYard);
    }

    Tween SlideBoneYard(float from, float to, Ease ease)
    {
        var panel = ui.boneYardContainer;
        // It comes from beyond the window, however wide that is.
        var way = App.Stage.Screen.Right;
        return Tween.Run(t => panel.Show(new(X: way * (from + (to - from) * t))), BoneYardTime).By(ease).For(panel);
    }

    void ArrangeBoneYard()
    {
        var tiles = hand.boneyardDominoes.Select(id => dominosUIRects[id]).ToList();
        tiles.ForEach(tile => tile.IsOpen = false);
        var first = (int)MathF.Round(tiles.Count / 2f);
        ui.boneYardContainer.row0.Arrange(tiles[..first], HandGap);
        ui.boneYardContainer.row1.Arrange(tiles[first..], HandGap);
    }

    void DrawFromBoneYard(UITile tile)
    {
        if (!onBoneYard || !hand.boneyardDominoes.Contains(tile.domino_id))
            return;
        PlaySound("domino");
        var turn = hand.Draw(tile.domino_id);
        DisplayPlayerHands();
        SaveGame();
        if (turn == Turn.Draws)
            return;

        HideBoneYard();
        if (turn == Turn.Plays)
            return;
        ui.help.DisplayMsg(Language.Get(2));
        NextTurn(true);
    }
}
