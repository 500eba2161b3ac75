/*
 * Renders a clip to samples, writes them as a WAV file and then measures the same samples for the
 * printed line. The sizes in the header are worked out from the sample count, so the whole clip is
 * rendered first.
 */
namespace Parlour.Tools;

/// <summary>Writes a sound as a file that any player opens, and says how long and how loud it is.</summary>
static class Listen
{
    public static int Run(string name, string file)
    {
        var path = "Sound/" + name;
        var clip = Resources.Sound(path)
            ?? throw new ArgumentException(Resources.Has(path) ? $"\"{name}\" can't be played." : $"There is no sound \"{name}\".");
        var samples = clip.Render();
        using (var writer = new BinaryWriter(File.Create(file)))
        {
            const int header = 36, bytes = 2;
            writer.Write("RIFF"u8);
            // This size leaves out the first eight bytes of the file: 1000 samples give 36 + 2000
            // = 2036.
            writer.Write(header + samples.Length * bytes);
            writer.Write("WAVEfmt "u8);
            // Plain samples in one channel.
            writer.Write(16);
            writer.Write((short)1);
            writer.Write((short)1);
            writer.Write(Clip.Rate);
            // Bytes per second, then bytes per sample, then bits per sample: all follow from the
            // two bytes of a sample.
            writer.Write(Clip.Rate * bytes);
            writer.Write((short)bytes);
            writer.Write((short)(bytes * 8));
            writer.Write("data"u8);
            writer.Write(samples.Length * bytes);
            foreach (var sample in samples)
                writer.Write(sample);
        }

        var levels = Array.ConvertAll(samples, sample => (double)sample / short.MaxValue);
        // The average is the root of the mean square, as a plain mean would let positive and
        // negative samples cancel out.
        var (peak, power) = (levels.Max(Math.Abs), Math.Sqrt(levels.Average(level => level * level)));
        Console.WriteLine($"{file}: {clip.Length:0.00} s, peak {peak:0.00}, on average {power:0.000}");
        return 0;
    }
}
