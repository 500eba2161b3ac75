/*
 * A click builds the popup from its package item, fills its list and hands it to the root to show.
 * Choosing a row closes it and, if the row is another one, moves the selected index, which sets
 * the button's title, and then sends "changed". Code that sets the index itself changes the title
 * without that signal.
 */
namespace Parlour.Engine;

/// <summary>A button that opens a list to choose from. A press beside the list closes it.</summary>
public class ComboBox : Button
{
    string[] items = [], values = [];
    int selectedIndex = -1;
    /// <summary>
    /// Set while the list is open; the callback given to the root clears it, and until then Open
    /// does nothing.
    /// </summary>
    Component? popup;

    public string[] Items
    {
        get => items;
        // A shorter list pulls the selection to its last item: index 4 with three new items
        // becomes 2, with none -1.
        set => Change(ref items, value, () => SelectedIndex = Math.Min(selectedIndex, value.Length - 1));
    }
    public string[] Values { get => values; set => values = value; }
    public string Value => selectedIndex >= 0 && selectedIndex < values.Length ? values[selectedIndex] : "";

    /// <summary>The component that opens; its child "list" takes the items.</summary>
    public string Popup { get; set; } = "";

    /// <summary>The player chose another item.</summary>
    public Signal Changed => On("changed");

    public int SelectedIndex
    {
        get => selectedIndex;
        set => Change(ref selectedIndex, value, () => Title = value >= 0 && value < items.Length ? items[value] : "");
    }

    public override bool Set(string attribute, string value)
    {
        if (attribute != "popup")
            return base.Set(attribute, value);
        Popup = value;
        return true;
    }

    protected internal override void ConstructFromResource()
    {
        base.ConstructFromResource();
        Click.Add(Open);
    }

    protected override void OnDispose()
    {
        if (popup != null)
            App.Root.HidePopup();
        base.OnDispose();
    }

    void Open()
    {
        if (popup != null || Popup.Split('/') is not [var package, var item] || Package.CreateObject(package, item) is not { } made)
            return;
        popup = made;
        if (popup.GetChild("list") is ListView list)
        {
            list.ItemRenderer = (i, row) => ((Label)row).Title = items[i];
            list.ItemCount = items.Length;
            list.SelectedIndex = selectedIndex;
            list.ResizeToFit();
            // The gap above the list is repeated below it: Y 8 and height 120 give 136.
            popup.Height = list.Y * 2 + list.Height;
            list.ItemClick.Add(c => Choose(list.GetChildIndex((Element)c.Data!)));
        }

        App.Root.ShowPopup(popup, this, () => popup = null);
    }

    void Choose(int index)
    {
        App.Root.HidePopup();
        if (index == selectedIndex)
            return;
        // The index moves first, so listeners already read the new Value.
        SelectedIndex = index;
        Send("changed");
    }
}
