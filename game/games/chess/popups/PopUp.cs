using Parlour.UI.Board;

namespace Parlour.Chess;

/// <summary>What a pop-up holds. It hears when the pop-up begins to show, after its maker has set everything.</summary>
public interface IPopUpContent
{
    void Begin(PopUp popup);
}

/// <summary>
/// A dialog over the running scene. Several may lie on each other; the back key and a press beside it close the topmost. Settings
/// can be changed until the next frame, in which it begins to show.
/// </summary>
public sealed class PopUp(Component content, Component parent) : SceneObject
{
    public enum AppearanceStyle { Instant, PopUp, Slide_Top, Slide_Right, Slide_Bottom, Slide_Left }
    public enum PressedButtonID { Undefined, Back, Resume, Restart, MainMenu, Shop, Yes, No, Ok, Cancel, Close }

    /// <summary>Its place over the screen: also while it closes no piece that leaves the board passes over it.</summary>
    public const int Layer = 1;

    readonly Component root = new() { Name = content.GetType().Name, Visible = false, SortingOrder = Layer };
    readonly UIShade _backgroundImage = UIShade.CreateInstance();
    Tween? motion;

    /// How far it has come, from 0 to 1. One that turns round on its way goes back from there.
    float contentAt, shadeAt;
    bool _popupAppeared;

    public AppearanceStyle _showingStyle = AppearanceStyle.PopUp, _closingStyle = AppearanceStyle.PopUp;
    public Ease _showingEase = Eases.BackOut, _closingEase = Eases.BackIn;
    public float _showingDuration = 0.3f, _closingDuration = 0.3f;

    /// <summary>The game's time stands while it is open.</summary>
    public bool pauseEverything;

    /// <summary>A press beside the panel closes it.</summary>
    public bool _touchOutsideToRemove;

    /// <summary>The arrow in the corner of the screen. If it is set here, it can be pressed meanwhile.</summary>
    public Element? WayBack { set => _backgroundImage.WayBack = value; }

    /// <summary>Others may open over it; one that opens nevertheless never shows.</summary>
    public bool allowOtherPopupsOnTop = true;

    public bool closeOnAndroidBackButton = true;
    public string? _showingSound, _closingSound;
    public float _showingSoundPitch = 0.4f, _closingSoundPitch = 0.3f;

    /// <summary>How dark the rest becomes.</summary>
    public float Dim = 0.6f;

    /// <summary>What the player has chosen. The content sets it before it closes the pop-up.</summary>
    public PressedButtonID PressedButtonWithID { get; set; }

    public Component Content => content;
    public bool IsClosing { get; private set; }

    public event Action<PopUp>? OnPopupShownCallback, OnPopupClosedCallback;

    /// <summary>What lies over everything else, if anything does.</summary>
    public static PopUp? Top =>
        App.Scenes.Objects.OfType<PopUp>().LastOrDefault(popup => popup is { IsDestroyed: false, IsClosing: false });

    /// <summary>Puts a pop-up over everything on the running scene's screen, or on a part of it.</summary>
    public static PopUp ShowPopup(Component content, Component? parent = null) =>
        App.Scenes.Add(new PopUp(content, parent ?? GDManager.Instance.RootCanvas!)
        {
            _touchOutsideToRemove = true, _showingSound = "panel_in", _closingSound = "panel_out",
        });

    /// <summary>The same for a layout by its address, such as "ui://Chess/StatsPopup"; null when there is none.</summary>
    public static PopUp? ShowPopup(string resource) => Package.CreateObjectFromUrl(resource) is { } content ? ShowPopup(content) : null;

    public void ClosePopup()
    {
        if (IsClosing)
            return;
        IsClosing = true;
        App.Stage.ScreenChanged();
        root.Touchable = false;
        if (pauseEverything)
            MyUtil.PauseGame(false);
        GDManager.Instance.OnAndroidBackButtonPressed.Remove(ClosePopup);
        PlaySound(_closingSound, _closingSoundPitch);
        Move(_closingStyle, _closingDuration, _closingEase, to: 0, Closed);
    }

    public void ClosePopupInstantly()
    {
        _closingStyle = AppearanceStyle.Instant;
        ClosePopup();
    }

