using System.Numerics;
using Parlour.Ludo;

namespace Parlour.UI.Ludo;

/// <summary>A token on the board. It walks, hops and makes room by itself; the rules have long gone on.</summary>
public partial class UIToken
{
    /// The board's own measure, a little enlarged to fill its tile.
    const float ScreenAdaption = 1.05f, Unit = 38 / ScreenAdaption / GlobalStorage.Pitch;

    const float BaseScale = 1.1f, HopHeight = 8, PartingTime = 0.12f, HomingTime = 0.5f;

    /// Where tokens stand one behind the other. Alone it stands before all others of its square, and walking before everybody. Each row
    /// of the board needs layers for tokens that can be chosen, and for those behind them.
    const int Alone = 9, LayersOfRow = 2 * Alone + 1, HighestLayer = 1000;

    static readonly Ease Swell = new Curve((0, 1), (0.5f, 1.3f), (1, 1)) { RestsAtKeys = true };

    OfflineTokenHandler token = null!;
    Vector2 at, offset, nextOffset;
    float room = 1, size = 1, pulse = 1, hop;
    int layer = Alone, nextLayer = Alone;
    bool isOffered, isWalking, isFleeing;
    Tween? gliding, parting, turning;

    /// <summary>Its way back to the base, which goes on beside the game.</summary>
    public Routine? Retreat { get; set; }

    /// <summary>A press may choose it. Tab passes over all others.</summary>
    public bool CanBeChosen { set => (Touchable, IsSpent) = (value, !value); }

    /// <summary>It can be chosen: it stands large, and now and then its ring turns.</summary>
    public bool IsOffered
    {
        set
        {
            if (isOffered == value)
                return;
            (isOffered, tokenAnimChip.Visible, tokenAnimChip.Rotation) = (value, value, 0);
            turning?.Kill();
            turning = value ? Tween.Run(t => tokenAnimChip.Rotation = 180 * t, 4).By(Eases.Early(0.125f)).Loop(-1).For(this) : null;
            MakeRoom();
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
        parting?.Kill();
        (at, hop, isFleeing) = (token.PointOf(index), 0, false);
        (offset, size, layer) = (nextOffset, room, nextLayer) = (Vector2.Zero, 1, Alone);
        Place();
    }

    /// <summary>Takes its share of a square.</summary>
    /// <param name="place">Which of them it is.</param>
    /// <param name="count">How many stand there. More than eight keep their places.</param>
    /// <param name="areAlike">They have one colour. Before they part, nobody sees which of them goes to the front.</param>
    public void Stack(int place, int count, bool areAlike = false)
    {
        room = count == 1 ? 1 : 1 - count / 13f;
        if (count - 2 < GlobalStorage.TogetherAdjustmentPosition.Length)
            (nextOffset, nextLayer) = count == 1 ? (Vector2.Zero, Alone)
                : (GlobalStorage.TogetherAdjustmentPosition[count - 2][place], place + 1);
        if (areAlike)
            layer = nextLayer;
        MakeRoom();
    }

    /// <summary>
    /// Takes the place and the size that it has now. Until all have parted, whoever came last stays in front: it would seem to change
    /// its colour.
    /// </summary>
    void MakeRoom()
    {
        var (from, start, end) = (offset, size, isOffered ? 1 : room);
        parting?.Kill();
        parting = Tween.Run(t =>
        {
            (offset, size) = (Vector2.Lerp(from, nextOffset, t), float.Lerp(start, end, t));
            Place();
        }, PartingTime).For(this).OnComplete(() =>
        {
            layer = nextLayer;
            Place();
        });
    }

    /// <summary>Leaves its square to whoever has caught it, and runs behind all others.</summary>
    public void Flee()
    {
        isFleeing = true;
        Stack(0, 1);
    }

    /// <summary>Comes home from wherever it is, straight over the board.</summary>
    public void FlyHome()
    {
        Retreat?.Stop();
        isFleeing = false;
        Stack(0, 1);
        Step(OfflineTokenHandler.FINAL_POSITION, HomingTime, ease: Eases.QuadInOut);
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
        // It grows into its base, and out of it.
        var inBase = Math.Max(0, 1 - Vector2.Distance(at, token.PointOf(OfflineTokenHandler.START_POSITION)) / GlobalStorage.Pitch);
        SetScale(float.Lerp(size, BaseScale, inBase) * pulse);

        // Whoever stands nearer to the player hides those behind.
        var row = (int)MathF.Round(7 - at.Y / GlobalStorage.Pitch);
        // On a shared square those that can be chosen stand before the others.
        SortingOrder = isWalking ? HighestLayer : LayersOfRow * row + (isFleeing ? 0 : isOffered ? Alone + layer : layer);
    }
}
