using SkiaSharp;

namespace Parlour.Engine;

/// <summary>
/// The top of the tree: windows, the panels that belong to them, and one modal layer that lies directly below the
/// topmost modal window.
/// </summary>
public sealed class Root : Component
{
    public const float DesignWidth = 640, DesignHeight = 1136;

    readonly Dictionary<Element, Window> panels = [];
    readonly List<Window> newcomers = [];
    readonly HashSet<SKRect> sharedPlaces = [];
    Element? screenInSight;
    Component? modalWait, popupShade;
    Graph? leavingShade;
    bool showsWindows = true;

    internal Root()
    {
        Name = "root";
        Resize(DesignWidth, DesignHeight);
        ModalLayer = new Component { Name = "modalLayer", Opaque = true, Visible = false };
        ModalGround = Shade("@scrim");
        // The layer itself reaches as far as its shade: presses at the window's sides count, too.
        ModalLayer.MoveTo(ModalGround.X, ModalGround.Y);
        ModalLayer.Resize(ModalGround.Width, ModalGround.Height);
        ModalLayer.AddChild(ModalGround).MoveTo(0, 0);
        AddChild(ModalLayer);
    }

    /// <summary>Swallows the touches beside the topmost modal window, and can be clicked.</summary>
    public Component ModalLayer { get; }
    public Graph ModalGround { get; }

    /// <summary>The address of the component that covers everything while the game waits.</summary>
    public string ModalWaitItem { get; set; } = "";

    public IEnumerable<Window> Windows => Children.OfType<Window>();

    /// <summary>The window that is drawn last among the windows. What only shows itself and takes no touches isn't in the way.</summary>
    public Window? TopWindow => Windows.LastOrDefault(w => w is { IsShown: true, Touchable: true });

    /// <summary>
    /// False hides the windows with their panels, also those that open meanwhile: what stands on the root itself then has the
    /// screen for itself. Windows with a sorting order lie over everything and stay.
    /// </summary>
    public bool ShowsWindows
    {
        get => showsWindows;
        set => Change(ref showsWindows, value, () =>
        {
            foreach (var window in Windows.ToArray())
            {
                window.ShownByPages = value || window.SortingOrder > 0;
                ShowPanels(window, true);
            }
            PlaceModalLayer();
        });
    }

    public void ShowWindow(Window window)
    {
        if (window.IsShowing)
        {
            BringToFront(window);
            return;
        }
        window.ShownByPages = showsWindows || window.SortingOrder > 0;
        AddChild(window);
        ShowPanels(window, true);
        PlaceModalLayer();
        window.Shown();
        PlaceModalLayer();
        // Keys can open it while the mouse draws or carries something, which must not go on unseen.
        if (window is { Modal: true, IsTop: true })
            App.Input.EndTouch();
    }

    public void HideWindowImmediately(Window window, bool dispose)
    {
        if (window.IsShowing)
        {
            Leave(window);
            RemoveChild(window);
            ShowPanels(window, false);
            PlaceModalLayer();
            // It may be away for long.
            window.ForgetPictures();
            window.OnHide();
        }
        if (dispose)
            window.Dispose();
    }

    public void BringToFront(Window window)
    {
        MoveToFront(window);
        ShowPanels(window, true);
        PlaceModalLayer();
    }

    /// <summary>
    /// Stands a panel directly above a window: it moves to the front, hides and ends with it, and never counts as a
    /// window itself.
    /// </summary>
    public T Attach<T>(T panel, Window window) where T : Element
    {
        panels[panel] = window;
        AddChild(panel);
        ShowPanels(window, window.IsShowing);
        PlaceModalLayer();
        return panel;
    }

    public IEnumerable<Element> PanelsOf(Window window) => panels.Where(p => p.Value == window && !p.Key.IsDisposed).Select(p => p.Key);

    /// <summary>Covers everything with the waiting component and swallows all touches.</summary>
    public void ShowModalWait()
    {
        if (modalWait != null || Package.CreateObjectFromUrl(ModalWaitItem) is not { } made)
            return;
        modalWait = made;
        modalWait.Opaque = true;
        modalWait.SortingOrder = int.MaxValue;
        modalWait.Resize(Width, Height);
        AddChild(modalWait);
    }

    public void CloseModalWait()
    {
        var wait = modalWait;
        modalWait = null;
        wait?.Dispose();
    }

