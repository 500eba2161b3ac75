using SDL;
using static SDL.SDL3;

namespace Parlour.Engine;

/// <summary>A speaker on the system's sound device: a fixed set of channels, each with one voice at a time.</summary>
sealed unsafe class DeviceSpeaker : Speaker
{
    const int Channels = 32;

    /// So many samples. Cut off or taken up in the middle of a wave, a sound would click.
    const int Fade = Clip.Rate / 100;

    /// So many milliseconds at most has the device for the last fades. It needs about twenty.
    const int LongestRest = 200;

    sealed class Channel(nint stream)
    {
        public SDL_AudioStream* Stream => (SDL_AudioStream*)stream;
        public Voice? Voice;
        /// The voice itself forgets them as soon as it is stopped.
        public short[] Samples = [];
        /// The sample at which its voice is while it isn't heard; null while it is.
        public int? At;
        public float Volume = 1, Pitch = 1;
    }

    readonly SDL_AudioDeviceID device;
    readonly Channel[] channels;
    readonly List<Voice> waiting = [];

    DeviceSpeaker(SDL_AudioDeviceID device, Channel[] channels) => (this.device, this.channels) = (device, channels);

    public override IEnumerable<Voice> Voices => channels.Select(c => c.Voice).OfType<Voice>().Concat(waiting);

