using System.Globalization;

namespace Parlour.Tools;

/// <summary>
/// Plays the real game by a list, on a virtual clock. A line holds one of:
/// <code>
/// store KEY VALUE     presets a stored value; only before the first other line
/// wait SECONDS
/// click X,Y           or click PATH, such as: click Window.LobbyFrame.btnPlay
/// drag X,Y X,Y ...
/// hold X,Y X,Y ...    drags without letting go
/// release X,Y
/// key Escape
/// theme NIGHT         shows the game in this theme's colours
/// save FILE.png [SCALE]
/// tree                prints what can be seen, as text
/// </code>
/// "#" begins a remark.
/// </summary>
static class Walk
{
    public static int Run(string file)
    {
        using var app = new App(new HeadlessHost(), new Store());
        var begun = false;
        var number = 0;

        foreach (var line in File.ReadLines(file))
        {
            number++;
            var words = line.Split('#')[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0)
                continue;
            if (!begun && words[0] != "store")
            {
                begun = true;
                Parlour.Start.Begin();
            }
            try
            {
                Do(words);
            }
            catch (Exception failure) when (failure is FormatException or ArgumentException or IndexOutOfRangeException)
            {
                throw new FormatException($"{file}({number}): {failure.Message}");
            }
        }

        return 0;
    }

    static void Do(string[] words)
    {
        switch (words[0])
        {
            case "store":
                var value = string.Join(' ', words[2..]);
                if (int.TryParse(value, out var whole))
                    App.Store.Set(words[1], whole);
                else
                    App.Store.Set(words[1], value);
                break;
            case "wait": HeadlessHost.Run(Number(words[1])); break;
            case "click" when words[1].Contains(','): HeadlessHost.Click(Point(words[1])); break;
            case "click": HeadlessHost.Click(words[1]); break;
            case "drag": HeadlessHost.Drag([.. words[1..].Select(Point)]); break;
            case "hold": HeadlessHost.Hold([.. words[1..].Select(Point)]); break;
            case "release": App.Input.PostRelease(Point(words[1])); break;
            case "key": HeadlessHost.Press(Enum.Parse<Key>(words[1], true)); break;
            case "theme": App.Stage.Palette = Preview.Theme(words[1]); break;
            case "save": HeadlessHost.SavePicture(words[1], words.Length > 2 ? Number(words[2]) : 1); break;
            case "tree": Console.WriteLine(HeadlessHost.Tree()); break;
            default: throw new FormatException($"\"{words[0]}\" is no step");
        }
    }

    static float Number(string word) => float.Parse(word, CultureInfo.InvariantCulture);

    static SKPoint Point(string word) =>
        word.Split(',') is [var x, var y] ? new(Number(x), Number(y)) : throw new FormatException($"\"{word}\" is no point");
}
