using SkiaSharp;

namespace Parlour.Engine;

/// <summary>Drawn pictures, kept for the next time. When they take too much room, those go that nobody has drawn for longest.</summary>
sealed class KeptImages<TKey> : IDisposable where TKey : notnull
{
    sealed class Kept(SKImage image)
    {
        public SKImage Image => image;
        public long Pixels => (long)image.Width * image.Height;
        public long LastUse;
    }

    readonly Dictionary<TKey, Kept> kept = [];
    long pixels, uses;

    public SKImage? Find(TKey key)
    {
        if (!kept.TryGetValue(key, out var found))
            return null;
        found.LastUse = ++uses;
        return found.Image;
    }

    /// <param name="key">Tells it apart from all others.</param>
    /// <param name="image">It ends when its place is needed, so ask for it again at each drawing.</param>
    /// <param name="most">So many pixels all of them may have, in stages at their scale: a dense screen needs more.</param>
    /// <param name="scale">Pixels a stage unit.</param>
    public SKImage Keep(TKey key, SKImage image, float most, float scale)
    {
        var added = new Kept(image) { LastUse = ++uses };
        pixels += added.Pixels;

        var room = most * Root.DesignWidth * Root.DesignHeight * scale * scale;
        foreach (var (oldKey, old) in pixels > room ? kept.OrderBy(pair => pair.Value.LastUse).ToArray() : [])
        {
            if (pixels <= room)
                break;
            kept.Remove(oldKey);
            pixels -= old.Pixels;
            old.Image.Dispose();
        }

        kept[key] = added;
        return image;
    }

    public void Dispose()
    {
        foreach (var old in kept.Values)
            old.Image.Dispose();
        kept.Clear();
        pixels = 0;
    }
}
