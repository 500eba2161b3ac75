using System.Collections.Concurrent;
using System.Xml;
using System.Xml.Linq;

namespace Parlour.Engine;

/// <summary>One component of a package, as its layout describes it.</summary>
public sealed record PackageItem(Package Package, string Name, XElement Layout)
{
    public string Url => PackageIds.Url(Package.Name, Name);
    public string File => new Uri(Layout.BaseUri).LocalPath;
}

/// <summary>
/// A folder of layouts. Every file holds a component, or several inside one root element. Removing a package leaves the
/// components that were made from it as they are.
/// </summary>
public sealed class Package
{
    sealed class Registry
    {
        public readonly Dictionary<string, Package> Loaded = [];
        public readonly Dictionary<string, Func<Component>> Classes = [];
    }

    public const string Scheme = PackageIds.Scheme;

    /// Layouts don't change while the program runs, so they are read once for all runs.
    static readonly ConcurrentDictionary<string, Package> Read = [];

    readonly Dictionary<string, PackageItem> items = [];
    readonly bool isDamaged;

    Package(string name, string folder)
    {
        Name = name;
        foreach (var file in Directory.GetFiles(folder, "*.xml").Order(StringComparer.Ordinal))
        {
            try
            {
                var root = XDocument.Load(file, LoadOptions.SetLineInfo | LoadOptions.SetBaseUri).Root!;
                foreach (var layout in root.Name.LocalName == "component" ? [root] : root.Elements("component"))
                    Add(layout, file);
            }
            catch (XmlException failure)
            {
                Log.Error($"{file}({failure.LineNumber}): {failure.Message}");
                isDamaged = true;
            }
        }
    }

    public string Name { get; }
    public IReadOnlyCollection<PackageItem> Items => items.Values;

    static Registry Run => App.One<Registry>();

    /// <summary>Adds the package of a resource path, such as "Ui/Common". It can be used at once.</summary>
    /// <exception cref="DirectoryNotFoundException">There is no such folder.</exception>
    public static Package Add(string path)
    {
        var name = path[(path.LastIndexOf('/') + 1)..];
        if (Run.Loaded.TryGetValue(name, out var loaded))
            return loaded;
        var folder = Resources.Directory(path) ?? throw new DirectoryNotFoundException($"There is no package {path}.");
        var package = Read.GetOrAdd(folder, _ => new(name, folder));
        if (package.isDamaged)
            Trouble.NoteOnce();
        return Run.Loaded[name] = package;
    }

    public static void Remove(string name) => Run.Loaded.Remove(name);
    public static Package? Get(string name) => Run.Loaded.GetValueOrDefault(name);
    public static bool Exists(string path) => Resources.Directory(path) != null;

    /// <summary>
    /// Says which class an item is built as, wherever it is placed. This holds for the whole run, whether the package is
    /// loaded or not.
    /// </summary>
    public static void RegisterClass(string url, Func<Component> make) => Run.Classes[url] = make;

    /// <summary>Builds a component; null, with a line in the log, when there is no such item.</summary>
    public static Component? CreateObject(string package, string item)
    {
        if (Run.Loaded.GetValueOrDefault(package)?.items.GetValueOrDefault(item) is { } found)
            return Create(found);
        Log.Error($"There is no component {package}/{item}{(Run.Loaded.ContainsKey(package) ? "" : ", as its package isn't loaded")}.");
        return null;
    }

    /// <summary>Builds the component of an address: "ui://" with both ids, or with "package/item".</summary>
    public static Component? CreateObjectFromUrl(string url)
    {
        var rest = url.StartsWith(Scheme) ? url[Scheme.Length..] : url;
        if (rest.Split('/') is [var package, var item])
            return CreateObject(package, item);
        var found = Run.Loaded.Values.SelectMany(p => p.items.Values).FirstOrDefault(i => i.Url == url);
        if (found != null)
            return Create(found);
        Log.Error($"No loaded package has a component {url}.");
        return null;
    }

    /// <summary>Texts of packages go through the stage's string source, if there is one.</summary>
    internal static string Translate(string text) => App.Stage.Strings?.Invoke(text) ?? text;

    static Component Create(PackageItem item)
    {
        var component = Run.Classes.TryGetValue(item.Url, out var make) ? make() : Plain((string?)item.Layout.Attribute("kind"));
        component.Source = item;
        component.Name = item.Name;
        component.ConstructFromResource();
        return component;
    }

    static Component Plain(string? kind) => kind switch
    {
        "button" => new Button(),
        "label" => new Label(),
        "progress" => new ProgressBar(),
        "combo" => new ComboBox(),
        _ => new Component(),
    };

    void Add(XElement layout, string file)
    {
        var name = (string?)layout.Attribute("name");
        if (name == null || !items.TryAdd(name, new(this, name, layout)))
            Log.Error($"{file}({((IXmlLineInfo)layout).LineNumber}): "
                + (name == null ? "the component has no name" : $"there are two components \"{name}\""));
    }
}