    /// <summary>Opens a component below another one. A press beside it closes it.</summary>
    public void ShowPopup(Component opened, Element below, Action onClosed)
    {
        HidePopup();
        popupShade = new Component { Name = "popupShade", Opaque = true, SortingOrder = 1_000_000 };
        popupShade.Resize(Width, Height);

        popupShade.TouchBegin.Add(context =>
        {
            if (context.Initiator == popupShade)
                HidePopup();
        });

        popupShade.On("closed").Add(onClosed);
        var at = below.LocalToGlobal(new SKPoint(0, below.Height));
        opened.MoveTo(Math.Clamp(at.X, 0, Width - opened.Width), at.Y + opened.Height > Height ? at.Y - below.Height - opened.Height
            : at.Y);
        popupShade.AddChild(opened);
        AddChild(popupShade);
    }

    /// <summary>Answers whether there was one.</summary>
    public bool HidePopup()
    {
        if (popupShade is not { } shade)
            return false;
        popupShade = null;
        shade.Send("closed");
        shade.Dispose();
        return true;
    }

    /// <summary>
    /// Once a frame: a screen that has been uncovered arrives like a new one. Not below a dialog, which stands already, nor below
    /// a screen that fades away itself.
    /// </summary>
    internal void WelcomeBack()
    {
        var lowest = LowestInSight();
        var screen = Table(lowest) == null ? null : panels.GetValueOrDefault(lowest) ?? lowest;
        var isUncovered = screen != screenInSight && screenInSight is not (null or Window { Motions: WindowMotion.Dialog });
        if (isUncovered && screen is Window { ContentPane.Motion: null } window && window == TopWindow && !newcomers.Contains(window))
            Arrive(window);
        newcomers.Clear();
        if (screen == screenInSight)
            return;
        screenInSight = screen;
        sharedPlaces.Clear();
        if (screen != null)
            sharedPlaces.UnionWith(Together(screen).SelectMany(Shared).Select(Place));
    }

    internal void Arrive(Window window)
    {
        newcomers.Add(window);
        if (window.Motions == WindowMotion.None || window.ContentPane is not { } pane)
            return;
        var isDialog = window.Motions == WindowMotion.Dialog;
        var followsDialog = isDialog && window.Modal && IsDark;
        // A screen is seen from the first frame on: between two of them the table must not flash up bare.
        // So is a dialog that follows another: where that one stood there must be no dark hole.
        var faintest = !isDialog ? 0.5f : followsDialog ? 0.75f : 0;
        Motion At(float t) => isDialog ? new(0, -24 * (1 - t), 1, Math.Min(1, faintest + (1 - faintest) * t * 1.6f))
            : new(0, App.Stage.OnPixels(16 * (1 - t)), 1, faintest + (1 - faintest) * t);

        foreach (var part in PanelsOf(window).Prepend(pane).ToArray())
        {
            var shared = isDialog ? [] : Shared(part).Where(still => sharedPlaces.Contains(Place(still))).ToArray();
            part.IsKept = isDialog;
            Show(0);
            Tween.Run(Show, isDialog ? 0.26f : 0.22f)
                .By(isDialog ? Eases.SoftBackOut : Eases.CubicOut).Unscaled().For(part).OnComplete(() => part.IsKept = false);

            void Show(float t)
            {
                var motion = t == 1 ? null : At(t);
                part.Show(motion);
                foreach (var still in shared)
                    still.Show(motion == null ? null : new(-motion.X, -motion.Y, 1, 1 / motion.Alpha));
            }
        }

        if (followsDialog)
            leavingShade?.Dispose();
        if (!window.Modal || !isDialog || followsDialog)
            return;
        ModalGround.Show(new(Alpha: 0));
        Tween.Run(t => ModalGround.Show(t >= 1 ? null : new(Alpha: t)), 0.16f).By(Eases.Linear).Unscaled().For(ModalGround);
    }

    static IEnumerable<Element> Shared(Element part) =>
        part.IsShared ? [part] : part is Component around ? around.Children.SelectMany(Shared) : [];

    internal static SKRect Place(Element element) => element.LocalToGlobal(element.Area);

    /// <summary>Wider than the stage, so the window's sides darken too.</summary>
    static Graph Shade(Color color)
    {
        var shade = new Graph { Surface = Surface.Plain, Color = color };
        shade.MoveTo(-4000, -4000);
        shade.Resize(8000 + DesignWidth, 8000 + DesignHeight);
        return shade;
    }

