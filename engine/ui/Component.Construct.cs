using System.Xml.Linq;

namespace Parlour.Engine;

public partial class Component
{
    /// <summary>The item that this component was built from; null for one that code has put together.</summary>
    public PackageItem? Source { get; internal set; }

    /// <summary>
    /// Builds everything inside, then binds the names. A class with a behaviour of its own calls the base first and goes on
    /// from there; one that doesn't call it stays without children.
    /// </summary>
    protected internal virtual void ConstructFromResource()
    {
        Layout.Build(this, Source!);
        ConstructFromXML(Source!.Layout);
    }

    /// <summary>Looks up the named parts. The generated half of a class does this.</summary>
    protected virtual void ConstructFromXML(XElement xml) { }

    public override bool Set(string attribute, string value)
    {
        switch (attribute)
        {
            case "clip": Clips = bool.Parse(value); return true;
            case "opaque": Opaque = bool.Parse(value); return true;
            case "arrowsPlay": ArrowsPlay = bool.Parse(value); return true;
            case "played": IsPlayed = bool.Parse(value); return true;
            case "scroll": MakeScroll(Enum.Parse<ScrollAxis>(value, true)); return true;
            case "snap": MakeScroll(ScrollAxis.Horizontal).SnapsToPages = bool.Parse(value); return true;
            case "page":
                foreach (var page in value.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                    if (page.Split(':') is [var controller, var name] && GetController(controller) is { } found)
                        found.SelectedPage = name;
                    else
                        throw new FormatException($"there is no page \"{page}\"");
                return true;
            default: return base.Set(attribute, value);
        }
    }
}
