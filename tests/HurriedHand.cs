namespace Parlour.Tests;

/// <summary>Somebody who presses on and on, in one place or by Enter, whatever comes meanwhile.</summary>
static class HurriedHand
{
    /// <summary>Presses until something has come and gone again, and answers how many seconds it could be seen.</summary>
    /// <param name="pressed">Its place is pressed, whatever lies there; null presses Enter.</param>
    /// <param name="pause">Seconds from press to press.</param>
    public static double See(Func<bool> isThere, Element? pressed, float pause)
    {
        const float longest = 20;
        var (begun, next, came) = (App.Time.RealNow, 0.0, double.NaN);
        while (App.Time.RealNow - begun < longest)
        {
            if (App.Time.RealNow >= next)
            {
                Press(pressed);
                next = App.Time.RealNow + pause - Time.Step / 2;
            }
            HeadlessHost.Run(Time.Step);
            if (!isThere() && !double.IsNaN(came))
                return App.Time.RealNow - came;
            if (isThere() && double.IsNaN(came))
                came = App.Time.RealNow;
        }
        return double.PositiveInfinity;
    }

    static void Press(Element? pressed)
    {
        if (pressed == null)
        {
            App.Input.PostKey(Key.Enter);
            return;
        }
        var at = pressed.LocalToGlobal(new SKPoint(pressed.Width / 2, pressed.Height / 2));
        App.Input.PostMove(at);
        App.Input.PostPress(at);
        App.Input.PostRelease(at);
    }
}
