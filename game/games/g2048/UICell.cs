/*
 * Shows one numbered cell and animates it. Stand gives it size and home and must come before a
 * slide, which is reckoned from the homes of two cells. Slide, bounce and pop-in go through Move,
 * so a new motion replaces the last, and Settle returns the cell to rest.
 */
using Parlour.G2048;

namespace Parlour.UI.G2048;

/// <summary>A numbered cell on screen. It knows its place and how it comes there.</summary>
public partial class UICell
{
    GridManager2048 type = GridManager2048.Types[0];
    SKPoint home;
    int number;
    int? theme;
    Tween? motion;

    /// <summary>0 shows nothing.</summary>
    public int Value
    {
        get => number;
        set
        {
            Visible = value > 0;
            Change(ref number, value, Invalidate);
        }
    }

    /// <summary>The theme that it always wears; null wears the chosen one.</summary>
    public int? Theme { get => theme; set => Change(ref theme, value, Invalidate); }

    /// <summary>Gives the cell its place on a board.</summary>
    public void Stand(GridManager2048 on, SKRect place)
    {
        (type, home) = (on, place.Location);
        (PivotX, PivotY) = (0.5f, 0.5f);
        Resize(place.Width, place.Height);
        Settle();
    }

    /// <summary>Ends every motion.</summary>
    public void Settle()
    {
        // The motion is killed first, or its next step would overwrite the scale and place set
        // here.
        motion?.Kill();
        SetScale(1);
        MoveTo(home.X, home.Y);
    }

    /// <summary>
    /// The cell belongs to its target already and is only shown on its way there. With home.X 126
    /// and the origin's 0, way.X is -126: X is 0 at t = 0, 63 at 0.5 and 126 at 1.
    /// </summary>
    public void SlideFrom(UICell origin, float seconds)
    {
        var way = origin.home - home;
        void Place(float t) => MoveTo(home.X + way.X * (1 - t), home.Y + way.Y * (1 - t));
        Place(0);
        Move(Tween.Run(Place, seconds).By(Curves2048.ac));
    }

    /// <summary>
    /// The curve's value is added to full size, so 0.1 shows the cell at 1.1.
    /// </summary>
    public void Bounce(float seconds) => Move(Tween.Run(t => SetScale(1 + t), seconds).By(Curves2048.bounce));

    public void PopIn(float seconds, Ease? ease = null)
    {
        SetScale(0);
        Move(Tween.Run(SetScale, seconds).By(ease ?? Curves2048.ac));
    }

    void Move(Tween next)
    {
        motion?.Kill();
        motion = next.For(this);
    }

    protected override void Paint(Painter painter)
    {
        if (number > 0)
            CellLook.Draw(painter, Area, number, type, ThemeManager.Get(theme ?? StaticData2048.inst.themeChosen));
    }

    public override bool Set(string attribute, string value)
    {
        if (attribute != "title")
            return base.Set(attribute, value);
        // Text that is no whole number throws here.
        Value = int.Parse(value);
        return true;
    }
}
