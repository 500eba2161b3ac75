using Parlour.Dice;

namespace Parlour.UI.Dice;

/// <summary>What stands on the pages, and the pictures beside it.</summary>
public partial class UIRulesPanel
{
    static TextTable Texts => KesStaticData.Instance.Texts;

    void WritePages()
    {
        page0.Prepare(17, 15);
        page1.Prepare(17, 15);
        page2.Prepare(17, 20);
        page3.Prepare(16, 30);
        Write(page0, Texts.All("rulesP1Text"), null, UIRuleRolls.CreateInstance());
        page0.AddFoot(KeptDice());
        Write(page1, Texts.All("rulesP2Text"), UIRuleBox.CreateInstance(), UIRuleTimer.CreateInstance(), UIRuleBonus.CreateInstance());
        WriteCombinations();

        page3.AddTitle(Texts["rulesP4Text_0"]);
        foreach (var (mode, name) in Texts.All("gameMode").Index())
            page3.AddRule(Texts[$"rulesP4Text_{mode + 1}"], Tile(mode, name));
    }

    /// <param name="pictures">For the first rules; null for one that has none.</param>
    static void Write(UIRulesPage page, string[] rules, params Component?[] pictures)
    {
        foreach (var (i, rule) in rules.Index())
            page.AddRule(rule, pictures.ElementAtOrDefault(i));
    }

    void WriteCombinations()
    {
        var (names, about, words) = (Texts.All("figureNameWithMAJ"), Texts.All("rulesP3Text"), Texts.All("figureImageName"));
        page2.AddTitle(about[0]);
        page2.AddRule(about[1], Example(5, "666", "24"));
        var kinds = Example(Figures.ThreeOfAKind, "4444", "2", about[2]);
        kinds.badge2.Address = Badge(Figures.FourOfAKind);
        kinds.word.Align = Align.Center;
        kinds.word.Width = 40;
        page2.AddRule($"{names[6]} {about[2]} {names[7]}. {about[3]}", kinds);

        Component[] pictures =
        [
            Example(Figures.FullHouse, "33355", ""), Example(Figures.SmallStraight, "1234", "6", words[0]),
            Example(Figures.LargeStraight, "23456", "", words[1]), Example(Figures.Yatzy, "55555", "", words[2]),
            Example(Figures.Chance, "12446", ""),
        ];
        foreach (var (i, picture) in pictures.Index())
            page2.AddRule($"{names[Figures.FullHouse + i]}.\n{about[4 + i]}", picture);
    }

    static string Badge(int figure) => $"pictures/boards/dice-row-{figure}";

    /// <summary>Dice that belong in a box.</summary>
    /// <param name="pips">Those that make the combination.</param>
    /// <param name="others">The rest, which are paler.</param>
    /// <param name="word">Stands beside the box's sign.</param>
    static UIRuleDice Example(int figure, string pips, string others, string word = "")
    {
        var picture = UIRuleDice.CreateInstance();
        (picture.badge.Address, picture.word.Text) = (Badge(figure), word);
        foreach (var (i, die) in new[] { picture.die0, picture.die1, picture.die2, picture.die3, picture.die4 }.Index())
            (die.Address, die.Alpha) = ($"pictures/boards/die-bone-{(pips + others)[i]}", i < pips.Length ? 1 : 0.4f);
        return picture;
    }

    /// <summary>A tray in which three dice are kept.</summary>
    static UIRuleKeep KeptDice()
    {
        var picture = UIRuleKeep.CreateInstance();
        foreach (var (i, die) in new[] { picture.die0, picture.die1, picture.die2, picture.die3, picture.die4 }.Index())
        {
            die.ShowFace(i < 3 ? 3 : 2 * i - 6);
            (die.state.SelectedPage, die.Touchable) = (i < 3 ? "kept" : "free", false);
        }
        return picture;
    }

    /// <summary>The tile that starts a mode in the menu.</summary>
    static UIModeTile Tile(int mode, string name)
    {
        var tile = UIModeTile.CreateInstance();
        (tile.mode.SelectedIndex, tile.Title, tile.Touchable) = (mode, name, false);
        // It is read at less than half its size, and nothing stands below it here.
        (tile.title.X, tile.title.FontSize) = (7, 42);
        tile.title.Resize(280, 96);
        tile.SetScale(0.4f);
        return tile;
    }
}
