namespace Parlour.UI.Dice;

/// <summary>A page of rules. Its letters are as large as its height allows.</summary>
public partial class UIRulesPage
{
    /// <summary>Font sizes are whole points of this many stage units.</summary>
    const float Point = 1.6f;

    const int Smallest = 10, TitleSize = 25;
    const float PictureWidth = 140;

    readonly List<(UIRule Rule, Component? Picture)> rows = [];
    TextField? title;
    Component? foot;

    int largest;
    float spaceBetweenLines;

    /// <param name="fontSize">The largest that is tried, in points.</param>
    /// <param name="space">The least room between two rules, in points, too.</param>
    public void Prepare(int fontSize, int space) => (largest, spaceBetweenLines) = (fontSize, space * Point);

    /// <summary>Below a title the rules share the height evenly instead of following each other.</summary>
    public void AddTitle(string text)
    {
        title = Add(text).title;
        title.Style = TextStyle.Named["title"];
        title.FontSize = TitleSize * Point;
    }

    /// <param name="picture">Stands beside it.</param>
    public void AddRule(string text, Component? picture = null)
    {
        var rule = Add(text);
        if (picture != null)
        {
            AddChild(picture);
            (rule.X, rule.title.Width) = (PictureWidth, Width - PictureWidth);
        }
        rows.Add((rule, picture));
    }

    /// <summary>Puts a picture below all rules.</summary>
    public void AddFoot(Component picture) => foot = AddChild(picture);

    /// <summary>The largest size at which all of it fits.</summary>
    public int CalculateFontSize()
    {
        var size = largest;
        while (size > Smallest && CalculateHeight(size) > Height)
            size--;
        return size;
    }

    public void SetPage(int fontSize)
    {
        var free = Math.Max(0, Height - CalculateHeight(fontSize));
        var y = free / 3;
        if (title != null)
        {
            title.Parent!.Y = y = free / 4;
            y += title.TextHeight + spaceBetweenLines;
        }

        var share = (Height - y) / rows.Count;
        foreach (var (rule, picture) in rows)
        {
            var (text, height) = (rule.title.TextHeight, HeightOf(rule, picture));
            rule.Y = y + (height - text) / 2;
            if (picture != null)
                picture.Y = y + (height - picture.Height * picture.ScaleY) / 2;
            y += title == null ? height + spaceBetweenLines : share;
        }
        if (foot != null)
            foot.Y = y;
    }

    float CalculateHeight(int fontSize)
    {
        foreach (var (rule, _) in rows)
            rule.title.FontSize = fontSize * Point;
        var height = rows.Sum(row => title == null ? HeightOf(row.Rule, row.Picture) : row.Rule.title.TextHeight)
            + spaceBetweenLines * (rows.Count - 1);
        if (title != null)
            height += title.TextHeight + spaceBetweenLines;
        return foot == null ? height : height + foot.Height + spaceBetweenLines;
    }

    static float HeightOf(UIRule rule, Component? picture) =>
        Math.Max(rule.title.TextHeight, picture?.Height * picture?.ScaleY ?? 0);

    UIRule Add(string text)
    {
        var rule = AddChild(UIRule.CreateInstance());
        rule.title.Text = text;
        return rule;
    }
}
