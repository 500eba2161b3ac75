namespace Parlour.Engine;

/// <summary>
/// Some children of a component that move, fade and disappear together. They stay children of the component; the group
/// itself draws nothing.
/// </summary>
public sealed class Group : Element
{
    readonly List<Element> members = [];

    internal float FadeAll => Alpha * (Group?.FadeAll ?? 1);

    public void Add(Element member)
    {
        members.Add(member);
        member.Group = this;
    }

    protected override void Placed()
    {
        base.Placed();
        foreach (var member in members)
            member.Invalidate();
    }

    protected override void Moved(float dx, float dy)
    {
        base.Moved(dx, dy);
        foreach (var member in members)
            member.MoveTo(member.X + dx, member.Y + dy);
    }
}
