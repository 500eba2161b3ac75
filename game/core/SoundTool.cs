namespace Parlour;

public enum SoundEvent { MUTE_UPDATE }

/// <summary>Music and effects of the puzzle side, with one switch for both. The toolkit's clicks follow it.</summary>
public sealed class SoundTool : ModelBase
{
    readonly SoundSource _asMusic = new(), _asSfx = new();
    readonly Onsets onsets = new();

    public SoundTool()
    {
        if (App.Store.Int(PrefsDef.MUTE) == 1)
            SwitchMute();
    }

    public static SoundTool inst => App.One<SoundTool>();

    public bool IsMute() => _asMusic.IsMuted;

    public void SwitchMute()
    {
        var mute = !_asMusic.IsMuted;
        _asMusic.IsMuted = _asSfx.IsMuted = App.Stage.Sounds.IsMuted = mute;
        App.Store.Set(PrefsDef.MUTE, mute ? 1 : 0);
        SendEvent(SoundEvent.MUTE_UPDATE);
    }

    public void PlaySoundEffect(string path)
    {
        if (!_asSfx.IsMuted)
            AssetManager.LoadAudioClip(path, PlaySoundEffect);
    }

    /// <summary>Plays a sound, but only once for all pieces that are laid at once.</summary>
    public void PlaySoundEffect(Clip? audioClip)
    {
        if (audioClip != null && onsets.Begin(audioClip.Name))
            _asSfx.PlayOnce(audioClip);
    }

    /// <summary>Asked for while muted, music neither starts now nor later, and what plays goes on.</summary>
    public void PlayBGM(string path, float volume)
    {
        if (_asMusic.IsMuted)
            return;
        _asMusic.Stop();
        AssetManager.LoadAudioClip(path, clip => PlayBGM(clip, volume));
    }

    public void PlayBGM(Clip? audioClip, float volume)
    {
        if (_asMusic.IsMuted || audioClip == null)
            return;
        _asMusic.Volume = volume;
        _asMusic.Play(audioClip, loop: true);
    }

    public void StopBGM() => _asMusic.Stop();
}
