namespace Parlour.UI.Solitaire;

/// <summary>Five cards in a hand.</summary>
public partial class UIFan
{
    (Element Card, float X, float Y, float Rotation)[]? open;

    /// <param name="share">From 0, a closed hand, to 1.</param>
    public void Open(float share)
    {
        open ??= [.. Children.Select(card => (card, card.X, card.Y, card.Rotation))];
        var (_, middleX, middleY, _) = open[open.Length / 2];
        foreach (var (card, x, y, rotation) in open)
        {
            card.MoveTo(middleX + (x - middleX) * share, middleY + (y - middleY) * share);
            card.Rotation = rotation * share;
        }
    }
}
