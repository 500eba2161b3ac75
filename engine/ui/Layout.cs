/*
 * Turns the XML of a package item into live elements in a fixed order: the component's own
 * attributes, its children, its controllers, the rules that tie children to controllers, the
 * transitions, and last the controllers' first application. Attributes, children, rules and
 * transitions run inside Try, which logs a failure and lets the build go on. What is read from
 * "on" and "when" is kept per XML element and shared by the components built from it, so it holds
 * names and texts, not elements.
 */
using System.Runtime.CompilerServices;
using System.Xml;
using System.Xml.Linq;

namespace Parlour.Engine;

/// <summary>
/// Builds a component's children, controllers, relations and transitions from its layout. A part that can't be built is
/// named in the log with file and line; the others stay.
/// </summary>
static class Layout
{
    /// <summary>
    /// The ordinary values that ReadChanges takes when a "when" changes an attribute that the
    /// element itself doesn't write. An attribute missing here must be written on the element, or
    /// its "when" is refused.
    /// </summary>
    static readonly Dictionary<string, string> Ordinary = new()
    {
        ["alpha"] = "1", ["rotation"] = "0", ["scale"] = "1", ["visible"] = "true", ["touchable"] = "true", ["enabled"] = "true",
        ["order"] = "0",
        ["line"] = "0", ["text"] = "", ["of"] = "", ["url"] = "",
    };

    /// <summary>The slips that a run has been told of, however often their component is built.</summary>
    sealed class Slips
    {
        /// <summary>
        /// Holds whole log lines, file and line number included, so the same mistake in two places
        /// is still told twice.
        /// </summary>
        public readonly HashSet<string> Told = [];
    }

    /// Read once for each line of a layout: a board builds the same cell eighty-one times.
    static readonly ConditionalWeakTable<XElement, List<(string Controller, string[] Pages)>> Shown = [];
    /// <summary>
    /// The keys are weak, so an entry goes when its layout does. Texts are kept untranslated,
    /// because layouts outlive a run and the next run may have another string source.
    /// </summary>
    static readonly ConditionalWeakTable<XElement, List<PageChange>> Changes = [];

    /// <summary>What a layout says to this class, not to the element.</summary>
    static readonly string[] Own = ["on", "stick", "of", "name"];

    public static void Build(Component component, PackageItem item)
    {
        var layout = item.Layout;
        // The name and kind are left out because Package has already used them to find the item
        // and choose its class. Each attribute has its own Try, so one bad value doesn't cost the
        // others.
        foreach (var attribute in layout.Attributes())
            if (attribute.Name.LocalName is not ("name" or "kind"))
                Try(layout, () => Apply(component, attribute.Name.LocalName, attribute.Value));
        (component.InitialWidth, component.InitialHeight) = (component.Width, component.Height);

        // Collects the elements that were really built, members of groups included, with their
        // source. One that failed is missing here and so gets no rules.
        var made = new List<(Element Element, XElement Source)>();
        AddChildren(component, layout, item.Package.Name, null, made);
        foreach (var source in layout.Elements("controller"))
            component.AddController(new(component, (string?)source.Attribute("name") ?? "",
                ((string?)source.Attribute("pages") ?? "").Split(','), (string?)source.Attribute("follows") == "palette"));
        // This has to wait for the controllers: "on" and "when" look them up by name, and an
        // unknown name is an error.
        foreach (var (element, source) in made)
            Try(source, () =>
            {
                AddRules(component, element, source);
                if ((string?)source.Attribute("stick") is { } sides)
                    element.Follow(sides, component);
            });
        foreach (var source in layout.Elements("transition"))
            Try(source, () => component.AddTransition(new(component, source)));
        // Comes last, so that the controllers meet the complete set of rules and transitions.
        foreach (var controller in component.Controllers)
            Try(layout, controller.ApplyAll);
    }

    /// <summary>
    /// Calls itself for the contents of a group. The members are added to the same component, right
    /// after the group, and are only listed in it.
    /// </summary>
    static void AddChildren(Component component, XElement layout, string package, Group? group, List<(Element, XElement)> made)
    {
        foreach (var source in layout.Elements())
        {
            if (source.Name.LocalName is "controller" or "transition" or "when")
                continue;
            // The element is added after its attributes have been applied, so a single bad
            // attribute leaves out the whole element, and with a group its members too.
            Try(source, () =>
            {
                var element = Make(source, package);
                element.Name = (string?)source.Attribute("name") ?? "";
                foreach (var attribute in source.Attributes())
                    if (!Own.Contains(attribute.Name.LocalName))
                        Apply(element, attribute.Name.LocalName, attribute.Value);
                // A used component has an initial size from its own layout. It must keep that one,
                // even when it is placed here with another width or height.
                if (source.Name.LocalName != "use")
                    (element.InitialWidth, element.InitialHeight) = (element.Width, element.Height);
                group?.Add(element);
                component.AddChild(element);
                made.Add((element, source));
                if (element is Group inner)
                    AddChildren(component, source, package, inner, made);
                // The mask belongs to the component, not to the child that names it. If several
                // children do, the last one built counts.
                if ((string?)source.Attribute("mask") is "true" or "reversed")
                    (component.Mask, component.MaskReversed) = (element, (string?)source.Attribute("mask") == "reversed");
            });
        }
    }

