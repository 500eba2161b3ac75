/*
 * Fills the card of one board type with its sample picture, name, saved score and best score.
 */
using Parlour.G2048;

namespace Parlour.UI.G2048;

/// <summary>A board to choose: a game that never was, and how far the player has come.</summary>
public partial class UIPreview
{
    public void Show(int type)
    {
        var board = GridManager2048.Types[type];
        var (saved, best) = (StaticData2048.inst.savedgrid[type], StaticData2048.inst._bestScore[type]);
        // The picture is made only once, so a preview has to keep its type. Reversing puts the
        // bottom row first, each row still from left to right.
        gridImg.Content ??= new BoardPicture(board, gridImg.Width,
            [.. board.gridSprite.Split(" | ").Reverse().SelectMany(row => row.Split(' ')).Select(int.Parse)]);
        typeText.Text = board.typeText;
        // The score follows the last '-' of the saved text: "-1234" at its end gives 1234. Without
        // a number there, no score is shown.
        var score = int.TryParse(saved[(saved.LastIndexOf('-') + 1)..], out var points) ? $"Score [b]{points:N0}[/b]     " : "";
        scores.Text = best > 0 ? $"{score}Best [b]{best:N0}[/b]" : score;
        state.SelectedPage = scores.Text.Length > 0 ? "played" : "fresh";
        IsKept = true;
        Invalidate();
    }
}
