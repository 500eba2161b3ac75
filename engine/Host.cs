using SkiaSharp;

namespace Parlour.Engine;

/// <summary>
/// What the surroundings give a run: frames, a clock, sound, a clipboard. Nothing else in the code knows whether
/// there is a window.
/// </summary>
public abstract class Host : IDisposable
{
    /// <summary>The local date and time.</summary>
    public abstract DateTimeOffset Now { get; }
    public virtual TimeZoneInfo Zone => TimeZoneInfo.Local;

    /// <summary>What the player speaks, such as "de". Chinese in traditional characters is "zh-Hant".</summary>
    public string Language { get; set; } = "en";
    public abstract Speaker Speaker { get; }
    public abstract string Clipboard { get; set; }

    /// <summary>The folder in which the player looks for pictures.</summary>
    public virtual string Pictures =>
        Environment.GetFolderPath(Environment.SpecialFolder.MyPictures) is { Length: > 0 } folder ? folder
            : Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);

    /// <summary>Opens an address in the system's browser or mail program; false when there is none.</summary>
    public abstract bool OpenLink(Uri address);

    /// <summary>
    /// Text input is switched on only while a field wants it, or an on-screen keyboard would stay open. An input method shows
    /// its choices beside the field, whose place is given in stage units.
    /// </summary>
    public abstract void WantText(SKRect? field);

    /// <summary>The size of the display in pixels.</summary>
    public virtual SKSizeI Resolution => new((int)Root.DesignWidth, (int)Root.DesignHeight);

    /// <summary>Pixels an inch, as far as the system knows.</summary>
    public virtual float Dpi => 96;
    public virtual bool IsFullScreen { get; set; }

    /// <summary>
    /// Called in every frame that waits for work on another thread.
    /// Where the clock is virtual, frames must not outrun it.
    /// </summary>
    public virtual void WaitFor(Task work) { }

    /// <summary>Says something in a box of the system's own, when the game can't show it itself.</summary>
    public abstract void Alert(string message);

    /// <summary>
    /// A large screen with its music is gone. Where the game has the program for itself, the system gets its memory back.
    /// </summary>
    public virtual void GiveBackMemory() { }

    /// <summary>Asks the loop to end after this step.</summary>
    public abstract void Quit();

    public virtual void SetIcon(SKBitmap picture) { }

    public abstract void Dispose();
}
