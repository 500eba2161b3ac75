using System.Collections.Concurrent;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Material.Icons;
using SkiaSharp;
using Svg.Skia;

namespace Parlour.Engine;

/// <summary>
/// Pictures by address: "pictures/flow" is an SVG file, "pictures/logo#emblem" one group of it, "icon:Lock" an icon.
/// An SVG file's classes "fill-NAME" and "stroke-NAME" take the palette's colour "FILE.NAME", or else "picture.NAME".
/// </summary>
public static partial class Pictures
{
    /// <summary>A drawn picture: its size in its own units, and how to paint it into a rectangle.</summary>
    public sealed record Picture(SKSize Size, SKPicture? Vector, SKPath? Icon);

    static readonly ConcurrentDictionary<(string, string), Picture?> Loaded = [];

    /// So many stages full of drawn pictures are kept: the fullest screen needs half as many.
    const float MostStages = 4;

    /// <summary>The pictures of one run, drawn at the sizes in which they stand on its screen.</summary>
    sealed class Drawn : IDisposable
    {
        public readonly KeptImages<(Picture, int, int, SKColor)> Images = new();

        public void Dispose() => Images.Dispose();
    }

    /// <summary>Reads a picture in a palette's colours; null, with a line in the log, when there is none.</summary>
    public static Picture? Get(string address, Palette palette)
    {
        var picture = Loaded.GetOrAdd((address, address.StartsWith("icon:") ? "" : palette.Name), _ => Load(address, palette));
        if (picture == null)
            Trouble.NoteOnce();
        return picture;
    }

    /// <summary>
    /// The first pictures cost a tenth of a second, so the start reads a few beside everything else. They have the colours of the
    /// first palette; with another one they are read again, but then that is quick.
    /// </summary>
    public static void WarmUp(params string[] addresses) => WarmUp(Palette.All.Values.First(), addresses);

    /// <summary>Reads what will be wanted in the middle of a motion, where it would cost a frame.</summary>
    public static void WarmUp(Palette palette, params string[] addresses) =>
        Task.Run(() => Array.ForEach(addresses, address => Get(address, palette)));

    /// <summary>Lets go of everything that was drawn. Another size of the window needs all of it anew.</summary>
    internal static void ForgetDrawn() => App.One<Drawn>().Dispose();

    /// <summary>Lets go of everything that was read and drawn; it is read again when it is needed.</summary>
    public static void Forget()
    {
        ForgetDrawn();
        Loaded.Clear();
    }

    /// <summary>
    /// Draws a picture into a rectangle. Vectors are kept as an image of the size at which they stand on screen, which
    /// draws many times as fast.
    /// </summary>
    public static void Draw(Painter painter, Picture picture, SKRect into, Color color, bool multiply)
    {
        var canvas = painter.Canvas;
        if (picture.Icon != null)
        {
            canvas.Save();
            canvas.Translate(into.Left, into.Top);
            canvas.Scale(into.Width / picture.Size.Width, into.Height / picture.Size.Height);
            canvas.DrawPath(picture.Icon, painter.Fill(color));
            canvas.Restore();
            return;
        }

        if (into.Width <= 0 || into.Height <= 0)
            return;
        // What stands there smaller than its own size is kept smaller too: drawn from a large picture it would be slow and rough.
        var (matrix, share) = (canvas.TotalMatrix, 1f);
        var shown = MathF.Sqrt(MathF.Abs(matrix.ScaleX * matrix.ScaleY - matrix.SkewX * matrix.SkewY)) / painter.Scale;
        while (shown < share * 0.6f && share > 0.1f)
            share /= 2;

        var image = Render(picture, into.Size, painter.Scale * share, multiply ? color.In(painter.Palette) : null);
        if (share == 1)
            painter.Draw(image, into.Location);
        else
            canvas.DrawImage(image, into, new SKSamplingOptions(SKFilterMode.Linear), painter.Fill(SKColors.White));
    }

