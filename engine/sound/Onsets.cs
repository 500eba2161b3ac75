namespace Parlour.Engine;

/// <summary>Lets each sound begin only once in a frame: twice would only be louder, and crack.</summary>
public sealed class Onsets
{
    readonly HashSet<string> begun = [];
    long frame;

    /// <summary>False when the sound has begun in this frame already.</summary>
    public bool Begin(string sound)
    {
        if (frame != App.Time.Frame)
            begun.Clear();
        frame = App.Time.Frame;
        return begun.Add(sound);
    }
}
