using SkiaSharp;

namespace Parlour.Engine;

public enum ButtonMode { Push, Check, Radio }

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

    /// <summary>The one thing to do next: Enter presses it as long as it can be pressed and no other has the focus.</summary>
    public bool IsLead { get; set; }

    /// <summary>Left or right, which press it where no button lies that way: it turns to the next page, or back.</summary>
    public Key Key { get; set; }

    /// <summary>Tab begins here where there is no lead button. Enter alone doesn't press it, since it may cost something.</summary>
    public bool IsStart { get; set; }

    /// <summary>
    /// Leads away from what one has come for: back, out of a window, to the shop. Tab never begins here as long as there is anything else.
    /// </summary>
    public bool IsWayOut { get; set; }

    /// <summary>Nothing would come of a press just now, so Tab passes over it. For everything else it stays what it is.</summary>
    public bool IsSpent { get; set; }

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

    /// <summary>
    /// How far the face stands below its place, in units; negative while the mouse lifts it. It goes from pixel to pixel, as its label
    /// does.
    /// </summary>
    internal float Sink => App.Stage.OnPixels(Enabled ? sink : Math.Max(0, LipHeight - LipLeft));

    internal override float ContentShift => Sink;

    /// <summary>The tile that sinks. Others stand on it, and travel along.</summary>
    internal Graph? Face => Children.OfType<Graph>().FirstOrDefault(g => g.Surface == Surface.Tile && g.IsShown);

    float LipHeight => Face?.Lip ?? 0;

    (Controller, string)? TiedController =>
        TiedTo?.Split(':') is [var controller, var page] && Parent?.GetController(controller) is { } found ? (found, page) : null;

    /// <summary>What the eye takes for the button: also a lip that hangs out below it.</summary>
    internal SKRect Shape => Area with { Bottom = Math.Max(Height, Face is { } face ? face.Y + face.Height + face.Lip : 0) };

    public override Element? Hit(SKPoint point) => base.Hit(point) ?? (point.Y >= Height && Shape.Contains(point) ? this : null);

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
        if (!IsQuiet)
            App.Stage.Sounds.PlayOnce(Sound ?? App.Stage.ClickSound, SoundVolume);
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
            case "lead": IsLead = bool.Parse(value); return true;
            case "start": IsStart = bool.Parse(value); return true;
            case "wayOut": IsWayOut = bool.Parse(value); return true;
            case "key": Key = Enum.Parse<Key>(value); return true;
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
