using Parlour.G2048;

namespace Parlour.UI.G2048;

/// <summary>A board to choose: a game that never was, and how far the player has come.</summary>
public partial class UIPreview
{
    /// Rows from the top.
    static readonly string[] gridSprite =
    [
        "2 4 8 16 | 256 128 64 32 | 512 0 4 2 | 0 2 0 0",
        "2 0 0 4 0 | 16 4 2 0 0 | 8 64 16 4 2 | 128 32 64 8 16 | 1024 512 256 128 32",
        "0 2 0 0 0 0 | 4 0 0 2 0 4 | 2 8 4 16 2 0 | 32 16 64 8 4 2 | 64 128 32 256 16 8 | 2048 1024 512 128 64 32",
        "0 0 0 2 0 0 0 0 | 0 4 0 0 0 2 0 0 | 2 0 8 4 0 0 4 0 | 8 4 2 16 4 8 0 2 | 16 32 8 64 2 4 16 0 | 64 16 128 32 16 64 8 4"
            + " | 256 512 64 128 256 32 64 16 | 4096 2048 1024 512 128 256 32 8",
    ];

    public void Show(int type)
    {
        var (saved, best) = (StaticData2048.inst.savedgrid[type], StaticData2048.inst._bestScore[type]);
        gridImg.Content ??= new BoardPicture(GridManager2048.Types[type], gridImg.Width,
            [.. gridSprite[type].Split(" | ").Reverse().SelectMany(row => row.Split(' ')).Select(int.Parse)]);
        typeText.Text = UIStartManager.types[type];
        var score = int.TryParse(saved[(saved.LastIndexOf('-') + 1)..], out var points) ? $"Score [b]{points:N0}[/b]     " : "";
        scores.Text = best > 0 ? $"{score}Best [b]{best:N0}[/b]" : score;
        state.SelectedPage = scores.Text.Length > 0 ? "played" : "fresh";
        IsKept = true;
        Invalidate();
    }
}
