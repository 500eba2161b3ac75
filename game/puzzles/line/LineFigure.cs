namespace Parlour;

/// <summary>What a stroke goes over, without places: how many points there are, and the lines between them.</summary>
/// <param name="Points">Their count. They are numbered from 0 on.</param>
/// <param name="Lines">The lines.</param>
/// <param name="Jump">Two points: a stroke that reaches one of them goes on from the other.</param>
public sealed record LineFigure(int Points, IReadOnlyList<LineFigure.Line> Lines, (int One, int Other)? Jump = null)
{
    /// <param name="From">The point that an arrow leaves.</param>
    /// <param name="To">The other end.</param>
    /// <param name="Uses">How often it must be drawn, at most three times.</param>
    /// <param name="IsArrow">It can't be drawn backwards.</param>
    /// <param name="Turns">An arrow that turns whenever a stroke reaches the point from which it was drawn.</param>
    public readonly record struct Line(int From, int To, int Uses, bool IsArrow, bool Turns = false);
}