    protected override void Created()
    {
        root.Resize(Root.DesignWidth, Root.DesignHeight);
        root.AddChild(_backgroundImage).Click.Add(TouchOutside);
        root.AddChild(content);
        content.Center();
        (content.PivotX, content.PivotY) = (0.5f, 0.5f);
        ChessText.Fill(content);
        parent.AddChild(root);
        App.Stage.QuestionAsked();
        // From this moment on the key is meant for what is about to show.
        GDManager.Instance.OnAndroidBackButtonPressed.Add(ClosePopup);
    }

    protected override void Started()
    {
        var others = App.Scenes.Objects.OfType<PopUp>().Where(other => other != this && !other.IsDestroyed && !other.IsClosing).ToList();
        if (others.Exists(other => !other.allowOtherPopupsOnTop))
        {
            Destroy();
            return;
        }

        if (IsClosing)
        {
            // Escape was quicker. What comes after the end is still the content's business.
            (content as IPopUpContent)?.Begin(this);
            return;
        }

        if (pauseEverything && others.Count > 0)
        {
            // Time is the business of the one that was there first.
            pauseEverything = false;
            closeOnAndroidBackButton |= others.Exists(other => other.closeOnAndroidBackButton);
        }
        if (pauseEverything)
            MyUtil.PauseGame(true);
        if (!closeOnAndroidBackButton)
            GDManager.Instance.OnAndroidBackButtonPressed.Remove(ClosePopup);

        (content as IPopUpContent)?.Begin(this);

        root.Visible = true;
        PlaySound(_showingSound, _showingSoundPitch);
        Move(_showingStyle, _showingDuration, _showingEase, to: 1, () =>
        {
            _popupAppeared = true;
            OnPopupShownCallback?.Invoke(this);
        });
    }

    protected override void Destroyed()
    {
        GDManager.Instance.OnAndroidBackButtonPressed.Remove(ClosePopup);
        motion?.Kill();
        root.Dispose();
    }

    void Closed()
    {
        Destroy();
        OnPopupClosedCallback?.Invoke(this);
    }

    /// <summary>While it still appears, a press beside it is the second half of the double click that has opened it.</summary>
    void TouchOutside()
    {
        if (_touchOutsideToRemove && _popupAppeared)
            ClosePopup();
    }

    /// <summary>Lets the content come or go. It can be pressed from the first moment on, and no more once it closes.</summary>
    void Move(AppearanceStyle style, float seconds, Ease ease, float to, Action done)
    {
        motion?.Kill();
        if (style == AppearanceStyle.Instant)
        {
            (contentAt, shadeAt, _backgroundImage.Alpha, root.Visible) = (to, to, Dim, to > 0);
            done();
            return;
        }

        var (contentFrom, shadeFrom) = (contentAt, shadeAt);
        // A page brings its own table, which fills the window: it slides as it is.
        content.IsKept = style == AppearanceStyle.PopUp;
        motion = Tween.Run(Step, seconds).By(Eases.Linear).Unscaled().For(root).OnComplete(() =>
        {
            content.IsKept = false;
            done();
        });

        void Step(float t)
        {
            (contentAt, shadeAt) = (float.Lerp(contentFrom, to, ease(t)), float.Lerp(shadeFrom, to, t));
            _backgroundImage.Alpha = Dim * Math.Clamp(shadeAt / 0.75f, 0, 1);
            content.Show(t >= 1 && to > 0 ? null : Appearance(style, contentAt));
        }
    }

    /// <summary>What slides is out of the window at first, however wide that is.</summary>
    static Motion Appearance(AppearanceStyle style, float there) => style switch
    {
        AppearanceStyle.Slide_Top => new(Y: -App.Stage.Screen.Height * (1 - there)),
        AppearanceStyle.Slide_Right => new(X: App.Stage.Screen.Width * (1 - there)),
        AppearanceStyle.Slide_Bottom => new(Y: App.Stage.Screen.Height * (1 - there)),
        AppearanceStyle.Slide_Left => new(X: -App.Stage.Screen.Width * (1 - there)),
        _ => new(Scale: Math.Max(0.01f, there)),
    };

    static void PlaySound(string? sound, float pitch)
    {
        if (sound != null)
            GSManager.Instance.PlaySFX(sound, pitch: pitch);
    }
}
