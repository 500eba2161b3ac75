/*
 * Matches the shape of the command line to one tool, hands it the remaining words and returns its
 * result as the exit code. Tools parse their own options and report bad input by throwing. The
 * catch at the end turns the expected exception types into a message and exit code 1.
 */
using System.Text.Json;
using Parlour.Tools;

const string usage = """
    tools preview PACKAGE/COMPONENT [--page controller=page]... [--theme NIGHT] [--table baize] [--title TEXT] FILE.png
        draws one component
    tools gallery PACKAGE [FOLDER]
        draws every component of a package on all its pages and in all themes
    tools walk FILE
        plays a list of touches and waits through the real game and saves pictures; see Walk.cs
    tools levels [GAME]... [--mode N]
        makes the levels of these games, or of all
    tools check [GAME]...
        proves that every level can be read and solved
    tools sheet GAME [--mode N] FILE.png
        draws a mode's levels side by side, as they begin and as hints leave them
    tools sound NAME FILE.wav
        writes a sound, such as "Flow/link_complete"
    tools icon FILE.ico
        writes the logo as the program's icon, game/Parlour.ico
    """;

try
{
    // Patterns without ".." need the exact word count: "walk a b" falls through to the usage text
    // and exit code 2.
    switch (args)
    {
        case ["preview", .. var rest]: return Preview.Run(rest);
        case ["gallery", var package, .. var rest]:
            return Gallery.Run(package,
            rest.FirstOrDefault() ?? Path.Combine("out", "gallery", package));
        case ["walk", var file]: return Walk.Run(file);
        case ["levels", .. var games]: return Levels.Make(games);
        case ["check", .. var games]: return Levels.Check(games);
        // "sheet X --mode 2 a.png" passes ["--mode", "2", "a.png"] on; Sheet subtracts 1 from the
        // mode.
        case ["sheet", var game, .. var rest]: return Sheet.Run(game, rest);
        case ["sound", var name, var file]: return Listen.Run(name, file);
        case ["icon", var file]: return Icon.Run(file);
        default:
            Console.WriteLine(usage);
            return 2;
    }
}
catch (Exception failure) when (failure is FormatException or ArgumentException or IOException or JsonException)
{
    // Only the message is printed, so Walk puts file and line number into it.
    Console.Error.WriteLine(failure.Message);
    return 1;
}