    /// <summary>
    /// A vector picture as an image for a size on the stage, perhaps tinted, kept for the next time. Ask for it at each drawing.
    /// </summary>
    public static SKImage Render(Picture picture, SKSize size, float scale, SKColor? tint = null)
    {
        var (width, height) = ((int)MathF.Ceiling(size.Width * scale), (int)MathF.Ceiling(size.Height * scale));
        var images = App.One<Drawn>().Images;
        var key = (picture, width, height, tint ?? SKColors.White);
        if (images.Find(key) is { } image)
            return image;
        var made = Bands.Make(width, height, canvas =>
        {
            canvas.Scale(width / picture.Size.Width, height / picture.Size.Height);
            canvas.DrawPicture(picture.Vector!);
            if (tint is { } color)
                canvas.DrawColor(color, SKBlendMode.Modulate);
        });
        return images.Keep(key, made, MostStages, Math.Max(scale, App.Stage.PixelsAUnit ?? 1));
    }

    static Picture? Load(string address, Palette palette)
    {
        try
        {
            if (address.StartsWith("icon:"))
            {
                var data = MaterialIconDataProvider.GetData(Enum.Parse<MaterialIconKind>(address[5..]));
                return new(new(24, 24), null, SKPath.ParseSvgPathData(data));
            }
            var parts = address.Split('#');
            if (Resources.File(parts[0], ".svg") is { } file)
                return LoadSvg(File.ReadAllText(file), Path.GetFileNameWithoutExtension(file), parts.ElementAtOrDefault(1), palette);
        }
        catch (Exception failure)
        {
            Log.Error($"The picture {address} can't be read", failure);
            return null;
        }

        Log.Error($"There is no picture {address}.");
        return null;
    }

    static Picture LoadSvg(string text, string file, string? group, Palette palette)
    {
        if (!string.IsNullOrEmpty(group))
            text = Pick(text, group);
        text = Tag().Replace(text, tag => Recolor(tag.Value, file, palette));
        var picture = new SKSvg().FromSvg(text) ?? throw new FormatException("it holds no picture");
        var box = ViewBox().Match(text);
        return new(box.Success ? new(Number(box, 3), Number(box, 4)) : picture.CullRect.Size, picture, null);
    }

    static float Number(Match match, int group) =>
        float.Parse(match.Groups[group].Value, System.Globalization.CultureInfo.InvariantCulture);

    /// <summary>Keeps one group of a file. Its attribute data-box says which part of the sheet it fills.</summary>
    static string Pick(string text, string id)
    {
        var svg = XDocument.Parse(text).Root!;
        var wanted = svg.Descendants()
            .FirstOrDefault(e => (string?)e.Attribute("id") == id) ?? throw new FormatException($"it has no group \"{id}\"");
        if ((string?)wanted.Attribute("data-box") is { } box)
            svg.SetAttributeValue("viewBox", box);
        svg.Elements().Where(e => e.Name.LocalName != "defs" && e != wanted && !e.Descendants().Contains(wanted)).Remove();
        return svg.ToString(SaveOptions.DisableFormatting);
    }

    static string Recolor(string tag, string file, Palette palette)
    {
        foreach (Match part in ColorClass().Matches(tag))
        {
            var (kind, name) = (part.Groups[1].Value, part.Groups[2].Value);
            var token = new[] { $"{file}.{name}", $"picture.{name}", name }.FirstOrDefault(palette.Has);
            if (token != null)
                tag = Regex.Replace(tag, $"(?<=\\s){kind}=\"[^\"]*\"", $"{kind}=\"{palette[token].ToString().Remove(1, 2)}\"");
        }
        return tag;
    }

    [GeneratedRegex("<[a-zA-Z][^>]*class=[^>]*>")]
    private static partial Regex Tag();

    [GeneratedRegex("\\b(fill|stroke)-([a-zA-Z0-9]+)(?=[\\s\"])")]
    private static partial Regex ColorClass();

    [GeneratedRegex("viewBox=\"\\s*([-\\d.]+)[\\s,]+([-\\d.]+)[\\s,]+([-\\d.]+)[\\s,]+([-\\d.]+)")]
    private static partial Regex ViewBox();
}
