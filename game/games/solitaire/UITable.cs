using Parlour.Solitaire;
using static Parlour.Solitaire.SoliteGameData;

namespace Parlour.UI.Solitaire;

/// <summary>
/// The table on which a deal lies. Whatever moves, the rules are already behind it: a press never waits, but ends what is shown.
/// </summary>
public partial class UITable
{
    const float Left = 16, Pitch = 88, Top = 112, ColumnTop = 254, CardHeight = 115, CardWidth = 80;
    const float OpenStep = 36, HiddenStep = 20, WasteStep = 40;
    const float MoveTime = 0.08f, BackTime = 0.16f, GatherTime = 0.1f, DealAfter = 0.6f, HintTime = 0.7f;
    const float RiseTime = 0.2f, RiseStep = 0.025f;

    /// The second half of a double click comes down no further from the first. The next card shows already 20 units away.
    const float DoubleClickReach = 16;

    static readonly SKPoint StockAt = new(Left + 6 * Pitch, Top), WasteAt = new(Left + 5 * Pitch, Top);

    /// The four points of the dance: top, right, bottom, left.
    static readonly SKPoint[] ListPos = [new(280, 260), new(530, 510), new(280, 760), new(30, 510)];

    readonly UICard[] cards = new UICard[NUMBER_CARD];
    Compute deal = null!;
    Routine? show;
    int[] run = [];
    SKPoint grip, pressed;

    /// The last press that has changed what lies below it.
    (double Time, SKPoint At) answered = (double.NegativeInfinity, default);
    bool isDragged;

    /// <summary>The player wants something of the table. False keeps the touch from it.</summary>
    public Func<bool> CanPlay { get; set; } = () => true;

    /// <summary>The cards that were lifted shall go to this slot.</summary>
    public Action<int[], int> Played { get; set; } = (_, _) => { };

    public Action Drawn { get; set; } = () => { };

    /// <summary>An open card was touched.</summary>
    public Action Touched { get; set; } = () => { };

    static AudioController Audio => AudioController.Instance;

    public void Initialize(Compute of)
    {
        deal = of;
        for (var value = 0; value < cards.Length; value++)
        {
            var card = cards[value] = AddChild(UICard.CreateInstance());
            card.Value = value;
        }

        felt.TouchBegin.Add(Press);
        felt.TouchMove.Add(Drag);
        felt.TouchEnd.Add(Release);
        stock.TouchBegin.Add(touch =>
        {
            if (Takes(touch))
                Drawn();
        });
        Arrange(0);
    }

    /// <summary>Shows the cards in other pictures.</summary>
    public void Redraw() => Array.ForEach(cards, card => card.Redraw());

    /// <summary>Ends a hint, a deal or the dance, and takes cards out of the player's hand: every card lies where it belongs.</summary>
    public void Settle()
    {
        if (run.Length == 0 && show is not { IsRunning: true })
            return;
        Stop();
        Arrange(0);
    }

    /// <summary>Sends every card to where the rules have it.</summary>
    /// <param name="seconds">How long they take.</param>
    /// <param name="opensLate">Cards turn face up only when all have arrived.</param>
    public void Arrange(float seconds = MoveTime, bool opensLate = true)
    {
        stock.border.Visible = landing.Visible = false;
        foreach (var (card, at, open, order) in Places())
            cards[card].Place(at, open, order, seconds, open && opensLate ? seconds : 0);
    }

    /// <summary>Makes one pack of all cards, ready to be dealt.</summary>
    /// <param name="seconds">How long they take; 0 puts them there.</param>
    public void Gather(float seconds)
    {
        Stop();
        foreach (var card in cards)
            card.Place(StockAt, false, card.Value, seconds);
    }

