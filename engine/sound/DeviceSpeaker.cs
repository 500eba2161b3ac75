using SDL;
using static SDL.SDL3;

namespace Parlour.Engine;

/// <summary>A speaker on the system's sound device: a fixed set of channels, each with one voice at a time.</summary>
sealed unsafe class DeviceSpeaker : Speaker
{
    const int Channels = 32;

    sealed class Channel(nint stream)
    {
        public SDL_AudioStream* Stream => (SDL_AudioStream*)stream;
        public Voice? Voice;
        public float Volume, Pitch;
    }

    readonly SDL_AudioDeviceID device;
    readonly Channel[] channels;
    readonly List<Voice> waiting = [];

    DeviceSpeaker(SDL_AudioDeviceID device, Channel[] channels) => (this.device, this.channels) = (device, channels);

    /// <summary>Opens the default device; null, with one line in the log, when there is none.</summary>
    public static DeviceSpeaker? Open()
    {
        var spec = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 1, freq = Clip.Rate };
        var clips = spec with { format = SDL_AUDIO_S16 };
        // Without this the sound of a button comes a good frame after its press.
        SDL_SetHint("SDL_AUDIO_DEVICE_SAMPLE_FRAMES"u8, "512"u8);
        var device = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO) ? SDL_OpenAudioDevice(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &spec) : 0;

        if (device == 0)
        {
            Log.Warning($"There is no sound device, so Parlour is silent: {SDL_GetError()}");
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

    protected override void Start(Voice voice)
    {
        if (voice.Samples is not { IsCompletedSuccessfully: true })
        {
            waiting.Add(voice);
            return;
        }

        // With every channel busy the oldest effect gives way.
        var channel = Array.Find(channels, c => c.Voice == null) ?? Array.Find(channels, c => !c.Voice!.Loop) ?? channels[0];
        if (channel.Voice != null)
            channel.Voice.IsPlaying = false;
        channel.Voice = voice;
        channel.Volume = channel.Pitch = float.NaN;
        SDL_ClearAudioStream(channel.Stream);
        Adjust(channel);
        Put(channel);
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
        {
            if (channel.Voice is not { } voice)
                continue;
            var left = SDL_GetAudioStreamAvailable(channel.Stream);
            if (!voice.IsPlaying || left == 0 && !voice.Loop && !voice.IsPaused)
            {
                voice.IsPlaying = false;
                SDL_ClearAudioStream(channel.Stream);
                channel.Voice = null;
                continue;
            }
            Adjust(channel);
            if (voice.Loop && left < Clip.Rate * sizeof(float))
                Put(channel);
        }
    }

    public override void Dispose()
    {
        foreach (var channel in channels)
            SDL_DestroyAudioStream(channel.Stream);
        SDL_CloseAudioDevice(device);
    }

    static void Adjust(Channel channel)
    {
        var voice = channel.Voice!;
        var volume = voice.IsPaused ? 0 : voice.Volume;
        if (volume != channel.Volume)
            SDL_SetAudioStreamGain(channel.Stream, channel.Volume = volume);
        // The slowest ratio all but stops a paused voice where it is.
        var pitch = voice.IsPaused ? 0.01f : voice.Pitch;
        if (pitch != channel.Pitch)
            SDL_SetAudioStreamFrequencyRatio(channel.Stream, channel.Pitch = pitch);
    }

    static void Put(Channel channel)
    {
        var samples = channel.Voice!.Samples!.Result;
        fixed (short* data = samples)
            SDL_PutAudioStreamData(channel.Stream, (nint)data, samples.Length * sizeof(short));
        if (!channel.Voice.Loop)
            SDL_FlushAudioStream(channel.Stream);
    }
}
