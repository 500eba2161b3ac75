namespace Parlour.Engine;

/// <summary>
/// Tells where a swipe begins among the wheel's steps. Two fingers on a touchpad send many small ones, and on some systems they
/// run on for a second by themselves, while the next swipe may already follow.
/// </summary>
sealed class WheelSwipe
{
    /// Steps that follow each other within so many seconds are one swipe.
    const double Gap = 0.15;

    /// What goes less far, in notches of a mouse's wheel, is a finger that trembles as it comes down or leaves.
    const float Shortest = 0.5f;

    /// Only a flick runs on, and its steps are as strong as this.
    const float Flick = 1;

    double lastStep = double.NegativeInfinity;
    int way;
    float gone, strength, strongest;

    /// <summary>True at the step that makes a new swipe sure.</summary>
    /// <param name="steps">So many notches, less than one from a touchpad.</param>
    /// <param name="isAnswered">What the last swipe has set off is still going on, so the hand that made it may still gain speed.</param>
    public bool Begins(float steps, bool isAnswered)
    {
        if (App.Time.RealNow - lastStep > Gap)
            (way, gone) = (0, 0);
        lastStep = App.Time.RealNow;

        var now = Math.Abs(steps);
        if (Math.Sign(steps) != way)
        {
            gone = gone * steps > 0 ? gone + steps : steps;
            if (Math.Abs(gone) < Shortest)
                return false;
            way = Math.Sign(steps);
        }
        // A flick only fades. Where it is suddenly strong again, the fingers have made the next one.
        else if (isAnswered || strongest < Flick || strength > strongest / 2 || now <= strength * 2)
        {
            gone = 0;
            // No hand is even, so a single step says little.
            strength = ScrollPane.Blend(strength, now);
            strongest = Math.Max(strongest, strength);
            return false;
        }
        (gone, strength, strongest) = (0, now, now);
        return true;
    }
}
