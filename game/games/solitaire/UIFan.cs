namespace Parlour.UI.Solitaire;

/// <summary>Five cards in a hand.</summary>
public partial class UIFan
{
    const float Seconds = 0.5f;

    /// <summary>Opens the hand. Nobody has to wait for it.</summary>
    public void Open()
    {
        var open = Children.Select(card => (Card: card, card.X, card.Y, card.Rotation)).ToArray();
        var (_, middleX, middleY, _) = open[open.Length / 2];

        Tween.Run(share =>
        {
            foreach (var (card, x, y, rotation) in open)
            {
                card.MoveTo(middleX + (x - middleX) * share, middleY + (y - middleY) * share);
                card.Rotation = rotation * share;
            }
        }, Seconds).By(Eases.CubicOut).For(this).OnComplete(() => IsKept = true);
    }
}
