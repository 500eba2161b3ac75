using System.Globalization;

namespace Parlour.Engine;

public partial class Element
{
    /// <summary>
    /// Sets a property as layouts write it. Page rules do the same, so whatever a layout can say, a page can change.
    /// False when this kind of element has no such property.
    /// </summary>
    public virtual bool Set(string attribute, string value)
    {
        switch (attribute)
        {
            case "name": Name = value; return true;
            case "at": Pair(value, MoveTo); return true;
            case "size": Pair(value, Resize); return true;
            case "scale": Pair(value, (x, y) => (ScaleX, ScaleY) = (x, y)); return true;
            case "pivot": Pair(value, (x, y) => (PivotX, PivotY) = (x, y)); return true;
            case "anchor": PivotIsAnchor = bool.Parse(value); return true;
            case "rotation": Rotation = Number(value); return true;
            case "alpha": Alpha = Number(value); return true;
            case "visible": Visible = bool.Parse(value); return true;
            case "touchable": Touchable = bool.Parse(value); return true;
            case "enabled": Enabled = bool.Parse(value); return true;
            case "order": SortingOrder = int.Parse(value, CultureInfo.InvariantCulture); return true;
            case "data": Data = value; return true;
            default: return false;
        }
    }

    protected static float Number(ReadOnlySpan<char> value) => float.Parse(value, NumberStyles.Float, CultureInfo.InvariantCulture);

    /// <summary>"12,8" are two numbers; a single one counts twice.</summary>
    static void Pair(string value, Action<float, float> set)
    {
        var comma = value.IndexOf(',');
        set(Number(comma < 0 ? value : value.AsSpan(0, comma)), Number(value.AsSpan(comma + 1)));
    }
}
