namespace Parlour;

/// <summary>
/// Whether a board game may be heard. Its own switch counts only while the player's switch for all of Parlour is on, and turning it
/// on turns that on too: a switch that says "on" is never silent.
/// </summary>
public sealed class SoundSwitch(Func<bool> read, Action<bool> write)
{
    /// <summary>Several games share these two. Only the keys' presence counts, and it means "off".</summary>
    public static readonly SoundSwitch Sounds = WithKey("nosound"), Music = WithKey("nomusic");

    public bool IsOn
    {
        get => read() && !SoundTool.inst.IsMute();
        set
        {
            write(value);
            if (value && SoundTool.inst.IsMute())
                SoundTool.inst.SwitchMute();
        }
    }

    static SoundSwitch WithKey(string off) => new(() => !App.Store.Has(off), isOn =>
    {
        if (isOn)
            App.Store.Delete(off);
        else
            App.Store.Set(off, 0);
    });
}
