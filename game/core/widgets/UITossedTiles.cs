namespace Parlour.UI.Common;

/// <summary>Small tiles that fly out from behind a card, sink past it and are gone.</summary>
public partial class UITossedTiles
{
    const float Flight = 0.9f, Longest = 2.4f, Arc = 160, Depth = 280;

    static readonly SKPoint From = new(Root.DesignWidth / 2, 480);

    /// <summary>Throws them all from behind the card once it has landed, past the places that the layout gives them.</summary>
    public void Toss()
    {
        for (var i = 0; i < NumChildren; i++)
        {
            var tile = GetChildAt(i);
            var (end, turn) = (new SKPoint(tile.X, tile.Y), tile.Rotation);
            // Some are thrown harder than others, so they don't fly as one.
            var force = 1 - i % 4 * 0.12f;
            void Fly(float gone)
            {
                var t = Eases.SineOut(Math.Min(1, gone * Longest / Flight));
                tile.MoveTo(From.X + (end.X - From.X) * t,
                    From.Y + (end.Y - From.Y) * t - Arc * force * 4 * t * (1 - t) + Depth * gone * gone);
                tile.Rotation = turn + 400 * force * (1 - t) - 120 * gone;
                tile.Alpha = Math.Min(1, 3 * (1 - gone));
            }
            Fly(0);
            Tween.Run(Fly, Longest * force).After(FinishWindow.LandsAfter).By(Eases.Linear).Unscaled().For(tile);
        }
    }
}
