/*
 * Lets thirteen crowns grow at scattered points round a start and then fly to a target; each
 * disposes itself on arrival, so the caller has nothing to clean up.
 */
namespace Parlour.Chess;

/// <summary>Crowns that were won fly to where they are counted.</summary>
public static class CoinAnim
{
    const int Count = 13;
    const float SpreadX = 34, SpreadY = 14, Seconds = 1, GrowTime = 0.2f, Size = 34;

    /// <param name="parentRect">What they fly across.</param>
    /// <param name="from">Round this point they grow.</param>
    /// <param name="stopAnimRect">Where they end.</param>
    public static void Fly(Component parentRect, SKPoint from, Element stopAnimRect)
    {
        var to = parentRect.GlobalToLocal(stopAnimRect.LocalToGlobal(stopAnimRect.Area)).Location;
        for (var i = 0; i < Count; i++)
        {
            // The root spreads the crowns evenly over the ellipse: a draw of 0.25 gives 0.5 of the
            // radius, within which a quarter of the area lies. Without it they would crowd at the
            // centre.
            var (angle, far) = (Random.Shared.NextSingle() * MathF.Tau, MathF.Sqrt(Random.Shared.NextSingle()));
            var start = from + new SKPoint(MathF.Cos(angle) * far * SpreadX - Size / 2, MathF.Sin(angle) * far * SpreadY - Size / 2);
            var crown = parentRect.AddChild(new Picture { Address = "pictures/boards/chess-crown", Touchable = false });
            crown.Resize(Size, Size);
            Tween.Run(t => crown.Show(t >= 1 ? null : new(Scale: t)), GrowTime).Unscaled().For(crown);
            Tween.Run(t => crown.MoveTo(start.X + (to.X - start.X) * t, start.Y + (to.Y - start.Y) * t), Seconds)
                .By(Eases.CubicIn).Unscaled().For(crown).OnComplete(crown.Dispose);
        }
    }
}
