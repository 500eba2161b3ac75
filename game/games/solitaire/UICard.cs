using Parlour.Solitaire;

namespace Parlour.UI.Solitaire;

/// <summary>A card on the table. It finds its way by itself; the rules have long gone on.</summary>
public partial class UICard
{
    const float TurnTime = 0.04f;

    static readonly string[] Suits = ["heart", "diamond", "spade", "club"];

    Tween? way, turn;
    int layer;

    public int Value { get; set; }

    /// <summary>Where it lies, or will as soon as it has arrived.</summary>
    public SKPoint Home { get; private set; }

    /// <summary>It lies face up, or soon will.</summary>
    public bool IsOpen { get; private set; }

    public bool IsMarked { set => border.Visible = value; }

    /// <summary>The address of a card's face.</summary>
    public static string Face(int card, int set)
    {
        var rank = SoliteGameData.Rank(card) switch { 0 => "A", 10 => "J", 11 => "Q", 12 => "K", var number => $"{number + 1}" };
        return $"{Faces(set)}{Suits[SoliteGameData.Suit(card)]}-{rank}";
    }

    /// <summary>What the addresses of all faces of a set begin with.</summary>
    public static string Faces(int set) => $"pictures/boards/card{(set == 0 ? "" : set + 1)}-";

    public static string Back(int index) => $"pictures/boards/card-back{(index == 0 ? "" : index + 1)}";

    /// <summary>Shows the side that lies up, in the player's choice of pictures.</summary>
    public void Redraw() => face.Address =
        IsOpen ? Face(Value, Look.Faces.Shown) : Back(Look.Backs.Shown);

    /// <summary>Gives the card its place. It goes there, and turns over on the way if it must.</summary>
    /// <param name="home">The place.</param>
    /// <param name="open">It lies face up there.</param>
    /// <param name="order">How high it lies among the others.</param>
    /// <param name="seconds">How long it takes; 0 puts it there.</param>
    /// <param name="turnAfter">When it turns over, if it must.</param>
    public void Place(SKPoint home, bool open, int order, float seconds, float turnAfter = 0)
    {
        held.Visible = false;
        var isThere = Home == home && new SKPoint(X, Y) == home;
        (Home, layer) = (home, order);
        if (isThere || seconds == 0)
            Arrive();
        else
            Fly(home, seconds).By(Eases.CubicOut).OnComplete(Arrive);
        Turn(open, seconds == 0, turnAfter);
    }

    /// <summary>Goes somewhere over all others, and stays above them.</summary>
    /// <param name="order">How high it lies among those that fly, if that changes.</param>
    public Tween Fly(SKPoint to, float seconds, int? order = null)
    {
        way?.Kill();
        layer = order ?? layer;
        SortingOrder = 200 + layer;
        return way = Tween.To(() => new SKPoint(X, Y), at => MoveTo(at.X, at.Y), to, seconds).For(this);
    }

    /// <summary>Follows the finger.</summary>
    public void Follow(SKPoint at, int order)
    {
        way?.Kill();
        SortingOrder = 400 + order;
        held.Visible = true;
        MoveTo(at.X, at.Y);
    }

    void Arrive()
    {
        way?.Kill();
        MoveTo(Home.X, Home.Y);
        SortingOrder = layer + 1;
    }

    void Turn(bool open, bool atOnce, float delay)
    {
        if (IsOpen == open && !atOnce)
            return;
        turn?.Kill();
        if (atOnce)
        {
            (IsOpen, ScaleX) = (open, 1);
            Redraw();
            return;
        }

        IsOpen = open;
        var isTurned = false;
        turn = Tween.Run(t =>
        {
            ScaleX = Math.Max(0.02f, MathF.Abs(1 - 2 * t));
            if (t < 0.5f || isTurned)
                return;
            isTurned = true;
            Redraw();
        }, 2 * TurnTime).By(Eases.Linear).After(delay).For(this);
    }
}
