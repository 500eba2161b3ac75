namespace Parlour.Engine;

public enum ButtonMode { Push, Check, Radio }

/// <summary>A component with a title and a picture: rows, frames of windows.</summary>
public class Label : Component
{
    public string Title { get => (GetChild("title") as TextField)?.Text ?? ""; set => SetTitle(value); }
    public string Icon { get => Address(GetChild("icon")); set => SetIcon(value); }

    public override bool Set(string attribute, string value)
    {
        switch (attribute)
        {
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

/// <summary>
/// Something to press. It acts on release. Its first tile sinks with the finger and springs back, and the controller
/// "button" shows the pages up, down, over, selected and disabled where the layout has them.
/// </summary>
public class Button : Label
{
    const float Rise = 2, LipLeft = 2;

    bool selected, isOver, isDown;
    Tween? motion;
    float sink;

    public Button() => Opaque = true;

    public ButtonMode Mode { get; set; }

    /// <summary>A page, as "controller:page" of the component around, that this button selects and shows.</summary>
    public string? TiedTo { get; set; }

    /// <summary>The button's own click sound; null plays the stage's.</summary>
    public Clip? Sound { get; set; }
    public float SoundVolume { get; set; } = 1;

    public bool Selected
    {
        get => selected;
        set => Change(ref selected, value, () =>
        {
            ShowState();
            if (value && TiedController is { } tied)
                tied.Item1.SelectedPage = tied.Item2;
        });
    }

    /// <summary>How far the face stands below its place, in units; negative while the mouse lifts it.</summary>
    internal float Sink => Enabled ? sink : Math.Max(0, LipHeight - LipLeft);

    internal override float ContentShift => Sink;

    float LipHeight => Children.OfType<Graph>().FirstOrDefault(g => g.Surface == Surface.Tile)?.Lip ?? 0;

    (Controller, string)? TiedController =>
        TiedTo?.Split(':') is [var controller, var page] && Parent?.GetController(controller) is { } found ? (found, page) : null;

    /// <summary>Presses the button as a click would.</summary>
    public void FireClick()
    {
        if (!Enabled || IsDisposed)
            return;
        Clicked();
        Bubble("click", App.Input.Pointer);
    }

    /// <summary>The sound comes first, since the listeners may end the button; then its own state.</summary>
    internal void Clicked()
    {
        App.Stage.PlaySound(Sound ?? App.Stage.ClickSound, SoundVolume);
        if (Mode == ButtonMode.Check)
            Selected = !selected;
        else if (Mode == ButtonMode.Radio || TiedTo != null)
            Selected = true;
    }

    internal void Hover(bool over)
    {
        isOver = over;
        Settle(0.12f, Eases.CubicOut);
    }

    internal void Hold(bool down)
    {
        isDown = down;
        Settle(down ? 0.06f : 0.16f, down ? Eases.QuadOut : Eases.Out(Eases.Back(2.2f)));
    }

    protected override void OnAddedToStage()
    {
        base.OnAddedToStage();
        if (TiedController is not { } tied)
            return;
        tied.Item1.Changed.Add(FollowTied);
        FollowTied();
    }

    protected override void OnRemovedFromStage()
    {
        base.OnRemovedFromStage();
        TiedController?.Item1.Changed.Remove(FollowTied);
        (isOver, isDown, sink) = (false, false, 0);
    }

    protected override void EnabledChanged() => ShowState();

    public override bool Set(string attribute, string value)
    {
        switch (attribute)
        {
            case "mode": Mode = Enum.Parse<ButtonMode>(value, true); return true;
            case "selects": TiedTo = value; return true;
            case "selected": Selected = bool.Parse(value); return true;
            case "sound": Sound = Resources.Sound(value); return true;
            case "soundVolume": SoundVolume = Number(value); return true;
            default: return base.Set(attribute, value);
        }
    }

    void FollowTied()
    {
        if (TiedController is { } tied)
            Selected = tied.Item1.SelectedPage == tied.Item2;
    }

    void Settle(float seconds, Ease ease)
    {
        ShowState();
        var end = isDown ? Math.Max(0, LipHeight - LipLeft) : isOver && LipHeight > 0 ? -Rise : 0;
        motion?.Kill();
        if (!IsOnStage || end == sink)
            return;
        motion = Tween.To(() => sink, value =>
        {
            sink = value;
            Invalidate();
        }, end, seconds).By(ease).Unscaled().For(this);
    }

    void ShowState()
    {
        if (GetController("button") is not { } look)
            return;
        var page = !Enabled ? "disabled" : selected ? "selected" : isDown ? "down" : isOver ? "over" : "up";
        look.SelectedPage = look.HasPage(page) ? page : selected && look.HasPage("selected") ? "selected" : look.Pages[0];
    }
}

/// <summary>A bar whose child "bar" is as long as the value says.</summary>
public class ProgressBar : Component
{
    double min, max = 100, value;
    float? fullLength;

    public double Min { get => min; set => Change(ref min, value, Show); }
    public double Max { get => max; set => Change(ref max, value, Show); }
    public double Value { get => value; set => Change(ref this.value, value, Show); }

    /// <summary>Lets the bar run to a value.</summary>
    public Tween TweenValue(double end, float seconds) =>
        Tween.To(() => (float)value, v => Value = v, (float)end, seconds).By(Eases.Linear).Unscaled().For(this);

    /// <summary>Where the bar ends, from 0 to 1.</summary>
    public float Share => max > min ? (float)Math.Clamp((value - min) / (max - min), 0, 1) : 0;

    protected override void Resized(float dw, float dh)
    {
        if (fullLength != null)
            fullLength += dw;
        base.Resized(dw, dh);
        Show();
    }

    protected internal override void ConstructFromResource()
    {
        base.ConstructFromResource();
        fullLength = GetChild("bar")?.Width;
        Show();
    }

    public override bool Set(string attribute, string text)
    {
        switch (attribute)
        {
            case "min": Min = Number(text); return true;
            case "max": Max = Number(text); return true;
            case "value": Value = Number(text); return true;
            default: return base.Set(attribute, text);
        }
    }

    void Show()
    {
        if (GetChild("bar") is { } bar && fullLength is { } full)
        {
            // A round end needs its own height; below that the bar would turn into a sliver.
            bar.Width = Share <= 0 ? 0 : Math.Max(bar.Height, full * Share);
            bar.Visible = Share > 0;
        }
        if (GetChild("title") is TextField title)
            title.Text = $"{Math.Round(value)}/{Math.Round(max)}";
    }
}

/// <summary>A button that opens a list to choose from. A press beside the list closes it.</summary>
public class ComboBox : Button
{
    string[] items = [], values = [];
    int selectedIndex = -1;
    Component? popup;

    public string[] Items { get => items; set => Change(ref items, value, () => SelectedIndex = Math.Min(selectedIndex, value.Length - 1)); }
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
        switch (attribute)
        {
            case "items": Items = [.. value.Split('|').Select(Package.Translate)]; return true;
            case "values": Values = value.Split('|'); return true;
            case "popup": Popup = value; return true;
            default: return base.Set(attribute, value);
        }
    }

    protected internal override void ConstructFromResource()
    {
        base.ConstructFromResource();
        Click.Add(Open);
    }

    protected override void OnDispose()
    {
        popup?.Dispose();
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
        SelectedIndex = index;
        Send("changed");
    }
}
