namespace Parlour.Engine;

/// <summary>
/// Named pages of a component, of which one is selected. Page rules say what the children look like on each, and
/// transitions may be tied to one.
/// </summary>
public sealed class Controller(Component owner, string name, string[] pages, bool followsPalette = false)
{
    readonly List<PageRule> rules = [];
    int selected;

    public string Name => name;
    public IReadOnlyList<string> Pages => pages;
    public int PageCount => pages.Length;
    public int PreviousIndex { get; private set; }

    /// <summary>Another page is selected. Its listeners get the controller as data.</summary>
    public Signal Changed { get; } = new();

    /// <summary>Selecting the same page does nothing; an unknown one is logged and changes nothing.</summary>
    public int SelectedIndex
    {
        get => selected;
        set => Select(value, value.ToString());
    }

    public string SelectedPage
    {
        get => pages.Length > 0 ? pages[selected] : "";
        set => Select(Array.IndexOf(pages, value), value);
    }

    public bool HasPage(string page) => Array.IndexOf(pages, page) >= 0;

    internal void Add(PageRule rule) => rules.Add(rule);

    /// <summary>Applies the rules once after construction, without any gliding.</summary>
    internal void ApplyAll()
    {
        foreach (var rule in rules)
            rule.Apply(SelectedPage, glide: false);
    }

    /// <summary>A controller of the themes shows the page named like the palette in force, or else its first.</summary>
    internal void FollowPalette()
    {
        if (followsPalette)
            SelectedIndex = Math.Max(0, Array.IndexOf(pages, owner.PaletteInForce.Name));
    }

    void Select(int index, string asked)
    {
        if (index == selected)
            return;
        if (index < 0 || index >= pages.Length)
        {
            Log.Warning($"{owner}: the controller \"{name}\" has no page \"{asked}\".");
            return;
        }

        PreviousIndex = selected;
        selected = index;
        foreach (var rule in rules)
            rule.Apply(SelectedPage, glide: owner.IsInPicture);

        foreach (var transition in owner.Transitions)
            if (transition.TiedTo == $"{name}:{SelectedPage}")
                transition.Play();

        Changed.Send(new() { Sender = owner, Initiator = owner, Data = this });
    }
}

/// <summary>What a controller's pages change about one child.</summary>
abstract class PageRule
{
    public abstract void Apply(string page, bool glide);
}

/// <summary>The child is there on some pages only. With rules of several controllers, all must agree.</summary>
sealed class DisplayRule(Element element, string[] pages) : PageRule
{
    bool isOn = true;

    public override void Apply(string page, bool glide)
    {
        isOn = pages.Contains(page);
        element.ShownByPages = element.DisplayRules!.TrueForAll(rule => rule.isOn);
    }
}

/// <summary>The values that a property has on some pages, and its ordinary one. It may glide between them.</summary>
sealed record PageChange(string Controller, string Attribute, string Ordinary, List<(string[] Pages, string Value)> Values, float Time,
    Ease Ease)
{
    /// <summary>In the language of now.</summary>
    public PageChange Translate() => this with
    {
        Ordinary = Package.Translate(Ordinary),
        Values = [.. Values.Select(v => (v.Pages, Package.Translate(v.Value)))],
    };
}

/// <summary>
/// Gives a property of the child one value on some pages and its ordinary value on the others. What code sets in between
/// stands until the page changes.
/// </summary>
sealed class ValueRule(Element element, PageChange change) : PageRule
{
    string? applied;
    Tween? running;

    public override void Apply(string page, bool glide)
    {
        var value = change.Values.Find(v => v.Pages.Contains(page)).Value?.Replace("{page}", page) ?? change.Ordinary;
        if (value == applied)
            return;
        applied = value;
        // Also off the stage: it would bring back the page that it was on its way to.
        running?.Kill();

        if (!glide || change.Time <= 0 || Property.Find(change.Attribute) is not { } property)
        {
            element.Set(change.Attribute, value);
            return;
        }

        var start = Array.Empty<float>();
        running = Tween.Run(t =>
        {
            if (start.Length == 0)
                start = property.Get(element);
            property.Set(element, Property.Mix(start, Property.Read(element, value), t));
        }, change.Time).By(change.Ease).Unscaled().For(element).OnComplete(() => element.Set(change.Attribute, value));
    }
}

public partial class Element
{
    internal List<DisplayRule>? DisplayRules;
}
