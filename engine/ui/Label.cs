/*
 * Gives a component a title and a picture by passing both on to its children named "title" and
 * "icon". Nothing is kept here: reading asks the child again, and writing has no effect when there
 * is no child of a fitting type.
 */
namespace Parlour.Engine;

/// <summary>A component with a title and a picture: rows, frames of windows.</summary>
public class Label : Component
{
    public string Title { get => (GetChild("title") as TextField)?.Text ?? ""; set => SetTitle(value); }
    public string Icon { get => Address(GetChild("icon")); set => SetIcon(value); }

    public override bool Set(string attribute, string value)
    {
        switch (attribute)
        {
            // A title from a layout is translated here; code that sets Title directly gives the
            // final text.
            case "title": Title = Package.Translate(value); return true;
            case "icon": Icon = value; return true;
            default: return base.Set(attribute, value);
        }
    }

    void SetTitle(string title)
    {
        if (GetChild("title") is TextField text)
            text.Text = title;
    }

    void SetIcon(string address)
    {
        switch (GetChild("icon"))
        {
            case Loader loader: loader.Url = address; break;
            case Picture picture: picture.Address = address; break;
        }
    }

    static string Address(Element? icon) => icon switch { Loader loader => loader.Url, Picture picture => picture.Address, _ => "" };
}