    /// <summary>Gathers the cards and deals them, column by column.</summary>
    public void ShowDeal()
    {
        Gather(GatherTime);
        Play(Deal());

        IEnumerable<Wait> Deal()
        {
            yield return Wait.Seconds(DealAfter);
            var places = Places().ToDictionary(place => place.Card);
            foreach (var card in deal.Draws.ListCardResult)
                cards[card].Place(StockAt, false, places[card].Order, 0);

            for (var column = 0; column < NUMBER_COLLUM; column++)
            {
                foreach (var (i, card) in deal.Collums[column].Index())
                    cards[card].Place(places[card].At, places[card].Open, places[card].Order, ArrivalOf(i), ArrivalOf(i));
                Audio.PlaySoundSortCard();
                yield return Wait.Seconds(ArrivalOf(column));
            }

            yield return Wait.Seconds(0.1f);
        }

        static float ArrivalOf(int index) => 0.15f + 0.05f * index;
    }

    /// <summary>Shows useful moves one after another: the cards slide there and are back.</summary>
    public void ShowAllHint(List<Hint> hints)
    {
        Settle();
        Play(Show());

        IEnumerable<Wait> Show()
        {
            foreach (var hint in hints)
            {
                Audio.PlayShowHint();
                var to = PlaceIn(hint.ListDes[0], deal.Collums[hint.ListDes[0]].Count);
                foreach (var (i, card) in hint.ListCard.Index())
                {
                    cards[card].IsMarked = true;
                    cards[card].Fly(to + new SKPoint(0, OpenStep * i), HintTime).By(Eases.CubicInOut);
                }

                yield return Wait.Seconds(HintTime + 0.05f);
                foreach (var card in hint.ListCard)
                    cards[card].IsMarked = false;
                Arrange(0);
            }
        }
    }

    /// <summary>No card helps but one of the stock.</summary>
    public void ShowHintDraw()
    {
        Audio.PlayShowHint();
        stock.border.Visible = true;
    }

    /// <summary>Sends the rest to the foundations, one shortly after the other. Until its turn comes each lies where it was.</summary>
    /// <returns>How long that takes.</returns>
    public float ShowAutoWin(int[] order)
    {
        Stop();
        Play(Rise());
        Audio.PlaySoundSortCard();
        return RiseStep * order.Length + RiseTime;

        IEnumerable<Wait> Rise()
        {
            var (begun, places) = (App.Time.Now, Places().ToDictionary(place => place.Card));
            foreach (var (i, card) in order.Index())
            {
                // Some frames see two off: one card's time is no whole number of frames.
                while (App.Time.Now < begun + RiseStep * i)
                    yield return Wait.NextFrame;
                cards[card].Place(places[card].At, true, places[card].Order, RiseTime);
            }
        }
    }

    /// <summary>Celebrates: the cards gather in four piles, kings first, and these turn clockwise with the kings in front.</summary>
    public void ShowAnimationWin(Action then)
    {
        Stop();
        Play(Dance());

        IEnumerable<Wait> Dance()
        {
            for (var i = 0; i < NUMBER_CARD; i++)
            {
                cards[NUMBER_CARD - 1 - i].Place(ListPos[i % 4], true, i, 0.1f);
                Audio.PlaySoundSortCard();
                yield return Wait.Seconds(0.1f);
            }

            foreach (var card in cards)
            {
                var rank = Rank(card.Value);
                card.Fly(ListPos[(4 - Suit(card.Value)) % 4], 1 + 0.01f * SumOf(rank), rank).By(Eases.QuadInOut);
            }

            Audio.PlaySoundSortCard();
            yield return Wait.Seconds(1 + 0.01f * SumOf(King));
            then();
        }

        static int SumOf(int rank) => CardControl.SumNumber(rank);
    }

    /// <summary>Where the next card would lie in a slot that has so many.</summary>
    SKPoint PlaceIn(int slot, int index)
    {
        if (slot >= NUMBER_COLLUM)
            return new(Left + Pitch * (slot - NUMBER_COLLUM), Top);
        var hidden = Math.Min(index, deal.CardFlip[slot]);
        return new(Left + Pitch * slot, ColumnTop + HiddenStep * hidden + OpenStep * (index - hidden));
    }

    IEnumerable<(int Card, SKPoint At, bool Open, int Order)> Places()
    {
        for (var slot = 0; slot < TOTAL_COLLUM; slot++)
            foreach (var (i, card) in deal.Collums[slot].Index())
                yield return (card, PlaceIn(slot, i), slot >= NUMBER_COLLUM || i >= deal.CardFlip[slot], i);
        foreach (var (i, card) in deal.Draws.ListCardResult.Index())
            yield return (card, StockAt, false, i);
        var waste = deal.Draws.ListCardDrawed;
        foreach (var (i, card) in waste.Index())
            yield return (card, WasteAt - new SKPoint(WasteStep * Math.Min(LIMIT_CARDDRAWSHOW - 1, waste.Count - 1 - i), 0), true, i);
    }