    static Element Make(XElement source, string package)
    {
        var of = (string?)source.Attribute("of") ?? "";
        switch (source.Name.LocalName)
        {
            case "shape": return new Graph();
            case "picture": return new Picture { Address = of };
            case "icon": return new Picture { Address = "icon:" + of, Color = "@ink" };
            case "loader": return new Loader();
            case "text": return new TextField();
            case "input": return new TextInput();
            case "list": return new ListView();
            case "group": return new Group();
            case "use":
                // With of="Common/Row" the parts are "Common" and "Row"; a plain "Row" is looked
                // for in the package whose layout is being built.
                var parts = of.Contains('/') ? of.Split('/') : [package, of];
                // What a layout places from another package comes along with it.
                if (Package.Get(parts[0]) == null && Package.Exists("Ui/" + parts[0]))
                    Package.Add("Ui/" + parts[0]);
                // CreateObject has logged the missing item, but without the place. The exception
                // makes Try name the line that asked for it.
                return Package.CreateObject(parts[0], parts[1]) ?? throw new FormatException($"there is no component \"{of}\"");
            default: throw new FormatException($"<{source.Name.LocalName}> is no part of a layout");
        }
    }

    static void Apply(Element element, string attribute, string value)
    {
        // AddChildren reads this one itself, and the element's Set needn't know it.
        if (attribute == "mask")
            return;
        if (attribute is "text" or "prompt")
            value = Package.Translate(value);
        if (!element.Set(attribute, value))
            throw new FormatException($"a {element.GetType().Name} has no \"{attribute}\"");
    }

    /// <summary>
    /// Reads on="state:passed,next kind:a" (there only on these pages) and the inner elements
    /// &lt;when page="state:locked" alpha="0.5" time="0.2"/&gt;.
    /// </summary>
    static void AddRules(Component component, Element element, XElement source)
    {
        // The reader runs for the first component built from this source and checks the names
        // against its controllers. Later ones come from the same layout and rely on that check.
        // When the reader throws, nothing is stored, so the next build tries again.
        foreach (var (controller, pages) in Shown.GetOrAdd(source, ReadShown, component))
        {
            var rule = new DisplayRule(element, pages);
            (element.DisplayRules ??= []).Add(rule);
            component.GetController(controller)!.Add(rule);
        }
        foreach (var change in Changes.GetOrAdd(source, ReadChanges, component))
        {
            // Translated for each build, into what PageChange.Translate returns, as the stored
            // change is shared.
            var said = change.Attribute == "text" ? change.Translate() : change;
            component.GetController(change.Controller)!.Add(new ValueRule(element, said));
        }
    }

    /// <summary>
    /// Turns on="state:passed,next kind:a" into ("state", [passed, next]) and ("kind", [a]).
    /// Without "on" the list is empty.
    /// </summary>
    static List<(string, string[])> ReadShown(XElement source, Component component) =>
        [.. ((string?)source.Attribute("on") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(on => Pages(component, on))];

    /// <summary>
    /// Gathers the values by controller and attribute. If one "when" sets alpha 0.5 on state:locked
    /// and another 0.8 on state:open, they become one change with two entries, so that a single
    /// rule decides about alpha for that controller.
    /// </summary>
    static List<PageChange> ReadChanges(XElement source, Component component)
    {
        var changes = from when in source.Elements("when")
                      from attribute in when.Attributes()
                      where attribute.Name.LocalName is not ("page" or "time" or "ease")
                      let pages = Pages(component, (string?)when.Attribute("page") ?? throw new FormatException("<when> names no page"))
                      group (when, pages.Pages, attribute.Value) by (pages.Controller, Attribute: attribute.Name.LocalName);
        return [.. changes.Select(change =>
        {
            // The group has one time and one ease, those of its first "when"; what later ones say
            // about them is not read.
            var ((controller, name), first) = (change.Key, change.First().when);
            var ordinary = (string?)source.Attribute(name) ?? Ordinary.GetValueOrDefault(name)
                ?? throw new FormatException($"<when> changes \"{name}\", for which the element itself gives no value");
            // Make puts the same prefix before an icon's address. Without it here, a page change
            // would name a different picture.
            var kind = source.Name.LocalName == "icon" && name == "of" ? "icon:" : "";
            return new PageChange(controller, name, kind + ordinary, [.. change.Select(c => (c.Pages, kind + c.Value))],
                (float?)first.Attribute("time") ?? 0, Eases.Get((string?)first.Attribute("ease") ?? "cubicOut"));
        })];
    }

    /// <summary>
    /// Splits "state:passed,next" into the controller and its pages. A bare "state" stands for all
    /// pages of the controller. Unknown names throw, so a typing error is reported instead of never
    /// matching.
    /// </summary>
    static (string Controller, string[] Pages) Pages(Component component, string condition)
    {
        var parts = condition.Split(':');
        var controller = component.GetController(parts[0]) ?? throw new FormatException($"there is no controller \"{parts[0]}\"");
        var pages = parts.Length > 1 ? parts[1].Split(',') : [.. controller.Pages];
        return Array.Find(pages, p => !controller.HasPage(p)) is { } unknown
            ? throw new FormatException($"the controller \"{parts[0]}\" has no page \"{unknown}\"") : (controller.Name, pages);
    }

    /// <summary>
    /// Catches the kinds of failure that bad values cause, such as a number or an enum that can't
    /// be parsed; others go on to the caller. What the action did before it failed is not undone.
    /// </summary>
    static void Try(XElement source, Action build)
    {
        try
        {
            build();
        }
        catch (Exception failure)
            when (failure is FormatException or ArgumentException or InvalidOperationException or InvalidCastException)
        {
            // Without a base address there is no file to name, so a plain word takes its place.
            var file = source.BaseUri.Length > 0 ? new Uri(source.BaseUri).LocalPath : "layout";
            var slip = $"{file}({((IXmlLineInfo)source).LineNumber}): {failure.Message}";
            if (App.One<Slips>().Told.Add(slip))
                Log.Error(slip);
        }
    }
}
