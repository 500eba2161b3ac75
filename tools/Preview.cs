/*
 * Draws a component to a picture file from the command line, and lends its steps to the other
 * tools. The order is fixed: Start sets up the app, LoadPackages makes components available, and
 * only then can one be created and passed to Draw.
 */
namespace Parlour.Tools;

/// <summary>Draws one component alone.</summary>
static class Preview
{
    public static int Run(string[] args)
    {
        // Each option takes the argument after it, so with an option in last place args[++i] would
        // run past the end.
        if (args is [.., ['-', '-', ..] last])
            throw new ArgumentException($"{last} needs a value.");
        var pages = new List<string>();
        var (theme, table, title, item, file) = ("NORMAL", "", "", "", "");
        for (var i = 0; i < args.Length; i++)
            switch (args[i])
            {
                case "--page": pages.Add(args[++i]); break;
                case "--theme": theme = args[++i]; break;
                case "--table": table = args[++i]; break;
                case "--title": title = args[++i]; break;
                // The first free word is the component and the next the file. A further one
                // replaces the file.
                case var word when item.Length == 0: item = word; break;
                case var word: file = word; break;
            }

        if (item.Split('/') is not [var package, var name] || file.Length == 0)
            throw new ArgumentException("preview needs PACKAGE/COMPONENT and FILE.png.");
        using var app = Start();
        LoadPackages();
        App.Stage.Palette = Theme(theme);
        var component = Package.CreateObject(package, name) ?? throw new ArgumentException($"There is no component {item}.");
        // Pages are set in the order given, and "button=down" works like "button:down".
        foreach (var page in pages)
            component.Set("page", page.Replace('=', ':'));
        if (title.Length > 0)
            component.Set("title", title);
        // Without a table, null lets Draw use the stage's palette, which the theme has set.
        using var picture = Draw(component, palette: table.Length > 0 ? Tables.Get(table) : null);
        HeadlessHost.Save(picture, file);
        return 0;
    }

    public static Palette Theme(string name) =>
        Palette.All.GetValueOrDefault(name) ?? throw new ArgumentException($"There is no theme \"{name}\".");

    /// <summary>
    /// The caller owns the app and must keep it until its last picture is drawn.
    /// </summary>
    public static App Start()
    {
        var app = new App(new HeadlessHost(), new Store());
        Parlour.Start.Prepare();
        return app;
    }

    /// <summary>Components hold parts of other packages, so all of them are there.</summary>
    public static void LoadPackages()
    {
        foreach (var room in Rooms.All)
            UITool.LoadUIPackage(room.Package, () => { });
    }

    /// <summary>A component as it looks after its own opening animations, on the table and with room for shadows.</summary>
    public static SKImage Draw(Component component, float scale = 1, Palette? palette = null)
    {
        // Only a component that fills the design size both ways goes without a margin. One of 200
        // by 100 gets a stand of 260 by 160.
        var isScreen = component.Width >= Root.DesignWidth && component.Height >= Root.DesignHeight;
        var margin = isScreen ? 0 : 30;
        var stand = new Component { Palette = palette ?? App.Stage.Palette };
        stand.Resize(component.Width + margin * 2, component.Height + margin * 2);
        // Added first, so that the table lies beneath the component.
        stand.AddChild(new Graph { Surface = Surface.Table });
        stand.AddChild(component).MoveTo(margin, margin);
        App.Root.AddChild(stand);
        // The stand must already be under the root for this time to reach its animations, and the
        // capture has to wait until it has passed.
        HeadlessHost.Run(1.5f);
        var picture = stand.Capture(stand.PaletteInForce, scale, stand.Area);
        stand.Dispose();
        return picture;
    }
}
