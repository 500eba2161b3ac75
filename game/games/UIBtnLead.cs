namespace Parlour.UI.Board;

/// <summary>The one thing to do next, unless another one comes first for now.</summary>
public partial class UIBtnLead
{
    const float Gap = 14;

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        IsLead = true;
        rank.Changed.Add(() => IsLead = rank.SelectedPage == "first");
    }

    /// <summary>Its words when it has an icon, too: that stands right before them, and both in the middle.</summary>
    public void Say(string words)
    {
        Title = words;
        icon.X = (Width - icon.Width - Gap - title.TextWidth) / 2;
        title.X = icon.X + icon.Width + Gap + (title.TextWidth - title.Width) / 2;
    }
}
