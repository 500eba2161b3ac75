/*
 * Writes C# classes from the XML layouts that the build passes along as additional files. Each
 * file is read on its own into a LayoutFile, which holds its components and its faults as plain
 * values. Write then takes all files together, because a part may place a component of another
 * package, and adds one source per package. Faults in a layout are collected while reading and
 * reported as build errors only in Write. The records compare by content, which lets the
 * incremental pipeline skip Write when an edit changes nothing that matters here.
 */
using System.Collections.Generic;
using System.Collections.Immutable;
using System.IO;
using System.Linq;
using System.Text;
using System.Xml;
using System.Xml.Linq;
using Microsoft.CodeAnalysis;
using Parlour.Engine;

namespace Parlour.Bindings;

/// <summary>
/// Turns each component of a UI package into a partial class with one typed member for every named part, and each package
/// into a binder. So code that names a part which the layout lacks doesn't compile. The folder gives the package's name.
/// </summary>
[Generator]
public sealed class BindingGenerator : IIncrementalGenerator
{
    /// <summary>
    /// The format is nothing but {0}, so a fault's message becomes the whole text of the error.
    /// </summary>
    static readonly DiagnosticDescriptor Broken = new("UI001", "Broken layout", "{0}", "Layout", DiagnosticSeverity.Error, true);

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var files = context.AdditionalTextsProvider
            .Where(file => file.Path.EndsWith(".xml"))
            .Select((file, stop) => LayoutFile.Read(file.Path, file.GetText(stop)?.ToString() ?? ""));
        context.RegisterSourceOutput(files.Collect(), Write);
    }

    static void Write(SourceProductionContext context, ImmutableArray<LayoutFile> files)
    {
        foreach (var fault in files.SelectMany(f => f.Faults))
            context.ReportDiagnostic(Diagnostic.Create(Broken,
                Location.Create(fault.File, default, new(new(fault.Line - 1, 0), new(fault.Line - 1, 1))), fault.Message));

        // Filled from all packages before any class is written, so a part may name a component
        // that comes later. The keys have the form "Package/Name", just as LayoutPart.Of has.
        var kinds = new Dictionary<string, string>();
        foreach (var component in files.SelectMany(f => f.Components))
            kinds[$"{component.Package}/{component.Name}"] = component.Kind;
        // A package may be spread over several files, but a source's name may be added only once,
        // hence the grouping. Sorting keeps the output in a steady order.
        foreach (var package in files.SelectMany(f => f.Components).GroupBy(c => c.Package).OrderBy(p => p.Key))
        {
            var source = new StringBuilder("#nullable enable\nusing Parlour.Engine;\n\n");
            source.Append($"namespace Parlour.UI.{package.Key};\n\n");
            foreach (var component in package)
                WriteClass(source, component, kinds);
            WriteBinder(source, package.Key, [.. package]);
            context.AddSource($"{package.Key}.g.cs", source.ToString());
        }
    }

    static void WriteClass(StringBuilder source, LayoutComponent component, Dictionary<string, string> kinds)
    {
        // The look-up can't miss, since Read lets only components of a known kind through.
        source.Append($"public partial class UI{component.Name} : {LayoutFile.Kinds[component.Kind]}\n{{\n");
        source.Append($"    public const string URL = \"{PackageIds.Url(component.Package, component.Name)}\";\n\n");
        var seen = new Dictionary<string, int>();
        // Members and look-ups come from one pass over the parts, but the look-ups belong in a
        // method body further down, so they wait here.
        var lookUps = new StringBuilder();

        foreach (var part in component.Parts)
        {
            // A placed component gets its generated class: "Shop/Card" becomes
            // global::Parlour.UI.Shop.UICard. One that no layout defines falls back to plain
            // Component, so the generated code still names an existing type.
            var type = part.Of.Length == 0 ? part.Type
                : kinds.ContainsKey(part.Of) ? $"global::Parlour.UI.{part.Of.Replace("/", ".UI")}" : "Component";
            // A second part of the same name gets a member of its own, which holds the first one's match.
            seen[part.Name] = seen.TryGetValue(part.Name, out var count) ? count + 1 : 1;
            var member = seen[part.Name] > 1 ? $"{part.Name}_{seen[part.Name]}" : part.Name;
            // The @ allows a part to be named like a C# keyword.
            source.Append($"    public {type} @{member} = null!;\n");
            // The ! in the look-up only quiets the compiler: a child that isn't found leaves null
            // in the member, while one of another class fails at the cast.
            var find = part.Type is "Controller" or "Transition" ? $"Get{part.Type}(\"{part.Name}\")"
                : $"({type}?)GetChild(\"{part.Name}\")";
            lookUps.Append($"        @{member} = {find}!;\n");
        }

        source.Append($"\n    public static UI{component.Name} CreateInstance() =>");
        source.Append($" (UI{component.Name})Package.CreateObject(\"{component.Package}\", \"{component.Name}\")!;\n");
        // The base runs first, so that the look-ups come after its construction.
        source.Append("\n    protected override void ConstructFromXML(System.Xml.Linq.XElement xml)");
        source.Append("\n    {\n        base.ConstructFromXML(xml);\n");
        source.Append(lookUps).Append("    }\n}\n\n");
    }

    static void WriteBinder(StringBuilder source, string package, LayoutComponent[] components)
    {
        // Ties each URL to a factory for its class. CreateInstance casts to that class and so
        // relies on this registration.
        source.Append($"public static class {package}Binder\n{{\n    public static void BindAll()\n    {{\n");
        foreach (var component in components)
            source.Append($"        Package.RegisterClass(UI{component.Name}.URL, () => new UI{component.Name}());\n");
        source.Append("    }\n}\n");
    }
}

