using System.Numerics;
using Parlour.Ludo;

namespace Parlour.UI.Ludo;

/// <summary>A token on the board. It walks, hops and makes room by itself; the rules have long gone on.</summary>
public partial class UIToken
{
    /// The board's own measure, a little enlarged to fill its tile.
    const float ScreenAdaption = 1.05f, Unit = 38 / ScreenAdaption / GlobalStorage.Pitch;

    const float BaseScale = 1.1f, HopHeight = 8;

    /// Where tokens stand one behind the other. Alone it stands before all others of its square, and walking before everybody.
    const int Alone = 9, HighestLayer = 1000;

    static readonly Ease Swell = new Curve((0, 1), (0.5f, 1.3f), (1, 1)) { RestsAtKeys = true };

    OfflineTokenHandler token = null!;
    Vector2 at, offset;
    float room = 1, pulse = 1, hop;
    int layer = Alone;
    bool isOffered, isWalking;
    Tween? gliding, turning;

    /// <summary>Its way back to the base, which goes on beside the game.</summary>
    public Routine? Retreat { get; set; }

    /// <summary>It can be chosen: it stands large, and now and then its ring turns.</summary>
    public bool IsOffered
    {
        set
        {
            (isOffered, tokenAnimChip.Visible, tokenAnimChip.Rotation) = (value, value, 0);
            turning?.Kill();
            turning = value ? Tween.Run(t => tokenAnimChip.Rotation = 180 * t, 4).By(Eases.Early(0.125f)).Loop(-1).For(this) : null;
            Place();
        }
    }

    /// <summary>It goes before all others.</summary>
    public bool IsWalking
    {
        set
        {
            isWalking = value;
            Place();
        }
    }

    /// <summary>A point of the board in the units of the screen, from the board's top left corner.</summary>
    public static SKPoint OnBoard(Vector2 point) => new(285 + point.X * Unit * ScreenAdaption, 285 - point.Y * Unit * ScreenAdaption);

    public void Belong(OfflineTokenHandler to)
    {
        token = to;
        color.SelectedIndex = to.myPlayer.myTokensColor;
        Put(OfflineTokenHandler.START_POSITION);
    }

    /// <summary>Stands in a place of its way, alone.</summary>
    public void Put(int index)
    {
        gliding?.Kill();
        (at, hop) = (token.PointOf(index), 0);
        Stack(0, 1);
    }

    /// <summary>Takes its share of a square.</summary>
    /// <param name="place">Which of them it is.</param>
    /// <param name="count">How many stand there. More than eight keep their places.</param>
    public void Stack(int place, int count)
    {
        room = count == 1 ? 1 : 1 - count / 13f;
        if (count - 2 < GlobalStorage.TogetherAdjustmentPosition.Length)
            (offset, layer) = count == 1 ? (Vector2.Zero, Alone) : (GlobalStorage.TogetherAdjustmentPosition[count - 2][place], place + 1);
        Place();
    }

    /// <summary>Goes over to another place of its way.</summary>
    public void Step(int to, float seconds, bool hops = false, Ease? ease = null)
    {
        gliding?.Kill();
        var (from, end) = (at, token.PointOf(to));
        gliding = Tween.Run(t =>
        {
            at = Vector2.Lerp(from, end, t);
            hop = hops ? HopHeight * MathF.Sin(MathF.PI * t) : 0;
            Place();
        }, seconds).By(ease ?? Eases.Linear).For(this);
    }

    /// <summary>Swells for a moment, as it comes down.</summary>
    public void Pulse() => Tween.Run(t =>
    {
        pulse = Swell(t);
        Place();
    }, 0.1f).By(Eases.Linear).For(this);

    void Place()
    {
        var point = OnBoard(at + offset);
        MoveTo(point.X, point.Y - hop);
        var isInBase = token.currentPositionIndex == OfflineTokenHandler.START_POSITION && !isWalking;
        SetScale((isInBase ? BaseScale : isOffered ? 1 : room) * pulse);

        // Whoever stands nearer to the player hides those behind.
        var row = (int)MathF.Round(7 - at.Y / GlobalStorage.Pitch);
        SortingOrder = isWalking ? HighestLayer : 10 * row + layer;
    }
}