    /// <summary>Leaves the last picture of a dialog with its panels and its shade behind, over whatever comes next, and fades it.</summary>
    void Leave(Window window)
    {
        var isCovered = window.Touchable && TopWindow != window;
        if (IsDisposed || window.Motions != WindowMotion.Dialog || isCovered || App.Stage.PixelsAUnit is not { } scale)
            return;
        if (window.Modal && ModalGround.IsShown && !IsDarkBelow(window))
            FadeAway(leavingShade = Shade(ModalGround.Color), ModalGround.Motion?.Alpha ?? 1);
        foreach (var part in PanelsOf(window).Prepend(window).Where(p => !p.Covered.IsEmpty).ToArray())
        {
            var area = part.OnPixels(SKRect.Create(part.Covered.Left - part.X, part.Covered.Top - part.Y, part.Covered.Width,
                part.Covered.Height), scale);
            var picture = new Graph { Color = Color.Clear, Content = new Still(part.Capture(PaletteInForce, scale, area), area) };
            picture.MoveTo(part.X, part.Y);
            FadeAway(picture, 1);
        }

        void FadeAway(Graph left, float strength)
        {
            (left.Name, left.Touchable, left.SortingOrder) = ("leaving", false, Math.Max(1, window.SortingOrder));
            AddChild(left);
            Tween.Run(t => left.Alpha = strength * (1 - t), 0.14f).By(Eases.CubicOut).Unscaled().For(left).OnComplete(left.Dispose);
        }
    }

    /// <summary>What stands and is used together: a window with its panels, or anything else by itself.</summary>
    internal IEnumerable<Element> Together(Element child) =>
        (child as Window ?? panels.GetValueOrDefault(child)) is { } window ? PanelsOf(window).Prepend(window) : [child];

    internal void EndPanels(Window window)
    {
        foreach (var panel in PanelsOf(window).ToArray())
            panel.Dispose();
    }

    /// <summary>Stands the panels of a window directly above it, in the order in which they came.</summary>
    void ShowPanels(Window window, bool shown)
    {
        foreach (var panel in PanelsOf(window).Reverse().ToArray())
        {
            panel.ShownByPages = shown && showsWindows;
            if (shown)
                SetChildIndex(panel, GetChildIndex(window) + (GetChildIndex(panel) < GetChildIndex(window) ? 0 : 1));
        }
    }

    internal override void DrawAll(Painter painter, SKRect damage)
    {
        var lowest = LowestInSight();
        // While one arrives only its content fades in; the table was there before.
        if (((lowest as Window)?.ContentPane ?? lowest).Motion != null)
        {
            var table = Table(lowest);
            table?.Draw(painter, damage);
            painter.Ground = table;
        }
        for (var i = GetChildIndex(lowest); i < Children.Count; i++)
            Children[i].Draw(painter, damage);
    }

    /// <summary>The topmost full screen. Nothing below it can be seen, so nothing below it is drawn.</summary>
    Element LowestInSight() => Children.LastOrDefault(child => Table(child) != null) ?? Children[0];

    /// <summary>What a full screen lies on: at its very bottom, be it inside a header that several screens share.</summary>
    static Element? Table(Element layer) => layer is not { IsShown: true, Alpha: 1 } ? null : layer switch
    {
        Window window => window.ContentPane is { } pane ? Table(pane) : null,
        Component { NumChildren: > 0 } part => Table(part.GetChildAt(0)),
        _ => layer is Graph { Surface: Surface.Table } ? layer : null,
    };

    bool CoversGround(Window window) => Together(window).Any(part => Table(part) != null);

    Window? TopModal(Window? except = null) => Windows.LastOrDefault(w => w is { Modal: true, IsShown: true } && w != except);

    /// <summary>The shade is in the last picture. One dialog takes it over from another: nothing lights up in between.</summary>
    bool IsDark => !ModalLayer.Covered.IsEmpty && !ModalGround.Covered.IsEmpty;

    bool IsDarkBelow(Window window) => TopModal(window) is { } other && !CoversGround(other);

    void PlaceModalLayer()
    {
        var below = TopModal();
        ModalLayer.Visible = below != null;
        if (below == null)
            return;
        // A dialog that is lifted over everything takes the layer along.
        ModalLayer.SortingOrder = Math.Max(0, below.SortingOrder - 1);
        SetChildIndex(ModalLayer, GetChildIndex(below) - (GetChildIndex(ModalLayer) < GetChildIndex(below) ? 1 : 0));
        // A screen of its own covers the ground anyway; while it fades in the dark would flash up.
        ModalGround.Visible = !CoversGround(below);
    }

    protected override void ChildrenChanged()
    {
        foreach (var panel in panels.Keys.Where(p => p.IsDisposed).ToArray())
            panels.Remove(panel);
    }

    sealed class Still(SKImage image, SKRect area) : IDrawable, IDisposable
    {
        public SKRect Bounds => area;
        public void Draw(Painter painter) => painter.Draw(image, area.Location);
        public void Dispose() => image.Dispose();
    }
}
