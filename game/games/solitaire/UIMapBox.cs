/*
 * Shows one map of ten levels and the belt that joins them. Initialize must run before Fill: it
 * collects the buttons, draws the belt through their centres and binds each button once. Fill then
 * turns the same buttons to another map by moving first, which the bound functions read only when
 * called, so nothing has to be bound again.
 */
using Parlour.Solitaire;

namespace Parlour.UI.Solitaire;

/// <summary>One map: ten levels, with a belt from each to the next.</summary>
public partial class UIMapBox
{
    sealed class Belt(SKPoint[] way) : IDrawable
    {
        public SKRect Bounds => new(0, 0, 640, 850);

        public void Draw(Painter painter)
        {
            using var builder = new SKPathBuilder();
            builder.MoveTo(way[0]);

            for (var i = 1; i < way.Length; i++)
            {
                var (from, to) = (way[i - 1], way[i]);
                if (i == way.Length - 1)
                {
                    // To the goal it comes round from the side.
                    builder.CubicTo(from.X + 130, from.Y + 130, from.X, to.Y, to.X, to.Y);
                    break;
                }

                // Where the way turns back, it swings out.
                var swing = MathF.Abs(from.X - to.X) < 100 ? from.X > Bounds.MidX ? 130 : -130 : 0;
                // Both control points keep the height of their end, so the belt leaves and arrives
                // level: from X 100 to 400 they lie at 200 and 300. With both ends at X 500 the
                // swing puts them at 630, and the belt bulges to the right.
                builder.CubicTo(from.X + swing + (to.X - from.X) / 3, from.Y, to.X + swing - (to.X - from.X) / 3, to.Y, to.X, to.Y);
            }

            using var path = builder.Detach();
            // The light line is drawn first and 2 units lower, so the slot line on top leaves only
            // its lower edge to be seen.
            painter.Canvas.Translate(0, 2);
            painter.Canvas.DrawPath(path, painter.Line("@groundHi", 26));
            painter.Canvas.Translate(0, -2);
            painter.Canvas.DrawPath(path, painter.Line("@slot", 26));

            var stitches = painter.Line("@groundFaint", 4);
            using var dashes = SKPathEffect.CreateDash([5, 14], 0);
            stitches.PathEffect = dashes;
            painter.Canvas.DrawPath(path, stitches);
            // The paint comes from the painter, so it must let go of the dashes before they are
            // disposed of here.
            stitches.PathEffect = null;
        }
    }

    /// The level to play is a little larger than the others.
    const float NextScale = 1.14f;

    UILevel[] levels = [];
    int first;

    /// <param name="bind">Lets a button play the level that it shows.</param>
    public void Initialize(Action<Button, Func<int>> bind)
    {
        levels = [level0, level1, level2, level3, level4, level5, level6, level7, level8, level9];
        belt.Content = new Belt([.. levels.Select(level => new SKPoint(level.X + level.Width / 2, level.Y + level.Height / 2))]);
        foreach (var (i, level) in levels.Index())
            bind(level, () => first + i);
    }

    public void Fill(int map, SoluteProgress progress)
    {
        first = (map - 1) * SoluteProgress.LevelPerMap;
        levels[^1].back.Address = UICard.Back(Look.Backs.Shown);
        foreach (var (i, level) in levels.Index())
        {
            var data = progress.AllMapData[first + i];
            level.Title = $"{first + i + 1}";
            // The lock is asked first, as a locked level may have no score either; an open one
            // without a score is the one to play.
            level.state.SelectedPage = data.IsLock ? "locked" : data.Score == 0 ? "next" : "open";
            level.IsLead = level.state.SelectedPage == "next";
            // The buttons serve every map, so the others must be set back to 1.
            level.SetScale(level.IsLead ? NextScale : 1);
            Picture[] stars = [level.star0, level.star1, level.star2];
            foreach (var (place, star) in stars.Index())
                star.Color = place < data.Star ? "@solitaire.lacquer" : "@picture.slot";
        }
    }
}
