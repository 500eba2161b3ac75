namespace Parlour.Engine;

/// <summary>The sides of an element that can follow another's.</summary>
public enum Side { Left, Center, Right, Width, Top, Middle, Bottom, Height }

/// <summary>
/// Makes a side of an element follow a side of another: its parent, a sibling or the root. The difference at the moment
/// of adding is kept, so adding moves nothing.
/// </summary>
sealed record Relation(Element Owner, Element Target, Side Own, Side Other)
{
    /// <summary>The target moved and grew by this much.</summary>
    public void Follow(float dx, float dy, float dw, float dh)
    {
        var across = Own <= Side.Width;
        var (moved, grown) = across ? (dx, dw) : (dy, dh);
        // What lies around an element gives it a place to stand: where that place itself goes doesn't matter.
        if (Target == Owner.Parent || Target is Root)
            moved = 0;
        var delta = Other switch
        {
            Side.Left or Side.Top => moved,
            Side.Center or Side.Middle => moved + grown / 2,
            Side.Right or Side.Bottom => moved + grown,
            _ => grown,
        };

        if (Own == Side.Width)
            Owner.Width += delta;
        else if (Own == Side.Height)
            Owner.Height += delta;
        else if (across)
            Owner.X += delta;
        else
            Owner.Y += delta;
    }
}

public partial class Element
{
    List<Relation>? relations, followers;

    /// <summary>Lets a side of this element follow a side of another one.</summary>
    public void Follow(Element target, Side own, Side other)
    {
        var relation = new Relation(this, target, own, other);
        (relations ??= []).Add(relation);
        (target.followers ??= []).Add(relation);
    }

    public void Unrelate()
    {
        foreach (var relation in relations ?? [])
            relation.Target.followers?.Remove(relation);
        relations = null;
        followers = null;
    }

    /// <summary>Reads relations such as "width bottom" or "btnBack:left-right center".</summary>
    internal void Follow(string text, Component around)
    {
        foreach (var word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var at = word.IndexOf(':');
            var target = at < 0 ? around : word[..at] == "root" ? App.Root
                : around.GetChild(word[..at]) ?? throw new FormatException($"there is no \"{word[..at]}\" to stick to");
            var sides = word[(at + 1)..].Split('-');
            Follow(target, Parse(sides[0]), Parse(sides[^1]));
        }

        static Side Parse(string name) =>
            Enum.TryParse<Side>(name, true, out var side) ? side : throw new FormatException($"there is no side \"{name}\"");
    }

    protected virtual void Moved(float dx, float dy) => TellFollowers(dx, dy, 0, 0);
    protected virtual void Resized(float dw, float dh) => TellFollowers(0, 0, dw, dh);

    void TellFollowers(float dx, float dy, float dw, float dh)
    {
        if (followers == null)
            return;
        foreach (var relation in followers.ToArray())
            relation.Follow(dx, dy, dw, dh);
    }
}
