using Parlour.Solitaire;
using Parlour.UI.Board;

namespace Parlour.UI.Solitaire;

/// <summary>The maps of Arcade, of which one is on screen.</summary>
public partial class UIMap
{
    const float TimeTween = 0.2f, Gap = 160;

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
        new Swipe(this) { TurnLength = Swipe.Shortest, IsSideways = true }.Turned += direction =>
            OnChangeMapClick(direction == Direction.Left);
    }

    /// <param name="level">A level whose map is to open; without it the first map opens that has one to win.</param>
    public void ShowMap(int? level = null)
    {
        map = level is { } own ? Math.Min(own / SoluteProgress.LevelPerMap + 1, SoluteProgress.MapNumber) : progress.CheckCurrentMap();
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
        // Out of the window, however wide it is.
        var side = (App.Stage.Screen.Right + Gap) * (isRight ? 1 : -1);
        var leaving = shown;
        shown = leaving == box1 ? box2 : box1;
        shown.Fill(map, progress);
        Slide(leaving, 0, -side);
        Slide(shown, side, 0);
        ShowMiniMap();
    }

    /// <summary>Only the picture takes the way: the map that comes can be pressed at once, and the one that goes no more.</summary>
    static void Slide(UIMapBox box, float from, float to)
    {
        var isComing = to == 0;
        App.Tweens.Kill(box);
        (box.Visible, box.Touchable) = (true, isComing);
        Tween.Run(t => box.Show(new(X: from + (to - from) * t)), TimeTween).For(box).OnComplete(() =>
        {
            box.Show(null);
            box.Visible = isComing;
        });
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
