using SkiaSharp;

namespace Parlour.Engine;

/// <summary>Lets a list fade out at its upper and lower edge, as far as there is more behind them.</summary>
static class FadingEdges
{
    public const float Longest = 20;

    /// <param name="painter">Draws in the coordinates of the list's content.</param>
    /// <param name="damage">What has to be drawn.</param>
    /// <param name="view">The part of the content that shows.</param>
    /// <param name="above">How much more there is above it.</param>
    /// <param name="below">How much there is below.</param>
    /// <param name="draw">Draws the content, as far as it reaches into a rectangle.</param>
    public static void Draw(Painter painter, SKRect damage, SKRect view, float above, float below, Action<Painter, SKRect> draw)
    {
        var canvas = painter.Canvas;
        var (matrix, seen) = (canvas.TotalMatrix, canvas.DeviceClipBounds);
        var (top, bottom) = (Line(view.Top), Line(view.Bottom));
        var (first, last) = (Line(view.Top + Math.Clamp(above, 0, Longest)), Line(view.Bottom - Math.Clamp(below, 0, Longest)));

        canvas.Save();
        if (first > top || last < bottom)
        {
            canvas.SetMatrix(SKMatrix.Identity);
            canvas.ClipRect(new(seen.Left, first > top ? first : seen.Top, seen.Right, last < bottom ? last : seen.Bottom));
            canvas.SetMatrix(matrix);
        }
        draw(painter, damage);
        canvas.Restore();
        Fade(top, first, y => y - top);
        Fade(last, bottom, y => bottom - y);

        int Line(float y) => (int)Painter.Whole(matrix.MapPoint(0, y).Y);

        // One strength for each line of pixels: a gradient over the strip takes five times as long.
        void Fade(int from, int to, Func<float, float> way)
        {
            var place = SKRectI.Intersect(seen, new(seen.Left, from, seen.Right, to));
            if (place.Width * place.Height == 0)
                return;
            using var strip = Capture(place);
            using var paint = new SKPaint();
            canvas.Save();
            canvas.SetMatrix(SKMatrix.Identity);
            for (var y = place.Top; y < place.Bottom; y++)
            {
                canvas.Save();
                canvas.ClipRect(new(place.Left, y, place.Right, y + 1));
                paint.Color = SKColors.White.WithAlpha((byte)(255 * way(y + 0.5f) / (to - from)));
                canvas.DrawImage(strip, place.Left, place.Top, new SKSamplingOptions(SKFilterMode.Nearest), paint);
                canvas.Restore();
            }
            canvas.Restore();
        }

        SKImage Capture(SKRectI place)
        {
            var (scale, screen) = (painter.Scale, painter.Screen);
            var area = SKRect.Create(screen.Left + place.Left / scale, screen.Top + place.Top / scale, place.Width / scale,
                place.Height / scale);
            return Bands.Make(place.Width, place.Height, inner =>
            {
                inner.Translate(-place.Left, -place.Top);
                inner.Concat(matrix);
                using var apart = new Painter(inner, scale, area) { Palette = painter.Palette, Alpha = painter.Alpha };
                draw(apart, area);
            });
        }
    }
}
