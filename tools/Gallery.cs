namespace Parlour.Tools;

/// <summary>
/// Draws a whole package: sheets with every component on each page of its controllers, one set of sheets a theme. Made from
/// the package itself, so nothing can be forgotten.
/// </summary>
static class Gallery
{
    const int Side = 1600, Gap = 16, LabelHeight = 22, LargestCell = 520;

    public static int Run(string package, string folder)
    {
        using var app = Preview.Start();
        Preview.LoadPackages();
        Package.Add(GamePath.UI + package);
        foreach (var palette in Palette.All.Values)
        {
            App.Stage.Palette = palette;
            using var sheets = new Sheets(palette, folder);
            foreach (var (label, picture) in Views(package))
                using (picture)
                    sheets.Add(label, picture);
        }
        return 0;
    }

    /// <summary>Fills sheet after sheet, row by row. A full one is saved, and the last at the end.</summary>
    sealed class Sheets(Palette palette, string folder) : IDisposable
    {
        SKSurface? surface;
        int number, x, y, rowHeight;

        public void Add(string label, SKImage picture)
        {
            if (x + picture.Width + Gap > Side && x > Gap)
                (x, y, rowHeight) = (Gap, y + rowHeight + Gap, 0);
            if (surface == null || y + picture.Height + LabelHeight + Gap > Side)
            {
                Dispose();
                surface = SKSurface.Create(new SKImageInfo(Side, Side));
                surface.Canvas.Clear(palette["tray"]);
                (x, y, rowHeight) = (Gap, Gap, 0);
            }

            using var painter = new Painter(surface.Canvas, 1, new(0, 0, Side, Side)) { Palette = palette };
            new TextLayout(new(label, TextStyle.Named["small"]) { Width = Math.Max(picture.Width, 90), MaxLines = 1 })
                .Draw(painter, x, y, "@groundInk");
            surface.Canvas.DrawImage(picture, x, y + LabelHeight, new SKSamplingOptions(SKFilterMode.Linear));
            x += Math.Max(picture.Width, 90) + Gap;
            rowHeight = Math.Max(rowHeight, picture.Height + LabelHeight);
        }

        /// <summary>Saves the sheet that was begun.</summary>
        public void Dispose()
        {
            if (surface == null)
                return;
            using var picture = surface.Snapshot();
            var file = Path.Combine(folder, $"{palette.Name}-{++number}.png");
            HeadlessHost.Save(picture, file);
            Console.WriteLine(file);
            surface.Dispose();
            surface = null;
        }
    }

    /// <summary>Each component as it comes, then once for every further page.</summary>
    static IEnumerable<(string, SKImage)> Views(string package)
    {
        foreach (var item in Package.Get(package)!.Items)
        {
            var pages = new List<string> { "" };
            if (Package.CreateObject(package, item.Name) is not { } first)
                continue;
            foreach (var controller in first.Controllers)
                // Pages named after themes are shown by the themes' own sheets.
                if (!controller.Pages.All(Palette.All.ContainsKey))
                    pages.AddRange(controller.Pages.Skip(1).Select(page => $"{controller.Name}:{page}"));
            first.Dispose();
            foreach (var page in pages)
            {
                var component = Package.CreateObject(package, item.Name)!;
                // Only code disables a button, and titles mostly come from where it is placed.
                component.Enabled = page != "button:disabled";
                if (page.Length > 0 && component.Enabled)
                    component.Set("page", page);
                if (component is Label { Title: "" } label)
                    label.Title = "Title";
                var scale = Math.Min(1, LargestCell / Math.Max(component.Width, component.Height));
                yield return ($"{item.Name} {page}", Preview.Draw(component, scale));
            }
        }
    }
}
