namespace Parlour.OneLine;

public enum EdgeKind { Single, Double, Arrow, DynamicArrow, DoubleArrow }

/// <summary>An edge in play: how often it may still be drawn, and which way.</summary>
public sealed class Edge(EdgeKind kind, int begin, int end)
{
    public EdgeKind Kind => kind;
    /// <summary>The ends as drawn.</summary>
    public int Begin => begin;
    public int End => end;
    public int Uses { get; } = kind is EdgeKind.Double or EdgeKind.DoubleArrow ? 2 : 1;
    public int Left { get; private set; } = kind is EdgeKind.Double or EdgeKind.DoubleArrow ? 2 : 1;
    /// <summary>A dynamic arrow points back to where it was drawn from.</summary>
    public bool IsReversed { get; private set; }

    bool IsDirected => kind is not (EdgeKind.Single or EdgeKind.Double);
    int From => IsReversed ? end : begin;
    int To => IsReversed ? begin : end;

    public bool CanLink(int b, int e) => Left > 0 && (b == From && e == To || !IsDirected && b == To && e == From);
    public bool CanPassFrom(int p) => Left > 0 && (p == From || !IsDirected && p == To);

    public void ReduceOneLink() => Left--;
    public void UndoOneLink() => Left++;
    public void SwitchDirection() => IsReversed = !IsReversed;
    public void Reset() => (Left, IsReversed) = (Uses, false);
}
