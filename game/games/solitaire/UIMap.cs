using Parlour.Solitaire;
using Parlour.UI.Board;

namespace Parlour.UI.Solitaire;

/// <summary>The maps of Arcade, of which one is on screen.</summary>
public partial class UIMap
{
    const float TimeTween = 0.2f, Beside = 800;

    SoluteProgress progress = null!;
    UIMapBox shown = null!;
    int map;

    /// <param name="of">What the maps show.</param>
    /// <param name="bind">Lets a button play the level that it shows.</param>
    public void Initialize(SoluteProgress of, Action<Button, Func<int>> bind)
    {
        (progress, shown) = (of, box1);
        box1.Initialize(bind);
        box2.Initialize(bind);

        btnPrevious.Click.Add(() => OnChangeMapClick(false));
        btnNext.Click.Add(() => OnChangeMapClick(true));
        new Swipe(this).Turned += direction =>
        {
            if (direction is Direction.Left or Direction.Right)
                OnChangeMapClick(direction == Direction.Left);
        };
    }

    /// <summary>Opens the first map that has a level to win.</summary>
    public void ShowMap()
    {
        map = progress.CheckCurrentMap();
        stars.Text = $"{progress.Stars}/{3 * progress.AllMapData.Length}";
        shown.Fill(map, progress);
        ShowMiniMap();
    }

    public void OnChangeMapClick(bool isRight)
    {
        var next = map + (isRight ? 1 : -1);
        if (next is < 1 or > SoluteProgress.MapNumber)
            return;
        map = next;
        AudioController.Instance.PlaySoundSortCard();
        var (leaving, side) = (shown, isRight ? Beside : -Beside);
        shown = leaving == box1 ? box2 : box1;
        shown.Fill(map, progress);
        Slide(leaving, 0, -side);
        Slide(shown, side, 0);
        ShowMiniMap();
    }

    static void Slide(UIMapBox box, float from, float to)
    {
        App.Tweens.Kill(box);
        Tween.Run(t => box.X = from + (to - from) * t, TimeTween).For(box);
    }

    void ShowMiniMap()
    {
        title.Text = string.Format(SoluteSceneManager.Texts["map"], map);
        UIDot[] dots = [dot0, dot1, dot2, dot3, dot4];
        for (var i = 0; i < dots.Length; i++)
            dots[i].state.SelectedIndex = i == map - 1 ? 1 : 0;
        (btnPrevious.Visible, btnNext.Visible) = (map > 1, map < SoluteProgress.MapNumber);
    }
}
