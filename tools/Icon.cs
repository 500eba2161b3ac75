/*
 * Builds an icon file by hand: a header, a table with one row for each size, then the PNG pictures
 * in the same order. The table holds each picture's length and position, so all pictures are
 * encoded before the first byte is written.
 */
namespace Parlour.Tools;

/// <summary>Writes the logo as the icon that Windows shows for the program's file.</summary>
static class Icon
{
    static readonly int[] Sizes = [256, 64, 48, 32, 24, 16];

    public static int Run(string file)
    {
        using var app = Preview.Start();
        var emblem = Pictures.Get("pictures/logo#emblem", App.Stage.Palette)!;
        var pictures = Array.ConvertAll(Sizes, size =>
        {
            using var data = Pictures.Render(emblem, new(size, size), 1).Encode(SKEncodedImageFormat.Png, 100);
            return data.ToArray();
        });

        // The types matter, as BinaryWriter writes a short as two bytes and an int as four.
        const short icon = 1, planes = 1, bits = 32;
        const int head = 6, row = 16;
        using var writer = new BinaryWriter(File.Create(file));
        writer.Write((short)0);
        writer.Write(icon);
        writer.Write((short)Sizes.Length);
        // Pictures start right after the table: with six sizes the first is at 6 + 16 * 6 = 102.
        var at = head + row * Sizes.Length;
        foreach (var (size, picture) in Sizes.Zip(pictures))
        {
            // 256 doesn't fit into a byte and is written as 0.
            writer.Write([(byte)size, (byte)size, 0, 0]);
            writer.Write(planes);
            writer.Write(bits);
            writer.Write(picture.Length);
            writer.Write(at);
            at += picture.Length;
        }

        foreach (var picture in pictures)
            writer.Write(picture);
        return 0;
    }
}
