using System.Runtime.InteropServices;

namespace Parlour.Engine;

/// <summary>Some of the game's own files are damaged. The player reads that, and what helps.</summary>
public static class Trouble
{
    public const string Text = "Some of Parlour's own files are missing or damaged, so it can't go on."
        + " Your progress is safe: please install Parlour again.";

    const string NoFontconfig = "Parlour needs fontconfig, which this system lacks."
        + "\nPlease install it, on Debian and Ubuntu with: sudo apt install libfontconfig1";

    const string Damaged = "Some of Parlour's own files are missing or damaged, so not everything works as it should."
        + " Your progress is safe: please install Parlour again.";

    /// <summary>Why the game can't start. On Linux one library belongs to the system, not to the game's own files.</summary>
    public static string AtStart =>
        OperatingSystem.IsLinux() && !NativeLibrary.TryLoad("libfontconfig.so.1", out _) ? NoFontconfig : Text;

    sealed class Told
    {
        public bool End, Some;
    }

    /// <summary>A window or game can't be opened, or a table can't be read; everything else can be played.</summary>
    public static void Note()
    {
        if (!App.Notices.Contains(Damaged))
            App.Notices.Add(Damaged);
    }

    /// <summary>
    /// The same for what the game does without, such as a picture or a text: that is asked for again and again, but told only once.
    /// On other threads nobody listens; whoever uses what they read comes here, too.
    /// </summary>
    public static void NoteOnce()
    {
        if (!App.IsRunning || App.One<Told>().Some)
            return;
        App.One<Told>().Some = true;
        Note();
    }

    /// <summary>There is nothing to play: says so, and ends the program.</summary>
    public static void End()
    {
        if (App.One<Told>().End)
            return;
        App.One<Told>().End = true;
        App.Host.Alert(Text);
        App.Host.Quit();
    }
}
