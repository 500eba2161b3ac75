using Parlour.Dice;

namespace Parlour.UI.Dice;

/// <summary>The rules on four pages. It opens on the combinations, which players look up most.</summary>
public partial class UIRulesPanel
{
    const int pageNumber = 4, Combinations = 2, Gap = 14;

    SceneObject owner = null!;
    Routine? turning;
    int currentPage = Combinations;

    static TextTable Texts => KesStaticData.Instance.Texts;

    public void Initialize(SceneObject screen)
    {
        owner = screen;
        btnLeft.Click.Add(() => ArrowClickedOn(-1));
        btnRight.Click.Add(() => ArrowClickedOn(1));
        SetPage();
    }

    /// <summary>A press while a page still turns turns the next one at once.</summary>
    void ArrowClickedOn(int step)
    {
        turning?.Finish();
        currentPage = Math.Clamp(currentPage + step, 0, pageNumber - 1);
        KesSoundManager.Instance.PlaySound("click");
        SetPage();
        turning = owner.Start(StaticMove.ChangeUIAlphaOpacity(page, true, 1, 0.3f));
    }

    void SetPage()
    {
        (btnLeft.Visible, btnRight.Visible) = (currentPage > 0, currentPage < pageNumber - 1);
        foreach (var (i, dot) in new[] { dot0, dot1, dot2, dot3 }.Index())
            dot.Color = i == currentPage ? "@dice" : "@cell";
        title.Text = Texts[currentPage switch { Combinations => "rulesP3Text_0", 3 => "rulesP4Text_0", _ => "rules" }];

        page.RemoveChildren(dispose: true);
        var rules = Rules().Select(rule => Add(rule.Text, rule.Picture)).ToArray();
        // Long translations are set smaller until all of them fit.
        for (var size = 20f; size > 10 && Place(rules) > page.Height; size--)
            foreach (var rule in rules)
                rule.title.FontSize = size - 1;
    }

    IEnumerable<(string Text, string Picture)> Rules()
    {
        var row = (int figure) => $"pictures/boards/dice-row-{figure}";
        switch (currentPage)
        {
            case 0:
                return Texts.All("rulesP1Text")
                    .Zip(["pictures/boards/dice-trophy", "pictures/boards/dice-cup", row(8), "pictures/boards/die-bone-6"]);
            case 1:
                return Texts.All("rulesP2Text").Zip([row(12), "icon:TimerOutline", row(5), row(11), "pictures/boards/dice-crown"]);
            case Combinations:
                var (names, about) = (Texts.All("figureNameWithMAJ"), Texts.All("rulesP3Text"));
                return [(about[1], row(0)), ($"{names[6]} {about[2]} {names[7]}. {about[3]}", row(6)),
                    .. Enumerable.Range(8, 5).Select(figure => ($"{names[figure]}.\n{about[figure - 4]}", row(figure)))];
            default:
                return Texts.All("gameMode").Zip(Texts.All("rulesP4Text").Skip(1), (mode, text) => $"{mode}\n{text}")
                    .Zip(["pictures/boards/die-bone-5", "icon:TimerOutline", "pictures/boards/die-wine-4", "icon:Robot"]);
        }
    }

    UIRule Add(string text, string picture)
    {
        var rule = page.AddChild(UIRule.CreateInstance());
        (rule.title.AutoSize, rule.title.Text, rule.icon.Address) = (AutoSize.Height, text, picture);
        if (picture.StartsWith("icon:"))
            rule.icon.Color = "@dice";
        return rule;
    }

    /// <summary>Puts the rules below each other, spread over the page where there is room. Gives the height they need.</summary>
    float Place(UIRule[] rules)
    {
        var heights = rules.Select(rule => Math.Max(64, rule.title.TextHeight)).ToArray();
        var needed = heights.Sum() + Gap * (rules.Length - 1);
        var (y, gap) = (0f, Gap + Math.Clamp((page.Height - needed) / rules.Length, 0, 30));
        foreach (var (i, rule) in rules.Index())
        {
            rule.Y = y;
            y += heights[i] + gap;
        }

        return needed;
    }
}
