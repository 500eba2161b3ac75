using System.Globalization;

namespace Parlour.Engine;

/// <summary>
/// A sound as text. Each line begins with what it is:
/// <code>
/// tempo 96                          quarter notes a minute (default 120)
/// voice pluck volume 0.3 decay 400  starts a voice: its instrument and settings, times in milliseconds
/// notes C4 E4/2 G4*2 C4+E4+G4 -     its notes: one beat each, divided by / or multiplied by *; "-" rests
/// echo 0.25 320                     strength and delay of an echo over all
/// loop                              the end joins the beginning: tails ring on into it
/// </code>
/// Instruments: sine, triangle, square, saw, pluck, bell, noise. Settings: volume, attack, decay, sustain, release,
/// low (low-pass in Hz), glide (half-tones that a note slides to its pitch from), vibrato (cents), repeat (plays the
/// voice's notes that often).
/// </summary>
public sealed class Score
{
    sealed class Voice
    {
        public string Instrument = "sine";
        public readonly Dictionary<string, float> Settings = new()
        {
            ["volume"] = 0.2f, ["attack"] = 4, ["decay"] = 200, ["sustain"] = 0, ["release"] = 60, ["low"] = 0, ["glide"] = 0,
            ["vibrato"] = 0,
            ["repeat"] = 1,
        };
        public readonly List<Note> Notes = [];
        public float Beats;
    }

    readonly record struct Note(float Start, float Beats, float[] Pitches);

    static readonly string[] Instruments = ["sine", "triangle", "square", "saw", "pluck", "bell", "noise"];
    const int Rate = Clip.Rate;

    readonly List<Voice> voices = [];
    float tempo = 120, echo, echoDelay = 300;
    bool loop;

    float Beat => 60 / tempo;

    /// <summary>Seconds, with the last note's tail unless the score loops.</summary>
    public float Length => voices.Count == 0 ? 0
        : loop ? voices.Max(v => v.Beats * v.Settings["repeat"]) * Beat
        : voices.Max(v => v.Beats * v.Settings["repeat"] * Beat + v.Settings["release"] / 1000) + (echo > 0 ? echoDelay * 3 / 1000 : 0);

    /// <summary>How many samples it takes.</summary>
    public int Count => Math.Max(1, (int)(Length * Rate));

    /// <exception cref="FormatException">Names the line that can't be read.</exception>
    public static Score Parse(string text)
    {
        var score = new Score();
        var lines = text.Split('\n');
        for (var i = 0; i < lines.Length; i++)
        {
            var words = lines[i].Split('#')[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0)
                continue;
            try
            {
                score.Read(words);
            }
            catch (Exception failure) when (failure is FormatException or IndexOutOfRangeException or ArgumentException)
            {
                throw new FormatException($"line {i + 1}: {lines[i].Trim()}: {failure.Message}");
            }
        }

        return score.voices.Count > 0 ? score : throw new FormatException("The score has no voice.");
    }

    /// <param name="mix">Silence, of as many samples as the score takes.</param>
    public void Render(Span<float> mix)
    {
        foreach (var voice in voices)
            for (var round = 0; round < (int)voice.Settings["repeat"]; round++)
                foreach (var note in voice.Notes)
                    foreach (var pitch in note.Pitches)
                        Play(mix, voice, (note.Start + round * voice.Beats) * Beat, note.Beats * Beat, pitch);

        if (echo > 0)
            AddEcho(mix);

        // The speaker cuts the sum of all clips at 1, so one alone stays well below.
        var loudest = 0f;
        foreach (var sample in mix)
            loudest = Math.Max(loudest, Math.Abs(sample));
        if (loudest > 0.5f)
            foreach (ref var sample in mix)
                sample *= 0.5f / loudest;
    }

    void Read(string[] words)
    {
        switch (words[0])
        {
            case "tempo":
                tempo = Number(words[1]);
                break;
            case "loop":
                loop = true;
                break;
            case "echo":
                (echo, echoDelay) = (Number(words[1]), words.Length > 2 ? Number(words[2]) : echoDelay);
                break;

            case "voice":
                var voice = new Voice { Instrument = words[1] };
                if (!Instruments.Contains(voice.Instrument))
                    throw new FormatException($"there is no instrument \"{voice.Instrument}\"");

                for (var i = 2; i < words.Length; i += 2)
                    voice.Settings[voice.Settings.ContainsKey(words[i]) ? words[i]
                        : throw new FormatException($"there is no setting \"{words[i]}\"")] = Number(words[i + 1]);
                voices.Add(voice);
                break;

            case "notes":
                foreach (var word in words.Skip(1))
                    Add(voices[^1], word);
                break;

            default:
                throw new FormatException($"\"{words[0]}\" begins no line");
        }
    }

