/*
 * Checks the tuning and loudness of synthesized strings, and how playing voices move from one
 * speaker to another. The first test renders notes into samples and measures them with Phase; the
 * second needs an app but no audio device.
 */
namespace Parlour.Tests.Engine;

public sealed class SoundTests
{
    [Fact]
    public void Plucked_strings_are_in_tune_and_equally_loud()
    {
        var loudness = new List<double>();
        (string, double)[] pitches =
            [("C3", 130.81), ("A4", 440), ("E5", 659.26), ("G5", 783.99), ("B5", 987.77), ("D6", 1174.66), ("E6", 1318.51)];
        foreach (var (name, pitch) in pitches)
        {
            var score = Score.Parse($"voice pluck volume 0.2 attack 0 decay 100000 sustain 1\nnotes {name}*2");
            var samples = new float[score.Count];
            score.Render(samples);
            // How far the phase of the wanted pitch turns within a tenth of a second tells how far off the string is.
            var (early, late) = (Phase(samples, pitch, 4800), Phase(samples, pitch, 9600));
            // IEEERemainder folds the difference to half a turn either way, so up to 5 Hz can be
            // told apart. A quarter turn in a tenth of a second means 2.5 Hz, which at A4 is 9.8
            // cents, far outside the 2 allowed.
            var turns = Math.IEEERemainder(late.Phase - early.Phase, 2 * Math.PI) / (2 * Math.PI) * 10;
            Assert.InRange(1200 * Math.Log2((pitch + turns) / pitch), -2, 2);
            loudness.Add(20 * Math.Log10(early.Magnitude));
        }
        Assert.InRange(loudness.Max() - loudness.Min(), 0, 4);
    }

    [Fact]
    public void What_plays_unheard_is_handed_to_a_device_that_comes_later()
    {
        using var app = new App(new HeadlessHost(), new Store());
        using var silent = new SilentSpeaker();
        using var device = new SilentSpeaker();
        var clip = new Clip("hum", Score.Parse("voice sine volume 0.4\nnotes A4*20"));
        var music = silent.Play(clip, loop: true);
        // This voice has been stopped before the handover, so the device may receive the looping
        // one alone.
        silent.Play(clip).Stop();

        silent.HandOver(device);
        Assert.Same(music, Assert.Single(device.Voices));
        Assert.Equal(0, silent.Playing);
    }

    /// <summary>
    /// Multiplies the samples by a unit vector turning backwards at the pitch. Counting its angle
    /// from the first sample, not from the start of the stretch, makes two stretches comparable.
    /// The samples must reach 4800 beyond the start.
    /// </summary>
    static System.Numerics.Complex Phase(float[] samples, double pitch, int from)
    {
        var sum = System.Numerics.Complex.Zero;
        const int length = 4800;
        for (var i = 0; i < length; i++)
        {
            var window = Math.Pow(Math.Sin(Math.PI * i / length), 2);
            sum += samples[from + i] * window
                * System.Numerics.Complex.FromPolarCoordinates(1, -2 * Math.PI * pitch * (from + i) / Clip.Rate);
        }
        return sum / length;
    }
}
