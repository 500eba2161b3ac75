namespace Parlour.UI.Common;

/// <summary>Small tiles that fly out from behind a card and come to rest on the table around it.</summary>
public partial class UITossedTiles
{
    const float Longest = 0.9f, Arc = 160;

    /// <summary>Throws them all from one point to the places that the layout gives them.</summary>
    public void Toss(SKPoint from, float delay)
    {
        for (var i = 0; i < NumChildren; i++)
        {
            var tile = GetChildAt(i);
            var (end, turn) = (new SKPoint(tile.X, tile.Y), tile.Rotation);
            // Some are thrown harder than others, so they don't land as one.
            var force = 1 - i % 4 * 0.12f;
            void Fly(float t)
            {
                tile.MoveTo(from.X + (end.X - from.X) * t, from.Y + (end.Y - from.Y) * t - Arc * force * 4 * t * (1 - t));
                tile.Rotation = turn + 400 * force * (1 - t);
            }
            Fly(0);
            Tween.Run(Fly, Longest * force).After(delay).By(Eases.SineOut).Unscaled().For(tile);
        }
    }
}