    static void Add(Voice voice, string word)
    {
        var beats = 1f;
        if (word.IndexOfAny(['/', '*']) is var at and > 0)
        {
            beats = word[at] == '/' ? 1 / Number(word[(at + 1)..]) : Number(word[(at + 1)..]);
            word = word[..at];
        }
        if (word != "-")
            voice.Notes.Add(new(voice.Beats, beats, [.. word.Split('+').Select(Pitch)]));
        voice.Beats += beats;
    }

    /// <summary>C4 is middle C; "#" cannot be used, as it begins a remark: write "s" for sharp and "b" for flat.</summary>
    static float Pitch(string name)
    {
        var step = "C D EF G A B".IndexOf(name[0]);
        if (step < 0 || name[0] == ' ')
            throw new FormatException($"there is no note \"{name}\"");
        var rest = name[1..];
        if (rest[0] is 's' or 'b')
        {
            step += rest[0] == 's' ? 1 : -1;
            rest = rest[1..];
        }
        return 440 * MathF.Pow(2, (step - 9 + (Number(rest) - 4) * 12) / 12);
    }

    static float Number(string word) => float.Parse(word, NumberStyles.Float, CultureInfo.InvariantCulture);

    void Play(Span<float> mix, Voice voice, float start, float length, float pitch)
    {
        float Setting(string name) => voice.Settings[name];
        var (attack, decay, sustain, release) = (Setting("attack") / 1000, Setting("decay") / 1000, Setting("sustain"),
            Setting("release") / 1000);
        var (volume, glide, vibrato) = (Setting("volume"), Setting("glide"), Setting("vibrato") / 100);
        var isBent = glide != 0 || vibrato != 0;
        var wave = Wave(voice.Instrument, pitch);
        var low = Setting("low");
        var smooth = low > 0 ? 1 - MathF.Exp(-2 * MathF.PI * low / Rate) : 1;
        var (phase, filtered) = (0.0, 0f);
        var count = (int)((length + release) * Rate);
        var first = (int)(start * Rate);

        for (var i = 0; i < count; i++)
        {
            var at = first + i;
            if (at >= mix.Length)
            {
                if (!loop)
                    break;
                at %= mix.Length;
            }
            var time = (float)i / Rate;
            var bend = isBent ? MathF.Pow(2, (glide * MathF.Exp(-time * 18) + vibrato * MathF.Sin(time * 34)) / 12) : 1;
            phase += pitch * bend / Rate;
            var level = time < attack ? time / attack : sustain + (1 - sustain) * MathF.Exp(-(time - attack) / Math.Max(decay, 0.001f) * 3);
            if (time > length)
                level *= 1 - (time - length) / release;
            filtered += (wave(phase, time) - filtered) * smooth;
            mix[at] += filtered * level * volume;
        }
    }

    static Func<double, float, float> Wave(string instrument, float pitch)
    {
        switch (instrument)
        {
            case "triangle":
                return (phase, _) => (float)(4 * Math.Abs(phase % 1 - 0.5) - 1);
            case "square":
                return (phase, _) => phase % 1 < 0.5 ? 0.6f : -0.6f;
            case "saw":
                return (phase, _) => (float)(phase % 1 * 2 - 1) * 0.7f;
            case "bell":
                return (phase, time) =>
                    (float)Math.Sin(2 * Math.PI * phase + 1.6 * Math.Exp(-time * 5) * Math.Sin(2 * Math.PI * phase * 3.5));
            case "noise":
                var noise = new Random(7);
                return (_, _) => noise.NextSingle() * 2 - 1;
            case "pluck":
                return new PluckedString(pitch).Next;
            default:
                return (phase, _) => (float)Math.Sin(2 * Math.PI * phase);
        }
    }

    void AddEcho(Span<float> mix)
    {
        var delay = (int)(echoDelay / 1000 * Rate);
        if (delay >= mix.Length)
            return;
        for (var i = delay; i < mix.Length; i++)
            mix[i] += mix[i - delay] * echo;
        // In a loop the last echoes fall into its beginning.
        for (var i = 0; loop && i < delay; i++)
            mix[i] += mix[mix.Length - delay + i] * echo;
    }
}
