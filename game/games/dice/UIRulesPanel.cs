using Parlour.Dice;

namespace Parlour.UI.Dice;

/// <summary>The rules on four pages. It opens on the combinations, which players look up most.</summary>
public partial class UIRulesPanel
{
    const int Combinations = 2;

    SceneObject owner = null!;
    Routine? turning;
    int currentPage = Combinations;
    bool isWritten;

    UIRulesPage[] Pages => [page0, page1, page2, page3];

    public void Initialize(SceneObject screen)
    {
        owner = screen;
        btnLeft.Click.Add(() => ArrowClickedOn(-1));
        btnRight.Click.Add(() => ArrowClickedOn(1));
        UpdateArrowDotDisplay();
    }

    /// <summary>Writes the pages when they are first wanted. Those of running text have letters of nearly the same size.</summary>
    public void SetTexts()
    {
        if (isWritten)
            return;
        isWritten = true;
        WritePages();
        var sizes = Pages.Select(page => page.CalculateFontSize()).ToArray();
        (sizes[0], sizes[1]) = Balance(sizes[0], sizes[1]);
        foreach (var (page, size) in Pages.Zip(sizes))
            page.SetPage(size);
    }

    /// <summary>Two pages whose letters differ by more than a point end one point apart.</summary>
    public static (int, int) Balance(int first, int second) =>
        first > second + 1 ? (second + 1, second) : first < second - 1 ? (first, first - 1) : (first, second);

    /// <summary>A press while a page still turns turns the next one at once.</summary>
    void ArrowClickedOn(int step)
    {
        turning?.Finish();
        var next = currentPage + step;
        if (next < 0 || next >= Pages.Length)
            return;
        KesSoundManager.Instance.PlaySound("click");
        var last = Pages[currentPage];
        currentPage = next;
        UpdateArrowDotDisplay();
        turning = owner.Start(MoveToRightOrLeftAnimation(last, Pages[next]));
    }

    static IEnumerable<Wait> MoveToRightOrLeftAnimation(Element last, Element next) =>
        StaticMove.ChangeUIAlphaOpacity(last, false, 0, 0.3f).Concat(StaticMove.ChangeUIAlphaOpacity(next, true, 1, 0.3f));

    void UpdateArrowDotDisplay()
    {
        (btnLeft.Visible, btnRight.Visible) = (currentPage > 0, currentPage < Pages.Length - 1);
        foreach (var (i, dot) in new[] { dot0, dot1, dot2, dot3 }.Index())
            dot.Color = i == currentPage ? "@dice.lacquer" : "@cell";
    }
}
