/*
 * Fills stars from star0 on: won = 2 leaves only star2 empty.
 */
namespace Parlour.UI.Chess;

public partial class UIStars
{
    public void Show(int won)
    {
        foreach (var (i, star) in new[] { star0, star1, star2 }.Index())
            star.state.SelectedPage = i < won ? "won" : "empty";
    }
}