    /// <summary>
    /// A press may play. Players double-click cards by habit: the second half isn't meant for what the first has uncovered.
    /// </summary>
    bool Takes(EventContext touch)
    {
        var at = GlobalToLocal(touch.Pointer);
        if (App.Time.RealNow - answered.Time < Stage.DoubleClick && SKPoint.Distance(at, answered.At) < DoubleClickReach)
            return false;
        pressed = at;
        if (CanPlay())
            return true;
        Answer();
        return false;
    }

    /// <summary>The last press has changed what lies there.</summary>
    void Answer() => answered = (App.Time.RealNow, pressed);

    void Press(EventContext touch)
    {
        if (run.Length > 0 || !Takes(touch))
            return;
        Settle();
        stock.border.Visible = false;
        isDragged = false;

        // What counts is where the cards belong, not how far they have come.
        var below = Places().Where(place => SKRect.Create(place.At.X, place.At.Y, CardWidth, CardHeight).Contains(pressed));
        if (below.OrderBy(place => place.Order).ToArray() is not [.., var (card, home, open, _)])
            return;
        if (open && !deal.Draws.IsCovered(card))
            Touched();

        run = deal.Lift(card);
        if (run.Length == 0)
            return;
        touch.CaptureTouch();
        grip = pressed - home;
    }

    void Drag(EventContext touch)
    {
        var at = GlobalToLocal(touch.Pointer);
        if (run.Length == 0 || !isDragged && SKPoint.Distance(at, pressed) < Stage.ClickSlack)
            return;
        isDragged = true;
        foreach (var (i, card) in run.Index())
            cards[card].Follow(at - grip + new SKPoint(0, OpenStep * i), i);
        ShowLanding(DropDestination(run));
    }

    /// <summary>Marks where the lifted cards would lie if the finger let them go now.</summary>
    void ShowLanding(int? slot)
    {
        landing.Visible = slot != null;
        if (slot is not { } to)
            return;
        var at = PlaceIn(to, deal.Collums[to].Count);
        landing.MoveTo(at.X, at.Y);
        landing.Height = landing.InitialHeight + OpenStep * (run.Length - 1);
    }

    void Release()
    {
        if (run.Length == 0)
            return;
        var lifted = run;
        run = [];
        if ((isDragged ? DropDestination(lifted) : deal.TapDestination(lifted)) is { } to)
        {
            // Also a hand that slips double-clicks.
            if (SKPoint.Distance(GlobalToLocal(App.Input.Pointer), pressed) < DoubleClickReach)
                Answer();
            Played(lifted, to);
            return;
        }

        Audio.PlaySoundWrong();
        Arrange(BackTime);
    }

    /// <summary>The slot below the finger that takes the cards. Those hardly moved aside find their place by themselves.</summary>
    int? DropDestination(int[] lifted)
    {
        var first = cards[lifted[0]];
        var at = new SKPoint(first.X, first.Y) + grip;
        var slots = deal.Destinations(lifted);
        foreach (var slot in slots)
        {
            var place = PlaceIn(slot, 0);
            var isBeside = MathF.Abs(at.X - place.X - CardWidth / 2) <= Pitch / 2 + 4;
            if (isBeside && (slot >= NUMBER_COLLUM ? at.Y < place.Y + 1.5f * CardHeight : at.Y > place.Y - CardHeight / 2))
                return slot;
        }
        return MathF.Abs(first.X - first.Home.X) <= CardWidth / 2 ? deal.FirstDestination(lifted) : null;
    }

    void Play(IEnumerable<Wait> steps) => show = App.Routines.Start(steps, this);

    void Stop()
    {
        show?.Stop();
        run = [];
        Array.ForEach(cards, card => card.IsMarked = false);
        stock.border.Visible = landing.Visible = false;
    }
}
