namespace Parlour;

/// <summary>Fades and growth as routines, which the screens of board games start and mostly don't wait for.</summary>
public static class StaticMove
{
    /// <summary>
    /// Fades to a strength. Each frame takes a growing share of what is left, so it is over after about the square of the
    /// given seconds: a quick wipe for short times.
    /// </summary>
    public static IEnumerable<Wait> ChangeUIAlphaOpacity(Element target, bool appear, float a, float s)
    {
        // What can still be seen goes on from there.
        if (appear && !target.Visible)
            (target.Alpha, target.Visible) = (0, true);
        var alpha = target.Alpha;
        for (var p = 0f; p < s;)
        {
            p += App.Time.Delta / s;
            target.Alpha = alpha += (a - alpha) * Math.Min(p, 1);
            yield return Wait.EndOfFrame;
        }

        target.Alpha = a;
        if (!appear)
            (target.Visible, target.Alpha) = (false, 1);
    }

    public static IEnumerable<Wait> ChangeUIObjectScale(Element target, float target_scale, Ease ac, float s)
    {
        var start = target.ScaleX;
        for (var t = 0f; t <= s; t += App.Time.Delta)
        {
            target.SetScale(start + (target_scale - start) * ac(t / s));
            yield return Wait.EndOfFrame;
        }
        target.SetScale(target_scale);
    }

    /// <summary>Lets something grow to its size, or shrink to nothing. For touches it has its size all the time.</summary>
    public static IEnumerable<Wait> GrowUIObject(Element target, bool appear, Ease ac, float s)
    {
        var (start, end) = (target.Motion?.Scale ?? (appear ? 0 : 1), appear ? 1 : 0);
        for (var t = 0f; t <= s; t += App.Time.Delta)
        {
            target.Show(new(Scale: start + (end - start) * ac(t / s)));
            yield return Wait.EndOfFrame;
        }
        target.Show(null);
        target.Visible = appear;
    }

    /// <summary>Moves something to another place, sideways by one curve and upright by another.</summary>
    public static IEnumerable<Wait> MoveUIObjectFromAToB(Element target, SKPoint targetPos, Ease acX, Ease acY, float s)
    {
        var (x, y) = (target.X, target.Y);
        for (var t = 0f; t <= s; t += App.Time.Delta)
        {
            target.MoveTo(x + (targetPos.X - x) * acX(t / s), y + (targetPos.Y - y) * acY(t / s));
            yield return Wait.EndOfFrame;
        }
        target.MoveTo(targetPos.X, targetPos.Y);
    }

    /// <summary>
    /// Lets something rise to its place from below the window, however tall that is, or sink there.
    /// For touches it is in its place all the time.
    /// </summary>
    public static IEnumerable<Wait> SlideUIObject(Element target, bool appear, float s)
    {
        var below = App.Stage.Screen.Bottom - target.Y;
        var (start, end) = (target.Motion?.Y ?? (appear ? below : 0), appear ? 0 : below);
        for (var t = 0f; t < s; t += App.Time.Delta)
        {
            target.Show(new(Y: start + (end - start) * Eases.SineInOut(t / s)));
            yield return Wait.EndOfFrame;
        }
        target.Show(null);
        target.Visible = appear;
    }
}
