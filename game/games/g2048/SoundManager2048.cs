namespace Parlour.G2048;

/// <summary>The sound effects of 2048. Two may sound at once; a third takes the place of the second.</summary>
public sealed class SoundManager2048
{
    readonly SoundSource AS1 = new(), AS2 = new();

    public SoundManager2048()
    {
        foreach (var clip in new[] { "move", "merge", "merge2", "toggle", "best" })
            Get(clip)?.Prepare();
    }

    public static SoundManager2048 Instance => App.One<SoundManager2048>();

    public void PlaySound(string sound, float volume)
    {
        if (!StaticData2048.inst._hasSound)
            return;
        var source = AS1.IsPlaying ? AS2 : AS1;
        source.Volume = volume;
        source.Play(Get(sound is "pop" or "change" or "close" or "lost" ? "toggle" : sound));
    }

    public void Stop()
    {
        AS1.Stop();
        AS2.Stop();
    }

    static Clip? Get(string clip) => Resources.Sound("Sound/G2048/" + clip);
}