/// <summary>What the generator needs of one file, in plain values, so that an unchanged file costs nothing.</summary>
sealed record LayoutFile(EquatableList<LayoutComponent> Components, EquatableList<LayoutFault> Faults)
{
    /// <summary>The kinds of components, and the class that each is built on.</summary>
    public static readonly Dictionary<string, string> Kinds = new()
    {
        ["component"] = "Component", ["button"] = "Button", ["label"] = "Label", ["progress"] = "ProgressBar", ["combo"] = "ComboBox",
    };

    /// <summary>
    /// A faulty component is reported and left out, while the others in the same file are still
    /// read.
    /// </summary>
    public static LayoutFile Read(string path, string text)
    {
        var components = new List<LayoutComponent>();
        var faults = new List<LayoutFault>();
        void Fault(XObject where, string message) => faults.Add(new(path, ((IXmlLineInfo)where).LineNumber, message));

        try
        {
            // The folder is the package: ui/Shop/Card.xml belongs to "Shop".
            var package = Path.GetFileName(Path.GetDirectoryName(path));
            var root = XDocument.Parse(text, LoadOptions.SetLineInfo).Root;
            // A file holds either a single component as its root or several directly below a root
            // of another name.
            foreach (var layout in root.Name.LocalName == "component" ? [root] : root.Elements("component"))
            {
                var (name, kind) = ((string)layout.Attribute("name") ?? "", (string)layout.Attribute("kind") ?? "component");
                if (name.Length == 0)
                    Fault(layout, "A component needs a name.");
                else if (!Kinds.ContainsKey(kind))
                    Fault(layout, $"There is no kind \"{kind}\" of component.");
                else
                    components.Add(new(package, name, kind, new(Parts(layout, package, Fault))));
            }
        }
        catch (XmlException failure)
        {
            // Parsing fails before any component is read, so such a file yields this one fault and
            // no components.
            faults.Add(new(path, failure.LineNumber, failure.Message));
        }

        return new(new(components), new(faults));
    }

    /// <summary>Controllers first, then children, then transitions: the order in which they are bound.</summary>
    static List<LayoutPart> Parts(XElement layout, string package, System.Action<XObject, string> fault)
    {
        var parts = new List<LayoutPart>();
        void Add(XElement source, string type, string of = "")
        {
            // A part without a name gets no member, though the switch below still checks its
            // element.
            if ((string)source.Attribute("name") is { Length: > 0 } name)
                parts.Add(new(name, type, of));
        }

        foreach (var controller in layout.Elements("controller"))
            Add(controller, "Controller");
        // Groups are flattened: their children, however deep, become members of the component
        // itself. Each element has just one parent, so none is met twice.
        foreach (var child in layout.Elements().Concat(layout.Descendants("group").Elements()))
            switch (child.Name.LocalName)
            {
                // Controllers and transitions have loops of their own before and after this one,
                // and a "when" gets no member.
                case "controller" or "transition" or "when": break;
                case "shape": Add(child, "Graph"); break;
                case "picture" or "icon": Add(child, "Picture"); break;
                case "loader": Add(child, "Loader"); break;
                case "text": Add(child, "TextField"); break;
                case "input": Add(child, "TextInput"); break;
                case "list": Add(child, "ListView"); break;
                case "group": Add(child, "Group"); break;
                case "use":
                    var of = (string)child.Attribute("of") ?? "";
                    // The part is added all the same. Its reference is then "Shop/", which matches
                    // no component, so its member has the type Component.
                    if (of.Length == 0)
                        fault(child, "<use> needs the component that it places: of=\"Package/Name\".");
                    // A bare name means the same package: "Card" within Shop becomes "Shop/Card".
                    Add(child, "Component", of.Contains('/') ? of : $"{package}/{of}");
                    break;
                default: fault(child, $"<{child.Name.LocalName}> is no part of a layout."); break;
            }

        foreach (var transition in layout.Elements("transition"))
            Add(transition, "Transition");
        return parts;
    }
}

sealed record LayoutComponent(string Package, string Name, string Kind, EquatableList<LayoutPart> Parts);
/// <summary>
/// Of is empty except for a placed component, and WriteClass tells the two cases apart by that.
/// </summary>
sealed record LayoutPart(string Name, string Type, string Of);
sealed record LayoutFault(string File, int Line, string Message);

/// <summary>A list that equals another one with the same items.</summary>
sealed class EquatableList<T>(List<T> items) : System.IEquatable<EquatableList<T>>, IEnumerable<T>
{
    /// <summary>
    /// A record compares a plain List by reference, so each new reading would look like a change;
    /// this wrapper compares the items.
    /// </summary>
    readonly List<T> items = items;

    /// <summary>
    /// Order counts: the same parts in another order are a change, as the generated members follow
    /// it.
    /// </summary>
    public bool Equals(EquatableList<T> other) => other != null && items.SequenceEqual(other.items);
    public override bool Equals(object obj) => Equals(obj as EquatableList<T>);
    /// <summary>
    /// Equal lists have equal counts, which is all that a hash must respect; lists of one length
    /// collide and are told apart by Equals.
    /// </summary>
    public override int GetHashCode() => items.Count;
    public IEnumerator<T> GetEnumerator() => items.GetEnumerator();
    System.Collections.IEnumerator System.Collections.IEnumerable.GetEnumerator() => GetEnumerator();
}