    /// <summary>Opens the default device; null, with one line in the log, when there is none.</summary>
    /// <param name="other">What is opened if there is no default device: one that has come later.</param>
    public static DeviceSpeaker? Open(SDL_AudioDeviceID other = 0)
    {
        var spec = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 1, freq = Clip.Rate };
        var clips = spec with { format = SDL_AUDIO_S16 };
        // Without this the sound of a button comes a good frame after its press.
        SDL_SetHint("SDL_AUDIO_DEVICE_SAMPLE_FRAMES"u8, "512"u8);
        var device = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO) ? SDL_OpenAudioDevice(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &spec) : 0;
        if (device == 0 && other != 0)
            device = SDL_OpenAudioDevice(other, &spec);

        if (device == 0)
        {
            Log.Warning($"There is no sound device, so Parlour is silent: {SDL_GetError()}");
            if (other == 0)
            {
                // SDL begins by telling of all devices, as if they had been plugged in only now.
                SDL_PumpEvents();
                SDL_FlushEvent((uint)SDL_EventType.SDL_EVENT_AUDIO_DEVICE_ADDED);
            }
            return null;
        }

        var channels = new Channel[Channels];
        for (var i = 0; i < Channels; i++)
        {
            var stream = SDL_CreateAudioStream(&clips, &spec);
            SDL_BindAudioStream(device, stream);
            channels[i] = new((nint)stream);
        }

        return new(device, channels);
    }

    protected internal override void Start(Voice voice)
    {
        if (voice.Samples is not { IsCompletedSuccessfully: true } samples)
        {
            waiting.Add(voice);
            return;
        }

        if (Array.Find(channels, c => c.Voice == null) is not { } channel)
        {
            // An effect gives way, and the new voice follows as soon as that has faded.
            if (Array.TrueForAll(channels, c => c.Voice!.IsPlaying))
                (Array.Find(channels, c => !c.Voice!.Loop) ?? channels[0]).Voice!.Stop();
            waiting.Add(voice);
            return;
        }

        (channel.Voice, channel.Samples, channel.At) = (voice, samples.Result, 0);
        voice.HasBegun = true;
        Follow(channel);
    }

    protected internal override void Step()
    {
        foreach (var voice in waiting.Where(v => !v.IsPlaying || v.Samples!.IsCompletedSuccessfully).ToArray())
        {
            waiting.Remove(voice);
            if (voice.IsPlaying)
                Start(voice);
        }

        foreach (var channel in channels)
            if (channel.Voice != null)
                Follow(channel);
    }

    /// <summary>Silences everything until the next step, which goes on where each voice was.</summary>
    public void Rest()
    {
        foreach (var channel in channels)
            if (channel is { Voice: not null, At: null })
                Silence(channel);
    }

    /// <summary>
    /// Whether it can't be heard any more now that a device has gone. From the default device SDL itself moves on to the next one.
    /// </summary>
    public bool IsLost(SDL_AudioDeviceID gone)
    {
        using var left = SDL_GetAudioPlaybackDevices();
        return gone == device || left is not { Count: > 0 };
    }

    public override void Dispose()
    {
        Rest();
        for (var left = LongestRest; left > 0 && Array.Exists(channels, c => SDL_GetAudioStreamAvailable(c.Stream) > 0); left--)
            SDL_Delay(1);
        foreach (var channel in channels)
            SDL_DestroyAudioStream(channel.Stream);
        SDL_CloseAudioDevice(device);
    }

    static void Follow(Channel channel)
    {
        var voice = channel.Voice!;
        if (voice is { IsPlaying: true, IsPaused: false, Volume: > 0 })
            Sound(channel);
        else if (channel.At == null)
            Silence(channel);
        else if (!voice.IsPaused)
        {
            // Muted, it goes on unheard.
            channel.At += (int)(Clip.Rate * Time.Step * voice.Pitch);
            if (voice.Loop)
                channel.At %= channel.Samples.Length;
        }

        var isOver = !voice.IsPlaying || !voice.Loop && (channel.At ?? channel.Samples.Length) >= channel.Samples.Length;
        if (!isOver || SDL_GetAudioStreamAvailable(channel.Stream) > 0)
            return;
        voice.IsPlaying = false;
        SDL_ClearAudioStream(channel.Stream);
        (channel.Voice, channel.Samples) = (null, []);
    }

    static void Sound(Channel channel)
    {
        var voice = channel.Voice!;
        if (voice.Volume != channel.Volume)
            SDL_SetAudioStreamGain(channel.Stream, channel.Volume = voice.Volume);
        if (voice.Pitch != channel.Pitch)
            SDL_SetAudioStreamFrequencyRatio(channel.Stream, channel.Pitch = voice.Pitch);

        if (channel.At is { } at)
        {
            // The device must not come by when only the fade is there.
            SDL_LockAudioStream(channel.Stream);
            if (at > 0)
                PutFade(channel, at, 0, 1);
            Put(channel, at > 0 ? at + Fade : 0);
            SDL_UnlockAudioStream(channel.Stream);
            channel.At = null;
        }

        // One that is taken up close to its end needs its beginning at once.
        if (voice.Loop && SDL_GetAudioStreamAvailable(channel.Stream) < Clip.Rate * sizeof(float))
            Put(channel, 0);
    }

    static void Silence(Channel channel)
    {
        SDL_LockAudioStream(channel.Stream);
        // What was put reaches to the end of the piece, so what is left of it tells where the voice is.
        var at = channel.Samples.Length - SDL_GetAudioStreamQueued(channel.Stream) / sizeof(short);
        while (at < 0)
            at += channel.Samples.Length;
        SDL_ClearAudioStream(channel.Stream);
        PutFade(channel, at, 1, 0);
        SDL_FlushAudioStream(channel.Stream);
        SDL_UnlockAudioStream(channel.Stream);
        channel.At = at;
    }

    static void PutFade(Channel channel, int at, float from, float to)
    {
        var (samples, isLoop) = (channel.Samples, channel.Voice!.Loop);
        var fade = stackalloc short[Fade];
        for (var i = 0; i < Fade; i++)
            if (isLoop || at + i < samples.Length)
                fade[i] = (short)(samples[(at + i) % samples.Length] * (from + (to - from) * i / Fade));
        SDL_PutAudioStreamData(channel.Stream, (nint)fade, Fade * sizeof(short));
    }

    static void Put(Channel channel, int from)
    {
        var (samples, isLoop) = (channel.Samples, channel.Voice!.Loop);
        var rest = samples.AsSpan(isLoop ? from % samples.Length : Math.Min(from, samples.Length));
        fixed (short* data = rest)
            SDL_PutAudioStreamData(channel.Stream, (nint)data, rest.Length * sizeof(short));
        if (!isLoop)
            SDL_FlushAudioStream(channel.Stream);
    }
}
